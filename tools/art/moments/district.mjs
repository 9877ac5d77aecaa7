// Inside the district's houses, and where people are who should be at work. Whoever the window is about stands in the middle.
import { actor, animal } from '../actors.mjs';
import { brick, dust, heart, house, lamp, prop, rim, star } from '../sets.mjs';
import { mix } from '../colours.mjs';
import { ball, pot, stick } from '../solid.mjs';

const range = (n, f) => Array.from({ length: n }, (_, i) => f(i)), ground = (c, back = -90) => brick(c, [0, -6, back + 600], [2000, 6, 1200], 0);
const bulb = (at, i = 0, r = 2.6) => ball(['#fff0b8', '#ffd88a', '#ffe6c4'][i % 3], at, r, { glow: 1, cast: 0 });
const juices = ['coral', 'sun', 'leaf', 'pink', 'sky', 'orange', 'lilac', 'mint'];
const glass = ([x, y, z], i, k = 1) => [pot(juices[i % 8], [x, y + 6 * k, z], 3.4 * k, 4.2 * k, 6 * k, 1, { shine: 0.8 }), i % 3 ? stick('white', [x, y + 8 * k, z], [x + 3 * k, y + 17 * k, z], 0.6 * k) : ball('red', [x + 3 * k, y + 12 * k, z], 1.8 * k)];
const bottle = ([x, y, z], i) => [pot(juices[(i * 5 + 2) % 8], [x, y + 7, z], 3.6, 3.6, 7, 1.2, { shine: 0.8, glow: 0.12 }), stick(juices[(i * 5 + 2) % 8], [x, y + 14, z], [x, y + 19, z], 1.4), ball('gold', [x, y + 20, z], 1.7)];
const strip = more => ({ cut: ['strip'], view: { turn: 0, tilt: 9, at: [0, 55, 0], wide: 124 }, ...more });
const lights = (y, z, deep, n = 41) => range(n, i => bulb([(i - (n - 1) / 2) * 9.4, y - Math.abs(Math.sin(i * 0.42)) * deep, z], i, 1.9));

// Juice for everybody, and a heart in neon.
const bar = strip({ main: () => [ground('#7c4a5e', -74), brick((u, v, w) => w < 40 ? '#5c2c55' : w < 42.5 ? '#ffb36e' : Math.floor((u + 2000) / 15) % 2 ? '#8a3f72' : '#914578', [0, 0, -74], [900, 320, 8], 0),
  ...[-118, 118].flatMap((x, s) => [brick('#4c2440', [x, 46, -66], [104, 66, 10], 2), ...[49, 80].flatMap((y, j) => [brick('#ffdf9c', [x, y - 2, -61], [98, 2.4, 14], 0.6, { glow: 0.35 }), ...range(9, i => bottle([x - 42 + i * 10.5, y, -60], i + j * 3 + s))])]),
  ...lights(136, -56, 12), pot('#ffe3b0', [0, 0.4, 26], 46, 46, 0.6, 0.3), pot('#a34c6a', [0, 1, 26], 42, 42, 0.7, 0.3),
  ...[-1, 1].flatMap(s => [brick('#6b3142', [s * 122, 0, -14], [132, 37, 22], 3), brick('#f0a868', [s * 122, 37, -14], [140, 5, 28], 2), ...range(8, i => brick('#84404f', [s * 122 - 56 + i * 16, 4, -2.6], [11, 28, 1.6], 1)),
    ...range(3, i => [pot('coral', [s * (78 + i * 42), 24, 16], 8, 9, 2.6, 1.6), stick('gold', [s * (78 + i * 42), 22, 16], [s * (78 + i * 42), 2, 16], 1.3, 1.3, { shine: 0.6 }), pot('gold', [s * (78 + i * 42), 1.4, 16], 7, 5, 1.2, 0.8)])]),
  actor('Panda', 'wave', { at: [-104, 6, -36], turn: 14, mood: 'laugh' }), actor('Dancer', 'lift', { at: [132, 6, -36], turn: -12, mood: 'laugh' }),
  ...[-160, -142, -78, -66].map((x, i) => glass([x, 42, -10 + i % 2 * 5], i)), ...[74, 88, 104, 168].map((x, i) => glass([x, 42, -9 + i % 2 * 4], i + 3)), prop('cocktail', 17, [158, 42, -10]), prop('donut', 13, [-124, 42, -8]), prop('guitar', 48, [56, 0, -50], [0, 0, -10]), prop('vinyl', 20, [-56, 74, -66]), animal('Cat', { at: [166, 42, -16], turn: -30, k: 0.7 })],
  light: (see, { w, h }) => lamp(see(0, 92, -66), 210, '#ff6fae', 0.5) + lamp(see(-118, 80, -60), 190, '#ffc87a', 0.3) + lamp(see(118, 80, -60), 190, '#ffc87a', 0.3) + dust(w, h, 34, '#ffe3b0', 2, 4),
  over: (see, { w, h }) => heart(see(0, 92, -66), 34, '#ff4f8f') + heart(see(0, 92, -66), 21, '#ff9cc4') + rim(w, h, '#2a0f35', 0.45) });

// Some light candles before a release.
const candle = ([x, y, z], high, i) => [pot(['milk', 'blush', 'butter'][i % 3], [x, y + high / 2, z], 3.4, 3, high / 2, 1.2), ball('#ffb03a', [x, y + high + 3.4, z], [1.8, 3.6, 1.8], { glow: 1, cast: 0 }), ball('#fff3c0', [x, y + high + 2.6, z], [1, 2, 1], { glow: 1, cast: 0 })];
const altar = strip({ main: () => [ground('#5a5490', -110), brick((u, v, w) => Math.floor(w / 26) % 2 == Math.floor((u + 2000) / 48) % 2 ? '#4b4388' : '#514a92', [0, 0, -100], [900, 320, 8], 0),
  pot('#8f84c8', [0, 4, -4], 74, 70, 4, 2), pot('#a79cdd', [0, 11, -4], 58, 54, 4, 2), pot('gold', [0, 15.4, -4], 55, 55, 0.6, 0.3, { glow: 0.4 }), pot('#8478c4', [0, 16, -4], 51, 51, 0.6, 0.3),
  ...[-1, 1].flatMap(s => [...[92, 158].flatMap(x => [pot('#8f84c8', [s * x, 5, -58], 16, 14, 5, 2), pot('#a79cdd', [s * x, 66, -58], 10, 9, 60, 2), pot('#8f84c8', [s * x, 128, -58], 13, 16, 5, 2)]), prop('lantern', 34, [s * 125, 84, -50]), prop('gem', 30, [s * 92, 0, 16], [0, s * 20, 0]), prop('crystals', 30, [s * 152, 0, 2]), prop('gems_2', 34, [s * 124, 0, 24])]),
  ...range(18, i => { const s = i % 2 ? 1 : -1, k = Math.floor(i / 2); return candle([s * (66 + k * 14.5), 0, 44 - k % 3 * 9], 9 + i * 7 % 11, i); }), prop('pixel_cat', 62, [0, 74, -92]), ...lights(134, -50, 10)],
  light: (see, { w, h }) => lamp(see(0, 102, -90), 230, '#b58cff', 0.55) + lamp(see(-110, 14, 30), 210, '#ffa84a', 0.42) + lamp(see(110, 14, 30), 210, '#ffa84a', 0.42) + dust(w, h, 60, '#ffdf9c', 2.4, 8),
  over: (see, { w, h }) => [[-60, 120], [64, 110], [-30, 134], [34, 132]].map(([x, y], i) => star(see(x, y, -60), 8 + i * 2, '#fff3c4')).join('') + rim(w, h, '#120c3a', 0.5) });

// The street that smells better than the office.
const stall = (x, c, what, who, i) => [brick('oak', [x, 0, -62], [62, 30, 24], 2), brick('honey', [x, 30, -62], [68, 3.6, 30], 1.4), ...[-30, 30].map(d => stick('bark', [x + d, 32, -52], [x + d, 88, -52], 1.5)), ...range(8, j => brick(j % 2 ? 'milk' : c, [x - 31.5 + j * 9, 86 - j % 2 * 0.4, -56], [9, 8, 40], 1.6)),
  ...range(8, j => ball(j % 2 ? 'milk' : c, [x - 31.5 + j * 9, 86, -36], [4.5, 5, 1.6])), actor(who, i % 2 ? 'wave' : 'cheer', { at: [x, 8, -78], mood: 'laugh' }), ...what.map((name, j) => prop(name, 17, [x - 19 + j * 19, 33.6, -56])), prop('lantern', 13, [x - 24, 66, -40]), prop('lantern', 13, [x + 24, 66, -40])];
const evening = ['#251f66', '#5d3c99', '#d86a80'], dusk = (u, v, w) => mix(w < 90 ? evening[2] : evening[1], w < 90 ? evening[1] : evening[0], Math.min(1, w % 90 / 90));
const outing = strip({ view: { turn: 0, tilt: 30, at: [0, 22, 0], wide: 124 }, far: () => [brick(dusk, [0, -20, -330], [1200, 400, 4], 0), ...range(17, i => house(['#4b4390', '#5a4a9e', '#433d84'][i % 3], [(i - 8) * 62, -230 - i * 47 % 60], [54, 90 + i * 43 % 70, 40], 0.55, i))], blur: 1.4,
  main: () => [brick((u, v) => (Math.floor((u + 2000) / 22) + Math.floor((v + 2000) / 22)) % 2 ? '#8d6a94' : '#95719b', [0, -6, 520], [2000, 6, 1220], 0), brick('#c9a3b5', [0, -5.4, -44], [2000, 6, 7], 1),
    stall(-140, 'coral', ['crayfish', 'chili', 'crayfish'], 'Chef', 0), stall(-66, 'sun', ['noodles', 'dumpling', 'noodles'], 'Panda', 1), stall(8, 'coral', ['crayfish', 'crayfish', 'crayfish'], 'Fisher', 2), stall(82, 'teal', ['bento', 'meat', 'burger'], 'Baker', 3), stall(156, 'pink', ['ice_cream', 'melon', 'donut'], 'Grandmother', 4), ...lights(112, -48, 9)],
  light: (see, { w, h }) => [-140, -66, 8, 82, 156].map(x => lamp(see(x, 58, -46), 150, '#ffb85c', 0.4)).join('') + dust(w, h, 30, '#ffe3b0', 2, 5), over: (see, { w, h }) => rim(w, h, '#1d1040', 0.3) });

export default { house_bar: bar, house_altar: altar, house_street: outing };
