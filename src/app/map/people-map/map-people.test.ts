/*
 * Checks how `MapPeople` queues requests, merges answers and chooses the ids it sends. `open`
 * hands it an `ask` whose promises stay pending in `asked` until a test answers or fails them, so
 * each test decides what happens while a request is on its way.
 */
import type { MapMarker } from '@contract/replies';
import { MapPeople } from './map-people';

const WORLD = { lat0: 85, lng0: 180, lat1: -85, lng1: -180 };
const POLAND = { lat0: 55, lng0: 24, lat1: 49, lng1: 14 };
const marker = (id: number, latitude: number, longitude: number) => ({ latitude, longitude, user: { id }, 0: '' }) as unknown as MapMarker;
/**
 * Bartek is inside both views. Eva, at latitude 48, lies south of `POLAND`, which ends at 49.
 */
const [bartek, eva] = [marker(2, 52, 21), marker(3, 48, 16)];

/** Requests wait until the test answers them. */
function open() {
  const asked: { ids: number[]; north: number; answer: (...users: MapMarker[]) => void; fail: () => void }[] = [];
  const people = new MapPeople((ids, north) => new Promise((resolve, reject) => {
    asked.push({ ids, north, answer: (...users) => resolve({ users }), fail: () => reject(new Error()) });
  }));
  return { people, asked, shown: () => people.usermarkers().map(({ id }) => id) };
}

test('whoever moves on and on meanwhile gets one more answer, for where they are; who is out of view goes, and nobody comes twice', async () => {
  const { people, asked, shown } = open();
  const loading = people.load(WORLD);
  // Each call replaces the waiting view and returns, as the first request is still pending; only
  // the last view is left.
  for (const view of [WORLD, { ...POLAND, lat0: 60 }, POLAND]) void people.load(view);
  asked[0]!.answer(bartek, eva, bartek);
  await vi.waitFor(() => expect(asked).toHaveLength(2));
  // North is 55, not 60: the views in between were never asked for. Eva was dropped before the
  // request, so only id 2 is sent, and Bartek's double answer made one pin.
  expect([asked[1]!.north, asked[1]!.ids, shown()]).toEqual([55, [2], [2]]);
  asked[1]!.answer();
  await loading;
  expect([shown(), people.isPendingRequest()]).toEqual([[2], false]);
});

test('after a lost answer what is shown stays, and the next move asks again; a fresh look forgets who has left', async () => {
  const { people, asked, shown } = open();
  people.add([bartek, eva]);
  const lost = people.load(WORLD);
  asked[0]!.fail();
  await expect(lost).rejects.toThrow();
  expect(shown()).toEqual([2, 3]);
  const fresh = people.load(WORLD, true);
  // A fresh look sends no ids, so that the server names again those who are shown. They are
  // cleared only once the answer is there, which is how Bartek goes.
  expect(asked[1]!.ids).toEqual([]);
  asked[1]!.answer(eva);
  await fresh;
  expect(shown()).toEqual([3]);
});

test('whom a search has found stays, though the server names only some of them at a time', async () => {
  const { people, asked, shown } = open();
  people.add([bartek, eva], true);
  for (const [index, found] of [bartek, eva].entries()) {
    const loading = people.load(WORLD);
    // Users from a search aren't sent as known until the server has named them: the first round
    // sends none, the second sends 2, as Bartek's record has been replaced by the server's.
    expect(asked[index]!.ids).toEqual([bartek.user.id].slice(0, index));
    asked[index]!.answer(found);
    await loading;
    expect(shown()).toEqual([2, 3]);
  }
});
