import { type Signal, signal } from '@angular/core';
import type { End } from './listeners';

/**
 * Shared state that screens read and publish. Called, it answers the current value and is a signal
 * for templates; `subscribe` delivers the current value first and then every publish in order, equal
 * and in-between values too, which a signal alone would drop.
 */
export interface Holder<T> extends Signal<T> {
  set(value: T): void;
  subscribe(listener: (value: T) => void): End;
}

export function holder<T>(initial: T): Holder<T> {
  const state = signal(initial, { equal: () => false });
  const listeners = new Set<{ hear: (value: T) => void }>();
  return Object.assign(() => state(), state, {
    set(value: T) {
      state.set(value);
      for (const listener of [...listeners]) if (listeners.has(listener)) listener.hear(value);
    },
    subscribe(hear: (value: T) => void): End {
      const listener = { hear };
      listeners.add(listener);
      hear(state());
      return () => void listeners.delete(listener);
    },
  }) as unknown as Holder<T>;
}
