import { Component, computed, inject, linkedSignal, resource, signal } from '@angular/core';
import { IonContent, IonIcon, IonToggle } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { chevronDown, chevronUp } from 'ionicons/icons';
import { languageTag, type UiLanguage } from '@contract/words';
import { GlobalVar } from '../../core/users/global-var';
import { UserProvider } from '../../core/users/user-provider';
import { AppHeaderComponent } from '../../shell/shared/app-header/app-header.component';
import { Appearance } from '../../shell/shared/appearance.service';
import { Form } from '../../ui/form';
import { TextFieldComponent } from '../../ui/text-field/text-field.component';
import { Toasts } from '../../ui/toasts';
import { Payouts } from '../../wallet/shared/payouts.service';
import { Pin } from '../../wallet/shared/pin.service';
import { ConfigSwitchesComponent, type SwitchRow } from '../config-switches/config-switches.component';
import { PromoCodeComponent } from '../promo-code/promo-code.component';
import { Configuration } from '../shared/configuration.service';
import { SettingsPanels } from '../shared/settings-panels.service';

const SECTIONS: { title: string; rows: SwitchRow[] }[] = [
  {
    title: 'ustawieniaPowiedomien',
    rows: [
      { field: 'push', text: 'powiadomieniaPush' },
      { field: 'led', text: 'diodaPowiadomien' },
      { field: 'wake_screen', text: 'wybudzanieEkranu' },
      { field: 'vibrate', text: 'Wibracje' },
      { field: 'ring_call', text: 'dzwiekPolaczenia' },
      { field: 'ring_message', text: 'dzwiekWiadomosci' },
    ],
  },
  {
    title: 'ustawieniaTransmisji',
    rows: [
      { field: 'autosave', text: 'automatycznieZapisujTransmisje' },
      { field: 'autoremove', text: 'usuwajZapisaneTransmisjepo24h' },
    ],
  },
  { title: 'ustawieniaDodatkowe', rows: [{ field: 'localization', text: 'lokalizacja' }] },
];

/** What else can be set. It stands alone: nothing in the app leads here. */
@Component({
  selector: 'page-settings',
  imports: [AppHeaderComponent, ConfigSwitchesComponent, IonContent, IonIcon, IonToggle, PromoCodeComponent, TextFieldComponent, TranslatePipe],
  templateUrl: './settings.page.html',
  styleUrl: './settings.page.css',
})
export class SettingsPage {
  private readonly pin = inject(Pin);
  private readonly payouts = inject(Payouts);
  private readonly toasts = inject(Toasts);
  private readonly appearance = inject(Appearance);
  private readonly translate = inject(TranslateService);
  protected readonly panels = inject(SettingsPanels);
  protected readonly look = inject(GlobalVar);
  protected readonly user = inject(UserProvider).currentUser;
  protected readonly form = new Form();
  private readonly hasPin = resource({ loader: () => this.pin.exists() });
  /** Some servers keep none. */
  protected readonly arePinsKept = computed(() => !this.hasPin.hasValue() || this.hasPin.value() !== null);
  private readonly savedEmail = computed(() => this.user().email_paypal ?? '');
  protected readonly paypalEmail = linkedSignal(() => this.savedEmail());
  /** In that language. */
  protected readonly languageName = computed(() => {
    const tag = languageTag((this.translate.currentLang() ?? 'en') as UiLanguage);
    return new Intl.DisplayNames([tag], { type: 'language' }).of(tag);
  });
  protected readonly sections = SECTIONS.map(section => ({ ...section, isOpen: signal(true) }));
  protected readonly icons = { chevronDown, chevronUp };

  constructor() {
    inject(Configuration).current.reload();
  }

  protected async changePin(): Promise<void> {
    try {
      await (await this.pin.exists() ? this.pin.change() : this.pin.register());
    } catch (error) {
      await this.toasts.failure(error);
    }
  }

  /** Where one's money goes is changed only by whoever knows the PIN. */
  protected savePaypalEmail(): Promise<void> {
    return this.form.submit(async () => {
      const email = this.paypalEmail();
      if (email !== this.savedEmail() && !await this.payouts.saveEmail(email)) this.paypalEmail.set(this.savedEmail());
    });
  }

  protected changeDarkMode(dark: boolean): void {
    this.appearance.choose(dark);
  }
}
