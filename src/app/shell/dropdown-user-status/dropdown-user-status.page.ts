import { Component, inject } from '@angular/core';
import { PopoverController } from '@ionic/angular/popover-controller';
import { TranslatePipe } from '@ngx-translate/core';
import type { Presence } from '@contract/words';
import { STATUS_CHOICES } from '../shared/status-choices';

/** The three statuses as a popover; it answers the one that was chosen. */
@Component({
  selector: 'page-dropdown-user-status',
  imports: [TranslatePipe],
  template: `
    <h2>{{ 'statusJakoDrovant' | translate }}</h2>
    @for (choice of choices; track choice.status) {
      <button type="button" [class]="'status-' + choice.status" (click)="choose(choice.status)">{{ choice.text | translate }}</button>
    }
  `,
  styles: `
    :host {
      display: grid;
      padding: 12px 16px;
    }
    h2 {
      margin: 4px 0;
      font-size: 15px;
    }
    button {
      min-height: var(--drovo-touch);
      border: 0;
      background: none;
      font: inherit;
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
  private readonly popovers = inject(PopoverController);
  protected readonly choices = STATUS_CHOICES;

  protected choose(action: Presence): void {
    void this.popovers.dismiss({ action });
  }
}
