import { Component, inject, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Presence } from '@contract/words';
import { Toasts } from '../../../../ui/toasts';
import { OwnPresence } from '../../own-presence.service';
import { STATUS_CHOICES } from '../../status-choices';

/** The choice of the own presence. It closes once the backend has taken it. */
@Component({
  selector: 'status-panel',
  imports: [TranslatePipe],
  template: `
    <h2>{{ 'statusJakoDrovant' | translate }}</h2>
    @for (choice of choices; track choice.status) {
      <button type="button" [class]="'status-' + choice.status" [disabled]="!!sending()" [class.sending]="sending() === choice.status"
        (click)="changeStatus(choice.status)">{{ choice.text | translate }}</button>
      <p class="soft">{{ choice.hint | translate }}</p>
    }
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      text-align: center;
    }
    h2 {
      margin: 4px 0 20px;
      font-size: 18px;
    }
    button {
      width: min(100%, 280px);
      min-height: 48px;
      border: 0;
      border-radius: var(--drovo-radius-pill);
      color: var(--drovo-on-brand);
      font: inherit;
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
      background: #293535;
    }
    .status-ghost {
      background: #6d7b7c;
    }
  `,
})
export class StatusPanelComponent {
  private readonly presence = inject(OwnPresence);
  private readonly toasts = inject(Toasts);
  readonly done = output();
  protected readonly choices = STATUS_CHOICES;
  protected readonly sending = signal<Presence | null>(null);

  protected async changeStatus(status: Presence): Promise<void> {
    this.sending.set(status);
    try {
      if (await this.presence.choose(status)) this.done.emit();
    } catch (error) {
      await this.toasts.failure(error);
    } finally {
      this.sending.set(null);
    }
  }
}
