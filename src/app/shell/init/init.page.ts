import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';
import type { PendingConnection } from '@contract/records';
import { FirstLists } from '../../accounts/shared/first-lists.service';
import { ApiError } from '../../core/api.service';
import { AppStack } from '../../core/app-stack';
import { ENVIRONMENT } from '../../core/environment';
import { EventBus } from '../../core/event-bus';
import { KeyValueStore } from '../../core/key-value-store';
import { NavParamsService } from '../../core/nav-params.service';
import { ApiConfig } from '../../core/requests/api-config';
import { ApiProfile } from '../../core/requests/api-profile';
import { SocketChannel } from '../../core/socket-channel';
import { UserProvider } from '../../core/user-provider';
import { AppWindow } from '../../platform/app-window';
import { NativeBridge } from '../../platform/native-bridge';
import { OfflineScreenComponent } from '../covers/offline-screen/offline-screen.component';
import { SignedIn } from '../signed-in.service';
import { uncover } from '../splash';
import { StartUp } from '../start-up.service';
import { needsUpdate } from '../update-rule';

/** The first page of every start: decides where the user goes. */
@Component({
  selector: 'page-init',
  imports: [IonButton, IonContent, OfflineScreenComponent, TranslatePipe],
  templateUrl: './init.page.html',
  styleUrl: './init.page.css',
})
export class InitPage {
  private readonly environment = inject(ENVIRONMENT);
  private readonly storage = inject(KeyValueStore);
  private readonly user = inject(UserProvider);
  private readonly profile = inject(ApiProfile);
  private readonly config = inject(ApiConfig);
  private readonly lists = inject(FirstLists);
  private readonly socket = inject(SocketChannel);
  private readonly native = inject(NativeBridge);
  private readonly window = inject(AppWindow);
  private readonly history = inject(AppStack);
  private readonly params = inject(NavParamsService);
  private readonly navigation = inject(NavController);
  private readonly bus = inject(EventBus);
  private readonly signedIn = inject(SignedIn);
  private readonly startUp = inject(StartUp);
  /** The page that the browser was asked for. */
  private readonly target = inject(ActivatedRoute).snapshot.queryParamMap.get('to');

  protected readonly shown = signal<'update' | 'offline' | null>(null);

  constructor() {
    void this.start();
  }

  protected async start(): Promise<void> {
    this.shown.set(null);
    // After a call or a job the app starts anew, so that nothing of it is left.
    if (await this.storage.get('window_reload')) {
      await this.storage.set('window_reload', false);
      return this.window.restart();
    }
    await this.history.clearStack();
    if (!await this.storage.get('token')) return this.open('auth');
    try {
      await this.user.getMyAccountAndData();
    } catch (error) {
      // A refused token leads to the sign-in page by itself.
      if (!(error instanceof ApiError && error.status === 401)) this.show('offline');
      return;
    }
    const account = this.user.currentUser();
    if (account.abuseShow || account.warningShow) this.bus.publish('show-abuse-content');
    if (account.technicalBreak) {
      this.bus.publish('show-technical-break');
      uncover();
      // It tells when the break is over.
      return this.socket.connect();
    }
    if (needsUpdate(this.environment.appVersion, account.version)) {
      this.config.clearPushToken().catch(() => undefined);
      return this.show('update');
    }
    this.lists.load();
    this.native.send('lock');
    this.bus.publish('app:full-init', { permissions: false });
    await this.openHome(account.pendingConnectionStatus ? account.pendingConnection : null);
  }

  protected openUpdater(): void {
    window.open(this.environment.webServerURL, '_blank', 'noopener');
  }

  private show(screen: 'update' | 'offline'): void {
    this.shown.set(screen);
    uncover();
  }

  private async openHome(pending?: PendingConnection | null): Promise<void> {
    if (pending && pending.type !== 'video') {
      const { user } = await this.profile.getProfileByUserId(pending.caller.id).catch(() => ({ user: pending.caller }));
      await this.params.write('nav-params', { userId: user });
      this.startUp.decided = true;
      await this.navigation.navigateRoot('location-drovante');
      return;
    }
    await this.open('start-tabs');
    if (!pending) return;
    await this.signedIn.ready;
    this.bus.publish('app:drovante-video-show-incoming', pending.caller);
  }

  private async open(page: 'auth' | 'start-tabs'): Promise<void> {
    this.startUp.decided = true;
    await this.history.navPush(page);
    await this.navigation.navigateRoot(page === 'start-tabs' && this.target || page, { animated: false });
  }
}
