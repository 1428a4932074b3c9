import { Line } from './line';

class Socket {
  static readonly OPEN = 1;
  static all: Socket[] = [];
  readyState = 1;
  readonly sent: string[] = [];
  onmessage: ((event: { data: string }) => void) | null = null;

  constructor() {
    Socket.all.push(this);
  }
  send(text: string): void {
    this.sent.push(JSON.parse(text).type);
  }
  close(): void {
    this.readyState = 3;
  }
  say(type: string): void {
    this.onmessage?.({ data: JSON.stringify({ type }) });
  }
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('WebSocket', Socket);
  Socket.all = [];
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test.each([10, 31, 120])('a server that pings every %i seconds hears an answer to each ping, and only its silence ends the connection', (seconds) => {
  const line = new Line(() => undefined);
  line.open('ws://localhost');
  const [socket] = Socket.all;
  socket.say('connected');
  line.login({ type: 'login', deviceId: null, name: 1, token: 't' });
  for (let pings = 0; pings < 5; pings++) {
    vi.advanceTimersByTime(seconds * 1000);
    socket.say('ping');
  }
  vi.advanceTimersByTime(31_000);
  expect(socket.sent.filter(type => type === 'pong')).toHaveLength(6);
  expect(Socket.all).toHaveLength(1);
  vi.advanceTimersByTime(seconds * 1000 + 15_000);
  expect(Socket.all).toHaveLength(2);
  line.close();
});

test('in the background one more ping is answered, and back in the foreground each of them once', () => {
  const line = new Line(() => undefined);
  line.open('ws://localhost');
  const [socket] = Socket.all;
  socket.say('connected');
  line.login({ type: 'login', deviceId: null, name: 1, token: 't' });
  line.heartbeat(false);
  vi.advanceTimersByTime(31_000);
  socket.say('ping');
  vi.advanceTimersByTime(60_000);
  expect(socket.sent).toEqual(['login', 'pong']);
  for (const on of [true, false, true]) line.heartbeat(on);
  socket.say('ping');
  vi.advanceTimersByTime(31_000);
  expect(socket.sent).toEqual(['login', 'pong', 'pong', 'pong', 'pong']);
  expect(Socket.all).toHaveLength(1);
  line.close();
});
