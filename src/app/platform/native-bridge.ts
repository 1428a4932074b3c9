import { inject, Injector, Service } from '@angular/core';
import { Capacitor, registerPlugin } from '@capacitor/core';
import type { End } from './listeners';
import { CONNECTION_LOST, NativeEventChannel, type NativeEvents, type UploadModule } from './native-events';
import { NativeStore } from './native-store';

/** The commands of the phone's native layer with their arguments. */
export interface NativeCommands {
  // Call screens and the device
  'open_incoming_connection': [callerId: number];
  'open_waiting_connection': [userId: number, source: 'standard' | 'make-deal', hourlyPrice: number | string];
  'back_button_click': [];
  'lock': [];
  'unlock': [];
  'wakeup': [];
  'vibrate-light': [];
  /** The running connection's notice: its texts lie in the `NativeStore` (`connection_…`). */
  'connection_push_create': [];
  'connection_push_update': [];
  'connection_push_delete': [];

  // Pickers and recorders, which answer with an event
  'open_profile_image': [];
  'open_profile_image_gallery_only': [];
  'open_gallery_recorder': [];
  'open_gallery_recorder_gallery_only': [];
  'open_cover_image': [];
  'open_cover_image_gallery_only': [];
  'open_cover_video_recorder': [];
  'open_video_promo_movie_recorder': [];
  'open_video_promo_movie_recorder_gallery_only': [];
  'open_video_promo_stories_recorder': [];
  'open_photo': [address: string];
  'downloaded_promo_story': [];

  // Card payments: amount and session lie in the `NativeStore`
  'open_payment_stripe': [];
  'open_payment_fondy': [];
}

/** Shown notices that can be cleared: a kind, a number, or the id of the user they are about. */
export type ShownNotice =
  | 'chat_messages' | 'connection_messages' | 'ranking_messages' | 'promo_coin_messages'
  | `chat_message_${number}` | number;

export interface UploadParams {
  module: UploadModule;
  user_id: number;
  title?: string;
  hash_tags?: string;
  rotate?: number;
  width?: number;
  height?: number;
  videoFlip?: boolean;
  order_position?: number;
  /** The local video file. */
  url: string;
  uploadUrl: string;
}

export interface NativeUploadRequest {
  fileKey: 'file';
  fileName: 'name.mp4';
  mimeType: 'video/mp4';
  chunkedMode: false;
  headers: { Authorization: string };
  params: UploadParams;
}

interface Clearnotification {
  /** A command word with its arguments, or a notice to clear. */
  clear(options: { command: string | number }): Promise<void>;
  upload(request: NativeUploadRequest): Promise<void>;
}

interface Statusbarheight {
  /** The record, or its JSON. */
  read(): Promise<{ height: number } | string>;
}

// A plugin is registered once a page; the injector is that of the app that runs in it.
let injector: Injector;
const web = async () => {
  const { WebNative } = await import('./web/web-native');
  return {
    clear: (options: { command: string | number }) => injector.get(WebNative).clear(options.command),
    upload: (request: NativeUploadRequest) => injector.get(WebNative).upload(request),
    // Lets whoever drives the page from outside hear the answers.
    addListener: async (event: keyof NativeEvents, handler: (payload: unknown) => void) => {
      const end = injector.get(NativeEventChannel).on(event, handler);
      return { remove: async () => end() };
    },
  };
};
const clearnotification = registerPlugin<Clearnotification>('Clearnotification', { web });
const statusbarheight = registerPlugin<Statusbarheight>('Statusbarheight');

/** "open_waiting_connection,7,standard,12.5": prices carry a point whatever the language. */
export function commandText<K extends keyof NativeCommands>(command: K, ...args: NativeCommands[K]): string {
  const texts = args.map(String);
  if (command === 'open_waiting_connection') texts[2] = texts[2]!.replace(',', '.');
  return [command, ...texts].join(',');
}

/**
 * The app's way to the phone's native layer. Nothing is waited for: answers come as events, and without a native
 * layer nothing happens. A command leaves once everything written to the `NativeStore` before it has arrived there.
 */
@Service()
export class NativeBridge {
  private readonly store = inject(NativeStore);
  private readonly events = inject(NativeEventChannel);

  constructor() {
    injector = inject(Injector);
  }

  send<K extends keyof NativeCommands>(command: K, ...args: NativeCommands[K]): void {
    this.clear(commandText(command, ...args));
  }

  clearNotice(notice: ShownNotice): void {
    this.clear(notice);
  }

  /** Progress and outcome are reported as events. */
  upload(params: UploadParams, token: string): void {
    clearnotification.upload({
      fileKey: 'file',
      fileName: 'name.mp4',
      mimeType: 'video/mp4',
      chunkedMode: false,
      headers: { Authorization: `Bearer ${token}` },
      params,
    }).catch(() => this.events.deliver('upload_error', { module: params.module, code: CONNECTION_LOST }));
  }

  on<K extends keyof NativeEvents>(event: K, handler: (payload: NativeEvents[K]) => void): End {
    return this.events.on(event, handler);
  }

  /** An iPhone's native layer draws over the page. */
  tellPageSize(): void {
    if (Capacitor.getPlatform() !== 'ios') return;
    void this.store.set('window_width', innerWidth);
    void this.store.set('window_height', innerHeight);
  }

  /** In CSS pixels; null where the phone doesn't say. */
  statusBarHeight(): Promise<number | null> {
    return statusbarheight.read().then(answer => (typeof answer === 'string' ? JSON.parse(answer) : answer).height).catch(() => null);
  }

  private clear(command: string | number): void {
    this.store.written().then(() => clearnotification.clear({ command })).catch(() => undefined);
  }
}
