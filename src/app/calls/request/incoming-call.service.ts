import { inject, Service, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { UserRecord } from '@contract/records';
import { RINGING } from '@contract/times';
import { ownRoom, pairRoom } from '@contract/words';
import { AppDatabase } from '../../core/database/app-database';
import { SocketChannel } from '../../core/events/socket-channel';
import { AppHelper } from '../../core/helpers/app-helper';
import { KeyValueStore } from '../../core/storage/key-value-store';
import { AppWindow } from '../../platform/app-window';
import { Device } from '../../platform/device';
import { ENVIRONMENT } from '../../platform/environment';
import { NativeBridge } from '../../platform/native-bridge';
import { Network } from '../../platform/network';
import { Permissions } from '../../platform/permissions';
import { Push } from '../../platform/push';
import { Sounds } from '../../platform/sounds';
import { findCameras } from '../../platform/web/camera';
import { Covers } from '../../shell/shared/covers.service';
import { CallLine } from '../call/call-line.service';
import { ApiCall } from '../shared/api-call';
import { stopMedia, switchMedia } from '../shared/video-connection';
import { openCallMedia } from './call-media';
import { CallRequest } from './call-request.service';
import { deniedMedia } from './denied-media';

/** Until both call pages have met, the yes is said again. */
const YES_AGAIN_MS = 2_000;
/** Notices that were on their way when the screen opened. */
const LATE_NOTICE_MS = 2_000;

/** The called side: rings, and answers. */
@Service()
export class IncomingCall {
  private readonly environment = inject(ENVIRONMENT);
  private readonly request = inject(CallRequest);
  private readonly line = inject(CallLine);
  private readonly api = inject(ApiCall);
  private readonly database = inject(AppDatabase);
  private readonly storage = inject(KeyValueStore);
  private readonly helper = inject(AppHelper);
  private readonly permissions = inject(Permissions);
  private readonly covers = inject(Covers);
  private readonly native = inject(NativeBridge);
  private readonly network = inject(Network);
  private readonly device = inject(Device);
  private readonly window = inject(AppWindow);
  private readonly sounds = inject(Sounds);
  private readonly push = inject(Push);
  private readonly translate = inject(TranslateService);
  private readonly socket = inject(SocketChannel);

  /** The yes is on its way: camera and microphone open. */
  readonly answering = signal(false);
  /** Why the last attempt to answer failed, a dictionary key. It can be tried again. */
  readonly problem = signal<string | null>(null);
  readonly isOffline = signal(false);
  private silence: () => void = () => undefined;

  /**
   * A call has come in. Who is in a request says so at once, and whoever is on the screen stays there. Who still reads the
   * summary of another call finds it ringing when the app has started anew, or answers on another device.
   */
  async receive(caller: number, platform: string): Promise<void> {
    if (this.environment.nativeCallScreens) return this.native.send('open_incoming_connection', caller);
    const shown = this.request.current();
    if (this.request.isOpen() && shown?.peer.id === caller && shown.side === 'called') return;
    if (this.request.isOpen() && this.isEngaged()) {
      this.socket.emit('connection-cancel', { room: ownRoom(caller), caller, receiver: this.request.ownId });
      return;
    }
    await this.storage.set('other_platform', platform);
    await this.show({ id: caller });
  }

  /** Found waiting: after a start, a return to the app, or by a notice. */
  async show({ id }: Pick<UserRecord, 'id'>): Promise<void> {
    if (this.environment.nativeCallScreens) {
      // Its screen opens on a device that is awake.
      this.window.bringToFront();
      return this.native.send('open_incoming_connection', id);
    }
    if (this.isEngaged()) return;
    this.request.prepare('called');
    const caller = await this.database.users.loadUserById(id);
    if (this.isEngaged()) return;
    // One's own call that has not gone out yet makes room.
    this.request.end('reconsidered');
    if (this.window.isInBackground()) this.native.send('connection_push_delete');
    this.window.bringToFront();
    this.ring(caller);
  }

  private isEngaged(): boolean {
    return this.request.isBusy() && this.request.current()?.phase !== 'waiting-accept';
  }

  private ring(caller: UserRecord): void {
    this.answering.set(false);
    this.problem.set(null);
    this.covers.hideTaken();
    this.request.begin('called', caller);
    findCameras();
    const [stopSound, stopVibration] = [this.sounds.play('ringtone', { loop: true }), this.sounds.vibrateRepeatedly()];
    const stopLimit = this.request.after(RINGING.called * 1000, () => this.request.end('endedByOthers'));
    this.silence = () => {
      stopSound();
      stopVibration();
      stopLimit();
    };
    void this.network.isOnline().then(online => this.isOffline.set(!online));
    this.native.clearNotice(caller.id);
    this.request.after(LATE_NOTICE_MS, () => this.native.clearNotice(caller.id));
    this.request.own(
      this.silence,
      this.push.knock(caller.nick, this.translate.instant('chceRozpoczacZTobaTransmisje'), caller.push_image),
      this.network.onDisconnect(() => this.isOffline.set(true)),
      this.network.onConnect(() => this.isOffline.set(false)),
      // Another device has answered. If both did, the backend tells the one that came later.
      this.socket.on('connection-accepted', () => {
        this.request.end('answeredElsewhere');
        this.covers.showTaken();
      }),
      this.socket.on('connection-canceled-my-devices', () => this.answering() || this.request.end('answeredElsewhere')),
    );
    this.request.whenConnected(() => this.checkCaller());
    void this.checkCaller();
  }

  /** The caller may have given up before this device knew. */
  private async checkCaller(): Promise<void> {
    const request = this.request.current();
    if (request?.phase !== 'ringing') return;
    const stillWaits = await this.callerWaits().catch(() => true);
    if (!stillWaits && this.request.current() === request) this.request.end('endedByOthers');
  }

  private async callerWaits(): Promise<boolean> {
    return (await this.api.checkConnectionDisconnection(this.request.ownId)).status !== 'canceled';
  }

  async accept(): Promise<void> {
    const request = this.request.current();
    if (request?.phase !== 'ringing' || this.answering()) return;
    this.answering.set(true);
    this.problem.set(null);
    this.silence();
    // Together, since the caller waits. The camera takes longest.
    const [media, waits] = await Promise.allSettled([
      openCallMedia(this.storage, this.request.myPlatform), this.callerWaits(), this.line.open(this.request.ownId, request.peer.id),
    ]);
    const stream = media.status === 'fulfilled' ? media.value.myStream : null;
    if (this.request.current() !== request) return stopMedia(stream);
    if (waits.status === 'fulfilled' && waits.value && media.status === 'fulfilled') {
      this.helper.videoConnection.set(media.value);
      return this.answer(request.peer);
    }
    stopMedia(stream);
    this.line.close();
    if (waits.status === 'fulfilled' && !waits.value) return this.request.end('endedByOthers');
    this.answering.set(false);
    if (waits.status === 'rejected') return this.problem.set('nieMoznaOdebrac');
    const denied = await deniedMedia(this.permissions);
    if (!denied) return this.problem.set('brakKameryDoRozmowy');
    void this.covers.explainPermission(denied);
    this.decline();
  }

  private async answer(caller: UserRecord): Promise<void> {
    const { ownId, myPlatform } = this.request;
    const { uuid } = await this.device.identity();
    if (!this.request.isOpen()) return;
    const parties = { room: ownRoom(caller.id), caller: caller.id, receiver: ownId };
    this.helper.videoConnection.set({ ...this.helper.videoConnection(), userObject: caller });
    const { myStream } = this.helper.videoConnection()!;
    // Nobody sees and hears them before the call has begun.
    switchMedia(myStream, false);
    this.line.answerWith(myStream!);
    const sayYes = () => {
      this.socket.emit('connection-accept', { ...parties, platform: myPlatform });
      this.socket.emit('connection-prepare', { ...parties, _room: pairRoom(caller.id, ownId) });
    };
    sayYes();
    this.socket.emit('connection-accepted', { caller: ownId, deviceId: `${uuid}` });
    // The caller's device may have lost its connection in that very moment.
    const again = setInterval(sayYes, YES_AGAIN_MS);
    this.request.own(() => clearInterval(again));
    this.request.take();
    this.request.agree('accepted');
    this.api.setPendingIncomingConnectionCancel(caller.id).catch(() => undefined);
    await this.request.openPage('video-chat-module');
  }

  /** The other button: what it means depends on how far the request has come. */
  decline(): void {
    const phase = this.request.current()?.phase;
    if (phase === 'accepted') return this.request.end('calledOff');
    if (phase !== 'ringing') return this.request.close();
    void this.device.identity().then(({ uuid }) =>
      this.socket.emit('connection-canceled-my-devices', { caller: this.request.ownId, deviceId: `${uuid}` }));
    this.request.end('declined');
  }
}
