import { inject, Injectable, signal } from '@angular/core';
import { ClientConnection } from '../shared/paid-connection/client-connection';
import { everySecond } from '../shared/paid-connection/connection-clock';
import { switchMedia } from '../shared/video-connection';
import { Call } from './call';

/** Seconds. */
const OFFER_AGAIN = 3;

/** The side that watches and makes the offers. */
@Injectable()
export class ClientCall extends Call {
  protected readonly peerIsMissing = 'missingDrovante';
  protected readonly alarm = [1_000, 1_000, 1_000, 5_000, 1_000, 1_000, 1_000, 5_000, 1_000, 1_000, 1_000];
  protected override readonly connection = inject(ClientConnection);

  readonly isMicrophone = signal(true);

  protected listen(): void {
    this.connection.live.add(
      this.socket.on('connection-drovante-online', () => this.answer()),
      this.socket.on('connection-timer', ({ timer }) => this.connection.hearTime(timer)),
      this.socket.on('camera-switch', () => this.isSwitchingCamera.set(true)),
      this.socket.on('camera-switch-ended', ({ activeCamera }) => {
        this.isSwitchingCamera.set(false);
        this.activeCamera.set(activeCamera);
        this.line.offer();
      }),
      this.socket.on('missing-internet-ended', () => this.line.offer()),
    );
  }

  /** Never unasked: a phone that draws the call itself would take that for the answer, and not announce its Drovante any more. */
  protected greet(): void {
    if (this.line.isAnnounced) this.answer();
  }

  private answer(): void {
    if (!this.line.isReady) return;
    this.socket.emit('connection-client-online', { room: this.room });
    if (this.connection.phase() === 'connecting') this.meet();
  }

  protected override meet(): void {
    super.meet();
    const { drovantion_price, price } = this.accepted.userObject;
    this.connection.hourlyPrice.set(drovantion_price ?? price ?? 0);
    // The first offer went out with the yes. Where the page had still to open, nobody has heard it.
    this.line.repeatOffer();
    this.connection.live.add(everySecond(seconds => {
      if (seconds % OFFER_AGAIN === 0 && this.line.state === 'new' && !this.line.repeatOffer()) this.line.offer();
    }));
  }

  protected comeBack(): void {
    this.line.offer();
  }

  switchMicrophone(): void {
    const isOn = !this.isMicrophone();
    this.isMicrophone.set(isOn);
    switchMedia(this.stream(), isOn);
  }
}
