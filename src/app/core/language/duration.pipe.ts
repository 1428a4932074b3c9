import { Pipe, type PipeTransform } from '@angular/core';

export type DurationUnit = 'second' | 'minute' | 'hour' | 'day' | 'month';

const formats = new Map<string, Intl.NumberFormat>();

/** "5 days", "1 day", in the language of the page; without a unit the number alone. */
@Pipe({ name: 'duration', pure: false })
export class DurationPipe implements PipeTransform {
  transform(value: number, unit: DurationUnit | null): string {
    const { lang } = document.documentElement;
    const name = `${lang} ${unit}`;
    const format = formats.get(name) ?? new Intl.NumberFormat([lang, 'en'], unit ? { style: 'unit', unit, unitDisplay: 'short' } : {});
    formats.set(name, format);
    return format.format(value);
  }
}
