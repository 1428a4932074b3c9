import { Pipe, type PipeTransform } from '@angular/core';

const CENTS = { minimumFractionDigits: 2, maximumFractionDigits: 2 };
const FORMATS = {
  full: new Intl.NumberFormat('en-US', CENTS),
  chosen: new Intl.NumberFormat('en-US', { ...CENTS, trailingZeroDisplay: 'stripIfInteger', useGrouping: false }),
};

/**
 * An amount with two decimals and without its currency sign: "1,250.00". "chosen": as somebody has typed it, "1250" or
 * "12.50". Empty while there is none.
 */
@Pipe({ name: 'amount' })
export class AmountPipe implements PipeTransform {
  transform(amount: number | string | null | undefined, style: keyof typeof FORMATS = 'full'): string {
    const value = amount === '' ? NaN : Number(amount ?? NaN);
    return Number.isFinite(value) ? FORMATS[style].format(value) : '';
  }
}
