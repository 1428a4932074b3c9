import { Component, inject } from '@angular/core';
import { IonContent, IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { arrowUndo, chatbubbleOutline, ellipsisVertical, handLeft, handLeftOutline, sendOutline } from 'ionicons/icons';
import type { PromoStoryReaction } from '@contract/replies';
import { Conversations } from '../../chat/shared/conversations.service';
import { FastReplies } from '../../chat/shared/fast-replies.service';
import { Panel } from '../../core/panels/panel';
import { NotificationCounter } from '../../notifications/shared/notification-counter.service';
import { ProfileCard } from '../../profiles/shared/profile-card.service';
import { AvatarComponent } from '../../ui/avatar/avatar.component';
import { PageHeaderComponent } from '../../ui/page-header/page-header.component';
import { PagedRows } from '../../ui/paged-rows';
import { RowsEndComponent } from '../../ui/rows-end/rows-end.component';
import { ApiPromoStories } from '../shared/api-promo-stories';

/** The backend's. */
const PAGE_SIZE = 20;

/** Who gave a high five to the own stories, each to be answered with a ready-made reply. */
@Component({
  selector: 'promo-stories-stats',
  imports: [AvatarComponent, IonContent, IonIcon, IonSpinner, PageHeaderComponent, RowsEndComponent, TranslatePipe],
  templateUrl: './promo-stories-stats.page.html',
  styleUrl: './promo-stories-stats.page.css',
})
export class PromoStoriesStatsPage {
  protected readonly panel = inject(Panel);
  private readonly api = inject(ApiPromoStories);
  private readonly card = inject(ProfileCard);
  private readonly conversations = inject(Conversations);
  private readonly counter = inject(NotificationCounter);
  protected readonly replies = inject(FastReplies);
  protected readonly icons = { arrowUndo, chatbubbleOutline, ellipsisVertical, handLeft, handLeftOutline, sendOutline };

  /** The backend counts from 0, and its first page has no number. */
  protected readonly reactions = new PagedRows<PromoStoryReaction>(
    page => page === 1 ? this.api.getPromoStoriesReactions() : this.api.getPromoStoriesReactionsPaginated(page - 1),
    ({ user }) => user.id, PAGE_SIZE);

  constructor() {
    // Those that are new count as unread until they are here.
    void this.reactions.restart().then(() => this.counter.refresh());
    this.replies.texts.reload();
  }

  protected openProfile({ user }: PromoStoryReaction): void {
    void this.card.open(user);
  }

  protected openPopoverSettings(event: Event): void {
    void this.replies.openSettings(event);
  }

  protected async clickedFastReply(event: Event, { user, can_reply }: PromoStoryReaction): Promise<void> {
    if (!can_reply) return this.conversations.open(user);
    const text = await this.replies.choose(event);
    if (!text) return;
    await this.replies.send(user.id, text);
    this.reactions.change(user.id, row => ({ ...row, is_new: false, can_reply: false, answer_counter: row.answer_counter + 1 }));
  }
}
