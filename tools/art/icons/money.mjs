// What the company counts, and heaps of it.
import { ball, pot, ring, stick } from '../solid.mjs';
import { around, disc, lean, plate, slab, star, stone } from '../cut.mjs';

const shiny = { shine: 0.55 };
export const coin = (face = '#ffb02c', rim = '#ffe884', mark = '#fff8cc') => [disc('#ef961a', [0, 0, 0], 50, 15, 4, shiny),
    ring(rim, [0, 0, 7], 43, 5, { tilt: [90, 0, 0], shine: 0.8 }), disc(face, [0, 0, 0], 41, 17, 2, { shine: 0.3 }),
  plate(mark, [0, 1, 9], star(5, 0.52), 54, 5, { rise: 0.3, round: 2, shine: 0.6 })];
const cut = (u, v, w, n) => n[2] > 0.9 ? '#e2f9ff' : n[2] > 0.05 ? n[0] + n[1] * 0.6 > 0.75 ? '#58c2ff' : n[0] < -0.3 ? '#bdeeff' : '#8adcff' : n[0] > 0.35 ? '#1c74d8' : n[0] < -0.35 ? '#4fb2fa' : '#2f92ee';
export const gem = (at = [0, 0, 0], wide = 100, high = 84, colour = cut) =>
  stone(colour, at, wide, high, [[0, 1, 0, 1], ...around(8, a => [Math.sin(a), 1.15, Math.cos(a), 1.62]),
      ...around(8, a => [Math.sin(a + 0.39), -1.12, Math.cos(a + 0.39), 1.12])], 0.02, { shine: 0.8, glow: 0.3 });
const flat = (list, at, k, turn = 0) => lean(list, [-90, turn, 0], k, at),
    stack = (x, z, n, k = 0.5) => Array.from({ length: n }, (_, i) => flat(coin(), [x + (i * 7 % 5 - 2), i * 9, z + (i * 3 % 5 - 2)], k, i * 40));

export default {
  'coin 1fa99 -24 12': () => coin(),
  'gem 1f48e -12 12': () => gem(),
  'data 1f4be -26 18': () => [slab('#5b63d8', [0, 0, 0], 88, 88, 11, 4), slab('cloud', [4, 29, 0], 46, 31, 13, 1.5, { shine: 0.4 }),
      slab('#3a3f9e', [13, 29, 0], 12, 20, 14, 1), slab('milk', [0, -17, 0], 64, 50, 13, 2), slab('coral', [0, 2, 0], 64, 11, 14, 1)],
  'coins_1 -24 32 360': () => [stack(0, 0, 3, 0.6), lean(coin(), [-20, 10, 12], 0.6, [38, 28, 24])],
  'coins_2 -24 32 360': () => [stack(-32, 0, 5), stack(24, -14, 8), stack(8, 36, 3), lean(coin(), [-24, 14, 10], 0.5, [58, 22, 30])],
  'coins_3 -24 30 360': () => [stack(-58, 0, 6), stack(0, -26, 12), stack(54, -22, 8), stack(-22, 32, 4), stack(34, 26, 6),
      lean(coin(), [-24, 12, 10], 0.62, [8, 28, 66]), lean(coin(), [-24, -30, -12], 0.5, [-62, 22, 44])],
  'gems_1 -14 22 360': () => [lean(gem(), [0, 20, 8], 0.6, [-28, 0, 0]), lean(gem(), [0, 0, -14], 0.46, [26, -6, 14])],
  'gems_2 -14 22 360': () => [lean(gem(), [0, 20, 8], 0.72, [0, 34, -10]), lean(gem(), [0, 0, 24], 0.5, [-44, 0, 14]), lean(gem(), [10, 30, -22], 0.56, [42, 0, 6]),
      lean(gem(), [20, 10, 0], 0.42, [0, -8, 42])],
  'sack 1f4b0 -18 12': () => [ball('#d99a4e', [0, 0, 0], [46, 40, 38]), ball('#d99a4e', [0, 22, 0], [30, 30, 26], { blend: 22 }),
      pot('#e8b063', [0, 56, 0], 12, 26, 11, 6), pot('coral', [0, 43, 0], 21, 21, 5.5, 4), stick('coral', [10, 42, 18], [20, 26, 28], 4.4, 3.4),
      stick('coral', [10, 42, 18], [6, 24, 31], 4.4, 3.4),
    lean(coin(), [-8, 0, 0], 0.46, [0, 2, 36])],
  'banknotes 1f4b5 -30 26': () => [0, 1, 2].map(i => [slab(i % 2 ? '#6cc98a' : '#4cb172', [0, i * 11, 0], 100, 10, 54, 1.5)]).concat(slab('#8fdfa6', [0, 28.5, 0],
      84, 2, 40, 1), flat([disc('#3f9a68', [0, 0, 0], 13, 4)], [0, 30, 0], 1), slab('cream', [-30, 12, 0], 14, 37, 56, 2),
      slab('cream', [30, 12, 0], 14, 37, 56, 2)),
};
