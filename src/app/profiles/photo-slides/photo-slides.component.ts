import { afterRenderEffect, Component, type ElementRef, input, model, untracked, viewChild, ViewEncapsulation } from '@angular/core';
import Swiper from 'swiper';
import { Pagination, Zoom } from 'swiper/modules';
import type { PhotoEntry } from '@contract/records';

const GAP_PX = 12;

/** Photos side by side, one at a time: to swipe, to pinch and to tap twice. */
@Component({
  selector: 'photo-slides',
  template: `
    <div #slides class="swiper">
      <div class="swiper-wrapper">
        @for (photo of photos(); track photo.id) {
          <div class="swiper-slide">
            <img class="behind" [src]="photo.path_thumbnail" alt="" />
            <div class="swiper-zoom-container">
              <img #image [src]="photo.path" alt="" [loading]="$index === index() ? 'eager' : 'lazy'" (load)="image.classList.add('loaded')" />
            </div>
          </div>
        }
      </div>
      <div class="swiper-pagination"></div>
    </div>
  `,
  styleUrl: './photo-slides.component.css',
  // The slides' own parts are made outside the template.
  encapsulation: ViewEncapsulation.None,
})
export class PhotoSlidesComponent {
  readonly photos = input.required<readonly PhotoEntry[]>();
  /** The position shown, from 0. */
  readonly index = model(0);
  private readonly slides = viewChild.required<ElementRef<HTMLElement>>('slides');

  constructor() {
    afterRenderEffect(onCleanup => {
      if (!this.photos().length) return;
      const swiper = new Swiper(this.slides().nativeElement, {
        modules: [Pagination, Zoom],
        // A swipe sets it: the slides would be made anew under the finger.
        initialSlide: untracked(this.index),
        spaceBetween: GAP_PX,
        zoom: true,
        pagination: { el: '.swiper-pagination', dynamicBullets: true },
        on: { slideChange: ({ activeIndex }) => this.index.set(activeIndex) },
      });
      onCleanup(() => swiper.destroy());
    });
  }
}
