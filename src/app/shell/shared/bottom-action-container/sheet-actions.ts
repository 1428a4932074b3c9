/*
 * Decides which rows a sheet offers, as plain data without side effects. The kind of subject picks
 * a fixed list, the short list for a story, or the full list for a user or a chat, which also
 * depends on the block state. Whoever renders the rows gets back an action name and dictionary
 * keys, never a callback.
 */
import {
  banOutline, chatbubbleOutline, downloadOutline, flagOutline, heartDislikeOutline, logoInstagram, notificationsOutline,
  qrCodeOutline, shareSocialOutline, trashOutline, videocamOutline,
} from 'ionicons/icons';
import type { UserRecord } from '@contract/records';

/** What the sheet is about. "chat" is about the other side of a conversation. */
export type SheetSubject =
  | { kind: 'share' | 'my-promo-story' }
  | { kind: 'user' | 'chat' | 'promo-story'; user: UserRecord };

/**
 * Names the choice only. Within one list each action occurs at most once, which the sheet relies
 * on to track its rows.
 */
export type SheetAction =
  | 'share' | 'block-user' | 'unblock-user' | 'report-user' | 'block-report-user' | 'remove-favourite' | 'chat' | 'push-settings'
  | 'share-qr' | 'share-promo-video' | 'share-instagram' | 'save' | 'delete';

export interface SheetRow {
  action: SheetAction;
  /** Keys of the dictionary, joined by `separator`. */
  text: string[];
  /**
   * Placed between the translated texts, a space if absent. With ' & ' two keys become "first &
   * second".
   */
  separator?: string;
  icon: string;
}

/** Whether one of the two has blocked the other, and whether it was the own user. */
export interface Block { any: boolean; own: boolean }

/**
 * Handed out as it is and not copied, so callers must not change the array.
 */
const SHARE: SheetRow[] = [
  { action: 'share', text: ['udostepnijProfil'], icon: shareSocialOutline },
  { action: 'share-qr', text: ['drovoQR'], icon: qrCodeOutline },
  { action: 'share-promo-video', text: ['udostepnijPromoStory'], icon: videocamOutline },
  { action: 'share-instagram', text: ['Share on Instagram'], icon: logoInstagram },
];
const OWN_STORY: SheetRow[] = [
  { action: 'save', text: ['zapisz'], icon: downloadOutline },
  { action: 'delete', text: ['usun'], icon: trashOutline },
];

/**
 * A followed Drovante with no block gets share, block-user, report-user, remove-favourite, chat
 * and push-settings, in this order. In a chat where only the other side has blocked, a user who is
 * no Drovante gets just share and block-user.
 */
export function sheetRows(about: SheetSubject, block: Block | null): SheetRow[] {
  if (!('user' in about)) return about.kind === 'share' ? SHARE : OWN_STORY;
  const { is_drovante, is_in_my_favourite } = about.user;
  const chat: SheetRow = { action: 'chat', text: ['czat'], icon: chatbubbleOutline };
  const report = is_drovante && { action: 'report-user' as const, text: ['zglosUzytkownika'], icon: flagOutline };
  // Returns before the block state is looked at, so a story's sheet does not wait for it.
  if (about.kind === 'promo-story') return [report, chat].filter(row => !!row);
  // Until it is known, nothing is offered.
  if (!block) return [];
  const isInChat = about.kind === 'chat';
  // Both rows about following need a Drovante among the favourites, and neither appears inside a
  // chat.
  const isFollowed = !isInChat && is_drovante && is_in_my_favourite;
  const rows: (SheetRow | false | undefined)[] = [
    { action: 'share', text: ['udostepnijProfil'], icon: shareSocialOutline },
    block.own
      ? { action: 'unblock-user', text: ['odblokuj', 'uzytkownika'], icon: banOutline }
      : { action: 'block-user', text: ['zablokujUzytkownika'], icon: banOutline },
    report,
    isFollowed && { action: 'remove-favourite', text: ['usunZUlubionych'], icon: heartDislikeOutline },
    !isInChat && !block.any && chat,
    isFollowed && { action: 'push-settings', text: ['powiadomienia'], icon: notificationsOutline },
    isInChat && !block.any && { action: 'block-report-user', text: ['zablokujUzytkownika', 'zglosUzytkownika'], separator: ' & ', icon: banOutline },
  ];
  // Conditions that do not hold leave false or undefined in the list, which drop out here while
  // the order stays.
  return rows.filter(row => !!row);
}
