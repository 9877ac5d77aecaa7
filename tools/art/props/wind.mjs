// What the wind and the water move: flags, boats, swans.
import { ball, block, drum, orb, K } from '../solid.mjs';
import { mix } from '../colours.mjs';
import { cloth, film, hinge, rod, sway } from '../joints.mjs';

const { sin, hypot, floor, PI } = Math, round = 2 * PI;
const pad = (u, w) => { const x = Math.abs(u - 38), y = w - 27; return hypot(x - 8, y - 0.5) < 2.4 ? 'azure' : x < 13 && Math.abs(y) < 6 || hypot(x - 11,
  y + 3) < 7 ? 'milk' : w < 6 ? 'sun' : 'azure'; };
const flag = { parts: { pole: [drum(0, 0, 0, 30, 12, 'stone', { ta: 0.3 }), drum(0, 0, 8, 7, 182, 'ivory', { r: 2 }), orb(0, 0, 186, 13, 13, 14, 'gold')],
  cloth: film(8, 7, t => cloth(4, 0, 138, 78, 48, pad, t, 9)) }, moves: { play: { frames: 56 } } };
// A ring on the water that opens and fades.
const ring = (a, b, r) => film(6, 16, t => [{ ...drum(0, 0, 0, r * (1.3 + 0.7 * t) * 2, 2, mix('water', 'white', 0.7),
  { r: 0.5, glow: 0.6, clear: 0.35 + 0.6 * t, cast: 0 }), open: [[0, K, 0], [r * (1.3 + 0.7 * t) - 3, 9, r * (1.3 + 0.7 * t) - 3]] }].map(s => ({ ...s,
  at: [a, s.at[1], b], open: [[a, K, b], s.open[1]] })), { coarse: 2 });
const swan = c => ({ ripple: ring(0, 0, 22), body: hinge([0, 0, 4], [ball(c, [0, 13 * K, 0], [15, 12, 22]), rod(c, [0, -14, 16], [0, -27, 26], 6, 1.5)]),
  neck: hinge([0, 14, 16], [rod(c, [0, 14, 14], [0, 22, 34], 5, 4), rod(c, [0, 22, 34], [0, 18, 46], 4, 4.4, { blend: 2 })], 'body'),
  head: hinge([0, 18, 46], [ball(c, [0, 49 * K, 20], [5.4, 5, 7]), rod('orange', [0, 26, 48], [0, 34, 45], 2.6, 1.2), orb(4.6, 22, 48, 2.6, 2.6, 3, 'ink')], 'neck'),
    wing: hinge([12, -2, 16], [ball('cloud', [13, 16 * K, -4], [4, 8, 16])], 'body') });
const duck = { ripple: ring(0, 0, 14), body: hinge([0, 0, 2], [ball('yellow', [0, 9 * K, 0], [10.5, 9, 14]), rod('yellow', [0, -9, 12], [0, -17, 18], 4, 1)]),
  head: hinge([0, 9, 16], [orb(0, 10, 15, 15, 15, 15, 'yellow'), rod('orange', [0, 17, 21], [0, 22, 20.4], 2.8, 2), orb(5.6, 13, 22, 2.6, 2.6, 3.4, 'ink')], 'body') };
const boat = c => ({ ripple: ring(0, 0, 62), hull: hinge([0, 0, 0], [block(-70, -28, 0, 140, 56, 26, (u, v, z) => z > 18 ? 'milk' : c, { r: 12, ta: -0.1 }),
  block(-54, -18, 24, 108, 36, 4, 'bark'), block(-4, -3, 24, 6, 6, 150, 'brown'), drum(34, 0, 26, 24, 8, 'ivory', { r: 3 })]),
  sail: hinge([0, 0, 30], [block(-38, 2, 46, 76, 5, 118, (u, v, w) => w > 36 && w < 50 ? c : 'milk', { ta: 1, r: 1 }), block(-40, 2, 40, 80, 5, 5, 'brown', { r: 2 })],
    'hull'), flag: hinge([0, 0, 168], [block(-24, -1, 162, 24, 3, 13, c, { tb: 0, r: 1 })], 'hull') });
const rocks = { frames: 192, hull: '0 0 0 -2, 48 0 3 1, 96 0 0 2.4, 144 0 3 -1', sail: '10 0 0 -2 1 1, 58 0 0 3 1.05 1, 106 0 0 -1 .97 1, 154 0 0 4 1.04 1',
  flag: sway(192, 14, 14, 4) };
const dabbles = { frames: 192, body: '0 0 0 -2, 48 0 1.4 2, 96 0 0 -2, 144 0 1.4 2' };
export default {
  qizi: { instead: { flag: 'play' }, ...flag },
  chuan: { instead: { boat: 'play' }, parts: boat('coral'), moves: { play: rocks } }, lanchuan: { instead: { 'boat/blue': 'play' }, parts: boat('blue'),
    moves: { play: rocks } },
  tiane: { instead: { 'toy/swan/70': 'play' }, parts: swan('white'), moves: { play: { ...dabbles, neck: `0 0 0 -2, 40 0 0 4, 70 0 0 4, 84 0 -2 -46, 112 0 -2 -50,
    128 0 0 8, 150`, head: '0 0 0 4, 44 0 0 -6, 80 0 0 -10, 96 0 0 -34, 114 0 0 -30, 134 0 0 12, 156', wing: `0, 128 0 0 0, 138 0 2 -18, 146 0 0 4, 154 0 2 -14,
    164` } } },
  yazi: { instead: { 'toy/duck/44': 'play' }, parts: duck, moves: { play: { ...dabbles, head: `0 0 0 -4, 50 0 0 8, 90 0 0 8, 104 0 -4 -20, 116 0 -3 -10, 124 0 -5 -22,
    140 0 0 4` } } },
};
