import { effect, inject, Injectable, untracked } from '@angular/core';
import { ownRoom } from '@contract/words';
import { pause } from '../../platform/pause';
import { Toasts } from '../../ui/toasts';
import { stopMedia, switchMedia } from '../shared/video-connection';
import { Call } from './call';

const ANNOUNCE_MS = 1_000;
const PRICE_RETRY_MS = 1_000;

/** The side that films and answers the client's offers. */
@Injectable()
export class DrovanteCall extends Call {
  protected readonly peerIsMissing = 'missingClient';
  protected readonly alarm = [2_000, 1_000, 2_000];
  private readonly toasts = inject(Toasts);

  private stopAnnouncing: (() => void) | null = null;

  constructor() {
    super();
    // Once more when it begins to cost money: the server may count from there.
    effect(() => this.connection.isFree1minute() || void untracked(() => this.askPrice()));
  }

  protected listen(): void {
    this.connection.live.add(
      this.socket.on('connection-client-online', () => this.connection.phase() === 'connecting' && this.line.isReady && this.start()),
      () => this.stopAnnouncing?.(),
    );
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
    switchMedia(this.stream(), true);
    // An older app on the other side says it unasked, and waits for this.
    this.socket.emit('connection-drovante-online', { room: this.room });
    const { ownId, peerId } = this.connection;
    this.socket.emit('connection-ready', { room: ownRoom(peerId), caller: peerId, receiver: ownId });
    this.meet();
    void this.askPrice();
  }

  /** Until it is known, the clock would show nothing to pay. */
  private async askPrice(): Promise<void> {
    const { ownId, peerId, hourlyPrice, phase } = this.connection;
    while (phase() === 'running') {
      const { price } = await this.transactions.bothAreOnline(ownId, peerId).catch(() => ({ price: null }));
      if (price != null) return hourlyPrice.set(Number(price));
      await pause(PRICE_RETRY_MS);
    }
  }

  protected comeBack(): void {
    this.socket.emit('missing-internet-ended', { room: this.room });
  }

  async switchCamera(): Promise<void> {
    if (this.isSwitchingCamera() || this.connection.phase() !== 'running') return;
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
    const before = cameraOf(this.stream());
    stopMedia(this.stream());
    try {
      const { video } = this.accepted.mediaOptions;
      const deviceId = this.accepted.cameras?.[camera];
      const stream = await navigator.mediaDevices.getUserMedia({
        audio: true,
        video: {
          ...(typeof video === 'object' && video),
          deviceId: deviceId ? { exact: deviceId } : undefined,
          facingMode: { ideal: camera ? 'environment' : 'user' },
        },
      });
      this.stream.set(stream);
      // It ended while the camera opened.
      if (this.connection.phase() !== 'running') {
        stopMedia(stream);
        return true;
      }
      await this.line.replace(stream);
    } catch {
      void this.toasts.show('brakKameryDoRozmowy');
      return false;
    }
    // Where there is only one, the same has opened again.
    if (!before || cameraOf(this.stream()) !== before) this.activeCamera.set(camera);
    this.socket.emit('camera-switch-ended', { room: this.room, activeCamera: this.activeCamera() });
    return true;
  }
}

const cameraOf = (stream: MediaStream | null): string | undefined => stream?.getVideoTracks()[0]?.getSettings().deviceId;
