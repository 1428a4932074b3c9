import { inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { LatestTap } from '../../core/events/latest-tap';
import { Pages } from '../../core/pages/pages';
import { Layers } from '../../core/panels/layers';
import { isNobody } from '../../core/requests/api.service';
import { injectLater } from '../../platform/inject-later';
import { Toasts } from '../../ui/toasts';

const CARD = 'user-profile';

/** Shows another user's profile over whatever is open; there is one at a time. */
@Service()
export class ProfileCard {
  private readonly layers = inject(Layers);
  private readonly taps = inject(LatestTap);
  private readonly pages = inject(Pages);
  private readonly toasts = inject(Toasts);
  private readonly database = injectLater(() => import('../../core/database/app-database').then(m => m.AppDatabase));

  /** Over when it is closed, or when the user has been told why it doesn't open. */
  async open(person: UserRecord | Promise<UserRecord> | number): Promise<void> {
    const user = await this.taps.of(() => this.load(person));
    if (!user) return;
    const load = () => import('./user-profile/user-profile.component').then(m => m.UserProfileComponent);
    await this.layers.open(CARD, () => this.taps.of(load), { host: 'tabs', kind: 'page', inputs: { clientViewDataInput: user } });
  }

  private async load(person: UserRecord | Promise<UserRecord> | number): Promise<UserRecord | null> {
    try {
      if (typeof person !== 'number') return await person;
      const { current } = this.pages;
      const user = await (await this.database()).users.loadUserById(person);
      // They have gone to another page meanwhile.
      if (this.pages.current !== current) return null;
      // A notice may have told them of something new: the profile reads itself again.
      return { ...user, may_be_old: true };
    } catch (error) {
      void this.toasts.failure(error, isNobody(error) ? 'uzytkownikNieIstnieje' : undefined);
      return null;
    }
  }
}
