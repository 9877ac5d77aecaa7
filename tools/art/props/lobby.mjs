// In the lobbies and the chief's room.
import { ball, block, drum, orb, stick, K } from '../solid.mjs';
import { mix } from '../colours.mjs';
import { around, card, chance, facing, film, hinge, nothing, rod, sway, text, tone } from '../joints.mjs';

const { sin, cos, max, hypot, PI } = Math, round = 2 * PI;
const star = (at, r, c, more) => around(5, q => rod(c, at(0, 0), at(sin(q) * r, cos(q) * r), r * 0.42, r * 0.12, { shine: 0.4, ...more }));
const spark = (at, r) => [0, 1].map(i => rod('white', at(i ? 0 : -r, i ? -r : 0), at(i ? 0 : r, i ? r : 0), 1.1, 1.1,
  { glow: 1 })).concat(orb(...(([a, b, z]) => [a, b, z - 2.5])(at(0, 0, 1)), 5, 5, 5, 'white', { glow: 1 }));
const glints = list => Object.fromEntries(list.map(([at, r], i) => ['glint' + 'abcdefg'[i], hinge(at, spark(card(at), r))]));
const twinkle = (from, frames) => `0 0 0 0 0 0, ${from} 0 0 0 0 0, ${from + 9} 0 0 40 1 1, ${from + 20} 0 0 90 0 0, ${frames - 1} 0 0 0 0 0`;

// ---- The pad that floats above its stand, and two stars around it ----
const heart = [0, 0, 138], at = card(heart), pad = [rod('violet', at(-20, 5), at(20, 5), 17, 17), rod('violet', at(-24, 4), at(-33, -17), 15, 10, { blend: 6 }),
  rod('violet', at(24, 4), at(33, -17), 15, 10, { blend: 6 }),
  rod('lavender', at(-21, 9, 9), at(21, 9, 9), 11, 11), ...[[-1, 0], [1, 0], [0, 1], [0, -1]].map(([x, y]) => rod('ivory', at(-22, 8, 19),
    at(-22 + x * 6, 8 + y * 6, 19), 3, 3)),
  ...[[0, 7, 'sun'], [7, 0, 'coral'], [0, -7, 'lime'], [-7, 0, 'sky']].map(([x, y, c]) => { const [a, b, z] = at(22 + x, 8 + y, 20);
    return orb(a, b, z - 4, 8, 8, 8, c, { shine: 0.6, glow: 0.3 }); }),
  ...[-8, 8].map(x => { const [a, b, z] = at(x, -3, 17); return orb(a, b, z - 5, 11, 11, 10, 'black'); })];
const halo = t => [0, 0.5].map(d => { const p = (t + d) % 1, r = 30 + 22 * p; return { ...drum(0, 0, 62 + 34 * p, r * 2, 3, mix('neon', 'white', p),
  { glow: 1, clear: 0.25 + 0.7 * p, r: 1 }), open: [[0, (63 + 34 * p) * K, 0], [r - 3, 9, r - 3]] }; });

// ---- The tree that bears coins ----
const tree = (a, b, z, wide, high, c) => orb(a, b, z, wide, wide, high, c), money = (a, b, z) => hinge([a, b, z + 12],
  [rod('brown', [a, b, z + 14], [a, b, z + 7], 0.7), drum(...card([a, b, z])(0, -10), 19, 5, 'gold', { r: 1.5, shine: 0.6, ...facing }),
  drum(...card([a, b, z])(0, -7, 2), 11, 5, 'amber', { r: 1, ...facing })]);
const coins = [[32, 30, 86], [46, -4, 102], [-8, 44, 96], [16, 26, 126], [-30, 30, 116]], loose = 'abcde';

// ---- The rockery: water runs down over the stones, a duck goes round ----
const rocks = [drum(0, 0, 0, 196, 24, 'chalk', { r: 9 }), orb(-14, -22, 8, 92, 70, 112, 'grey'), orb(36, -16, 8, 62, 56, 72, 'steel'),
  orb(-50, -2, 8, 50, 46, 56, 'grey'), orb(8, -10, 6, 50, 46, 52, 'stone'), orb(-10, -14, 96, 44, 38, 30, 'leaf'),
  orb(44, -8, 66, 32, 30, 22, 'grass'), orb(-52, 0, 52, 26, 24, 18, 'leaf')];
const tones = Array.from({ length: 12 }, (_, i) => mix('water', 'white', i / 15)), pond = t => (u, v) => { const r = hypot(u - 98, v - 118),
  ring = max(0, cos((r / 24 - t + sin(Math.atan2(v - 118, u - 98) * 5) * 0.07) * round)); return tones[Math.floor(11 * ring ** 4 * max(0.2, 1 - r / 90))]; };
const runs = t => [[-2, 104, 0], [8, 100, 0.4]].map(([a, top, late]) => Array.from({ length: 9 }, (_, k) => { const p = k / 8,
  s = 9 * (1 + 0.25 * sin((p * 2 - t + late) * round)); return ball(mix('cloud', 'white', p), [a + p * 8, (top - 80 * p ** 1.3) * K, 8 + 26 * p ** 0.5],
  [s / 2, 6.5, s / 2], { glow: 0.5, cast: 0, tag: 'wet', blend: k && 6 }); }))
  .concat(around(5, (q, i) => orb(12 + cos(q) * 13, 36 + sin(q) * 9, 22, 12 + 3 * sin((t + i / 5) * round), 12, 8, 'white', { glow: 0.5, cast: 0, tag: 'wet' })));
const duck = (c, s) => [orb(0, 0, 0, 26, 19, 17, c), orb(s * 11, 0, 6, 9, 9, 9, c), orb(-s * 9, 0, 11, 15, 15, 15, c),
  rod('orange', [-s * 15, 0, 17], [-s * 21, 0, 16.5], 2.4, 1.6), ...[-4, 4].map(b => orb(-s * 13, b, 18, 2.6, 2.6, 3.4, 'ink'))];

// ---- The wall of honour ----
const cup = (a, z, c, k = 1) => { const at = (x, y) => [a + x, 19, z + y]; return [drum(a, 16, z, 17 * k, 6, 'bark', { r: 1 }),
  drum(a, 16, z + 5, 5 * k, 9 * k, c, { r: 1 }),
  drum(a, 16, z + 12 * k, 11 * k, 17 * k, c, { ta: -0.9, r: 4, shine: 0.8 }), ...[-1, 1].flatMap(s => [[9, 26, 14, 24], [14, 24, 13, 18],
    [13, 18, 7, 15]].map(([x, y, u, v]) =>
    rod(c, at(s * x * k, y * k), at(s * u * k, v * k), 1.5 * k)))]; };
const medal = (a, z, c, d) => { const at = card([a, 20, z + 11]); return hinge([a, 20, z + 24], [rod(d, at(-5, 14), at(0, 4), 2.2), rod(d, at(5, 14), at(0, 4), 2.2),
  drum(...at(0, -9), 17, 4, c, { r: 1.5, shine: 0.7, ...facing }), drum(...at(0, -6, 2), 10, 4, tone(c, 0.35), { r: 1, ...facing })]); };

// ---- Screens ----
const game = t => (u, v, w) => { const hill = 26 + 9 * sin((u / 60 + t) * round * 0.5 * 2), jump = 14 * Math.abs(sin(t * round)), x = u - 58, y = w - 30 - 9 - jump;
  if (hypot(x, y) < 9) return hypot(x - 3, y - 2) < 2 ? 'ink' : 'coral'; const s = (u + t * 164) % 82; if (hypot(s - 50, w - 58) < 5) return 'sun';
    if (hypot((u + t * 82) % 82 - 30, w - 76) < 9 || hypot((u + t * 82) % 82 - 40, w - 74) < 7) return 'white';
  return w < hill ? (w > hill - 5 ? 'lime' : 'grove') : 'sky'; };
const blocks = t => (u, v, w) => { const i = u / 5 | 0, j = w / 5 | 0, fall = 6 - Math.floor(t * 8) + 1;
  return w > 34 || u < 2 ? 'black' : j < 2 + chance(i, 3) * 2.4 ? ['coral', 'sun', 'sky',
  'lime'][(i * 7 + j * 3) % 4] : (i == 3 || i == 4) && (j == fall || j == fall + 1) ? 'pink' : 'black'; };

export default {
  studio_0_jing: { instead: { 'statue/pad': 'play' }, parts: { stand: [drum(0, 0, 0, 104, 12, 'chalk', { r: 4 }), drum(0, 0, 10, 82, 40, 'ivory', { ta: 0.1, r: 6 }),
    drum(0, 0, 48, 92, 9, 'sun', { r: 4 }), drum(0, 0, 55, 70, 5, 'neon', { glow: 0.8, r: 1 })], light: film(8, 9, halo, { coarse: 2 }),
    arm: hinge(heart, nothing), pad: hinge(heart, pad), one: hinge(at(58, 0), star(card(at(58, 0)), 10, 'sun', { glow: 0.4 }), 'arm'),
      two: hinge(at(-58, 0), star(card(at(-58, 0)), 8, 'pink', { glow: 0.4 }), 'arm') },
  moves: { play: { frames: 216, arm: '0 0 0 0, 216 0 0 360', pad: `0 0 0 -6 1 1, 54 0 9 3 1 1, 108 0 0 7 1 1, 150 0 -3 -2 1.05 .95, 166 0 18 -8 .95 1.05,
    186 0 0 -9 1.04 .96`, one: '0 0 0 0 1 1, 108 0 0 -180 .7 .7, 216 0 0 -360 1 1', two: '0 0 0 0 .8 .8, 108 0 0 -180 1.1 1.1, 216 0 0 -360 .8 .8' } } },
  facaishu: { instead: { moneytree: 'play' }, parts: { pot: [drum(0, 0, 0, 56, 40, 'coral', { ta: -0.2, r: 6 }), drum(0, 0, 34, 62, 6, 'bark', { r: 2 }),
    drum(0, 0, 12, 61, 9, 'sun', { r: 2 }), drum(0, 0, 34, 13, 52, 'bark', { ta: 0.2 }), ...[[14, 8], [-12, 16],
    [4, 22]].map(([a, b]) => drum(a, b, 39, 12, 4, 'gold', { r: 1 }))],
    low: hinge([0, 0, 60], [tree(0, 0, 66, 94, 74, 'grove'), ...around(6, q => tree(cos(q) * 32, sin(q) * 32, 70, 46, 42, 'leaf'))]),
      top: hinge([0, 0, 104], [tree(-6, -4, 110, 64, 54, 'leaf'), tree(-10, -8, 136, 40, 34, 'grass')], 'low'),
    ...Object.fromEntries(coins.map((p, i) => ['coin' + loose[i], { ...money(...p), on: i == 3 ? 'top' : 'low' }])),
      falling: hinge([32, 30, 86], [drum(...card([32, 30, 86])(0, -10), 19, 5, 'gold', { r: 1.5, shine: 0.6, ...facing })]), ...glints([[[34, 34, 84], 12],
      [[-8, 48, 94], 10], [[18, 30, 126], 11]]) },
  moves: { play: { frames: 240, low: '0 0 0 -1.6, 60 0 0 1.6, 120 0 0 -1.6, 180 0 0 1.6', top: '10 0 0 -2.4, 70 0 0 2.4, 130 0 0 -2.4, 190 0 0 2.4',
    ...Object.fromEntries(coins.slice(1).map((_, i) => ['coin' + loose[i + 1], sway(240, 11, 16 + i * 9, 3)])),
    coina: '0 0 0 -8 1 1, 30 0 0 8 1 1, 60 0 0 -8 1 1, 78 0 0 10 1 1, 78 0 0 0 0 0, 150 0 0 0 0 0, 176 0 0 0 1.15 1.15, 190 0 0 0 1 1, 214 0 0 8 1 1',
      falling: `0 0 0 0 0 0, 78 0 0 0 0 0, 78 0 0 0 1 1, 100 2 -62 160 1 1, 112 8 -44 260 1 1, 124 13 -66 360 1 1, 140 13 -66 360 1 1, 146 13 -66 360 0 0,
      239 0 0 0 0 0`,
    glinta: twinkle(196, 240), glintb: twinkle(40, 240), glintc: twinkle(120, 240) } } },
  jiashan: { instead: { rockery: 'play' }, parts: { stone: rocks, water: film(8, 6, t => [rocks, drum(0, 0, 18, 168, 7, pond(t),
    { r: 1, shine: 0.4, tag: 'wet', cast: 0 }), runs(t)], { only: 'wet' }), duck: hinge([50, 50, 24], duck('yellow', -1).map(s => ({ ...s,
    at: [s.at[0] + 30, s.at[1] + 24 * K, s.at[2] + 58], ...s.to && { to: [s.to[0] + 30, s.to[1] + 24 * K, s.to[2] + 58] } }))) },
  moves: { play: { frames: 288, duck: '0 0 0 -2, 40 8 0 4, 80 22 -2 -2, 120 34 4 4, 144 36 5 0, 176 26 1 -3, 216 8 -2 4, 256 -4 1 -3' } } },
  rongyuqiang: { instead: { trophies: 'play' }, parts: { shelf: [block(-90, -14, 0, 180, 28, 124, 'bark', { r: 5 }),
    block(-98, -18, 120, 196, 36, 10, 'wood', { r: 4 }), ...[10, 66].map(z => [block(-82, 9, z, 164, 6, 48, 'brown', { r: 2 }),
    block(-84, 8, z - 3, 168, 18, 5, 'oak', { r: 1 })]),
      ...[-82, 82].map(a => orb(a, 0, 128, 18, 18, 18, 'sun')), cup(-58, 12, 'gold', 1.15), cup(4, 68, 'gold', 1.3), cup(58, 12, 'steel'),
        block(-70, 12, 68, 30, 8, 34, 'ivory', { r: 2 }), block(-66, 17, 73, 22, 5, 24, 'azure', { r: 1 }),
        drum(-55, 18, 78, 9, 5, 'sun', { tilt: [90, 0, 0], r: 1 })].flat(9),
      one: medal(-12, 24, 'gold', 'red'), two: medal(12, 24, 'steel', 'blue'), three: medal(52, 80, 'gold',
        'purple'), ...glints([[[-58, 30, 44], 13], [[6, 30, 104], 15], [[58, 30, 38], 11]]) },
  moves: { play: { frames: 210, one: sway(210, 12, 0, 3), two: sway(210, 12, 12, 3), three: sway(210, 14, 24, 3), glinta: twinkle(10, 210), glintb: twinkle(78, 210),
    glintc: twinkle(144, 210) } } },
  pingmu: { instead: { screen: 'play' }, parts: { frame: [block(-90, -8, 30, 180, 12, 104, 'dark', { r: 6 }), ...[-60, 52].map(a => block(a, -6, 0, 8, 8, 40,
    'stone'))], game: film(8, 9, t => [block(-82, 3, 38, 164, 3, 88, game(t), { r: 2, glow: 0.55 })]) }, moves: { play: { frames: 72 } } },
  jieji: { instead: { arcade: 'play' }, parts: { box: [block(-26, -24, 0, 52, 50, 62, 'cherry', { r: 4 }), block(-26, -24, 60, 52, 32, 70, 'cherry', { r: 6 }),
    block(-24, 6, 58, 48, 20, 6, 'sun'), block(-22, 24, 14, 44, 3, 34, 'wine', { r: 2 })], game: film(8, 11,
    t => [block(-20, 6, 70, 40, 4, 40, blocks(t), { r: 2, glow: 0.6 })]),
      lamp: film(2, 22, t => [block(-26, -22, 128, 52, 32, 12, t ? 'sun' : 'orange', { r: 4, glow: t ? 0.8 : 0.2 })]),
        stick: hinge([-8, 16, 62], [rod('slate', [-8, 16, 62], [-8, 16, 72], 1.5), orb(-8, 16, 70, 9, 9, 9, 'blue', { shine: 0.6 })]) },
    moves: { play: { frames: 88, stick: '0 0 0 -18, 8 0 0 -18, 14 0 0 20, 30 0 0 20, 35 0 0 -18, 52 0 0 -18, 56 0 0 22, 62 0 0 -20, 68 0 0 22, 80 0 0 22' } } },
};
