import { Component, computed, DestroyRef, inject, input, linkedSignal } from '@angular/core';
import { IonButton, IonContent, IonIcon, IonRange, IonSpinner, type RangeCustomEvent } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeCircle, closeOutline, femaleOutline, locationOutline, maleOutline, pencilOutline, searchOutline } from 'ionicons/icons';
import type { SearchParams } from '@contract/records';
import { type AgeRange, Editors } from '../../account/shared/editors.service';
import { OwnProfile } from '../../account/shared/own-profile.service';
import { FLAGS, isOn, TOP_PRICE } from '../../core/helpers/search-summary';
import { Panel } from '../../core/panels/panel';
import { Form } from '../../ui/form';
import { PageHeaderComponent } from '../../ui/page-header/page-header.component';
import { TakesFocusDirective } from '../../ui/takes-focus.directive';
import { TextFieldComponent } from '../../ui/text-field/text-field.component';
import { ANYBODY, isRestricted, toggleGender } from '../filter';
import { UserSearch } from '../user-search.service';

const FLAG_BUTTONS = ['by_active_now', 'by_active', 'by_promo_story', 'by_avatar', 'by_verified', 'by_languages'] as const;

/** The form of a search. */
@Component({
  selector: 'search-advanced',
  imports: [
    IonButton, IonContent, IonIcon, IonRange, IonSpinner, PageHeaderComponent, TakesFocusDirective, TextFieldComponent, TranslatePipe,
  ],
  templateUrl: './search-advanced.component.html',
  styleUrls: ['./search-advanced.component.css', '../chips.css'],
  host: { class: 'rising' },
})
export class SearchAdvancedComponent {
  /** To begin with. */
  readonly filter = input.required<SearchParams>();
  private readonly searches = inject(UserSearch);
  private readonly editors = inject(Editors);
  private readonly profile = inject(OwnProfile);
  private readonly life = inject(DestroyRef);
  protected readonly panel = inject(Panel);
  protected readonly form = new Form();

  /** The `id` is that of the past search from which it was taken; this becomes another one. */
  protected readonly searchAdvancedValue = linkedSignal<SearchParams>(() => ({ ...ANYBODY, ...this.filter(), id: null }));
  /** Phones put a blank behind each word that they suggest; the server leaves it out. */
  private readonly wanted = computed<SearchParams>(() => {
    const { who, content, city, ...others } = this.searchAdvancedValue();
    return { ...others, who: who?.trim(), content: content?.trim(), city: city?.trim() };
  });
  protected readonly canSearch = computed(() => isRestricted(this.wanted()));
  protected readonly structure = computed(() => {
    const { price_from, price_to } = this.searchAdvancedValue();
    return { lower: Math.max(1, Number(price_from)), upper: Math.min(TOP_PRICE, Number(price_to) || TOP_PRICE) };
  }, { equal: (one, other) => one.lower === other.lower && one.upper === other.upper });
  protected readonly prices = computed(() => {
    const { lower, upper } = this.structure();
    return `$${lower} - $${upper}${upper === TOP_PRICE ? '+' : ''}`;
  });
  protected readonly distance = computed(() => Number(this.searchAdvancedValue().distance) || 0);
  protected readonly genders = computed(() => {
    const { gender } = this.searchAdvancedValue();
    return [
      { name: 'female', label: 'kobieta', icon: femaleOutline, isOn: gender === 'female' || gender === 'all' },
      { name: 'male', label: 'mezczyzna', icon: maleOutline, isOn: gender === 'male' || gender === 'all' },
    ] as const;
  });
  protected readonly flags = computed(() =>
    FLAG_BUTTONS.map(name => ({ name, label: FLAGS[name], isOn: isOn(this.searchAdvancedValue()[name]) })));
  protected readonly icons = { closeCircle, closeOutline, locationOutline, pencilOutline, searchOutline };

  protected change(fields: Partial<SearchParams>): void {
    this.searchAdvancedValue.update(filter => ({ ...filter, ...fields }));
  }

  protected changeFilterState(flag: (typeof FLAG_BUTTONS)[number]): void {
    this.change({ [flag]: !isOn(this.searchAdvancedValue()[flag]) });
  }

  /** A distance is one from a city. */
  protected changeCity(city: string): void {
    this.change(city ? { city } : { city, distance: '' });
  }

  protected changePrices({ detail }: RangeCustomEvent): void {
    const { lower, upper } = detail.value as { lower: number; upper: number };
    this.change({ price_from: lower, price_to: upper });
  }

  protected selectGender(toggled: 'male' | 'female'): void {
    this.change({ gender: toggleGender(this.searchAdvancedValue().gender, toggled) });
  }

  protected reset(): void {
    this.searchAdvancedValue.set(ANYBODY);
  }

  protected async openAgeSelector(side: keyof AgeRange): Promise<void> {
    const { age_from, age_to } = this.searchAdvancedValue();
    const ages = await this.editors.age({ age_from: Number(age_from) || null, age_to: Number(age_to) || null }, side);
    if (ages) this.change({ age_from: ages.age_from ?? '', age_to: ages.age_to ?? '' });
  }

  /** One's own, which those of others are compared with. */
  protected showEditLangModal(): void {
    void this.editors.languages(languages => this.profile.saveLanguages(languages, 'drovante'));
  }

  /** The keyboard's own key searches for what was typed. */
  protected enter(): void {
    const { who, content, city } = this.searchAdvancedValue();
    if (who || content || city) this.goSearch();
  }

  protected goSearch(): void {
    if (!this.canSearch()) return;
    void this.form.submit(async () => {
      const found = await this.searches.search(this.wanted());
      // Unless somebody has given up waiting.
      if (!this.life.destroyed) void this.searches.showResults(found);
    });
  }
}
