import { inject, Service } from '@angular/core';
import type { LanguageEntry, Reply } from '@contract/records';
import type { AccountSide, LanguagesReply } from '@contract/replies';
import { KeyValueStore } from '../storage/key-value-store';
import { accepted, ApiService, query } from './api.service';

/** Spoken languages of the profile, and the interface language. */
@Service()
export class ApiLanguage {
  private readonly api = inject(ApiService);
  private readonly storage = inject(KeyValueStore);

  /** Those of the interface. */
  appLanguages = () => this.api.get<LanguagesReply>('/language/app');
  /** All that can be chosen. */
  languagesList = () => this.api.getAuthenticated<LanguagesReply>('/language/');
  getProfileLanguages = () => this.api.getAuthenticated<LanguagesReply>('/user/language/');
  byUserId = (userId: number) => this.api.getAuthenticated<LanguagesReply>(`/user/language/${userId}`);
  save = (languages: LanguageEntry[], type: AccountSide) =>
    this.api.postAuthenticated<Reply>(`/user/language/${query({ type })}`, { languages }).then(accepted);
  /** The stored interface language; null before the first start chose one. */
  getAppLang = () => this.storage.get('translator');
}
