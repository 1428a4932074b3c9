/*
 * Draws the items of a connection as bubbles and scrolls to the last whenever the list changes.
 * Whether an item is the user's own decides whose picture and name it bears, and for money also
 * the words and the sign: minus for sent, plus for received. Bubbles are tracked by id, so ids
 * must be unique within the list.
 */
import { afterRenderEffect, Component, ElementRef, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { UserProvider } from '../../../../core/users/user-provider';
import { AvatarComponent } from '../../../../ui/avatar/avatar.component';
import type { ChatItem } from '../../paid-connection/connection-chat.service';
import { PaidConnection } from '../../paid-connection/paid-connection';

/** What the two of a connection have written and sent, the newest at the foot. */
@Component({
  selector: 'connection-messages',
  imports: [AvatarComponent, TranslatePipe],
  template: `
    @for (item of items(); track item.id) {
      @let from = item.isOwn ? user() : connection().peer();
      <p class="bubble" [class.own]="item.isOwn" [class.money]="item.type === 'send-cash'" animate.enter="rise">
        <app-avatar [picture]="from?.path_thumbnail" [name]="from?.nick ?? ''" [size]="28" />
        @if (item.type === 'send-cash') {
          <span>{{ (item.isOwn ? 'Przeslano' : 'otrzymales') | translate }} <b dir="ltr">{{ item.isOwn ? '-' : '+' }} {{ '$' }}{{ item.value }}</b></span>
        } @else {
          <span dir="auto">{{ item.content }}</span>
        }
      </p>
    }
  `,
  styleUrl: './connection-messages.component.css',
  host: { role: 'log' },
})
export class ConnectionMessagesComponent {
  readonly connection = input.required<PaidConnection>();
  readonly items = input.required<readonly ChatItem[]>();
  protected readonly user = inject(UserProvider).currentUser;

  constructor() {
    const { nativeElement: column } = inject<ElementRef<HTMLElement>>(ElementRef);
    afterRenderEffect(() => {
      // Read only to make the effect depend on the list; without it the column would scroll once
      // and never again.
      this.items();
      // The height is taken after rendering, so it already includes the new bubble.
      column.scrollTo({ top: column.scrollHeight });
    });
  }
}
