// The start feed: everybody whom the town proposes, and whom one follows. The backend remembers how far a device has read.
import { type Backend, ofTown } from './server/backend.ts';
import { followedBy } from './town/relations.ts';
import { visibleDrovantes } from './town/visible.ts';

const CHUNK = 10;

/** By user, device and list: the ids that were handed out since the list was begun. */
const cursors = ofTown(() => new Map<string, Set<number>>());

export function feed(backend: Backend): void {
  backend.route('GET /users-listing/', ({ me, device, query }) => {
    const type = query['type'] === 'favourite' ? 'favourite' : 'standard';
    const key = `${me.id} ${device} ${type}`;
    const begins = query['restart'] === '1' || query['reload'] === 'true';
    const given = (!begins && cursors(backend.town).get(key)) || new Set<number>();
    cursors(backend.town).set(key, given);

    // Whoever was not handed out yet comes next, so a changed order neither repeats nor skips anybody.
    const everybody = type === 'favourite' ? followedBy(backend, me) : visibleDrovantes(backend, me);
    const users = everybody.filter(person => !given.has(person.id)).slice(0, CHUNK).map((person, index) => ({
      ...backend.people.userCard(me, person), order_position: given.size + index + 1,
    }));
    for (const { id } of users) given.add(id);
    return { users, counter: everybody.length };
  });
}
