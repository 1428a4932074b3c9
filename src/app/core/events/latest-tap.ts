import { inject, Service } from '@angular/core';
import type { End } from '../../platform/listeners';
import { Opened } from '../panels/opened';
import { EventBus } from './event-bus';

/**
 * What a tap opens may have to be loaded first. Of several taps meanwhile the latest alone counts, and none after Back was
 * pressed or the session has ended.
 */
@Service()
export class LatestTap {
  private readonly bus = inject(EventBus);
  private readonly opened = inject(Opened);
  private latest: End | null = null;

  constructor() {
    this.bus.subscribe('session:ended', () => this.forget());
  }

  /** Answers what was loaded, or null when the tap doesn't count any more or nothing came, which the app says. */
  async of<T>(load: () => Promise<T>): Promise<T | null> {
    this.forget();
    const tap = this.latest = this.opened.add({ dismiss: () => this.forget() });
    try {
      const loaded = await load();
      return this.latest === tap ? loaded : null;
    } catch {
      this.bus.publish('app:panel-missing');
      return null;
    } finally {
      tap();
    }
  }

  forget(): void {
    this.latest?.();
    this.latest = null;
  }
}
