// The houses of the district. Each grows with its level, n, from 1 to 5. Its plot is 422 wide with the back corner at 0, 0; doors look to b.
// `lit` colours shine by themselves.
import { block, orb, drum, ring, stick, pot, move, turn, grow, K } from './solid.mjs';
import { mix, rgb } from './colours.mjs';
import { make, noise, tone, planks, gable, sides } from './things.mjs';

export const F = 422;
const { PI, abs, atan2, cos, floor, hypot, max, min, sin } = Math, times = (n, f) => Array.from({ length: n }, (_, i) => f(i));
const lit = (c, much = 1) => [...rgb(c), much];
const flood = list => [list].flat(9).map(s => ({ glow: 0.42, ...s }));                // signs stand in the light of lamps of their own

// ---- Pieces ----
const rod = (a, b, z, a1, b1, z1, thick, c, more) => stick(c, [a, z * K, b], [a1, z1 * K, b1], thick / 2, thick / 2, more);
// A round plate that looks to b; its colour may be a function of the place on it, -1 to 1 both ways.
const plate = (a, b, z, wide, thick, c, more) => pot(c.call ? (u, v, w) => c(u / wide * 2 - 1, (w * K - thick / 2) / wide * 2) : c,
  [a, z * K + wide / 2, b], wide / 2, wide / 2, thick / 2, 3, { tilt: [90, 0, 0], glow: 0.42, ...more });
const star = (x, y) => hypot(x, y) < 0.3 + 0.42 * abs(((atan2(x, y) / PI / 2 * 5 + 5) % 1) - 0.5) * 2 ** 0.5;
const heart = (x, y) => { x *= 2; y = y * 2 + 0.1; return (x * x + y * y - 1) ** 3 < x * x * y ** 3; };
const badge = (shape, c, ground, rim = 'sun') => (x, y) => hypot(x, y) > 0.86 ? rim : shape(x, y) ? c : ground;
const glow = (y, h) => lit(mix('#ffbf5c', '#fff0ae', min(1, 1.15 - y / h)));
const pane = (a, z, w, h, trim = 'milk', cols = 2) => [block(a - 4, -2, z - 4, w + 8, 7, h + 8, (u, v, y, n) => {
  const x = u - 4, q = y - 4, bar = w / cols;
  return n[1] < 0.5 || x < 0 || x > w || q < 0 || q > h || (cols > 1 && x > 4 && x < w - 4 && abs((x + bar / 2) % bar - bar / 2) < 1.7)
    || (h > 36 && abs(q - h * 0.66) < 1.5) ? trim : glow(q, h);
}, { r: 2 })];
const panes = (w, n, z, wide, h, trim, cols) => times(n, i => pane((i + 0.5) * w / n - wide / 2, z, wide, h, trim, cols));
const door = (a, c, w = 62) => [block(a - 6, -2, 0, w + 12, 9, 112, 'milk', { r: 4 }), block(a, 1, 0, w, 9, 104,
  (u, v, y, n) => n[1] < 0.5 || abs(u - w / 2) < 2 || u < 7 ||
  u > w - 7 || y < 34 || y > 92 ? c : glow(y - 34, 60), { r: 3 }), block(a - 12, 0, 0, w + 24, 24, 7, 'chalk', { r: 3 })];
const awning = (a, z, w, c, out = 44) => block(a, -2, z, w, out, 24, u => floor(u / 20) % 2 ? 'milk' : c, { tb: 0.55, r: 3 });
// A storey: walls, a ledge, lit windows on the two sides that show.
const storey = (w, d, z, h, wall, na, nb, { trim = 'milk', wide = 40, high = 48, low = (h - high) / 2 + 2, ledge = tone(wall, 0.3), cols } = {}) => [
  block(0, 0, z, w, d, h, (u, v, y, n) => n[2] < 0.7 && y < 16 ? tone(wall, -0.12) : wall, { r: 5 }),
    block(-5, -5, z + h - 7, w + 10, d + 10, 11, ledge, { r: 4 }),
  sides(w, d, panes(w, na, z + low, wide, high, trim, cols), panes(d, nb, z + low, wide, high, trim, cols))];
const top = (w, d, z, c) => [block(-7, -7, z, w + 14, d + 14, 15, c, { r: 5 }), block(9, 9, z + 6, w - 18, d - 18, 11,
  (u, v) => u % 48 < 1.5 || v % 48 < 1.5 ? tone(c, 0.18) : tone(c, 0.32), { r: 3 }),
  block(w - 46, 16, z + 15, 28, 22, 18, 'steel', { r: 4 }), drum(w - 24, 58, z + 15, 16, 22, 'grey')];
const hip = (w, d, z, h, c, over = 16, k = 0.62) => block(-over, -over, z, w + over * 2, d + over * 2, h, (u, v, y, n) => y % 16 < 1.8 ? tone(c, -0.15) : c,
  { ta: k, tb: k, r: 5 });
const tree = (a, b, c = 'leaf', k = 0.85) => move(grow(make.tree(c), k), a, b);
const bush = (a, b, c = 'grass', k = 0.9) => move(grow(make.bush(c), k), a, b);
const lantern = (a, b, z = 0, c = 'gold') => [drum(a, b, z, 6, 74, 'slate'), orb(a, b, z + 70, 24, 24, 28, lit(mix(c, 'white', 0.45)), { tag: 0 })];
const bulbs = ([a, b, z], [a1, b1, z1], n = 8, sag = 26) => times(n, i => { const t = (i + 0.5) / n, k = 1 - (2 * t - 1) ** 2;
  return orb(a + (a1 - a) * t, b + (b1 - b) * t, z + (z1 - z) * t - sag * k, 11, 11, 13, lit(['#ffd98a', '#ff9fae', '#9fe8ff', '#c6f59a'][i % 4]), { cast: 0 });
    });
const table = (a, b, c = 'ivory') => [drum(a, b, 0, 8, 28, 'bark'), drum(a, b, 26, 46, 6, c), orb(a, b, 31, 10, 10, 14, lit('#ffd98a')),
  ...[[-34, 4], [6, 34]].map(([x, y]) => drum(a + x, b + y, 0, 20, 20, 'wood', { r: 4 }))];
// The main building, somewhat larger than its numbers say.
const main = (list, a = 34, b = 26, k = 1.16) => move(grow(list, k), a, b);
// The plot itself: paved where people walk, green around, so wide at the left, the back, the right and the front.
const yard = (paved = 'ivory', [l, t, r, f] = [20, 20, 40, 26], green = 'meadow') => {
  return block(5, 5, 0, F - 10, F - 10, 8, (u, v, w, n) => {
  const a = u - l, b = v - t; if (n[2] < 0.7) return 'chalk';
  const c = u < 8 || v < 8 || u > F - 18 || v > F - 18 ? tone(paved, -0.1) : ground(u, v, a, b);
  return lit(c, max(0, 1 - hypot(u - F * 0.42, v - 300) / 210) * 0.5); }, { r: 14, cast: 0 });
  function ground(u, v, a, b) { return a > 0 && b > 0 && u < F - 10 - r && v < F - 10 - f || abs(u - F * 0.42) < 44
    ? (u % 42 < 1.6 || v % 42 < 1.6 ? tone(paved, -0.1) : paved)
    : noise(u / 31 | 0, v / 31 | 0) < 0.3 ? tone(green, -0.05) : green; }
};

// ---- What tells from afar what a house is ----
const globe = (a, b, z, w) => { const sea = (u, v, y) => { u *= 150 / w; v *= 150 / w; y *= 150 / w;
  return sin(u / 17 + sin(y / 21) * 1.6) + sin(v / 19 + y / 26) + sin((u + v) / 37) * 0.7 > 0.35 ? 'leaf' : 'azure'; };
  return [drum(a, b, z, w * 0.5, 12, 'gold'), drum(a, b, z + 8, 10, 16, 'gold'), orb(a, b, z + 18, w, w, w / K, sea, { shine: 0.3 }),
    ring('gold', [a, (z + 18) * K + w / 2, b], w * 0.57, 4, { tilt: [64, 0, 32], shine: 0.5 })]; };
const plane = (a, b, z, k = 1, c = 'coral') => move(grow([orb(0, 0, 0, 44, 190, 44, u => 'milk'), orb(0, 66, 16, 34, 50, 26, 'glass', { shine: 0.5 }),
  block(-118, -14, 14, 236, 46, 8, c, { ta: 0.1, tb: 0.4, r: 4 }), block(-46, -92, 22, 92, 26, 6, c, { r: 3 }),
    block(-4, -96, 24, 8, 34, 52, c, { tb: 0.5, r: 3 }),
  ...[-66, 66].map(x => orb(x, 26, 0, 20, 44, 22, 'steel'))], k), a, b, z);
const suitcase = (a, b, z, w = 110, c = 'salmon') => [block(a, b, z, w, w * 0.42, w * 0.84, (u, v, y, n) => abs(u - w * 0.22) < 6 || abs(u - w * 0.78) < 6
  ? 'brown' :
  hypot(u - w * 0.5, y - w * 0.5) < w * 0.13 ? 'sun' : hypot(u - w * 0.38, y - w * 0.22) < w * 0.07 ? 'mint' : c, { r: 9 }),
  block(a + w * 0.34, b + w * 0.16, z + w * 0.84, w * 0.32, 9, 16, 'brown', { r: 4 })];
const palm = (a, b, h = 150) => [rod(a, b, 0, a + 12, b - 8, h, 15, 'bark'), ...times(7, i => { const q = i * 0.9;
  return rod(a + 12, b - 8, h + 4, a + 12 + cos(q) * 62, b - 8 + sin(q) * 62, h - 22 + i % 2 * 16, 17, i % 2 ? 'leaf' : 'grove'); }),
  ...[0, 2, 4].map(q => orb(a + 12 + cos(q) * 10, b - 8 + sin(q) * 10, h - 14, 15, 15, 16, 'brown'))];
const pad = (a, b, z, k = 1, c = '#6a4ee6') => move(grow([block(-74, -17, 34, 148, 34, 62, c, { r: 16 }), ...[-62, 62].map(x => orb(x, 0, 4, 62, 40, 84, c)),
  plate(-44, 18, 52, 34, 8, (x, y) => abs(x) < 0.3 || abs(y) < 0.3 ? 'ivory' : 'plum'), ...[[32, 54], [54, 54], [43, 64], [43, 42]].map(([x, y], i) =>
    orb(x, 18, y, 13, 9, 15, lit(['#ff7d8c', '#7fd3ff', '#ffe27a', '#9be08a'][i])))], k), a, b, z);
const cup = (a, b, z, k = 1, c = 'gold') => move(grow([drum(0, 0, 0, 92, 20, 'brown'), drum(0, 0, 18, 60, 12, c, { ta: 0.3 }), drum(0, 0, 28, 18, 40, c),
  drum(0, 0, 62, 60, 76, c, { ta: -0.75, r: 6, shine: 0.6 }), drum(0, 0, 134, 112, 9, 'lemon', { shine: 0.5 }),
    ...[-1, 1].map(x => ring(c, [x * 52, 104 * K, 0], 24, 6, { tilt: [90, 0, 0], shine: 0.6 })),
  plate(0, 40, 84, 40, 10, (x, y) => star(x, y) ? 'milk' : c, { shine: 0.4 })], k), a, b, z);
const burger = (a, b, z, w) => [drum(a, b, z, w, w * 0.22, 'oak', { r: 12 }), ...times(9, i => orb(a + cos(i * 0.7) * w * 0.44, b + sin(i * 0.7) * w * 0.44,
  z + w * 0.16, w * 0.3, w * 0.3, w * 0.14, i % 2 ? 'lime' : 'grass')),
  drum(a, b, z + w * 0.24, w * 0.98, w * 0.17, '#7a4326', { r: 9 }), block(a - w * 0.42, b - w * 0.42, z + w * 0.39, w * 0.84, w * 0.84, w * 0.05, 'sun',
    { r: 3 }), drum(a, b, z + w * 0.43, w * 0.92, w * 0.1, 'coral', { r: 6 }),
  orb(a, b, z + w * 0.3, w, w, w * 0.86, (u, v, y, n) => n[2] > 0.35 && noise(u / 13 | 0, v / 13 | 0) > 0.7 && hypot(u % 13 - 6, v % 13 - 6) < 3.4 ? 'cream'
    : 'apricot', { shine: 0.25 })];
const book = (a, b, z, w, d, h, c) => [block(a, b, z, w, d, h, c, { r: 6 }), block(a + 8, b + 12, z + h * 0.12, w - 4, d - 8, h * 0.76,
  (u, v, y) => y % 6 < 1.4 ? 'sand' : 'ivory', { r: 2 })];
const flask = (a, b, z, w, c, k = 1) => [drum(a, b, z, w, w * 0.85 * k, (u, v, y, n) => y < w * 0.5 * k
  ? lit(mix(c, 'white', noise(u / 15 | 0, y / 15 | 0) > 0.82 ? 0.5 : 0), 0.85) : 'ice', { ta: 0.66, r: 9, shine: 0.5 }),
  drum(a, b, z + w * 0.82 * k, w * 0.32, w * 0.3, 'ice', { shine: 0.5 }), drum(a, b, z + w * 1.1 * k, w * 0.42, 9, 'cloud')];
const dish = (a, b, z, w = 60) => [drum(a, b, z, 12, 34, 'steel'), drum(a, b, z + 26, 18, 12, 'slate'),
  orb(a, b, z + 30, w, w, w * 0.9, 'cloud', { tilt: [40, 0, -20], open: [[a + w * 0.24, (z + 30 + w * 0.72) * K, b + w * 0.34],
  [w * 0.5, w * 0.42, w * 0.5]] }),
  rod(a, b, z + 34 + w * 0.3, a + w * 0.3, b + w * 0.4, z + 34 + w * 0.9, 5, 'coral'), orb(a + w * 0.3, b + w * 0.4, z + 28 + w * 0.9, 12, 12, 14,
    lit('#ff9fae'))];
const coin = (a, b, z, w) => plate(a, b, z, w, w * 0.16, (x, y) => hypot(x, y) > 0.8 ? 'honey' : abs(x) < 0.1 && abs(y) < 0.62 || hypot(x, y * 1.2) < 0.5
  && hypot(x, y * 1.2) > 0.3 ? 'amber' : 'lemon', { shine: 0.6 });
const flags = (a, b, z, h, c) => [rod(a, b, z, a, b, z + h, 6, 'ivory'), block(a, b - 2, z + h - 40, 54, 4, 34,
  (u, v, y) => u > 38 && abs(y - 17) < (u - 38) ? tone(c, -0.2) : c, { r: 2 }), orb(a, b, z + h - 3, 12, 12, 14, 'sun')];

// ---- The houses ----
Object.assign(make, {
  // travel agency: a hut on the beach grows into a house with the world and a plane on its roof
  lvxingshe: (n = 1) => { const w = [0, 190, 236, 270, 284, 290][n], d = [0, 150, 176, 196, 206, 214][n], c = 'teal';
    const roof = n == 1 ? [hip(w, d, 116, 92, 'honey', 26, 0.74), flood(suitcase(62, 150, 0, 66, 'salmon'))]
      : n == 2 ? [top(w, d, 118, c), flood(suitcase(62, 66, 132, 112))]
      : [storey(w, d, 118, 84, 'cream', 3, 2, { ledge: c }), top(w, d, 202, c), n > 3 ? move([storey(134, 130, 0, 70, 'milk', 2, 2, { high: 38 }),
        top(134, 130, 70, 'orange')], 10, 10, 212) : [],
        flood(globe(n > 3 ? w - 72 : 124, n > 3 ? d - 70 : 92, 216, [0, 0, 0, 104, 112, 124][n])), n > 4
          ? [rod(76, 74, 294, 76, 74, 324, 8, 'steel'), flood(plane(76, 74, 312, 0.7, 'orange'))] : []];
    return [yard('cream', [16, 16, 60, 40], 'sand'), main([storey(w, d, 6, 112, 'cream', 0, n > 2 ? 2 : 1, { ledge: c }),
      move([door(n == 1 ? 16 : 26, c), pane(n == 1 ? 98 : 112, 34, n == 1 ? 70 : w - 150, 56, 'milk', n > 2 ? 3 : 2),
      awning(n == 1 ? 88 : 100, 96, n == 1 ? 92 : w - 118, 'orange')], 0, d), roof]),
      palm(392, 60), n > 1 ? palm(34, 352, 130) : [], suitcase(300, 330, 7, 58, 'mint'), suitcase(250, 344, 7, 46, 'sun'),
      rod(376, 356, 0, 376, 356, 118, 9, 'bark'), ...['coral', 'sun', 'azure'].map((q, i) => block(330 + i % 2 * 34, 354, 64 + i * 20, 60, 8, 15, q, { r: 3 })),
        lantern(130, 376, 7)]; },

  // the salon of technicians, where people are hired: a garage grows into a laboratory of light
  jishushalong: (n = 1) => { const w = [0, 208, 250, 280, 290, 296][n], d = [0, 168, 190, 204, 214, 220][n], c = 'iris', grid = (u, v, y, q) => {
      if (q[2] > 0.7) return 'cloud'; const x = q[0] > q[1] ? v : u, i = floor(x / 36), j = floor(y / 30);
      return x % 36 < 4 || y % 30 < 4 ? 'cloud' : noise(i + 3, j + n) > 0.3 ? lit(mix('#ffe7a0', '#fff7d8', noise(i, j))) : lit('#8fd8ff', 0.7); };
    const screen = (a, z, wide, h) => [block(a, -3, z, wide, 9, h, 'violet', { r: 5 }), block(a + 7, 3, z + 7, wide - 14, 6, h - 14,
      (u, v, y) => { const i = floor(u / 17), tall = (0.25 + 0.65 * noise(i, 5)) * (h - 20);
        return u % 17 > 3 && y < tall ? lit(['#7ff0d0', '#ffd76e', '#ff8fb0'][i % 3]) : lit('#3a3f8f', 0.8); }, { r: 2 })];
    const shutter = [block(14, -2, 0, 124, 8, 100, 'milk', { r: 4 }), block(20, 0, 0, 112, 8, 94, (u, v, y, q) => q[1] < 0.5 ? 'milk' : y > 72
      ? (y % 8 < 2 ? 'haze' : 'steel') : y < 30 && u > 20 && u < 84 ? 'bark' : y < 46 && u > 34 && u < 66 ? lit('#8ff0ff') : glow(y, 84), { r: 1 })];
    return [yard('cloud', [18, 18, 44, 30], 'grass'), main([storey(w, d, 6, 114, n < 3 ? 'lilac' : 'lavender', 0, 2, { ledge: 'milk', trim: 'cloud' }),
      move([shutter, screen(n == 1 ? 146 : 152, 36, n == 1 ? 54 : w - 166, 66)], 0, d), top(w, d, 120, c),
      n == 1 ? [dish(150, 60, 134, 64), block(30, 40, 132, 60, 44, 30, 'steel', { r: 5 })] : [],
      n > 1 ? [move([block(0, 0, 0, w * 0.62, d * 0.72, n > 2 ? 96 : 74, grid, { r: 5 }), top(w * 0.62, d * 0.72, n > 2 ? 96 : 74, 'violet')], 14, 14, 132)]
        : [],
      n == 2 ? dish(w - 44, 60, 134, 70) : [], n == 3 ? [dish(w - 46, 60, 134, 84), dish(w - 60, 128, 134, 56)] : [],
      n > 3 ? [orb(100, 90, 178, 134, 134, 136, (u, v, y, q) => (atan2(v - 67, u - 67) + 4) % 0.52 < 0.05 || y % 30 < 3 ? 'cloud' : lit('#a8ecff', 0.75),
        { shine: 0.5 }), dish(w - 44, 50, 134, 84)] : [],
      n > 4 ? [drum(w - 56, d - 60, 132, 74, 150, (u, v, y) => y % 32 < 9 ? lit('#8ff0ff') : 'cloud', { r: 8 }),
        drum(w - 56, d - 60, 276, 108, 30, (u, v, y) => y > 8 && y < 22 ? lit('#ffe7a0') : 'violet', { r: 9 }),
        ring([...rgb('neon'), 1], [w - 56, 330 * K, d - 60], 62, 6, { tilt: [12, 0, 14], cast: 0 }), orb(w - 56, d - 60, 304, 34, 34, 42, lit('#c9b8ff'))]
          : []]),
      // somebody made of metal waits at the door
      move(grow([drum(0, 0, 0, 44, 16, 'slate'), block(-24, -18, 14, 48, 36, 46, 'cloud', { r: 9 }), block(-28, -20, 62, 56, 40, 40, 'cloud', { r: 12 }),
        block(-20, 16, 72, 40, 6, 20, (u) => abs(u - 11) < 5 || abs(u - 29) < 5 ? lit('#8ff0ff') : 'violet', { r: 4 }),
        rod(0, 0, 100, 0, 0, 118, 4, 'steel'), orb(0, 0, 114, 12, 12, 14, lit('#ff8fa3'))], 0.9), 330, 350, 6),
          n < 3 ? tree(384, 80, 'blossom') : bush(392, 60, 'blossom'), bush(50, 372), bush(112, 384, 'leaf'), lantern(226, 384, 7, 'neon')]; },

  // exchange: a stall, a trading post, a temple of trade, at last with a golden dome
  jiaoyisuo: (n = 1) => { const w = [0, 220, 240, 286, 296, 300][n], d = [0, 150, 176, 190, 206, 214][n], h = n < 3 ? 110 : 132, m = n - 2;
    const columns = times(6, i => [drum(18 + i * (w - 36) / 5, 30, 22, 22, h - 18, (u, v, y) => y < 12 || y > h - 32 ? 'sand' : 'ivory', { r: 3 })]);
    const house = n == 1 ? [...[[0, 0], [w - 9, 0], [0, d - 9], [w - 9, d - 9]].map(([a, b]) => block(a, b, 0, 9, 9, 128, 'bark', { r: 2 })),
      block(10, d - 60, 0, w - 20, 50, 50, planks('oak', 18), { r: 5 }), block(10, 10, 0, w - 20, 30, 64, 'wood', { r: 4 }),
        hip(w, d, 122, 70, 'jade', 18, 0.8), ...times(5, i => orb(34 + i * 38, d - 34, 46, 30, 30, 26, ['orange', 'lime', 'coral', 'sun', 'lilac'][i])),
          ...[0, 1, 2].map(i => orb(50 + i * 56, 26, 62, 24, 24, 28, lit('#ffd98a'))), flood(coin(w / 2, d / 2, 186, 76))]
      : n == 2 ? [storey(w, d, 6, h, 'butter', 0, 2, { ledge: 'jade' }), move([door(w / 2 - 31, 'jade'), pane(24, 36, 44, 52), pane(w - 68, 36, 44, 52),
        awning(14, 98, 66, 'jade'), awning(w - 80, 98, 66, 'jade')], 0, d), hip(w, d, 122, 64, 'jade', 12, 0.5), flood(coin(w / 2, d / 2 + 20, 178, 92))]
      : [...[0, 1, 2].map(i => block(-14 + i * 7, -8, 0, w + 28 - i * 14, d + 58 - i * 14, 8 + i * 8, 'chalk', { r: 3 })),
        storey(w, d, 20, h, 'butter', 0, 3, { wide: 32, high: 70, ledge: 'ivory' }), move([move(door(w / 2 - 31, 'jade'), 0, 0, 18), pane(34, 50, 42, 64),
        pane(w - 76, 50, 42, 64)], 0, d), move(columns, 0, d),
        block(-10, -8, h + 16, w + 20, d + 66, 20, 'ivory', { r: 4 }), n < 5 && n != 4 ? [block(-6, -4, h + 34, w + 12, d + 58, 66,
          (u, v, y, q) => q[2] > 0.95 ? 'ivory' : q[1] > 0.7 ? 'cream' : y % 13 < 1.6 || (v + (y / 13 | 0) * 23) % 46 < 1.4 ? tone('jade', -0.13) : 'jade',
          { ta: 1, r: 3 }), coin(w / 2, d + 50, h + 36, 46), flood(coin(w / 2, d / 2, h + 92, 74))] : [],
        n > 3 ? [move([storey(w * 0.78, d * 0.86, 0, 78, 'butter', 4, 3, { wide: 30, high: 42, ledge: 'ivory' }),
          block(-6, d * 0.86 - 2, 24, w * 0.78 + 12, 8, 26, (u, v, y) => { const i = floor(u / 15); return y < 5 || y > 21 ? 'slate'
          : noise(i, floor(y / 6)) > 0.45 ? lit(i % 5 < 3 ? '#8df08a' : '#ff8d7d') : 'black'; }, { r: 2 }),
          n == 4 ? [hip(w * 0.78, d * 0.86, 80, 44, 'jade', 8, 0.4), flood(coin(w * 0.39, d * 0.43, 120, 96))]
            : [drum(w * 0.39, d * 0.43, 78, 164, 30, (u, v, y) => (atan2(v - 82, u - 82) + 4) % 0.39 < 0.2 && y > 5 && y < 24 ? lit('#ffe7a0') : 'ivory',
              { r: 5 }), orb(w * 0.39, d * 0.43, 30, 156, 156, 190, (u, v) => (atan2(v - 78, u - 78) + 4) % 0.52 < 0.06 ? 'honey' : 'sun',
              { shine: 0.6, glow: 0.35 }), flood(coin(w * 0.39, d * 0.43, 214, 70))]], w * 0.11, d * 0.05, h + 34)] : []];
    return [yard('ivory', [14, 14, 30, 14], 'grass'), main(house, 36, n < 3 ? 50 : 20, n < 3 ? 1.16 : 1.1),
      n < 3 ? [suitcase(300, 300, 6, 62, 'bark'), drum(346, 250, 6, 44, 46, 'wood', { r: 7 }), drum(306, 206, 6, 40, 40, 'bark', { r: 7 })] : [],
      ...(n > 2 ? [[30, 380], [360, 380]] : [[60, 360]]).map(([a, b]) => bush(a, b, 'leaf')), n < 3 ? tree(384, 60, 'grass', 0.8) : [], lantern(120, 392, 7),
        lantern(260, 392, 7)]; },

  // the company's own house: with each level it reaches higher, and the gamepad on its roof grows
  gongsi: (n = 1) => { const w = [0, 190, 216, 236, 250, 250][n], d = [0, 160, 180, 190, 200, 200][n], c = 'coral', tall = [0, 0, 1, 1, 2, 3][n],
    up = 120 + tall * 84;
    const glazed = (u, v, y, q) => { if (q[2] > 0.7) return 'ivory'; const x = q[0] > q[1] ? v : u, i = floor(x / 40), j = floor(y / 42);
      return x % 40 < 5 || y % 42 < 8 ? 'ivory' : noise(i + 5 * n, j) > 0.28 ? lit(mix('#ffdf8e', '#fff6cf', noise(j, i))) : 'azure'; };
    return [yard('shell', [18, 18, 36, 26], 'meadow'), main([storey(w, d, 6, 114, 'ivory', 0, n > 2 ? 3 : 2, { ledge: c, wide: 38 }),
      move([door(w / 2 - 31, c), pane(16, 36, w / 2 - 62, 52), pane(w / 2 + 46, 36, w / 2 - 62, 52), awning(w / 2 - 48, 112, 96, c, 50)], 0, d),
        ...times(tall, i => n < 3 ? storey(w, d, 120 + i * 84, 84, 'ivory', 3, 2, { ledge: c }) : [block(0, 0, 120 + i * 84, w, d, 84, glazed, { r: 6 }),
          block(-5, -5, 196 + i * 84, w + 10, d + 10, 11, c, { r: 4 })]),
        n == 1 ? [hip(w, d, 120, 70, c, 18, 0.5), flood(pad(w / 2, d / 2 + 10, 188, 0.6))] : [top(w, d, up, c),
          flood(pad(w / 2, d / 2, up + 14, [0, 0, 0.8, 1, 1.15, 1.35][n]))],
        n > 4 ? [...[[8, 8], [w - 8, 8], [8, d - 8], [w - 8, d - 8]].map(([a, b]) => orb(a, b, up + 12, 18, 18, 22, lit('#ffd98a')))] : []], 30, 22),
      n > 2 ? move([storey(84, 150, 6, 90, 'shell', 1, 2, { ledge: 'sea', wide: 36, high: 44 }), top(84, 150, 96, 'sea'),
        n > 3 ? [bush(28, 36, 'leaf', 0.8), bush(52, 100, 'grass', 0.8), table(30, 84)].map(p => move(p, 0, 0, 108)) : []], 316, 44) : tree(376, 70, 'leaf'),
      move(grow(make.bench(), 1.05), 76, 366, 7), bush(30, 330, 'leaf'), move(make.bed('rose'), 316, 376, 6), lantern(150, 390, 7), lantern(246, 390, 7)]; },

  // police station: two blue lights, a star, and a car that is washed every day
  paichusuo: () => [yard('cloud', [16, 16, 24, 20], 'grass'), main([storey(190, 190, 6, 114, 'milk', 0, 3, { ledge: 'navy', wide: 36 }),
    move([door(64, 'navy'), pane(14, 36, 36, 50), pane(142, 36, 36, 50), awning(46, 110, 98, 'blue', 52)], 0, 190),
      storey(190, 190, 120, 86, 'azure', 3, 3, { ledge: 'navy', wide: 36 }), top(190, 190, 206, 'navy'),
        plate(95, 196, 116, 92, 14, badge(star, 'sun', '#2444c8', 'cloud'), { shine: 0.4 }),
      block(40, 70, 220, 110, 30, 26, (u, v, y, q) => q[2] > 0.9 ? 'cloud' : u < 55 ? lit('#6fb4ff') : lit('#ff7f8c'), { r: 9 }),
        rod(30, 30, 220, 30, 30, 320, 6, 'steel'), rod(30, 14, 292, 30, 46, 292, 4, 'steel'), orb(30, 30, 316, 14, 14, 16, lit('#ff7f8c')),
      move([storey(110, 150, 6, 96, 'milk', 0, 2, { ledge: 'blue', wide: 36, high: 40 }), block(9, 148, 6, 92, 8, 84,
        (u, v, y) => y > 62 ? (y % 8 < 2 ? 'haze' : 'steel') : glow(y, 70), { r: 2 }), top(110, 150, 102, 'blue')], 196, 20)], 26, 20, 1.12),
    move([grow(make.car('cloud', 'mini'), 0.95), block(-40, -16, 82, 40, 20, 15, lit('#6fb4ff'), { r: 5 }),
      block(0, -16, 82, 40, 20, 15, lit('#ff7f8c'), { r: 5 })], 312, 308, 6),
    block(36, 386, 6, 14, 14, 48, 'coral', { r: 3 }), block(44, 390, 42, 130, 7, 11, u => floor(u / 18) % 2 ? 'milk' : 'coral', { r: 2 }),
      move(make.cone(), 214, 392, 6), bush(40, 300, 'leaf', 0.7), lantern(196, 330, 7, 'azure')],

  // the bar: an enormous mug tells who is thirsty where to go
  dajiuba: () => { const beam = (u, v, y, q) => { if (q[2] > 0.7) return 'butter'; const x = q[0] > q[1] ? v : u;
    return x % 62 < 8 || y < 14 || y % 84 > 76 || abs((x % 62) - (y % 84) * 0.74) < 4 ? 'brown' : 'butter'; };
    const mug = [drum(0, 0, 0, 104, 110, (u, v, y) => y < 10 ? 'cloud' : (atan2(v - 52, u - 52) + 4) % 0.63 < 0.1 ? lit('#ffc04a', 0.5) : lit('#ff9a2e', 0.65),
      { r: 9, shine: 0.6 }), ...times(9, i => orb(cos(i * 0.7) * 36, sin(i * 0.7) * 36, 96, 48, 48, 42, 'milk')), orb(0, 0, 102, 80, 80, 50, 'white'),
      ring('cloud', [66, 58 * K, 0], 26, 9, { tilt: [90, 0, 0], shine: 0.5 }), orb(-34, 38, 70, 22, 14, 44, 'milk')];
    return [yard('oak', [20, 20, 26, 24], 'moss'), main([block(0, 0, 6, 262, 190, 118, beam, { r: 4 }),
      move([door(98, 'wine'), pane(16, 38, 66, 50, 'brown', 3), pane(180, 38, 66, 50, 'brown', 3)], 0, 190),
      move(turn(panes(190, 2, 40, 54, 50, 'brown', 3)), 262, 0),
        gable(262, 190, 122, 106, 'brick', 'butter', 18), move(pane(108, 146, 46, 40, 'brown'), 0, 190), move(mug, 131, 100, 228),
          block(30, 40, 180, 30, 30, 70, 'salmon', { r: 3 })], 30, 18, 1.14),
      ...[[30, 300], [30, 396], [392, 300], [392, 396]].map(([a, b]) => [rod(a, b, 6, a, b, 136, 7, 'bark')]), bulbs([30, 396, 136], [392, 396, 136], 13, 30),
        bulbs([30, 300, 136], [30, 396, 136], 5, 12), bulbs([392, 300, 136], [392, 396, 136], 5, 12),
      table(92, 330), table(300, 336), table(356, 366, 'oak'), drum(60, 268, 6, 46, 56, (u, v, y) => abs(y - 12) < 4 || abs(y - 44) < 4 ? 'slate' : 'bark',
        { r: 8 }), drum(356, 250, 6, 46, 56, (u, v, y) => abs(y - 12) < 4 || abs(y - 44) < 4 ? 'slate' : 'bark', { r: 8 })]; },

  // the altar: old stones that hum, and something that floats
  jitan: () => { const post = i => { const q = i * PI / 3 + 0.3, a = 211 + cos(q) * 140, b = 211 + sin(q) * 140;
      return [drum(a, b, 40, 42, 16, 'stone', { r: 4 }), drum(a, b, 52, 28, 96, (u, v, y) => y % 32 < 2 ? 'grey' : abs(y - 48) < 12 && abs(u - 14) < 4
        ? lit('#8ff0ff') : 'steel', { ta: 0.14 }), drum(a, b, 146, 46, 14, 'grey', { ta: -0.3, r: 4 }),
        orb(a, b, 154, 26, 26, 42, lit(i % 2 ? '#9be8ff' : '#c9a8ff')), orb(a, b, 160, 14, 14, 48, lit('#ffffff'))]; };
    const steps = (z, wide, c) => drum(211, 211, z, wide, 18, (u, v, y, q) => { const r = hypot(u - wide / 2, v - wide / 2),
      t = (atan2(v - wide / 2, u - wide / 2) + 4) % 0.262; return q[2] > 0.7 && abs(r - wide / 2 + 16) < 3 ? lit('#a9b8ff', 0.8) : t < 0.012 * 200 / wide
      ? 'grey' : c; }, { r: 5 });
    return [yard('grass', [900, 900, 0, 0], 'grass'), steps(4, 400, 'chalk'), steps(20, 340, 'steel'), steps(36, 230, 'chalk'), steps(52, 150, 'steel'),
      times(6, post),
      drum(211, 211, 68, 76, 34, 'violet', { ta: 0.3, r: 6 }), ring([...rgb('neon'), 1], [211, 108 * K, 211], 44, 4, { cast: 0 }),
        pot([...rgb('#b79bff'), 1], [211, 158 * K, 211], 4, 42, 34, 3, { shine: 0.7 }), pot([...rgb('#e3d4ff'), 1], [211, 224 * K, 211], 42, 2, 32, 3,
        { shine: 0.7 }),
      ...[[40, 40, 'blossom'], [384, 44, 'lilac'], [40, 380, 'lilac']].map(([a, b, c]) => tree(a, b, c, 0.72)), move(make.rock(), 372, 372, 4),
        ...[[150, 396], [260, 396], [396, 180]].map(([a, b]) => orb(a, b, 4, 22, 22, 24, lit('#c9a8ff')))]; },

  // recycling: in at the funnel as rubbish, out on the belt as something for next year's games
  huishouzhan: () => { const arrows = (x, y) => { const r = hypot(x, y), t = ((atan2(x, y) / PI / 2 * 3 + 3) % 1);
    return r > 0.9 ? 'milk' : t < 0.72 ? abs(r - 0.55) < 0.15 ? 'milk' : 'green' : abs(r - 0.55) < (1 - t) * 1.1 ? 'milk' : 'green'; };
    const teeth = [0, 1, 2].map(i => [block(i * 84, 0, 118, 84, 190, 52, (u, v, y, q) => q[0] > 0.6 ? glow(y, 60) : q[2] > 0.3 ? 'pine' : 'mint',
      { r: 2, ta: 0 }), block(i * 84 - 4, -6, 166, 92, 202, 10, 'forest', { r: 3 })]);
    const bin = (a, b, c) => [block(a, b, 6, 44, 40, 56, c, { ta: -0.12, tb: -0.12, r: 5 }), block(a - 5, b - 5, 60, 54, 50, 10, tone(c, 0.25), { r: 4 })],
      cube = (a, b, z, c) => block(a, b, z, 30, 30, 28, (u, v, y) => (u + y * 2 | 0) % 13 < 3 ? tone(c, 0.3) : c, { r: 4 });
    return [yard('sand', [14, 14, 20, 18], 'grass'), main([storey(252, 190, 6, 114, 'mint', 0, 2, { ledge: 'milk' }),
      move([block(20, -2, 6, 116, 8, 94, (u, v, y) => y > 70 ? (y % 8 < 2 ? 'haze' : 'steel') : glow(y, 80), { r: 2 }),
      plate(198, 4, 20, 96, 12, arrows, { shine: 0.3 })], 0, 190), teeth,
        drum(40, 40, 176, 44, 96, (u, v, y) => y > 70 && y < 86 ? 'coral' : 'ivory', { r: 5 }), ...[0, 1,
          2].map(i => orb(40 - i * 9, 40 - i * 4, 268 + i * 24, 44 + i * 12, 44 + i * 12, 40 + i * 8, ['frost', 'cloud', 'white'][i])),
        drum(190, 96, 176, 86, 56, 'honey', { ta: -0.5, r: 5 }), drum(190, 96, 226, 130, 10, 'sun'),
          ...times(11, i => { const q = i * 2.4, r = 8 + i * 3.6; return block(178 + cos(q) * r, 84 + sin(q) * r, 226 + (11 - i) * 2.4, 25, 25, 21,
          ['azure', 'rose', 'mint', 'lilac', 'cloud', 'coral'][i % 6], { r: 5, tilt: [i * 17, i * 31, 0] }); }),
        ...[0, 1].map(i => block(24 + i * 52, 112, 176, 44, 62, 10, (u, v, y, n) => n[2] > 0.7 && u > 3 && v > 3 && u % 14 > 1.4 && v % 15 > 1.4 ? 'navy'
          : 'cloud', { r: 2 }))], 24, 18, 1.14),
      rod(114, 260, 44, 114, 392, 26, 46, 'slate'), cube(99, 270, 62, 'azure'), cube(99, 318, 58, 'rose'), cube(99, 364, 50, 'sun'),
        ...[0, 1, 2, 3].map(i => cube(40 + i % 2 * 8, 300 + i * 28, i % 2 * 4 + 6, ['sun', 'rose', 'azure', 'lilac'][i])),
      bin(190, 316, 'blue'), bin(250, 316, 'sun'), bin(310, 316, 'coral'), bin(370 - 4, 316, 'green'), lantern(392, 392, 7), bush(392, 60, 'leaf'),
        bush(392, 240, 'grass')]; },

  // the hall of contests, with the cup that all want
  shijieyouxishai: () => { const tent = (u, v) => floor((atan2(v - 168, u - 168) / PI + 1) * 10) % 2 ? 'milk' : 'coral',
    arch = (u, v, y, q) => { if (q[2] > 0.7) return 'ivory'; const t = ((atan2(v - 170, u - 170) / PI + 1) * 11) % 1;
      return y < 12 || y > 100 ? 'sun' : abs(t - 0.5) < 0.3 && y < 62 + cos((t - 0.5) * 5) * 26 ? glow(y, 96) : 'violet'; };
    return [yard('lavender', [14, 14, 14, 14], 'lilac'), drum(205, 190, 6, 340, 112, arch, { r: 6 }), drum(205, 190, 114, 356, 14, 'sun', { r: 5 }),
      drum(205, 190, 126, 336, 96, tent, { ta: 0.66, r: 6 }), drum(205, 190, 218, 124, 26, (u, v, y) => y > 6 && y < 20 ? lit('#ffe7a0') : 'violet', { r: 5 }),
      flood(cup(205, 190, 240, 1.02)),
      ...times(9, i => { const q = i * 0.7 + 0.2; return flags(205 + cos(q) * 168, 190 + sin(q) * 168, 120, 62, ['sun', 'mint', 'azure'][i % 3]);
        }).filter((f, i) => i % 2 == 0),
      block(130, 348, 6, 150, 34, 118, 'violet', { r: 8 }), block(142, 378, 14, 52, 8, 78, (u, v, y) => glow(y, 80), { r: 3 }),
        block(214, 378, 14, 52, 8, 78, (u, v, y) => glow(y, 80), { r: 3 }), plate(204, 384, 96, 62, 10, badge(star, 'sun', 'coral', 'milk')),
      ...[[44, 386], [360, 360]].map(([a, b], i) => [block(a - 4, b, 6, 8, 8, 60, 'slate'), block(a - 44, b - 4, 56, 88, 12, 64, 'violet', { r: 5 }),
        block(a - 37, b + 5, 63, 74, 6, 50, (u, v, y) => hypot(u - 26 - i * 22, y - 24) < 12 ? lit('#ffd76e') : y < 12 ? lit('#7ff0a8')
        : lit(mix('#5b4fd0', '#ff8fb0', u / 74)), { r: 2 })]), bush(392, 60, 'blossom')]; },

  // league hall: friends with a table, then with a roof, at last with two towers
  shanghui: (n = 1) => { const w = [0, 200, 240, 256, 264, 270][n], d = [0, 170, 180, 190, 196, 200][n], c = 'wine', brick = 'salmon',
    crest = badge((x, y) => star(x, y), 'sun', c, 'sun');
    const tower = (a, b, h, roof = c) => move([block(0, 0, 6, 74, 74, h, brick, { r: 5 }), move(pane(20, h - 62, 34, 44, 'ivory'), 0, 74),
      move(turn(pane(20, h - 62, 34, 44, 'ivory')), 74, 0), move(pane(20, h - 150, 34, 44, 'ivory'), 0, 74), block(-6, -6, h, 86, 86, 12, 'ivory', { r: 4 }),
      block(-5, -5, h + 10, 84, 84, 92, roof, { ta: 1, tb: 1, r: 3 }), orb(37, 37, h + 94, 16, 16, 20, 'sun')], a, b);
    const banner = (a, z, h) => block(a, 2, z, 34, 6, h, (u, v, y) => y < 12 - abs(u - 17) * 0.7 ? 'sun' : hypot(u - 17, y - h * 0.6) < 9 ? 'sun'
      : abs(u - 17) > 14 ? 'sun' : c, { r: 2 });
    const hall = n == 1 ? [...times(6, i => drum(w / 2 + cos(i * 1.05) * 92, d / 2 + sin(i * 1.05) * 92, 0, 13, 112, 'wood')),
      drum(w / 2, d / 2, 4, 106, 42, 'oak', { r: 6 }), drum(w / 2, d / 2, 44, 120, 8, 'wood'), ...times(4,
      i => orb(w / 2 + cos(i * 1.6 + 0.6) * 40, d / 2 + sin(i * 1.6 + 0.6) * 40, 50, 16, 16, 20, lit('#ffd98a'))),
      drum(w / 2, d / 2, 108, 236, 86, (u, v) => floor((atan2(v - 118, u - 118) / PI + 1) * 6) % 2 ? 'butter' : c, { ta: 0.9, r: 5 }),
      flags(w / 2, d / 2, 186, 62, 'sun')]
      : [block(-10, -8, 0, w + 20, d + 36, 12, 'chalk', { r: 4 }), storey(w, d, 6, 116, brick, 0, 3, { ledge: 'ivory', wide: 36, high: 60, trim: 'ivory' }),
        move([door(w / 2 - 31, c), pane(22, 38, 44, 60, 'ivory'), pane(w - 66, 38, 44, 60, 'ivory')], 0, d),
        n > 3 ? [storey(w, d, 122, 84, brick, 0, 3, { ledge: 'ivory', wide: 36, trim: 'ivory' }), move([banner(30, 134, 66), banner(w - 64, 134, 66),
          pane(w / 2 - 40, 138, 80, 50, 'ivory', 4)], 0, d)] : [],
        n == 2 ? [gable(w, d, 122, 92, c, brick, 16), plate(w / 2, d + 8, 142, 58, 12, crest)] : n < 5
          ? [gable(w, d, n > 3 ? 206 : 122, 96, c, brick, 14), plate(w / 2, d + 8, (n > 3 ? 206 : 122) + 18, 62, 12, crest)]
          : [top(w, d, 206, c), drum(w / 2, d / 2, 218, 132, 34, (u, v, y) => (atan2(v - 66, u - 66) + 4) % 0.5 < 0.28 && y > 6 && y < 28 ? lit('#ffe7a0')
            : 'ivory', { r: 5 }), orb(w / 2, d / 2, 186, 124, 124, 150, (u, v) => (atan2(v - 62, u - 62) + 4) % 0.52 < 0.06 ? 'honey' : 'sun',
            { shine: 0.6, glow: 0.35 }), flags(w / 2, d / 2, 330, 70, c), plate(w / 2, d + 8, 196, 74, 14, crest, { shine: 0.4 })],
        n == 3 ? tower(w - 60, 10, 236) : [], n > 3 ? [tower(w - 52, -6, n > 4 ? 300 : 280), tower(-22, d - 52, n > 4 ? 268 : 248)] : []];
    return [yard('cream', [16, 16, 30, 24], 'grass'), main(hall, n < 3 ? 50 : 40, n < 3 ? 40 : 24, n == 1 ? 1.24 : 1.12), lantern(120, 386, 7),
      lantern(256, 386, 7), tree(388, 392, 'grove', 0.62), n < 4 ? bush(384, 60, 'leaf') : [], move(make.bed('rose'), 60, 344, 6),
      n > 1 ? move(make.bed('sun'), 318, 330, 6) : [bush(330, 320, 'grass')]]; },

  // ---- These stand from the beginning ----
  // restaurant: the burger is not to scale
  canting: (n = 1) => { const w = [0, 150, 220, 250, 262, 270][n], d = [0, 110, 170, 184, 190, 196][n], c = 'red', up = n > 3 ? 204 : 120;
    return [yard('butter', [18, 18, 26, 24], 'grass'), main([storey(w, d, 6, 112, 'cream', 0, n > 1 ? 2 : 1, { ledge: c }),
      move([n == 1 ? pane(18, 42, w - 36, 48, 'milk', 3) : [door(18, c), pane(98, 34, w - 114, 58, 'milk', 3)],
      awning(n == 1 ? 6 : 90, 98, n == 1 ? w - 12 : w - 98, c, 52)], 0, d),
        n > 3 ? storey(w, d, 118, 86, 'cream', 3, 2, { ledge: c }) : [], top(w, d, up - 2, c), flood(burger(w / 2, d / 2, up + 12,
          [0, 92, 116, 140, 150, 168][n])), n > 2 ? bulbs([0, d + 4, up + 12], [w, d + 4, up + 12], 9, 0) : []], n == 1 ? 90 : 34, n == 1 ? 80 : 26),
      ...[[70, 330], [180, 350], [290, 330], [352, 372], [372, 250]].slice(0, n + 1).map(([a, b], i) => n > 2 && i % 2 == 0
        ? move(grow(make.parasol(i ? 'coral' : 'honey'), 0.82), a, b, 6) : table(a, b)), lantern(392, 392, 7), bush(394, 60, 'leaf'), bush(394, 150, 'grass')];
        },

  // library: built of what it lends; one more volume with each level
  tushuguan: (n = 1) => { const colours = ['salmon', 'sea', 'sun', 'iris', 'cherry', 'jade'], h = 58,
    floors = times(n, i => { const w = 290 - i * 14 - i % 2 * 16, d = 210 - i * 10, a = i % 2 * 18 + i * 4, b = i * 5, c = colours[i + 1];
        return [move([block(0, 0, 0, w, d, h, (u, v, y, q) => q[0] > 0.7 ? (y < 7 || y > h - 8 ? c : y % 6 < 1.5 ? 'sand' : 'ivory') : c, { r: 8 }),
          move(panes(w, 4, 13, 34, 32, tone(c, 0.3)), 0, d), block(w * 0.05, d, 4, 7, 3, h - 8, 'sun', { r: 1 }),
          block(w * 0.93, d, 4, 7, 3, h - 8, 'sun', { r: 1 })], a, b, 112 + i * h)]; }), up = 112 + n * h;
    return [yard('ivory', [16, 16, 28, 24], 'meadow'), main([block(0, 0, 6, 296, 214, 106, (u, v, y, q) => q[0] > 0.7
      ? (y < 9 || y > 96 ? 'brick' : y % 7 < 1.6 ? 'sand' : 'ivory') : 'brick', { r: 9 }), move([door(118, 'bark'), pane(22, 36, 72, 48, 'cream', 3),
      pane(204, 36, 72, 48, 'cream', 3)], 0, 214), floors,
        // the uppermost lies open
        ...[-1, 1].map(s => block(146 + s * 52 - 56 + (n % 2 ? 0 : 8), 30, up + 6, 112, 140, 12, (u, v, y, q) => q[2] > 0.7 && v % 16 < 3 && u > 14 && u < 98
          && v > 18 && v < 124 ? 'haze' : 'milk', { tilt: [0, 0, s * 14], r: 4 })), block(138, 28, up, 16, 146, 14, 'coral', { r: 4 })], 32, 24,
          n > 3 ? 1 : 1.12),
      move(grow(make.bench(), 1.05), 70, 372, 7), book(300, 316, 6, 76, 56, 20, 'azure'), book(306, 320, 26, 66, 50, 18, 'sun'),
        book(304, 318, 44, 58, 48, 17, 'rose'), lantern(196, 392, 7), tree(390, 60, 'leaf', 0.7), bush(30, 330, 'grass', 0.8)]; },

  // hospital: a large heart, and room for more beds
  yiyuan: (n = 1) => { const w = [0, 210, 250, 256, 262, 268][n], d = [0, 160, 180, 190, 196, 200][n], c = 'mint', up = 118 + (n > 2) * 84 + (n > 4) * 80,
    sign = badge(heart, 'cherry', 'milk', 'rose');
    return [yard('cloud', [16, 16, 26, 22], 'grass'), main([storey(w, d, 6, 112, 'white', 0, 3, { ledge: c, wide: 34 }),
      move([door(w / 2 - 31, 'teal'), pane(16, 36, w / 2 - 62, 52), pane(w / 2 + 46, 36, w / 2 - 62, 52), awning(w / 2 - 50, 110, 100, 'rose', 56)], 0, d),
        n > 2 ? storey(w, d, 118, 84, 'white', 4, 3, { ledge: c, wide: 34 }) : [], n > 4 ? storey(w, d, 202, 80, 'white', 4, 3, { ledge: c, wide: 34 }) : [],
          top(w, d, up, c), plate(w / 2, d * 0.62, up + 12, [0, 88, 100, 108, 112, 120][n], 20, sign, { shine: 0.3 }),
        n > 3 ? [drum(w - 58, d - 60, up + 12, 96, 8, (u, v) => { const r = hypot(u - 48, v - 48); return abs(r - 38) < 4 || r < 12 ? lit('#ffe7a0') : 'grey';
          })] : [], n > 1 ? drum(36, 36, up + 12, 48, 40, 'steel') : []]),
      move([grow(make.car('milk', 'van'), 0.84), block(41, -60, 44, 5, 50, 14, 'cherry', { r: 1 }), block(-18, -24, 108, 36, 20, 13, lit('#ff8fa3'), { r: 5 })],
        324, 318, 6), bush(40, 340, 'leaf'), bush(90, 376, 'blossom', 0.8), lantern(168, 392, 7), n < 3 ? tree(388, 50, 'grass', 0.75)
        : bush(394, 60, 'grass')]; },

  // laboratory: the flasks are as high as the house
  shiyanshi: (n = 1) => { const w = [0, 190, 220, 240, 250, 262][n], d = [0, 160, 176, 186, 190, 196][n], c = 'sea';
    return [yard('frost', [16, 16, 24, 20], 'grass'), main([storey(w, d, 6, 112, 'cloud', 0, 2, { ledge: c }),
      move([door(20, c), pane(104, 36, w - 122, 54, 'milk', 3)], 0, d), top(w, d, 118, c),
        n > 3 ? [move([storey(w * 0.6, d * 0.7, 0, 74, 'cloud', 2, 2, { ledge: c, high: 40 }), top(w * 0.6, d * 0.7, 74, c)], 12, 10, 130)] : [],
        flask(n > 3 ? w * 0.32 : 84, n > 3 ? 74 : 86, n > 3 ? 216 : 130, [0, 108, 124, 138, 120, 138][n], '#7df08a'),
          n > 1 ? flask(w - 44, d - 60, 130, 78, '#ff8fd0') : [], n > 2 ? flask(w - 40, 44, 130, 66, '#8fd8ff') : [],
        n > 4 ? [orb(w - 52, d - 66, 176, 0.1, 0.1, 0.1, 'white'), rod(w * 0.32, 74, 372, w - 44, d - 60, 224, 8, [...rgb('#c9ffd0'), 1])] : []]),
      flask(340, 316, 6, 74, '#ffb04a'), n > 1 ? flask(270, 352, 6, 56, '#b48cff') : [], ...[0, 1].map(i => drum(60 + i * 52, 344, 6, 42, 74,
        (u, v, y) => y > 20 && y < 56 ? lit(i ? '#8fd8ff' : '#7df08a', 0.8) : 'steel', { r: 9 })), lantern(200, 392, 7, 'mint'), bush(394, 60, 'leaf'),
        bush(394, 180, 'grass', 0.8)]; },

  // newsstand: small, but it knows everything first
  baokan: (n = 1) => { const w = [0, 150, 180, 210, 236, 256][n], d = [0, 110, 126, 146, 166, 180][n], c = 'honey',
    paper = (u, v, y, q) => y % 11 < 3 || (u + v) % 34 < 3 ? 'ivory' : y > 60 ? 'slate' : 'grey';
    const sheet = (a, b, z, l, h) => flood([block(a, b, z, l, 10, h, (u, v, y, q) => { const t = h - y, x = u / l;
      return q[1] < 0.5 ? 'steel' : t < 6 || x < 0.04 || x > 0.96 ? 'milk' : t < h * 0.26 ? (t > 11 && t < h * 0.26 - 5 && u % 17 > 3 && x > 0.1 && x < 0.9
      ? 'slate' : 'milk')
        : x < 0.5 && t < h * 0.74 ? (hypot(u - l * 0.27, t - h * 0.5) < h * 0.14 ? 'sun' : x < 0.07 || x > 0.46 ? 'milk' : t > h * 0.6 ? 'grass' : 'sky')
          : t % 9 > 5 && x < 0.92 ? 'haze' : 'milk'; }, { r: 2 }),
      block(a + 6, b - 9, z, l - 12, 9, h - 8, (u, v, y) => y % 5 < 1.5 ? 'grey' : 'cloud', { r: 2 }),
        ...[0.15, 0.8].map(x => rod(a + l * x, b - 8, z, a + l * x, b - 46, z, 8, 'slate'))]);
    const rack = (a, b) => [block(a, b, 6, 66, 26, 74, 'wood', { tb: 0.4, r: 4 }), ...times(6, i => block(a + 5 + i % 3 * 20, b + 24 - floor(i / 3) * 4,
      20 + floor(i / 3) * 28, 17, 6, 24, ['rose', 'sun', 'azure', 'mint', 'lilac', 'coral'][i], { r: 1 }))];
    return [yard('ivory', [18, 18, 26, 22], 'meadow'), main([storey(w, d, 6, 108, 'azure', 0, 1, { ledge: c }),
      move([pane(14, 42, w - 28, 48, 'milk', 4), block(8, 0, 30, w - 16, 26, 9, 'oak', { r: 3 }), awning(-2, 96, w + 4, c, 58)], 0, d),
      n > 3 ? storey(w, d, 114, 80, 'azure', 3, 2, { ledge: c }) : [], top(w, d, n > 3 ? 194 : 114, c),
        sheet(w * 0.12, d * 0.6, n > 3 ? 206 : 126, w * 0.76, 64 + n * 12), n > 4 ? dish(w - 30, 30, 206, 60) : []], n < 3 ? 80 : 44, n < 3 ? 70 : 44),
      rack(60, 316), n > 1 ? rack(290, 300) : [], ...times(n + 1, i => block(160 + i * 34, 350 + i % 2 * 10, 6, 28, 36, 12 + i * 5, paper, { r: 2 })),
        move(grow(make.bench(), 1.05), 330, 380, 7), tree(384, 60, 'blossom', 0.8), bush(36, 60, 'leaf'), lantern(120, 392, 7)]; },
});
