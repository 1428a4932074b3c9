import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { PaidConnection } from '../../../calls/shared/paid-connection/paid-connection';
import { Confirmation } from '../../../settings/shared/confirmation.service';
import { AvatarComponent } from '../../../ui/avatar/avatar.component';
import { MoneyPanels } from '../../../wallet/shared/money-panels.service';
import { Job } from '../job';

/** The job runs: how long, and what it costs. */
@Component({
  selector: 'job-clock',
  imports: [AvatarComponent, IonButton, TranslatePipe],
  templateUrl: './job-clock.component.html',
  styleUrl: './job-clock.component.css',
})
export class JobClockComponent {
  protected readonly job = inject(Job);
  protected readonly connection = inject(PaidConnection);
  protected readonly money = inject(MoneyPanels);
  private readonly confirmation = inject(Confirmation);

  /** The time goes on while somebody thinks about it. */
  protected beforeStop(): void {
    void this.confirmation.ask('endTransmission', () => this.connection.end());
  }
}
