import { inject, Service } from '@angular/core';
import { ActiveModule } from '../../core/active-module';
import { Layers } from '../../core/layers';
import type { End } from '../../core/listeners';
import { NavParamsService } from '../../core/nav-params.service';
import type { RoomHandlers } from '../../core/room-handlers';

const FORM = 'report-problem';

/** Shows the report form over every screen while its holder says so. */
@Service()
export class HelpHandlers implements RoomHandlers {
  private readonly layers = inject(Layers);
  private readonly params = inject(NavParamsService);
  private readonly form = inject(ActiveModule).reportProblem;
  private isOpen = false;

  start(): End {
    const end = this.form.subscribe(open => {
      if (open && !this.isOpen) void this.open();
      else if (!open) this.layers.close(FORM);
    });
    return () => {
      this.form.set(false);
      end();
    };
  }

  private async open(): Promise<void> {
    this.isOpen = true;
    try {
      await this.layers.open(FORM, () => import('../report-problem/report-problem.component').then(m => m.ReportProblemComponent),
        { flag: 'closeHighest', closeTopic: 'close-highest-element' });
    } finally {
      this.isOpen = false;
      // The next report is about something else.
      await this.params.write('nav-params-report-problem', null);
      if (this.form()) this.form.set(false);
    }
  }
}
