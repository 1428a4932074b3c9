import { Service } from '@angular/core';
import { Capacitor, type PluginListenerHandle } from '@capacitor/core';
import { LocalNotifications } from '@capacitor/local-notifications';
import type { PushExtras } from '@contract/records';
import type { UiLanguage } from '@contract/words';
import { type End, Listeners } from './listeners';

export type UploadModule = 'promo_video' | `cover_video_${1 | 2 | 3}`;

/** Codes of a failed upload: the person called it off; the server was not reached or broke off. */
export const UPLOAD_CANCELED = 1;
export const CONNECTION_LOST = 3;

/** A clip of the story recorder. */
export interface RecordedStory {
  url: string;
  /** Degrees. */
  orientation: number;
  width: number;
  height: number;
  /** "1": shown as in a mirror. */
  flip: '0' | '1';
  /** A picture from the clip, shown until it plays. */
  video_cover: string;
}

/** What the phone's native layer reports, with what comes along. */
export interface NativeEvents {
  // Uploads
  /** `prg` is JSON text: {lengthComputable, loaded, total}. */
  'upload_progress': { type: 'progress'; module: UploadModule; prg: string };
  'upload_error': { module: UploadModule; code: number };
  'promo_video_uploaded': void;
  'cover_video_uploaded': { order_position: number };

  // Pickers and recorders. An empty address or list: the person chose none. A phone may also say nothing then.
  'avatar_new_file': { content: string };
  'gallery_new_file': { urls: string[] };
  'cover_image_new_file': { url: string };
  'cover_video_new_file': { url: string };
  'promo_video_new_file': { url: string; flip?: boolean | string };
  'show_loader_promo_stories': { files?: RecordedStory[] } | null;
  'hide_loader_promo_stories': { files?: RecordedStory[] } | null;
  'new_promo_stories': { files: RecordedStory[] };
  'closed_activity_video_recorder': void;

  // Payments
  'payment_done': void;
  'payment_done_fondy': void;

  // Notices
  'canceled_connection': PushExtras;
  'connection_messages': PushExtras;
  'in_person_messages': PushExtras;
  'app_drovante_video_twice': void;
  /** A tapped notice. */
  'click': PushExtras;

  // The app itself
  'share_profile_show': void;
  'share_profile_show_deep_link': void;
  'blur-close-keyboard': void;
  'share_instagram_created': void;
  'master_login': { token: string; user_id: number; dark_mode: boolean; application_language: UiLanguage };
  'master_logout': void;
  'video-connection-overlay-show': void;
  'video-connection-overlay-hide': void;
  'video-connection-overlay-when-pip-show': void;
  'video-connection-overlay-when-pip-hide': void;
  /** The other user's id. */
  'app-reload-after-video': number;
  'diff1': void;
  'diff2': void;
  'diff3': void;
}

/** A phone may send the mirror mark of a promo video as text, or leave it out. */
export const isFlipped = ({ flip }: NativeEvents['promo_video_new_file']): boolean => flip === true || flip === 'true';

type Payload<K extends keyof NativeEvents> = NativeEvents[K] extends void ? [] : [payload: NativeEvents[K]];

/** The native layer speaks through the local notifications' event channel; in a browser its stand-in speaks here. */
@Service()
export class NativeEventChannel {
  private readonly listeners = new Listeners<NativeEvents>();
  private readonly heard = new Set<keyof NativeEvents>();

  on<K extends keyof NativeEvents>(event: K, handler: (payload: NativeEvents[K]) => void): End {
    this.listen(event);
    return this.listeners.add(event, handler);
  }

  deliver<K extends keyof NativeEvents>(event: K, ...payload: Payload<K>): void {
    this.listeners.deliver(event, payload[0] as NativeEvents[K]);
  }

  private listen(event: keyof NativeEvents): void {
    if (this.heard.has(event) || !Capacitor.isNativePlatform()) return;
    this.heard.add(event);
    const channel = LocalNotifications as unknown as {
      addListener(name: string, handler: (payload: never) => void): Promise<PluginListenerHandle>;
    };
    channel.addListener(event, payload => this.listeners.deliver(event, payload)).catch(() => this.heard.delete(event));
  }
}
