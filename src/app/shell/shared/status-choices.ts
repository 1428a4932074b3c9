import type { Presence } from '@contract/words';

/** What a Drovante may choose to be. */
export const STATUS_CHOICES: readonly { status: Presence; text: string; hint: string }[] = [
  { status: 'free', text: 'aktywny', hint: 'jestesDostepnyWszedziej' },
  { status: 'offline', text: 'nieaktywny', hint: 'jestesNieaktywny' },
  { status: 'ghost', text: 'niewidoczny', hint: 'jestesNiewidoczny' },
];
