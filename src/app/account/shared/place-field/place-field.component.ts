import { Component, computed, debounced, inject, input, linkedSignal, output, resource } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { PlacesReply } from '@contract/replies';
import { ApiService } from '../../../core/requests/api.service';
import { SuggestionsComponent } from '../../../ui/suggestions/suggestions.component';
import { TextFieldComponent } from '../../../ui/text-field/text-field.component';
import { type PickedPlace, pickedPlace } from '../picked-place';

/** Where somebody lives. What is typed only finds places: one of them is picked. */
@Component({
  selector: 'place-field',
  imports: [SuggestionsComponent, TextFieldComponent],
  template: `
    <app-suggestions [texts]="texts()" (picked)="picked.emit(suggestions()![$event]!)" (left)="typed.set(location())">
      <app-text-field label="wpiszMiastoWKtorymPrzebywasz" enterKey="done" [error]="problem()" [(value)]="typed" />
    </app-suggestions>
  `,
  styles: ':host { display: block }',
})
export class PlaceFieldComponent {
  private readonly api = inject(ApiService);
  private readonly translate = inject(TranslateService);
  /** Stands there again when somebody leaves without a pick. */
  readonly location = input.required<string>();
  /** Ready to show. */
  readonly error = input<string | null>();
  readonly picked = output<PickedPlace>();
  protected readonly typed = linkedSignal(this.location);
  /** What stands in the field isn't the place that counts. */
  readonly isChoosing = computed(() => this.typed() !== this.location());

  private readonly wanted = debounced(this.typed, 200);
  private readonly found = resource({
    params: () => this.wanted.value() === this.location() ? undefined : this.wanted.value().trim() || undefined,
    loader: async ({ params }) => (await this.api.geodecoding<PlacesReply>(params)).results.map(place => pickedPlace(place.address_components)),
  });
  /** Null while nothing is looked for. */
  protected readonly suggestions = linkedSignal<PickedPlace[] | null | 'loading', PickedPlace[] | null>({
    source: () => this.found.hasValue() ? this.found.value() : this.found.isLoading() ? 'loading' : null,
    // The list doesn't go and come with every letter.
    computation: (found, before) => found === 'loading' ? before?.value ?? null : found,
  });
  protected readonly texts = computed(() => this.suggestions()?.map(({ location }) => location) ?? []);
  protected readonly problem = computed(() => {
    const key = this.found.error() ? 'bladWykonywaniaZapytania' : this.suggestions()?.length === 0 ? 'nieZnamyMiejscowosci' : null;
    return key ? this.translate.instant(key) as string : this.error();
  });
}
