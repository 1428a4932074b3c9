import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { moon, moonOutline } from 'ionicons/icons';
import { Panel } from '../../core/panels/panel';
import { GlobalVar } from '../../core/users/global-var';
import { Appearance } from '../../shell/shared/appearance.service';
import { PageHeaderComponent } from '../../ui/page-header/page-header.component';
import { AccountSettingsComponent } from '../account-settings/account-settings.component';

/** The settings over the whole screen, with the switch for dark mode. */
@Component({
  selector: 'settings-menu',
  imports: [AccountSettingsComponent, IonIcon, PageHeaderComponent, TranslatePipe],
  template: `
    <page-header [title]="'zarzadzanieKontem' | translate" (back)="panel.dismiss()">
      <button type="button" class="icon-button" [attr.aria-label]="'ciemnyTryb' | translate" [attr.aria-pressed]="look.isDarkMode" (click)="changeDarkMode()">
        <ion-icon [icon]="look.isDarkMode ? icons.moon : icons.moonOutline" aria-hidden="true" />
      </button>
    </page-header>
    <account-settings />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
    }
    account-settings {
      flex: 1;
      min-height: 0;
      overflow-y: auto;
      overscroll-behavior: contain;
    }
  `,
  host: { class: 'rising' },
})
export class SettingsMenuComponent {
  private readonly appearance = inject(Appearance);
  protected readonly look = inject(GlobalVar);
  protected readonly panel = inject(Panel);
  protected readonly icons = { moon, moonOutline };

  protected changeDarkMode(): void {
    this.appearance.choose(!this.look.isDarkMode);
  }
}
