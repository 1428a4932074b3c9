import { inject, Service } from '@angular/core';
import { type DBSchema, type IDBPDatabase, openDB } from 'idb';
import { ENVIRONMENT } from '../environment';

export const DATABASE = 'drovante_db';
const STORE = 'collections';

interface Persisted {
  /** Changes with every save, so that another tab's save is noticed. */
  revision: string;
  iv: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
}

interface Schema extends DBSchema {
  [STORE]: { key: string; value: Persisted };
}

/** The saved copy of each collection in the browser's database: compressed, then encrypted with the configured pass phrase. */
@Service()
export class PersistedCollections {
  private readonly passPhrase = inject(ENVIRONMENT).databasePassPhrase;
  private opened?: Promise<IDBPDatabase<Schema>>;
  private derived?: Promise<CryptoKey>;

  /**
   * The saved records, or null when nobody has saved since the revision `known`. Nothing saved has the
   * revision null. What was written under another pass phrase reads as empty.
   */
  async read(name: string, known?: string | null): Promise<{ revision: string | null; records: object[] } | null> {
    const saved = await (await this.database()).get(STORE, name);
    const revision = saved?.revision ?? null;
    if (revision === known) return null;
    return { revision, records: saved ? await this.decode(saved).catch(() => []) : [] };
  }

  /** Takes the records as they are at the call; answers the new revision. */
  async write(name: string, records: readonly object[]): Promise<string> {
    const text = JSON.stringify(records);
    const revision = randomId();
    const iv = crypto.getRandomValues(new Uint8Array(12));
    const packed = await through(text, new CompressionStream('deflate-raw'));
    const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await this.key(), packed);
    await (await this.database()).put(STORE, { revision, iv, data }, name);
    return revision;
  }

  async delete(name: string): Promise<void> {
    await (await this.database()).delete(STORE, name);
  }

  private async decode({ iv, data }: Persisted): Promise<object[]> {
    const packed = await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, await this.key(), data);
    return JSON.parse(new TextDecoder().decode(await through(packed, new DecompressionStream('deflate-raw'))));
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

/** Works without a secure context too, where `crypto.randomUUID` is missing. */
export function randomId(): string {
  return Array.from(crypto.getRandomValues(new Uint32Array(4)), part => part.toString(36)).join('');
}

function through(data: string | ArrayBuffer, step: CompressionStream | DecompressionStream): Promise<ArrayBuffer> {
  return new Response(new Response(data).body!.pipeThrough(step)).arrayBuffer();
}
