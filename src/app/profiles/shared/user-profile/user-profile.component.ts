import { afterRenderEffect, Component, computed, DestroyRef, effect, type ElementRef, inject, input, linkedSignal, signal, untracked, viewChild } from '@angular/core';
import { IonIcon, IonRippleEffect, IonSkeletonText } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import {
  arrowBack, checkmark, chatbubbleOutline, close, ellipsisVertical, heart, heartOutline, languageOutline, locationOutline, play, send, videocam,
} from 'ionicons/icons';
import type { CoverVideoEntry, PhotoEntry, UserRecord } from '@contract/records';
import { type BackFlag, BackButtonOptions } from '../../../core/back-button-options';
import { EventBus } from '../../../core/event-bus';
import { type End, Subscriptions } from '../../../core/listeners';
import { type CloseTopic, Overlays } from '../../../core/overlays';
import { callButton, isActiveNow, isThere, presenceFields, presenceFrame, seenAgo } from '../../../core/presence';
import { SocketChannel } from '../../../core/socket-channel';
import { UserProvider } from '../../../core/user-provider';
import { VideoAddress } from '../../../core/video-address';
import { Following } from '../../../feed/shared/following.service';
import { onUserChange } from '../../../feed/shared/user-changes';
import { Blocking } from '../../../help/shared/blocking.service';
import { Reporting } from '../../../help/shared/reporting.service';
import { NativeBridge } from '../../../platform/native-bridge';
import { BottomSheet } from '../../../shell/shared/bottom-action-container/bottom-sheet.service';
import { AvatarComponent } from '../../../ui/avatar/avatar.component';
import { FailurePanelComponent } from '../../../ui/failure-panel/failure-panel.component';
import { FullProfiles } from '../full-profiles.service';
import { Gallery } from '../gallery.service';
import { CoverVideoComponent } from './cover-video/cover-video.component';

/** Which screen shows the card; each has its own topic for closing it. */
const CLOSE_TOPICS = {
  showInModalMap: 'close-user-profile-modal-map',
  showInAllNotifications: 'close-user-profile-notifications',
  showInAccountSettings: 'close-user-profile-in-settings',
  showInMaps: 'close-user-profile-in-map',
  showInSearchResults: 'close-user-profile-search-results',
  showInStartPage: 'close-user-profile',
} as const;
export type CardHostFlag = keyof typeof CLOSE_TOPICS;

/** Scrolled further than this, the header turns solid and the promo video rests. */
const HEADER_PX = 200;
/** The chat bar comes when the buttons are about to leave the screen. */
const FOOTER_PX = 60;

/** Another user's profile: who they are, what a minute costs, and the way to call, write and follow them. */
@Component({
  selector: 'user-profile',
  imports: [AvatarComponent, CoverVideoComponent, FailurePanelComponent, IonIcon, IonRippleEffect, IonSkeletonText, TranslatePipe],
  templateUrl: './user-profile.component.html',
  styleUrl: './user-profile.component.css',
})
export class UserProfileComponent {
  readonly clientViewDataInput = input.required<UserRecord>();
  readonly showInStartPage = input(false);
  readonly showInAllNotifications = input(false);
  readonly showInAccountSettings = input(false);
  readonly showInModalMap = input(false);
  readonly showInMaps = input(false);
  readonly showInSearchResults = input(false);
  /** The card lies beside a promo video and loads when the player slides to it. */
  readonly showInPromoVideo = input(false);

  private readonly bus = inject(EventBus);
  private readonly own = inject(UserProvider);
  private readonly profiles = inject(FullProfiles);
  private readonly backButton = inject(BackButtonOptions);
  private readonly favourites = inject(Following);
  private readonly blocking = inject(Blocking);
  private readonly reporting = inject(Reporting);
  private readonly addresses = inject(VideoAddress);
  private readonly gallery = inject(Gallery);
  private readonly sheet = inject(BottomSheet);
  private readonly overlays = inject(Overlays);
  private readonly native = inject(NativeBridge);

  private readonly body = viewChild.required<ElementRef<HTMLElement>>('body');
  private readonly buttons = viewChild<ElementRef<HTMLElement>>('buttons');

  protected readonly icons = {
    arrowBack, checkmark, chatbubbleOutline, close, ellipsisVertical, heart, heartOutline, languageOutline, locationOutline, play, send, videocam,
  };

  protected readonly clientViewData = linkedSignal(() => ({ ...this.clientViewDataInput() }));
  private readonly id = computed(() => this.clientViewDataInput().id);
  protected readonly isOwn = computed(() => this.id() === this.own.currentUser().id);
  protected readonly isBlocked = computed(() => this.own.isBlocked(this.id()));
  protected readonly wasLoaded = computed(() => this.profiles.isComplete(this.clientViewData()));
  protected readonly failed = signal(false);

  /** A Drovante whose content may be seen: the full profile with its stage. */
  protected readonly isShowcase = computed(() => this.clientViewData().is_drovante && !this.clientViewData().hidden_by_abuse_content);
  private readonly isPastCover = signal(false);
  protected readonly headerHidden = computed(() => this.isShowcase() && !this.isPastCover());
  protected readonly footerHidden = signal(true);

  protected readonly poster = computed(() => {
    const { path_promo, path_promo_video, path } = this.clientViewData();
    return (path_promo_video && path_promo) || path;
  });
  /** A cover video chosen in the Video section; otherwise the promo video plays. */
  protected readonly videoObject = linkedSignal<number, CoverVideoEntry['video'] | null>({ source: this.id, computation: () => null });
  /** Beside a promo video the card's own one waits until the player comes to the card. */
  private readonly mayPlay = linkedSignal(() => !this.showInPromoVideo());
  protected readonly source = computed(() => {
    const { path_promo_video, path_promo_video_webm } = this.clientViewData();
    const chosen = this.videoObject();
    if (chosen) return this.addresses.of(chosen.path, chosen.path_webm);
    return this.mayPlay() ? this.addresses.of(path_promo_video, path_promo_video_webm) : null;
  });
  protected readonly showFullPageVideo = signal(false);
  protected readonly showPromoCover = linkedSignal({ source: this.id, computation: () => true });
  protected readonly muted = signal(true);
  protected readonly playing = linkedSignal(() => this.showFullPageVideo() || !this.isPastCover());
  protected readonly isTurned = computed(() => (this.clientViewData().user_promo_rotate ?? 0) > 0);
  protected readonly isFitted = computed(() => {
    const { user_promo_video_width, user_promo_video_height } = this.clientViewData();
    const { width, height } = this.videoObject() ?? { width: user_promo_video_width, height: user_promo_video_height };
    return width > height && !this.isTurned();
  });
  private endFullPage: End = () => {};
  private goesOn = false;

  protected readonly frame = computed(() => presenceFrame(this.clientViewData()));
  protected readonly isNow = computed(() => isActiveNow(this.clientViewData()));
  protected readonly lastSeen = computed(() => {
    const { status_title, last_login_at } = this.clientViewData();
    return isThere(status_title) && !this.isNow() && last_login_at?.value != null ? seenAgo(last_login_at) : null;
  });
  protected readonly videoButton = computed(() => callButton(this.clientViewData(), this.isBlocked()));
  protected readonly languages = computed(() => this.clientViewData().languages?.map(({ title }) => title).join(' | ') || ' - ');
  protected readonly videos = computed(() => this.clientViewData().videos?.filter(({ image }) => image.path));
  /** Of six places. */
  protected readonly stars = computed(() => {
    const { rating_value = 0, rating_counter } = this.clientViewData();
    return rating_counter ? `${rating_value / 6 * 100}%` : '0%';
  });
  protected readonly following = signal(false);

  constructor() {
    effect(() => {
      this.id();
      untracked(() => {
        this.checkPresence();
        if (!this.showInPromoVideo()) void this.load();
      });
    });
    const subscriptions = new Subscriptions();
    subscriptions.add(
      onUserChange(this.bus, (id, change) => {
        if (id === this.id()) this.clientViewData.update(change);
      }),
      this.bus.subscribe('app:profile-has-loaded', () => {
        this.body().nativeElement.scrollTop = 0;
        void this.load();
      }),
      this.bus.takeOver('user-profile:play-video-full-small', play => {
        if (play) this.mayPlay.set(true);
        this.playing.set(play);
      }),
      // The sheet that the latest card has opened answers that card.
      this.bus.takeOver('bottom-actions:add-blocked', () => void this.addUserToBlocked()),
      this.bus.takeOver('bottom-actions:unblock', () => void this.blocking.unblock(this.clientViewData())),
      this.bus.takeOver('bottom-actions:report', () => void this.reporting.report({ user: this.clientViewData() })),
      this.bus.takeOver('bottom-actions:remove-favourite', () => void this.removeFavouriteUser()),
      this.bus.takeOver('bottom-actions:chat', () => void this.chat()),
    );
    const connections = inject(SocketChannel).connected$.subscribe(again => again && this.checkPresence());
    inject(DestroyRef).onDestroy(() => {
      subscriptions.end();
      connections.unsubscribe();
      this.endFullPage();
      this.bus.publish('status-bar-dark');
    });
    effect(() => this.bus.publish(this.headerHidden() ? 'status-bar-light' : 'status-bar-dark'));
    // Beside the template, where every step of a scroll would make the card check itself.
    afterRenderEffect(() => {
      const body = this.body().nativeElement;
      body.addEventListener('scroll', () => this.onScrollContent(body.scrollTop), { passive: true });
    });
  }

  private checkPresence(): void {
    this.bus.publish('app:check-user-status', { userId: this.id(), showToast: false });
  }

  protected async load(): Promise<void> {
    const card = this.clientViewData();
    if (this.profiles.isComplete(card)) return;
    this.failed.set(false);
    try {
      const record = await this.profiles.load(card);
      if (record.id !== this.id()) return;
      // What has changed on the card while the profile was on its way is newer.
      this.clientViewData.set({ ...record, ...presenceFields(this.clientViewData()) });
    } catch {
      if (card.id === this.id()) this.failed.set(true);
    }
  }

  private onScrollContent(top: number): void {
    this.isPastCover.set(top > HEADER_PX);
    const buttons = this.buttons()?.nativeElement;
    this.footerHidden.set(!this.clientViewData().is_drovante || !buttons || top <= buttons.offsetTop - FOOTER_PX);
  }

  protected closeClientProfile(): void {
    if (this.showInPromoVideo()) return this.bus.publish('video-swiper:slide-to-video');
    const host = (Object.keys(CLOSE_TOPICS) as CardHostFlag[]).find(flag => this[flag]());
    this.bus.publish(CLOSE_TOPICS[host ?? 'showInStartPage']);
  }

  /** The marks stand out from the words. */
  protected setTagHash(text: string): string[] {
    return text.split(/(#)/).filter(Boolean);
  }

  protected async openUserActions(): Promise<void> {
    await this.whileResting(this.sheet.open({ kind: 'user', user: this.clientViewData() }));
  }

  protected async openPhoto(photo: PhotoEntry): Promise<void> {
    await this.whileResting(this.gallery.open(this.clientViewData().photos!, photo));
  }

  protected async showFullLocationName(event: Event): Promise<void> {
    await this.overlays.popover(
      () => import('../../../ui/location-display/location-display.component').then(m => m.LocationDisplayComponent),
      { inputs: { locationName: this.clientViewData().location || this.clientViewData().location_short }, event });
  }

  /** The promo video stands still under what is opened over the card, and goes on afterwards. */
  private async whileResting(overlay: Promise<void>): Promise<void> {
    this.goesOn = this.playing();
    this.playing.set(false);
    await overlay;
    if (this.goesOn) this.playing.set(!this.isPastCover());
  }

  /** A conversation or a call begins. */
  private rest(): void {
    this.goesOn = false;
    this.playing.set(false);
  }

  protected playVideoFullPage(): void {
    if (this.playing()) this.showFullPage('promoVideoInProfile', 'promoVideoInProfile:close');
    else this.playing.set(true);
  }

  protected playCoverVideo(video: CoverVideoEntry['video']): void {
    this.videoObject.set(video);
    this.showFullPage('videoInProfile', 'videoInProfile:close');
  }

  private showFullPage(flag: BackFlag, closeTopic: CloseTopic): void {
    this.muted.set(false);
    this.showFullPageVideo.set(true);
    const end = this.bus.takeOver(closeTopic, () => this.stopVideo());
    this.backButton.opened(flag);
    this.endFullPage = () => {
      this.endFullPage = () => {};
      end();
      this.backButton.closed(flag);
    };
  }

  /** Back to the promo video in its place. */
  protected stopVideo(): void {
    this.endFullPage();
    this.showFullPageVideo.set(false);
    this.videoObject.set(null);
  }

  protected openLogoProfile(): void {
    const { path } = this.clientViewData();
    if (path) this.native.send('open_photo', path);
  }

  protected async addUserToFavourites(): Promise<void> {
    if (this.isOwn()) return;
    this.following.set(true);
    await this.favourites.follow(this.clientViewData());
    this.following.set(false);
  }

  protected async removeFavouriteUser(): Promise<void> {
    await this.favourites.unfollow(this.clientViewData());
  }

  private async addUserToBlocked(): Promise<void> {
    if (await this.blocking.block(this.clientViewData())) this.closeClientProfile();
  }

  protected async chat(): Promise<void> {
    if (this.isOwn()) return;
    this.rest();
    this.backButton.set('showMessengerFromPromo', true);
    this.bus.publish('app:chat-is-opening');
    this.bus.publish('app:chat', { receiverId: this.id(), receiverObject: this.clientViewData(), isFromUserProfile: true });
  }

  protected drovante(): void {
    if (this.isOwn()) return;
    this.rest();
    this.bus.publish('app:drovante-video', this.clientViewData());
  }

  protected disabledDrovoVideo(): void {
    this.bus.publish('app:check-user-status', { userId: this.id(), showToast: true });
  }
}
