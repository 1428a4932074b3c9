/*
 * Draws one line of the connection history from the signed-in user's side. The entry goes through
 * connectionView, and the template reads the peer, the direction, the kind and either a
 * cancellation text or a money text from its result. The row changes no data: a tap on the picture
 * emits the peer's id, a tap on the rest asks the parent to open what can be done about the
 * connection.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { arrowDown, arrowUp, locationOutline, videocamOutline } from 'ionicons/icons';
import type { ConnectionRecord } from '@contract/records';
import { UserProvider } from '../../core/users/user-provider';
import { AmountPipe } from '../../ui/amount.pipe';
import { AvatarComponent } from '../../ui/avatar/avatar.component';
import { connectionView, durationText } from './connection-view';

/** A past, missed or cancelled connection. */
@Component({
  selector: 'connection-row',
  imports: [AmountPipe, AvatarComponent, IonIcon, TranslatePipe],
  template: `
    @let line = view();
    <button type="button" class="picture" [attr.aria-label]="line.peer.nick" (click)="profile.emit(line.peer.id)">
      <app-avatar [picture]="line.peer.path_thumbnail" [name]="line.peer.nick" [verified]="line.peer.verified" [size]="52" />
    </button>
    <button type="button" class="entry" (click)="recall.emit()">
      <span class="text">
        <b dir="auto">{{ line.peer.nick }}</b>
        @if (line.canceled) {
          <small class="canceled">{{ line.canceled | translate }}</small>
        } @else if (entry().transaction_history; as paid) {
          <small class="paid">
            <bdi dir="ltr">{{ duration(paid.connection_time) }}</bdi>
            <span>{{ line.money! | translate }}</span>
            <bdi dir="ltr">{{ '$' }}{{ entry().price | amount }}</bdi>
          </small>
        }
        <small class="when" [class.canceled]="line.canceled">
          <ion-icon [icon]="line.isOutgoing ? icons.arrowUp : icons.arrowDown" aria-hidden="true" />
          <time>{{ entry().ago }}</time>
        </small>
      </span>
      @if (line.kind) {
        <ion-icon [icon]="line.kind === 'video' ? icons.videocamOutline : icons.locationOutline" aria-hidden="true" />
      }
    </button>
  `,
  styles: `
    .picture {
      border-radius: 50%;
    }
    .entry {
      display: flex;
      flex: 1;
      align-items: center;
      gap: 12px;
      min-width: 0;
      text-align: start;
    }
    .entry > ion-icon {
      flex: none;
      color: var(--drovo-link);
      font-size: 24px;
    }
    .paid {
      display: flex;
      gap: 6px;
    }
    .paid bdi {
      flex: none;
      font-variant-numeric: tabular-nums;
    }
    .paid span {
      overflow: hidden;
      text-overflow: ellipsis;
    }
    .when ion-icon {
      margin-inline-end: 2px;
      color: var(--drovo-active-text);
      rotate: 45deg;
      vertical-align: -2px;
    }
    .canceled:not(.when),
    .when.canceled ion-icon {
      color: var(--drovo-busy);
    }
  `,
  host: { 'class': 'list-row', 'role': 'listitem', '[class.the-new-one]': 'isNew()' },
})
export class ConnectionRowComponent {
  /**
   * The signal is kept, not its value, so view is worked out again when the signed-in user
   * changes.
   */
  private readonly me = inject(UserProvider).currentUser;
  readonly entry = input.required<ConnectionRecord>();
  /**
   * The parent decides what counts as new; here it switches nothing but a class on the host.
   */
  readonly isNew = input(false);
  /** The other one's id. */
  readonly profile = output<number>();
  /**
   * Carries no value, because the parent knows which entry it has bound to this row.
   */
  readonly recall = output();
  /**
   * For a "payment-video" with sender 1 and user 2, reader 1 gets peer 2 and the arrow up, reader
   * 2 gets peer 1 and the arrow down. The result has a canceled text or a money text, never both
   * or neither, which is why the template may write line.money! once canceled is ruled out.
   */
  protected readonly view = computed(() => connectionView(this.entry(), this.me().id));
  /**
   * A template reaches members of its class, not imports of the module, hence this field and the
   * next.
   */
  protected readonly duration = durationText;
  protected readonly icons = { arrowDown, arrowUp, locationOutline, videocamOutline };
}
