import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import type { BackendEvents } from '@contract/events';
import { isConnectionPage } from '../../calls/shared/connection-pages';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { SocketChannel } from '../../core/events/socket-channel';
import { afterStart } from '../../core/panels/after-start';
import { Device } from '../../platform/device';
import { type End, Subscriptions } from '../../platform/listeners';
import { Jobs } from './jobs.service';

/** Jobs that somebody asks for, and those that were agreed on in a chat. */
@Service()
export class JobHandlers implements RoomHandlers {
  private readonly jobs = inject(Jobs);
  private readonly socket = inject(SocketChannel);
  private readonly device = inject(Device);
  private readonly router = inject(Router);

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.socket.on('location-connection-start', record => this.quietly(this.receive(record))),
      this.socket.on('request-connection-drovante-client-from-make-deal', offer =>
        offer.drovantion_type === 'person' && !isConnectionPage(this.router.url) && this.quietly(this.jobs.startAgreed(offer))),
    );
    // The network may be weak in the moment when somebody asks.
    this.quietly(afterStart().then(() => import('../location-drovante/location-drovante.page')));
    return () => subscriptions.end();
  }

  /** What fails here is found waiting at the next start, or ends by itself. */
  private quietly(step: Promise<unknown>): void {
    step.catch(() => undefined);
  }

  private async receive({ uuid, caller, from_make_deal }: BackendEvents['location-connection-start']): Promise<void> {
    if (uuid != null && uuid !== `${(await this.device.identity()).uuid}`) return;
    await this.jobs.receive(Number(caller), from_make_deal);
  }
}
