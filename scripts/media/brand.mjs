// The logo in all its forms, and the app's sounds.
import { execFileSync } from 'node:child_process';
import { mkdirSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import sharp from 'sharp';
import { play } from './sound.mjs';

const pub = new URL('../../public/', import.meta.url).pathname, brand = `${pub}assets/brand/`, sounds = `${pub}assets/sounds/`;
mkdirSync(brand, { recursive: true });
mkdirSync(sounds, { recursive: true });

// A rounded D on a 512 sheet; the hole in it is a location drop.
const letter = 'M144 56H246C368 56 456 140 456 256S368 456 246 456H144C113 456 88 431 88 400V112C88 81 113 56 144 56Z';
const drop = 'M258 392C244 346 170 306 170 222A88 88 0 1 1 346 222C346 306 272 346 258 392Z';
const mark = (fill, point) => `<path fill="${fill}" fill-rule="evenodd" d="${letter}${drop}"/><circle cx="258" cy="222" r="36" fill="${point}"/>`;
const blue = '<linearGradient id="b" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="#0a93e0"/><stop offset=".45" stop-color="#007fc6"/><stop offset="1" stop-color="#002394"/></linearGradient>';
const svg = (w, h, inner, x = 0, y = 0) => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${x} ${y} ${w} ${h}">${inner}</svg>\n`;

// "Drovo" in strokes of one width
const word = (color) => `<g transform="translate(560 118)" fill="none" stroke="${color}" stroke-width="46" stroke-linecap="round" stroke-linejoin="round"><path d="M23 23V276H95C172 276 222 224 222 149.5S172 23 95 23Z"/><path d="M302 276V112M302 190C302 140 332 112 378 112"/><circle cx="488" cy="194" r="82"/><path d="M618 112L690 276L762 112"/><circle cx="892" cy="194" r="82"/></g>`;

writeFileSync(`${pub}assets/logo.svg`, svg(400, 424, `<defs>${blue}</defs>${mark('url(#b)', '#51c1ff')}`, 72, 44));
writeFileSync(`${brand}logo-wide.svg`, svg(1502, 424, `<defs>${blue}</defs>${mark('url(#b)', '#51c1ff')}${word('#002394')}`, 72, 44));
writeFileSync(`${brand}logo-wide-white.svg`, svg(1502, 424, `${mark('#ffffff', '#51c1ff')}${word('#ffffff')}`, 72, 44));

const icon = (round, size) => {
  const k = size / 512, at = (512 - size) / 2;
  return svg(512, 512, `<defs>${blue}<radialGradient id="l" cx=".25" cy=".1" r=".9"><stop offset="0" stop-color="#51c1ff" stop-opacity=".55"/><stop offset="1" stop-color="#51c1ff" stop-opacity="0"/></radialGradient></defs><rect width="512" height="512" rx="${round}" fill="url(#b)"/><rect width="512" height="512" rx="${round}" fill="url(#l)"/><g transform="translate(${at - 8 * k} ${at}) scale(${k})">${mark('#ffffff', '#ffffff')}</g>`);
};
const png = (text, size, file) => sharp(Buffer.from(text), { density: 200 }).resize(size, size).png({ compressionLevel: 9, palette: size > 64 ? true : false, quality: 95 }).toFile(file);
writeFileSync(`${pub}favicon.svg`, icon(116, 450)); // seen at 16 px
for (const size of [192, 512]) {
  await png(icon(116, 350), size, `${brand}icon-${size}.png`);
  await png(icon(0, 290), size, `${brand}icon-maskable-${size}.png`);
}
await png(icon(0, 320), 180, `${brand}apple-touch-icon.png`);
execFileSync('convert', ['-background', 'none', `${brand}icon-192.png`, '-define', 'icon:auto-resize=32,16', `${pub}favicon.ico`]);

const item = (size, purpose) => ({ src: `assets/brand/icon-${purpose === 'any' ? '' : 'maskable-'}${size}.png`, sizes: `${size}x${size}`, type: 'image/png', purpose });
writeFileSync(`${pub}manifest.webmanifest`, `${JSON.stringify({
  name: 'Drovo', short_name: 'Drovo', description: 'Live help from people all over the world, by the minute', start_url: '.', display: 'standalone', orientation: 'portrait',
  background_color: '#ffffff', theme_color: '#007fc6', icons: [item(192, 'any'), item(512, 'any'), item(192, 'maskable'), item(512, 'maskable')],
}, null, 2)}\n`);

const wav = join(tmpdir(), 'drovo-sound.wav');
const sound = (name, seconds, notes, rate, options) => {
  play(wav, seconds, notes, options);
  execFileSync('ffmpeg', ['-v', 'error', '-y', '-i', wav, '-c:a', 'libmp3lame', '-b:a', rate, '-ar', '44100', '-map_metadata', '-1', `${sounds}${name}.mp3`]);
};
// ringtone: two rising phrases and a breath, 4 s, starts again without a seam
const phrase = (at, notes) => notes.flatMap((n, i) => [[at + i * 0.16, n, 0.9, 'marimba'], [at + i * 0.16, n + 12, 0.28, 'bell']]);
sound('ringtone', 4, [...phrase(0, [67, 71, 74, 79]), ...phrase(0.8, [78, 74, 71, 74]), ...phrase(1.76, [67, 72, 76, 79]), [2.56, 83, 0.9, 'bell'], [2.56, 79, 0.7, 'marimba'], [0, 43, 0.5, 'marimba'], [1.76, 48, 0.5, 'marimba']], '96k', { gain: 0.85 });
sound('message', 0.9, [[0, 79, 0.8, 'bell'], [0.09, 86, 0.9, 'bell']], '64k', { loop: false, gain: 0.7 });
// what the caller hears while the other phone rings: one soft chord, then silence
sound('ringback', 4, [[0, 62, 0.7, 'pad', 1.3], [0, 69, 0.5, 'pad', 1.3], [0.06, 74, 0.5, 'bell'], [0.3, 81, 0.3, 'bell']], '64k', { gain: 0.45 });
sound('call-end', 0.8, [[0, 74, 0.8, 'marimba'], [0.13, 67, 0.9, 'marimba']], '64k', { loop: false, gain: 0.6 });
