import { Component, computed, DestroyRef, inject, output, signal } from '@angular/core';
import { IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { addOutline } from 'ionicons/icons';
import type { PromoStory, PromoStoryGroup } from '@contract/records';
import { EventBus } from '../../core/events/event-bus';
import { type PlayableStory, UserProvider } from '../../core/users/user-provider';
import { Subscriptions } from '../../platform/listeners';
import { NativeBridge } from '../../platform/native-bridge';
import { OwnStories } from './own-stories';

/** Who has promo stories, led by the signed-in Drovante's own. */
@Component({
  selector: 'stories-row',
  imports: [IonIcon, IonSpinner, TranslatePipe],
  providers: [OwnStories],
  templateUrl: './stories-row.component.html',
  styleUrl: './stories-row.component.css',
})
export class StoriesRowComponent {
  readonly play = output<readonly PromoStory[]>();

  private readonly provider = inject(UserProvider);
  private readonly native = inject(NativeBridge);
  private readonly bus = inject(EventBus);

  protected readonly user = this.provider.currentUser;
  private readonly watched = signal<ReadonlySet<number>>(new Set());
  protected readonly groups = computed(() => this.provider.promotionsListing()
    .filter(({ stories, user }) => stories.length && !this.provider.isBlocked(user.id))
    .map(group => ({ ...group, picture: cover(group.stories.at(-1)!), watched: group.watched || this.watched().has(group.user.id) })));

  protected readonly own = inject(OwnStories);
  protected readonly ownPicture = computed(() => this.own.stories().length ? cover(this.own.stories().at(-1)!) : null);
  protected readonly addIcon = addOutline;

  constructor() {
    const subscriptions = new Subscriptions();
    inject(DestroyRef).onDestroy(() => subscriptions.end());
    subscriptions.add(
      this.native.on('new_promo_stories', ({ files }) => {
        if (this.own.add(files)) this.openPromoEditor();
      }),
      this.bus.subscribe('user-promo-stories:watched', id => this.watched.update(ids => new Set(ids).add(id))),
    );
  }

  protected openPromoEditor(): void {
    if (this.own.stories().length) this.play.emit(this.own.stories());
    else this.native.send('open_video_promo_stories_recorder');
  }

  protected openTopVideoPromo(group: PromoStoryGroup): void {
    this.play.emit(group.stories);
  }
}

/** A video's cover lies beside it. */
const cover = ({ content_type, path, path_thumb, video_path_cover }: PlayableStory): string =>
  content_type === 'photo' ? path_thumb : video_path_cover ?? path.replace('.mp4', '.jpg');
