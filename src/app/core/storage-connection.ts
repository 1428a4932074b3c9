import { type IDBPDatabase, openDB } from 'idb';

export const STORE = 'keyvaluepairs';

export const openStorage = (): Promise<IDBPDatabase> =>
  openDB('__drovantedb', 1, { upgrade: database => void database.createObjectStore(STORE) });
