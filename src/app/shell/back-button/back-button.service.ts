import { inject, Service } from '@angular/core';
import { AppStack } from '../../core/app-stack';
import { BackButtonOptions } from '../../core/back-button-options';
import { EventBus } from '../../core/event-bus';
import { KeyValueStore } from '../../core/key-value-store';
import { Layers } from '../../core/layers';
import { AppWindow } from '../../platform/app-window';
import { NativeBridge } from '../../platform/native-bridge';
import { Confirmation } from '../../settings/shared/confirmation.service';
import { Toasts } from '../../ui/toasts';
import { PageOpener } from '../page-opener.service';
import { actionFor, type BackAction } from './back-steps';
import { BrowserBack } from './browser-back';

/** Within this time a second press leaves the app. */
const LEAVE_MS = 3_000;

/** The back button of the phone and of the browser: closes what is open, goes back, or leaves the app. */
@Service()
export class BackButton {
  private readonly window = inject(AppWindow);
  private readonly browser = inject(BrowserBack);
  private readonly options = inject(BackButtonOptions);
  private readonly layers = inject(Layers);
  private readonly bus = inject(EventBus);
  private readonly history = inject(AppStack);
  private readonly pages = inject(PageOpener);
  private readonly storage = inject(KeyValueStore);
  private readonly confirmation = inject(Confirmation);
  private readonly native = inject(NativeBridge);
  private readonly toasts = inject(Toasts);
  /** Presses are answered one after another, so that a quick second one doesn't see the first one's flag. */
  private lastPress: Promise<void> = Promise.resolve();
  private leaveTimer?: ReturnType<typeof setTimeout>;

  private readonly special: Record<NonNullable<BackAction['special']>, () => void | Promise<void>> = {
    nativeCall: () => this.native.send('back_button_click'),
    askToQuit: () => void this.askToQuit(),
    startTab: () => this.pages.openStartTab(),
    previousPage: async () => {
      if (!await this.pages.openPrevious()) await this.leave();
    },
    leaveApp: () => this.leave(),
  };

  begin(): void {
    this.window.onBackButton(() => this.press());
    this.browser.listen(() => this.press());
  }

  private press(): void {
    this.lastPress = this.lastPress.then(() => this.answer()).catch(reportError);
  }

  private async answer(): Promise<void> {
    const action = actionFor({
      flags: this.options.read(),
      page: this.pages.currentPage,
      canGoBack: await this.history.canGoBack(),
      isOpen: name => this.layers.isOpen(name),
    });
    for (const flag of action.clear ?? []) this.options.set(flag, false);
    if (action.closeLayer) this.layers.close(action.closeLayer);
    for (const topic of action.publish ?? []) {
      if (topic === 'app:chat-close') this.bus.publish(topic, undefined);
      else this.bus.publish(topic);
    }
    if (action.special) await this.special[action.special]();
  }

  private async leave(): Promise<void> {
    clearTimeout(this.leaveTimer);
    if (await this.storage.get('can_close')) {
      await this.storage.remove('can_close');
      this.window.minimise();
      return;
    }
    await this.storage.set('can_close', 'x');
    this.leaveTimer = setTimeout(() => void this.storage.remove('can_close'), LEAVE_MS);
    await this.toasts.show('nacisnijWsteczAbyWyjsc');
  }

  /** The verification form holds what the user has typed. */
  private async askToQuit(): Promise<void> {
    if (!await this.confirmation.ask('quit')) return;
    this.layers.close('verify-form');
    this.options.set('modal', false);
  }
}
