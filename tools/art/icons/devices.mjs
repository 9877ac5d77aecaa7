// What games are played on: the nine platforms, and consoles put together from parts.
import { ball, box, pot, ring, stick } from '../solid.mjs';
import { mix } from '../colours.mjs';
import { framed, lean, plate, slab, star } from '../cut.mjs';
import hub from './hub.mjs';

const metal = { shine: 0.5 }, lit = { glow: 0.5 }, all = Object.fromEntries(Object.entries(hub).map(([key, make]) => [key.split(' ')[0], make]));
const cross = (c, x, y, z, k = 1) => [slab(c, [x, y, z], 18 * k, 6.4 * k, 5, 1.5), slab(c, [x, y, z], 6.4 * k, 18 * k, 5, 1.5)];
const four = (x, y, z, k = 1) => [['sun', 0, 1], ['coral', 1, 0], ['sky', 0, -1],
    ['grass', -1, 0]].map(([c, a, b]) => ball(c, [x + a * 7 * k, y + b * 7 * k, z], [4 * k, 4 * k, 3.4], { shine: 0.7 }));
// A little game on a screen: hills, sun and somebody who jumps.
const game = (x, y, z, w, h) => [slab('#3b4468', [x, y, z], w + 7, h + 7, 3, 2.5), slab('#8fdcff', [x, y, z + 1.2], w, h, 3, 1, lit),
    slab('#6fcf5f', [x, y - h / 2 + h * 0.14, z + 1.9], w, h * 0.28, 3, 1, lit), ball('#ffd84f', [x + w * 0.3, y + h * 0.24, z + 2.4], [h * 0.1, h * 0.1, 1.4], lit),
    slab('#ff6a55', [x - w * 0.16, y - h * 0.05, z + 2.6], h * 0.2, h * 0.24, 2, 1.5, lit)];
const dark = c => mix(c, 'plum', 0.3), pale = c => mix(c, 'white', 0.45);
const board = (x, y, z, c = 'cloud') => [slab(c, [x, y, z], 74, 6, 24, 2.5),
    ...[-7, 0, 7].map(r => slab(mix(c, 'slate', 0.35), [x, y + 3, z + r], 66, 2, 4.6, 0.8))],
    mouse = (x, z, c = 'cloud') => [ball(c, [x, 4, z], [8, 6, 12], metal), slab('coral', [x, 9, z - 4], 2, 3, 6, 0.8)];

// ---- Consoles. Three templates: to carry, at home, a computer; each in three shapes. ----
// A shape has a body in its colour, a trim that tells its quality, and something to play with; all lie in one room, one over the other.
const trims = ['#bcc3d2', '#5fd465', '#4ab0ff', '#c070ff', '#ffc02e'];
const bodies = {
  11: c => [box(c, [0, 34, 0], [50, 23, 8], 8, metal), game(0, 34, 7, 46, 32)],
  12: c => [box(c, [0, 38, 0], [28, 44, 9], 8, metal), game(0, 54, 8, 40, 34)],
  13: c => [lean([box(c, [0, 22, 0], [40, 22, 5], 4.5, metal), game(0, 23, 4, 58, 30)], [-14, 0, 0], 1, [0, 22, -16]),
      lean([box(c, [0, 0, 0], [40, 21, 6], 5, metal), slab(pale(c), [0, 0, 5], 70, 34, 3, 3)], [-68, 0, 0], 1, [0, 12, 4])],
  21: c => [slab(c, [0, 20, 0], 100, 26, 62, 8, metal), slab(dark(c), [0, 35, -6], 56, 6, 20, 2), slab(pale(c), [0, 42, -6], 44, 18, 9, 2),
      slab('#3b4468', [-22, 20, 30], 40, 10, 5, 2)],
  22: c => [box(c, [0, 46, 0], [17, 44, 32], 7, metal), slab(pale(c), [-6, 46, 0], 6, 90, 66, 3), slab('#3b4468', [7, 56, 31], 5, 44, 4, 1.5),
      pot(dark(c), [0, 3, 0], 30, 22, 4, 2)],
  23: c => [pot(c, [0, 18, 0], 46, 40, 14, 9, metal), pot(pale(c), [0, 33, 0], 31, 29, 4, 2.5), pot('#3b4468', [0, 38, 0], 22, 22, 2, 1),
      ball('#8fdcff', [0, 38, 0], [13, 7, 13], { ...lit, shine: 0.8 })],
  31: c => [slab(c, [38, 42, -8], 30, 74, 54, 5, metal), slab('#3b4468', [38, 64, 19], 20, 5, 3, 1), slab('#3b4468', [38, 54, 19], 20, 5, 3, 1),
      slab(dark(c), [-20, 48, -6], 76, 56, 7, 4), game(-20, 48, -3, 66, 44), slab('steel', [-20, 14, -8], 12, 16, 7, 2), slab('steel', [-20, 7, -6], 34, 5, 22, 2)],
  32: c => [box(c, [0, 50, -8], [48, 36, 8], 6, metal), game(0, 54, 0, 80, 50), slab(pale(c), [0, 10, -12], 20, 16, 8, 3), slab(pale(c), [0, 6, -8], 50, 5, 30, 2.5)],
  33: c => [lean([slab(c, [0, 30, 0], 96, 62, 6, 4, metal), game(0, 31, 3, 82, 48)], [-16, 0, 0], 1, [0, 6, -18]), slab(c, [0, 5, 10], 96, 8, 58, 3, metal),
      ...[-10, -2, 6, 14].map(z => slab(dark(c), [0, 9, z], 80, 2.4, 5.6, 0.8)), slab(pale(c), [0, 9, 28], 28, 2, 14, 1)],
};
const edges = { 11: [[0, 34, 0, 101, 4, 17]], 12: [[0, 28, 0, 57, 4, 19]], 13: [[0, 64, -27, 82, 4, 11]], 21: [[0, 11, 0, 101.5, 4, 63.5]],
    22: [[6, 20, 0, 24, 4, 65.5]], 23: [], 31: [[38, 28, -8, 31.5, 4, 55.5]], 32: [[0, 18, -8, 97, 4, 17.5]], 33: [[0, 5, 10, 97.5, 3, 59.5]] };
const seat = { 11: [0, 15, 8], 12: [0, 33, 10], 13: [-30, 16, 22], 21: [28, 20, 33], 22: [7, 78, 34], 23: [0, 17, 44], 31: [38, 42, 21], 32: [0, 21, 3], 33: [36, 10, 29] };
const trim = (shape, q) => { const c = trims[q], [x, y,
    z] = seat[shape]; return [edges[shape].map(([x, y, z, w, h, d]) => slab(c, [x, y, z], w, h, d, 1.5, { shine: 0.8, glow: q / 12 })),
    shape == 23 ? ring(c, [0, 31, 0], 40, 2.6, { shine: 0.8, glow: q / 12 }) : [],
  q > 2 ? plate(c, [x, y, z], star(5, 0.54), q > 3 ? 17 : 13, 4, { rise: 0.4, round: 1, shine: 0.9, tilt: shape == 33 ? [-90, 0, 0] : [0, 0, 0] }) : ball(c,
      [x, y, z], [3.4, 3.4, 2.4], { glow: 0.6, shine: 0.8 })]; };
const gamepad = (c, x, z, k = 1) => lean([box(c, [0, 0, 0], [20, 11, 6], 6), ball(c, [-20, -7, 1], [11, 15, 8], { blend: 7 }),
    ball(c, [20, -7, 1], [11, 15, 8], { blend: 7 }), cross('milk', -17, 2, 8, 0.7), four(17, 2, 8, 0.62)], [-58, 0, 0], k, [x, 9, z]);
const pads = {
  11: [(x, k) => [cross('#3b4468', -38, 37, 8, 0.8), four(38, 37, 8, 0.75)],
      () => [[-38, 40], [38, 28]].map(([x, y]) => [pot('#3b4468', [x, y, 9], 7, 7, 3, 1.5, { tilt: [90, 0, 0] }),
      ball('#59648f', [x, y, 13], [6, 6, 4])]).concat(four(38, 44, 8, 0.5)),
      () => [ring('#3b4468', [-38, 36, 8], 7, 2.4, { tilt: [90, 0, 0] }), ball('sun', [-38, 36, 8], [3.5, 3.5, 3]), ball('coral', [35, 30, 9], [5.5, 5.5, 4], metal),
      ball('coral', [42, 42, 9], [5.5, 5.5, 4], metal)]],
  12: [() => [cross('#3b4468', -13, 22, 9, 0.9), [[8, 17], [17, 25]].map(([x, y]) => ball('coral', [x, y, 9], [5, 5, 4], metal))],
      () => [pot('#3b4468', [-12, 21, 10], 8, 8, 3, 1.5, { tilt: [90, 0, 0] }), ball('#59648f', [-12, 21, 14], [7, 7, 4]), four(13, 21, 9, 0.75)],
      () => [ring('#3b4468', [0, 19, 9], 12, 3.4, { tilt: [90, 0, 0] }), ball('sun', [0, 19, 9], [5, 5, 4], metal)]],
  13: [() => lean([cross('#3b4468', -22, 0, 7, 0.9), four(22, 0, 7, 0.8)], [-68, 0, 0], 1, [0, 12, 4]),
      () => lean([[-22, 22].map(x => [pot('#3b4468', [x, 0, 8], 8, 8, 2.4, 1, { tilt: [90, 0, 0] }), ball('#59648f', [x, 0, 12], [6.5, 6.5, 4])])], [-68, 0, 0], 1,
      [0, 12, 4]), () => lean([[-24, -12, 0, 12, 24].map((x, i) => slab(['coral', 'sun', 'grass', 'sky', 'pink'][i], [x, 0, 7], 9, 22, 4, 2))], [-68, 0, 0], 1,
      [0, 12, 4])],
  2: [() => gamepad('#4a5578', -18, 58, 1.05), () => lean([slab('#4a5578', [0, 7, 0], 40, 13, 34, 5), stick('cloud', [-6, 12, 0], [-6, 34, 0], 2.8),
      ball('red', [-6, 37, 0], [8, 8, 8], { shine: 0.8 }), pot('sun', [10, 14, 6], 5, 5, 2, 1)], [0, 0, 0], 1, [-20, 0, 56]),
      () => [-1, 1].map(s => lean([stick('#f5f7ff', [0, -13, 0], [0, 13, 0], 7), ball(s > 0 ? 'grass' : 'sun', [0, 20, 0], [9, 9, 9], { glow: 0.5 }),
      ball('#4a5578', [0, 4, 7], [3, 3, 2])], [-40, 0, s * 26], 1, [-18 + s * 15, 14, 56]))],
  3: [() => [board(-14, 4, 40), mouse(36, 42)], () => gamepad('#4a5578', -14, 46),
      () => lean([ring('#4a5578', [0, 0, 0], 17, 4, { tilt: [90, 0, 0] }), slab('#4a5578', [0, 0, 0], 30, 7, 5, 2), ball('coral', [0, 0, 3], [6, 6, 4]),
      stick('#4a5578', [0, 0, -4], [0, -16, -8], 4)], [-24, 0, 0], 1, [-12, 22, 44])],
};
const pad = (shape, k) => (pads[shape] ?? pads[String(shape)[0]])[k](), colours = ['#f4f6fc', '#4a8df0', '#f0574a', '#55c066', '#ffb52e', '#8f62e6', '#ff86b4', '#4b5478'];
const shapes = Object.keys(bodies), whole = shape => () => [bodies[shape]('white'), trim(shape, 4), [0, 1, 2].map(k => pad(shape, k))],
    part = (shape, tag, make) => framed(whole(shape), make, { only: tag }), tagged = (list, tag) => [list].flat(9).map(s => ({ ...s, tag }));
export const console = (shape, colour = 0, quality = 0, controller = 0) => [bodies[shape](colours[colour]), trim(shape, quality), pad(shape, controller)];

const goggles = [box('#4a8df0', [0, 0, 0], [44, 24, 22], 13, metal), slab('#2c3357', [0, 0, 20], 74, 32, 9, 8, { shine: 0.9 }),
    plate('#8fdcff', [-16, 3, 26], [[0, 0], [12, 0], [4, 20], [-8, 20]], 20, 1.5, { round: 0.5, glow: 0.5 }),
    ring('#3b4468', [0, 2, -26], 40, 5.5, { open: [[0, 0, 30], [70, 40, 40]] }), box('cloud', [0, 0, -8], [46, 17, 16], 9)];
const cartridge = [slab('#5b6385', [0, 0, 0], 82, 86, 15, 5), slab('#4a5170', [0, -46, 0], 58, 12, 11, 1.5),
    ...[-20, -10, 0, 10, 20].map(x => slab('sun', [x, -48, 6], 6, 10, 2, 0.5, metal)), slab('#ff9d5c', [0, 6, 7], 62, 54, 4, 3),
    all.rocket().map ? lean(all.rocket(), [0, 0, 0], 0.44, [0, 6, 14]) : [], ...[34, 39].map(y => slab('#3f4666', [0, y, 7], 66, 2, 3, 0.5))];
const mini = [slab('#55c066', [0, 0, 0], 76, 76, 15, 15, metal), plate('white', [0, 0, 8], [[-13, -18], [20, 0], [-13, 18]], 38, 5, { round: 3 }),
    lean(slab('#ffc93c', [0, 0, 0], 40, 40, 13, 9, metal), [0, 0, 0], 1, [36, 34, -8]),
    lean(slab('#ff6f91', [0, 0, 0], 34, 34, 13, 8, metal), [0, 0, 0], 1, [-38, -32, 10])];
const web = [slab('#f4f7ff', [0, 0, 0], 104, 80, 9, 6), slab('#4a8df0', [0, 31, 1], 104, 18, 9.5, 5),
    ...['coral', 'sun', 'grass'].map((c, i) => ball(c, [-43 + i * 11, 31, 6], [3.6, 3.6, 2.4])), slab('white', [16, 31, 5], 58, 8, 3, 3),
    ball('#3f9bf0', [0, -9, 5], [26, 26, 8], { tag: 'sea', shine: 0.6 }),
    ...[[-9, 0, 11, 8], [-8, -20, 8, 9], [13, -6, 9, 11]].map(([x, y, a, b]) => ball('#58c763', [x, y, 12], [a, b, 8], { paint: true, on: 'sea' }))];

export default {
  'handheld -22 12': () => console(11, 1), 'handheld_old -22 12': () => console(12, 4, 1, 2), 'clamshell -24 16': () => console(13, 6, 1),
  'goggles 1f97d -26 12': () => goggles, 'cartridge 1f4fc -24 12': () => cartridge, 'home_1 -28 22': () => console(21, 0, 0, 0),
      'home_2 -30 18': () => console(22, 7, 2, 0), 'home_own -28 24': () => console(23, 1, 0, 1),
  'mini_games -22 12': () => mini, 'web 1f310 -20 12': () => web, 'computer 1f5b3 -26 16': () => console(31, 7, 2, 0),
      'laptop 1f4bb -24 20': () => console(33, 1, 0).slice(0, 2), 'portable 1f4df -22 12': () => console(11, 4, 0, 1),
  ...Object.fromEntries(shapes.flatMap(shape => [
    ...colours.map((c, i) => [`console_${shape}_body_${i} -26 16 180`, part(shape, undefined, () => bodies[shape](c))]),
    ...trims.map((_, q) => [`console_${shape}_trim_${q} -26 16 180`, part(shape, 'trim', () => [bodies[shape]('white'), tagged(trim(shape, q), 'trim')])]),
    ...[0, 1, 2].map(k => [`console_${shape}_pad_${k} -26 16 180`, part(shape, 'pad', () => [bodies[shape]('white'), tagged(pad(shape, k), 'pad')])]),
  ])),
};
