// What the tutorial points with: a hand that taps, a ring around what is meant on the map, a frame around it in a window, and her face.
import { disc, emoji, fade as shade, image, path, rect, within } from '../kit.mjs';
import { portrait } from '../faces.mjs';
import { fade, film, glow, out, ring, wave } from '../shine.mjs';

const moving = {
  yindaoshouzhi: [12, 150, 150, (t, w, h) => glow(w / 2, h / 2, w * 0.42, '#ffd24a', 0.3 + 0.15 * wave(t)) +
    ring(w / 2, h / 2, w * 0.33, h * 0.33, '#b3541e', 9, 0.85) + ring(w / 2, h / 2, w * 0.33, h * 0.33, '#fff1b8', 5, 1) +
    ring(w / 2, h / 2, w * (0.33 + 0.13 * out(t)), h * (0.33 + 0.13 * out(t)), '#ffd24a', 4 * fade(t) + 0.5, fade(t))],
};
const frame = (x, y, w, h) => [['#b3541e', 9], ['#ffc93c', 6], ['#fff6d0', 2]].map(([colour, width]) => rect(x + 5, y + 5, w - 10, h - 10, 22, 'none', colour, width)).join('');
async function face() {
  const { href, w, h } = await portrait('Secretary', true), size = Math.min(72 / w, 74 / h);
  return disc(42, 43, 40, '#1d0f0650') + disc(42, 41, 39, shade('#ffe3b8', '#f0b45f')) + within(4, 3, 76, 76, 38, image(href, 42 - w * size / 2, 80 - h * size, w * size, h * size)) + disc(42, 41, 38.5, 'none', '#fffdf8', 4);
}
export const pictures = {
  finger: { w: 84, h: 84, draw: async () => image(await emoji('1f446'), 0, 0, 84) }, frame: { cap: 28, w: 60, h: 60, draw: frame }, face: { w: 84, h: 84, draw: face },
  tail: { w: 34, h: 28, draw: () => path('M3,3 l14,22 l14,-22', '#1f2a47', '#8fa6dd') + rect(4.5, 0, 25, 5, 0, '#1f2a47') }, ...film(moving),
};
