import { Component, input } from '@angular/core';

/** Over the cover of a profile a pair of white buttons, further down a bar with a `.title`. */
@Component({
  selector: 'cover-header',
  template: '<ng-content />',
  host: { 'role': 'banner', '[class.over-cover]': 'overCover()' },
  styles: `
    :host {
      position: absolute;
      z-index: 2;
      inset: 0 0 auto;
      display: flex;
      align-items: center;
      height: calc(56px + var(--ion-safe-area-top));
      padding: var(--ion-safe-area-top) 6px 0;
      background: var(--drovo-surface);
      box-shadow: var(--drovo-shadow);
      transition: background-color 200ms, color 200ms;
    }
    :host(.over-cover) {
      background: none;
      box-shadow: none;
      color: var(--drovo-on-media);
    }
    :host(.over-cover) ::ng-deep .title {
      visibility: hidden;
    }
    :host(.over-cover) ::ng-deep .icon-button {
      background: var(--drovo-media-disc);
      color: inherit;
    }
  `,
})
export class CoverHeaderComponent {
  readonly overCover = input.required<boolean>();
}
