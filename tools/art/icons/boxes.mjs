// Treasure boxes of four kinds, and how far they stand open: 0 shut, 1 ajar, 2 half, 3 all the way with what is in them.
import { ball, pot, stick } from '../solid.mjs';
import { mix } from '../colours.mjs';
import { around, disc, framed, lean, line, plate, slab } from '../cut.mjs';
import { coin, gem } from './money.mjs';

const metal = { shine: 0.7 };
const kinds = [
  { wide: 92, high: 40, deep: 62, arch: 13, flat: true, wall: '#c08149', top: '#cf935a', band: '#5fbf5a', trim: '#8fe07c', lock: 'steel' },
  { wide: 98, high: 42, deep: 66, arch: 27, wall: '#3f86dc', top: '#57a0f0', band: '#c9d6ea', trim: '#eef4ff', lock: 'sun' },
  { wide: 104, high: 46, deep: 70, arch: 33, wall: '#8a4fd6', top: '#a269ea', band: '#ffbd3a', trim: '#ffdc72', lock: 'sun', feet: true, stone: '#ff6fb0' },
  { wide: 110, high: 50, deep: 74, arch: 37, wall: '#ffb22a', top: '#ffc545', band: '#e2473f', trim: '#ffe795', lock: 'cloud', feet: true, stone: '#58c8ff', crown: true },
];
const arch = (w, h, flat) => flat ? line(`M${-w / 2},0 V${-h + 4} Q${-w / 2},${-h} ${-w / 2 + 4},${-h} H${w / 2 - 4} Q${w / 2},${-h} ${w / 2},${-h + 4} V0`) : line(`M${-w / 2},0 V-4 C${-w / 2},${-h * 1.3} ${w / 2},${-h * 1.3} ${w / 2},-4 V0`);
const vault = (c, x, w, deep, high, flat, hollow, more) => { const out = arch(deep, high, flat), tall = Math.max(...out.map(p => -p[1]));
  return plate(c, [x, tall / 2, deep / 2], out, tall, w,
      { tilt: [0, 90, 0], round: 1.5, hole: hollow && arch(deep - 12, high - 6, flat).map(([a, b]) => [a, b + 2]).map(([a, b]) => [a, b > -3 ? 9 : b]),
      ...more }); };
function lid({ wide, deep, arch: high, flat, top, band, trim, lock, stone, crown }) {       // its hinge is at 0, 0, 0
  const peak = flat ? high : high * 0.98 + 1;
  return [vault(top, 0, wide, deep, high, flat, true, { shine: 0.35 }),
      ...[-1, 1].map(s => vault(mix(top, 'plum', 0.12), s * (wide / 2 - 3), 6, deep - 1, high - 0.5, flat)),
    ...[-0.33, 0.33].map(k => lean(vault(band, 0, 11, deep + 4, high + 2.5, flat, true, metal), [0, 0, 0], 1, [k * wide, 0, -2])),
        ...[-1, 1].map(s => lean(vault(band, 0, 7, deep + 4, high + 2.5, flat, true, metal), [0, 0, 0], 1, [s * (wide / 2 - 2), 0, -2])),
    slab(trim, [0, 3.4, deep], wide + 7, 9.4, 9.5, 2, metal), ...[-1, 1].map(s => slab(trim, [s * wide / 2, 3.4, deep / 2], 9, 9.4, deep + 7, 2, metal)),
    slab(lock, [0, 2, deep + 5], 22, 21, 7, 4, metal),
        stone ? ball(stone, [0, 3, deep + 9], [6, 6, 4], { shine: 1, glow: 0.3 }) : disc('#4d3320', [0, 2, deep + 9], 4, 2, 0.8),
    crown ? lean([pot('#ffd04a', [0, 4, 0], 17, 18, 5, 2, metal),
        ...around(5, (a, i) => [stick('#ffd04a', [Math.sin(a) * 16.5, 8, Math.cos(a) * 16.5], [Math.sin(a) * 20, 22, Math.cos(a) * 20], 5, 2, metal),
        ball(i % 2 ? '#58c8ff' : '#ff5f7a', [Math.sin(a) * 20.4, 25, Math.cos(a) * 20.4], [3.6, 3.6, 3.6], { shine: 1 })])], [0, 0, 0], 1,
        [0, peak, deep / 2]) : []];
}
function base({ wide, high, deep, wall, band, trim, lock, feet }, open, rich) {
  const boards = (u, v, w, n) => n[2] < 0.7 && w * 0.8165 % (high / 3) < 1.3 ? mix(wall, 'plum', 0.28) : wall, [x, z] = [wide / 2, deep / 2];
  return [slab(boards, [0, high / 2, z - 3], wide, high, 6, 2), slab(boards, [0, high / 2, 3 - z], wide, high, 6, 2),
      ...[-1, 1].map(s => slab(boards, [s * (x - 3), high / 2, 0], 6, high, deep, 2)),
      slab('#4d2f3d', [0, open ? high * 0.35 : high / 2, 0], wide - 8, open ? high * 0.7 : high - 4, deep - 8, 1),
    ...[-0.33, 0.33].map(k => slab(band, [k * wide, high / 2, z], 11, high, 4, 1.5, metal)),
        ...[-1, 1].flatMap(s => [slab(band, [s * (x - 3), high / 2, z - 3], 10, high + 0.5, 10, 2, metal),
        slab(band, [s * (x - 3), high / 2, 3 - z], 10, high + 0.5, 10, 2, metal)]),
    ...[4, high - 3.5].flatMap(y => [slab(trim, [0, y, z], wide + 7, 8, 7, 2, metal), ...[-1, 1].map(s => slab(trim, [s * x, y, 0], 7, 8, deep + 7, 2, metal))]),
    feet ? [-1, 1].flatMap(s => [-1, 1].map(t => ball(trim, [s * (x - 6), -1, t * (z - 6)], [8, 6, 8], metal))) : [],
        rich ? hoard(wide, high, deep, rich) : open ? ball('#fff2a0', [0, high - 6, 0], [x - 8, 10, z - 8], { glow: 1 }) : []];
}
const hoard = (wide, high, deep, rich) => [ball('#f7a823', [0, high - 6, 0], [wide / 2 - 8, 13 + rich * 2, deep / 2 - 8], { glow: 0.15 }),
  ...[[-30, 4, 14, -62, 0, 14], [-10, 9, 18, -50, 20, 0], [14, 8, 17, -58, -16, 10], [32, 3, 12, -66, 10, -14], [-24, 9, -6, -76, 0, 20], [4, 14, -2, -64, 10, 0],
      [26, 9, -8, -70, -10, -12], [-38, 2, -2, -70, 0, 30],
      [-2, 4, 26, -40, 0, 0]].map(([x, y, z, a, b, c]) => lean(coin(), [a, b, c], 0.2 + rich * 0.008, [x * wide / 104, high - 2 + y + rich, z * deep / 70])),
  ...[[-18, 16, 8, '#58c8ff'], [22, 15, 6, '#ff6fb0'], [2, 19, -8, '#7fe07c'], [-34, 9, 8, '#ff6fb0'], [36, 8, -6, '#58c8ff'], [8, 14, 20, '#c08bff']].slice(0,
      rich * 2 - 2).map(([x, y, z, c], i) => lean(gem([0, 0, 0], 100, 84,
      (u, v, w, n) => mix(c, n[0] > 0.4 ? 'plum' : 'white', n[2] > 0.8 ? 0.6 : n[0] > 0.4 ? 0.12 : 0.22)), [10, i * 40, i % 2 ? 18 : -16], 0.2,
      [x * wide / 104, high + y + rich, z * deep / 70]))];
export const chest = (kind, open = 0) => { const k = kinds[kind - 1],
    angle = [0, 13, 52, 104][open]; return [base(k, open, open > 2 ? kind : 0), lean(lid(k), [-angle, 0, 0], 1, [0, k.high, -k.deep / 2])]; };

const steps = [0, 1, 2, 3], room = [-92, -26, 184, 184];
export default {
  ...Object.fromEntries([1, 2, 3, 4].flatMap(kind => [[`chest_${kind} -32 20 360`, () => chest(kind)], [`chest_${kind}_open -32 24 360`, () => chest(kind, 3)],
    ...steps.map(open => [`chest_${kind}_${open} -32 22 480`, framed(room, () => chest(kind, open))])])),
};
