import { inject, Service } from '@angular/core';
import type { SearchParams, UserRecord } from '@contract/records';
import { Overlays } from '../../core/panels/overlays';

/** A search and what it has found so far. */
export interface FoundOnMap {
  params: SearchParams;
  /** The search in one line. */
  text: string;
  users: readonly UserRecord[];
  counter: number;
  counterActive: number;
}

/** Shows the users of a search on a map, over whatever is open. */
@Service()
export class SearchMap {
  private readonly overlays = inject(Overlays);

  /** Over when it is closed. */
  open(found: FoundOnMap): Promise<void> {
    return this.overlays.modal(() => import('../modal-map/modal-map.page').then(m => m.ModalMapPage), { inputs: { found }, isPage: true });
  }
}
