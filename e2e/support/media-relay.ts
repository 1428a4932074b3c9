// Sends the media of a call through sockets of the test, so that the test can cut them as a lost network would.
import { createSocket, type Socket } from 'node:dgram';
import { once } from 'node:events';
import type { Page, WebSocketRoute } from '@playwright/test';

export class MediaRelay {
  private readonly sockets: Socket[] = [];
  private signalling: WebSocketRoute | null = null;
  private isCut = false;

  /** From now on the page and whoever it calls know only the relay's addresses of each other. */
  async watch(page: Page, signallingPort: number): Promise<void> {
    await page.routeWebSocket(new RegExp(`:${signallingPort}/`), (inPage) => {
      const server = inPage.connectToServer();
      this.signalling = inPage;
      // One frame after the other: candidates belong behind their offer.
      const pass = (send: (frame: string) => void) => {
        let before: Promise<unknown> = Promise.resolve();
        return (frame: string | Buffer) => void (before = before.then(async () => {
          const changed = await this.divert(String(frame));
          if (changed) send(changed);
        }));
      };
      inPage.onMessage(pass((frame) => server.send(frame)));
      server.onMessage(pass((frame) => inPage.send(frame)));
    });
  }

  /** Not a packet gets through any more. */
  async cut(): Promise<void> {
    this.isCut = true;
    await this.signalling?.close();
  }

  mend(): void {
    this.isCut = false;
  }

  close(): void {
    for (const socket of this.sockets) socket.close();
  }

  /** Null for candidates that have no way through the relay. */
  private async divert(frame: string): Promise<string | null> {
    const message = JSON.parse(frame);
    const description = message.offer ?? message.answer;
    if (description) description.sdp = description.sdp.replace(/^a=candidate:.*\r\n/gm, '');
    if (message.type === 'candidate') {
      const [id, part, protocol, priority, host, port, ...rest] = message.candidate.candidate.split(' ');
      if (protocol.toLowerCase() !== 'udp' || !/^[\d.]+$/.test(host)) return null;
      message.candidate.candidate = [id, part, protocol, priority, host, await this.portTo(host, Number(port)), ...rest].join(' ');
    }
    return JSON.stringify(message);
  }

  /** What arrives there goes on to the address; its answers come back the same way. */
  private async portTo(host: string, port: number): Promise<number> {
    const entry = await this.open(host);
    const ways = new Map<number, Promise<Socket>>();
    entry.on('message', async (packet, from) => {
      let way = ways.get(from.port);
      if (!way) {
        way = this.open(host);
        ways.set(from.port, way);
        (await way).on('message', (answer) => this.isCut || entry.send(answer, from.port, from.address));
      }
      const socket = await way;
      if (!this.isCut) socket.send(packet, port, host);
    });
    return entry.address().port;
  }

  private async open(host: string): Promise<Socket> {
    const socket = createSocket('udp4').bind(0, host);
    this.sockets.push(socket);
    await once(socket, 'listening');
    return socket;
  }
}
