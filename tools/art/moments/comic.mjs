// How it all began, in six pictures without a word. The purple cat is there from the first.
import { actor, animal } from '../actors.mjs';
import { people } from '../people.mjs';
import { beam, brick, confetti, dust, fill, grey, heart, house, key, lamp, papers, pizzas, plant, prop, rays, rim, sprite, star } from '../sets.mjs';
import { ball, pot, stick } from '../solid.mjs';
import { lean } from '../cut.mjs';

const hero = (pose, more) => actor('Dreamer', pose, more), friend = (pose, more) => actor('Coder', pose, more), painter = (pose, more) => actor('Artist', pose, more);
const floor = (c, more) => brick(c, [0, -6, 0], [1200, 6, 700], 0, more), range = (n, f) => Array.from({ length: n }, (_, i) => f(i));
const bulbs = (y, z, sag = 14) => range(17, i => { const x = (i - 8) * 16, at = [x, y - sag * (1 - ((i % 8) / 4 - 1) ** 2), z]; return [ball(['#ffe9a0', '#ffc07a', '#ffd5e0'][i % 3], at, 2.6, { glow: 0.95, cast: 0 }), stick('dark', [at[0], at[1] + 2.6, z], [at[0], at[1] + 5, z], 1, 1, { cast: 0 })]; });
// The inside of the garage: planks, a shelf with what one keeps, a lamp.
const garage = (z, wall = '#c98d62') => [floor('#b9a3a0'), brick((u, v, w) => w % 15 < 1 ? '#9c6746' : Math.floor(w / 15) % 2 ? wall : '#d19a70', [0, 0, z], [1200, 330, 8], 0),
  brick('brown', [-84, 104, z + 12], [86, 4, 18]), ...['coral', 'teal', 'sun', 'iris', 'coral'].map((c, i) => brick(c, [-116 + i * 15, 108, z + 12], [12, 15 + i * 7 % 9, 13])),
  brick('brown', [98, 96, z + 12], [76, 4, 18]), prop('guitar', 46, [72, 100, z + 12]), prop('basketball', 18, [108, 100, z + 12])];
const colleagues = () => { const worker = (who, pose, more) => actor(who, pose, { tint: { ...grey, extras: people[who].extras.filter(([w]) => /glasses|lashes|moustache|slim|stout|tall/.test(w)).map(([w]) => [w]) }, ...more });
  const crew = ['Accountant', 'Producer', 'Secretary', 'Lawyer', 'Detective', 'Receptionist', 'Professor'];
  return [floor('#aab1c4'), brick((u, v, w) => u % 62 < 2 || w > 200 ? '#a2a9bd' : '#bcc3d3', [0, 0, -190], [1200, 420, 8], 0),
    ...[-124, 62].flatMap(x => [brick('#8990a6', [x, 104, -184], [62, 50, 4]), brick('#dbe1ee', [x, 107, -181], [56, 44, 2], 0)]),
    pot('#dfe4ee', [-30, 138, -180], 15, 15, 3, 1, { tilt: [90, 0, 0] }), stick('#4a5068', [-30, 138, -175], [-30, 148, -175], 1), stick('#4a5068', [-30, 138, -175], [-23, 135, -175], 1),
    ...[0, 1, 2].flatMap(j => range(7, i => { const x = (i - 3) * 66 + (j % 2) * 24 - 6, z = -44 - j * 52; return [brick('#8b92a8', [x, 0, z + 18], [58, 30, 20]), worker(crew[(i + j * 3) % 7], 'type', { at: [x, 9, z], mood: 'flat' }),
      ...papers(3 + (i * 5 + j * 3) % 9, [x - 20, 30, z + 18], i, 14)]; })),
    worker('Boss', 'carry', { at: [42, 8, -6], turn: -26, mood: 'flat', hold: [papers(15, [0, -6, 3], 3, 17)] })]; };
const desk = () => [brick('#7d849b', [0, 0, 36], [128, 33, 36]), brick('#a0a7ba', [0, 33, 36], [134, 3, 40]), hero('sit', { at: [0, 12, 4], mood: 'flat', nod: 8, tip: -5, arm: [34, 20], fore: [92, -34], turn: -8 }),
    papers(22, [-38, 36, 34], 2, 25), papers(8, [44, 36, 40], 5, 25), prop('pixel_cat', 14, [18, 36, 48], [0, -12, 0])];

const game = (wide, high) => (u, v, w) => { const size = wide / 40, i = Math.floor(u / size), j = Math.floor(w * 0.8165 / size), g = 0.94, at = sprite[7 - (j - 8)]?.[i - 15];
  if (at == 'x') return [150, 96, 240, g]; if (at == 'o') return [255, 255, 255, g]; if (at == 'p') return [255, 140, 190, g];
  if (j < 3) return [96, 62, 74, g]; if (j < 5) return [110, 205, 96, g];
  if (j == 11 && [4, 7, 28, 31, 34].includes(i) || j == 12 && [4, 7, 28, 31, 34].includes(i)) return [255, 214, 70, g];
  if (j > 4 && j < 8 && i > 34 && i < 38) return [76, 176, 88, g]; if (j == 18 && i > 3 && i < 11 || j == 17 && i > 1 && i < 13 || j == 20 && i > 25 && i < 33 || j == 19 && i > 23 && i < 35) return [255, 255, 255, g];
  return [104 + j * 3, 190 + j, 250, g]; };

export default {
  first_cg_1: { cut: ['page', 1], view: { turn: -16, tilt: 13, at: [0, 52, 10], wide: 118 }, far: colleagues, farTone: { saturation: 0.12, brightness: 0.96 }, blur: 0.8, main: desk,
    shade: (see, { w, h }) => fill(w, h, '#c3cbe6', '#e9ecf6', '#a3a9c8') + lamp(see(6, 56, 30), 210, '#fff8ee', 0.9),
    over: (see, { w, h }) => rim(w, h, '#20264a', 0.5) },
  first_cg_2: { cut: ['page', 2], view: { turn: -14, tilt: 9, at: [0, 50, 20], wide: 134 }, sky: (see, { w, h }) => fill(w, h, '#1c2258', '#4a3f8f', '#c0648c', '#ffab72') + dust(w, h * 0.5, 50, '#fff', 1.6) + star(see(60, 170, -60), 9),
    main: () => [floor('#8f8a9e'), ...[-1, 1].map(s => brick((u, v, w) => w % 12 < 1 ? '#8f93c4' : '#a9aede', [s * 190, 0, -30], [250, 122, 16], 1)), brick('#a9aede', [0, 100, -30], [400, 22, 16], 1),
      ...[-1, 1].map(s => brick('milk', [s * 66, 0, -20], [6, 102, 4])), brick('milk', [0, 98, -20], [138, 6, 4]), ...range(3, i => brick('#d9dcf2', [0, 88 - i * 3, -30 - i * 8], [126, 9, 7], 2)),
      lean([brick((u, v) => Math.floor(v / 9 + u / 14) % 2 ? '#e2705c' : '#ea8068', [0, 0, 0], [560, 5, 44], 2)], [24, 0, 0], 1, [0, 122, -34]),
      brick((u, v, w) => w % 15 < 1 ? '#9c6746' : '#e0a878', [0, 0, -130], [300, 120, 6], 0), brick('oak', [0, 0, -112], [112, 34, 26]), prop('pc', 38, [-26, 34, -110]), prop('potted', 22, [34, 34, -110]),
      pot('sun', [8, 92, -66], 9, 3, 4, 1, { glow: 0.7, cast: 0 }), ball('#fff3c0', [8, 87, -66], 4.5, { glow: 1, cast: 0 }),
      friend('wave', { at: [34, 0, -8], turn: -30, mood: 'laugh' }), animal('Cat', { at: [4, 0, -20], turn: 10 }),
      hero('walk', { at: [-28, 0, 42], turn: 62, mood: 'laugh', arm: undefined, armL: [44, 16], armR: [44, 16], foreL: [86, -14], foreR: [86, -14], hold: [brick('#d9a066', [0, -10, 4], [20, 15, 16], 1), plant([-4, 3, 4], 0.7), prop('pixel_cat', 9, [6, 4, 6])] }),
      prop('skateboard', 34, [62, 0, 44], [0, 20, 0])],
    shade: (see, { w, h }) => fill(w, h, '#7d82c8', '#8480c4', '#6c68b4') + lamp(see(4, 56, -60), 330, '#fff0d8', 1) + lamp(see(4, 0, 20), 330, '#ffe2bc', 1, 0.6) + lamp(see(-16, 56, 42), 190, '#fff6ea', 0.9),
    light: (see, { w, h }) => lamp(see(8, 86, -66), 240, '#ffb45a', 0.4) + beam(see(4, 10, 0), 260, 190, 0, '#ffb968', 0.3, 0.5), over: (see, { w, h }) => rim(w, h, '#120f38', 0.5) },
  first_cg_3: { cut: ['page', 3], crisp: true, view: { turn: -8, tilt: 9, at: [0, 62, 0], wide: 142 },
    main: () => [garage(-60), bulbs(158, -30), brick('milk', [0, 46, -34], [140, 84, 1.6], 0.5), brick(game(132, 76), [0, 50, -32.6], [132, 76, 1], 0), stick('brown', [-76, 131, -34], [76, 131, -34], 1.6),
      hero('hop', { at: [-24, 0, 20], mood: 'laugh', turn: 10, hand: [] }), friend('cheer', { at: [26, 0, 14], mood: 'laugh', turn: -12 }), prop('pad', 20, [0, 0, 50], [-60, 20, 0]), animal('Cat', { at: [-58, 0, 34], turn: 40 }),
      pizzas(3, [62, 0, 30]), brick('slate', [52, 0, 66], [30, 12, 22], 3), ball('#d8f4ff', [44, 7, 54], 3.4, { glow: 1 }), painter('cheer', { at: [72, 0, -6], mood: 'laugh shut', turn: -20 }), actor('Musician', 'cheer', { at: [-72, 0, -8], turn: 16, mood: 'laugh' })],
    shade: (see, { w, h }) => fill(w, h, '#6c68bc', '#7c76c6', '#5c589e') + lamp(see(0, 76, 0), 340, '#eef4ff', 0.95) + lamp(see(0, 30, 30), 300, '#fff2e4', 0.95, 0.8),
    light: (see, { w, h }) => lamp(see(0, 60, 0), 300, '#6fb8ff', 0.08) + dust(w, h, 34, '#cfe8ff', 2.4), over: (see, { w, h }) => confetti(w, h * 0.7, 26, 7, 4) + rim(w, h, '#0f0d33', 0.5) },
  first_cg_4: { cut: ['page', 4], view: { turn: -20, tilt: 14, at: [0, 46, 8], wide: 132 },
    main: () => [garage(-70), ...range(12, i => brick(['lemon', 'pink', 'mint', 'sky', 'apricot'][i * 3 % 5], [-22 + i % 4 * 15, 100 + Math.floor(i / 4) * 15, -65], [12, 12, 1], 0.4)),
      brick('oak', [-4, 0, 26], [92, 30, 34], 2), brick('honey', [-4, 30, 26], [98, 4, 40], 2), hero('sleep', { at: [-8, 10, -2], mood: 'shut flat', tip: 12, bow: 30 }), lean([brick('steel', [0, 0, 0], [26, 1.6, 18], 0.6), lean([brick('#cfeaff', [0, 0, 0], [26, 18, 1.4], 0.6, { glow: 0.7 })], [12, 0, 0], 1, [0, 1, 9])], [0, 30, 0], 1, [24, 34, 28]),
      pizzas(21, [-56, 0, -14], 2), pizzas(13, [54, 0, -24], 4), pizzas(7, [66, 0, 22], 6), pizzas(26, [96, 0, -34], 3), pizzas(17, [-98, 0, -24], 5), animal('Cat', { at: [66, 35, 22], turn: -30 }), friend('sit', { at: [-48, -12, 40], mood: 'shut laugh', turn: 18, tip: 18, nod: 12 }),
      prop('mugs', 15, [-34, 34, 32]), prop('pixel_cat', 12, [8, 34, 42])],
    shade: (see, { w, h }) => fill(w, h, '#e6cfe4', '#fff0dc', '#e2b4ac') + lamp(see(-10, 50, 20), 330, '#fffdf4', 1),
    light: (see, { w, h }) => [-34, -12, 10].map((x, i) => beam(see(-130 + i * 44, 200, 0), 640, 66, -26, '#ffe2a0', 0.55, 0.5)).join('') + dust(w, h, 60, '#ffe9b0', 2.6, 3),
    over: (see, { w, h }) => ['z', 'z', 'z'].map((_, i) => { const [x, y] = see(10 + i * 8, 78 + i * 11, 10), s = 7 + i * 4; return `<path d="M${x - s / 2},${y - s / 2} h${s} l${-s},${s} h${s}" fill="none" stroke="#5b4a9c" stroke-width="${s * 0.42}" stroke-linejoin="round" stroke-linecap="round"/><path d="M${x - s / 2},${y - s / 2} h${s} l${-s},${s} h${s}" fill="none" stroke="#fff" stroke-width="${s * 0.2}" stroke-linejoin="round" stroke-linecap="round"/>`; }).join('') + rim(w, h, '#5a2040', 0.36) },
  first_cg_5: { cut: ['page', 5], view: { turn: -14, tilt: 9, at: [0, 48, 10], wide: 126 }, sky: (see, { w, h }) => fill(w, h, '#6cc4ff', '#c9ecff', '#fff4d0'),
    far: () => [brick('#93d272', [0, -6, -300], [1400, 6, 500], 0), ...range(7, i => house(['cream', 'blossom', 'mint', 'butter'][i % 4], [(i - 3) * 92, -300 - i % 2 * 40], [70, 76 + i * 37 % 50, 50], 0, i)), ...range(9, i => [stick('bark', [(i - 4) * 66 + 20, 0, -190], [(i - 4) * 66 + 20, 24, -190], 4), ball(i % 3 == 1 ? 'blossom' : 'leaf', [(i - 4) * 66 + 20, 44, -190], [22, 24, 22])])], blur: 2.4,
    main: () => [brick('#e6d3b4', [0, -6, 0], [900, 6, 240], 0), ...[-1, 1].map(s => brick((u, v, w) => w % 12 < 1 ? '#8f93c4' : '#a9aede', [s * 200, 0, -16], [256, 330, 14], 1)), ...[-1, 1].map(s => brick('milk', [s * 74, 0, -10], [6, 152, 8])), brick('#a9aede', [0, 152, -16], [200, 200, 14]), brick('milk', [0, 150, -10], [154, 6, 8]),
      actor('Student', 'stand', { at: [30, 0, 14], turn: -34, k: 0.9, mood: 'laugh', arm: [96, 10], fore: [150, 0], hold: [brick('milk', [0, 2, 7], [27, 20, 1.4], 0.6), prop('pixel_cat', 11, [-5, 6, 8.4]), prop('heart', 9, [7, 7, 8.4])] }),
      hero('amazed', { at: [-30, 0, 18], turn: 34, mood: 'gasp' }), friend('amazed', { at: [-66, 0, -2], turn: 36, mood: 'laugh' }), animal('Dog', { at: [62, 0, 26], turn: -40 }), pizzas(5, [-66, 0, 56], 2), plant([72, 0, -2], 1.6)],
    shade: (see, { w, h }) => fill(w, h, '#fff', '#fff', '#f3d9d0'), light: (see, { w, h }) => lamp(see(10, 90, -60), 330, '#ffe9a8', 0.5) + dust(w, h, 26, '#fff', 2.6, 9),
    over: (see, { w, h }) => [[2, 92, 11, -12], [14, 108, 8, 14], [-10, 112, 6, -20], [26, 96, 5, 10], [4, 124, 9, 8], [-18, 130, 5, 0], [20, 132, 6, -14]].map(([x, y, r, a]) => heart(see(x, y, 20), r * 1.5, r % 2 ? '#ff5c7f' : '#ff8fb0', a)).join('') + rim(w, h, '#7a2a50', 0.24) },
  first_cg_6: { cut: ['page', 6], view: { turn: -12, tilt: 5, at: [0, 62, 10], wide: 132 }, sky: (see, { w, h }) => fill(w, h, '#3f8df0', '#8fd0ff', '#ffe7a8', '#ffd08a') + rays(see(0, 92, -40), 700, 14, '#fff6c8', 0.8, 0.02),
    far: () => [brick('#e9d6b4', [0, -6, -200], [1400, 6, 600], 0), house('#f6e2c0', [0, -150], [112, 196, 60], 0.3, 3), brick('coral', [0, 196, -150], [122, 8, 70]), prop('star', 46, [0, 204, -140]), brick('#5a4a86', [0, 0, -118], [34, 44, 8]),
      ...[-1, 1].flatMap(s => [house('azure', [s * 130, -190], [86, 130, 60], 0.2, s + 3), house('blossom', [s * 220, -170], [76, 100, 60], 0.2, s + 5), ...[70, 118, 170].map(x => ball('leaf', [s * x, 14, -90], [24, 26, 22]))])], blur: 1.4,
    main: () => [brick('#f3e2c4', [0, -6, 60], [1200, 6, 260], 0), hero('lift', { at: [0, 0, 40], mood: 'laugh', up: 4, arm: [166, 16], fore: [176, -12] }), key(1.5, [3, 98, 50], [0, 0, 58]),
      friend('cheer', { at: [42, 0, 12], turn: -16, mood: 'laugh' }), painter('hop', { at: [-42, 0, 12], turn: 16, mood: 'laugh shut' }), actor('Student', 'hop', { at: [-74, 0, 34], turn: 22, mood: 'laugh', k: 0.9 }), actor('Musician', 'hop', { at: [78, 0, 30], turn: -20, mood: 'laugh' }), animal('Cat', { at: [30, 0, 62], turn: -10 }), animal('Dog', { at: [-34, 0, 66], turn: 14 })],
    shade: (see, { w, h }) => fill(w, h, '#fff', '#fff', '#ffe2c0'), light: (see, { w, h }) => lamp(see(0, 106, 50), 150, '#ffe27a', 0.7) + dust(w, h, 30, '#fff', 2.4, 2),
    over: (see, { w, h }) => confetti(w, h * 0.86, 70, 8, 2) + [[-14, 122, 13], [22, 116, 9], [6, 90, 7]].map(([x, y, r]) => star(see(x, y, 60), r * 1.5)).join('') },
};
