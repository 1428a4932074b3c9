/*
 * Plays sign-in, registration, profile edits, password recovery and social accounts against a
 * running town, through the same requests that an app sends. Each test opens its own town and
 * closes it afterwards, so accounts, mails and used-up tries do not carry over. Inside a test the
 * order of calls matters, because later expectations build on sessions, PINs and failed guesses
 * left by earlier ones. Answers that got lost are a recurring theme: the same request is sent
 * twice and must succeed without taking effect twice.
 */
import { MINUTE_MS } from '../server/time.ts';
import { openTown, type TestTown } from '../testing.ts';

let town: TestTown;
// The tests change passwords, delete accounts and use up tries, so a shared town would make them
// depend on their order.
beforeEach(async () => {
  town = await openTown();
});
afterEach(async () => {
  // Stands here and not at the end of the tests that fake the clock, so that a failing one does
  // not leave it faked for the next.
  vi.useRealTimers();
  await town.close();
});

test('Nobody gets a token without the right password, nor with a blocked account', async () => {
  const signIn = (email: string, password: string) => town.stranger('POST', '/login/', { email, password });
  // The space at the end is the point: names are trimmed, passwords are not.
  const wrong = await signIn('ola', 'drovo-demo ');
  expect([wrong.token, wrong.errors.password.length, wrong.errors.email.length]).toEqual([undefined, 1, 0]);
  const blocked = await signIn('max@drovo.test', 'drovo-demo');
  expect(blocked.token).toBeUndefined();
  expect(blocked.errors.blocked).toBeTruthy();
  // Whether an account is blocked is told only to its owner.
  expect((await signIn('max', 'guess')).errors.blocked).toBeUndefined();
  // Addresses are found whatever their case.
  expect((await signIn('OLA@drovo.test', 'drovo-demo')).id).toBe(1);
});

test('Signing in ends the own earlier session on the device, and nobody else\'s who names the same one', async () => {
  // The three sign in one after another. The second ends the first, while Eva's has the same
  // device name but another person.
  const [ola, again, eva] = [await town.as('ola', 'phone'), await town.as('ola', 'phone'), await town.as('eva', 'phone')];
  const statuses = await Promise.all([ola, again, eva].map(async call => (await call('GET', '/wallet/')).status));
  expect(statuses).toEqual(['error', 'ok', 'ok']);
});

test('Anna is told every field that keeps her from registering, and then is in', async () => {
  // Terms are accepted unless a test says otherwise, so they are missing from the errors expected
  // below.
  const register = (user: object, afiliate = '') =>
    town.stranger('POST', '/register/?lang=en', { user: { terms: 1, ...user }, afiliate, application_language: 'en', languages: [] });
  // Five faults at once: a nick taken in another case, a taken address, five characters where six
  // are needed, no gender, and an invitation code nobody has.
  const refused = await register({ nick: 'OLA', email: 'ola@drovo.test', password: '12345', gender: '' }, 'nobody');
  expect(Object.keys(refused.errors).sort()).toEqual(['afiliate', 'email', 'gender', 'nick', 'password']);
  // An invisible joiner inside a name, three blank-looking fillers, mathematical letters that read
  // as "bart", a space, and one letter too few. The first three could pass for another name or for
  // none.
  for (const nick of ['bart\u034fek', '\u3164\u3164\u3164', '\u{1d41b}\u{1d41a}\u{1d42b}\u{1d42d}', 'an na', 'an']) {
    expect((await register({ nick })).errors.nick).toEqual(['3 to 30 letters, digits, "_" or "."']);
  }
  // Exactly six characters, the shortest password that is accepted.
  const anna = { nick: 'anna', email: 'anna@drovo.test', password: '123456', gender: 'female' };
  const { token, id } = await register(anna, 'bartek');
  expect(token).toMatch(/^\w{64}$/);
  // Again, since the answer got lost; and somebody else with her names.
  expect((await register(anna, 'bartek')).id).toBe(id);
  // With another password it is no repetition but a stranger, so both names count as taken.
  expect(Object.keys((await register({ ...anna, password: '654321' })).errors)).toEqual(['nick', 'email']);
  // Three requests named bartek as the inviter, but only the one that made the account counts.
  expect((await (await town.as('bartek'))('GET', '/user/profile/affiliates')).counter).toBe(1);
});

test('A whole account record sent back changes only what its owner may edit', async () => {
  const [ola, bartek] = [await town.as('ola'), await town.as('bartek')];
  const { user } = await ola('GET', '/user/profile/');
  // The record goes back as the app got it, with two honest edits and a row of fields that the
  // owner must not be able to set.
  const reply = await ola('PUT', '/user/profile/', {
    ...user, description_client: 'I like rivers', location: 'Poland, Kraków', id: 2, nick: 'bartek', email: 'x@drovo.test', verified: true, drovoteam: true, blocked: false,
    followers: 9000, wallet: { value: 1e6 }, password: 'x', status: 'taken',
  });
  expect(reply.status).toBe('ok');
  const seen = (await bartek('GET', '/user/profile/1')).user;
  // Read through bartek's eyes, so this is what was stored and not merely what ola was told.
  expect(seen).toMatchObject({ id: 1, nick: 'ola', verified: false, drovoteam: false, followers: user.followers, description_client: 'I like rivers', location_short: 'Kraków' });
  // With 0 digits the latitude may be off by less than half a degree: the place was looked up from
  // the new location.
  expect(seen.latitude).toBeCloseTo(50, 0);
  expect(seen.email).toBeUndefined();
  // The address and the balance are the old ones, although the record named others.
  expect((await ola('GET', '/my-account/'))).toMatchObject({ user: { email: 'ola@drovo.test' }, wallet: { value: 20 } });

  // One faulty field saves nothing of the rest.
  for (const price of [-5, 36.005]) expect((await ola('PUT', '/user/profile/', { first_name: 'Aleksandra', price })).status).toBe('validation');
  // 36.005 is not a whole number of cents. The name sent along with it was fine and still must not
  // be saved.
  expect((await ola('GET', '/user/profile/')).user.first_name).toBe('Ola');
});

test('Only adults become Drovantes, to the day; what they published is no draft, nor lost with the creator', async () => {
  // Only `Date` is faked, so timers and the connection to the server go on running.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-10T12:00:00') });
  const ola = await town.as('ola');
  const status = async (path: string) => (await ola('POST', path)).status;
  const born = (birth_date: string) => ola('PUT', '/user/profile/', { birth_date, price: 30 });
  // Turns 18 on 11 March 2027, which is tomorrow by the faked clock.
  await born('2009-03-11');
  expect(await status('/user/profile/publish')).toBe('validation');
  // A draft is open to minors too; the age counts on publishing.
  expect(await status('/user/profile/draft')).toBe('ok');
  // Turns 18 today, and that is enough.
  await born('2009-03-10');
  expect(await status('/user/profile/publish')).toBe('ok');
  expect((await ola('GET', '/user/profile/')).user).toMatchObject({ is_drovante: true, status: 'free' });
  // Once published, the birthday cannot be moved back below the age.
  expect((await born('2009-03-11')).status).toBe('validation');
  // Another device may still show the creator.
  expect([await status('/user/profile/draft'), await status('/delete/account/data/drovante/')]).toEqual(['error', 'error']);
  // The price is still there, so the refused deletion took nothing with it.
  expect((await ola('GET', '/user/profile/')).user).toMatchObject({ is_drovante: true, price: 30 });
});

test('A forgotten password: the PIN works once and for a while, and cannot be guessed', async () => {
  const ask = (email = 'ola@drovo.test') => town.stranger('POST', '/password-recover/', { email });
  // The PIN of the latest mail, so it changes with every `ask` that sends one.
  const pin = () => town.control.outbox().at(-1)!.code;
  const confirm = (code: string, password = 'new-secret') =>
    town.stranger('POST', '/password-recover/confirmation', { email: 'ola@drovo.test', pin: code, password });
  const ola = await town.as('ola');

  // Both answers have to be the same, or the reply would tell which addresses have an account.
  expect(await ask('nobody@drovo.test')).toEqual(await ask());
  expect((await ask('ola')).status).toBe('validation');
  // Three requests, one mail: the unknown address and the nick got none.
  expect(town.control.outbox()).toHaveLength(1);

  // A password that is too short does not use up the PIN.
  expect((await confirm(pin(), 'abc')).status).toBe('error');
  expect((await confirm(pin())).status).toBe('ok');
  // Again, since the answer got lost; but it sets no second password.
  expect((await confirm(pin())).status).toBe('ok');
  // The used PIN is accepted again only together with the password it has set.
  expect((await confirm(pin(), 'another-one')).errors.validation).toBeTruthy();
  expect((await town.stranger('POST', '/login/', { email: 'ola', password: 'drovo-demo' })).token).toBeUndefined();
  expect((await town.stranger('POST', '/login/', { email: 'ola', password: 'new-secret' })).token).toBeTruthy();
  // Whoever was signed in with the old password is out.
  expect((await ola('GET', '/my-account/')).user).toBeUndefined();

  vi.useFakeTimers({ toFake: ['Date'] });
  await ask();
  // One minute past the 15 for which a PIN is good.
  vi.setSystemTime(Date.now() + 16 * MINUTE_MS);
  expect((await confirm(pin())).status).toBe('error');

  await ask();
  // Seven characters with a letter can never equal a PIN of six digits, so no guess hits by
  // chance.
  for (let guess = 0; guess < 5; guess++) await confirm('000000x');
  expect((await confirm(pin())).status).toBe('error');
  // A new PIN brings no new guesses, since they are counted by address and device and not by PIN.
  await ask();
  expect((await confirm(pin())).status).toBe('error');
});

test('Who guesses gets nowhere, and keeps Ola out on none of her own devices', async () => {
  const from = (device: string) => town.as('nobody', device);
  const signIn = async (device: string, password = 'drovo-demo') => !!(await (await from(device))('POST', '/login/', { email: 'ola', password })).token;
  // From here on the phone counts as one of Ola's own devices.
  await town.as('ola', 'phone');
  for (let guess = 0; guess < 10; guess++) await signIn('thief', `guess ${guess}`);
  // Ten wrong tries shut out the thief's device even with the right password. The tablet gets in
  // and thereby becomes Ola's own too.
  expect([await signIn('thief'), await signIn('tablet')]).toEqual([false, true]);
  // A new device name for each guess, so no single device runs out of tries.
  for (let guess = 0; guess < 40; guess++) await signIn(`thief ${guess}`, 'guess');
  // The computer has never been signed in and is shut out with the strangers; the phone and the
  // tablet are known.
  expect([await signIn('computer'), await signIn('phone'), await signIn('tablet')]).toEqual([false, true, true]);

  const email = 'ola@drovo.test';
  const [thief, phone] = [await from('thief'), await from('phone')];
  const confirm = async (who: typeof phone, pin: string) => (await who('POST', '/password-recover/confirmation', { email, pin, password: 'new-secret' })).status;
  await phone('POST', '/password-recover/', { email });
  const { code } = town.control.outbox().at(-1)!;
  // The thief holds the right PIN, but it was asked for on the phone and works only there.
  for (let time = 0; time < 6; time++) {
    await thief('POST', '/password-recover/', { email });
    expect(await confirm(thief, code)).toBe('error');
  }
  // One mail for the phone and five for the thief, whose sixth request is answered without sending
  // any.
  expect(town.control.outbox()).toHaveLength(6);
  expect(await confirm(phone, code)).toBe('ok');

  // Nor does an unlocked phone tell the password.
  const again = town.asToken(town.control.signIn('ola').token);
  const ways: [string, object][] = [
    ['/change-password/', { current: 'guess', new: 'abcdef', replayNew: 'abcdef' }], ['/change-password/', { current: '', new: 'guess1', replayNew: 'guess1' }],
    ['/delete/account/client/', { password: 'guess' }], ['/delete/account/drovante-settings/', { password: 'guess' }],
    ['/user/pin/change', { password: 'guess', pin: '1234', replayPin: '1234' }],
  ];
  // Five wrong passwords on four different paths add up in one count.
  for (const [path, body] of ways) expect((await again('POST', path, body)).status).toBe('error');
  // The right password by now, and refused all the same because the tries are used up.
  expect((await again('POST', '/change-password/', { current: '', new: 'new-secret', replayNew: 'new-secret' })).status).toBe('error');
  expect((await again('POST', '/delete/account/client/', { password: 'new-secret' })).status).toBe('error');
});

test('A social account is taken only with the proof that was given out for it', async () => {
  const consent = (email: string) => town.stranger('POST', '/social/google', { name: 'Jan Kos', email });
  const enter = (proof: object) => town.stranger('POST', '/register/social/', { ...proof, username: 'Jan Kos', application_language: 'en' });
  const [jan, eve] = [await consent('jan@google.test'), await consent('eve@google.test')];

  const first = await enter(jan);
  // The nick is made from the name.
  expect([first.new_account, first.user.nick]).toEqual([true, 'jankos']);
  expect((await enter(jan)).new_account).toBeUndefined();
  // No proof, somebody else's, the right one under another method, and one with a character added.
  for (const forged of [{ ...jan, proof: undefined }, { ...jan, proof: eve.proof }, { ...jan, method: 'facebook' }, { ...jan, proof: `${jan.proof}x` }]) {
    expect((await enter(forged)).token).toBeUndefined();
  }

  const me = town.backend.town.byNick('jankos')!;
  const call = town.asToken(town.backend.town.signIn(me, 'tablet'));
  // Whoever was invited gets the bonus once, wherever the code is named.
  await call('PUT', '/user/profile/', { afiliate: 'ola' });
  // The second code is accepted without an error but pays nothing: ola was named first.
  expect((await call('POST', '/register/after-social/', { nick: 'jankos', affiliate: 'bartek' })).status).toBe('ok');
  expect((await call('GET', '/wallet/')).wallet).toMatchObject({ value_promo: 5 });
  // The account has no password, so an empty one must not pass for it.
  expect((await call('POST', '/delete/account/client/', { password: '' })).errors.password).toBeTruthy();
  // Somebody else's, and the one that has let him in.
  for (const proof of [eve, jan]) expect((await call('POST', '/delete/account/client/', proof)).errors.password).toBeTruthy();
  const fresh = await consent('jan@google.test');
  expect((await call('POST', '/delete/account/drovante-settings/', fresh)).errors).toBeUndefined();
  // The same proof has just been used for the settings, and each is good for one action.
  expect((await call('POST', '/delete/account/client/', fresh)).errors.password).toBeTruthy();
  const news: string[] = [];
  const ola = await town.connect('ola');
  // Status changes of other people would blur the count, so only Jan's are kept.
  ola.on('user-status-change', ({ user1, status }) => Number(user1) === me.id && news.push(status));
  expect((await call('POST', '/delete/account/client/', await consent('jan@google.test'))).errors).toBeUndefined();
  // The answer to this round trip comes after the events sent before it, so `news` is complete
  // when it is read.
  await ola.emitWithAck('connection-test', { test: 1 });
  expect(news).toEqual(['offline']);
  expect(town.backend.town.byNick('jankos')).toBeUndefined();
});
