// What is asked about promo stories and promo videos.
import type { FastReply, PromoStoryGroup } from '../../contract/records.ts';
import type { OwnPromoStory, PromoStoryReaction } from '../../contract/replies.ts';
import { LONGEST_PROMO_TAGS, LONGEST_PROMO_TITLE } from '../../contract/words.ts';
import { tellUnread } from '../notifications/notifications.ts';
import { push } from '../notifications/pushes.ts';
import { otherPerson, pageOf, refusal } from '../server/answers.ts';
import { askedLanguage } from '../server/asking.ts';
import { type Backend, ofTown } from '../server/backend.ts';
import { type Checks, cut } from '../server/fields.ts';
import { ago } from '../server/time.ts';
import { say, type Text } from '../texts/texts.ts';
import type { Person, PromoVideo } from '../town/town.ts';
import { isVisible } from '../town/visible.ts';
import { type PromoStories, promoStories, type Reaction, type Story, storyRecord } from './promo-stories.ts';

const REACTIONS_PAGE = 20;
const REPLY_LENGTH = 128;
/**
 * The position gives the key: the first text is content1, the last content5. Reading and editing
 * both go through this list, so its length also sets how many replies a user can edit.
 */
const REPLIES: Text[] = [
  'Thank you!',
  'Glad you like it',
  'Call me whenever I am active',
  'What would you like to see next?',
  'See you soon',
];
const NO_STORY: Text = 'This story is gone';

export const PROMO_TEXTS: Checks<PromoVideo> = { title: cut(LONGEST_PROMO_TITLE), hash_tags: cut(LONGEST_PROMO_TAGS) };

/** Promo videos that the backend still waits for, and who has watched which. */
class PromoVideos {
  /**
   * Ids of users, from their "before" request until their "uploading" request.
   */
  readonly uploading = new Set<number>();
  /** "<viewer> <file>" */
  readonly watched = new Set<string>();
}
export const promoVideos = ofTown(() => new PromoVideos());

export function promo(backend: Backend): void {
  const { people } = backend;
  const stories = (): PromoStories => promoStories(backend.town);
  const unwatched = (me: Person, shown: Story[]): number => shown.filter(story => !story.watchedBy.has(me.id)).length;

  // Owners count all their stories, with those in processing or failed; others count only the
  // ready ones. A promo video counts as watched by its path, so a video at another path is new
  // again to the same viewer. When it has not been watched, the spread adds nothing and new_promo
  // stays as it was.
  people.addFacts((viewer, person) => {
    const shown = stories().shownOf(person.id);
    return {
      counter_promo_stories: viewer === person ? stories().of(person.id).length : shown.length,
      is_unwatched_promo_story: viewer === person ? 0 : unwatched(viewer, shown),
      ...(person.promo && promoVideos(backend.town).watched.has(`${viewer.id} ${person.promo.path}`) && { new_promo: false }),
    };
  });

  people.whenLeaving((person, what) => {
    // The list from of() is a copy, so removing from the store during the loop skips nobody's
    // story.
    for (const story of stories().of(person.id)) stories().remove(story);
    // Only a deleted account loses its votes and watches on other people's stories, too. After any
    // other kind of leaving they stay.
    if (what === 'account') stories().forget(person.id);
  });

  // Gives a list of one group or none, so that flatMap drops people who have nothing to show or
  // are hidden from this user. A group is watched only when every shown story has been.
  const group = (me: Person, person: Person): PromoStoryGroup[] => {
    const shown = stories().shownOf(person.id);
    if (!shown.length || !isVisible(backend, me, person)) return [];
    return [{
      user: people.userCard(me, person),
      stories: shown.map(story => storyRecord(story, me.id)),
      watched: !unwatched(me, shown),
    }];
  };
  backend.route('GET /users-listing/promotions', ({ me, query }) => {
    const asked = query['user'];
    const persons = asked === undefined ? [...backend.town.people.values()] : [otherPerson(backend, me, asked)];
    // Stories come oldest first, so the last one is the newest. Groups with something unwatched go
    // before the others, and within each half the newest story decides.
    const latest = ({ user }: PromoStoryGroup): number => stories().shownOf(user.id).at(-1)?.at ?? 0;
    return persons.flatMap(person => group(me, person))
      .sort((a, b) => Number(a.watched) - Number(b.watched) || latest(b) - latest(a));
  });

  // One's own stories

  backend.route('GET /my-account/promo-stories', ({ me }) => ({
    stories: stories().of(me.id).map((story): OwnPromoStory => ({
      ...storyRecord(story, me.id), file_name: story.state === 'ready' ? story.path.split('/').at(-1)! : '',
    })),
  }));
  backend.route('DELETE /user-promo-story/:id', ({ me, params }) => {
    const story = stories().find(params['id']);
    // One that is gone already may be asked for again, when the answer got lost.
    if (story && story.owner !== me.id) throw refusal(NO_STORY);
    if (story) stories().remove(story);
  });
  // Covers both cases of a sender giving up: a story that has arrived is removed, and the name is
  // kept for one that may still come. Each owner has one such name, so a later one replaces it.
  backend.route('DELETE /user-promo-story/sending/:sending', ({ me, params: { sending = '' } }) => {
    stories().takeBack(me.id, sending);
    stories().givenUp.set(me.id, sending);
  });
  backend.route('GET /user-promo-story/uploaded-processing', ({ me }) => {
    const failed = stories().of(me.id).filter(story => story.state === 'failed');
    // Failed stories have to go before the next line, which marks whatever is left as ready and
    // would bring them back as watchable. Asking a second time therefore reports 0 deleted.
    for (const story of failed) stories().remove(story);
    for (const story of stories().of(me.id)) story.state = 'ready';
    return { deleted: failed.length };
  });
  backend.route('GET /user-promo-story/check-processing', ({ me }) => ({
    out: stories().of(me.id).map(story => story.state === 'processing'),
  }));

  // Watching and reacting

  const watchable = (me: Person, id: unknown): Story => {
    const story = stories().find(id);
    const owner = story && backend.town.people.get(story.owner);
    // A story that is gone, not ready or hidden gets the same refusal, so the answer does not tell
    // which it was. Owners skip the visibility check but not the one for readiness.
    if (!story || !owner || story.state !== 'ready' || (owner !== me && !isVisible(backend, me, owner))) throw refusal(NO_STORY);
    return story;
  };
  backend.route('POST /user-promo-story/watched/:id', ({ me, params }) => {
    const story = watchable(me, params['id']);
    // Owners don't count among their own watchers, and the set counts a repeated watch once.
    if (story.owner !== me.id) story.watchedBy.add(me.id);
  });
  backend.route('POST /user-promo-story/voted/:id', ({ me, params }) => {
    const story = watchable(me, params['id']);
    // A repeated vote ends here without an error. Going on would move the vote's time, which would
    // make it look new, allow another reply and send a second push.
    if (story.owner === me.id || story.votes.has(me.id)) return;
    story.votes.set(me.id, Date.now());
    tellUnread(backend, story.owner);
    push(backend, 'reaction', me, story.owner);
  });

  backend.route('GET /user-promo-story/notification/', ({ me }) => {
    // The 0 matters for stories without votes: Math.max of nothing is -Infinity, which counts as
    // true and would get through the filter. With 0 they drop out, and the story with the latest
    // vote comes first.
    const voted = stories().of(me.id).map(story => ({ story, at: Math.max(0, ...story.votes.values()) }))
      .filter(({ at }) => at).sort((a, b) => b.at - a.at)[0];
    return {
      // These two come as texts.
      counter: `${stories().reactions(me.id).reduce((sum, { count }) => sum + count, 0)}`,
      counter_new: `${stories().newVotes(me.id)}`,
      last_vote_date: voted ? ago(voted.at) : null,
      story: voted ? storyRecord(voted.story, me.id) : null,
    };
  });
  /** Once for each new reaction. */
  const canReply = (me: Person, { from, lastAt }: Reaction): boolean => (stories().answersTo(me.id, from).at(-1) ?? 0) < lastAt;
  backend.route('GET /user-promo-story/reactions', ({ me, query }) => {
    // The first page is asked for without a number, the next one is number 1.
    if (!query['page']) stories().seeReactions(me.id);
    // Taken after the look was noted, so "new" means later than the look before this one. Further
    // pages note no look and so agree with the first about what is new. Blocked and missing people
    // are dropped before the paging, so they leave no gaps in a page.
    const reactions = stories().reactions(me.id).flatMap(reaction => {
      const person = backend.town.people.get(reaction.from);
      return person && !people.areBlocked(me.id, person.id) ? [{ ...reaction, person }] : [];
    });
    return pageOf(reactions, Number(query['page'] ?? 0) + 1, REACTIONS_PAGE).map((reaction): PromoStoryReaction => ({
      user: people.userRecord(me, reaction.person),
      counter: reaction.count,
      last_date: ago(reaction.lastAt),
      can_reply: canReply(me, reaction),
      answer_counter: stories().answersTo(me.id, reaction.from).length,
      is_new: reaction.isNew,
    }));
  });

  // Ready-made replies

  backend.route('GET /user-promo-story/fast-reply', ({ me }) => stories().fastReplies.get(me.id)
    ?? Object.fromEntries(REPLIES.map((text, index) => [`content${index + 1}`, say(askedLanguage(), text)])));
  backend.route('POST /user-promo-story/fast-reply-edit', ({ me, body }) => {
    // Goes by the known keys, so other fields of the body are ignored. A reply that is missing or
    // no text is stored as null, and a longer one is cut to 128 characters.
    const edited = REPLIES.map((_text, index) => {
      const text = body[`content${index + 1}`];
      return [`content${index + 1}`, typeof text === 'string' ? text.slice(0, REPLY_LENGTH) : null];
    });
    stories().fastReplies.set(me.id, Object.fromEntries(edited) as FastReply);
  });
  // One reply for each new reaction: after a vote at 1000 and a reply at 2000, another try is
  // accepted but not recorded, since 2000 is not before 1000. A vote for another story at 3000
  // opens it again.
  backend.route('POST /user-promo-story/fast-reply/:user', ({ me, params }) => {
    const from = otherPerson(backend, me, params['user']).id;
    const reaction = stories().reactions(me.id).find(each => each.from === from);
    if (!reaction) throw refusal(NO_STORY);
    if (canReply(me, reaction)) stories().answer(me.id, from);
  });

  // Promo videos

  const videos = () => promoVideos(backend.town);
  backend.route('POST /promotion-promo-video-watch/set-watch/:id', ({ me, params }) => {
    const person = otherPerson(backend, me, params['id']);
    if (person.promo) videos().watched.add(`${me.id} ${person.promo.path}`);
  });
  // The check below says "processing" between these two requests and "ready" at any other time,
  // also for someone who never uploaded. With void the handlers return nothing instead of the
  // result of the set.
  backend.route('POST /promo/video/processing/before', ({ me }) => void videos().uploading.add(me.id));
  backend.route('POST /promo/video/processing/uploading', ({ me }) => void videos().uploading.delete(me.id));
  backend.route('GET /user/profile/promo/video/check', ({ me }) => ({ status: videos().uploading.has(me.id) ? 'processing' : 'ready' }));
}
