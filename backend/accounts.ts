// Getting in and out: sign-in, registration, recovery.
import { type Backend, say } from './backend.ts';
import { isPassword } from './passwords.ts';
import type { Person } from './town.ts';

const WRONG_PASSWORD = { en: 'This password is not right', pl: 'To hasło nie jest prawidłowe', ar: 'كلمة المرور هذه غير صحيحة' };
const UNKNOWN_ACCOUNT = { en: 'There is no account with this e-mail or nick', pl: 'Nie ma konta z tym adresem e-mail ani nickiem', ar: 'لا يوجد حساب بهذا البريد الإلكتروني أو الاسم المستعار' };
const BLOCKED = { en: 'This account is blocked', pl: 'To konto jest zablokowane', ar: 'هذا الحساب محظور' };

export function accounts(backend: Backend): void {
  // Building this reply opens a session, so it may be called only when every check has passed.
  const signedInReply = (person: Person, device: string) => ({
    token: backend.town.signIn(person, device),
    id: person.id,
    application_language: person.profile.application_language,
    dark_mode: person.profile.dark_mode,
    profile: backend.people.profileRecord(person),
  });

  backend.publicRoute('POST /login/', ({ body, device, language }) => {
    const name = String(body['email'] ?? '').trim();
    const person = name.includes('@') ? backend.town.byEmail(name) : backend.town.byNick(name);
    // Errors are lists under the field they belong to; the other field gets an empty list.
    if (!person) return { status: 'error', errors: { email: [say(language, UNKNOWN_ACCOUNT)], password: [] } };
    // The password comes before the block, so that only somebody who knows it learns that the
    // account is blocked.
    if (!isPassword(body['password'], person.password)) {
      return { status: 'error', errors: { email: [], password: [say(language, WRONG_PASSWORD)] } };
    }
    // `blocked` is a plain text here, unlike the lists beside it.
    if (person.blocked) return { status: 'error', error: 'blocked', errors: { email: [], password: [], blocked: say(language, BLOCKED) } };
    return signedInReply(person, device);
  });
}
