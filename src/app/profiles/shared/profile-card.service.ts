import { inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { Layers } from '../../core/panels/layers';

const CARD = 'user-profile';

/** Shows another user's profile over whatever is open; there is one at a time. */
@Service()
export class ProfileCard {
  private readonly layers = inject(Layers);

  /** Over when it is closed. */
  open(user: UserRecord): Promise<void> {
    return this.layers.open(CARD, () => import('./user-profile/user-profile.component').then(m => m.UserProfileComponent),
      { host: 'tabs', kind: 'page', inputs: { clientViewDataInput: user } });
  }

  close(): void {
    this.layers.close(CARD);
  }
}
