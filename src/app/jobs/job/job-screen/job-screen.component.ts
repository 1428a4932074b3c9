import { afterRenderEffect, Component, computed, ElementRef, inject, viewChild } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeCircleOutline, closeOutline, cloudOfflineOutline } from 'ionicons/icons';
import { CallButtonComponent } from '../../../calls/shared/call-button/call-button.component';
import { CallStageComponent } from '../../../calls/shared/call-stage/call-stage.component';
import { PaidConnection } from '../../../calls/shared/paid-connection/paid-connection';
import { Job } from '../job';
import { JobClockComponent } from '../job-clock/job-clock.component';
import { JobWayComponent } from '../job-way/job-way.component';

/** What somebody waits for, dictionary keys. On the way the map says it. */
const WORDS = {
  client: { requested: 'oczekiwanieNaPołączenie', awaitingStart: 'oczekiwanieNaZgodę' },
  drovante: { requested: 'chceRozpoczacZTobaTransmisje', awaitingStart: 'dotarlesNaMiejsce' },
} as const;

/** A job until it is over. Its content is the button with which the Drovante agrees. */
@Component({
  selector: 'job-screen',
  imports: [CallButtonComponent, CallStageComponent, IonIcon, JobClockComponent, JobWayComponent, TranslatePipe],
  templateUrl: './job-screen.component.html',
  styleUrl: '../../../calls/shared/call-stage/call-words.css',
})
export class JobScreenComponent {
  protected readonly connection = inject(PaidConnection);
  protected readonly job = inject(Job);
  protected readonly icons = { closeCircleOutline, closeOutline, cloudOfflineOutline };
  protected readonly words = computed(() => {
    const step = this.job.step();
    return step === 'onTheWay' ? null : WORDS[this.connection.side][step];
  });
  private readonly stage = viewChild(CallStageComponent, { read: ElementRef });

  constructor() {
    // Whoever can't see it hears who wants what.
    afterRenderEffect(() => this.stage()?.nativeElement.focus());
  }
}
