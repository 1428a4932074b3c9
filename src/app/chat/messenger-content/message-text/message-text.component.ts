import { Component, computed, input } from '@angular/core';
import { textParts } from './text-parts';

/** A message's text with its links. Whatever it holds, it is text. */
@Component({
  selector: 'message-text',
  template: `@for (part of parts(); track $index) {@if (part.href) {<a class="linkified" target="_blank" rel="noopener noreferrer" [href]="part.href">{{ part.text }}</a>} @else {{{ part.text }}}}`,
  host: { dir: 'auto' },
  styles: `
    :host {
      display: block;
      white-space: pre-wrap;
      overflow-wrap: anywhere;
      user-select: text;
    }
    a {
      color: inherit;
      text-decoration: underline;
      text-underline-offset: 2px;
    }
    :host-context(.message-received) a {
      color: var(--drovo-link);
    }
  `,
})
export class MessageTextComponent {
  readonly text = input.required<string>();
  protected readonly parts = computed(() => textParts(this.text()));
}
