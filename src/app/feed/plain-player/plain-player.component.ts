/*
 * Shows one clip at a time from a list, as a picture or a video, and closes its panel after the
 * last. The position picks the clip, and media events drive two flags: one for the spinner, one
 * that puts the failure panel in place of the media. Retrying clears the failure flag, which
 * creates the media element anew and so loads it again. A picture moves on only by a tap, a video
 * also when it ends.
 */
import { Component, inject, input, linkedSignal, signal } from '@angular/core';
import { IonIcon, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';
import { Panel } from '../../core/panels/panel';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';

/** A picture, or a video in the formats in which it exists. */
export interface Clip {
  photo?: string;
  sources?: string[];
  poster?: string | null;
}

/** Plays promo videos and stories over the whole screen, one after another. */
@Component({
  selector: 'plain-player',
  imports: [FailurePanelComponent, IonIcon, IonSpinner, TranslatePipe],
  template: `
    @let clip = clips()[position()]!;
    @if (failed()) {
      <app-failure-panel (retry)="failed.set(false)" />
    } @else if (clip.photo) {
      <img [src]="clip.photo" alt="" (load)="waiting.set(false)" (error)="failed.set(true)" (click)="next()" />
    } @else {
      @for (shown of [clip]; track shown) {
        <video autoplay playsinline [poster]="shown.poster ?? ''" [loop]="clips().length === 1" (playing)="waiting.set(false)"
          (waiting)="waiting.set(true)" (ended)="next()" (click)="clips().length > 1 ? next() : toggle($event)">
          @for (source of shown.sources; track source; let last = $last) {
            <source [src]="source" (error)="last && failed.set(true)" />
          }
        </video>
      }
    }
    @if (waiting() && !failed()) {
      <ion-spinner name="crescent" [attr.aria-label]="'trwaLadowanie' | translate" />
    }
    <button type="button" class="media-disc" [attr.aria-label]="'zamknij' | translate" (click)="panel.close()"><ion-icon [icon]="closeIcon" aria-hidden="true" /></button>
  `,
  styles: `
    :host {
      position: absolute;
      inset: 0;
      display: grid;
      place-items: center;
      background: var(--drovo-media);
      color: var(--drovo-on-media);
      animation: appear 200ms;
    }
    :host > * {
      grid-area: 1 / 1;
    }
    video,
    img {
      width: 100%;
      height: 100%;
      object-fit: contain;
    }
    video,
    img,
    :host {
      min-height: 0;
    }
    button {
      place-self: start end;
      margin: calc(8px + env(safe-area-inset-top)) 8px;
    }
  `,
})
export class PlainPlayerComponent {
  readonly clips = input.required<Clip[]>();
  protected readonly panel = inject(Panel);
  /**
   * Reads clips only to depend on it: a new list starts again at 0, while next() can still write
   * the position in between.
   */
  protected readonly position = linkedSignal(() => (this.clips(), 0));
  protected readonly waiting = signal(true);
  /**
   * For a video it is set by the error of the last source alone, since the browser tries the
   * sources in order and an earlier failure just leads to the next one.
   */
  protected readonly failed = signal(false);
  protected readonly closeIcon = closeOutline;

  /**
   * With three clips the position goes 0, 1, 2, and the next call closes the panel, as 2 + 1 is
   * not below 3. A single video loops, so it never ends and never gets here by itself.
   */
  protected next(): void {
    if (this.position() + 1 < this.clips().length) this.position.update(position => position + 1);
    else this.panel.close();
  }

  /**
   * Reached by a tap only when there is a single clip; among several, a tap moves on instead.
   */
  protected toggle({ target }: Event): void {
    const video = target as HTMLVideoElement;
    if (video.paused) void video.play();
    else video.pause();
  }
}
