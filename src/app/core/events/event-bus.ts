import { Service } from '@angular/core';
import { type End, Listeners } from '../../platform/listeners';
import type { Topics } from './topics';

type Payload<K extends keyof Topics> = Topics[K] extends void ? [] : [payload: Topics[K]];

/** Tells what has happened, to whom it may concern; what lasts is in a `Holder`. Nothing is replayed to later subscribers. */
@Service()
export class EventBus {
  private readonly listeners = new Listeners<Topics>();

  publish<K extends keyof Topics>(topic: K, ...payload: Payload<K>): void {
    this.listeners.deliver(topic, payload[0] as Topics[K]);
  }

  subscribe<K extends keyof Topics>(topic: K, handler: (payload: Topics[K]) => void): End {
    return this.listeners.add(topic, handler);
  }

  handlerCounts(): Record<string, number> {
    return this.listeners.count();
  }
}
