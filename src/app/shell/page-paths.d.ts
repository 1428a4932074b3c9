/*
 * Adds the keys of PAGES to PagePaths, for types alone.
 */
import type { PAGES } from './pages';

declare module '../core/pages/pages' {
  interface PagePaths extends Record<keyof typeof PAGES, unknown> {}
}
