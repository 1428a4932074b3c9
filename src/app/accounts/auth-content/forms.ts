import { signal } from '@angular/core';
import type { Reply } from '@contract/records';
import type { Gender } from '@contract/words';
import type { Accepted } from '../shared/accepted';
import type { Admission } from '../shared/session.service';

export type Errors = NonNullable<Reply['errors']>;

/** The first message about a field. */
export function messageOf(errors: Errors, field: string): string | null {
  const messages = errors[field];
  return (typeof messages === 'string' ? messages : messages?.[0]) || null;
}

/** What somebody has typed, and what the backend found wrong with it. */
abstract class Form {
  readonly isMasked = signal(true);
  readonly errors = signal<Errors>({});

  error(field: string): string | null {
    return messageOf(this.errors(), field);
  }
}

export class SignInForm extends Form {
  /** An e-mail address or a nick. */
  readonly emailNick = signal('');
  readonly password = signal('');
}

export class RegistrationForm extends Form {
  readonly isOpen = signal(false);
  readonly nick = signal('');
  readonly email = signal('');
  readonly password = signal('');
  readonly afiliate = signal('');
  readonly gender = signal<Gender | ''>('');
}

/** A new account has chosen nothing yet: language and colours stay as they are on the device. */
export const newcomer = ({ token, id }: Accepted, gender: Gender = 'unisex'): Admission =>
  ({ token, id, profile: { gender, is_drovante: false } });
