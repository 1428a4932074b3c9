import { Component, computed, inject } from '@angular/core';
import { IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { AmountPipe } from '../../../ui/amount.pipe';
import { DrovanteCall } from '../../call/drovante-call';
import { CallSummaryComponent, type SummaryRow } from '../call-summary/call-summary.component';
import { StarRowComponent } from '../star-row/star-row.component';

/** The Drovante reads what the call has earned, and how the client thanks. */
@Component({
  selector: 'drovante-summary',
  imports: [CallSummaryComponent, IonSpinner, StarRowComponent, TranslatePipe],
  template: `
    <call-summary action="zamknij" [rows]="rows()" (press)="call.finishWithSave()">
      <ng-container ngProjectAs="[rating]">
        {{ 'twojaOcena' | translate }}
        @if (!call.receivedAnswerWithSummary()) {
          <ion-spinner name="dots" [attr.aria-label]="'trwaLadowanie' | translate" />
        } @else if (call.starsValue()) {
          <star-row [value]="call.starsValue()" [readonly]="true" />
        } @else {
          <strong>{{ 'brak' | translate }}</strong>
        }
      </ng-container>
    </call-summary>
  `,
})
export class DrovanteSummaryComponent {
  protected readonly call = inject(DrovanteCall);
  protected readonly rows = computed((): SummaryRow[] => {
    const transaction = this.call.transaction();
    const dollars = (value: number): string => `$ ${new AmountPipe().transform(value)}`;
    return [
      { label: 'stawka/h', value: dollars(this.call.hourlyPrice()) },
      { label: 'transmisjaTrwala', value: transaction?.connection_time || null },
      { label: 'zarobiles', value: transaction && dollars(transaction.value) },
      { label: 'tip', value: this.call.receivedAnswerWithSummary() ? dollars(this.call.tip()) : null },
      { label: 'promoCoin', value: `${transaction?.promo_coin ?? 0}` },
    ];
  });
}
