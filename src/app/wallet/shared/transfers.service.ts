import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { WalletEntry } from '@contract/records';
import type { TransferOutcome } from '@contract/replies';
import { inCents } from '@contract/words';
import { MessengerChannel } from '../../chat/shared/messenger-channel.service';
import { EventBus } from '../../core/events/event-bus';
import { isUnknown, Refusal } from '../../core/requests/api.service';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { inTurn } from '../../platform/in-turn';
import { type End, Subscriptions } from '../../platform/listeners';
import { NativeStore, type UnansweredTransfer } from '../../platform/native-store';
import { Network } from '../../platform/network';
import { TOAST_MS, Toasts } from '../../ui/toasts';
import { ApiTransaction, ON_ITS_WAY_MS } from './api-transaction';
import { ApiWallet } from './api-wallet';

/** After a question that nobody answered. */
const RETRY_MS = 30_000;

/**
 * Money on its way to others. A transfer is kept on the device until the backend has said what became of it, and nothing
 * else goes out before. Asking voids one that hasn't moved: only then the same may be tried anew.
 */
@Service()
export class Transfers {
  private readonly api = inject(ApiWallet);
  private readonly transactions = inject(ApiTransaction);
  private readonly native = inject(NativeStore);
  private readonly storage = inject(KeyValueStore);
  private readonly network = inject(Network);
  private readonly messenger = inject(MessengerChannel);
  private readonly bus = inject(EventBus);
  private readonly toasts = inject(Toasts);
  private readonly translate = inject(TranslateService);
  private timer?: ReturnType<typeof setTimeout>;
  /** Tokens of money that has arrived. */
  private readonly told = new Set<string>();
  /** Nobody could say yet what became of it. Another tab may find out, and then the device doesn't keep it any more. */
  private unsettled?: UnansweredTransfer;

  start(): End {
    const subscriptions = new Subscriptions();
    const settle = () => void this.settle();
    subscriptions.add(
      this.network.onConnect(settle),
      this.bus.subscribe('messenger:reconnected', settle),
      () => clearTimeout(this.timer),
    );
    settle();
    return () => subscriptions.end();
  }

  /** It may have left the wallet already, so the balance says little about what can be sent. */
  async unanswered(): Promise<UnansweredTransfer | undefined> {
    const user = await this.storage.get('user_id');
    return [...await this.all(), this.unsettled].find(transfer => transfer?.user === user);
  }

  /**
   * Dollars that `post` moves under the token it is given. Done when they have moved, also when that took asking. It fails
   * when earlier money turns out to have arrived: whoever has chosen this amount didn't know that.
   */
  async send(receiver: number, value: number, post: (token: string) => Promise<unknown>): Promise<void> {
    // Looked up before its turn: what is found out meanwhile was not known at the tap.
    const earlier = await this.unanswered();
    // A transfer whose answer is still to come isn't asked about.
    await inTurn('transfers', async () => {
      if (earlier && await this.hasEarlierArrived(earlier)) throw refusal(this.arrived(earlier));
      const { transactions } = await this.transactions.getAll();
      const transfer: UnansweredTransfer = {
        user: (await this.storage.get('user_id'))!, receiver, value, token: crypto.randomUUID(),
        known: transactions.map(({ id }) => id), sentAt: Date.now(),
      };
      await this.native.set('unanswered_transfers', [...await this.all(), transfer]);
      try {
        await post(transfer.token);
      } catch (error) {
        if (!(error instanceof Refusal) && await this.hasArrived(transfer)) return;
        await this.conclude(transfer, false);
        throw error;
      }
      await this.conclude(transfer, true);
    });
  }

  private async settle(): Promise<void> {
    await inTurn('transfers', async () => {
      const transfer = await this.unanswered();
      if (!transfer) return;
      const hasArrived = await this.hasEarlierArrived(transfer);
      const text = hasArrived ? this.arrived(transfer) : `${this.translate.instant('nieWyslano')} - $${transfer.value}`;
      void this.toasts.show(text, TOAST_MS.server);
    }).catch(() => undefined);
  }

  /** About money from before this tap. Another tab that has settled it has written to the receiver, too. */
  private async hasEarlierArrived(transfer: UnansweredTransfer): Promise<boolean> {
    const isKept = (await this.all()).some(({ token }) => token === transfer.token);
    return this.hasArrived(transfer, !isKept);
  }

  private async hasArrived(transfer: UnansweredTransfer, isWritten = false): Promise<boolean> {
    const outcome = await this.outcome(transfer).catch(() => null);
    clearTimeout(this.timer);
    if (!outcome) {
      this.unsettled = transfer;
      this.timer = setTimeout(() => void this.settle(), RETRY_MS);
      throw refusal(this.translate.instant('przelewBezOdpowiedzi'));
    }
    await this.conclude(transfer, outcome.booked, isWritten);
    return outcome.booked;
  }

  /** Null while nobody can say. */
  private async outcome(transfer: UnansweredTransfer): Promise<TransferOutcome | null> {
    try {
      return await this.api.transferOutcome(transfer.token);
    } catch (error) {
      if (!isUnknown(error)) return null;
    }
    // A server that knows no tokens: the money is a new line of the wallet's history.
    const lines = await this.transactions.newest(page => transfer.known.includes(page.at(-1)?.id ?? 0));
    const booked = lines.some(line => !transfer.known.includes(line.id) && isOf(line, transfer));
    return booked || Date.now() - transfer.sentAt > ON_ITS_WAY_MS ? { booked } : null;
  }

  private arrived({ value }: UnansweredTransfer): string {
    return `${this.translate.instant('wczesniejszyPrzelewDotarl')} $${value}`;
  }

  private async conclude(transfer: UnansweredTransfer, hasArrived: boolean, isWritten = false): Promise<void> {
    if (this.unsettled?.token === transfer.token) this.unsettled = undefined;
    // First, so that a restart in between leaves nobody untold.
    if (hasArrived && !this.told.has(transfer.token)) {
      this.told.add(transfer.token);
      this.bus.publish('wallet:changed');
      const { receiver, value, token } = transfer;
      // Money only moves: that it has come is said by a message like any other.
      const content = `${this.translate.instant('Przeslano')} $${value}`;
      if (!isWritten) this.messenger.send({ type: 'send-cash', receiver, content, value, local_token: token });
      this.bus.publish('wallet:money-sent', transfer);
    }
    await this.native.set('unanswered_transfers', (await this.all()).filter(({ token }) => token !== transfer.token));
  }

  private async all(): Promise<UnansweredTransfer[]> {
    return (await this.native.get('unanswered_transfers')) ?? [];
  }
}

const isOf = ({ value, user, cash_receiver }: WalletEntry, transfer: UnansweredTransfer): boolean =>
  (cash_receiver ?? user).id === transfer.receiver && inCents(-value) === inCents(transfer.value);

/** Nothing more goes out. The reason is shown as the backend's would be. */
const refusal = (message: string): Refusal => new Refusal({ status: 'error', message });
