// What moves in and around the studios, and the faces that people make there.
import { disc, path, put, rect, text } from '../kit.mjs';
import { burst, chance, each, fade, film, glow, icon, out, party, puff, ring, round, turn, twinkle, wave } from '../shine.mjs';

export const density = 1;
export const apart = 'films';

const sway = (t, degrees) => degrees * Math.sin(t * turn);
// A face that hops in, and then does what it feels.
const face = (code, { angle = 6, hop = 4, more = '' } = {}) => async (t, w, h, i) => await icon(code, w / 2, h * 0.56 - hop * Math.abs(Math.sin(t * turn)), w * 0.68, { angle: sway(t, angle) }) +
  (more ? text(w * 0.82, h * (0.3 - 0.12 * t), more, 20 + 6 * t, { fill: '#fff', edge: '#3c5fa8', width: 5 }) : '');
const bubble = (x, y, r, much = 1) => `<g opacity="${round(much)}">${disc(x, y, round(r), '#bfeaff70', '#ffffffe0', 2.5)}${disc(round(x - r * 0.35), round(y - r * 0.4), round(r * 0.18), '#fff')}</g>`;
const spikes = (x, y, n, r, inner, fill, edge) => path('M' + each(n * 2, (i, k) => `${round(x + Math.sin(k * turn) * r * (i % 2 ? inner : 1))},${round(y - Math.cos(k * turn) * r * (i % 2 ? inner : 1))} `) + 'z', fill, edge, 4);
const bolt = (seed, w, h) => { let d = `M${round(w * 0.08)},${round(h * (0.3 + 0.4 * chance(seed, 0)))}`; for (let k = 1; k <= 6; k++) d += ` L${round(w * (0.08 + 0.14 * k))},${round(h * (0.2 + 0.6 * chance(seed, k)))}`;
  return path(d, 'none', '#4fc3ff80', 7) + path(d, 'none', '#f2fcff', 2.5); };
const crow = t => { const flap = Math.sin(t * turn); return path('M20,46 Q14,60 4,62 L22,54z', '#1c2030') + `<ellipse cx="40" cy="44" rx="24" ry="16" fill="#2b3045"/>` + disc(62, 34, 11, '#2b3045') + disc(65, 32, 3.4, '#fff') + disc(66, 32, 1.7, '#111') +
  path('M71,34 L84,37 L71,41z', '#ffb545', '#a8681a', 1.5) + path(`M30,42 Q34,${round(42 - 34 * flap)} 14,${round(38 - 32 * flap)} Q30,${round(44 - 8 * flap)} 50,44z`, '#3d4460', '#1c2030', 2); };
const clock = t => disc(32, 34, 26, '#1d0f0650') + disc(32, 31, 26, '#fffdf6', '#e8963a', 6) + each(12, (i, k) => disc(round(32 + Math.sin(k * turn) * 19), round(31 - Math.cos(k * turn) * 19), i % 3 ? 1.1 : 2, '#a3662f')) +
  `<g transform="rotate(${round(t * 360)} 32 31)">${path('M32,31 V16', 'none', '#d8392c', 4)}</g>` + disc(32, 31, 3.5, '#4d2a10');

const moving = {
  // the rest floor: an egg that wants out, a plant in the draught, a bad cable, a toy's key
  dan: [14, 64, 72, (t, w, h) => icon('1f95a', w / 2, h * 0.58 - 5 * Math.abs(Math.sin(t * turn)), 52, { angle: sway(t, 13) })],
  huaping: [14, 72, 84, async (t, w, h) => `<g transform="translate(36,80) skewX(${round(sway(t, 5))})">${await icon('1fab4', 0, -36, 68)}</g>`],
  dianliu: [24, 90, 50, (t, w, h, i) => i % 6 < 4 ? glow(w / 2, h / 2, 30, '#7fd8ff', 0.5) + bolt(i, w, h) : ''],
  fatiao: [4, 60, 60, (t, w, h) => put(30, 30, `<g transform="scale(${[1, 0.35, -1, -0.35][Math.round(t * 4)]},1)">${disc(-13, -8, 10, 'none', '#8f4a08', 10) + disc(13, -8, 10, 'none', '#8f4a08', 10) +
    disc(-13, -8, 10, 'none', '#ffc23f', 6) + disc(13, -8, 10, 'none', '#ffc23f', 6)}</g>` + rect(-4, -4, 8, 28, 3, '#ffc23f', '#8f4a08'))],
  // work: a stroke of genius, dust, an empty desk, news, a crow after a flop
  staff_baoji: [6, 170, 170, (t, w, h) => glow(85, 85, 84, '#ffb52e', 0.7) + spikes(85, 85, 13, 66 + 8 * wave(t), 0.72, '#ffc93c', '#f2771f') + spikes(85, 85, 13, 46 + 7 * wave(t + 0.3), 0.74, '#fff6cf', '#ffe27a')],
  hui_chen: [12, 80, 60, puff('#efe3cb')],
  kongxian: [10, 90, 90, t => each(3, (i, k) => { const at = (t + k) % 1; return `<g opacity="${round(Math.sin(at * Math.PI))}">${text(round(22 + 46 * at + 5 * Math.sin(at * 9)), round(82 - 62 * at), 'Z', round(16 + 20 * at), { fill: '#fff', edge: '#4a6fb5', width: 5 })}</g>`; })],
  gonggao: [10, 96, 76, async (t, w, h) => await icon('1f4e2', 40, 42, 58, { angle: sway(t * 2, 7) }) + each(3, i => `<g opacity="${round(wave(t - i * 0.16))}">${path(`M${72 + i * 7},${24 - i * 4} q${6 + i * 2},${13 + i * 4} 0,${26 + i * 8}`, 'none', '#ffd24a', 4)}</g>`)],
  wuya: [8, 90, 80, crow],
  studio_change: [14, 170, 150, (t, w, h) => puff('#fff6e2', 9)(t, w, h) + each(10, (i, k) => { const a = (k + t * 0.7) * turn, far = w * 0.42 * out(t); return twinkle(w / 2 + Math.sin(a) * far, h / 2 - Math.cos(a) * far * 0.8, 17 * fade(t), party[i % 5], fade(t)); })],
  // bugs: their bubble comes, and bursts
  qipaochusheng: [10, 80, 80, t => bubble(40, 40, 32 * (1 + 0.25 * Math.sin(t * 9) * fade(t)) * out(Math.min(1, t * 1.6)))],
  qipaobaolie: [8, 110, 110, (t, w, h) => ring(55, 55, 30 + 18 * out(t), 30 + 18 * out(t), '#dff6ff', 5 * fade(t), fade(t)) + each(9, (i, k) => bubble(round(55 + Math.sin(k * turn) * (28 + 22 * out(t))), round(55 - Math.cos(k * turn) * (28 + 22 * out(t)) + 14 * t * t), 6 * fade(t), fade(t)))],
  // two cards become an idea, a badge is put together
  yfhcb: [12, 220, 90, (t, w, h) => glow(w / 2, h / 2, 46 * t, '#ffe28a') + each(10, (i, k) => { const side = i % 2 ? 1 : -1, at = Math.max(0, Math.min(1, t * 1.5 - k * 0.5)); return at > 0 && at < 1 ? twinkle(w / 2 + side * 100 * (1 - at), h / 2 + Math.sin(at * 5 + i) * 18 * (1 - at), 12, party[i % 5]) : ''; })],
  xh: [12, 150, 150, burst(11, ['#ffd24a', '#ff9d4a', '#fff1b8'])],
  posuixuanzhuan: [12, 110, 110, (t, w, h) => each(7, (i, k) => { const a = (k + t * 1.4) * turn, far = 46 * (1 - t) ** 0.7; return `<g transform="translate(${round(55 + Math.sin(a) * far)},${round(55 - Math.cos(a) * far)}) rotate(${round(t * 700 + i * 50)})">${path('M0,-9 L8,6 L-7,7z', party[i % 5], '#fff', 2)}</g>`; }) + glow(55, 55, 44 * t, '#fff1b8')],
  player_fight: [12, 120, 100, async (t, w, h) => each(9, (i, k) => disc(round(60 + Math.sin((k + t / 3) * turn) * 30), round(56 - Math.cos((k + t / 3) * turn) * 20), round(19 + 4 * wave(t * 2 + k)), '#f3ecdf', '#cbbda4', 2)) + disc(60, 56, 27, '#f3ecdf') +
    await icon('1f44a', 60 + 40 * Math.sin(t * turn), 44 + 14 * Math.cos(t * turn), 30, { angle: t * 360 }) + await icon('1f4a2', 34, 26, 24 + 8 * wave(t * 2)) + each(3, (i, k) => twinkle(60 + 50 * Math.sin((k - t) * turn), 50 - 42 * Math.cos((k - t) * turn), 12, '#ffd24a'))],
  // the office's television
  tv_on: [8, 160, 100, t => { const wide = Math.min(1, t * 2.6), high = Math.max(0.03, Math.min(1, t * 2 - 0.7)); return `<g opacity="${round(Math.min(1, 4 * fade(t)))}">${rect(round(80 - 74 * wide), round(50 - 44 * high), round(148 * wide), round(88 * high), 6, '#eafcff')}</g>`; }],
  tv_light: [8, 180, 120, (t, w, h) => glow(90, 60, 60, '#a8e6ff', 0.35 + 0.2 * wave(t))],
  clock_pr: [12, 64, 64, clock],
  voice_record: [8, 90, 76, async t => await icon('1f3a4', 30, 40, 48) + each(3, i => rect(58 + i * 10, round(38 - 7 - 13 * wave(t + i * 0.3)), 6, round(14 + 26 * wave(t + i * 0.3)), 3, '#7be058', '#1c7031', 1.5))],
  question: [8, 56, 64, t => text(28, round(46 - 6 * wave(t)), '?', 42, { fill: '#ffd24a', edge: '#7a4008', width: 8 })],
  // beside a button that changes the view
  btn_arrow: [8, 76, 36, t => each(3, i => `<g opacity="${round(0.25 + 0.75 * wave(t - i * 0.22))}">${path(`M${12 + i * 20},8 l11,10 l-11,10`, 'none', '#8f4a08', 10) + path(`M${12 + i * 20},8 l11,10 l-11,10`, 'none', '#ffd24a', 5)}</g>`)],
  light_arrow: [24, 100, 60, t => each(4, i => `<g opacity="${round(wave(t - i * 0.18))}">${path(`M${12 + i * 21},12 l16,18 l-16,18`, 'none', '#fff3c4', 7)}</g>`)],
  // how they feel
  biao_shuijiao: [8, 76, 76, face('1f634', { angle: 3, hop: 1, more: 'z' })], biao_yihuo: [8, 76, 76, face('1f914', { angle: 9, more: '?' })], biao_chan: [8, 76, 76, face('1f924')],
  biao_fachou: [8, 76, 76, face('1f61f', { angle: 10, hop: 0 })], biao_kun: [8, 76, 76, face('1f971', { hop: 2 })], biao_haixiu: [8, 76, 76, face('1f60a', { angle: 12, hop: 2 })],
};
export const pictures = film(moving);
