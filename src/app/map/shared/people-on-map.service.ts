import { inject, Service, signal } from '@angular/core';
import type { PushExtras } from '@contract/records';
import { Pages } from '../../core/pages/pages';
import { KeyValueStore } from '../../core/storage/key-value-store';

/** Leads the map to those who have shown where they are. */
@Service()
export class PeopleOnMap {
  private readonly storage = inject(KeyValueStore);
  private readonly pages = inject(Pages);
  /** Changes with each of them, so that a map which is shown already looks who it is. */
  readonly asked = signal(0);

  async show(place: PushExtras): Promise<void> {
    await this.storage.set('push_map_new_location', place);
    this.asked.update(count => count + 1);
    await this.pages.openTab('maps');
  }
}
