import { inject, Service } from '@angular/core';
import type { LanguageEntry } from '@contract/records';
import { Layers } from '../../core/panels/layers';
import type { Load } from '../../core/panels/overlays';
import { OwnProfile } from './own-profile.service';
import type { PickedPlace } from './picked-place';

/** Sends what was confirmed. While that fails, the editor says so and stays open with what was typed. */
export type Save<T> = (value: T) => Promise<unknown>;

export type TextField =
  | 'first_name' | 'last_name' | 'description' | 'description_client' | 'fastReply' | 'promo_title' | 'promo_hash';

/** Full years; null is open. */
export interface AgeRange {
  age_from: number | null;
  age_to: number | null;
}

/**
 * The editors that all screens share. Each answers the new value to the one who opened it, and nothing when it was left.
 * What is saved at once is given as `save`, most of one's own profile as `OwnProfile.save`.
 */
@Service()
export class Editors {
  private readonly layers = inject(Layers);
  private readonly profile = inject(OwnProfile);

  text(field: TextField, text: string | null | undefined, save?: Save<string>): Promise<string | undefined> {
    return this.open('edit-profile-input', () => import('../edit-profile-input/edit-profile-input.component').then(m => m.EditProfileInputComponent),
      { field, start: text ?? '', save });
  }

  /** Dollars an hour. */
  price(price: number | null | undefined, save?: Save<number>): Promise<number | undefined> {
    return this.open('edit-price', () => import('../edit-price/edit-price.component').then(m => m.EditPriceComponent), { start: price ?? 0, save });
  }

  /** Begins with a location text. */
  location(location: string | null | undefined, save?: Save<PickedPlace>): Promise<PickedPlace | undefined> {
    return this.open('edit-location', () => import('../edit-location/edit-location.component').then(m => m.EditLocationComponent),
      { start: location ?? '', save });
  }

  /** Begins in the box of `active`. */
  age(ages: AgeRange, active: keyof AgeRange = 'age_from'): Promise<AgeRange | undefined> {
    return this.open('edit-age', () => import('../edit-age/edit-age.component').then(m => m.EditAgeComponent), { start: ages, active });
  }

  /** One's own hashtags, a list whose first element holds the whole text. They are saved here. */
  tags(tags?: readonly string[] | null): Promise<string[] | undefined> {
    const save: Save<string[]> = changed => this.profile.saveTags(changed);
    return this.open('edit-tags', () => import('../edit-tags/edit-tags.component').then(m => m.EditTagsComponent), { start: tags?.[0] ?? '', save });
  }

  /** Begins with the languages that one speaks. */
  languages(save?: Save<LanguageEntry[]>): Promise<LanguageEntry[] | undefined> {
    return this.open('edit-select-language',
      () => import('../edit-select-language/edit-select-language.component').then(m => m.EditSelectLanguageComponent), { save });
  }

  private open<T>(name: string, load: Load, inputs: Record<string, unknown>): Promise<T | undefined> {
    return this.layers.open<T>(name, load, { inputs, kind: 'page' });
  }
}
