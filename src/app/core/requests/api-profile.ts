import { inject, Service } from '@angular/core';
import type { Reply, ProfileRecord, UserRecord } from '@contract/records';
import type { AccountEditorReply, AccountSide, CurrentImagesReply, PictureReply, SocialProof } from '@contract/replies';
import { Device } from '../../platform/device';
import { ENVIRONMENT } from '../../platform/environment';
import { accepted, answered, ApiService, query } from './api.service';

/** Own and other users' profiles, pictures, deletions, password and nick. */
@Service()
export class ApiProfile {
  private readonly api = inject(ApiService);
  private readonly device = inject(Device);
  private readonly environment = inject(ENVIRONMENT);

  getProfileData = () => this.api.getAuthenticated<{ user: ProfileRecord }>('/user/profile/');
  getMyAccountData = (type: AccountSide) => this.api.getAuthenticated<AccountEditorReply>(`/user/profile/edit${query({ type })}`);
  checkAuthStatus = () => this.api.getAuthenticated<Reply>('/user/profile/check');

  /** Answers the record that it was given. Send only the fields that the screen owns. */
  async updateProfile<T extends Partial<ProfileRecord>>(record: T): Promise<T> {
    accepted(await this.api.putAuthenticated<Reply>('/user/profile/', record));
    return record;
  }

  /** `msg` is shown when it is not empty. */
  updateProfileAfiliate = (record: Partial<ProfileRecord>) =>
    this.api.putAuthenticated<Reply & { msg?: string }>('/user/profile/', record).then(accepted);

  async getProfileByUserId(userId: number | null | undefined): Promise<{ user: UserRecord }> {
    if (userId == null) throw new Error('no user id');
    return this.api.getAuthenticated(`/user/profile/${userId}`);
  }

  getProfileByUserIdExposeByFinder = (userId: number) =>
    this.api.getAuthenticated<{ user: UserRecord }>(`/user/profile/${userId}?expose=finder`);
  getCurrentImages = (userId: number) => this.api.getAuthenticated<CurrentImagesReply>(`/user/profile/current-image/${userId}`);

  // Pictures are sent as data addresses.
  updateProfilePicture = (picture: string) => this.api.putAuthenticated<PictureReply>('/user/profile/picture/', { picture }).then(accepted);
  getProfilePicture = () => this.api.getAuthenticated<PictureReply>('/user/profile/picture/');
  updateCoverPicture = (picture: string) => this.api.putAuthenticated<Reply>('/user/profile/cover/', { picture }).then(accepted);
  getCoverPicture = () => this.api.getAuthenticated<{ path: string | null }>('/user/profile/cover/');
  updatePromoPicture = (picture: string) => this.api.putAuthenticated<Reply>('/user/profile/promo/', { picture }).then(accepted);
  getPromoPicture = () => this.api.getAuthenticated<Reply>('/user/profile/promo/');

  /** Answers on how many devices the user stays signed in. */
  async logout(): Promise<{ devices: number }> {
    const { uuid } = await this.device.identity();
    return this.api.postAuthenticated<Reply & { devices: number }>('/user/profile/logout', { device_id: uuid }).then(accepted);
  }

  /** Tells the server where pushes for this device go. */
  async updateFcmToken(fcmToken: string): Promise<Reply> {
    const [{ uuid }, info] = await Promise.all([this.device.identity(), this.device.info()]);
    const inPhoneShell = !!info && info.platform !== 'web';
    return this.api.putAuthenticated<Reply>('/user/profile/fcm', {
      user: { fcm_token: fcmToken },
      web_user_agent: navigator.userAgent,
      web_language: navigator.language,
      web_languages: navigator.languages.join(','),
      web_platform: navigator.platform,
      cordova: info?.webViewVersion,
      model: info?.model,
      platform: info?.platform,
      device_id: uuid ?? undefined,
      version: info?.osVersion,
      manufacturer: info?.manufacturer,
      app_version: inPhoneShell ? this.environment.appVersion : undefined,
    }).then(accepted);
  }

  saveDraft = () => this.api.postAuthenticated<Reply>('/user/profile/draft').then(accepted);
  setGpsClientAgree = () => this.api.postAuthenticated<Reply>('/user/profile/agree-gps-client').then(accepted);
  agreeAbuseContent = () => this.api.postAuthenticated<Reply>('/user/profile/agree-abuse').then(accepted);

  deleteDrovanteData = () => this.api.postAuthenticated<Reply>('/delete/account/data/drovante/').then(accepted);
  deleteVideo = (slot: number) => this.api.postAuthenticated<Reply>(`/delete/account/cover-video/${slot}`).then(accepted);
  deleteAvatarImage = () => this.api.postAuthenticated<Reply>('/delete/account/avatar/').then(accepted);

  // These answer refusals as well: their texts belong beside the fields of the form.
  /** `errors.password`: the password is wrong. */
  deleteAccount = (password: string) => this.api.postAuthenticated<Reply>('/delete/account/client/', { password }).then(answered);
  deleteAccountWithSocialMedia = (proof: SocialProof) => this.api.postAuthenticated<Reply>('/delete/account/client/', proof).then(answered);
  deleteAccountDrovanteSettingsAndData = (password: string) =>
    this.api.postAuthenticated<Reply>('/delete/account/drovante-settings/', { password }).then(answered);
  deleteAccountDrovanteSettingsAndDataWithSocialMedia = (proof: SocialProof) =>
    this.api.postAuthenticated<Reply>('/delete/account/drovante-settings/', proof).then(answered);
  changePassword = (record: { current: string; new: string; replayNew: string } & Partial<SocialProof>) =>
    this.api.postAuthenticated<Reply>('/change-password/', record).then(answered);
  /** "not_unique": taken. "error": no more changes are allowed. */
  changeNick = (nick: string) => this.api.postAuthenticated<Reply>('/user/change-nick/', { nick }).then(answered);
}
