// Who shows up when somebody looks for people.
import type { Backend } from '../server/backend.ts';
import type { Person } from './town.ts';

/** Not the invisible, not whom the operators have blocked, and nobody across a block. */
export function isVisible({ people }: Backend, viewer: Person, person: Person): boolean {
  return person !== viewer && !person.blocked && person.status !== 'ghost' && !people.areBlocked(viewer.id, person.id);
}

/** The Drovantes whom the viewer may find: first who can be called now, then who has something to show. */
export function visibleDrovantes(backend: Backend, viewer: Person): Person[] {
  const rank = (person: Person): number => Number(backend.people.canBeCalled(person)) * 2 + Number(!!person.promo);
  return [...backend.town.people.values()]
    .filter(person => person.is_drovante && isVisible(backend, viewer, person))
    .map(person => ({ person, rank: rank(person) }))
    .sort((a, b) => b.rank - a.rank || a.person.id - b.person.id)
    .map(({ person }) => person);
}
