// Pushes tell somebody who isn't looking at the app. Each kind comes as long as its switch in the settings is on.
import type { PushExtras } from '../../contract/records.ts';
import type { ConfigSwitch } from '../../contract/words.ts';
import type { Backend } from '../server/backend.ts';
import { say, type Text } from '../texts/texts.ts';
import type { Person } from '../town/town.ts';

/**
 * The sender's nick is the title of a push, so `text` is worded to continue it: "Ola", "Is
 * following you".
 */
interface Kind {
  wish: ConfigSwitch;
  text: Text;
  /** What a tap on it opens. */
  type: string;
}

/**
 * `satisfies` checks each entry yet keeps the exact keys, from which `PushKind` is made.
 */
const KINDS = {
  'favourite-add': { wish: 'push_favourite_added', text: 'Is following you', type: 'notification_messages' },
  'promo-video': { wish: 'push_new_promo_story', text: 'Has a new PromoVideo', type: 'user_promo_video' },
  'status-online': { wish: 'push_status_online', text: 'Is online now', type: 'online_status_messages' },
  'map-position': { wish: 'push_new_map_position', text: 'Is on the map now', type: 'new_location_messages' },
  'reaction': { wish: 'push_reaction', text: 'Gave you a high five', type: 'promo_story_reaction_messages' },
} satisfies Record<string, Kind>;

export type PushKind = keyof typeof KINDS;
/**
 * Lets `notify` pass on only kinds that have a push; a cancelled connection, for one, just gets
 * its notice.
 */
export const isPushKind = (type: string): type is PushKind => type in KINDS;

export function push({ town, hub, people }: Backend, kind: PushKind, from: Person, to: number, extras: PushExtras = {}): void {
  const { wish, text, type } = KINDS[kind];
  const reader = town.people.get(to);
  // The general switch and the kind's own must both be on. An unknown reader ends here too,
  // without an error.
  if (!reader?.config.push || !reader.config[wish]) return;
  // The language is the reader's, not the sender's. `extras` comes last, so it can replace `type`
  // and `id`.
  hub.bring(reader, 'push', () => ({
    title: from.nick,
    message: say(reader.profile.application_language, text),
    image: people.userSummary(from).path_thumbnail ?? undefined,
    additionalData: { extras: { type, id: from.id, ...extras } },
  }));
}
