/*
 * Holds the texts of the app's news as plain data, which `news.ts` turns into entries for each
 * reader. A message has no id of its own: its place in the list gives it, so the first is message
 * 1 in entry 1001 and the eleventh is message 11 in entry 1011. Adding one at the top therefore
 * moves the ids of those below it by one. The order also decides what is new, as the first two
 * start unread for everybody and the rest start read.
 */
import type { Text } from '../texts/texts.ts';

/**
 * All three go through `say` before they are sent, so each is a `Text` and not a bare string.
 * `content` is HTML, while the title and subtitle carry no tags.
 */
interface Message { title: Text; subtitle: Text; content: Text }

/** Newest first. */
export const MESSAGES: Message[] = [
  {
    title: 'Stories are here',
    subtitle: 'Show what you are doing today, in a photo or a short video.',
    content: '<p>Add a <b>photo</b> or a <b>short video</b>: it appears above the list of people.</p><ul><li>See who has watched it.</li><li>Answer a high five with a ready-made reply.</li></ul>',
  },
  {
    title: 'The first minute is free',
    subtitle: 'Say hello first, pay when you stay.',
    content: '<p>Every video connection starts with a free minute. The clock on the screen shows when it ends, and every second after that is counted.</p>',
  },
  {
    title: 'Find people near you',
    subtitle: 'The map shows who is around and free right now.',
    content: '<p>Open the map, move it where you like and tap a pin to see who is behind it.</p>',
  },
  {
    title: 'A better promo video',
    subtitle: 'Three small things that make people stop and look.',
    content: '<ol><li>Film against the wall, not against the window.</li><li>Say in one sentence what you offer.</li><li>Stay under thirty seconds.</li></ol>',
  },
  {
    title: 'Stay safe',
    subtitle: 'Keep payments inside the app and report what feels wrong.',
    content: '<p>Nobody from Drovo will ever ask for your password. If somebody wants money outside the app, <b>report them</b> from their profile.</p>',
  },
  {
    title: 'Your code, your reward',
    subtitle: 'Invite friends with your username as the code.',
    content: '<p>When somebody signs up with your username as their code, you get a share of what they earn, for good.</p>',
  },
  {
    title: 'Dark mode',
    subtitle: 'Easier on your eyes in the evening.',
    content: '<p>Switch it on in the settings.</p>',
  },
  {
    title: 'Verified profiles',
    subtitle: 'What the green check mark means.',
    content: '<p>The address of a verified user was confirmed with a code sent by post.</p>',
  },
  {
    title: 'Speak with the world',
    subtitle: 'Drovo in twenty-five languages.',
    content: '<p>Choose the language of the app in the settings, and the languages that you speak in your profile.</p>',
  },
  {
    title: 'Tips say thank you',
    subtitle: 'After a connection you can add a little more.',
    content: '<p>The whole tip goes to the person who helped you.</p>',
  },
  {
    title: 'Welcome to Drovo',
    subtitle: 'Somebody, somewhere, is free to help you.',
    content: '<p>Look around, follow the people you like and call whoever is active.</p>',
  },
];
