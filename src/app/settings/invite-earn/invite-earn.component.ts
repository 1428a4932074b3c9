import { Component, inject, resource } from '@angular/core';
import { IonButton, IonIcon } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { copyOutline, shareSocialOutline } from 'ionicons/icons';
import { UserProvider } from '../../core/users/user-provider';
import { InformationPages } from '../../help/shared/information-pages.service';
import { ENVIRONMENT } from '../../platform/environment';
import { Sharing } from '../../platform/sharing';
import { ProfileSharing } from '../../promo/shared/profile-sharing.service';
import { TOAST_MS, Toasts } from '../../ui/toasts';
import { ApiSettings } from '../api-settings';

/** The own nick is the code that newcomers name: from then on, somebody gets a share of what they earn. */
@Component({
  selector: 'invite-earn',
  imports: [IonButton, IonIcon, TranslatePipe],
  template: `
    <button type="button" class="list-row" (click)="copyToClipboard()">
      <span class="text"><b dir="auto">{{ account().nick }}</b><small>{{ 'toTwojKodPolecenia' | translate }}</small></span>
      <ion-icon [icon]="icons.copyOutline" aria-hidden="true" />
    </button>
    <p>{{ 'dolaczDoProgramuPremiowego' | translate }}</p>
    <ion-button class="main-action" expand="block" (click)="shareInvitation()">
      <ion-icon slot="start" [icon]="icons.shareSocialOutline" aria-hidden="true" />{{ 'udostepnijZaproszenie' | translate }}
    </ion-button>
    @if (affiliatesCounter.hasValue()) {
      <p>{{ 'twojKodPoleceniaZostalUzyty' | translate }}: <b>{{ affiliatesCounter.value() }}</b></p>
    }
    <p class="soft">
      {{ 'szczegolySprawdz' | translate }}
      <button type="button" class="link" (click)="pages.open('terms')">{{ 'regulamin' | translate }}</button>
    </p>
  `,
  styleUrls: ['../panel-form.css', './invite-earn.component.css'],
})
export class InviteEarnComponent {
  private readonly user = inject(UserProvider);
  private readonly api = inject(ApiSettings);
  private readonly clipboard = inject(Sharing);
  private readonly sharing = inject(ProfileSharing);
  private readonly website = inject(ENVIRONMENT).webServerURL;
  private readonly translate = inject(TranslateService);
  private readonly toasts = inject(Toasts);
  protected readonly pages = inject(InformationPages);
  protected readonly account = this.user.currentUser;
  protected readonly affiliatesCounter = resource({ loader: () => this.api.getAffiliatesCounter() });
  protected readonly icons = { copyOutline, shareSocialOutline };

  protected async copyToClipboard(): Promise<void> {
    const isCopied = await this.clipboard.copy(this.account().nick).then(() => true, () => false);
    await this.toasts.show(isCopied ? 'skopiowanoKodPoleceniaDoSchowka' : 'nieUdaloSieSkopiowac', TOAST_MS.success);
  }

  protected async shareInvitation(): Promise<void> {
    const words = this.translate.instant('apkaDrovanteZarabiajJuzDzis') as string;
    await this.sharing.share(words.replace('[nick]', `@${this.account().nick}`), this.website);
  }
}
