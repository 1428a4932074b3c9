import { Component, computed, inject, input, linkedSignal, model, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { play } from 'ionicons/icons';
import type { CoverVideoEntry, UserRecord } from '@contract/records';
import { VideoAddress } from '../../../media/shared/video-address';
import { CoverVideoComponent } from '../../shared/user-profile/cover-video/cover-video.component';

/**
 * The moving cover of a profile: its promo video, or the picture. What stands inside lies over a video that fills the
 * screen, and `[over]` over the cover.
 */
@Component({
  selector: 'profile-cover',
  imports: [CoverVideoComponent, IonIcon, TranslatePipe],
  templateUrl: './profile-cover.component.html',
  styleUrl: './profile-cover.component.css',
  host: { '[class.fitted]': 'isFitted()', '[class.turned]': 'isTurned()' },
})
export class ProfileCoverComponent {
  private readonly addresses = inject(VideoAddress);
  readonly user = input.required<Partial<UserRecord>>();
  /** A cover video in place of the promo video. */
  readonly video = input<CoverVideoEntry['video'] | null>(null);
  /** Until then the picture stands alone. */
  readonly mayPlay = input(true);
  readonly fullPage = input(false);
  readonly playing = model(false);
  readonly muted = model(true);
  /** It plays, and was tapped. */
  readonly grow = output();

  protected readonly poster = computed(() => {
    const { path_promo, path_promo_video, path } = this.user();
    return (path_promo_video && path_promo) || path;
  });
  protected readonly source = computed(() => {
    const { path_promo_video, path_promo_video_webm } = this.user();
    const chosen = this.video();
    if (chosen) return this.addresses.of(chosen.path, chosen.path_webm);
    return this.mayPlay() ? this.addresses.of(path_promo_video, path_promo_video_webm) : null;
  });
  protected readonly showPromoCover = linkedSignal({ source: this.source, computation: () => true });
  protected readonly isTurned = computed(() => !this.video() && (this.user().user_promo_rotate ?? 0) > 0);
  protected readonly isFitted = computed(() => {
    const { user_promo_video_width = 0, user_promo_video_height = 0 } = this.user();
    const { width, height } = this.video() ?? { width: user_promo_video_width, height: user_promo_video_height };
    return width > height && !this.isTurned();
  });
  protected readonly icon = play;

  protected tap(): void {
    if (this.playing()) this.grow.emit();
    else this.playing.set(true);
  }
}
