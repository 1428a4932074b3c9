import { build } from 'esbuild';
import { expect, test } from './support/test.ts';

/** The search history of the local database on an empty page, with the browser's real storage and tabs. */
const PAGE = `
  import '@angular/compiler';
  import { createApplication } from '@angular/platform-browser';
  import { SearchHistory } from './src/app/core/database/search-history';
  import { ENVIRONMENT } from './src/app/platform/environment';

  const databasePassPhrase = location.pathname.slice(1);
  const started = createApplication({ providers: [{ provide: ENVIRONMENT, useValue: { databasePassPhrase } }] });
  const searches = started.then(({ injector }) => injector.get(SearchHistory));
  globalThis.search = async city => (await searches).saveUserFinder({ city });
  globalThis.cities = async () => (await (await searches).loadUserFinder()).map(({ city }) => city).sort();
`;

declare const search: (city: string) => Promise<void>;
declare const cities: () => Promise<string[]>;

test('the local database survives a reload, and a wrong pass phrase starts an empty cache', async ({ context }) => {
  const { outputFiles } = await build({
    stdin: { contents: PAGE, resolveDir: '.' }, tsconfig: 'tsconfig.app.json', bundle: true, write: false,
  });
  // A closing script tag inside the bundle would end the inline script early. With the backslash
  // the browser no longer sees a tag, while a JavaScript string keeps its value.
  await context.route('http://localhost/*', (route) =>
    route.fulfill({ contentType: 'text/html', body: `<script>${outputFiles[0].text.replaceAll('</script', '<\\/script')}</script>` }),
  );
  const errors: Error[] = [];
  context.on('weberror', (error) => errors.push(error.error()));

  const [one, other] = [await context.newPage(), await context.newPage()];
  for (const tab of [one, other]) {
    await tab.goto('http://localhost/first-phrase');
    expect(await tab.evaluate(() => cities())).toEqual([]);
  }
  // Both tabs have the empty history in memory: neither may write over the other's search.
  await Promise.all([one.evaluate(() => search('Warszawa')), other.evaluate(() => search('Gdynia'))]);
  // Tab one learns of Gdynia without a reload, so the list is polled.
  await expect.poll(() => one.evaluate(() => cities())).toEqual(['Gdynia', 'Warszawa']);
  await one.waitForTimeout(1_000); // saves keep nobody waiting, so nobody can tell when one is done
  // The reload drops what the tab had in memory, so the cities have to come from storage.
  await one.reload();
  expect(await one.evaluate(() => cities())).toEqual(['Gdynia', 'Warszawa']);

  await other.close();
  await one.goto('http://localhost/second-phrase');
  expect(await one.evaluate(() => cities())).toEqual([]);
  await one.evaluate(() => search('Sopot'));
  await one.waitForTimeout(1_000);
  await one.reload();
  expect(await one.evaluate(() => cities())).toEqual(['Sopot']);
  expect(errors).toEqual([]);
});
