// The signalling channel: the two people of a call or a job tell each other how their media connect, and that they are there.
import { once } from 'node:events';
import { type WebSocket, WebSocketServer } from 'ws';
import { PEER_MESSAGES, type SignallingFrame } from '../../contract/signalling.ts';
import type { Backend } from './backend.ts';
import { hearFrames, sendFrame } from './frames.ts';

const MOST_BYTES = 256 * 1024;

type Rule = (sender: number, receiver: number) => boolean;

interface Line {
  socket: WebSocket;
  token: string;
}

export class Signalling {
  private readonly backend: Backend;
  private readonly rules: Rule[] = [];
  private readonly byUser = new Map<number, Line>();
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
      hearFrames<Record<string, unknown>>(socket, frame => frame['type'] === 'login' ? this.login(socket, frame) : this.relay(socket, frame));
      socket.on('close', () => this.forget(socket));
      send(socket, { type: 'connected' });
    });
    await once(server, 'listening');
  }

  /** The newest socket takes over from the one before: a device that comes back has not always said goodbye. */
  private login(socket: WebSocket, { name, token }: Record<string, unknown>): void {
    const me = this.backend.town.signedIn(String(token));
    const success = !!me && me.id === Number(name);
    if (success) {
      this.forget(socket);
      this.byUser.get(me.id)?.socket.close();
      this.byUser.set(me.id, { socket, token: String(token) });
    }
    send(socket, { type: 'login', success });
  }

  private forget(socket: WebSocket): void {
    for (const [userId, line] of this.byUser) if (line.socket === socket) this.byUser.delete(userId);
  }

  private relay(socket: WebSocket, frame: Record<string, unknown>): void {
    const sender = [...this.byUser].find(([, line]) => line.socket === socket)?.[0];
    const receiver = Number(frame['name']);
    if (sender === undefined || !PEER_MESSAGES.includes(frame['type'] as never)) return;
    // Each of them hears of it, so no short cut.
    if (!this.rules.map(rule => rule(sender, receiver)).includes(true)) return;
    const target = this.byUser.get(receiver);
    // Whom an offer comes from is what its answer goes by. The others pass as they are.
    if (target) send(target.socket, (frame['type'] === 'offer' ? { ...frame, name: String(sender) } : frame) as SignallingFrame);
  }

  drop(userId: number): void {
    this.byUser.get(userId)?.socket.terminate();
  }

  dropSession(token: string): void {
    for (const line of this.byUser.values()) if (line.token === token) line.socket.terminate();
  }

  disconnectAll(): void {
    for (const socket of this.server?.clients ?? []) socket.terminate();
  }

  async close(): Promise<void> {
    this.disconnectAll();
    await new Promise<void>(resolve => this.server ? this.server.close(() => resolve()) : resolve());
  }
}

const send = sendFrame<SignallingFrame>;
