// Who made the game: a picture for a lying screen and one for a standing one, two pixels a point. And what hides a long way
// from scene to scene: as high as any screen, as long as the longest, and with a bright desk for what is written on it.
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

// The same fox late at night: the town behind him still works.
const long = 2160, middle = long / 2;
let chance = 7;
const random = (from, to) => from + (chance = chance * 16807 % 2147483647) / 2147483647 * (to - from);
const star = () => disc(random(0, long).toFixed(), random(0, 460).toFixed(), random(1, 3.4).toFixed(1), '#fff6d8');
const house = (x, w, h, wall) => {
  let lit = '';
  for (let row = 0; row < h / 44 - 1; row++) for (let column = 0; column < w / 36 - 1; column++)
    if (random(0, 1) < 0.45) lit += rect(x + 18 + column * 36, 640 - h + 22 + row * 44, 18, 24, 4, random(0, 1) < 0.7 ? '#ffd873' : '#8fd0ff');
  return rect(x, 640 - h, w, h + 60, 10, wall) + lit;
};
const town = (wall, low, high) => Array.from({ length: 16 }, (_, i) => house(i * 140 - 20, 128, Math.round(random(low, high)), wall)).join('');
const desk = rect(-20, 620, long + 40, 360, 0, fade('#fdeed2', '#f3dbb0')) + rect(-20, 620, long + 40, 12, 0, '#d99a5e');
const mug = put(middle + 210, 720, path('M44,-62 q40,0 34,30 q-6,24 -38,22', 'none', '#e9eefc', 10) + rect(-32, -82, 78, 86, 14, fade('#ffffff', '#c9d4f2')) + disc(7, -38, 15, '#f0813c'));
const night_ = rect(0, 0, long, 960, 0, fade('#1d1a44', '#4b3a86', '#c9709a')) + Array.from({ length: 130 }, star).join('') + disc(middle, 300, 270, '#ffe9b01c') + disc(middle, 300, 220, fade('#fff3cf', '#ffdf9a')) +
  town('#3b2f6e', 120, 330) + town('#2a2250', 60, 200) + desk + put(middle, 480, fox + dream, 1.35) + mug;

const pictures = { ...Object.fromEntries(Object.entries(logos).map(([file, [w, h, body]]) => [file, [w, h, rect(0, 0, w, h, 0, '#fff') + body, 2]])), 'ui/asset/loading': [long, 960, night_, 1] };

// What it writes with: a point, a slash and the digits, each as wide as the others.
const glyphs = [...'./0123456789'].map((glyph, i) => text(12 + 24 * i, 29, glyph, 34, { fill: '#305cd6', edge: null })).join('');

export async function build(out) {
  for (const folder of ['asset', 'atlas']) fs.mkdirSync(`${out}/ui/${folder}`, { recursive: true });
  save(`${out}/ui/atlas/loading_num.png`, 288, 36, glyphs, 1);
  for (const [file, [w, h, body, zoom]] of Object.entries(pictures)) {
    const draft = `${out}/${file}.png`;
    save(draft, w, h, body, zoom);
    await sharp(draft).jpeg({ quality: 92, chromaSubsampling: '4:4:4' }).toFile(`${out}/${file}.jpg`);
    fs.unlinkSync(draft);
  }
}
