// What is celebrated, and what went wrong: pictures behind the windows that tell of it.
import { actor, animal } from '../actors.mjs';
import { beam, brick, confetti, dust, fill, firework, house, lamp, prop, rays, rim, spread, star } from '../sets.mjs';
import { ball, pot, ring, stick } from '../solid.mjs';
import { lean, plate } from '../cut.mjs';

const range = (n, f) => Array.from({ length: n }, (_, i) => f(i)), floor = (c, back = -72) => brick(c, [0, -6, back + 600], [1800, 6, 1200], 0);
const all = ['Coder', 'Artist', 'Wizard', 'Chef', 'Streamer', 'Pirate', 'Robot', 'Nurse', 'Astronaut', 'Panda', 'Musician', 'Knight', 'Singer', 'Designer', 'Viking', 'Bunny', 'Animator', 'Farmer', 'Fairy', 'Pilot', 'Frog', 'Writer', 'Hacker', 'Ninja'];
const joy = (i, more) => actor(all[i % all.length], i % 3 ? 'cheer' : 'hop', { mood: i % 4 == 1 ? 'laugh shut' : 'laugh', ...more });
const bulb = (at, i = 0, r = 3.4) => ball(['#fff0b8', '#ffd88a', '#ffe6c4'][i % 3], at, r, { glow: 1, cast: 0 });

// ---- The stage on which newcomers and stars are shown: quiet in the middle, a full house in front of it. ----
const seats = () => range(5, j => range(9 + j, i => joy(i * 5 + j * 3, { at: [(i - 4 - j / 2) * 64 + (j % 2) * 12, -126 - j * 50, 150 + j * 46], turn: 180 + (i * 37 % 30 - 15), mood: '' })));
const stage = { cut: ['stage'], view: { turn: 0, tilt: 7, at: [0, 66, 0], wide: 330 },
  sky: (see, { w, h }) => { const c = see(0, 96, -40); return fill(w, h, '#2a1d66', '#5b2f9a', '#b8478f', '#ff9a5c') + rays(c, 900, 16, '#ffd9a0', 0.15, 0.01) + lamp(c, 470, '#ffdca8', 0.85); },
  main: () => [brick('#8a4a34', [0, -14, 10], [900, 14, 120], 4), brick((u, v) => Math.floor(u / 22) % 2 ? '#e59a5a' : '#eda766', [0, 0, 10], [900, 1.4, 116], 0), brick('#7a2348', [0, -300, 60], [1400, 286, 10], 2), ...range(27, i => bulb([(i - 13) * 34, -8, 72], i, 4)),
    ring('sun', [0, 2, 14], 82, 1.6, { glow: 0.5, cast: 0 }),
    ...[-1, 1].flatMap(s => [...range(11, i => pot(i % 2 ? '#c22f55' : '#a82349', [s * (172 + i * 17), 160, 0 + (i % 2) * 6], 11, 9, 164, 4))]),
    ...range(31, i => { const x = (i - 15) * 21; return ball(i % 2 ? '#c22f55' : '#b32950', [x, 330 - Math.abs(Math.sin(i * 0.52)) * 16, 8], [15, 30, 12]); }),
    ...range(23, i => { const a = (i / 22 - 0.5) * Math.PI * 1.16; return bulb([Math.sin(a) * 152, 96 + Math.cos(a) * 128, -12], i); })],
  near: seats, nearTone: { brightness: 0.66, saturation: 0.9 }, nearBlur: 1.2,
  light: (see, { w, h }) => [-210, -120, 120, 210].map((x, i) => beam(see(x, 330, 0), 900, 90, [-26, -14, 14, 26][i] * -1, ['#ffd9a0', '#ffc2e0', '#bfe0ff', '#ffd9a0'][i], 0.42)).join('') + dust(w, h, 90, '#ffe9b0', 3, 5),
  over: (see, { w, h }) => confetti(w, h * 0.62, 60, 8, 3) + rim(w, h, '#1a0f40', 0.45) };

// ---- The company rises a level: on its roof, above the lights of the town. ----
const town = (lit, seed = 0) => range(16, i => house(['#7d6bc4', '#6a5cb4', '#9a70c0', '#5c63b8'][i % 4], [(i - 5) * 74, -330 - i * 53 % 110, -150], [64, 120 + i * 61 % 110, 50], lit, i + seed, '#6a6ac0'));
const arrow = [[0, -50], [44, -4], [20, -4], [20, 50], [-20, 50], [-20, -4], [-44, -4]];
const rise = { cut: ['whole'], view: { turn: -12, tilt: 13, at: [0, 74, 0], wide: 196 }, sky: (see, { w, h }) => fill(w, h * 0.62, '#1d1c5e', '#5a3c9c', '#d8658c', '#ffb36e') + dust(w, h * 0.3, 70, '#fff', 1.8, 4) + firework(see(-96, 156, -60), 96, '#ffd24a') + firework(see(112, 150, -60), 120, '#ff8fc0', 2) + firework(see(230, 132, -60), 90, '#7fd8ff', 3),
  far: () => town(0.6), blur: 1.6, main: () => [floor((u, v) => (Math.floor(u / 44) + Math.floor(v / 44)) % 2 ? '#e8cfae' : '#f1dcbc', -88), brick('#f7ead2', [0, 0, -84], [1600, 22, 12], 3), ...range(25, i => bulb([(i - 9) * 26, 26, -84], i, 3)),
    plate('gold', [0, 92, -46], arrow, 150, 16, { round: 6, rise: 0.12, shine: 0.6, glow: 0.25 }), pot('#b8479a', [0, 10, 6], 34, 32, 10, 3), pot('gold', [0, 24, 6], 25, 23, 4, 2, { shine: 0.5 }), actor('Dreamer', 'hop', { at: [0, 28, 10], mood: 'laugh' }),
    ...[[-48, 14], [50, 10], [-88, -8], [90, -10], [-76, 50], [86, 46], [122, 10], [-118, 20], [156, -20]].map(([x, z], i) => joy(i, { at: [x, 0, z], turn: -x / 3 })), animal('Cat', { at: [44, 0, 84], turn: -16 }), animal('Dog', { at: [-52, 0, 84], turn: 20 })],
  shade: (see, { w, h }) => fill(w, h, '#b0a2e0', '#d6b4d8', '#a890c8') + lamp(see(0, 60, 10), 430, '#fff4e4', 1), behind: see => rays(see(0, 110, -40), 640, 14, '#ffe2a0', 0.4), light: see => lamp(see(0, 120, -40), 260, '#ffc861', 0.35), over: (see, { w, h }) => confetti(w, h * 0.62, 90, 8, 6) };

// ---- A full score: a cake as high as a man, and the whole house behind the table. ----
const tier = (y, r, high, c, drip) => [pot(c, [0, y + high / 2, 0], r, r, high / 2, 4), pot(drip, [0, y + high - 2, 0], r + 1.4, r + 1, 3, 2.6), ...range(12, i => { const a = i / 6 * Math.PI; return [ball(drip, [Math.sin(a) * r, y + high - 6 - i % 3 * 2, Math.cos(a) * r], [4, 6, 4]), ball(['red', 'sun', 'sky'][i % 3], [Math.sin(a + 0.26) * (r - 2), y + high + 2.4, Math.cos(a + 0.26) * (r - 2)], 3, { shine: 0.5 })]; })];
const cake = at => lean([tier(0, 38, 22, 'blush', 'rose'), tier(22, 28, 20, 'cream', 'coral'), tier(42, 18, 18, 'blush', 'purple'), prop('pixel_cat', 26, [0, 61, 0]), ...range(6, i => { const a = i / 3 * Math.PI + 0.3; return [stick('sky', [Math.sin(a) * 23, 42, Math.cos(a) * 23], [Math.sin(a) * 23, 52, Math.cos(a) * 23], 1.2), bulb([Math.sin(a) * 23, 55, Math.cos(a) * 23], 1, 2)]; })], [0, 0, 0], 1, at);
const feast = { cut: ['strip'], view: { turn: 0, tilt: 11, at: [0, 62, 0], wide: 124 }, main: () => [brick('#fff6e4', [0, 0, 30], [340, 30, 44], 4), brick((u) => Math.floor(u / 12) % 2 ? '#ff8f8f' : '#fff6e4', [0, 26, 30], [344, 5, 48], 2), cake([0, 31, 26]),
  ...[-150, -104, -58, 58, 104, 150].map((x, i) => joy(i * 3 + 1, { at: [x, 16, -6], turn: -x / 9 })), ...[-127, -82, 82, 127].map((x, i) => joy(i * 6 + 3, { at: [x, 30, -40], turn: -x / 9 })),
  ...['donut', 'cupcake', 'pizza', 'burger', 'ice_cream', 'bento', 'cookie', 'pancakes'].map((name, i) => prop(name, 21, [[-140, -112, -84, -56, 56, 84, 112, 140][i], 31, 38]))] };

// ---- The workshop for consoles ----
const wall = () => [brick((u, v, w) => u % 14 < 2.4 && w % 14 < 2.4 && w > 60 ? '#3d8f90' : '#56aaa6', [0, 0, -70], [1600, 360, 8], 0), brick('#3f8285', [0, 0, -64], [1600, 12, 4]),
  ...[['hammer', -92], ['compass', -62], ['gear', 78], ['bolt', 108], ['chip', 138], ['gear', 220], ['pad', 260]].map(([name, x], i) => prop(name, 24, [x, 108 + i * 13 % 22, -60]))];
const workshop = () => [floor('#8fb7b4'), brick('oak', [0, 0, -40], [150, 30, 34], 2), brick('honey', [0, 30, -40], [156, 4, 40], 1.5),
  prop('pc', 34, [-48, 34, -44]), prop('toolbox', 30, [52, 34, -40]), brick('slate', [190, 0, -40], [70, 60, 40], 4), prop('printer', 46, [190, 60, -40]), prop('box', 34, [122, 0, -30]), prop('box', 26, [120, 30, -32], [0, 20, 0])];
const made = { cut: ['whole'], view: { turn: -12, tilt: 11, at: [0, 60, 0], wide: 160 }, far: wall, blur: 0.9, main: () => [workshop(), actor('Mechanic', 'lift', { at: [0, 0, 22], mood: 'laugh' }), prop('handheld', 74, [0, 84, 26]), actor('Scientist', 'hop', { at: [-50, 0, 10], turn: 16, mood: 'laugh' }), actor('Robot', 'cheer', { at: [52, 0, 8], turn: -16 }), actor('Intern', 'cheer', { at: [94, 0, 34], turn: -24, mood: 'laugh shut' }), animal('Cat', { at: [-30, 0, 56], turn: 14 })],
  shade: (see, { w, h }) => fill(w, h, '#c4cdf0', '#e2e0f4', '#c0b8dc') + lamp(see(0, 70, 10), 400, '#ffffff', 1), behind: see => rays(see(0, 100, 26), 560, 16, '#fff0b0', 0.75) + lamp(see(0, 100, 26), 260, '#ffe9a0', 0.8), light: see => lamp(see(0, 104, 26), 120, '#ffe9a0', 0.35), over: (see, { w, h }) => confetti(w, h * 0.56, 60, 8, 8) + [[-38, 122, 16], [36, 130, 12], [46, 96, 9]].map(([x, y, r]) => star(see(x, y, 40), r)).join('') };
const smoke = (x, y, z, r, c = '#6d6a80') => range(9, i => ball(i % 3 ? c : '#8a87a0', [x + Math.sin(i * 2.4) * r * (0.5 + i / 10), y + i * r * 0.62, z + Math.cos(i * 1.9) * r * 0.4], r * (1.1 - i * 0.05)));
const sooty = { skin: '#8d7470' };
const broken = { cut: ['whole'], view: { turn: -12, tilt: 11, at: [0, 54, 0], wide: 160 }, far: wall, blur: 0.9, main: () => [workshop(), brick('steel', [0, 0, 26], [52, 26, 34], 3), lean(prop('handheld', 50, [0, 0, 0]), [0, 10, 16], 1, [0, 27, 30]), smoke(6, 66, 14, 15), ...range(3, i => range(7, j => ring('steel', [-20 + i * 20 + j * (i - 1) * 1.6, 50 + j * 4, 40], 4, 0.9, { shine: 0.5 }))),
    actor('Mechanic', 'droop', { at: [-44, 0, 28], turn: 20, mood: 'flat', tint: sooty, nod: 4 }), actor('Scientist', 'amazed', { at: [48, 0, 22], turn: -20, mood: 'gasp', tint: { ...sooty, hue: '#5a5468', main: '#b9b4bd' } }), actor('Firefighter', 'run', { at: [112, 0, 12], turn: -64, mood: 'gasp' }), animal('Cat', { at: [-86, 0, 44], turn: 40 }), ...range(9, i => ball('white', [80 - i * 11, 2, 62 + i * 7 % 12], [9, 5 + i % 3 * 2, 8]))],
  shade: (see, { w, h }) => fill(w, h, '#9d98b8', '#c8bccc', '#a294b4') + lamp(see(0, 40, 20), 330, '#fff0ea', 1), light: see => lamp(see(0, 44, 30), 130, '#ff8a4a', 0.4) };

// ---- Pay day: the counter, and a queue that smiles ----
const payday = { cut: ['whole'], view: { turn: -16, tilt: 13, at: [0, 54, 0], wide: 168 }, main: () => [floor((u, v) => (Math.floor(u / 40) + Math.floor(v / 40)) % 2 ? '#cfe0d4' : '#dcebe0'), brick((u, v, w) => w < 40 ? '#3f8f7c' : w < 44 ? 'gold' : Math.floor(u / 20) % 2 ? '#f6ecd0' : '#fbf3dc', [0, 0, -80], [1600, 360, 8], 0), pot('#c9a24a', [-30, 128, -70], 21, 21, 4, 2, { tilt: [90, 0, 0], shine: 0.5 }), prop('coin', 30, [-30, 113, -64]),
    brick('#a5623c', [-34, 0, -6], [120, 38, 32], 3), brick('gold', [-34, 38, -6], [126, 4, 38], 1.5, { shine: 0.4 }), actor('Accountant', 'point', { at: [-46, 14, -38], turn: 24, mood: 'laugh' }), prop('coins_3', 44, [-68, 42, -8]), prop('coins_2', 28, [-12, 42, -2]), prop('red_envelope', 16, [-34, 42, 6]),
    actor('Chef', 'hop', { at: [62, 0, 26], turn: -30, mood: 'laugh' }), actor('Singer', 'carry', { at: [20, 0, 44], turn: 20, mood: 'laugh shut', hold: [prop('sack', 24, [0, -14, 6])] }), ...['Robot', 'Wizard', 'Streamer', 'Viking', 'Nurse', 'Panda', 'Pirate'].map((who, i) => actor(who, i % 2 ? 'wave' : 'stand', { at: [106 + i * 44, 0, 12 - i * 6], turn: -50 + i * 5, mood: 'laugh' })), animal('Cat', { at: [-30, 0, 40], turn: 16 })],
  light: see => lamp(see(-40, 70, 0), 280, '#ffe08a', 0.4), over: see => spread(9, (r, i) => { const [x, y] = see(-92 + r(1) * 120, 70 + r(2) * 60, 20); return star([x, y], 5 + r(3) * 9, '#fff6cf'); }, 4) };

// ---- What happens in a company: the light goes out, the news has it. ----
const eyes = (x, y, z, s = 1) => [-1, 1].map(k => [ball('white', [x + k * 5 * s, y, z], [3.6 * s, 4.6 * s, 2], { glow: 1, cast: 0 }), ball('ink', [x + k * 5 * s + 1, y, z + 2], [1.6 * s, 2.2 * s, 1], { glow: 0.2, cast: 0 })]);
const dark = { cut: ['whole'], view: { turn: -14, tilt: 11, at: [0, 52, 0], wide: 160 }, far: wall, blur: 0.9, main: () => [workshop(), actor('Guard', 'point', { at: [-6, 0, 18], turn: 20, mood: 'gasp' }), stick('slate', [16, 42, 52], [26, 43, 60], 3, 5), ball('#fff6cc', [29, 43, 62], 4.6, { glow: 1, cast: 0 }), actor('Secretary', 'amazed', { at: [-50, 0, 4], turn: 34, mood: 'gasp' }), ...[[64, 52, 6, 1], [98, 40, -20, 1], [134, 58, 0, 1.1], [176, 46, 10, 0.9], [214, 54, -10, 1], [82, 14, 40, 0.7], [-96, 50, -10, 1], [250, 40, 20, 1]].map(p => eyes(...p))],
  shade: (see, { w, h }) => fill(w, h, '#1d1a4c', '#2a2560', '#1a1640') + lamp(see(-14, 50, 30), 230, '#ffdcd0', 1), light: see => beam(see(29, 43, 62), 640, 150, -74, '#ffe9a8', 0.55, 0.05) + lamp(see(29, 43, 62), 70, '#fff3c0', 0.8) };
const news = { cut: ['whole'], view: { turn: -10, tilt: 10, at: [0, 54, 0], wide: 156 }, main: () => [floor('#3d4a9a'), brick((u, v, w) => u % 40 < 2 || w % 40 < 2 ? '#5f7ae0' : '#3a55b8', [0, 0, -70], [1600, 360, 8], 0), brick('ink', [62, 62, -58], [104, 72, 5], 4), brick('#7fd0ff', [62, 66, -55], [96, 64, 3], 1, { glow: 0.6 }), prop('growth', 52, [62, 70, -46]), prop('globe', 56, [-66, 78, -46]), brick('coral', [0, 0, 22], [150, 30, 34], 8), brick('milk', [0, 30, 22], [158, 4, 42], 2), brick('white', [0, 10, 40], [60, 10, 1], 0.5),
    actor('Reporter', 'point', { at: [-22, 12, -6], turn: 8, mood: 'laugh', armR: [40, 40] }), actor('Singer', 'sit', { at: [30, 14, -6], turn: -10, mood: 'laugh' }), prop('microphone', 20, [-42, 34, 30]), prop('news', 24, [4, 34, 30], [-60, 0, 0]), brick('slate', [104, 50, 66], [30, 22, 40], 4), stick('dark', [104, 0, 66], [104, 50, 66], 3), pot('#8fd8ff', [104, 61, 42], 8, 8, 3, 1, { tilt: [90, 0, 0], shine: 0.8 }), actor('Animator', 'stand', { at: [136, 0, 74], turn: -150 })],
  shade: (see, { w, h }) => fill(w, h, '#a8b0ea', '#c8c8f0', '#9a98d0') + lamp(see(0, 50, 10), 400, '#ffffff', 1), light: see => beam(see(-70, 190, 0), 620, 110, -16, '#dfeaff', 0.4, 0.1) + beam(see(90, 190, 0), 620, 110, 16, '#dfeaff', 0.4, 0.1) };

const glow = colour => ({ cut: ['glow'], over: () => rays([350, 350], 345, 14, colour, 1) + rays([350, 350], 300, 9, '#ffffff', 0.55, 0.03) + lamp([350, 350], 300, colour, 0.95) + lamp([350, 350], 170, '#ffffff', 0.8) });
export default { blue: glow('#6cc0ff'), purple: glow('#c58bff'), golden: glow('#ffd257'), green: glow('#8be070'), star_up: stage, moment_level: rise, moment_feast: feast, moment_made: made, moment_broken: broken, moment_payday: payday, moment_dark: dark, moment_news: news };