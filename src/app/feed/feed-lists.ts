import { computed, DestroyRef, inject, Injectable } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { FirstLists } from '../accounts/shared/first-lists.service';
import { EventBus } from '../core/events/event-bus';
import { SocketChannel } from '../core/events/socket-channel';
import { Waits } from '../core/helpers/waits';
import { ApiUserFind } from '../core/requests/api-user-find';
import { UserProvider } from '../core/users/user-provider';
import { NotificationCounter } from '../notifications/shared/notification-counter.service';
import { AppWindow } from '../platform/app-window';
import { injectLater } from '../platform/inject-later';
import { Subscriptions } from '../platform/listeners';
import { Network } from '../platform/network';
import { Contact } from '../profiles/shared/contact.service';
import { Toasts } from '../ui/toasts';
import { LONGEST_LIST, UserList } from './shared/user-list';
import { UsersListingService } from './shared/users-listing.service';

type ListType = 'standard' | 'favourite';

/** Who closes the app goes without a word: after this time nobody knows any more whether a card is right. */
const OLD_MS = 60_000;

/** The two lists of the start feed, for as long as it exists. */
@Injectable()
export class FeedLists {
  private readonly find = inject(ApiUserFind);
  private readonly cards = inject(UsersListingService);
  private readonly user = inject(UserProvider);
  private readonly firstLists = inject(FirstLists);
  private readonly contact = inject(Contact);
  private readonly toasts = inject(Toasts);
  private readonly counter = inject(NotificationCounter);
  private readonly bus = inject(EventBus);
  private readonly socket = inject(SocketChannel);
  private readonly database = injectLater(() => import('../core/database/app-database').then(m => m.AppDatabase));

  readonly standard = this.list('standard', LONGEST_LIST);
  readonly followed = this.list('favourite');
  private readonly lists = [this.standard, this.followed];
  /** Cards are shown, and fresh ones are on their way. */
  readonly reloading = computed(() => this.lists.some(list => list.loading() && list.users().length > 0));
  private readonly waits = new Waits();
  private readonly life = inject(DestroyRef);
  private renewedAt = Date.now();
  /** On the other side of a block. */
  private apart = new Set<number>();

  constructor() {
    const subscriptions = new Subscriptions();
    this.life.onDestroy(() => subscriptions.end());
    subscriptions.add(
      this.user.usersListing.subscribe(users => {
        if (!users.length) return;
        this.standard.show({ users, counter: this.user.usersListingCounter() });
        void this.remember(users);
        // They were asked for before anything could be heard.
        void this.socket.connected().then(() => this.renewAll());
        // Taken once: a feed that is made anew later starts with fresh cards.
        this.user.usersListing.set([]);
      }),
      this.bus.subscribe('user:followed', id => this.addFollowed(id)),
      this.bus.subscribe('user:unfollowed', id => this.followed.remove(id)),
      this.bus.subscribe('user:gone', id => this.leave(id)),
      this.user.blocked.subscribe(entries => this.part(new Set(entries.flatMap(({ user_id, blocked_id }) => [user_id, blocked_id])))),
      inject(Network).onConnect(() => void this.retry()),
      this.socket.onConnected(again => again && this.renewAll()),
      inject(AppWindow).onLeaveBackground(() => this.renewOld()),
      () => this.waits.stop(),
    );
    void this.begin();
  }

  private async begin(): Promise<void> {
    void this.start(this.followed, 'favourite');
    await this.firstLists.listing;
    if (this.standard.users().length) return;
    void this.refreshStories();
    await this.start(this.standard, 'standard');
  }

  /** Without the backend, the cards of the last time are better than none; whether somebody is there now, they can't tell. */
  private async start(list: UserList, type: ListType): Promise<void> {
    try {
      await list.restart();
    } catch {
      this.waits.later(() => void this.retry());
      const cached = await (await this.database()).users.getUsers(type);
      if (!cached.length || !list.failed()) return;
      const users = cached.map(({ user_id, content }) =>
        this.cards.findUserInListing(user_id) ?? { ...content, status_title: 'offline' as const, active_now: false });
      list.show({ users, counter: users.length });
      list.failed.set(true);
    }
  }

  /** What hasn't come yet is asked for again, ever more rarely. */
  private async retry(): Promise<void> {
    this.waits.stop();
    if (this.life.destroyed) return;
    const missing = this.lists.filter(list => list.failed());
    const answers = await Promise.allSettled(missing.map(list => list.restart()));
    if (answers.some(({ status }) => status === 'rejected')) this.waits.later(() => void this.retry());
    else this.waits.reset();
  }

  async more(list: UserList): Promise<void> {
    if ((await list.more()).length) this.counter.refresh();
  }

  /** What is shown stays when the backend doesn't answer, and a toast says so. */
  async refresh(list: UserList): Promise<void> {
    try {
      const users = await list.restart();
      void this.refreshStories();
      // Another device may have read some of them.
      this.counter.refresh();
      await (await this.database()).users.clearUsersList();
      await this.remember(users);
    } catch (error) {
      await this.toasts.failure(error);
    }
  }

  /** The cards are looked at again. */
  renewOld(): void {
    if (Date.now() - this.renewedAt > OLD_MS) this.renewAll();
  }

  /** Who came and went while nothing could be heard. */
  private renewAll(back?: ReadonlySet<number>): void {
    this.renewedAt = Date.now();
    for (const list of this.lists) this.renew(list, back).catch(() => undefined);
    void this.retry();
  }

  private async renew(list: UserList, back?: ReadonlySet<number>): Promise<void> {
    for (const id of await list.renew(back)) this.contact.refresh(id);
  }

  async reload(): Promise<void> {
    await Promise.allSettled([this.standard.restart(), this.followed.restart(), this.refreshStories()]);
    this.counter.refresh();
  }

  private async refreshStories(): Promise<void> {
    const groups = await this.find.findPromotionsListing().catch(() => []);
    if (!groups.length) return;
    this.user.promotionsListing.set(groups);
    for (const { user: { id } } of groups.filter(({ watched }) => !watched)) {
      this.cards.changeUser(id, card => ({ ...card, is_unwatched_promo_story: card.is_unwatched_promo_story || 1 }));
    }
  }

  /** Puts somebody on top of the recommended list, as they are now. */
  async feature(id: number): Promise<UserRecord> {
    const database = await this.database();
    await database.users.removeUser(id);
    const user = await database.users.loadUserById(id);
    this.cards.appendUserToListing(user);
    this.standard.remove(id);
    this.standard.add(id);
    return user;
  }

  private addFollowed(id: number): void {
    if (this.cards.findUserInListing(id) && !this.followed.failed()) this.followed.add(id);
    else this.followed.restart().catch(() => undefined);
  }

  /** One of each two has blocked the other, here or on another device. Whose block has ended comes back. */
  private part(apart: Set<number>): void {
    apart.forEach(id => this.leave(id));
    const back = new Set([...this.apart].filter(id => !apart.has(id)));
    if (this.user.currentUser().id && back.size) this.renewAll(back);
    this.apart = apart;
  }

  private leave(id: number): void {
    this.standard.remove(id);
    this.followed.remove(id);
  }

  private list(type: ListType, longest?: number): UserList {
    return new UserList(this.cards, async restart => {
      const { users, counter } = await this.find.findUsersListing({ type }, restart && type === 'favourite', restart);
      void this.remember(users);
      return { users, counter };
    }, longest);
  }

  private async remember(users: UserRecord[]): Promise<void> {
    const database = await this.database();
    await Promise.all(users.map(user => database.users.saveUserProfile(user)));
  }
}
