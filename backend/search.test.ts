/*
 * Searches as Ola and compares who is found with the people the town starts with. One helper turns
 * a filter into a line of sorted nicks, or into the errors of the reply. After the table of
 * filters come paging to the end and the search history, which rely on the search that was last
 * started with the same sign-in.
 */
import { openTown } from './testing.ts';

test('Ola narrows her search down, pages through it, and finds it again in her history', async () => {
  const town = await openTown();
  const ola = await town.as('ola');
  // Sorted, so that the order of the results doesn't matter here. The filter comes after the
  // defaults, and the price cases count on the later value being used.
  const find = async (filter: string) => {
    const reply = await ola('GET', `/users-listing/find?find=true&page=1&price_from=1&price_to=999&limit=50&save=off&type=all&source=search&${filter}`);
    return reply.errors ?? reply.users.map(({ nick }: { nick: string }) => nick).toSorted().join(' ');
  };
  // Polska alone goes by country, while a city goes by distance: 30 km unless one is given, so a
  // distance of 400 brings in three more people.
  const cases: [filter: string, found: string][] = [
    ['city=Polska', 'bartek marek'],
    ['city=Warszawa', 'bartek'],
    ['city=Warszawa&distance=400', 'bartek marek olena tomas'],
    ['latitude=52.2&longitude=21&distance=300', 'bartek marek'],
    ['who=LUC%C3%8DA', 'lucia.m'],
    ['content=warsaw%20citywalk', 'bartek'],
    ['price_from=80', 'ava hugo marek thandi'],
    ['price_from=80&price_to=100', 'hugo'],
    ['city=Polska&by_active_now=true&by_promo_story=true&gender=male', 'bartek'],
    ['city=Polska&gender=female', ''],
    ['city=Polska&age_from=50', 'marek'],
    ['by_new_drovo=true', 'nina omar thandi'],
    ['type=favourite', ''],
  ];
  const found: [string, string][] = [];
  for (const [filter] of cases) found.push([filter, await find(filter)]);
  expect(found).toEqual(cases);
  expect(await find('city=Nowhereville')).toEqual({ location: 'Enter correct city' });

  const first = await ola('GET', '/users-listing/find?find=true&limit=10&save=on&by_active_now=true');
  const ids: number[] = first.users.map(({ id }: { id: number }) => id);
  // The reply is null once nobody is left, which ends the loop.
  for (let page; (page = await ola('GET', '/users-listing/find/paginate'));) ids.push(...page.map(({ id }: { id: number }) => id));
  expect([ids.length, new Set(ids).size]).toEqual([first.counter, first.counter]);
  // The same search as before, so the history must still have one entry.
  await ola('GET', '/users-listing/find?find=true&limit=10&save=on&by_active_now=true');
  const { finders } = await ola('GET', '/user/finder/');
  expect(finders.map(({ by_active_now, by_active }: Record<string, string>) => [by_active_now, by_active])).toEqual([['1', '0']]);
  await town.close();
});
