import { Service } from '@angular/core';
import type { LanguageEntry, SearchParams, UserRecord } from '@contract/records';
import { holder } from './holder';

export interface UploadProgress {
  /** The bar is visible, and the upload runs. */
  show: boolean;
  /** Whole per cent; -1 when the upload can't tell its length. */
  percentageValue: number;
  /** The same with "%". */
  percentage: string;
  /** The file is sent and the server works on it. */
  indeterminate: boolean;
}

export const NO_UPLOAD: UploadProgress = { show: false, percentageValue: 0, percentage: '0%', indeterminate: false };

/** One of the two modes is on while the box is shown. */
export interface TipBoxRequest {
  visibility: boolean;
  /** A tip after a finished connection. */
  modeSendTip: boolean;
  /** Money for a user. */
  modeSendCash: boolean;
  receiver: UserRecord | null;
  /** The entry of the connection history that the tip belongs to. */
  recordId?: string | null;
  transactionId?: number | null;
}

export const NO_TIP_BOX: TipBoxRequest = { visibility: false, modeSendTip: false, modeSendCash: false, receiver: null };

/** What the single-field editor answers; a bare value for the plain profile fields. */
export type EditedField =
  | { field: 'fastReply' | 'enter_verify_code'; data: string }
  | { age_from: string | number; age_to: string | number }
  | { location: string; geocode: unknown }
  | string | number;

/**
 * Which of the overlays above every page are open, and what they answered. An opener publishes true,
 * hears the holder of the answers, and sets that back to null when it has used one: a holder hands its
 * value to every new subscriber.
 */
@Service()
export class ActiveModule {
  readonly searchAdvanced = holder(false);
  /** Publish it before `searchAdvanced`. */
  readonly searchAdvancedParams = holder<SearchParams | null>(null);

  readonly editProfileInput = holder(false);
  readonly editProfileInputResponse = holder<EditedField | null>(null);
  readonly editTags = holder(false);
  readonly editTagsResponse = holder<string[] | null>(null);
  readonly editLanguages = holder(false);
  readonly editLanguagesResponse = holder<{ languages: LanguageEntry[] } | null>(null);
  readonly promoVideoEditor = holder(false);
  readonly editPromoVideoTextResponse = holder<{ field: 'promo_title' | 'promo_hash'; data: string } | null>(null);

  readonly settingsMenu = holder(false);
  readonly settingsMenuResponse = holder<unknown>(false);
  readonly drovoCreator = holder(false);
  /** Null: cancelled or closed. */
  readonly drovoCreatorResponse = holder<{ result: 'ok' | 'draft' } | null>(null);
  readonly verifyForm = holder(false);
  readonly verifyFormResponse = holder<{ response: boolean } | null>(null);
  readonly reportProblem = holder(false);
  readonly tipBox = holder(NO_TIP_BOX);
  /** The sign-in page is the current one. */
  readonly auth = holder(false);

  /** The promo video. */
  readonly progressBar = holder(NO_UPLOAD);
  /** The cover videos by slot. */
  readonly progressBarCover1 = holder(NO_UPLOAD);
  readonly progressBarCover2 = holder(NO_UPLOAD);
  readonly progressBarCover3 = holder(NO_UPLOAD);
  /** The server renders the promo video for sharing. */
  readonly instagramProcessing = holder(false);
  readonly progressBarBottom = holder<UploadProgress & { downloading?: boolean }>(NO_UPLOAD);

  /** Nothing that one user had open or was sending waits for the next one. */
  closeAll(): void {
    for (const open of [
      this.searchAdvanced, this.editProfileInput, this.editTags, this.editLanguages, this.promoVideoEditor, this.settingsMenu,
      this.drovoCreator, this.verifyForm, this.reportProblem, this.instagramProcessing,
    ]) if (open()) open.set(false);
    if (this.tipBox().visibility) this.tipBox.set(NO_TIP_BOX);
    for (const bar of [
      this.progressBar, this.progressBarCover1, this.progressBarCover2, this.progressBarCover3, this.progressBarBottom,
    ]) if (bar().show) bar.set(NO_UPLOAD);
  }
}
