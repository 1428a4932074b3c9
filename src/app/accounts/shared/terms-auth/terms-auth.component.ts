import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { InformationPages } from '../../../help/shared/information-pages.service';

/** What somebody agrees to who signs up. */
@Component({
  selector: 'terms-auth',
  imports: [TranslatePipe],
  template: `
    {{ 'registerTerms1' | translate }}
    <button type="button" (click)="pages.open('terms')">{{ 'register2' | translate }}</button>
    {{ 'registerTerms3' | translate }}
    <button type="button" (click)="pages.open('privacy')">{{ 'register4' | translate }}</button>{{ 'registerTerms5' | translate }}
  `,
  styles: `
    :host {
      display: block;
      color: var(--drovo-text-soft);
      font-size: 12px;
      line-height: 1.5;
      text-align: center;
      text-wrap: pretty;
    }
    button {
      position: relative;
      color: var(--drovo-link);
    }
    /* A line of text is lower than a finger; the two links may stand right under each other. */
    button::after {
      content: '';
      position: absolute;
      inset: -4px;
    }
  `,
})
export class TermsAuthComponent {
  protected readonly pages = inject(InformationPages);
}
