import { DOCUMENT, effect, inject, Service } from '@angular/core';
import { EventBus } from '../../core/events/event-bus';
import { ApiProfile } from '../../core/requests/api-profile';
import { GlobalVar } from '../../core/users/global-var';
import { StatusBar } from '../../platform/status-bar';

/** Dark mode: the colours of every page and the text of the phone's status bar follow the own choice. */
@Service()
export class Appearance {
  private readonly globalVar = inject(GlobalVar);
  private readonly profile = inject(ApiProfile);
  private readonly statusBar = inject(StatusBar);
  private readonly bus = inject(EventBus);
  private readonly root = inject(DOCUMENT).documentElement;
  private lastChoice: Promise<unknown> = Promise.resolve();

  constructor() {
    effect(onCleanup => {
      const dark = this.globalVar.isDarkMode;
      this.root.classList.toggle('dark-mode', dark);
      this.root.classList.toggle('ion-palette-dark', dark);
      if (dark) onCleanup(this.statusBar.darken());
    });
    this.bus.subscribe('dark-mode:change', dark => {
      if (dark !== this.globalVar.isDarkMode) this.globalVar.isDarkMode = dark;
    });
  }

  /** The user's own. It counts here at once, also without a network, and for the account when that hears of it. */
  choose(dark: boolean): void {
    this.bus.publish('dark-mode:change', dark);
    this.lastChoice = this.lastChoice.then(() => this.profile.updateProfile({ dark_mode: dark })).catch(() => undefined);
  }
}
