import { Injectable, type Provider, signal } from '@angular/core';
import { timerAt } from '@contract/clock';
import type { UserRecord, WalletRecord } from '@contract/records';
import { SILENCE } from '@contract/times';
import { ConnectionChat } from './connection-chat.service';
import { type ConnectionKind, PaidConnection } from './paid-connection';

/** The side that is paid, and keeps the clock. */
@Injectable()
export class DrovanteConnection extends PaidConnection {
  readonly side = 'drovante';
  protected readonly summarySeconds = 18;

  /** The client's tip and stars have come, or will never come. */
  readonly receivedAnswerWithSummary = signal(false);

  override open(peer: UserRecord, kind: ConnectionKind): void {
    super.open(peer, kind);
    this.lasting.add(this.socket.on('location-set-tip', ({ tip, stars, caller }) => {
      if (Number(caller) !== this.peerId) return;
      this.tip.set(Number(tip) || 0);
      this.starsValue.set(Number(stars) || 0);
      this.receivedAnswerWithSummary.set(true);
    }));
  }

  protected tick(paidSeconds: number): void {
    this.timer.set(timerAt(paidSeconds, this.hourlyPrice()));
    this.kind.tellTime(this.timer());
    this.showNotice();
  }

  /** The backend may have missed the client a moment earlier than this page. */
  override end(tellsPeer?: boolean): void {
    if (this.silence() > SILENCE.doubt) this.receivedAnswerWithSummary.set(true);
    super.end(tellsPeer);
  }

  override losePeer(): void {
    this.receivedAnswerWithSummary.set(true);
    super.losePeer();
  }

  protected override noticeText(): string {
    return `${super.noticeText()}    ${this.translate.instant('zarobiles')}: $${this.timer().price}`;
  }

  protected override spendable(wallet: Pick<WalletRecord, 'value' | 'value_promo'>): number {
    return this.kind.countsPromo ? super.spendable(wallet) : Number(wallet.value);
  }

  mostToSend(): number {
    return this.walletValue() ?? 0;
  }

  async finishWithSave(): Promise<void> {
    this.closeModal();
  }
}

/** For the Drovante's page of each kind of connection. */
export const DROVANTE_CONNECTION: Provider = [DrovanteConnection, { provide: PaidConnection, useExisting: DrovanteConnection }, ConnectionChat];
