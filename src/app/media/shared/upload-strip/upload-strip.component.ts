import { Component, computed, inject } from '@angular/core';
import { Downloads } from '../../../platform/downloads';
import { PhotoUploads } from '../photo-uploads.service';

/** How far the own photos are on their way to the server, or a file on its way here: a thin bar on the upper edge of whatever holds it. */
@Component({
  selector: 'upload-strip',
  template: `
    @if (progress() !== null) {
      <div animate.leave="gone" [style.inline-size.%]="progress()! * 100"></div>
    }
  `,
  styles: `
    div {
      position: absolute;
      inset-block-start: 0;
      inset-inline-start: 0;
      /* Somebody who has just begun sees that it has. */
      min-inline-size: 10%;
      height: 4px;
      background: var(--drovo-blue);
      transition: inline-size 300ms ease-in-out, opacity 200ms 300ms;
    }
    .gone {
      opacity: 0;
    }
    @starting-style {
      div {
        inline-size: 0 !important;
      }
    }
  `,
})
export class UploadStripComponent {
  private readonly photos = inject(PhotoUploads);
  private readonly downloads = inject(Downloads);
  protected readonly progress = computed(() => this.photos.progress() ?? this.downloads.progress());
}
