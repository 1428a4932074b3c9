import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import type { ReportSubject } from '@contract/replies';
import { ApiService } from '../api.service';

/** Subject of a report of spam from the chat. */
export const SPAM_SUBJECT = 11;

@Service()
export class ApiReport {
  private readonly api = inject(ApiService);

  getReportOptions = () => this.api.getAuthenticated<{ subjects: ReportSubject[] }>('/report-subject/');

  /** Answers a refusal as well: `errors.interval` means that the last report is too recent. */
  sendReport = (
    subjectId: number, content: string, reportedUserId: number | null | undefined, appVersion: string, promoStoryId?: number | null,
  ) => this.api.postAuthenticated<Reply>(`/report/${subjectId}`, {
    app_version: appVersion, content, reported_user_id: reportedUserId ?? null, promo_story_id: promoStoryId,
  });

  sendReportSpam = (
    subjectId: number, content: string, reportedUserId: number | null | undefined, appVersion: string, promoStoryId?: number | null,
  ) => this.api.postAuthenticated<Reply>(`/report/${subjectId}?spam=true`, {
    app_version: appVersion, content, reported_user_id: reportedUserId ?? null, promo_story_id: promoStoryId, is_spam: true,
  });
}
