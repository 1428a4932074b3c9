import { inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { ActiveModule } from '../../core/active-module';
import { NavParamsService } from '../../core/nav-params.service';

/** Opens the report form: about a user, about a promo story, or about the app. */
@Service()
export class Reporting {
  private readonly params = inject(NavParamsService);
  private readonly form = inject(ActiveModule).reportProblem;

  async report(about: { user?: UserRecord; promoStoryId?: number } = {}): Promise<void> {
    const { user = null, promoStoryId } = about;
    await this.params.write('nav-params-report-problem', { userId: user?.id ?? null, user, ...(promoStoryId && { promoStoryId }) });
    this.form.set(true);
  }
}
