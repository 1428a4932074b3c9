import { afterNextRender, Component, computed, DestroyRef, type ElementRef, inject, input, viewChild } from '@angular/core';
import { Panel } from '../../core/panels/panel';
import { localFile } from '../../platform/local-file';
import { MediaChoiceComponent } from '../media-choice/media-choice.component';

/** A picked video that plays over and over, to be taken or not. */
@Component({
  selector: 'page-video-preview',
  imports: [MediaChoiceComponent],
  template: `
    <media-choice yes="Wybierz" (answered)="panel.close($event)">
      <video
        #video
        [src]="videoUrl()"
        [class.upright]="height() > width()"
        controls
        controlsList="nodownload nofullscreen noremoteplayback"
        disablePictureInPicture
        autoplay
        loop
        playsinline
      ></video>
    </media-choice>
  `,
  styles: `
    video {
      width: 100%;
      height: 100%;
      object-fit: contain;
    }
    .upright {
      object-fit: cover;
    }
  `,
})
export class VideoPreviewPage {
  readonly url = input.required<string>();
  readonly width = input(0);
  readonly height = input(0);
  private readonly video = viewChild.required<ElementRef<HTMLVideoElement>>('video');
  protected readonly videoUrl = computed(() => localFile(this.url()));
  protected readonly panel = inject(Panel<boolean>);

  constructor() {
    const destroyed = inject(DestroyRef);
    afterNextRender(() => {
      const video = this.video().nativeElement;
      // Phones have few decoders, and a video that nobody sees keeps its own until it is collected.
      destroyed.onDestroy(() => {
        video.removeAttribute('src');
        video.load();
      });
    });
  }
}
