import { afterRenderEffect, Component, computed, type ElementRef, input, linkedSignal, model, output, signal, viewChild } from '@angular/core';
import { IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { expandOutline, play, volumeHighOutline, volumeMuteOutline } from 'ionicons/icons';

/**
 * The video behind a profile: a moving cover that grows to the whole screen. There it has sound, a bar to scrub and
 * whatever its host lays over it.
 */
@Component({
  selector: 'cover-video',
  imports: [IonIcon, IonSpinner, TranslatePipe],
  templateUrl: './cover-video.component.html',
  styleUrl: './cover-video.component.css',
  host: { '[class.full-page]': 'fullPage()', '[class.fitted]': 'fitted()', '[class.turned]': 'turned()' },
})
export class CoverVideoComponent {
  readonly src = input.required<string>();
  readonly loop = input(true);
  readonly fullPage = input(false);
  /** Shown whole; otherwise it fills its place. */
  readonly fitted = input(false);
  /** Filmed with the phone on its side. */
  readonly turned = input(false);
  /** What is wanted, and what happens: a browser may refuse to play. */
  readonly playing = model(false);
  readonly muted = model(true);
  readonly grow = output();
  /** There is a picture to show. */
  readonly started = output();

  private readonly video = viewChild.required<ElementRef<HTMLVideoElement>>('video');
  protected readonly icons = { expandOutline, play, volumeHighOutline, volumeMuteOutline };
  protected readonly waiting = linkedSignal(() => !!this.src());
  protected readonly failed = linkedSignal(() => !this.src());
  protected readonly seconds = signal(0);
  protected readonly duration = signal(0);
  private readonly buffered = signal(0);
  protected readonly loadedPart = computed(() => `${this.duration() ? this.buffered() / this.duration() * 100 : 0}%`);

  constructor() {
    afterRenderEffect(() => {
      this.src();
      const video = this.video().nativeElement;
      if (!this.playing()) return video.pause();
      if (video.paused) video.play().catch(error => {
        // Another video or a pause in between is no refusal.
        if (error.name !== 'AbortError') this.playing.set(false);
      });
    });
  }

  protected followTime(): void {
    if (!this.fullPage()) return;
    const { currentTime, duration, buffered } = this.video().nativeElement;
    this.seconds.set(currentTime);
    this.duration.set(duration || 0);
    this.buffered.set(buffered.length ? buffered.end(buffered.length - 1) : 0);
  }

  protected moveTo(seconds: string): void {
    this.video().nativeElement.currentTime = Number(seconds);
  }
}
