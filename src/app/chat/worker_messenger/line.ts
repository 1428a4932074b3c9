import type { AppFrame, BackendFrame } from '@contract/messenger';
import { Waits } from '../../core/helpers/waits';
import { withNumbers } from '../../core/requests/numbers';

/** The backend expects an answer this long after its greeting and after each of its pings. */
const PONG_MS = 31_000;
/** So much later than usual a ping may come. */
const GRACE_MS = 12_000;

/** The messenger socket: opens again by itself, whether it was closed or has silently died. */
export class Line {
  private socket: WebSocket | null = null;
  private address = '';
  private readonly waits = new Waits();
  private readonly pongs = new Set<ReturnType<typeof setTimeout>>();
  private silence?: ReturnType<typeof setTimeout>;
  private heartbeats = true;
  /** When the last ping came, in ms since 1970. */
  private pingedAt?: number;
  /** How often the backend pings is its own affair: ms between the last two, unless they came close together. */
  private rhythm?: number;
  private isLoggedIn = false;

  constructor(private readonly hear: (frame: BackendFrame) => void) {}

  /** Has an open socket, or soon will. */
  open(address: string): void {
    const isAlive = this.socket && this.socket.readyState <= WebSocket.OPEN;
    if (isAlive && address === this.address) return;
    this.close();
    this.address = address;
    this.isLoggedIn = false;
    const socket = this.socket = new WebSocket(address);
    socket.onmessage = ({ data }) => this.take(data);
    socket.onclose = () => this.lost();
  }

  get isOpen(): boolean {
    return this.socket?.readyState === WebSocket.OPEN;
  }

  /** Answers whether the backend now knows whose socket this is. */
  login(frame: AppFrame & { type: 'login' }): boolean {
    this.isLoggedIn = this.isOpen;
    return this.send(frame);
  }

  /** Answers whether it could be sent. */
  send(frame: AppFrame): boolean {
    if (!this.isOpen || !this.isLoggedIn) return false;
    this.socket!.send(JSON.stringify(frame));
    return true;
  }

  /** Doesn't wait for the next try. */
  reopen(): void {
    const { address } = this;
    if (!address) return;
    this.waits.reset();
    this.close();
    this.open(address);
  }

  heartbeat(on: boolean): void {
    this.heartbeats = on;
    // An answer that is due still goes out.
    if (!on) return this.stopWatching();
    this.rest();
    // The backend has been waiting for an answer.
    this.send({ type: 'pong' });
    this.watch();
  }

  close(): void {
    this.rest();
    this.waits.stop();
    this.address = '';
    if (!this.socket) return;
    this.socket.onclose = this.socket.onmessage = null;
    this.socket.close();
    this.socket = null;
  }

  private take(data: unknown): void {
    let frame: BackendFrame;
    try {
      frame = withNumbers(JSON.parse(String(data)));
    } catch {
      return;
    }
    if (frame.type === 'connected') this.waits.reset();
    if (frame.type === 'ping') {
      const now = Date.now();
      if (this.pingedAt) this.rhythm = Math.max(PONG_MS, now - this.pingedAt);
      this.pingedAt = now;
    }
    this.watch();
    if (frame.type === 'connected' || frame.type === 'ping') this.answerPing();
    this.hear(frame);
  }

  private answerPing(): void {
    if (!this.heartbeats) return;
    const pong = setTimeout(() => {
      this.pongs.delete(pong);
      this.send({ type: 'pong' });
    }, PONG_MS);
    this.pongs.add(pong);
  }

  /** A network that is gone closes no socket. */
  private watch(): void {
    clearTimeout(this.silence);
    if (this.heartbeats && this.isOpen && this.rhythm) this.silence = setTimeout(() => this.reopen(), this.rhythm + GRACE_MS);
  }

  private stopWatching(): void {
    clearTimeout(this.silence);
    this.pingedAt = undefined;
  }

  private rest(): void {
    this.stopWatching();
    this.pongs.forEach(clearTimeout);
    this.pongs.clear();
  }

  private lost(): void {
    const { address } = this;
    this.rest();
    this.socket = null;
    this.waits.later(() => this.open(address));
  }
}
