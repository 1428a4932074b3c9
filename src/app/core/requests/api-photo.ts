import { inject, Service } from '@angular/core';
import type { PhotoEntry, Reply } from '@contract/records';
import type { AccountSide } from '@contract/replies';
import { accepted, ApiService, query } from './api.service';

/** Gallery photos. Load the gallery again after a change. */
@Service()
export class ApiPhoto {
  private readonly api = inject(ApiService);

  getProfilePhotos = () => this.api.getAuthenticated<{ photos: PhotoEntry[] }>('/user/photo/');
  getProfilePhotosByUser = (userId: number) => this.api.getAuthenticated<{ photos: PhotoEntry[] }>(`/user/photo/${userId}`);
  /** `picture` is a data address. */
  save = (picture: string, type: AccountSide) =>
    this.api.postAuthenticated<Reply>(`/user/photo/${query({ type })}`, { picture }).then(accepted);
  delete = (photoId: number, type: AccountSide) =>
    this.api.deleteAuthenticated<Reply>(`/user/photo/${photoId}${query({ type })}`).then(accepted);
}
