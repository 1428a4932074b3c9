import { Component, computed, DestroyRef, inject, input, signal } from '@angular/core';
import { IonButton, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { Toasts } from '../../../ui/toasts';
import { newLocalToken } from '../../shared/outgoing';
import type { ChatItem } from '../chat-item';
import { Conversation } from '../conversation.service';
import { Offers } from '../offers.service';

/** A new offer moves the list: a tap that was meant for what stood there before must not accept it. */
const SETTLE_MS = 700;

const twoDigits = (value: number): string => String(Math.floor(value)).padStart(2, '0');

/** How long a received offer can still be answered, and the two answers. Nothing once it has run out. */
@Component({
  selector: 'offer-answer',
  imports: [IonButton, IonSpinner, TranslatePipe],
  template: `
    @if (secondsLeft() > 0) {
      <span class="soft">{{ 'waznePrzez' | translate }} : <time dir="ltr">{{ timer_diff() }}</time></span>
      <ion-button class="main-action in-row" [disabled]="!isSettled() || !!busy()" (click)="incomingTransmission()">
        @if (busy() === 'accept') {
          <ion-spinner name="crescent" [attr.aria-label]="'trwaLadowanie' | translate" />
        } @else {
          {{ 'akceptuj' | translate }}
        }
      </ion-button>
      <ion-button class="quiet in-row" [disabled]="!isSettled() || !!busy()" (click)="negotiateCancel()">
        @if (busy() === 'cancel') {
          <ion-spinner name="crescent" [attr.aria-label]="'trwaLadowanie' | translate" />
        } @else {
          {{ 'anuluj' | translate }}
        }
      </ion-button>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: 4px 8px;
    }
    :host(:empty) {
      display: none;
    }
    span {
      grid-column: 1 / -1;
      font-size: 14px;
      font-variant-numeric: tabular-nums;
    }
    ion-button {
      --padding-start: 4px;
      --padding-end: 4px;
      min-height: var(--drovo-touch);
    }
  `,
})
export class OfferAnswerComponent {
  private readonly conversation = inject(Conversation);
  private readonly offers = inject(Offers);
  private readonly toasts = inject(Toasts);
  readonly offer = input.required<ChatItem>();

  private readonly now = signal(Date.now());
  protected readonly secondsLeft = computed(() => {
    // On this device's clock.
    const end = new Date(this.offer().make_deal_end_date_time?.replace(' ', 'T') ?? 0);
    return Math.floor((end.getTime() - this.now()) / 1000);
  });
  /** "75:00" */
  protected readonly timer_diff = computed(() => `${twoDigits(this.secondsLeft() / 60)}:${twoDigits(this.secondsLeft() % 60)}`);
  protected readonly isSettled = signal(false);
  protected readonly busy = signal<'accept' | 'cancel' | null>(null);
  /** A yes that is said again is the same. */
  private readonly token = newLocalToken();

  constructor() {
    const clock = setInterval(() => this.now.set(Date.now()), 1000);
    const settling = setTimeout(() => this.isSettled.set(true), SETTLE_MS);
    inject(DestroyRef).onDestroy(() => {
      clearInterval(clock);
      clearTimeout(settling);
    });
  }

  protected incomingTransmission(): Promise<void> {
    return this.answer('accept', () => this.offers.accept(this.offer(), this.token));
  }

  protected negotiateCancel(): Promise<void> {
    return this.answer('cancel', () => this.conversation.decline(this.offer().id!));
  }

  private async answer(which: 'accept' | 'cancel', send: () => Promise<void>): Promise<void> {
    if (this.busy()) return;
    this.busy.set(which);
    await send().catch(error => this.toasts.failure(error));
    this.busy.set(null);
  }
}
