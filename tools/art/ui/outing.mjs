// Whoever has sneaked out of the office: the street that goes by, and what brings him back.
import { disc, fade, path, rect } from '../kit.mjs';

const each = (n, draw) => Array.from({ length: n }, (_, i) => draw(i)).join('');
const windows = (x, y, columns, rows, seed) => each(columns * rows, i => rect(x + i % columns * 13, y + Math.floor(i / columns) * 15, 7, 9, 1.5, (i * 7 + seed) % 3 ? '#ffd978' : '#7f7fd0'));
const house = ([x, w, h, tone, columns], i) => rect(x, 96 - h, w, h, 4, tone) + rect(x - 2, 93 - h, w + 4, 5, 2, '#ffffff30') + windows(x + (w - columns * 13 + 6) / 2, 104 - h, columns, Math.floor((h - 14) / 15), i);
const lamp = x => path(`M${x},100 V58`, 'none', '#3b2f6b', 3) + disc(x, 55, 13, '#ffe9a030') + disc(x, 55, 5, '#fff3c0');
const row = [[10, 42, 62, '#5b4fa3', 2], [60, 34, 44, '#7a5cb0', 2], [102, 46, 74, '#4f4796', 3], [156, 36, 50, '#8a62b4', 2], [200, 40, 66, '#584c9e', 2], [246, 38, 40, '#7557ac', 2]];

export const icons = `crayfish crayfish 120, carrot 1f955 56`;
export const pictures = {
  // Its right edge goes on where its left one begins.
  street: { w: 294, h: 124, draw: () => `<rect width="294" height="124" fill="${fade('#3a2f86', '#8a4f9c', '#f0958a')}"/>` + each(14, i => disc(8 + i * 53 % 280, 6 + i * 17 % 34, 1.3, '#fff')) + row.map(house).join('') +
    '<rect y="94" width="294" height="30" fill="#8d6a94"/><rect y="94" width="294" height="3" fill="#d9b3c6"/>' + each(7, i => rect(8 + i * 42, 108, 24, 3, 1.5, '#ffffff50')) + lamp(54) + lamp(196) },
};
