import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Presence } from '@contract/words';
import { Panel } from '../../../core/panels/panel';
import { SheetComponent } from '../../../ui/sheet/sheet.component';
import { Toasts } from '../../../ui/toasts';
import { OwnPresence } from '../own-presence.service';
import { STATUS_CHOICES } from '../status-choices';

/** The choice of the own presence. It closes once the backend has taken it. */
@Component({
  selector: 'status-panel',
  imports: [SheetComponent, TranslatePipe],
  template: `
    <app-sheet [title]="'statusJakoDrovant' | translate">
      <div>
        @for (choice of choices; track choice.status) {
          <button type="button" [class]="'status-' + choice.status" [disabled]="!!sending()" [class.sending]="sending() === choice.status"
            (click)="changeStatus(choice.status)">{{ choice.text | translate }}</button>
          <p class="soft">{{ choice.hint | translate }}</p>
        }
      </div>
    </app-sheet>
  `,
  styles: `
    div {
      display: grid;
      justify-items: center;
      padding-top: 8px;
      text-align: center;
    }
    button {
      width: min(100%, 280px);
      min-height: 48px;
      border-radius: var(--drovo-radius-pill);
      color: var(--drovo-on-brand);
      font-weight: 600;
    }
    button:disabled:not(.sending) {
      opacity: 0.5;
    }
    p {
      margin: 8px 0 20px;
      max-width: 36ch;
      font-size: 14px;
    }
    .status-free {
      background: var(--drovo-yes);
    }
    .status-offline {
      background: var(--drovo-toast);
    }
    .status-ghost {
      background: color-mix(in srgb, var(--drovo-toast) 75%, var(--drovo-on-brand));
    }
  `,
})
export class StatusPanelComponent {
  private readonly panel = inject(Panel);
  private readonly presence = inject(OwnPresence);
  private readonly toasts = inject(Toasts);
  protected readonly choices = STATUS_CHOICES;
  protected readonly sending = signal<Presence | null>(null);

  protected async changeStatus(status: Presence): Promise<void> {
    this.sending.set(status);
    try {
      if (await this.presence.choose(status)) this.panel.close();
    } catch (error) {
      await this.toasts.failure(error);
    } finally {
      this.sending.set(null);
    }
  }
}
