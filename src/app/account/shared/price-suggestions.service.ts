import { Service } from '@angular/core';
import { HOURLY_CENTS } from '@contract/words';

const { least, most, step } = HOURLY_CENTS;

/** The prices that a field for dollars an hour proposes. */
@Service()
export class PriceSuggestionService {
  private readonly prices = Array.from({ length: (most - least) / step + 1 }, (_, index) => ((least + index * step) / 100).toFixed(2));

  /** Those that begin with what was typed. */
  getResults(keyword?: string | number | null): string[] {
    return this.prices.filter(price => price.startsWith(String(keyword ?? '')));
  }
}
