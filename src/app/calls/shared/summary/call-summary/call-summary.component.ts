import { Component, inject, input, output } from '@angular/core';
import { IonButton, IonIcon, IonSkeletonText, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { timerOutline } from 'ionicons/icons';
import { AvatarComponent } from '../../../../ui/avatar/avatar.component';
import { Toasts } from '../../../../ui/toasts';
import { PaidConnection } from '../../paid-connection/paid-connection';

/** A value that isn't known yet is null. */
export interface SummaryRow { label: string; value: string | null }

/** What both sides read after a paid connection: with whom, how long, how much. Their pages add what they can do about it. */
@Component({
  selector: 'call-summary',
  imports: [AvatarComponent, IonButton, IonIcon, IonSkeletonText, IonSpinner, TranslatePipe],
  templateUrl: './call-summary.component.html',
  styleUrl: './call-summary.component.css',
  host: { 'role': 'dialog', 'aria-modal': 'true', 'aria-labelledby': 'call-summary-title' },
})
export class CallSummaryComponent {
  protected readonly connection = inject(PaidConnection);
  private readonly toasts = inject(Toasts);
  readonly rows = input.required<readonly SummaryRow[]>();
  /** The button's text. */
  readonly action = input.required<string>();
  readonly busy = input(false);
  readonly press = output();
  protected readonly icon = timerOutline;
  private isExplained = false;

  protected async openInfoAutoCloseToast(): Promise<void> {
    if (this.isExplained) return;
    this.isExplained = true;
    await this.toasts.keep(this.connection.side === 'client' ? 'openInfoAutoCloseToast' : 'openInfoAutoCloseToastDrovante', 'X');
    this.isExplained = false;
  }
}
