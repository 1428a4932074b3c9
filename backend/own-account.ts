// The signed-in user's own account, and how others read a profile.
import { type Backend, Refused } from './backend.ts';

export function ownAccount(backend: Backend): void {
  const { people } = backend;

  // A missing id or one that is no number turns into NaN, which finds nobody, so it is refused
  // just like an unknown id.
  const personAt = (id: string | undefined) => {
    const person = backend.town.people.get(Number(id));
    if (!person) throw new Refused({ status: 'error' });
    return person;
  };

  // The spread comes last, so whatever people.ownAccount returns under one of these names replaces
  // the fixed value given here.
  backend.route('GET /my-account/', ({ me }) => ({
    user: people.profileRecord(me),
    languages: people.profileRecord(me).languages,
    photos: people.photos(me),
    wallet: { value: 0, value_promo: null },
    version: '1.0.0',
    technicalBreak: false,
    abuseShow: false,
    warningShow: false,
    pendingConnection: null,
    pendingConnectionStatus: false,
    notificationCounter: 0,
    promoCoinCounter: 0,
    fastMessageCounter: 0,
    welcome_info: null,
    ...people.ownAccount(me),
  }));

  backend.route('GET /user/profile/', ({ me }) => ({ user: people.profileRecord(me) }));
  backend.route('GET /user/profile/:id', ({ me, params }) => ({ user: people.userRecord(me, personAt(params['id'])) }));
  // Answers with no body. The time set here is what the by_active_in_24 filter of the search
  // compares with the last 24 hours.
  backend.route('GET /user/profile/ping', ({ me }) => {
    me.lastSeen = Date.now();
  });
}
