import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import type { AcceptedOffer } from '@contract/events';
import { AppDatabase } from '../../core/database/app-database';
import { EventBus } from '../../core/events/event-bus';
import type { RoomHandlers } from '../../core/events/room-handlers';
import { SocketChannel } from '../../core/events/socket-channel';
import { Pages } from '../../core/pages/pages';
import { afterStart } from '../../core/panels/after-start';
import { UserProvider } from '../../core/users/user-provider';
import { AppWindow } from '../../platform/app-window';
import { ENVIRONMENT } from '../../platform/environment';
import { type End, Subscriptions } from '../../platform/listeners';
import { NativeBridge } from '../../platform/native-bridge';
import { Covers } from '../../shell/shared/covers.service';
import { OwnPresence } from '../../shell/shared/own-presence.service';
import { ApiTransaction } from '../../wallet/shared/api-transaction';
import { CallRequest } from '../request/call-request.service';
import { IncomingCall } from '../request/incoming-call.service';
import { OutgoingCall } from '../request/outgoing-call.service';
import { PendingConnections } from '../request/pending-connections.service';
import { Calls } from './calls.service';
import { isConnectionPage } from './connection-pages';
import { Goodbyes } from './goodbyes.service';
import { PairPresence } from './pair-presence.service';

/** After a return to the app the network takes a moment. */
const RETURN_MS = 500;
/** After a lost connection, what had to wait for it is said first: a call may have ended here, or have been declined. */
const RECONNECTED_MS = 3_000;

/** Calls that somebody places, calls that come in, and those that wait when the app comes back. */
@Service()
export class CallHandlers implements RoomHandlers {
  private readonly request = inject(CallRequest);
  private readonly outgoing = inject(OutgoingCall);
  private readonly incoming = inject(IncomingCall);
  private readonly pending = inject(PendingConnections);
  private readonly calls = inject(Calls);
  private readonly own = inject(UserProvider);
  private readonly goodbyes = inject(Goodbyes);
  private readonly database = inject(AppDatabase);
  private readonly presence = inject(PairPresence);
  private readonly transactions = inject(ApiTransaction);
  private readonly ownPresence = inject(OwnPresence);
  private readonly covers = inject(Covers);
  private readonly router = inject(Router);
  private readonly pages = inject(Pages);
  private readonly window = inject(AppWindow);
  private readonly native = inject(NativeBridge);
  private readonly socket = inject(SocketChannel);
  private readonly bus = inject(EventBus);
  private readonly environment = inject(ENVIRONMENT);

  start(): End {
    const subscriptions = new Subscriptions();
    const comeBack = () => this.pending.showIn(RETURN_MS);
    let timer: ReturnType<typeof setTimeout> | undefined;
    subscriptions.add(
      this.socket.onConnected(again => {
        clearTimeout(timer);
        // On a slow network somebody may have called after `takeUp` had asked, and before anything could be heard.
        if (!again) return comeBack();
        timer = setTimeout(() => this.isBusyHere() || this.quietly(this.lookElsewhere()), RECONNECTED_MS);
      }),
      () => clearTimeout(timer),
      // Nobody pays for time in which nothing is seen.
      this.goodbyes.start(this.request.ownId),
      () => this.pending.forget(),
      this.native.on('app_drovante_video_twice', () => this.outgoing.send()),
      this.socket.on('connection-cancel', ({ hourly_price }) => hourly_price !== undefined && this.outgoing.callAnew()),
      this.bus.subscribe('call:called-off', () => void this.pages.changeTab('start')),

      // A running call hears this in our place.
      this.socket.on('show-technical-break', () => this.request.forget()),

      // The request's own screen ends with it.
      this.socket.on('connection-cancel-by-server', () => isConnectionPage(this.router.url) || this.presence.freeMyself()),

      this.socket.on('connection-start', ({ caller, platform }) => this.quietly(this.incoming.receive(Number(caller), platform))),
      this.bus.subscribe('my-account:status', status => status === 'taken' && this.calls.showPending()),
      this.native.on('connection_messages', comeBack),
      this.native.on('in_person_messages', comeBack),
      this.window.onLeaveBackground(comeBack),
      this.native.on('canceled_connection', () => this.request.current()?.side === 'called' && this.request.end('endedByOthers')),

      this.socket.on('request-connection-drovante-client-from-make-deal', offer => this.quietly(this.startAgreed(offer))),
      this.bus.subscribe('job:starting', () => this.request.forget()),
      () => this.request.forget(),
    );
    this.quietly(this.takeUp());
    // The network may be weak in the moment of a call.
    if (!this.environment.nativeCallScreens) void afterStart().then(() => (['called', 'caller'] as const).forEach(side => this.request.prepare(side)));
    return () => subscriptions.end();
  }

  /** What fails here rings again by another way, or not at all: nothing on the screen waits for it. */
  private quietly(step: Promise<unknown>): void {
    step.catch(() => undefined);
  }

  /** Who called while the app was starting has been waiting since. */
  private async takeUp(): Promise<void> {
    const { pendingConnectionStatus, pendingConnection } = this.own.currentUser();
    // The account, which has just been read, knows it first. On the phone's own screen the call may have been answered since.
    const rings = pendingConnectionStatus && pendingConnection?.type === 'video' && !this.environment.nativeCallScreens;
    if (rings) this.quietly(this.incoming.show(pendingConnection.caller));
    await this.lookElsewhere();
  }

  /** Also where the phone draws the call itself. */
  private isBusyHere(): boolean {
    return this.request.isBusy() || this.covers.isNativeCallOpen();
  }

  /** Unless somebody waits, "taken" means a connection on another device. */
  private async lookElsewhere(): Promise<void> {
    const [isWaiting, status] = await Promise.all([this.pending.show(), this.ownPresence.refresh()]);
    if (status !== 'taken' || isWaiting) return;
    // The app may have died before it could say that it was over. Nobody rings here, so one that goes on has no transaction.
    const { connection, transaction } = await this.transactions.latest();
    // Its goodbye may have been heard while this was asked.
    if (this.isBusyHere() || this.own.currentUser().status_title !== 'taken') return;
    if (connection && !transaction) this.covers.showTaken();
    else this.presence.freeMyself();
  }

  private async startAgreed(offer: AcceptedOffer): Promise<void> {
    if (offer.drovantion_type !== 'video') return;
    const user = await this.database.users.loadUserById(offer.person_drovante);
    await this.outgoing.call({ ...user, source: 'make-deal', drovantion_price: offer.drovantion_price });
  }
}
