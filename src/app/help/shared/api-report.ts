import { inject, Service } from '@angular/core';
import type { Reply } from '@contract/records';
import type { ReportSubject } from '@contract/replies';
import { ApiService } from '../../core/requests/api.service';

/** Subject of a report of spam from the chat. */
export const SPAM_SUBJECT = 11;

@Service()
export class ApiReport {
  private readonly api = inject(ApiService);

  getReportOptions = () => this.api.getAuthenticated<{ subjects: ReportSubject[] }>('/report-subject/');

  /** Answers a refusal as well: `errors.interval` means that the last report is too recent. */
  sendReport = (subjectId: number, ...about: ReportContent) =>
    this.api.postAuthenticated<Reply>(`/report/${subjectId}`, record(...about));
  sendReportSpam = (subjectId: number, ...about: ReportContent) =>
    this.api.postAuthenticated<Reply>(`/report/${subjectId}?spam=true`, { ...record(...about), is_spam: true });
}

type ReportContent = [content: string, reportedUserId: number | null | undefined, appVersion: string, promoStoryId?: number | null];

const record = (...[content, reportedUserId, app_version, promo_story_id]: ReportContent) =>
  ({ app_version, content, reported_user_id: reportedUserId ?? null, promo_story_id });
