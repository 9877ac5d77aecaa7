// Countries seen from the air, as soft models of clay: land, mountains, water and roads under the light of solid.mjs.
// All places are points of the picture, from its upper left corner; the ground lies half as deep as it is wide.
import { rgb } from './colours.mjs';

const { abs, max, min, hypot, floor, sin, cos, atan2, sqrt } = Math;
const clamp = v => max(0, min(1, v)), ease = t => (t = clamp(t)) * t * (3 - 2 * t), blend = (a, b, k) => a + (b - a) * k;
const cell = (i, j, seed) => { let n = Math.imul(i, 374761393) + Math.imul(j, 668265263) + Math.imul(seed, 1274126177); n = Math.imul(n ^ n >>> 13, 1274126177);
  return ((n ^ n >>> 16) >>> 0) / 4294967296; };
export function noise(x, y, seed = 0) {          // soft hills from 0 to 1, one for each unit
  const i = floor(x), j = floor(y), u = ease(x - i), v = ease(y - j);
  return blend(blend(cell(i, j, seed), cell(i + 1, j, seed), u), blend(cell(i, j + 1, seed), cell(i + 1, j + 1, seed), u), v);
}
const melt = (a, b, k) => { const t = max(0, k - abs(a - b)) / k; return max(a, b) + t * t * k / 4; };
function along(list, x, y) {                     // how far from a line of points
  let d = 1e9;
  for (let i = 0; i + 3 < list.length; i += 2) { const [a, b, c, e] = [list[i], list[i + 1] * 2, list[i + 2], list[i + 3] * 2], p = c - a, q = e - b,
    t = clamp(((x - a) * p + (y - b) * q) / (p * p + q * q + 1e-9)); d = min(d, hypot(x - a - p * t, y - b - q * t)); }
  return d;
}
const four = (list, draw) => { for (let i = 0; i + 3 < list.length; i += 4) draw(list[i], list[i + 1] * 2, list[i + 2], list[i + 3]); };

// What a place is like: high (points above the sea), coast (points to the sea, below 0 in it), wet (inside a lake or river), road.
export function shape({ land, peak = [], hill = [], lake = [], river = [], road = [], square = [], seed = 1, steps = 0, rise = 13, crater = 999 }) {
  return (x, row) => {
    const y = row * 2, n = noise(x / 46, y / 46, seed), fine = noise(x / 17, y / 17, seed + 1); let coast = -999;
    four(land, (cx, cy, rx, ry) => { ry *= 2; coast = melt(coast, (1 - hypot((x - cx) / rx, (y - cy) / ry)) * min(rx, ry), 70); });
    coast += (n - 0.5) * 34 + (fine - 0.5) * 9;
    let high = coast < 0 ? max(-14, coast * 0.5) : 1.4 * ease(coast / 4) + coast * 0.05 + ease((coast - 9) / 9) * rise;
    const inland = ease((coast - 12) / 34); let up = 0;
    high += inland * (noise(x / 90, y / 90, seed + 2) - 0.3) * 10;
    four(hill, (cx, cy, r, h) => { const t = clamp(1 - hypot(x - cx, y - cy) / r); up = melt(up, h * t * t * (3 - 2 * t), 9); });
    four(peak, (cx, cy, r, h) => {
      const a = atan2(y - cy, x - cx), far = hypot(x - cx, y - cy) * (1 + 0.13 * sin(a * 5 + cx) + 0.08 * sin(a * 9 + cy)) + (fine - 0.5) * 9,
        t = clamp(1 - far / r);
      up = melt(up, h * (0.45 * t + 0.55 * t * t), 7);
    });
    if (up > crater) up = crater - (up - crater) * 0.6;
    if (steps) up = blend(up, steps * (floor(up / steps) + ease((up / steps % 1 - 0.7) / 0.3)), 0.95);
    high += up * min(1, inland + 0.15);
    let wet = river.length ? 6.5 + n * 4 - along(river, x, y) : -99;
    four(lake, (cx, cy, rx, ry) => { ry *= 2; wet = melt(wet, (1 - hypot((x - cx) / rx, (y - cy) / ry)) * min(rx, ry) + (fine - 0.5) * 8, 12); });
    let way = 99; for (const r of road) way = min(way, along(r, x, y));
    for (const [a, b] of square) way = min(way, hypot(x - a, y - b * 2) - 15);
    if (coast > 14) high = blend(high, rise + 2.5, max(ease((44 - way) / 38), ease((wet + 50) / 44)));          // level along roads and water
    if (wet > -6 && way > 6 && coast > 0) high -= 4 * ease((wet + 6) / 6);
    return { high, coast, wet: coast < 4 ? -99 : wet, way, up };
  };
}

// ---- The light of solid.mjs: a sun to the upper left, shadows that grow richer, not greyer ----
const SUN = [-0.62, -0.36, 0.7];                 // towards the sun: right, down the picture, up
export const lit = (c, light) => c.map((v, q) => { v /= 255; const dark = v ** 1.55 * [0.74, 0.62, 0.74][q]; return 255 * min(1, dark + (v * 1.03 - dark) * light);
  });

// A picture of w x h points, `fine` pixels for each. `tint` answers the colour of a place; what stands there is put on it by `depth` and `high`.
export function model(at, tint, w, h, fine = 2, below = 150) {
  const gw = w + 2, gh = h + below + 2, fields = ['high', 'coast', 'wet', 'way', 'up', 'light'].map(() => new Float32Array(gw * gh)),
    [high, coast, wet, way, up, light] = fields;
  for (let j = 0; j < gh; j++) for (let i = 0; i < gw; i++) { const k = j * gw + i, p = at(i, j); high[k] = p.high; coast[k] = p.coast; wet[k] = p.wet;
    way[k] = p.way; up[k] = p.up; }
  const level = k => max(0, high[k]), calm = new Float32Array(gw * gh), row = new Float32Array(gw * gh), R = 9;          // a place among higher ones gets less sky
  for (let j = 0; j < gh; j++) for (let i = 0, sum = 0, n = 0; i < gw + R; i++) { if (i < gw) { sum += level(j * gw + i); n++;
    } if (i > 2 * R) { sum -= level(j * gw + i - 2 * R - 1); n--; } if (i >= R) row[j * gw + i - R] = sum / n; }
  for (let i = 0; i < gw; i++) for (let j = 0, sum = 0, n = 0, r = 5; j < gh + r; j++) { if (j < gh) { sum += row[j * gw + i]; n++;
    } if (j > 2 * r) { sum -= row[(j - 2 * r - 1) * gw + i]; n--; } if (j >= r) calm[(j - r) * gw + i] = sum / n; }
  for (let j = 0; j < gh; j++) for (let i = 0; i < gw; i++) {
    const k = j * gw + i, l = level(k - (i > 0)), r = level(k + (i < gw - 1)), t = level(k - (j > 0) * gw), b = level(k + (j < gh - 1) * gw), x = (l - r) / 2,
      y = (t - b) / 4, len = hypot(x, y, 1);
    let shade = 0;
    for (let s = 3; s < 90; s += 3 + s * 0.12) { const u = floor(i + SUN[0] * s), v = floor(j + SUN[1] * s / 2); if (u < 0 || v < 0) break;
      shade = max(shade, clamp((level(v * gw + u) - level(k) - SUN[2] * s * 0.62) / (2 + s * 0.1))); }
    const face = (x * SUN[0] + y * SUN[1] + SUN[2]) / len;
    light[k] = clamp((0.42 + 0.62 * face * (1 - 0.55 * shade) - 0.1 * shade) * (1 - 0.02 * clamp((calm[k] - level(k)) / 12) * 12));
  }
  const W = w * fine, H = h * fine, data = Buffer.alloc(W * H * 4), depth = new Float32Array(W * H), v = new Float32Array(6);
  const pick = (x, y) => { const i = floor(x), j = floor(y), a = x - i, b = y - j, k = j * gw + i; for (let f = 0; f < 6; f++) { const F = fields[f];
    v[f] = (F[k] * (1 - a) + F[k + 1] * a) * (1 - b) + (F[k + gw] * (1 - a) + F[k + gw + 1] * a) * b; } return v; };
  for (let I = 0; I < W; I++) {                  // each column from the front to the back: what is higher on the picture than all before it is seen
    const x = (I + 0.5) / fine; let top = H;
    for (let J = (h + below) * fine - 1; J >= 0 && top > 0; J--) {
      const y = (J + 0.5) / fine, i = floor(x), j = floor(y), a = x - i, b = y - j, k = j * gw + i,
        z = (high[k] * (1 - a) + high[k + 1] * a) * (1 - b) + (high[k + gw] * (1 - a) + high[k + gw + 1] * a) * b;
      const line = max(0, Math.round((y - max(0, z)) * fine)); if (line >= top) continue;
      const p = pick(x, y), [r, g, bl, much = 255] = tint(x, y, p[0], p[1], p[2], p[3], p[4], p[5]);
      for (let q = line; q < top; q++) { const o = (q * W + I) * 4; data[o] = r; data[o + 1] = g; data[o + 2] = bl; data[o + 3] = much; depth[q * W + I] = y; }
      top = line;
    }
  }
  return { w: W, h: H, data, depth, high: (x, y) => max(0, pick(max(0, min(w, x)), max(0, min(h + below - 1, y)))[0]) };
}

// ---- What the land is covered with ----
const sea = { deep: [84, 184, 226], near: [138, 226, 232], foam: [236, 253, 252] };
export function ocean(x, y, coast, calm) {             // lighter near a coast, with foam and small waves
  const n = 0.5 + 0.25 * sin(x / 47 + 2 * sin(y / 29)) + 0.25 * sin(y / 13 + x / 71), t = ease(-coast / 60), i = floor(x / 44 + floor(y / 13) * 0.5),
    j = floor(y / 13), u = (x / 44 + j * 0.5 - i - 0.5) * 44 - (cell(i, j, 7) - 0.5) * 18, v = y - j * 13 - 5 - cell(i, j, 8) * 4;
  const crest = !calm && cell(i, j, 9) < 0.3 && abs(u) < 9 && abs(v + 2.4 * cos(u / 5.5)) < 0.8 * (1 - (u / 9) ** 2) ? 0.42 : 0,
    much = coast > -4 - 2.5 * n ? 1 : abs(coast + 12 + 5 * n) < 0.8 + n ? 0.6 : crest * t;
  return sea.near.map((v, q) => blend(blend(v, sea.deep[q], t) * (0.97 + 0.06 * n), sea.foam[q], much));
}
export function cover({ grass, other = grass, soil, sand = 'sand', rock = 'steel', snow = 999, path = 'cream', water = 'water', seed = 1, band, shore = grass,
  fire = 999 }) {
  const [G, O, E, B, R, P, W, S, F] = [grass, other, soil, sand, rock, path, water, shore, 'orange'].map(rgb), white = [250, 252, 255], plank = rgb('oak');
  return (x, y, high, coast, wet, way, up, light) => {
    const n = noise(x / 30, y / 15, seed + 5), m = noise(x / 9, y / 4.5, seed + 6);
    if (coast < 0) return ocean(x, y, coast);
    const trodden = way < 5.5 && up < 14;
    if (trodden && wet > -2) return lit(way < 4.4 && floor(x / 3) % 2 ? plank : plank.map(v => v * 0.86), light);
    if (wet > 0) { const c = wet < 1.8 ? sea.foam : W.map((v, q) => blend(v * 1.04, sea.deep[q], 0.5 * ease(wet / 16))); return c.map(v => min(255, v)); }
    let c = coast < 10 + 3 * n ? B : coast < 30 + 26 * n ? S : n > 0.58 ? O : G;
    if ((c == G || c == S) && m > 0.8) c = G.map((v, q) => blend(v, O[q], 0.35));
    if (high < 9.6 + n && coast > 8.5 && coast < 22 && wet < -4) c = E;
    if (up > 16 + 10 * m) c = band ? R.map((v, q) => v * (floor((high + 3 * n) / 7) % 2 ? 1 : 0.9) + (q ? 0 : 4)) : R;
    if (high > snow + 14 * (m - 0.5)) c = white;
    if (up > fire + 5 * m) return m > 0.55 ? F.map((v, q) => min(255, v + 40 * q)) : F;
    if (trodden) c = way < 4.2 ? P : P.map(v => v * 0.87);
    return lit(c, light);
  };
}
