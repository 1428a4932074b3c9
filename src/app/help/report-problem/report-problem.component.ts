/*
 * Leads through a report in two steps held by one signal: without a selected subject the list of
 * subjects is due, with one the description. Sending combines the subject and text with the
 * optional user, the app version and the optional story. Going back undoes the second step before
 * it leaves the panel, and a successful report closes the panel with true.
 */
import { Component, inject, input, resource, signal } from '@angular/core';
import { IonButton, IonIcon, IonSkeletonText } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward } from 'ionicons/icons';
import { refuses, type UserRecord } from '@contract/records';
import type { ReportSubject } from '@contract/replies';
import { Panel } from '../../core/panels/panel';
import { ENVIRONMENT } from '../../platform/environment';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { PageHeaderComponent } from '../../ui/page-header/page-header.component';
import { TOAST_MS, Toasts } from '../../ui/toasts';
import { ApiReport } from '../shared/api-report';

/** Reports a problem, a user or a promo story to the operators: first the subject, then a description for those who want. */
@Component({
  selector: 'report-problem',
  imports: [FailurePanelComponent, IonButton, IonIcon, IonSkeletonText, PageHeaderComponent, TranslatePipe],
  templateUrl: './report-problem.component.html',
  styleUrl: './report-problem.component.css',
  host: { class: 'rising' },
})
export class ReportProblemComponent {
  private readonly api = inject(ApiReport);
  /**
   * The opener gets true after a report has been sent.
   */
  protected readonly panel = inject(Panel<true>);
  private readonly environment = inject(ENVIRONMENT);
  private readonly toasts = inject(Toasts);
  readonly user = input<Pick<UserRecord, 'id' | 'nick'>>();
  readonly promoStoryId = input<number>();

  protected readonly nextIcon = chevronForward;
  protected readonly subjects = resource({ loader: async () => (await this.api.getReportOptions()).subjects });
  /**
   * Doubles as the step: null means that the subject is still to be chosen.
   */
  protected readonly selectedSubject = signal<ReportSubject | null>(null);
  protected readonly reportDescription = signal('');
  protected readonly showError = signal<string | null>(null);
  protected readonly sending = signal(false);

  constructor() {
    // From the description back to the subjects, from there out.
    this.panel.mayClose = () => {
      // Has to be read before the reset in the next statement, or the answer would be true each
      // time. With a subject selected the first attempt to close gives false and clears it, and
      // the second gives true.
      const isFirst = !this.selectedSubject();
      this.selectedSubject.set(null);
      return isFirst;
    };
  }

  protected async sendProblem(): Promise<void> {
    this.sending.set(true);
    // Takes away the message of an earlier attempt, so it does not stand beside the new result.
    this.showError.set(null);
    try {
      // Needs a selected subject. A missing story is sent as null.
      const reply = await this.api.sendReport(
        this.selectedSubject()!.id, this.reportDescription(), this.user()?.id, this.environment.appVersion, this.promoStoryId() ?? null,
      );
      // A refusal arrives as an ordinary reply and not as an exception, so it has to be told apart
      // here.
      if (!refuses(reply)) {
        void this.toasts.show('wiadomoscWyslanaPoprawnie', TOAST_MS.success);
        this.panel.close(true);
      } else if (reply.errors?.['interval']) {
        // This refusal is explained within the form, which stays open with its text; other
        // refusals get a general toast.
        this.showError.set(String(reply.errors['interval']));
      } else {
        await this.toasts.failure(null);
      }
    } catch (error) {
      await this.toasts.failure(error);
    } finally {
      this.sending.set(false);
    }
  }
}
