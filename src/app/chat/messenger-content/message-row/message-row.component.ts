import { Component, computed, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { alertCircleOutline, checkmark, checkmarkDone, peopleOutline, timeOutline, videocamOutline } from 'ionicons/icons';
import type { OwnAccount } from '@contract/records';
import { AmountPipe } from '../../../ui/amount.pipe';
import { AvatarComponent } from '../../../ui/avatar/avatar.component';
import { isText, type ShownItem } from '../chat-item';
import { ChatPictureComponent } from '../chat-picture/chat-picture.component';
import type { Peer } from '../conversation.service';
import { MessageTextComponent } from '../message-text/message-text.component';
import { OfferAnswerComponent } from '../offer-answer/offer-answer.component';

/** One message, drawn by its kind and by who wrote it. */
@Component({
  selector: 'message-row',
  imports: [AmountPipe, AvatarComponent, ChatPictureComponent, IonIcon, MessageTextComponent, OfferAnswerComponent, TranslatePipe],
  templateUrl: './message-row.component.html',
  styleUrl: './message-row.component.css',
  host: {
    '[class]': 'chatBoxClass()',
    '[class.last]': 'item().isLast',
  },
})
export class MessageRowComponent {
  readonly item = input.required<ShownItem>();
  readonly user = input.required<OwnAccount>();
  readonly peer = input.required<Peer>();
  /** A price offer that can be answered. */
  readonly showButtons = input(false);
  readonly openUserProfile = output();
  readonly retry = output();

  protected readonly isText = computed(() => isText(this.item()));
  protected readonly icons = { refused: alertCircleOutline, person: peopleOutline, video: videocamOutline };

  /** Where the message stands on its way: a clock, one tick, two ticks. */
  protected readonly progress = computed(() => {
    const { isOwn, state, is_read } = this.item();
    if (!isOwn || state === 'refused') return null;
    if (state) return { icon: timeOutline, text: 'wysylanie' };
    return is_read ? { icon: checkmarkDone, text: 'odczytano' } : { icon: checkmark, text: 'wyslano' };
  });

  protected readonly chatBoxClass = computed(() => {
    const { isOwn, type } = this.item();
    return `message ${isOwn ? 'message-send' : 'message-received'} ${CLASSES[type] ?? ''}`;
  });
}

const CLASSES: Partial<Record<ShownItem['type'], string>> = {
  'connection-cancel': 'notice',
  'connection-accept': 'notice',
  'send-cash': 'message-send-cash',
  'chat-file': 'chat-file-container',
  'make-deal': 'make-deal-container',
  'make-deal-response': 'make-deal-container',
  'make-deal-cancel': 'make-deal-container',
  'make-deal-accept': 'make-deal-container',
};
