import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { forceCloseDatabase } from 'fake-indexeddb';
import { openDB } from 'idb';
import { AppStack } from '../pages/app-stack';
import { KeyValueStore } from './key-value-store';
import { openStorage } from './storage-connection';

beforeEach(() => vi.stubGlobal('indexedDB', new IDBFactory()));
afterEach(() => vi.unstubAllGlobals());

test('changes that start together are all kept', async () => {
  const history = TestBed.inject(AppStack);
  await Promise.all(['init', 'start-tabs', 'wallet'].map(page => history.navPush(page)));
  expect(await history.navPrev()).toEqual({ pageName: 'start-tabs', options: {} });
});

test('going back ends with the last page', async () => {
  const history = TestBed.inject(AppStack);
  await history.navPush('start-tabs', { userId: 7 });
  expect([await history.canGoBack(), await history.navPrev(), await history.navPrev(), await history.canGoBack()])
    .toEqual([true, null, false, false]);
});

test('a page that is shown again takes what lay over it out of the history', async () => {
  const history = TestBed.inject(AppStack);
  for (const page of ['start-tabs', 'wallet', 'saved-movies', 'start-tabs', 'wallet']) await history.arrive(page);
  expect(await history.navPrev()).toEqual({ pageName: 'start-tabs', options: {} });
});

test('false is a value, and what is not set is null', async () => {
  const storage = TestBed.inject(KeyValueStore);
  await storage.set('window_reload', false);
  expect([await storage.get('window_reload'), await storage.get('can_close')]).toEqual([false, null]);
});

test.each([['keyvaluepairs', 2], ['another', 1], ['another', 3]])('a database with the store "%s", of version %i, is taken over', async (store, version) => {
  const known = await openDB('__drovantedb', version, { upgrade: database => void database.createObjectStore(store) });
  await known.put(store, 'of ola', 'token');
  known.close();
  // Two open it at every start.
  const [storage] = [TestBed.inject(KeyValueStore), await openStorage()];
  expect(await storage.get('token')).toBe(store === 'keyvaluepairs' ? 'of ola' : null);
  await storage.set('user_id', 7);
  expect(await storage.get('user_id')).toBe(7);
});

test('where the browser forbids its storage, nothing is set, and what is written lasts as long as the page', async () => {
  vi.stubGlobal('indexedDB', { open: () => { throw new DOMException('forbidden', 'SecurityError'); } });
  const storage = TestBed.inject(KeyValueStore);
  expect(await storage.get('token')).toBe(null);
  await storage.set('token', 'of ola');
  expect(await storage.get('token')).toBe('of ola');
});

test('a page that loses its storage for good goes on with what it knows', async () => {
  const opened = vi.spyOn(indexedDB, 'open');
  const storage = TestBed.inject(KeyValueStore);
  await storage.set('token', 'of ola');
  const [{ value: request }] = opened.mock.results;
  opened.mockImplementation(() => { throw new DOMException('lost', 'UnknownError'); });
  forceCloseDatabase(request.result);
  await storage.lost;
  await storage.set('user_id', 7);
  expect([await storage.get('token'), await storage.get('user_id')]).toEqual(['of ola', 7]);
});
