// Draws the two pictures that greet a new user: who earns with the app, and who finds help in it.
import { mkdirSync } from 'node:fs';
import sharp from 'sharp';
import { bust } from './cast.mjs';
import { place } from './pictures.mjs';
import { scene } from './scenes.mjs';

const folder = new URL('../../public/assets/imgs/', import.meta.url).pathname, W = 720, H = 1280;
mkdirSync(folder, { recursive: true });

// The upper half is left to the text.
for (const [file, nick, view] of [['account-registered-2', 'grace', 'skyline-dusk'], ['account-registered-3', 'liam', 'park-day']]) {
  const { where, light, look } = place(view);
  const back = await sharp(Buffer.from(scene(where, light, nick, W, H, look).svg())).blur(2.5).png().toBuffer();
  const front = `<svg xmlns="http://www.w3.org/2000/svg" width="${W}" height="${H}">${bust(nick, W / 2, H, W * 0.84)}</svg>`;
  await sharp(back).composite([{ input: Buffer.from(front) }]).jpeg({ quality: 72, mozjpeg: true }).toFile(`${folder}${file}.jpg`);
}
