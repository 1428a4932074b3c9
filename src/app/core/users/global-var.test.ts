import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { EventBus } from '../events/event-bus';
import { ApiProfile } from '../requests/api-profile';
import { KeyValueStore } from '../storage/key-value-store';
import { GlobalVar } from './global-var';

const getProfileData = vi.fn();

/** The app as it starts, with what the last run stored. */
function start() {
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({ providers: [{ provide: ApiProfile, useValue: { getProfileData } }] });
  return { globalVar: TestBed.inject(GlobalVar), storage: TestBed.inject(KeyValueStore), bus: TestBed.inject(EventBus) };
}

beforeEach(() => {
  vi.stubGlobal('indexedDB', new IDBFactory());
  getProfileData.mockReset().mockResolvedValue({ user: { id: 2, status_title: 'free', is_drovante: true } });
});
afterEach(() => vi.unstubAllGlobals());

test('only a signed-in user whom the device does not know is asked for, once', async () => {
  const { globalVar, storage } = start();
  expect([await globalVar.getUserId(), await globalVar.getIsDrovante(), await globalVar.getUserStatus()]).toEqual([null, false, 'offline']);
  expect(getProfileData).not.toHaveBeenCalled();

  await storage.set('token', 'barteks-token');
  expect([await globalVar.getUserId(), await globalVar.getUserId(), await start().globalVar.getUserId()]).toEqual([2, 2, 2]);
  expect(getProfileData).toHaveBeenCalledTimes(1);
});

test('whoever signs in while the last user is still being looked up is the user', async () => {
  const { globalVar, storage } = start();
  await storage.set('token', 'barteks-token');
  getProfileData.mockImplementation(async () => {
    await storage.set('token', 'olas-token');
    globalVar.setUserId(1);
    return { user: { id: 2 } };
  });
  expect(await globalVar.getUserId()).toBe(1);
  expect(await storage.get('user_id')).toBe(1);
});

test('a new status and dark mode are known at once and after a restart', async () => {
  const { globalVar, bus } = start();
  const heard: string[] = [];
  bus.subscribe('my-account:status', status => void heard.push(status));
  globalVar.setUserStatus('ghost');
  globalVar.isDarkMode = true;
  expect([heard, globalVar.isDarkMode, await globalVar.getUserStatus()]).toEqual([['ghost'], true, 'ghost']);

  const later = start().globalVar;
  expect([await later.getIsDarkMode(), later.isDarkMode, await later.getUserStatus()]).toEqual([true, true, 'ghost']);
});
