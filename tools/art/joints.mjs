// What the recipes in props/ are told with; props.mjs says how.
import { mix } from './colours.mjs';
import { K, block, orb, stick } from './solid.mjs';

export const hinge = (at, shapes, on = '') => ({ at, shapes, on });
export const film = (n, hold, each, more) => ({ n, hold, each, ...more });                     // more: only (what has this tag), at, on
export const someone = (who, move, time, more) => ({ who, move, time, ...more });              // more: only (some parts), feet, flip, at, on
export const tone = (c, d) => mix(c, d < 0 ? 'plum' : 'white', Math.abs(d));
export const around = (n, f) => Array.from({ length: n }, (_, i) => f(i / n * 2 * Math.PI, i));
export const chance = (x, y = 0) => { const n = Math.sin(x * 127.1 + y * 311.7) * 43758.5453; return n - Math.floor(n); };
export const text = list => list.map(key => key.map(v => +v.toFixed(2)).join(' ')).join(', ');

// To and fro about a joint, so many times in the round, and how late: what hangs on another follows a little after it.
export const sway = (frames, much, late = 0, rounds = 1) =>
  text(Array.from({ length: rounds * 2 }, (_, i) => [(late + i * frames / rounds / 2) % frames, 0, 0, i % 2 ? -much : much]).sort(([a], [b]) => a - b));
// Up and down.
export const bob = (frames, high, late = 0, rounds = 1) =>
  text(Array.from({ length: rounds * 2 }, (_, i) => [(late + i * frames / rounds / 2) % frames, 0, i % 2 ? high : 0]).sort(([a], [b]) => a - b));
// Nothing to be seen of it but from one moment to another.
export const seenFrom = (from, to, frames) => `0 0 0 0 0 0, ${from} 0 0 0 0 0, ${from} 0 0 0 1 1, ${to} 0 0 0 1 1, ${to} 0 0 0 0 0, ${frames - 1} 0 0 0 0 0`;
export const rod = (c, [a, b, z], [x, y, w], from, to, more) => stick(c, [a, z * K, b], [x, w * K, y], from, to, more);
        // a stick, told as the other shapes of the map
export const nothing = [orb(0, 0, 0, 2, 2, 2, 'white', { clear: 1 })];                        // an arm that only carries others
// A point of a card that faces whoever looks at the map: to the right, up and forward from its middle.
export const card = ([a, b, z]) => (x, y, out = 0) => [a + (x + out) * 0.707, b + (out - x) * 0.707, z + y];
export const facing = { tilt: [90, 45, 0] };     // turns a drum towards him
// Cloth in the wind, to the right of its pole: thin strips side by side. `paint` is the colour at a place of it.
export const cloth = (a, b, z, wide, high, paint, t, loose = 5) => Array.from({ length: Math.floor(wide / 2) }, (_, i) => {
  const p = i * 2 / wide, fold = (p * 1.2 - t) * 2 * Math.PI, out = loose * p ** 0.7 * Math.sin(fold), up = loose * 0.35 * p * Math.sin(fold + 1) - 3 * p;
  return block(a + i * 2, b + out, z + up, 3.2, 2.6, high, (u, v, w) => tone(paint(i * 2 + u, w), -0.12 * p ** 0.4 * Math.cos(fold)), { r: 0, cast: 0, glow: 1 });
});
// The lappets of an awning, each on its own joint: parts flapA, flapB ..., and how the wind goes through them.
const named = list => list.map((one, i) => ['flap' + 'ABCDEFGHIJKLMN'[i], one]);
export const flaps = (places, c) => Object.fromEntries(named(places.map(([a, b, z, wide, deep], i) => hinge([a, b, z + 20],
  [orb(a, b, z, wide, deep, 26, i % 2 ? 'milk' : c)]))));
export const flutter = (n, frames) => Object.fromEntries(named(Array.from({ length: n }, (_, i) =>
  text([[0, 0, 0, -5, 1, 0.88], [frames / 4, 0, 0, 4, 1, 1.1], [frames / 2, 0, 0, -3, 1, 0.94], [frames * 0.75, 0, 0, 5, 1, 1.06]]
    .map(([t, ...v]) => [(t + i * 5) % frames, ...v]).sort(([p], [q]) => p - q)))));
