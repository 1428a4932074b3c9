// Films the clips of the town: `node clips.mjs` makes them all, `node clips.mjs NAME ...` some.
import { execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import sharp from 'sharp';
import { townPeople } from '../../backend/town/town-people.ts';
import { bust, cast } from './cast.mjs';
import { dot, group, random, rect, Sheet, shape } from './draw.mjs';
import { media, place, portrait, save } from './pictures.mjs';
import { scene } from './scenes.mjs';
import { tune } from './sound.mjs';

/**
 * `ring` is one full turn. A movement written as a sine of `t * ring`, or of a whole multiple of
 * it, ends where it began, and so the clip can repeat without a jump.
 */
const FPS = 20, W = 480, H = 854, ring = 2 * Math.PI;
const work = mkdtempSync(`${tmpdir()}/clips-`);

/**
 * Clip name to photo name, which `place` takes apart. The position in this list also chooses the
 * music, so an entry put in the middle changes the tune of those after it.
 */
const ambient = {
  'town-evening': 'old-town-dusk', 'river-night': 'skyline-night', 'market-day-walk': 'market-day', 'kitchen-steam': 'kitchen-day',
  aurora: 'camp-night', 'beach-day': 'sea-day',
};

/** A slow look around a place: near things pass faster than far ones. */
function walk(where, light, seed, look, t, { w = W, h = H, reach = 26, close = 0.9 } = {}) {
  // The crop breathes between 0.875 of the sheet at t 0 and 0.925 at t 0.5, taking the default
  // `close`. At the start that is 630 wide, leaving 45 free on either side; this margin stays
  // wider than the sideways pan of at most 26.
  const s = scene(where, light, seed, 720, 1280, look, t), k = close - 0.025 * Math.cos(t * ring), cw = 720 * k, ch = cw * (h / w);
  // The sheet writes the crop's size as its width and height. Replacing them with the wanted size
  // makes the drawing render straight at that size while the viewBox stays as it is.
  return s.svg(reach * Math.sin(t * ring), '', [(720 - cw) / 2, (1280 - ch) * 0.6, cw, ch]).replace(/width="[\d.]+" height="[\d.]+">/, `width="${w}" height="${h}">`);
}

/** Somebody who talks: moves a little, opens the mouth in phrases, blinks. */
function speaker(nick, t, seconds, cx, bottom, size, flip) {
  // The phase `r` comes from the nick alone, so each frame finds the same value. The sine makes
  // phrases with pauses between them, and the limits on `t` keep the mouth at rest at both ends of
  // the clip.
  const who = cast[nick][0], time = t * seconds, r = random(nick)() * 6, speaks = Math.sin(time * 1.9 + r) > -0.55 && t > 0.04 && t < 0.93;
  // The mouth changes seven times a second. The whole-numbered step is scrambled into 0 to 3
  // instead of using a running generator, so a frame depends only on its time. `talk` therefore
  // needs four entries, the first being the resting face.
  const mouth = speaks ? who.talk[Math.floor(Math.abs(Math.sin(Math.floor(time * 7) * 12.9898 + r) * 43758.5) % 4)] : who.talk[0];
  // Blinks start at fixed parts of the clip but last 0.12 seconds whatever its length: in a 5
  // second clip that is 0.024 of `t`.
  const blinks = [0.18, 0.47, 0.52, 0.83].some((b) => t > b && t < b + 0.12 / seconds);
  // The bust hangs 5% of its size below the edge and bobs by only 0.6%, so its cut-off lower edge
  // stays out of sight.
  const sway = Math.sin(t * ring + r) * 1.3 + Math.sin(t * ring * 3) * 0.5, y = bottom + size * 0.05 + Math.sin(t * ring * 4 + r) * size * 0.006;
  // Order matters here: a wink is first swapped for the usual eyes, since it would otherwise be
  // held for the whole clip, and the blink comes last so that it wins.
  return `<g transform="rotate(${sway.toFixed(2)} ${cx} ${bottom})">${bust(nick, cx, y, size, { ...(who.options.eyes[0] === 'wink' ? { eyes: who.look } : {}), ...mouth, ...(blinks ? who.blink : {}) }, flip)}</g>`;
}

const svg = (w, h, inner) => Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}" viewBox="0 0 ${w} ${h}">${inner}</svg>`);

/**
 * Draws the frames one by one into a nearly lossless file, then encodes each wanted format from
 * that file. `hls` follows `mp4` unless given, because the stream is cut from the MP4.
 */
async function film(name, dir, seconds, frame, { w = W, h = H, music = null, mp4 = true, hls = mp4, still = true, crf = 50, fps = FPS } = {}) {
  // Raw video has no header, so the size, rate and pixel format given here must match what is
  // piped in: 480 by 854 takes 1,229,760 bytes a frame.
  const raw = `${work}/${name}.mkv`, out = spawn('ffmpeg', ['-v', 'error', '-y', '-f', 'rawvideo', '-pix_fmt', 'rgb24', '-s', `${w}x${h}`, '-r', fps, '-i', '-', '-c:v', 'libx264', '-qp', '8', '-preset', 'ultrafast', '-pix_fmt', 'yuv420p', raw], { stdio: ['pipe', 'inherit', 'inherit'] });
  const frames = seconds * fps;
  for (let i = 0; i < frames; i++) {
    // `t` stops one step short of 1. In a clip of 100 frames the last is 0.99, so the first
    // picture is not shown twice when the clip repeats.
    const picture = await frame(i / frames, seconds);
    if (i === 0 && still) await save(sharp(await picture.clone().png().toBuffer()), `${dir}/${name}.jpg`);
    // Dropping alpha leaves the three bytes per pixel that ffmpeg expects. Waiting for the drain
    // when the pipe is full keeps frames from piling up in memory.
    if (!out.stdin.write(await picture.resize(w, h, { fit: 'fill' }).removeAlpha().raw().toBuffer())) await once(out.stdin, 'drain');
  }
  out.stdin.end();
  // The raw file is complete only once ffmpeg has closed, and the encodes below read it.
  await once(out, 'close');
  // `sound` is read when `run` is called, so the input added on the next line still counts. These
  // calls block the process, and the other jobs wait meanwhile.
  const sound = [], run = (...args) => execFileSync('ffmpeg', ['-v', 'error', '-y', '-i', raw, ...sound, '-map_metadata', '-1', ...args]);
  // Compared with null because 0 is a real tune number, the one the first ambient clip uses.
  if (music !== null) { tune(`${work}/${name}.wav`, seconds, music); sound.push('-i', `${work}/${name}.wav`); }
  const target = `${media}${dir}/${name}`;
  run('-c:v', 'libvpx-vp9', '-b:v', '0', '-crf', crf, '-g', '240', '-row-mt', '1', '-deadline', 'good', '-cpu-used', '1', '-c:a', 'libopus', '-b:a', '20k', '-ac', '1', `${target}.webm`);
  // the small copy, for players without WebM and for the stream server
  if (mp4) run('-vf', 'scale=360:640:flags=lanczos', '-c:v', 'libx264', '-preset', 'veryslow', '-tune', 'animation', '-crf', '31', '-pix_fmt', 'yuv420p', '-force_key_frames', 'expr:gte(t,n_forced*2.5)', '-c:a', 'aac', '-b:a', '24k', '-ac', '1', '-movflags', '+faststart', `${target}.mp4`);
  // Copying without encoding can cut only at key frames. The MP4 has one forced every 2.5 seconds,
  // the same as the segment length, so the two numbers belong together.
  if (hls) execFileSync('ffmpeg', ['-v', 'error', '-y', '-i', `${target}.mp4`, '-c', 'copy', '-f', 'hls', '-hls_time', '2.5', '-hls_playlist_type', 'vod', '-hls_segment_type', 'fmp4', '-hls_fmp4_init_filename', `${name}-init.mp4`, '-hls_segment_filename', `${media}streams/${name}-%d.m4s`, `${media}streams/${name}.m3u8`]);
  rmSync(raw);
  console.log(name);
}

const jobs = new Map();

for (const [i, [name, photo]] of Object.entries(ambient).entries()) jobs.set(name, () => {
  const { where, light, look } = place(photo);
  // The scene is drawn anew for each frame, and the fixed seed keeps its layout the same while
  // only `t` moves things.
  return film(name, 'clips', 5, async (t) => sharp(Buffer.from(walk(where, light, photo, look, t))), { music: i });
});

for (const [i, p] of townPeople.filter((p) => p.promoVideo).entries()) jobs.set(p.promoVideo.name, async () => {
  // `place` reads dashed photo names, so 'oldTown' and 'gold' are turned back into 'old-town-gold'
  // to find the matching look.
  const [, where, light] = cast[p.nick], { look } = place(`${where.replace(/[A-Z]/g, (c) => `-${c.toLowerCase()}`)}-${light}`);
  await save((await portrait(p.nick, 1280, 720, { who: 0.85, blur: 3, view: look })).resize(960), p.promoVideo.coverHorizontal);
  await film(p.promoVideo.name, 'clips', p.promoVideo.seconds, async (t, seconds) => {
    const back = await sharp(Buffer.from(walk(where, light, p.nick, look, t))).blur(1.6).png().toBuffer();
    // Flattened to PNG first because sharp resizes before it composites; the resize in `film` then
    // acts on the finished picture.
    return sharp(await sharp(back).composite([{ input: svg(W, H, speaker(p.nick, t, seconds, W / 2, H, W * 0.98)) }]).png().toBuffer());
  }, { music: i + 3, still: false });
  const cover = await sharp(Buffer.from(walk(where, light, p.nick, look, 0, { w: 720, h: 1280 }))).blur(2.2).png().toBuffer();
  await save(sharp(cover).composite([{ input: svg(720, 1280, bust(p.nick, 360, 1300, 705)) }]), p.promoVideo.coverVertical);
});

// recorded calls: the other one fills the picture, the own camera lies in the corner
for (const [name, other, own] of [['call-bartek-zoe-1', 'bartek', 'zoe'], ['call-bartek-zoe-2', 'zoe', 'bartek']]) jobs.set(name, () => {
  const camera = async (nick, t, seconds, w, h, size) => {
    // The crop keeps the shape of the wanted picture: for 124 by 176 it starts at y 280 and is
    // about 852 high. No `t` or pan is passed, so the background stands still.
    const [, where, light] = cast[nick], back = await sharp(Buffer.from(scene(where, light, nick, 720, 1280).svg(0, '', [60, 1280 - 620 * (h / w) - 120, 600, 600 * (h / w)]))).resize(w, h, { fit: 'fill' }).blur(3).png().toBuffer();
    return sharp(back).composite([{ input: svg(w, h, speaker(nick, t, seconds, w / 2, h, size)) }]).png().toBuffer();
  };
  return film(name, 'recordings', 7, async (t, seconds) => {
    // The own camera runs 0.45 of the clip ahead, wrapped back below 1, so the two people do not
    // move in step. The mask rounds the corners before the white frame is laid on top.
    const w = 124, h = 176, mask = svg(w, h, rect(0, 0, w, h, '#fff', 16)), inset = await sharp(await camera(own, (t + 0.45) % 1, seconds, w, h, w * 1.02)).composite([{ input: mask, blend: 'dest-in' }, { input: svg(w, h, rect(1, 1, w - 2, h - 2, 'none', 15, 'stroke="#fff" stroke-width="2" stroke-opacity=".85"')) }]).png().toBuffer();
    return sharp(await sharp(await camera(other, t, seconds, W, H, W * 1.05)).composite([{ input: inset, left: W - w - 16, top: 24 }]).png().toBuffer());
  }, { music: 5, mp4: false });
});

// the sign-in screen: drops with people in them drift up through soft light
jobs.set('auth', async () => {
  const r = random('auth4'), drop = 'M0 0 C-9 -20 -33 -36 -33 -62 A33 33 0 1 1 33 -62 C33 -36 9 -20 0 0 Z';
  const lightsAt = [...Array(9)].map(() => ({ x: r(), y: r(), size: 0.1 + r() * 0.18, way: r() < 0.5 ? -1 : 1, turn: r() * ring, op: 0.1 + r() * 0.22, c: ['#51c1ff', '#8fdcff', '#2f6fff', '#a9b8ff'][Math.floor(r() * 4)] }));
  const faces = ['amara', 'bartek', 'chloe', 'kenji', 'priya', 'thandi', 'ingrid'];
  const bokeh = [...Array(22)].map((_, i) => ({ x: (i * 0.7549 + 0.2) % 1, y: (i * 0.5698) % 1, size: 8 + r() * 34, turn: r() * ring, op: 0.05 + r() * 0.13 }));
  // The first seven drops are large and carry a face, the rest are small and have none. The 7 has
  // to match the length of `faces`.
  const drops = [...Array(16)].map((_, i) => ({ x: 0.07 + ((i * 0.7549 + 0.35) % 1) * 0.86, y: (i * 0.5698 + 0.1) % 1, k: i < 7 ? 0.85 + (i % 3) * 0.22 : 0.22 + r() * 0.25, turn: r() * ring, face: faces[i] }));
  const portraits = new Map();
  // Needs the avatars that pictures.mjs writes, so that script has to run first. They are embedded
  // as base64 within the drawing.
  for (const f of faces) portraits.set(f, (await sharp(`${media}avatars/${f}.jpg`).resize(112).png().toBuffer()).toString('base64'));
  await film('auth', '', 12, async (t) => {
    const s = new Sheet(W, H, 'auth', 'night', t);
    s.add(0, rect(0, 0, W, H, s.fade(['#001a6e', '#002394', '#0059b0', '#007fc6'])));
    s.add(0, lightsAt.map((l) => s.glow((l.x + 0.05 * Math.sin(t * ring + l.turn) * l.way) * W, (l.y + 0.04 * Math.cos(t * ring + l.turn)) * H, l.size * H * 1.5, l.c, l.op)));
    s.add(0, bokeh.map((b) => dot((b.x + 0.03 * Math.sin(t * ring + b.turn)) * W, (b.y + 0.025 * Math.cos(t * ring + b.turn)) * H, b.size, '#a8e0ff', `opacity="${(b.op * (0.75 + 0.25 * Math.sin(t * ring * 2 + b.turn))).toFixed(3)}"`)));
    const back = await sharp(Buffer.from(s.svg())).blur(1.5).png().toBuffer(), near = [];
    const defs = `<defs><clipPath id="f"><circle cx="0" cy="-62" r="25"/></clipPath><linearGradient id="d" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#7fd4ff"/><stop offset="1" stop-color="#1f8fe0"/></linearGradient></defs>`;
    // Small drops are painted first, so the larger ones pass in front; the copy leaves `drops` in
    // its own order.
    for (const d of [...drops].sort((a, b) => a.k - b.k)) {
      // The double remainder keeps `y` positive: 0.1 - 0.4 gives 0.7. Each drop rises exactly one
      // round per clip, and it fades out near both ends, which hides the jump from top to bottom.
      const y = (((d.y - t) % 1) + 1) % 1, yy = y * (H + 200) - 20, x = d.x * W + Math.sin(t * ring + d.turn) * 12, show = (d.face ? 0.92 : 0.5) * Math.min(1, y * 5, (1 - y) * 5);
      near.push(group(x, yy, d.k, [shape(drop, 'url(#d)'), d.face ? `<g clip-path="url(#f)"><image x="-25" y="-87" width="50" height="50" href="data:image/png;base64,${portraits.get(d.face)}"/></g>` : dot(0, -62, 13, '#0b4fb0')], `opacity="${show.toFixed(3)}"`));
    }
    return sharp(await sharp(back).composite([{ input: svg(W, H, defs + near.join('')) }]).png().toBuffer());
  }, { crf: 36 });
  // The MP4 was needed only as the source of the stream.
  rmSync(`${media}auth.mp4`);
});

for (const dir of ['clips', 'streams', 'recordings']) mkdirSync(media + dir, { recursive: true });
const wanted = process.argv.slice(2), queue = [...jobs].filter(([name]) => !wanted.length || wanted.includes(name));
// Four workers empty one queue. `shift` takes a job in a single step, so no two workers get the
// same one.
await Promise.all([0, 1, 2, 3].map(async () => { for (let job; (job = queue.shift());) await job[1](); }));
rmSync(work, { recursive: true });
