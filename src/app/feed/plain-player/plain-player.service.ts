/*
 * Turns stories into clips and opens the full-screen player on them, loading the player's code
 * only when it is first needed.
 */
import { inject, Service } from '@angular/core';
import { Layers } from '../../core/panels/layers';
import type { PlayableStory } from '../../core/users/user-provider';
import type { Clip } from './plain-player.component';

/** Plays what cards and story circles ask for, until stories have a player of their own. */
@Service()
export class PlainPlayer {
  private readonly layers = inject(Layers);

  playStories(stories: readonly PlayableStory[]): void {
    // A video at "a.mp4" is offered as "a.mp4", then "a.webm", with "a.jpg" as its poster unless
    // the story brings a cover of its own.
    this.play(stories.map(({ content_type, path, video_path_cover }) => content_type === 'photo'
      ? { photo: path }
      : { sources: [path, path.replace('.mp4', '.webm')], poster: video_path_cover ?? path.replace('.mp4', '.jpg') }));
  }

  private play(clips: Clip[]): void {
    // The player reads the clip at position 0 without a check, so it must not be opened on an
    // empty list.
    if (!clips.length) return;
    void this.layers.open('plain-player', () => import('./plain-player.component').then(m => m.PlainPlayerComponent), { inputs: { clips }, kind: 'page' });
  }
}
