import { TestBed } from '@angular/core/testing';
import type { UserRecord } from '@contract/records';
import { AppDatabase } from '../../core/database/app-database';
import { holder } from '../../core/events/holder';
import { SocketChannel } from '../../core/events/socket-channel';
import { AppHelper } from '../../core/helpers/app-helper';
import { ApiProfile } from '../../core/requests/api-profile';
import { ApiUserStatus } from '../../core/requests/api-user-status';
import { ENVIRONMENT, readEnvironment } from '../../platform/environment';
import { NativeBridge } from '../../platform/native-bridge';
import { Toasts } from '../../ui/toasts';
import { ApiCall } from '../shared/api-call';
import { PairPresence } from '../shared/pair-presence.service';
import { CallRequest } from './call-request.service';
import { OutgoingCall } from './outgoing-call.service';

const BARTEK = { id: 2, nick: 'bartek', price: 36 } as UserRecord;

test('On a phone the native screen asks, and the call goes out once, when that screen says so', async () => {
  const profile: { price?: number } = { price: 7.8 };
  const done: unknown[][] = [];
  const reply = { my_wallet: 20, price: 36, active_now: true, my_profile_status: 'free', status: 'free', status_title: 'free' };
  const provide = (token: unknown, useValue: object) => ({ provide: token, useValue });
  TestBed.configureTestingModule({
    providers: [
      provide(ENVIRONMENT, { ...readEnvironment(), nativeCallScreens: true }),
      provide(CallRequest, { isBusy: () => false, ownId: 1, myPlatform: 'android' }),
      provide(PairPresence, { change: () => undefined }),
      provide(ApiProfile, { getProfileByUserId: async () => ({ user: profile }) }),
      provide(ApiUserStatus, { getStatusByUserId: async () => reply }),
      provide(ApiCall, { setPendingIncomingConnection: async (id: number) => done.push(['mark', id]) }),
      provide(NativeBridge, { send: (...command: unknown[]) => done.push(command) }),
      provide(SocketChannel, { emit: (event: string, record: object) => done.push([event, record]) }),
      provide(AppHelper, { videoConnection: holder(null) }),
      provide(AppDatabase, {}),
      provide(Toasts, {}),
    ],
  });
  const outgoing = TestBed.inject(OutgoingCall);
  await outgoing.call(BARTEK);
  expect(done.splice(0)).toEqual([['mark', 2], ['open_waiting_connection', 2, 'standard', 36]]);
  outgoing.send();
  outgoing.send();
  const record = { room: 'global_1', caller: 1, receiver: 2, from_make_deal: false, platform: 'android' };
  expect(done.splice(0)).toEqual([['connection-start', { ...record, shown_price: 36 }]]);

  await outgoing.call({ ...BARTEK, source: 'make-deal', drovantion_price: 12.5 });
  expect(done.splice(0).at(-1)).toEqual(['open_waiting_connection', 2, 'make-deal', 12.5]);
  outgoing.send();
  expect(done.splice(0)).toEqual([['connection-start', { ...record, from_make_deal: true, hourly_price: 12.5 }]]);

  // Not every server tells the price together with the presence.
  Object.assign(reply, { price: undefined });
  await outgoing.call({ ...BARTEK, price_per_minute: 7.8 / 60 });
  expect(done.at(-1)).toEqual(['open_waiting_connection', 2, 'standard', 7.8]);
  // Where even the profile lacks it, the card holds.
  delete profile.price;
  await outgoing.call({ ...BARTEK, price_per_minute: 9 / 60 });
  expect(done.at(-1)).toEqual(['open_waiting_connection', 2, 'standard', 9]);
});
