import { signal, type WritableSignal } from '@angular/core';
import type { Gender } from '@contract/words';
import type { Accepted } from '../shared/accepted';
import type { Admission } from '../shared/session.service';

/** What somebody has typed. One eye shows the passwords of both forms. */
export class SignInForm {
  readonly isMasked = signal(true);
  /** An e-mail address or a nick. */
  readonly emailNick = signal('');
  readonly password = signal('');
}

export class RegistrationForm {
  constructor(readonly isMasked: WritableSignal<boolean>) {}
  readonly isOpen = signal(false);
  readonly nick = signal('');
  readonly email = signal('');
  readonly password = signal('');
  readonly afiliate = signal('');
  readonly gender = signal<Gender | ''>('');

  isBegun(): boolean {
    return [this.nick, this.email, this.password, this.afiliate].some(typed => typed().trim());
  }
}

/** A new account has chosen nothing yet: language and colours stay as they are on the device. */
export const newcomer = ({ token, id }: Accepted, gender: Gender = 'unisex'): Admission =>
  ({ token, id, profile: { gender, is_drovante: false } });
