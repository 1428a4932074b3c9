import { Pipe, type PipeTransform } from '@angular/core';

const FORMAT = new Intl.NumberFormat('en-US', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

/** An amount with two decimals and without its currency sign: "1,250.00". Empty while there is none. */
@Pipe({ name: 'amount' })
export class AmountPipe implements PipeTransform {
  transform(amount: number | string | null | undefined): string {
    const value = amount === '' ? NaN : Number(amount ?? NaN);
    return Number.isFinite(value) ? FORMAT.format(value) : '';
  }
}
