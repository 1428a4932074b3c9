import { inject, Service } from '@angular/core';
import type { OwnAccount, ProfileRecord } from '@contract/records';
import { ApiLanguage } from '../requests/api-language';
import { ApiPhoto } from '../requests/api-photo';
import { ApiProfile } from '../requests/api-profile';
import { ApiTags } from '../requests/api-tags';
import { GlobalVar } from '../users/global-var';
import type { AppConfig, UserConfig } from './cached-records';
import { type Stored, stored } from './collection';
import { DocumentStore } from './document-store';

/** The sign-in values and the signed-in user's account: one record each. */
@Service()
export class OwnAccountCache {
  private readonly signIn = inject(DocumentStore).collection('app_config');
  private readonly account = inject(DocumentStore).collection('user_config');
  private readonly globalVar = inject(GlobalVar);
  private readonly profile = inject(ApiProfile);
  private readonly tags = inject(ApiTags);
  private readonly photos = inject(ApiPhoto);
  private readonly languages = inject(ApiLanguage);
  /** Whoever asks while the account is being fetched waits for the same answer. */
  private building?: Promise<Stored<UserConfig>>;

  loadAppConfig = async (): Promise<AppConfig> => await this.signIn.first() ?? { token: null };

  /** Ends when it is saved: the app may reload right after a sign-in. */
  saveAppConfig = async (config: AppConfig): Promise<void> => {
    await this.signIn.replace(config);
    await this.signIn.written();
  };

  getUserConfig = async (): Promise<Stored<UserConfig>> =>
    await this.account.first() ?? await (this.building ??= this.build().finally(() => this.building = undefined));

  /** Changes the fields that the profile has. */
  saveUserConfig = async (profile: Partial<ProfileRecord>): Promise<void> => {
    const { _id } = await this.getUserConfig();
    await this.account.update(config => config._id === _id, { content: profile });
  };

  saveMyAccountAsUserConfig = (user: OwnAccount): Promise<void> => this.account.replace({ user_id: user.id, content: user });

  updateUserConfigContent = async (content: ProfileRecord): Promise<void> =>
    this.account.replace({ user_id: await this.globalVar.getUserId() ?? content.id, content });

  clearUserConfig = (): Promise<void> => this.account.replace();

  private async build(): Promise<Stored<UserConfig>> {
    await this.account.fill(() => this.fetch(), (account) => {
      const built = stored(account);
      // The account may have been saved from elsewhere in the meantime: that one is newer.
      return all => all.length ? all : [built];
    });
    return await this.account.first() ?? this.build();
  }

  private async fetch(): Promise<UserConfig> {
    const { user } = await this.profile.getProfileData();
    const { tags } = await this.tags.getProfileTags();
    const { photos } = await this.photos.getProfilePhotos();
    const { languages } = await this.languages.getProfileLanguages();
    const profile_path_thumbnail = user.path_thumbnail ?? null;
    return { user_id: user.id, content: { ...user, profile_path_thumbnail, dark_mode: user.dark_mode ?? false, tags, photos, languages } };
  }
}
