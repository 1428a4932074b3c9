import { untracked } from '@angular/core';

/** Ends what it was returned for; calling it again does nothing. */
export type End = () => void;

interface Listener {
  handler: (payload: never) => void;
  /** Hides everybody who listened before, for as long as it lives. */
  takesOver: boolean;
  ended?: boolean;
}

/**
 * Handlers by name, shared by the event bus and the socket channel. Every subscriber ends its own
 * subscription and nobody else's.
 */
export class Listeners<Events> {
  private readonly byName = new Map<keyof Events, Listener[]>();

  add<K extends keyof Events>(name: K, handler: (payload: Events[K]) => void, takesOver = false): End {
    const listener: Listener = { handler, takesOver };
    this.byName.set(name, [...(this.byName.get(name) ?? []), listener]);
    return () => {
      listener.ended = true;
      const rest = (this.byName.get(name) ?? []).filter(other => other !== listener);
      if (rest.length) this.byName.set(name, rest);
      else this.byName.delete(name);
    };
  }

  /** A handler that throws doesn't keep the others from hearing. */
  deliver<K extends keyof Events>(name: K, payload: Events[K]): void {
    const all = this.byName.get(name) ?? [];
    const owner = all.findLastIndex(listener => listener.takesOver);
    for (const listener of all.slice(Math.max(owner, 0))) {
      // A handler before it may have closed its screen.
      if (listener.ended) continue;
      try {
        // An effect that publishes doesn't depend on what the handlers read.
        untracked(() => (listener.handler as (payload: Events[K]) => void)(payload));
      } catch (error) {
        reportError(error);
      }
    }
  }

  /** How many handlers each name has: what leaks shows here. */
  count(): Record<string, number> {
    return Object.fromEntries([...this.byName].map(([name, all]) => [String(name), all.length]));
  }
}

/** The subscriptions of one screen or service, ended together. */
export class Subscriptions {
  private ends: End[] = [];

  add(...ends: End[]): void {
    this.ends.push(...ends);
  }

  end(): void {
    const ends = this.ends;
    this.ends = [];
    for (const end of ends) end();
  }
}
