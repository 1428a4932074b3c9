import { inject, Service } from '@angular/core';
import { EventBus } from './event-bus';

/**
 * What a tap opens may have to be loaded first. Of several taps meanwhile the latest alone counts, and none after the
 * session has ended.
 */
@Service()
export class LatestTap {
  private readonly bus = inject(EventBus);
  private latest: object | null = null;

  constructor() {
    this.bus.subscribe('session:ended', () => this.latest = null);
  }

  /** Answers what was loaded, or null when the tap doesn't count any more or nothing came, which the app says. */
  async of<T>(load: () => Promise<T>): Promise<T | null> {
    const tap = this.latest = {};
    try {
      const loaded = await load();
      return this.latest === tap ? loaded : null;
    } catch {
      this.bus.publish('app:panel-missing');
      return null;
    }
  }
}
