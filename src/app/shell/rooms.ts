import type { Type } from '@angular/core';
import type { RoomHandlers } from '../core/events/room-handlers';

/**
 * What each room does for the whole app while somebody is signed in. Loaded at the first sign-in of a page load
 * and started in this order.
 */
export const ROOM_HANDLERS: (() => Promise<Type<RoomHandlers>>)[] = [
  () => import('../feed/shared/handlers').then(m => m.FeedHandlers),
  () => import('../wallet/shared/handlers').then(m => m.WalletHandlers),
  () => import('../chat/shared/handlers').then(m => m.ChatHandlers),
  () => import('../media/shared/handlers').then(m => m.MediaHandlers),
  () => import('../promo/shared/handlers').then(m => m.PromoHandlers),
  () => import('../jobs/shared/handlers').then(m => m.JobHandlers),
  () => import('../map/shared/handlers').then(m => m.MapHandlers),
  () => import('../calls/shared/handlers').then(m => m.CallHandlers),
  // The last, since it tells the others what waits for the user.
  () => import('./signed-in/handlers').then(m => m.ShellHandlers),
];
