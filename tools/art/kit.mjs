// The look of the interface as small drawing functions: everything is SVG, rendered to pictures at build time.
// Soft shapes lit from above, no black outlines. A shape lies inside the box that it is given, shadow and all.
import fs from 'fs';
import { fileURLToPath } from 'url';
import sharp from 'sharp';
import { Resvg } from '@resvg/resvg-js';
import * as own from './icons.mjs';

export const colour = {
  ink: '#4d2a10', soft: '#7b5430', cream: '#fff6e2', sand: '#f4dfb6', night: '#1f2a47', gold: '#ffd873',
  quality: ['#bcc3d2', '#5fc465', '#4aa0f5', '#ab70ee', '#ffab2e'],      // white, green, blue, purple, golden
  names: ['#636a7e', '#25782f', '#1c66b6', '#7a35c4', '#a35200'],        // the same, as letters on cream
};
// What a button says by its colour: top, bottom, edge.
export const tones = {
  go: ['#96e86f', '#3cab49', '#1c7031'],       // the one next step of a screen
  calm: ['#83cbff', '#3a8be3', '#1d58a4'],     // whatever else can be done
  price: ['#ffe070', '#ffa726', '#8f4a08'],    // costs something: the coin or diamond stands on it
  warn: ['#ffa08c', '#e65546', '#962720'],     // takes something away for good
  off: ['#dcdfe8', '#adb2c2', '#5b6077'],      // not now
  plain: ['#fffdf6', '#f3d9a6', '#a3662f'],    // leads back, or to something rare
};
const wood = '#a3662f', dark = colour.night + 'f2', gleam = '#ffffff90';
const each = (list, draw) => list.map(draw).join('');

// ---- Pictures ----
const modules = fileURLToPath(new URL('./node_modules/', import.meta.url)), cache = new Map();
export const file = async code => own.has(code) ? own.icon(code) : `${modules}@lobehub/fluent-emoji-3d/assets/${code}.webp`;       // of one of our icons, or a stock icon
const link = png => 'data:image/png;base64,' + png.toString('base64');
export async function emoji(code, size = 128) {              // an icon by its name, or by its code points: '1f3ae'
  if (!cache.has(code + size)) cache.set(code + size, link(await sharp(await file(code)).resize(size).png().toBuffer()));
  return cache.get(code + size);
}
export const crop = async (file, left, top, width, height) => link(await sharp(file).extract({ left, top, width, height }).png().toBuffer());
const fonts = ['fredoka/600SemiBold/Fredoka_600SemiBold', 'noto-sans-sc/500Medium/NotoSansSC_500Medium'];
const fontFiles = fonts.map(f => `${modules}@expo-google-fonts/${f}.ttf`).filter(f => fs.existsSync(f));
const open = (w, h, body, zoom = 1) => new Resvg(`<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}">${defs(body)}${body}</svg>`,
  { font: { fontFiles, loadSystemFonts: false, defaultFontFamily: 'Fredoka' }, fitTo: { mode: 'zoom', value: zoom } });
export const png = (w, h, body, zoom) => open(w, h, body, zoom).render().asPng();
export const save = (file, ...drawing) => fs.writeFileSync(file, png(...drawing));

// ---- Texts ----
const runs = words => String(words).split(/([\u2e80-\uffef]+)/), chinese = i => i % 2 == 1;                    // every second run is Chinese
const face = i => 'xml:space="preserve" stroke-linejoin="round" ' + (chinese(i) ? 'font-family="Noto Sans SC" font-weight="500"' : 'font-family="Fredoka" font-weight="600"');
const letters = run => run.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/f(?=[fil])/g, 'f\u200c');     // the renderer garbles joined fi and fl
const measure = run => open(9, 9, `<text ${face(0)} font-size="100">I${letters(run)}I</text>`).getBBox().width, widths = new Map();
export const wide = (words, size) => runs(words).reduce((sum, run, i) => {
  if (!widths.has(run)) widths.set(run, chinese(i) ? run.length * 100 : run ? measure(run) - measure('') : 0);
  return sum + widths.get(run) * size / 100;
}, 0);
// `room` is the width there is: a text that needs more stops the drawing, so nothing leaves here cut or overlapping.
export function text(x, y, words, size, { fill = '#fff', edge = colour.ink, anchor = 'middle', width = size / 5, room } = {}) {
  const all = wide(words, size); let at = x - all * { start: 0, middle: 0.5, end: 1 }[anchor], under = '', over = '';
  if (room && all > room) throw Error(`"${words}" needs ${Math.ceil(all)} of ${room}`);
  runs(words).forEach((run, i) => {
    const rest = `x="${at.toFixed(1)}" y="${y}" font-size="${size}" ${face(i)}>${letters(run)}</text>`;
    if (run && chinese(i) && !fontFiles[1]) throw Error('Chinese needs @expo-google-fonts/noto-sans-sc');
    const swell = chinese(i) ? size / 20 : 0;                // gives Chinese the weight and the round corners of the Latin letters
    if (run && edge) under += `<text fill="${edge}" stroke="${edge}" stroke-width="${width + swell}" ${rest}`;
    if (run) over += `<text fill="${fill}" ${swell ? `stroke="${fill}" stroke-width="${swell}"` : ''} ${rest}`;
    at += wide(run, size);
  });
  return under + over;
}
export const plain = (x, y, words, size, more) => text(x, y, words, size, { fill: colour.ink, edge: null, anchor: 'start', ...more });
const middle = { fill: colour.ink, edge: null };

// ---- Shapes ----
const fades = new Map();
export const defs = body => each([...fades].filter(([, id]) => body.includes(`#${id})`)), ([key, id]) => `<linearGradient id="${id}" x2="0" y2="1">` +
  each(key.split(' '), (c, i, all) => `<stop offset="${i / (all.length - 1)}" stop-color="${c}"/>`) + '</linearGradient>');
export function fade(...colours) {                           // from top to bottom
  const key = colours.join(' ');
  if (!fades.has(key)) fades.set(key, 'fade' + key.replace(/\W+/g, '-'));
  return `url(#${fades.get(key)})`;
}
const rim = (edge, width) => edge ? ` stroke="${edge}" stroke-width="${width}"/>` : '/>';
export const rect = (x, y, w, h, r, fill, edge, width = 2.5) => `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${r}" fill="${fill}"` + rim(edge, width);
export const disc = (x, y, r, fill, edge, width = 2.5) => `<circle cx="${x}" cy="${y}" r="${r}" fill="${fill}"` + rim(edge, width);
export const path = (d, fill, edge, width = 2.5) => `<path d="${d}" fill="${fill}" stroke-linecap="round" stroke-linejoin="round"` + rim(edge, width);
export const image = (href, x, y, w, h = w) => `<image href="${href}" x="${x}" y="${y}" width="${w}" height="${h}"/>`;
export const put = (x, y, body, size = 1) => `<g transform="translate(${x},${y}) scale(${size})">${body}</g>`;
export const within = (x, y, w, h, r, body) => { const id = `clip${[x, y, w, h, r].join('_')}`;
  return `<clipPath id="${id}">${rect(x, y, w, h, r, '#000')}</clipPath><g clip-path="url(#${id})">${body}</g>`; };
const shade = (hex, k) => '#' + each([1, 3, 5], i => Math.min(255, Math.round(parseInt(hex.slice(i, i + 2), 16) * k)).toString(16).padStart(2, '0'));

// ---- Windows ----
export const panel = (x, y, w, h, title) =>                  // wooden rim, cream body, perhaps a ribbon with the title across the rim
  rect(x, y + 8, w, h - 8, 32, '#1d0f0666') + rect(x + 1, y + 1, w - 2, h - 10, 31, fade('#f2bf82', '#bf7c3d'), '#8d5423') +
  rect(x + 4.5, y + 4.5, w - 9, h - 17, 27, 'none', '#ffe3b566', 2) + rect(x + 12, y + 12, w - 24, h - 32, 21, colour.cream, wood) +
  each([1, 2, 3, 4, 5, 6], i => rect(x + 12.5 + i * 1.5, y + 12.5 + i * 1.5, w - 25 - i * 3, h - 33 - i * 3, 20.5 - i * 1.5, 'none', '#b27a351a', 3)) + (title ? ribbon(x + w / 2, y - 6, title) : '');
export const sheet = (x, y, w, h) => rect(x, y + 5, w, h - 5, 22, '#1d0f0655') + rect(x + 1.5, y + 1.5, w - 3, h - 8, 21, colour.cream, '#d9ab6c', 3);     // the small window
export const inset = (x, y, w, h) => rect(x, y, w, h, 18, '#dcbc84') + rect(x, y + 2.5, w, h - 2.5, 17, colour.sand);      // a hollow for lists
export const row = (x, y, w, h) => rect(x, y, w, h, 16, '#d3ad70') + rect(x, y, w, h - 3.5, 16, '#ecd2a0') + rect(x + 1.5, y + 1.5, w - 3, h - 6.5, 14.5, '#fffcf5');                  // what lies in the hollow
export function ribbon(cx, y, title, w = Math.max(180, wide(title, 28) + 70)) {
  const x = cx - w / 2, tail = (at, s) => path(`M${at - s * 22},${y + 14} h${s * 42} l${-s * 11},18 l${s * 11},18 h${-s * 42}z`, '#b23a33');
  return tail(x, -1) + tail(x + w, 1) + rect(x, y + 4, w, 48, 14, '#8c2420') + rect(x, y, w, 48, 14, fade('#ff8f7c', '#e04f43')) + rect(x + 10, y + 4, w - 20, 4, 2, '#ffffff70') +
    text(cx, y + 34, title, 28, { edge: '#8c2420', width: 5 });
}
export function tab(x, y, w, h, label, on) {                 // stands on the upper edge of what it shows
  return path(`M${x + 1.5},${y + h} v${22 - h} q0,-20 20,-20 h${w - 43} q20,0 20,20 v${h - 22}`, on ? colour.cream : fade('#dba468', '#c08345'), wood) +
    text(x + w / 2, y + h / 2 + 9, label, 23, { ...(on ? middle : { edge: '#7a4718', width: 4 }), room: w - 16 });
}

// ---- Buttons ----
export function block(x, y, w, h, r, [top, low, edge], pressed) {        // something to push: lip, face, gleam
  return rect(x, y + 5, w, h - 5, r, edge) + rect(x + 1.5, y + (pressed ? 5.5 : 1.5), w - 3, h - 9, r - 1.5, pressed ? low : fade(top, low), edge, 3) +
    (pressed ? '' : rect(x + r, y + 5, w - 2 * r, 4, 2, gleam));
}
export function button(x, y, w, h, tone, label, { icon, cost, pressed } = {}) {                        // `cost`: pictures and amounts under the label
  const look = tone == 'plain' ? middle : { edge: tones[tone][2], width: 5 }, size = cost ? h * 0.33 : Math.min(30, h * 0.4);
  const s = icon ? h * 0.56 : 0, total = wide(label, size) + s * 1.15, left = x + (w - total) / 2, mid = y + h / 2 + (pressed ? 2 : -2);
  if (total > w - 16) throw Error(`"${label}" needs ${Math.ceil(total) + 16} of ${w}`);
  return block(x, y, w, h, 20, tones[tone], pressed) + (icon ? disc(left + s / 2, mid, s * 0.56, '#ffffff80') + image(icon, left, mid - s / 2, s) : '') +
    text(left + s * 1.15, cost ? mid - h * 0.04 : mid + size * 0.36, label, size, { ...look, anchor: 'start' }) +
    (cost ? price(x + w / 2, mid + h * 0.21, cost, 21, look, tones[tone][2] + '70') : '');
}
export function price(cx, cy, list, size = 24, look = middle, ground) {  // [[coin, '1,200'], [gem, 5]] in a row
  const s = size * 1.3, widths = list.map(([, n]) => s + 4 + wide(n, size)), all = widths.reduce((a, b) => a + b + 14); let x = cx - all / 2 - 14;
  return (ground ? rect(cx - all / 2 - 8, cy - s / 2 - 1, all + 18, s + 2, s / 2 + 1, ground) : '') + each(list, ([icon, n], i) => {
    const at = x += 14; x += widths[i]; return image(icon, at, cy - s / 2, s) + text(at + s + 4, cy + size * 0.36, n, size, { ...look, anchor: 'start' }); });
}
const round = (x, y, s, tone, lines, width = 0.12) => block(x, y, s, s, s / 2, tones[tone]) + put(x + s / 2, y + s / 2 - 2, path(lines, 'none', '#fff', width * 56), s / 56);
export const close = (x, y, s = 56) => round(x, y, s, 'warn', 'M-8,-8 L8,8 M8,-8 L-8,8');
export const plus = (x, y, s = 44) => round(x, y, s, 'go', 'M0,-10 V10 M-10,0 H10', 0.13);
export const arrow = (x, y, s = 56, left) => round(x, y, s, 'price', left ? 'M4,-10 L-6,0 L4,10' : 'M-4,-10 L6,0 L-4,10');
export const chevrons = (cx, cy) => path(`M${cx - 15},${cy - 11} l11,11 l-11,11 M${cx + 4},${cy - 11} l11,11 l-11,11`, 'none', wood, 7);
export function plate(x, y, s, icon = '', caption, dot) {    // round button of the hub, caption over its lower rim; the icon is a picture or a drawing about 0, 0
  const r = s / 2, size = Math.max(17, s * 0.225);
  return disc(x + r, y + r + 3, r - 4, '#1d0f0655') + disc(x + r, y + r - 2, r - 5, fade('#fffdf6', '#ffe2a6'), fade('#ffcf7d', '#d98c32'), s * 0.06) +
    (icon.startsWith('<') ? put(x + r, y + r, icon) : icon && image(icon, x + s * 0.17, y + s * 0.07, s * 0.66)) +
    (caption ? text(x + r, y + s - 6, caption, size, { width: size / 3.6 }) : '') + (dot ? redDot(x + s - 12, y + 10, dot) : '');
}
export const redDot = (x, y, n = '!') => disc(x, y + 1, 14, '#7a1611') + disc(x, y, 13, fade('#f0604f', '#d92a20'), '#fff', 3) + text(x, y + 6, n, 17, { edge: null });

// ---- What lies in cells and lists ----
export function frame(x, y, w, h, quality) {                 // tells the quality of an item or a card
  const c = colour.quality[quality];
  return rect(x, y + 3, w, h - 3, 18, shade(c, 0.62)) + rect(x + 1, y + 1, w - 2, h - 6, 17, fade(shade(c, 1.12), shade(c, 0.92))) +
    rect(x + 7, y + 7, w - 14, h - 18, 12, fade('#ffffffe6', '#ffffff80'));
}
export const token = async (x, y, s, quality, icon) =>         // a picture on a round plate in the colour of a quality
  image(await emoji(`plate_${quality}`), x, y, s) + image(icon, x + s * 0.18, y + s * 0.17, s * 0.64);
export const slot = (x, y, s, quality, icon, count, level) => frame(x, y, s, s, quality) + image(icon, x + s * 0.15, y + s * 0.11, s * 0.7) +
  (count ? text(x + s - 9, y + s - 11, count, 21, { anchor: 'end', width: 5 }) : '') + (level ? text(x + 10, y + 24, level, 18, { anchor: 'start', width: 4 }) : '');
const corner = (i, r) => `${(Math.sin(i * Math.PI / 5) * r).toFixed(1)},${(-Math.cos(i * Math.PI / 5) * r).toFixed(1)} `;
const five = 'M' + each([0, 2, 4, 6, 8], i => corner(i, 11) + corner(i + 1, 5.6)) + 'z';
export const star = (x, y, size = 1, on = true) => put(x, y, path(five, 'none', on ? '#9a5708' : '#a98a5c', 4.5) + path(five, on ? '#ffd02e' : '#cdb288'), size);
export const stars = (x, y, n, of = 5) => each(Array(of).fill(0), (_, i) => star(x + i * 28, y, 1, i < n));
export function card(x, y, quality, picture, rank, state, size = 1) {    // staff, 168 x 208; the picture is a half figure of 270 x 350, hats look over the rim
  const low = state ? 172 : 198;
  return put(x, y, frame(0, 0, 168, 208, quality) + within(7, -60, 154, 257, 12, image(picture, 0, low - 218, 168, 218)) +
    (state ? rect(9, 147, 150, 50, 11, '#241a38e0') + text(84, 167, state[0], 16, { edge: null, fill: '#ffe6b8', room: 142 }) +
      text(84, 188, state[1], 20, { edge: null, room: 142 }) : '') +
    each(Array(rank).fill(0), (_, i) => star(22, 24 + i * 21, 0.95)), size);
}
export const badge = (x, y, level, s = 44) => put(x, y, path('M22,1 L41,11 V31 L22,43 L3,31 V11z', fade('#7fc4ff', '#2a6bd0'), '#173f86', 3) +
  text(22, 30, level, String(level).length > 2 ? 17 : 22, { edge: '#173f86', width: 4 }), s / 44);

// ---- Measures ----
const fill = (x, y, w, h, tone) => rect(x, y, w, h, h / 2, fade(...tones[tone].slice(0, 2))) + rect(x + h * 0.35, y + 2, w - h * 0.7, 3, 1.5, gleam);
export const bar = (x, y, w, part, tone = 'go', label, h = 24) => rect(x, y, w, h, h / 2, '#5a3a1c') + rect(x + 2, y + 3, w - 4, h - 5, h / 2 - 2, '#7d5833') +
  (part > 0 ? fill(x + 3, y + 3, Math.max(h, w * Math.min(1, part)) - 6, h - 6, tone) : '') +
  (label ? text(x + w / 2, y + h / 2 + 6, label, h * 0.75, { edge: '#43290f', width: 4, room: w - 16 }) : '');
export const ring = (cx, cy, r, part, tone = 'go') => disc(cx, cy, r - 5, 'none', '#00000066', 10) + put(cx, cy, `<circle r="${r - 5}" fill="none" stroke="${tones[tone][1]}" ` +
  `stroke-width="6" stroke-linecap="round" stroke-dasharray="${part * 6.2832 * (r - 5)} 999" transform="rotate(-90)"/>`);
export const knob = (x, y) => block(x, y, 44, 44, 22, tones.plain);
export const slider = (x, y, w, part) => bar(x, y + 12, w, part, 'price', null, 20) + knob(x + part * (w - 44), y);
const states = [['#e4e6ee', '#9aa0b3'], ['#b9f59a', '#2f9a40'], ['#ffe070', '#f59a1c'], ['#ffa08c', '#d8392c'], ['#a5d8ff', '#2f7fd8']];
export const lamp = (x, y, state) => disc(x, y, 13, '#00000040') + disc(x, y, 11, fade(...states[state]), '#fff', 3);      // how a zone does

// ---- To answer with ----
export const tick = (x, y, on) => rect(x, y, 44, 44, 13, wood) + rect(x + 3, y + 4, 38, 37, 10, '#fffaf0') + (on ? path(`M${x + 12},${y + 23} l8,9 l13,-18`, 'none', '#2f9a40', 7) : '');
export const field = (x, y, w, h, words = '', empty) => rect(x, y, w, h, 16, wood) + rect(x + 2.5, y + 4, w - 5, h - 6.5, 14, '#fffdf8') +
  text(x + w / 2, y + h / 2 + 9, words, 24, { fill: empty ? '#84694a' : colour.ink, edge: null, room: w - 24 });
export const dropDown = (x, y, w, list, on) => sheet(x, y + 50, w, list.length * 48 + 20) + rect(x + 8, y + 58 + on * 48, w - 16, 48, 12, '#ffe2a0') + field(x, y, w, 56) +
  each([list[on], ...list], (t, i) => plain(x + 20, y + 36 + (i && 7 + i * 48), t, 22, { room: w - 70 })) + path(`M${x + w - 42},${y + 24} l10,10 l10,-10`, 'none', wood, 6);
const thumb = (x, y, w, h) => rect(x, y + 1, w, h - 1, h / 2, '#b27a35') + rect(x, y, w, h - 3, h / 2 - 1, '#fffaf0');
const track = (x, y, w, h) => rect(x, y, w, h, h / 2, '#d0a566') + rect(x, y + 2, w, h - 2, h / 2 - 1, '#e6c78f');
export function choice(x, y, w, h, labels, on) {             // one of a few
  const step = (w - 8) / labels.length;
  return track(x, y, w, h) + thumb(x + 4 + on * step, y + 4, step, h - 7) +
    each(labels, (t, i) => text(x + 4 + (i + 0.5) * step, y + h / 2 + 7, t, 21, { fill: i == on ? colour.ink : '#6b4520', edge: null, room: step - 10 }));
}

// ---- To tell the player ----
export function toast(cx, y, words, w = wide(words, 22) + 120) {         // its ends melt away, so it stretches without harm
  const stop = (at, clear) => `<stop offset="${at}" stop-color="${colour.night}" stop-opacity="${clear}"/>`, id = 'toast';
  return `<linearGradient id="${id}">${stop(0, 0)}${stop(0.16, 0.92)}${stop(0.84, 0.92)}${stop(1, 0)}</linearGradient>` +
    rect(cx - w / 2, y, w, 46, 0, `url(#${id})`) + text(cx, y + 31, words, 22, { edge: null });
}
const speech = (x, y, w, h, [top, low, edge]) => rect(x, y + 4, w, h - 4, 20, '#1d0f0650') + rect(x + 1.5, y + 1.5, w - 3, h - 6, 20, fade(top, low), edge);
const tail = (x, y, [, low, edge]) => path(`M${x - 15},${y} l15,25 l15,-25`, low, edge) + rect(x - 13, y - 4, 26, 6, 0, low);
const white = ['#fffdf8', '#fffdf8', '#e3c48f'];
export function bubble(x, y, w, h, words, { icon, at = w / 2, tone } = {}) {                           // green: the one next step
  const hue = tones[tone] ?? white, look = tone ? { edge: hue[2], width: 5 } : middle, s = icon ? 52 : 0, high = h - 24;
  return speech(x, y, w, high, hue) + tail(x + at, y + high - 5, hue) + (icon ? image(icon, x + 12, y + high / 2 - 28, s) : '') +
    each(words, (t, i) => text(x + (w + s) / 2, y + high / 2 + 6 + (i - (words.length - 1) / 2) * 28, t, 22, { ...look, room: w - s - 24 }));
}
export const tip = (x, y, w, h, title, lines = []) => rect(x + 1.5, y + 1.5, w - 3, h - 3, 18, dark, '#8fa6dd') +
  (title ? plain(x + 20, y + 36, title, 23, { fill: colour.gold, room: w - 40 }) : '') +
  each(lines, (t, i) => plain(x + 20, y + 66 + i * 28, t, 21, { fill: '#fff', room: w - 40 }));
const strip = (x, y, w, h) => rect(x + 1.5, y + 1.5, w - 3, h - 3, h / 2 - 1.5, dark, '#ffcf7d');
export const banner = (x, y, w, icon, name, words) => strip(x, y, w, 44) + image(icon, x + 12, y + 5, 34) + plain(x + 56, y + 30, name, 20, { fill: colour.gold }) +
  plain(x + 64 + wide(name, 20), y + 30, words, 20, { fill: '#fff', room: w - 84 - wide(name, 20) });
const pill = (x, y, w, h) => rect(x + 0.5, y + 0.5, w - 1, h - 1, h / 2, colour.night + 'd9', '#ffffff40', 1);
export const counter = (x, y, w, icon, n, more) => pill(x + 18, y + 4, w - 18, 38) + image(icon, x, y, 46) +
  text(x + (w + (more ? 4 : 46)) / 2, y + 31, n, 24, { edge: '#10182e', width: 4, room: w - (more ? 96 : 60) }) + (more ? plus(x + w - 42, y + 1) : '');
export const busy = step => each(Array(12).fill(0), (_, i) => {          // waiting: 12 steps in 0.8 s, 96 x 96
  const near = (i - step + 24) % 12 / 11, a = i * Math.PI / 6, clear = Math.round(64 + near * 191).toString(16);
  return disc(48 + Math.sin(a) * 34, 48 - Math.cos(a) * 34, 3.5 + near * 5, colour.gold + clear);
});
export const digits = tone => each([...'−+0123456789'], (c, i) =>      // 35 x 41 each
  text(i * 35 + 17.5, 34, c, 38, { fill: fade('#ffffff', tones[tone][0]), edge: tones[tone][2], width: 8 }));

// ---- What the game loads: cap, width, height, drawing. ----
// With a cap it grows as a nine-slice that keeps so much on every side (all of its height, where that is less than two caps), and with Infinity it is stretched
// as a whole; without, it keeps its proportions.
const all = (name, list, piece) => Object.fromEntries(list.map(v => [`${name}_${v}`, piece(v)])), kinds = Object.keys(tones), tiers = [0, 1, 2, 3, 4];
export const pieces = {
  window: [44, 96, 96, panel], sheet: [28, 64, 64, sheet], inset: [20, 48, 48, inset], row: [20, 48, 48, row], ribbon: [60, 180, 54, (x, y, w) => ribbon(x + w / 2, y, '', w - 40)],
  tab: [24, 60, 54, (...box) => tab(...box, '')], tab_on: [24, 60, 61, (...box) => tab(...box, '', true)],
  ...all('button', kinds, t => [24, 56, 56, (...box) => block(...box, 20, tones[t])]), ...all('pressed', kinds, t => [24, 56, 56, (...box) => block(...box, 20, tones[t], true)]),
  close: [0, 56, 56, close], arrow: [0, 56, 56, (x, y, s) => arrow(x, y, s)], plus: [0, 44, 44, plus],
  plate: [Infinity, 84, 84, (x, y, s) => plate(x, y, s)], dot: [0, 30, 30, (x, y) => redDot(x + 15, y + 15, '')],
  ...all('quality', tiers, q => [20, 56, 56, (...box) => frame(...box, q)]), badge: [0, 44, 44, (x, y) => badge(x, y, '')],
  star: [0, 28, 28, (x, y) => star(x + 14, y + 14)], star_off: [0, 28, 28, (x, y) => star(x + 14, y + 14, 1, false)],
  bar: [12, 32, 24, (x, y, w) => bar(x, y, w, 0)], ...all('bar', kinds, t => [9, 26, 18, (...box) => fill(...box, t)]),
  ring: [0, 64, 64, (x, y) => ring(x + 32, y + 32, 32, 1)], knob: [0, 44, 44, knob],
  ...all('lamp', tiers, n => [0, 28, 28, (x, y) => lamp(x + 14, y + 14, n)]), tick: [0, 44, 44, (x, y) => tick(x, y, true)], tick_off: [0, 44, 44, (x, y) => tick(x, y)],
  field: [20, 48, 48, (...box) => field(...box)], choice: [25, 60, 50, track], choice_on: [21, 50, 43, thumb], toast: [Infinity, 480, 46, (x, y) => toast(x + 240, y, '', 480)],
  bubble: [24, 56, 56, (...box) => speech(...box, white)], bubble_go: [24, 56, 56, (...box) => speech(...box, tones.go)], tail: [0, 34, 30, (x, y) => tail(x + 17, y + 4, white)],
  tail_go: [0, 34, 30, (x, y) => tail(x + 17, y + 4, tones.go)], tip: [20, 48, 48, (...box) => tip(...box)], banner: [22, 52, 44, strip], counter: [19, 46, 38, pill],
  ...all('busy', [...Array(12).keys()], n => [0, 96, 96, (x, y) => put(x, y, busy(n))]),
  digits_price: [0, 420, 41, (x, y) => put(x, y, digits('price'))],
};

// ---- For solid things to wear ----
export async function pixels(code, size = 128) {             // an icon as raw pixels
  return { size, data: await sharp(await file(code)).trim()
    .resize(size, size, { fit: 'contain', position: 'bottom', background: '#0000' }).ensureAlpha().raw().toBuffer() };
}
export async function lettering(word, fill = '#fff', edge = colour.ink, size = 128) {                  // a word as pixels, for signs
  const body = text(size / 2, size * 0.78, word, size * 0.8, { fill, edge, width: size / 9 });
  return { size, data: await sharp(open(size, size, body).render().asPng()).ensureAlpha().raw().toBuffer() };
}
