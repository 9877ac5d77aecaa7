// What celebrates: levels, missions, boxes, training and the cards of rare people.
import { disc, fade as colours, path, put, rect, tones } from '../kit.mjs';
import { beams, both, burst, chance, confetti, each, fade, film, glow, icon, out, party, puff, ring, rising, round, shimmer, turn, twinkle, wave } from '../shine.mjs';

export const density = 1;
export const apart = 'films';

const gold = ['#ffd24a', '#fff1b8', '#ff9d4a'], green = ['#8be35f', '#d9ffb8'], purple = ['#c58bff', '#efd9ff'], blue = ['#6fc0ff', '#d5efff'];
// A column of light, arrows that climb in it, and sparks around.
const climb = ([bright, pale], [top, low, edge] = tones.price) => (t, w, h) => `<g opacity="${round(0.5 * Math.sin(t * Math.PI))}">${path(`M${w * 0.24},${h * 0.94} L${w * 0.33},${h * 0.05} H${w * 0.67} L${w * 0.76},${h * 0.94}z`, colours(pale + '00', bright))}</g>` +
  ring(w / 2, h * 0.9, w * 0.4 * out(t), h * 0.08 * out(t), bright, 5 * fade(t), fade(t)) +
  each(3, (i, k) => { const at = Math.max(0, Math.min(1, t * 1.6 - k * 0.6)), s = w / 110; return `<g opacity="${round(Math.sin(at * Math.PI))}">${put(round(w * (0.5 + 0.19 * (i - 1))), round(h * (0.8 - 0.62 * at)), path('M0,0 L17,19 H7 V35 H-7 V19 H-17z', colours(top, low), edge, 3), round(s * 0.62))}</g>`; }) +
  each(8, (i, k) => twinkle(w * (0.15 + 0.7 * chance(i, 1)), h * (0.95 - (0.3 + 0.6 * chance(i, 2)) * out(t)), w * 0.07 * fade(t), i % 2 ? bright : pale, fade(t)));
// A ring on the ground, seen from above and before, under somebody rare.
const ground = ([bright, pale]) => (t, w, h) => `<g transform="translate(0,${round(h * 0.25)}) scale(1,0.5)">${glow(w / 2, h / 2, w * 0.46, bright, 0.8)}<g opacity="0.55">${beams(w / 2, h / 2, 12, w * 0.42, 0.1, [pale], t)}</g></g>` +
  ring(w / 2, h / 2, w * 0.42, h * 0.21, pale, 3, 0.7 + 0.3 * wave(t));
// A light that runs round a frame: a box, or with r a ring.
const running = (colour, r) => (t, w, h) => { const shape = more => r ? `<circle cx="${w / 2}" cy="${h / 2}" r="${r}" fill="none" ${more}/>` : `<rect x="8" y="8" width="${w - 16}" height="${h - 16}" rx="20" fill="none" ${more}/>`, all = r ? turn * r : 2 * (w + h - 32) - 34;
  return shape(`stroke="${colour}" stroke-width="9" opacity="${round(0.25 + 0.15 * wave(t))}"`) + shape(`stroke="${colour}" stroke-width="3.5"`) +
    [0, 0.5].map(k => shape(`stroke="#fff" stroke-width="5" stroke-linecap="round" stroke-dasharray="${round(all * 0.12)} ${round(all * 0.88)}" stroke-dashoffset="${round(-(t + k) * all)}"`)).join(''); };
const stamp = (code, size) => (t, w, h) => icon(code, w / 2, h / 2, size * (t < 0.25 ? 1.9 - 3.6 * t : 1 + 0.08 * Math.sin(t * 14) * fade(t)), { much: Math.min(1, t * 6, 5 * fade(t)) });
const fountain = (code, back) => async (t, w, h) => (await Promise.all([0, 1, 2, 3, 4, 5].map(i => { const at = Math.min(1, Math.max(0, t * 1.5 - i * 5 % 6 * 0.08)), s = back ? 1 - at : at;
  return icon(code, w / 2 + (i - 2.5) * 24 * s, h * (0.85 - (1.3 + 0.6 * chance(i, 6)) * s * (1.25 - s)), 30, { angle: at * 300, much: Math.sin(at * Math.PI) }); }))).join('');
const rain = async (t, w, h) => await icon('1f327-fe0f', w / 2, h * 0.36, w * 0.5, { angle: 3 * Math.sin(t * turn), much: 5 * fade(t) }) + each(6, (i, k) => { const at = (t * 2 + k) % 1; return `<g opacity="${round(Math.min(1, 5 * fade(t)) * Math.sin(at * Math.PI))}">${path(`M${round(w * (0.3 + 0.08 * i))},${round(h * (0.55 + 0.35 * at))} l-3,9`, 'none', '#7fc4ff', 4)}</g>`; });

const moving = {
  // paper in the air
  cai_zhi: [16, 150, 170, confetti(30, 1)], caizhi: [16, 200, 170, confetti(36, 2)], caizi: [16, 200, 170, confetti(36, 3)],
  // levels: of a company, a studio, an employee
  company_level: [16, 130, 130, both(burst(10, gold), climb(gold))], studio_levelup: [14, 130, 150, climb(gold)], staff_level: [14, 110, 160, climb(green, tones.go)], staff_up: [14, 120, 70, burst(8, gold)],
  shengpin: [12, 176, 80, running('#ffd24a')], daojukuang: [10, 110, 110, running('#ffd24a', 44)],
  // training
  pei_yang: [14, 110, 170, (t, w, h) => each(20, (i, k) => { const at = Math.max(0, Math.min(1, t * 1.5 - k * 0.5)), a = at * 9 + i % 2 * Math.PI; return twinkle(w / 2 + Math.sin(a) * w * 0.36, h * (0.94 - 0.88 * at), 13 * Math.sin(at * Math.PI), i % 2 ? green[0] : gold[0], Math.sin(at * Math.PI)); })],
  peixunchenggong: [14, 170, 150, both((t, w, h) => `<g opacity="${round(0.6 * Math.sin(t * Math.PI))}">${beams(w / 2, h / 2, 12, h * 0.48, 0.1, ['#fff3c4'], t)}</g>`, stamp('1f31f', 80), confetti(22, 4))], peixunshibai: [14, 130, 130, rain],
  // the screens after a challenge: behind the word
  chenggong: [14, 220, 160, both((t, w, h) => `<g opacity="${round(0.75 * Math.sin(t * Math.PI))}">${beams(w / 2, h / 2, 14, h * 0.49, 0.09, ['#ffe28a', '#ffc83a'], t)}</g>`, burst(14, party))], shibai: [14, 220, 130, puff('#9aa3b8', 9)],
  // the missions, the achievements, what waits to be taken
  mission_receive: [12, 150, 120, both(burst(10, green), stamp('2705', 56))], foragjd: [12, 170, 170, both((t, w, h) => `<g opacity="${round(0.8 * Math.sin(t * Math.PI))}">${beams(w / 2, h / 2, 10, w * 0.46, 0.12, gold, t)}</g>`, burst(12, party))],
  zi: [10, 240, 60, (t, w, h) => each(6, (i, k) => { const much = wave(t + k); return twinkle(w * (0.08 + 0.84 * k + 0.04), h * (i % 2 ? 0.28 : 0.72), 15 * much, '#ffe28a', much); })],
  klqxx: [12, 100, 100, shimmer('#ffd24a', 7, 0.36)], diantang: [14, 104, 104, both(running('#ffc83a'), shimmer('#fff1b8', 5, 0.38))], jiesuo: [12, 120, 120, both(burst(9, gold), (t, w, h) => icon(t < 0.45 ? '1f512' : '1f513', w / 2, h / 2, 62, { angle: t < 0.45 ? 12 * Math.sin(t * 50) : 0, much: 5 * fade(t) }))],
  qls: [12, 160, 160, burst(16, ['#ffffff', '#ffe28a', '#ffd24a'])], dlx: [12, 170, 170, (t, w, h) => glow(w / 2, h / 2, w * 0.46, '#ffd24a', 0.7) + `<g opacity="0.7">${beams(w / 2, h / 2, 10, w * 0.47, 0.13, ['#ffe28a', '#ffffff'], t)}</g>`],
  // boxes: one that opens soon, one that can be opened, what is in it; and the bowl of plenty
  box_item: [12, 130, 130, rising(blue, 8)], box_can_open: [12, 150, 150, both((t, w, h) => `<g opacity="0.6">${beams(w / 2, h / 2, 10, w * 0.46, 0.12, ['#ffe28a'], t)}</g>`, shimmer('#ffd24a', 6, 0.36))],
  box_card: [12, 120, 120, burst(10, purple)], box_user: [12, 120, 120, burst(10, blue)], jubaopen: [12, 180, 170, fountain('1fa99')], jubaopen_fan: [12, 180, 170, fountain('1fa99', true)],
  // somebody rare is hired
  pdi: [12, 180, 110, ground(purple)], plizi: [12, 150, 190, rising(purple, 12)], gdi: [12, 180, 110, ground(gold)], glizi: [12, 150, 190, rising(gold, 12)],
  gfeixing: [12, 200, 200, (t, w, h) => each(6, (i, k) => { const a = (t + k) * turn, x = w / 2 + Math.sin(a) * w * 0.43, y = h / 2 - Math.cos(a) * h * 0.2; return `<g opacity="0.7">${path(`M${round(x)},${round(y)} L${round(w / 2 + Math.sin(a - 0.5) * w * 0.43)},${round(h / 2 - Math.cos(a - 0.5) * h * 0.2)}`, 'none', '#ffe28a', 4)}</g>` + twinkle(x, y, 13, gold[0]); })],
  lvselizi: [12, 130, 170, rising(green, 11)], lanselizi: [12, 130, 170, rising(blue, 11)], ziselizi: [12, 130, 170, rising(purple, 11)], jinselizi: [12, 130, 170, rising(gold, 11)],
  sure_item: [14, 104, 104, running('#8be35f')], choose_item: [24, 104, 104, running('#6fc0ff')], huaquang: [17, 150, 150, burst(14, ['#ff9ad5', '#ffd24a', '#d9a2ff'])], biaoti: [5, 200, 60, (t, w, h) => `<g transform="scale(1,${h / w})">${glow(w / 2, w / 2, w / 2, '#fff1b8', fade(t))}</g>`],
};
export const pictures = film(moving);
