// Stands in for the sign-in of Google and Facebook while no ids of an app are configured there.
//
// The app opens /social/google?origin=<its own origin>&state=<random> in a window. Whoever signs in there is handed back with
// window.opener.postMessage({ source: 'drovo-social', state, method, userId, name, email, proof }, origin), and the window closes.
import { createHash, createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
import type { SocialProof } from '../../contract/replies.ts';
import { asLanguage, languageTag, RTL_LANGUAGES, type UiLanguage } from '../../contract/words.ts';
import { type Backend, ofTown } from '../server/backend.ts';
import { isEmail } from '../server/fields.ts';
import { MINUTE_MS } from '../server/time.ts';
import { say, type Text } from '../texts/texts.ts';
import type { Town } from '../town/town.ts';

const METHODS = { google: 'Google', facebook: 'Facebook' };
const PROOF_MS = 10 * MINUTE_MS;
/**
 * The key is made anew each time the module loads, so a proof given out before a restart fails in
 * proves() afterwards.
 */
const secret = randomBytes(32);

/**
 * The base64url alphabet has no dot, which lets proofFor() join claim and signature with one and
 * proves() split them again.
 */
const sign = (claim: string): string => createHmac('sha256', secret).update(claim).digest('base64url');

/**
 * The claim is plain JSON that its holder can read but not change: the signature covers method,
 * userId and deadline together. Since proves() works the signature out again, no list of proofs
 * has to be kept.
 */
function proofFor(method: string, userId: string): string {
  const claim = Buffer.from(JSON.stringify({ method, userId, until: Date.now() + PROOF_MS })).toString('base64url');
  return `${claim}.${sign(claim)}`;
}

/** The proof was given out for this very account, a short while ago. */
export function proves(sent: Record<string, unknown>): boolean {
  const { method, userId, proof } = sent as unknown as SocialProof;
  // The cast above checks nothing, and the fields come from a request, so each may be missing or
  // of another type.
  if (typeof method !== 'string' || typeof userId !== 'string' || typeof proof !== 'string') return false;
  const [claim = '', signature = ''] = proof.split('.');
  const [given, expected] = [signature, sign(claim)].map(text => Buffer.from(text)) as [Buffer, Buffer];
  // timingSafeEqual throws when the lengths differ, so they are compared first. Its own comparison
  // takes the same time wherever the first difference lies.
  if (given.length !== expected.length || !timingSafeEqual(given, expected)) return false;
  // Parsing waits until the signature holds. The claim is then JSON that proofFor() wrote, which
  // is why neither its shape nor a parse error is handled here.
  const known = JSON.parse(Buffer.from(claim, 'base64url').toString()) as { method: string; userId: string; until: number };
  // A proof for one method or user doesn't serve another, even with a valid signature. One given
  // out at 12:00 holds until just before 12:10.
  return known.method === method && known.userId === userId && known.until > Date.now();
}

const spentClaims = ofTown(() => new Set<string>());

/** True the first time. One sign-in at the provider lets nobody in and then deletes their account as well. */
export function spend(town: Town, { proof }: Record<string, unknown>): boolean {
  // Only the claim is remembered, and the signature isn't looked at: that is the work of proves().
  // A later sign-in to the same account has another `until` and so counts as new.
  const [claim = ''] = String(proof).split('.');
  // This has to be asked before the claim is added, or the answer would be false even the first
  // time.
  const isFirst = !spentClaims(town).has(claim);
  spentClaims(town).add(claim);
  return isFirst;
}

/**
 * Each method gets a page and a route at the same path. The page's script posts its form to the
 * route, which answers with the account and its proof, and the script hands these to the window
 * that opened it.
 */
export function social(backend: Backend): void {
  /** Only the app itself is told who signed in. */
  const mayHear = (origin: string | undefined): origin is string => {
    // new URL() throws on text it can't parse, so such an origin is turned away first.
    if (!origin || !URL.canParse(origin)) return false;
    const { hostname, protocol } = new URL(origin);
    // A path in appURL doesn't matter, as only its origin is compared. The origin sent must equal
    // it to the letter, so one with a slash at its end doesn't match here.
    if (backend.options.appURL && origin === new URL(backend.options.appURL).origin) return true;
    // The hostname leaves out the port, so an app on this machine may use whichever it likes. For
    // IPv6 it keeps the brackets.
    return /^https?:$/.test(protocol) && ['localhost', '127.0.0.1', '[::1]'].includes(hostname);
  };

  for (const [method, provider] of Object.entries(METHODS) as [keyof typeof METHODS, string][]) {
    backend.page(`/social/${method}`, ({ query }) => {
      const { origin, state = '', lang } = query;
      // The origin is cut down to scheme, host and port, since it becomes the target of
      // postMessage: the browser delivers the message only if the opener still has that origin.
      return mayHear(origin) ? consentPage(method, provider, new URL(origin).origin, state, asLanguage(lang)) : null;
    });

    backend.publicRoute(`POST /social/${method}`, ({ body }) => {
      const name = String(body['name'] ?? '').trim().slice(0, 60);
      // Lower case comes before the hash below, so "Anna@" and "anna@" of one domain give the same
      // userId.
      const email = String(body['email'] ?? '').trim().toLowerCase();
      if (!name || !isEmail(email)) return { status: 'validation' };
      // The provider knows people by a number; the same address is always the same account.
      const userId = BigInt(`0x${createHash('sha256').update(`${method}:${email}`).digest('hex').slice(0, 16)}`).toString();
      // The userId is the first 16 hexadecimal digits of the hash, 64 bits, written as a decimal.
      // BigInt keeps them all, where a number is exact only up to 2^53.
      return { method, userId, name, email, proof: proofFor(method, userId) };
    });
  }
}

/** JSON that cannot end the script element around it. */
const inScript = (value: unknown): string => JSON.stringify(value).replaceAll('<', '\\u003c');

/**
 * `state` comes from the query and stands only in the script, through inScript(). Put into the
 * markup directly, it would need escaping for HTML instead.
 */
function consentPage(method: string, provider: string, origin: string, state: string, language: UiLanguage): string {
  const text = (words: Text): string => say(language, words, { provider });
  const title = text('Sign in with [provider]');
  return `<!doctype html>
<html lang="${languageTag(language)}"${RTL_LANGUAGES.includes(language) ? ' dir="rtl"' : ''}>
<meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1"><title>${title}</title>
<style>
  :root { color-scheme: light dark; font: 16px/1.5 system-ui, sans-serif; }
  body { margin: 0; min-height: 100vh; display: grid; place-items: center; background: light-dark(#f5f5f5, #10171a); color: light-dark(#293535, #f5f5f5); }
  form { box-sizing: border-box; width: min(100vw - 32px, 380px); padding: 28px 24px; border-radius: 20px; background: light-dark(#fff, #1c2629); display: grid; gap: 16px; }
  h1 { margin: 0; font-size: 22px; line-height: 1.3; } p { margin: 0; font-size: 14px; opacity: .75; }
  label { display: grid; gap: 4px; font-size: 14px; }
  input { font: inherit; padding: 10px 14px; border: 1px solid light-dark(#c4cccc, #4a5659); border-radius: 12px; background: transparent; color: inherit; min-width: 0; }
  div { display: flex; gap: 12px; } button { flex: 1; min-height: 46px; font: inherit; font-weight: 600; border: 0; border-radius: 23px; cursor: pointer; }
  button[type=submit] { background: #007fc6; color: #fff; } button[type=button] { background: light-dark(#e8ecec, #2d393c); color: inherit; }
</style>
<form>
  <h1>${title}</h1>
  <p>${text('This page stands in for [provider] on your machine. Any name and address will do; the same address is the same account.')}</p>
  <label>${text('Name')}<input name="name" required maxlength="60" autocomplete="name" value="Anna Nowak"></label>
  <label>${text('E-mail')}<input name="email" type="email" required autocomplete="email" value="anna@${method}.test"></label>
  <div><button type="button">${text('Cancel')}</button><button type="submit">${text('Continue')}</button></div>
</form>
<script>
  const form = document.querySelector('form');
  document.querySelector('[type=button]').onclick = () => close();
  form.onsubmit = async event => {
    event.preventDefault();
    const reply = await (await fetch(${inScript(`/social/${method}`)}, { method: 'POST', body: JSON.stringify(Object.fromEntries(new FormData(form))) })).json();
    if (reply.status !== 'ok') return form.email.select();
    const { method, userId, name, email, proof } = reply;
    opener?.postMessage({ source: 'drovo-social', state: ${inScript(state)}, method, userId, name, email, proof }, ${inScript(origin)});
    close();
  };
</script>
</html>`;
}
