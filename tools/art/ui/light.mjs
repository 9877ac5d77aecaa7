// Light: what glows, twinkles and bursts. A frame animation is a function of the part of its round that has passed, 0 to 1.
// Its frames are light/<name>_0, _1 ...; what loops ends where it began.
import { put } from '../kit.mjs';

export const density = 1;                                     // soft edges need no more
const each = (n, draw) => Array.from({ length: n }, (_, i) => draw(i, i / n)).join(''), round = v => +v.toFixed(2), turn = 2 * Math.PI;
const wave = t => 0.5 - 0.5 * Math.cos(t * turn), fade = t => Math.max(0, 1 - t), out = t => 1 - (1 - t) ** 3;

function glow(x, y, r, colour, much = 1) {                    // a soft spot, brightest in the middle
  const id = `g${colour.slice(1)}${Math.round(much * 100)}`, stop = (at, k) => `<stop offset="${at}" stop-color="${colour}" stop-opacity="${round(much * k)}"/>`;
  return `<radialGradient id="${id}">${stop(0, 1)}${stop(0.35, 0.5)}${stop(1, 0)}</radialGradient><circle cx="${round(x)}" cy="${round(y)}" r="${round(Math.max(0.1, r))}" fill="url(#${id})"/>`;
}
function twinkle(x, y, r, colour, much = 1, angle = 0) {      // four rays with hollow sides
  if (r < 0.3 || much <= 0) return '';
  const p = k => `${round(Math.sin(k * turn / 8) * (k % 2 ? r * 0.21 : r))},${round(-Math.cos(k * turn / 8) * (k % 2 ? r * 0.21 : r))}`;
  return glow(x, y, r * 0.9, colour, much * 0.6) +
    `<path transform="translate(${round(x)},${round(y)}) rotate(${round(angle)})" d="M${[0, 1, 2, 3, 4, 5, 6, 7].map(p).join(' L')}z" fill="#fff" opacity="${round(much)}" stroke="${colour}" stroke-width="${round(r * 0.08)}" stroke-linejoin="round"/>`;
}
const ring = (x, y, rx, ry, colour, width, much) => much <= 0 || width <= 0 ? '' : `<g fill="none" stroke="${colour}"><ellipse cx="${x}" cy="${y}" rx="${round(rx)}" ry="${round(ry)}" stroke-width="${round(width * 2.6)}"
  opacity="${round(much * 0.3)}"/><ellipse cx="${x}" cy="${y}" rx="${round(rx)}" ry="${round(ry)}" stroke-width="${round(width)}" opacity="${round(much)}"/></g>`;
const rays = (x, y, n, from, to, colour, width, much, angle = 0) => each(n, (i, k) => { const a = k * turn + angle, [s, c] = [Math.sin(a), -Math.cos(a)];
  return `<path d="M${round(x + s * from)},${round(y + c * from)} L${round(x + s * to)},${round(y + c * to)}" stroke="${colour}" stroke-width="${round(width)}" stroke-linecap="round" opacity="${round(much)}"/>`; });
const party = ['#ffd24a', '#ff8a7a', '#7fd3ff', '#9be36f', '#d9a2ff'];

// Sparkles that take turns around a thing, and its soft light.
const shimmer = (colour, n, reach) => (t, w, h) => glow(w / 2, h / 2, w * (0.36 + 0.08 * wave(t)), colour, 0.35 + 0.2 * wave(t)) +
  each(n, (i, k) => { const much = wave(t + k), a = (k + i * 0.13) * turn; return twinkle(w / 2 + Math.sin(a) * w * reach, h / 2 - Math.cos(a) * h * reach, w * 0.14 * much, colour, much); });
// A ring that opens again and again.
const pulse = colour => (t, w, h) => [t, (t + 0.5) % 1].map(k => ring(w / 2, h / 2, w * (0.16 + 0.28 * out(k)), h * (0.16 + 0.28 * out(k)), colour, 4 * fade(k), fade(k))).join('') +
  glow(w / 2, h / 2, w * 0.34, colour, 0.35 + 0.15 * wave(t));
// A burst in many colours, once.
const burst = (n, colours, fall = 0) => (t, w, h) => glow(w / 2, h / 2, w * 0.5 * out(t), colours[0], 0.8 * fade(t * 1.6)) +
  rays(w / 2, h / 2, n, w * 0.4 * out(Math.max(0, t - 0.15)), w * 0.44 * out(t), '#fff6d8', 3 * fade(t), fade(t), 0.2) +
  each(n, (i, k) => { const a = k * turn, far = w * (i % 2 ? 0.42 : 0.3) * out(t);
    const [x, y, much, colour] = [w / 2 + Math.sin(a) * far, h / 2 - Math.cos(a) * far + fall * t * t * h, Math.min(1, fade(t) * 2), colours[i % colours.length]];
    return i % 3 ? twinkle(x, y, w * 0.11 * much, colour, fade(t ** 3), t * 120) : `<circle cx="${round(x)}" cy="${round(y)}" r="${round(w * 0.025 * much)}" fill="${colour}" stroke="#fff" stroke-width="1"/>`; });

const moving = {                                              // name: frames, width, height, drawing
  coin_light: [24, 72, 72, shimmer('#ffc83a', 5, 0.33)], light_add: [8, 84, 84, pulse('#7be058')], light_green: [10, 110, 110, shimmer('#6fdc5a', 6, 0.34)],
  light_comm: [10, 110, 110, shimmer('#ffe28a', 6, 0.34)], light_red: [24, 72, 72, pulse('#ff6a55')],
  start_game: [12, 150, 150, burst(12, party, 0.12)], reward_tx: [12, 140, 140, burst(10, ['#ffd24a', '#fff1b8'])], win_fireworks: [16, 160, 160, burst(18, party, 0.1)],
  reward: [12, 180, 180, (t, w, h) => glow(w / 2, h / 2, w * 0.48, '#ffd24a', 0.7) + `<g opacity="0.8">${each(8, (i, k) => { const a = (k + t / 8) * turn, p = (b, r) => `${round(w / 2 + Math.sin(b) * r)},${round(h / 2 - Math.cos(b) * r)}`;
    return `<path d="M${w / 2},${h / 2} L${p(a - 0.17, w * 0.45)} L${p(a + 0.17, w * 0.45)}z" fill="${i % 2 ? '#ffe28a' : '#ffc83a'}"/>`; })}</g>` + glow(w / 2, h / 2, w * 0.28, '#ffffff', 0.6)],   // turns behind what was won
  splash_light: [21, 110, 110, burst(8, ['#fff1b8', '#ffd24a'])],
  // a halo on the ground, around feet or a house
  guangquan: [12, 180, 100, (t, w, h) => [t, (t + 0.5) % 1].map(k => ring(w / 2, h / 2, w * (0.2 + 0.26 * out(k)), h * (0.2 + 0.26 * out(k)), '#ffd24a', 5 * fade(k) + 0.5, fade(k))).join('')],
  // a light that runs round the cell of an item
  item_select: [12, 104, 104, (t, w, h) => { const line = (width, much, dash = '') => `<rect x="9" y="9" width="${w - 18}" height="${h - 18}" rx="18" fill="none" stroke="#ffd24a" stroke-width="${width}" opacity="${much}" ${dash}/>`, all = 313;
    return line(9, round(0.25 + 0.1 * wave(t))) + line(3.5, 1) + `<g stroke-linecap="round">` + [0, 0.5].map(k => `<rect x="9" y="9" width="${w - 18}" height="${h - 18}" rx="18" fill="none" stroke="#fff"
      stroke-width="5" stroke-dasharray="34 ${all - 34}" stroke-dashoffset="${round(-(t + k) * all)}"/>`).join('') + '</g>'; }],
  // the parting light of something that is called off
  stop_kai: [10, 130, 130, (t, w, h) => ring(w / 2, h / 2, w * 0.44 * out(t), h * 0.44 * out(t), '#ff7a66', 7 * fade(t), fade(t)) + rays(w / 2, h / 2, 8, w * 0.16 + w * 0.24 * out(t), w * 0.24 + w * 0.22 * out(t), '#ffb3a3', 5 * fade(t), fade(t))],
  // behind, among and before the letters of a great word
  word_effect_back: [10, 170, 170, (t, w, h) => glow(w / 2, h / 2, w * 0.48, '#ffdf7a', 0.7) + `<g opacity="0.55">${each(12, (i, k) => { const a = (k + t / 12) * turn, p = (b, r) => `${round(w / 2 + Math.sin(b) * r)},${round(h / 2 - Math.cos(b) * r)}`;
    return `<path d="M${w / 2},${h / 2} L${p(a - 0.1, w * 0.46)} L${p(a + 0.1, w * 0.46)}z" fill="#fff3c4"/>`; })}</g>`],
  word_effect_middle: [10, 200, 100, (t, w, h) => ring(w / 2, h / 2, w * 0.46 * out(t), h * 0.4 * out(t), '#fff1b8', 6 * fade(t), fade(t))], word_effect_front: [10, 120, 120, shimmer('#fff1b8', 7, 0.36)],
};
const picture = (w, h, body) => ({ w, h, draw: (x, y, wide, high) => put(x, y, body(wide, high)) });
export const pictures = {
  ...Object.fromEntries(Object.entries(moving).flatMap(([name, [n, w, h, body]]) => Array.from({ length: n }, (_, i) => [`${name}_${i}`, picture(w, h, (wide, high) => body(i / n, wide, high))]))),
  // what particles are made of; white, so that their colour is their own
  star: picture(48, 48, w => twinkle(w / 2, w / 2, w * 0.46, '#ffffff')), dot: picture(32, 32, w => glow(w / 2, w / 2, w / 2, '#ffffff')), halo: picture(64, 64, w => ring(w / 2, w / 2, w * 0.38, w * 0.38, '#ffffff', 4, 1)),
  paper: picture(14, 20, (w, h) => `<rect x="1" y="1" width="${w - 2}" height="${h - 2}" rx="2.5" fill="#fff"/>`),
};
