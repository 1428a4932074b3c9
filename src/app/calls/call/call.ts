import { computed, DestroyRef, effect, inject, signal } from '@angular/core';
import { NavController } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import type { AppEvent, AppEvents } from '@contract/events';
import type { TransactionRecord, UserRecord } from '@contract/records';
import { ownRoom, pairRoom } from '@contract/words';
import { AppHelper } from '../../core/app-helper';
import { ENVIRONMENT } from '../../core/environment';
import { EventBus } from '../../core/event-bus';
import { GlobalVar } from '../../core/global-var';
import { Layers } from '../../core/layers';
import { type End, Subscriptions } from '../../core/listeners';
import { Opened } from '../../core/opened';
import { Overlays } from '../../core/overlays';
import { ApiProfile } from '../../core/requests/api-profile';
import { ApiTransaction } from '../../core/requests/api-transaction';
import { ApiUserStatus } from '../../core/requests/api-user-status';
import { ApiWallet } from '../../core/requests/api-wallet';
import { SocketChannel } from '../../core/socket-channel';
import { UserProvider } from '../../core/user-provider';
import { AppWindow } from '../../platform/app-window';
import { NativeBridge } from '../../platform/native-bridge';
import { NativeStore } from '../../platform/native-store';
import { Network } from '../../platform/network';
import { Sounds } from '../../platform/sounds';
import { ADD_CASH, TIP_BOX } from '../../wallet/shared/layer-names';
import { isVisible, pairChange } from '../request/pair-presence';
import { type AcceptedConnection, acceptedConnection, stopMedia } from '../shared/video-connection';
import { markTalking } from '../shared/talking';
import { everySecond, timerAt } from './call-clock';
import { CallLine } from './call-line.service';

/** What hides the picture, a dictionary key. */
export type ConnectionErrorType =
  | 'doingConnection' | 'missingNetwork' | 'missingClient' | 'missingClientInProgress' | 'missingDrovante' | 'missingDrovanteInProgress';

/** "closing": the last word before the app starts anew. */
export type CallPhase = 'connecting' | 'running' | 'ended' | 'closing';

/** Seconds without the other side until the screen worries. */
const WORRY_AFTER = 8;
const PRICE_RETRY_MS = 1_000;
/** Seconds without a word of the other page, after which the backend is asked whether the call has ended. */
const DOUBT_AFTER = 5;
/** Seconds without the other side until the call is over. The backend waits as long. */
const LOST_AFTER = 15;
const POLL_MS = 1_000;
const LAST_WORD_MS = 3_000;

/**
 * A video call on this device, from the moment its page opens until the app starts anew. The two sides differ in who
 * films, who offers and who keeps the clock. `live` holds whatever must not outlast the talk: media, sockets, timers and
 * listeners end there and nowhere else.
 */
export abstract class Call {
  abstract readonly side: 'client' | 'drovante';
  protected abstract readonly peerIsMissing: 'missingClient' | 'missingDrovante';
  /** Seconds until an unattended summary closes. */
  protected abstract readonly summarySeconds: number;

  protected readonly environment = inject(ENVIRONMENT);
  protected readonly line = inject(CallLine);
  protected readonly transactions = inject(ApiTransaction);
  protected readonly wallet = inject(ApiWallet);
  protected readonly socket = inject(SocketChannel);
  protected readonly bus = inject(EventBus);
  protected readonly translate = inject(TranslateService);
  private readonly profiles = inject(ApiProfile);
  private readonly statuses = inject(ApiUserStatus);
  private readonly user = inject(UserProvider);
  private readonly globalVar = inject(GlobalVar);
  private readonly helper = inject(AppHelper);
  private readonly opened = inject(Opened);
  private readonly overlays = inject(Overlays);
  private readonly native = inject(NativeBridge);
  private readonly nativeStore = inject(NativeStore);
  private readonly network = inject(Network);
  private readonly window = inject(AppWindow);
  private readonly sounds = inject(Sounds);
  private readonly navigation = inject(NavController);
  private readonly layers = inject(Layers);

  /** The other one. */
  readonly receiver = signal<UserRecord | null>(null);
  readonly phase = signal<CallPhase>('connecting');
  readonly connectionErrorType = signal<ConnectionErrorType | null>('doingConnection');
  /** Seconds since the other side's media stopped. */
  readonly missingSeconds = signal(0);
  readonly isWorried = computed(() => this.missingSeconds() >= WORRY_AFTER);

  readonly isFree1minute = signal(true);
  readonly freeSecondsCounter = signal(this.environment.freeSeconds);
  readonly timer = signal(timerAt(0, 0));
  /** Dollars; 0 until the backend has told it. */
  readonly hourlyPrice = signal(0);
  /** Dollars. */
  readonly walletValue = signal<number | null>(null);

  /** Own media: camera and microphone, or the microphone alone. */
  readonly stream = signal<MediaStream | null>(null);
  readonly remoteStream = this.line.remoteStream;
  /** 0 is the front camera. */
  readonly activeCamera = signal(0);
  readonly isSwitchingCamera = signal(false);
  readonly energySaver = signal(false);

  /** Null until the call is booked. */
  readonly transaction = signal<TransactionRecord | null>(null);
  /** Seconds until the summary closes by itself; null while it waits for its button. */
  readonly summaryCounter = signal<number | null>(null);
  /** The summary's answer is on its way. */
  readonly isSending = signal(false);
  readonly starsValue = signal(0);
  /** Dollars, as they were given. */
  readonly tip = signal(0);

  protected connection!: AcceptedConnection;
  protected readonly live = new Subscriptions();
  /** Lasts until the page goes. */
  protected readonly lasting = new Subscriptions();
  /** The phase, when it ends by itself. While somebody pays it doesn't; afterwards its time begins anew. */
  private readonly fleeting = computed(() => {
    const isBusy = this.isSending() || this.layers.shown().some(({ name }) => name === ADD_CASH || name === TIP_BOX);
    return !isBusy && (this.transaction() || this.phase() === 'closing') ? this.phase() : null;
  });
  /** Seconds since the other page was last heard. */
  private silence = 0;
  private stopMissing: (() => void) | null = null;
  private isOnline = true;
  private isReleased = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.release());
    effect(onCleanup => {
      const phase = this.fleeting();
      if (phase === 'ended') onCleanup(this.countDown());
      if (phase === 'closing') {
        const timer = setTimeout(() => this.window.restart(), LAST_WORD_MS);
        onCleanup(() => clearTimeout(timer));
      }
    });
  }

  get ownId(): number {
    return this.connection.receiver;
  }

  get peerId(): number {
    return this.connection.caller;
  }

  /** The room of the two. */
  protected get room(): string {
    return pairRoom(this.ownId, this.peerId);
  }

  /** Called once by the page. */
  async begin(): Promise<void> {
    const connection = acceptedConnection(this.helper.videoConnection());
    if (!connection) {
      await this.navigation.navigateRoot('start-tabs', { animated: false });
      return;
    }
    this.connection = connection;
    this.receiver.set(connection.userObject);
    this.stream.set(connection.myStream);
    this.openChannels();
    void this.readWallet();
    void this.profiles.getProfileByUserIdExposeByFinder(this.peerId)
      .then(({ user }) => this.receiver.update(known => ({ ...known!, ...user })), () => undefined);
    this.native.clearNotice(this.peerId);
    this.native.clearNotice(this.ownId);
    this.bus.publish('app:publish-taken-status-to-my-devices', 'show');
    this.lasting.add(() => this.bus.publish('app:publish-taken-status-to-my-devices', 'hide'));
  }

  private openChannels(): void {
    this.line.events = {
      ready: again => {
        if (this.phase() === 'connecting') return this.greet();
        if (!again) return;
        void this.checkEnd();
        this.comeBack();
      },
      ping: () => this.silence = 0,
      changed: state => this.watchPeer(state),
    };
    this.live.add(
      () => stopMedia(this.stream()),
      () => this.line.close(),
      () => this.endMissing(),
      this.network.onDisconnect(() => {
        this.isOnline = false;
        this.endMissing();
        this.connectionErrorType.set('missingNetwork');
      }),
      this.network.onConnect(() => this.regainNetwork()),
      this.socket.on('connection-end', ({ receiver }) => Number(receiver) === this.peerId && this.endVideoChat(false)),
      // They would cover the price; what the other one writes shows over the picture.
      this.bus.takeOver('info-banner', () => undefined),
      this.bus.takeOver('new-notification', () => undefined),
      this.socket.on('wallet-update', () => void this.readWallet()),
      this.bus.subscribe('app:drovante-video-close-waiting-status-canceled', () => this.hangUp()),
    );
    this.lasting.add(this.bus.subscribe('wallet:update', () => void this.readWallet()));
    this.socket.connect();
    this.socket.emit('subscribe', { room: this.room, user: this.ownId });
    this.listen();
    if (this.line.isReady) this.greet();
  }

  protected abstract listen(): void;
  /** Signed in on the signalling channel, but the other page hasn't shown up yet. */
  protected abstract greet(): void;
  /** Signed in again after the network was away. */
  protected abstract comeBack(): void;

  /** Both pages are there: media, presence and the lit screen are the call's from now on, and the free time runs. */
  protected meet(): void {
    this.bus.publish('app:drovante-video-close-waiting-incoming');
    this.phase.set('running');
    this.connectionErrorType.set(null);
    void this.askPrice();
    const free = this.environment.freeSeconds;
    // Closing the page, or loading it anew, is hanging up.
    const leave = () => this.tellEnd();
    addEventListener('pagehide', leave);
    this.lasting.add(
      // A break covers the app once it has started anew after the summary.
      this.socket.takeOver('show-technical-break', () => this.endVideoChat()),
      this.socket.takeOver('hide-technical-break', () => undefined),
    );
    this.live.add(() => removeEventListener('pagehide', leave), markTalking(this.peerId), everySecond(passed => {
      this.line.send({ type: 'ping', content: this.side });
      if (this.isFree1minute() && passed > free) {
        this.isFree1minute.set(false);
        this.showNotice('connection_push_create');
      }
      this.freeSecondsCounter.set(Math.max(0, free - passed));
      if (++this.silence > LOST_AFTER) return this.losePeer();
      if (this.silence % DOUBT_AFTER === 0) void this.checkEnd();
      this.tick(passed - free);
    }));
  }

  /** Until it is known, the clock would show nothing to pay. */
  private async askPrice(): Promise<void> {
    while (this.phase() === 'running') {
      const { price } = await this.transactions.bothAreOnline(this.ownId, this.peerId).catch(() => ({ price: null }));
      if (price != null) return this.hourlyPrice.set(price);
      await new Promise(resolve => setTimeout(resolve, PRICE_RETRY_MS));
    }
  }

  /** Every second; `paidSeconds` is below 1 while the time is free. */
  protected abstract tick(paidSeconds: number): void;

  /** The phone's notice of the running call. */
  protected showNotice(command: 'connection_push_create' | 'connection_push_update'): void {
    const user = this.receiver();
    if (command === 'connection_push_create') {
      void this.nativeStore.set('connection_title', user?.nick ?? '');
      void this.nativeStore.set('connection_icon', user?.push_image ?? '');
    }
    void this.nativeStore.set('connection_text', this.noticeText());
    this.native.send(command);
  }

  protected noticeText(): string {
    return `${this.translate.instant('czas')}: ${this.timer().human}`;
  }

  async readWallet(): Promise<void> {
    const summary = await this.wallet.getWallet().catch(() => null);
    if (summary) this.walletValue.set(this.spendable(summary.wallet));
  }

  protected abstract spendable(wallet: { value: number; value_promo?: number | null }): number;
  /** What can be sent to the other one now, in dollars. */
  abstract mostToSend(): number;

  /** The call goes on while the own screen shows nothing of it. */
  switchEnergySaver(): void {
    const isSaving = !this.energySaver();
    this.energySaver.set(isSaving);
    for (const track of this.remoteStream()?.getVideoTracks() ?? []) track.enabled = !isSaving;
  }

  /** What only the two hear. */
  tell<K extends AppEvent>(event: K, record: AppEvents[K]): void {
    this.socket.emit(event, record);
  }

  // The way between the two

  private regainNetwork(): void {
    this.isOnline = true;
    this.bus.publish('app:internet-connected');
    this.socket.connect();
    this.line.reconnect();
    const isThere = this.phase() === 'running' && ['connected', 'completed'].includes(this.line.state);
    this.connectionErrorType.set(isThere ? null : 'doingConnection');
  }

  private watchPeer(state: RTCIceConnectionState): void {
    if (!this.isOnline || this.phase() !== 'running') return;
    if (!['disconnected', 'failed', 'closed'].includes(state)) {
      this.endMissing();
      if (state !== 'checking' && state !== 'new') this.connectionErrorType.set(null);
    } else if (!this.stopMissing) {
      this.connectionErrorType.set(this.peerIsMissing);
      this.stopMissing = everySecond(seconds => {
        this.missingSeconds.set(seconds);
        if (seconds === WORRY_AFTER) {
          this.connectionErrorType.set(`${this.peerIsMissing}InProgress`);
          this.sounds.vibrate(2_000);
        }
        if (seconds >= LOST_AFTER) this.losePeer();
      });
    }
  }

  private endMissing(): void {
    this.stopMissing?.();
    this.stopMissing = null;
    this.missingSeconds.set(0);
  }

  // The end

  /** It may have ended while nobody could tell this device. A running call has no transaction yet. */
  private async checkEnd(): Promise<void> {
    const { transaction } = await this.transactions.latest().catch(() => ({ transaction: null }));
    if (transaction) this.endVideoChat(false);
  }

  protected losePeer(): void {
    this.endVideoChat();
  }

  /** Whoever ends it first; later reasons find it ended. */
  endVideoChat(tellsPeer = true): void {
    if (this.phase() !== 'running') return;
    if (tellsPeer) this.tellEnd();
    this.hangUp();
    this.phase.set('ended');
    // Whether to end it is no question any more.
    void this.overlays.closeAll();
    this.lasting.add(this.opened.add({ dismiss: () => void this.finishWithSave() }));
    void this.waitForTransaction();
  }

  private tellEnd(): void {
    this.socket.emit('connection-end', { room: ownRoom(this.peerId), caller: this.peerId, receiver: this.ownId, drovantion_type: 'video' });
  }

  private hangUp(): void {
    this.live.end();
    this.connectionErrorType.set(null);
  }

  private async waitForTransaction(): Promise<void> {
    while (!this.isReleased && !this.transaction()) {
      const { transaction } = await this.transactions.latest().catch(() => ({ transaction: null }));
      if (transaction) this.transaction.set(transaction);
      else await new Promise(resolve => setTimeout(resolve, POLL_MS));
    }
    if (this.isReleased) return;
    this.native.clearNotice(9999);
    this.native.send('connection_push_delete');
    this.freeStatuses();
    await this.readWallet();
  }

  private freeStatuses(): void {
    const own = { id: this.ownId, status: this.user.currentUser().status };
    const change = pairChange(this.receiver()!, own, 'free');
    if (change) this.socket.emit('user-status-change', change);
    if (!isVisible(own)) return;
    this.globalVar.setUserStatus('free');
    this.statuses.setUserStatus('free').catch(() => undefined);
  }

  private countDown(): End {
    this.summaryCounter.set(this.summarySeconds);
    const stop = everySecond(passed => {
      this.summaryCounter.set(Math.max(0, this.summarySeconds - passed));
      if (passed > this.summarySeconds) this.expire();
    });
    return () => {
      stop();
      this.summaryCounter.set(null);
    };
  }

  /** Nobody has answered the summary. */
  protected expire(): void {
    this.closeModal();
  }

  /** The summary's button. */
  abstract finishWithSave(): Promise<void>;

  /** The last word, and the app starts anew, so that nothing of the call is left. */
  protected closeModal(): void {
    if (this.phase() !== 'ended') return;
    this.native.send('connection_push_delete');
    this.phase.set('closing');
  }

  private release(): void {
    this.isReleased = true;
    if (!this.connection) return;
    if (this.phase() === 'running') this.tellEnd();
    this.hangUp();
    this.lasting.end();
    this.helper.videoConnection.set(null);
    this.native.send('lock');
  }
}
