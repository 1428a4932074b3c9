/*
 * Keeps other users' records in the `users` collection and answers from there before asking the
 * server. Fetched and saved records both pass through `keep`, which merges them into what is known
 * under the same user id. The update methods only patch records that are already stored, so a
 * change to an unknown user has no effect and raises no error.
 */
import { inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import type { Presence, ShownPresence } from '@contract/words';
import { ApiProfile } from '../requests/api-profile';
import { GlobalVar } from '../users/global-var';
import type { CachedUser } from './cached-records';
import { copy, type Patch, type Stored } from './collection';
import { DocumentStore } from './document-store';

/** Other users, as listings and profiles brought them. */
@Service()
export class CachedUsers {
  private readonly users = inject(DocumentStore).collection('users');
  private readonly profiles = inject(ApiProfile);
  private readonly globalVar = inject(GlobalVar);

  saveUserProfile = async (user: UserRecord): Promise<void> => {
    await this.keep(user);
    // `keep` ends when the record is in memory; this also waits for the delayed save.
    await this.users.written();
  };

  loadUserById = async (id: number): Promise<UserRecord> => {
    // A cached record is answered whatever its age. The server is asked only when there is none.
    const cached = await this.users.first(of(id));
    if (cached) return cached.content;
    const { user } = await this.profiles.getProfileByUserIdExposeByFinder(id);
    await this.keep(user);
    return user;
  };

  /** Pictures change more often than the rest; the cache keeps its own. */
  loadUserByIdWithCurrentProfileImage = async (id: number): Promise<UserRecord> => {
    const { promo, path_promo, path_promo_video, path_promo_video_webm, path_promo_small, ...images } =
      await this.profiles.getCurrentImages(id);
    const { path, path_thumbnail, push_image } = images;
    // The JSON copy drops promo fields that are undefined, so the cached ones survive the spread
    // below. The three picture fields are set directly and replace the cached values even when
    // undefined.
    const promos = copy({ promo, path_promo, path_promo_video, path_promo_video_webm, path_promo_small });
    return { ...await this.loadUserById(id), ...promos, path, path_thumbnail, push_image };
  };

  /** The first cards of a feed list, for the time until the server answers. */
  getUsers = async (list: string): Promise<Stored<CachedUser>[]> => {
    const ownId = await this.globalVar.getUserId();
    return this.users.find(
      user => isIn(list)(user) && user.user_id !== ownId && position(user) > 0,
      { orderBy: position, ascending: true, limit: 10 },
    );
  };

  checkIfUsersExistsInLocalDatabase = async (list: string): Promise<boolean> => !!await this.users.first(isIn(list));

  /**
   * A missing or null `followed` counts as true; only false clears the flag.
   */
  updateUserInFavourite = (id: number, followed?: boolean | null): Promise<void> =>
    this.updateUserDataById(id, { is_in_my_favourite: followed ?? true });

  updateUserInFavouriteAndFollowers = (id: number, followed: boolean | null | undefined, followers: number): Promise<void> =>
    this.updateUserDataById(id, { is_in_my_favourite: followed ?? true, followers });

  changeUserStatusById = (id: number, status: Presence, status_title: ShownPresence): Promise<void> =>
    this.updateUserDataById(id, { status, status_title });

  updateUserDataById = (id: number, content: Patch<UserRecord>): Promise<void> => this.users.update(of(id), { content });

  removeUser = (id: number): Promise<void> => this.users.remove(of(id));

  clearUsersList = (): Promise<void> => this.users.replace();

  /** A newer record updates the fields it has and keeps the rest: a card doesn't wipe out a full profile. */
  private keep(user: UserRecord): Promise<void> {
    // An existing record keeps its `_id` and its first `createTime`. Content merges one level
    // deep, so a nested object or list is replaced whole.
    return this.users.put(of(user.id), { user_id: user.id, content: user, createTime: Date.now() },
      (known, { content }) => ({ ...known, content: { ...known.content, ...content } }));
  }
}

const of = (id: number) => (user: CachedUser) => user.user_id === id;
/**
 * `'favourite'` wants true and any other name wants false; a record without the flag is in
 * neither.
 */
const isIn = (list: string) => (user: CachedUser) => user.content.is_in_my_favourite === (list === 'favourite');
/**
 * A missing position counts as 0, which `getUsers` leaves out.
 */
const position = (user: CachedUser) => user.content.order_position ?? 0;
