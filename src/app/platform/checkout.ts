import { inject, Service } from '@angular/core';
import type { Capture } from '@contract/replies';
import { ENVIRONMENT } from './environment';
import type { End } from './listeners';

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

const DISABLED_FUNDING = 'credit,sepa,bancontact,eps,giropay,ideal,mybank,sofort';

/** The payment provider's checkout. While no client id is configured, the backend's own page stands in. */
@Service()
export class Checkout {
  private readonly environment = inject(ENVIRONMENT);
  private loading: Promise<void> | null = null;
  /** The provider's answers about an order come through the buttons that it was made with. */
  private readonly orders = new Map<string, OrderActions['order']>();

  /** Draws the ways to pay this many dollars into `host`. Answers how to take them away again. */
  draw(host: HTMLElement, value: number, listener: CheckoutListener): Promise<End> {
    return this.environment.paypalClientId ? this.drawButtons(host, value, listener) : this.drawStandIn(host, value, listener);
  }

  /** What the provider says about an order now. Null: nobody can ask any more. Fails when nobody answers. */
  async outcome({ orderID }: Order): Promise<Capture | null> {
    if (this.environment.paypalClientId) return await this.orders.get(orderID)?.get() ?? null;
    const response = await fetch(`${this.environment.apiServerURL}/checkout/${orderID}`);
    if (!response.ok) throw new Error(`The checkout answered ${response.status}`);
    return response.json();
  }

  private async drawButtons(host: HTMLElement, value: number, listener: CheckoutListener): Promise<End> {
    await (this.loading ??= this.load());
    let isPaying = false;
    const buttons = globalThis.paypal!.Buttons({
      style: { layout: 'vertical', color: 'silver', shape: 'rect', label: 'pay' },
      createOrder: (_: unknown, { order }: OrderActions) => order.create({
        intent: 'CAPTURE',
        purchase_units: [{ amount: { currency_code: 'USD', value: value.toFixed(2) } }],
      }),
      onApprove: async (approval: Order, { order }: OrderActions) => {
        this.orders.set(approval.orderID, order);
        isPaying = true;
        listener.paying(approval);
        const capture = await order.capture().catch(() => null);
        isPaying = false;
        if (!capture) listener.lost();
        else if (isPaid(capture)) listener.paid(capture);
        else listener.failed();
      },
      // Of money on its way the capture tells.
      onError: () => isPaying || listener.failed(),
    });
    await buttons.render(host);
    return () => void buttons.close().catch(() => undefined);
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
