// The upload server: videos and stories that the app sends in the background, as forms.
import { existsSync, linkSync, writeFileSync } from 'node:fs';
import multipart from '@fastify/multipart';
import type { FastifyError, FastifyInstance, FastifyRequest } from 'fastify';
import { promoStories } from '../promo/promo-stories.ts';
import { PROMO_TEXTS, promoVideos } from '../promo/promo.ts';
import { type Backend, tokenOf } from '../server/backend.ts';
import { take } from '../server/fields.ts';
import { outbox } from '../server/outbox.ts';
import { tellFollowers } from '../town/relations.ts';
import type { Person, PromoVideo } from '../town/town.ts';
import { digestOf, type Files, pictureType } from './files.ts';

/** A clip of 31 s takes 20 MB; one from the gallery may be larger. */
const MOST_BYTES = 100 * 1024 * 1024;
/** Of one person. */
const MOST_STORIES = 100;
const COMMUNITY = 'community@drovo.test';

interface Upload {
  fields: Record<string, string>;
  /** What was sent, whatever its name and type claim. */
  file: Buffer;
  /** The first frame as JPEG. Browsers send it, since nothing here can draw it. */
  still: Buffer | null;
}

interface KeptVideo {
  path: string;
  path_webm: string;
  still: string | null;
}

export async function uploads(backend: Backend, server: FastifyInstance): Promise<void> {
  await server.register(multipart, { limits: { fileSize: MOST_BYTES, files: 2, fields: 20, fieldSize: 2000 } });

  const receive = (path: string, use: (me: Person, upload: Upload) => boolean): void => {
    server.post(path, async (request, reply) => {
      const me = backend.town.signedIn(tokenOf(request));
      if (!me) return reply.code(401).send({ status: 'error' });
      const upload = await read(request);
      return upload && use(me, { ...upload, fields: backend.additions.plain(path, upload.fields) }) ? {} : { status: 'validation' };
    });
  };

  receive('/api/upload/promo-video/', (me, { fields, file, still }) => {
    if (!isVideo(file)) return false;
    const video = keepVideo(backend.files, file, still);
    // The covers came before the file.
    const isRepeated = me.promo?.path === video.path;
    const { cover = video.still, coverSmall = video.still, coverWhole = coverSmall } = { ...(isRepeated && me.promo), ...me.nextPromo };
    me.promo = {
      title: '', hash_tags: '', ...take<PromoVideo>(fields, PROMO_TEXTS).taken, ...size(fields), path: video.path, path_webm: video.path_webm,
      cover, coverSmall, coverWhole, isNew: true,
    };
    me.nextPromo = {};
    promoVideos(backend.town).uploading.delete(me.id);
    backend.hub.toUser(me.id, 'promo_video_uploaded', {});
    if (!isRepeated) tellFollowers(backend, me, 'promo-video', 'push_new_promo_story');
    return true;
  });

  receive('/api/upload/cover-video/', (me, { fields, file, still }) => {
    const order_position = Number(fields['order_position']);
    if (!isVideo(file) || ![1, 2, 3].includes(order_position)) return false;
    const video = keepVideo(backend.files, file, still);
    me.coverVideos = [...me.coverVideos.filter(other => other.order_position !== order_position), {
      order_position, path: video.path, path_webm: video.path_webm,
      still: { path: video.still ?? '', path_thumbnail: video.still ?? '' },
      width: size(fields).width, height: size(fields).height,
    }];
    backend.hub.toUser(me.id, 'cover_video_uploaded', { order_position });
    return true;
  });

  receive('/api/upload/promo-story/', (me, { fields, file, still }) => {
    const stories = promoStories(backend.town);
    const state = backend.additions.knows('stories ready at once') ? 'ready' as const : 'processing' as const;
    const story = { owner: me.id, sending: fields['token'] ?? '', state, ...size(fields) };
    // It comes again when the answer got lost.
    stories.takeBack(me.id, story.sending);
    if (stories.givenUp.get(me.id) === story.sending) return true;
    if (stories.of(me.id).length >= MOST_STORIES) return false;
    if (isJpeg(file)) {
      const path = backend.files.save(file, 'jpg');
      stories.add({ ...story, type: 'photo', path, thumbnail: path });
    } else if (isVideo(file)) {
      const { path, still: thumbnail } = keepVideo(backend.files, file, still);
      stories.add({ ...story, type: 'video', path, thumbnail: thumbnail ?? '' });
    } else return false;
    return true;
  });

  receive('/api/upload/community/', (me, { file }) => {
    if (!isJpeg(file) && !isVideo(file)) return false;
    const path = backend.files.save(file, isJpeg(file) ? 'jpg' : 'mp4', digestOf(file));
    const box = outbox(backend.town);
    const subject = `From ${me.nick}, ${me.email}`;
    // It comes again when the answer got lost.
    const isKnown = box.messages.some(known => known.subject === subject && known.text === path);
    if (!isKnown) box.send({ to: COMMUNITY, subject, text: path, code: '' });
    return true;
  });
}

/** Null when it is no complete form with a file. */
async function read(request: FastifyRequest): Promise<Upload | null> {
  const fields: Record<string, string> = {};
  const files: Record<string, Buffer> = {};
  try {
    for await (const part of request.parts()) {
      if (part.type === 'file') files[part.fieldname] = await part.toBuffer();
      else fields[part.fieldname] = String(part.value);
    }
  } catch (error) {
    // It was cut off, for example. What is too large or no form at all has an answer of its own.
    if ((error as FastifyError).statusCode) throw error;
    return null;
  }
  const { file, still } = files;
  return file ? { fields, file, still: still && isJpeg(still) ? still : null } : null;
}

const isJpeg = (data: Buffer): boolean => pictureType(data) === 'jpeg';
/** MP4 and QuickTime, or WebM. */
const isVideo = (data: Buffer): boolean => data.toString('latin1', 4, 8) === 'ftyp' || data.toString('hex', 0, 4) === '1a45dfa3';

function size(fields: Upload['fields']): { width: number; height: number; rotate: number } {
  const whole = (value: string | undefined): number => Math.min(Math.max(Math.round(Number(value)) || 0, 0), 10_000);
  return { width: whole(fields['width']), height: whole(fields['height']), rotate: whole(fields['rotate']) };
}

/**
 * Players ask for a video under several endings. Nothing is converted here: all of them lead to what was sent. The same one has the
 * same path.
 */
function keepVideo(files: Files, data: Buffer, sentStill: Buffer | null): KeptVideo {
  const { file, path } = files.name('mp4', digestOf(data));
  const beside = (name: string, ending: string): string => name.replace(/\.mp4$/, ending);
  if (!existsSync(file)) {
    writeFileSync(file, data);
    for (const ending of ['.webm', '_s.mp4']) linkSync(file, beside(file, ending));
  }
  const still = beside(file, '.jpg');
  if (sentStill && !existsSync(still)) writeFileSync(still, sentStill);
  return { path, path_webm: beside(path, '.webm'), still: existsSync(still) ? beside(path, '.jpg') : null };
}

/** Texts of people that lie among what they show. */
const WRITTEN = ['title', 'hash_tags', 'sending'];

/** Removes what people have sent and nobody shows any more. Whoever writes its name somewhere doesn't keep it. */
export function removeUnused({ files, town }: Backend): void {
  const shown = [...town.people.values()].map(({ id, avatar, cover, photos, coverVideos, promo, nextPromo }) =>
    [avatar, cover, photos, coverVideos, promo, nextPromo, promoStories(town).of(id)]);
  const forCommunity = outbox(town).messages.filter(({ to }) => to === COMMUNITY).map(({ text }) => text);
  files.removeExcept(JSON.stringify([shown, forCommunity], (name, value: unknown) => WRITTEN.includes(name) ? undefined : value));
}
