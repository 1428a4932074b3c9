// Who follows whom, who has blocked whom, and what was reported.
import type { BlockEntry, NotificationType } from '../../contract/records.ts';
import { UI_LANGUAGES } from '../../contract/words.ts';
import { notify } from '../notifications/notifications.ts';
import { push } from '../notifications/pushes.ts';
import { otherPerson, pageOf, refusal } from '../server/answers.ts';
import { askedLanguage } from '../server/asking.ts';
import { Attempts } from '../server/attempts.ts';
import { type Backend, ofTown } from '../server/backend.ts';
import { cut } from '../server/fields.ts';
import { DAY_MS, MINUTE_MS } from '../server/time.ts';
import { say, type Text } from '../texts/texts.ts';
import type { Person } from './town.ts';

/** About which steps of a followed user one wants to hear. */
const PUSH_SWITCHES = ['push_new_promo_story', 'push_status_online', 'push_new_map_position'] as const;
/**
 * Taken from the list above, so a name added there also becomes part of the type, of the PUT route
 * that loops over the list, and of the object in follow(), which then no longer compiles without
 * it.
 */
type PushSwitches = Record<(typeof PUSH_SWITCHES)[number], boolean>;

/**
 * One accepted report. The waiting time is worked out from reporter, isSpam and at; the other
 * fields are only stored here.
 */
export interface Report {
  subject: number;
  reporter: number;
  reported: number | null;
  promoStory: number | null;
  content: string;
  isSpam: boolean;
  appVersion: string;
  at: number;
}

/**
 * Holds ties between ids and knows nothing of persons. Follows and blocks are independent: a block
 * leaves the follow and its switches in place, and readers of the lists filter with areBlocked, so
 * the follow shows again once the block is lifted.
 */
export class Relations {
  /** By follower, then by the one followed; the latest follow stands last. */
  private readonly follows = new Map<number, Map<number, PushSwitches>>();
  /** By the one who blocked; the latest stands last. */
  private readonly blocks = new Map<number, Set<number>>();
  /**
   * In the order of arrival, which the search for somebody's latest report relies on.
   */
  readonly reports: Report[] = [];
  /** "<follower> <followed>": who follows to and fro is no news for ever. */
  readonly followNews = new Attempts(4, DAY_MS);
  /** When followers last heard that somebody is there, in ms. */
  readonly onlineNews = new Map<number, number>();

  isFollowing(follower: number, followed: number): boolean {
    return !!this.follows.get(follower)?.has(followed);
  }

  /** False when it was so already. */
  follow(follower: number, followed: number): boolean {
    // Leaving early keeps the switches the follower has chosen and the place in the order. Going
    // on would turn all three on again.
    if (this.isFollowing(follower, followed)) return false;
    const followedByThem = this.follows.get(follower) ?? new Map<number, PushSwitches>();
    this.follows.set(follower, followedByThem.set(followed, {
      push_new_promo_story: true, push_status_online: true, push_new_map_position: true,
    }));
    return true;
  }

  unfollow(follower: number, followed: number): boolean {
    // Map.delete says whether there was anything to remove, and the route announces an unfollow
    // only then.
    return !!this.follows.get(follower)?.delete(followed);
  }

  /** Ids, the latest follow first. */
  followedBy(follower: number): number[] {
    // A Map keeps the order of insertion: after follows of 2, 3 and 5 this gives 5, 3, 2.
    // Unfollowing 2 and following again puts 2 first.
    return [...this.follows.get(follower)?.keys() ?? []].reverse();
  }

  followersOf(followed: number): number[] {
    // There is no index by the one followed, so this goes through everybody who has ever followed
    // somebody.
    return [...this.follows].filter(([, those]) => those.has(followed)).map(([follower]) => follower);
  }

  /**
   * Returns the stored object itself, not a copy. The PUT route changes the switches by writing
   * into it.
   */
  pushSwitches(follower: number, followed: number): PushSwitches | undefined {
    return this.follows.get(follower)?.get(followed);
  }

  block(blocker: number, blocked: number): void {
    // Blocking again changes nothing, not even the place in the order.
    this.blocks.set(blocker, (this.blocks.get(blocker) ?? new Set()).add(blocked));
  }

  /**
   * Works in one direction only: a block that the other side has made stays.
   */
  unblock(blocker: number, blocked: number): boolean {
    return !!this.blocks.get(blocker)?.delete(blocked);
  }

  /** Ids, the latest first. */
  blockedBy(blocker: number): number[] {
    return [...this.blocks.get(blocker) ?? []].reverse();
  }

  /** Either has blocked the other. */
  areBlocked(a: number, b: number): boolean {
    return !!this.blocks.get(a)?.has(b) || !!this.blocks.get(b)?.has(a);
  }

  /** Somebody has left the town. */
  forget(userId: number): void {
    // Clears both directions: what the person follows or has blocked, and the person in the lists
    // of all others.
    for (const known of [this.follows, this.blocks]) {
      known.delete(userId);
      for (const those of known.values()) those.delete(userId);
    }
  }

  /**
   * One entry for each direction, so two people who have blocked each other give two entries.
   */
  blocksAround(userId: number): BlockEntry[] {
    return [...this.blocks].flatMap(([user_id, those]) => [...those].map(blocked_id => ({ user_id, blocked_id })))
      .filter(entry => entry.user_id === userId || entry.blocked_id === userId);
  }
}

/**
 * The town starts with one block, 2 on 6 by the order of the seed. A nick that is not found
 * becomes 0, which no seeded person has, since their ids begin at 1.
 */
export const relations = ofTown(town => {
  const known = new Relations();
  const id = (nick: string): number => town.byNick(nick)?.id ?? 0;
  known.block(id('bartek'), id('ida'));
  return known;
});

/** The app reports a user as spam from the chat under this subject. */
export const SPAM_SUBJECT = 11;

/**
 * The ids are what the app sends back in POST /report/:id. The list that the app gets leaves out
 * the spam subject, but the route accepts it.
 */
const SUBJECTS: { id: number; text: Text }[] = [
  { id: 1, text: 'The app does not work properly' },
  { id: 2, text: 'Offensive or abusive behaviour' },
  { id: 3, text: 'Nudity or sexual content' },
  { id: 4, text: 'Violence or threats' },
  { id: 5, text: 'Somebody pretends to be another person' },
  { id: 6, text: 'The user may be under age' },
  { id: 7, text: 'Fraud or a request for money outside Drovo' },
  { id: 8, text: 'Payments and wallet' },
  { id: 9, text: 'Somebody uses my pictures or videos' },
  { id: 10, text: 'Something else' },
  { id: SPAM_SUBJECT, text: 'Spam' },
];

const REPORT_INTERVAL_MS = MINUTE_MS;
const REPORT_LENGTH = 500;
const PAGE = 20;

const TOO_SOON: Text = 'You have just sent a report. Please wait a minute before the next one.';
const PAIR_BLOCKED: Text = 'This user is blocked';
const NOT_FOLLOWED: Text = 'You do not follow this user';
const NO_SUBJECT: Text = 'Choose what your report is about';

/** Tells those who follow somebody, as far as they want to know. */
export function tellFollowers(backend: Backend, person: Person, type: NotificationType, wish?: keyof PushSwitches): void {
  // Without a wish everybody who follows hears of it, except across a block.
  for (const user of hearers(backend, person, wish)) notify(backend, { type, user, sender: person.id });
}

/** Somebody has put themselves on the map. That is gone too soon for the list of notifications. */
export function tellOfPosition(backend: Backend, person: Person): void {
  // The caller must have set the position before; with null this line throws as soon as it reads
  // the fields.
  const { latitude, longitude } = person.position!;
  for (const follower of hearers(backend, person, 'push_new_map_position')) {
    push(backend, 'map-position', person, follower, { latitude, longitude });
  }
}

/**
 * Drops ids that belong to nobody any more and accounts that are blocked as a whole, such as max
 * in the seed. That flag has nothing to do with blocks between two users.
 */
const personsOf = ({ town }: Backend, ids: number[]): Person[] =>
  ids.map(id => town.people.get(id)).filter((person): person is Person => !!person && !person.blocked);

/** Whom somebody follows, the latest first. Who went invisible is still among them, and looks offline. */
export function followedBy(backend: Backend, me: Person): Person[] {
  const known = relations(backend.town);
  return personsOf(backend, known.followedBy(me.id)).filter(person => !known.areBlocked(me.id, person.id));
}

function hearers({ town }: Backend, { id }: Person, wish?: keyof PushSwitches): number[] {
  const known = relations(town);
  // The switch is the follower's own setting for this one person, so one follower can get the news
  // while another does not.
  return known.followersOf(id).filter(follower => !known.areBlocked(follower, id) && (!wish || known.pushSwitches(follower, id)?.[wish]));
}

/** Who switches to and fro is announced once. */
const ONLINE_NEWS_MS = 30 * MINUTE_MS;

/**
 * Connects the ties to the rest of the backend: it fills the hooks on people and adds the routes.
 * Routes change the ties first and announce afterwards, because the announcements look at the new
 * state.
 */
export function relationsRoom(backend: Backend): void {
  const { people, hub } = backend;
  // Asks for backend.town at each use and not once at the start, so the routes work on the town
  // that is there at that moment.
  const known = (): Relations => relations(backend.town);

  people.whenLeaving((person, what) => {
    // Other kinds of leaving keep the ties.
    if (what === 'account') known().forget(person.id);
  });
  people.whenStatusChanges(person => {
    // Nobody on record counts as 0, so the first time is news. Announced at 12:00, somebody who
    // comes back at 12:20 stays silent and at 12:31 is announced again. Silent returns do not move
    // the time on.
    const last = known().onlineNews.get(person.id) ?? 0;
    if (person.status !== 'free' || Date.now() - last < ONLINE_NEWS_MS) return;
    known().onlineNews.set(person.id, Date.now());
    tellFollowers(backend, person, 'status-online', 'push_status_online');
  });

  people.areBlocked = (a, b) => known().areBlocked(a, b);
  // Gives the other side of each entry: of a block by 2 on 6, person 2 gets 6 and person 6 gets 2.
  people.blockedAround = id => known().blocksAround(id).map(({ user_id, blocked_id }) => user_id === id ? blocked_id : user_id);
  // Both favourite fields carry the same answer, seen from the viewer. The followers are those
  // from elsewhere plus those in the town, so 12 and one follow make 13.
  people.addFacts((viewer, person) => {
    const followed = known().isFollowing(viewer.id, person.id);
    return {
      is_in_my_favourite: followed,
      is_my_favourite: followed,
      followers: person.followersElsewhere + known().followersOf(person.id).length,
    };
  });

  backend.route('GET /user/favourite/', ({ me }) => ({ favourite: followedBy(backend, me).map(person => people.userCard(me, person)) }));
  backend.route('GET /user/favourite/paginated', ({ me, query }) => ({
    favourite: pageOf(followedBy(backend, me), query['page'], PAGE).map(person => people.userCard(me, person)),
  }));

  // Follow and unfollow share one count for the pair, four in DAY_MS. The key has a direction, so
  // "1 2" and "2 1" are counted apart. Past the limit the follow itself still changes and only the
  // news is left out.
  const tellOfFollow = (type: 'favourite-add' | 'favourite-remove', me: Person, id: number): void => {
    const { followNews } = known();
    const pair = `${me.id} ${id}`;
    if (known().areBlocked(me.id, id) || followNews.exhausted(pair)) return;
    followNews.fail(pair);
    notify(backend, { type, user: id, sender: me.id });
  };

  backend.route('POST /user/favourite/:id', ({ me, params }) => {
    const person = otherPerson(backend, me, params['id']);
    if (known().areBlocked(me.id, person.id)) throw refusal(PAIR_BLOCKED);
    // A second tap returns false and tells nobody.
    if (known().follow(me.id, person.id)) tellOfFollow('favourite-add', me, person.id);
  });

  backend.route('DELETE /user/favourite/:id', ({ me, params }) => {
    const id = Number(params['id']);
    // An id that is not followed, or is no number, removes nothing and so causes no news.
    if (known().unfollow(me.id, id)) tellOfFollow('favourite-remove', me, id);
  });

  const switchesFor = (me: Person, id: unknown): PushSwitches => {
    const switches = known().pushSwitches(me.id, Number(id));
    if (!switches) throw refusal(NOT_FOLLOWED);
    return switches;
  };
  // Spread into a new object, so the answer does not share the stored switches.
  backend.route('GET /user/favourite/push/:id', ({ me, params }) => ({ ...switchesFor(me, params['id']) }));
  backend.route('PUT /user/favourite/push/:id', ({ me, params, body }) => {
    const switches = switchesFor(me, params['id']);
    for (const name of PUSH_SWITCHES) {
      // Takes only the known names and only real booleans. A body with push_status_online false
      // leaves the other two as they were.
      if (typeof body[name] === 'boolean') switches[name] = body[name];
    }
  });

  const blockedRows = (persons: Person[]) => persons.map(person => ({ id: person.id, nick: person.nick, path_thumbnail: people.avatar(person).path_thumbnail }));
  // Lists only the blocks this user has made; being blocked by somebody shows up in the check
  // route below.
  backend.route('GET /user/blocked/', ({ me }) => ({ blocked: blockedRows(personsOf(backend, known().blockedBy(me.id))) }));
  backend.route('GET /user/blocked/paginated', ({ me, query }) => ({
    blocked: blockedRows(pageOf(personsOf(backend, known().blockedBy(me.id)), query['page'], PAGE)),
  }));
  backend.route('GET /user/blocked/check', ({ me }) => known().blocksAround(me.id));

  // Must run after the block has been stored or lifted. Both sides get the event, and if the other
  // person still exists their presence is told anew between the two.
  const announceBlock = (me: Person, id: number): void => {
    for (const side of [me.id, id]) hub.toUser(side, 'user_blocked', {});
    const other = backend.town.people.get(id);
    if (other) people.announceBetween(me, other);
  };
  backend.route('POST /user/blocked/:id', ({ me, params }) => {
    const person = otherPerson(backend, me, params['id']);
    known().block(me.id, person.id);
    announceBlock(me, person.id);
  });
  backend.route('DELETE /user/blocked/:id', ({ me, params }) => {
    const id = Number(params['id']);
    // Announces only when a block of one's own was really lifted.
    if (known().unblock(me.id, id)) announceBlock(me, id);
  });

  backend.route('GET /report-subject/', () => ({
    subjects: SUBJECTS.filter(({ id }) => id !== SPAM_SUBJECT).map(({ id, text }) => ({
      id,
      title: say(askedLanguage(), text),
      translations: UI_LANGUAGES.map(language => ({ title: say(language, text) })),
    })),
  }));

  backend.route('POST /report/:id', ({ me, params, query, body }) => {
    const subject = Number(params['id']);
    if (!SUBJECTS.some(({ id }) => id === subject)) throw refusal(NO_SUBJECT);
    const isSpam = query['spam'] === 'true';
    // Spam reports are passed over in the search, so they neither wait nor make the next ordinary
    // report wait.
    const earlier = known().reports.findLast(report => report.reporter === me.id && !report.isSpam);
    // The app sends a spam report by itself after a block, so that one never has to wait.
    if (!isSpam && earlier && Date.now() - earlier.at < REPORT_INTERVAL_MS) {
      // A report at 10:00:00 refuses one at 10:00:40 and allows one at 10:01:00. The refused one
      // is not stored, so trying again does not lengthen the wait.
      return { status: 'error', errors: { interval: say(askedLanguage(), TOO_SOON) } };
    }
    // A report need not be about a person; a missing field and null both end up as null.
    const reported = body['reported_user_id'] == null ? null : otherPerson(backend, me, body['reported_user_id']).id;
    known().reports.push({
      subject, reporter: me.id, reported, isSpam, at: Date.now(),
      promoStory: Number(body['promo_story_id']) || null,
      content: String(body['content'] ?? '').slice(0, REPORT_LENGTH),
      appVersion: cut(100)(body['app_version']) ?? '',
    });
    return {};
  });
}
