/*
 * Opens the two account menus as popovers and passes on what they answer. Each menu's page is
 * imported when it is first needed, while its answer type is imported as a type alone, so this
 * service does not pull the pages in at start.
 */
import { inject, Service } from '@angular/core';
import type { UserRecord } from '@contract/records';
import { Overlays } from '../../core/panels/overlays';
import type { UserAction } from '../dropdown-user-actions/dropdown-user-actions.page';
import type { OwnAccountAction } from '../dropdown-user-extra-actions/dropdown-user-extra-actions.page';

/** Small menus at the tapped control. They answer the choice; carrying it out is up to whoever asked. */
@Service()
export class ActionMenus {
  private readonly overlays = inject(Overlays);

  forUser(user: UserRecord, event: Event): Promise<UserAction | undefined> {
    // Undefined means that no action was chosen, so callers have to allow for it.
    return this.overlays.popover(
      () => import('../dropdown-user-actions/dropdown-user-actions.page').then(m => m.DropdownUserActionsPage), { inputs: { user }, event });
  }

  forOwnAccount(event: Event): Promise<OwnAccountAction | undefined> {
    return this.overlays.popover(
      () => import('../dropdown-user-extra-actions/dropdown-user-extra-actions.page').then(m => m.DropdownUserExtraActionsPage), { event });
  }
}
