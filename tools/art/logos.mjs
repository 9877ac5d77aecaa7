// Who made the game: a picture for a lying screen and one for a standing one, two pixels a point.
import fs from 'fs';
import sharp from 'sharp';
import { disc, fade, path, put, rect, save, text, wide } from './kit.mjs';

const fur = fade('#ffc46b', '#f08a3c'), edge = '#a3501f', night = '#3d2a5c';

// Varo, a fox who has fallen asleep over his game pad, and dreams of coins.
const ear = s => path(`M${s * 92},-46 Q${s * 104},-128 ${s * 88},-136 Q${s * 66},-136 ${s * 26},-92z`, fur, edge, 5) + path(`M${s * 82},-70 Q${s * 88},-112 ${s * 82},-114 Q${s * 70},-110 ${s * 48},-88z`, '#fff0da');
const eye = s => path(`M${s * 56 - 17},-14 q17,17 34,0`, 'none', night, 7);
const cheek = s => path(`M0,18 Q${s * 40},2 ${s * 103},18 Q${s * 84},92 0,92z`, '#fff6e8');
const pad = rect(-92, 74, 184, 82, 40, fade('#8f7cf0', '#5b48c4'), '#3d2f94', 5) + rect(-66, 108, 34, 11, 4, '#fff') + rect(-54.5, 96.5, 11, 34, 4, '#fff') +
  disc(30, 124, 9, '#ffd873') + disc(50, 106, 9, '#7fe08a');
const paw = s => disc(s * 92, 108, 24, fur, edge, 5) + path(`M${s * 92 - 8},94 v13 M${s * 92 + 8},94 v13`, 'none', edge, 4);
const fox = ear(-1) + ear(1) + disc(0, 0, 106, fur, edge, 5) + cheek(-1) + cheek(1) + eye(-1) + eye(1) + path('M-13,20 h26 q2,0 0,4 l-10,11 q-3,3 -6,0 l-10,-11 q-2,-4 0,-4z', night) +
  path('M0,38 q-2,16 -18,14 M0,38 q2,16 18,14', 'none', night, 5) + pad + paw(-1) + paw(1);
const coin = (x, y, r) => disc(x, y, r, fade('#ffe58a', '#ffb52e'), '#c27a12', r / 7) + disc(x, y, r * 0.62, 'none', '#ffffffa0', r / 8);
const dream = coin(118, -142, 10) + coin(150, -168, 15) + coin(196, -190, 22);

const name = (x, y, size) => {
  const gap = size / 11, all = wide('Varo', size) + 3 * gap;
  return ['#f0813c', '#5fbf66', '#4a9cf0', '#a86ee8'].map((fill, i) => {
    const at = x - all / 2 + wide('Varo'.slice(0, i), size) + i * gap;
    return text(at, y + [0, -7, 4, -5][i] * size / 150, 'Varo'[i], size, { fill, edge: '#4d2a10', width: size / 9, anchor: 'start' });
  }).join('');
};
const motto = (x, y) => text(x, y, 'Games to dream about', 27, { fill: '#7b5430', edge: null });

const logos = {
  varo_logo: [720, 400, put(190, 226, fox + dream) + name(524, 236, 150) + motto(524, 296)],
  varo_logo_shu: [520, 660, put(244, 256, fox + dream, 1.15) + name(260, 570, 140) + motto(260, 630)],
};

export async function build(out) {
  for (const [file, [w, h, body]] of Object.entries(logos)) {
    const draft = `${out}/${file}.png`;
    save(draft, w, h, rect(0, 0, w, h, 0, '#fff') + body, 2);
    await sharp(draft).jpeg({ quality: 94, chromaSubsampling: '4:4:4' }).toFile(`${out}/${file}.jpg`);
    fs.unlinkSync(draft);
  }
}
