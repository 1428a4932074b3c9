import { inject, Service } from '@angular/core';
import type { Collections } from './cached-records';
import { Collection } from './collection';
import { PersistedCollections } from './persisted-collections';

/** The collections of the local database, each opened when it is first asked for. */
@Service()
export class DocumentStore {
  private readonly persisted = inject(PersistedCollections);
  private readonly opened = new Map<keyof Collections, Collection<object>>();

  collection<K extends keyof Collections>(name: K): Collection<Collections[K]> {
    let collection = this.opened.get(name);
    if (!collection) this.opened.set(name, collection = new Collection(name, this.persisted));
    return collection as unknown as Collection<Collections[K]>;
  }
}
