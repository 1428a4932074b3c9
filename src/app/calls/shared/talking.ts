import type { End } from '../../core/listeners';

/** Outlives a reload of the page, but not its tab. */
const KEY = 'talks-to';

/** A call runs with this user, until its end. */
export function markTalking(peer: number): End {
  sessionStorage.setItem(KEY, `${peer}`);
  return () => sessionStorage.removeItem(KEY);
}

/** Whom this tab talked to when its page was loaded anew in the middle of the call; told once. */
export function takeLostTalk(): number | null {
  const peer = Number(sessionStorage.getItem(KEY));
  sessionStorage.removeItem(KEY);
  return peer || null;
}
