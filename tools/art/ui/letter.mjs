// The invitation to a country: an envelope that opens, and what it holds.
import { disc, fade, path, put, rect } from '../kit.mjs';
import { near } from '../nearby.mjs';

export const density = 1.5;
export const apart = 'films';
const edge = '#a3662f', wide = 480, stripes = (y, w, from = 0) => Array.from({ length: Math.ceil(w / 40) }, (_, i) => path(`M${from + i * 40 + 8},${y} h18 l-8,10 h-18z`, i % 2 ? '#4a9cf0' : '#ef6a58')).join('');
const clip = (id, d, body) => `<clipPath id="${id}"><path d="${d}"/></clipPath><g clip-path="url(#${id})">${body}</g>`;
const pocket = `M2,26 Q2,10 16,18 L${wide / 2 - 22},122 Q${wide / 2},136 ${wide / 2 + 22},122 L${wide - 16},18 Q${wide - 2},10 ${wide - 2},26 V196 Q${wide - 2},218 ${wide - 24},218 H24 Q2,218 2,196z`;
const flap = `M10,4 H${wide - 10} Q${wide - 2},6 ${wide - 12},18 L${wide / 2 + 24},162 Q${wide / 2},182 ${wide / 2 - 24},162 L12,18 Q2,6 10,4z`;

export const pictures = {
  back: { w: wide, h: 276, draw: () => rect(0, 6, wide, 270, 24, '#1d0f0660') + rect(1.5, 1.5, wide - 3, 268, 22, fade('#c98f4f', '#e3b274'), edge, 3) },
  front: { w: wide, h: 224, draw: () => put(0, 4, path(pocket, '#1d0f0640')) + path(pocket, fade('#fff3d6', '#f6d9a2'), edge, 3) + path(`M12,210 L${wide / 2 - 40},108 M${wide - 12},210 L${wide / 2 + 40},108`, 'none', '#d9ab6c', 3) + clip('foot', pocket, stripes(203, wide)) },
  flap: { w: wide, h: 180, draw: () => put(0, 4, path(flap, '#1d0f0640')) + path(flap, fade('#fff8e6', '#f3cf93'), edge, 3) },
  seal: { w: 92, h: 92, draw: async () => disc(46, 50, 41, '#1d0f0660') + path('M' + Array.from({ length: 24 }, (_, i) => `${(46 + Math.sin(i * 0.2618) * (i % 2 ? 38 : 43)).toFixed(1)},${(46 - Math.cos(i * 0.2618) * (i % 2 ? 38 : 43)).toFixed(1)}`).join(' L') + 'z', fade('#ff8f7c', '#cf3d33'), '#8c2420', 4) +
    disc(46, 46, 29, 'none', '#8c242080', 3) + put(46, 46, await near('tour/sign/pad', 46, { turn: 0, tilt: 0 })) },
  paper: { w: 424, h: 440, draw: async () => rect(0, 5, 424, 435, 18, '#1d0f0650') + rect(1.5, 1.5, 421, 432, 17, '#fffaf0', '#e0bd84', 3) + stripes(14, 400, 4) + stripes(412, 400, 4) +
    `<path d="M40,104 C110,30 190,130 262,66" fill="none" stroke="#8fc4ea" stroke-width="5" stroke-dasharray="2 13" stroke-linecap="round"/>` + put(300, 66, `<g transform="rotate(-120)">${await near('tour/plane', 74, { turn: 0, tilt: 62 })}</g>`) +
    put(62, 78, await near('tour/clock', 30, { turn: -45, tilt: 30 })) + put(372, 84, await near('tour/finish', 54, { turn: -45, tilt: 30 })) + rect(28, 128, 368, 2.5, 1, '#e8cfa0') },
};
