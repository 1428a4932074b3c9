/*
 * Offers the entries for a sheet and carries a choice out by publishing its topic on the event
 * bus, so the listeners do the work. The panel decides the list: without a user it is a fixed one,
 * for a story a short one, and for a user or a chat it waits for the block state from the
 * database. After publishing, the sheet reports that it is done. The entry for push settings goes
 * another way and is emitted to the parent instead.
 */
import { Component, computed, inject, input, output, resource } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import {
  banOutline, chatbubbleOutline, downloadOutline, flagOutline, heartDislikeOutline, logoInstagram, notificationsOutline,
  qrCodeOutline, shareSocialOutline, trashOutline, videocamOutline,
} from 'ionicons/icons';
import type { UserRecord } from '@contract/records';
import { AppDatabase } from '../../../../core/database/app-database';
import { EventBus } from '../../../../core/event-bus';
import type { CloseTopic } from '../../../../core/overlays';
import type { SheetPanel } from '../sheet-panel';

/**
 * The template tracks entries by topic, so within one list no topic may occur twice, and only one
 * entry may go without.
 */
interface SheetAction {
  /** Keys of the dictionary, joined by `separator`. */
  text: string[];
  separator?: string;
  icon: string;
  /** Published when it is tapped; the entry without one opens the push settings. */
  topic?: CloseTopic | 'share:user-profile';
}

const SHARE: SheetAction[] = [
  { text: ['udostepnijProfil'], icon: shareSocialOutline, topic: 'my-profile:share-my-profile' },
  { text: ['drovoQR'], icon: qrCodeOutline, topic: 'my-profile:share-drovo-qr' },
  { text: ['udostepnijPromoStory'], icon: videocamOutline, topic: 'my-profile:share-promo-video' },
  { text: ['Share on Instagram'], icon: logoInstagram, topic: 'my-profile:share-promo-video-instagram' },
];
/**
 * The common prefix of these topics matters: by it, choose knows to close the story's actions as
 * well.
 */
const OWN_STORY: SheetAction[] = [
  { text: ['zapisz'], icon: downloadOutline, topic: 'promo-story:bottom-actions:save' },
  { text: ['usun'], icon: trashOutline, topic: 'promo-story:bottom-actions:delete' },
];

/** Whether one of the two has blocked the other, and whether it was the own user. */
interface Block { any: boolean; own: boolean }

/**
 * Takes no block state, so these entries are there at once. Only a Drovante can be reported; the
 * chat is offered for everyone.
 */
const storyActions = (user: UserRecord): (SheetAction | false)[] => [
  user.is_drovante && { text: ['zglosUzytkownika'], icon: flagOutline, topic: 'promo-story:bottom-actions:report' },
  { text: ['czat'], icon: chatbubbleOutline, topic: 'promo-story:bottom-actions:chat' },
];

/**
 * The same entry carries another topic depending on where the sheet was opened: blocking publishes
 * 'chat-bottom-actions:add-blocked' from a chat and 'bottom-actions:add-blocked' elsewhere. For a
 * user who is no Drovante, in a chat without a block, this leaves share, block, and block with
 * report. If the own user has blocked them, it leaves share and unblock.
 */
function userActions(user: UserRecord, inChat: boolean, block: Block): (SheetAction | false)[] {
  // Inside a chat this is false even for a favourite, so neither removing from favourites nor push
  // settings appear there.
  const followed = !inChat && user.is_drovante && user.is_in_my_favourite;
  return [
    { text: ['udostepnijProfil'], icon: shareSocialOutline, topic: 'share:user-profile' },
    !block.own && {
      text: ['zablokujUzytkownika'], icon: banOutline, topic: inChat ? 'chat-bottom-actions:add-blocked' : 'bottom-actions:add-blocked',
    },
    block.own && {
      text: ['odblokuj', 'uzytkownika'], icon: banOutline, topic: inChat ? 'chat-bottom-actions:unblock' : 'bottom-actions:unblock',
    },
    user.is_drovante && {
      text: ['zglosUzytkownika'], icon: flagOutline, topic: inChat ? 'chat-bottom-actions:report' : 'bottom-actions:report',
    },
    followed && { text: ['usunZUlubionych'], icon: heartDislikeOutline, topic: 'bottom-actions:remove-favourite' },
    !inChat && !block.any && { text: ['czat'], icon: chatbubbleOutline, topic: 'bottom-actions:chat' },
    followed && { text: ['powiadomienia'], icon: notificationsOutline },
    inChat && !block.any && {
      text: ['zablokujUzytkownika', 'zglosUzytkownika'], separator: ' & ', icon: banOutline, topic: 'chat-block-report-user',
    },
  ];
}

/** What can be done with a user, a story or the own profile. */
@Component({
  selector: 'sheet-actions',
  imports: [IonIcon, TranslatePipe],
  template: `
    @for (action of actions(); track action.topic) {
      <button type="button" (click)="choose(action)">
        <ion-icon [icon]="action.icon" aria-hidden="true" />
        <span>
          @for (key of action.text; track key; let first = $first) {{{ first ? '' : (action.separator ?? ' ') }}{{ key | translate }}}
        </span>
      </button>
    }
  `,
  styles: `
    button {
      display: flex;
      align-items: center;
      gap: 16px;
      width: 100%;
      min-height: 50px;
      padding: 6px 8px;
      border: 0;
      border-radius: var(--drovo-radius);
      background: none;
      color: inherit;
      font: inherit;
      font-size: 16px;
      text-align: start;
    }
    button:active {
      background: var(--drovo-field);
    }
    ion-icon {
      flex: none;
      font-size: 22px;
    }
  `,
})
export class SheetActionsComponent {
  private readonly bus = inject(EventBus);
  private readonly database = inject(AppDatabase);
  /**
   * The excluded kinds have no list of actions, so the compiler rejects them before they could end
   * up with the wrong one.
   */
  readonly panel = input.required<Exclude<SheetPanel, { kind: 'fast-message' | 'status' | 'wallet' }>>();
  readonly done = output();
  readonly pushSettings = output();

  /**
   * Null for a panel without a user, which both the list and the block lookup go by.
   */
  private readonly user = computed(() => {
    const panel = this.panel();
    return 'user' in panel ? panel.user : null;
  });
  private readonly block = resource({
    // Undefined keeps the resource idle, so no lookup is made without a user. Another id starts a
    // new one.
    params: () => this.user()?.id,
    loader: async ({ params: id }): Promise<Block> => {
      const any = await this.database.checkIfUserIsBlocked(id);
      // The second query runs only when a block exists; otherwise `own` is false without asking.
      return { any, own: any && await this.database.checkIfUserIsBlockedOwnership(id) };
    },
  });

  protected readonly actions = computed((): SheetAction[] => {
    const { kind } = this.panel();
    const user = this.user();
    // Any kind without a user other than 'share' gets the entries of the own story.
    if (!user) return kind === 'share' ? SHARE : OWN_STORY;
    if (kind === 'promo-story') return storyActions(user).filter(action => !!action);
    // Reading the value of a failed resource throws, so hasValue comes first. While loading or
    // after a failure the list stays empty, so that nothing is offered on a guess, such as
    // blocking somebody who is already blocked.
    const block = this.block.hasValue() ? this.block.value() : null;
    return block ? userActions(user, kind === 'chat', block).filter(action => !!action) : [];
  });

  /**
   * Tapping chat on a story publishes 'promo-story:bottom-actions:chat', then
   * 'promo-story:bottom-actions:close', and then emits done. Listeners get the choice before the
   * close.
   */
  protected choose({ topic }: SheetAction): void {
    const user = this.user();
    // Leaves early, so done is not emitted for the push settings and the parent alone decides what
    // becomes of the sheet.
    if (!topic) return this.pushSettings.emit();
    // Only sharing a profile carries a payload, the id and nick. Listeners of the other topics
    // must know for themselves whom the sheet was about.
    if (topic !== 'share:user-profile') this.bus.publish(topic);
    else if (user) this.bus.publish(topic, { id: user.id, nick: user.nick });
    if (topic.startsWith('promo-story:')) this.bus.publish('promo-story:bottom-actions:close');
    this.done.emit();
  }
}
