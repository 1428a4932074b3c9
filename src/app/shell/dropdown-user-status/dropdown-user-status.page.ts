/*
 * Shows the choices from STATUS_CHOICES as buttons and closes its panel with the status of the one
 * tapped. It changes no status itself: whoever opened the panel gets the value and has to act on
 * it.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Presence } from '@contract/words';
import { Panel } from '../../core/panels/panel';
import { STATUS_CHOICES } from '../shared/status-choices';

/** The three statuses as a popover; it answers the one that was chosen. */
@Component({
  selector: 'page-dropdown-user-status',
  imports: [TranslatePipe],
  template: `
    <h2>{{ 'statusJakoDrovant' | translate }}</h2>
    @for (choice of choices; track choice.status) {
      <button type="button" [class]="'status-' + choice.status" (click)="panel.close(choice.status)">{{ choice.text | translate }}</button>
    }
  `,
  styles: `
    :host {
      display: grid;
      align-content: start;
      padding: 12px 16px;
    }
    h2 {
      margin: 4px 0;
      font-size: 17px;
    }
    button {
      min-height: var(--drovo-touch);
      font-weight: 600;
      text-align: start;
    }
    .status-free {
      color: var(--drovo-active-text);
    }
    .status-offline {
      color: var(--drovo-text);
    }
    .status-ghost {
      color: var(--drovo-text-soft);
    }
  `,
})
export class DropdownUserStatusPage {
  protected readonly panel = inject(Panel<Presence>);
  /**
   * The list tracks by `status`, so each may occur only once. It also makes the class: 'free'
   * becomes `status-free`, coloured above.
   */
  protected readonly choices = STATUS_CHOICES;
}
