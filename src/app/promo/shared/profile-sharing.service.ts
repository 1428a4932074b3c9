import { inject, Service, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { UserRecord } from '@contract/records';
import type { ShareVideoReply } from '@contract/replies';
import { Layers } from '../../core/panels/layers';
import { ApiService } from '../../core/requests/api.service';
import { UserProvider } from '../../core/users/user-provider';
import { Uploads } from '../../media/shared/uploads.service';
import { AppWindow } from '../../platform/app-window';
import { Downloads } from '../../platform/downloads';
import { pause } from '../../platform/pause';
import { Sharing } from '../../platform/sharing';
import { savedIn, Toasts } from '../../ui/toasts';
import { INSTAGRAM, SHARE_APPS, type ShareTarget } from '../share-apps/share-targets';
import { ApiSharing } from './api-sharing';

/** Seconds before the server is asked again whether it has rendered the video. */
const RENDERING_WAITS = [0, 1, 2, 4, 8, 15, 30, 60, 60, 60, 60];

/** All that brings a profile out of the app: its link, its code, its promo video. What fails is said here. */
@Service()
export class ProfileSharing {
  private readonly user = inject(UserProvider);
  private readonly requests = inject(ApiSharing);
  private readonly api = inject(ApiService);
  private readonly uploads = inject(Uploads);
  private readonly sharing = inject(Sharing);
  private readonly downloads = inject(Downloads);
  private readonly window = inject(AppWindow);
  private readonly layers = inject(Layers);
  private readonly translate = inject(TranslateService);
  private readonly toasts = inject(Toasts);

  /** The own promo video for Instagram: the server renders it, then it is on its way here. */
  readonly instagram = signal<'rendering' | 'loading' | null>(null);
  /** How much of it is here, 0 to 1. */
  readonly instagramLoaded = signal<number | null>(null);

  /** Passes on the link to anybody's profile, also to the own one. */
  shareLink({ id, nick }: Pick<UserRecord, 'id' | 'nick'>): Promise<void> {
    const text = (this.translate.instant('share_profile_label') as string).replace('#nick#', `@${nick}`).replace('#link#', '').trim();
    const link = id === this.user.currentUser().id ? this.requests.shareMyProfile() : this.requests.shareProfile(id);
    return this.share(text, link.then(({ url }) => url));
  }

  async share(text: string, url: string | Promise<string>): Promise<void> {
    try {
      if (await this.sharing.share(text, await url) === 'copied') await this.toasts.show('skopiowano');
    } catch {
      await this.toasts.show('nieUdalosieUdostepnic');
    }
  }

  /** The own code, as the address of a picture: what the server draws is looked at and never becomes part of the page. */
  async codePicture(): Promise<string> {
    const { qr } = await this.requests.qr();
    // Markup of a page needn't say that it is SVG; a picture's file has to.
    const drawing = new DOMParser().parseFromString(qr, 'text/html').querySelector('svg');
    if (!drawing) throw new Error('no code was drawn');
    return `data:image/svg+xml,${encodeURIComponent(new XMLSerializer().serializeToString(drawing))}`;
  }

  /** Lets the person choose where the own promo video goes, and brings its file there. */
  async shareVideo(): Promise<void> {
    try {
      const address = await this.findVideo(this.requests.sharePromoVideo);
      if (!address) return;
      const targets: ShareTarget[] = [...await this.sharing.takers(SHARE_APPS), 'save', 'other'];
      const target = await this.layers.open<ShareTarget>('share-apps',
        () => import('../share-apps/share-apps.component').then(m => m.ShareAppsComponent), { inputs: { targets } });
      if (target === INSTAGRAM) return await this.shareOnInstagram();
      if (!target) return;
      // A nick may hold any letter; what else it holds stays out of the file's name.
      const nick = this.user.currentUser().nick.replace(/[^\p{L}\p{M}\p{N}_]+/gu, '_');
      const file = await this.downloads.load(address, `PromoStory_${nick}_${Date.now()}.mp4`, await this.api.proof(address));
      await this.keep(file);
      if (target !== 'save') await this.sharing.shareFile(file, target === 'other' ? undefined : target);
    } catch (error) {
      await this.toasts.failure(error, 'nieUdalosieUdostepnic');
    }
  }

  /** Has the server render the own promo video for Instagram, unless it has done so, and hands it over there. */
  async shareOnInstagram(): Promise<void> {
    const { id } = this.user.currentUser();
    if (this.instagram()) return;
    try {
      const address = await this.findVideo(() => this.renderForInstagram(RENDERING_WAITS));
      // Somebody else may have signed in meanwhile.
      if (!address || this.user.currentUser().id !== id) return;
      this.instagram.set('loading');
      const file = await this.downloads.load(address, `PromoVideo_Instagram_${Date.now()}.mp4`, await this.api.proof(address), this.instagramLoaded);
      this.instagram.set(null);
      await this.keep(file);
      await this.window.comeBack(this.translate.instant('Share on Instagram'), this.translate.instant('Ready'));
      await this.sharing.shareFile(file, INSTAGRAM);
    } catch (error) {
      this.instagram.set(null);
      await this.toasts.failure(error, 'nieUdalosieUdostepnic');
    }
  }

  /** The address of the own promo video's file for others. Null while there is none yet, and then the person is told so. */
  async findVideo(ask: () => Promise<ShareVideoReply>): Promise<string | null> {
    const hasOne = !!this.user.currentUser().path_promo_video;
    const isSending = !!this.uploads.progress('promo_video');
    const { state, url }: ShareVideoReply = hasOne && !isSending ? await ask() : { state: 'awaited' };
    if (state === 'ready' && url) return url;
    void this.toasts.show(hasOne || isSending ? 'promoVideoJestWTrakcieTworzenia' : 'dodajSwojeWideoPromoStory');
    return null;
  }

  /** What the server has for Instagram. When that is nothing, it begins to render, and is asked again after each of the waits. */
  async renderForInstagram(waits: readonly number[] = []): Promise<ShareVideoReply> {
    let reply = await this.requests.sharePromoVideoInstagram();
    if (!reply.doProcessing) return reply;
    this.instagram.set('rendering');
    try {
      await this.requests.promoVideoProcessingInstagram();
      for (const seconds of waits) {
        await pause(seconds * 1_000);
        reply = await this.requests.sharePromoVideoInstagram();
        if (reply.state === 'ready') break;
      }
      return reply;
    } finally {
      this.instagram.set(null);
    }
  }

  private async keep(file: File): Promise<void> {
    const folder = await this.downloads.keep(file);
    if (folder !== null) void this.toasts.show(savedIn(folder, this.translate));
  }
}
