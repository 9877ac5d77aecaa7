// Frame animations with clear edges: spinners, arrows and badges.
import { put, path, disc, text, tones, fade, busy } from '../kit.mjs';
import { film, round, wave } from '../shine.mjs';

const [top, low, edge] = tones.price;
// A fat arrow that points up, its tip at 0, 0.
const arrow = path('M0,2 L24,28 L11,28 L11,50 L-11,50 L-11,28 L-24,28z', fade(top, low), edge, 5) + path('M0,10 L13,24', 'none', '#ffffff90', 4);

const moving = {
  netbusy: [12, 96, 96, (t, w, h, i) => busy(i)],
  common_arrow: [8, 64, 76, t => put(32, round(6 + 13 * wave(t)), arrow)],
  press_arrow: [2, 72, 72, (t, w, h, i) => put(i ? 16 : 8, i ? 56 : 64, `<g transform="rotate(-135)">${arrow}</g>`, 0.9)],       // down to the left, at what is pressed
  renwutishi: [10, 60, 52, t => `<g transform="translate(30,46) rotate(${round(t < 0.5 ? 14 * Math.sin(t * 8 * Math.PI) * (1 - 2 * t) : 0)}) scale(${round(1 + 0.08 * wave(t * 2))})">` +
    disc(0, -22, 17, '#7a1611') + disc(0, -23, 16, fade('#f0604f', '#d92a20'), '#fff', 3) + text(0, -15, '!', 24, { edge: null }) + '</g>'],
  pop_two: [2, 56, 56, (t, w, h, i) => put(28, 28, path('M-14,-6 L0,8 L14,-6', 'none', edge, 14) + path('M-14,-6 L0,8 L14,-6', 'none', i ? top : low, 8), i ? 1 : 0.86)],
};
export const pictures = film(moving);
