import { inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { Layers } from '../../core/panels/layers';

/** The report form: about a user, about a promo story, or about the app. */
@Service()
export class Reporting {
  private readonly layers = inject(Layers);

  /** Answers whether a report was sent. */
  async report(about: { user?: Pick<UserRecord, 'id' | 'nick'>; promoStoryId?: number } = {}): Promise<boolean> {
    return await this.layers.open<true>('report-problem',
      () => import('../report-problem/report-problem.component').then(m => m.ReportProblemComponent), { inputs: about, kind: 'page' }) ?? false;
  }
}
