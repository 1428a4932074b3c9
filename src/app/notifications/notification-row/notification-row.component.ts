/*
 * Draws one notification: who it concerns, what happened, and how long ago. The type picks a text
 * and an icon from a table, and the signed-in user's part in the event may change the text or
 * remove it. Without a message the row still shows the person and the time, so an unknown type
 * does no harm. The row itself handles no taps.
 */
import { Component, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { callOutline, cashOutline, heart, heartDislikeOutline, imageOutline, playCircleOutline, radioButtonOn } from 'ionicons/icons';
import type { NotificationRecord, NotificationType } from '@contract/records';
import { UserProvider } from '../../core/users/user-provider';
import { AmountPipe } from '../../ui/amount.pipe';
import { AvatarComponent } from '../../ui/avatar/avatar.component';

/**
 * Typed by NotificationType, so a type added there won't compile until it has a text and an icon
 * here.
 */
const MESSAGES: Record<NotificationType, { text: string; icon: string }> = {
  'connection-cancel': { text: 'PowiadomienieMaszNieodebranePolaczenie', icon: callOutline },
  'favourite-add': { text: 'PowiadomienieDodanoDoUlubionych', icon: heart },
  'favourite-remove': { text: 'PowiadomienieUsunietoZUlubionych', icon: heartDislikeOutline },
  'payment-video': { text: 'PowiadomieniePlatnoscVideo', icon: cashOutline },
  'payment-location': { text: 'PowiadomieniePlatnoscLokalizacja', icon: cashOutline },
  'promo-video': { text: 'PowiadomienieZmienionoPromoVideo', icon: playCircleOutline },
  'status-online': { text: 'PowiadomienieZmienionoStatus', icon: radioButtonOn },
  'profile-picture': { text: 'PowiadomienieZmienionoZdjecieProfilowe', icon: imageOutline },
};

/** What somebody has done. On a <button> it leads to them. */
@Component({
  selector: '[notificationRow]',
  imports: [AmountPipe, AvatarComponent, IonIcon, TranslatePipe],
  template: `
    @let person = peer();
    <app-avatar [picture]="person.path_thumbnail" [name]="person.nick" [verified]="person.verified" [size]="52" />
    <span class="text">
      <b dir="auto">{{ person.nick }}</b>
      <!-- A newer backend may tell of more. -->
      @if (message(); as message) {
        <small [class.missed]="notificationRow().type === 'connection-cancel'">
          {{ message.text | translate }}
          @if (isPayment()) { <bdi dir="ltr">{{ '$' }}{{ notificationRow().price | amount }}</bdi> }
        </small>
      }
    </span>
    <span class="end">
      <time>{{ notificationRow().ago }}</time>
      @if (message(); as message) {
        <ion-icon [icon]="message.icon" aria-hidden="true" />
      }
    </span>
  `,
  styles: `
    .text small {
      color: var(--drovo-link);
    }
    .text .missed {
      color: var(--drovo-busy);
    }
    .end {
      display: grid;
      flex: none;
      justify-items: end;
      gap: 4px;
    }
    ion-icon {
      color: var(--drovo-text-soft);
      font-size: 20px;
    }
  `,
  host: { 'class': 'list-row', '[class.the-new-one]': 'isNew()' },
})
export class NotificationRowComponent {
  private readonly me = inject(UserProvider).currentUser;
  readonly notificationRow = input.required<NotificationRecord>();
  /**
   * Decided by the parent; it only sets a class on the host.
   */
  readonly isNew = input(false);
  /** Nobody needs to be told about themselves. */
  readonly peer = computed(() => {
    // With sender 1 and user 2, reader 1 sees person 2 and reader 2 sees person 1.
    const { sender, user } = this.notificationRow();
    return sender.id === this.me().id ? user : sender;
  });
  /**
   * Goes by the prefix, so it covers video and location alike, and the price is shown for both.
   */
  protected readonly isPayment = computed(() => this.notificationRow().type.startsWith('payment-'));
  protected readonly message = computed(() => {
    const { type, sender, user, connection_canceled_by: by, transaction_history } = this.notificationRow();
    // The annotation adds undefined, which the table's type would hide: the type comes from the
    // backend at run time and may be missing here.
    const message: typeof MESSAGES[NotificationType] | undefined = MESSAGES[type];
    // Payments are settled before the check for one's own doing, because the payer should see a
    // text too. Whoever sent the money gets the wording for spending with the same icon; the other
    // side keeps the table's text. An unknown payment type stays undefined.
    if (this.isPayment()) return message && transaction_history?.sender.id === this.me().id ? { ...message, text: 'PowiadomienieWydales' } : message;
    // What one did oneself may stand in the list, too. Of a missed call, the sender is who missed it, unless they have declined.
    const doers = type === 'connection-cancel' ? [user, by] : [sender];
    // Say user 1 called and sender 2 missed it, with nobody in connection_canceled_by: the doers
    // are 1 and nobody, so 1 gets no message and 2 does. If 2 declined, both are doers and neither
    // gets one. If 1 withdrew, 2 still gets it.
    return doers.some(doer => doer?.id === this.me().id) ? undefined : message;
  });
}
