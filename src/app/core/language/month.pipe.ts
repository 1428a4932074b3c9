import { Pipe, type PipeTransform } from '@angular/core';

/** "March" for "03", in the language of the page. */
@Pipe({ name: 'month', pure: false })
export class MonthPipe implements PipeTransform {
  transform(month: string): string {
    return new Date(2000, Number(month) - 1).toLocaleDateString([document.documentElement.lang, 'en'], { month: 'long' });
  }
}
