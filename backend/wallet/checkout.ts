// Stands in for the payment provider's checkout while no id of an app is configured there.
//
// The app shows /checkout?value=<dollars> in a frame and hears from it with parent.postMessage: first the page's height, then
// "paying" with the id of the order, and "paid", "failed" or "lost", when the answer doesn't come. What was paid has a capture, the
// only thing that the wallet takes for a credit. An order is paid once, however often the payer taps, and its capture has the same id.
import { randomUUID } from 'node:crypto';
import type { Capture } from '../../contract/replies.ts';
import { asLanguage, languageTag, RTL_LANGUAGES, TEST_CARDS, type UiLanguage } from '../../contract/words.ts';
import { type Backend, ofTown } from '../server/backend.ts';
import { cut } from '../server/fields.ts';
import { say, type Text } from '../texts/texts.ts';
import { toCents, toDollars } from './ledger.ts';

/** The money that was drawn, by the capture's id. */
export const captures = ofTown(() => new Map<string, { cents: number; creditedTo: number | null }>());

/**
 * The amount goes through toCents on its way into the page and once more when the form is sent, so
 * both ends work in whole cents. The routes share the town's captures map: POST writes it, GET
 * only reads it.
 */
export function checkout(backend: Backend): void {
  backend.page('/checkout', ({ query }) => {
    // A value that toCents refuses gives null in place of a page. Otherwise the amount is written
    // anew from the cents, with two decimals: "4.5" becomes 450 and then "4.50", which toCents
    // reads as 450 again when the form comes back.
    const cents = toCents(query['value']);
    return cents ? checkoutPage(toDollars(cents).toFixed(2), asLanguage(query['lang']), query['dark'] === '1') : null;
  });

  backend.publicRoute('POST /checkout', ({ body }): Capture => {
    const cents = toCents(body['value']);
    // A request without a usable order gets a fresh id, so a repeat of it counts as another
    // payment.
    const id = cut(100)(body['order']) ?? randomUUID();
    // Returns before anything is stored, so a declined order stays open: the same id can be sent
    // again with the accepted card and then completes.
    if (!cents || body['card'] !== TEST_CARDS.accepted) return { id, status: 'DECLINED' };
    // The first request fixes the cents of an order; a repeat changes nothing and is answered
    // COMPLETED as well. Nothing is awaited between has and set, so two requests that arrive
    // together cannot both write.
    if (!captures(backend.town).has(id)) captures(backend.town).set(id, { cents, creditedTo: null });
    return { id, status: 'COMPLETED' };
  });
  backend.publicRoute('GET /checkout/:order', ({ params }): Capture => {
    const id = params['order']!;
    // A decline leaves no trace in the map, so an order that was declined, or not sent yet, reads
    // APPROVED here.
    return { id, status: captures(backend.town).has(id) ? 'COMPLETED' : 'APPROVED' };
  });
}

/**
 * The satisfies clause checks the texts but keeps their exact keys, from which text() takes its
 * names. The keys accepted and declined must match those of TEST_CARDS, because card() uses one
 * kind for both.
 */
const TEXTS = {
  title: 'Checkout',
  note: 'This is a test payment: no real money moves.',
  accepted: 'Is accepted',
  declined: 'Is declined',
  pay: 'Pay',
  refused: 'The card was declined. Choose another one.',
  failed: 'The payment did not go through. Try again.',
} satisfies Record<string, Text>;

function checkoutPage(amount: string, language: UiLanguage, dark: boolean): string {
  const text = (name: keyof typeof TEXTS): string => say(language, TEXTS[name]);
  // The accepted card starts out checked and a tap cannot clear a radio button, so form.card.value
  // has something to send.
  const card = (kind: keyof typeof TEST_CARDS): string => `<label>
    <input type="radio" name="card" value="${TEST_CARDS[kind]}"${kind === 'accepted' ? ' checked' : ''}>
    <b dir="ltr">${TEST_CARDS[kind]}</b><small>${text(kind)}</small>
  </label>`;
  // The order id is made with the page, not with the tap, so a retry carries the same one, even
  // after a reply that got lost. The outcome starts as lost and becomes failed only on DECLINED; a
  // network error, unreadable JSON or another status leaves it lost. After COMPLETED the handler
  // returns early and the button stays disabled. Texts enter the script through JSON.stringify, so
  // an apostrophe in a translation cannot end a string. The observer reports the height at the
  // start and again when the alert appears.
  return `<!doctype html>
<html lang="${languageTag(language)}"${RTL_LANGUAGES.includes(language) ? ' dir="rtl"' : ''}>
<meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1"><title>${text('title')}</title>
<style>
  :root { color-scheme: ${dark ? 'dark' : 'light'}; font: 15px/1.4 system-ui, 'Segoe UI', Roboto, 'Noto Sans', 'Noto Sans Arabic', sans-serif; }
  body { margin: 0; color: light-dark(#293535, #eef2f2); background: light-dark(#fff, #182023); }
  form { display: grid; gap: 10px; } p { margin: 0; font-size: 13px; color: light-dark(#5c6b6c, #a6b4b6); }
  label { display: grid; grid-template-columns: auto 1fr; column-gap: 12px; align-items: center; padding: 9px 14px; border: 2px solid light-dark(#e2e6e7, #303c41); border-radius: 14px; cursor: pointer; }
  label:has(:checked) { border-color: #007fc6; background: light-dark(#ebf5fb, #16303f); }
  input { grid-row: span 2; width: 20px; height: 20px; margin: 0; accent-color: #007fc6; }
  b { justify-self: start; font-variant-numeric: tabular-nums; } small { color: light-dark(#5c6b6c, #a6b4b6); }
  [role=alert] { color: light-dark(#e2001a, #ff4d5e); font-weight: 500; } [role=alert]:empty { display: none; }
  button { min-height: 50px; border: 0; border-radius: 25px; background: linear-gradient(135deg, #007fc6, #0053b0); color: #fff; font: inherit; font-size: 17px; font-weight: 600; cursor: pointer; }
  button:disabled { opacity: .6; }
</style>
<form>
  ${card('accepted')}${card('declined')}
  <p role="alert"></p>
  <button>${text('pay')} <span dir="ltr">$${amount}</span></button>
  <p>${text('note')}</p>
</form>
<script>
  const form = document.querySelector('form'), button = document.querySelector('button'), problem = document.querySelector('[role=alert]');
  const order = '${randomUUID()}';
  // A capture is worth nothing without somebody's sign-in, so any page may hear of it.
  const tell = record => parent.postMessage({ source: 'drovo-checkout', ...record }, '*');
  new ResizeObserver(() => tell({ height: form.offsetHeight })).observe(form);
  form.onchange = () => problem.textContent = '';
  form.onsubmit = async event => {
    event.preventDefault();
    button.disabled = true;
    problem.textContent = '';
    let outcome = 'lost';
    tell({ event: 'paying', order });
    try {
      const reply = await fetch('/checkout', { method: 'POST', body: JSON.stringify({ order, value: '${amount}', card: form.card.value }) });
      const { id, status } = await reply.json();
      if (status === 'COMPLETED') return tell({ event: 'paid', capture: { id, status } });
      if (status === 'DECLINED') outcome = 'failed';
    } catch {}
    problem.textContent = outcome === 'failed' ? ${JSON.stringify(text('refused'))} : ${JSON.stringify(text('failed'))};
    button.disabled = false;
    tell({ event: outcome });
  };
</script>
</html>`;
}
