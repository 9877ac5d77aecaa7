// What scenes are built with: bricks, our own icons as things that stand somewhere, and light.
import fs from 'fs';
import { box, pot, ring, stick } from './solid.mjs';
import { mix } from './colours.mjs';
import { lean, reach } from './cut.mjs';

const folder = new URL('./icons/', import.meta.url), icons = {};
for (const file of fs.readdirSync(folder).filter(f => f.endsWith('.mjs'))) for (const [key, make] of Object.entries((await import(new URL(file, folder))).default)) icons[key.split(' ')[0]] = make;

// The cat of the company's first game, in pixels.
export const sprite = ['x.......x', 'xx.....xx', 'xxxxxxxxx', 'xoxxxxxox', 'xoxxpxxox', 'xxxxxxxxx', '.xxxxxxx.', '.xx...xx.'];
icons.pixel_cat = () => sprite.flatMap((row, j) => [...row].flatMap((c, i) => c == '.' ? [] : box({ x: '#8f62e6', o: 'white', p: 'pink' }[c], [(i - 4) * 9, (4 - j) * 9, 0], [4.7, 4.7, 6.5], 1)));

// It stands on y, in the middle of x and z.
export const brick = (colour, [x, y, z], [w, h, d], r = 1.5, more) => box(colour, [x, y + h / 2, z], [w / 2, h / 2, d / 2], Math.min(r, w / 2, h / 2, d / 2), more);
// An icon as a thing, so wide or high, turned as `tilt` says.
export function prop(name, most, [x, y, z], tilt = [0, 0, 0]) {
  const list = lean(icons[name](), tilt), [low, high] = reach(list), k = most / Math.max(high[0] - low[0], high[1] - low[1]);
  return lean(list, [0, 0, 0], k, [x - (low[0] + high[0]) / 2 * k, y - low[1] * k, z - (low[2] + high[2]) / 2 * k]);
}
export const grey = { skin: '#c3c7d4', hue: '#757b92', main: '#969db3', accent: '#d3d7e2', legs: '#6b7188' };           // somebody without colours
export const pizza = (at, turn = 0, c = 'oak') => lean([brick(c, [0, 0, 0], [34, 4.4, 34], 0.8), brick(mix(c, 'white', 0.25), [0, 4.2, 0], [33, 0.6, 33], 0.2), pot('coral', [0, 5, 0], 9, 9, 0.3, 0.2), brick('milk', [0, 1.4, 17], [16, 1.6, 0.6], 0.2)], [0, turn, 0], 1, at);
export const pizzas = (n, [x, y, z], seed = 1) => Array.from({ length: n }, (_, i) => pizza([x + Math.sin(i * 2.3 + seed) * 2.4, y + i * 4.9, z + Math.cos(i * 1.7 + seed) * 2], Math.sin(i * 3.1 + seed) * 14, i % 3 == 1 ? 'butter' : i % 3 ? 'peach' : 'oak'));
export const papers = (n, [x, y, z], seed = 1, w = 20) => Array.from({ length: n }, (_, i) => lean([brick(i % 4 ? 'cloud' : 'white', [0, 0, 0], [w, 2.2, w * 0.74], 0.4)], [0, Math.sin(i * 2.1 + seed) * 12, 0], 1, [x + Math.sin(i * 1.3 + seed) * 1.6, y + i * 2.3, z]));
export const key = (k = 1, at = [0, 0, 0], tilt = [0, 0, 0]) => lean([ring('gold', [0, 15, 0], 8.5, 3, { tilt: [90, 0, 0], shine: 0.7, glow: 0.12 }), stick('gold', [0, 6, 0], [0, -22, 0], 2.8, 2.8, { shine: 0.7, glow: 0.12 }),
  ...[-20, -13].map((y, i) => box('gold', [5.4 - i, y, 0], [4.6 - i, 2.2, 2.2], 0.8, { shine: 0.7, glow: 0.12 })), pot('sun', [0, 5, 0], 4.4, 4.4, 1.8, 1, { shine: 0.7 })], tilt, k, at);
export const plant = ([x, y, z], k = 1) => lean([pot('coral', [0, 5, 0], 5, 6.6, 5, 1.4), ...[[-5, 18, 0], [5, 19, 1], [0, 23, -2], [-2, 17, 4]].map(([a, b, c]) => stick('leaf', [0, 9, 0], [a, b, c], 2, 3.6))], [0, 0, 0], k, [x, y, z]);
// A house, as far as one sees it from the street: walls with rows of windows, lit or not.
export const house = (colour, [x, z, y = 0], [w, h, d], lit = 0.4, seed = 1, glass = '#9fd8f2') => box((u, v, q, n) => {
  const a = Math.abs(n[0]) > 0.7 ? v : u, i = Math.floor(a / 16), j = Math.floor(q / 22); if (n[2] > 0.7 || a % 16 < 5 || q % 22 < 9 || q < 12) return colour;
  return Math.abs(Math.sin(i * 12.9 + j * 78.2 + seed) * 43758) % 1 < lit ? [255, 214, 122, 0.85] : glass; }, [x, y + h / 2, z], [w / 2, h / 2, d / 2], 2);

// ---- Light, in the points of the picture ----
let count = 0; const n = v => +v.toFixed(1);
export const fill = (w, h, ...colours) => { const id = `f${count++}`; return `<linearGradient id="${id}" x2="0" y2="1">${colours.map((c, i) => `<stop offset="${i / Math.max(1, colours.length - 1)}" stop-color="${c}"/>`).join('')}</linearGradient><rect width="${w}" height="${h}" fill="url(#${id})"/>`; };
export const lamp = ([x, y], r, colour, much = 1, flat = 1) => { const id = `l${count++}`;
  return `<radialGradient id="${id}"><stop stop-color="${colour}" stop-opacity="${much}"/>` + [[0.2, 0.92], [0.4, 0.7], [0.6, 0.4], [0.8, 0.13]].map(([at, k]) => `<stop offset="${at}" stop-color="${colour}" stop-opacity="${n(much * k * 10) / 10}"/>`).join('') + `<stop offset="1" stop-color="${colour}" stop-opacity="0"/></radialGradient><ellipse cx="${n(x)}" cy="${n(y)}" rx="${n(r)}" ry="${n(r * flat)}" fill="url(#${id})"/>`; };
// A beam from a point, so long and wide, its way in degrees clockwise from straight down.
export const beam = ([x, y], long, wide, way, colour, much = 0.5, from = 0.1) => { const id = `b${count++}`;
  return `<linearGradient id="${id}" x2="0" y2="1"><stop stop-color="${colour}" stop-opacity="${much}"/><stop offset="1" stop-color="${colour}" stop-opacity="0"/></linearGradient><path transform="translate(${n(x)},${n(y)}) rotate(${way})" d="M${-wide * from},0 L${wide * from},0 L${wide},${long} L${-wide},${long}z" fill="url(#${id})"/>`; };
export const rim = (w, h, colour = '#1d1440', much = 0.55) => { const id = `r${count++}`;
  return `<radialGradient id="${id}" cx="0.5" cy="0.45" r="0.75"><stop offset="0.55" stop-color="${colour}" stop-opacity="0"/><stop offset="1" stop-color="${colour}" stop-opacity="${much}"/></radialGradient><rect width="${w}" height="${h}" fill="url(#${id})"/>`; };
const chance = (...s) => { const v = Math.sin(s.reduce((sum, x, i) => sum + x * (12.9898 + i * 65.2), 1)) * 43758.5453; return v - Math.floor(v); };
export const spread = (many, draw, seed = 1) => Array.from({ length: many }, (_, i) => draw(k => chance(seed, i, k), i)).join('');
const party = ['#ffd24a', '#ff7f6e', '#6fcbff', '#93e06a', '#d79cff', '#ff9ac4'];
export const confetti = (w, h, many = 60, size = 7, seed = 1) => spread(many, (r, i) => { const s = size * (0.5 + r(4));
  return `<rect transform="translate(${n(r(1) * w)},${n(r(2) * h)}) rotate(${n(r(3) * 360)}) skewX(20)" x="${n(-s / 2)}" y="${n(-s * 0.8)}" width="${n(s)}" height="${n(s * (0.5 + r(5)))}" rx="1" fill="${party[i % 6]}" opacity="${n(0.75 + r(6) * 0.25)}"/>`; }, seed);
export const dust = (w, h, many = 40, colour = '#fff2c4', size = 3, seed = 1) => spread(many, r => `<circle cx="${n(r(1) * w)}" cy="${n(r(2) * h)}" r="${n(0.6 + r(3) ** 3 * size)}" fill="${colour}" opacity="${n(0.25 + r(4) * 0.6)}"/>`, seed);
export const star = ([x, y], r, colour = '#fff') => `<path d="M${n(x)},${n(y - r)} Q${n(x)},${n(y)} ${n(x + r)},${n(y)} Q${n(x)},${n(y)} ${n(x)},${n(y + r)} Q${n(x)},${n(y)} ${n(x - r)},${n(y)} Q${n(x)},${n(y)} ${n(x)},${n(y - r)}z" fill="${colour}"/>`;
export const heart = ([x, y], r, colour = '#ff5c7f', turn = 0) => `<path transform="translate(${n(x)},${n(y)}) rotate(${turn}) scale(${n(r / 10)})" d="M0,9 C-14,-1 -9,-11 -3.5,-9 C-1.5,-8.5 0,-6.5 0,-5 C0,-6.5 1.5,-8.5 3.5,-9 C9,-11 14,-1 0,9z" fill="${colour}" stroke="#fff" stroke-width="1.6"/>`;
export const rays = ([x, y], far, many, colour, much = 0.5, turn = 0) => { const id = `s${count++}`; return `<radialGradient id="${id}" gradientUnits="userSpaceOnUse" cx="${n(x)}" cy="${n(y)}" r="${far}"><stop stop-color="${colour}" stop-opacity="${much}"/><stop offset="1" stop-color="${colour}" stop-opacity="0"/></radialGradient><path fill="url(#${id})" d="` +
  Array.from({ length: many }, (_, i) => { const a = (i / many + turn) * 2 * Math.PI, b = a + Math.PI / many, p = t => `${n(x + Math.sin(t) * far)},${n(y - Math.cos(t) * far)}`; return `M${n(x)},${n(y)} L${p(a)} L${p(b)}z`; }).join('') + '"/>'; };
export const firework = ([x, y], r, colour, seed = 1) => lamp([x, y], r * 1.1, colour, 0.5) + Array.from({ length: 22 }, (_, i) => { const a = i / 22 * 2 * Math.PI + seed, k = i % 2 ? 1 : 0.66, p = f => `${n(x + Math.sin(a) * r * f)},${n(y - Math.cos(a) * r * f + f * f * r * 0.08)}`;
  return `<path d="M${p(k * 0.34)} L${p(k * 0.9)}" stroke="${colour}" stroke-width="${n(r * 0.028)}" stroke-linecap="round" opacity="0.85"/><circle cx="${p(k).split(',')[0]}" cy="${p(k).split(',')[1]}" r="${n(r * 0.036)}" fill="#fff"/>`; }).join('');
