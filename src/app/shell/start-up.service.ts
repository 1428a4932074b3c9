import { inject, Injector, Service } from '@angular/core';
import { BackButtonOptions } from '../core/back-button-options';
import { EventBus } from '../core/event-bus';
import { ENVIRONMENT } from '../core/environment';
import { KeyValueStore } from '../core/key-value-store';
import { Language } from '../core/language';
import { SocketChannel } from '../core/socket-channel';
import { AppWindow } from '../platform/app-window';
import { NativeStore } from '../platform/native-store';
import { Appearance } from './appearance.service';
import { BackButton } from './back-button/back-button.service';
import { Covers } from './covers/covers.service';
import { KeyboardInsets } from './keyboard-insets.service';
import { languageOf } from './language-choice';
import { PageOpener } from './page-opener.service';
import { PAGES } from './pages';
import { SignedIn } from './signed-in.service';

/** What happens at every start of the app, whoever uses it. */
@Service()
export class StartUp {
  private readonly injector = inject(Injector);
  private readonly storage = inject(KeyValueStore);
  private readonly native = inject(NativeStore);
  private readonly flags = inject(BackButtonOptions);
  private readonly language = inject(Language);
  private readonly environment = inject(ENVIRONMENT);
  private readonly window = inject(AppWindow);
  private readonly bus = inject(EventBus);
  private readonly socket = inject(SocketChannel);
  private readonly covers = inject(Covers);
  private readonly signedIn = inject(SignedIn);
  private readonly backButton = inject(BackButton);
  private readonly keyboard = inject(KeyboardInsets);

  /** The init page has chosen where the user goes; until then every page leads to it. */
  decided = false;

  constructor() {
    // These work from the moment they exist.
    inject(Appearance);
    inject(PageOpener);
  }

  /** Before the first page is drawn. */
  async prepare(): Promise<void> {
    // Visitors go to the sign-in page: it loads beside the page that finds out where they go.
    void this.storage.get('token').then(token => token ? null : PAGES.auth());
    this.covers.begin();
    this.signedIn.begin();
    this.backButton.begin();
    this.keyboard.begin();
    this.bus.subscribe('app:set-new-language', language => void this.changeLanguage(language));
    this.bus.subscribe('app:open-page-after-logout', () => this.window.restart());
    this.bus.subscribe('relogin', () => void this.expireSession());
    this.window.enableBackgroundMode();
    if (!this.environment.production) this.openToDevelopers();

    // Nothing that was open or half done in the last run counts any more.
    await Promise.all([this.flags.reset(), this.storage.remove('keyboard_over'), this.native.set('module', null), this.native.set('receiverId', null)]);
    await this.chooseLanguage();
    this.window.hideSplash();
  }

  /** For the console and the tests: how many handlers each topic and socket event has, and a way to publish. */
  private openToDevelopers(): void {
    Object.assign(globalThis, {
      drovoHandlers: () => ({ ...this.bus.handlerCounts(), ...this.socket.handlerCounts() }),
      drovoPublish: this.bus.publish.bind(this.bus),
    });
  }

  private async chooseLanguage(): Promise<void> {
    let language = await this.storage.get('translator');
    if (!language) {
      language = languageOf(navigator.language, this.environment.uiLanguages);
      await this.storage.set('translator', language);
    }
    void this.native.set('translator', language);
    // Without its dictionary the app shows English, or keys when there is no file at all.
    await this.language.use(language).catch(() => undefined);
  }

  private async changeLanguage(language: Parameters<Language['use']>[0]): Promise<void> {
    await this.language.use(language);
    this.bus.publish('start:reload-users-after-language-change');
  }

  private async expireSession(): Promise<void> {
    const { Session } = await import('../accounts/shared/session.service');
    await this.injector.get(Session).expired();
  }
}
