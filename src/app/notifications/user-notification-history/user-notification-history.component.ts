import { Component, computed, DestroyRef, effect, inject, signal, viewChild } from '@angular/core';
import { IonButton, IonIcon, IonProgressBar } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { callOutline, chevronForward, handLeftOutline, notificationsOutline } from 'ionicons/icons';
import type { NotificationRecord } from '@contract/records';
import type { ConnectionEntry } from '../../core/database/connection-history';
import { EventBus } from '../../core/events/event-bus';
import { SocketChannel } from '../../core/events/socket-channel';
import { Pages } from '../../core/pages/pages';
import { inSight } from '../../core/panels/in-sight';
import { Layers } from '../../core/panels/layers';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { UserProvider } from '../../core/users/user-provider';
import { AppWindow } from '../../platform/app-window';
import { Subscriptions } from '../../platform/listeners';
import { NativeBridge } from '../../platform/native-bridge';
import { ProfileCard } from '../../profiles/shared/profile-card.service';
import { ApiPromoStories } from '../../promo/shared/api-promo-stories';
import { PromoStories } from '../../promo/shared/promo-stories.service';
import { SettingsPanels } from '../../settings/shared/settings-panels.service';
import { AppShortcutsComponent } from '../../shell/shared/app-shortcuts/app-shortcuts.component';
import { AvatarComponent } from '../../ui/avatar/avatar.component';
import type { PagedRows } from '../../ui/paged-rows';
import { RowsEndComponent } from '../../ui/rows-end/rows-end.component';
import { SlidesDirective } from '../../ui/slides.directive';
import { MoneyPanels } from '../../wallet/shared/money-panels.service';
import { ConnectionRowComponent } from '../connection-row/connection-row.component';
import { NotificationLists } from '../notification-lists';
import { NotificationRowComponent } from '../notification-row/notification-row.component';
import { NotificationCentre } from '../shared/notification-centre.service';
import { NotificationCounter } from '../shared/notification-counter.service';

const RECALL = 'recall-sheet';
/** What lay before somebody's eyes for so long has been seen. */
const [CONNECTIONS_SEEN_MS, NOTIFICATIONS_SEEN_MS] = [3_000, 2_000];
const MINUTE_MS = 60_000;

/** Past connections and what others did, side by side. */
@Component({
  selector: 'user-notification-history',
  imports: [
    AppShortcutsComponent, AvatarComponent, ConnectionRowComponent, IonButton, IonIcon, IonProgressBar, NotificationRowComponent,
    RowsEndComponent, SlidesDirective, TranslatePipe,
  ],
  providers: [NotificationLists],
  templateUrl: './user-notification-history.component.html',
  styleUrl: './user-notification-history.component.css',
})
export class UserNotificationHistoryComponent {
  protected readonly lists = inject(NotificationLists);
  private readonly user = inject(UserProvider);
  private readonly api = inject(ApiPromoStories);
  private readonly storage = inject(KeyValueStore);
  private readonly window = inject(AppWindow);
  private readonly native = inject(NativeBridge);
  private readonly layers = inject(Layers);
  private readonly card = inject(ProfileCard);
  private readonly stories = inject(PromoStories);
  private readonly money = inject(MoneyPanels);
  protected readonly settings = inject(SettingsPanels);
  private readonly counter = inject(NotificationCounter);
  private readonly socket = inject(SocketChannel);
  private readonly bus = inject(EventBus);
  private readonly pages = inject(Pages);
  private readonly whileShown = new Subscriptions();

  private readonly slides = viewChild(SlidesDirective);
  /** 0 connections, 1 notifications. */
  protected readonly tab = computed(() => this.slides()?.shown() ?? 0);
  private isOpen = false;
  /** The tab that somebody came for has been chosen. */
  private readonly isReady = signal(false);
  private readonly inSight = inSight();
  private readonly isInSight = computed(() => this.isReady() && this.inSight());
  protected readonly votes = computed(() => {
    const votes = this.user.votedPromoStoryNotification();
    return votes.visible && votes.story ? votes : null;
  });
  protected readonly icons = { callOutline, chevronForward, handLeftOutline, notificationsOutline };

  constructor() {
    const asked = inject(NotificationCentre).asked$.subscribe(tab => this.selectTab(tab));
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.bus.subscribe('connections:deleted', () => this.begin(this.lists.connections)),
      this.bus.subscribe('notifications:deleted', () => this.begin(this.lists.notifications)),
      this.bus.subscribe('user:loaded', user => this.lists.changeUser(user)),
      () => asked.unsubscribe(),
      () => this.whileShown.end(),
    );
    inject(DestroyRef).onDestroy(() => subscriptions.end());

    effect(() => {
      if (!this.isInSight() || this.tab() !== 0) return;
      // Whatever comes to the list is no missed connection any more.
      this.lists.connections.rows();
      this.bus.publish('calls:seen');
      this.native.clearNotice('connection_messages');
    });
    effect(onCleanup => {
      const seen = this.isInSight() && this.tab() === 0 ? this.lists.newConnections() : [];
      if (!seen.length) return;
      const timer = setTimeout(() => void this.lists.seeConnections(seen), CONNECTIONS_SEEN_MS);
      onCleanup(() => clearTimeout(timer));
    });
    effect(onCleanup => {
      const seen = this.isInSight() && this.tab() === 1 ? this.lists.newNotifications() : [];
      if (!seen.length) return;
      // What fails here is new at the next look, too.
      const timer = setTimeout(() => this.lists.seeNotifications(seen).catch(() => undefined), NOTIFICATIONS_SEEN_MS);
      onCleanup(() => clearTimeout(timer));
    });
  }

  private begin(list: Pick<PagedRows<unknown>, 'clear' | 'restart'>): void {
    list.clear();
    void list.restart();
  }

  async enter(): Promise<void> {
    this.isOpen = true;
    const timer = setInterval(() => this.lists.growOlder(), MINUTE_MS);
    this.whileShown.add(
      () => clearInterval(timer),
      this.bus.subscribe('connections:changed', () => void this.lists.reload()),
      this.socket.on('new_notification', () => void this.lists.reload()),
      this.window.onLeaveBackground(() => void this.lists.reload()),
    );
    this.user.saveActivity({ action: 'enter_all_notifications' }).catch(() => undefined);
    this.counter.refresh();
    void this.lists.reload();
    void this.readVotes();
    const tab = await this.storage.get('notification_active_page') ?? 0;
    void this.storage.remove('notification_active_page');
    this.slides()?.show(tab, 'instant');
    this.isReady.set(this.isOpen);
  }

  leave(): void {
    this.isOpen = false;
    this.isReady.set(false);
    this.whileShown.end();
    this.layers.close(RECALL);
    // A notice that came while the page was open.
    void this.storage.remove('notification_active_page');
  }

  protected selectTab(tab: number): void {
    this.slides()?.show(tab);
  }

  private async readVotes(): Promise<void> {
    const reply = await this.api.checkVotedPromoStoryNotification().catch(() => null);
    if (!reply) return;
    const { last_vote_date: lastDate, story } = reply;
    const [counter, counter_new] = [Number(reply.counter), Number(reply.counter_new)];
    this.user.votedPromoStoryNotification.set({ counter, counter_new, lastDate, story, visible: counter > 0 });
  }

  /** 1000 as it is, then "1.0k". */
  protected counted(votes: number): string {
    return votes > 1000 ? `${(votes / 1000).toFixed(1)}k` : `${votes}`;
  }

  protected async openVotes(): Promise<void> {
    this.user.votedPromoStoryNotification.set({ ...this.user.votedPromoStoryNotification(), counter_new: 0 });
    await this.stories.openReactions();
    await this.readVotes();
  }

  protected otherOf({ sender, user }: NotificationRecord): number {
    return sender.id === this.user.currentUser().id ? user.id : sender.id;
  }

  protected openProfile(id: number): void {
    void this.card.open(id);
  }

  /** What can be done about a past connection. */
  protected async showBottomContent(entry: ConnectionEntry): Promise<void> {
    await this.layers.open(RECALL, () => import('../recall-sheet/recall-sheet.component').then(m => m.RecallSheetComponent),
      { host: 'tabs', inputs: { entry } });
  }

  protected openStart(): void {
    void this.pages.openTab();
  }

  protected openWallet(): void {
    void this.money.openWallet();
  }
}
