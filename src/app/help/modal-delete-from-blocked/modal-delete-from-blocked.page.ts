import { Component, inject } from '@angular/core';
import { ModalController, NavController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { QuestionComponent } from '../../ui/question/question.component';

/** Says that somebody is no longer blocked. */
@Component({
  selector: 'page-modal-delete-from-blocked',
  imports: [QuestionComponent, TranslatePipe],
  template: `
    <app-question class="narrow" [yes]="'zamknij' | translate" (answered)="close()">
      {{ 'uzytkownikZostalOdblokowany' | translate }}
    </app-question>
  `,
})
export class ModalDeleteFromBlockedPage {
  private readonly modals = inject(ModalController);
  private readonly navigation = inject(NavController);

  /** Nobody opens it as a modal so far; it has an address of its own. */
  protected async close(): Promise<void> {
    if (await this.modals.getTop()) await this.modals.dismiss();
    else await this.navigation.navigateRoot('start-tabs', { animationDirection: 'back' });
  }
}
