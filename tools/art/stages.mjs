// The stages of the tour: stages.txt becomes pictures of scenes, put together like the company map, and a template that lays their layers on each other.
import fs from 'fs';
import { block, orb, drum, icon, print, stick, K } from './solid.mjs';
import { make, pic } from './things.mjs';
import { tone, row, round } from './miniatures.mjs';
import { compose, needs } from './city.mjs';
import { people, model } from './people.mjs';
import { figures } from './figures.mjs';
import { lit } from './land.mjs';
import { mix, rgb } from './colours.mjs';

// A game as it looks on a large screen: hills, clouds, coins, and its hero.
const game = (w, h, hero) => print((u, v, z) => { const x = u / w, y = z / h, hill = 0.3 + 0.08 * Math.sin(x * 9) + 0.05 * Math.sin(x * 23);
  if (Math.hypot((x - 0.82) * w / h, y - 0.76) < 0.12) return 'lemon'; if ([0.2, 0.36, 0.52].some(c =>
    Math.hypot((x - c) * w / h, (y - 0.62) * 1.1) < 0.035)) return 'sun';
  return y < hill - 0.07 ? 'green' : y < hill ? 'lime' : y < hill + 0.14 + 0.07 * Math.sin(x * 14 + 2) ? 'mint' : mix('sky', 'ice', y); }, pic[hero], w * 0.52,
    h * 0.24, h * 0.52);

const fair = {
  podium: (c = 'rose') => [drum(0, 0, 0, 470, 12, 'milk', { r: 4 }), drum(0, 0, 10, 452, 6, 'lemon', { glow: 0.8 }),
    drum(0, 0, 14, 446, 8, (u, v) => Math.hypot(u - 223, v - 223) > 200 ? 'milk' : Math.hypot(u - 223, v - 223) > 190 ? 'sun' : c, { r: 3 })],
  stage: () => [block(-330, -330, 0, 660, 660, 14, (u, v, z, n) => n[2] < 0.7 ? 'neon' : Math.min(u, v, 660 - u, 660 - v) < 10 ? 'neon' : Math.abs(u - v) < 5
    ? 'lilac' : tone(u > v ? '#3f4f93' : '#8a3f73', 0.3 * Math.max(0, 1 - Math.min(Math.hypot(u - 190, v - 480), Math.hypot(u - 480, v - 190)) / 170)),
    { r: 3, glow: 0.25 })],
  wall: (hero = 'dino') => [block(-150, -10, 0, 300, 20, 214, 'violet', { r: 8 }), block(-138, 8, 22, 276, 5, 180, game(276, 180, hero), { r: 3, glow: 0.75 }),
    ...row(7, i => orb(-126 + i * 42, 12, 202, 12, 8, 12, 'lemon', { glow: 0.9 }))],
  tower: (c = 'rose') => [drum(0, 0, 0, 74, 190, (u, v, z) => z % 40 < 5 ? 'sun' : c, { r: 5 }), drum(0, 0, 188, 92, 14, 'milk'), icon(0, 0, 200, 130, pic.star)],
  balloons: (c = 'rose') => [drum(0, 0, 0, 30, 14, 'sun'), ...round(5, 20, (a, b, i) => [stick('milk', [0, 8, 0], [a, (112 + i * 9) * K, b], 0.9),
    orb(a, b, 108 + i * 10, 40, 40, 48, [c, 'sun', 'milk', tone(c, 0.3), 'mint'][i], { shine: 0.6 })])],
  truss: (c = 'lemon') => [...[-110, 110].map(a => [block(a - 16, -16, 0, 32, 32, 8, 'slate'), block(a - 5, -5, 4, 10, 10, 250,
    (u, v, z) => (z + u) % 22 < 6 ? 'steel' : 'grey', { r: 2 })]), block(-118, -6, 246, 236, 12, 14, u => u % 22 < 6 ? 'steel' : 'grey', { r: 2 }),
    ...row(4, i => [drum(-84 + i * 56, 4, 222, 26, 26, 'dark', { ta: 0.3 }), drum(-84 + i * 56, 4, 218, 22, 6, c, { glow: 1 })])],
  try: (c = 'coral') => [block(-64, -24, 0, 128, 48, 52, (u, v, z) => z > 8 && z < 13 ? 'milk' : c, { r: 7 }), block(-70, -30, 50, 140, 60, 8, 'milk', { r: 4 }),
    ...[-56, 8].map((a, i) => [block(a, -16, 58, 48, 7, 38, 'dark', { r: 4 }), block(a + 4, -10, 62, 40, 3, 30,
    print(i ? 'azure' : 'mint', pic[i ? 'rocket' : 'dino'], 9, 3, 22), { r: 1, glow: 0.6 }), block(a + 10, 8, 58, 28, 14, 6, i ? 'purple' : 'sun', { r: 3 })])],
  standee: () => [drum(0, 0, 0, 60, 6, 'slate'), block(-34, -4, 4, 68, 8, 122, print(print((u, v, z) => z > 96 ? 'sun' : mix('violet', 'pink', z / 122), pic.rocket,
    10, 26, 48), pic.star, 22, 97, 22), { r: 6, glow: 0.3 })],
  kiosk: (c = 'coral') => [drum(0, 0, 0, 110, 8, 'chalk'), drum(0, 0, 6, 84, 150, (u, v, z) => { const t = Math.atan2(v - 42, u - 42);
    return z < 14 || z > 138 ? tone(c, -0.1) : Math.abs(t % 1.57) < 0.06 ? 'milk' : ['sun', 'sky', 'pink', 'mint'][Math.floor((t + 3.15) / 1.58) % 4]; }, { r: 4 }),
    icon(30, 30, 44, 74, pic.dragon),
    drum(0, 0, 154, 104, 12, c), drum(0, 0, 164, 96, 40, tone(c, 0.1), { ta: 0.9, r: 5 }), orb(0, 0, 198, 14, 14, 16, 'sun')],
  rigs: (c = 'coral') => [block(-100, -22, 34, 200, 50, 8, 'dark', { r: 4 }), block(-96, 18, 0, 192, 8, 38, (u, v, z) => z > 15 && z < 21 ? 'milk' : c,
    { r: 3, glow: 0.2 }), ...[-90, -30, 30].map(a => [block(a + 5, 2, 42, 50, 6, 34, 'black', { r: 3 }), block(a + 22, 8, 54, 16, 2, 10, c, { r: 1, glow: 0.9 })])],
  cup: () => [drum(0, 0, 0, 90, 14, 'milk'), drum(0, 0, 12, 64, 40, 'violet', { r: 5 }), icon(0, 0, 50, 130, pic.cup)],
  table: () => [drum(0, 0, 0, 120, 8, 'brown'), drum(0, 0, 6, 34, 30, 'bark'), drum(0, 0, 34, 310, 11, (u, v) => Math.hypot(u - 155, v - 155) > 145 ? 'wood' : 'oak',
    { r: 5 }),
    ...round(8, 106, (a, b, i) => [block(a - 17, b - 13, 45, 34, 26, 3, 'steel', { r: 1 }), i % 2
      ? block(a - 17, b - 14, 47, 34, 3, 25, print('cloud', pic.pad, 9, 4, 16), { r: 1 }) : [block(a - 14, b - 12, 46.6, 28, 22, 1.6,
      ['butter', 'pink', 'mint', 'ice'][i / 2], { r: 0.5 })]]),
    icon(-10, -10, 45, 74, pic.dino), icon(44, 22, 45, 36, pic.pizza), icon(-42, 34, 45, 32, pic.tea), icon(14, 44, 45, 30, pic.donut),
      ...round(9, 48, (a, b, i) => block(a - 6, b - 6, 45, 12, 12, 10, ['coral', 'sky', 'sun', 'mint'][i % 4], { r: 2 }))],
  board: () => [block(-130, -8, 40, 260, 10, 128, 'oak', { r: 5 }), block(-122, 1, 48, 244, 3, 112, 'white', { r: 2 }),
    ...row(14, i => block(-112 + i % 7 * 33, 4, 66 + (i / 7 | 0) * 44 + i * 7 % 5, 25, 2, 25, ['lemon', 'pink', 'mint', 'sky', 'apricot'][i * 3 % 5], { r: 1 })),
    ...[-120, 112].map(a => block(a, -6, 0, 8, 8, 60, 'bark'))],
};
make.fair = (name, ...args) => fair[name](...args);

// Ground and walls, by places: floor(a, b), and wall(along, up, which) up to its height.
const check = (p, q, size) => (a, b) => (Math.floor(a / size) + Math.floor(b / size)) % 2 ? p : q;
const grounds = {
  hall: { floor: (a, b) => { const d = Math.hypot(a - 400, b - 400); return Math.abs(a - b) < 70 && d > 230 ? Math.abs(a - b) > 60 ? 'butter' : 'salmon'
    : check('#f7e9cf', '#f2dfbf', 90)(a, b); }, high: 330, wall: (l, z) => z < 26 ? 'lilac' : z > 300 ? 'milk' : l % 150 < 10 ? '#cfc1ef' : z > 130 && z < 270
    ? (l % 150 + z) % 80 < 18 ? 'cloud' : 'glass' : '#e0d6f7' },
  arena: { floor: (a, b) => Math.min(a % 120, b % 120) < 3 ? '#7d70e6' : check('#3a3778', '#35326e', 120)(a, b), high: 900,
    wall: (l, z) => z < 12 ? 'neon' : Math.abs(z - 300 - 30 * Math.sin(l / 60)) < 3 ? 'rose' : l % 130 < 6 ? '#5a50a8'
    : mix('#37346c', '#1f2047', Math.min(1, z / 460)) },
  street: { floor: (a, b) => Math.min(a % 64, b % 64) < 2.4 ? '#ecd7b0' : check('#fbf0d9', '#f6e6c6', 64)(a, b), high: 0 },
  studio: { floor: (a, b) => { a -= 150; b -= 150; const r = Math.hypot(a - 410, b - 410); a += 900; b += 900;
    return r < 300 ? r > 284 ? 'butter' : r > 274 ? 'teal' : '#54b8ae' : Math.min(b % 38, (a + Math.floor(b / 38) * 97) % 190) < 1.8 ? '#dca970'
    : (Math.floor(b / 38) * 7 + Math.floor((a + Math.floor(b / 38) * 97) / 190) * 3) % 4 ? '#eebf88' : '#e9b67c'; }, high: 300,
    wall: (l, z) => z < 22 ? 'bark' : z > 284 ? 'milk' : z > 120 && z < 240 && l % 260 > 80
      ? l % 260 > 252 || l % 260 < 88 || z < 128 || z > 232 || Math.abs(l % 260 - 170) < 4 ? 'milk' : (l + z) % 70 < 16 ? 'cloud' : 'glass' : Math.floor(l / 42) % 2
      ? '#ffcf9a' : '#ffd9ac' },
};
function backdrop(w, h, top, { floor, high, wall }) {
  const data = Buffer.alloc(w * h * 4);
  for (let j = 0; j < h; j++) for (let i = 0; i < w; i++) { const sum = [0, 0, 0];
    for (const [p, q] of [[0.25, 0.25], [0.75, 0.75]]) {
      const x = i + p - w / 2, y = j + q - top, a = y + x / 2, b = y - x / 2, near = Math.min(a, b);
      const light = high && near < 0 ? (x < 0 ? 0.8 : 0.97) * (0.86 + 0.14 * Math.min(1, -near / 60)) : high ? 0.82 + 0.18 * Math.min(1, near / 50) : 1;
      const c = rgb(near >= 0 || !high ? floor((a % 1e5 + 1e5) % 1e5, (b % 1e5 + 1e5) % 1e5) : -near < high ? wall(Math.abs(x), -near) : tone(wall(0, high), 0.1));
      lit(c, light).forEach((v, n) => { sum[n] += v / 2; }); }
    data.set([...sum, 255], (j * w + i) * 4); }
  return data;
}
const crowd = Object.keys(people).filter(n => !/Boss|Thug|Prisoner|Spy|Guard|Officer|Receptionist|Secretary|Builder/.test(n)); let met = 3;
const noise = i => { const v = Math.sin(i * 127.1) * 43758.5453; return v - Math.floor(v); };
const across = (s, n, w) => row(n, i => { const x = ((i + 0.5) / n - 0.5) * w + (noise(s + i) - 0.5) * 26, sum = s + (noise(s * 3 + i) - 0.5) * 56;
  return `${['cheer', 'cheer', 'photo', 'cheer', 'stand'][i * 3 % 5]}${x < 0 ? '-b' : '-a'} ${Math.round((sum + x) / 2)} ${Math.round((sum - x) / 2)}`; });
function place(text) {
  if (text.startsWith('crowd ')) return across(...text.split(' ').slice(1).map(Number)).flatMap(place);
  const [key, ...where] = text.split(' '), spread = s => { const [from, to = from, step = 1] = s.split(':').map(Number), all = [];
    for (let v = from; v <= to; v += step) all.push(v); return all; };
  const someone = key.match(/^(?:(\w+):)?(\w+)([+-][ab])$/);
  return spread(where[0]).flatMap(a => spread(where[1]).map(b => { const z = +(where[2] ?? 0); if (!someone) return { key, a, b, z };
    const [, given, move, way] = someone, name = people[given] || model(given) ? given : crowd[met++ * 17 % crowd.length], { rig } = model(name),
      full = `${way[0] == '+' ? 'front' : 'back'}_${move}`;
    return { name, rig, move: figures[rig].movements[full] ? full : move, flip: way == '+a' || way == '-b', time: (a * 7 + b * 3) % 200, a, b, z }; }));
}
export const scenes = fs.readFileSync(new URL('./stages.txt', import.meta.url), 'utf8').replace(/^#.*/gm, '').split(/^= /m).slice(1).map(text => {
  const [head, ...rest] = text.trim().split('\n'), [name, w, h, top, ground] = head.split(' '), parts = rest.join(',\n').split(/,\s*layer (\w+),\s*/);
  const layers = [['ground', parts[0]], ...row((parts.length - 1) / 2, i => [parts[i * 2 + 1], parts[i * 2 + 2]])].map(([layer, list]) =>
    [layer, list.split(/,\s*/).filter(Boolean).flatMap(place)]);
  return { name, w: +w, h: +h, top: +top, ground, text, layers };
});
export const used = needs(scenes.flatMap(s => s.layers.flatMap(([, list]) => list)));
export function scene(s, list, pics, first) {     // two pixels a point
  const w = s.w * 2, h = s.h * 2, data = first ? backdrop(w, h, s.top + 0, grounds[s.ground]) : Buffer.alloc(w * h * 4);
  compose(list, pics, data, w, h, -w / 2, -s.top); return { w, h, data };
}
