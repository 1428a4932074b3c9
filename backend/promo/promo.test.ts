/*
 * Runs promo stories through a real town over HTTP, signed in as several of its people. The first
 * test has Ola and Bartek vote, reply and delete, and reads Bartek's own lists after each step.
 * The second sends files to the upload port under a chosen name and counts the stories that
 * result. Steps build on the votes, looks and replies left by earlier ones, so their order
 * matters.
 */
import { openTown } from '../testing.ts';

test('Nobody deletes, likes or answers what is not theirs to, and what is asked again counts once', async () => {
  const town = await openTown();
  const [bartek, ola, zoe] = [await town.as('bartek'), await town.as('ola'), await town.as('zoe')];
  const own = async () => (await bartek('GET', '/my-account/promo-stories')).stories;
  // Oldest first, so the first story is the one that Zoe has watched and voted for since the town
  // opened.
  const [first, second] = await own();
  const twice = async (ask: () => Promise<{ status: string }>) => [(await ask()).status, (await ask()).status];
  const idOf = (nick: string) => town.backend.town.byNick(nick)!.id;

  expect(await ola('DELETE', `/user-promo-story/${first.id}`)).toMatchObject({ status: 'error' });
  expect(await twice(() => ola('POST', `/user-promo-story/voted/${first.id}`, {}))).toEqual(['ok', 'ok']);
  await ola('POST', `/user-promo-story/voted/${second.id}`, {});
  await bartek('POST', `/user-promo-story/voted/${second.id}`, {});
  // The first has Zoe's vote from the start and one from Ola, though she asked twice. The second
  // has only Ola's, since Bartek's vote for his own story is ignored.
  expect((await own()).map(({ vote_counter }: { vote_counter: number }) => vote_counter)).toEqual([2, 1]);

  const rows = async () => (await bartek('GET', '/user-promo-story/reactions'))
    .map(({ user, counter, can_reply, answer_counter, is_new }: Record<string, never>) => [user['nick'], counter, can_reply, answer_counter, is_new]);
  // Reading the list counts as a look, so both rows are new now and neither is at the next
  // reading. Ola comes first because her votes are later than Zoe's.
  expect(await rows()).toEqual([['ola', 2, true, 0, true], ['zoe', 1, true, 0, true]]);
  expect(await bartek('POST', `/user-promo-story/fast-reply/${idOf('marek')}`, {})).toMatchObject({ status: 'error' });
  // The second reply is accepted but not counted, which is why answer_counter is 1 below.
  expect(await twice(() => bartek('POST', `/user-promo-story/fast-reply/${idOf('ola')}`, {}))).toEqual(['ok', 'ok']);
  expect(await rows()).toEqual([['ola', 2, false, 1, false], ['zoe', 1, true, 0, false]]);

  expect(await twice(() => bartek('DELETE', `/user-promo-story/${second.id}`))).toEqual(['ok', 'ok']);
  expect(await zoe('POST', `/user-promo-story/voted/${second.id}`, {})).toMatchObject({ status: 'error' });
  expect((await own()).map(({ id }: { id: number }) => id)).toEqual([first.id]);
  await town.close();
});

test('A story that is sent again since its answer got lost is there once, and not at all when its sender gives up', async () => {
  const town = await openTown();
  const bartek = await town.as('bartek');
  const { token } = town.control.signIn('bartek');
  const send = async (sending: string): Promise<void> => {
    const form = new FormData();
    form.append('token', sending);
    form.append('file', new Blob(['\0\0\0\x18ftypmp42']));
    await fetch(`http://127.0.0.1:${town.ports.upload}/api/upload/promo-story/`, { method: 'POST', headers: { authorization: `Bearer ${token}` }, body: form });
  };
  const count = async () => (await bartek('GET', '/my-account/promo-stories')).stories.length;
  const before = await count();
  for (const sending of ['first', 'first', 'second']) await send(sending);
  expect(await count()).toBe(before + 2);
  // The second story has arrived and is taken away. The third has not, so only its name is noted,
  // and the upload that follows must leave nothing behind.
  for (const sending of ['second', 'third']) await bartek('DELETE', `/user-promo-story/sending/${sending}`);
  await send('third');
  expect(await count()).toBe(before + 1);
  await town.close();
});
