// The machines of the district's workshops, seen from the front: "born" once, then "play".
import { ball, block, drum, orb, K } from '../solid.mjs';
import { around, chance, film, hinge, nothing, rod, sway } from '../joints.mjs';

const { sin, cos, hypot, abs, floor, PI } = Math, round = 2 * PI, flat = { tilt: [90, 0, 0] };
const born = '0 0 0 0 0 0, 5 0 0 0 .7 1.3, 10 0 0 0 1.16 .84, 15 0 0 0 .93 1.09, 20 0 0 0 1.03 .97, 24 0 0 0 1 1';
const machine = (parts, frames, play) => ({ eye: { turn: -22, tilt: 17, px: 1.2, map: true }, fine: 2, parts,
  moves: { born: { frames: 25, all: born }, play: { frames, ...play } } });
const puff = (a, b, z, s) => hinge([a, b, z], [orb(a, b, z - s / 2, s, s, s, 'white', { glow: 0.7, clear: 0.25 }),
  orb(a + s * 0.4, b, z - s * 0.3, s * 0.7, s * 0.7, s * 0.7, 'white', { glow: 0.7, clear: 0.25 })]);
const rise = (from, frames, side = 1) => `0 0 0 0 0 0, ${from} 0 0 0 0 0, ${from + 6} ${side * 2} 6 0 .8 .8, ${from + 20} ${side * 8} 24 10 1.1 1.1,
  ${from + 34} ${side * 5} 42 20 0 0, ${frames - 1} 0 0 0 0 0`;
const gear = (a, b, z, r, c) => hinge([a, b, z], [drum(a, b, z - 4, r * 2, 8, c, { r: 1.5, ...flat }), ...around(8,
  q => rod(c, [a, b, z], [a + cos(q) * (r + 4), b, z + sin(q) * (r + 4) / K], 3.4, 3)), drum(a, b + 3, z - 4, r * 0.9, 8, 'slate', { r: 1, ...flat })]);
const lamp = (a, b, z, on, off, more) => film(2, 18, t => [orb(a, b, z, 9, 7, 9, t ? on : off, { glow: t ? 1 : 0.1 })], more);
const bubbles = (wide, high, c, foam, t) => (u, v, w) => { if (w > high) return 'ice'; for (let i = 0; i < 6; i++) { const y = (t + i * 0.17) % 1 * high;
  if (hypot(u - wide * (0.2 + 0.12 * ((i * 5) % 6)), w - y) < 2 + chance(i) * 2.4) return foam; } return w > high - 3 ? foam : c; };
const pulse = t => (u, v, w) => { const x = ((u / 44 - t) % 1 + 1) % 1,
  y = x < 0.3 ? 0 : x < 0.38 ? (x - 0.3) * 160 : x < 0.46 ? 12 - (x - 0.38) * 260 : x < 0.54 ? -9 + (x - 0.46) * 112 : 0;
  return abs(w - 15 - y) < 2.2 ? 'lime' : u % 11 < 0.8 || w % 10 < 0.8 ? 'forest' : 'ink'; };
const heart = (u, v, w) => { const x = (u - 13.5) / 9.4, y = (w - 12) / 9.4; return (x * x + y * y - 1) ** 3 - x * x * y ** 3 < 0 ? 'coral' : 'blush'; };
const land = t => (u, v, w, [x, z, y]) => { const far = Math.atan2(x, z) + t * round, q = sin(far * 3 + 0.8) * cos(y * 4) + 0.9 * sin(far * 2 + y * 5 + 1);
  return abs(y) > 0.9 ? 'white' : q > 0.35 ? 'lime' : 'water'; };
const spark = t => Array.from({ length: 6 }, (_, i) => { const at = j => [-17 + j * 34 / 6, 8, 112 + (j % 6 ? (chance(j, t * 9) - 0.5) * 17 : 0)];
  return rod('lemon', at(i), at(i + 1), 1.7, 1.7, { glow: 1 }); });

export default {
  // rice that can't wait
  dianfanguo: machine({ base: hinge([0, 0, 0], [drum(0, 0, 0, 92, 10, 'slate', { r: 4 }), ball('coral', [0, 44 * K, 0], [56, 36 * K, 50]),
    drum(0, 0, 12, 96, 8, 'ivory', { r: 3 }), block(-22, 42, 22, 44, 10, 22, 'ivory', { r: 6 }), orb(-9, 50, 28, 10, 6, 10, 'leaf',
    { glow: 0.4 }), ...[-1, 1].map(s => ball('ivory', [s * 55, 54 * K, 0], [9, 6, 11]))]), inside: hinge([0, 0, 72], [drum(0, 0, 66, 86, 8, 'milk', { r: 3 })], 'base'),
    light: lamp(10, 50, 28, 'sun', 'brick'), puffA: puff(-34, 20, 84, 24), puffB: puff(36, 20, 84, 22), puffC: puff(4, 0, 106, 26),
      lid: hinge([0, 0, 74], [{ ...ball('cherry', [0, 72 * K, 0], [50, 22, 45]), open: [[0, 50 * K, 0], [90, 22 * K, 90]] }, drum(0, 0, 72, 100, 6, 'ivory', { r: 3 }),
      orb(0, 0, 96, 20, 20, 15, 'sun', { shine: 0.5 })], 'base') },
  96, { base: `0 0 0 0 1 1, 16 0 0 0 1.03 .97, 26 0 0 0 .97 1.04, 34 0 0 0 1.04 .95, 44 0 0 0 .99 1.02, 56 0 0 0 1 1, 70 0 0 0 1.02 .98, 78 0 0 0 .98 1.03,
    86 0 0 0 1.01 .99`, lid: '0, 12 0 -1 0, 18 0 0 -3, 22 0 0 3, 27 0 14 -8, 33 0 3 5, 38 0 9 -4, 46 0 0 2, 52 0 0 0, 70 0 0 -3, 75 0 8 6, 84 0 0 -2, 90',
    puffA: rise(24, 96, -1), puffB: rise(34, 96, 1), puffC: rise(56, 96, 1) }),
  // pages in, books out
  tsg: machine({ base: hinge([0, 0, 0], [block(-56, -34, 0, 112, 68, 12, 'bark', { r: 4 }), block(-50, -30, 10, 100, 60, 62, 'wood', { r: 8 }),
    block(-54, -34, 68, 108, 68, 9, 'oak', { r: 4 }), block(-24, 26, 16, 48, 8, 28, 'brown', { r: 3 }), block(-34, 28, 50, 26, 5, 12, 'butter',
    { r: 2 }), ...[0, 1, 2].map(i => orb(8 + i * 11, 31, 51, 7, 5, 8, ['coral', 'sun', 'jade'][i]))]),
    sheet: hinge([-10, -4, 116], [block(-24, -6, 100, 30, 2, 34, (u, v, w) => w % 7 < 1.6 && u > 4 && u < 26 ? 'steel' : 'milk', { r: 1 })], 'base'),
      hopper: hinge([0, 0, 76], [block(-38, -18, 76, 56, 36, 26, 'azure', { r: 5, ta: -0.3, tb: -0.2 })], 'base'),
      wheel: { ...gear(40, 6, 96, 15, 'gold'), on: 'base' },
    chute: hinge([0, 30, 14], [block(-22, 30, 6, 44, 34, 6, 'oak', { r: 2 })], 'base'), book: hinge([0, 44, 22],
      [block(-16, 34, 12, 32, 22, 12, (u, v, w) => w > 2.5 && w < 9.5 ? 'ivory' : 'coral', { r: 2 }), block(-7, 40, 23, 14, 9, 2, 'sun', { r: 1 })], 'base') },
  120, { base: '0, 10 0 0 0 1.02 .98, 20 0 0 0 .99 1.02, 30 0 0 0 1.02 .98, 40 0 0 0 .99 1.02, 50 0 0 0 1.04 .95, 58 0 0 0 .96 1.05, 68 0 0 0 1.01 .99, 80',
    wheel: '0 0 0 0, 30 0 0 160, 60 0 0 240, 120 0 0 720', hopper: '0, 8 0 -1 -2, 18 0 1 2, 28 0 -1 -2, 38 0 1 1, 50',
    sheet: '0 0 22 8 1 1, 14 0 12 -6 1 1, 30 0 -6 4 1 1, 44 0 -34 0 1 1, 45 0 -34 0 0 0, 92 0 60 0 0 0, 93 0 60 10 1 1, 108 0 34 -8 1 1',
    book: '0 0 -3 0 1 1, 40 0 -3 0 1 1, 52 -2 -18 20 0 0, 53 0 10 0 0 0, 56 0 8 0 .6 .5, 64 0 3 -6 1.12 1.15, 72 0 -4 4 1.06 .85, 80 0 0 -2 .97 1.05, 90 0 -3 0 1 1' }),
  // something for every cough
  yysb: machine({ base: hinge([0, 0, 0], [block(-56, -30, 0, 112, 60, 12, 'steel', { r: 5 }), block(-50, -26, 10, 62, 50, 78, 'white', { r: 8 }),
    block(-45, 22, 44, 52, 5, 36, 'cloud', { r: 4 }), block(-32, 22, 11, 27, 5, 27, heart, { r: 3 }),
    block(16, -18, 10, 36, 40, 8, 'cloud', { r: 3 }), rod('steel', [8, 0, 80], [32, 0, 92], 3.4), rod('steel', [32, 0, 92], [32, 0, 84], 3.4)]),
    beat: film(8, 6, t => [block(-41, 25, 47, 44, 4, 30, pulse(t), { r: 2, glow: 0.6 })]), brew: film(8, 6,
      t => [{ ...drum(34, 2, 20, 34, 50, bubbles(34, 36, 'jade', 'mint', t), { r: 9, shine: 0.7, glow: 0.25 }) }]),
      drop: hinge([32, 0, 82], [orb(32, 0, 74, 7, 7, 10, 'jade', { shine: 0.6 })], 'base'), cap: hinge([34, 2, 70], [drum(34, 2, 69, 24, 7, 'coral', { r: 2 })],
      'base'),
    pill: hinge([2, 34, 8], [rod('coral', [-6, 36, 8], [2, 36, 8], 6.5), rod('milk', [2, 36, 8], [10, 36, 8], 6.5)], 'base'), lamp: lamp(-19, 0, 88, 'coral', 'wine') },
  96, { base: '0, 24 0 0 0 1.01 .985, 48, 72 0 0 0 1.01 .985', drop: `0 0 0 0 0 0, 8 0 0 0 1 1, 20 0 -2 0 1.1 1.2, 30 0 -14 0 .9 1.1, 31 0 -14 0 0 0, 48 0 0 0 0 0,
    56 0 0 0 1 1, 68 0 -2 0 1.1 1.2, 78 0 -14 0 .9 1.1, 79 0 -14 0 0 0`, cap: '0, 30 0 0 0, 33 0 5 4, 40 0 0 0, 78 0 0 0, 81 0 5 -4, 88 0 0 0',
    pill: `0 -16 16 -90 0 0, 34 -16 16 -90 0 0, 42 -6 12 -30 1 1, 50 2 0 40 1.05 .95, 57 8 7 110 1 1, 66 14 0 180 1 1, 80 16 0 184 1 1, 88 16 0 184 0 0,
    95 -16 16 -90 0 0` }),
  // once around the world, tickets included
  lxssb: machine({ base: hinge([0, 0, 0], [drum(0, 0, 0, 104, 14, 'navy', { r: 5 }), drum(0, 0, 12, 84, 24, 'jeans', { ta: 0.25, r: 5 }),
    block(-20, 34, 12, 40, 9, 12, 'ivory', { r: 3 }), rod('sun', [-38, 0, 34], [-46, 0, 74], 3.6), rod('sun', [-46, 0, 74], [-26, 0, 112], 3.6),
    orb(-24, 0, 108, 10, 10, 10, 'sun')]),
    ticket: hinge([0, 44, 18], [block(-13, 42, 2, 26, 2, 17,
      (u, v, w) => w < 3 ? 'coral' : w > 6 && w < 8 && u > 4 && u < 18 || w > 11 && w < 13 && u > 4 && u < 22 ? 'haze' : 'milk', { r: 1 })], 'base'),
      world: film(12, 10, t => [ball(land(t), [0, 76 * K, 0], [32, 32, 32], { shine: 0.5, glow: 0.1 })]), arm: hinge([0, 0, 76], nothing, 'base'),
    plane: hinge([47, 10, 76], [rod('milk', [47, 10, 94], [47, 10, 64], 5, 3.4), rod('coral', [47, 10, 82], [33, 10, 72], 3.4, 2),
      rod('coral', [47, 10, 82], [61, 10, 72], 3.4, 2), rod('coral', [47, 10, 65], [41, 10, 60], 2.2, 1.4), rod('coral', [47, 10, 65], [53, 10, 60], 2.2, 1.4),
      orb(47, 14, 86, 6, 4, 7, 'sky')], 'arm') },
  120, { base: '0, 30 0 0 0 1.01 .99, 60, 90 0 0 0 1.01 .99', arm: '0 0 0 0, 120 0 0 -360', ticket: `0 0 12 0 1 .2, 20 0 8 0 1 .5, 26 0 8 0 1 .5, 44 0 2 0 1 .9,
    50 0 2 0 1 .9, 62 0 0 0 1 1, 72 0 -3 12 1 1, 86 10 -12 70 1 1, 96 16 -16 100 0 0, 110 0 12 0 0 0, 111 0 12 0 1 .2` }),
  // it works, nobody knows why
  snssb: machine({ base: hinge([0, 0, 0], [block(-58, -30, 0, 116, 60, 12, 'slate', { r: 5 }), block(-34, -22, 10, 68, 44, 44, 'lilac', { r: 8 }),
    block(-26, 18, 18, 30, 6, 26, 'ivory', { r: 4 }), ...[-19, 19].flatMap(a => [drum(a, 4, 50, 9, 52, (u, v, w) => w % 9 < 3.4 ? 'amber' : 'stone'),
    orb(a, 4, 98, 19, 19, 20, 'steel', { shine: 0.8 })]), ...[-46, 46].map(a => drum(a, 0, 10, 26, 6, 'dark', { r: 2 }))]),
    left: film(6, 7, t => [drum(-46, 0, 15, 22, 52, bubbles(22, 36, 'cherry', 'blossom', t), { r: 8, shine: 0.7, glow: 0.3 })]),
      right: film(6, 7, t => [drum(46, 0, 15, 22, 52, bubbles(22, 30, 'teal', 'mint', (t + 0.5) % 1), { r: 8, shine: 0.7, glow: 0.3 })]),
      bolt: film(4, 3, t => spark(t * 4 + 1)),
    needle: hinge([-11, 25, 24], [rod('red', [-11, 26, 24], [-11, 26, 40], 1.5, 0.8), orb(-11, 26, 21, 6, 4, 6, 'slate')], 'base'),
      knob: { ...gear(18, 25, 32, 7, 'sun'), on: 'base' } },
  84, { base: '0, 21 0 0 0 1.015 .985, 24 0 0 0 .99 1.01, 27 0 0 0 1.01 .99, 42, 63 0 0 0 1.015 .985, 66 0 0 0 .99 1.01, 69 0 0 0 1.01 .99',
    needle: '0 0 0 -50, 14 0 0 30, 18 0 0 12, 24 0 0 44, 30 0 0 26, 46 0 0 -40, 58 0 0 36, 64 0 0 18, 70 0 0 50', knob: '0 0 0 0, 30 0 0 90, 42 0 0 60, 84 0 0 360' }),
};
