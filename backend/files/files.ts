// Media: those of the town, which come with the repository, and what people upload, kept while somebody shows it.
import { createHash, randomUUID } from 'node:crypto';
import { mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { imageDimensionsFromData } from 'image-dimensions';
import { oneOf } from '../server/fields.ts';

export const TOWN_MEDIA = fileURLToPath(new URL('../media', import.meta.url));

const MOST_BYTES = 12 * 1024 * 1024;
/** Pixels. A small file can hold a picture that freezes every app that shows it; the app itself sends up to 1920. */
const LONGEST_SIDE = 4096;
const EXTENSIONS = { jpeg: 'jpg', png: 'png', webp: 'webp' };

/** What flashes in a list harms those who see it. The frames of a PNG are announced by eight bytes, those of a WebP by a bit. */
const moves = (data: Buffer): boolean =>
  data.includes('\0\0\0\bacTL', 0, 'latin1') || (data.toString('latin1', 12, 16) === 'VP8X' && (data[20]! & 2) !== 0);

/** Null when it is no still picture, or too large. GIFs are none: their frames may be larger than their header says. */
export function pictureType(data: Buffer): keyof typeof EXTENSIONS | null {
  const { type, width, height } = imageDimensionsFromData(data) ?? {};
  const known = oneOf(['jpeg', 'png', 'webp'] as const)(type);
  return known && data.length <= MOST_BYTES && Math.max(width!, height!) <= LONGEST_SIDE && !moves(data) ? known : null;
}

/** A picture as the app sends it, a data address. Null when it can't be used. */
export function readPicture(picture: unknown): { data: Buffer; extension: string; mimeType: string } | null {
  const [, content] = typeof picture === 'string' ? /^data:image\/[a-z+]+;base64,([\w+/=\s]+)$/.exec(picture) ?? [] : [];
  if (!content) return null;
  const data = Buffer.from(content, 'base64');
  const type = pictureType(data);
  return type && { data, extension: EXTENSIONS[type], mimeType: `image/${type}` };
}

/** The same file has the same name. */
export const digestOf = (data: Buffer): string => createHash('sha256').update(data).digest('hex');

export class Files {
  readonly folder = mkdtempSync(join(tmpdir(), 'drovo-'));

  constructor() {
    // Served by the REST server, and by the stream server.
    for (const name of ['uploads', 'streams']) mkdirSync(join(this.folder, name));
    process.once('exit', this.remove);
  }

  /** Answers the path under which the REST server serves it. */
  save(data: Buffer, extension: string, name?: string): string {
    const { file, path } = this.name(extension, name);
    writeFileSync(file, data);
    return path;
  }

  /** A place for a new file: where to write it, and its path on the REST server. */
  name(extension: string, name: string = randomUUID()): { file: string; path: string } {
    const whole = `${name}.${extension}`;
    return { file: join(this.folder, 'uploads', whole), path: `/media/uploads/${whole}` };
  }

  /** Null when it can't be used. The same one has the same path. */
  savePicture(sent: unknown): string | null {
    const picture = readPicture(sent);
    return picture && this.save(picture.data, picture.extension, digestOf(picture.data));
  }

  /** `shown` names all that is to stay. A video lies there under several endings. */
  removeExcept(shown: string): void {
    const folder = join(this.folder, 'uploads');
    for (const file of readdirSync(folder)) if (!shown.includes(file.split(/[._]/)[0]!)) rmSync(join(folder, file));
  }

  remove = (): void => {
    process.off('exit', this.remove);
    rmSync(this.folder, { recursive: true, force: true });
  };
}
