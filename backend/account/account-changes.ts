// New password, e-mail or nick, signing out, and leaving for good.
import type { UiLanguage } from '../../contract/words.ts';
import { TEXTS } from '../accounts/accounts.ts';
import { hashPassword, isPassword } from '../accounts/passwords.ts';
import { proves, spend } from '../accounts/social.ts';
import { refusedSecret, tries } from '../accounts/tries.ts';
import { refusal } from '../server/answers.ts';
import type { Backend } from '../server/backend.ts';
import { isEmail, isNewPassword, isNick } from '../server/fields.ts';
import { MINUTE_MS } from '../server/time.ts';
import { say, type Text } from '../texts/texts.ts';
import type { Person } from '../town/town.ts';
import { gavePin, hasPin, needsPin } from '../wallet/pin.ts';

const NICK_CHANGES = 2;
const OTHER_PASSWORDS: Text = 'The passwords are not the same';
const NO_PROOF: Text = 'Sign in again to show that the account is yours';
const NICKS_USED_UP: Text = 'You have used the change limit';

export function accountChanges(backend: Backend): void {
  const { people } = backend;

  const ownsSocial = (me: Person, body: Record<string, unknown>): boolean =>
    proves(body) && me.social?.method === body['method'] && me.social?.userId === body['userId'];
  /** By a sign-in at the provider, made for this alone. */
  const provesIdentity = (me: Person, body: Record<string, unknown>): boolean => ownsSocial(me, body) && spend(backend.town, body);

  const refusedPassword = (me: Person, given: unknown): Text | null =>
    refusedSecret(tries(backend.town).passwords, `${me.id}`, given, me.password, TEXTS.wrongPassword);

  backend.route('POST /user/profile/logout', ({ me, token }) => {
    backend.town.signOut(token);
    const devices = backend.town.sessionsOf(me.id).length;
    if (!devices) {
      me.lastSeen = Math.min(me.lastSeen, Date.now() - 5 * MINUTE_MS);
      // The app can't say it any more: its socket has ended with the session.
      people.announce(me);
    }
    return { devices };
  });

  backend.route('POST /change-password/', ({ me, token, body, language }) => {
    const refuse = (field: string, text: Text) => ({ status: 'error', errors: { [field]: say(language, text) } });
    const wanted = body['new'];
    // Sent again, since the answer got lost.
    const isDone = wanted === body['replayNew'] && isPassword(wanted, me.password);
    const refused = !me.is_generated_password && refusedPassword(me, isDone ? wanted : body['current']);
    if (refused) return refuse('current', refused);
    if (isDone) return {};
    if (!isNewPassword(wanted)) return refuse('new', TEXTS.shortPassword);
    if (wanted !== body['replayNew']) return refuse('replayNew', OTHER_PASSWORDS);
    // A password changes the PIN, so nobody gets a first one just by holding the phone.
    if (me.is_generated_password && !gavePin(backend, token) && !provesIdentity(me, body)) {
      throw refusal(NO_PROOF, hasPin(backend, me) ? 'pin' : 'proof');
    }
    me.password = hashPassword(wanted);
    me.is_generated_password = false;
    backend.town.signOutEverywhere(me.id, token);
    return {};
  });

  backend.route('POST /change-email/', ({ me, token, body, language }) => {
    const { email } = body;
    if (!isEmail(email)) return { status: 'error', message: say(language, TEXTS.badEmail) };
    const owner = backend.town.byEmail(email);
    if (owner && owner !== me) return { status: 'error', message: say(language, TEXTS.takenEmail) };
    // Who reads its mail gets a new password, and with that a new PIN.
    if (!owner && hasPin(backend, me)) needsPin(backend, token);
    me.email = email.toLowerCase();
    me.is_generated_email = false;
    return {};
  });

  backend.route('POST /user/change-nick/', ({ me, body, language }) => {
    const { nick } = body;
    if (!isNick(nick)) return { status: 'not_unique', message: say(language, TEXTS.badNick) };
    const owner = backend.town.byNick(nick);
    if (owner && owner !== me) return { status: 'not_unique', message: say(language, TEXTS.takenNick) };
    if (nick === me.nick) return {};
    if (me.nickChanges >= NICK_CHANGES) return { status: 'error', message: say(language, NICKS_USED_UP) };
    me.nick = nick;
    me.nickChanges++;
    return {};
  });

  backend.route('POST /delete/account/authorize-social/', ({ me, body }) => ({ status: ownsSocial(me, body) ? 'granted' : 'error' }));

  /** Null when the request proves that its sender owns the account: by password, or by a sign-in at the provider for this alone. */
  const refusedDeletion = (me: Person, body: Record<string, unknown>, language: UiLanguage) => {
    const refused = 'proof' in body ? !provesIdentity(me, body) && NO_PROOF : refusedPassword(me, body['password']);
    return refused ? { errors: { password: say(language, refused) } } : null;
  };

  backend.route('POST /delete/account/client/', ({ me, body, language }) => {
    const refused = refusedDeletion(me, body, language);
    if (refused) return refused;
    // Lists that are open elsewhere go on showing them.
    people.setStatus(me, 'offline');
    people.announce(me);
    people.leave(me, 'account');
    backend.town.remove(me);
    return {};
  });

  backend.route('POST /delete/account/drovante-settings/', ({ me, body, language }) => {
    const refused = refusedDeletion(me, body, language);
    if (!refused) deleteDrovanteData(backend, me);
    return refused ?? {};
  });

  // Leaving the creator: nothing is published yet, so no password is asked for.
  backend.route('POST /delete/account/data/drovante/', ({ me }) => {
    if (me.is_drovante) return { status: 'error' };
    deleteDrovanteData(backend, me, backend.additions.knows('whole steps of the creator'));
    return {};
  });
}

function deleteDrovanteData({ people }: Backend, me: Person, withBasics = true): void {
  people.leave(me, 'drovante');
  if (me.is_drovante) people.setRole(me, false);
  Object.assign(me, { cover: null, coverVideos: [], promo: null, nextPromo: {}, hashtags: '', position: null });
  me.photos = me.photos.filter(photo => photo.client).map(photo => ({ ...photo, drovante: false }));
  me.profile.description = null;
  if (!withBasics) return;
  me.config.show_creator = true;
  Object.assign(me.profile, {
    price: 0, birth_date: null, location: null, location_short: null, geocode: null, latitude: null, longitude: null,
  });
}
