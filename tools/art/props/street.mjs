// Along the paths: the sign of the world's missions, the shop van, a string of lanterns.
import { block, drum, grow, orb, turn } from '../solid.mjs';
import { around, card, film, flaps, flutter, hinge, nothing, rod, someone, sway, text, tone } from '../joints.mjs';

const { sin, cos, PI, atan2 } = Math, big = (k, part) => Array.isArray(part) ? grow(part.flat(9), k) : { ...part, ...part.at && { at: part.at.map(v => v * k) },
  ...part.shapes && { shapes: grow(part.shapes.flat(9), k) }, ...part.each && { each: t => grow(part.each(t).flat(9), k) } };
const all = (k, parts) => Object.fromEntries(Object.entries(parts).map(([name, part]) => [name, big(k, part)]));

// Land and sea of a world that is nobody's.
const world = t => (u, v, w, [x, z, y]) => { const far = atan2(x, z) + t * 2 * PI, land = sin(far * 3 + 0.8) * cos(y * 4) + 0.9 * sin(far * 2 + y * 5 + 1);
  return Math.abs(y) > 0.9 ? 'white' : land > 0.35 ? land > 0.9 ? 'leaf' : 'lime' : 'water'; };
const hub = [-62, 12, 152], at = card(hub), rocket = [rod('milk', at(66, 12, 8), at(66, -8, 8), 8, 7), rod('coral', at(66, -8, 8),
  at(66, -20, 8), 7, 1.5), ...[-8, 8].map(x => rod('coral', at(66 + x * 0.7, 8, 8), at(66 + x * 1.5, 18, 8), 4, 2)),
  orb(...at(66, -1 - 4, 15), 7, 7, 8, 'sky')], flame = [rod('sun', at(66, 20, 8), at(66, 34, 8), 5, 0.6, { glow: 0.8 }),
    rod('orange', at(66, 18, 7), at(66, 27, 7), 6.5, 2, { glow: 0.6 })];
const lights = t => [-112, -74, -37, 0, 37, 74, 112].map((a, i) => orb(a, 9, 222, 17, 17, 19, (i + (t ? 1 : 0)) % 2 ? 'sun' : 'ivory',
  { glow: (i + (t ? 1 : 0)) % 2 ? 0.9 : 0.25 }));
const sign = {
  board: [...[-104, 92].map(a => block(a, -6, 0, 12, 12, 90, 'brown')), block(-130, -8, 66, 260, 16, 160, 'wood', { r: 8 }),
    block(-118, 4, 78, 236, 8, 136, (u, v, w) => { const i = u / 23 | 0, j = w / 23 | 0, q = sin(i * 12.9 + j * 78.2) * 43758 % 1;
      return q > 0.55 && Math.hypot(u % 23 - 11, w % 23 - 11) < 1.8 ? 'lemon' : w < 44 + 12 * sin(u / 30) ? tone('jeans', -0.18) : 'jeans'; }, { r: 4, glow: 0.2 }),
    ...[[38, 126, 40], [38, 108, 60], [38, 90, 50]].map(([a, z, wide], i) => block(a, 10, z, wide, 4, 9, ['ivory', 'sky', 'sky'][i], { r: 3, glow: 0.3 })),
      drum(88, 14, 162, 30, 8, 'gold', { r: 2, tilt: [90, 0, 0] })],
  globe: film(12, 10, t => [orb(hub[0], 12, 104, 94, 74, 94, world(t), { shine: 0.5, glow: 0.15 })]),
  arm: hinge(hub, nothing), flame: hinge(at(66, 16, 8), flame, 'arm'), rocket: hinge(at(66, 0, 8), rocket, 'arm'), lights: film(2, 20, lights),
};

// ---- The shop van: ice and bread, and the one who sells them ----
const tip = [0, -50, 146], scoops = (c, z, wide) => [orb(0, -50, z, wide, wide, wide * 0.8, c), ...around(6,
  q => orb(cos(q) * wide * 0.36, -50 + sin(q) * wide * 0.36, z - 1, wide * 0.34, wide * 0.34, wide * 0.3, c))];
const edge = [0, 1, 2, 3, 4, 5, 6].map(i => [95, -117 + i * 22, 113, 5, 22]);
const van = {
  body: [block(-66, -150, 20, 132, 210, 130, (u, v, z, n) => n[0] > 0.6 && z > 24 && z < 98 && v > 26 && v < 176 ? 'sea' : z < 40 ? 'salmon' : 'ivory',
    { r: 14, shine: 0.25 }),
    block(-62, 50, 20, 124, 84, 92, (u, v, z, n) => n[2] < 0.7 && z > 44 && z < 82 ? 'haze' : 'salmon', { r: 14, tb: 0.12, shine: 0.3 }),
      ...[-40, 40].map(a => orb(a, 132, 40, 24, 10, 22, 'cream', { glow: 0.5 })),
    ...[-100, 84].flatMap(b => [orb(60, b, 0, 24, 54, 58, 'dark'), orb(70, b, 15, 9, 26, 28, 'cloud')]), block(-30, 130, 22, 60, 7, 10, 'cloud', { r: 3 })],
  shelf: [block(56, -130, 20, 12, 162, 26, 'salmon', { r: 2 }), block(58, -132, 42, 32, 164, 8, 'oak', { r: 3 }),
    ...[-120, -102].map(b => [drum(78, b, 50, 14, 11, 'rose', { ta: -0.3, r: 2 }), orb(78, b, 59, 18, 18, 12, 'milk')]),
    ...[0, 1, 2].map(i => orb(78, 0 + i * 10, 50, 15, 22, 11, 'amber'))],
  roof: [block(56, -128, 124, 40, 156, 20, (u, v) => (v / 22 | 0) % 2 ? 'milk' : 'coral', { ta: 0.6, r: 3 })], ...flaps(edge, 'coral'),
  cone: hinge(tip, [drum(0, -50, 144, 22, 62, (u, v, z) => (z + u * 1.4) % 13 < 2.4 || (z - u * 1.4 + 90) % 13 < 2.4 ? 'wood' : 'amber', { ta: -1.6, r: 3 })]),
  scoop: hinge([0, -50, 204], [scoops('pink', 194, 72), scoops('butter', 230, 58), orb(0, -50, 270, 17, 17, 18, 'red', { shine: 0.6 })].flat(), 'cone'),
};
const swapped = parts => Object.fromEntries(Object.entries(parts).map(([name, part]) => [name, Array.isArray(part) ? turn(part) : { ...part,
  ...part.at && { at: [part.at[1], part.at[0], part.at[2]] }, ...part.shapes && { shapes: turn(part.shapes) },
  ...part.each && { each: t => turn(part.each(t)) } }]));
// She looks out over the shelf: behind her the van, before her the shelf.
const she = (only, x, z) => someone('Baker', 'front_stand', 0, { only, feet: [-62, 70, 24], at: [-62 + x / 2, 70 - x / 2, 24 + z] });
const { body, ...front } = all(1.3, swapped(van)), shop = { body, trunk: she('body', 0, 20), right: she('armR foreR', 12, 42), head: she('mane head mouth eyes', 0, 46),
  left: she('armL foreL', -13, 42), ...front };

// ---- Lanterns on a line between two posts, each a little later than the one before ----
const colours = ['coral', 'sun', 'mint', 'azure', 'pink', 'honey', 'lilac'], line = i => { const x = i / 8 * 2 - 1; return [x * 118, 0, 150 + 34 * x * x]; };
const lamp = (i, c) => { const [a, b, z] = line(i); return hinge([a, b, z], [rod('slate', [a, b, z], [a, b, z - 8], 0.8),
  orb(a, b, z - 36, 27, 27, 28, c, { glow: 0.45, shine: 0.3 }), drum(a, b, z - 11, 12, 5, 'brown', { r: 1 }), drum(a, b, z - 39, 12, 5, 'brown', { r: 1 }),
  rod('sun', [a, b, z - 40], [a, b, z - 50], 1.4, 2)]); };

export default {
  dzggp: { instead: { globe_sign: 'play' }, parts: all(1.15, sign), moves: { play: { frames: 240, arm: '0 0 0 0, 240 0 0 360',
    flame: text(Array.from({ length: 24 }, (_, i) => [i * 10, 0, 0, 0, i % 2 ? 1.15 : 0.85, i % 2 ? 0.8 : 1.2])) } } },
  shangdianche: { instead: { truck: 'play' }, turned: true, parts: shop, moves: { play: { frames: 168, ...flutter(edge.length, 84 * 2),
    head: `0 0 0 -3, 40 0 0 4, 60 0 1 4, 74 0 -1 -6, 100 0 0 -6,
    126 0 0 3`,
    left: '0, 34 0 0 0, 44 0 0 128, 54 0 0 104, 64 0 0 132, 74 0 0 104, 84 0 0 128, 100 0 0 0', trunk: '0, 84 0 0 0 1.01 1.02', right: '0 0 0 -4, 84 0 0 4',
    cone: '0 0 0 -4, 42 0 0 4, 84 0 0 -4, 100 0 -2 0 1.05 .94, 112 0 14 0 .97 1.05, 124 0 0 0 1.06 .93, 138 0 0 0 1 1',
    scoop: '0 0 0 -5, 50 0 0 5, 92 0 0 -5, 104 0 -3 0 1.06 .9, 116 0 5 2 .95 1.08, 130 0 -3 0 1.08 .9, 144 0 0 0 1 1' } } },
  decorate_light: { instead: { lights: 'play' }, parts: { posts: [...[-118, 118].flatMap(a => [drum(a, 0, 0, 26, 12, 'stone', { ta: 0.3 }),
    drum(a, 0, 8, 8, 182, 'wood'),
    orb(a, 0, 186, 15, 15, 16, 'sun')]),
    ...Array.from({ length: 8 }, (_, i) => rod('slate', line(i), line(i + 1), 1))], ...Object.fromEntries(colours.map((c, i) => ['lamp' + 'abcdefg'[i],
      lamp(i + 1, c)])) },
    moves: { play: { frames: 180, ...Object.fromEntries(colours.map((c, i) => ['lamp' + 'abcdefg'[i], sway(180, 7 + i % 3, i * 9, 2)])) } } },
};
