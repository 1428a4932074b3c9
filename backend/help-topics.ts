// What people ask, and the answers.
import type { Text } from './texts/texts.ts';

export const HELP_TOPICS: { title: Text; content: Text }[] = [
  {
    title: 'How does a video connection work?',
    content: '<p>Choose somebody with a green frame and tap the camera. Once they accept, you see each other. The first minute is free; after that every second is charged at the price you saw.</p>',
  },
  {
    title: 'How do I meet a Drovo in person?',
    content: '<p>Ask from the profile, or offer a price in the chat. You follow each other on the map until you meet. The clock runs from the moment the Drovo presses Start.</p>',
  },
  {
    title: 'How do I add money?',
    content: "<p>Open your wallet and choose an amount of at least $5. What you don't spend stays yours.</p><p>Promotional money is spent first and can't be paid out.</p>",
  },
  {
    title: 'How do I become a Drovo?',
    content: '<p>Start in your account. You need to be 18 or older, and you need a photo, a price by the hour and a few words about what you can do. A promo video helps most.</p>',
  },
  {
    title: "Why can't I call somebody?",
    content: '<ul><li>A red frame: they are in a call or a job.</li><li>Neither green nor red: they are away. Follow them, and we tell you when they are back.</li><li>Less than a dollar in your wallet: add money first.</li></ul>',
  },
  {
    title: 'What happens when the connection breaks?',
    content: "<p>We wait for a few seconds and connect you again by ourselves. If somebody doesn't come back, the connection ends, and only the time in which both of you were there is paid.</p>",
  },
  {
    title: 'Somebody behaves badly. What can I do?',
    content: '<p>Open their profile, tap the three dots and choose <b>Block</b> or <b>Report</b>. Whoever you block can neither write nor call, and sees that the chat with you is disabled.</p>',
  },
];
