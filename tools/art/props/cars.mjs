// Six cars with one build: "run01" comes towards us, "run02" drives away. Who drives is seen through the glass.
import { block, grow, orb, stick, K } from '../solid.mjs';
import { around, chance, film, hinge, tone } from '../joints.mjs';

const { sin, cos } = Math, w = 108, l = 224, big = 1.25, mid = -14;
const looks = {                                  // colour, what is on it, how high the cabin is, and who drives (skin, hair)
  xiaojiaochea: { c: 'coral', stripe: 'milk', high: 38, spoiler: true, who: ['tan', 'raven'] },
  xiaojiaocheb: { c: 'mint', high: 46, bags: ['honey', 'salmon', 'azure'], who: ['fair', 'ginger'] },
  xiaojiaochec: { c: 'azure', stripe: 'cream', high: 50, board: true, who: ['umber', 'blond'] },
  chuzuche: { c: 'sun', taxi: 'dark', high: 46, who: ['olive', 'chestnut'] },
  chuzucheb: { c: 'grove', taxi: 'cream', high: 42, who: ['deep', 'silver'] },
  chuzuchec: { c: 'ivory', taxi: 'iris', high: 46, who: ['fair', 'raven'] },
};
// Everything is told from behind the wheel: y runs forward. `s` is 1 when the car comes, -1 when it goes.
function car({ c, stripe, high, spoiler, bags, board, taxi, who: [skin, hair] }, s) {
  const at = (y, d = 0) => s > 0 ? y : -y - d, slab = (x, y, z, wide, d, h, colour, more) => block(x, at(y, d), z, wide, d, h, colour, more),
    egg = (x, y, ...more) => orb(x, y * s, ...more);
  const rod = (p, q, from, c, to) => stick(c, [p[0], p[2] * K, p[1] * s], [q[0], q[2] * K, q[1] * s], from, to), top = 50 + high, lamp = s > 0 ? 'cream' : 'red';
  const paint = (u, v, z, n) => z < 8 ? 'slate' : stripe && n[2] > 0.6 && Math.abs(Math.abs(u - w / 2) - 11) < 6 ? stripe : taxi && n[2] < 0.6 && z > 19 && z < 31
    ? ((u + v) / 12 | 0) % 2 ? taxi : tone(c, 0.5) : c;
  const pillars = [-1, 1].flatMap(x => [[-1, mid - 66, mid - 46], [1, mid + 66, mid + 42]].map(([, y0, y1]) => rod([x * 46, y0, 50], [x * 38, y1, top - 3], 4, c)));
  const wheel = (x, y, t) => [egg(x, y, 0, 18, 46, 47, 'black'), egg(x + 6, y, 9, 12, 28, 29, 'steel'), ...around(5,
    q => { const r = q + t * 1.257; return stick('cloud', [x + 13, 23.5 * K, y * s], [x + 11.5, (23.5 + cos(r) * 11) * K, y * s + sin(r) * 11], 2.6, 2); })];
  const puff = (y, n) => hinge([-30, -(l / 2 + 8) * s, 16].map(v => v * big), grow([egg(-30, -l / 2 - 8, 8, 17 + n * 4, 17 + n * 4, 16 + n * 4, 'white',
    { glow: 0.6, clear: 0.45 })], big));
  const parts = {
    shadow: [slab(-w / 2, -l / 2, 12, w, l, 44, 0), slab(-42, mid - 56, 50, 84, 112, high, 0)],
    ...(s > 0 && { puffA: puff(0, 0), puffB: puff(0, 1) }),
    seats: [slab(-42, mid - 56, 46, 84, 108, high - 3, 'slate', { r: 12, ta: 0.14, tb: 0.2 })],
    driver: hinge([-18, (mid + 30) * s, 46], [egg(-18, mid + 26, 30, 32, 24, 20, 'violet'), egg(-18, mid + 28, 48, 34, 32, 34, skin),
      egg(-18, mid + 23, 56, 37, 33, 30, hair, { open: [[-16, 60 * K, (mid + 44) * s], [15, 12, 16]] }),
      ...[[-22, 44.5], [-8, 40]].map(([x, y]) => egg(x, mid + y, 61, 5.4, 5, 8.4, 'ink')),
      ...[[-20, 58, -15.5, 55.5], [-15.5, 55.5, -9.5, 57]].map(([x, z, u, w]) => rod([x, mid + 45 - (x + 20) * 0.3, z], [u, mid + 45 - (u + 20) * 0.3, w], 1.1,
        'wine'))]),
    body: [slab(-w / 2 + 5, -l / 2 + 8, 9, w - 10, l - 16, 26, 'slate', { r: 6 }), wheel(-w / 2 + 4, -69, 0), wheel(-w / 2 + 4, 69, 0),
      slab(-w / 2, -l / 2, 14, w, l, 38, paint, { r: 15, shine: 0.4 }), slab(-w / 2 + 7, -l / 2 + 10, 34, w - 14, l - 20, 21,
      (u, v, z, n) => stripe && n[2] > 0.6 && Math.abs(Math.abs(u - w / 2 + 7) - 11) < 6 ? stripe : c, { r: 10, tb: 0.12, ta: 0.1, shine: 0.4 }),
      slab(-45, mid - 64, 50, 90, 128, high - 2, 'glass', { r: 10, ta: 0.16, tb: 0.27, shine: 0.9, glow: 0.3, clear: 0.72 }), pillars,
        rod([46, mid - 2, 50], [39, mid - 2, top - 3], 3.4, c),
      slab(-40, mid - 49, top - 8, 80, 94, 11, stripe ? (u, v, z, n) => Math.abs(Math.abs(u - 40) - 11) < 6 ? stripe : c : c, { r: 5, shine: 0.4 }),
      slab(-w / 2 + 2, l / 2 - 8, 17, w - 4, 13, 11, 'cloud', { r: 5 }), slab(-w / 2 + 2, -l / 2 - 5, 17, w - 4, 13, 11, 'cloud', { r: 5 }),
      ...[-37, 37].map(x => egg(x, s * l / 2 - s * 4, 31, 23, 11, 18, lamp, { glow: 0.6 })), slab(-16, s > 0 ? l / 2 - 1 : -l / 2 - 3, 31, 32, 5, 11,
        s > 0 ? 'slate' : 'milk', { r: 2 }),
      egg(w / 2 + 5, mid + 48, 54, 9, 13, 12, c), slab(w / 2 - 2, mid + 8, 37, 4, 13, 4, 'cloud', { r: 1 }), ...[-69, 69].map(y => egg(w / 2 - 5, y, 8, 13, 60, 52,
        tone(c, -0.12))),
      spoiler ? [slab(-46, -l / 2 + 2, 66, 92, 19, 6, c, { r: 3 }), ...[-34, 28].map(x => slab(x, -l / 2 + 8, 52, 6, 9, 16, 'slate'))] : []].flat(9),
    front: film(2, 4, t => grow(wheel(w / 2 - 6, 69, t), big)), back: film(2, 4, t => grow(wheel(w / 2 - 6, -69, t), big)),
    load: hinge([0, mid * s, top].map(v => v * big), [bags ? [slab(-36, mid - 44, top + 3, 72, 84, 3, 'slate', { r: 1 }),
      slab(-32, mid - 40, top + 6, 62, 36, 22, bags[0], { r: 6 }), slab(-28, mid + 2, top + 6, 52, 32, 17, bags[1], { r: 6 }),
      slab(-16, mid - 34, top + 27, 36, 26, 14, bags[2], { r: 5 }), slab(-8, mid - 42, top + 6, 5, 40, 23, 'brown', { r: 1 })] : [],
      board ? [egg(0, mid, top + 4, 42, 176, 10, (u, v) => Math.abs(u - 21) < 4 ? 'milk' : v > 120 ? 'coral' : 'lemon', { shine: 0.4 }),
        slab(-38, mid - 30, top + 2, 76, 5, 5, 'slate'), slab(-38, mid + 22, top + 2, 76, 5, 5, 'slate')] : [],
      taxi ? [slab(-22, mid - 12, top + 2, 44, 20, 16, (u, v, z, n) => n[2] > 0.6 ? 'ivory' : 'lemon', { r: 5, glow: 0.5 })] : [],
      bags || board || taxi ? [] : [egg(0, mid - 40, top + 2, 9, 26, 8, 'slate')]].flat(9)),
    aerial: hinge([34, (mid - 40) * s, top].map(v => v * big), [rod([34, mid - 40, top - 2], [36, mid - 58, top + 46], 1.1, 'slate'),
      egg(36, mid - 58, top + 44, 8, 8, 9, 'coral')]),
    ...(s < 0 && { puffA: puff(0, 0), puffB: puff(0, 1) }),
  };
  const grown = ['shadow', 'seats', 'body'], inner = ['driver', 'load', 'aerial'];
  for (const part of grown) parts[part] = grow(parts[part], big);
  for (const part of inner) parts[part] = { ...parts[part], shapes: grow(parts[part].shapes, big),
    at: part == 'driver' ? parts[part].at.map(v => v * big) : parts[part].at };
  return parts;
}
// Over small bumps: the body dips and nods, what is on it follows, the aerial whips after it.
const frames = 480, bumps = []; for (let t = 4; t < frames - 22; t += 13 + chance(t) * 16) bumps.push([Math.round(t), 1 + chance(t, 7) * 2.6]);
const track = (late, f) => ['0', ...bumps.flatMap(([t, much], i) => [[t + late, f(much, i)], [t + late + 6,
  f(-much * 0.35, i)]]).filter(([t]) => t < frames - 4).map(([t, v]) => `${t} ${v}`)].join(', ');
const two = v => v.toFixed(1), body = track(0, (m, i) => `0 ${two(m)} ${two(m * (i % 2 ? 0.25 : -0.2))}`), ride = {
  seats: body, body, driver: track(3, (m, i) => `${two(m * 0.3)} ${two(m * 1.5)} ${two(m * (i % 3 - 1))}`),
    load: track(2, (m, i) => `0 ${two(m * 1.6)} ${two(m * (i % 2 ? 0.5 : -0.4))}`), aerial: track(4, m => `0 ${two(m)} ${two(-m * 5)}`) };
const smoke = (late, way) => { const keys = []; for (let t = late; t < frames - 40; t += 44) keys.push(`${t} 0 0 0 .3 .3`, `${t + 16} ${14 * way} ${7 * way + 5} 0 1 1`,
  `${t + 36} ${34 * way} ${17 * way + 12} 0 0 0`, `${t + 42} 0 0 0 0 0`); return `0 0 0 0 0 0, ${keys.join(', ')}`; };
export default {
  car: { instead: { 'car/coral': ['xiaojiaochea', 'stand'], 'car/mint': ['xiaojiaocheb', 'stand'], 'car/milk': ['chuzuchec', 'stand'] }, fine: 0.85, skins: looks,
    views: { front: look => car(look, 1), rear: look => car(look, -1) },
    moves: { run01: { view: 'front', frames, ...ride, puffA: smoke(2, 1), puffB: smoke(24, 1) }, run02: { view: 'rear', frames, ...ride, puffA: smoke(2, -1),
      puffB: smoke(24, -1) } , stand: { view: 'front', frames: 60, driver: '0 0 0 0 0 0', puffA: '0 0 0 0 0 0', puffB: '0 0 0 0 0 0', front0: '0',
        front1: '0 0 0 0 0 0', back0: '0', back1: '0 0 0 0 0 0' } } },
};
