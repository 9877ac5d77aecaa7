// What runs on the screens at the desks, laid over the still picture of the desk.
import { block, grow } from '../solid.mjs';
import { chance, film } from '../joints.mjs';

const { sin, floor, hypot, abs, PI } = Math;
const shows = {
  // lines that are written, and move up
  code: t => (u, v, w) => { const step = floor(t * 4), row = floor(abs(30 - w) / 4.4) + step, at = row % 3 * 4 + 3, end = at + 8 + chance(row % 4 + 1) * 24,
    done = row % 4 != step % 4 || u < at + t * 4 % 1 * 30;
    return (30 - w) % 4.4 < 2.2 && u > at && u < end && done ? ['mint', 'sun', 'pink', 'sky'][row % 4] : 'ink'; },
  // somebody hops over hills
  game: t => (u, v, w) => { const hill = 8 + 3 * sin((u / 23 + t * 2) * PI), x = u - 15, y = w - 12 - 7 * abs(sin(t * 2 * PI));
    return hypot(x, y) < 3.6 ? 'coral' : hypot((u + t * 46) % 23 - 12, w - 20) < 2 ? 'sun' : w < hill ? 'grass' : 'sky'; },
  // a picture comes about, stroke by stroke
  paint: t => (u, v, w) => { const x = u - 23, y = w - 15, turn = (Math.atan2(y, x) / PI / 2 + 1.25) % 1, r = hypot(x, y * 1.15);
    return r < 4 ? 'sun' : r < 10 && turn < t * 1.3 ? ['pink', 'rose'][floor(turn * 10) % 2] : u < 5 ? ['coral', 'sun', 'grass', 'sky',
    'lilac'][floor(abs(w) / 6) % 5] : 'milk'; },
};
export default {
  xianshi: { instead: { 'desk/*/*/*/back': 'code game paint' }, over: true,
    views: Object.fromEntries(Object.entries(shows).map(([show, draw]) => [show, { screen: film(8, 15, t => grow([block(5, -3, 54, 46, 2, 30, draw(t),
      { r: 1, glow: 0.6 })], 1.14)) }])),
    moves: Object.fromEntries(Object.keys(shows).map(show => [show, { view: show, frames: 120 }])) },
};
