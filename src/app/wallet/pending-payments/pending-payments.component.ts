/*
 * Lists the payments that the backend reports as in progress or failed, and lets the user dismiss
 * the failed ones. Rows are never edited in place: at the start, on a 'wallet:changed' event and
 * after a dismissal, load fetches the list and replaces it whole. A counter shared by the loads
 * lets only the latest of them write.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { alertCircleOutline, closeOutline } from 'ionicons/icons';
import type { PendingPayment } from '@contract/replies';
import { EventBus } from '../../core/events/event-bus';
import { AmountPipe } from '../../ui/amount.pipe';
import { Toasts } from '../../ui/toasts';
import { ApiWallet } from '../shared/api-wallet';

/** Top-ups that are on their way, and those that came to nothing, until somebody has read it. */
@Component({
  selector: 'pending-payments',
  imports: [AmountPipe, IonIcon, IonSpinner, TranslatePipe],
  template: `
    @for (payment of dataProcessing(); track payment.id) {
      <section [class.rejected]="payment.status === 'error'">
        @if (payment.status === 'error') {
          <ion-icon [icon]="icons.alertCircleOutline" aria-hidden="true" />
        } @else {
          <ion-spinner name="crescent" aria-hidden="true" />
        }
        <p>
          <span>
            <b>{{ (payment.status === 'error' ? 'Odrzucone' : 'przetwarzanieFilmu') | translate }}</b>
            <time class="soft"><bdi dir="ltr">{{ payment.created_at }}</bdi></time>
          </span>
          <span>
            {{ 'doladowanieKonta' | translate }}
            <strong><bdi dir="ltr">{{ '$' }} {{ payment.amount | amount }}</bdi></strong>
          </span>
        </p>
        @if (payment.status === 'error') {
          <button type="button" class="icon-button" [attr.aria-label]="'zamknij' | translate" (click)="setVisibilityOfProcessingPayment(payment.id)">
            <ion-icon [icon]="icons.closeOutline" aria-hidden="true" />
          </button>
        }
      </section>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    section {
      --tone: var(--drovo-link);
      display: flex;
      align-items: center;
      gap: 12px;
      padding: 12px 16px;
      border-radius: var(--drovo-radius);
      background: var(--drovo-field);
      font-size: 14px;
    }
    .rejected {
      --tone: var(--drovo-busy);
      padding-inline-end: 4px;
    }
    section > ion-icon,
    ion-spinner {
      flex: none;
      width: 24px;
      height: 24px;
      color: var(--tone);
    }
    p {
      display: grid;
      flex: 1;
      gap: 2px;
      margin: 0;
    }
    span {
      display: flex;
      align-items: baseline;
      justify-content: space-between;
      gap: 12px;
    }
    b,
    strong {
      color: var(--tone);
    }
    time {
      font-size: 12px;
    }
    time,
    strong {
      flex: none;
      font-variant-numeric: tabular-nums;
    }
  `,
})
export class PendingPaymentsComponent {
  private readonly api = inject(ApiWallet);
  private readonly toasts = inject(Toasts);
  protected readonly dataProcessing = signal<readonly PendingPayment[]>([]);
  protected readonly icons = { alertCircleOutline, closeOutline };
  /**
   * Number of the latest load; an answer to a lower one is out of date.
   */
  private run = 0;

  constructor() {
    void this.load();
    // Without the unsubscribing, events would go on starting requests for a list that is no longer
    // shown.
    inject(DestroyRef).onDestroy(inject(EventBus).subscribe('wallet:changed', () => void this.load()));
  }

  private async load(): Promise<void> {
    // Say load 1 starts with the component and an event starts load 2. If the second answer comes
    // first, it is shown; the first one then finds the counter at 2 and is dropped, so an older
    // state can't overwrite a newer one.
    const run = ++this.run;
    // Without an answer, what is shown stays.
    const reply = await this.api.checkPaymentsInProgressOrErrored().catch(() => null);
    // An answer without data is not a failure: it empties the list.
    if (reply && run === this.run) this.dataProcessing.set(reply.data ?? []);
  }

  protected async setVisibilityOfProcessingPayment(id: number): Promise<void> {
    // A failure is told in a toast and doesn't stop the reload. The row goes only once the backend
    // no longer lists it.
    await this.api.paymentProcessingShownByUser(id).catch((error: unknown) => this.toasts.failure(error));
    await this.load();
  }
}
