import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { darkenStatusBar } from '../../../../core/panels/in-sight';
import { AmountPipe } from '../../../../ui/amount.pipe';
import { PaidConnection } from '../../paid-connection/paid-connection';

/** The last word of a paid connection, while the app gets ready to start anew. */
@Component({
  selector: 'call-farewell',
  imports: [TranslatePipe],
  template: `
    @if (connection.hasRun()) {
      <svg viewBox="0 0 52 52" aria-hidden="true"><circle cx="26" cy="26" r="24" /><path d="M15 27l8 8 15-17" /></svg>
      <h1>{{ 'sukces' | translate }}</h1>
      <dl>
        @for (row of rows(); track row.label) {
          <div><dt>{{ row.label | translate }}:</dt> <dd dir="ltr">{{ row.value }}</dd></div>
        }
      </dl>
    } @else {
      <h1 class="nothing">{{ 'polaczenieAnulowane' | translate }}</h1>
      @if (connection.silence() > connection.kind.lostAfter) {
        <p class="reason">{{ 'missingClient' | translate }}</p>
      }
    }
    <p>{{ 'aplikacjaZostanieUruchomionaPonownie' | translate }}</p>
    <span class="dots" aria-hidden="true"><i></i><i></i><i></i></span>
  `,
  styleUrl: './call-farewell.component.css',
  host: { id: 'connectionSummary', role: 'status' },
})
export class CallFarewellComponent {
  protected readonly connection = inject(PaidConnection);
  protected readonly rows = computed(() => {
    const { side, transaction, tip, starsValue } = this.connection;
    const dollars = (value: number): string => `$ ${new AmountPipe().transform(value)}`;
    const booked = transaction();
    return [
      ...(booked ? [{ label: side === 'client' ? 'KosztPolaczenia' : 'zarobiles', value: dollars(booked.value) }] : []),
      ...(tip() ? [{ label: 'napiwek', value: dollars(tip()) }] : []),
      ...(starsValue() ? [{ label: 'ocena', value: `${starsValue()}` }] : []),
    ];
  });

  constructor() {
    darkenStatusBar();
  }
}
