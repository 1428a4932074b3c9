import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular';
import type { AcceptedOffer } from '@contract/events';
import { AppDatabase } from '../../core/database/app-database';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { SocketChannel } from '../../core/events/socket-channel';
import { AppWindow } from '../../platform/app-window';
import { type End, Subscriptions } from '../../platform/listeners';
import { NativeBridge } from '../../platform/native-bridge';
import { OwnPresence } from '../../shell/shared/own-presence.service';
import { ApiTransaction } from '../../wallet/shared/api-transaction';
import { CallRequest } from '../request/call-request.service';
import { IncomingCall } from '../request/incoming-call.service';
import { OutgoingCall } from '../request/outgoing-call.service';
import { isConnectionPage } from './connection-pages';
import { Goodbyes } from './goodbyes.service';
import { PairPresence } from './pair-presence.service';

/** After a return to the app the network takes a moment. */
const RETURN_MS = 500;
const TAKEN_MS = 300;

/** Calls that somebody places, calls that come in, and those that wait when the app comes back. */
@Service()
export class CallHandlers implements RoomHandlers {
  private readonly request = inject(CallRequest);
  private readonly outgoing = inject(OutgoingCall);
  private readonly incoming = inject(IncomingCall);
  private readonly goodbyes = inject(Goodbyes);
  private readonly transactions = inject(ApiTransaction);
  private readonly database = inject(AppDatabase);
  private readonly presence = inject(PairPresence);
  private readonly ownPresence = inject(OwnPresence);
  private readonly router = inject(Router);
  private readonly navigation = inject(NavController);
  private readonly window = inject(AppWindow);
  private readonly native = inject(NativeBridge);
  private readonly socket = inject(SocketChannel);
  private readonly bus = inject(EventBus);

  start(): End {
    const subscriptions = new Subscriptions();
    let timer: ReturnType<typeof setTimeout> | undefined;
    const checkIn = (ms: number) => () => {
      clearTimeout(timer);
      timer = setTimeout(() => this.quietly(this.showPending()), ms);
    };
    subscriptions.add(
      // Nobody pays for time in which nothing is seen.
      this.goodbyes.start(this.request.ownId),
      () => clearTimeout(timer),
      this.native.on('app_drovante_video_twice', () => this.outgoing.send()),
      this.socket.on('connection-cancel', ({ hourly_price }) => hourly_price !== undefined && this.outgoing.callAnew()),
      this.bus.subscribe('app:drovante-video-close-waiting-status-canceled', () => void this.navigation.navigateRoot('start-tabs')),

      // A running call hears this in our place.
      this.socket.on('show-technical-break', () => this.request.forget()),

      // The request's own screen ends with it.
      this.socket.on('connection-cancel-by-server', () => isConnectionPage(this.router.url) || this.presence.freeMyself()),

      this.socket.on('connection-start', ({ caller, platform }) => this.quietly(this.incoming.receive(Number(caller), platform))),
      this.bus.subscribe('app:drovante-video-show-incoming', caller => this.quietly(this.incoming.show(caller))),
      this.bus.subscribe('app:check-pending-connection', checkIn(TAKEN_MS)),
      this.native.on('connection_messages', checkIn(RETURN_MS)),
      this.native.on('in_person_messages', checkIn(RETURN_MS)),
      this.window.onLeaveBackground(checkIn(RETURN_MS)),
      this.native.on('canceled_connection', () => this.request.current()?.side === 'called' && this.request.end('endedByOthers')),

      this.socket.on('request-connection-drovante-client-from-make-deal', offer => this.quietly(this.startAgreed(offer))),
      this.bus.subscribe('job:starting', () => this.request.forget()),
      () => this.request.forget(),
    );
    this.quietly(this.takeUp());
    return () => subscriptions.end();
  }

  /** What fails here rings again by another way, or not at all: nothing on the screen waits for it. */
  private quietly(step: Promise<unknown>): void {
    step.catch(() => undefined);
  }

  /** Who called while the app was starting has been waiting since. Otherwise "taken" means a connection on another device. */
  private async takeUp(): Promise<void> {
    const [isWaiting, status] = await Promise.all([this.showPending(), this.ownPresence.refresh()]);
    if (status === 'taken' && !isWaiting && !this.request.isBusy()) this.bus.publish('app:show-taken-status');
  }

  /** Answers whether somebody waits. */
  private async showPending(): Promise<boolean> {
    if (this.request.isOpen()) return true;
    const { status, connection } = await this.transactions.checkPendingConnection();
    if (status !== true || !connection) return false;
    if (connection.type === 'video') await this.incoming.show(connection.caller);
    else this.bus.publish('job:waiting', connection);
    return true;
  }

  private async startAgreed(offer: AcceptedOffer): Promise<void> {
    if (offer.drovantion_type !== 'video') return;
    const user = await this.database.users.loadUserById(offer.person_drovante);
    await this.outgoing.call({ ...user, source: 'make-deal', drovantion_price: offer.drovantion_price });
  }
}
