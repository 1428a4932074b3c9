// Draws every avatar and photo that backend/town/town-people.ts names.
import { mkdirSync } from 'node:fs';
import sharp from 'sharp';
import { townPeople } from '../../backend/town/town-people.ts';
import { bust, cast } from './cast.mjs';
import { cafe, hillside, lake, library, oldTown, park, scene, sea, skyline } from './scenes.mjs';

/**
 * Found from this file's own place, so the scripts work from any folder. It ends in a slash, and
 * file names are simply joined on.
 */
export const media = new URL('../../backend/media/', import.meta.url).pathname;
/**
 * The target folder has to exist already, which is why the scripts make theirs before saving.
 */
export const save = (image, file, quality = 70) => image.jpeg({ quality, mozjpeg: true }).toFile(media + file);

// the same place looks different at another hour: other walls, woods and windows
const looks = {
  'lake-mist': { rock: '#7f9f9f', woods: '#4f8f7a' }, 'lake-dawn': { rock: '#8f7fa8', woods: '#4f6f7f' }, 'sea-dusk': { sand: '#e8c0a0' },
  'cafe-gold': { wall: '#d9e0c4', accent: '#c4553f', view: park }, 'cafe-dusk': { wall: '#e0b0a0', accent: '#34517a', view: skyline },
  'kitchen-gold': { wall: '#f4dcb0', cabinet: '#c4654a', view: oldTown }, 'studio-day': { wall: '#5f8f9f', accent: '#f2b23f', view: hillside }, 'studio-dusk': { wall: '#6f4f86', accent: '#3fb0a0', view: sea },
  'library-dusk': { wall: '#4f6f8f', chair: '#c4553f', view: lake }, 'library-gold': { wall: '#c4a07f', chair: '#3f7f7a', view: oldTown }, 'atelier-gold': { wall: '#d4dfe0', view: hillside },
  'hillside-gold': { greens: ['#c9c05f', '#8fa850', '#e0b04f', '#5f8f54'], crop: '#c46f3f' }, 'hillside-mist': { greens: ['#9fd0a0', '#6fb090', '#a8d080', '#4f9f7f'], crop: '#5fa870' },
  'park-gold': { leaves: ['#f0a03f', '#e0703f', '#f2c24f'], grass: '#b8b85f' }, 'dunes-day': { sand: '#f0b46f' }, 'skyline-gold': { walls: ['#b07f7f', '#c99a7f', '#8f7f9f', '#d9b08f'] },
};

/** `old-town-gold-wide` -> the place, the hour, and the sheet's size. */
export function place(name) {
  // 'old-town-gold-wide' splits into 'old-town', 'gold' and 'wide'. A name without a known hour
  // matches nothing, and taking the result apart then throws.
  const [, where, light, format] = /^(.+?)-(dawn|day|mist|gold|dusk|night)(?:-(wide|square))?$/.exec(name);
  return { where: where.replace(/-(.)/g, (_, c) => c.toUpperCase()), light, look: looks[`${where}-${light}`] ?? {}, size: { wide: [1280, 720], square: [960, 960] }[format] ?? [720, 1280] };
}

export async function portrait(nick, w, h, { who = 0.92, blur = 5, view = null } = {}) {
  // An upright or square picture gets a 640 by 800 sheet scaled until it covers the picture: 512
  // by 512 gives 512 by 640. A wide one gets a sheet 10% larger each way, so 1280 by 720 gives
  // 1408 by 792.
  const [, where, light] = cast[nick], k = Math.max(w / 640, h / 800), W = w > h ? w * 1.1 : 640 * k, H = w > h ? h * 1.1 : 800 * k;
  const back = await sharp(Buffer.from(scene(where, light, nick, W, H, view ?? looks[`${where}-${light}`] ?? {}).svg(0, '', [(W - w) / 2, (H - h) * 0.52, w, h]))).blur(blur).png().toBuffer();
  const front = `<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}">${bust(nick, w / 2, h, Math.min(w, h) * who)}</svg>`;
  // Sharp resizes before it composites, so the picture is flattened first; callers can then scale
  // person and background together.
  return sharp(await sharp(back).composite([{ input: Buffer.from(front) }]).png().toBuffer());
}

// clips.mjs imports from this module, and without this test that import would draw every picture
// again.
if (process.argv[1] === new URL(import.meta.url).pathname) {
  for (const dir of ['avatars', 'photos']) mkdirSync(media + dir, { recursive: true });
  for (const p of townPeople) if (p.avatar) {
    const image = await portrait(p.nick, 512, 512);
    await save(image.clone(), p.avatar.file, 80);
    await save(image.clone().resize(160), p.avatar.thumbnail, 80);
  }
  // Keyed by file, so a photo used by several people or stories is drawn once. Missing covers and
  // stories without a photo are filtered out before.
  const photos = new Map(townPeople.flatMap((p) => [p.cover, ...p.photos, ...p.stories.map((s) => s.type === 'photo' && s.photo)]).filter(Boolean).map((p) => [p.file, p]));
  for (const { file, thumbnail, width, height } of photos.values()) {
    // `slice` takes off 'photos/' and the four characters of the ending, and the bare name serves
    // as the seed. Three of the hours are mirrored, so one place does not always face the same
    // way.
    const name = file.slice(7, -4), { where, light, look } = place(name), image = sharp(Buffer.from(scene(where, light, name, width, height, look).svg())).flop(light === 'gold' || light === 'night' || light === 'mist');
    await save(image.clone(), file);
    // The thumbnail is a square cut from the centre, not a squeezed copy of the whole photo.
    await save(image.clone().resize(240, 240, { position: 'centre' }), thumbnail);
  }
  console.log(`${photos.size} photos`);
}
