import { Service } from '@angular/core';

/** Keeps the screen lit while somebody waits for an answer or works on a job. */
@Service()
export class ScreenLock {
  private wanted = false;
  private sentinel: WakeLockSentinel | null = null;

  constructor() {
    // The browser takes the lock back whenever the page is hidden.
    document.addEventListener('visibilitychange', () => {
      if (this.wanted && !document.hidden) void this.prevent();
    });
  }

  async prevent(): Promise<void> {
    this.wanted = true;
    this.sentinel ??= await navigator.wakeLock?.request('screen') ?? null;
    this.sentinel?.addEventListener('release', () => this.sentinel = null);
    if (!this.wanted) await this.allow();
  }

  async allow(): Promise<void> {
    this.wanted = false;
    await this.sentinel?.release();
  }
}
