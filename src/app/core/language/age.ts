import { ago } from '@contract/ago';
import type { NotificationRecord } from '@contract/records';

/** Milliseconds since 1970 have so many digits. */
const TIME = /^\d{13}$/;

/** How old a kept record is by now. The backend's own text was true when it came; a token that is no time tells nothing. */
export const ageOf = ({ time_token }: NotificationRecord): string =>
  TIME.test(`${time_token}`) ? ago(time_token, document.documentElement.lang) : '';
