import { inject, Service } from '@angular/core';
import type { PhotoEntry, ProfileRecord, UserRecord } from '@contract/records';
import type { UiLanguage } from '@contract/words';
import { KeyValueStore } from './key-value-store';
import type { StoredValues } from './stored-values';

interface InModal { isDarkMode?: boolean; isModal?: boolean }
interface AboutUser { userId: number; user?: UserRecord }

/** The parameters that a page or modal finds when it opens, one slot for each kind. */
export interface NavParams {
  'nav-params': Record<string, unknown>;
  'nav-params-video-preview': { url: string; width?: number; height?: number };
  'nav-params-photo-preview': object;
  'nav-params-report-problem': { userId: number | null; user: UserRecord | null; promoStoryId?: number };
  /** 1 terms, 2 privacy policy, 4 community guidelines. */
  'nav-params-page-cms': InModal & { pageId: number };
  'nav-params-help-response': InModal;
  'nav-params-creator-cancel': { modalPage: string };
  'nav-params-profile-preview': { isFromCreator: boolean };
  'nav-params-pin-page': { page: 'Wallet' | 'Settings' };
  'nav-params-select-distance': object;
  'nav-params-profile-verify': InModal & { profile: ProfileRecord };
  'nav-params-account-settings': InModal & { profile: ProfileRecord };
  'nav-params-languages': { selectedLanguage: UiLanguage };
  'nav-params-edit-tags': { tags: string[] };
  'nav-params-modal-confirmation': { modalPage: string; userId?: number; user?: UserRecord };
  'nav-params-wallet': InModal;
  'nav-params-ranking-earnings': { moduleName: 'ranking' | 'earnings'; clientMode?: boolean; id?: number };
  /** `selected` is the photo to begin with; without it the user's photos are fetched. */
  'nav-params-user-gallery': { photos: PhotoEntry[]; selected?: PhotoEntry['id']; userId?: number };
  'nav-params-messenger': { receiver: number; receiverObject?: UserRecord };
  'nav-params-remove-from-favourite': AboutUser;
  'nav-params-add-to-blocked': AboutUser & { isSpam?: boolean };
  'nav-params-modal-map': object;
  'nav-params-modal-search-results': object;
  'nav-params-chat': object;
  'nav-params-user-actions': { user: UserRecord };
  'nav-params-map-single-user': object;
  'nav-params-dropdown': object;
  'nav-params-data-edit-profile-input': { field: string; data: unknown; active?: boolean };
}

export type ParamSlot = keyof NavParams;

/** Page parameters outlive page changes and restarts. A slot keeps its value until it is written again. */
@Service()
export class NavParamsService {
  private readonly storage = inject(KeyValueStore);

  /** Wait for it before the page opens. */
  write<K extends ParamSlot>(slot: K, params: NavParams[K] | null): Promise<void> {
    return this.storage.set(slot, params as StoredValues[K]);
  }

  read<K extends ParamSlot>(slot: K): Promise<NavParams[K] | null> {
    return this.storage.get(slot);
  }
}
