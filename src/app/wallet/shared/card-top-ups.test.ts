import { TestBed } from '@angular/core/testing';
import { EventBus } from '../../core/events/event-bus';
import { UserProvider } from '../../core/users/user-provider';
import { NativeBridge } from '../../platform/native-bridge';
import { NativeEventChannel } from '../../platform/native-events';
import { NativeStore } from '../../platform/native-store';
import { ApiWallet } from './api-wallet';
import { CardTopUps } from './card-top-ups.service';

test('a card payment opens once, can be tried again when it could not be prepared, and tells the wallet when it is done', async () => {
  const sent: string[] = [];
  const stored: Record<string, unknown> = {};
  const events = new NativeEventChannel();
  const prepare = vi.fn(async () => ({ session: { id: 'cs_1', payment_intent: 'pi_1' } }));
  TestBed.configureTestingModule({
    providers: [
      { provide: UserProvider, useValue: { currentUser: () => ({}) } },
      { provide: ApiWallet, useValue: { prepareAddMoneyWithStripeSession: prepare } },
      { provide: NativeBridge, useValue: { send: (command: string) => sent.push(command), on: events.on.bind(events) } },
      { provide: NativeStore, useValue: { set: async (key: string, value: unknown) => void (stored[key] = value) } },
    ],
  });
  const [cards, bus] = [TestBed.inject(CardTopUps), TestBed.inject(EventBus)];
  const end = cards.start();
  let updates = 0;
  bus.subscribe('wallet:changed', () => updates++);

  prepare.mockRejectedValueOnce(new Error('offline'));
  await expect(cards.sendMoneyWithStripe(10)).rejects.toThrow('offline');
  await Promise.all([cards.sendMoneyWithStripe(10), cards.sendMoneyWithStripe(10)]);
  expect([sent, stored]).toEqual([['open_payment_stripe'], { value: 10, paymentIntent: 'pi_1', session: 'cs_1' }]);

  events.deliver('payment_done');
  expect(updates).toBe(1);
  await cards.sendMoneyWithStripe(5);
  expect(sent).toHaveLength(2);
  end();
});
