/*
 * Shows a page with a single fixed message and opens the full answer above it when the message is
 * tapped. The texts come from the translations, so nothing is requested from the server. The
 * header's back button closes the page's own panel, while the answer becomes a layer of its own.
 */
import { Component, inject } from '@angular/core';
import { IonContent, IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward, mailOpenOutline } from 'ionicons/icons';
import { Layers } from '../../core/panels/layers';
import { Panel } from '../../core/panels/panel';
import { PageHeaderComponent } from '../../ui/page-header/page-header.component';

/** What the help centre has answered. */
@Component({
  selector: 'page-modal-help-centre-response',
  imports: [IonContent, IonIcon, PageHeaderComponent, TranslatePipe],
  template: `
    <page-header [title]="'centrumPomocy' | translate" (back)="panel.close()"><ion-icon [icon]="icons.message" aria-hidden="true" /></page-header>
    <ion-content>
      <button type="button" class="list-row narrow" (click)="showBottomContent()">
        <span class="sign"><ion-icon [icon]="icons.message" aria-hidden="true" /></span>
        <span class="text">
          <b>{{ 'pytanieOBrakZarobkow' | translate }}</b>
          <small>{{ 'odpowiedzNaZgloszenie' | translate }}</small>
        </span>
        <ion-icon [icon]="icons.open" aria-hidden="true" flip-rtl />
      </button>
    </ion-content>
  `,
  styles: `
    page-header ion-icon {
      margin-inline: 12px;
      color: var(--drovo-link);
      font-size: 24px;
    }
    .sign {
      display: grid;
      flex: none;
      place-items: center;
      width: 52px;
      height: 52px;
      border-radius: 50%;
      background: var(--drovo-field);
      color: var(--drovo-link);
      font-size: 24px;
    }
  `,
})
export class ModalHelpCentreResponsePage {
  /**
   * Opens the answer, whereas the panel below stands for this page itself; closing that one leaves
   * the page.
   */
  private readonly layers = inject(Layers);
  protected readonly panel = inject(Panel);
  /**
   * The message icon is used twice in the template, in the header and in the row.
   */
  protected readonly icons = { message: mailOpenOutline, open: chevronForward };

  protected showBottomContent(): void {
    // The answer component is imported on the first tap, so its code is not loaded with this page.
    // The promise is dropped on purpose with void, as nothing here depends on how the layer ends.
    void this.layers.open('help-answer', () => import('./help-answer.component').then(m => m.HelpAnswerComponent));
  }
}
