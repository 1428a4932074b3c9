/*
 * Turns the extras of a tapped notice into the screen it is about. follow picks a route from a
 * table by module or type, checks the id the route needs and that no call is in the way, clears
 * what lies on top and then opens the target. Most targets belong to other services; the private
 * methods here handle those that need a check or a step beforehand. Errors that reach follow are
 * shown as a toast.
 */
import { inject, Service } from '@angular/core';
import type { PushExtras } from '@contract/records';
import { Calls } from '../../calls/shared/calls.service';
import { Conversations } from '../../chat/shared/conversations.service';
import { AppDatabase } from '../../core/database/app-database';
import { Pages } from '../../core/pages/pages';
import { Layers } from '../../core/panels/layers';
import { DrovanteProfile } from '../../drovante/shared/drovante-profile.service';
import { Feed } from '../../feed/shared/feed.service';
import { PeopleOnMap } from '../../map/shared/people-on-map.service';
import { ProfileCard } from '../../profiles/shared/profile-card.service';
import { PromoStories } from '../../promo/shared/promo-stories.service';
import { Toasts } from '../../ui/toasts';
import { ApiNews } from '../../wallet/shared/api-news';
import { MoneyPanels } from '../../wallet/shared/money-panels.service';
import { RankingAndEarnings } from '../../wallet/shared/ranking-and-earnings.service';
import { NotificationCentre } from './notification-centre.service';

/**
 * One line of the table: the words it answers to, the id it needs and what it opens.
 */
interface Route {
  /** Pushes and the phone's own notices have different words for the same. */
  types: readonly string[];
  /** The extra that says whom or what it is about. Without a proper id in it nothing opens. */
  about?: 'id' | 'senderId';
  /**
   * The result is awaited, so a returned promise that rejects ends up in the toast. Routes without
   * "about" can ignore the number, which may be 0.
   */
  open(about: number, extras: PushExtras): unknown;
}

/** What a tap on a notice opens, wherever that was shown. */
@Service()
export class NoticeRoutes {
  private readonly pages = inject(Pages);
  private readonly layers = inject(Layers);
  private readonly database = inject(AppDatabase);
  private readonly api = inject(ApiNews);
  private readonly ranking = inject(RankingAndEarnings);
  private readonly money = inject(MoneyPanels);
  private readonly stories = inject(PromoStories);
  private readonly feed = inject(Feed);
  private readonly map = inject(PeopleOnMap);
  private readonly drovante = inject(DrovanteProfile);
  private readonly centre = inject(NotificationCentre);
  private readonly card = inject(ProfileCard);
  private readonly calls = inject(Calls);
  private readonly toasts = inject(Toasts);
  private readonly conversations = inject(Conversations);

  /**
   * Searched from the top, and the first route that lists the word wins, so a word should stand in
   * one route only.
   */
  private readonly routes: readonly Route[] = [
    { types: ['fast_message', 'ranking_messages'], about: 'id', open: id => this.ranking.openNews(id) },
    { types: ['promo_coin', 'promo_coin_messages'], open: () => this.ranking.openEarnings({ promoCoins: true }) },
    { types: ['chat-message', 'chat_messages', 'chat'], about: 'senderId', open: id => this.openChat(id) },
    { types: ['connection_messages', 'start-video'], open: () => this.openCalls() },
    // The job opens if somebody still waits.
    { types: ['in_person_messages'], open: () => this.calls.showPending() },
    { types: ['new_location_messages'], about: 'id', open: (id, extras) => this.openMap(id, extras) },
    { types: ['online_status_messages', 'promo_story_messages'], about: 'id', open: (id, extras) => this.openProfile(id, extras) },
    { types: ['promo_story_reaction_messages'], open: () => this.stories.openReactions() },
    { types: ['send_cash_messages'], open: () => this.money.openWallet() },
    { types: ['notification_messages'], open: () => this.centre.open(1) },
    { types: ['user_promo_video'], about: 'id', open: (id, extras) => this.playPromoVideo(id, extras) },
    { types: ['creator'], open: () => this.drovante.open() },
  ];

  async follow(extras: PushExtras): Promise<void> {
    const { module, type } = extras;
    // A missing module or type becomes the empty text, which no route lists.
    const routeOf = (kind = '') => this.routes.find(({ types }) => types.includes(kind));
    // The phone's notices of this module say in their type what they are about, and so do pushes.
    const route = (module !== 'notification_messages' && routeOf(module)) || routeOf(type);
    // A chat is named by senderId or, without one, by chat_id. "42" gives 42, while "0", "-3",
    // "4.5" and a missing id give 0. At most 15 digits are let through, so the number stays exact.
    const about = idOf(route?.about === 'senderId' ? extras.senderId ?? extras.chat_id : extras.id);
    // Everything is checked before anything is closed, so a notice that leads nowhere leaves the
    // screen as it was. The question about a running call comes last, as it has to be waited for.
    if (!route || (route.about && !about) || await this.calls.isBusy()) return;
    this.stories.close();
    this.layers.closeSheets();
    try {
      await route.open(about, extras);
    } catch (error) {
      await this.toasts.failure(error);
    }
  }

  private async openCalls(): Promise<void> {
    // The centre opens first, so that a pending call is shown after it.
    await this.centre.open(0);
    this.calls.showPending();
  }

  private async openChat(peer: number): Promise<void> {
    // Conversations lie over the tabs.
    if (!this.pages.areTabsShown) await this.pages.openTab('start');
    // Not waited for: follow is done once the conversation has been asked for.
    void this.conversations.open(peer);
  }

  private async openMap(id: number, { latitude, longitude }: PushExtras): Promise<void> {
    // A missing coordinate becomes NaN and not 0, since Number(null) would be 0, a real place.
    const place = { id, latitude: Number(latitude ?? NaN), longitude: Number(longitude ?? NaN) };
    // Written as a negated "within range" because comparisons with NaN are false: this form turns
    // NaN away, whereas asking for "> 90" would let it pass.
    if (!(Math.abs(place.latitude) <= 90 && Math.abs(place.longitude) <= 180)) return;
    await this.map.show(place);
  }

  /**
   * The stored user is removed before loading, so the load cannot answer with that copy.
   */
  private async openProfile(id: number, extras: PushExtras): Promise<void> {
    // It is about something that has just changed.
    await this.database.users.removeUser(id);
    const user = this.database.users.loadUserById(id);
    // Reported as opened only once the user has loaded. The empty second handler silences a
    // failure on this branch alone; the card gets the same promise and still sees it.
    user.then(() => this.tellOpened(extras), () => undefined);
    await this.card.open(user);
  }

  private async playPromoVideo(id: number, extras: PushExtras): Promise<void> {
    await this.pages.openTab('start');
    // Reported once the tab is open, without waiting for the video to be found.
    this.tellOpened(extras);
    await this.feed.playPromoOf(id);
  }

  private tellOpened({ push_id }: PushExtras): void {
    // Notices without a push_id have nothing to report. A failed report is dropped, as it must not
    // disturb what has just opened.
    if (push_id) this.api.fastMessageReadedByUserProfileOpen(push_id).catch(() => undefined);
  }
}

/** Notices come from outside: what is no whole positive number names nobody, and is 0. */
const idOf = (id: unknown): number => /^[1-9]\d{0,14}$/.test(String(id)) ? Number(id) : 0;
