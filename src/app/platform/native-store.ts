import { Service } from '@angular/core';
import { Preferences } from '@capacitor/preferences';
import type { PushExtras } from '@contract/records';
import type { Capture } from '@contract/replies';
import type { UiLanguage } from '@contract/words';
import type { Order } from './checkout';

/** A top-up that a payer has agreed to, until the money is in the wallet. */
export interface UncreditedPayment {
  user: number;
  /** Dollars. */
  value: number;
  /** What the provider said about the payer's approval. */
  order: Order;
  /** ms */
  agreedAt: number;
  /** The money was drawn. */
  capture?: Capture;
  /** The server credits a capture once, however often it is told. */
  isCreditedOnce: boolean;
  /** Lines of the wallet's history that don't stand for it: the newest from before the server was told, and those of other payments. */
  known?: number[];
  /** When the server was told, in ms. */
  toldAt?: number;
  /** Nobody answered when asked: the payer is told to wait. */
  isUnanswered?: boolean;
}

/** Money for another user that the backend hasn't answered for. */
export interface UnansweredTransfer {
  user: number;
  receiver: number;
  /** Dollars. */
  value: number;
  token: string;
  /** The newest lines of the wallet's history, from before it. */
  known: number[];
  /** ms */
  sentAt: number;
}

/** Every key that the app and the phone's native layer leave for each other. */
export interface NativeValues {
  // Written by the app
  'token': string | { token: null };
  'user_id': number;
  'translator': UiLanguage;
  /** "chat" while a conversation is on the screen, with the other user's id. */
  'module': 'chat';
  'receiverId': number;
  'connection_title': string;
  'connection_text': string;
  'connection_icon': string;
  'window_width': number;
  'window_height': number;
  /** How many photos may still be picked. */
  'photosCounter': number;
  'value': number | string;
  'paymentIntent': string;
  'session': string | number;
  'email': string;
  'downloaded_promo_story': string;
  /** Payments that the wallet doesn't show yet. They lie here, like the transfers, since they must outlive the session. */
  'uncredited_payments': UncreditedPayment[];
  'unanswered_transfers': UnansweredTransfer[];
  /** Recordings that the server can't remove: whose they are, "/" and their name. */
  'removed_recordings': string[];

  // Written by the native layer
  'push': PushExtras;
  'share_profile': { share_profile: string };
  'share_profile_deep_link': { share_profile: string };
}

/**
 * The store shared with the phone's native layer. No operation fails: what can't be read is null, and a value
 * that can't be written is left out.
 */
@Service()
export class NativeStore {
  private writes: Promise<unknown> = Promise.resolve();

  get<K extends keyof NativeValues>(key: K): Promise<NativeValues[K] | null> {
    return Preferences.get({ key }).then(({ value }) => value && JSON.parse(value), () => null).catch(() => null);
  }

  set<K extends keyof NativeValues>(key: K, value: NativeValues[K] | null): Promise<void> {
    return this.write(() => Preferences.set({ key, value: JSON.stringify(value) }));
  }

  remove(key: keyof NativeValues): Promise<void> {
    return this.write(() => Preferences.remove({ key }));
  }

  /** Done when everything written until now can be read from the other side. */
  async written(): Promise<void> {
    await this.writes;
  }

  private write(change: () => Promise<void>): Promise<void> {
    const write = this.writes.then(change).catch(() => undefined);
    this.writes = write;
    return write;
  }
}
