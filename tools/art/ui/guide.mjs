// What the tutorial points with: a hand that taps, and a ring around what is meant.
import { emoji, image } from '../kit.mjs';
import { fade, film, glow, out, ring, wave } from '../shine.mjs';

const moving = {
  yindaoshouzhi: [12, 150, 150, (t, w, h) => glow(w / 2, h / 2, w * 0.42, '#ffd24a', 0.3 + 0.15 * wave(t)) +
    ring(w / 2, h / 2, w * 0.33, h * 0.33, '#b3541e', 9, 0.85) + ring(w / 2, h / 2, w * 0.33, h * 0.33, '#fff1b8', 5, 1) +
    ring(w / 2, h / 2, w * (0.33 + 0.13 * out(t)), h * (0.33 + 0.13 * out(t)), '#ffd24a', 4 * fade(t) + 0.5, fade(t))],
};
export const pictures = { finger: { w: 84, h: 84, draw: async () => image(await emoji('1f446'), 0, 0, 84) }, ...film(moving) };
