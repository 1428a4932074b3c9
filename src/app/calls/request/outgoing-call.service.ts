import { inject, Service, signal } from '@angular/core';
import type { UserRecord } from '@contract/records';
import type { PresenceReply } from '@contract/replies';
import { RINGING } from '@contract/times';
import { ownRoom, pairRoom } from '@contract/words';
import { AppDatabase } from '../../core/database/app-database';
import { EventBus } from '../../core/events/event-bus';
import { SocketChannel } from '../../core/events/socket-channel';
import { AppHelper } from '../../core/helpers/app-helper';
import { ApiUserStatus } from '../../core/requests/api-user-status';
import { ENVIRONMENT } from '../../platform/environment';
import { NativeBridge } from '../../platform/native-bridge';
import { Permissions } from '../../platform/permissions';
import { Sounds } from '../../platform/sounds';
import { Covers } from '../../shell/shared/covers.service';
import { TOAST_MS, Toasts } from '../../ui/toasts';
import { MoneyPanels } from '../../wallet/shared/money-panels.service';
import { CallLine } from '../call/call-line.service';
import { ApiCall } from '../shared/api-call';
import { type Obstacle, OBSTACLES, obstacleTo } from '../shared/obstacle';
import { isVisible, PairPresence } from '../shared/pair-presence.service';
import { ChangedPrice } from '../shared/price-question/changed-price.service';
import { stopMedia } from '../shared/video-connection';
import { CallRequest } from './call-request.service';
import { deniedMedia } from './denied-media';
import { progressSteps } from './progress-steps';

const MEDIA = { audio: true, video: false } as const;

/** The caller's side: may they call, do they still want to, and does the other one answer. */
@Service()
export class OutgoingCall {
  private readonly environment = inject(ENVIRONMENT);
  private readonly request = inject(CallRequest);
  private readonly line = inject(CallLine);
  private readonly presence = inject(PairPresence);
  private readonly statuses = inject(ApiUserStatus);
  private readonly api = inject(ApiCall);
  private readonly database = inject(AppDatabase);
  private readonly helper = inject(AppHelper);
  private readonly permissions = inject(Permissions);
  private readonly covers = inject(Covers);
  private readonly native = inject(NativeBridge);
  private readonly sounds = inject(Sounds);
  private readonly socket = inject(SocketChannel);
  private readonly toasts = inject(Toasts);
  private readonly changedPrice = inject(ChangedPrice);
  private readonly money = inject(MoneyPanels);
  private readonly bus = inject(EventBus);

  /** Percent of the time in which the caller can still change their mind. */
  readonly progress = signal(0);
  /** Whom the next "send" calls: the native waiting screen says when. */
  private asked: UserRecord | null = null;
  private isChecking = false;

  async call(user: UserRecord): Promise<void> {
    if (this.isChecking || this.request.isBusy()) return;
    this.isChecking = true;
    if (!this.environment.nativeCallScreens) this.request.prepare('caller');
    try {
      await this.prepare(user);
    } catch (error) {
      await this.toasts.failure(error);
    } finally {
      this.isChecking = false;
    }
  }

  private async prepare(card: UserRecord): Promise<void> {
    const denied = this.request.myPlatform === 'ios' ? await deniedMedia(this.permissions) : null;
    if (denied) return this.covers.explainPermission(denied);
    const reply = await this.statuses.getStatusByUserId(card.id);
    // A call has come in meanwhile: it is what makes the user "taken", and nothing may lie over it.
    if (this.request.isBusy()) return;
    const agreed = card.source === 'make-deal';
    const obstacle = obstacleTo('video', reply, agreed);
    if (obstacle) return this.refuse(card, obstacle, reply);
    const { status, status_title } = reply;
    const price = await this.changedPrice.now(reply, card);
    if (!agreed && !await this.changedPrice.agreesTo(price, card)) return;

    // Also while they read the price.
    if (this.request.isBusy()) return;
    this.bus.publish('call:begun');
    const user = this.asked = { ...card, status, status_title, price, price_per_minute: price / 60 };
    if (this.environment.nativeCallScreens) {
      this.helper.videoConnection.set({ mediaOptions: MEDIA });
      await this.api.setPendingIncomingConnection(user.id);
      this.native.send('open_waiting_connection', user.id, agreed ? 'make-deal' : 'standard', user.drovantion_price ?? user.price);
      return;
    }
    this.request.begin('caller', user);
    // While the caller can still change their mind, the microphone opens and nobody else gets through to the other one.
    const line = this.openLine(user);
    this.runProgress(() => void line.then(open => open && this.send()));
  }

  /** Answers false when the request has come to nothing meanwhile. */
  private async openLine(user: UserRecord): Promise<boolean> {
    const isAsking = () => this.request.isOpen() && this.request.current()?.peer === user;
    const myStream = await this.openMicrophone();
    if (!myStream || !isAsking()) {
      stopMedia(myStream);
      if (isAsking()) this.request.end('reconsidered');
      return false;
    }
    this.helper.videoConnection.set({ mediaOptions: MEDIA, myStream });
    const isMarked = await this.api.setPendingIncomingConnection(user.id).then(() => true, () => false);
    if (isMarked && isAsking()) return true;
    if (isMarked) this.api.setPendingIncomingConnectionCancel(user.id).catch(() => undefined);
    else if (isAsking()) {
      // Somebody else was faster.
      this.request.end('reconsidered');
      void this.toasts.show(OBSTACLES.ringing.text, 2_500);
    }
    return false;
  }

  /** Null when it can't be had; the caller has read why. */
  private async openMicrophone(): Promise<MediaStream | null> {
    try {
      return await navigator.mediaDevices.getUserMedia(MEDIA);
    } catch (error) {
      if ((error as Error).name === 'NotAllowedError') void this.covers.explainPermission('microphone');
      else void this.toasts.show('brakMikrofonu');
      return null;
    }
  }

  private refuse({ id }: UserRecord, obstacle: Obstacle, reply: PresenceReply): void {
    if (obstacle === 'ownCall') return this.covers.showTaken();
    const { text } = OBSTACLES[obstacle];
    if (obstacle === 'wallet') return void this.money.showWallet();
    void this.toasts.show(text, obstacle === 'blocked' ? TOAST_MS.note : 2_500);
    if (obstacle !== 'away' && obstacle !== 'busy') return;
    const { status, status_title, active_now, last_login_at } = reply;
    const update = { id, status, status_title, active_now, last_login_at };
    this.bus.publish('user:presence', update);
    if (obstacle === 'busy') void this.database.users.changeUserStatusById(id, status, status_title);
  }

  private runProgress(done: () => void): void {
    this.progress.set(0);
    const run = ([step, ...rest]: ReturnType<typeof progressSteps>): void => {
      this.request.after(step!.time, () => {
        this.progress.set(step!.value);
        if (rest.length) run(rest);
        else done();
      });
    };
    run(progressSteps());
  }

  /** Now the other phone rings. */
  send(): void {
    const user = this.asked;
    this.asked = null;
    if (!user) return;
    const { ownId } = this.request;
    const agreed = user.source === 'make-deal';
    this.socket.emit('connection-start', {
      room: ownRoom(ownId), caller: ownId, receiver: user.id, from_make_deal: agreed, platform: this.request.myPlatform,
      ...(agreed ? { hourly_price: user.drovantion_price } : { shown_price: user.price }),
    });
    // The native screen sees to the rest.
    if (this.environment.nativeCallScreens) return this.presence.change(user, 'taken', true);
    this.request.take();
    this.request.enter('waiting');
    void this.line.open(ownId, user.id);
    this.waitForAnswer(user);
  }

  /** The price has changed since the waiting screen opened: the caller is asked first. */
  callAnew(): void {
    const { phase, peer } = this.request.current() ?? {};
    if (phase !== 'waiting') return;
    this.request.end('reconsidered');
    void this.call(peer!);
  }

  private waitForAnswer(user: UserRecord): void {
    const stopSound = this.sounds.play('ringback', { loop: true });
    const stopWaiting = this.request.after(RINGING.caller * 1000, () => this.request.end('unanswered'));
    const fromUser = ({ receiver }: { receiver: number }): boolean => Number(receiver) === user.id;
    let isOpening = false;
    this.request.own(
      stopSound,
      // Both are said until the call pages have met.
      this.socket.on('connection-accept', record => {
        if (!fromUser(record) || this.request.current()?.phase !== 'waiting') return;
        stopSound();
        stopWaiting();
        const { myPlatform } = this.request;
        this.line.call(this.helper.videoConnection()!.myStream!, myPlatform !== 'ios' && record.platform !== 'ios');
        this.request.agree('successfull');
        // The Drovante's page may open before the own one.
        this.socket.emit('subscribe', { room: pairRoom(this.request.ownId, user.id), user: this.request.ownId });
      }),
      this.socket.on('connection-drovante-online', () => this.line.isAnnounced = true),
      this.socket.on('connection-prepare', record => {
        if (!fromUser(record) || isOpening) return;
        isOpening = true;
        this.helper.videoConnection.set({ ...this.helper.videoConnection(), userObject: user });
        void this.request.openPage('video-receiver-module');
      }),
      this.socket.on('user-status-change', ({ user1, user2, status }) => {
        const isMeant = [Number(user1), Number(user2)].includes(user.id) && isVisible(user);
        if (isMeant && !isVisible({ id: user.id, status }) && this.request.current()?.phase === 'waiting') this.request.end('vanished');
      }),
    );
  }

  /** The close button: what it means depends on how far the request has come. */
  close(): void {
    const phase = this.request.current()?.phase;
    if (phase === 'waiting-accept') this.request.end('reconsidered');
    else if (phase === 'waiting') this.request.end('withdrawn');
    else if (phase === 'successfull') this.request.end('calledOff');
    else this.request.close();
  }
}
