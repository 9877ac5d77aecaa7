// Houses, and what stands before them.
import { ball, box, pot, ring, stick } from '../solid.mjs';
import { disc, lean, line, plate, slab, star, twin } from '../cut.mjs';

const metal = { shine: 0.6 }, lit = { glow: 0.5 }, heart = twin(line('M0,-12 C6,-34 46,-34 46,-4 C46,18 18,34 0,50'));
// Windows in rows, on the front and on the right.
const panes = (w, h, deep, columns, rows, low = 10) => Array.from({ length: columns * rows }, (_, i) => {
  const x = (i % columns + 0.5) / columns - 0.5, y = low + (Math.floor(i / columns) + 0.5) / rows * (h - low - 4);
  return [slab('ice', [x * w * 0.92, y, deep / 2], w / columns * 0.5, (h - low) / rows * 0.52, 2, 1, lit),
      slab('ice', [w / 2, y, x * deep * 0.9], 2, (h - low) / rows * 0.52, deep / columns * 0.5, 1, lit)];
});
const house = (wall, roof, w, h, deep, columns, rows, low) => [slab('chalk', [0, 2, 0], w + 12, 6, deep + 12, 2), slab(wall, [0, h / 2 + 3, 0], w, h, deep, 2),
    slab(roof, [0, h + 5, 0], w + 6, 7, deep + 6, 2.5), panes(w, h, deep, columns, rows, low)];
const mug = [pot('#ffc23c', [0, 0, 0], 18, 19, 24, 4, { shine: 0.7 }), ...[-11, 0, 11].map(x => slab('#ffdc7a', [x, -2, 17.5 - Math.abs(x) * 0.25], 4, 32, 4, 1.5)),
    ring('#ffe9b0', [24, -2, 0], 12, 3.6, { tilt: [90, 0, 0], shine: 0.7 }),
    ...[[-9, 25, 6], [8, 26, 6], [0, 28, -6], [-2, 24, 13], [14, 23, -4], [-14, 23, -4]].map(([x, y, z]) => ball('white', [x, y, z], [9.5, 8, 9.5], { blend: 2 }))];

export default {
  'hospital 1f3e5 -34 20': () => [house('#f4f7ff', '#ff8fa8', 84, 56, 52, 4, 2, 12), slab('white', [0, 46, 28], 30, 30, 8, 5),
      plate('#f0425f', [0, 46, 33], heart, 19, 4, { round: 1.5 }), slab('#7fcfb0', [0, 12, 28], 18, 24, 4, 2)],
  'hotel 1f3e8 -34 18': () => [house('#f6cfa0', '#b5713f', 56, 92, 48, 3, 5, 20), slab('#8a4fd6', [0, 17, 30], 42, 6, 16, 2),
      slab('#7a4a2a', [0, 10, 25], 18, 16, 3, 2), ...[-14, 0, 14].map(x => plate('sun', [x, 108, 10], star(5, 0.54), 13, 4, { rise: 0.3 })),
      slab('brown', [0, 100, 10], 48, 3, 4, 1)],
  'store 1f3ec -34 20': () => [house('#bfe0ff', '#3f86dc', 92, 60, 54, 5, 3, 22), slab('#ffb52e', [0, 58, 29], 60, 17, 6, 5),
      ...[-20, 0, 20].map(x => ball('white', [x, 58, 33], [4.6, 4.6, 2.4])),
      ...[0, 1, 2, 3, 4, 5].map(i => slab(i % 2 ? 'milk' : 'coral', [-37.5 + i * 15, 21, 33], 15, 5, 16, 2, { tilt: [20, 0, 0] })),
      slab('ice', [0, 10, 27.5], 66, 14, 2, 1, lit)],
  'patrol 1f693 -28 16': () => [slab('#3f6fd0', [0, -6, 0], 104, 24, 44, 8, metal), slab('white', [0, -7, 0], 40, 25, 45.5, 3),
      box('white', [-4, 14, 0], [28, 14, 19], 8, { ta: 0.22, shine: 0.5 }), ...[-17, 9].map(x => slab('#4a5578', [x, 14, 18], 20, 14, 4, 3)),
      ...[[-5, 'red'], [5, 'blue']].map(([x, c]) => ball(c, [-4 + x, 31, 0], [7, 6, 9], { glow: 0.8 })),
      ...[-30, 30].flatMap(x => [disc('dark', [x, -18, 20], 12, 9, 3), disc('cloud', [x, -18, 22], 5.5, 8, 1)]),
      ball('lemon', [51, -4, 14], [4, 5, 5], { glow: 0.8 }), plate('sun', [0, -6, 23.5], star(5, 0.54), 15, 3)],
  'mugs 1f37b -10 10': () => [lean(mug.map(s => s), [0, 180, 14], 1, [-25, 0, 0]), lean(mug, [0, 0, -14], 1, [25, 0, 4]),
      ...[[-8, 48], [4, 56], [14, 46]].map(([x, y]) => ball('white', [x, y, 6], [4, 4, 4]))],
  'gate 26e9-fe0f -26 14': () => [...[-30, 30].flatMap(x => [stick('#e5483a', [x * 1.06, -42, 0], [x * 0.94, 30, 0], 6.5, 6),
      pot('#3d3a55', [x * 1.06, -42, 0], 9, 9, 5, 2)]), slab('#e5483a', [0, 16, 0], 78, 8, 10, 2), slab('#e5483a', [0, 34, 0], 92, 8, 14, 2),
      ...[-1, 1].map(s => lean(slab('#3d3a55', [0, 0, 0], 56, 7, 18, 2), [0, 0, s * 5], 1, [s * 27, 42, 0])), slab('sun', [0, 25, 4], 12, 14, 5, 1.5)],
  'circus 1f3aa -20 16': () => [pot((u, v) => Math.floor((Math.atan2(v - 40, u - 40) / Math.PI + 1) * 7) % 2 ? 'white' : '#f0453a', [0, -20, 0], 40, 40, 20, 3),
      pot((u, v) => Math.floor((Math.atan2(v - 48, u - 48) / Math.PI + 1) * 7) % 2 ? '#f0453a' : 'white', [0, 18, 0], 48, 4, 20, 2), ring('sun', [0, -1, 0], 47, 3),
      plate('#7a2436', [0, -26, 39], [[-10, 14], [-4, -14], [4, -14], [10, 14]], 28, 6, { round: 1 }), stick('wood', [0, 36, 0], [0, 58, 0], 2),
      plate('#4a8df0', [10, 52, 0], [[-9, -7], [9, 0], [-9, 7]], 14, 3)],
};
