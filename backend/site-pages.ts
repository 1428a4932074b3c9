import type { UiLanguage } from '../contract/words.ts';
import { say, type Text } from './texts/texts.ts';
// The pages about the service that the app shows: short, and true for a service that runs on one machine.

interface Page { title: Text; paragraphs: [heading: Text, text: Text][] }

const PAGES: Record<number, Page> = {
  1: {
    title: 'Terms of Service',
    paragraphs: [
      ['What Drovo is', 'Drovo brings together people who need something done and Drovos who do it: live by video, or in person. The agreement about a job is between the two of you; we provide the app, the call and the payment.'],
      ['Your account', 'You may offer your time as a Drovo from the age of 18. One person has one account. Keep your password to yourself: whatever happens through your account counts as done by you.'],
      ['What a call costs', 'A Drovo sets an hourly price and you see it before you call. The first minute of a video connection is free. After that every second is charged from your wallet, until one of you hangs up or the money is used up.'],
      ['Your wallet', 'You pay in before you call. Promotional money is spent first and cannot be paid out. A Drovo can pay out what was earned at any time.'],
      ['What is not allowed', 'Whoever threatens, deceives or harasses others, or offers something that is against the law, gets a yellow card. Whoever goes on, or does serious harm, loses the account.'],
      ['Leaving', 'You can delete your account in the settings whenever you like. Your profile disappears at once from every device; what is left in your wallet should be paid out before.'],
    ],
  },
  2: {
    title: 'Privacy Policy',
    paragraphs: [
      ['What we keep', 'Your e-mail address, your nick, what you write in your profile, the pictures and videos that you upload, your messages, your calls with their times and prices, and the movements of your wallet.'],
      ['What others see', 'Your profile and whether you are there. Your e-mail address, your phone number and your wallet are seen by you alone. Who chooses to be invisible looks absent to everybody.'],
      ['Where you are', 'Your position appears on the map only after you have put it there, and only for as long as you chose. Distances are worked out on your own phone.'],
      ['Calls', 'Picture and sound go from phone to phone. A recording is made only when one of you saves the call.'],
      ['Your rights', 'You can read and change your data in the app, and delete it with your account.'],
    ],
  },
  4: {
    title: 'Community Guidelines',
    paragraphs: [
      ['Be kind', 'There is a person on the other side. Say hello, listen, and say thank you, also when it did not work out.'],
      ['Be honest', 'Show yourself as you are and offer only what you can do. Agree on what is to be done before the minutes run.'],
      ['Keep it clean', 'No nudity, no violence, no hate, nothing that harms children. Not in pictures, not in videos, not in messages, not in a call.'],
      ['Keep it here', 'Pay through the app: only then can we help when something goes wrong.'],
      ['Speak up', 'Report whoever does not keep to this, or block them. Nobody learns who reported them.'],
    ],
  },
};

/** 1 terms, 2 privacy policy, 4 community guidelines. */
export function sitePage(number: number, language: UiLanguage): { title: string; content: string } | null {
  const page = PAGES[number];
  return page && {
    title: say(language, page.title),
    content: page.paragraphs.map(([heading, text]) => `<h3>${say(language, heading)}</h3><p>${say(language, text)}</p>`).join('\n'),
  };
}
