import { DOCUMENT, effect, inject, Service } from '@angular/core';
import { ApiProfile } from '../../core/requests/api-profile';
import { GlobalVar } from '../../core/users/global-var';
import { injectLater } from '../../platform/inject-later';
import { StatusBar } from '../../platform/status-bar';

/** Dark mode: the colours of every page and the text of the phone's status bar follow the own choice. */
@Service()
export class Appearance {
  private readonly globalVar = inject(GlobalVar);
  private readonly profile = inject(ApiProfile);
  private readonly statusBar = inject(StatusBar);
  private readonly database = injectLater(() => import('../../core/database/app-database').then(m => m.AppDatabase));
  private readonly root = inject(DOCUMENT).documentElement;
  private lastChoice: Promise<unknown> = Promise.resolve();

  constructor() {
    effect(onCleanup => {
      const dark = this.globalVar.isDarkMode;
      this.root.classList.toggle('dark-mode', dark);
      this.root.classList.toggle('ion-palette-dark', dark);
      if (dark) onCleanup(this.statusBar.darken());
    });
  }

  /** The user's own. It counts here at once, also without a network, and for the account when that hears of it. */
  choose(dark: boolean): void {
    this.globalVar.isDarkMode = dark;
    this.keep(dark).catch(() => undefined);
    this.lastChoice = this.lastChoice.then(() => this.profile.updateProfile({ dark_mode: dark })).catch(() => undefined);
  }

  private async keep(darkMode: boolean): Promise<void> {
    const { own } = await this.database();
    const config = await own.loadAppConfig();
    // Signed out meanwhile.
    if (!config.token) return;
    await own.saveAppConfig({ ...config, darkMode });
    const { content } = await own.getUserConfig();
    await own.updateUserConfigContent({ ...content, dark_mode: darkMode });
  }
}
