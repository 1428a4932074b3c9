import { Service } from '@angular/core';

/** Cents an hour, from 1.20 to 999.60 dollars: the prices whose minute costs whole cents. */
const [LEAST, MOST, STEP] = [120, 99_960, 60];

/** The prices that a field for dollars an hour proposes. */
@Service()
export class PriceSuggestionService {
  private readonly prices = Array.from({ length: (MOST - LEAST) / STEP + 1 }, (_, index) => ((LEAST + index * STEP) / 100).toFixed(2));

  /** Those that begin with what was typed. */
  getResults(keyword?: string | number | null): string[] {
    return this.prices.filter(price => price.startsWith(String(keyword ?? '')));
  }
}
