// What tells how far a company has come: emblems of the league, plates in the colour of a quality, trophies, and marks for famous games.
import { ball, pot, stick } from '../solid.mjs';
import { mix, rgb } from '../colours.mjs';
import { around, disc, framed, lean, line, plate, reach, slab, star, twin } from '../cut.mjs';
import hub, { cup } from './hub.mjs';
import goods from './goods.mjs';
import games from './games.mjs';
import moods from './moods.mjs';

const metal = { shine: 0.7 }, front = [-12, 7];
// All that others have drawn, turned so that it looks here as it does there.
const all = Object.fromEntries(Object.entries({ ...hub, ...goods, ...games, ...moods }).map(([key, make]) => {
  const [name, ...rest] = key.split(' '), [turn = -24, tilt = 16] = rest.filter(w => !/^[12][0-9a-f]{3}/.test(w)).map(Number);
  return [name, () => lean(lean(make(), [0, turn - front[0], 0]), [tilt - front[1], 0, 0])];
}));

// ---- The league: eight emblems, each in three steps, with wings and then a crown ----
const ngon = (n, from = 0) => around(n, a => [Math.sin(a + from), -Math.cos(a + from)]), shield = twin(line('M0,-50 C14,-42 28,-40 42,-40 C44,0 34,32 0,52')),
    crest = twin(line('M0,-40 L20,-52 L44,-42 L40,14 Q36,34 0,54'));
const burst = n => around(n * 2, (a, i) => { const r = i % 2 ? 0.84 : 1; return [Math.sin(a) * r, -Math.cos(a) * r]; });
const leagues = [
  [ngon(40), '#a86f3f', '#d99a5a', '#8f5a30', all.bulb], [ngon(6), '#5f9e63', '#9bd48a', '#4c8a52', all.sprout], [shield, '#b5672f', '#e59a5c', '#94501f', all.flag],
      [crest, '#8d9cbd', '#d5def0', '#6f7fa6', all.office],
  [burst(12), '#e8951f', '#ffcf4a', '#d07c12', all.pad], [ngon(8, Math.PI / 8), '#1f9e94', '#6fe0cf', '#14847b', all.rocket],
      [crest, '#6f3fc9', '#b48cf7', '#5a2fb0', all.growth], [burst(16), '#2f6fe0', '#8fc8ff', '#ffb52e', all.globe],
];
const feathers = (c, k) => [-1, 1].flatMap(s => [[39, 21, 24, 38], [42, 4, 21, 16],
    [40, -11, 15, -4]].map(([x, y, r, a], i) => ball(i % 2 ? mix(c, 'white', 0.3) : c, [s * (x + r * 0.35) * k, y, -7], [r * k, 11, 7],
    { tilt: [0, 0, s * a], shine: 0.5 })));
const crown = (c, y) => [pot(c, [0, y, 0], 17, 18, 5, 2, metal),
    ...around(5, (a, i) => [stick(c, [Math.sin(a) * 16.5, y + 4, Math.cos(a) * 16.5], [Math.sin(a) * 20, y + 18, Math.cos(a) * 20], 5, 2, metal),
    ball(i % 2 ? '#58c8ff' : '#ff5f7a', [Math.sin(a) * 20.4, y + 21, Math.cos(a) * 20.4], [3.8, 3.8, 3.8], { shine: 1 })])];
const pips = (step, c, size, z) => [...Array(step).keys()].map(i => { const x = (i - (step - 1) / 2) * 27; return plate(c, [x, -42 + Math.abs(x) * 0.16, z],
    star(5, 0.54), size, 8, { rise: 0.35, round: 1.8, shine: 0.5 }); });
const emblem = (n, step) => { const [shape, rim, face, edge, sign] = leagues[n], gold = n > 3 ? '#ffc83a' : n > 1 ? '#e3e9f6' : '#dcb47a';
  return [step > 1 ? feathers(gold, step > 2 ? 0.99 : 0.93) : [], plate(rim, [0, 0, 0], shape, 100, 13, { round: 3.5, rise: 0.12, ...metal }),
      plate(face, [0, 0, 5], shape, 82, 12, { round: 2.5, shine: 0.4 }), fitted(sign(), 54, [0, n == 2 || n == 3 || n == 6 ? 8 : 6, 18]),
      step > 2 ? crown(n > 1 ? '#ffc83a' : gold, 49) : [],
    pips(step, '#ffe04a', 31, 20), pips(step, edge, 40, 16)]; };

// Whatever it is, as large as asked for, and in the middle of a plate that looks at us.
function fitted(list, size, [x, y, z]) {
  const [low, high] = reach(list), wide = high.map((v, i) => v - low[i]), k = size / Math.max(wide[0], wide[1]), near = z + wide[2] / 2 * k * 0.7;
  return lean(lean(list, [0, 0, 0], 1, low.map((v, i) => -(v + high[i]) / 2)), [0, 0, 0], k, [x + near * 0.21, y + near * 0.12, near]);
}

// ---- Marks for famous games, and their twins of stone ----
const made = `stopwatch broom fever bed banana pancakes scroll traffic_light meat cat zombie whale clock football ruin ninja train robot tomato horse noodles hamster tile
  anchor torch fries guitar dumpling wand lens tasks umbrella piano pawn turtle octopus signal letter chili cloud`.split(/\s+/);
const medal = (rim, face, edge) => [plate(edge, [0, 0, -3],
    around(72, (a, i) => { const r = 1 + 0.035 * Math.cos(a * 18); return [Math.sin(a) * r, Math.cos(a) * r]; }), 106, 10, { round: 2.5, ...metal }),
    disc(rim, [0, 0, 0], 49, 15, 4, metal), disc(face, [0, 0, 1], 41, 15, 2)];
const grey = c => { const [r, g, b] = rgb(c), l = (r * 0.3 + g * 0.59 + b * 0.11) / 255; return mix('#727b98', '#e4e8f2', l); };
const stone = list => [list].flat(9).map(s => ({ ...s, colour: s.colour.call ? (...at) => grey(s.colour(...at)) : grey(s.colour), glow: 0,
    shine: Math.min(s.shine ?? 0, 0.15) }));
const quality = [['#c3cad9', '#eef1f7'], ['#4fb855', '#b4eaa9'], ['#3a8fe8', '#aed9ff'], ['#9a58e0', '#ddc2ff'], ['#f79a1f', '#ffe09a']];

export default {
  ...Object.fromEntries(leagues.flatMap((_, n) => [1, 2,
      3].map(step => [`league_${n * 3 + step} -12 7 160`,
      framed([[-59, -65, 118, 118], [-67, -68, 134, 134], [-71, -64, 142, 142]][step - 1], () => emblem(n, step))]))),
  ...Object.fromEntries(made.flatMap((name, i) => [[`feat_${i + 1} -12 7 140`, () => [medal('gold', '#fff0b8', 'honey'), fitted(all[name](), 68, [0, 0, 8])]],
      [`feat_${i + 1}_grey -12 7 140`, () => stone([medal('gold', '#fff0b8', 'honey'), fitted(all[name](), 68, [0, 0, 8])])]])),
  ...Object.fromEntries(quality.map(([rim, face], i) => [`plate_${i} 0 6 200`, () => [disc(rim, [0, 0, 0], 50, 14, 5, metal), disc(face, [0, 0, 1], 42.5, 14, 2)]])),
  ...Object.fromEntries([['gold', '#ffe08a'], ['#b9c5dc', '#f3f6fc'],
      ['#cf8446', '#f3c39a']].map(([rim, face], i) => [`place_${i + 1} 0 6`,
      () => [...[-1, 1].map(s => lean(slab(s > 0 ? 'coral' : 'red', [0, 40, 0], 26, 50, 4, 1), [0, 0, -s * 24], 1, [-s * 4, 4, -s * 3])),
      disc(rim, [0, -8, 4], 44, 14, 5, metal), disc(face, [0, -8, 6], 35, 14, 2)]])),
  'trophy_1 -20 14 360': () => cup(), 'trophy_2 -20 14 360': () => cup('#c3cee3', '#e9eefa', '#5c86e0'),
};
