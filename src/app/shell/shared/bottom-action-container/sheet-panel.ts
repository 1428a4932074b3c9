import type { UserRecord } from '@contract/records';
import type { FastNews } from '@contract/replies';

/** What the sheet shows. "chat" is about the other side of a conversation. */
export type SheetPanel =
  | { kind: 'fast-message'; news: FastNews }
  | { kind: 'status' | 'wallet' | 'share' | 'my-promo-story' }
  | { kind: 'user' | 'chat' | 'promo-story'; user: UserRecord };

/** The sheet's name among the layers. */
export const BOTTOM_SHEET = 'bottom-action-container';
