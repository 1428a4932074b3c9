import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** A sentence about somebody: their nick stands where the language wants it. */
@Component({
  selector: 'nick-text',
  imports: [TranslatePipe],
  template: `@for (part of (text() | translate).split('[nick]'); track $index) {@if (!$first) {<b dir="auto">{{ nick() }}</b>}{{ part }}}`,
  styles: `
    b {
      color: var(--nick, var(--drovo-link));
    }
  `,
})
export class NickTextComponent {
  /** A key of the dictionary, whose text has a "[nick]". */
  readonly text = input.required<string>();
  readonly nick = input.required<string | undefined>();
}
