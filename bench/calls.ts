// How soon a call shows its picture, against two plain pages that do nothing but connect.
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Browser, Page } from '@playwright/test';
import { type WebSocket as Socket, WebSocketServer } from 'ws';
import { MediaRelay } from '../e2e/support/media-relay.ts';
import { openPerson } from '../e2e/support/people.ts';
import type { Servers } from '../scripts/servers.ts';
import type { Contest } from './contest.ts';

const FIRST = "From the tap on accept until the client's first painted video frame";
const AGAIN = 'From the end of a network loss of 5 s until the picture moves again';
/**
 * The label in AGAIN names this length as 5 s, so the two change together.
 */
const LOSS_MS = 5_000;

/**
 * Both openers answer this shape, so that connect, loseNetwork and run treat either side alike.
 * The relay is null unless the opener was asked for one, and loseNetwork needs it.
 */
interface Pair {
  client: Page;
  drovante: Page;
  relay: MediaRelay | null;
  /** Taps on accept. */
  accept(): Promise<void>;
}

/** Ola calls Bartek, and his phone rings. */
async function drovo(browser: Browser, town: Servers, isRelayed: boolean): Promise<Pair> {
  town.control.reset();
  const [client, drovante] = [await openPerson(browser, town, 'ola'), await openPerson(browser, town, 'bartek')];
  const relay = isRelayed ? new MediaRelay() : null;
  // The relay watches before the call is placed. Without a relay the optional call yields
  // undefined and the wait is over at once.
  await relay?.watch(client, town.ports.signalling);
  await client.locator('user-card', { hasText: 'bartek' }).first().getByRole('button', { name: /Video connection/ }).click();
  const accept = drovante.getByRole('button', { name: 'Accept', exact: true });
  await accept.waitFor();
  // As long as somebody takes to reach for the phone.
  await drovante.waitForTimeout(1_000);
  // The tap is handed out, not made: connect first sets up its clocks and then calls it.
  return { client, drovante, relay, accept: () => accept.click() };
}

/**
 * Serves the plain page and passes what one sends to the other, by path: "/live" is always open, "/signalling" from the
 * yes on. Answers its port.
 */
async function startExchange(): Promise<number> {
  // The page carries plainCall as source text, so that function can use nothing from this module,
  // only what it declares itself and what the browser offers.
  const http = createServer((_request, response) => response.setHeader('Content-Type', 'text/html').end(
    `<!doctype html><style>video { width: 100%; height: 90vh; object-fit: cover }</style>
    <button>Accept</button><video id="remoteVideo" autoplay playsinline></video>
    <script>(${plainCall.toString()})()</script>`));
  const server = new WebSocketServer({ server: http });
  // Remembers which path each socket came in on, as that alone decides who hears whom.
  const paths = new Map<Socket, string>();
  server.on('connection', (socket, { url = '' }) => {
    paths.set(socket, url);
    socket.on('close', () => paths.delete(socket));
    socket.on('message', (data) => {
      const text = String(data);
      // A login is answered to its sender and goes no further. Any other text goes to the other
      // sockets on the same path; nothing is kept for one that connects later.
      if (text.includes('"login"')) return socket.send('{"type":"login","success":true}');
      for (const [other, path] of paths) if (other !== socket && path === url) other.send(text);
    });
    socket.send('{"type":"connected"}');
  });
  // Port 0 lets the system pick a free one, which is known only once the server listens.
  await once(http.listen(0, 'localhost'), 'listening');
  return (http.address() as AddressInfo).port;
}

async function plainPages(browser: Browser, port: number, isRelayed: boolean): Promise<Pair> {
  // Each page has a context of its own, with camera and microphone granted beforehand, so that no
  // prompt holds up the call.
  const open = async () => {
    const context = await browser.newContext({ viewport: { width: 430, height: 932 }, permissions: ['camera', 'microphone'] });
    return context.newPage();
  };
  const [client, drovante] = [await open(), await open()];
  const relay = isRelayed ? new MediaRelay() : null;
  await relay?.watch(client, port);
  await client.goto(`http://localhost:${port}/#client`);
  await drovante.goto(`http://localhost:${port}/`);
  // Leaves both pages time to open "/live": an accept sent before the other page is connected
  // would be lost.
  await client.waitForTimeout(500);
  return { client, drovante, relay, accept: () => drovante.getByRole('button').click() };
}

/** Runs in both plain pages. */
function plainCall(): void {
  const isClient = location.hash === '#client';
  const live = new WebSocket('/live');
  const link = new RTCPeerConnection();
  const media = (video: boolean) => navigator.mediaDevices.getUserMedia({ audio: true, video: video && { width: 1280, height: 720, frameRate: 30 } });
  // The client has its microphone from the start. The camera is asked for only at the tap, so its
  // start is part of the measured time.
  const microphone = isClient ? media(false) : null;
  let signalling: WebSocket;
  // The last flag outlives a reconnect: a second login must not add the same tracks again, which
  // the connection would refuse with an error.
  let [isReady, isOtherReady, isAdded] = [false, false, false];
  const send = (message: object) => signalling.send(JSON.stringify(message));
  const offer = async () => {
    // An ICE restart lets the same connection look for a new path after a loss, with its tracks
    // kept.
    await link.setLocalDescription(await link.createOffer({ iceRestart: true }));
    send({ type: 'offer', offer: link.localDescription });
  };
  const begin = () => {
    // Login and the other's "online" may come in either order; whichever is last sends the offer.
    // After a loss both flags still hold, so the client's new login is enough.
    if (isClient && isReady && isOtherReady) void offer();
  };
  const connect = () => {
    signalling = new WebSocket('/signalling');
    signalling.onmessage = async ({ data }) => {
      const message = JSON.parse(String(data));
      if (message.type === 'connected') send({ type: 'login' });
      if (message.type === 'login') {
        const stream = await (microphone ?? camera);
        if (!isAdded) for (const track of stream!.getTracks()) link.addTrack(track, stream!);
        // The client sends no video of its own, so its offer has to ask for some, or the answer
        // could not bring any.
        if (!isAdded && isClient) link.addTransceiver('video', { direction: 'recvonly' });
        isReady = isAdded = true;
        if (isClient) begin();
        else live.send('{"type":"online"}');
      }
      if (message.type === 'offer') {
        await link.setRemoteDescription(message.offer);
        // Without an argument this creates the answer to the offer just set, so it has to come
        // second.
        await link.setLocalDescription();
        send({ type: 'answer', answer: link.localDescription });
      }
      if (message.type === 'answer') await link.setRemoteDescription(message.answer);
      if (message.type === 'candidate') await link.addIceCandidate(message.candidate);
    };
  };
  let camera: Promise<MediaStream> | null = null;
  link.onicecandidate = ({ candidate }) => candidate?.candidate && send({ type: 'candidate', candidate });
  link.ontrack = ({ streams: [stream] }) => (document.querySelector('video')!.srcObject = stream);
  live.onmessage = ({ data }) => {
    const { type } = JSON.parse(String(data));
    if (type === 'accept') connect();
    if (type === 'online') {
      isOtherReady = true;
      begin();
    }
  };
  // This is the browser's own event for a network that is back, not the message of the same name.
  // It opens a new signalling socket, and the login on it leads to the client's new offer.
  addEventListener('online', connect);
  document.querySelector('button')!.onclick = async () => {
    camera = media(true);
    await camera;
    live.send('{"type":"accept"}');
    connect();
  };
}

/** Runs in the client's page: when the next video frame is painted. */
const nextFrame = (page: Page): Promise<number> => page.evaluate(() => new Promise<number>((resolve) => {
  const look = () => {
    const video = document.querySelector<HTMLVideoElement>('video#remoteVideo');
    if (video) video.requestVideoFrameCallback(() => resolve(Date.now()));
    else requestAnimationFrame(look);
  };
  look();
}));

async function connect({ client, drovante, accept }: Pair): Promise<number> {
  // Both waits are placed before the tap. The listener captures on the window, so it notes the
  // time before the button's own handler runs, and Playwright's way to the button is not counted.
  const [painted, tapped] = [nextFrame(client), drovante.evaluate(() => new Promise<number>((resolve) =>
    addEventListener('click', () => resolve(Date.now()), { once: true, capture: true })))];
  await accept();
  return (await painted) - (await tapped);
}

async function loseNetwork({ client, relay }: Pair): Promise<number> {
  await client.waitForTimeout(1_000);
  await client.context().setOffline(true);
  await relay!.cut();
  await client.waitForTimeout(LOSS_MS);
  // Asked for only at the end of the loss, so that a late frame from before it cannot count, and
  // before the relay is mended, so that the first new one is not missed.
  const painted = nextFrame(client);
  relay!.mend();
  const begin = Date.now();
  await client.context().setOffline(false);
  return (await painted) - begin;
}

async function run(opening: Promise<Pair>, figure: (pair: Pair) => Promise<Record<string, number>>): Promise<Record<string, number>> {
  const pair = await opening;
  try {
    return await figure(pair);
  } finally {
    // Runs even if the measurement fails, so that no call goes on into the next run.
    await Promise.all([pair.client, pair.drovante].map((page) => page.context().close()));
    pair.relay?.close();
  }
}

export function firstPicture(browser: Browser, town: Servers): Contest {
  const exchange = startExchange();
  const figure = async (pair: Pair) => ({ [FIRST]: await connect(pair) });
  return {
    figures: { [FIRST]: { unit: 'ms', timesTheOther: 1.5 } },
    sides: {
      Drovo: () => run(drovo(browser, town, false), figure),
      'Plain pages': async () => run(plainPages(browser, await exchange, false), figure),
    },
  };
}

export function pictureAfterLoss(browser: Browser, town: Servers): Contest {
  const exchange = startExchange();
  // The first connection's time is dropped; it only provides a picture that can be lost.
  const figure = async (pair: Pair) => {
    await connect(pair);
    return { [AGAIN]: await loseNetwork(pair) };
  };
  return {
    figures: { [AGAIN]: { unit: 'ms' } },
    sides: {
      Drovo: () => run(drovo(browser, town, true), figure),
      'Plain pages': async () => run(plainPages(browser, await exchange, true), figure),
    },
  };
}
