import { inject, Injectable, signal } from '@angular/core';
import { timerAt } from '@contract/clock';
import { ON_THE_WAY, RINGING, SILENCE } from '@contract/times';
import { DrovanteConnection } from '../../calls/shared/paid-connection/drovante-connection';
import { ApiUserStatus } from '../../core/requests/api-user-status';
import { UserProvider } from '../../core/users/user-provider';
import { Device } from '../../platform/device';
import { metresBetween } from '../../platform/geolocation';
import { type End, Subscriptions } from '../../platform/listeners';
import { pause } from '../../platform/pause';
import { Push } from '../../platform/push';
import { ApiTransaction } from '../../wallet/shared/api-transaction';
import type { DrovanteJobParams } from '../shared/job-params';
import { Job, placeOf } from './job';

const RETRY_MS = 1_000;
/** Nearer than this, they can see each other. */
const ARRIVED_METRES = 25;

/** The side that is asked, comes, and keeps the clock. */
@Injectable()
export class DrovanteJob extends Job {
  protected override readonly connection = inject(DrovanteConnection);
  private readonly transactions = inject(ApiTransaction);
  private readonly device = inject(Device);
  private readonly push = inject(Push);
  private readonly user = inject(UserProvider);
  private readonly statuses = inject(ApiUserStatus);

  get lostAfter(): number {
    return this.connection.isCutOff() ? Infinity : SILENCE.over;
  }

  /** The start is on its way. */
  readonly isStarting = signal(false);
  /** The backend has the yes. Until then the request rings on. */
  private isAccepted = false;
  private silence: End = () => undefined;

  protected meet({ userId: client, from_make_deal = false }: DrovanteJobParams): void {
    this.open(client, from_make_deal);
    // From the request on, the backend calls them taken.
    this.covers.hideTaken();
    this.connection.live.add(
      this.socket.on('connection-accepted', () => this.leaveToOther()),
      this.socket.on('connection-canceled-my-devices', () => this.step() === 'requested' && void this.leave()),
      this.hear('location-connection-start', ({ from_make_deal, uuid }) => from_make_deal && void this.hearAgreement(uuid)),
    );
    void this.askPrice();
    if (from_make_deal) this.accept();
    else this.ring();
  }

  /** Found waiting before it was told, a job doesn't say that it was agreed on in the chat. */
  private async hearAgreement(uuid?: string): Promise<void> {
    if (uuid != null && uuid !== `${(await this.device.identity()).uuid}`) return;
    if (this.step() !== 'requested' || this.isOver) return;
    this.silence();
    this.isAgreed.set(true);
    this.step.set('awaitingStart');
    this.accept();
  }

  /** Another device has accepted. */
  private leaveToOther(): void {
    void this.leave();
    this.covers.showTaken();
  }

  protected override async check(): Promise<void> {
    if (this.step() !== 'requested') return super.check();
    try {
      const { status } = await this.transactions.checkPendingConnection();
      if (status === true) return;
      // Whoever has asked may have died, and left them taken.
      const [presence, { connection, transaction }] = await Promise.all([this.statuses.getStatusOfMyAccount(), this.transactions.latest()]);
      if (this.step() !== 'requested' || this.isOver) return;
      if (presence === 'taken' && connection && !transaction) this.leaveToOther();
      else this.connection.callOff(true);
    } catch {
      // Nobody knows: it rings on.
    }
  }

  private ring(): void {
    const ringing = new Subscriptions();
    const timer = setTimeout(() => {
      // Whoever is offline doesn't know what became of it.
      void this.socket.emitAcknowledged('location-connection-cancel', this.parties());
      this.connection.callOff(true);
    }, RINGING.called * 1000);
    // The client may have given up while this page opened, or be gone without a word.
    void this.check();
    const doubt = setInterval(() => void this.check(), SILENCE.doubt * 1000);
    const { nick, push_image } = this.connection.peer()!;
    ringing.add(
      this.sounds.play('ringtone', { loop: true }),
      this.sounds.vibrateRepeatedly(),
      this.push.knock(nick, this.translate.instant('chceRozpoczacZTobaTransmisje'), push_image),
      () => clearTimeout(timer),
      () => clearInterval(doubt),
    );
    this.silence = () => ringing.end();
    this.connection.live.add(this.silence);
  }

  /** Without it nobody can say what a second costs. */
  private async askPrice(): Promise<void> {
    this.connection.earlier = null;
    while (!this.isOver) {
      const latest = await this.transactions.latest().catch(() => null);
      if (latest) {
        this.connection.earlier = latest.transaction?.id;
        return this.connection.hourlyPrice.set(Number(latest.connection?.hourly_price ?? this.user.currentUser().price));
      }
      await pause(RETRY_MS);
    }
  }

  doAccept(): void {
    if (this.step() !== 'requested') return;
    this.silence();
    this.accept();
    const timers = [
      setTimeout(() => void this.toasts.keep('przekroczonoLimitCzasu', 'Ok'), ON_THE_WAY.reminder * 60_000),
      setTimeout(() => {
        void this.toasts.keep('jestesZaDalekoOdKlienta', 'Ok');
        this.waitingCancel(true);
      }, ON_THE_WAY.off * 60_000),
    ];
    this.way.add(() => timers.forEach(clearTimeout));
    this.moved();
  }

  private accept(): void {
    void Promise.all([this.device.identity(), this.tell('location-connection-accept')]).then(([{ uuid }]) => {
      if (this.isOver) return;
      this.isAccepted = true;
      this.socket.emit('connection-accepted', { caller: this.connection.ownId, deviceId: `${uuid}` });
    });
    this.take();
    this.setOut();
  }

  protected override moved(): void {
    // A client who still says where they are hasn't heard that the two are together.
    if (this.step() === 'awaitingStart' && this.connection.phase() === 'connecting') void this.tell('location-show-waiting');
    const [own, client] = [placeOf(this.myUserCoords()), placeOf(this.userCoords())];
    if (this.step() !== 'onTheWay' || !own || !client || metresBetween(own, client) >= ARRIVED_METRES) return;
    void this.tell('location-show-waiting');
    this.arrive();
  }

  /** The clock begins once the backend has agreed: it books no second before that. */
  async doAcceptStep2(): Promise<void> {
    if (this.isStarting() || !this.connection.hourlyPrice()) return;
    this.isStarting.set(true);
    let answer: 'ok' | 'error' | null = null;
    // What got no answer may still have arrived, and the client would read that the clock runs.
    while (!this.isOver && !(answer = await this.socket.emitAcknowledged('location-connection-accept-twice', this.parties()))) {
      await pause(RETRY_MS);
    }
    this.isStarting.set(false);
    if (this.isOver) return;
    // It refuses while the client's phone is away.
    if (answer !== 'ok') return this.toasts.show('missingClient');
    this.connection.start(0);
    // The app may die before the first second is over.
    this.goodbyes.keepTime(timerAt(0, this.connection.hourlyPrice()), Date.now());
    this.transactions.bothAreOnline(this.connection.ownId, this.connection.peerId).catch(() => undefined);
  }

  override waitingCancel(isMissed?: boolean): void {
    if (!this.isAccepted && !this.isOver) {
      this.presence.change(this.connection.peer()!, 'free');
      // By then the client has given up, and what rings is another request.
      const until = performance.now() + RINGING.caller * 1000;
      void this.socket.emitUntilHeard('location-connection-cancel', this.parties(), () => performance.now() < until);
      void this.device.identity().then(({ uuid }) =>
        this.socket.emit('connection-canceled-my-devices', { caller: this.connection.ownId, deviceId: `${uuid}` }));
    }
    super.waitingCancel(isMissed);
  }
}
