// In the offices: what makes each style a place to be.
import { ball, block, drum, move, orb, K } from '../solid.mjs';
import { mix } from '../colours.mjs';
import { around, card, chance, cloth, facing, film, hinge, nothing, rod, sway, tone } from '../joints.mjs';

const { sin, cos, hypot, floor, abs, PI } = Math, round = 2 * PI;
const to = ([a, b, z]) => (x, y, out = 0) => card([a, b, z])(x, y, out), egg = ([a, b, z], wide, high, c, more) => orb(a, b, z - high / 2, wide, wide, high, c, more);

// ---- A sunflower that hears its own music ----
const sun = [0, 0, 104], f = to(sun), leaf = s => hinge([0, 0, 56], [rod('leaf', to([0, 0, 56])(0, 0, 4), to([0, 0, 56])(s * 17, 9, 8), 3.2, 5.5),
  rod('grass', to([0, 0, 56])(s * 17, 9, 8), to([0, 0, 56])(s * 27, 6, 10), 5.5, 1.5, { blend: 2 })], 'stem');
const flower = [...around(11, q => rod(q > 3 ? 'sun' : 'yellow', f(cos(q) * 13, sin(q) * 13), f(cos(q) * 24, sin(q) * 24), 6, 5)),
  egg(f(0, 0, 3), 31, 33, 'bark'), ...[-6, 6].map(x => egg(f(x, 3, 19), 12, 9, 'black', { shine: 0.8 })), rod('black', f(-7, 4, 19), f(7, 4, 19), 1.4),
  rod('ivory', f(-4, -7, 18), f(0, -9, 18.5), 1.4), rod('ivory', f(0, -9, 18.5), f(4, -7, 18), 1.4), ...[-1, 1].map(s => egg(f(s * 23, -1, 6), 13, 18, 'cherry',
    { shine: 0.5 })), ...[0, 1, 2, 3, 4, 5].map(i => { const q = i / 6 * PI, p = (i + 1) / 6 * PI; return rod('cherry', f(cos(q) * 24, sin(q) * 31, 5),
    f(cos(p) * 24, sin(p) * 31, 5), 2.6); })];
const note = (x, y, c) => hinge(to([0, 0, 96])(x, y), [egg(to([0, 0, 96])(x, y), 9, 7, c, { glow: 0.4 }),
  rod(c, to([0, 0, 96])(x + 4, y), to([0, 0, 96])(x + 4, y + 14), 1.2, 1.2, { glow: 0.4 }), rod(c, to([0, 0, 96])(x + 4, y + 14),
  to([0, 0, 96])(x + 10, y + 10), 1.6, 1, { glow: 0.4 })]);
const floats = (from, side) => `0 0 0 0 0 0, ${from} 0 0 0 0 0, ${from + 8} ${side * 4} 6 -12 1 1, ${from + 26} ${side * 12} 22 12 1 1,
  ${from + 44} ${side * 8} 40 -8 0 0, 95 0 0 0 0 0`;

// ---- A flag for pirates ----
const pirate = (u, w) => { const x = u - 26, y = w - 21; return hypot(x - 4, y + 0) < 2.3 || hypot(x + 4, y) < 2.3 || (hypot(x, y + 4.5) < 1.3) ? 'black' : hypot(x,
  y) < 9.5 || abs(x) < 5 && y < 0 && y > -12 ? 'ivory' : (abs(abs(x) - abs(y + 6) * 1.3) < 1.6 && hypot(x, y + 6) > 8 && hypot(x, y + 6) < 18) ? 'ivory' : 'black'; };

// ---- A parrot that has much to say ----
const bird = { tail: hinge([0, -2, 92], [rod('blue', [0, -4, 92], [0, -14, 62], 5, 3.4), rod('sun', [-4, -4, 92], [-5, -12, 70], 3.6, 2.4),
  rod('coral', [4, -4, 92], [5, -12, 70], 3.6, 2.4)], 'body'),
  far: hinge([-10, 0, 112], [ball('grove', [-11, 102 * K, -2], [3.4, 15, 8])], 'body'), body: hinge([0, 0, 86],
    [ball('red', [0, 103 * K, 0], [11.5, 17, 11.5]), ball('coral', [0, 99 * K, 5], [8.5, 13, 8], { blend: 2 }), ...[-4, 4].map(a => orb(a, 7, 84, 5, 8, 5, 'slate'))]),
  beak: hinge([2, 8, 124], [rod('slate', [1, 9, 123], [2, 16, 118], 3, 1)], 'head'), head: hinge([0, 2, 114],
    [orb(0, 2, 114, 23, 23, 24, 'red'), rod('slate', [0, 12, 127], [1, 20, 121], 4.4, 1.2), orb(8, 8, 121, 7, 7, 8, 'ivory'),
    orb(10, 10.5, 122.5, 3.4, 3.4, 4.4, 'ink'), orb(-6, 11, 121, 7, 5, 8, 'ivory'), orb(-6.5, 13.4, 122.5, 3.4, 3, 4.4, 'ink'),
    rod('sun', [0, 0, 136], [-3, -6, 146], 2.6, 1), rod('red', [2, 0, 136], [3, -7, 143], 2.4, 1)], 'body'),
      wing: hinge([10, 2, 112], [ball('grove', [11.5, 102 * K, 0], [3.6, 14, 8.6]), ball('azure', [11.5, 92 * K, -1], [3, 9, 6], { blend: 2 }),
      ball('sun', [11, 109 * K, 2], [3.6, 5, 6], { blend: 1 })], 'body') };

// ---- Fish of cloth on a pole ----
const koi = (z, c, k, i) => { const b = 4, body = hinge([0, b, z + 9 * k], [rod(c, [4, b, z + 9 * k], [30 * k, b, z + 9 * k], 9 * k, 8.4 * k),
  rod('ivory', [3, b, z + 9 * k], [6, b, z + 9 * k], 9.2 * k, 9.4 * k), orb(11 * k, b + 8 * k, z + 10 * k, 7 * k, 4, 7 * k, 'ivory'),
  orb(11 * k, b + 9.6 * k, z + 11 * k, 3.4 * k, 2.6, 3.6 * k, 'ink'),
    ...[17, 23, 29].flatMap(x => [3, 9].map(y => orb(x * k, b + 7.4 * k, z + y * k, 7 * k, 4, 6 * k, tone(c, 0.35))))], 'pole'),
      rear = hinge([30 * k, b, z + 9 * k], [rod(c, [30 * k, b, z + 9 * k], [48 * k, b, z + 9 * k], 8.4 * k, 5 * k),
      rod(tone(c, 0.3), [47 * k, b, z + 9 * k], [57 * k, b, z + 14 * k], 4 * k, 2.5), rod(tone(c, 0.3), [47 * k, b, z + 9 * k], [57 * k, b, z + 4 * k], 4 * k, 2.5)],
      'koi' + i);
  return [[`koi${i}`, body], [`fin${i}`, rear]]; };

// ---- The cat that waves luck in ----
const cat = { hip: [drum(0, 0, 0, 62, 12, 'coral', { r: 5 }), drum(0, 0, 10, 54, 5, 'sun', { r: 2 }), ball('milk', [0, 36 * K, 0],
  [21, 21, 19]), ...[-10, 10].map(a => orb(a, 15, 15, 15, 15, 12, 'milk')), orb(-2, 18, 22, 22, 7, 28, 'gold', { shine: 0.6 }), orb(-2, 21, 27, 12, 4, 17, 'amber')],
  rest: hinge([-16, 6, 44], [rod('milk', [-16, 6, 46], [-12, 18, 34], 6, 6.4)]), arm: hinge([17, 4, 48],
    [rod('milk', [17, 5, 48], [22, 6, 68], 6, 6.6), rod('milk', [22, 6, 68], [22, 8, 76], 7, 7, { blend: 2 }), ...[-3, 0, 3].map(x => rod('rose', [22 + x, 14, 74],
    [22 + x, 14, 77], 1.4))]),
  head: hinge([0, 0, 54], [ball('milk', [0, 70 * K, 0], [21, 17.5, 18.5]), ...[-12, 12].flatMap(a => [rod('milk', [a, 0, 82], [a * 1.25, 0, 97], 7, 2),
    rod('rose', [a, 4, 83], [a * 1.2, 3, 93], 4, 1.2)]), ...[-7.5, 7.5].flatMap(a => [rod('ink', [a - 3.4, 17.4 - abs(a) * 0.2, 71], [a, 18 - abs(a) * 0.2, 74], 1.1),
    rod('ink', [a, 18 - abs(a) * 0.2, 74], [a + 3.4, 17 - abs(a) * 0.2, 71], 1.1)]),
    orb(0, 18.5, 65, 5, 3, 3.6, 'rose'), ...[-12, 12].map(a => orb(a, 15, 61, 7, 3, 5, 'blossom')), orb(0, 14, 50, 12, 9, 11, 'gold', { shine: 0.6 }),
      rod('red', [-13, 10, 55], [0, 16, 53], 2.2), rod('red', [13, 10, 55], [0, 16, 53], 2.2)]) };

// ---- Things of the future ----
const orbit = t => (u, v, w) => { const x = u - 50, y = (w - 33) * 1.5, r = hypot(x, y), a = Math.atan2(y, x); if (r < 8) return 'sun';
  for (const [far, speed, c, s] of [[17, 3, 'coral', 3.4], [29, 2, 'sky', 4.6], [43, 1, 'lime', 4]]) { const q = t * speed * round + far;
  if (hypot(x - cos(q) * far, y - sin(q) * far) < s) return c; if (abs(r - far) < 0.8) return 'jeans'; }
  return chance(floor(u / 4), floor(w / 4)) > 0.965 ? 'milk' : abs(((a + t * round) % round + round) % round) < 0.25 ? 'navy' : 'ink'; };
const robo = [0, 0, 74], r = to(robo), robot = [egg(r(0, 0), 52, 48, 'cloud', { shine: 0.5 }), egg(r(0, 1, 9), 39, 30, 'navy', { shine: 0.7 })],
  eyes = [-7, 7].map(x => egg(r(x, 2, 28), 7, 10, 'neon', { glow: 1 }));

// ---- Water, with bubbles in the bottle ----
const bottle = t => [drum(0, 0, 64, 33, 37, (u, v, w) => { for (const [i, a, b, s] of [[0, 8, 26, 3.2], [1, 20, 31, 2.6], [2, 28, 20, 3.6],
  [3, 14, 30, 2.2]]) { const y = (t + i * 0.27) % 1 * 34; if (hypot(u - a, w - y) < s && v > 12) return 'white'; } return w > 30 ? 'ice' : 'azure'; },
  { shine: 0.7, glow: 0.15, r: 6 })];

export default {
  zhainanhua: { instead: { 'toy/guitar/92': 'play' }, parts: { pot: [drum(0, 0, 0, 42, 30, 'lavender', { ta: -0.25, r: 5 }), drum(0, 0, 27, 50, 6, 'lilac', { r: 2 }),
    drum(0, 0, 30, 43, 4, 'brown')], stem: hinge([0, 0, 32], [rod('grove', [0, 0, 32], [0, 0, 62], 3.6, 3.2)]), left: leaf(-1), right: leaf(1),
      neck: hinge([0, 0, 62], [rod('grove', [0, 0, 61], [0, 0, 92], 3.3, 2.8)], 'stem'), head: hinge([0, 0, 92], flower, 'neck'), noteA: note(30, 6, 'sun'),
        noteB: note(-34, 4, 'neon') },
    moves: { play: { frames: 96, stem: sway(96, 9, 0, 2), neck: sway(96, 11, 5, 2), head: sway(96, 13, 10, 2),
      left: '0 0 0 -10, 12 0 0 22, 24 0 0 -10, 36 0 0 22, 48 0 0 -10, 60 0 0 26, 72 0 0 -10, 84 0 0 26',
      right: '6 0 0 -22, 18 0 0 10, 30 0 0 -22, 42 0 0 10, 54 0 0 -26, 66 0 0 10, 78 0 0 -26, 90 0 0 10', noteA: floats(4, 1), noteB: floats(46, -1) } } },
  haidaoqi: { instead: { 'toy/compass/62': 'play' }, parts: { pole: [drum(-22, 0, 0, 22, 7, 'brown', { ta: 0.2 }), drum(-22, 0, 4, 4, 86, 'bark', { r: 1 }),
    orb(-22, 0, 88, 9, 9, 10, 'gold')], cloth: film(8, 6, t => cloth(-20, 0, 42, 54, 42, pirate, t)) }, moves: { play: { frames: 48 } } },
  yingwu: { instead: { perch: 'play' }, parts: { perch: [drum(0, 0, 0, 42, 7, 'brown', { r: 2 }), drum(0, 0, 4, 7, 80, 'bark', { r: 1 }),
    rod('wood', [-26, 0, 84], [26, 0, 84], 3), ...[-26, 26].map(a => orb(a, 0, 80, 9, 9, 9, 'sun')), drum(20, 0, 60, 15, 9, 'steel', { ta: -0.3, r: 2 }),
    rod('slate', [20, 0, 84], [20, 0, 68], 0.7)], ...bird },
    moves: { play: { frames: 320, body: `0 0 0 0, 50 0 0 -5, 100 0 0 0, 128 0 -2 0 1.05 .92, 138 0 9 4 .96 1.06, 150 0 7 -3, 162 0 8 3, 176 0 -1 0 1.06 .94, 188,
      250 0 0 6 1 1, 290 0 0 6`, head: `0 0 0 0, 30 0 0 -12, 54 0 0 -12, 62 0 0 16, 96 0 0 16, 108 0 0 0, 128 0 -2 8, 150 0 2 -6, 188, 214 0 0 -20, 250 0 0 -22,
      262 0 0 10, 300 0 0 8`,
      beak: '0, 200 0 0 0, 206 0 0 24, 212 0 0 0, 218 0 0 26, 224 0 0 0, 232 0 0 24, 240 0 0 0', wing: `0, 126 0 0 0, 136 0 0 -96, 144 0 0 -20, 152 0 0 -100,
        160 0 0 -24, 168 0 0 -80, 180 0 0 0`, far: '0, 126 0 0 0, 136 0 0 96, 144 0 0 20, 152 0 0 100, 160 0 0 24, 168 0 0 80, 180 0 0 0',
        tail: '0 0 0 0, 60 0 0 6, 110 0 0 0, 134 0 0 -12, 150 0 0 12, 180 0 0 -8, 196, 260 0 0 -8' } } },
  fenglinfchuang: { large: 2, parts: { window: [block(-52, -4, 20, 104, 8, 108, 'brown', { r: 3 }), block(-46, 3, 26, 92, 3, 96,
    (u, v, w) => u % 23 < 2.4 || w % 24 < 2.4 ? 'bark' : w > 48 ? 'ice' : 'butter', { r: 1, glow: 0.4 }), block(-58, -6, 126, 116, 16, 8, 'bark', { r: 3 }),
    block(-58, -6, 14, 116, 20, 7, 'oak', { r: 3 }), drum(34, 8, 21, 16, 13, 'azure', { ta: -0.3 }), orb(34, 8, 31, 22, 22, 18, 'grove')],
      bell: hinge([-8, 14, 122], [rod('red', [-8, 14, 122], [-8, 14, 108], 0.8), orb(-8, 14, 86, 27, 27, 25,
        (u, v, w) => w < 6 ? 'ice' : hypot(u - 15, w - 15) < 4 || hypot(u - 21, w - 10) < 3 ? 'coral' : 'glass', { shine: 0.9, glow: 0.3 })]),
        slip: hinge([-8, 14, 88], [rod('red', [-8, 14, 90], [-8, 14, 74], 0.8), block(-14, 13, 42, 12, 2, 33,
        (u, v, w) => w < 4 || w > 29 ? 'coral' : hypot(u - 6, w - 16) < 3.4 ? 'leaf' : 'milk', { r: 1 })], 'bell') },
    moves: { play: { frames: 200, bell: '0 0 0 -4, 32 0 0 9, 64 0 0 -8, 96 0 0 5, 130 0 0 -2, 166 0 0 2',
      slip: '0 0 0 -10, 22 0 0 16, 44 0 0 -14, 74 0 0 22, 106 0 0 -16, 138 0 0 10, 172 0 0 -4' } } },
  liyuqi: { instead: { 'toy/bamboo/104': 'play' }, parts: { pole: hinge([0, 0, 0], [drum(0, 0, 0, 30, 8, 'stone', { ta: 0.3 }), drum(0, 0, 4, 5, 138, 'oak', { r: 1 }),
    orb(0, 0, 140, 10, 10, 10, 'gold')]), ...Object.fromEntries([...koi(104, 'jeans', 1.2, 'A'), ...koi(72, 'coral', 1.05, 'B'), ...koi(45, 'mint', 0.85, 'C')]) },
    moves: { play: { frames: 144, ...Object.fromEntries(['A', 'B', 'C'].flatMap((n, i) => [['koi' + n, `${i * 9} 0 0 -3 1 1, ${36 + i * 9} 0 0 9 .96 1.04,
      ${72 + i * 9} 0 0 0 1 1, ${108 + i * 9} 0 0 15 .95 1.05`], ['fin' + n, sway(144, 13, 14 + i * 9, 3)]])) } } },
  zhaochaimao: { instead: { maneki: 'play' }, parts: cat, moves: { play: { frames: 150, arm: `0 0 0 -6, 10 0 0 -14, 20 0 0 46, 28 0 0 38, 40 0 0 -12, 50 0 0 46,
    58 0 0 38, 70 0 0 -12, 80 0 0 46, 90 0 0 36, 108 0 0 -8, 118 0 0 -4`, head: `0 0 0 0, 14 0 0 -4, 26 0 0 5, 44 0 0 -3, 56 0 0 5, 74 0 0 -3, 86 0 0 6 1.01 .98,
    104 0 0 0, 126 0 .8 0`, hip: '0, 75 0 0 0 1.01 1.015' } } },
  kjxzb: { instead: { 'toy/scope/96': 'play' }, parts: { stand: [drum(0, 0, 0, 50, 8, 'jeans', { ta: 0.3 }), drum(0, 0, 6, 10, 34, 'steel'),
    block(-58, -6, 36, 116, 11, 80, 'cloud', { r: 7, shine: 0.4 })], chart: film(16, 9, t => [block(-50, 3, 43, 100, 4, 66, orbit(t), { r: 3, glow: 0.6 })]),
    lamp: film(2, 36, t => [orb(-40, 0, 113, 9, 9, 8, t ? 'lime' : 'grove', { glow: t ? 1 : 0.1 }), orb(-26, 0, 113, 9, 9, 8, t ? 'wine' : 'coral',
    { glow: t ? 0.1 : 1 })]) }, moves: { play: { frames: 144 } } },
  kjzsw: { instead: { globe: 'play' }, parts: { pad: [drum(0, 0, 0, 56, 12, 'jeans', { ta: 0.2, r: 3 }), drum(0, 0, 10, 38, 4, 'neon', { glow: 0.9, r: 1 })],
    beam: hinge([0, 0, 12], [drum(0, 0, 13, 30, 28, 'neon', { ta: -0.35, glow: 1, clear: 0.75 })]), ear: hinge(r(0, 22),
    [rod('steel', r(0, 22), r(0, 34), 1.5), egg(r(0, 37), 9, 9, 'coral', { shine: 0.6 })], 'robot'), robot: hinge(robo, robot),
      left: hinge(r(-26, -2), [rod('steel', r(-26, -2), r(-33, -14, 4), 4.5, 3.6)], 'robot'), right: hinge(r(26, -2),
        [rod('steel', r(26, -2), r(33, -14, 4), 4.5, 3.6)], 'robot'), eyes: hinge(r(0, 2, 26), eyes, 'robot') },
    moves: { play: { frames: 240, robot: '0 0 0 -3, 40 0 7 2, 80 0 0 4, 120 0 7 -3, 150 0 -2 0 1.06 .92, 162 0 15 0 .95 1.06, 178 0 2 0 1.04 .96, 200 0 5 0',
      ear: '0 0 0 5, 44 0 0 -6, 84 0 0 6, 124 0 0 -6, 156 0 0 18, 170 0 0 -22, 184 0 0 14, 200 0 0 -6', eyes: `0 -4 0 0 1 1, 50 -4 0 0 1 1, 60 5 0 0 1 1, 96 5 0 0 1 1,
      100 5 0 0 1 .1, 104 5 0 0 1 1, 116 0 1 0 1 1, 150 0 2 0 1.2 1.2, 180 0 0 0 1 1, 210 0 0 0 1 1, 213 0 0 0 1 .1, 217 0 0 0 1 1`,
      left: '0 0 0 0, 40 0 0 10, 80 0 0 0, 120 0 0 10, 152 0 0 -10, 164 0 0 120, 180 0 0 96, 196 0 0 0',
        right: '0 0 0 0, 40 0 0 -10, 80 0 0 0, 120 0 0 -10, 152 0 0 10, 164 0 0 -120, 180 0 0 -96, 196 0 0 0',
        beam: '0 0 0 0 1 1, 40 0 0 0 .9 1.2, 80 0 0 0 1 1, 120 0 0 0 .9 1.2, 162 0 0 0 .8 1.4, 184' } } },
  yinshuiji: { instead: { cooler: 'play' }, parts: { body: [block(-17, -17, 0, 34, 34, 60, 'white', { r: 5 }), drum(0, 0, 58, 27, 7, 'steel', { r: 2 }),
    block(-13, 14, 28, 26, 5, 24, 'azure', { r: 3 }), ...[[-6, 'coral'], [6, 'blue']].map(([a, c]) => orb(a, 19, 42, 6, 6, 6, c)),
    block(-11, 15, 25, 22, 9, 4, 'steel', { r: 1 }), drum(-5, 21, 29, 9, 9, 'milk', { ta: -0.2, r: 1 })],
      bottle: film(8, 7, bottle), cap: hinge([0, 0, 100], [drum(0, 0, 98, 21, 6, 'ice', { r: 3 })]) }, moves: { play: { frames: 112,
        cap: '0, 40 0 0 0 1 1, 46 0 2 0 1.08 .9, 52 0 -1 0 .95 1.1, 58 0 1 0 1.03 1, 66' } } },
};
