import type { End } from '../../platform/listeners';

const KEY = 'talks-to';

/** Outlives a reload of the page, but not its tab. Null where the browser forbids it. */
function tabStorage(): Storage | null {
  try {
    return sessionStorage;
  } catch {
    return null;
  }
}

/** A call runs with this user, until its end. */
export function markTalking(peer: number): End {
  tabStorage()?.setItem(KEY, `${peer}`);
  return () => tabStorage()?.removeItem(KEY);
}

/** Whom this tab talked to when its page was loaded anew in the middle of the call; told once. */
export function takeLostTalk(): number | null {
  const peer = Number(tabStorage()?.getItem(KEY));
  tabStorage()?.removeItem(KEY);
  return peer || null;
}
