// News from the makers of the app: a title, two lines, and a message in HTML.
import type { FastNews } from '../../contract/replies.ts';
import { pageOf, refusal } from '../server/answers.ts';
import { askedLanguage } from '../server/asking.ts';
import { type Backend, ofTown } from '../server/backend.ts';
import { say, type Text } from '../texts/texts.ts';
import type { Person } from '../town/town.ts';
import { MESSAGES } from './news-messages.ts';

const PAGE = 10;
/** A user's entry and the message behind it have different ids; pushes carry the message's. */
const FIRST_ENTRY = 1001;
/** The older ones have been read. */
const NEW_MESSAGES = 2;

/**
 * Remembers in memory who has read what. A user's set is made when first asked for, and callers
 * get the set itself, so adding to it is enough to record a reading.
 */
class News {
  private readonly read = new Map<number, Set<number>>();

  /** Ids of messages. */
  readBy(userId: number): Set<number> {
    // Ids run from 1, so with eleven messages the slice leaves 3 to 11 as read, and a new user
    // starts with 1 and 2 unread.
    const known = this.read.get(userId) ?? new Set(MESSAGES.map((_message, index) => index + 1).slice(NEW_MESSAGES));
    this.read.set(userId, known);
    return known;
  }
}

const news = ofTown(() => new News());

const text = (texts: Text): string => say(askedLanguage(), texts);

/**
 * Built anew on every call, so `is_read` and the counters follow the set without any updating.
 */
function entries({ town }: Backend, me: Person): FastNews[] {
  const read = news(town).readBy(me.id);
  return MESSAGES.map(({ title, subtitle, content }, index) => ({
    id: FIRST_ENTRY + index,
    is_read: read.has(index + 1),
    fast_message_object: {
      id: index + 1, title: text(title), subtitle: text(subtitle), path: null, content: text(content), youtube: null, video_orientation: null,
    },
  }));
}

export const newsPage = (backend: Backend, me: Person, page: unknown): FastNews[] => pageOf(entries(backend, me), page, PAGE);

export function newsRoom(backend: Backend): void {
  const unread = (me: Person): number => entries(backend, me).filter(entry => !entry.is_read).length;
  const find = (me: Person, id: unknown): FastNews => {
    // Either id will do: 1003 and 3 find the same message. The two ranges stay apart as long as
    // there are no more than 1,000 messages.
    const found = entries(backend, me).find(entry => entry.id === Number(id) || entry.fast_message_object.id === Number(id));
    if (!found) throw refusal('This message was not found');
    return found;
  };
  const markRead = (me: Person, id: unknown): void => {
    // `find` throws on an unknown id before anything is added, and it turns an entry's id into the
    // message's, the only kind the set holds. Reading twice changes nothing.
    news(backend.town).readBy(me.id).add(find(me, id).fast_message_object.id);
  };
  backend.people.addOwnFacts(me => ({ fastMessageCounter: unread(me) }));

  backend.route('GET /fast-message/', ({ me, query }) => {
    const page = newsPage(backend, me, query['page']);
    // A page without entries is answered with null, not with an empty list.
    return page.length ? page : null;
  });
  backend.route('GET /fast-message/read-check', ({ me }) => ({ counter: unread(me) }));
  backend.route('GET /fast-message/:id', ({ me, params }) => find(me, params['id']));
  backend.route('PUT /fast-message/read/:id', ({ me, params }) => markRead(me, params['id']));
  backend.route('PUT /fast-message/read-by-user/:id', ({ me, params }) => markRead(me, params['id']));
}
