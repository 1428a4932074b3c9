import { Component, inject } from '@angular/core';
import { IonButton, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { FailurePanelComponent } from '../../ui/failure-panel/failure-panel.component';
import { SheetComponent } from '../../ui/sheet/sheet.component';
import { DrovoCode } from '../shared/drovo-code.service';

/** The own DrovoQR for others to scan, and the way to scan theirs. */
@Component({
  selector: 'drovo-code-sheet',
  imports: [FailurePanelComponent, IonButton, IonSpinner, SheetComponent, TranslatePipe],
  template: `
    <app-sheet [title]="'mojDrovoQR' | translate">
      <p class="soft">{{ 'zobaczMojProfilSkanujac' | translate }}</p>
      @if (code.own.hasValue()) {
        <img [src]="code.own.value()" [alt]="'mojDrovoQR' | translate" />
      } @else if (code.own.error()) {
        <app-failure-panel (retry)="code.own.reload()" />
      } @else {
        <div><ion-spinner name="crescent" [attr.aria-label]="'trwaLadowanie' | translate" /></div>
      }
      <ion-button class="main-action" expand="block" (click)="code.scan()">{{ 'skanujDrovoQR' | translate }}</ion-button>
    </app-sheet>
  `,
  styles: `
    p {
      margin: 0 0 20px;
      text-align: center;
    }
    img,
    div {
      display: grid;
      place-items: center;
      width: 179px;
      height: 179px;
      margin: 0 auto 24px;
      padding: 12px;
      border: 3px solid var(--drovo-blue);
      border-radius: var(--drovo-radius-sheet);
      background: var(--drovo-on-media);
    }
  `,
})
export class DrovoCodeSheetComponent {
  protected readonly code = inject(DrovoCode);
}
