// What stands in the streets of the district, and what comes and goes on its plots.
import { block, orb, drum, ring, stick, icon, print, move, turn, grow, K } from './solid.mjs';
import { mix, rgb } from './colours.mjs';
import { make, size, pic, noise, tone, planks } from './things.mjs';
import { F } from './houses.mjs';

const { PI, abs, atan2, cos, floor, hypot, sin } = Math, times = (n, f) => Array.from({ length: n }, (_, i) => f(i)), lit = (c, much = 1) => [...rgb(c), much];
const rod = (a, b, z, a1, b1, z1, thick, c, more) => stick(c, [a, z * K, b], [a1, z1 * K, b1], thick / 2, thick / 2, more);
const party = ['#ffd98a', '#ff9fae', '#9fe8ff', '#c6f59a', '#e0b8ff'], bulb = (a, b, z, i = 0, s = 13) => orb(a, b, z, s, s, s + 2, lit(party[i % 5]),
  { cast: 0 });
const chain = ([a, b, z], [a1, b1, z1], n, sag, s) => times(n, i => { const t = (i + 0.5) / n; return bulb(a + (a1 - a) * t, b + (b1 - b) * t,
  z + (z1 - z) * t - sag * (1 - (2 * t - 1) ** 2), i, s); });

Object.assign(make, {
  tram: (c = 'coral', rear) => [block(-54, -168, 14, 108, 336, 112, (u, v, y, n) => { const x = n[0] > abs(n[1]) ? v : u, m = n[0] > abs(n[1]) ? 42 : 54;
    return n[2] > 0.6 ? 'ivory' : y < 8 ? 'slate' : y < 44 || y > 98 ? (y > 38 && y < 44 ? 'ivory' : c)
      : x % m < 6 ? 'ivory' : lit(mix('#ffcf74', '#fff2b8', (y - 44) / 54)); }, { r: 16, shine: 0.2 }), block(-44, -150, 124, 88, 300, 12, 'ivory', { r: 5 }),
        ...[-96, 96].flatMap(b => [orb(46, b - 26, 0, 18, 36, 38, 'dark'), orb(46, b + 26, 0, 18, 36, 38, 'dark')]),
    ...[-34, 34].map(a => orb(a, 166, 34, 18, 10, 18, lit(rear ? '#ff8d7d' : '#fff6cf'))), block(-30, 164, 104, 60, 8, 16, lit('#ffd98a'), { r: 3 }),
      rod(0, -40, 134, 0, 30, 176, 5, 'slate'), rod(-30, 30, 176, 30, 30, 176, 5, 'slate')],
  auto: (c, kind, rear) => grow(make.car(c, kind, rear), 0.96).map(s => s.glow == 0.5 ? { ...s, glow: 1 } : s),
  // lights across a street, from one pole to another
  garland: (l = 300) => [...[0, l].flatMap(a => [drum(a, 0, 0, 26, 10, 'stone', { ta: 0.4 }), drum(a, 0, 6, 8, 186, 'slate'), bulb(a, 0, 190, 0, 22)]),
    ...chain([0, 0, 188], [l, 0, 188], floor(l / 24), 46, 15), rod(0, 0, 190, l * 0.25, 0, 160, 2, 'slate'),
    rod(l * 0.25, 0, 160, l * 0.5, 0, 146, 2, 'slate'), rod(l * 0.5, 0, 146, l * 0.75, 0, 160, 2, 'slate'), rod(l * 0.75, 0, 160, l, 0, 190, 2, 'slate')],
  booth: (c = 'coral', one = 'berry', two = 'cake') => [make.stall(c, one, two).map(s => s.picture ? { ...s, glow: 0.5 } : s),
    chain([-98, 50, 132], [98, 50, 132], 9, 8, 12), orb(0, -20, 104, 26, 26, 30, lit('#ffe7a0'), { cast: 0 })],
  lampion: (c = 'coral') => [drum(0, 0, 0, 24, 10, 'stone', { ta: 0.4 }), drum(0, 0, 6, 8, 150, 'bark'), rod(0, 0, 152, 26, 0, 158, 5, 'bark'),
    orb(26, 0, 106, 40, 40, 44, (u, v, y) => y < 6 || y > 38 ? 'wood' : lit(mix(c, '#ffe7a0', 0.45)))],
  parapet: (l = 260) => [block(0, -8, 0, l, 16, 30, (u, v, y) => u % 44 < 2 ? 'grey' : 'cloud', { r: 4 }), block(-3, -11, 28, l + 6, 22, 8, 'chalk', { r: 3 }),
    ...[0, l].flatMap(a => [block(a - 13, -13, 0, 26, 26, 46, 'cloud', { r: 4 }), orb(a, 0, 44, 26, 26, 30, lit('#ffe7a0'))])],
  barge: (c = 'coral') => [block(-44, -110, 0, 88, 220, 30, (u, v, y) => y > 22 ? 'milk' : c, { r: 18, ta: -0.1, tb: -0.06 }),
    block(-34, -92, 26, 68, 184, 5, planks('oak', 17)), block(-28, -70, 30, 56, 84, 44, (u, v, y, n) => { const x = n[0] > n[1] ? v : u;
      return n[2] > 0.6 ? c : y > 12 && y < 36 && x % 28 > 6 ? lit('#ffdf8e') : 'milk'; }, { r: 5 }), block(-33, -75, 72, 66, 94, 8, tone(c, 0.2), { r: 4 }),
        ...chain([0, 90, 84], [0, 20, 82], 4, 6), rod(0, 92, 28, 0, 92, 92, 5, 'bark')],
  // The game turns it: spokes and gondolas go between the two halves.
  wheel: part => { const r = 158, up = 216, legs = s => [-96, 96].map(a => rod(a, s * 34, 0, 0, s * 14, up, 15, 'milk')), rim = b => ring('lilac',
    [0, up * K, b], r, 5, { tilt: [90, 0, 0] }); return part != 'front' ? [...legs(-1), rim(-13), block(-120, -60, 0, 240, 130, 12, 'lavender', { r: 6 })]
    : [...legs(1), rim(13), ...times(30, i => bulb(sin(i * PI / 15 + 0.1) * r, 18, up + cos(i * PI / 15 + 0.1) * r / K - 7, i, 15)),
      orb(0, 0, up - 22, 44, 60, 46, lit('#ffe29a')), block(70, 50, 12, 56, 44, 60, 'coral', { r: 5 }), block(76, 90, 34, 44, 6, 26, lit('#ffe29a'), { r: 2 }),
      block(64, 44, 70, 68, 56, 10, 'milk', { r: 4 })]; },
  gondola: (c = 'coral') => [block(-28, -22, -56, 56, 44, 42, (u, v, y, n) => n[2] < 0.6 && y > 14 && y < 36 && (n[0] > n[1] ? v : u) % 28 > 5
    ? lit('#ffe29a') : c, { r: 10 }), block(-32, -26, -16, 64, 52, 9, 'milk', { r: 4 })],
  bandstand: () => [drum(0, 0, 0, 230, 26, (u, v, y) => y > 18 ? 'oak' : 'ivory', { r: 5 }), ...times(8,
    i => drum(cos(i * PI / 4) * 98, sin(i * PI / 4) * 98, 24, 11, 116, 'milk')), drum(0, 0, 134, 226, 12, 'milk'),
    drum(0, 0, 142, 240, 74, (u, v) => floor((atan2(v - 120, u - 120) / PI + 1) * 8) % 2 ? 'milk' : 'lilac', { ta: 0.9, r: 4 }),
    ...times(16, i => bulb(cos(i * PI / 8) * 112, sin(i * PI / 8) * 112, 126, i)), orb(0, 0, 104, 30, 30, 34, lit('#ffe7a0')),
      orb(0, 0, 208, 20, 20, 24, 'sun')],
  piano: () => [block(-50, -30, 26, 100, 66, 28, 'dark', { r: 12 }), block(-46, 30, 34, 92, 20, 8, u => u % 9 < 2 ? 'dark' : 'milk', { r: 1 }),
    ...[[-40, -20], [40, -20], [0, 30]].map(([a, b]) => drum(a, b, 0, 8, 28, 'dark')), block(-46, -28, 54, 92, 8, 44, 'dark', { tilt: [-24, 0, 0], r: 3 })],
  spray: (kind = 'large', step = 1) => { const big = kind == 'large', r = big ? 72 : 34, n = big ? 12 : 8, high = big ? 150 : 74, foot = big ? 42 : 26,
    c = lit('#dff6ff', 0.7);
    return [big ? [drum(0, 0, 0, 290, 12, 'chalk', { r: 5 }), drum(0, 0, 8, 250, 32, 'cloud', { r: 8 }),
      drum(0, 0, 34, 218, 8, (u, v) => abs((hypot(u - 109, v - 109) - step * 9) % 36) < 5 ? 'ice' : lit('#6fd0f0', 0.5), { r: 1, shine: 0.4 }),
      drum(0, 0, 30, 44, 60, 'cloud', { ta: 0.3 }), drum(0, 0, 82, 122, 20, 'cloud', { ta: -0.2, r: 7 }), drum(0, 0, 100, 112, 5, lit('#8fdcf5', 0.6)),
      orb(0, 0, 96, 30, 30, 60, c)]
        : [drum(0, 0, 0, 150, 26, 'cloud', { r: 7 }), drum(0, 0, 20, 124, 9, (u, v) => abs((hypot(u - 62, v - 62) - step * 8) % 32) < 4 ? 'ice'
          : lit('#6fd0f0', 0.5), { r: 1, shine: 0.4 }), ring('azure', [0, 46 * K, 0], 22, 9, { tilt: [90, 0, 40] }), orb(6, 20, 52, 16, 12, 18, 'milk'),
          orb(0, 0, 62, 26, 26, 22, 'azure')],
      ...times(n, i => times(3, m => { const t = (m + step / 4) / 3, q = i * 2 * PI / n; return orb(cos(q) * r * (0.25 + t * 0.9),
        sin(q) * r * (0.25 + t * 0.9), foot + (high - foot) * (0.55 + 1.3 * t - 1.85 * t * t), 15 - m * 2, 15 - m * 2, 20, c, { cast: 0 }); }))]; },
  balloons: () => [block(-26, -18, 16, 52, 36, 34, 'rose', { r: 5 }), orb(28, 0, 0, 12, 34, 36, 'dark'), orb(-28, 0, 0, 12, 34, 36, 'dark'),
    ...times(9, i => { const a = cos(i * 2.4) * (12 + i * 3), b = sin(i * 2.4) * (12 + i * 3), z = 116 + noise(i, 3) * 54;
    return [rod(0, 0, 48, a, b, z, 1.6, 'cloud'), orb(a, b, z, 34, 34, 42, ['coral', 'sun', 'mint', 'azure', 'pink', 'lilac'][i % 6],
      { shine: 0.6, glow: 0.3 })]; })],
  posters: (c = 'violet') => [drum(0, 0, 0, 70, 10, 'stone'), drum(0, 0, 8, 60, 116, (u, v, y) => { const t = ((atan2(v - 30, u - 30) / PI + 1) * 3) % 1,
    i = floor((atan2(v - 30, u - 30) / PI + 1) * 3); return t < 0.08 || y < 14 || y > 104 ? c : hypot(t - 0.5, (y - 66) / 60) < 0.22 ? 'sun'
    : lit(['rose', 'azure', 'mint'][i % 3], 0.4); }),
    drum(0, 0, 122, 76, 12, c, { r: 5 }), orb(0, 0, 126, 60, 60, 40, tone(c, 0.2)), bulb(0, 0, 158, 0, 16)],
  bikes: () => times(3, i => { const b = i * 26 - 26, c = ['coral', 'teal', 'sun'][i]; return [...[-30,
    30].map(a => ring('dark', [a, 20 * K, b], 17, 3, { tilt: [90, 0, 0] })), rod(-30, b, 20, -4, b, 52, 5, c), rod(-4, b, 52, 26, b, 54, 5, c),
    rod(-4, b, 24, 26, b, 54, 5, c), rod(30, b, 20, 24, b, 66, 5, c), rod(24, b - 12, 66, 24, b + 12, 66, 4, 'dark'), orb(-8, b, 52, 20, 12, 9, 'dark')]; }),

  // ---- Plots: free, being built on, closed. All lie on a floor of their own ----
  ground_floor: () => [block(5, 5, 0, F - 10, F - 10, 8, (u, v, w, n) => { const x = Math.min(u, F - 10 - u), y = Math.min(v, F - 10 - v);
    if (n[2] < 0.7) return 'chalk';
    return x < 8 || y < 8 ? 'chalk' : x > 26 && y > 26 && (x < 36 || y < 36) && (x < 36 ? v : u) % 62 < 38 ? 'milk' : noise(u / 44 | 0, v / 44 | 0) < 0.3
      ? tone('meadow', -0.05) : 'meadow'; }, { r: 14 })],
  hoarding: () => { const side = (l, seed) => [block(0, 0, 6, l, 9, 92, (u, v, y, n) => { const i = floor(u / 62);
    return u % 62 < 3 ? 'wood' : y > 80 ? 'sun' : y > 24 && y < 72 && u % 62 > 12 && u % 62 < 50 && noise(i, seed) > 0.45
    ? ['rose', 'azure', 'mint', 'butter', 'lilac'][i % 5] : 'oak'; }, { r: 2 }), ...times(3, i => bulb(30 + i * (l - 60) / 2, 4, 96, i, 16))];
    return [move(side(F - 60, 1), 30, 24), move(turn(side(F - 60, 2)), 24, 30), move([...[-60, 48].map(a => block(a, -6, 0, 12, 12, 70, 'bark')),
      block(-86, -8, 56, 172, 14, 112, 'wood', { r: 7 }), block(-76, 4, 66, 152, 6, 92, print(u => lit('cream', 0.35), pic.hammer, 36, 6, 80), { r: 3 }),
      ...[-60, 0, 60].map((a, i) => bulb(a, 2, 168, i, 15))], 211, 200, 6), move(make.bricks(), 100, 110, 6), move(make.bricks(), 300, 120, 6),
      move(make.cone(), 330, 330, 6), move(make.cone(), 110, 350, 6), move(make.barrier(), 220, 376, 6)]; },
  // where elbow and bucket are
  excavator: (step = 1) => { const [up, out] = [[206, 96], [190, 60], [176, 30], [196, 72]][step - 1], far = 196 + step % 2 * 10;       // where elbow and bucket are
    const track = b => block(-78, b - 20, 0, 156, 40, 42, (u, v, y, n) => n[2] > 0.5 || n[0] > 0.5 ? (u % 14 < 5 ? 'slate' : 'dark')
      : hypot(u % 31 - 15, y - 21) < 10 ? 'steel' : 'dark', { r: 18 });
    const cab = (u, v, y, n) => n[2] > 0.6 || y < 12 || y > 55 || (n[0] > n[1] ? v : u) < 6 ? 'sun' : lit('#ffeeb8', 0.85);
    return [track(-44), track(44), drum(0, 0, 36, 84, 16, 'slate'), block(-72, -52, 50, 128, 104, 42, (u, v, y) => y < 9 ? 'slate' : 'sun', { r: 9 }),
      block(-92, -46, 54, 30, 92, 46, 'slate', { r: 10 }), block(-66, -48, 88, 66, 52, 22, 'gold', { r: 7 }), drum(-50, -34, 108, 12, 26, 'steel'),
      block(-8, 2, 90, 58, 50, 64, cab, { r: 8 }), orb(8, 20, 150, 18, 18, 18, lit('#ff9d5c')),
      rod(44, -26, 84, 118, -26, up, 26, 'sun'), rod(118, -26, up, far, -26, out + 40, 20, 'gold'), rod(60, -26, 84, 112, -26, up - 44, 9, 'steel'),
      orb(104, -42, up - 16, 30, 32, 34, 'slate'), block(far - 30, -52, out - 22, 56, 52, 46, (u, v, y) => y > 38 ? 'steel' : 'slate', { ta: -0.3, r: 9 }),
    ].map(s => ({ glow: 0.3, ...s })); },
  wajueji: (step = 1) => [...times(7, i => orb(110 + i * 33, 262 + noise(i, 2) * 54, -8, 90, 80, 50 + noise(i, 5) * 34, i % 2 ? '#a0714a' : '#b98756')),
    block(60, 50, 0, 290, 190, 5, '#a0714a', { r: 3 }), move(grow(make.excavator(step), 1.12), 140, 146, 4),
    ...[[90, 360], [330, 360]].map(([a, b]) => move(make.barrier(), a, b)), ...[[380, 300], [210, 380]].map(([a, b]) => move(make.cone(), a, b))],
  done_01: () => [...times(4, i => [block(22 + i * 120, 336, 0, 10, 10, 250, 'sun', { r: 2 }), i < 3
    ? [84, 164].map(z => rod(27 + i * 120, 346, z, 147 + i * 120, 346, z + 76, 6, 'honey')) : []]), ...[80, 160,
    238].map(z => block(16, 320, z, 384, 36, 9, planks('oak', 18))), ...times(4, i => [block(372, 22 + i * 104, 0, 10, 10, 250, 'sun', { r: 2 })]),
    ...[80, 160, 238].map(z => block(360, 16, z, 36, 330, 9, planks('oak', 18))),
    move(make.cone(), 90, 392), move(make.cone(), 330, 392), move(make.barrier(), 210, 396), icon(130, 346, 89, 56, pic.hammer),
      ...times(8, i => bulb(40 + i * 48, 350, 250, i, 16))],
  done_02: () => [...times(4, i => [block(22 + i * 120, 18, 0, 10, 10, 330, 'honey', { r: 2 }), block(16, 22 + i * 104, 0, 10, 10, 330, 'honey', { r: 2 })]),
    ...[160, 240, 318].flatMap(z => [block(16, 10, z, 384, 30, 9, planks('oak', 18)), block(10, 16, z, 30, 330, 9, planks('oak', 18))])],
  event_2: () => [...times(3, i => move(make.barrier(), 74 + i * 136, 402)), ...times(2, i => move(turn(make.barrier()), 402, 110 + i * 150)),
    move([...[-74, 62].map(a => block(a, -6, 0, 12, 12, 60, 'bark')), block(-96, -8, 44, 192, 14, 96, 'coral', { r: 9 }),
    block(-86, 4, 54, 172, 6, 76, print(print((u, v, y) => (u + y) % 40 < 20 && (y < 11 || y > 65) ? lit('dark', 0.2) : lit('lemon', 0.5), pic.lock, 18, 10,
    56), pic.sign, 96, 10, 56), { r: 4 })], 214, 352),
    move(make.cone(), 30, 360), move(make.cone(), 360, 360)],
  event_1: () => [block(2, 2, 0, F - 4, F - 4, 5, (u, v) => (u + v) % 60 < 30 && (u < 26 || v < 26 || u > F - 30 || v > F - 30) ? 'dark' : u < 26 || v < 26
    || u > F - 30 || v > F - 30 ? 'lemon' : 'grey', { r: 10 })],
});
Object.assign(make, { elm: make.tree, poplar: make.tall, spruce: make.fir });
Object.assign(size, { booth: 1.08, barge: 1.1, elm: 0.95, poplar: 0.92, spruce: 0.95 });
