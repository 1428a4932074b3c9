import { inject, Injectable, signal } from '@angular/core';
import { ClientConnection } from '../shared/paid-connection/client-connection';
import { everySecond } from '../shared/paid-connection/connection-clock';
import { switchMedia } from '../shared/video-connection';
import { Call } from './call';

/** The side that watches and makes the offers. */
@Injectable()
export class ClientCall extends Call {
  protected readonly peerIsMissing = 'missingDrovante';
  protected readonly alarm = [1_000, 1_000, 1_000, 5_000, 1_000, 1_000, 1_000, 5_000, 1_000, 1_000, 1_000];
  protected override readonly connection = inject(ClientConnection);

  readonly isMicrophone = signal(true);

  protected listen(): void {
    this.connection.live.add(
      this.socket.on('connection-drovante-online', () => {
        if (!this.line.isReady) return;
        this.greet();
        if (this.connection.phase() === 'connecting') this.meet();
      }),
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

  /** Also unasked: a Drovante whose announcement came too early hears at once that somebody is here. */
  protected greet(): void {
    this.socket.emit('connection-client-online', { room: this.room });
  }

  protected override meet(): void {
    super.meet();
    const { drovantion_price, price } = this.accepted.userObject;
    this.connection.hourlyPrice.set(drovantion_price ?? price ?? 0);
    // The first offer went out with the yes. It may have come too early.
    this.connection.live.add(everySecond(() => this.line.state === 'new' && this.line.offer()));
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
