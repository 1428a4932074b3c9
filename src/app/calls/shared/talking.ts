import type { ConnectionType } from '@contract/words';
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

interface Talk { peer: number; kind: ConnectionType }

/** A call or a job goes on with this user, until its end. */
export function markTalking(peer: number, kind: ConnectionType): End {
  tabStorage()?.setItem(KEY, JSON.stringify({ peer, kind } satisfies Talk));
  return () => tabStorage()?.removeItem(KEY);
}

/** Whom this tab was connected with when its page was loaded anew in the middle; told once. */
export function takeLostTalk(): Talk | null {
  const talk = JSON.parse(tabStorage()?.getItem(KEY) ?? 'null') as Talk | null;
  tabStorage()?.removeItem(KEY);
  return talk;
}
