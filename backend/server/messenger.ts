// The messenger channel: brings chat messages to people's devices.
import { WebSocketServer, type WebSocket } from 'ws';
import type { AppFrame, BackendFrame } from '../../contract/messenger.ts';
import type { ChatMessage } from '../../contract/records.ts';
import type { Person } from '../town/town.ts';
import type { Backend } from './backend.ts';
import { hearFrames, sendFrame } from './frames.ts';

interface Line {
  /** Taken from the token with which the socket signed in. */
  userId: number;
  token: string;
  device: string;
  host: string | undefined;
}

export class Messenger {
  private readonly backend: Backend;
  private readonly lines = new Map<WebSocket, Line>();
  private server: WebSocketServer | null = null;
  /** A device says that it has stored this message and the others should hear of it. */
  announced: (me: Person, messageId: number, device: string) => void = () => {};

  constructor(backend: Backend) {
    this.backend = backend;
  }

  async listen(port: number): Promise<void> {
    const server = this.server = new WebSocketServer({ port, host: '127.0.0.1', maxPayload: 256 * 1024 });
    server.on('connection', (socket, request) => {
      hearFrames<AppFrame>(socket, frame => this.hear(socket, request.headers.host, frame));
      socket.on('close', () => this.lines.delete(socket));
      send(socket, { type: 'connected' });
    });
    await new Promise<void>((resolve, reject) => server.once('listening', resolve).once('error', reject));
  }

  private hear(socket: WebSocket, host: string | undefined, frame: AppFrame): void {
    if (frame.type === 'login') {
      const { token, deviceId, name } = frame;
      const me = this.backend.town.signedIn(token);
      if (!me || me.id !== Number(name)) return socket.close(4401, 'not signed in');
      this.lines.set(socket, { userId: me.id, token, device: String(deviceId), host });
      return send(socket, { type: 'login' });
    }
    const line = this.lines.get(socket);
    const me = line && this.backend.town.signedIn(line.token);
    if (!me) return;
    if (frame.type === 'pong') send(socket, { type: 'ping' });
    if (frame.type === 'send-message') {
      this.backend.answerSocket(host, me, () => this.announced(me, Number(frame.data?.id), line.device));
    }
  }

  /** To every device of one user; `except` names one by its id. */
  toUser(userId: number, frame: BackendFrame, except?: string): void {
    if (!this.backend.additions.knows(frame.type)) return;
    for (const [socket, line] of this.lines) {
      if (line.userId === userId && (except === undefined || line.device !== except)) send(socket, frame);
    }
  }

  /** A record for each device, since addresses of media depend on where it reached the backend. */
  bring(reader: Person, record: () => ChatMessage, except?: string): void {
    for (const [socket, line] of this.lines) {
      if (line.userId !== reader.id || line.device === except) continue;
      this.backend.answerSocket(line.host, reader, () => send(socket, { type: 'send-message', data: record() }));
    }
  }

  /** Ends one user's sockets; their apps connect again by themselves. */
  drop(userId: number): void {
    for (const [socket, line] of this.lines) if (line.userId === userId) socket.terminate();
  }

  dropSession(token: string): void {
    for (const [socket, line] of this.lines) if (line.token === token) socket.terminate();
  }

  disconnectAll(): void {
    for (const socket of this.server?.clients ?? []) socket.terminate();
  }

  async close(): Promise<void> {
    this.disconnectAll();
    await new Promise<void>(resolve => this.server ? this.server.close(() => resolve()) : resolve());
  }
}

const send = sendFrame<BackendFrame>;
