/*
 * Chooses one of three views by the phase of the paid connection: the summary at 'ended', the
 * farewell at 'closing', and the job screen in any other phase. The job is provided on the page
 * itself, so it is created anew with each page instance, and the constructor begins it at once.
 */
import { Component, inject } from '@angular/core';
import { CLIENT_CONNECTION } from '../../calls/shared/paid-connection/client-connection';
import { PaidConnection } from '../../calls/shared/paid-connection/paid-connection';
import { CallFarewellComponent } from '../../calls/shared/summary/call-farewell/call-farewell.component';
import { ClientSummaryComponent } from '../../calls/shared/summary/client-summary/client-summary.component';
import { ClientJob } from '../job/client-job';
import { Job } from '../job/job';
import { JobScreenComponent } from '../job/job-screen/job-screen.component';

/** A job in person as the client sees it, who waits for the Drovante and pays. */
@Component({
  selector: 'page-location-client',
  imports: [CallFarewellComponent, ClientSummaryComponent, JobScreenComponent],
  providers: [CLIENT_CONNECTION, ClientJob, { provide: Job, useExisting: ClientJob }],
  template: `
    @switch (connection.phase()) {
      @case ('ended') {
        <client-summary />
      }
      @case ('closing') {
        <call-farewell />
      }
      @default {
        <job-screen />
      }
    }
  `,
})
export class LocationClientPage {
  readonly connection = inject(PaidConnection);

  constructor() {
    // Job is an alias of ClientJob by useExisting, so whatever injects either below this page
    // shares the instance begun here.
    void inject(Job).begin();
  }
}
