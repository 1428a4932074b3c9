import { LONGEST_PROMO_TAGS, LONGEST_PROMO_TITLE } from '@contract/words';
import type { TextField } from './editors.service';

interface TextRules {
  /** Dictionary keys. The label of a long text is put together from several. */
  title: string;
  label: string | string[];
  /** Characters. */
  limit: number;
  kind?: 'long' | 'hashtags';
  /** Shown when a text had to be cut. */
  overLimit?: string;
}

export const TEXT_FIELDS: Record<TextField, TextRules> = {
  first_name: { title: 'twojeImie', label: 'imie', limit: 50 },
  last_name: { title: 'twojeNazwisko', label: 'nazwisko', limit: 50 },
  description: { title: 'coMogeZrobic', label: ['napiszCoMozeszZrobicDlaKlienta', 'opiszSiebieWKilkiSlowach'], limit: 1000, kind: 'long' },
  description_client: { title: 'oMnie', label: ['opiszSiebieWKilkiSlowach'], limit: 1000, kind: 'long' },
  fastReply: { title: 'edytuj', label: 'Reply', limit: 128 },
  promo_title: { title: 'wpiszTytul', label: 'tytul', limit: LONGEST_PROMO_TITLE, overLimit: 'maksTytul40' },
  promo_hash: { title: 'hasztag', label: 'tagi', limit: LONGEST_PROMO_TAGS, kind: 'hashtags', overLimit: 'maksTags100' },
};
