// A Drovante whose phone draws its calls itself. Nothing of the app runs there: it says what such phones say, when they say it.
import { setTimeout as pause } from 'node:timers/promises';
import type { Page } from '@playwright/test';
import { io } from 'socket.io-client';
import { ownRoom, pairRoom } from '../../contract/words.ts';
import type { Servers } from '../../scripts/servers.ts';

/** Says yes to whoever calls, and films with any page that has a camera. */
export function answerByPhone(nick: string, camera: Page, { control, ports }: Servers): void {
  const { id, token } = control.signIn(nick);
  const socket = io(`http://127.0.0.1:${ports.socket}`, { transports: ['websocket'], auth: { token, uuid: 'phone' } });
  camera.once('close', () => socket.disconnect());
  socket.emit('subscribe', { room: ownRoom(id), user: id });
  socket.on('connection-start', async ({ caller }) => {
    // Nobody reaches for their phone in less.
    await pause(1_000);
    const parties = { room: ownRoom(caller), caller, receiver: id };
    const room = pairRoom(caller, id);
    socket.emit('connection-accept', { ...parties, platform: 'android' });
    socket.emit('connection-accepted', { caller: id, deviceId: 'phone' });
    socket.emit('connection-prepare', { ...parties, _room: room });
    socket.emit('subscribe', { room, user: id });
    await camera.evaluate(film, { address: `ws://127.0.0.1:${ports.signalling}`, name: `${id}`, token });
    const announcing = setInterval(() => socket.emit('connection-drovante-online', { room }), 1_000);
    socket.once('connection-client-online', () => {
      clearInterval(announcing);
      socket.emit('connection-ready', parties);
    });
  });
}

/** Runs in the page. Over once offers find somebody who answers them. */
async function film({ address, name, token }: { address: string; name: string; token: string }): Promise<void> {
  const stream = await navigator.mediaDevices.getUserMedia({ audio: true, video: true });
  const link = new RTCPeerConnection();
  const line = new WebSocket(address);
  let peer = '';
  const send = (frame: object) => line.send(JSON.stringify({ ...frame, name: peer }));
  link.onicecandidate = ({ candidate }) => candidate?.candidate && send({ type: 'candidate', candidate });
  await new Promise<void>((resolve) => {
    line.onmessage = async ({ data }) => {
      const frame = JSON.parse(data);
      if (frame.type === 'connected') line.send(JSON.stringify({ type: 'login', name, token }));
      if (frame.type === 'login') {
        for (const track of stream.getTracks()) link.addTrack(track, stream);
        resolve();
      }
      if (frame.type === 'offer') {
        peer = frame.name;
        await link.setRemoteDescription(frame.offer);
        const answer = await link.createAnswer();
        await link.setLocalDescription(answer);
        send({ type: 'answer', answer });
      }
      // Those of an offer that came too early belong to nothing.
      if (frame.type === 'candidate') await link.addIceCandidate(frame.candidate).catch(() => undefined);
    };
  });
}
