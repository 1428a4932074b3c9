import { inject, Injector, Service } from '@angular/core';
import { OtherTabs } from '../accounts/shared/other-tabs';
import { EventBus } from '../core/events/event-bus';
import { SocketChannel } from '../core/events/socket-channel';
import { Language } from '../core/language/language';
import { AppStack } from '../core/pages/app-stack';
import { Pages } from '../core/pages/pages';
import { KeyValueStore } from '../core/storage/key-value-store';
import { AppWindow } from '../platform/app-window';
import { ENVIRONMENT } from '../platform/environment';
import { NativeBridge } from '../platform/native-bridge';
import { NativeStore } from '../platform/native-store';
import { Screen } from '../platform/screen';
import { Sounds } from '../platform/sounds';
import { BackButton } from './back-button/back-button.service';
import { KeyboardInsets } from './keyboard-insets.service';
import { LostStorage } from './lost-storage.service';
import { MissingFiles } from './missing-files.service';
import { passOverSecondTaps } from './second-taps';
import { Appearance } from './shared/appearance.service';
import { Covers } from './shared/covers.service';
import { SignedIn } from './signed-in.service';

/** What happens at every start of the app, whoever uses it. */
@Service()
export class StartUp {
  private readonly injector = inject(Injector);
  private readonly storage = inject(KeyValueStore);
  private readonly native = inject(NativeStore);
  private readonly phone = inject(NativeBridge);
  private readonly history = inject(AppStack);
  private readonly language = inject(Language);
  private readonly environment = inject(ENVIRONMENT);
  private readonly window = inject(AppWindow);
  private readonly bus = inject(EventBus);
  private readonly socket = inject(SocketChannel);
  private readonly covers = inject(Covers);
  private readonly signedIn = inject(SignedIn);
  private readonly backButton = inject(BackButton);
  private readonly keyboard = inject(KeyboardInsets);
  private readonly otherTabs = inject(OtherTabs);
  private readonly lostStorage = inject(LostStorage);
  private readonly missingFiles = inject(MissingFiles);

  /** Texts can be shown. */
  languageReady: Promise<void> = Promise.resolve();

  constructor() {
    // These work from the moment they exist.
    inject(Appearance);
    inject(Pages);
    inject(Screen);
    inject(Sounds);
  }

  /** Before the first page is drawn. */
  prepare(): void {
    this.languageReady = this.language.begin();
    void this.languageReady.then(() => this.window.hideSplash());
    this.covers.begin();
    this.signedIn.begin();
    this.backButton.begin();
    this.keyboard.begin();
    passOverSecondTaps();
    this.lostStorage.begin();
    this.missingFiles.begin();
    this.otherTabs.onOtherUser(() => void this.followOtherTab());
    this.bus.subscribe('relogin', () => void this.expireSession());
    this.window.enableBackgroundMode();
    this.keepSharedProfile();
    if (!this.environment.production) this.openToDevelopers();
  }

  /** Nothing that was open or half done in the last run counts any more. */
  forgetLastRun(): void {
    void this.storage.remove('keyboard_over');
    void this.history.clearStack();
    void this.native.set('module', null);
    void this.native.set('receiverId', null);
    // The notice of a call or job in whose middle the app has died.
    this.phone.clearNotice(9999);
  }

  /** In a browser a link to a profile opens the app itself. It is left where the phone leaves one, until somebody is signed in. */
  private keepSharedProfile(): void {
    const code = new URLSearchParams(location.search).get('share_profile');
    if (code) void this.native.set('share_profile_deep_link', { share_profile: code });
  }

  /** For the console and the tests: how many handlers each topic and socket event has. */
  private openToDevelopers(): void {
    Object.assign(globalThis, { drovoHandlers: () => ({ ...this.bus.handlerCounts(), ...this.socket.handlerCounts() }) });
  }

  /** Where nobody was signed in any more, either, what tells them why stays in sight. */
  private async followOtherTab(): Promise<void> {
    if (this.signedIn.isRunning || await this.storage.get('token')) this.window.restart();
  }

  private async expireSession(): Promise<void> {
    try {
      const { Session } = await import('../accounts/shared/session.service');
      await this.injector.get(Session).expired();
    } catch {
      // The server may have a newer app by now, without this one's files.
      this.window.restart();
    }
  }
}
