import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { RINGING } from '@contract/times';
import { EventBus } from '../core/events/event-bus';
import { servedApp } from '../core/helpers/served-app';
import { StartGate } from '../core/helpers/start-gate';
import { UserProvider } from '../core/users/user-provider';
import { AppWindow } from '../platform/app-window';
import { pause } from '../platform/pause';
import { Toasts } from '../ui/toasts';

const AGAIN_MS = 3_000;

/** In a browser, what opens for the first time comes over the network. It may be away, or the server may have a newer app by now. */
@Service()
export class MissingFiles {
  private readonly bus = inject(EventBus);
  private readonly gate = inject(StartGate);
  private readonly window = inject(AppWindow);
  private readonly toasts = inject(Toasts);
  private readonly user = inject(UserProvider);
  private readonly router = inject(Router);
  /** As the browser was given it. The router forgets it with a first page that doesn't come. */
  private readonly address = location.href;
  private failures = 0;

  begin(): void {
    this.bus.subscribe('app:panel-missing', () => {
      this.failures++;
      void this.toasts.failure(null);
      void (this.hasPage() ? this.startAnew() : this.startOver()).catch(() => undefined);
    });
  }

  /** On which somebody can tap again. The init page is empty by then. */
  private hasPage(): boolean {
    return this.router.navigated && !this.router.url.startsWith('/init');
  }

  private async startOver(): Promise<void> {
    // Without the server a browser would show its own error.
    do await pause(AGAIN_MS); while (!await servedApp());
    if (!this.hasPage()) this.window.restart(this.address);
  }

  /** Only where it helps: most browsers fetch with the next tap what failed once. */
  private async startAnew(): Promise<void> {
    const served = await servedApp();
    // Firefox never does. Should a file be missing for good, not each tap on it starts the app anew.
    const isStuck = !!served && this.failures > 1 && /Firefox/.test(navigator.userAgent);
    await this.gate.whenFree();
    // It may ring again by itself meanwhile.
    if (served === 'newer' || isStuck || (await this.isAwaited() && this.gate.isFree())) this.window.restart();
  }

  /** Somebody calls or asks for the user, who has no screen to answer them: a start finds them waiting. One for each is enough. */
  private async isAwaited(): Promise<boolean> {
    if (performance.now() < RINGING.backend * 1000) return false;
    await this.user.getMyAccountAndData();
    return !!this.user.currentUser().pendingConnectionStatus;
  }
}
