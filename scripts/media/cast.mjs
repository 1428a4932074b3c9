// What the people of the town look like and where their picture was taken.
import { createAvatar } from '@dicebear/core';
import * as avataaars from '@dicebear/avataaars';
import * as toonHead from '@dicebear/toon-head';

/**
 * Five tones for each drawing style, running from light to dark: `a` serves Avataaars and `t`
 * serves ToonHead. The first argument of the helpers below is an index into its list, so `t(3,
 * ...)` takes 'a36b4f'. It has to stay within 0 to 4, or the style is handed a list that holds
 * undefined.
 */
const skin = { a: ['ffdbb4', 'edb98a', 'd08b5b', 'ae5d29', '614335'], t: ['f1c3a5', 'c68e7a', 'b98e6a', 'a36b4f', '5c3829'] };
/**
 * Both styles share these colours, and the cast gives a key instead of a code. `a` uses the picked
 * colour for facial hair too, so the two match. A misspelt key becomes undefined without an error
 * at this point.
 */
const hair = { black: '2c1b18', brown: '4a312c', chestnut: '724133', red: 'a55728', copper: 'c93305', blond: 'd6b370', sand: 'b58143', grey: 'e8e1e1', pink: 'f59797' };

/** A: drawn with Avataaars. */
const a = (tone, top, color, clothing, clothes, more = {}) => ({
  style: avataaars,
  options: { skinColor: [skin.a[tone]], top: [top], hairColor: [hair[color]], facialHairColor: [hair[color]], clothing: [clothing], clothesColor: [clothes], eyes: ['default'], eyebrows: ['defaultNatural'], mouth: ['smile'], accessoriesProbability: more.accessories ? 100 : 0, facialHairProbability: more.facialHair ? 100 : 0, ...more },
  look: ['default'], blink: { eyes: ['closed'] }, talk: [{}, { mouth: ['default'] }, { mouth: ['twinkle'] }, { mouth: ['smile'] }],
});
/** T: drawn with ToonHead. `back` is the hair behind the shoulders. */
const t = (tone, front, back, color, clothes, clothesColor, more = {}) => ({
  style: toonHead,
  options: { skinColor: [skin.t[tone]], hair: [front], rearHair: [back ?? 'neckHigh'], rearHairProbability: back ? 100 : 0, hairColor: [hair[color]], clothes: [clothes], clothesColor: [clothesColor], eyes: ['happy'], eyebrows: ['happy'], mouth: ['smile'], beardProbability: more.beard ? 100 : 0, ...more },
  look: ['happy'], blink: { eyes: ['bow'] }, talk: [{}, { mouth: ['laugh'] }, { mouth: ['agape'] }, { mouth: ['laugh'] }],
});

// nick: [drawing, place, hour]
export const cast = {
  ola: [t(0, 'sideComed', 'longWavy', 'blond', 'turtleNeck', '147f3c'), 'park', 'day'],
  bartek: [t(0, 'sideComed', null, 'chestnut', 'openJacket', '0b3286', { beard: ['fullBeard'], mouth: ['laugh'] }), 'oldTown', 'gold'],
  eva: [a(0, 'straight02', 'copper', 'blazerAndShirt', '25557c'), 'cafe', 'day'],
  zoe: [a(3, 'curly', 'black', 'shirtScoopNeck', 'ffffb1', { eyes: ['happy'] }), 'skyline', 'day'],
  marek: [a(0, 'shortFlat', 'grey', 'blazerAndSweater', '3c4f5c', { facialHair: ['beardLight'], accessories: ['prescription02'], accessoriesColor: ['262e33'] }), 'sea', 'dusk'],
  ida: [t(0, 'bun', null, 'red', 'shirt', 'eab308'), 'library', 'day'],
  amara: [a(4, 'fro', 'black', 'shirtVNeck', 'ff5c5c'), 'market', 'gold'],
  kenji: [a(1, 'shortWaved', 'black', 'hoodie', '5199e4'), 'skyline', 'night'],
  'lucia.m': [t(1, 'sideComed', 'longWavy', 'black', 'dress', 'b11f1f', { eyes: ['humble'] }), 'oldTown', 'day'],
  mateo: [t(2, 'spiky', null, 'black', 'tShirt', 'eab308'), 'hillside', 'day'],
  priya: [a(2, 'longButNotTooLong', 'black', 'shirtScoopNeck', 'ff488e', { eyes: ['happy'] }), 'kitchen', 'gold'],
  noor: [a(1, 'hijab', 'black', 'blazerAndShirt', '25557c', { hatColor: ['65c9ff'] }), 'library', 'gold'],
  yusuf: [t(1, 'undercut', null, 'black', 'shirt', 'e8e9e6', { beard: ['fullBeard'], mouth: ['laugh'] }), 'market', 'day'],
  chloe: [t(0, 'bun', null, 'chestnut', 'turtleNeck', 'ec4899', { mouth: ['laugh'] }), 'cafe', 'gold'],
  hugo: [a(0, 'theCaesarAndSidePart', 'brown', 'collarAndSweater', 'e6e6e6', { facialHair: ['moustacheFancy'] }), 'kitchen', 'day'],
  ingrid: [t(0, 'sideComed', 'shoulderHigh', 'blond', 'openJacket', 'f97316'), 'lake', 'day'],
  aino: [a(0, 'bob', 'blond', 'collarAndSweater', 'b1e2ff', { accessories: ['round'], accessoriesColor: ['25557c'] }), 'camp', 'night'],
  janis: [a(0, 'shaggy', 'sand', 'overall', '5199e4', { facialHair: ['beardMedium'] }), 'atelier', 'mist'],
  sofia: [t(1, 'bun', 'neckHigh', 'brown', 'tShirt', '731ac3'), 'atelier', 'day'],
  rafael: [t(3, 'spiky', null, 'black', 'tShirt', 'f97316', { mouth: ['laugh'] }), 'sea', 'day'],
  mei: [a(0, 'straight01', 'black', 'shirtCrewNeck', 'a7ffc4'), 'hillside', 'mist'],
  minjun: [t(0, 'sideComed', null, 'black', 'openJacket', '151613', { eyes: ['wink'] }), 'studio', 'dusk'],
  olena: [a(0, 'curvy', 'sand', 'shirtVNeck', 'ffafb9', { eyes: ['happy'] }), 'oldTown', 'dusk'],
  giulia: [a(1, 'curvy', 'chestnut', 'overall', 'ff5c5c'), 'kitchen', 'mist'],
  katarina: [t(0, 'sideComed', 'longStraight', 'chestnut', 'tShirt', '147f3c', { eyes: ['humble'] }), 'sea', 'gold'],
  zsofi: [t(0, 'bun', 'longStraight', 'red', 'dress', '0b3286'), 'skyline', 'dusk'],
  wayan: [a(2, 'dreads01', 'black', 'shirtCrewNeck', 'ffffff', { eyes: ['happy'] }), 'hillside', 'gold'],
  liam: [t(0, 'undercut', null, 'red', 'turtleNeck', '147f3c', { beard: ['chin'], mouth: ['laugh'] }), 'library', 'dusk'],
  grace: [t(4, 'bun', null, 'black', 'shirt', 'eab308', { mouth: ['laugh'] }), 'dunes', 'gold'],
  kofi: [a(4, 'shortRound', 'black', 'graphicShirt', 'ff5c5c', { clothingGraphic: ['diamond'], facialHair: ['beardLight'] }), 'sea', 'dusk'],
  ava: [a(0, 'miaWallace', 'brown', 'blazerAndShirt', '5199e4', { accessories: ['prescription01'], accessoriesColor: ['262e33'] }), 'skyline', 'mist'],
  jackson: [a(1, 'shortCurly', 'sand', 'collarAndSweater', 'ff5c5c', { facialHair: ['beardMedium'] }), 'dunes', 'dusk'],
  camila: [t(1, 'sideComed', 'longWavy', 'chestnut', 'dress', 'ec4899', { eyes: ['wink'] }), 'skyline', 'gold'],
  diego: [a(2, 'shortFlat', 'black', 'hoodie', 'a7ffc4', { facialHair: ['moustacheMagnum'] }), 'market', 'dusk'],
  leila: [t(2, 'sideComed', 'shoulderHigh', 'black', 'openJacket', 'f97316'), 'dunes', 'day'],
  omar: [t(3, 'sideComed', null, 'black', 'turtleNeck', '545454', { beard: ['moustacheTwirl'] }), 'dunes', 'gold'],
  nina: [a(0, 'froBand', 'red', 'shirtScoopNeck', '65c9ff', { eyes: ['wink'] }), 'cafe', 'mist'],
  thandi: [a(4, 'frida', 'black', 'shirtScoopNeck', 'ffffb1'), 'lake', 'gold'],
};

/**
 * Counts the busts drawn by this process and is not reset, so two busts placed in one SVG document
 * cannot share an id.
 */
let copies = 0;
/** The bust as a nested drawing of the given width whose lower edge lies at `bottom`. */
export function bust(nick, cx, bottom, size, change = {}, flip = false) {
  const { style, options } = cast[nick][0];
  // The lower edge moves by 3% of the size that has already been enlarged: a size of 100 becomes
  // 113, and `bottom` drops by 3.39. Swapping the two statements would change where these heads
  // sit.
  if (style === toonHead) { size *= 1.13; bottom += size * 0.03; } // these heads sit lower on their sheet
  const mark = `p${copies++}`;
  // The nick as seed makes any option left open come out the same on each call, which keeps a face
  // steady from frame to frame. `change` is spread last and so wins over the cast's own options.
  // Ids and the references to them get the same prefix: `id="x"` becomes `id="p0x"` and `url(#x)`
  // becomes `url(#p0x)`. Changing one without the other would leave masks and gradients pointing
  // nowhere.
  const svg = createAvatar(style, { seed: nick, ...options, ...change }).toString()
    .replace(/<metadata[\s\S]*?<\/metadata>/, '').replace(/\bid="/g, `id="${mark}`).replace(/url\(#/g, `url(#${mark}`).replace(/href="#/g, `href="#${mark}`);
  // The box is a square centred on `cx`. An Avataaars bust with cx 360, bottom 1300 and size 705
  // gets x 7.5 and y 595.0.
  const place = `x="${(cx - size / 2).toFixed(1)}" y="${(bottom - size).toFixed(1)}" width="${size.toFixed(1)}" height="${size.toFixed(1)}"`;
  // The position goes in as the first attributes of the outer tag, then a width or height written
  // in whole digits is taken out of the tag that has `shape-rendering`, because an attribute given
  // twice is not valid XML. The values just added survive because `toFixed(1)` gives them a
  // decimal point, as in "705.0", which the pattern does not match.
  const body = svg.replace(/^<svg /, `<svg ${place} `).replace(/ (width|height)="(280|888|\d+)"(?=[^>]*shape-rendering)/g, '');
  // Mirrors around the bust's own middle: x becomes 2 * cx - x, so with cx 360 a point at 100
  // lands on 620 and the bust stays in place.
  return flip ? `<g transform="translate(${2 * cx} 0) scale(-1 1)">${body}</g>` : body;
}
