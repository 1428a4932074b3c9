import type { Presence } from '@contract/words';

export type Choice = Exclude<Presence, 'online'>;

/** What a Drovante may choose to be. */
export const STATUS_CHOICES: readonly { status: Choice; text: string; hint: string }[] = [
  { status: 'free', text: 'aktywny', hint: 'jestesDostepnyWszedziej' },
  { status: 'offline', text: 'nieaktywny', hint: 'jestesNieaktywny' },
  { status: 'ghost', text: 'niewidoczny', hint: 'jestesNiewidoczny' },
];
