// A room for each style of studio: its wall, its floor, and what gives it away.
import { disc, emoji, fade, image, path, rect } from '../kit.mjs';

const rooms = { 1: ['#f7c9d2', '#c9826f', '1f485', '1f6cb-fe0f', '1f355'], 2: ['#8fd0e8', '#a56a3a', '1f99c', '1f6a2', '1f3f4-200d-2620-fe0f'],
  3: ['#f3b25c', '#b04a35', '1f38f', '1f3ee', '1f431'], 4: ['#6b7bd6', '#49507f', '1f6f8', '1f680', '1fa90'], 31: ['#fff6e2', '#cfa46a', '1f5bc-fe0f', '1f4bb', '1fab4'] };
export const pictures = Object.fromEntries(Object.entries(rooms).map(([style, [wall, floor, hung, left, right]]) => [`studio_${style}`, { w: 160, h: 120, draw: async () =>
  path('M80,4 L154,40 V80 L80,116 L6,80 V40z', '#1d0f0640') + path('M80,2 L6,38 V78 L80,42z', fade('#ffffff', wall), '#6b3d17') +
  path('M80,2 L154,38 V78 L80,42z', wall, '#6b3d17') + path('M80,42 L154,78 L80,114 L6,78z', floor, '#6b3d17') + rect(98, 34, 34, 20, 4, '#ffffff66').replace('/>', ' transform="skewY(26) translate(0,-52)"/>') +
  image(await emoji(hung), 27, 22, 30) + disc(52, 84, 16, '#0000002a').replace('/>', ' transform="translate(0,42) scale(1,0.5)"/>') +
  image(await emoji(left), 34, 52, 36) + image(await emoji(right), 88, 54, 34) }]));
