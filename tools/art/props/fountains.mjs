// Water that rises, falls and spreads: eight pictures of it in turn.
import { ball, drum, orb, stick, K } from '../solid.mjs';
import { mix } from '../colours.mjs';
import { around, card, facing, film, hinge } from '../joints.mjs';

const { hypot, cos, sin, max, PI } = Math, round = 2 * PI, wet = { glow: 0.5, cast: 0, tag: 'wet' }, eight = (draw, more) => film(8, 5, draw, { only: 'wet', ...more });
// Rings run outwards from where water falls in, and fade.
const ripples = (wide, from, t) => { const tones = Array.from({ length: 12 }, (_, i) => mix('water', 'white', i / 14));
  return (u, v) => { const r = hypot(u - wide / 2, v - wide / 2), a = Math.atan2(v - wide / 2, u - wide / 2), far = (r - from) / 27,
    ring = max(0, cos((far - t + sin(a * 7) * 0.08) * round));
    return far < 0 ? 'water' : tones[Math.floor(11 * ring ** 4 * max(0.25, 1 - far / 3))]; }; };
const pool = (wide, z, from, t) => drum(0, 0, z, wide, 8, ripples(wide, from, t), { r: 1, shine: 0.4, tag: 'wet', cast: 0 });
// Ribbons that fall from a rim, thicker and thinner as they run down, and the foam where they land.
const streams = (t, n, r, out, high, low, size) => around(n, (q, i) => Array.from({ length: 7 }, (_, k) => { const p = k / 6, w = r + out * p ** 0.6,
  s = size * (0.62 + 0.38 * sin((p * 1.5 - t + i * 0.37) * round));
  return ball(mix('cloud', 'white', p), [cos(q) * w, (high + (low - high) * p ** 1.6) * K, sin(q) * w], [s / 2, size * 0.8, s / 2], { ...wet, blend: k && 6 }); }));
const foam = (t, n, r, z, size) => around(n, (q, i) => { const s = size * (0.85 + 0.25 * sin((t + i * 0.375) * round));
  return orb(cos(q) * r, sin(q) * r, z - s * 0.2, s, s, s * 0.55, 'white', wet); });
// Drops thrown up and out, three on each way.
const spray = (t, n, r, z, up, low, size) => around(n, (q, i) => [0, 1, 2].map(k => { const p = ((t + i * 0.41) % 1 + k) / 3, s = size * (1 - 0.35 * p);
  return orb(cos(q) * r * p, sin(q) * r * p, z + up * (4 * p - 4 * p * p) - (z - low) * p * p, s, s, s * 1.3, 'white', wet); }));
// A jet that wells up in gusts.
const jet = (t, z, up, wide) => Array.from({ length: 6 }, (_, k) => { const p = k / 5, s = wide * (1.05 - 0.6 * p) * (1 + 0.16 * sin((p * 1.3 - t) * round));
  return ball(mix('cloud', 'white', p), [0, (z + up * p * (1 + 0.05 * sin(t * round))) * K, 0], [s / 2, up * 0.16, s / 2], { ...wet, blend: k && 8 }); });

const wish = [drum(0, 0, 0, 320, 13, 'chalk', { r: 5 }), drum(0, 0, 9, 275, 35, 'ivory', { r: 9 }), drum(0, 0, 33, 48, 66, 'ivory', { ta: 0.3 }),
  drum(0, 0, 90, 134, 22, 'ivory', { ta: -0.2, r: 8 }),
  drum(0, 0, 106, 30, 26, 'ivory', { ta: 0.3 })];
const little = [drum(0, 0, 0, 150, 26, 'ivory', { r: 7 }), drum(0, 0, 20, 24, 40, 'ivory', { ta: 0.2 }), drum(0, 0, 54, 40, 9, 'ivory', { ta: -0.3, r: 3 })];

// A jet that leaves a mouth and falls into the basin.
const arc = (t, p, q) => Array.from({ length: 9 }, (_, k) => { const w = k / 8, s = 9 * (1 + 0.3 * sin((w * 2 - t) * round));
  return ball(mix('cloud', 'white', w), [p[0] + (q[0] - p[0]) * w, (p[2] + 22 * w + (q[2] - p[2] - 22) * w * w) * K, p[1] + (q[1] - p[1]) * w], [s / 2, 6.5, s / 2],
    { ...wet, blend: k && 6 }); });
const fish = [drum(0, 0, 0, 150, 26, 'ivory', { r: 7 }), drum(0, 0, 20, 46, 14, 'steel', { r: 5 }), ball('haze', [0, 48 * K, 0], [14, 20, 18]),
  ball('haze', [0, 68 * K, 10], [14, 14, 17], { blend: 8 }),
  ball('haze', [0, 62 * K, -20], [8, 9, 13], { tilt: [-40, 0, 0], blend: 8 }), ball('steel', [0, 84 * K, -34], [5, 15, 8], { tilt: [-30, 0, 0] }),
    ball('steel', [0, 66 * K, -40], [4, 6, 11], { tilt: [10, 0, 0] }),
  ball('steel', [0, 88 * K, 4], [3.4, 9, 11]), ball('steel', [14, 50 * K, 2], [3, 8, 9], { tilt: [0, 0, -24] }), ball('steel', [0, 68 * K, 27], [7, 6, 4]),
    orb(12.5, 15, 70, 6, 9, 10, 'white'), orb(15, 16, 72, 4, 5, 6, 'ink'),
  orb(-8, 22, 72, 8, 6, 10, 'white'), orb(-8.5, 25, 74, 5, 4, 6, 'ink')];

const at = card([0, 0, 206]), coin = [drum(0, 0, 174, 64, 12, 'gold', { r: 4, ...facing, shine: 0.5 }), drum(...at(0, -32, 3), 48, 11, 'amber', { r: 3, ...facing }),
  ...around(5, q => { const [a, b, z] = at(0, 0, 8), [x, y] = [sin(q) * 13, cos(q) * 13]; return stick('lemon', [a, z * K, b],
    [a + x * 0.707, z * K + y, b - x * 0.707], 5.5, 1.6); })];

export default {
  penquan02: { instead: { fountain: 'play' },                                   // the wishing fountain
    parts: {
      stone: wish,
      water: eight(t => [wish, pool(240, 38, 82, t), drum(0, 0, 110, 123, 4, 'water', { r: 1, shine: 0.4, tag: 'wet' }), streams(t, 13, 64, 14, 114, 44, 10),
        foam(t, 13, 80, 46, 21),
        jet(t, 128, 44, 22), spray(t, 7, 44, 160, 26, 112, 9)], { coarse: 1.2 }),
      coin: hinge([0, 0, 206], coin),
    },
    moves: { play: { frames: 160, coin: `0 0 0 0 1 1, 40 0 7 0 1 1, 60 0 7 0 1.04 .96, 72 0 10 0 .08 1, 84 0 9 0 1 1, 96 0 8 0 .08 1, 108 0 6 0 1 1,
      130 0 0 0 1.03 .97` } },
  },
  penquan33: {                                   // a stone fish that spits
    parts: {
      stone: fish,
      water: eight(t => [fish, pool(124, 21, 14, t), arc(t, [0, 30, 68], [0, 45, 26]), foam(t, 5, 13, 27, 11).map(s => ({ ...s,
        at: [s.at[0], s.at[1], s.at[2] + 45] }))]),
    },
    moves: { play: { frames: 40 } },
  },
  penquan01: { instead: { spring: 'play' },
    parts: { stone: little, water: eight(t => [little, pool(124, 21, 22, t), jet(t, 60, 40, 20), spray(t, 9, 40, 92, 20, 26, 9), foam(t, 9, 40, 26, 13)]) },
    moves: { play: { frames: 40 } },
  },
};
