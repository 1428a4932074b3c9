import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Presence } from '@contract/words';
import { Panel } from '../../../core/panels/panel';
import { ApiUserStatus } from '../../../core/requests/api-user-status';
import { UserProvider } from '../../../core/users/user-provider';
import { SheetComponent } from '../../../ui/sheet/sheet.component';
import { Toasts } from '../../../ui/toasts';
import { OwnPresence } from '../own-presence.service';
import { type Choice, STATUS_CHOICES } from '../status-choices';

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
          @if (hinted.includes(choice)) {
            <p class="soft">{{ choice.hint | translate }}</p>
          }
        }
      </div>
    </app-sheet>
  `,
  styles: `
    div {
      display: grid;
      gap: 20px;
      justify-items: center;
      padding-block: 8px 20px;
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
      margin: -12px 0 0;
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
  private readonly user = inject(UserProvider);
  private readonly statuses = inject(ApiUserStatus);
  protected readonly choices = STATUS_CHOICES;
  /** What a choice means is said twice. */
  protected readonly hinted = STATUS_CHOICES.filter(({ status }) => this.timesHinted(status) < 2);
  protected readonly sending = signal<Presence | null>(null);

  constructor() {
    for (const { status } of this.hinted) {
      this.user.change({ [`status_${status}`]: this.timesHinted(status) + 1 });
      this.statuses.updateUserStatusCounter(status).catch(() => undefined);
    }
  }

  private timesHinted(status: Choice): number {
    return this.user.currentUser()[`status_${status}`] ?? 0;
  }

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
