// A channel of JSON frames, on which devices sign in with their token.
import { once } from 'node:events';
import { type WebSocket, WebSocketServer } from 'ws';
import type { Backend } from './backend.ts';

const MOST_BYTES = 256 * 1024;

/** Both taken from the token with which the socket signed in. */
export interface Line {
  userId: number;
  token: string;
}

export abstract class Channel<AppFrame, BackendFrame, SignedIn extends Line = Line> {
  protected readonly backend: Backend;
  protected readonly lines = new Map<WebSocket, SignedIn>();
  private server: WebSocketServer | null = null;

  constructor(backend: Backend) {
    this.backend = backend;
  }

  /** `host` is the one under which the device knows the backend. */
  protected abstract hear(socket: WebSocket, frame: AppFrame, host: string | undefined): void;

  async listen(port: number): Promise<void> {
    const server = this.server = new WebSocketServer({ port, host: '127.0.0.1', maxPayload: MOST_BYTES });
    server.on('connection', (socket, { headers }) => {
      socket.on('error', () => socket.terminate());
      socket.on('close', () => this.lines.delete(socket));
      // Who sends what nobody can make sense of is cut off, and the backend goes on.
      socket.on('message', data => {
        try {
          this.hear(socket, JSON.parse(String(data)) as AppFrame, headers.host);
        } catch (error) {
          if (!(error instanceof SyntaxError)) console.error(error);
          socket.terminate();
        }
      });
      socket.send(JSON.stringify({ type: 'connected' }));
    });
    await once(server, 'listening');
  }

  protected send(socket: WebSocket, frame: BackendFrame): void {
    socket.send(JSON.stringify(frame));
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
