import { inject, Service } from '@angular/core';
import type { Reply, ProfileRecord, UserRecord } from '@contract/records';
import type { AccountEditorReply, AccountSide, CurrentImagesReply, PictureReply } from '@contract/replies';
import { Device } from '../../platform/device';
import { accepted, ApiService, query } from './api.service';

/** Own and other users' profiles and their pictures. */
@Service()
export class ApiProfile {
  private readonly api = inject(ApiService);
  private readonly device = inject(Device);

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
  deleteAvatarImage = () => this.api.postAuthenticated<Reply>('/delete/account/avatar/').then(accepted);
  getProfilePicture = () => this.api.getAuthenticated<PictureReply>('/user/profile/picture/');
  updateCoverPicture = (picture: string) => this.api.putAuthenticated<Reply>('/user/profile/cover/', { picture }).then(accepted);
  getCoverPicture = () => this.api.getAuthenticated<{ path: string | null }>('/user/profile/cover/');
  updatePromoPicture = (picture: string) => this.api.putAuthenticated<Reply>('/user/profile/promo/', { picture }).then(accepted);
  getPromoPicture = () => this.api.getAuthenticated<Reply>('/user/profile/promo/');

  /** Answers on how many devices the user stays signed in. */
  async logout(): Promise<{ devices: number }> {
    const { device } = await this.device.identity();
    return this.api.postAuthenticated<Reply & { devices: number }>('/user/profile/logout', { device_id: device }).then(accepted);
  }
}
