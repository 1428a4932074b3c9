// Getting in: sign-in, registration, a forgotten password.
import { randomInt } from 'node:crypto';
import type { SignInReply, SocialProof } from '../../contract/replies.ts';
import { SHORTEST_NICK, UI_LANGUAGES, type UiLanguage } from '../../contract/words.ts';
import { type Backend, ofTown } from '../server/backend.ts';
import { isEmail, isNewPassword, isNick, nickFrom, oneOf } from '../server/fields.ts';
import { outbox } from '../server/outbox.ts';
import { MINUTE_MS } from '../server/time.ts';
import { say, type Text } from '../texts/texts.ts';
import { newPerson, newProfile } from '../town/seeds.ts';
import type { Person } from '../town/town.ts';
import { acceptInvitation } from '../wallet/invitations.ts';
import { hashPassword, isPassword } from './passwords.ts';
import { proves, spend } from './social.ts';
import { refusedSecret, TOO_MANY, tries } from './tries.ts';

/**
 * The mail in `RECOVERY` names the 15 minutes in words; change both together.
 */
const PIN_MS = 15 * MINUTE_MS;

/**
 * `satisfies` checks that each entry is a known text and still keeps the exact keys, so a misspelt
 * `TEXTS.…` does not compile.
 */
export const TEXTS = {
  wrongPassword: 'Wrong password',
  unknownAccount: 'No account with this e-mail or username',
  blocked: 'This account is blocked',
  badNick: '3 to 30 letters, digits, "_" or "."',
  takenNick: 'This username is taken',
  badEmail: 'Enter a valid e-mail address',
  takenEmail: 'There is already an account with this e-mail',
  shortPassword: 'At least 6 characters',
  unknownCode: 'Nobody has this code',
  chooseGender: 'Choose a gender',
  acceptTerms: 'Accept the terms to go on',
  wrongPin: 'This PIN is wrong or has expired',
} satisfies Record<string, Text>;

const RECOVERY_SUBJECT: Text = 'Your new Drovo password';
const RECOVERY: Text = 'Enter the PIN [pin] in the app and choose a new password. The PIN works once, for 15 minutes. If you have not asked for it, ignore this mail.';

/** By address and device: a PIN is good where it was asked for, so nobody else can use up its guesses. */
const recovery = ofTown(() => new Map<string, { pin: string; until: number; isUsed: boolean }>());

/**
 * Only `/register/after-social/` needs a session and gets `me`; the other routes have to find out
 * for themselves who is asking.
 */
export function accounts(backend: Backend): void {
  const { people } = backend;

  // The last step of each way in. It checks nothing, so password, proof and block must have been
  // dealt with before.
  const admit = (person: Person, device: string): { token: string; id: number } => {
    // Remembers the device as the person's own, so that guesses made on strange devices do not
    // shut it out.
    tries(backend.town).owners.add(`${person.id} ${device}`);
    return { token: backend.town.signIn(person, device), id: person.id };
  };
  /** Who comes back finds their own settings. */
  const signIn = (person: Person, device: string): SignInReply => ({
    ...admit(person, device),
    application_language: person.profile.application_language,
    dark_mode: person.profile.dark_mode,
    profile: people.profileRecord(person),
  });
  // Null means that the password is right. Otherwise it is the text to show, either for a wrong
  // password or for too many tries on this device.
  const refusedPassword = ({ id, password }: Person, given: unknown, device: string): Text | null =>
    refusedSecret(tries(backend.town).signIns, `${id} ${device}`, given, password, TEXTS.wrongPassword);

  backend.publicRoute('POST /login/', ({ body, device, language }) => {
    const name = typeof body['email'] === 'string' ? body['email'].trim() : '';
    // A nick holds only letters, digits, "_" and ".", so an "@" can only mean an address.
    const person = name.includes('@') ? backend.town.byEmail(name) : backend.town.byNick(name);
    if (!person) return { status: 'error', errors: { email: [say(language, TEXTS.unknownAccount)], password: [] } };
    // Comes before the block, which is thus told only to somebody with the right password.
    const refused = refusedPassword(person, body['password'], device);
    if (refused) return { status: 'error', errors: { email: [], password: [say(language, refused)] } };
    if (person.blocked) {
      return { status: 'error', errors: { email: [], password: [], blocked: say(language, TEXTS.blocked) } };
    }
    return signIn(person, device);
  });

  // Apps announce themselves before anybody has signed in.
  backend.publicRoute('POST /register/pre/', () => ({}));

  /** The language that was asked for, else the one in the address. */
  const chosenLanguage = (wanted: unknown, language: UiLanguage): UiLanguage => oneOf(UI_LANGUAGES)(wanted) ?? language;

  backend.publicRoute('POST /register/', ({ body, device, language }) => {
    // `Object` turns a missing `user` into an empty object, so the request ends in a list of
    // errors and not in an exception.
    const user = Object(body['user']) as Record<string, unknown>;
    const { nick, email, password } = user;
    const gender = oneOf(['male', 'female', 'unisex'] as const)(user['gender']);
    const code = typeof body['afiliate'] === 'string' ? body['afiliate'].trim() : '';
    // An invitation code is simply the nick of whoever invites.
    const inviter = code ? backend.town.byNick(code) : undefined;

    const known = isEmail(email) && backend.town.byEmail(email);
    // Only the answer got lost: whoever has just registered is let in.
    if (known && known.awaitsDecision && !known.blocked && known.nick === nick && !refusedPassword(known, password, device)) {
      // Returns before anything is added, so a repeated request makes no second account and pays
      // no second bonus.
      return admit(known, device);
    }

    // Faults are gathered and not returned one by one, so the app can mark all the fields at once.
    const errors: Record<string, string | string[]> = {};
    if (!isNick(nick)) errors['nick'] = [say(language, TEXTS.badNick)];
    else if (backend.town.byNick(nick)) errors['nick'] = [say(language, TEXTS.takenNick)];
    if (!isEmail(email)) errors['email'] = [say(language, TEXTS.badEmail)];
    else if (backend.town.byEmail(email)?.blocked) errors['blocked'] = say(language, TEXTS.blocked);
    else if (backend.town.byEmail(email)) errors['email'] = [say(language, TEXTS.takenEmail)];
    if (!isNewPassword(password)) errors['password'] = [say(language, TEXTS.shortPassword)];
    if (!gender) errors['gender'] = say(language, TEXTS.chooseGender);
    if (code && !inviter) errors['afiliate'] = say(language, TEXTS.unknownCode);
    if (!user['terms']) errors['terms'] = say(language, TEXTS.acceptTerms);
    // The three checks repeat what `errors` already says, but they tell the compiler that the
    // `unknown` values are strings from here on.
    if (Object.keys(errors).length || !isNick(nick) || !isEmail(email) || !isNewPassword(password)) return { status: 'validation', errors };

    // `awaitsDecision` marks the account as just registered, which is what the repeated request
    // above looks for.
    const person = backend.town.add(newPerson({
      nick, email: email.toLowerCase(), password: hashPassword(password), awaitsDecision: true,
      profile: newProfile({ gender, application_language: chosenLanguage(body['application_language'], language) }),
    }));
    // A code without an owner was refused above, so no inviter means that no code was given.
    if (inviter) acceptInvitation(backend, person, inviter);
    return admit(person, device);
  });

  backend.publicRoute('POST /register/social/', ({ body, device, language }) => {
    // The cast checks nothing; `method` and `userId` count only once `proves` has accepted the
    // body.
    const { method, userId } = body as unknown as SocialProof;
    if (!proves(body)) return { status: 'error' };
    // Used up on entering, so the proof that lets somebody in cannot delete the account later.
    spend(backend.town, body);
    // Found by the provider's own id and never by e-mail, so a social account with Ola's address
    // does not open Ola's account.
    const known = [...backend.town.people.values()].find(({ social }) => social?.method === method && social.userId === userId);
    if (known?.blocked) return { status: 'error', error: 'blocked' };
    if (known) return signIn(known, device);

    const name = typeof body['username'] === 'string' ? body['username'] : '';
    // A malformed or taken address is dropped without an error, and a generated one takes its
    // place below.
    const email = isEmail(body['email']) && !backend.town.byEmail(body['email']) ? body['email'].toLowerCase() : null;
    // "Jan Maria Kos" becomes the first name "Jan" and the last name "Maria Kos". An empty name
    // gives null for both.
    const [first_name = null, ...rest] = name.trim().slice(0, 60).split(/\s+/).filter(Boolean);
    const person = backend.town.add(newPerson({
      nick: freeNick(name), email: email ?? `${method}-${userId}@drovo.test`, password: '',
      social: { method, userId }, is_generated_email: !email, is_generated_password: true, awaitsNick: true, awaitsDecision: true,
      profile: newProfile({ first_name, last_name: rest.join(' ') || null, application_language: chosenLanguage(body['application_language'], language) }),
    }));
    // `new_account` is sent only here; a known person gets the plain sign-in reply.
    return { ...admit(person, device), new_account: true, user: people.profileRecord(person) };
  });

  // "Jan Kos" gives "jankos", then "jankos2" and "jankos3" while those before are taken. Nothing
  // is awaited between the search and `add`, so no other request can take the nick in between.
  function freeNick(name: string): string {
    // Cut to 24 characters, which leaves six for the number within the 30 that a nick may have.
    const wished = nickFrom(name.toLowerCase().normalize()).slice(0, 24);
    // A name with too few usable characters falls back to "drovo", "drovo2" and so on.
    const base = wished.length < SHORTEST_NICK ? 'drovo' : wished;
    for (let number = 1; ; number++) {
      const nick = number === 1 ? base : `${base}${number}`;
      if (!backend.town.byNick(nick)) return nick;
    }
  }

  backend.route('POST /register/after-social/', ({ me, body, language }) => {
    const { nick, affiliate } = body;
    const code = typeof affiliate === 'string' ? affiliate.trim() : '';
    const inviter = code ? backend.town.byNick(code) : undefined;
    const refuse = (error: string, text: Text) => ({ status: 'error', error, message: say(language, text) });
    if (!isNick(nick)) return refuse('nick', TEXTS.badNick);
    const owner = backend.town.byNick(nick);
    // The own nick always passes, so the request can be repeated. Another one has to be free and
    // can be chosen only while `awaitsNick` is set.
    if ((owner && owner !== me) || (!me.awaitsNick && owner !== me)) return refuse('nick', TEXTS.takenNick);
    // Naming oneself as the inviter is refused like an unknown code.
    if (code && (!inviter || inviter === me)) return refuse('affiliate', TEXTS.unknownCode);
    me.nick = nick;
    // Has to come before `awaitsNick` is cleared. That flag and `invitedBy` together see to it
    // that an invitation counts once, even if the profile has already named somebody.
    if (inviter && me.awaitsNick && me.invitedBy === null) acceptInvitation(backend, me, inviter);
    me.awaitsNick = false;
    return {};
  });

  // Whether an address has an account is nobody's business: every well-formed one is answered alike.
  backend.publicRoute('POST /password-recover/', ({ body, device, language }) => {
    const { email } = body;
    // Says only that the text is no address, which gives away nothing about accounts.
    if (!isEmail(email)) return { status: 'validation', message: say(language, TEXTS.badEmail) };
    const { recoveryMails } = tries(backend.town);
    const to = email.toLowerCase();
    const person = backend.town.byEmail(to);
    const asking = `${person?.id} ${device}`;
    // No account, a made-up address and too many mails all end in the same answer as a sent PIN.
    if (!person || person.is_generated_email || recoveryMails.exhausted(asking)) return {};
    // Nothing has failed here: `fail` is used to count the mails sent for this person and device.
    recoveryMails.fail(asking);
    // A drawn 4217 becomes "004217", so a PIN has six digits every time.
    const pin = String(randomInt(1_000_000)).padStart(6, '0');
    // A new PIN replaces the earlier one of the same address and device, which stops working even
    // if its time is not up.
    recovery(backend.town).set(`${to} ${device}`, { pin, until: Date.now() + PIN_MS, isUsed: false });
    outbox(backend.town).send({ to, subject: say(language, RECOVERY_SUBJECT), text: say(language, RECOVERY, { pin }), code: pin });
    return {};
  });

  backend.publicRoute('POST /password-recover/confirmation', ({ body, device, language }) => {
    const refuse = (text: Text) => ({ status: 'error', errors: { validation: say(language, text) } });
    const { email, pin, password } = body;
    if (!isEmail(email)) return refuse(TEXTS.wrongPin);
    // Must be built just like the key under which the PIN was stored, with the address in lower
    // case.
    const asked = `${email.toLowerCase()} ${device}`;
    const { owners, passwords, recoveryPins, signIns } = tries(backend.town);
    // Comes before the PIN is looked at, so after too many guesses the right one is refused as
    // well.
    if (recoveryPins.exhausted(asked)) return refuse(TOO_MANY);
    const known = recovery(backend.town).get(asked);
    const person = backend.town.byEmail(email);
    // A used one is right for the same password alone: then only the answer got lost.
    if (!known || !person || known.until < Date.now() || known.pin !== String(pin).trim() || (known.isUsed && !isPassword(password, person.password))) {
      // An expired PIN, or one asked for on another device, counts as a wrong guess too, and the
      // answer does not say which it was.
      recoveryPins.fail(asked);
      return refuse(TEXTS.wrongPin);
    }
    // The password given is the one already set, so there is nothing left to do, and newer
    // sessions stay open.
    if (known.isUsed) return {};
    // Stands after the PIN check and before `isUsed`, so a short password costs neither the PIN
    // nor a guess.
    if (!isNewPassword(password)) return refuse(TEXTS.shortPassword);
    known.isUsed = true;
    person.password = hashPassword(password);
    // Somebody who came through a social account now has a password of their own.
    person.is_generated_password = false;
    // Ends the sessions opened with the old password. This device gets no token either and has to
    // sign in anew.
    backend.town.signOutEverywhere(person.id);
    // Whoever forgot the old one may have used up its tries.
    owners.add(`${person.id} ${device}`);
    // Uses the same key as `refusedPassword`; without this the new password could still be refused
    // on this device.
    signIns.forget(`${person.id} ${device}`);
    passwords.forget(`${person.id}`);
    return {};
  });
}
