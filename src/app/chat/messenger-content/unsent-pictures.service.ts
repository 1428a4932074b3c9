import { inject, Service, signal } from '@angular/core';
import { StartGate } from '../../core/helpers/start-gate';
import type { ChatItem } from './chat-item';

/** Own pictures that the backend doesn't have yet. They outlive the conversation that they were chosen in. */
@Service()
export class UnsentPictures {
  readonly all = signal<readonly { item: ChatItem; picture: Blob }[]>([]);

  constructor() {
    inject(StartGate).wait(() => this.all().some(({ item }) => item.state === 'waiting'));
  }

  add(item: ChatItem, picture: Blob): void {
    this.all.update(all => [...all, { item, picture }]);
  }

  mark(key: string, state: ChatItem['state']): void {
    this.all.update(all => all.map(({ item, picture }) => ({ item: item.key === key ? { ...item, state } : item, picture })));
  }

  remove(key: string): void {
    this.all.update(all => all.filter(({ item }) => item.key !== key));
  }
}
