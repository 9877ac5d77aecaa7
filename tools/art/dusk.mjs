// Evening: what doesn't shine by itself takes the colour of the sky, what does gets a halo.
import { rgb } from './colours.mjs';

export const SKY = [0.76, 0.72, 0.92], WARM = [1, 0.74, 0.36];                 // also the tint of people, and the light of lamps
const LAMP = [1.07, 0.98, 0.84];                 // what stands in the light of a lamp
const GREEN = [0.55, 0.73, 0.78];                 // leaves keep their colour
function toned(r, g, b, out) {
  const k = Math.max(0, Math.min(1, (g - Math.max(r, b)) / 30));
  [r, g, b].forEach((v, q) => { out[q] = Math.min(255, v * (SKY[q] + (GREEN[q] - SKY[q]) * k) + [4, 0, 14][q] * (1 - v / 255)); });
  return out;
}
export const evening = colour => '#' + toned(...rgb(colour), []).map(v => Math.round(v).toString(16).padStart(2, '0')).join('');

const EDGE = 36, STEP = 4;                       // room for the halos; they are worked out at a quarter of the size
function blur(p, w, h, r) {
  const out = new Float32Array(p.length), run = (from, step, n) => { let sum = 0;
    for (let i = -r; i < n; i++) { if (i + r < n) sum += p[from + (i + r) * step]; if (i - r - 1 >= 0) sum -= p[from + (i - r - 1) * step];
      if (i >= 0) out[from + i * step] = sum / (2 * r + 1); } };
  for (let j = 0; j < h; j++) run(j * w, 1, w); p.set(out);
  for (let i = 0; i < w; i++) run(i, w, h); p.set(out);
}
export function dusk({ w, h, x, y, data, lamps }) {
  const W = w + EDGE * 2, H = h + EDGE * 2, out = Buffer.alloc(W * H * 4), cw = Math.ceil(W / STEP), ch = Math.ceil(H / STEP), halo = new Float32Array(cw * ch),
    tint = [0, 0, 0];
  for (let j = 0; j < h; j++) for (let i = 0; i < w; i++) { const g = lamps[j * w + i];
    if (g > 90) halo[((j + EDGE) / STEP | 0) * cw + ((i + EDGE) / STEP | 0)] += g / 255 / STEP / STEP; }
  const near = halo.slice(); for (const r of [1, 1]) blur(near, cw, ch, r); for (const r of [2, 2, 3]) blur(halo, cw, ch, r);
  for (let j = 0; j < H; j++) for (let i = 0; i < W; i++) {
    const inside = i >= EDGE && j >= EDGE && i < W - EDGE && j < H - EDGE, k = (j - EDGE) * w + i - EDGE, o = (j * W + i) * 4,
      a = inside ? data[k * 4 + 3] / 255 : 0, g = inside ? lamps[k] / 255 : 0;
    const u = Math.max(0, Math.min(cw - 1.01, (i + 0.5) / STEP - 0.5)), v = Math.max(0, Math.min(ch - 1.01, (j + 0.5) / STEP - 0.5)),
      c = (v | 0) * cw + (u | 0), p = u % 1, q = v % 1;
    const soft = f => (f[c] * (1 - p) + f[c + 1] * p) * (1 - q) + (f[c + cw] * (1 - p) + f[c + cw + 1] * p) * q,
      light = Math.min(0.62, soft(near) * 0.3 + soft(halo) * 0.85) * (1 - g * 0.8);
    if (a < 0.004 && light < 0.01) continue;
    const alpha = a + (1 - a) * light; if (a) toned(data[k * 4], data[k * 4 + 1], data[k * 4 + 2], tint);
    for (let m = 0; m < 3; m++) {
      const day = a ? data[k * 4 + m] : 0, own = Math.min(255, a && tint[m] + (Math.min(255, day * (g < 0.6 ? m == 2 && day > data[k * 4] ? 1 : LAMP[m]
        : 1.04)) - tint[m]) * Math.min(1, g * 1.5)), lit = own + (255 - own) * light * WARM[m];
      out[o + m] = (lit * a + 255 * WARM[m] ** 0.5 * light * (1 - a)) / alpha;
    }
    out[o + 3] = alpha * 255;
  }
  return { w: W, h: H, x: x - EDGE, y: y - EDGE, data: out };
}
