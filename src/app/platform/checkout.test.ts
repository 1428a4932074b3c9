import { TestBed } from '@angular/core/testing';
import { Checkout, type CheckoutListener } from './checkout';
import { ENVIRONMENT } from './environment';

afterEach(() => delete globalThis.paypal);

test.each([
  ['paid', async () => ({ id: 'capture', status: 'COMPLETED' })],
  ['failed', async () => ({ id: 'capture', status: 'DECLINED' })],
  ['lost', () => Promise.reject(new Error('offline'))],
] as const)('the payment provider draws the money of an approved order: %s', async (heard, capture) => {
  let approve!: (approval: object, actions: object) => Promise<void>;
  globalThis.paypal = {
    Buttons: options => {
      approve = (options as { onApprove: typeof approve }).onApprove;
      return { render: async () => undefined, close: async () => undefined };
    },
  };
  vi.spyOn(document.head, 'append').mockImplementation(script => (script as HTMLScriptElement).onload!(new Event('load')));
  TestBed.configureTestingModule({ providers: [{ provide: ENVIRONMENT, useValue: { paypalClientId: 'app' } }] });
  const checkout = TestBed.inject(Checkout);
  const told: string[] = [];
  const listener = Object.fromEntries(['paying', 'paid', 'failed', 'lost'].map(name => [name, () => told.push(name)]));
  await checkout.draw(document.body, 10, listener as unknown as CheckoutListener);
  const order = { orderID: 'order' };
  await approve(order, { order: { capture, get: async () => ({ id: 'order', status: 'COMPLETED' }) } });
  expect(told).toEqual(['paying', heard]);
  expect([await checkout.outcome(order), await checkout.outcome({ orderID: 'of an earlier start' })]).toEqual([{ id: 'order', status: 'COMPLETED' }, null]);
});
