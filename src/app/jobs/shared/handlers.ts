import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import type { BackendEvents } from '@contract/events';
import { isConnectionPage } from '../../calls/shared/connection-pages';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { SocketChannel } from '../../core/events/socket-channel';
import { ApiProfile } from '../../core/requests/api-profile';
import { AppWindow } from '../../platform/app-window';
import { Device } from '../../platform/device';
import { type End, Subscriptions } from '../../platform/listeners';
import { Jobs } from './jobs.service';

const SAME_MS = 10_000;

/** Jobs that somebody asks for, and those that were agreed on in a chat. */
@Service()
export class JobHandlers implements RoomHandlers {
  private readonly jobs = inject(Jobs);
  private readonly profiles = inject(ApiProfile);
  private readonly socket = inject(SocketChannel);
  private readonly device = inject(Device);
  private readonly window = inject(AppWindow);
  private readonly router = inject(Router);
  private readonly bus = inject(EventBus);
  /** The same job may also be found waiting, and that doesn't tell that it was agreed on in the chat. */
  private agreed = { client: 0, until: 0 };

  start(): End {
    const subscriptions = new Subscriptions();
    subscriptions.add(
      this.socket.on('location-connection-start', record => this.quietly(this.receive(record))),
      this.socket.on('request-connection-drovante-client-from-make-deal', offer =>
        offer.drovantion_type === 'person' && !isConnectionPage(this.router.url) && this.quietly(this.jobs.startAgreed(offer))),
      this.bus.subscribe('job:waiting', ({ caller, from_make_deal }) => this.quietly(this.show(caller.id, from_make_deal))),
    );
    return () => subscriptions.end();
  }

  /** What fails here is found waiting at the next start, or ends by itself. */
  private quietly(step: Promise<unknown>): void {
    step.catch(() => undefined);
  }

  private async receive({ uuid, caller, from_make_deal }: BackendEvents['location-connection-start']): Promise<void> {
    if (uuid != null && uuid !== `${(await this.device.identity()).uuid}`) return;
    if (from_make_deal) this.agreed = { client: Number(caller), until: Date.now() + SAME_MS };
    await this.show(Number(caller), from_make_deal);
  }

  private async show(caller: number, from_make_deal?: boolean): Promise<void> {
    const { user } = await this.profiles.getProfileByUserId(caller);
    // While the summary of another one is open it waits: the app starts anew after that.
    if (isConnectionPage(this.router.url)) return;
    if (this.window.isInBackground()) this.window.bringToFront();
    const { client, until } = this.agreed;
    await this.jobs.receive(user, from_make_deal || (caller === client && Date.now() < until));
  }
}
