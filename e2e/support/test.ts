import { test as base, expect, type Locator, type Page } from '@playwright/test';
import type { Servers } from '../../scripts/servers.ts';
import { openPerson, type PersonOptions } from './people.ts';
import { startTown } from './town.ts';

export { expect };

/** For a panel that somebody has just closed: it waits for nobody's answer. */
export const expectGone = (panel: Locator): Promise<void> => expect(panel).toHaveCount(0, { timeout: 4_000 });

/**
 * Between two taps on the same spot of which the first opens or closes a panel: less than 350 ms apart, the app takes them
 * for a double tap, and passes over the second one.
 */
export const tapsApart = (page: Page): Promise<void> => page.waitForTimeout(400);

interface Fixtures {
  /**
   * Opens the app as somebody: `const ola = await person('ola')`; null is a visitor who isn't signed in.
   * The test fails when the browser's console has errors at its end.
   */
  person: (nick: string | null, options?: PersonOptions) => Promise<Page>;
  /** Errors that the test provokes and the console may show. */
  expectedErrors: RegExp[];
  /** Whether the backend begins with what it does beyond the real server: `test.use({ additions: false })`. */
  additions: boolean;
}

/** What a test that takes the network away provokes. A chunk that is really missing shows as a 404, too. */
const OFFLINE = /ERR_INTERNET_DISCONNECTED|Failed to fetch dynamically imported module/;

export const test = base.extend<Fixtures, { servers: Servers }>({
  servers: [
    async ({}, use) => {
      const servers = await startTown();
      await use(servers);
      await servers.close();
    },
    { scope: 'worker' },
  ],
  expectedErrors: async ({}, use) => use([]),
  additions: [true, { option: true }],
  person: async ({ browser, servers, expectedErrors, additions }, use) => {
    servers.control.reset();
    servers.control.additions(additions);
    const pages: Page[] = [];
    const errors: string[] = [];
    await use(async (nick, options) => {
      const page = await openPerson(browser, servers, nick, options, (error) => errors.push(`${nick}: ${error}`));
      pages.push(page);
      return page;
    });
    await Promise.all(pages.map((page) => page.context().close()));
    const unexpected = errors.filter((error) => ![OFFLINE, ...expectedErrors].some((expected) => expected.test(error)));
    expect(unexpected, 'errors in the console').toEqual([]);
  },
});
