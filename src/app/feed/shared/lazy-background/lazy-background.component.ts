import { afterRenderEffect, Component, type ElementRef, input, viewChild } from '@angular/core';

/** A picture that fills its place: fetched when it comes near, faded in once it is there, left out when it can't be loaded. */
@Component({
  selector: 'lazy-background',
  template: `
    @if (lazySrc(); as address) {
      <img #picture [src]="address" alt="" loading="lazy" decoding="async" />
    }
  `,
  styles: `
    :host {
      display: block;
      overflow: hidden;
    }
    img {
      display: block;
      width: 100%;
      height: 100%;
      object-fit: cover;
      opacity: 0;
      transition: opacity 250ms;
    }
    img.shown {
      opacity: 1;
    }
  `,
})
export class LazyBackgroundComponent {
  readonly lazySrc = input<string | null>();
  private readonly picture = viewChild<ElementRef<HTMLImageElement>>('picture');

  constructor() {
    afterRenderEffect(() => {
      const picture = this.picture()?.nativeElement;
      if (!picture) return;
      const show = () => picture.classList.add('shown');
      if (picture.complete && picture.naturalWidth) show();
      // Beside the template, where each of a hundred pictures would make the page check itself.
      else picture.addEventListener('load', show, { once: true });
    });
  }
}
