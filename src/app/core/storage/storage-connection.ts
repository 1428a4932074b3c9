import { type IDBPDatabase, openDB } from 'idb';

export const STORE = 'keyvaluepairs';

/**
 * An app before this one may have left the database in another version, or without the store. Async, since a browser
 * that forbids its storage throws already when it is asked.
 */
export async function openStorage(version?: number): Promise<IDBPDatabase> {
  const database = await openDB('__drovantedb', version, {
    upgrade: opened => void (opened.objectStoreNames.contains(STORE) || opened.createObjectStore(STORE)),
  });
  if (database.objectStoreNames.contains(STORE)) return database;
  database.close();
  return openStorage(database.version + 1);
}
