// Promo stories: photos and short videos above the feed, with who watched them and who gave them a high five.
import type { FastReply, PromoStory } from '../../contract/records.ts';
import { address } from '../server/asking.ts';
import { ofTown } from '../server/backend.ts';
import { HOUR_MS } from '../server/time.ts';
import { townPeople } from '../town/town-people.ts';

export interface Story {
  id: number;
  owner: number;
  type: 'photo' | 'video';
  /** Paths on the REST server. A video's cover lies beside it, with ".jpg" for ".mp4". */
  path: string;
  thumbnail: string;
  /** The same for each try to send it. */
  sending?: string;
  /** Degrees. */
  rotate: number;
  width: number;
  height: number;
  /** ms */
  at: number;
  state: 'processing' | 'ready' | 'failed';
  watchedBy: Set<number>;
  /** By user: when the high five came, in ms. */
  votes: Map<number, number>;
}

/** What one user gave to another's stories. */
export interface Reaction {
  from: number;
  count: number;
  /** ms */
  lastAt: number;
  isNew: boolean;
}

export class PromoStories {
  private readonly list: Story[] = [];
  private nextId = 1;
  /** By owner: when the reactions were last looked at, and when the time before that, in ms. */
  private readonly looks = new Map<number, { last: number; before: number }>();
  /** "<owner> <reacting user>": when each fast reply went out, in ms. */
  private readonly answers = new Map<string, number[]>();
  readonly fastReplies = new Map<number, FastReply>();
  /** By owner: the `sending` of the latest that may still arrive. */
  readonly givenUp = new Map<number, string>();

  add(story: Pick<Story, 'owner' | 'type' | 'path' | 'thumbnail' | 'width' | 'height'> & Partial<Story>): Story {
    const added: Story = { rotate: 0, at: Date.now(), state: 'ready', watchedBy: new Set(), votes: new Map(), ...story, id: this.nextId++ };
    this.list.push(added);
    return added;
  }

  find(id: unknown): Story | undefined {
    return this.list.find(story => story.id === Number(id));
  }

  /** Oldest first. */
  of(owner: number): Story[] {
    return this.list.filter(story => story.owner === owner);
  }

  /** What others may watch. */
  shownOf(owner: number): Story[] {
    return this.of(owner).filter(story => story.state === 'ready');
  }

  remove(story: Story): void {
    this.list.splice(this.list.indexOf(story), 1);
  }

  /** What was sent as this, if anything. */
  takeBack(owner: number, sending: string): void {
    const story = sending && this.of(owner).find(other => other.sending === sending);
    if (story) this.remove(story);
  }

  /** What somebody has watched and liked. */
  forget(userId: number): void {
    for (const { watchedBy, votes } of this.list) {
      watchedBy.delete(userId);
      votes.delete(userId);
    }
  }

  /** The latest first. New are those that came since the look before this one. */
  reactions(owner: number): Reaction[] {
    const byUser = new Map<number, number[]>();
    for (const { votes } of this.of(owner)) {
      for (const [from, at] of votes) byUser.set(from, [...byUser.get(from) ?? [], at]);
    }
    const { before } = this.looksOf(owner);
    return [...byUser].map(([from, times]) => ({ from, count: times.length, lastAt: Math.max(...times), isNew: Math.max(...times) > before }))
      .sort((a, b) => b.lastAt - a.lastAt);
  }

  newVotes(owner: number): number {
    const { last } = this.looksOf(owner);
    return this.of(owner).reduce((sum, { votes }) => sum + [...votes.values()].filter(at => at > last).length, 0);
  }

  seeReactions(owner: number): void {
    this.looks.set(owner, { last: Date.now(), before: this.looksOf(owner).last });
  }

  private looksOf(owner: number): { last: number; before: number } {
    return this.looks.get(owner) ?? { last: 0, before: 0 };
  }

  answer(owner: number, from: number): void {
    this.answers.set(`${owner} ${from}`, [...this.answersTo(owner, from), Date.now()]);
  }

  answersTo(owner: number, from: number): number[] {
    return this.answers.get(`${owner} ${from}`) ?? [];
  }
}

export const promoStories = ofTown(town => {
  const known = new PromoStories();
  const zoe = town.byNick('zoe');
  townPeople.forEach(({ nick, stories }, index) => {
    const owner = town.byNick(nick);
    if (!owner) return;
    stories.forEach((story, position) => {
      const { width, height } = story.type === 'photo' ? story.photo : story.clip;
      const cover = story.type === 'photo' ? story.photo.thumbnail : `clips/${story.clip.name}.jpg`;
      const path = story.type === 'photo' ? story.photo.file : `clips/${story.clip.name}.mp4`;
      const at = Date.now() - (stories.length - position + index % 9) * HOUR_MS;
      const added = known.add({ owner: owner.id, type: story.type, path: `/media/${path}`, thumbnail: `/media/${cover}`, width, height, at });
      if (zoe && nick === 'bartek' && !position) {
        added.watchedBy.add(zoe.id);
        added.votes.set(zoe.id, at + HOUR_MS / 2);
      }
    });
  });
  return known;
});

export function storyRecord(story: Story, viewer: number): PromoStory {
  return {
    id: story.id,
    content_type: story.type,
    path: address(story.path),
    path_little: address(story.thumbnail),
    path_thumb: address(story.thumbnail),
    path_original: address(story.path),
    rotate: story.rotate,
    width: story.width,
    height: story.height,
    is_processing: story.state === 'processing',
    watched: story.watchedBy.has(viewer),
    vote_counter: story.votes.size,
    watch_counter: story.watchedBy.size,
    voted: story.votes.has(viewer),
  };
}
