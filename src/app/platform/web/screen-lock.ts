import { Service } from '@angular/core';

/** Keeps the screen lit while somebody waits for an answer or works on a job. */
@Service()
export class ScreenLock {
  private wanted = false;
  private sentinel: WakeLockSentinel | null = null;
  /** One change after another: of two locks taken at once, one would never be given back. */
  private lastChange: Promise<void> = Promise.resolve();

  constructor() {
    // The browser takes the lock back whenever the page is hidden.
    document.addEventListener('visibilitychange', () => {
      if (this.wanted && !document.hidden) void this.prevent();
    });
  }

  prevent(): Promise<void> {
    return this.want(true);
  }

  allow(): Promise<void> {
    return this.want(false);
  }

  private want(wanted: boolean): Promise<void> {
    this.wanted = wanted;
    // A browser refuses the lock to a hidden page, or when the battery is low.
    return this.lastChange = this.lastChange.then(() => this.change()).catch(() => undefined);
  }

  private async change(): Promise<void> {
    if (!this.wanted) await this.sentinel?.release();
    else if (!this.sentinel) {
      this.sentinel = await navigator.wakeLock?.request('screen') ?? null;
      this.sentinel?.addEventListener('release', () => this.sentinel = null);
    }
  }
}
