// Signs on buttons and among letters.
import { ball, box } from '../solid.mjs';
import { around, disc, framed, plate, slab, star, wire } from '../cut.mjs';

const metal = { shine: 0.6 }, hex = around(6, a => [Math.sin(a), -Math.cos(a)]), arrow = [[0, -50], [46, 0], [20, 0], [20, 46], [-20, 46], [-20, 0], [-46, 0]];
const round = (c, face, ...sign) => [disc(c, [0, 0, 0], 50, 16, 6, metal), disc(face, [0, 0, 1], 41, 16, 3), sign];
const charge = tenths => [box('#5b6385', [-4, 0, 0], [42, 25, 15], 9, metal), box('#fff6e2', [-4, 0, 6], [36, 19, 12], 6), slab('#5b6385', [42, 0, 0], 12, 24, 18, 5, metal),
  tenths ? box(tenths < 4 ? '#f0503f' : tenths < 7 ? '#ffae2e' : '#52c95a', [-37 + tenths * 3.3, 0, 9], [tenths * 3.3, 16, 13], 5, { glow: 0.2, shine: 0.5 }) :
    [-1, 1].map(s => wire('#f0503f', [[-14, s * 10, 19], [6, -s * 10, 19]], 4))];
const tile = (c, x, y) => box(c, [x, y, 0], [21, 21, 10], 8, metal);

export default {
  'menu -10 8': () => [tile('#f0604f', -24, 24), tile('#ffae2e', 24, 24), tile('#3fb550', -24, -24), tile('#3a8fe8', 24, -24)],
  'close_menu -10 8': () => [-24, 20].map(x => wire('#b8742f', [[x - 12, 30, 0], [x + 14, 0, 0], [x - 12, -30, 0]], 9, metal)),
  'more -10 8': () => ['#ffae2e', '#3fb550', '#3a8fe8'].map((c, i) => ball(c, [i * 38 - 38, 0, 0], [15, 15, 15], { shine: 0.7 })),
  'notice -10 8': () => round('#d93a2c', '#f0604f', box('white', [0, 9, 9], [5.5, 17, 5], 5), ball('white', [0, -20, 9], [6.4, 6.4, 5])),
  'ask -10 8': () => round('#2f74cf', '#5aa8f5', wire('white', [[-13, 12, 10], [-9, 22, 10], [2, 25, 10], [12, 19, 10], [12, 9, 10], [2, 1, 10], [0, -8, 10]], 5),
      ball('white', [0, -22, 10], [6, 6, 5])),
  'level -10 8': () => [plate('#2a6bd0', [0, 0, 0], hex, 100, 16, { round: 5, ...metal }), plate('#6fb8ff', [0, 0, 4], hex, 80, 14, { round: 4 }),
      plate('white', [0, 1, 12], star(5, 0.54), 50, 6, { rise: 0.3, round: 2 })],
  'level_up -10 8': () => plate('#46b94f', [0, 0, 0], arrow, 100, 18, { round: 6, shine: 0.5 }),
  ...Object.fromEntries([...Array(11).keys()].map(n => [`mood_${n} -10 8 164`, framed([-52, -40, 105, 82], () => charge(n))])),
};
