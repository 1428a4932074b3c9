import { inject, Service } from '@angular/core';
import type { MapMarker } from '@contract/replies';
import { KeyValueStore } from '../storage/key-value-store';
import type { StoredValues } from '../storage/stored-values';

/** The parameters that a page with an address finds when it opens, one slot for each kind. Panels have inputs. */
export interface NavParams {
  'nav-params': Record<string, unknown>;
  'nav-params-map-single-user': { userObject: MapMarker['user'] };
  /** Km. */
  'nav-params-select-distance': { distance: string | number };
}

export type ParamSlot = keyof NavParams;

/** Page parameters outlive page changes and restarts. A slot keeps its value until it is written again. */
@Service()
export class NavParamsService {
  private readonly storage = inject(KeyValueStore);

  /** Wait for it before the page opens. */
  write<K extends ParamSlot>(slot: K, params: NavParams[K] | null): Promise<void> {
    return this.storage.set(slot, params as StoredValues[K]);
  }

  read<K extends ParamSlot>(slot: K): Promise<NavParams[K] | null> {
    return this.storage.get(slot);
  }
}
