// Light that every area needs: around coins, buttons, icons and great words.
import { put, rect, within } from '../kit.mjs';
import { beams, burst, each, fade, film, glow, out, party, pulse, rays, ring, round, shimmer, turn, twinkle, wave } from '../shine.mjs';

export const density = 1;                                     // soft edges need no more
export const apart = 'films';

const moving = {                                              // name: frames, width, height, drawing
  coin_light: [24, 72, 108, t => put(0, 36, shimmer('#ffc83a', 5, 0.33)(t, 72, 72))],        // hangs from the middle, as it stands above coins
  light_add: [8, 84, 84, pulse('#7be058')], light_green: [10, 110, 110, shimmer('#6fdc5a', 6, 0.34)],
  light_comm: [10, 110, 110, shimmer('#ffe28a', 6, 0.34)], light_red: [24, 72, 72, pulse('#ff6a55')],
  start_game: [12, 150, 150, burst(12, party, 0.12)], reward_tx: [12, 140, 140, burst(10, ['#ffd24a', '#fff1b8'])], win_fireworks: [16, 160, 160, burst(18, party, 0.1)],
  reward: [12, 180, 180, (t, w, h) => glow(w / 2, h / 2, w * 0.48, '#ffd24a', 0.7) + `<g opacity="0.8">${beams(w / 2, h / 2, 8, w * 0.45, 0.17, ['#ffc83a', '#ffe28a'], t)}</g>` +
    glow(w / 2, h / 2, w * 0.28, '#ffffff', 0.6)],            // turns behind what was won
  splash_light: [21, 110, 110, burst(8, ['#fff1b8', '#ffd24a'])],
  // a gleam that runs over the button that starts the game
  light_start: [12, 300, 80, t => within(5, 4, 290, 66, 17, `<g opacity="${round(0.55 * Math.sin(t * Math.PI))}" transform="translate(${round(-70 + 440 * t)},0) skewX(-24)">${rect(0, 0, 46, 80, 0, '#fff') + rect(56, 0, 12, 80, 0, '#fff')}</g>`)],
  // a halo on the ground, around feet or a house
  guangquan: [12, 180, 100, (t, w, h) => [t, (t + 0.5) % 1].map(k => ring(w / 2, h / 2, w * (0.2 + 0.26 * out(k)), h * (0.2 + 0.26 * out(k)), '#ffd24a', 5 * fade(k) + 0.5, fade(k))).join('')],
  // a light that runs round the cell of an item
  item_select: [12, 104, 104, (t, w, h) => { const line = (width, much, dash = '') => `<rect x="9" y="9" width="${w - 18}" height="${h - 18}" rx="18" fill="none" stroke="#ffd24a" stroke-width="${width}" opacity="${much}" ${dash}/>`, all = 313;
    return line(9, round(0.25 + 0.1 * wave(t))) + line(3.5, 1) + `<g stroke-linecap="round">` + [0, 0.5].map(k => `<rect x="9" y="9" width="${w - 18}" height="${h - 18}" rx="18" fill="none" stroke="#fff"
      stroke-width="5" stroke-dasharray="34 ${all - 34}" stroke-dashoffset="${round(-(t + k) * all)}"/>`).join('') + '</g>'; }],
  // the parting light of something that is called off
  stop_kai: [10, 130, 130, (t, w, h) => ring(w / 2, h / 2, w * 0.44 * out(t), h * 0.44 * out(t), '#ff7a66', 7 * fade(t), fade(t)) + rays(w / 2, h / 2, 8, w * 0.16 + w * 0.24 * out(t), w * 0.24 + w * 0.22 * out(t), '#ffb3a3', 5 * fade(t), fade(t))],
  // behind, among and before the letters of a great word
  word_effect_back: [10, 170, 170, (t, w, h) => glow(w / 2, h / 2, w * 0.48, '#ffdf7a', 0.7) + `<g opacity="0.55">${beams(w / 2, h / 2, 12, w * 0.46, 0.1, ['#fff3c4'], t)}</g>`],
  word_effect_middle: [10, 200, 100, (t, w, h) => ring(w / 2, h / 2, w * 0.46 * out(t), h * 0.4 * out(t), '#fff1b8', 6 * fade(t), fade(t))], word_effect_front: [10, 120, 120, shimmer('#fff1b8', 7, 0.36)],
};
const picture = (w, h, body) => ({ w, h, draw: (x, y, wide, high) => put(x, y, body(wide, high)) });
export const pictures = {
  ...film(moving),
  // behind a whole window full of rewards
  rays: { w: 260, h: 260, density: 2, draw: (x, y) => put(x, y, glow(130, 130, 126, '#ffdf7a', 0.8) + `<g opacity="0.75">${beams(130, 130, 12, 130, 0.12, ['#fff3c4'], 0)}</g>`) },
  // what particles are made of; white, so that their colour is their own
  star: picture(48, 48, w => twinkle(w / 2, w / 2, w * 0.46, '#ffffff')), dot: picture(32, 32, w => glow(w / 2, w / 2, w / 2, '#ffffff')), halo: { density: 3, ...picture(64, 64, w => ring(w / 2, w / 2, w * 0.38, w * 0.38, '#ffffff', 4, 1)) },
  paper: picture(14, 20, (w, h) => `<rect x="1" y="1" width="${w - 2}" height="${h - 2}" rx="2.5" fill="#fff"/>`),
};
