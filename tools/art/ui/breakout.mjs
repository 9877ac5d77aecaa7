// The road to freedom: a prison by night that repeats itself every 780 points, and what stands in the way.
import sharp from 'sharp';
import { disc, emoji, fade, file, image, path, rect } from '../kit.mjs';
import { ball, box, draw, K, pot, ring, stick } from '../solid.mjs';
import { slab } from '../cut.mjs';
import { prop } from '../sets.mjs';

const round = 780, view = { turn: 0, tilt: 10, px: 2, map: true }, times = (n, f) => Array.from({ length: n }, (_, i) => f(i)).flat(9);
const link = png => 'data:image/png;base64,' + png.toString('base64');
async function scene(shapes, low, high, across = round) {
  const { data, w, h } = draw(shapes, { ...view, window: [0, low, across, high] });
  return image(link(await sharp(data, { raw: { width: w, height: h, channels: 4 } }).png().toBuffer()), 0, 0, across, high);
}
const wide = (colour, y, high, z, deep, r = 2, more) => box(colour, [round / 2, y + high / 2, z], [round, high / 2, deep / 2], r, more);
const again = make => [-round, 0, round].flatMap(x => make(x));

// Stones in rows, each a little different. The pattern ends where it begins.
const stones = (w, h, colours) => (u, v, up) => {
  const row = Math.floor(up * K / h), x = u + (row % 2) * w / 2, n = ((Math.floor(x / w) % (round / w)) * 7 + row * 5) % 11;
  return up * K % h < 1.4 || x % w < 1.4 ? colours[0] : colours[1 + (n > 7) + (n == 3)];
};
const lamp = x => [pot('slate', [x, 4, -24], 7, 5, 5, 2), stick('slate', [x, 6, -24], [x, 116, -24], 2.6, 2), stick('slate', [x, 114, -24], [x + 22, 120, -24], 2, 2),
  pot('slate', [x + 24, 120, -24], 11, 6, 3, 2), ball('#ffe9a8', [x + 24, 115, -24], [8, 6, 8], { glow: 1, cast: 0 })];
const cell = (x, y) => [slab('#4b4f78', [x, y, -119], 34, 40, 6, 3), slab('#ffd88a', [x, y, -116.5], 26, 32, 4, 1, { glow: 0.85 }), ...[-7, 0, 7].map(i => stick('#3b3f66', [x + i, y - 16, -113], [x + i, y + 16, -113], 1.5))];
const tower = x => [...[-22, 22].map(i => stick('#6a6f9c', [x + i, 120, -90], [x + i * 0.8, 188, -90], 4, 3)), slab('#7d82b2', [x, 190, -90], 76, 8, 50, 3), slab('#9297c6', [x, 206, -90], 66, 26, 42, 3),
  slab('#ffe3a0', [x, 229, -90], 58, 22, 36, 2, { glow: 0.7 }), ...[-28, 0, 28].map(i => slab('#7d82b2', [x + i, 229, -71], 5, 24, 4, 1)), pot('coral', [x, 252, -90], 50, 8, 13, 3), ball('sun', [x, 268, -90], 5)];
const block = x => [slab('#777cab', [x + 312, 105, -150], 430, 210, 60, 3), slab('#9da2d0', [x + 312, 213, -150], 446, 10, 72, 3), times(3, i => cell(x + 182 + i * 130, 168)),
  ...[150, 474].map(u => [slab('#8a8fbe', [x + u, 230, -150], 34, 28, 40, 3), slab('#9da2d0', [x + u, 246, -150], 40, 6, 46, 2)])];
const wall = () => [again(block), wide(stones(39, 17, ['#7d7599', '#a59cc0', '#b0a7c9', '#988fb5']), 0, 112, -60, 24), wide('#c9c1de', 110, 10, -60, 32, 3),
  again(x => tower(x + 650)), again(x => times(6, i => [slab('#b7aed0', [x + 130 * i, 58, -50], 22, 116, 16, 3), slab('#d6cfe8', [x + 130 * i, 122, -50], 30, 10, 24, 3)])),
  times(67, i => ring('#dfe4f4', [i * 12 - 12, 131, -60], 9, 1.1, { tilt: [90, 26, 0], cast: 0 })), again(x => [lamp(x + 176), lamp(x + 566)]),
  again(x => [[300, 'leaf'], [328, 'grove'], [682, 'grove'], [710, 'leaf'], [734, 'grove']].map(([at, c], i) => ball(c, [x + at, 9 + i % 2 * 3, -30], [19, 14 + i % 2 * 4, 12])))];
const ground = () => [wide((u, v, up, n) => n[2] > 0.5 ? (u % 65 < 1.6 ? '#a88f9a' : Math.floor(u / 65) % 2 ? '#d9c3bf' : '#d2bab9') : '#b59ca6', -12, 12, 0, 100, 2),
  wide(stones(60, 16, ['#5b5478', '#7c7399', '#857ca3', '#736a91']), -70, 58, -3, 96, 2)];

// A cell, and the bars in front of it.
const inside = () => [wide(stones(39, 17, ['#655d88', '#877da8', '#9187b0', '#7d749e']), 0, 300, -70, 20), wide('#b9a6b4', -12, 12, 0, 130, 2),
  slab('#3b3f66', [410, 184, -58], 86, 72, 6, 4), slab('#4d5fb8', [410, 184, -55], 74, 60, 4, 2, { glow: 0.6 }), ball('#fff0b8', [424, 192, -52], [11, 11, 2], { glow: 1, cast: 0 }),
  ...[-24, -8, 8, 24].map(i => stick('#8f93b8', [410 + i, 152, -48], [410 + i, 216, -48], 2.4)), slab('wood', [140, 34, -34], 190, 8, 40, 3),
  ...[60, 220].flatMap(x => [stick('slate', [x, 0, -22], [x, 32, -22], 2.5), stick('slate', [x, 60, -58], [x, 34, -22], 1.5)]), slab('#7fa8dc', [74, 43, -34], 46, 12, 32, 5),
  ...[0, 1, 2, 3].map(i => stick('#d9d2ea', [196 + i * 9, 128, -59], [194 + i * 9, 148, -59], 1.2)), stick('#d9d2ea', [190, 132, -59], [230, 144, -59], 1.2), prop('duck', 30, [188, 38, -30], [0, -30, 0])];
const bars = () => [...[6, 214].map(y => wide('#8d92b8', y, 9, 0, 12, 3)), times(11, i => stick('#a4a9cc', [16 + i * 48.8, 4, 0], [16 + i * 48.8, 222, 0], 4.6))];

// The town beyond: roofs and lit windows, without a name for any of them.
const chance = n => { const v = Math.sin(n * 12.9898) * 43758.5453; return v - Math.floor(v); };
function town() {
  let all = '';
  for (let x = 0, i = 1; x < round; i++) {
    const w = Math.min(round - x, 44 + Math.floor(chance(i) * 40)), h = 70 + chance(i + 40) * 110, y = 220 - h;
    all += rect(x, y, w - 3, h + 20, 5, fade('#4a4a92', '#6a5fa8'));
    for (let v = y + 12; v < 205; v += 17) for (let u = x + 8; u < x + w - 14; u += 13) if (chance(u * 3.1 + v) > 0.55) all += rect(u, v, 6, 8, 1.5, chance(u + v * 2) > 0.3 ? '#ffd98aa0' : '#9fd0ffa0');
    x += w;
  }
  return all;
}
const sky = (x, y, w, h) => rect(0, 0, w, h, 0, fade('#1b1f56', '#3b3686', '#8a5fa8', '#e79aa4'));
const stars = () => Array.from({ length: 46 }, (_, i) => disc(chance(i) * 380, chance(i + 99) * 200, 0.7 + chance(i + 7) * 1.3, '#ffffff' + (i % 3 ? '90' : 'd0'))).join('') +
  disc(300, 60, 46, '#fff3c018') + disc(300, 60, 35, '#fff3c028') + disc(300, 60, 26, fade('#fffbe6', '#ffe9a8')) + disc(292, 54, 4, '#f3d98a90') + disc(308, 67, 6, '#f3d98a80') + disc(311, 49, 3, '#f3d98a80');

const things = { 1: ['cone', 30, 38], 2: ['dustbin', 30, 42], 3: ['crate', 40, 40], 4: ['keg', 45, 38], 5: ['hydrant', 25, 42], 6: ['roadblock', 70, 42] };
const thing = ([name, w, h]) => ({ w, h, draw: async () => {
  const whole = await sharp(await file(name)).trim().png().toBuffer();
  return image(link(await sharp(whole).resize(w * 3, h * 3, { fit: 'contain', position: 'bottom', background: '#0000' }).png().toBuffer()), 0, 0, w, h);
} });
export const apart = 'films';
const scenery = {
  sky: { w: 40, h: 430, draw: sky, density: 1 }, stars: { w: 380, h: 210, draw: stars }, town: { w: round, h: 230, draw: town, density: 1.5 },
  wall: { w: round, h: 290, draw: () => scene(wall(), -2, 290) }, cell: { w: 520, h: 250, draw: () => scene(inside(), -12, 250, 520) }, bars: { w: 520, h: 230, draw: () => scene(bars(), 0, 230, 520) }, ground: { w: round, h: 64, draw: () => scene(ground(), -53, 64) },
};
export const pictures = {
  ...Object.fromEntries(Object.entries(scenery).map(([name, picture]) => [name, { cap: Infinity, ...picture }])),
  ...Object.fromEntries(Object.entries(things).map(([kind, one]) => [`img_obstacle_${kind}`, thing(one)])),
};
