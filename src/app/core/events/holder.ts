import { type Signal, signal, untracked } from '@angular/core';
import { type End, Listeners } from '../../platform/listeners';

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
  const listeners = new Listeners<{ value: T }>();
  const undelivered: T[] = [];
  return Object.assign(() => state(), state, {
    set(value: T) {
      state.set(value);
      // A listener may publish in its turn; the others still hear the earlier value first.
      if (undelivered.push(value) > 1) return;
      for (; undelivered.length; undelivered.shift()) listeners.deliver('value', undelivered[0]);
    },
    subscribe(listener: (value: T) => void): End {
      const end = listeners.add('value', listener);
      untracked(() => listener(state()));
      return end;
    },
  }) as unknown as Holder<T>;
}
