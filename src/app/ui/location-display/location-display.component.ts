import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** A popover's content: a location in full, or the own one with what its validity means. */
@Component({
  selector: 'location-display',
  imports: [TranslatePipe],
  template: `
    @if (locationName(); as name) {
      <p>{{ name }}</p>
    }
    @if (myLocation1(); as key) {
      <p>{{ key | translate }}</p>
    }
    @if (myLocation(); as name) {
      <p><strong>{{ name }}</strong></p>
    }
    @if (myLocation2(); as key) {
      <p>{{ key | translate }}</p>
    }
  `,
  styles: `
    :host {
      display: block;
      padding: 14px 16px;
      line-height: 1.45;
    }
    p {
      margin: 0;
    }
    p + p {
      margin-top: 8px;
    }
  `,
})
export class LocationDisplayComponent {
  readonly locationName = input<string | null>();
  /** Keys of the dictionary, before and after the location. */
  readonly myLocation1 = input<string | null>();
  readonly myLocation2 = input<string | null>();
  readonly myLocation = input<string | null>();
}
