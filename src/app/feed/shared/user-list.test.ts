import { TestBed } from '@angular/core/testing';
import type { UserRecord } from '@contract/records';
import { UserList } from './user-list';
import { UsersListingService } from './users-listing.service';

/** A backend that, like the real one, remembers whom it has handed out. */
function town(size: number) {
  let people = Array.from({ length: size }, (_, index) => index + 1);
  let given = new Set<number>();
  let lost = 0;
  let record = (id: number): Partial<UserRecord> | null => ({ id });
  return {
    /** From now on the records are others; null: the user has left. */
    change: (by: typeof record) => record = by,
    loseAnswer: () => lost++,
    reorder: () => people = [...people].reverse(),
    request: async (restart: boolean) => {
      if (restart) given = new Set();
      const chunk = people.filter(id => record(id) && !given.has(id)).slice(0, 10);
      for (const id of chunk) given.add(id);
      if (lost) {
        lost--;
        throw new Error('no answer');
      }
      return { users: chunk.map(id => record(id) as UserRecord), counter: people.length };
    },
  };
}

const idsOf = (list: UserList) => list.users().map(({ id }) => id);
async function readOn(list: UserList) {
  while (list.canLoadMore()) await list.more();
}

test.each([
  ['the order changes meanwhile', (backend: ReturnType<typeof town>) => void backend.reorder()],
  ['an answer is lost on its way', (backend: ReturnType<typeof town>) => void backend.loseAnswer()],
  ['another window of the device has read to the end', async ({ request }: ReturnType<typeof town>) => {
    while ((await request(false)).users.length);
  }],
])('everybody is listed once, also when %s', async (_, happen) => {
  const backend = town(37);
  const list = new UserList(TestBed.inject(UsersListingService), backend.request);
  await list.restart();
  await list.more();
  await happen(backend);
  await list.more();
  await readOn(list);
  expect(idsOf(list).sort((a, b) => a - b)).toEqual(Array.from({ length: 37 }, (_, index) => index + 1));
  expect(list.canLoadMore()).toBe(false);
});

test('a refresh while the next chunk is on its way starts from the top, and nobody is missing after it', async () => {
  const list = new UserList(TestBed.inject(UsersListingService), town(25).request);
  await list.restart();
  await Promise.all([list.more(), list.restart()]);
  expect(idsOf(list)).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10]);
  await readOn(list);
  expect(idsOf(list)).toHaveLength(25);
});

test('a refresh that fails keeps the cards', async () => {
  const backend = town(25);
  const list = new UserList(TestBed.inject(UsersListingService), backend.request);
  await list.restart();
  backend.loseAnswer();
  await expect(list.restart()).rejects.toThrow();
  expect(idsOf(list)).toHaveLength(10);
  await readOn(list);
  expect(new Set(idsOf(list)).size).toBe(25);
});

test('after a lost connection every card is renewed in its place, and who has left is named', async () => {
  const backend = town(25);
  const list = new UserList(TestBed.inject(UsersListingService), backend.request);
  await list.restart();
  await list.more();
  const before = idsOf(list);
  backend.change(id => id === 3 ? null : { id, nick: 'new' });
  expect(await list.renew()).toEqual([3]);
  expect(idsOf(list).slice(0, 20)).toEqual(before);
  expect(list.users().filter(({ nick }) => nick !== 'new').map(({ id }) => id)).toEqual([3]);
  await readOn(list);
  expect(new Set(idsOf(list)).size).toBe(25);
});

test('a long list stays as long as it is when it is renewed, but takes in who is back', async () => {
  const backend = town(60);
  const list = new UserList(TestBed.inject(UsersListingService), backend.request);
  await list.restart();
  backend.reorder();
  await list.renew();
  expect(idsOf(list)).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10]);
  await list.renew(new Set([55]));
  expect(idsOf(list)).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 55]);
  await readOn(list);
  expect(new Set(idsOf(list)).size).toBe(60);
});

test('the list ends at its length, and who was followed meanwhile comes only once', async () => {
  const cards = TestBed.inject(UsersListingService);
  const list = new UserList(cards, town(60).request, 25);
  await list.restart();
  cards.appendUserToListing({ id: 15 } as UserRecord);
  list.add(15);
  await readOn(list);
  expect(list.full()).toBe(true);
  expect(idsOf(list)).toHaveLength(25);
  expect(new Set(idsOf(list)).size).toBe(25);
});

test('the cards are replaced and removed by id, and keep their order', () => {
  const cards = TestBed.inject(UsersListingService);
  const card = (id: number, nick = '') => ({ id, nick }) as UserRecord;
  for (const id of [1, 2, 3, 4]) cards.appendUserToListing(card(id));
  cards.removeUsersFromListing([card(2), card(3), card(9)]);
  cards.updateUser(card(4, 'bartek'));
  cards.updateUser(card(9, 'nobody'));
  expect(cards.listing()).toEqual([card(1), card(4, 'bartek')]);
  expect(cards.findUserInListing(9)).toBeNull();
});
