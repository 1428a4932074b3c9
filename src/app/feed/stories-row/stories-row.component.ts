import { Component, computed, DestroyRef, effect, inject, output, signal, untracked } from '@angular/core';
import { IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { addOutline } from 'ionicons/icons';
import type { PromoStory, PromoStoryGroup } from '@contract/records';
import { EventBus } from '../../core/event-bus';
import { Subscriptions } from '../../core/listeners';
import { UserProvider } from '../../core/user-provider';
import { NativeBridge } from '../../platform/native-bridge';

/** Who has promo stories, led by the signed-in Drovante's own. */
@Component({
  selector: 'stories-row',
  imports: [IonIcon, IonSpinner, TranslatePipe],
  templateUrl: './stories-row.component.html',
  styleUrl: './stories-row.component.css',
})
export class StoriesRowComponent {
  readonly play = output<PromoStory[]>();

  private readonly provider = inject(UserProvider);
  private readonly native = inject(NativeBridge);
  private readonly bus = inject(EventBus);

  protected readonly user = this.provider.currentUser;
  private readonly watched = signal<ReadonlySet<number>>(new Set());
  protected readonly groups = computed(() => this.provider.promotionsListing().filter(({ stories }) => stories.length)
    .map(group => ({ ...group, picture: cover(group.stories.at(-1)!), watched: group.watched || this.watched().has(group.user.id) })));

  protected readonly own = signal<PromoStory[]>([]);
  protected readonly uploading = signal(false);
  protected readonly ownPicture = computed(() => this.own().length ? cover(this.own().at(-1)!) : null);
  protected readonly addIcon = addOutline;

  constructor() {
    const subscriptions = new Subscriptions();
    inject(DestroyRef).onDestroy(() => subscriptions.end());
    subscriptions.add(
      this.bus.subscribe('my-promo-stories:reload', () => {
        this.uploading.set(false);
        void this.loadOwn();
      }),
      this.bus.subscribe('app:show_loader_promo_stories', () => this.uploading.set(true)),
      this.bus.subscribe('app:hide_loader_promo_stories', () => void this.loadOwn()),
      this.bus.subscribe('user-promo-stories:watched', id => this.watched.update(ids => new Set(ids).add(id))),
    );
    const isDrovante = computed(() => this.user().is_drovante);
    effect(() => {
      if (isDrovante()) untracked(() => void this.loadOwn());
    });
  }

  private async loadOwn(): Promise<void> {
    try {
      const { stories } = await this.provider.getMyPromoStories();
      this.own.set(stories);
      this.uploading.set(stories.some(story => story.is_processing));
    } catch {
      // The circle shows what it showed; the next upload or start asks again.
    }
  }

  protected openPromoEditor(): void {
    if (this.own().length) this.play.emit(this.own());
    else this.native.send('open_video_promo_stories_recorder');
  }

  protected openTopVideoPromo(group: PromoStoryGroup): void {
    this.play.emit(group.stories);
  }
}

/** A video's cover lies beside it. */
const cover = ({ content_type, path, path_thumb }: PromoStory): string =>
  content_type === 'photo' ? path_thumb : path.replace('.mp4', '.jpg');
