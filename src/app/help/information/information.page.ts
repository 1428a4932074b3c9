import { Component, inject, resource } from '@angular/core';
import { IonButton, IonButtons, IonContent, IonHeader, IonIcon, IonSpinner, IonTitle, IonToolbar, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronBack } from 'ionicons/icons';
import { NavParamsService } from '../../core/nav-params.service';
import { ApiConfig } from '../../core/requests/api-config';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { MarkupComponent } from '../../ui/markup/markup.component';

/** A page that the backend writes, such as the terms; its number lies in the slot. */
@Component({
  selector: 'page-information',
  imports: [
    FailurePanelComponent, IonButton, IonButtons, IonContent, IonHeader, IonIcon, IonSpinner, IonTitle, IonToolbar, MarkupComponent, TranslatePipe,
  ],
  templateUrl: './information.page.html',
  styleUrl: './information.page.css',
})
export class InformationPage {
  private readonly params = inject(NavParamsService);
  private readonly requests = inject(ApiConfig);
  private readonly modals = inject(ModalController);
  protected readonly backIcon = chevronBack;
  protected readonly page = resource({ loader: () => this.load() });

  protected closeModal(): void {
    void this.modals.dismiss();
  }

  private async load(): Promise<{ title: string; content: string }> {
    const params = await this.params.read('nav-params-page-cms');
    const { site } = await this.requests.getPageCMS(params?.pageId ?? 1);
    if (!site) throw new Error('There is no such page');
    return site;
  }
}
