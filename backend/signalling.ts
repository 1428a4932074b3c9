// The signalling channel: the two people of a call or a job tell each other how their media connect, and that they are there.
import { once } from 'node:events';
import { type WebSocket, WebSocketServer } from 'ws';
import { PEER_MESSAGES, type SignallingFrame } from '../contract/signalling.ts';
import type { Backend } from './backend.ts';

const MOST_BYTES = 256 * 1024;

type Rule = (sender: number, receiver: number) => boolean;

export class Signalling {
  private readonly backend: Backend;
  private readonly rules: Rule[] = [];
  private readonly byUser = new Map<number, WebSocket>();
  private readonly tokens = new WeakMap<WebSocket, string>();
  private server: WebSocketServer | null = null;

  constructor(backend: Backend) {
    this.backend = backend;
  }

  /** Calls and jobs each say who may speak with whom; they are asked for every frame, and so hear who is there. */
  allow(rule: Rule): void {
    this.rules.push(rule);
  }

  async listen(port: number): Promise<void> {
    const server = this.server = new WebSocketServer({ port, host: '127.0.0.1', maxPayload: MOST_BYTES });
    server.on('connection', socket => {
      socket.on('error', () => socket.terminate());
      socket.on('message', data => {
        const frame = read(String(data));
        if (frame?.['type'] === 'login') this.login(socket, frame);
        else if (frame) this.relay(socket, frame);
      });
      send(socket, { type: 'connected' });
    });
    await once(server, 'listening');
  }

  /** The newest socket takes over from the one before: a device that comes back has not always said goodbye. */
  private login(socket: WebSocket, { name, token }: Record<string, unknown>): void {
    const me = this.backend.town.signedIn(String(token));
    const success = !!me && me.id === Number(name);
    if (success) {
      const before = this.byUser.get(me.id);
      this.byUser.set(me.id, socket);
      this.tokens.set(socket, String(token));
      if (before !== socket) before?.close();
      socket.once('close', () => this.byUser.get(me.id) === socket && this.byUser.delete(me.id));
    }
    send(socket, { type: 'login', success });
  }

  private relay(socket: WebSocket, frame: Record<string, unknown>): void {
    const sender = [...this.byUser].find(([, other]) => other === socket)?.[0];
    const receiver = Number(frame['name']);
    // Signed out meanwhile.
    if (sender !== undefined && !this.backend.town.signedIn(this.tokens.get(socket)!)) return socket.terminate();
    if (sender === undefined || !PEER_MESSAGES.includes(frame['type'] as never)) return;
    // Each of them hears of it, so no short cut.
    if (!this.rules.map(rule => rule(sender, receiver)).includes(true)) return;
    const target = this.byUser.get(receiver);
    if (target) send(target, { ...frame, name: String(sender) } as SignallingFrame);
  }

  drop(userId: number): void {
    this.byUser.get(userId)?.terminate();
  }

  disconnectAll(): void {
    for (const socket of this.server?.clients ?? []) socket.terminate();
  }

  async close(): Promise<void> {
    this.disconnectAll();
    await new Promise<void>(resolve => this.server ? this.server.close(() => resolve()) : resolve());
  }
}

const send = (socket: WebSocket, frame: SignallingFrame): void => socket.send(JSON.stringify(frame));

function read(text: string): Record<string, unknown> | null {
  try {
    const frame: unknown = JSON.parse(text);
    return typeof frame === 'object' ? frame as Record<string, unknown> | null : null;
  } catch {
    return null;
  }
}
