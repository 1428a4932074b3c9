const PATIENCE_MS = 10_000;

/** What the server has by now: this app, or a newer one without this one's files. Null while it can't be reached. */
export async function servedApp(): Promise<'this' | 'newer' | null> {
  const page = await fetch('/', { cache: 'no-store', signal: AbortSignal.timeout(PATIENCE_MS) }).then(reply => reply.text(), () => '');
  const latest = /main[\w-]*\.js/.exec(page)?.[0];
  if (!latest) return null;
  return document.querySelector(`script[src*="${latest}"]`) ? 'this' : 'newer';
}
