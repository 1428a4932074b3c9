import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ConnectionMessagesComponent } from '../../calls/shared/chat/connection-messages/connection-messages.component';
import { MessageBarComponent } from '../../calls/shared/chat/message-bar/message-bar.component';
import type { ConnectionChat } from '../../calls/shared/paid-connection/connection-chat.service';
import type { PaidConnection } from '../../calls/shared/paid-connection/paid-connection';
import { SheetComponent } from '../../ui/sheet/sheet.component';

/** What the two write to each other while the Drovante comes. */
@Component({
  selector: 'job-chat',
  imports: [ConnectionMessagesComponent, MessageBarComponent, SheetComponent, TranslatePipe],
  template: `
    <app-sheet [title]="'Wiadomosci' | translate">
      <connection-messages [connection]="connection()" [items]="chat().chats()" />
      <message-bar [(content)]="chat().draft" (send)="chat().sendMessage($event)" />
    </app-sheet>
  `,
  styles: `
    :host {
      --bubble: var(--drovo-field);
      --bubble-text: var(--drovo-text);
      --bar: var(--drovo-field);
    }
    connection-messages {
      height: calc(52vh - var(--keyboard-height, 0px));
      margin-bottom: 12px;
    }
    connection-messages:empty {
      position: static;
    }
  `,
})
export class JobChatComponent {
  readonly chat = input.required<ConnectionChat>();
  readonly connection = input.required<PaidConnection>();
}
