// The places of the town. Each draws itself in layers on any sheet, upright or wide, at any hour.
import { Sheet, cloud, darker, dot, group, hills, lamp, lighter, line, mix, oval, peak, pine, plant, poly, rect, shape, sky, steam, tree } from './draw.mjs';

const around = (list, r) => list[Math.floor(r() * list.length)];

/**
 * Scatters flat glints from y0 to the foot of the sheet and returns them as an array for s.add.
 * The 6.28 is about one full turn, so each glint swings out and back once while s.t goes from 0 to
 * 1.
 */
function ripples(s, y0, c, count = 26, x0 = -0.1, x1 = 1.1) {
  const o = [];
  for (let i = 0; i < count; i++) {
    // The power 1.4 crowds glints towards y0, where water is far off, and lets them spread and
    // widen lower down. With 26 glints, i = 13 gives k = 0.5 ** 1.4, about 0.38, so it sits 38% of
    // the way down with a width factor of about 1.07.
    const k = (i / count) ** 1.4, y = y0 + (s.H - y0) * k, w = s.u * s.between(3, 12) * (0.5 + k * 1.5), x = s.W * s.between(x0, x1) + Math.sin(s.t * 6.28 + i) * s.u * (0.5 + k * 2);
    o.push(rect(x, y, w, s.u * (0.18 + k * 0.45), c, s.u * 0.3, `opacity="${s.between(0.2, 0.55).toFixed(2)}"`));
  }
  return o;
}

/**
 * Stacks 22 strips of sun colour under x, from y0 downwards. x should be the sun's own x if the
 * glitter is to lie beneath it, as sea arranges.
 */
function sunPath(s, x, y0) {
  const o = [];
  for (let i = 0; i < 22; i++) {
    // Width grows with k while the sine factor shrinks it to between 0.2 and 1 of that. The 2.1
    // step in phase keeps neighbouring strips from pulsing together. The last strip, k = 21/22,
    // lands about 85% of the way from y0 to the foot.
    const k = i / 22, y = y0 + s.u * 0.6 + (s.H - y0) * k ** 1.3 * 0.9, w = s.u * (3 + k * 14) * (0.6 + 0.4 * Math.sin(s.t * 12.56 + i * 2.1));
    // Sideways sway is multiplied by k, so the strip at the horizon stays put under the sun and
    // the near ones wander. Opacity falls from 0.75 to about 0.27.
    o.push(rect(x - w / 2 + Math.sin(i * 5 + s.t * 6.28) * s.u * 2 * k, y, w, s.u * (0.25 + k * 0.55), s.l.sun, s.u * 0.4, `opacity="${(0.75 - k * 0.5).toFixed(2)}"`));
  }
  return o;
}

/**
 * The boat is drawn in its own units, with the mast top at -100 and the hull reaching 9 below
 * zero. Scaling by h / 100 therefore makes h the mast height above y, and the hull dips a little
 * under that line.
 */
function sailboat(s, x, y, h, sail = '#ffffff') {
  const c = s.tone('#b8473f');
  return group(x, y, h / 100, [
    poly([[-3, -92], [-3, -14], [-38, -14]], lighter(s.tone(sail), 0.1)), poly([[2, -98], [2, -14], [46, -14]], s.tone(sail)), rect(-2, -100, 2.5, 90, s.tone('#5b4636')),
    shape('M-46 -10 L52 -10 Q44 8 28 9 L-30 9 Q-42 4 -46 -10 Z', c), rect(-44, -8, 92, 3, lighter(c, 0.55)),
  ]);
}

/**
 * x and y are the foot of the trunk and h its height. lean shifts the crown sideways as a share of
 * h, so a negative lean bends the palm to the left. Returns one joined string, not an array.
 */
function palm(s, x, y, h, lean = 0.16) {
  // The trunk is 7% of h wide at the foot and 3% at the top. Its two curved sides use slightly
  // different control points so that it tapers as it bends.
  const t = s.tone('#8a6245'), g = s.tone('#2f9a72'), tx = x + h * lean, ty = y - h, o = [shape(`M${x - h * 0.035} ${y} Q${x + h * lean * 0.2} ${y - h * 0.6} ${tx - h * 0.015} ${ty} L${tx + h * 0.015} ${ty} Q${x + h * lean * 0.35} ${y - h * 0.55} ${x + h * 0.035} ${y} Z`, t)];
  for (let i = 0; i < 8; i++) {
    // The eight fronds fan from -1.18π to about 0.185π, so the outermost two on both sides start a
    // little below level. Vertical reach is squashed to 0.55 and then dropped by 0.14 of h, which
    // makes the tips hang. The sine sways the angle by at most 0.03 radians.
    const a = Math.PI * (-1.18 + i * 0.195) + Math.sin(s.t * 6.28 + i) * 0.03, l = h * 0.42, ex = tx + Math.cos(a) * l, ey = ty + Math.sin(a) * l * 0.55 + h * 0.14, cx = tx + Math.cos(a) * l * 0.6, cy = ty + Math.sin(a) * l * 0.8 - h * 0.06;
    // The frond goes out and back between the same two points. Only the control points differ, by
    // 0.12 of h, and that gap is the thickness of the leaf.
    o.push(shape(`M${tx} ${ty} Q${cx} ${cy - h * 0.03} ${ex} ${ey} Q${cx} ${cy + h * 0.09} ${tx} ${ty} Z`, i % 2 ? g : lighter(g, 0.13)));
  }
  o.push(dot(tx - h * 0.02, ty + h * 0.02, h * 0.022, darker(t, 0.2)), dot(tx + h * 0.025, ty + h * 0.025, h * 0.022, darker(t, 0.3)));
  return o.join('');
}

/**
 * The second argument holds the colours of the place, and a missing key takes its default. That is
 * why room and atelier can draw it with an empty object while scene passes a look.
 */
export const lake = (s, { rock = '#6f7fb5', woods = '#2f7a66' } = {}) => {
  // shore has to agree with the horizon of 0.6 given to sky below, or the sky and the foot of the
  // mountains come apart.
  const { W, H, u } = s, shore = H * 0.6;
  sky(s, { horizon: 0.6, sunX: s.between(0.2, 0.8), sunY: 0.22 });
  const far = [], near = [];
  // Five peaks stand about 26% of the width apart, from -2% to 102%, so the range runs off both
  // sides. The larger second number given to s.tone here, 0.5 against 0.2 for the near peaks, goes
  // with distance.
  for (let i = 0; i < 5; i++) far.push(peak(s, W * (i * 0.26 - 0.02 + s.between(-0.04, 0.04)), shore + u, u * s.between(44, 60), u * s.between(22, 32), s.tone(rock, 0.5)));
  s.add(0.2, far);
  for (const [x, k] of [[0.12, 1], [0.88, 0.92], [0.48, 0.7]]) near.push(peak(s, W * x, shore + u, u * 62 * k, u * 44 * k, s.tone(rock, 0.2)));
  s.add(0.35, near);
  // hills gives back both the drawing, svg, and the height of its edge at a given x, at. The pines
  // below use at to stand on the slope.
  const bank = hills(s, shore - u * 1.5, u * 1.6, 2, s.tone(woods, 0.22)), trees = [];
  // The feet are set 1.2 units below the edge of the bank. The trees are then added ahead of
  // bank.svg, so the bank covers their feet; swapping the two would leave the trunks showing over
  // the grass.
  for (let i = 0; i < 46; i++) { const x = W * (i / 42 - 0.05); trees.push(pine(x, bank.at(x) + u * 1.2, u * s.between(5, 10.5), s.tone(woods, 0.2 + s.r() * 0.12))); }
  s.add(0.45, trees, bank.svg);
  // In gold and dawn light the water takes a fixed mauve and the woods and sky no longer matter to
  // it. At other hours it borrows 30% of the last sky colour.
  const water = s.light === 'gold' || s.light === 'dawn' ? '#9c83a6' : mix(s.tone('#3f93c9', 0.12), s.l.sky.at(-1), 0.3);
  // The water starts one width left of the sheet and is three widths wide, which leaves spare on
  // both sides. Ripples and sun path start slightly below its upper edge so they don't spill onto
  // the bank.
  s.add(0.5, rect(-W, shore + u * 1.5, W * 3, H, s.fade([mix(water, s.l.haze, 0.55), water, darker(water, 0.28)])), ripples(s, shore + u * 2.5, lighter(water, 0.6)), sunPath(s, W * 0.5, shore + u * 2));
  const front = hills(s, H * 0.93, u * 2, 1.3, s.tone(darker(woods, 0.35))), o = [];
  // The big pines keep to the two sides, up to 16% and from 86% of the width, and leave the middle
  // open for the view.
  for (const x of [-0.02, 0.07, 0.16, 0.86, 0.95, 1.04]) o.push(pine(W * x, front.at(W * x) + u * 2, u * s.between(26, 40), s.tone(darker(woods, 0.22))));
  s.add(1, o, front.svg);
};

export const sea = (s, { sand = '#f4d9a6', water = '#21a0c4' } = {}) => {
  // sunX is drawn once and used twice, for the sun in sky and for sunPath, so the glitter falls
  // straight below the sun. hz is the same half height that sky gets as its horizon.
  const { W, H, u } = s, hz = H * 0.5, sunX = s.between(0.3, 0.7);
  sky(s, { horizon: 0.5, sunX, sunY: s.light === 'day' ? 0.15 : 0.37, sunSize: 1.25 });
  s.add(0.15, hills(s, hz - u * 3, u * 3, 1.2, s.tone('#5f8fb0', 0.55)).svg);
  // Gold and dawn ignore the look's water colour and use a fixed sea with a rosy near end instead
  // of a turquoise one.
  const warmSea = s.light === 'gold' || s.light === 'dawn', c = warmSea ? '#5c86a6' : s.tone(water, 0.05);
  s.add(0.25, rect(-W, hz, W * 3, H, s.fade([mix(c, s.l.haze, 0.5), c, warmSea ? '#c9a39a' : lighter(mix(c, '#7fe0d0', 0.5), 0.1)])), ripples(s, hz + u, '#ffffff', 34), sunPath(s, W * sunX, hz));
  // The near, larger boat moves 6 units for one of drift and the far one 3, so the nearer seems to
  // pass faster.
  s.add(0.4, sailboat(s, W * 0.24 + s.drift * u * 6, hz + u * 5, u * 12), sailboat(s, W * 0.74 + s.drift * u * 3, hz + u * 2, u * 6.5, '#ffd27f'));
  // Builds a filled strip with a wavy upper edge. The path starts and ends 9 below the sheet and
  // runs from -30% to 130% of the width, so neither the bottom nor the sides show a gap. One sine
  // moves with s.t and the other is a fixed swell.
  const wave = (y, op, col) => { let d = `M${-W * 0.3} ${H + 9}`; for (let i = -30; i <= 130; i += 2) d += ` L${(W * i) / 100} ${y + Math.sin(i * 0.11 + s.t * 6.28) * u * 1.2 + Math.sin(i * 0.05) * u * 2}`; return shape(`${d} L${W * 1.3} ${H + 9} Z`, col, `opacity="${op}"`); };
  const sd = s.tone(sand);
  // Three strips share the same wave and differ only in height, so the uncovered edges stay
  // parallel. On a sheet 1000 high the foam shows 12 deep and the wet sand 23 before the dry sand
  // covers the rest. Their order must stay from top to bottom.
  s.add(0.7, wave(H * 0.8, 0.65, '#ffffff'), wave(H * 0.812, 1, darker(sd, 0.1)), wave(H * 0.835, 1, s.fade([sd, lighter(sd, 0.15)])));
  const x = W * 0.3, y = H * 0.93, red = s.tone('#ef5d4e'), o = [oval(x + u * 4, y + u * 1.2, u * 13, u * 1.4, darker(sd, 0.3), 'opacity=".5"'), line(`M${x} ${y + u} L${x + u * 2.5} ${y - u * 18}`, s.tone('#f7f2e8'), u * 0.6)];
  // The canopy hangs at the top of the pole, and its scale of u lets the numbers inside be plain
  // units. The six panels are 4 wide at the rim, from -12 for the first to 12 for the last, and
  // meet at the point above the pole.
  o.push(group(x + u * 2.5, y - u * 18, u, [0, 1, 2, 3, 4, 5].map((i) => shape(`M0 -2 Q${-9 + i * 3.5} -1 ${-12 + i * 4} 6 Q${-10 + i * 4} 4.4 ${-8 + i * 4} 6 Q${-5 + i * 3} -1 0 -2 Z`, i % 2 ? '#fff8ec' : red)), 'transform-origin="0 0"'));
  o.push(rect(x + u * 5, y - u * 0.6, u * 13, u * 1.8, s.tone('#2f8fd0'), u * 0.5), rect(x + u * 8, y - u * 0.6, u * 2, u * 1.8, '#ffffff'), rect(x + u * 13, y - u * 0.6, u * 2, u * 1.8, '#ffffff'));
  s.add(0.9, o);
  // Both palms are rooted at the right edge and lean in. The larger one, 62 units high at -0.26,
  // carries its crown about 16 units to the left of its foot, back into the picture.
  s.add(1, palm(s, W * 1.02, H * 0.98, u * 62, -0.26), palm(s, W * 0.93, H * 1.02, u * 42, -0.2));
};

/**
 * Draws one block with its left foot at x, y, and returns a string. Kinds 1, 2 and 3 add a spire,
 * a stepped top or a dome; other numbers give a flat roof, so 0 and 4 from the callers are both
 * plain.
 */
function tower(s, x, y, w, h, c, far, kind) {
  // Windows are counted from the size, then stretched to fill it. A tower 8 units wide gets
  // round(8 / 1.9) = 4 columns of 8 / 4.6, about 1.74 units; the extra 0.6 and 0.8 in the divisors
  // leave a margin at the walls and the foot. At least two columns are kept.
  const b = s.tone(c, far), o = [], lit = '#ffe19a', glass = mix(b, s.l.sky[1], 0.45), cols = Math.max(2, Math.round(w / (s.u * 1.9))), rows = Math.round(h / (s.u * 2.7)), gw = w / (cols + 0.6), gh = h / (rows + 0.8);
  if (kind === 1) o.push(poly([[x + w * 0.2, y - h], [x + w * 0.5, y - h - w * 0.75], [x + w * 0.8, y - h]], darker(b, 0.08)), rect(x + w * 0.49, y - h - w * 1.5, w * 0.025, w * 0.8, darker(b, 0.1)));
  if (kind === 2) o.push(rect(x + w * 0.15, y - h - s.u * 2.2, w * 0.7, s.u * 2.4, lighter(b, 0.08)), rect(x + w * 0.3, y - h - s.u * 4, w * 0.4, s.u * 2, b));
  // The dome's foot lies 1 below the roof line, under the body drawn next, so no thin line of sky
  // shows between them.
  if (kind === 3) o.push(shape(`M${x} ${y - h + 1} Q${x + w / 2} ${y - h - w * 0.62} ${x + w} ${y - h + 1} Z`, lighter(b, 0.1)));
  // The body comes after the roof pieces to cover their lower edges, and goes 2 below y to tuck
  // into whatever is drawn there. The dark strip on the right 26% gives the block a shaded side.
  o.push(rect(x, y - h, w, h + 2, s.fade([lighter(b, 0.09), b], { x1: 0, y1: 0, x2: 0.3, y2: 1 })), rect(x + w * 0.74, y - h, w * 0.26, h + 2, darker(b, 0.13), 0, 'opacity=".55"'));
  for (let i = 0; i < cols; i++) for (let j = 0; j < rows; j++) {
    // The hour sets how many windows are lit, and then about 6% are flipped. With even draws by
    // day, 0.06 lit becomes 0.94 * 0.06 + 0.06 * 0.94, about 11%. Two numbers are drawn per window
    // at every hour.
    const on = s.r() < (s.l.stars ? 0.5 : s.l.lamps ? 0.42 : 0.06), f = s.r() > 0.06 ? on : !on;
    o.push(rect(x + gw * (i + 0.5), y - h + gh * (j + 0.6), gw * 0.62, gh * 0.55, f ? lit : glass, s.u * 0.08, `opacity="${f ? 0.92 : 0.55}"`));
  }
  return o.join('');
}

export const skyline = (s, { walls = ['#7d8fb8', '#a98fb5', '#c79a8c', '#6fa0ad'], river = true } = {}) => {
  // With a river the town stands higher, at 0.7, to leave room for water. Without one it stands at
  // 0.86 and a road fills the strip below.
  const { W, H, u } = s, base = H * (river ? 0.7 : 0.86);
  sky(s, { horizon: 0.72, sunX: s.between(0.25, 0.75), sunY: 0.3, sunSize: 1.15 });
  // Three rows go from back to front. The rear towers are the tallest and narrowest so that they
  // rise above the rows in front, and far falls from 0.66 to 0.12 as depth rises.
  for (const [far, hMin, hMax, wMin, wMax, depth] of [[0.66, 20, 44, 6, 10, 0.2], [0.4, 14, 36, 7, 12, 0.35], [0.12, 8, 22, 9, 15, 0.5]]) {
    const o = [];
    // The gap may be as low as -0.5 units, so towers can overlap slightly. The narrowest is 6
    // units wide, so x still moves on and the loop ends. The last number, 0 to 4, chooses the
    // roof.
    for (let x = -W * 0.15; x < W * 1.15;) { const w = u * s.between(wMin, wMax), h = u * s.between(hMin, hMax); o.push(tower(s, x, base, w, h, s.pick(walls), far, Math.floor(s.r() * 5))); x += w + u * s.between(-0.5, 1.6); }
    s.add(depth, o);
  }
  const g = s.tone('#3f8f6f'), trees = [];
  for (let i = 0; i < 22; i++) trees.push(tree(s, W * (i / 19 - 0.05), base + u * 0.6, u * s.between(5, 8), lighter(g, s.r() * 0.12)));
  s.add(0.6, trees, rect(-W, base, W * 3, u * 1.8, s.tone('#c9c2b4')));
  if (river) {
    // Counting from the end of the sky colours picks a tint near the horizon however long the list
    // is, provided it has at least two.
    const w = mix(s.tone('#3f86b8', 0.1), s.l.sky.at(-2), 0.35);
    s.add(0.65, rect(-W, base + u * 1.6, W * 3, H, s.fade([lighter(w, 0.15), darker(w, 0.3)])));
    const glow = [];
    // Sixteen broken reflections of seven dashes hang below the bank. Down the column the dashes
    // narrow from 1.6 to 0.76 units and fade from 0.5 to 0.14, while the sine shakes them sideways
    // out of step.
    for (let i = 0; i < 16; i++) { const x = W * s.between(0, 1); for (let j = 0; j < 7; j++) glow.push(rect(x + Math.sin(j * 3 + s.t * 12) * u * 0.7, base + u * (3 + j * 2.1), u * (1.6 - j * 0.14), u * 0.55, s.l.lamps ? '#ffdc94' : '#ffffff', u * 0.3, `opacity="${(0.5 - j * 0.06).toFixed(2)}"`)); }
    s.add(0.65, glow, ripples(s, base + u * 3, lighter(w, 0.5), 24));
    s.add(0.8, sailboat(s, W * 0.3 + s.drift * u * 9, H * 0.87, u * 13));
  } else s.add(0.7, rect(-W, base + u * 1.5, W * 3, H, s.tone('#56607d')), [...Array(9)].map((_, i) => rect(W * (i * 0.14 - 0.1), H * 0.935, W * 0.07, u * 0.7, '#ffffff', 0, 'opacity=".55"')));
  s.add(1, [0.06, 0.94].map((x) => lamp(s, W * x, H * 1.01, u * 32)));
};

/**
 * Draws a house front with its left foot at x, y and returns a string. Roof, wall, windows, door
 * and shop are painted in that order, since later ones cover the edges of earlier ones.
 */
function townhouse(s, x, y, w, h, c, far = 0) {
  // Style 0 is a gable and 1 a curved, stepped front; 2 and 3 both lead to the sloped roof with
  // chimney and dormer, which makes it twice as likely. A house 40 units high gets round(28.8 /
  // 8.5) = 3 rows of windows, and low ones still get 2.
  const b = s.tone(c, far), trim = lighter(b, 0.6), roof = s.tone(s.pick(['#b8553f', '#9c4a3c', '#5a6480', '#c4694a']), far), o = [], style = Math.floor(s.r() * 4), cols = w > s.u * 15 ? 3 : 2, rows = Math.max(2, Math.round((h * 0.72) / (s.u * 8.5)));
  if (style === 0) o.push(poly([[x - w * 0.03, y - h], [x + w / 2, y - h - w * 0.52], [x + w * 1.03, y - h]], roof), dot(x + w / 2, y - h - w * 0.17, w * 0.075, trim), dot(x + w / 2, y - h - w * 0.17, w * 0.05, s.l.lamps ? '#ffe19a' : darker(b, 0.4)));
  else if (style === 1) o.push(shape(`M${x} ${y - h + 1} L${x} ${y - h - w * 0.12} L${x + w * 0.16} ${y - h - w * 0.12} L${x + w * 0.16} ${y - h - w * 0.3} Q${x + w * 0.5} ${y - h - w * 0.66} ${x + w * 0.84} ${y - h - w * 0.3} L${x + w * 0.84} ${y - h - w * 0.12} L${x + w} ${y - h - w * 0.12} L${x + w} ${y - h + 1} Z`, b), dot(x + w / 2, y - h - w * 0.22, w * 0.07, trim));
  else o.push(poly([[x - w * 0.03, y - h + 1], [x + w * 0.1, y - h - w * 0.3], [x + w * 0.9, y - h - w * 0.3], [x + w * 1.03, y - h + 1]], roof), rect(x + w * 0.68, y - h - w * 0.45, w * 0.11, w * 0.24, darker(roof, 0.2)), rect(x + w * 0.24, y - h - w * 0.23, w * 0.17, w * 0.18, trim, s.u * 0.2), rect(x + w * 0.265, y - h - w * 0.205, w * 0.12, w * 0.15, s.l.lamps ? '#ffe19a' : darker(b, 0.45)));
  // The wall hides the lower edge of the roof, and the pale cornice, slightly wider than the wall,
  // hides the join.
  o.push(rect(x, y - h, w, h, s.fade([lighter(b, 0.08), b])), rect(x - w * 0.015, y - h - s.u * 0.4, w * 1.03, s.u * 1.1, trim));
  // The window rows share the upper 74% of the wall and leave the ground floor for door and shop.
  // A house 18 units wide has 3 columns of 6, so windows are 2.64 wide and about 4.2 high.
  const ww = (w / cols) * 0.44, wh = ww * 1.6, floor = (h * 0.74) / rows;
  for (let j = 0; j < rows; j++) for (let i = 0; i < cols; i++) {
    // The draw for a lit window only happens when the lamps are on, because the && stops before it
    // otherwise.
    const wx = x + (w / cols) * (i + 0.5) - ww / 2, wy = y - h + floor * (j + 0.28), lit = s.l.lamps && s.r() < 0.6, glass = lit ? '#ffdf95' : mix(darker(b, 0.5), s.l.sky[1], 0.4);
    // The trim goes in first as a slightly larger plate, and the glass on top leaves it showing as
    // a frame. The last two strips are the bars.
    o.push(rect(wx - ww * 0.12, wy - ww * 0.12, ww * 1.24, wh + ww * 0.24, trim, s.u * 0.15), rect(wx, wy, ww, wh, glass), rect(wx + ww * 0.46, wy, ww * 0.08, wh, trim), rect(wx, wy + wh * 0.36, ww, ww * 0.07, trim));
    if (s.r() < 0.4) { const sh = s.tone('#3f7f86', far); o.push(rect(wx - ww * 0.52, wy - ww * 0.05, ww * 0.38, wh * 1.04, sh), rect(wx + ww * 1.14, wy - ww * 0.05, ww * 0.38, wh * 1.04, sh)); }
    // Half the windows get a flower box. Its five dots run from one edge of the window to the
    // other, with green at the odd places and a freshly picked bloom colour at the even ones.
    if (s.r() < 0.5) { o.push(rect(wx - ww * 0.16, wy + wh, ww * 1.32, ww * 0.22, s.tone('#8a5a44', far))); for (let k = 0; k < 5; k++) o.push(dot(wx + ww * (k * 0.25), wy + wh - ww * 0.02, ww * 0.15, s.tone(k % 2 ? '#58a860' : s.pick(['#f0638a', '#ffb03a', '#ffffff']), far))); }
  }
  // The door lands left or right by chance, and the shop window takes the other side. With the
  // door at 14% to 34% of the width the shop runs from 46% to 88%; with the door at 64% it runs
  // from 10% to 52%, so they don't meet.
  const dw = w * 0.2, dh = h * 0.2, door = s.tone(s.pick(['#2f5f7f', '#7a3f3a', '#3f6f55', '#4a3f6f']), far), dx = x + w * (s.r() < 0.5 ? 0.14 : 0.64), sx = dx < x + w / 2 ? x + w * 0.46 : x + w * 0.1;
  o.push(shape(`M${dx - dw * 0.12} ${y} L${dx - dw * 0.12} ${y - dh} Q${dx + dw / 2} ${y - dh * 1.5} ${dx + dw * 1.12} ${y - dh} L${dx + dw * 1.12} ${y} Z`, trim), shape(`M${dx} ${y} L${dx} ${y - dh} Q${dx + dw / 2} ${y - dh * 1.4} ${dx + dw} ${y - dh} L${dx + dw} ${y} Z`, door), dot(dx + dw * 0.8, y - dh * 0.5, dw * 0.06, '#ffd27f'));
  const aw = s.tone(s.pick(['#e2574c', '#2f8fd0', '#3f9a6b', '#f0a030']), far), sw = w * 0.42;
  o.push(rect(sx, y - dh * 1.05, sw, dh * 0.85, trim), rect(sx + sw * 0.05, y - dh * 1, sw * 0.9, dh * 0.74, s.l.lamps ? '#ffe6ab' : mix(darker(b, 0.35), s.l.sky[1], 0.45)));
  // Six strips make the awning, with a rounded lower edge on each. It comes after the shop window
  // because it hangs down over the top of the glass.
  for (let k = 0; k < 6; k++) o.push(shape(`M${sx + (sw / 6) * k} ${y - dh * 1.28} L${sx + (sw / 6) * (k + 1)} ${y - dh * 1.28} L${sx + (sw / 6) * (k + 1)} ${y - dh * 0.95} Q${sx + (sw / 6) * (k + 0.5)} ${y - dh * 0.82} ${sx + (sw / 6) * k} ${y - dh * 0.95} Z`, k % 2 ? '#fff6e8' : aw));
  return o.join('');
}

export const oldTown = (s, { walls = ['#f2c14e', '#e98a5b', '#e8b7a0', '#7fb3a6', '#d96c5f', '#8fb4d9', '#f4e1c1'] } = {}) => {
  // row builds one street of houses side by side at ground height y. far goes to the colours, k
  // scales the houses, and upright sheets get taller houses than wide ones.
  const { W, H, u } = s, base = H * 0.78, row = (y, far, k, depth) => {
    const o = []; let last;
    // The inner loop picks again until the colour differs from the house before. walls must
    // therefore hold at least two different colours, or the second house would keep it picking for
    // ever.
    for (let x = -W * 0.16; x < W * 1.16;) { let c; do c = s.pick(walls); while (c === last); last = c; const w = u * s.between(14, 20) * k; o.push(townhouse(s, x, y, w, u * s.between(36, 47) * k * (H > W ? 1.12 : 0.86), c, far)); x += w; }
    s.add(depth, o);
  };
  sky(s, { horizon: 0.78, sunX: 0.72, sunY: H > W ? 0.17 : 0.14 });
  const t = s.tone('#c77f5f', 0.4), tx = W * 0.3, ty = H * 0.78;
  // The clock tower appears only on upright sheets. It is added before both streets so that the
  // houses stand in front of its foot.
  if (H > W) s.add(0.25, rect(tx, ty - u * 78, u * 9, u * 80, t), poly([[tx - u, ty - u * 78], [tx + u * 4.5, ty - u * 95], [tx + u * 10, ty - u * 78]], s.tone('#3f8f86', 0.35)), dot(tx + u * 4.5, ty - u * 71, u * 3, '#fff6df'), line(`M${tx + u * 4.5} ${ty - u * 73} V${ty - u * 71} H${tx + u * 6}`, '#45506e', u * 0.4));
  // The rear street stands 8 units higher at 0.8 of the size, so its roofs look over the front
  // street, which is added after it.
  row(base - u * 8, 0.38, 0.8, 0.35);
  row(base, 0, 1, 0.55);
  const g = s.tone('#cbb9a6'), o = [rect(-W, base, W * 3, H, s.fade([darker(g, 0.12), lighter(g, 0.12)]))];
  // Rows of paving get taller and wider towards the viewer: the step goes from 3 units at j = 0 to
  // about 10 at j = 8. Odd rows start half a step over, as in brickwork, and every third row is
  // darker.
  for (let j = 0; j < 9; j++) { const k = j / 9, y = base + (H - base) * k ** 1.4, step = u * (3 + k * 8); for (let x = -W * 0.2 + (j % 2) * step * 0.5; x < W * 1.2; x += step) o.push(rect(x, y + u * 0.3, step * 0.9, (u * (1.1 + k * 3.4)), j % 3 ? lighter(g, 0.08) : darker(g, 0.06), u * (0.4 + k), 'opacity=".6"')); }
  s.add(0.6, o);
  const px = W * 0.72, py = H * 0.91, table = s.tone('#3a4a66'), um = s.tone('#e2574c');
  // Shadow, pole, canopy, table and stools are added from back to front. The two stools are one
  // drawing mirrored by d, -1 for the left and 1 for the right.
  s.add(0.85, oval(px, py + u, u * 12, u * 1.6, darker(g, 0.4), 'opacity=".45"'), line(`M${px} ${py} V${py - u * 22}`, s.tone('#efe6d6'), u * 0.6), shape(`M${px - u * 13} ${py - u * 17} Q${px} ${py - u * 31} ${px + u * 13} ${py - u * 17} Q${px + u * 6.5} ${py - u * 19} ${px} ${py - u * 17} Q${px - u * 6.5} ${py - u * 19} ${px - u * 13} ${py - u * 17} Z`, um), shape(`M${px - u * 4.6} ${py - u * 17.6} Q${px - u * 4} ${py - u * 23} ${px} ${py - u * 24} Q${px + u * 4} ${py - u * 23} ${px + u * 4.6} ${py - u * 17.6} Q${px} ${py - u * 17.6} ${px - u * 4.6} ${py - u * 17.6} Z`, '#fff6e8', 'opacity=".9"'), oval(px, py - u * 8, u * 6.5, u * 1.2, '#fff8ee'), line(`M${px} ${py - u * 7} V${py} M${px - u * 3} ${py + u * 0.4} H${px + u * 3}`, table, u * 0.6), [-1, 1].map((d) => [rect(px + d * u * 9 - u * 2.4, py - u * 5, u * 4.8, u * 0.9, s.tone('#2f8fd0')), line(`M${px + d * u * 11.2} ${py - u * 11} V${py} M${px + d * u * 7} ${py - u * 4.6} V${py}`, table, u * 0.5)]));
  s.add(1, lamp(s, W * 0.1, H * 0.99, u * 40));
};

export const hillside = (s, { greens = ['#8fc46a', '#5fa860', '#b9cf5f', '#3f8f64'], crop = '#d9a53f' } = {}) => {
  const { W, H, u } = s;
  sky(s, { horizon: 0.62, sunX: s.between(0.2, 0.8), sunY: 0.24 });
  // Drawn in units where the crown is at -100, so h is the height above the basket's rim. Five
  // panels share the crown and spread from -46 to 46 at the widest line. x enters the phase of the
  // bobbing, so balloons at different places rise out of step.
  const balloon = (x, y, h, a, b) => group(x, y + Math.sin(s.t * 6.28 + x) * u, h / 100, [0, 1, 2, 3, 4].map((i) => shape(`M0 -100 Q${-72 + i * 29} -100 ${-46 + i * 18.4} -44 L${-10 + i * 4} -12 L${-6 + i * 4} -12 L${-46 + (i + 1) * 18.4} -44 Q${-72 + (i + 1) * 29} -100 0 -100 Z`, i % 2 ? s.tone(b, 0.1) : s.tone(a, 0.1))).concat(rect(-8, -2, 16, 11, s.tone('#8a5a3c'), 2), line('M-9 -12 L-7 -2 M9 -12 L7 -2', s.tone('#6a4a3c'), 1)));
  s.add(0.2, hills(s, H * 0.56, u * 4, 1.2, s.tone('#7f9fc4', 0.5)).svg, balloon(W * 0.24, H * 0.37, u * 22, '#ef5d4e', '#ffd27f'), balloon(W * 0.62, H * 0.27, u * 13, '#2f8fd0', '#ffffff'), balloon(W * 0.83, H * 0.42, u * 9, '#f0a030', '#7f5fc0'));
  // Both lists are read by the same index, one entry per hill from far to near, and must stay the
  // same length.
  const tones = [0.42, 0.28, 0.14, 0], ys = [0.6, 0.68, 0.78, 0.9];
  ys.forEach((y, i) => {
    const c = s.tone(greens[i % greens.length], tones[i]), h = hills(s, H * y, u * (4 + i), 0.8 + i * 0.1, s.fade([lighter(c, 0.14), c])), o = [h.svg];
    // The hill's own outline is used again as a clip for its furrows. Its fill is stripped first,
    // since only the shape matters there. The third hill, i = 2, carries the crop colour.
    const clip = s.clip(h.svg.replace(/fill="[^"]*"/, '')), rows = [], rc = i === 2 ? s.tone(crop, tones[i]) : darker(c, 0.12), cx = W * s.between(0.2, 0.8);
    // The furrows fan out towards the viewer: neighbours are 2 units apart at the top and 14 at
    // the bottom, which reads as perspective. The farthest hill, i = 0, gets none.
    if (i) for (let k = -16; k < 17; k++) rows.push(line(`M${cx + k * u * 2} ${H * y - u * 9} Q${cx + k * u * 5} ${H * y + u * 10} ${cx + k * u * 14} ${H * y + u * 42}`, rc, u * (i === 2 ? 1 : 0.5), `opacity="${i === 2 ? 0.75 : 0.4}"`));
    if (rows.length) o.push(`<g clip-path="${clip}">${rows.join('')}</g>`);
    const behind = [];
    // Nearer hills carry fewer but larger trees, from seven on the first to four on the last. They
    // stand 0.8 units below the edge and are added before the hill, which hides their feet.
    for (let k = 0; k < 7 - i; k++) { const x = W * s.r(); behind.push(tree(s, x, h.at(x) + u * 0.8, u * s.between(5, 8) * (1 + i * 0.35), s.tone(s.pick(['#3f8f5f', '#5fa050', '#2f7f6f']), tones[i]))); }
    // The farmhouse stands on the second hill only. Its floor is 1.5 units below the edge at x, so
    // the hill covers the uneven meeting of wall and slope.
    if (i === 1) {
      const x = W * 0.68, gy = h.at(x) + u * 1.5, wl = s.tone('#fff3e0', 0.1), rf = s.tone('#c4553f', 0.1);
      behind.push(rect(x, gy - u * 8, u * 13, u * 9, wl), poly([[x - u, gy - u * 8], [x + u * 3, gy - u * 14], [x + u * 10.5, gy - u * 14], [x + u * 14, gy - u * 8]], rf), [2, 6, 10].map((k) => rect(x + u * k, gy - u * 6, u * 1.7, u * 2.5, s.l.lamps ? '#ffdf95' : '#5f7f9f')), rect(x + u * 3, gy - u * 16.5, u * 1.5, u * 4, darker(rf, 0.2)));
    }
    s.add(0.35 + i * 0.2, behind, o);
  });
  // Each stem is drawn relative to its foot and ends h above it, where the flower dot is set. Both
  // need the same x, y and h to stay joined.
  const f = []; for (let i = 0; i < 60; i++) { const x = W * s.between(-0.05, 1.05), y = H * s.between(0.93, 1.01), h = u * s.between(2, 5); f.push(line(`M${x} ${y} q${h * 0.1} ${-h * 0.5} 0 ${-h}`, s.tone('#2f7f50'), u * 0.25), dot(x, y - h, u * s.between(0.5, 1), s.tone(s.pick(['#ff6f7f', '#ffd23f', '#ffffff', '#a06fe0'])))); }
  s.add(1, f);
};

export const dunes = (s, { sand = '#e8a25f' } = {}) => {
  const { W, H, u } = s;
  sky(s, { horizon: 0.6, sunX: s.between(0.3, 0.7), sunY: 0.32, sunSize: 1.7, clouds: 3 });
  [[0.56, 0.5], [0.62, 0.32], [0.71, 0.16], [0.84, 0]].forEach(([y, far], i) => {
    // Nearer dunes turn redder, with 0, 12, 24 and 36% of the second colour. As in hillside, the
    // outline without its fill becomes a clip.
    const c = s.tone(mix(sand, '#c9603f', i * 0.12), far), h = hills(s, H * y, u * (5 + i * 1.6), 0.7, s.fade([lighter(c, 0.25), c, darker(c, 0.12)])), clip = s.clip(h.svg.replace(/fill="[^"]*"/, '')), sh = s.between(0.1, 0.8) * W;
    // The shade is a large shape with one curved side starting at sh. It reaches well beyond the
    // dune, and the clip cuts it to the slope.
    s.add(0.25 + i * 0.22, h.svg, `<g clip-path="${clip}">${shape(`M${sh} ${H * y - u * 12} Q${sh + u * 24} ${H * y + u * 5} ${sh - u * 8} ${H * y + u * 34} L${sh + u * 95} ${H * y + u * 34} L${sh + u * 90} ${H * y - u * 12} Z`, darker(c, 0.22), 'opacity=".38"')}</g>`);
    // The caravan belongs to the second dune. Its depth of 0.5 lies between that dune, 0.47, and
    // the next, 0.69.
    if (i === 1) {
      const x0 = W * 0.3 + s.drift * u * 3, k = u / 10, cc = s.tone('#6f3f3a', 0.05), camel = 'M0 0 L3 -24 Q0 -36 10 -38 Q14 -52 22 -40 Q28 -54 36 -40 Q44 -38 48 -44 L54 -60 Q62 -66 68 -58 L60 -55 L54 -34 Q50 -26 44 -24 L46 0 L42 0 L40 -22 L14 -22 L6 0 Z';
      // Each camel looks up the ground under its own legs after the drift is added, so the line
      // follows the slope as it moves. A camel is about 7.8 units long and they start 9.5 apart,
      // which keeps them from touching.
      s.add(0.5, [0, 1, 2].map((n) => { const x = x0 + n * u * 9.5; return group(x, h.at(x + u * 2) + u * 0.9, k * 1.15, shape(camel, cc)); }));
    }
  });
  // Trunk, two bent arms, a light stripe and a flower, each measured as a share of h from the foot
  // at x, y. The stripe comes after the trunk so that it lies on top.
  const g = s.tone('#3f8f6f'), cactus = (x, y, h) => [line(`M${x} ${y} V${y - h}`, g, h * 0.15), line(`M${x} ${y - h * 0.38} H${x - h * 0.26} V${y - h * 0.68}`, g, h * 0.1), line(`M${x} ${y - h * 0.5} H${x + h * 0.25} V${y - h * 0.84}`, g, h * 0.1), line(`M${x - h * 0.025} ${y - h * 0.06} V${y - h * 0.97}`, lighter(g, 0.25), h * 0.015), dot(x, y - h * 1.07, h * 0.045, '#ff7f9f')];
  s.add(1, cactus(W * 0.86, H * 0.97, u * 30), cactus(W * 0.12, H * 1.0, u * 20), cactus(W * 0.97, H * 1.01, u * 15));
};

export const park = (s, { leaves = ['#6fb86a', '#4fa070', '#93c95f'], grass = '#7fc06a' } = {}) => {
  const { W, H, u } = s, base = H * 0.62;
  sky(s, { horizon: 0.62, sunX: 0.6, sunY: 0.26 });
  // The towers stand 3 units below base so that the lawn and trees added later cover their feet.
  const b = []; for (let x = -W * 0.1; x < W * 1.1;) { const w = u * s.between(6, 11); b.push(tower(s, x, base + u * 3, w, u * s.between(14, 32), s.pick(['#8fa3c4', '#b59fb5', '#c9ab98']), 0.58, Math.floor(s.r() * 5))); x += w + u; }
  s.add(0.2, b);
  // Spreads count trees over a little more than the width. The random shift is at most 0.6 of a
  // place, so they stay in order without looking planted in a line.
  const row = (y, far, hMin, hMax, count, depth) => s.add(depth, [...Array(count)].map((_, i) => tree(s, W * ((i + s.r() * 0.6) / count * 1.15 - 0.05), y + u * s.r() * 1.4, u * s.between(hMin, hMax), s.tone(s.pick(leaves), far))));
  row(base + u * 2, 0.34, 11, 17, 14, 0.3);
  const g = s.tone(grass);
  // The lawn goes between the two rows of trees: it covers the feet of the far row, and the near
  // row then stands on it.
  s.add(0.4, hills(s, base + u * 1.5, u, 1, s.fade([mix(g, s.l.haze, 0.25), g, darker(g, 0.2)])).svg);
  row(base + u * 7, 0.16, 17, 25, 7, 0.45);
  const pth = s.tone('#efdcbc'), px = W * 0.5;
  // The path is 2.6 units wide where it starts and 60 where it leaves the sheet, and the bends
  // between make it wind. The pond takes its upper colour from the sky.
  s.add(0.5, shape(`M${px - u} ${base + u * 3} Q${px + u * 20} ${base + u * 14} ${px - u * 4} ${base + u * 25} Q${px - u * 30} ${base + u * 36} ${px - u * 34} ${H + 9} L${px + u * 26} ${H + 9} Q${px + u * 10} ${base + u * 38} ${px + u * 17} ${base + u * 25} Q${px + u * 30} ${base + u * 12} ${px + u * 1.6} ${base + u * 3} Z`, s.fade([mix(pth, s.l.haze, 0.3), pth])), oval(W * 0.2, base + u * 14, u * 15, u * 2.6, s.fade([s.l.sky.at(-2), s.tone('#4fa0c9')])), oval(W * 0.2, base + u * 13.7, u * 9, u * 0.4, '#ffffff', 'opacity=".5"'));
  const x = W * 0.76, y = H * 0.86, wd = s.tone('#b8744a'), ir = s.tone('#34405c');
  // The seat and the slats are laid down before the legs, so the iron uprights run across the
  // wood.
  s.add(0.75, oval(x + u * 9, y + u * 0.6, u * 13, u * 1.2, darker(g, 0.4), 'opacity=".45"'), [0, 1, 2].map((i) => rect(x, y - u * (10.8 - i * 1.9), u * 18, u * 1.3, lighter(wd, i * 0.06), u * 0.3)), rect(x - u * 0.8, y - u * 4.6, u * 19.6, u * 1.5, lighter(wd, 0.15), u * 0.3), line(`M${x + u * 2} ${y - u * 11} V${y} M${x + u * 16} ${y - u * 11} V${y}`, ir, u * 0.6));
  s.add(0.75, lamp(s, W * 0.7, H * 0.83, u * 30), lamp(s, W * 0.33, base + u * 12, u * 15));
  const big = s.tone(s.pick(leaves)), f = [];
  for (let i = 0; i < 70; i++) f.push(dot(W * s.between(-0.05, 1.05), H * s.between(0.94, 1.01), u * s.between(0.4, 1), s.tone(s.pick(['#ffffff', '#ffd23f', '#ff8fa8'])), 'opacity=".9"'));
  // This tree is 64 units high and rooted below the left corner, so it frames the view from the
  // side.
  s.add(1, f, tree(s, W * 0.03, H * 1.02, u * 64, darker(big, 0.08)));
};

export const camp = (s, { aurora = true, woods = '#1f5f63' } = {}) => {
  const { W, H, u } = s, base = H * 0.7;
  // With an aurora the clouds are set to 0, leaving the sky clear for the bands.
  sky(s, { horizon: 0.7, sunX: 0.8, sunY: 0.13, sunSize: 0.7, clouds: aurora ? 0 : 3 });
  if (aurora) {
    const o = [];
    // The fields are height, lower colour, upper colour, phase and length. Different phases keep
    // the three bands from folding alike.
    for (const [y, c, top, k, len] of [[0.4, '#6f7fff', '#c07fff', 2, 26], [0.34, '#3fffb0', '#5fc0ff', 0, 34], [0.27, '#7fffd0', '#c07fff', 4.2, 22]]) {
      // The stops carry a number with the colour, and it is 0 at both ends, so a strip has no hard
      // top or bottom edge.
      const fill = s.fade([[top, 0], [top, 0.1], [c, 0.25], [c, 0]]), n = 150;
      for (let i = 0; i < n; i++) {
        // Slow sines fold the band and faster ones change its length. The product of two sines
        // stays between -1 and 1, so h lies between 0.3 and 1 of the full length and cannot turn
        // negative.
        const t = i / n, x = W * (t * 1.3 - 0.15) + Math.sin(t * 9 + k) * u * 5, yy = H * y + Math.sin(t * 7 + k + s.t * 6.28) * u * 7 + Math.sin(t * 17 + k) * u * 2, h = u * len * (0.65 + 0.35 * Math.sin(t * 31 + k * 3 + s.t * 6.28) * Math.sin(t * 12 + k));
        // The strips are 2.2 units wider than their spacing. The overlap is what melts 150 of them
        // into one curtain.
        o.push(rect(x, yy - h, (W * 1.3) / n + u * 2.2, h, fill));
      }
    }
    s.add(0.1, o);
  }
  s.add(0.2, [0.1, 0.42, 0.78, 1.02].map((x) => peak(s, W * x, base, u * s.between(50, 66), u * s.between(24, 38), s.tone('#7f8fc4', 0.3))));
  for (const [y, far, a, b2, d] of [[base - u, 0.24, 7, 14, 0.35], [base + u * 4, 0.1, 12, 22, 0.5]]) { const h = hills(s, y, u * 1.5, 1, s.tone(woods, far)); s.add(d, [...Array(34)].map((_, i) => { const x = W * (i / 30 - 0.05); return pine(x, h.at(x) + u, u * s.between(a, b2), s.tone(woods, far)); }), h.svg); }
  const g = s.tone('#3f7f6a'), x = W * 0.52, y = H * 0.88;
  // Both glows come first so that they light the ground and not the canvas. The first is centred
  // 24 units left of the tent, where the fire is put below. The tent colours skip s.tone and so
  // keep their brightness at any hour.
  s.add(0.7, hills(s, H * 0.8, u * 1.5, 1, s.fade([lighter(g, 0.08), darker(g, 0.25)])).svg, s.glow(x - u * 24, y, u * 34, '#ffb45f', 0.65), s.glow(x + u * 2, y - u * 7, u * 26, '#ffcf7f', 0.5), poly([[x, y - u * 20], [x - u * 17, y], [x + u * 9, y]], '#ffb347'), poly([[x, y - u * 20], [x + u * 9, y], [x + u * 22, y - u * 2.5]], '#e0743f'), poly([[x - u * 0.8, y - u * 15], [x - u * 7, y], [x + u * 2.5, y]], '#fff0c4'), line(`M${x} ${y - u * 20} L${x - u * 21} ${y + u * 0.5} M${x} ${y - u * 20} L${x + u * 27} ${y}`, '#f5e6c9', u * 0.2));
  // fx must match the centre of the first glow above. 37.7 is about six turns, so the flames
  // flicker six times while s.t goes from 0 to 1, between 0.92 and 1.08 of their height.
  const fx = x - u * 24, fl = 1 + Math.sin(s.t * 37.7) * 0.08;
  // Three flames lie inside one another, largest first. Only the tip uses fl, so the fire leaps
  // while its base stays still; the largest stands 8 * 1.25 = 10 units high. The crossed logs go
  // over the base.
  s.add(0.7, [['#ff7a3f', 8], ['#ffb03f', 5.6], ['#fff0a0', 3]].map(([c, k]) => shape(`M${fx} ${y - u * k * fl * 1.25} Q${fx + u * k * 0.62} ${y - u * k * 0.45} ${fx + u * k * 0.36} ${y} L${fx - u * k * 0.36} ${y} Q${fx - u * k * 0.6} ${y - u * k * 0.5} ${fx} ${y - u * k * fl * 1.25} Z`, c)), line(`M${fx - u * 4.5} ${y + u * 0.8} L${fx + u * 4.5} ${y - u * 0.4} M${fx - u * 4.5} ${y - u * 0.4} L${fx + u * 4.5} ${y + u * 0.8}`, '#6a4030', u * 1.2));
  s.add(1, [-0.02, 0.09, 0.93, 1.03].map((k) => pine(W * k, H * 1.02, u * s.between(38, 58), s.tone(darker(woods, 0.35)))));
};

// --- indoors: the window shows one of the places above

function room(s, wall, floor, view, { wx = 0.5, wy = 0.3, ww = 0.62, wh = 0.36, frame = '#fff8ee' } = {}) {
  // warm ties indoor colours to the hour. With lamps on they take 28% of a violet, otherwise only
  // 8% of the last sky colour.
  const { W, H, u } = s, warm = (c) => mix(c, s.l.lamps ? '#5a3f6a' : s.l.sky.at(-1), s.l.lamps ? 0.28 : 0.08);
  // The view gets a sheet of its own in the size of the window, with the same light and time, so
  // the outside agrees with the room. The changed seed keeps its seed apart from the room's.
  const w = W * ww, h = H * wh, x = W * wx - w / 2, y = H * wy - h / 2, v = new Sheet(w, h, `${s.seed}view`, s.light, s.t);
  view(v, {});
  // The clip has to be made before v.defs is read on the next line, because clip adds its
  // definition there. The tag keeps only word characters: a seed of 12-a gives v12a.
  const cut = v.clip(rect(0, 0, w, h, '#000', u)), tag = `v${s.seed}`.replace(/\W/g, '');
  // The layers of the view are joined in order into one flat picture, and their separate depths
  // are dropped.
  const inner = (v.defs.join('') ? `<defs>${v.defs.join('')}</defs>` : '') + `<g clip-path="${cut}">${v.layers.map((l) => l.svg).join('')}</g>`;
  // Both sheets number their fades and clips as g1, c1 and so on. Ids count for the whole drawing,
  // so without the tag the view could pick up the room's definitions. Definitions and references
  // are renamed together: g3 becomes v12ag3 in both.
  const scoped = inner.replace(/(id="|url\(#)([gc]\d+)/g, `$1${tag}$2`);
  // Order matters: wall, frame plate, view, the two bars across the glass, then the sill. The
  // frame is a solid plate and would hide the view if it came later.
  s.add(0, rect(-W, -2, W * 3, H + 4, s.fade([warm(lighter(wall, 0.1)), warm(wall)])), rect(x - u * 1.6, y - u * 1.6, w + u * 3.2, h + u * 3.2, warm(frame), u * 1.4), `<g transform="translate(${x} ${y})">${scoped}</g>`, rect(x + w / 2 - u * 0.5, y, u, h, warm(frame)), rect(x, y + h * 0.36, w, u * 0.8, warm(frame)), rect(x - u * 3, y + h + u * 1.2, w + u * 6, u * 2, lighter(warm(frame), 0.2), u * 0.4));
  // A floor of null leaves floor and skirting out, as kitchen does, where the cupboards fill that
  // space.
  if (floor) s.add(0.1, rect(-W, H * 0.8, W * 3, H, s.fade([warm(lighter(floor, 0.08)), warm(darker(floor, 0.12))])), rect(-W, H * 0.785, W * 3, u * 1.6, warm(lighter(wall, 0.45))));
  // Callers place furniture by the window's edges and paint it through warm, so that it matches
  // the walls.
  return { warm, x, y, w, h };
}

/**
 * len is where the cord meets the shade, and the shade hangs 6 units lower. The glow is first in
 * the list so that the lamp is drawn over its own light.
 */
function pendant(s, x, len, c) {
  const { u } = s;
  return [s.glow(x, len + u * 6, u * 24, '#ffd98a', s.l.lamps ? 0.65 : 0.28), line(`M${x} -5 V${len}`, '#3a3f55', u * 0.25), shape(`M${x - u * 6} ${len + u * 6} Q${x - u * 5} ${len} ${x} ${len - u} Q${x + u * 5} ${len} ${x + u * 6} ${len + u * 6} Z`, c), oval(x, len + u * 6, u * 6, u * 0.9, '#fff0c0')];
}

/**
 * y is the surface the cup stands on and k scales the whole cup. Saucer and handle come before the
 * body, which covers where they join it.
 */
const cup = (s, x, y, k, c) => { const { u } = s; return [steam(s, x, y - u * 6.5 * k, u * 9 * k), oval(x, y, u * 6.4 * k, u * 1.1 * k, '#ffffff', 'opacity=".9"'), line(`M${x + u * 3.6 * k} ${y - u * 4.4 * k} q${u * 3 * k} ${u * 0.2 * k} ${u * 0.2 * k} ${u * 2.7 * k}`, c, u * 0.8 * k), shape(`M${x - u * 4 * k} ${y - u * 6 * k} L${x + u * 4 * k} ${y - u * 6 * k} Q${x + u * 4 * k} ${y - u * 0.4 * k} ${x} ${y - u * 0.4 * k} Q${x - u * 4 * k} ${y - u * 0.4 * k} ${x - u * 4 * k} ${y - u * 6 * k} Z`, c), oval(x, y - u * 6 * k, u * 4 * k, u * 0.8 * k, '#6b4028')]; };

/**
 * Fills a shelf from x until less than 1.2 units remain. Since a book is at most 1.9 wide, the
 * last one can pass the end by up to 0.7. y is the board they stand on and h the space above it.
 */
const books = (s, x, y, w, h) => { const o = []; for (let k = x; k < x + w - s.u * 1.2;) { const bw = s.u * s.between(0.9, 1.9), bh = h * s.between(0.66, 0.96), c = s.pick(['#e2574c', '#2f8fd0', '#f2b23f', '#3f9a7f', '#7f5fb0', '#f4e6d0', '#34517a', '#ef8f6f']); o.push(rect(k, y - bh, bw, bh, c, s.u * 0.15), rect(k + bw * 0.2, y - bh * 0.82, bw * 0.6, s.u * 0.35, '#ffffff', 0, 'opacity=".6"')); k += bw + s.u * 0.08; } return o; };

export const cafe = (s, { wall = '#e9c9a8', accent = '#2f7f7a', view = oldTown } = {}) => {
  const { W, H, u } = s, { warm, x, w } = room(s, wall, '#a8714f', view, { wy: 0.34, wh: 0.4, ww: 0.74, frame: accent });
  s.add(0.15, [0.2, 0.5, 0.8].map((k, i) => pendant(s, W * k, H * (H > W ? 0.1 : 0.08) + u * (i % 2) * 4, ['#ef6f5f', '#f2b23f', accent][i])));
  const seat = (cx) => [rect(cx - u * 7, H * 0.66, u * 14, u * 12, warm(accent), u * 3), rect(cx - u * 7.5, H * 0.66 + u * 10, u * 15, u * 3, warm(lighter(accent, 0.15)), u * 1.4), line(`M${cx - u * 6} ${H * 0.66 + u * 13} V${H * 0.66 + u * 24} M${cx + u * 6} ${H * 0.66 + u * 13} V${H * 0.66 + u * 24}`, warm('#5a3a2c'), u * 0.9)];
  // The first plant is set just right of the window by the edge that room returned, so it follows
  // when the window changes size.
  s.add(0.4, seat(W * 0.22), seat(W * 0.78), plant(s, x + w + u * 1, H * 0.81, u * 22), plant(s, u * 5, H * 0.8, u * 17, '#f4e6d0', '#4f9f5f'));
  const t = H * 0.86;
  s.add(0.8, rect(-W, t + u * 2, W * 3, H, warm('#8a5236')), oval(W / 2, t + u * 2.5, W * 0.75, u * 5, s.fade([warm('#d99a66'), warm('#b8744a')])), cup(s, W * 0.34, t + u * 1.5, 1.25, '#fff8ee'), oval(W * 0.64, t + u * 1.8, u * 10, u * 1.7, '#ffffff'), shape(`M${W * 0.64 - u * 7} ${t + u} Q${W * 0.64 - u * 5} ${t - u * 5} ${W * 0.64} ${t - u * 5} Q${W * 0.64 + u * 5} ${t - u * 5} ${W * 0.64 + u * 7} ${t + u} Q${W * 0.64 + u * 3} ${t - u * 1.2} ${W * 0.64} ${t - u * 1.2} Q${W * 0.64 - u * 3} ${t - u * 1.2} ${W * 0.64 - u * 7} ${t + u} Z`, '#e09a4a'), [-3, 0, 3].map((k) => line(`M${W * 0.64 + u * k * 1.05} ${t - u * 1.6} L${W * 0.64 + u * k * 0.75} ${t - u * 4.4}`, '#b86f30', u * 0.5)));
};

export const kitchen = (s, { wall = '#bfe0d6', cabinet = '#3f7f8f', view = hillside } = {}) => {
  const { W, H, u } = s, { warm } = room(s, wall, null, view, { wx: 0.5, wy: 0.3, ww: H > W ? 0.56 : 0.36, wh: H > W ? 0.26 : 0.4 });
  // cy is the top of the counter, and tiles, pot, bowl and cupboards are all measured from it.
  const cy = H * 0.72, o = [], tile = u * 6;
  // Three rows of tiles climb from the counter. The 0.15 left free on each side lets the wall show
  // as grout.
  for (let x = -W * 0.1; x < W * 1.1; x += tile) for (let j = 0; j < 3; j++) o.push(rect(x + u * 0.15, cy - tile * (j + 1) + u * 0.15, tile - u * 0.3, tile - u * 0.3, warm(['#ffffff', '#f1fbf7', '#e4f4ee'][Math.floor(s.r() * 3)]), u * 0.4));
  s.add(0.05, o);
  // Jars are 4 wide and 5.4 apart. A shelf of 20 units holds three, at 2.6, 8 and 13.4, because
  // the next at 18.8 would pass the limit of 18.
  const shelf = (x, y, w) => { const k = [rect(x, y, w, u * 1.3, warm('#c98a58'), u * 0.3)]; for (let i = x + u * 2.6; i < x + w - u * 2; i += u * 5.4) { const c = s.pick(['#ef6f5f', '#f2b23f', '#ffffff', '#5fa8d0', '#7fb86a']), h = u * s.between(4.4, 7.5); k.push(rect(i - u * 2, y - h, u * 4, h, warm(c), u * 0.9), rect(i - u * 2, y - h - u * 0.5, u * 4, u * 1.3, warm('#a8714f'), u * 0.4), rect(i - u * 1.2, y - h * 0.62, u * 2.4, h * 0.32, '#fffaf0', u * 0.2)); } return k; };
  const sw = H > W ? W * 0.24 : W * 0.22;
  // Upright sheets have room below the window, so two long shelves go there. Wide sheets have it
  // beside the window, which spans 32% to 68% of the width, so four short shelves end at 27% or
  // start at 73%.
  s.add(0.15, H > W ? [shelf(W * 0.04, H * 0.53, W * 0.42), shelf(W * 0.54, H * 0.53, W * 0.42)] : [shelf(W * 0.05, H * 0.26, sw), shelf(W * 0.05, H * 0.46, sw), shelf(W * 0.73, H * 0.26, sw), shelf(W * 0.73, H * 0.46, sw)]);
  s.add(0.2, pendant(s, W * 0.27, H * 0.03, '#f2b23f'), pendant(s, W * 0.73, H * 0.03, '#f2b23f'));
  const c = warm(cabinet), d = [rect(-W, cy + u * 2.5, W * 3, H, c)];
  // The doors are 0.3 of the sheet high and start below 0.72, so they run off the foot and need no
  // lower edge.
  for (let x = -W * 0.1; x < W * 1.1; x += u * 19) d.push(rect(x + u * 0.8, cy + u * 4.5, u * 17.4, H * 0.3, lighter(c, 0.09), u * 0.8), rect(x + u * 2.2, cy + u * 6, u * 14.6, H * 0.3, c, u * 0.6), rect(x + u * 7, cy + u * 7.6, u * 5, u * 0.9, '#f2cf7f', u * 0.4));
  s.add(0.45, d, rect(-W, cy, W * 3, u * 3.2, warm('#f4e6d0')), rect(-W, cy + u * 2.5, W * 3, u * 0.7, warm('#d9c4a6')));
  const px = W * 0.28, fr = (x, y, r, k) => [dot(x, y, r, k), dot(x - r * 0.3, y - r * 0.3, r * 0.28, lighter(k, 0.45))];
  s.add(0.55, steam(s, px, cy - u * 12.5, u * 14), rect(px - u * 8, cy - u * 9, u * 16, u * 9, warm('#e2574c'), u * 1.6), rect(px - u * 9, cy - u * 10, u * 18, u * 1.7, warm('#f08070'), u * 0.8), rect(px - u * 1.2, cy - u * 12.2, u * 2.4, u * 2, '#3a3f55', u * 0.6), rect(px - u * 11, cy - u * 7.4, u * 3, u * 1.4, '#3a3f55', u * 0.6), rect(px + u * 8, cy - u * 7.4, u * 3, u * 1.4, '#3a3f55', u * 0.6));
  const bx = W * 0.68;
  // The bowl follows the fruit so that its rim hides their lower halves.
  s.add(0.55, fr(bx - u * 5, cy - u * 6.3, u * 2.8, '#f2a03f'), fr(bx + u * 0.2, cy - u * 7.4, u * 3, '#e2574c'), fr(bx + u * 5, cy - u * 6.4, u * 2.7, '#8fc04f'), shape(`M${bx - u * 9.5} ${cy - u * 5.6} L${bx + u * 9.5} ${cy - u * 5.6} Q${bx + u * 7} ${cy} ${bx} ${cy} Q${bx - u * 7} ${cy} ${bx - u * 9.5} ${cy - u * 5.6} Z`, warm('#2f8fd0')), plant(s, W * 0.92, cy + u * 0.5, u * 17, '#fff8ee', '#4faa5f'));
};

export const studio = (s, { wall = '#3f4f86', accent = '#f2884f', view = skyline } = {}) => {
  const { W, H, u } = s, { warm } = room(s, wall, '#8a6a5a', view, { wx: 0.5, wy: H > W ? 0.25 : 0.3, ww: H > W ? 0.8 : 0.5, wh: H > W ? 0.27 : 0.42 });
  const y = H * 0.7, o = [];
  // The bulbs hang on the same curve as the wire below: three arcs from sine squared, up to 4
  // units deep. Bulb i sits at i / 14, which is point 2i of the wire's 28, so a change to one
  // curve must be made in both.
  for (let i = 0; i < 15; i++) { const lx = W * (i / 14), ly = H * 0.055 + Math.sin((i / 14) * Math.PI * 3) ** 2 * u * 4; o.push(s.glow(lx, ly + u, u * 3.4, '#ffd98a', 0.75), dot(lx, ly + u, u * 0.7, '#fff0c0')); }
  s.add(0.1, line(`M-5 ${H * 0.055} ${[...Array(30)].map((_, i) => `L${(W * i) / 28} ${H * 0.055 + Math.sin((i / 28) * Math.PI * 3) ** 2 * u * 4}`).join(' ')}`, '#22284a', u * 0.2), o);
  const gx = W * 0.13, gy = H * 0.79, gc = warm(accent);
  // The guitar is drawn in tenths of a unit from its foot upwards, so its 288 makes about 29
  // units. The paler ovals sit inside the body colour and leave it as a rim, and the strings go on
  // last.
  s.add(0.35, group(gx, gy, u / 10, [rect(-4.5, -262, 9, 150, '#5a3826', 3), rect(-8, -288, 16, 30, '#3f2a20', 4), oval(0, -92, 34, 32, gc), oval(0, -40, 46, 42, gc), oval(0, -40, 38, 34, lighter(gc, 0.2)), oval(0, -88, 27, 25, lighter(gc, 0.2)), rect(-20, -80, 40, 30, lighter(gc, 0.2)), dot(0, -72, 13, '#4a2d22'), rect(-16, -32, 32, 6, '#4a2d22', 2), ...[-3, -1, 1, 3].map((k) => rect(k - 0.3, -262, 0.7, 234, '#fff0d0'))], ''));
  const dk = warm('#d99a66');
  s.add(0.5, rect(W * 0.2, y, W * 0.85, u * 2.6, dk, u * 0.5), rect(W * 0.2, y + u * 2, W * 0.85, u * 0.8, darker(dk, 0.2)), line(`M${W * 0.25} ${y + u * 2} L${W * 0.23} ${H * 0.95} M${W * 0.97} ${y + u * 2} L${W * 0.99} ${H * 0.95}`, darker(dk, 0.3), u * 1.4));
  const sx = W * 0.56, sw = u * 36, sh = u * 21, scr = [];
  // Five tracks of four blocks fill the screen. Blocks are at most 0.2 of the screen wide and
  // start 0.23 apart, so those in one track don't touch. The sine pulses them between 0.6 and 1.
  for (let r = 0; r < 5; r++) for (let k = 0; k < 4; k++) { const len = s.between(0.08, 0.2) * sw; scr.push(rect(sx - sw * 0.44 + k * sw * 0.23, y - u * 24 + r * u * 3.3, len, u * 2.2, ['#51c1ff', '#f28e5f', '#5fd0a0', '#c08fff', '#ffd25f'][r], u * 0.4, `opacity="${0.6 + 0.4 * Math.abs(Math.sin(s.t * 9.42 + r + k * 2))}"`)); }
  // The white line sweeps with drift: at 0 it stands 0.36 of the screen left of the middle, at 1
  // the same distance right.
  s.add(0.55, s.glow(sx, y - u * 15, u * 38, '#6fb8ff', 0.35), rect(sx - sw / 2, y - u * 27, sw, sh, '#1b2040', u * 1.4), rect(sx - sw / 2 + u, y - u * 26, sw - u * 2, sh - u * 2, '#28305c', u * 0.7), scr, line(`M${sx - sw * 0.45 + sw * 0.9 * (0.1 + s.drift * 0.8)} ${y - u * 25.5} v${u * 18}`, '#ffffff', u * 0.3), rect(sx - u * 1.6, y - u * 6, u * 3.2, u * 5, '#aab4d0'), rect(sx - u * 6, y - u * 1.2, u * 12, u * 1.2, '#c4cce0', u * 0.5), rect(sx - u * 14, y - u * 0.4, u * 28, u * 1, '#eef2fa', u * 0.4));
  const mx = W * 0.87;
  s.add(0.7, line(`M${mx + u * 5} ${y} V${y - u * 17} L${mx - u * 5} ${y - u * 22}`, '#22284a', u * 0.7), group(mx - u * 6, y - u * 22, u / 10, [rect(-14, -32, 28, 50, '#eef2fa', 14), ...[-22, -14, -6].map((k) => rect(-14, k, 28, 2.4, '#8f9ac0')), rect(-14, 2, 28, 6, accent)]), plant(s, W * 0.29, y + u * 0.4, u * 15, '#f4e6d0'), cup(s, W * 0.36, y + u * 0.2, 0.7, accent));
};

export const library = (s, { wall = '#7f9f8f', chair = '#e8a13f', view = park } = {}) => {
  const { W, H, u } = s, { warm, x, w } = room(s, wall, '#b8805a', view, { wx: H > W ? 0.34 : 0.33, wy: 0.34, ww: H > W ? 0.5 : 0.36, wh: H > W ? 0.34 : 0.5 });
  // Shelves aim for 13 units and are then stretched to fit exactly. On a sheet 100 units high the
  // case is 66.5, which gives 5 rows of 13.3. The case starts right of the window in both formats.
  const bx = H > W ? W * 0.67 : W * 0.6, bw = H > W ? W * 0.42 : W * 0.44, top = H * 0.12, bot = H * 0.785, rows = Math.round((bot - top) / (u * 13)), rh = (bot - top) / rows, c = warm('#9a6444'), o = [rect(bx, top, bw, bot - top, darker(c, 0.3), u * 0.4)];
  // The second row and each third one after it is half books, half plant. The board is added after
  // the books so that they stand on a clean edge.
  for (let i = 0; i < rows; i++) { const y = top + rh * (i + 1); o.push(i % 3 === 1 ? [books(s, bx + u * 1.6, y, bw * 0.5, rh), plant(s, bx + bw * 0.76, y, rh * 0.8, '#fff8ee')] : books(s, bx + u * 1.6, y, bw - u * 3, rh), rect(bx, y - u * 0.2, bw, u * 1.2, c)); }
  o.push(rect(bx, top - u, bw, u * 1.6, lighter(c, 0.1)), rect(bx, top, u * 1.4, bot - top, c), rect(bx + bw - u * 1.4, top, u * 1.4, bot - top, c));
  s.add(0.15, o);
  const rug = warm('#d9665a');
  s.add(0.4, oval(W * 0.42, H * 0.91, W * 0.46, u * 7, rug), oval(W * 0.42, H * 0.91, W * 0.4, u * 5.6, lighter(rug, 0.2)), oval(W * 0.42, H * 0.91, W * 0.36, u * 4.7, rug));
  const ax = W * 0.36, ay = H * 0.9, a = warm(chair);
  // The chair is built from the legs and back forwards to the arms, seat and cushion, and each
  // part overlaps the one before. The cushion is turned by 8 degrees about a point in the chair.
  s.add(0.6, line(`M${ax - u * 11} ${ay - u * 4} L${ax - u * 13} ${ay + u * 3} M${ax + u * 11} ${ay - u * 4} L${ax + u * 13} ${ay + u * 3}`, '#5a3a2c', u * 1.2), rect(ax - u * 12, ay - u * 33, u * 24, u * 30, a, u * 7), rect(ax - u * 9.5, ay - u * 30, u * 19, u * 18, lighter(a, 0.12), u * 5), rect(ax - u * 15, ay - u * 17, u * 7, u * 15, darker(a, 0.08), u * 3), rect(ax + u * 8, ay - u * 17, u * 7, u * 15, darker(a, 0.08), u * 3), rect(ax - u * 10, ay - u * 12.5, u * 20, u * 8, lighter(a, 0.22), u * 2.5), rect(ax - u * 6, ay - u * 20, u * 12, u * 9.5, warm('#2f8fa0'), u * 2, `transform="rotate(-8 ${ax} ${ay - u * 15})"`));
  // The lamp stands at the left edge of the window but no nearer than 6 units to the side. With x
  // at 4.5 units, x - u would be 3.5, so 6 is used.
  const lx = Math.max(u * 6, x - u * 1);
  s.add(0.7, s.glow(lx, ay - u * 41, u * 30, '#ffd98a', s.l.lamps ? 0.8 : 0.4), line(`M${lx} ${ay + u * 3} V${ay - u * 40}`, '#3a3f55', u * 0.6), oval(lx, ay + u * 3, u * 5, u * 1, '#3a3f55'), poly([[lx - u * 4, ay - u * 47], [lx + u * 4, ay - u * 47], [lx + u * 7, ay - u * 37], [lx - u * 7, ay - u * 37]], '#fff0c8'));
};

export const market = (s, { cloths = ['#e2574c', '#2f8fd0', '#f2a93f', '#3f9a6b'], back = ['#f2c14e', '#e98a5b', '#8fb4d9', '#e8b7a0', '#7fb3a6'] } = {}) => {
  const { W, H, u } = s, base = H * 0.7;
  sky(s, { horizon: 0.72, sunX: 0.5, sunY: 0.14 });
  // As in oldTown, the pick repeats until the colour differs from its neighbour, so back needs at
  // least two different colours.
  const o = []; let last; for (let x = -W * 0.12; x < W * 1.12;) { let c; do c = s.pick(back); while (c === last); last = c; const w = u * s.between(14, 19); o.push(townhouse(s, x, base, w, u * s.between(38, 50) * (H > W ? 1.1 : 0.8), c, 0.3)); x += w; }
  s.add(0.3, o);
  const g = s.tone('#d9c6ae'); s.add(0.4, rect(-W, base - 1, W * 3, H, s.fade([darker(g, 0.1), lighter(g, 0.1)])));
  // at gives the height of the string: 0 sag at both ends and the full sag in the middle. String
  // and pennants use the same points, which keeps the flags attached. Only the lower tip moves
  // with the wind. k shifts the colours of the second string by two.
  const flags = []; for (const [y, sag, k] of [[0.16, 9, 0], [0.25, 11, 2]]) { const at = (t) => H * y + Math.sin(t * Math.PI) * u * sag; flags.push(line(`M${-W * 0.1} ${at(0)} ${[...Array(21)].map((_, i) => `L${W * (-0.1 + i * 0.06)} ${at(i / 20)}`).join(' ')}`, '#ffffff', u * 0.22)); for (let i = 1; i < 20; i++) { const x = W * (-0.1 + i * 0.06), f = Math.sin(s.t * 12.56 + i) * u * 0.6; flags.push(poly([[x - u * 1.7, at(i / 20)], [x + u * 1.7, at(i / 20)], [x + f, at(i / 20) + u * 4.2]], cloths[(i + k) % cloths.length])); if (s.l.lamps) flags.push(s.glow(x + W * 0.03, at(i / 20), u * 4, '#ffd98a', 0.7), dot(x + W * 0.03, at(i / 20), u * 0.6, '#fff0c0')); } }
  s.add(0.45, flags);
  // x, y is the left foot of the stall, w its width, c the awning colour and k the scale. The
  // parts are listed from back to front, because the awning must cover the tops of the poles.
  const stall = (x, y, w, c, k) => {
    const h = u * 34 * k, wd = s.tone('#a8714f'), p = [line(`M${x + u * k} ${y} V${y - h} M${x + w - u * k} ${y} V${y - h}`, wd, u * 1.1 * k), rect(x, y - h * 0.72, w, h * 0.42, s.tone('#5a4a5a'), 0, 'opacity=".55"')];
    if (s.l.lamps) p.push(s.glow(x + w / 2, y - h * 0.6, w * 0.6, '#ffc870', 0.85));
    const cw = w / 3, kinds = ['#ef5d3f', '#f2a93f', '#8fc04f', '#7f4f9f', '#ffd23f', '#c4303f'];
    // Two shelves of three crates, the lower one second and so in front. Of ten fruits six lie
    // below and four above: n2 = 7 is the second of the upper row, at 0.22 + 0.19 = 0.41 of the
    // crate's width. The crate front comes last and hides their lower halves.
    for (let r = 0; r < 2; r++) for (let i = 0; i < 3; i++) { const fx = x + cw * i, fy = y - h * (0.34 - r * 0.17), f = s.tone(s.pick(kinds)); for (let n2 = 0; n2 < 10; n2++) { const row = n2 < 6 ? 0 : 1, xx = fx + cw * ((row ? 0.22 : 0.12) + (n2 - row * 6) * (row ? 0.19 : 0.155)); p.push(dot(xx, fy - row * u * 1.4 * k, u * 1.45 * k, n2 % 2 ? f : lighter(f, 0.12)), dot(xx - u * 0.4 * k, fy - u * 0.4 * k - row * u * 1.4 * k, u * 0.35 * k, '#ffffff', 'opacity=".55"')); } p.push(rect(fx + cw * 0.03, fy, cw * 0.94, h * 0.15, lighter(wd, r ? 0.1 : 0.2), u * 0.4), line(`M${fx + cw * 0.08} ${fy + h * 0.07} H${fx + cw * 0.92}`, darker(wd, 0.1), u * 0.25)); }
    // The awning flares. Its eight strips share w at the top but w plus 5 units at the rim, so a
    // stall of 40 has strips 5 wide above and 5.625 below.
    const n = 8, aw = (w + u * 5 * k) / n, ax = x - u * 2.5 * k; for (let i = 0; i < n; i++) { const col = i % 2 ? '#fff8ee' : s.tone(c), a = ax + aw * i, t1 = x + (w / n) * i, t2 = x + (w / n) * (i + 1); p.push(shape(`M${t1} ${y - h * 1.2} L${t2} ${y - h * 1.2} L${a + aw} ${y - h * 0.9} L${a + aw} ${y - h * 0.84} Q${a + aw / 2} ${y - h * 0.76} ${a} ${y - h * 0.84} L${a} ${y - h * 0.9} Z`, col)); }
    return p;
  };
  s.add(0.55, stall(W * 0.55, base + u * 8, u * 27, cloths[1], 0.75), stall(W * 0.08, base + u * 7, u * 26, cloths[3], 0.72));
  const k = H > W ? 1.15 : 1;
  // The two front stalls hang 8 units over the sides, the right one scaled by k, and leave the
  // middle open towards the smaller ones behind.
  s.add(0.9, stall(-u * 8, H * 0.97, u * 40 * k, cloths[0], k), stall(W - u * 32 * k, H * 0.97, u * 40 * k, cloths[2], k));
};

export const atelier = (s, { wall = '#f0d8c4', view = sea } = {}) => {
  const { W, H, u } = s, { warm } = room(s, wall, '#c99a6f', view, { wx: H > W ? 0.3 : 0.24, wy: 0.3, ww: H > W ? 0.46 : 0.34, wh: H > W ? 0.3 : 0.46 });
  // i chooses one of three palettes and must be 0, 1 or 2. The clip cuts the ovals that reach
  // beyond the picture. The opening and closing g are separate items, so the order of the list has
  // to be kept.
  const art = (x, y, w, h, i) => { const p = [['#2f5f8f', '#f2a93f', '#ef6f5f'], ['#3f8f7f', '#fff0d0', '#e2574c'], ['#7f5fa0', '#ffd27f', '#51c1ff']][i]; const cut = s.clip(rect(x, y, w, h, '#000')); return [rect(x - u * 0.9, y - u * 0.9, w + u * 1.8, h + u * 1.8, warm('#fffaf2'), u * 0.3), `<g clip-path="${cut}">`, rect(x, y, w, h, p[1]), dot(x + w * 0.66, y + h * 0.34, w * 0.2, p[2]), oval(x + w * 0.3, y + h * 1.02, w * 0.6, h * 0.42, p[0]), oval(x + w * 0.9, y + h * 1.05, w * 0.5, h * 0.32, darker(p[0], 0.25)), '</g>']; };
  s.add(0.12, art(W * 0.64, H * 0.12, u * 13, u * 17, 0), art(W * 0.84, H * 0.16, u * 11, u * 11, 1), art(W * 0.66, H * 0.12 + u * 22, u * 16, u * 11, 2));
  const ex = W * (H > W ? 0.56 : 0.6), ey = H * 0.96, wd = warm('#a8663f'), cw = u * 40, ch = u * 44, cx = ex - cw / 2, cy = ey - u * 64;
  s.add(0.55, line(`M${ex} ${ey - u * 74} L${ex - u * 17} ${ey} M${ex} ${ey - u * 74} L${ex + u * 17} ${ey} M${ex} ${ey - u * 70} L${ex + u * 4} ${ey - u * 3}`, wd, u * 1.5));
  // The canvas shows another lake on its own sheet, painted in day light unless it is day here,
  // when it is gold. Its time stays 0, so the painting does not move. The letter a keeps its ids
  // apart from those of the window, which start with v.
  const v = new Sheet(cw, ch, `${s.seed}art`, s.light === 'day' ? 'gold' : 'day', 0); lake(v, {}); const tag = `a${s.seed}`.replace(/\W/g, '');
  // The first defs are read before v.clip runs in the same text, so the clip's definition is
  // missing from them. It is therefore added afterwards as the last entry, with its id given the
  // same tag as the reference. Moving the clip call earlier would make that second block a
  // duplicate.
  s.add(0.55, rect(cx + u, cy + u, cw, ch, '#3a2a3a', u * 0.4, 'opacity=".25"'), rect(cx - u * 0.5, cy - u * 0.5, cw + u, ch + u, '#fffaf2', u * 0.3), `<g transform="translate(${cx} ${cy})">${`<defs>${v.defs.join('')}</defs><g clip-path="${v.clip(rect(0, 0, cw, ch, '#000'))}">${v.layers.map((l) => l.svg).join('')}</g>`.replace(/(id="|url\(#)([gc]\d+)/g, `$1${tag}$2`)}<defs>${v.defs.slice(-1)[0].replace(/id="(c\d+)/, `id="${tag}$1`)}</defs></g>`, rect(cx - u * 2, cy + ch, cw + u * 4, u * 2, lighter(wd, 0.12), u * 0.4));
  // A jar stands on the table at ty with three brushes. Their feet are 0.6 and their tips 1.6 of k
  // apart from the middle, so they fan out.
  const tx = W * 0.13, ty = H * 0.86, st = warm('#4f6f8f'), jar = (x, c) => [rect(x - u * 2.3, ty - u * 7, u * 4.6, u * 7, c, u * 0.7), [-1.2, 0, 1.2].map((k) => [line(`M${x + k * u * 0.6} ${ty - u * 6} L${x + k * u * 1.6} ${ty - u * 13.5}`, '#c98a58', u * 0.5), oval(x + k * u * 1.7, ty - u * 14.2, u * 0.6, u * 1.4, s.pick(['#ef5d4e', '#2f8fd0', '#f2b23f', '#3f9a6b']))])];
  s.add(0.8, rect(tx - u * 14, ty, u * 28, u * 2, st, u * 0.5), line(`M${tx - u * 11} ${ty + u * 2} V${H} M${tx + u * 11} ${ty + u * 2} V${H}`, darker(st, 0.2), u), jar(tx - u * 4, '#f4e6d0'), jar(tx + u * 5, '#8fc4c9'), plant(s, W * 0.93, H * 0.97, u * 30));
};

/**
 * The keys are the names that scene accepts, so renaming one changes what its callers must pass.
 */
export const places = { lake, sea, skyline, oldTown, hillside, dunes, park, camp, cafe, kitchen, studio, library, market, atelier };

/** A finished sheet. `look` names the place, its hour and its own colours. */
export function scene(name, light, seed, W, H, look = {}, t = 0) {
  const s = new Sheet(W, H, seed, light, t);
  // A name that is not in places throws here, since there is no fallback. The place draws straight
  // onto s, and the caller gets the sheet itself, not finished text.
  places[name](s, look);
  return s;
}
