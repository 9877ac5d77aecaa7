// What stands behind somebody or something that is celebrated.
import { fade, rect } from '../kit.mjs';
import { beams, glow } from '../shine.mjs';

const lit = colour => ({ cap: Infinity, w: 640, h: 640, density: 1, draw: () => beams(320, 320, 14, 320, 0.11, [colour, colour], 0) + glow(320, 320, 300, colour, 0.7) });
const oval = (y, r, fill) => `<ellipse cx="120" cy="${y}" rx="${r}" ry="${r * 0.23}" fill="${fill}"/>`;
export const apart = 'films';
export const pictures = {
  rays: lit('#fff3b8'), rays_purple: lit('#e3c6ff'), rays_blue: lit('#c3e6ff'),
  spot: { cap: Infinity, w: 256, h: 256, density: 1, draw: () => glow(128, 128, 128, '#fff6d0', 1) },
  sky: { cap: 6, w: 16, h: 640, draw: (x, y, w, h) => rect(x - 4, y, w + 8, h, 0, fade('#3b2f7a', '#6a4bb0', '#e88a6a', '#ffd48a')) },
  ground: { cap: Infinity, w: 240, h: 64, density: 3, draw: () => oval(34, 118, '#1d0f0647') + oval(29, 116, '#fff6e2') + oval(26, 100, '#ffe2a0') },
};
