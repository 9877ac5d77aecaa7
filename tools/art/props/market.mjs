// The ten market stalls: one figure with six kinds of goods. Its awning flaps, and something on it is always in motion.
import { block, drum, grow, move, orb, stick, K } from '../solid.mjs';
import { around, card, chance, film, flaps, flutter, hinge, sway, tone } from '../joints.mjs';

const { sin, cos, PI } = Math, stripes = c => u => (u / 25 | 0) % 2 ? 'milk' : c;
const stall = c => [block(-86, -30, 0, 172, 60, 48, u => (u / 21 | 0) % 2 ? 'ivory' : tone(c, 0.25), { r: 5 }), block(-92, -36, 46, 184, 72, 8, 'oak', { r: 3 }),
  ...[-84, 76].flatMap(a => [-70, 26].map(b => block(a, b, 0, 8, 8, 140, 'ivory', { r: 2 })))];
const roof = c => [block(-100, -84, 150, 200, 126, 34, stripes(c), { tb: 0.7, ta: 0.12, r: 4 })];
// Along the front of the roof, and on its right.
const edge = [...[0, 1, 2, 3, 4, 5, 6, 7].map(i => [-87.5 + i * 25, 40, 137, 25, 5]), ...[0, 1, 2, 3].map(i => [98, 28 - i * 25, 137, 5, 25])];

const muffin = (a, b, z, c, k = 1) => [drum(a, b, z, 22 * k, 13 * k, tone(c, -0.1), { ta: -0.25, r: 2 }), orb(a, b, z + 10 * k, 30 * k, 30 * k, 14 * k, c),
  orb(a, b, z + 18 * k, 20 * k, 20 * k, 13 * k, tone(c, 0.25)),
  orb(a, b, z + 26 * k, 9 * k, 9 * k, 10 * k, 'red', { shine: 0.5 })];
const cone = (a, b, z, c, k = 1) => [drum(a, b, z, 7 * k, 30 * k, (u, v, w) => (w + u) % (7 * k) < 1.3 * k ? 'wood' : 'amber', { ta: -2.6, r: 1 }),
  orb(a, b, z + 24 * k, 28 * k, 28 * k, 22 * k, c),
  orb(a, b, z + 38 * k, 21 * k, 21 * k, 17 * k, tone(c, 0.3))];
const bowl = (a, b, z, c) => [drum(a, b, z, 16, 12, c, { ta: -0.8, r: 3 }), orb(a, b, z + 8, 25, 25, 8, 'butter'), orb(a + 4, b + 3, z + 12, 9, 9, 5, 'grove'),
  orb(a - 4, b + 2, z + 12, 8, 8, 5, 'salmon')];
const bunch = (a, b, z, c, seed) => [drum(a, b, z, 22, 18, 'steel', { ta: -0.25, r: 3 }), ...around(7, (q, i) => orb(a + cos(q) * 10, b + sin(q) * 10,
  z + 18 + chance(i, seed) * 8, 13, 13, 12, i % 3 ? c : 'milk')),
  orb(a, b, z + 24, 15, 15, 14, tone(c, 0.2)), ...around(5, q => orb(a + cos(q + 0.4) * 13, b + sin(q + 0.4) * 13, z + 12, 10, 10, 10, 'leaf'))];
const bear = (a, b, z, c) => [orb(a, b, z, 24, 22, 24, c), orb(a, b + 2, z + 20, 21, 20, 19, c), ...[-8, 8].map(x => orb(a + x, b, z + 34, 9, 7, 9, c)),
  orb(a, b + 10, z + 22, 9, 7, 7, 'cream'),
  ...[-5, 5].map(x => orb(a + x, b + 10, z + 29, 3, 3, 4, 'ink'))];
const tv = (a, b, z, c, t = 0) => [block(a - 17, b - 10, z, 34, 20, 28, c, { r: 5 }), block(a - 12, b + 8, z + 5, 24, 3, 18,
  (u, v, w) => w < 5 ? 'grove' : Math.hypot(u - 4 - t * 16, w - 8 - 6 * sin(t * PI * 2) ** 2) < 3.4 ? 'sun' : 'sky', { glow: 0.7, r: 2 }),
  stick('stone', [a, (z + 28) * K, b], [a - 8, (z + 42) * K, b], 1), stick('stone', [a, (z + 28) * K, b], [a + 9, (z + 40) * K, b], 1)];
const lantern = (a, z, c) => [stick('brown', [a, (z + 30) * K, 48], [a, (z + 18) * K, 48], 0.8), orb(a, 48, z, 21, 21, 21, c, { glow: 0.4 }),
  drum(a, 48, z + 18, 11, 4, 'sun', { r: 1 }), drum(a, 48, z - 2, 11, 4, 'sun', { r: 1 })];
const balloon = (a, b, z, c) => [stick('ivory', [60, 54 * K, 26], [a, (z + 2) * K, b], 0.7), orb(a, b, z, 32, 32, 40, c, { shine: 0.7 })];
const mill = at => [0, 1, 2, 3].flatMap(i => { const q = i * PI / 2, p = (r, w) => { const [a, b, z] = at(cos(q + w) * r, sin(q + w) * r, 3); return [a, z * K, b]; };
  return [stick(['coral', 'sun', 'sky', 'grass'][i], p(3, 0), p(17, 0.5), 2, 6), stick(['coral', 'sun', 'sky', 'grass'][i], p(17, 0.5), p(19, 0.1), 6, 3,
    { blend: 2 })]; });
const steam = (a, b, z, s) => hinge([a, b, z], [orb(a, b, z - s / 2, s, s, s, 'white', { glow: 0.7, clear: 0.35 })]);
const rise = (late, frames) => { const k = [[0, 0, 0, 0, 0.2, 0.2], [frames * 0.35, 3, 20, 0, 1, 1], [frames * 0.7, -3, 46, 0, 0.9, 0.9],
  [frames * 0.95, 2, 66, 0, 0, 0]];
  return k.map(([t, ...v]) => [(t + late) % frames, ...v]).sort(([p], [q]) => p - q).map(v => v.join(' ')).join(', '); };

const kinds = {
  cakes: ['coral', c => ({ goods: [muffin(-66, 12, 54, 'pink', 1.2), muffin(-32, 12, 54, 'apricot', 1.2), muffin(2, 12, 54, 'mint', 1.2),
    drum(48, 10, 54, 50, 5, 'milk'), drum(48, 10, 58, 42, 20, 'blossom', { r: 5 }),
    ...around(6, q => orb(48 + cos(q) * 15, 10 + sin(q) * 15, 76, 9, 9, 9, 'red'))].flat(9), roof: roof(c), ...flaps(edge, c),
      sign: hinge([0, -16, 174], muffin(0, -16, 174, 'pink', 2)) }), { sign: `0 0 0 -5, 24 0 0 5 1.03 .97, 48 0 0 -5, 60 0 0 0 1.05 .94, 72 0 12 0 .96 1.06,
      84 0 0 0 1.06 .93` }],
  noodles: ['honey', c => ({ goods: [drum(-46, 6, 54, 52, 26, 'stone', { r: 4 }), drum(-46, 6, 76, 46, 5, 'butter'), bowl(0, 16, 54, 'brick'),
    bowl(32, 16, 54, 'jeans'), bowl(64, 16, 54, 'brick')],
    roof: roof(c), ...flaps(edge, c), steamA: steam(-50, 30, 86, 24), steamB: steam(-38, 30, 86, 20), steamC: steam(36, 30, 70, 15),
    lampA: hinge([-72, 48, 146], lantern(-72, 116, 'red')), lampB: hinge([8, 48, 146], lantern(8, 116, 'orange')),
      lampC: hinge([88, 48, 146], lantern(88, 116, 'red')) }),
    { steamA: rise(0, 84), steamB: rise(40, 84), steamC: rise(62, 84), lampA: sway(84, 9), lampB: sway(84, 11, 8), lampC: sway(84, 9, 16) }],
  ice: ['blue', c => ({ goods: [block(-80, -16, 54, 102, 44, 16, 'cloud', { r: 4 }), ...['pink', 'butter', 'mint',
    'brown'].map((d, i) => orb(-68 + i * 25, 6, 62, 24, 34, 16, d)), cone(40, 14, 54, 'pink'), cone(68, 14, 54, 'mint')],
    roof: roof(c), ...flaps(edge, c), sign: hinge([0, -16, 170], cone(0, -16, 164, 'pink', 2.2)) }), { sign: '0 0 0 -7, 21 0 0 7, 42 0 0 -7 1.02 .98, 63 0 0 7' }],
  flowers: ['jade', c => ({ one: hinge([-64, 14, 56], bunch(-64, 14, 54, 'rose', 1)), two: hinge([-24, 14, 56], bunch(-24, 14, 54, 'sun', 2)),
    three: hinge([16, 14, 56], bunch(16, 14, 54, 'lilac', 3)), four: hinge([56, 14, 56], bunch(56, 14, 54, 'coral', 4)),
    roof: roof(c), ...flaps(edge, c), sign: hinge([0, -16, 174], move(grow(bunch(0, 0, 0, 'yellow', 5), 1.9), 0, -16, 172)) }),
      { one: sway(84, 5), two: sway(84, 6, 9), three: sway(84, 5, 18), four: sway(84, 6, 27), sign: sway(84, 6, 12) }],
  toys: ['lilac', c => ({ goods: [bear(-64, 12, 54, 'apricot'), bear(-30, 12, 54, 'azure'), drum(8, 12, 54, 28, 28, u => u % 9 < 4 ? 'sun' : 'coral', { r: 3 })],
    roof: roof(c), ...flaps(edge, c),
    stickMill: [stick('wood', [-92, 110 * K, 42], [-92, 186 * K, 42], 1.4)], mill: hinge([-92, 42, 188], mill(card([-92, 42, 188]))),
    red: hinge([60, 26, 54], balloon(66, 34, 194, 'coral')), blue: hinge([60, 26, 54], balloon(92, 20, 184, 'azure')),
      gold: hinge([60, 26, 54], balloon(78, 52, 214, 'sun')) }),
    { mill: '0 0 0 0, 40 0 0 300, 84 0 0 720', red: sway(84, 3), blue: sway(84, 4, 8), gold: sway(84, 3.5, 15) }],
  games: ['cherry', c => ({ goods: [block(-82, -20, 54, 164, 24, 8, 'bark')], screens: film(6, 7, t => [tv(-60, 0, 60, 'sun', t), tv(-12, 0, 60, 'mint', (t + 0.4) % 1),
    tv(36, 0, 60, 'azure', (t + 0.7) % 1)].flat(9)),
    pads: [[-40, 'sky'], [4, 'coral'], [50, 'grass']].map(([a, d]) => [orb(a - 6, 26, 54, 14, 14, 9, d), orb(a + 6, 26, 54, 14, 14, 9, d),
      block(a - 7, 20, 55, 14, 12, 7, d)]).flat(9),
    roof: roof(c), ...flaps(edge, c), star: hinge([0, -16, 200], around(5, q => { const at = card([0, -16, 200]), [a, b, z] = at(0, 0),
      [x, y, w] = at(sin(q) * 24, cos(q) * 24); return stick('sun', [a, z * K, b], [x, w * K, y], 11, 3, { shine: 0.4 }); })) }),
    { star: '0 0 0 -9 1 1, 20 0 5 9 1.06 1.06, 42 0 0 -9 1 1, 62 0 5 9 1.06 1.06' }],
};
export default {
  baitan: { instead: {
    'stall/coral/berry/cake': 'cakes', 'stall/blue/donut/tea': 'ice', 'stall/jade/melon/berry': 'flowers', 'stall/honey/noodles/burger': 'noodles',
      'stall/lilac/bear/gift': 'toys', 'stall/coral/bread/pizza': 'cakes',
    'stall/blue/books/map': 'games', 'stall/jade/flower/flower': 'flowers', 'stall/honey/ice/ice': 'ice', 'stall/cherry/yarn/star': 'games'  },
    views: Object.fromEntries(Object.entries(kinds).map(([kind, [c, more]]) => [kind, { stall: stall(c), ...more(c) }])),
    moves: Object.fromEntries(Object.entries(kinds).map(([kind, [, , move]]) => [kind, { view: kind, frames: 84, ...flutter(edge.length, 84), ...move }])),
  },
};
