// What points, knocks, waits and says no. Seen from the front.
import { ball, block, drum, move, orb, ring, K } from '../solid.mjs';
import { around, film, hinge, nothing, rod, text } from '../joints.mjs';

const { sin, cos, PI } = Math, round = 2 * PI, front = { eye: { turn: -14, tilt: 10, px: 1.2, map: true }, fine: 2 }, flat = { tilt: [90, 0, 0] },
  big = { ...front, large: 1.8 };
const star = (a, b, z, r, c, more) => around(5, q => rod(c, [a, b, z], [a + sin(q) * r, b, z + cos(q) * r / K], r * 0.42, r * 0.14, { shine: 0.4, ...more }));
const eyes = (z, y, wide = 10, sad) => [-wide, wide].flatMap(a => [orb(a, y, z - 5, 7, 5, sad ? 9 : 11, 'ink', { shine: 0.4 }),
  orb(a - 1.6, y + 2.6, z + (sad ? 0 : 1), 2.6, 2, 3, 'white')]);
const finger = (a, z, high, c = 'ivory') => rod(c, [a, 2, z], [a, 2, z + high], 8.5, 8);
// A round that grows and fades where something is to be touched, lying on the ground.
const waves = t => [0, 0.5].flatMap(d => { const p = (t + d) % 1, r = 20 + 34 * p; return [ring(p < 0.5 ? 'sun' : 'honey', [0, 3, 0], r, 3.4 * (1 - p * 0.7),
  { glow: 1, clear: p ** 1.6 }), ring('white', [0, 3.6, 0], r, 1.3 * (1 - p * 0.7), { glow: 1, clear: p ** 1.6 })]; });
const balloon = (a, z, c, i) => hinge([0, 0, 20], [rod('ivory', [0, 0, 20], [a, i, z], 0.8), ball(c, [a, (z + 24) * K, i], [20, 24, 20], { shine: 0.8 }),
  rod(c, [a, i, z - 1], [a, i, z + 4], 4, 2)], 'knot');
// A crayfish for hungry colleagues.
const claw = s => hinge([s * 17, 4, 44], [rod('red', [s * 17, 4, 44], [s * 31, 6, 58], 5, 4.4), ball('coral', [s * 35, 70 * K, 8], [10, 14, 7],
  { tilt: [0, 0, -s * 16], shine: 0.4 })], 'body'), tip = s => hinge([s * 33, 10, 66], [ball('red', [s * 27, 73 * K, 10], [5, 11, 5],
  { tilt: [0, 0, s * 14], shine: 0.4 })], 'claw' + (s < 0 ? 'L' : 'R'));
const legs = s => hinge([s * 12, 2, 32], [0, 1, 2].flatMap(i => [rod('coral', [s * 11, 2, 34 - i * 8], [s * 26, 4, 38 - i * 10], 2.6, 2.2),
  rod('coral', [s * 26, 4, 38 - i * 10], [s * 31, 5, 27 - i * 10], 2.2, 1.1)]), 'body');

export default {
  chuizi: { ...front, parts: { hammer: hinge([46, 0, 20], [rod('honey', [46, 0, 12], [4, 0, 58], 5, 4.4), rod('cherry', [-14, 0, 40], [18, 0, 70], 19, 19),
    rod('sun', [-21, 0, 33.4], [-16, 0, 38], 19.6, 19.6), rod('sun', [20, 0, 72], [25, 0, 76.6], 19.6, 19.6), ...star(1, 18, 52, 12, 'lemon')]),
    starA: hinge([-30, 0, 14], star(-30, 0, 14, 11, 'sun', { glow: 0.5 })), starB: hinge([-30, 0, 14], star(-30, 0, 14, 8, 'sky', { glow: 0.5 })),
    starC: hinge([-30, 0, 14], star(-30, 0, 14, 9, 'pink', { glow: 0.5 })) },
    moves: { play: { frames: 72, hammer: `0 0 0 0 .5 .5, 8 0 0 26 1 1, 18 4 0 40 1.02 1, 24 0 0 -44 1.02 1, 26 0 0 -52 .96 1.06, 32 0 0 -26 1 1, 40 0 0 14, 46 0 0 -44,
      48 0 0 -50 .97 1.04, 56 0 0 -10 1 1, 71 2 0 10 .6 .6`,
      starA: '0 0 0 0 0 0, 25 0 0 0 0 0, 28 -4 6 20 1.1 1.1, 42 -26 22 160 .7 .7, 50 -32 8 240 0 0, 71 0 0 0 0 0',
        starB: '0 0 0 0 0 0, 25 0 0 0 0 0, 29 0 8 -20 1 1, 42 -4 36 -140 .8 .8, 52 -6 26 -240 0 0, 71 0 0 0 0 0',
        starC: '0 0 0 0 0 0, 47 0 0 0 0 0, 50 4 6 30 1 1, 62 24 24 150 .7 .7, 70 30 10 200 0 0, 71 0 0 0 0 0' } } },
  // the tip of the finger stands where it stands
  shouzhi: { ...big, parts: { hand: hinge([16, 0, -54], move([drum(10, 0, -44, 42, 16, 'azure', { r: 5 }), drum(10, 0, -32, 47, 8, 'sky', { r: 4 }),
    ball('ivory', [10, -8 * K, 0], [23, 21, 15]), finger(-6, 4, 42), ...[9, 22].map(a => rod('ivory', [a, 6, 2], [a, 11, 12], 8.6, 8.4)),
    rod('ivory', [32, 4, -10], [36, 9, 4], 7.4, 7), rod('cream', [1.6, 12, 2], [1.6, 12, 12], 0.8)], 6, 0, -54)) },
    moves: { play: { frames: 60, hand: '0 5 -8 4 1 1, 12 8 -13 8 1 1.02, 20 -1 1 -3 1.02 .95, 24 0 0 0 1.05 .92, 32 2 -3 2 .99 1.03, 46 5 -8 4 1 1' } } },
  guangquan: { eye: { turn: 0, tilt: 30, px: 1.4 }, parts: { round: film(12, 4, waves) }, moves: { play: { frames: 48 } } },
  loding: { ...front, parts: { one: hinge([-40, 0, 2], [block(-56, -9, 2, 32, 18, 32, 'coral', { r: 6 }),
    ...eyes(20, 10, 6).map(s => ({ ...s, at: [s.at[0] - 40, s.at[1], s.at[2]] }))]), two: hinge([0, 0, 2],
    [orb(0, 0, 2, 34, 30, 34, 'sun', { shine: 0.4 }), ...eyes(21, 15, 6)]), three: hinge([40, 0, 2], [drum(40, 0, 2, 36, 34, 'sky',
    { ta: 0.75, r: 6 }), ...eyes(15, 14, 5).map(s => ({ ...s, at: [s.at[0] + 40, s.at[1], s.at[2]] }))]) },
    moves: { play: { frames: 60, ...Object.fromEntries(['one', 'two', 'three'].map((n, i) => [n, text([[0, 0, 0, 0, 1, 1], [5, 0, 0, 0, 1.14, 0.8],
      [12, 0, 18, i - 1 ? 8 : 0, 0.92, 1.1], [18, 0, 24, 0, 1, 1], [25, 0, 6, 0, 0.94, 1.08], [28, 0, 0, 0, 1.16, 0.8], [34, 0, 0, 0, 0.97, 1.05],
      [40, 0, 0, 0, 1, 1]].map(([t, ...v]) => [(t + i * 9) % 60, ...v]).sort(([p], [q]) => p - q))])) } } },
  // a game that is not to be, and its plug
  zhongzhikaifa: { ...front, parts: { lead: hinge([34, -4, 14], [rod('slate', [28, -4, 14], [52, -4, 4], 2.6), rod('slate', [52, -4, 4], [66, -4, 10], 2.6),
    block(62, -10, 4, 16, 12, 13, 'stone', { r: 3 }), ...[-7, -1].map(b => rod('sun', [78, b, 10.5], [85, b, 10.5], 1.5))]),
    body: hinge([0, 0, 0], [block(-36, -13, 2, 72, 26, 82, 'lavender', { r: 9 }), block(-27, 12, 36, 54, 4, 40, 'cream',
    { r: 6 }), ...[-24, -14, 10, 20].map(a => block(a, 12, 4, 6, 3, 14, 'sun', { r: 1 })), rod('lilac', [-20, 0, 84], [20, 0, 84], 3),
    block(12, 13, 62, 22, 5, 7, 'milk', { r: 2, tilt: [0, 0, -30] })]),
      face: hinge([0, 16, 56], [...eyes(58, 16, 11, true), rod('ink', [-6, 18, 44], [0, 18.5, 47], 1.6),
        rod('ink', [0, 18.5, 47], [6, 18, 44], 1.6), ...[-17, 17].map(a => orb(a, 15, 46, 8, 3, 5, 'rose'))], 'body'),
        tear: hinge([11, 18, 52], [orb(11, 18, 47, 6, 5, 9, 'sky', { shine: 0.8, glow: 0.3 })], 'body') },
    moves: { stand: { frames: 150, body: '0 0 0 0 1 1, 40 0 0 -2 1.03 .96, 70 0 0 0 .99 1.03, 82 0 0 1 1.04 .94, 110 0 0 2 1.02 .97',
      face: '0 0 0 0 1 1, 44 -2 -3 0 1 1, 60 -2 -3 0 1 .15, 64 -2 -3 0 1 1, 86 2 -4 0 1 1, 112 2 -4 0 1 .15, 116 2 -4 0 1 1',
      tear: '0 0 0 0 0 0, 50 0 0 0 0 0, 62 0 0 0 1 1, 78 1 -14 0 1 1.2, 90 2 -38 0 .8 1, 92 2 -40 0 1.6 .2, 98 2 -40 0 0 0, 149 0 0 0 0 0',
      lead: '0 0 0 0, 46 0 0 6, 84 0 0 -4, 116 0 0 2' } } },
  // a crate nobody may buy any more: the lid falls shut
  zhongzhixiaoshou: { ...front, parts: { goods: hinge([0, -4, 40], [...[[-20, 'coral'], [0, 'sky'], [20,
    'lime']].flatMap(([a, c]) => [block(a - 9, -10, 36, 18, 14, 40, c, { r: 3 }), block(a - 6, 3, 54, 12, 3, 14, 'cream', { r: 2 })])]),
    crate: hinge([0, 0, 0], [block(-42, -22, 0, 84, 44, 50, (u, v, w) => w % 17 < 1.8 ? 'bark' : 'oak', { r: 4 }), ...[-42, 33].map(a => block(a, 20, 0, 9, 5, 50,
    'wood', { r: 2 })), ...eyes(30, 25, 13, true), rod('ink', [-5, 26, 14], [0, 26, 17], 1.6), rod('ink', [0, 26, 17], [5, 26, 14], 1.6)]),
      lid: hinge([42, -16, 52], [block(-46, -26, 50, 92, 52, 9, 'wood', { r: 3 })], 'crate'), tag: hinge([-24, 26, 60],
        [rod('ivory', [-24, 26, 60], [-24, 28, 48], 1),
        block(-37, 27, 22, 26, 3, 26, (u, v, w) => Math.abs(u - 13 - (w - 13)) < 2.4 || Math.abs(u - 13 + (w - 13)) < 2.4 ? 'red' : 'butter', { r: 3 })], 'lid') },
    moves: { stand: { frames: 100, goods: '0 0 4 0 1 1, 14 0 6 0 1 1, 24 0 -24 0 1 .6, 100 0 -24 0 1 .6',
      lid: '0 0 0 74 1 1, 10 0 0 82 1 1, 22 0 0 0 1 1, 26 0 4 7 1 1, 32 0 0 0 1 1, 100 0 0 0 1 1', crate: `0 0 0 0 1 1, 12 0 0 1 .98 1.02, 23 0 0 0 1.1 .86,
      30 0 0 0 .96 1.06, 38 0 0 0 1.02 .98, 46 0 0 0 1 1, 100 0 0 0 1 1`, tag: `0 0 0 -74 0 0, 24 0 0 -30 0 0, 30 0 0 24 1 1, 40 0 0 -18 1 1, 52 0 0 11 1 1,
      64 0 0 -6 1 1, 78 0 0 2 1 1, 100 0 0 0 1 1` } } },
  // let go where something new stands
  qiqiu: { ...front, parts: { knot: hinge([0, 0, 20], nothing), ...Object.fromEntries([['coral', -34, 62], ['azure', 34, 66], ['sun', 0, 88], ['lime', -18, 38],
    ['pink', 22, 40]].map(([c, a, z], i) => ['balloon' + 'abcde'[i], balloon(a, z, c, i % 3 * 5 - 5)])),
    bow: hinge([0, 0, 20], [orb(-7, 0, 15, 14, 7, 10, 'red'), orb(7, 0, 15, 14, 7, 10, 'red'), rod('red', [0, 0, 20], [-7, 0, 6], 2.4, 1.6),
    rod('red', [0, 0, 20], [8, 0, 5], 2.4, 1.6)], 'knot') },
    moves: { play: { frames: 200, bow: '0 0 0 0 0 0, 3 0 0 0 0 0, 12 0 0 0 1.2 1.2, 20 0 0 0 1 1, 199 0 0 0 1 1',
      knot: '0 0 -40 0 0 0, 1 0 -40 0 1 1, 16 0 -8 -6 1 1, 30 0 -14 4 1 1, 60 -6 10 -5 1 1, 100 10 70 5 1 1, 150 -8 190 -4 1 1, 199 12 360 4 1 1',
      ...Object.fromEntries([0, 1, 2, 3, 4].map(i => ['balloon' + 'abcde'[i], `0 0 0 0 0 0, ${2 + i * 2} 0 0 0 0 0, ${12 + i * 2} 0 0 ${i % 2 ? 12 : -12} 1.12 1.12,
      ${22 + i * 2} 0 0 ${i % 2 ? -6 : 6} .96 .96, 50 0 0 ${i % 2 ? 5 : -5} 1 1, 90 0 0 ${i % 2 ? -5 : 5} 1 1, 140 0 0 ${i % 2 ? 5 : -5} 1 1, 199 0 0 0 1 1`])) } } },
  bigcray: { ...front, parts: { tail: hinge([0, -2, 24], [0, 1, 2].map(i => ball(i % 2 ? 'coral' : 'red', [0, (20 - i * 8) * K, -2],
    [15 - i * 2.4, 6.4, 11 - i])).concat([-1, 0, 1].map(s => ball('coral', [s * 9, -8 * K, -1], [6, 8, 3], { tilt: [0, 0, s * 26] }))), 'body'), legsL: legs(-1),
    legsR: legs(1), body: hinge([0, 0, 30], [ball('red', [0, 40 * K, 0], [19, 22, 15], { shine: 0.4 }), ball('coral', [0, 34 * K, 7], [12, 14, 9], { blend: 3 })]),
    clawL: claw(-1), clawR: claw(1), tipL: tip(-1), tipR: tip(1),
      face: hinge([0, 10, 54], [...[-8, 8].flatMap(a => [rod('red', [a, 8, 54], [a * 1.2, 10, 65], 2.6), orb(a * 1.2, 10, 61, 13, 12, 13, 'white'),
        orb(a * 1.2, 15.5, 63.5, 6, 4, 8, 'ink')]), rod('wine', [-5, 16, 45], [0, 17, 42.5], 1.5), rod('wine', [0, 17, 42.5], [5, 16, 45], 1.5),
        rod('coral', [-4, 10, 60], [-17, 12, 88], 1.3, 0.6), rod('coral', [4, 10, 60], [17, 12, 88], 1.3, 0.6)], 'body') },
    moves: { play: { frames: 72, body: '0 0 0 -3 1 1, 18 0 4 3 .98 1.03, 36 0 0 -3 1.02 .98, 54 0 4 3 .98 1.03', tail: '4 0 0 8, 22 0 0 -8, 40 0 0 8, 58 0 0 -8',
      clawL: '0 0 0 0, 14 0 0 -14, 30 0 0 6, 50 0 0 -14', clawR: '0 0 0 12, 16 0 0 -4, 34 0 0 14, 54 0 0 -4',
      tipL: '0 0 0 0, 8 0 0 -26, 14 0 0 4, 22 0 0 -26, 28 0 0 0, 50 0 0 -24, 58 0 0 0', tipR: '0 0 0 0, 26 0 0 26, 32 0 0 -4, 40 0 0 26, 46 0 0 0, 60 0 0 24, 68 0 0 0',
      legsL: '0 0 0 6, 9 0 0 -6, 18 0 0 6, 27 0 0 -6, 36 0 0 6, 45 0 0 -6, 54 0 0 6, 63 0 0 -6', legsR: `0 0 0 6, 9 0 0 -6, 18 0 0 6, 27 0 0 -6, 36 0 0 6, 45 0 0 -6,
      54 0 0 6, 63 0 0 -6`, face: '3 0 0 2, 21 0 .8 -2, 39 0 0 2, 57 0 .8 -2' } } },
};
