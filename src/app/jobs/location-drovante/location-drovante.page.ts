/*
 * Follows the phase of the connection as the client's page does, but gives the job screen a button
 * that moves the job on. At the step 'requested' the button accepts the request; at any later one
 * it calls the second acceptance. The job belongs to the page instance and begins in its
 * constructor.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { checkmarkOutline } from 'ionicons/icons';
import { CallButtonComponent } from '../../calls/shared/call-button/call-button.component';
import { DROVANTE_CONNECTION } from '../../calls/shared/paid-connection/drovante-connection';
import { PaidConnection } from '../../calls/shared/paid-connection/paid-connection';
import { CallFarewellComponent } from '../../calls/shared/summary/call-farewell/call-farewell.component';
import { DrovanteSummaryComponent } from '../../calls/shared/summary/drovante-summary/drovante-summary.component';
import { DrovanteJob } from '../job/drovante-job';
import { Job } from '../job/job';
import { JobScreenComponent } from '../job/job-screen/job-screen.component';

/** A job in person as the Drovante sees it, who comes and starts the clock. */
@Component({
  selector: 'page-location-drovante',
  imports: [CallButtonComponent, CallFarewellComponent, DrovanteSummaryComponent, JobScreenComponent, TranslatePipe],
  providers: [DROVANTE_CONNECTION, DrovanteJob, { provide: Job, useExisting: DrovanteJob }],
  template: `
    @switch (connection.phase()) {
      @case ('ended') {
        <drovante-summary />
      }
      @case ('closing') {
        <call-farewell />
      }
      @default {
        <job-screen>
          @if (job.step() === 'requested') {
            <call-button tone="yes" [icon]="icon" [label]="'odbierz' | translate" (press)="job.doAccept()" />
          } @else {
            <call-button tone="yes" [icon]="icon" [label]="'rozpocznij' | translate" [busy]="!connection.hourlyPrice() || job.isStarting()" (press)="job.doAcceptStep2()" />
          }
        </job-screen>
      }
    }
  `,
})
export class LocationDrovantePage {
  /**
   * Its hourly price also holds back the second button: while that is missing or 0, the button
   * stays busy, as it does during a start.
   */
  readonly connection = inject(PaidConnection);
  /**
   * Injected as DrovanteJob, since the template needs its acceptance methods; the alias Job gives
   * the job screen this same instance.
   */
  protected readonly job = inject(DrovanteJob);
  protected readonly icon = checkmarkOutline;

  constructor() {
    void this.job.begin();
  }
}
