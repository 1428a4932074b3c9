import { inject, Service } from '@angular/core';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { Layers } from '../../core/panels/layers';
import type { PlayableStory } from '../../core/users/user-provider';
import { type End, Subscriptions } from '../../platform/listeners';
import type { Clip } from './plain-player.component';

/** Plays what cards and story circles ask for, until promo videos and stories have players of their own. */
@Service()
export class PlainPlayer implements RoomHandlers {
  private readonly layers = inject(Layers);
  private readonly bus = inject(EventBus);

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.bus.subscribe('play-video', ({ fullUser: { path_promo, path_promo_video, path_promo_video_webm } }) => this.play([{
        sources: [path_promo_video, path_promo_video_webm].filter(source => source !== null), poster: path_promo,
      }])),
      this.bus.subscribe('promo-stories:play-user', groups => this.playStories(groups.flatMap(({ stories }) => stories))),
    );
    return () => subscriptions.end();
  }

  playStories(stories: readonly PlayableStory[]): void {
    this.play(stories.map(({ content_type, path, video_path_cover }) => content_type === 'photo'
      ? { photo: path }
      : { sources: [path, path.replace('.mp4', '.webm')], poster: video_path_cover ?? path.replace('.mp4', '.jpg') }));
  }

  private play(clips: Clip[]): void {
    if (!clips.length) return;
    void this.layers.open('plain-player', () => import('./plain-player.component').then(m => m.PlainPlayerComponent), { inputs: { clips }, kind: 'page' });
  }
}
