import { Component, inject } from '@angular/core';
import { PhotoUploads } from '../photo-uploads.service';

/** How far the own photos are on their way to the server: a thin bar on the upper edge of whatever holds it. */
@Component({
  selector: 'upload-strip',
  template: `
    @if (progress(); as share) {
      <div animate.leave="gone" [style.inline-size.%]="share * 100"></div>
    }
  `,
  styles: `
    div {
      position: absolute;
      inset-block-start: 0;
      inset-inline-start: 0;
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
  protected readonly progress = inject(PhotoUploads).progress;
}
