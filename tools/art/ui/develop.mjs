// Games in the making: what rises from the heads of those who work, a bug to squash, the dice that finds a name.
import { disc, emoji, fade, image, path, rect, text, tones } from '../kit.mjs';

const parts = { 1: ['book', 'warn'], 2: ['paint', 'calm'], 3: ['note', 'price'], 4: ['bulb', 'calm'], 5: ['target', 'go'], 6: ['chip', 'price'], 7: ['1f41e', 'off'] };
const idea = n => ({ w: 100, h: 60, draw: async () => { const [top, low, edge] = tones[parts[n][1]]; return rect(10, 14, 88, 40, 20, '#1d0f0650') + rect(10, 10, 88, 40, 20, fade(top, low), '#fff', 3) +
  disc(29, 33, 27, '#1d0f0640') + disc(29, 29, 26, fade('#ffffff', '#fff0cd'), low, 3) + image(await emoji(parts[n][0]), 10, 10, 38) + text(75, 39, '+1', 25, { edge, width: 5 }); } });

export const pictures = {
  ...Object.fromEntries(Object.keys(parts).map(n => [`idea_${n}`, idea(n)])),
  bug: { w: 76, h: 76, draw: async () => disc(38, 40, 34, '#1d0f0640') + disc(38, 37, 34, '#ffffff55', '#ffffffd0', 3) + image(await emoji('1f41e'), 14, 13, 48) + path('M18,28 q5,-13 17,-15', 'none', '#fff', 4) },
  dice: { w: 60, h: 60, draw: async () => rect(2, 5, 56, 53, 16, '#1d0f0650') + rect(2, 2, 56, 53, 16, fade(...tones.calm.slice(0, 2)), tones.calm[2], 2.5) + image(await emoji('1f3b2'), 11, 10, 38) },
};
// A step of research: done, the next one, not yet.
const step = ([top, low, edge], rim) => ({ w: 92, h: 92, draw: () => disc(46, 49, 42, '#1d0f0650') + disc(46, 45, 42, fade(top, low), rim ?? '#fff', 4) + disc(46, 45, 34, '#fff6e2', edge, 2) });
Object.assign(pictures, { step_on: step(tones.go), step_next: step(tones.price), step_off: step(tones.off),
  link_on: { w: 40, h: 16, cap: 7, draw: (x, y, w, h) => rect(x + 1, y + 1, w - 2, h - 2, 7, tones.go[1], tones.go[2], 2) },
  link_off: { w: 40, h: 16, cap: 7, draw: (x, y, w, h) => rect(x + 1, y + 1, w - 2, h - 2, 7, '#e2c48c', '#c39a5c', 2) } });
export const icons = 'bug_small 1f41e, tools 1f6e0-fe0f';
