import { afterRenderEffect, Component, computed, DestroyRef, effect, type ElementRef, inject, input, linkedSignal, signal, untracked, viewChild } from '@angular/core';
import { IonIcon, IonRippleEffect } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chatbubbleOutline, chevronBack, ellipsisVertical, heart, heartOutline, sendOutline } from 'ionicons/icons';
import type { CoverVideoEntry, PhotoEntry, UserRecord } from '@contract/records';
import { EventBus } from '../../../core/events/event-bus';
import { SocketChannel } from '../../../core/events/socket-channel';
import { darkenStatusBar } from '../../../core/panels/in-sight';
import { Panel } from '../../../core/panels/panel';
import { UserProvider } from '../../../core/users/user-provider';
import { Following } from '../../../feed/shared/following.service';
import { onUserChange } from '../../../feed/shared/user-changes';
import { Blocking } from '../../../help/shared/blocking.service';
import { Reporting } from '../../../help/shared/reporting.service';
import { Subscriptions } from '../../../platform/listeners';
import { ProfileSharing } from '../../../promo/shared/profile-sharing.service';
import { PromoVideoComponent } from '../../../promo/shared/promo-video/promo-video.component';
import { PromoVideoSwiperHorizontalHeaderComponent } from '../../../promo/shared/promo-video-swiper-horizontal-header/promo-video-swiper-horizontal-header.component';
import { BottomSheet } from '../../../shell/shared/bottom-action-container/bottom-sheet.service';
import { FailurePanelComponent } from '../../../ui/failure-panel/failure-panel.component';
import { PresenceLineComponent } from '../../../ui/presence-line/presence-line.component';
import { Toasts } from '../../../ui/toasts';
import { ConnectionButtonComponent } from '../connection-button/connection-button.component';
import { Contact } from '../contact.service';
import { CoverHeaderComponent } from '../cover-header/cover-header.component';
import { FullProfiles } from '../full-profiles.service';
import { Gallery } from '../gallery.service';
import { ProfileDetailsComponent } from '../profile-details/profile-details.component';
import { ProfilePanelComponent } from '../profile-panel/profile-panel.component';

/** Scrolled further than this, the header turns solid and the promo video rests. */
const HEADER_PX = 200;
/** The chat bar comes when the buttons are about to leave the screen. */
const FOOTER_PX = 60;

/** Another user's profile: who they are, what a minute costs, and the way to call, write and follow them. */
@Component({
  selector: 'user-profile',
  imports: [
    ConnectionButtonComponent, CoverHeaderComponent, FailurePanelComponent, IonIcon, IonRippleEffect, PresenceLineComponent,
    ProfileDetailsComponent, ProfilePanelComponent, PromoVideoComponent, PromoVideoSwiperHorizontalHeaderComponent, TranslatePipe,
  ],
  templateUrl: './user-profile.component.html',
  styleUrl: './user-profile.component.css',
})
export class UserProfileComponent {
  readonly clientViewDataInput = input.required<UserRecord>();
  /** Beside a promo video, the card's own one waits until one has come to the card. */
  readonly inSight = input(true);

  private readonly bus = inject(EventBus);
  private readonly own = inject(UserProvider);
  private readonly profiles = inject(FullProfiles);
  private readonly panel = inject(Panel);
  protected readonly contact = inject(Contact);
  protected readonly favourites = inject(Following);
  private readonly blocking = inject(Blocking);
  private readonly reporting = inject(Reporting);
  private readonly gallery = inject(Gallery);
  private readonly sheet = inject(BottomSheet);
  private readonly sharing = inject(ProfileSharing);
  private readonly toasts = inject(Toasts);

  private readonly body = viewChild.required<ElementRef<HTMLElement>>('body');
  private readonly buttons = viewChild<ElementRef<HTMLElement>>('buttons');

  protected readonly icons = { chatbubbleOutline, chevronBack, ellipsisVertical, heart, heartOutline, sendOutline };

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

  /** A cover video chosen in the Video section; otherwise the promo video plays. */
  protected readonly videoObject = linkedSignal<number, CoverVideoEntry | null>({ source: this.id, computation: () => null });
  protected readonly showFullPageVideo = signal(false);
  protected readonly muted = signal(true);
  protected readonly playing = linkedSignal(() => this.showFullPageVideo() || (this.inSight() && !this.isPastCover()));

  protected readonly videoButton = computed(() => this.contact.callButton(this.clientViewData()));

  constructor() {
    effect(() => {
      const id = this.id();
      untracked(() => {
        this.contact.refresh(id);
        void this.load();
      });
    });
    // A video that fills the card gets small first.
    this.panel.mayClose = () => {
      const isSmall = !this.showFullPageVideo();
      this.stopVideo();
      return isSmall;
    };
    const subscriptions = new Subscriptions();
    let gone: number | null = null;
    subscriptions.add(
      onUserChange(this.bus, (id, change) => {
        if (id === this.id()) this.clientViewData.update(change);
      }),
      this.bus.subscribe('user:gone', id => {
        // Profile and presence are asked for at once, and each finds out.
        if (id !== this.id() || id === gone) return;
        gone = id;
        void this.toasts.show('uzytkownikNieIstnieje');
        this.closeClientProfile();
      }),
      inject(SocketChannel).onConnected(again => again && this.contact.refresh(this.id())),
    );
    inject(DestroyRef).onDestroy(() => subscriptions.end());
    darkenStatusBar(() => this.showFullPageVideo() || (this.inSight() && this.headerHidden()));
    // Beside the template, where every step of a scroll would make the card check itself.
    afterRenderEffect(() => {
      const body = this.body().nativeElement;
      body.addEventListener('scroll', () => this.onScrollContent(body.scrollTop), { passive: true });
    });
  }

  protected async load(): Promise<void> {
    const card = this.clientViewData();
    const isComplete = this.profiles.isComplete(card);
    if (isComplete && !card.may_be_old) return;
    this.failed.set(false);
    try {
      const record = await this.profiles.load(card);
      if (record.id === this.id()) this.clientViewData.set(record);
    } catch {
      if (card.id === this.id() && !isComplete) this.failed.set(true);
    }
  }

  private onScrollContent(top: number): void {
    this.isPastCover.set(top > HEADER_PX);
    const buttons = this.buttons()?.nativeElement;
    this.footerHidden.set(!this.clientViewData().is_drovante || !buttons || top <= buttons.offsetTop - FOOTER_PX);
  }

  protected closeClientProfile(): void {
    this.panel.close();
  }

  protected async openUserActions(): Promise<void> {
    const user = this.clientViewData();
    switch (await this.sheet.choose({ kind: 'user', user })) {
      case 'share': return this.sharing.shareLink(user);
      case 'block-user': return this.addUserToBlocked();
      case 'unblock-user': return void await this.blocking.unblock(user);
      case 'report-user': return void await this.reporting.report({ user });
      case 'remove-favourite': return this.removeFavouriteUser();
      case 'push-settings': return this.favourites.choosePushes(user);
      case 'chat': return this.chat();
    }
  }

  protected async openPhoto(photo: PhotoEntry): Promise<void> {
    await this.gallery.open(this.clientViewData().photos!, photo);
  }

  protected playCoverVideo(video: CoverVideoEntry): void {
    this.videoObject.set(video);
    this.showFullPage();
  }

  protected showFullPage(): void {
    this.muted.set(false);
    this.showFullPageVideo.set(true);
  }

  /** Back to the promo video in its place. */
  protected stopVideo(): void {
    this.showFullPageVideo.set(false);
    this.videoObject.set(null);
  }

  protected addUserToFavourites(): void {
    if (!this.isOwn()) void this.favourites.follow(this.clientViewData());
  }

  protected async removeFavouriteUser(): Promise<void> {
    await this.favourites.unfollow(this.clientViewData());
  }

  private async addUserToBlocked(): Promise<void> {
    if (await this.blocking.block(this.clientViewData())) this.closeClientProfile();
  }

  protected chat(): void {
    void this.contact.write(this.clientViewData(), { isFromUserProfile: true });
  }
}
