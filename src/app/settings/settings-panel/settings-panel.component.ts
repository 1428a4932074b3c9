import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Panel } from '../../core/panels/panel';
import { FavouritesListSimpleComponent } from '../../feed/shared/favourites-list-simple/favourites-list-simple.component';
import { BlockedListSimpleComponent } from '../../help/shared/blocked-list-simple/blocked-list-simple.component';
import { SheetComponent } from '../../ui/sheet/sheet.component';
import { AppLanguageComponent } from '../app-language/app-language.component';
import { ChangeEmailComponent } from '../change-email/change-email.component';
import { ChangeNickComponent } from '../change-nick/change-nick.component';
import { DeleteAccountComponent } from '../delete-account/delete-account.component';
import { HistoryClearingComponent } from '../history-clearing/history-clearing.component';
import { InviteEarnComponent } from '../invite-earn/invite-earn.component';
import { MyDataComponent } from '../my-data/my-data.component';
import { NotificationSwitchesComponent } from '../notification-switches/notification-switches.component';
import { PromoCodeComponent } from '../promo-code/promo-code.component';
import { ChangePasswordComponent } from '../shared/change-password/change-password.component';

const TITLES = {
  promotionCode: 'kodPromocyjny',
  inviteEarn: 'zapraszajZarabiaj',
  myData: 'mojeDane',
  email: 'zmienEmail',
  password: 'zmienHaslo',
  nick: 'zmienNick',
  deleteDrovante: 'usunKontoJakoDrovant',
  deleteAccount: 'usunKonto',
  applicationLanguage: 'jezykAplikacji',
  likedList: 'listaUlubionych',
  blockedList: 'listaZablokowanych',
  history: 'historia',
  notification: 'ustawieniaPowiadomien',
};

export type SettingsPanelName = keyof typeof TITLES;

/** The one sheet of the settings, with what belongs to its name. */
@Component({
  selector: 'settings-panel',
  imports: [
    AppLanguageComponent, BlockedListSimpleComponent, ChangeEmailComponent, ChangeNickComponent, ChangePasswordComponent, DeleteAccountComponent,
    FavouritesListSimpleComponent, HistoryClearingComponent, InviteEarnComponent, MyDataComponent, NotificationSwitchesComponent,
    PromoCodeComponent, SheetComponent, TranslatePipe,
  ],
  templateUrl: './settings-panel.component.html',
  styleUrl: './settings-panel.component.css',
})
export class SettingsPanelComponent {
  private readonly panel = inject(Panel);
  readonly name = input.required<SettingsPanelName>();
  /** One leads to another. */
  protected readonly shown = linkedSignal(() => this.name());
  protected readonly title = computed(() => TITLES[this.shown()]);

  /** To the one that has led here. */
  protected back(): void {
    if (this.shown() === this.name()) this.panel.close();
    else this.shown.set(this.name());
  }
}
