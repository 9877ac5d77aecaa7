// Players who are not content: they stamp, shout and shake their signs, nobody quite in time with his neighbour.
import { block } from '../solid.mjs';
import { hinge, rod, someone, text } from '../joints.mjs';

const { hypot, abs, round } = Math;
// What they mean, without a word: a sad face, a mark, no star, a thumb that points down.
const signs = [(x, y) => hypot(x, y) > 12 ? 0 : hypot(x - 4.5, y - 3) < 2 || hypot(x + 4.5, y - 3) < 2 || (hypot(x, y + 9) < 6.4 && hypot(x,
  y + 9) > 4.4 && y > -8) ? 'ink' : 'sun',
  (x, y) => abs(x) < 2.6 - (6 - y) * 0.06 && y > -4 && y < 12 || hypot(x, y + 8.5) < 3 ? 'red' : 0,
  (x, y) => abs(hypot(x, y) - 11) < 1.8 || abs(x + y) < 2 && hypot(x,
    y) < 11 ? 'red' : abs(x) < 6 && abs(y) < 3.6 || abs(abs(x) - 6) < 3 && abs(y + 2) < 4 ? 'slate' : 0,
  (x, y) => abs(x + 1) < 8 && y > 0 && y < 11 && (y + 30) % 3.6 > 0.8 || hypot(x - 5,
    y + 8) < 3 || abs(x - 5) < 3 && y <= 1 && y > -8 || x > 8 && x < 12 && y > 1 && y < 10 ? 'blue' : 0];
const board = ([a, b, z], kind, c) => [rod('wood', [a, b, z - 36], [a, b, z + 6], 1.7), block(a - 22, b - 1, z, 44, 5, 36,
  (u, v, w) => signs[kind](u - 22, w - 18) || c, { r: 3, glow: 0.25 })];
const crowd = [                                  // who, where, his sign, and how late he is
  ['Rocker', -44, -84, 1, 'ivory', 0], ['Student', 22, -62, -1, 0, 5], ['Streamer', 70, -40, 0, 'milk', 11], ['Hacker', -84, 10, -1, 0, 16],
    ['Fan', -16, 2, 2, 'ivory', 3], ['Fan 2', -40, 60, 3, 'butter', 8], ['Coder', 34, 56, -1, 0, 14],
];
const parts = {}, moves = { frames: 144 }, sorted = list => text(list.sort(([p], [q]) => p - q)), beats = [0, 24, 48, 72, 96, 120];
crowd.forEach(([who, a, b, sign, c, late], i) => {
  const n = 'abcdefgh'[i], feet = [a, b, 0], up = z => [a, b, z], take = (only, at, on) => someone(who, 'boo', 0, { rig: 'protester', only, feet, at, on }),
    every = f => sorted(beats.flatMap((t, k) => f(k).map(([d, ...v]) => [(t + d + late) % 144, ...v])));
  parts['legs' + n] = take('shadow thighL thighR shinL shinR', feet);
  parts['body' + n] = take('body', up(20));
  if (sign >= 0) parts['sign' + n] = hinge([a + 6, b - 6, 80], board([a + 6, b - 6, 112 + i % 2 * 8], sign, c), 'body' + n);
  parts['arms' + n] = take('armL foreL armR foreR', up(40), 'body' + n);
  parts['head' + n] = take('mane head mouth eyes', up(46), 'body' + n);
  const side = i % 2 ? 1 : -1;                   // down on the beat, up after it; what he holds comes later
  moves['body' + n] = every(k => [[0, 0, -2.4, side * (k % 2 ? 3 : -3), 1.04, 0.94], [9, 0, 3.4, 0, 0.98, 1.04], [18, 0, 0, 0, 1, 1]]);
  moves['head' + n] = every(k => [[2, 0, -1.4, side * (k % 2 ? -5 : 4)], [12, 0, 1.2, side * (k % 2 ? 5 : -4)]]);
  moves['arms' + n] = every(k => [[3, 0, -4, side * (k % 2 ? 7 : -7)], [13, 0, 5, 0]]);
  if (sign >= 0) moves['sign' + n] = every(k => [[5, 0, -7, side * (k % 2 ? 11 : -10)], [15, 0, 9, side * (k % 2 ? -4 : 5)]]);
});
export default { wanjianaoshi: { parts, moves: { stand: moves } } };
