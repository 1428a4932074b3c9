/*
 * Runs two nested swipers: a vertical, virtual one through the people with a promo video, and a
 * horizontal one from there to the profile of the person shown. The listing flows into people and
 * ids, and follow hands their changes to the vertical swiper; a swipe comes back through change,
 * which moves shownId. While a slide moves, the range the swiper wants is only noted and restingId
 * stays on the video being left, until rest brings both up to date. The swipers are created after
 * the first render, and what runs earlier finds null and leaves them alone.
 */
import { NgComponentOutlet } from '@angular/common';
import {
  afterNextRender, afterRenderEffect, Component, computed, DestroyRef, effect, type ElementRef, inject, Injector, input, linkedSignal, signal, untracked,
  viewChild, viewChildren,
} from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { contractOutline, handLeftOutline, heart, heartOutline } from 'ionicons/icons';
import Swiper from 'swiper';
import { Keyboard, Mousewheel, Virtual } from 'swiper/modules';
import type { UserRecord } from '@contract/records';
import { darkenStatusBar, inSight } from '../../core/panels/in-sight';
import { Panel } from '../../core/panels/panel';
import { UserProvider } from '../../core/users/user-provider';
import { Following } from '../../feed/shared/following.service';
import { Contact } from '../../profiles/shared/contact.service';
import { UserProfileComponent } from '../../profiles/shared/user-profile/user-profile.component';
import { PromoPlayerSettings } from '../shared/promo-player-settings.service';
import { type PromoPlayer, PromoPlayers } from '../shared/promo-players.service';
import { PromoVideoComponent } from '../shared/promo-video/promo-video.component';
import { PromoVideoSwiperHorizontalHeaderComponent } from '../shared/promo-video-swiper-horizontal-header/promo-video-swiper-horizontal-header.component';
import { SwipeHint } from './swipe-hint';

/**
 * The slide of the profile in the horizontal swiper; the videos are slide 0.
 */
const CARD = 1;
const SWIPING = {
  /** A slow thumb needn't push a slide halfway. */
  longSwipesRatio: 0.2,
  /** Where a finger doesn't swipe. Buttons are among them otherwise, once they were tapped. */
  focusableElements: 'input',
};

/** Promo videos over the whole screen: up and down lie those of the others in the host's list, aside each one's profile. */
@Component({
  selector: 'video-promo-swiper-fullscreen',
  imports: [IonIcon, NgComponentOutlet, PromoVideoComponent, PromoVideoSwiperHorizontalHeaderComponent, TranslatePipe],
  providers: [SwipeHint],
  templateUrl: './video-promo-swiper-fullscreen.component.html',
  styleUrl: './video-promo-swiper-fullscreen.component.css',
  host: { 'class': 'rising', 'role': 'dialog', 'aria-label': 'PromoVideo', '[class]': 'hint.shown()' },
})
export class VideoPromoSwiperFullscreenComponent {
  readonly player = input.required<PromoPlayer>();
  private readonly players = inject(PromoPlayers);
  private readonly own = inject(UserProvider);
  protected readonly contact = inject(Contact);
  protected readonly favourites = inject(Following);
  protected readonly panel = inject(Panel);
  protected readonly settings = inject(PromoPlayerSettings);
  protected readonly hint = inject(SwipeHint);
  private readonly inSight = inSight();

  private readonly pagesElement = viewChild.required<ElementRef<HTMLElement>>('pages');
  private readonly videosElement = viewChild.required<ElementRef<HTMLElement>>('videos');
  private readonly waiting = viewChildren(PromoVideoComponent);
  private readonly pages = signal<Swiper | null>(null);
  private readonly videos = signal<Swiper | null>(null);
  protected readonly icons = { contractOutline, handLeftOutline, heart, heartOutline };

  /**
   * Follows the swipes, and starts over at the player's user when another player is set.
   */
  protected readonly shownId = linkedSignal(() => this.player().user.id);
  /** Whoever is being watched stays, whatever becomes of the list, unless a block has parted the two. */
  protected readonly people = linkedSignal<readonly UserRecord[], readonly UserRecord[]>({
    source: () => this.player().listing.users().filter(({ id, path_promo_video }) => path_promo_video && !this.own.isBlocked(id)),
    computation: (people, previous) => {
      // Untracked, so that a swipe alone doesn't build the list anew.
      const id = untracked(this.shownId);
      if (people.some(user => user.id === id) || this.own.isBlocked(id)) return people;
      // Puts the one who is missing back at the old place: with 7 shown of 4, 7, 9, a new list of
      // 4, 9 becomes 4, 7, 9 again. On the first run there is no earlier list, and the player's
      // user goes to the front.
      const place = Math.max(0, previous?.value.findIndex(user => user.id === id) ?? 0);
      return people.toSpliced(place, 0, previous?.value[place] ?? untracked(this.player).user);
    },
  });
  /**
   * Compared by content, so a new list of the same people in the same order doesn't make the
   * swiper start over.
   */
  private readonly ids = computed(() => this.people().map(({ id }) => id), { equal: (a, b) => `${a}` === `${b}` });
  /** Whose video is shown or was, while the next one moves in: new slides and videos wait until it rests. */
  protected readonly restingId = linkedSignal(() => this.player().user.id);
  private isMoving = false;
  /**
   * The range the swiper asked for last. Its end is included, so -1 draws nothing; rest compares
   * this object with the drawn one by identity.
   */
  private wanted = { from: 0, to: -1, offset: 0 };
  /** The slides that are drawn, and how far down they stand. */
  protected readonly drawn = signal({ from: 0, to: -1, offset: 0 });
  protected readonly slides = computed(() => this.people().slice(this.drawn().from, this.drawn().to + 1));
  /**
   * 1 for down the list, -1 for up.
   */
  private readonly way = signal(1);
  /** The one that waits, with its video loaded. */
  protected readonly nextId = computed(() => {
    // At an end of the list the neighbour on the other side waits instead: at place 2 of three
    // people with way 1, ids[3] is undefined and ids[1] is taken.
    const place = this.ids().indexOf(this.restingId());
    return this.ids()[place + this.way()] ?? this.ids()[place - this.way()];
  });

  protected readonly isAside = signal(false);
  /** On the card, which exists while one looks at it or moves towards it. */
  protected readonly cardOf = linkedSignal<number, UserRecord | null>({ source: this.shownId, computation: () => null });
  protected readonly UserProfile = UserProfileComponent;
  /**
   * The profile gets this panel through cardInjector in place of the outer one, and its callback
   * slides back to the video.
   */
  private readonly card = new Panel(() => this.slideToVideo());
  protected readonly cardInjector = Injector.create({ providers: [{ provide: Panel, useValue: this.card }], parent: inject(Injector) });

  private readonly followedHere = signal<ReadonlySet<number>>(new Set());

  constructor() {
    // While the profile is aside, closing is turned down and the card dismissed instead, so the
    // way out leads by the video.
    this.panel.mayClose = async () => {
      if (!this.isAside()) return true;
      await this.card.dismiss();
      return false;
    };
    // Swiper needs elements that are in the page already.
    afterNextRender(() => this.begin());
    // The player is read only to run this again for another one; slideToVideo reads its swiper
    // untracked.
    effect(() => {
      this.player();
      this.slideToVideo();
    });
    // Another player may bring the very same ids, which wouldn't count as a change, yet the swiper
    // must move to that player's user. So the player is read as well.
    effect(() => {
      this.player();
      this.follow(this.ids());
    });
    // The slides stand where the swiper takes them to be.
    afterRenderEffect(() => {
      this.drawn();
      const videos = untracked(this.videos);
      videos?.updateSlides();
      videos?.updateProgress();
      videos?.updateSlidesClasses();
    });
    darkenStatusBar(() => !this.isAside());
    // Arrows move what is on top.
    effect(() => this.videos()?.keyboard[this.inSight() && !this.isAside() ? 'enable' : 'disable']());
    effect(() => {
      const { listing } = this.player();
      // The page that came may have nobody with a promo video.
      listing.users();
      // The next page is asked for from the last but one on: of ten people, from index 8. An empty
      // list asks too, since -1 is not below -2. What more reads stays out of this effect.
      if (this.ids().indexOf(this.shownId()) >= this.ids().length - 2) untracked(() => listing.more?.());
    });
    // The swipers hold listeners Angular knows nothing of, so they are destroyed by hand. A
    // listing that has show then learns who was shown last.
    inject(DestroyRef).onDestroy(() => {
      this.videos()?.destroy();
      this.pages()?.destroy();
      this.player().listing.show?.(this.shownId());
    });
  }

  private begin(): void {
    this.pages.set(new Swiper(this.pagesElement().nativeElement, {
      ...SWIPING,
      resistanceRatio: 0,
      on: {
        // The profile must be there before it slides into view, so it is made at the finger's
        // first move.
        sliderFirstMove: () => this.prepareCard(),
        slideChange: ({ activeIndex }) => this.isAside.set(activeIndex === CARD),
        // The profile goes only once the videos have come to rest again, or the card would be
        // empty while still in view.
        slideChangeTransitionEnd: ({ activeIndex }) => activeIndex === CARD || this.cardOf.set(null),
      },
    }));
    this.videos.set(new Swiper(this.videosElement().nativeElement, {
      ...SWIPING,
      modules: [Keyboard, Mousewheel, Virtual],
      direction: 'vertical',
      nested: true,
      mousewheel: true,
      initialSlide: this.ids().indexOf(this.shownId()),
      virtual: { enabled: true, slides: [...this.ids()], renderExternal: slides => this.draw(slides), renderExternalUpdate: false },
      on: {
        // A touch during a transition also brings up to date what was waiting for its end.
        touchStart: () => this.rest(),
        transitionEnd: () => this.rest(),
        // A finger moving down gives a positive diff and brings back the one before, so that video
        // is made to wait while the finger is still on its way.
        sliderMove: ({ touches }) => this.way.set(touches.diff > 0 ? -1 : 1),
        slideChange: ({ activeIndex }) => this.change(this.ids()[activeIndex]),
      },
    }));
  }

  /** Somebody came or went: the same person is shown, at another place. */
  private follow(ids: readonly number[]): void {
    // Signals are read untracked here, as an effect calls this: were shownId a dependency, each
    // swipe would run it and jump to the new slide without a transition.
    const videos = untracked(this.videos);
    if (!videos) return;
    if (!ids.length) return this.panel.close();
    // The swiper gets its own copy, and before slideTo, which goes by the new places.
    videos.virtual.slides = [...ids];
    const place = ids.indexOf(untracked(this.shownId));
    // Whoever was shown is gone, so the one now at the swiper's index takes over: at index 2 with
    // two people left, that is index 1. Otherwise the swiper jumps to the new place, and the false
    // keeps it from reporting a slideChange that would be noted as a swipe.
    if (place < 0) this.shownId.set(ids[Math.min(videos.activeIndex, ids.length - 1)]!);
    else videos.slideTo(place, 0, false);
    // Forced, since the same range of places may now hold other people.
    videos.virtual.update(true);
    this.rest();
  }

  private draw({ from, to, offset }: { from: number; to: number; offset: number }): void {
    // Noted even while nothing may be drawn, so that of several ranges the last one counts.
    this.wanted = { from, to, offset };
    if (!this.isMoving) this.drawn.set(this.wanted);
  }

  /**
   * May also be called when nothing has moved, from a touch or from follow; reads untracked
   * because follow runs within an effect.
   */
  private rest(): void {
    this.isMoving = false;
    if (untracked(this.drawn) !== this.wanted) this.drawn.set(this.wanted);
    this.restingId.set(untracked(this.shownId));
  }

  private change(id: number | undefined): void {
    // A place outside the list gives undefined.
    if (!id || id === this.shownId()) return;
    // A video that is already drawn is started at once, before the signals below change.
    this.waiting().find(({ user }) => user().id === id)?.start();
    this.hint.forgo();
    // Compares with the one being left, so it must come before shownId is set.
    const isDown = this.ids().indexOf(id) > this.ids().indexOf(this.shownId());
    this.way.set(isDown ? 1 : -1);
    this.isMoving = true;
    // Takes the one being left, and so has to stand before the next line.
    this.restingId.set(this.shownId());
    this.shownId.set(id);
    this.players.note(this.player().host, isDown ? 'play_promo_video_swipe_down' : 'play_promo_video_swipe_up');
  }

  private prepareCard(): void {
    this.hint.forgo();
    // A card that is there already is kept; a change of shownId takes it away.
    if (!this.cardOf()) this.cardOf.set(this.people().find(({ id }) => id === this.shownId())!);
  }

  protected slideToClient(): void {
    // Without a finger there is no first move to prepare the card, so it is done here.
    this.prepareCard();
    this.pages()?.slideTo(CARD);
  }

  private slideToVideo(): void {
    untracked(this.pages)?.slideTo(0);
  }

  /** Who is followed already has no heart; who is followed here keeps it. */
  protected hasHeart({ id, is_in_my_favourite }: UserRecord): boolean {
    return !is_in_my_favourite || this.followedHere().has(id);
  }

  protected async addToFavourites(user: UserRecord): Promise<void> {
    // Only a follow that succeeded is noted, in a new Set, as a signal takes the same object for
    // no change.
    if (await this.favourites.follow(user)) this.followedHere.update(ids => new Set(ids).add(user.id));
  }

  protected hasWindow(): boolean {
    return this.players.hasWindow(this.player().host);
  }

  protected openFullScreen(user: UserRecord): void {
    // The person watched now goes along, who after a swipe is no longer the player's own.
    void this.players.changeForm({ ...this.player(), user });
  }
}
