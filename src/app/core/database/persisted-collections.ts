import { inject, Service } from '@angular/core';
import { type DBSchema, type IDBPDatabase, openDB } from 'idb';
import { ENVIRONMENT } from '../../platform/environment';

export const DATABASE = 'drovante_db';
const STORE = 'collections';

interface Schema extends DBSchema {
  [STORE]: {
    /** Collection, block and revision. A revision is never changed, only replaced. */
    key: [string, string, string];
    value: { iv: Uint8Array<ArrayBuffer>; data: ArrayBuffer };
  };
}

export interface ChangedBlock {
  name: string;
  /** The revision that it replaces. */
  revision?: string;
  records: readonly object[];
}

/**
 * The saved copy of each collection in the browser's database: blocks of records, compressed, then
 * encrypted with the configured pass phrase.
 */
@Service()
export class PersistedCollections {
  private readonly passPhrase = inject(ENVIRONMENT).databasePassPhrase;
  private opened?: Promise<IDBPDatabase<Schema>>;
  private derived?: Promise<CryptoKey>;

  /** The revision of each saved block. */
  async revisions(collection: string): Promise<Map<string, string>> {
    const keys = await (await this.database()).getAllKeys(STORE, all(collection));
    return new Map(keys.map(([, name, revision]) => [name, revision]));
  }

  /** Null when it was written under another pass phrase. */
  async read(collection: string, name: string, revision: string): Promise<object[] | null> {
    const block = await (await this.database()).get(STORE, [collection, name, revision]);
    if (!block) return null;
    try {
      const packed = await crypto.subtle.decrypt({ name: 'AES-GCM', iv: block.iv }, await this.key(), block.data);
      return await through(packed, new DecompressionStream('deflate-raw')).json();
    } catch {
      return null;
    }
  }

  /** Answers the new revisions; a block without records has none. */
  async write(collection: string, blocks: ChangedBlock[]): Promise<Map<string, string>> {
    const revisions = new Map<string, string>();
    const written: [Schema[typeof STORE]['key'], Schema[typeof STORE]['value']][] = [];
    for (const { name, records } of blocks) {
      if (!records.length) continue;
      const iv = crypto.getRandomValues(new Uint8Array(12));
      const packed = await through(JSON.stringify(records), new CompressionStream('deflate-raw')).arrayBuffer();
      const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await this.key(), packed);
      revisions.set(name, newId());
      written.push([[collection, name, revisions.get(name)!], { iv, data }]);
    }
    const turn = (await this.database()).transaction(STORE, 'readwrite');
    for (const { name, revision } of blocks) if (revision) void turn.store.delete([collection, name, revision]);
    for (const [key, value] of written) void turn.store.put(value, key);
    await turn.done;
    return revisions;
  }

  async delete(collection: string): Promise<void> {
    await (await this.database()).delete(STORE, all(collection));
  }

  private database(): Promise<IDBPDatabase<Schema>> {
    return this.opened ??= openDB<Schema>(DATABASE, 1, {
      upgrade: database => void database.createObjectStore(STORE),
      // The browser may close it under storage pressure: the next use opens it again.
      terminated: () => this.opened = undefined,
    }).catch((error) => {
      this.opened = undefined;
      throw error;
    });
  }

  private key(): Promise<CryptoKey> {
    return this.derived ??= this.deriveKey();
  }

  private async deriveKey(): Promise<CryptoKey> {
    const bytes = new TextEncoder();
    const phrase = await crypto.subtle.importKey('raw', bytes.encode(this.passPhrase), 'PBKDF2', false, ['deriveKey']);
    const how = { name: 'PBKDF2', hash: 'SHA-256', salt: bytes.encode(DATABASE), iterations: 100_000 };
    return crypto.subtle.deriveKey(how, phrase, { name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
  }
}

let ids = 0;

/** Later ids sort behind earlier ones; the last character is random. */
export function newId(): string {
  // The counter keeps apart what one millisecond brings, the random part what two tabs do.
  const counter = (ids++ % 36 ** 4).toString(36).padStart(4, '0');
  const random = (crypto.getRandomValues(new Uint32Array(1))[0] % 36 ** 5).toString(36).padStart(5, '0');
  return Date.now().toString(36) + counter + random;
}

/** Every key that begins with the collection: lists sort behind texts. */
const all = (collection: string) => IDBKeyRange.bound([collection], [collection, []]);

const through = (data: string | ArrayBuffer, step: CompressionStream | DecompressionStream) =>
  new Response(new Response(data).body!.pipeThrough(step));
