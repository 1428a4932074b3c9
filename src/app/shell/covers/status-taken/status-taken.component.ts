/*
 * Keeps a cover on the screen for as long as the account's status reads 'taken'. A tap on the
 * button asks for the status again, and an answer other than 'taken' closes the panel from here. A
 * failed request shows a toast and leaves the cover up for another try.
 */
import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { Panel } from '../../../core/panels/panel';
import { ApiUserStatus } from '../../../core/requests/api-user-status';
import { Toasts } from '../../../ui/toasts';

/** A connection of this user runs on another of their devices. */
@Component({
  selector: 'status-taken',
  imports: [IonButton, TranslatePipe],
  template: `
    <p id="status-taken-text">{{ 'trwaPolaczenieNaInnymUrzadzeniu' | translate }}</p>
    <ion-button class="main-action" [disabled]="busy()" (click)="refresh()">{{ 'odswiez' | translate }}</ion-button>
  `,
  host: { 'class': 'dark-cover', 'role': 'alertdialog', 'aria-labelledby': 'status-taken-text' },
})
export class StatusTakenComponent {
  private readonly statuses = inject(ApiUserStatus);
  private readonly panel = inject(Panel);
  private readonly toasts = inject(Toasts);
  protected readonly busy = signal(false);

  constructor() {
    this.panel.mayClose = () => false;
  }

  protected async refresh(): Promise<void> {
    this.busy.set(true);
    try {
      if (await this.statuses.getStatusOfMyAccount() !== 'taken') this.panel.close();
    } catch (error) {
      await this.toasts.failure(error);
    } finally {
      // Runs after a failure too, or the button would stay disabled with nothing left to tap.
      this.busy.set(false);
    }
  }
}
