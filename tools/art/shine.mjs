// Light, for pictures that move: what glows, twinkles and bursts. A frame animation is a function of the part of its round that
// has passed, 0 to 1, and of its width and height; what loops ends where it began.
import { disc, emoji, image, put, rect } from './kit.mjs';

export const each = (n, draw) => Array.from({ length: n }, (_, i) => draw(i, i / n)).join(''), round = v => +v.toFixed(2), turn = 2 * Math.PI;
export const wave = t => 0.5 - 0.5 * Math.cos(t * turn), fade = t => Math.max(0, 1 - t), out = t => 1 - (1 - t) ** 3;

export function glow(x, y, r, colour, much = 1) {                    // a soft spot, brightest in the middle
  const id = `g${colour.slice(1)}${Math.round(much * 100)}`, stop = (at, k) => `<stop offset="${at}" stop-color="${colour}" stop-opacity="${round(much * k)}"/>`;
  return `<radialGradient id="${id}">${stop(0, 1)}${stop(0.35, 0.5)}${stop(1, 0)}</radialGradient><circle cx="${round(x)}" cy="${round(y)}" r="${round(Math.max(0.1, r))}" fill="url(#${id})"/>`;
}
export function twinkle(x, y, r, colour, much = 1, angle = 0) {      // four rays with hollow sides
  if (r < 0.3 || much <= 0) return '';
  const p = k => `${round(Math.sin(k * turn / 8) * (k % 2 ? r * 0.21 : r))},${round(-Math.cos(k * turn / 8) * (k % 2 ? r * 0.21 : r))}`;
  return glow(x, y, r * 0.9, colour, much * 0.6) +
    `<path transform="translate(${round(x)},${round(y)}) rotate(${round(angle)})" d="M${[0, 1, 2, 3, 4, 5, 6, 7].map(p).join(' L')}z" fill="#fff" opacity="${round(much)}" stroke="${colour}" stroke-width="${round(r * 0.08)}" stroke-linejoin="round"/>`;
}
export const ring = (x, y, rx, ry, colour, width, much) => much <= 0 || width <= 0 ? '' : `<g fill="none" stroke="${colour}"><ellipse cx="${x}" cy="${y}" rx="${round(rx)}" ry="${round(ry)}" stroke-width="${round(width * 2.6)}"
  opacity="${round(much * 0.3)}"/><ellipse cx="${x}" cy="${y}" rx="${round(rx)}" ry="${round(ry)}" stroke-width="${round(width)}" opacity="${round(much)}"/></g>`;
export const rays = (x, y, n, from, to, colour, width, much, angle = 0) => each(n, (i, k) => { const a = k * turn + angle, [s, c] = [Math.sin(a), -Math.cos(a)];
  return `<path d="M${round(x + s * from)},${round(y + c * from)} L${round(x + s * to)},${round(y + c * to)}" stroke="${colour}" stroke-width="${round(width)}" stroke-linecap="round" opacity="${round(much)}"/>`; });
export const party = ['#ffd24a', '#ff8a7a', '#7fd3ff', '#9be36f', '#d9a2ff'];

// Sparkles that take turns around a thing, and its soft light.
export const shimmer = (colour, n, reach) => (t, w, h) => glow(w / 2, h / 2, Math.min(w, h) * (0.36 + 0.08 * wave(t)), colour, 0.35 + 0.2 * wave(t)) +
  each(n, (i, k) => { const much = wave(t + k), a = (k + i * 0.13) * turn; return twinkle(w / 2 + Math.sin(a) * w * reach, h / 2 - Math.cos(a) * h * reach, Math.min(w, h) * 0.14 * much, colour, much); });
// A ring that opens again and again.
export const pulse = colour => (t, w, h) => [t, (t + 0.5) % 1].map(k => ring(w / 2, h / 2, w * (0.16 + 0.28 * out(k)), h * (0.16 + 0.28 * out(k)), colour, 4 * fade(k), fade(k))).join('') +
  glow(w / 2, h / 2, w * 0.34, colour, 0.35 + 0.15 * wave(t));
// A burst in many colours, once.
export const burst = (n, colours, fall = 0) => (t, w, h) => { const s = Math.min(w, h); return glow(w / 2, h / 2, s * 0.5 * out(t), colours[0], 0.8 * fade(t * 1.6)) +
  rays(w / 2, h / 2, n, s * 0.4 * out(Math.max(0, t - 0.15)), s * 0.44 * out(t), '#fff6d8', 3 * fade(t), fade(t), 0.2) +
  each(n, (i, k) => { const a = k * turn, far = (i % 2 ? 0.42 : 0.3) * out(t);
    const [x, y, much, colour] = [w / 2 + Math.sin(a) * far * w, h / 2 - Math.cos(a) * far * s + fall * t * t * h, Math.min(1, fade(t) * 2), colours[i % colours.length]];
    return i % 3 ? twinkle(x, y, s * 0.11 * much, colour, fade(t ** 3), t * 120) : `<circle cx="${round(x)}" cy="${round(y)}" r="${round(s * 0.025 * much)}" fill="${colour}" stroke="#fff" stroke-width="1"/>`; }); };
// Beams that turn by one of them in a round, behind what was won. They melt away at their ends.
export function beams(x, y, n, r, width, colours, t) {
  const id = c => `beam${c.slice(1)}${round(r)}`, stop = (at, c, much) => `<stop offset="${at}" stop-color="${c}" stop-opacity="${much}"/>`;
  return colours.map(c => `<radialGradient id="${id(c)}" gradientUnits="userSpaceOnUse" cx="${x}" cy="${y}" r="${round(r)}">${stop(0.5, c, 1)}${stop(0.97, c, 0)}</radialGradient>`).join('') +
    each(n, (i, k) => { const a = (k + t * colours.length / n) * turn, p = b => `${round(x + Math.sin(b) * r)},${round(y - Math.cos(b) * r)}`;
      return `<path d="M${x},${y} L${p(a - width)} L${p(a + width)}z" fill="url(#${id(colours[i % colours.length])})"/>`; });
}
// Paper that is thrown up and comes down, once. `seed`: another handful.
export const chance = (...seeds) => { const v = Math.sin(seeds.reduce((sum, s, i) => sum + s * (12.9898 + i * 65.2), 1)) * 43758.5453; return v - Math.floor(v); };
export const confetti = (n, seed) => (t, w, h) => each(n, i => { const r = k => chance(seed, i, k), x = w / 2 + (r(1) - 0.5) * w * 0.95 * out(t), y = h * (0.75 - (0.35 + 0.4 * r(2)) * out(Math.min(1, t * 1.5)) + 0.6 * t ** 3);
  return `<g transform="translate(${round(x)},${round(y)}) rotate(${round(r(3) * 360 + t * 500 * (r(4) - 0.5))}) scale(1,${round(Math.cos((t * 3 + r(5)) * turn))})" opacity="${round(Math.min(1, 4 * fade(t)))}">` +
    rect(-w * 0.024, -w * 0.034, w * 0.048, w * 0.068, 1, party[i % party.length]) + '</g>'; });
// Sparks that rise from the ground, for ever.
export const rising = (colours, n) => (t, w, h) => each(n, (i, k) => { const at = (t + k) % 1, much = Math.sin(at * Math.PI);
  return twinkle(w * (0.1 + 0.8 * (i * 0.618 % 1)) + Math.sin((at + k) * turn) * w * 0.03, h * (0.96 - 0.9 * at), w * (0.07 + 0.08 * chance(i, 4)) * much, colours[i % colours.length], much); });
// An icon about x, y, turned and drawn out.
export const icon = async (code, x, y, size, { angle = 0, wide = 1, high = 1, much = 1 } = {}) =>
  `<g transform="translate(${round(x)},${round(y)}) rotate(${round(angle)}) scale(${round(wide)},${round(high)})" opacity="${round(Math.max(0, much))}">${image(await emoji(code), -size / 2, -size / 2, size)}</g>`;
// A puff of soft balls that drifts apart.
export const puff = (colour, n = 7) => (t, w, h) => `<g opacity="${round(0.85 * fade(t ** 1.5))}">${each(n, (i, k) => { const a = k * turn + 0.4, far = 0.27 * out(t);
  return disc(round(w / 2 + Math.sin(a) * far * w), round(h * 0.55 - Math.cos(a) * far * h * 0.8), round(Math.min(w, h) * (0.1 + 0.16 * Math.sin((t * 0.8 + 0.15) * Math.PI)) * (0.8 + 0.4 * chance(i, n))), colour); })}</g>`;
export const both = (...drawings) => async (...box) => (await Promise.all(drawings.map(draw => draw(...box)))).join('');

// Frames <name>_0, _1 ... of { name: [how many, width, height, drawing] }. Large ones are soft, and gone in a moment: they get fewer pixels.
export const film = moving => Object.fromEntries(Object.entries(moving).flatMap(([name, [n, w, h, body]]) =>
  Array.from({ length: n }, (_, i) => [`${name}_${i}`, { w, h, ...w * h > 12000 && { density: 0.6 }, draw: async (x, y) => put(x, y, await body(i / n, w, h, i)) }])));
