// The pen and the paint box: random numbers that repeat, colours, and the things that several scenes share.

export function random(seed) {
  // The seed's text is folded into one 32-bit number, so the number 5 and the text '5' give the
  // same row.
  let a = 2166136261;
  for (const ch of String(seed)) a = Math.imul(a ^ ch.charCodeAt(0), 16777619);
  return () => {
    // Each generator keeps its own state in `a`, and the integer operations hold it to 32 bits.
    // One more call anywhere shifts every number drawn after it.
    a = (a + 0x6d2b79f5) | 0;
    let t = Math.imul(a ^ (a >>> 15), 1 | a);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    // The unsigned value is divided by 2 to the power of 32, so the result can be 0 but never 1.
    // `pick` relies on this to stay inside its list.
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
}

/**
 * Expects the full '#rrggbb' form: '#4a5a9c' gives 74, 90 and 156, while a short '#fff' would end
 * in NaN.
 */
const rgb = (c) => [1, 3, 5].map((i) => parseInt(c.slice(i, i + 2), 16));
/**
 * `t` 0 answers `a` and 1 answers `b`, and it should stay between them. Black and white at 0.5
 * give 127.5, rounded to 128, so '#808080'. The padding keeps small values at two digits.
 */
export const mix = (a, b, t) =>
  '#' + rgb(a).map((v, i) => Math.round(v + (rgb(b)[i] - v) * t).toString(16).padStart(2, '0')).join('');
export const lighter = (c, t) => mix(c, '#ffffff', t);
/**
 * Shadows go towards a deep blue, not black.
 */
export const darker = (c, t) => mix(c, '#0b1030', t);
/**
 * One decimal place is enough for coordinates and keeps the SVG text short.
 */
const n = (v) => Math.round(v * 10) / 10;

// sky from top to horizon, light source, haze that distant things fade into, how much the light colours near things
export const lights = {
  dawn: { sky: ['#4a5a9c', '#b987b5', '#ffb6a0', '#ffe3b8'], sun: '#fff1cf', haze: '#ffd0b0', tint: '#8a5a8c', dim: 0.22 },
  day: { sky: ['#2f86d6', '#69b9ee', '#c5ebfb'], sun: '#fffbe6', haze: '#d4f0fb', tint: '#2f7fc0', dim: 0 },
  mist: { sky: ['#7fc4c9', '#c5e8e0', '#fdf3dc'], sun: '#ffffff', haze: '#eef4e6', tint: '#5fa5a5', dim: 0.05 },
  gold: { sky: ['#ef6c57', '#f99a5f', '#ffc978', '#ffebb5'], sun: '#fff6d0', haze: '#ffd694', tint: '#b5483f', dim: 0.15 },
  dusk: { sky: ['#1f2358', '#5a4598', '#c9628f', '#ffb07c'], sun: '#ffe1a8', haze: '#e08a93', tint: '#34286b', dim: 0.42, lamps: true },
  night: { sky: ['#070d2b', '#122a5c', '#2f5c96'], sun: '#f4f6ff', haze: '#3d6aa3', tint: '#0b1a45', dim: 0.6, lamps: true, stars: true },
};

export class Sheet {
  /** `t` runs from 0 to 1 through a clip, which then starts again without a jump: `drift` goes out and comes back. */
  constructor(W, H, seed, light, t = 0) {
    // All random choices of a sheet come from the single row `r`, so the number and order of draws
    // decide the layout. `u` is a unit that grows with the picture: 720 by 1280 gives 9.6. `drift`
    // is 0 at both ends and 1 in the middle.
    Object.assign(this, { drift: 0.5 - 0.5 * Math.cos(t * 2 * Math.PI), W, H, seed, t, l: lights[light], light, r: random(seed), u: Math.sqrt(W * H) / 100, defs: [], layers: [], ids: 0 });
  }
  between = (a, b) => a + (b - a) * this.r();
  pick = (list) => list[Math.floor(this.r() * list.length)];
  /** What the hour does to a thing's own colour; `far` 0 is near, 1 lost in the haze. */
  tone = (c, far = 0) => mix(mix(c, this.l.tint, this.l.dim), this.l.haze, far);
  /**
   * Stops are spread evenly, three of them at 0, 0.5 and 1, so at least two are needed. Each is a
   * colour or a pair of colour and opacity. The answer is a fill value; the gradient itself waits
   * in `defs` until `svg` writes it.
   */
  fade(stops, { x1 = 0, y1 = 0, x2 = 0, y2 = 1 } = {}) {
    // One counter serves gradients and clips alike. The ids are unique within a sheet, not between
    // sheets.
    const id = `g${this.ids++}`;
    const s = stops.map((c, i) => { const [col, op = 1] = [c].flat(); return `<stop offset="${i / (stops.length - 1)}" stop-color="${col}" stop-opacity="${op}"/>`; });
    this.defs.push(`<linearGradient id="${id}" x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}">${s.join('')}</linearGradient>`);
    return `url(#${id})`;
  }
  glow(x, y, r, color, op = 0.6) {
    const id = `g${this.ids++}`;
    // The light drops to 45% of its strength at about a third of the radius and then fades slowly
    // to nothing, so the circle shows no edge.
    this.defs.push(`<radialGradient id="${id}"><stop offset="0" stop-color="${color}" stop-opacity="${op}"/><stop offset=".35" stop-color="${color}" stop-opacity="${op * 0.45}"/><stop offset="1" stop-color="${color}" stop-opacity="0"/></radialGradient>`);
    return `<circle cx="${n(x)}" cy="${n(y)}" r="${n(r)}" fill="url(#${id})"/>`;
  }
  clip(shape) {
    const id = `c${this.ids++}`;
    this.defs.push(`<clipPath id="${id}">${shape}</clipPath>`);
    return `url(#${id})`;
  }
  /** `depth` 0 stands still in a moving clip, 1 moves most. */
  add(depth, ...svg) { this.layers.push({ depth, svg: svg.flat(9).join('') }); }
  /**
   * Nothing is used up here, so a sheet can be written out more than once. `crop` becomes the
   * viewBox and also sets the width and height.
   */
  svg(pan = 0, extra = '', crop = null) {
    const [x, y, w, h] = crop ?? [0, 0, this.W, this.H];
    // A pan of 26 moves a layer of depth 0.1 by 2.6 and one of depth 1 by the full 26, which gives
    // the feeling of distance.
    const body = this.layers.map((l) => (pan ? `<g transform="translate(${(pan * l.depth).toFixed(2)} 0)">${l.svg}</g>` : l.svg)).join('');
    // `walk` in clips.mjs finds the width and height by their place at the end of this opening
    // tag, so their order and form have to stay.
    return `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" viewBox="${x} ${y} ${w} ${h}" width="${w}" height="${h}"><defs>${this.defs.join('')}</defs>${body}${extra}</svg>`;
  }
}

/**
 * A negative width or height is invalid in SVG, so it is drawn as 0. `more` goes in as ready-made
 * attributes.
 */
export const rect = (x, y, w, h, fill, rx = 0, more = '') => `<rect x="${n(x)}" y="${n(y)}" width="${n(Math.max(w, 0))}" height="${n(Math.max(h, 0))}" rx="${n(rx)}" fill="${fill}" ${more}/>`;
export const dot = (x, y, r, fill, more = '') => `<circle cx="${n(x)}" cy="${n(y)}" r="${n(r)}" fill="${fill}" ${more}/>`;
export const oval = (x, y, rx, ry, fill, more = '') => `<ellipse cx="${n(x)}" cy="${n(y)}" rx="${n(rx)}" ry="${n(ry)}" fill="${fill}" ${more}/>`;
/**
 * Decimals inside the path text are rounded and whole numbers left alone: 'M10.1234 5' becomes
 * 'M10.1 5'.
 */
export const shape = (d, fill, more = '') => `<path d="${d.replace(/-?\d+\.\d+/g, (v) => n(+v))}" fill="${fill}" ${more}/>`;
export const poly = (pts, fill, more = '') => `<polygon points="${pts.map(([x, y]) => `${n(x)},${n(y)}`).join(' ')}" fill="${fill}" ${more}/>`;
export const line = (d, color, w, more = '') => `<path d="${d.replace(/-?\d+\.\d+/g, (v) => n(+v))}" fill="none" stroke="${color}" stroke-width="${n(w)}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`;
/**
 * `k` may be a number or text; text goes in unchanged, so a scale such as '-1 1' can mirror the
 * content. Nested lists inside `inner` are flattened.
 */
export const group = (x, y, k, inner, more = '') => `<g transform="translate(${n(x)} ${n(y)}) scale(${k.toFixed ? k.toFixed(3) : k})" ${more}>${[inner].flat(9).join('')}</g>`;

export function cloud(s, x, y, w, op) {
  const c = s.l.stars ? s.l.haze : lighter(s.l.haze, 0.55), h = w * 0.16;
  const puffs = [[0.22, 0.5, 0.75], [0.42, 0.1, 1.15], [0.63, 0.3, 0.95], [0.8, 0.62, 0.6]].map(([px, py, r]) => dot(x + w * px, y + h * py, h * r, c));
  // The clip ends at y + h, while the puffs and the bar reach lower, and this gives the cloud its
  // flat underside. It is wide enough to leave the sides uncut.
  const cut = s.clip(`<rect x="${x - w}" y="${y - w}" width="${w * 3}" height="${w + h}"/>`);
  return `<g opacity="${op}" clip-path="${cut}">${rect(x, y + h * 0.25, w, h, c, h * 0.5)}${puffs.join('')}</g>`;
}

export function sky(s, { sunX = 0.68, sunY = 0.3, horizon = 0.65, sunSize = 1, clouds = 4, birds = true } = {}) {
  const { W, H, u, l } = s, hy = H * horizon;
  // Sky and haze are three sheets wide, so a sideways pan shows no edge, and they overlap by 2 at
  // the horizon to leave no gap.
  const out = [rect(-W, -2, W * 3, hy + 4, s.fade(l.sky)), rect(-W, hy, W * 3, H - hy + 2, l.haze)];
  // Stars draw from the sheet's random numbers, so the same seed places its clouds differently at
  // an hour with stars than at one without.
  if (l.stars || s.light === 'dusk') for (let i = 0; i < 70; i++) {
    // The power of 1.5 pulls the stars towards the top: 0.25 becomes 0.125. At dusk they keep to
    // the upper 40% of the sky. The twinkle makes about two full turns per clip, so it closes the
    // loop.
    const y = s.r() ** 1.5 * hy * (l.stars ? 0.95 : 0.4), tw = 0.5 + 0.5 * Math.sin(s.t * 6.28 * 2 + i);
    out.push(dot(s.r() * W * 1.1, y, u * s.between(0.08, 0.22), '#ffffff', `opacity="${(0.35 + 0.6 * tw).toFixed(2)}"`));
  }
  const x = W * sunX, y = H * sunY, r = u * 5.2 * sunSize;
  // The glow goes in before the disc, so the disc lies on top with a clear edge.
  out.push(s.glow(x, y, r * 6.5, l.sun, l.stars ? 0.35 : 0.75));
  out.push(dot(x, y, r, l.sun));
  if (l.stars) out.push(dot(x - r * 0.35, y - r * 0.2, r * 0.2, '#d5dcf2'), dot(x + r * 0.3, y + r * 0.35, r * 0.14, '#d5dcf2'), dot(x + r * 0.15, y - r * 0.5, r * 0.1, '#d5dcf2'));
  s.add(0.05, out);
  const sky2 = [];
  // Clouds move with `drift` and not with `t`, so they go out and come back instead of jumping at
  // the end.
  for (let i = 0; i < clouds; i++) sky2.push(cloud(s, s.between(-0.12, 0.9) * W + s.drift * u * 4, hy * s.between(0.12, 0.78), u * s.between(14, 34), (l.stars ? 0.28 : s.between(0.5, 0.88)).toFixed(2)));
  if (birds && !l.stars) {
    const bx = W * s.between(0.15, 0.5) + s.drift * u * 12, by = hy * s.between(0.3, 0.5);
    for (let i = 0; i < 5; i++) {
      // 31.4 is close to five full turns, so the wings beat five times per clip and end as they
      // began. `i` puts the birds out of step.
      const x = bx + u * i * 3.4 * (i % 2 ? 1 : 0.7), y = by - u * (i % 3) * 2, k = u * (0.9 + (i % 2) * 0.4), f = 0.7 + 0.3 * Math.sin(s.t * 31.4 + i);
      sky2.push(line(`M${x - k} ${y - k * 0.5 * f} Q${x - k * 0.4} ${y - k * 0.6 * f} ${x} ${y} Q${x + k * 0.4} ${y - k * 0.6 * f} ${x + k} ${y - k * 0.5 * f}`, s.tone('#3a4668', 0.15), u * 0.22));
    }
  }
  s.add(0.1, sky2);
}

/** A soft line of hills from edge to edge; answers the ground's height at x as well. */
export function hills(s, y, amp, waves, fill) {
  // Two waves with random phases. Their weights add up to 0.9, so the ground stays within 0.9 of
  // `amp`: with y 800 and amp 50 it lies between 755 and 845.
  const { W, H } = s, a = s.r() * 6, b = s.r() * 6, at = (x) => y + amp * (Math.sin((x / W) * waves * 3.1 + a) * 0.62 + Math.sin((x / W) * waves * 7.3 + b) * 0.28);
  let d = `M${-W * 0.3} ${H + 5}`;
  // The outline runs from 30% before the sheet to 30% beyond it, so the hills still fill the
  // picture when their layer is panned.
  for (let i = -30; i <= 130; i += 2) d += ` L${(W * i) / 100} ${at((W * i) / 100)}`;
  return { at, svg: shape(`${d} L${W * 1.3} ${H + 5} Z`, fill) };
}

export function peak(s, x, base, w, h, c, snow = true) {
  const j = (v) => s.between(-v, v) * w, mid = x + j(0.05), top = base - h;
  // The ridge from the summit down to the base. Both faces use these same points, so no gap can
  // open between light and shade.
  const crest = [[mid, top], [mid + j(0.03) + w * 0.03, top + h * 0.18], [mid - w * 0.03, top + h * 0.36], [mid + w * 0.06, top + h * 0.58], [mid - w * 0.02, top + h * 0.8], [mid + w * 0.05, base]];
  const L = [[x - w * 0.5, base], [x - w * 0.33, base - h * 0.36], [x - w * 0.2, base - h * 0.56], [mid - w * 0.07, top + h * 0.16]];
  const R = [[mid + w * 0.09, top + h * 0.17], [x + w * 0.22, base - h * 0.54], [x + w * 0.36, base - h * 0.3], [x + w * 0.5, base]];
  const sunny = lighter(c, 0.2), shady = darker(c, 0.1), snowC = mix('#ffffff', s.l.haze, 0.15 + s.l.dim * 0.4), snowS = mix(snowC, c, 0.32);
  // The left face climbs `L` and comes down the ridge, the right one climbs the ridge and comes
  // down `R`. The ridge is copied before reversing because `reverse` works in place and the snow
  // below still needs `crest[1]`.
  const out = [poly([...L, ...crest], sunny), poly([...crest.slice().reverse(), ...R], shady)];
  if (snow) {
    // These four points repeat the upper ones of `L` and `R`, so the snow follows the outline; a
    // change there has to be made here too. `on` gives the point a part `t` of the way from `p` to
    // `q`.
    const a = [mid - w * 0.07, top + h * 0.16], b = [x - w * 0.2, base - h * 0.56], e = [mid + w * 0.09, top + h * 0.17], f = [x + w * 0.22, base - h * 0.54], on = (p, q, t) => [p[0] + (q[0] - p[0]) * t, p[1] + (q[1] - p[1]) * t];
    out.push(poly([[mid, top], a, on(a, b, 0.55), [mid - w * 0.09, top + h * 0.3], [mid - w * 0.06, top + h * 0.42], [mid - w * 0.03, top + h * 0.33], crest[1]], snowC));
    out.push(poly([[mid, top], e, on(e, f, 0.45), [mid + w * 0.1, top + h * 0.28], [mid + w * 0.06, top + h * 0.38], [mid - w * 0.03, top + h * 0.33], crest[1]], snowS));
  }
  return out.join('');
}

export function pine(x, y, h, c) {
  const w = h * 0.4, o = [rect(x - h * 0.025, y - h * 0.12, h * 0.05, h * 0.14, darker(c, 0.5))];
  for (let i = 0; i < 4; i++) {
    // Four tiers from the bottom up, each narrower: the width factor goes 1, 0.79, 0.58, 0.37.
    // With h 100 the tiers stand at 10, 30, 50 and 70, and the tip ends just below 100.
    const ty = y - h * (0.1 + i * 0.2), k = 1 - i * 0.21, hh = h * 0.36 * (1 - i * 0.06);
    o.push(shape(`M${x} ${ty - hh} L${x + w * 0.5 * k} ${ty} Q${x + w * 0.2 * k} ${ty - h * 0.035} ${x} ${ty} Z`, darker(c, 0.14)), shape(`M${x} ${ty - hh} L${x} ${ty} Q${x - w * 0.2 * k} ${ty - h * 0.035} ${x - w * 0.5 * k} ${ty} Z`, lighter(c, 0.05 + i * 0.02)));
  }
  return o.join('');
}

export function tree(s, x, y, h, c, trunk = '#7a5240') {
  // Only the trunk is toned to the hour here; the crown colour `c` is used as it comes.
  const t = s.tone(trunk), r = h * 0.27, cy = y - h * 0.66, o = [shape(`M${x - h * 0.03} ${y} L${x - h * 0.018} ${cy} L${x + h * 0.018} ${cy} L${x + h * 0.035} ${y} Z`, t), line(`M${x} ${y - h * 0.38} L${x + h * 0.1} ${y - h * 0.55} M${x} ${y - h * 0.32} L${x - h * 0.09} ${y - h * 0.47}`, t, h * 0.016)];
  const blobs = [[-0.62, 0.32, 0.72], [0.62, 0.28, 0.74], [0, 0.1, 1], [-0.34, -0.48, 0.74], [0.36, -0.5, 0.7]];
  // All dark discs go down before the main ones, and the highlights follow on the upper three.
  // Finishing blob after blob would draw shadows across its neighbours and break up the crown.
  for (const [dx, dy, k] of blobs) o.push(dot(x + r * dx, cy + r * dy, r * k, darker(c, 0.1)));
  for (const [dx, dy, k] of blobs) o.push(dot(x + r * dx - r * 0.1, cy + r * dy - r * 0.12, r * k * 0.84, c));
  for (const [dx, dy, k] of blobs.slice(2)) o.push(dot(x + r * dx - r * 0.24, cy + r * dy - r * 0.26, r * k * 0.45, lighter(c, 0.16)));
  return o.join('');
}

export function lamp(s, x, y, h) {
  const c = s.tone('#2d3550'), o = [];
  // The glow comes first, so post and lantern are drawn over it.
  if (s.l.lamps) o.push(s.glow(x, y - h, h * 0.75, '#ffd98a', 0.75));
  o.push(rect(x - h * 0.012, y - h * 0.92, h * 0.024, h * 0.92, c), rect(x - h * 0.035, y - h * 0.05, h * 0.07, h * 0.05, c, h * 0.01));
  o.push(poly([[x - h * 0.045, y - h * 1.03], [x + h * 0.045, y - h * 1.03], [x + h * 0.03, y - h * 0.92], [x - h * 0.03, y - h * 0.92]], s.l.lamps ? '#ffe9b0' : '#e8f1f5'), poly([[x - h * 0.06, y - h * 1.03], [x + h * 0.06, y - h * 1.03], [x, y - h * 1.09]], c));
  return o.join('');
}

export function plant(s, x, y, h, pot = '#d9795d', leaf = '#3f9a6b') {
  const o = [], l = s.tone(leaf);
  for (let i = 0; i < 9; i++) {
    // Nine leaves fan out around straight up. The middle one is 0.8 of `h` long and the outermost
    // 0.56.
    const a = -Math.PI / 2 + (i - 4) * 0.3, len = h * (0.8 - Math.abs(i - 4) * 0.06), ex = x + Math.cos(a) * len * 0.75, ey = y - h * 0.28 + Math.sin(a) * len, mx = (x + ex) / 2, my = (y - h * 0.28 + ey) / 2, w = h * 0.1;
    const nx = -Math.sin(a) * w, ny = Math.cos(a) * w;
    o.push(shape(`M${x} ${y - h * 0.25} Q${mx + nx} ${my + ny} ${ex} ${ey} Q${mx - nx} ${my - ny} ${x} ${y - h * 0.25} Z`, i % 2 ? l : lighter(l, 0.14)));
  }
  const p = s.tone(pot);
  // The pot is drawn after the leaves because their roots lie below its rim, at 0.25 of the height
  // against 0.32.
  o.push(poly([[x - h * 0.19, y - h * 0.32], [x + h * 0.19, y - h * 0.32], [x + h * 0.14, y], [x - h * 0.14, y]], p), rect(x - h * 0.21, y - h * 0.35, h * 0.42, h * 0.08, lighter(p, 0.12), h * 0.015));
  return o.join('');
}

export function steam(s, x, y, h) {
  return [0, 1, 2].map((i) => {
    // 12.56 is about two full turns, so the wisps are back at their start when the clip repeats.
    const k = Math.sin(s.t * 12.56 + i * 2) * h * 0.06, xx = x + (i - 1) * h * 0.17;
    return line(`M${xx} ${y} C${xx - h * 0.14 + k} ${y - h * 0.3} ${xx + h * 0.14 - k} ${y - h * 0.55} ${xx + k} ${y - h * (0.8 + i * 0.08)}`, '#ffffff', h * 0.05, 'opacity=".5"');
  }).join('');
}
