// Small pictures for the big moments: what a tap on the first page of the comic does, and the back of a card.
import { badge, emoji, fade, image, path, rect } from '../kit.mjs';
import { rays } from '../shine.mjs';

const burst = (x, y, n, out, inner, fill, edge, width) => path('M' + Array.from({ length: n * 2 }, (_, i) => { const a = i / n * Math.PI, r = (i % 2 ? inner : out) * (i % 4 ? 1 : 0.88); return `${(x + Math.sin(a) * r).toFixed(1)},${(y - Math.cos(a) * r).toFixed(1)}`; }).join(' L') + 'z', fill, edge, width);
export const pictures = {
  slam: { w: 190, h: 170, draw: async () => burst(95, 85, 13, 82, 52, '#ff6a4d', '#2b2147', 6) + burst(95, 85, 13, 62, 40, fade('#fff7c8', '#ffd23f')) + image(await emoji('fist'), 56, 46, 78) },
  anger: { w: 84, h: 84, draw: async () => image(await emoji('anger'), 4, 4, 76) },
  level: { w: 176, h: 176, draw: () => `<g transform="scale(4)">${badge(0, 0, '')}</g>` },
  next: { w: 72, h: 72, draw: async () => image(await emoji('touch'), 2, 2, 68) },
  card_back: { w: 168, h: 208, draw: async () => rect(4, 4, 160, 200, 20, fade('#8f63ec', '#4d2fa6'), '#2b1a66', 5) + rect(14, 14, 140, 180, 13, 'none', '#ffd45e', 3.5) + rays(84, 104, 16, 44, 66, '#c9a8ff', 4, 0.5) + image(await emoji('star'), 44, 62, 80) +
    [[30, 30], [138, 30], [30, 178], [138, 178]].map(([x, y]) => `<path d="M${x},${y - 9} Q${x},${y} ${x + 9},${y} Q${x},${y} ${x},${y + 9} Q${x},${y} ${x - 9},${y} Q${x},${y} ${x},${y - 9}z" fill="#ffe9a0"/>`).join('') },
};
