import { Component, inject, injectAsync, resource, signal } from '@angular/core';
import { IonButton, IonIcon, IonRippleEffect, IonSkeletonText } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { arrowBack, chevronForward } from 'ionicons/icons';
import type { ReportSubject } from '@contract/replies';
import { ActiveModule } from '../../core/active-module';
import { ENVIRONMENT } from '../../core/environment';
import { type NavParams, NavParamsService } from '../../core/nav-params.service';
import { ApiReport } from '../../core/requests/api-report';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { TOAST_MS, Toasts } from '../../ui/toasts';

/** Reports a problem, a user or a promo story to the operators: first the subject, then a description for those who want. */
@Component({
  selector: 'report-problem',
  imports: [FailurePanelComponent, IonButton, IonIcon, IonRippleEffect, IonSkeletonText, TranslatePipe],
  templateUrl: './report-problem.component.html',
  styleUrl: './report-problem.component.css',
})
export class ReportProblemComponent {
  private readonly api = inject(ApiReport);
  private readonly params = inject(NavParamsService);
  private readonly form = inject(ActiveModule).reportProblem;
  private readonly environment = inject(ENVIRONMENT);
  private readonly toasts = inject(Toasts);
  private readonly database = injectAsync(() => import('../../core/database/app-database').then(m => m.AppDatabase));

  protected readonly icons = { arrowBack, chevronForward };
  protected readonly subjects = resource({ loader: async () => (await this.api.getReportOptions()).subjects });
  protected readonly selectedSubject = signal<ReportSubject | null>(null);
  protected readonly reportDescription = signal('');
  protected readonly userNick = signal('');
  protected readonly showError = signal<string | null>(null);
  protected readonly sending = signal(false);
  /** Read once, when the form opens: the slot may be written for somebody else meanwhile. */
  private readonly target = this.readTarget();

  private async readTarget(): Promise<NavParams['nav-params-report-problem'] | null> {
    const target = await this.params.read('nav-params-report-problem');
    if (target?.userId) void this.showNick(target.userId, target.user?.nick);
    return target;
  }

  private async showNick(id: number, known?: string): Promise<void> {
    this.userNick.set(known ?? (await (await this.database()).loadUserById(id).catch(() => null))?.nick ?? '');
  }

  protected async sendProblem(): Promise<void> {
    this.sending.set(true);
    this.showError.set(null);
    try {
      const target = await this.target;
      const { status, errors } = await this.api.sendReport(
        this.selectedSubject()!.id, this.reportDescription(), target?.userId, this.environment.appVersion, target?.promoStoryId,
      );
      if (status === 'ok') {
        void this.toasts.show('wiadomoscWyslanaPoprawnie', TOAST_MS.success);
        this.form.set(false);
      } else if (errors?.['interval']) {
        this.showError.set(String(errors['interval']));
      } else {
        await this.toasts.failure(null);
      }
    } catch (error) {
      await this.toasts.failure(error);
    } finally {
      this.sending.set(false);
    }
  }

  /** From the description back to the subjects, from there out. */
  protected closeModal(): void {
    if (this.selectedSubject()) this.selectedSubject.set(null);
    else this.form.set(false);
  }
}
