import { Component, computed, DestroyRef, inject, type OnInit } from '@angular/core';
import { IonButton, IonContent, IonRefresher, IonRefresherContent, IonSkeletonText } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chatbubbleOutline } from 'ionicons/icons';
import type { ChatGroup, UserRecord } from '@contract/records';
import { AppDatabase } from '../../core/database/app-database';
import { Pages } from '../../core/pages/pages';
import { Panel } from '../../core/panels/panel';
import { UserProvider } from '../../core/users/user-provider';
import { ProfileCard } from '../../profiles/shared/profile-card.service';
import { AvatarComponent } from '../../ui/avatar/avatar.component';
import { PageHeaderComponent } from '../../ui/page-header/page-header.component';
import { RowsEndComponent } from '../../ui/rows-end/rows-end.component';
import { ChatList } from '../shared/chat-list.service';
import { Conversations } from '../shared/conversations.service';
import { TimeAndDate } from '../shared/time-and-date';

/** What the row says when the last message is no text. */
const KINDS: Partial<Record<ChatGroup['type'], string>> = {
  'connection-accept': 'RozmowaZakonczona',
  'connection-cancel': 'RozmowaOdrzucona',
  'chat-file': 'zdjecie',
  'send-cash': 'przelewSrodkow',
};
const OFFERS: ChatGroup['type'][] = ['make-deal', 'make-deal-cancel', 'make-deal-accept'];

/** The user's conversations, the latest first. */
@Component({
  selector: 'messenger-history',
  imports: [
    AvatarComponent, IonButton, IonContent, IonRefresher, IonRefresherContent, IonSkeletonText, PageHeaderComponent, RowsEndComponent,
    TranslatePipe,
  ],
  templateUrl: './messenger-history.component.html',
  styleUrl: './messenger-history.component.css',
})
export class MessengerHistoryComponent implements OnInit {
  protected readonly list = inject(ChatList);
  protected readonly panel = inject(Panel);
  private readonly card = inject(ProfileCard);
  private readonly conversations = inject(Conversations);
  private readonly pages = inject(Pages);
  private readonly database = inject(AppDatabase);
  private readonly userProvider = inject(UserProvider);
  private readonly clock = inject(TimeAndDate);
  protected readonly user = this.userProvider.currentUser;
  protected readonly icons = { empty: chatbubbleOutline };

  protected readonly rows = computed(() => this.list.chats().map(group => ({
    group,
    isUnread: this.list.isUnread(group),
    isOwn: Number(group.receiver) !== Number(this.user().id),
    text: group.type === 'chat-message' ? group.content : OFFERS.includes(group.type) ? 'MAKE A DEAL' : '',
    kind: KINDS[group.type],
    // Of today's messages the time says enough.
    date: group.date_long === this.clock.getLongCurrentDate() ? '' : group.date_long,
  })));

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.tellActivity();
      this.list.forgetOlder();
    });
  }

  ngOnInit(): void {
    this.tellActivity();
    void this.list.reload();
  }

  /** Of coming and of going. */
  private tellActivity(): void {
    this.userProvider.saveActivity({ action: 'enter_all_notifications' }).catch(() => undefined);
  }

  protected openChat({ user }: ChatGroup): void {
    void this.conversations.open(user as UserRecord);
  }

  protected openProfile({ user }: ChatGroup): void {
    void this.card.open(this.database.users.loadUserByIdWithCurrentProfileImage(Number(user.id)));
  }

  protected openStart(): void {
    void this.pages.openTab();
  }

  protected async doRefresh({ target }: Event): Promise<void> {
    await this.list.reload();
    await (target as HTMLIonRefresherElement).complete();
  }
}
