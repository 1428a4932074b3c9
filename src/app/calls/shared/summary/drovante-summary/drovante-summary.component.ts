import { Component, computed, inject } from '@angular/core';
import { IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { AmountPipe } from '../../../../ui/amount.pipe';
import { DrovanteConnection } from '../../paid-connection/drovante-connection';
import { CallSummaryComponent, type SummaryRow } from '../call-summary/call-summary.component';
import { StarRowComponent } from '../star-row/star-row.component';

/** The Drovante reads what the connection has earned, and how the client thanks. */
@Component({
  selector: 'drovante-summary',
  imports: [CallSummaryComponent, IonSpinner, StarRowComponent, TranslatePipe],
  template: `
    <call-summary action="zamknij" [rows]="rows()" (press)="connection.finishWithSave()">
      <ng-container ngProjectAs="[rating]">
        {{ 'twojaOcena' | translate }}
        @if (!connection.receivedAnswerWithSummary()) {
          <ion-spinner name="dots" [attr.aria-label]="'trwaLadowanie' | translate" />
        } @else if (connection.starsValue()) {
          <star-row [value]="connection.starsValue()" [readonly]="true" />
        } @else {
          <strong>{{ 'brak' | translate }}</strong>
        }
      </ng-container>
    </call-summary>
  `,
})
export class DrovanteSummaryComponent {
  protected readonly connection = inject(DrovanteConnection);
  protected readonly rows = computed((): SummaryRow[] => {
    const transaction = this.connection.transaction();
    const missing = this.connection.isBooking() ? null : '-';
    const dollars = (value: number): string => `$ ${new AmountPipe().transform(value)}`;
    return [
      { label: 'stawka/h', value: dollars(this.connection.hourlyPrice()) },
      { label: 'transmisjaTrwala', value: transaction?.connection_time || missing },
      { label: 'zarobiles', value: transaction ? dollars(transaction.value) : missing },
      { label: 'tip', value: this.connection.receivedAnswerWithSummary() ? dollars(this.connection.tip()) : null },
      { label: 'promoCoin', value: `${transaction?.promo_coin ?? 0}` },
    ];
  });
}
