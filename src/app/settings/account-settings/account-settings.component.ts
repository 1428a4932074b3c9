import { Component, computed, DestroyRef, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import {
  banOutline, cardOutline, chevronForward, documentTextOutline, ellipseOutline, filmOutline, flagOutline, giftOutline, heartOutline,
  helpCircleOutline, languageOutline, lockClosedOutline, notificationsOutline, peopleOutline, personOutline, qrCodeOutline, scanOutline,
  ticketOutline, timeOutline, walletOutline,
} from 'ionicons/icons';
import { UserVerificationComponent } from '../../account/shared/user-verification/user-verification.component';
import { Session } from '../../accounts/shared/session.service';
import { SavedVideos } from '../../calls/shared/saved-videos.service';
import { UserProvider } from '../../core/users/user-provider';
import { InformationPages } from '../../help/shared/information-pages.service';
import { Reporting } from '../../help/shared/reporting.service';
import { ENVIRONMENT } from '../../platform/environment';
import { DrovoCode } from '../../profiles/shared/drovo-code.service';
import { BottomSheet } from '../../shell/shared/bottom-action-container/bottom-sheet.service';
import { STATUS_CHOICES } from '../../shell/shared/status-choices';
import { MoneyPanels } from '../../wallet/shared/money-panels.service';
import type { SettingsPanelName } from '../settings-panel/settings-panel.component';
import { Configuration } from '../shared/configuration.service';
import { Confirmation } from '../shared/confirmation.service';
import { SettingsPanels } from '../shared/settings-panels.service';

interface Section {
  /** A dictionary key. */
  title: string;
  rows: Row[];
  /** The row of the verification comes before the last one. */
  hasVerification?: true;
}

interface Row {
  /** Dictionary keys. */
  text: string;
  value?: string | undefined;
  icon: string;
  open: () => unknown;
}

/** All that somebody sets for themselves, and the ways to help and out. */
@Component({
  selector: 'account-settings',
  imports: [IonIcon, TranslatePipe, UserVerificationComponent],
  templateUrl: './account-settings.component.html',
  styleUrl: './account-settings.component.css',
})
export class AccountSettingsComponent {
  private readonly user = inject(UserProvider);
  private readonly session = inject(Session);
  private readonly confirmation = inject(Confirmation);
  private readonly panels = inject(SettingsPanels);
  private readonly code = inject(DrovoCode);
  private readonly money = inject(MoneyPanels);
  private readonly savedVideos = inject(SavedVideos);
  private readonly sheet = inject(BottomSheet);
  private readonly reporting = inject(Reporting);
  private readonly information = inject(InformationPages);
  protected readonly versionNumber = inject(ENVIRONMENT).appVersion;
  protected readonly icon = chevronForward;

  private readonly isDrovante = computed(() => !!this.user.currentUser().is_drovante);
  private readonly status = computed(() => STATUS_CHOICES.find(({ status }) => status === this.user.currentUser().status)?.text);

  protected readonly sections = computed((): Section[] => [
    {
      title: 'promocja',
      rows: [
        this.isDrovante()
          ? { text: 'mojDrovoQR', icon: qrCodeOutline, open: () => this.code.show() }
          : { text: 'zeskanujQR', icon: scanOutline, open: () => this.code.scan() },
        this.panel('promotionCode', 'kodPromocyjny', ticketOutline),
        this.panel('inviteEarn', 'zapraszajZarabiaj', giftOutline),
      ],
    },
    {
      title: 'konto',
      rows: [
        ...this.isDrovante() ? [{ text: 'statusJakoDrovant', value: this.status(), icon: ellipseOutline, open: () => this.sheet.chooseStatus() }] : [],
        this.panel('myData', 'mojeDane', personOutline),
        { text: 'platnosci', icon: cardOutline, open: () => this.money.addCash() },
        { text: 'portfel', icon: walletOutline, open: () => this.money.openWallet() },
        { text: 'zapisaneFilmy', icon: filmOutline, open: () => this.savedVideos.open() },
        this.panel('applicationLanguage', 'jezykAplikacji', languageOutline),
      ],
      hasVerification: true,
    },
    {
      title: 'prywatnoscBezpieczenstwo',
      rows: [
        this.panel('likedList', 'listaUlubionych', heartOutline),
        this.panel('blockedList', 'listaZablokowanych', banOutline),
        this.panel('history', 'historia', timeOutline),
      ],
    },
    { title: 'powiadomienia', rows: [this.panel('notification', 'ustawieniaPowiadomien', notificationsOutline)] },
    {
      title: 'informacje',
      rows: [
        { text: 'zglosProblem', icon: flagOutline, open: () => this.reporting.report() },
        { text: 'centrumPomocy', icon: helpCircleOutline, open: () => this.information.openHelp() },
        { text: 'regulamin', icon: documentTextOutline, open: () => this.information.open('terms') },
        { text: 'politykaprywatnosci', icon: lockClosedOutline, open: () => this.information.open('privacy') },
        { text: 'zasadyspolecznosci', icon: peopleOutline, open: () => this.information.open('guidelines') },
      ],
    },
  ]);

  constructor() {
    // Another device may have changed either.
    this.user.getMyAccountAndData().catch(() => undefined);
    inject(Configuration).current.reload();
    inject(DestroyRef).onDestroy(() => {
      this.panels.close();
      this.code.close();
    });
  }

  private panel(name: SettingsPanelName, text: string, icon: string): Row {
    return { text, icon, open: () => this.panels.open(name) };
  }

  protected logout(): void {
    void this.confirmation.ask('logout', () => this.session.signOut());
  }
}
