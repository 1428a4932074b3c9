import { inject, Injector, type ProviderToken } from '@angular/core';

/**
 * A service that is loaded when it is first asked for, or after `prefetch`. Angular's own `injectAsync` keeps a failure for ever;
 * here, what the network didn't bring is asked for again with the next call.
 */
export function injectLater<T>(load: () => Promise<ProviderToken<T>>, { prefetch }: { prefetch?: () => Promise<void> } = {}): () => Promise<T> {
  const injector = inject(Injector);
  void prefetch?.().then(load).catch(() => undefined);
  return async () => injector.get(await load());
}
