import { type IDBPDatabase, openDB } from 'idb';

export const STORE = 'keyvaluepairs';

/** Async, since a browser that forbids its storage throws already when it is asked. */
export const openStorage = async (): Promise<IDBPDatabase> =>
  openDB('__drovantedb', 1, { upgrade: database => void database.createObjectStore(STORE) });
