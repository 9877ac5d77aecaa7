// Shapes with edges: flat ones cut out along a line, and stones cut by planes.
import { box, other, pot, stick } from './solid.mjs';

const { hypot, min, max, abs, floor, sin, cos, PI } = Math;

// A line as in SVG: M, L, H, V, Q, C and z, in capitals, becomes its corners.
export function line(text) {
  const points = []; let x = 0, y = 0;
  for (const [, letter, rest] of text.matchAll(/([MLHVQC])([^MLHVQCz]*)/g)) {
    const n = (rest.match(/-?[\d.]+/g) ?? []).map(Number), take = { M: 2, L: 2, H: 1, V: 1, Q: 4, C: 6 }[letter];
    for (let i = 0; i < n.length; i += take) {
      const v = n.slice(i, i + take), from = [x, y];
      if (letter == 'H') x = v[0]; else if (letter == 'V') y = v[0]; else [x, y] = v.slice(-2);
      const curve = letter == 'Q' ? [from, v.slice(0, 2), [x, y]] : letter == 'C' ? [from, v.slice(0, 2), v.slice(2, 4), [x, y]] : 0, steps = curve ? 14 : 1;
      for (let k = 1; k <= steps; k++) points.push(curve ? bend(curve, k / steps) : [x, y]);
    }
  }
  return points;
}
const bend = (p, t) => p.length == 1 ? p[0] : bend(p.slice(1).map((q, i) => [0, 1].map(n => p[i][n] + (q[n] - p[i][n]) * t)), t);
export const around = (n, f) => Array.from({ length: n }, (_, i) => f(i / n * 2 * PI, i));
export const star = (n = 5, inner = 0.5) => around(n * 2, (a, i) => [sin(a) * (i % 2 ? inner : 1), -cos(a) * (i % 2 ? inner : 1)]);
export const twin = points => [...points, ...points.filter(([x]) => x).map(([x, y]) => [-x, y]).reverse()];      // the other half of a line down the middle

function distance(points, x, y) {                // to a closed line, less than 0 inside
  let d = 1e9, inside = false;
  for (let i = 0, j = points.length - 1; i < points.length; j = i++) {
    const [ax, ay] = points[i], [bx, by] = points[j], ex = bx - ax, ey = by - ay, wx = x - ax, wy = y - ay;
    const t = min(1, max(0, (wx * ex + wy * ey) / (ex * ex + ey * ey || 1)));
    d = min(d, (wx - ex * t) ** 2 + (wy - ey * t) ** 2);
    if (ay > y != by > y && x < ex * (y - ay) / ey + ax) inside = !inside;
  }
  return Math.sqrt(d) * (inside ? -1 : 1);
}
// What is cut out along a line (y down, as in SVG), `high` from top to bottom and `thick`. `round` softens its edge; it swells towards its middle
// as steep as `rise` and up to `crest` from the edge, or as a soft `dome`. `hole` is a line too.
export function plate(colour, at, points, high, thick, { rise = 0, crest = 9, dome, round = 1.5, hole, ...more } = {}) {
  const xs = points.map(p => p[0]), ys = points.map(p => p[1]), [left, right, top, low] = [min(...xs), max(...xs), min(...ys), max(...ys)], half = (low - top) / 2;
  const fit = list => list.map(([x, y]) => [(x - (left + right) / 2) / half, ((top + low) / 2 - y) / half]), shape = fit(points), gap = hole && fit(hole);
  // The distance to the line is measured once, on a grid.
  const n = 96, m = n + 1, wide = (right - left) / 2 / half, room = max(wide, 1) * 1.08, step = room * 2 / n; let field;
  const measure = () => Float32Array.from({ length: m * m }, (_, k) => {
    const x = k % m * step - room, y = floor(k / m) * step - room, d = distance(shape, x, y); return gap ? max(d, -distance(gap, x, y)) : d;
  });
  const edge = (x, y) => {
    field ??= measure();
    const X = min(n - 0.001, max(0, (x + room) / step)), Y = min(n - 0.001, max(0, (y + room) / step)), i = floor(X), j = floor(Y), a = X - i, b = Y - j, o = j * m + i;
    return (field[o] * (1 - a) + field[o + 1] * a) * (1 - b) + (field[o + m] * (1 - a) + field[o + m + 1] * a) * b + max(0, abs(x) - room, abs(y) - room);
  };
  const r = round * 2 / high, flat = thick / high, pace = 1 / hypot(1, rise);
  const swell = d => { const deep = min(1, max(0, -d / crest)); return rise * (dome ? crest * deep * (1 - deep / 2) : min(-d, crest)); };
  const far = (x, y, z) => { const d = edge(x, y), p = d + r, q = (abs(z) - flat - swell(d)) * pace + r; return hypot(max(p, 0), max(q, 0)) + min(max(p, q), 0) - r; };
  return other(colour, at, [wide * high / 2, high / 2, thick / 2 + rise * min(crest, 0.6) * high / 2], far, { cut: [points, high, thick, rise, crest, dome, round, hole], ...more });
}
// A stone: what lies behind all planes, each a direction and its distance from the middle.
export function stone(colour, at, wide, high, planes, round = 0.02, more) {
  const list = planes.map(([x, y, z, d]) => { const l = hypot(x, y, z); return [x / l, y / l, z / l, d / l]; });
  const far = (x, y, z) => { let most = -9; for (const [a, b, c, d] of list) most = max(most, a * x + b * y + c * z - d); return most - round; };
  return other(colour, at, [wide / 2, high / 2, wide / 2], far, { cut: list, ...more });
}
export const wire = (colour, points, r, more) => points.slice(1).map((p, i) => stick(colour, points[i], p, r, r, more));
export const disc = (colour, at, r, thick, round = 2, more) => pot(colour, at, r, r, thick / 2, round, { tilt: [90, 0, 0], ...more });               // faces us
export const slab = (colour, at, wide, high, deep, round = 2, more) =>
  box(colour, at, [wide / 2, high / 2, deep / 2], min(round, wide / 2, high / 2, deep / 2), more);

const axes = angles => { const [sa, sb, sc] = angles.map(v => sin(v * PI / 180)), [ca, cb, cc] = angles.map(v => cos(v * PI / 180));
  return [[cb * cc, cb * sc, -sb], [sa * sb * cc - ca * sc, sa * sb * sc + ca * cc, sa * cb], [ca * sb * cc + sa * sc, ca * sb * sc - sa * cc, ca * cb]]; };
const flip = ([x, y, z]) => [-x, y, z], mirrored = s => ({ ...s, pair: false, at: flip(s.at), ...s.to && { to: flip(s.to) }, ...s.open && { open: [flip(s.open[0]), s.open[1]] },
  ...s.tilt && { tilt: [s.tilt[0], -s.tilt[1], -s.tilt[2]] } });
// A whole recipe turned (in degrees, as `tilt` does), grown and moved. A colour that is a function stays as it lay.
export function lean(list, tilt, k = 1, [x, y, z] = [0, 0, 0]) {
  const way = axes(tilt), to = p => [0, 1, 2].map(i => way[0][i] * p[0] + way[1][i] * p[1] + way[2][i] * p[2]);
  const put = p => { const [a, b, c] = to(p); return [a * k + x, b * k + y, c * k + z]; }, grown = list => list.map(v => v * k);
  return [list].flat(9).flatMap(s => s.pair ? [{ ...s, pair: false }, mirrored(s)] : s).map(s => {
    const { colour, open, round, blend, paint } = s, [p, q, t] = axes(s.tilt ?? [0, 0, 0]).map(to), turned = s.is != 'stick' && (tilt.some(v => v) || s.tilt);
    return { ...s, at: put(s.at), size: grown(s.size), ...s.to && { to: put(s.to) }, ...round && { round: round * k }, ...blend && { blend: blend * k },
      ...open && { open: [put(open[0]), grown(open[1])] }, ...paint > 0 && paint !== true && { paint: paint * k },
      ...colour.call && k != 1 && { colour: (u, v, w, n) => colour(u / k, v / k, w / k, n) },
      ...turned && { tilt: [Math.atan2(q[2], t[2]), Math.asin(min(1, max(-1, -p[2]))), Math.atan2(p[1], p[0])].map(v => v * 180 / PI) } };
  });
}
// From where to where a recipe reaches.
export function reach(list) {
  const ends = [list].flat(9).filter(s => !s.paint).flatMap(({ is, at, to, size: [a, b, c], tilt = [0, 0, 0] }) => {
    const way = axes(tilt), r = is == 'stick' ? [a, a, a] : is == 'ring' ? [a + b, b, a + b] : is == 'pot' ? [max(a, c), b, max(a, c)] : [a, b, c];
    const far = [0, 1, 2].map(i => is == 'box' || is == 'other' ? way.reduce((sum, v, n) => sum + abs(v[i]) * r[n], 0) : hypot(...way.map((v, n) => v[i] * r[n])));
    return [at, to ?? at].flatMap(p => [p.map((v, i) => v - far[i]), p.map((v, i) => v + far[i])]);
  });
  return [min, max].map(most => [0, 1, 2].map(i => most(...ends.map(p => p[i]))));
}
// So that several pictures fit each other: each shows this part (left, bottom, width, height), or as much as a whole recipe needs.
export const framed = (room, make, view) => Object.assign(make, { room, view });
