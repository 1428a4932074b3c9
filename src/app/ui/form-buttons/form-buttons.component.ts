/*
 * Draws a cancel and a save button side by side. Cancelling is reported through `left`, but saving
 * has no output: that button is of type `submit`, so the surrounding form has to handle its submit
 * event.
 */
import { Component, input, output } from '@angular/core';
import { IonButton, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';

/** The end of a form that somebody may leave without saving. */
@Component({
  selector: 'form-buttons',
  imports: [IonButton, IonSpinner, TranslatePipe],
  template: `
    <ion-button class="quiet" type="button" (click)="left.emit()">{{ 'anuluj' | translate }}</ion-button>
    <ion-button class="main-action" type="submit" [disabled]="disabled() || isSending()">
      @if (isSending()) {
        <ion-spinner name="crescent" [attr.aria-label]="'trwaLadowanie' | translate" />
      } @else {
        {{ 'zapisz' | translate }}
      }
    </ion-button>
  `,
  styles: `
    :host {
      display: flex;
      gap: 12px;
      margin-top: 4px;
    }
    ion-button {
      flex: 1;
      min-height: 50px;
      margin: 0;
    }
  `,
})
export class FormButtonsComponent {
  /**
   * Blocks the save button like `disabled` does, and also puts a spinner in place of its text.
   */
  readonly isSending = input(false);
  /** There is nothing to save. */
  readonly disabled = input(false);
  /**
   * Can fire while sending is under way, as the cancel button is never disabled.
   */
  readonly left = output();
}
