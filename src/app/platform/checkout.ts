import { inject, Service } from '@angular/core';
import type { Capture } from '@contract/replies';
import { ENVIRONMENT } from './environment';
import { inTurn, isTurnTaken } from './in-turn';
import type { End } from './listeners';
import { pause } from './pause';

/** What the provider says about a payer's approval. */
export interface Order { orderID: string }

/** What a checkout tells the screen that shows it. */
export interface CheckoutListener {
  /** The payer has agreed: money may be on its way until one of the others follows, or the app is closed. */
  paying(order: Order): void;
  /** The money was drawn. */
  paid(capture: Capture): void;
  failed(): void;
  /** The answer got lost: `outcome` asks for it. */
  lost(): void;
}

interface OrderActions {
  order: { create(order: object): Promise<string>; capture(): Promise<Capture>; get(): Promise<Capture> };
}
interface PayPalButtons {
  render(host: HTMLElement): Promise<void>;
  close(): Promise<void>;
}
declare global {
  var paypal: { Buttons(options: object): PayPalButtons } | undefined;
}

export const isPaid = ({ status }: Capture): boolean => status === 'COMPLETED';

/** So often the provider is asked about money that it doesn't speak of by itself. */
const LOOK_MS = 5_000;
/** After so many looks without any answer nobody waits longer. */
const LOOKS = 6;
const DISABLED_FUNDING = 'credit,sepa,bancontact,eps,giropay,ideal,mybank,sofort';

/** The payment provider's checkout. While no client id is configured, the backend's own page stands in. */
@Service()
export class Checkout {
  private readonly environment = inject(ENVIRONMENT);
  private loading: Promise<void> | null = null;
  /** The provider's answers about an order come through the buttons that it was made with, so to one tab alone. */
  private readonly payments = new Map<string, Payment>();

  /** Draws the ways to pay this many dollars into `host`. Answers how to take them away again. */
  draw(host: HTMLElement, value: number, listener: CheckoutListener): Promise<End> {
    return this.environment.paypalClientId ? this.drawButtons(host, value, listener) : this.drawStandIn(host, value, listener);
  }

  /** What the provider says about an order now. Null: nobody can ask any more. Fails when nobody answers. */
  async outcome({ orderID }: Order): Promise<Capture | null> {
    if (this.environment.paypalClientId) {
      const payment = this.payments.get(orderID);
      const state = await payment?.look();
      // The payer will read that it failed: nothing may be drawn after that.
      if (state && !isPaid(state)) payment!.isRefused = true;
      if (!state && (payment || await isTurnTaken(turnOf(orderID)))) throw new Error('The checkout is silent, or answers another tab');
      return state ?? null;
    }
    const response = await fetch(`${this.environment.apiServerURL}/checkout/${orderID}`);
    if (!response.ok) throw new Error(`The checkout answered ${response.status}`);
    return response.json();
  }

  private async drawButtons(host: HTMLElement, value: number, listener: CheckoutListener): Promise<End> {
    await (this.loading ??= this.load());
    let payment: Payment | null = null;
    /** Its money may be on its way. */
    let isPaying = false;
    let isLost = false;
    let isLeft = false;
    const place = host.appendChild(document.createElement('div'));
    const buttons = globalThis.paypal!.Buttons({
      style: { layout: 'vertical', color: 'silver', shape: 'rect', label: 'pay' },
      createOrder: (_: unknown, { order }: OrderActions) => order.create({
        intent: 'CAPTURE',
        purchase_units: [{ amount: { currency_code: 'USD', value: value.toFixed(2) } }],
      }),
      onApprove: async (approval: Order, { order }: OrderActions) => {
        const current = payment = new Payment(approval.orderID, order);
        isPaying = true;
        this.payments.set(approval.orderID, current);
        void inTurn(turnOf(approval.orderID), () => new Promise(() => undefined));
        listener.paying(approval);
        const isWanted = () => isPaying && payment === current;
        const capture = await current.draw(isWanted);
        // After a declined card the payer has given up, or has approved the same order once more.
        if (!isWanted()) return;
        isPaying = false;
        isLost = !capture;
        if (!capture) listener.lost();
        else if (isPaid(capture)) listener.paid(capture);
        else listener.failed();
      },
      onCancel: ({ orderID }: Order) => {
        if (!isPaying || payment?.orderID !== orderID) return;
        isPaying = false;
        listener.failed();
      },
      onError: () => {
        // Money may be on its way all the same.
        payment?.expectNoAnswer();
        if (!isPaying && !isLeft) listener.failed();
      },
    });
    await buttons.render(place);
    return () => {
      isLeft = true;
      if (!isLost) return void buttons.close().catch(() => undefined).then(() => place.remove());
      // These can still be asked. Not every browser can take them out of a host that may close.
      place.hidden = true;
      if ('moveBefore' in document.body && place.isConnected) document.body.moveBefore(place, null);
    };
  }

  private load(): Promise<void> {
    const { paypalClientId } = this.environment;
    const query = new URLSearchParams({
      'client-id': paypalClientId, 'currency': 'USD', 'vault': 'true', 'disable-funding': DISABLED_FUNDING,
    });
    return new Promise((resolve, reject) => {
      const script = document.createElement('script');
      script.src = `https://www.paypal.com/sdk/js?${query}`;
      script.onload = () => resolve();
      script.onerror = () => {
        script.remove();
        this.loading = null;
        reject(new Error('The checkout could not be loaded'));
      };
      document.head.append(script);
    });
  }

  private drawStandIn(host: HTMLElement, value: number, listener: CheckoutListener): Promise<End> {
    const { lang, classList } = document.documentElement;
    const query = new URLSearchParams({ value: value.toFixed(2), lang, dark: classList.contains('dark-mode') ? '1' : '0' });
    const frame = document.createElement('iframe');
    frame.src = `${this.environment.apiServerURL}/checkout?${query}`;
    frame.title = 'Checkout';
    frame.style.cssText = 'display: block; width: 100%; border: 0';

    const hear = ({ source, data }: MessageEvent) => {
      if (source !== frame.contentWindow || data?.source !== 'drovo-checkout') return;
      if (data.height) frame.style.height = `${Number(data.height)}px`;
      if (data.event === 'paying') listener.paying({ orderID: data.order });
      if (data.event === 'paid') listener.paid(data.capture);
      if (data.event === 'failed') listener.failed();
      if (data.event === 'lost') listener.lost();
    };
    addEventListener('message', hear);
    const end = () => {
      removeEventListener('message', hear);
      frame.remove();
    };
    return new Promise(resolve => {
      frame.onload = () => resolve(end);
      host.append(frame);
    });
  }
}

const turnOf = (orderID: string): string => `checkout/${orderID}`;

/** The money of an order that the payer has approved. */
class Payment {
  isRefused = false;
  private readonly answer = Promise.withResolvers<Capture>();
  private isAsked = false;
  private isAnswered = false;
  private isTroubled = false;

  constructor(readonly orderID: string, private readonly order: OrderActions['order']) {}

  /** The provider has reported an error. Then it may leave it at that. */
  expectNoAnswer(): void {
    this.isAsked = false;
    this.isTroubled = true;
  }

  /** What is known of it now. Null: nobody answers. */
  async look(): Promise<Capture | null> {
    // However often it is told, the provider draws an order's money once. It looks anew at an order only after that.
    if (!this.isAsked && !this.isRefused) {
      this.isAsked = true;
      this.order.capture().then(capture => {
        this.isAnswered = true;
        this.answer.resolve(capture);
      }, () => this.isAsked = false);
    }
    return await Promise.race([this.answer.promise, pause(LOOK_MS)])
      ?? Promise.race([this.order.get().catch(() => null), pause(LOOK_MS).then(() => null)]);
  }

  /** Null: it is unknown what became of it. */
  async draw(isWanted: () => boolean): Promise<Capture | null> {
    for (let looks = LOOKS; looks > 0 && isWanted();) {
      const state = await this.look();
      if (state && (this.isAnswered || isPaid(state))) return state;
      if (!state) looks--;
      // After a declined card the provider asks for another one by itself, and doesn't answer. The payer may take their time.
      else if (this.isAsked && !this.isTroubled) looks = LOOKS;
      else looks -= LOOKS / 2;
      // It has refused.
      if (state && !this.isAsked && looks <= 0) return state;
    }
    return null;
  }
}
