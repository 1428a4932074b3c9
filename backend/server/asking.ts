// What every record in an answer depends on: the address under which the backend was reached, the language, and who reads it.
import { AsyncLocalStorage } from 'node:async_hooks';
import type { UiLanguage } from '../../contract/words.ts';

interface Asking {
  /** "http://localhost:8093" */
  origin: string;
  language: UiLanguage;
  /** Absent while nobody is signed in. */
  reader?: number;
}

const current = new AsyncLocalStorage<Asking>();

export const answering = <T>(asking: Asking, run: () => T): T => current.run(asking, run);

/** Where the address names no language. */
export const answeringIn = <T>(language: UiLanguage, run: () => T): T => current.run({ origin: '', ...current.getStore(), language }, run);

export const askedLanguage = (): UiLanguage => current.getStore()?.language ?? 'en';
export const readerId = (): number | undefined => current.getStore()?.reader;

/** Media are kept by their path on the REST server ("/media/..."); records carry whole addresses. */
export function address(path: string): string;
export function address(path: string | null | undefined): string | null;
export function address(path: string | null | undefined): string | null {
  if (!path) return null;
  return path.startsWith('/') ? `${current.getStore()?.origin ?? 'http://localhost:8093'}${path}` : path;
}
