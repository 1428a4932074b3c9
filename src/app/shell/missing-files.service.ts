import { inject, Service } from '@angular/core';
import { RINGING } from '@contract/times';
import { EventBus } from '../core/events/event-bus';
import { StartGate } from '../core/helpers/start-gate';
import { UserProvider } from '../core/users/user-provider';
import { AppWindow } from '../platform/app-window';
import { Toasts } from '../ui/toasts';

/** In a browser, what opens for the first time comes over the network. It may be away, or the server may have a newer app by now. */
@Service()
export class MissingFiles {
  private readonly bus = inject(EventBus);
  private readonly gate = inject(StartGate);
  private readonly window = inject(AppWindow);
  private readonly toasts = inject(Toasts);
  private readonly user = inject(UserProvider);

  begin(): void {
    this.bus.subscribe('app:panel-missing', () => {
      void this.toasts.failure(null);
      void this.startAnew().catch(() => undefined);
    });
  }

  /** Only where it helps: not every browser fetches again what failed once. */
  private async startAnew(): Promise<void> {
    const isOutdated = await this.isOutdated();
    await this.gate.whenFree();
    // It may ring again by itself meanwhile.
    if (isOutdated || (await this.isAwaited() && this.gate.isFree())) this.window.restart();
  }

  private async isOutdated(): Promise<boolean> {
    const page = await fetch('/', { cache: 'no-store' }).then(reply => reply.text(), () => '');
    const latest = /main-[\w-]+\.js/.exec(page)?.[0];
    return !!latest && !document.querySelector(`script[src*="${latest}"]`);
  }

  /** Somebody calls or asks for the user, who has no screen to answer them: a start finds them waiting. One for each is enough. */
  private async isAwaited(): Promise<boolean> {
    if (performance.now() < RINGING.backend * 1000) return false;
    await this.user.getMyAccountAndData();
    return !!this.user.currentUser().pendingConnectionStatus;
  }
}
