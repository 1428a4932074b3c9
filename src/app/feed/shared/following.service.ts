import { inject, Service, signal } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { EventBus } from '../../core/events/event-bus';
import { Layers } from '../../core/panels/layers';
import { Overlays } from '../../core/panels/overlays';
import { injectLater } from '../../platform/inject-later';
import { Toasts } from '../../ui/toasts';
import { ApiFavourites } from './api-favourites';

const TOAST_MS = 1_200;

/** Follows users and stops following them; the lists, the cards and the cache hear of it once the backend has agreed. */
@Service()
export class Following {
  private readonly api = inject(ApiFavourites);
  private readonly overlays = inject(Overlays);
  private readonly layers = inject(Layers);
  private readonly toasts = inject(Toasts);
  private readonly bus = inject(EventBus);
  private readonly database = injectLater(() => import('../../core/database/app-database').then(m => m.AppDatabase));
  private readonly beginning = signal<ReadonlySet<number>>(new Set());

  /** Whether their follow is on its way. */
  isBeginning(id: number): boolean {
    return this.beginning().has(id);
  }

  /** Answers whether the user is followed now. It takes no second tap. */
  async follow(user: Pick<UserRecord, 'id' | 'followers'>): Promise<boolean> {
    const { id } = user;
    if (this.isBeginning(id)) return false;
    this.beginning.update(ids => new Set(ids).add(id));
    try {
      await this.api.addFavourite(id);
    } catch (error) {
      void this.toasts.failure(error, 'uzytkownikNieZostalDodanydoUlubionych');
      return false;
    } finally {
      this.beginning.update(ids => new Set([...ids].filter(other => other !== id)));
    }
    this.bus.publish('user:followed', id);
    void this.remember(user, true);
    void this.toasts.show('uzytkownikZostalDodanydoUlubionych', TOAST_MS);
    return true;
  }

  /** Asks first. Answers true when the user is no longer followed. */
  async unfollow(user: Pick<UserRecord, 'id' | 'nick' | 'followers'>): Promise<boolean> {
    const unfollowed = await this.overlays.ask(
      () => import('../modal-remove-from-favourites/modal-remove-from-favourites.page').then(m => m.ModalRemoveFromFavouritesPage),
      { user },
    );
    if (!unfollowed) return false;
    void this.toasts.show('uzytkownikZostalUsunietyZUlubionych');
    this.bus.publish('user:unfollowed', user.id);
    void this.remember(user, false);
    return true;
  }

  /** For which news of a followed user a push arrives. */
  choosePushes(user: UserRecord): Promise<void> {
    return this.layers.open('push-settings-panel',
      () => import('../push-settings-panel/push-settings-panel.component').then(m => m.PushSettingsPanelComponent), { inputs: { user } });
  }

  private async remember({ id, followers }: Pick<UserRecord, 'id' | 'followers'>, followed: boolean): Promise<void> {
    const { users } = await this.database();
    // Only profiles tell how many there are.
    if (followers === undefined) await users.updateUserInFavourite(id, followed);
    else await users.updateUserInFavouriteAndFollowers(id, followed, Math.max(0, followers + (followed ? 1 : -1)));
  }
}
