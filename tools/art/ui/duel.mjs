// Where games compete: on tour, in the arena, at the booth. Blows, shields, cures, and the faces of those who take them.
import { disc, fade as colours, path, put, rect, tones } from '../kit.mjs';
import { beams, both, burst, chance, confetti, each, fade, film, glow, icon, out, party, puff, ring, rising, round, shimmer, turn, twinkle, wave } from '../shine.mjs';

export const density = 1;
export const apart = 'films';

const gold = ['#ffd24a', '#fff1b8', '#ff9d4a'];
const face = code => (t, w, h) => icon(code, w / 2, h / 2, w * 0.8 * (t < 0.2 ? 0.6 + 2.4 * t : 1), { angle: 9 * Math.sin(t * 2 * turn) * fade(t) });
const sign = code => (t, w, h) => icon(code, w / 2, h / 2, w * 0.56 * (1 + 0.5 * Math.sin(Math.min(1, t * 2) * Math.PI)), { much: 4 * fade(t), angle: 14 * Math.sin(t * turn) });
const slash = (w, h, from, t) => { const at = out(Math.min(1, t * 2.2)), x = w * (0.85 - 0.7 * at), y = h * (0.12 + 0.76 * at); return `<g opacity="${round(fade(t ** 2))}">${path(`M${w * 0.85},${h * 0.12} Q${round((x + w * 0.85) / 2 + 16)},${round((y + h * 0.12) / 2 + 12)} ${round(x)},${round(y)} Q${round((x + w * 0.85) / 2)},${round((y + h * 0.12) / 2)} ${w * 0.85},${h * 0.12}z`, '#fff', from, 4)}</g>`; };
const star = (colour, n) => (t, w, h) => glow(w / 2, h / 2, w * 0.46 * out(t), colour, fade(t)) + ring(w / 2, h / 2, w * 0.4 * out(t), h * 0.4 * out(t), colour, 6 * fade(t), fade(t)) + each(n, (i, k) => twinkle(w / 2 + Math.sin(k * turn) * w * 0.36 * out(t), h / 2 - Math.cos(k * turn) * h * 0.36 * out(t), 13 * fade(t), colour, fade(t)));
const arrows = (up, [top, low, edge]) => t => each(3, (i, k) => { const at = (t + k) % 1; return `<g opacity="${round(Math.sin(at * Math.PI))}">${put(40, round(up ? 84 - 66 * at : 16 + 66 * at), `<g transform="scale(1,${up ? 1 : -1})">${path('M0,-14 L22,8 H9 V20 H-9 V8 H-22z', colours(top, low), edge, 3)}</g>`)}</g>`; });
const streak = colour => (t, w, h) => each(7, (i, k) => { const at = Math.max(0, Math.min(1, t * 1.7 - k * 0.7)), y = h * (0.12 + 0.76 * chance(i, 2)); return at > 0 && at < 1 ? path(`M${round(w * (at - 0.22))},${round(y)} H${round(w * at)}`, 'none', i % 2 ? colour : '#fff', 3 + 2 * chance(i, 1)) : ''; });
const shown = (colour, more) => both((t, w, h) => `<g opacity="${round(0.7 * Math.sin(t * Math.PI))}">${beams(w / 2, h / 2, 14, h * 0.49, 0.09, colour, t)}</g>`, more);
const party_of = [['#9be36f', '#fff'], ['#7fd3ff', '#fff'], ['#d9a2ff', '#fff'], gold];

const moving = {
  // choosing who leads the company
  choose_ceoli: [11, 120, 150, rising(gold, 9)], choose_light1: [11, 130, 60, (t, w, h) => ring(65, 30, 54 * (0.8 + 0.2 * wave(t)), 20 * (0.8 + 0.2 * wave(t)), '#ffd24a', 4, 0.8)], choose_light2: [11, 130, 150, (t, w, h) => `<g opacity="${round(0.25 + 0.2 * wave(t))}">${path('M35,146 L8,6 H122 L95,146z', colours('#fff1b800', '#ffd24a'))}</g>`],
  ceo_tan: [19, 150, 150, burst(12, party)],
  // the plane and the chest on the map of the tour, and how a stop ends
  tui_tishi: [8, 110, 70, (t, w, h) => [t, (t + 0.5) % 1].map(k => ring(55, 35, 50 * k, 30 * k, '#fff', 5 * fade(k), fade(k))).join('')], tui_baoxiang: [12, 150, 150, (t, w, h) => glow(75, 75, 72, '#ffd24a', 0.7) + `<g opacity="0.7">${beams(75, 75, 10, 70, 0.13, ['#ffe28a', '#ffc83a'], t)}</g>`],
  tui_shibai_show: [14, 200, 150, both(puff('#8d97ad', 9), (t, w, h) => icon('1f4a7', w / 2 + 50, h * (0.3 + 0.4 * t), 30, { much: Math.sin(t * Math.PI) }))], tui_chenggong_show: [14, 220, 180, shown(['#ffe28a', '#ffc83a'], confetti(28, 5))],
  tui_tongguan_show: [14, 220, 180, shown(['#fff1b8', '#ffd24a'], burst(16, party))], tui_tongguan_stay: [12, 200, 160, shimmer('#ffd24a', 9, 0.38)],
  // the four things that one can do: strike, guard, surprise, cure
  tui_gongji: [10, 110, 110, sign('2694-fe0f')], tui_fangshou: [10, 110, 110, sign('1f6e1-fe0f')], tui_jineng: [10, 110, 110, sign('1f4a1')],
  tui_te_dao: [10, 130, 130, (t, w, h) => slash(w, h, '#ff7a66', t) + `<g transform="translate(${w},0) scale(-1,1)">${t > 0.25 ? slash(w, h, '#ffb52e', t - 0.25) : ''}</g>`],
  tui_te_luoshi: [12, 150, 200, async (t, w, h) => (await Promise.all([0, 1, 2, 3, 4].map(i => { const at = Math.min(1, Math.max(0, t * 1.8 - i * 0.16)); return icon('1faa8', w * (0.2 + 0.15 * (i * 3 % 5)), h * (0.05 + 0.78 * at * at), 26 + 16 * chance(i, 3), { angle: at * 200 * (i % 2 ? 1 : -1), much: at > 0 ? Math.min(1, 6 * fade(t)) : 0 }); }))).join('') + (t > 0.5 ? put(0, h * 0.62, puff('#cdbfa6')((t - 0.5) * 2, w, h * 0.4)) : '')],
  tui_te_guang: [12, 150, 150, star('#9be36f', 9)], tui_te_huixue: [12, 120, 150, async (t, w, h) => (await Promise.all([0, 1, 2, 3].map(i => { const at = Math.min(1, Math.max(0, t * 1.6 - i * 0.15)); return icon('1f49a', w * (0.2 + 0.2 * (i * 3 % 4)), h * (0.9 - 0.75 * at), 26, { much: Math.sin(at * Math.PI) }); }))).join('')],
  ...Object.fromEntries(Object.entries({ xionghen: '1f608', xingfeng: '1f604', fadai: '1f636', miaoshi: '1f612', manzu: '1f60c', ku: '1f62d', yun: '1f635', jingya: '1f632' }).map(([name, code]) => [`tui_biao_${name}`, [6, 84, 84, face(code)]])),
  // taps at the booth, the louder the longer the chain
  ...Object.fromEntries([1, 2, 3, 4].flatMap(n => [[`tuiguangdianji${n}`, [8, 70 + 20 * n, 70 + 20 * n, star(party_of[n - 1][0], 4 + n)]], [`tuiguanglizi${n}`, [10, 90 + 20 * n, 90 + 20 * n, burst(6 + 2 * n, party_of[n - 1], 0.15)]]])),
  tuiguangxiantiao: [10, 240, 90, streak('#ffd24a')], xiantiao: [10, 240, 90, streak('#7fd3ff')],
  // places won and lost
  daji: [8, 120, 120, (t, w, h) => path('M' + each(20, (i, k) => `${round(60 + Math.sin(k * turn) * (i % 2 ? 30 : 54) * (0.6 + 0.4 * out(t)))},${round(60 - Math.cos(k * turn) * (i % 2 ? 30 : 54) * (0.6 + 0.4 * out(t)))} `) + 'z', '#fff6cf', '#ff8a2a', 5) + disc(60, 60, round(18 * out(t)), '#fff')],
  paimingtisheng: [12, 150, 130, both(burst(12, gold), (t, w, h) => icon('1f3c6', w / 2, h * (0.75 - 0.3 * out(t)), 58, { much: Math.min(1, 5 * fade(t)) }))], duijueshibai: [12, 150, 110, puff('#8d97ad', 8)],
  shangsheng: [8, 80, 100, arrows(true, tones.go)], xiajiang: [8, 80, 100, arrows(false, tones.warn)],
};
export const pictures = film(moving);
