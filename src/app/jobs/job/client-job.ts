import { inject, Injectable } from '@angular/core';
import { LATE_CLOCK, RINGING, SILENCE } from '@contract/times';
import { ClientConnection } from '../../calls/shared/paid-connection/client-connection';
import { everySecondUnseen, stopwatch } from '../../calls/shared/paid-connection/connection-clock';
import { AppDatabase } from '../../core/database/app-database';
import type { ClientJobParams } from '../shared/job-params';
import { Job } from './job';

/** The side that asks, and waits for the Drovante. */
@Injectable()
export class ClientJob extends Job {
  protected override readonly connection = inject(ClientConnection);
  private readonly database = inject(AppDatabase);
  /** The Drovante keeps the clock, and works on while their phone is silent. */
  readonly lostAfter = Infinity;
  private isAccepted = false;
  /** Seconds since the Drovante's page has told the time. */
  private sinceClock = stopwatch();

  protected async meet({ userId, from_make_deal = false, hourly_price, uuid, connection }: ClientJobParams): Promise<void> {
    const user = await this.database.users.loadUserById(userId);
    this.open(user, from_make_deal);
    this.connection.hourlyPrice.set(hourly_price);
    this.connection.live.add(
      this.hear('location-connection-accept', () => this.setOut()),
      this.hear('location-show-waiting', () => this.arrive()),
      this.hear('location-connection-accept-twice', () => this.start()),
      this.hear('location-connection-timer', ({ timer }) => {
        this.start();
        this.sinceClock = stopwatch();
        this.connection.hearTime(timer);
      }),
    );
    this.socket.emit('location-connection-start', { ...this.parties(), uuid, connection, from_make_deal, ...(from_make_deal && { hourly_price }) });
    this.take();
    this.awaitAnswer();
  }

  private awaitAnswer(): void {
    const { ownId, peerId, live } = this.connection;
    const timer = setTimeout(() => {
      if (this.isAccepted || this.connection.phase() !== 'connecting') return;
      this.history.saveConnectionCanceledReverted(peerId, ownId, 'location').catch(() => undefined);
      this.connection.callOff(true, true);
    }, RINGING.caller * 1000);
    live.add(() => clearTimeout(timer));
  }

  /** Whoever gives signs of life has said yes, also when that went unheard. */
  protected override hearPeer(): void {
    super.hearPeer();
    this.setOut();
  }

  protected override setOut(): void {
    if (this.isAccepted) return;
    this.isAccepted = true;
    super.setOut();
  }

  /** Also by the clock itself, when the word before it went unheard. */
  private start(): void {
    if (this.connection.phase() !== 'connecting') return;
    this.way.end();
    this.connection.start(0);
    // The phone may be in a pocket, and whoever has started the clock somewhere else.
    this.sounds.play('message');
    this.sounds.vibrate();
    this.sinceClock = stopwatch();
    // Where the Drovante works there may be no network. It costs money all the same, as long as there is some.
    let [before, patience] = [0, 0];
    this.connection.live.add(everySecondUnseen(() => {
      const late = this.sinceClock();
      // Whether the phone has slept or its clock was set, the Drovante's clock will tell: by its own, the money may seem used up.
      if (late > before + SILENCE.doubt) patience = SILENCE.over;
      before = late;
      if (--patience < 0 && late > LATE_CLOCK) this.connection.goOn(this.connection.told() + late);
    }));
  }
}
