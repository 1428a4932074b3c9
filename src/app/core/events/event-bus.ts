import { Service } from '@angular/core';
import { type End, Listeners } from '../../platform/listeners';
import type { Topics } from './topics';

type Payload<K extends keyof Topics> = Topics[K] extends void ? [] : [payload: Topics[K]];

interface Kept {
  topic: keyof Topics;
  /** The tap, or other touch of a person, that it was published for. */
  tap: UIEvent | null;
  publish(): void;
}

/**
 * Tells what has happened, to whom it may concern; what lasts is in a `Holder`. Nothing is replayed to later subscribers, but for
 * what is kept at a start.
 */
@Service()
export class EventBus {
  private readonly listeners = new Listeners<Topics>();
  private kept: Kept[] | null = null;

  publish<K extends keyof Topics>(topic: K, ...payload: Payload<K>): void {
    if (this.kept && !this.listeners.has(topic)) this.keep(topic, () => this.publish(topic, ...payload));
    else this.listeners.deliver(topic, payload[0] as Topics[K]);
  }

  subscribe<K extends keyof Topics>(topic: K, handler: (payload: Topics[K]) => void): End {
    return this.listeners.add(topic, handler);
  }

  /** On a slow phone the first page is there seconds before those who answer it: what nobody hears waits for them. */
  keepUnheard(): void {
    this.kept = [];
  }

  /** What still nobody hears waits on while some of them `areMissing`. */
  publishKept(areMissing = false): void {
    const kept = this.kept ?? [];
    const isUnheard = ({ topic }: Kept): boolean => areMissing && !this.listeners.has(topic);
    this.kept = areMissing ? kept.filter(isUnheard) : null;
    for (const each of kept) if (!isUnheard(each)) each.publish();
  }

  dropKept(): void {
    this.kept = null;
  }

  handlerCounts(): Record<string, number> {
    return this.listeners.count();
  }

  /** Who taps again, since nothing happens, wants the latest alone. */
  private keep(topic: keyof Topics, publish: () => void): void {
    const tap = window.event instanceof UIEvent ? window.event : null;
    const others = this.kept!.filter(earlier => !tap || !earlier.tap || earlier.tap === tap);
    this.kept = [...others, { topic, tap, publish }];
  }
}
