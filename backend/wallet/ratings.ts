// How a Drovante is rated, here and by people who are not of this town.
import { paidConnections } from '../connections/paid-connections.ts';
import type { Backend } from '../server/backend.ts';
import type { Person } from '../town/town.ts';

interface Rating { value: number; counter: number; stars6: number }

/** Like the followers elsewhere. */
export function ratingElsewhere({ id, followersElsewhere }: Person): Rating {
  const counter = Math.floor(followersElsewhere / 5);
  const value = 5 + (id * 7 % 10) / 10;
  return { value, counter, stars6: Math.floor(counter * (value - 5)) };
}

export function ratingOf(backend: Backend, person: Person): Rating {
  const [here, elsewhere] = [paidConnections(backend.town).rating(person.id), ratingElsewhere(person)];
  const counter = here.counter + elsewhere.counter;
  const sum = here.value * here.counter + elsewhere.value * elsewhere.counter;
  return { value: counter ? sum / counter : 0, counter, stars6: here.stars6 + elsewhere.stars6 };
}
