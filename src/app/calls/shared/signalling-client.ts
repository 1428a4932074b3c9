import type { PeerMessage, SignallingFrame, SignallingRequest } from '@contract/signalling';

export interface SignallingOptions {
  address: string;
  /** The own user id. */
  name: string;
  token: string;
  /** The other user's id. */
  peer: string;
  /** Signed in. `again`: after the connection was lost. */
  ready: (again: boolean) => void;
  hear: (message: PeerMessage) => void;
}

const RETRY_MS = 1_000;

/** One side's way to tell the other how their media connect. Closed sockets are replaced until `close`. */
export class SignallingClient {
  private readonly options: SignallingOptions;
  private socket: WebSocket | null = null;
  private retry: ReturnType<typeof setTimeout> | undefined;
  private wasReady = false;
  isReady = false;

  constructor(options: SignallingOptions) {
    this.options = options;
  }

  /** Also replaces a socket that seems open, since after a lost network it isn't. */
  open(): void {
    this.close();
    const socket = this.socket = new WebSocket(this.options.address);
    socket.onmessage = ({ data }) => socket === this.socket && this.receive(String(data));
    socket.onclose = () => {
      if (socket !== this.socket) return;
      this.isReady = false;
      // Without a network there is nothing to try: `open` is called when it is back.
      this.retry = setTimeout(() => navigator.onLine && this.open(), RETRY_MS);
    };
  }

  close(): void {
    clearTimeout(this.retry);
    const { socket } = this;
    this.socket = null;
    this.isReady = false;
    socket?.close();
  }

  /** What can't be sent now is lost: whoever comes back begins anew. */
  send(message: PeerMessage): void {
    if (this.isReady) this.write({ ...message, name: this.options.peer });
  }

  private write(frame: SignallingRequest): void {
    if (this.socket?.readyState === WebSocket.OPEN) this.socket.send(JSON.stringify(frame));
  }

  private receive(text: string): void {
    const frame = JSON.parse(text) as SignallingFrame;
    const { name, token, peer, ready, hear } = this.options;
    if (frame.type === 'connected') return this.write({ type: 'login', name, token });
    if (frame.type !== 'login') {
      // Only an offer is sure to name its sender. Others come as they were sent, with the name of whom they are for, or without one.
      if (frame.type !== 'offer' || `${frame.name}` === peer) hear(frame);
      return;
    }
    if (frame.success === false) return;
    const again = this.wasReady;
    this.isReady = this.wasReady = true;
    ready(again);
  }
}
