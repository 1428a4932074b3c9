import { once } from 'node:events';
import fastify from 'fastify';
import { io, type Socket } from 'socket.io-client';
import { WebSocket } from 'ws';
import { openTown, type TestTown } from '../testing.ts';
import { Backend } from './backend.ts';
import { HOUR_MS } from './time.ts';

let town: TestTown;
beforeEach(async () => {
  town = await openTown();
});
afterEach(() => town.close());

const next = <T>(socket: Socket, event: string): Promise<T> => new Promise(resolve => socket.once(event, resolve));
const join = (socket: Socket, room: string): Promise<boolean> => socket.emitWithAck('subscribe', { room, user: 2 });

test('A pair room is open to its two people alone, whoever one claims to be', async () => {
  const [ola, bartek, eva] = [await town.connect('ola'), await town.connect('bartek'), await town.connect('eva')];
  expect(await Promise.all([join(ola, '1_2'), join(bartek, '1_2'), join(eva, '1_2')])).toEqual([true, true, false]);
  expect(await join(eva, 'global_2')).toBe(false);

  const heard: string[] = [];
  for (const [name, socket] of Object.entries({ ola, bartek, eva })) socket.on('camera-switch', () => heard.push(name));
  town.backend.hub.toRoom('1_2', 'camera-switch', { room: '1_2', activeCamera: 1 });
  town.backend.hub.toEveryone('hide-technical-break', {});
  await Promise.all([ola, bartek, eva].map(socket => next(socket, 'hide-technical-break')));
  expect(heard.sort()).toEqual(['bartek', 'ola']);
});

test('Everybody hears who is free, but nobody can speak for another or find out who is invisible', async () => {
  const [ola, bartek] = [await town.connect('ola'), await town.connect('bartek')];
  const change = (status: string, id: number) => bartek.emitWithAck('user-status-change', { user1: id, user2: id, status });

  const said = next(ola, 'user-status-change');
  await change('offline', 5); // marek, who is free
  await change('ghost', 2);
  expect(await said).toEqual({ user1: '2', user2: '2', status: 'offline' });
  const she = await town.as('ola');
  expect((await she('GET', '/user/status/2'))).toMatchObject({ status: 'offline', status_title: 'offline', active_now: false });
  expect((await she('GET', '/user/status/5')).status).toBe('free');

  const he = await town.as('bartek');
  expect((await he('GET', '/user/status/')).user_status).toBe('ghost');
  town.backend.town.byNick('bartek')!.lastSeen -= HOUR_MS;
  await he('GET', '/user/profile/ping');
  const { latitude: home } = (await she('GET', '/user/profile/2')).user;
  const heard: object[] = [];
  for (const event of ['user-location-changed', 'user-status-change']) ola.on(event, record => heard.push(record));
  await bartek.emitWithAck('subscribe', { room: 'global_2', user: 2, changeStatus: true });
  const [valid_until, place] = ['2999-01-01 00:00:00', { latitude: 54.1, longitude: 18.2 }];
  expect((await he('PUT', '/user/location/', { ...place, valid_until, valid_until_with_user_timezone: valid_until })).status).toBe('ok');
  expect((await she('GET', '/user/profile/2')).user).toMatchObject({ latitude: home, last_login_at: { title: 'hoursAgo' } });
  expect(heard).toEqual([]);
});

test('A revoked token ends its sockets and its requests at once', async () => {
  const [socket, ola] = [await town.connect('ola'), await town.as('ola')];
  const signalling = new WebSocket(`ws://127.0.0.1:${town.ports.signalling}`);
  await once(signalling, 'message');
  signalling.send(JSON.stringify({ type: 'login', name: '1', token: town.control.signIn('ola').token }));
  await once(signalling, 'message');
  const ended = Promise.all([next(socket, 'disconnect'), once(signalling, 'close')]);
  town.control.revoke('ola');
  await ended;
  expect((await ola('GET', '/my-account/')).user).toBeUndefined();
});

test('Whatever a stranger or a user sends, the backend refuses it and goes on', async () => {
  const logged = vi.spyOn(console, 'error').mockReturnValue();
  const nonsense = { toString: 1, valueOf: 1 }; // neither a text nor a number can be made of it
  const stranger = io(`http://127.0.0.1:${town.ports.socket}`, { auth: { token: nonsense }, forceNew: true, reconnection: false });
  await next(stranger, 'connect_error');
  const ola = await town.connect('ola');
  expect([await join(ola, nonsense as never), await ola.emitWithAck('user-status-change', { user1: nonsense })]).toEqual([false, { status: 'error' }]);

  const she = await town.as('ola');
  for (const code of [nonsense, [nonsense]]) expect((await she('POST', '/promo-code/', { code })).message).toBe('Nobody can read this body');

  const login = JSON.stringify({ type: 'login', name: '1', token: town.control.signIn('ola').token });
  const frames = [
    { type: 'login', token: nonsense }, { type: 'offer', name: nonsense }, { type: 'send-message', data: { id: nonsense } },
    { type: 'send-message', data: { id: 1 } }, null, 5,
  ].map(frame => JSON.stringify(frame));
  for (const port of [town.ports.signalling, town.ports.messenger]) {
    for (const frame of [...frames, '{']) {
      const socket = new WebSocket(`ws://127.0.0.1:${port}`, { headers: { host: 'no host' } });
      await once(socket, 'message');
      for (const text of [login, frame]) socket.send(text);
      socket.ping();
      await Promise.race([once(socket, 'pong'), once(socket, 'close')]);
    }
  }
  expect((await (await town.as('bartek'))('GET', '/my-account/')).status).toBe('ok');
  logged.mockRestore();
});

test('Two rooms cannot answer the same event or request', () => {
  const backend = new Backend(fastify(), town.backend.options);
  const handle = (): void => undefined;
  backend.hub.on('camera-switch', handle);
  backend.route('GET /user/profile/:id', handle);
  expect(() => backend.hub.on('camera-switch', handle)).toThrow('camera-switch');
  expect(() => backend.publicRoute('GET /user/profile/:user/', handle)).toThrow('/user/profile/');
});
