import { inject, Injectable, signal } from '@angular/core';
import { ownRoom } from '@contract/words';
import { Toasts } from '../../ui/toasts';
import { stopMedia } from '../shared/video-connection';
import { Call } from './call';
import { timerAt } from './call-clock';

const ANNOUNCE_MS = 1_000;

/** The side that films, answers the client's offers and keeps the clock. */
@Injectable()
export class DrovanteCall extends Call {
  readonly side = 'drovante';
  protected readonly peerIsMissing = 'missingClient';
  protected readonly summarySeconds = 18;
  private readonly toasts = inject(Toasts);

  /** The client's tip and stars have come, or will never come. */
  readonly receivedAnswerWithSummary = signal(false);
  private stopAnnouncing: (() => void) | null = null;

  protected listen(): void {
    this.live.add(
      this.socket.on('connection-client-online', () => this.phase() === 'connecting' && this.line.isReady && this.start()),
      () => this.stopAnnouncing?.(),
    );
    this.lasting.add(this.socket.on('location-set-tip', ({ tip, stars, caller }) => {
      if (Number(caller) !== this.peerId) return;
      this.tip.set(Number(tip) || 0);
      this.starsValue.set(Number(stars) || 0);
      this.receivedAnswerWithSummary.set(true);
    }));
    void this.transactions.updateLatestWithVideo(`${this.room}_${Date.now()}`).catch(() => undefined);
  }

  protected greet(): void {
    const announce = () => this.socket.emit('connection-drovante-online', { room: this.room });
    this.stopAnnouncing?.();
    const timer = setInterval(announce, ANNOUNCE_MS);
    this.stopAnnouncing = () => clearInterval(timer);
    announce();
  }

  private start(): void {
    this.stopAnnouncing?.();
    // A client who was here first has not heard an announcement yet.
    this.socket.emit('connection-drovante-online', { room: this.room });
    this.socket.emit('connection-ready', { room: ownRoom(this.peerId), caller: this.peerId, receiver: this.ownId });
    this.meet();
  }

  protected comeBack(): void {
    this.socket.emit('missing-internet-ended', { room: this.room });
  }

  protected tick(paidSeconds: number): void {
    if (paidSeconds < 1) return;
    const timer = timerAt(paidSeconds, this.hourlyPrice());
    this.timer.set(timer);
    this.socket.emit('connection-timer', { timer, room: ownRoom(this.ownId), caller: this.peerId, receiver: this.peerId });
    this.showNotice('connection_push_update');
  }

  protected override losePeer(): void {
    this.receivedAnswerWithSummary.set(true);
    super.losePeer();
  }

  protected override noticeText(): string {
    return `${super.noticeText()}    ${this.translate.instant('zarobiles')}: $${this.timer().price}`;
  }

  protected spendable({ value }: { value: number }): number {
    return Number(value);
  }

  mostToSend(): number {
    return this.walletValue() ?? 0;
  }

  async switchCamera(): Promise<void> {
    if (this.isSwitchingCamera() || this.phase() !== 'running') return;
    const before = this.activeCamera();
    this.isSwitchingCamera.set(true);
    try {
      if (!await this.use(1 - before)) await this.use(before);
    } finally {
      this.isSwitchingCamera.set(false);
    }
  }

  /** Answers false when that camera can't be had. Many phones open one camera at a time, so the old one goes off first. */
  private async use(camera: number): Promise<boolean> {
    this.socket.emit('camera-switch', { room: this.room, activeCamera: camera });
    stopMedia(this.stream());
    try {
      const { video } = this.connection.mediaOptions;
      const deviceId = this.connection.cameras?.[camera]?.camera.deviceId;
      const stream = await navigator.mediaDevices.getUserMedia({
        audio: true,
        video: {
          ...(typeof video === 'object' && video),
          deviceId: deviceId ? { ideal: deviceId } : undefined,
          facingMode: { ideal: camera ? 'environment' : 'user' },
        },
      });
      this.stream.set(stream);
      // It ended while the camera opened.
      if (this.phase() !== 'running') {
        stopMedia(stream);
        return true;
      }
      await this.line.replace(stream);
    } catch {
      void this.toasts.show('brakKameryDoRozmowy');
      return false;
    }
    this.activeCamera.set(camera);
    this.socket.emit('camera-switch-ended', { room: this.room, activeCamera: camera });
    return true;
  }

  async finishWithSave(): Promise<void> {
    this.closeModal();
  }
}
