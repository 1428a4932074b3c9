import { Component, input } from '@angular/core';

/**
 * Markup that the backend wrote: headings, lists, pictures, links. Angular's sanitiser drops whatever could run.
 * Links open outside the app, and only for http, https and mailto.
 */
@Component({
  selector: 'app-markup',
  template: '<div [innerHTML]="content()"></div>',
  host: { '(click)': 'openLink($event)' },
  styles: `
    :host {
      display: block;
      line-height: 1.55;
      overflow-wrap: anywhere;
    }
    :host ::ng-deep img {
      max-width: 100%;
      height: auto;
      border-radius: var(--drovo-radius);
    }
    :host ::ng-deep a {
      color: var(--drovo-link);
    }
  `,
})
export class MarkupComponent {
  readonly content = input.required<string>();

  protected openLink(event: Event): void {
    const link = (event.target as Element).closest('a');
    if (!link) return;
    event.preventDefault();
    if (/^(https?|mailto):$/.test(link.protocol)) window.open(link.href, '_blank', 'noopener');
  }
}
