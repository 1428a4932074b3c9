import { afterRenderEffect, Component, ElementRef, inject, linkedSignal, resource } from '@angular/core';
import { IonButton, IonSpinner } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { UiLanguage } from '@contract/words';
import { AppDatabase } from '../../core/database/app-database';
import { Language } from '../../core/language/language';
import { Panel } from '../../core/panels/panel';
import { ApiConfig } from '../../core/requests/api-config';
import { ApiLanguage } from '../../core/requests/api-language';
import { UserProvider } from '../../core/users/user-provider';
import { Feed } from '../../feed/shared/feed.service';
import { ENVIRONMENT } from '../../platform/environment';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { Form } from '../../ui/form';

/** The language of the app: every text follows, and what the server writes. */
@Component({
  selector: 'app-language',
  imports: [FailurePanelComponent, IonButton, IonSpinner, TranslatePipe],
  templateUrl: './app-language.component.html',
  styleUrl: './app-language.component.css',
})
export class AppLanguageComponent {
  private readonly api = inject(ApiLanguage);
  private readonly config = inject(ApiConfig);
  private readonly language = inject(Language);
  private readonly translate = inject(TranslateService);
  private readonly user = inject(UserProvider);
  private readonly database = inject(AppDatabase);
  private readonly offered = inject(ENVIRONMENT).uiLanguages;
  private readonly panel = inject(Panel);
  private readonly feed = inject(Feed);
  protected readonly form = new Form();

  /** A server may know languages that this app has no texts in. */
  protected readonly availableLanguages = resource({
    loader: async () => (await this.api.appLanguages()).languages.filter(({ short_name }) => this.offered.includes(short_name as UiLanguage)),
  });
  /** Begins with the one that is shown. */
  protected readonly chosenLanguage = linkedSignal(() => this.translate.currentLang());

  constructor() {
    const { nativeElement: list } = inject<ElementRef<HTMLElement>>(ElementRef);
    afterRenderEffect(() => {
      if (this.availableLanguages.hasValue()) list.querySelector('[aria-pressed=true]')?.scrollIntoView({ block: 'center' });
    });
  }

  protected changeAppLanguage(): Promise<void> {
    return this.form.submit(async () => {
      const before = this.translate.getCurrentLang() as UiLanguage;
      const application_language = this.chosenLanguage() as UiLanguage;
      try {
        await this.language.use(application_language);
        await this.config.updateConfig({ application_language });
      } catch (error) {
        await this.language.use(before);
        throw error;
      }
      // They hold words in the old one.
      void this.database.users.clearUsersList();
      void this.user.getMyAccountAndData().catch(() => undefined);
      void this.feed.reload();
      this.panel.close();
    });
  }
}
