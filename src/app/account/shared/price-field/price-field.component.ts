import { booleanAttribute, Component, computed, inject, input, model, type OnInit, signal, viewChild } from '@angular/core';
import { MaskitoDirective } from '@maskito/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { checkmarkCircleOutline } from 'ionicons/icons';
import { HOURLY_CENTS, inCents } from '@contract/words';
import { AMOUNT_MASK } from '../../../ui/amount-mask';
import { AmountPipe } from '../../../ui/amount.pipe';
import { SuggestionsComponent } from '../../../ui/suggestions/suggestions.component';
import { PriceSuggestionService } from '../price-suggestions.service';

const SUGGESTIONS = 30;

/** An hourly price, and what a minute costs then: always whole cents. */
@Component({
  selector: 'price-field',
  imports: [AmountPipe, MaskitoDirective, SuggestionsComponent, TranslatePipe],
  templateUrl: './price-field.component.html',
  styleUrl: './price-field.component.css',
  host: { '[class.choosing]': 'isChoosing()' },
})
export class PriceFieldComponent implements OnInit {
  private readonly suggestions = inject(PriceSuggestionService);
  private readonly list = viewChild.required(SuggestionsComponent);
  /** Dollars an hour. */
  readonly price = model.required<number>();
  /** Somebody thinks of a price for the first time: the field begins empty, and what is too low brings the price before back. */
  readonly isFirst = input(false, { transform: booleanAttribute });
  protected readonly typed = signal('');
  protected readonly results = computed(() => this.suggestions.getResults(this.typed()).slice(0, SUGGESTIONS));
  protected readonly rows = computed(() => this.results().map(price => `$ ${price} /h`));
  readonly isChoosing = computed(() => this.list().isOpen());
  private readonly wasInRange = signal(false);
  /** The price was typed or picked as it stands there. */
  readonly isSettled = computed(() => this.wasInRange() && !this.isChoosing());
  protected readonly minute = computed(() => this.price() / 60);
  protected readonly mask = AMOUNT_MASK;
  protected readonly icon = checkmarkCircleOutline;

  ngOnInit(): void {
    if (this.isFirst() && !this.price()) return;
    this.typed.set(String(this.price()));
    this.check();
  }

  protected check(): void {
    const { least, most, step } = HOURLY_CENTS;
    const wanted = Number(this.typed()) || 0;
    const isTooLow = inCents(wanted) < least;
    this.wasInRange.set(!isTooLow && inCents(wanted) <= most);
    const keepsBefore = isTooLow && this.isFirst() && this.price() > 0;
    if (!keepsBefore) this.price.set(Math.min(Math.max(inCents(wanted / 60) * step, least), most) / 100);
    this.typed.set(this.price().toFixed(2));
  }
}
