import { Component, input } from '@angular/core';

/** The logo alone on the page's colour: hides the pages while something finishes. Without it, only keeps taps away. */
@Component({
  selector: 'app-logo-cover',
  template: `
    @if (logo()) {
      <img src="assets/logo.svg" alt="Drovo" />
    }
  `,
  host: { '[class.opaque]': 'logo()', '[class.fades]': 'fades()' },
  styles: `
    :host {
      position: absolute;
      inset: 0;
      display: grid;
      place-content: center;
    }
    :host(.opaque) {
      background: var(--drovo-page);
    }
    :host(.fades) {
      animation: fade-out 400ms ease 400ms forwards;
    }
    img {
      width: min(50vw, 220px);
    }
    @keyframes fade-out {
      to {
        opacity: 0;
      }
    }
  `,
})
export class LogoCoverComponent {
  readonly logo = input(true);
  readonly fades = input(false);
}
