// Flat figures: drawings on joints, which the game plays as it plays people. They part the scenes and pass the time between them.
import sharp from 'sharp';
import { colour, disc, emoji, fade, image, path, png, put, rect, tones } from './kit.mjs';
import { boxes } from './boxes.mjs';

// A puppet: its pictures (width, height, drawing), its parts from back to front (picture, joint, pivot in the picture; a fourth
// value names the part that it hangs on), and its movements. A track is a row of keys: frame, x, y, turn, width, height. Points, y down.
const even = list => list.map(v => Math.round(v * 100) / 100);

// ---- Clouds that close over one scene and open before the next ----
const puff = (bumps, [top, low], face = '') => [200, 150, () => {
  const all = (grow, fill) => bumps.map(([x, y, r]) => disc(x, y, r + grow, fill)).join('');
  return all(3, '#b9d3ee') + all(0, fade(top, low)) + bumps.map(([x, y, r]) => disc(x - r * 0.12, y - r * 0.16, r * 0.78, '#ffffff90')).join('') + face;
}];
const asleep = put(100, 88, path('M-30,-2 q8,8 16,0 M14,-2 q8,8 16,0 M-6,9 q6,6 12,0', 'none', '#5d7596', 4) + disc(-36, 9, 7, '#ffb3b3a0') + disc(36, 9, 7, '#ffb3b3a0'));
const clouds = {
  puff: puff([[52, 92, 44], [148, 94, 42], [78, 60, 46], [126, 64, 42], [100, 100, 46]], ['#ffffff', '#e3f0fd']),
  heap: puff([[46, 98, 40], [154, 98, 40], [100, 58, 52], [62, 72, 38], [140, 74, 38], [100, 104, 42]], ['#ffffff', '#fff0dc']),
  dozer: puff([[48, 96, 40], [152, 96, 40], [98, 60, 50], [60, 70, 38], [138, 72, 40], [100, 102, 44]], ['#ffffff', '#e8e6ff'], asleep),
};
const riders = { pad: '1f3ae', coin: '1fa99', star: '2b50', rocket: '1f680' };

// They come from all sides, the outer ones first, and settle with a little bounce; then they draw aside.
function curtain(columns, rows, [w, h], seats) {
  const parts = {}, close = { frames: 65 }, open = { frames: 52 };
  const place = (name, picture, [x, y], size, pivot) => {
    parts[name] = [picture, even([x, y]), pivot];
    const far = Math.hypot(x / w, y / h) * 2, away = [x * 0.9 + Math.sign(x || 1) * w * 0.55, y * 0.9 + Math.sign(y || 1) * h * 0.55];
    const comes = Math.round(26 * (1 - Math.min(1, far / 1.4)));
    close[name] = [[0, ...even(away), 0, size * 0.7, size * 0.7], [comes, ...even(away), 0, size * 0.7, size * 0.7], [comes + 28, 0, 0, 0, size * 1.08, size * 0.95],
      [comes + 36, 0, 0, 0, size, size], [65, 0, 0, 0, size, size]];
    const aside = [Math.sign(x || 1) * (w * 0.62 + 260 - Math.abs(x) * 0.3), y * 0.25], leaves = Math.round(10 * (1 - Math.abs(x) / w * 2));
    open[name] = [[0, 0, 0, 0, size, size], [Math.max(1, leaves), 0, 0, 0, size * 1.04, size * 0.96], [50, ...even(aside), 0, size * 0.8, size * 0.8], [52, ...even(aside), 0, size * 0.8, size * 0.8]];
  };
  for (let row = 0, n = 0; row < rows; row++) for (let i = 0; i < columns; i++, n++) {
    const x = (i - (columns - 1) / 2 + (row % 2 ? 0.25 : -0.25)) * w / (columns - 1), y = (row - (rows - 1) / 2) * h / (rows - 1) * 0.98;
    const rider = seats[n];
    place('cloud' + n, rider == 'dozer' ? 'dozer' : (n + row) % 2 ? 'puff' : 'heap', [x, y], 2, [100, 80]);
    if (rider && rider != 'dozer') place(rider, rider, [x + 6, y - 66], 1, [48, 84]);
  }
  const pictures = { ...clouds, ...Object.fromEntries(Object.entries(riders).map(([name, code]) => [name, [96, 96, async () => image(await emoji(code), 2, 2, 92)]])) };
  const rank = ([, [picture]]) => picture in riders ? 2 : +(picture == 'dozer');              // no cloud hides who sleeps, or who rides
  return { box: [-w / 2, 0, w, h], pictures, parts: Object.fromEntries(Object.entries(parts).sort((a, b) => rank(a) - rank(b))), movements: { play: close, play2: open } };
}

// ---- Somebody runs while the next scene is fetched ----
const leg = () => path('M10,6 L10,56', 'none', tones.calm[2], 10) + rect(3, 52, 23, 14, 6, fade(...tones.warn), tones.warn[2], 2.5);
const runner = {
  box: [-60, 0, 120, 150],
  pictures: {
    leg: [30, 68, leg],
    pad: [116, 100, async () => image(await emoji('1f3ae', 256), 2, -6, 112) + put(59, 45, disc(-15, 0, 8, '#fff', colour.ink, 2) + disc(15, 0, 8, '#fff', colour.ink, 2) + disc(-12, 0.5, 4, colour.ink) +
      disc(18, 0.5, 4, colour.ink) + path('M-6,11 q8,8 14,0', 'none', '#fff', 4))],
    dust: [30, 30, () => disc(15, 15, 12, '#ffffff', '#b9d3ee', 3)],
    shadow: [110, 22, () => `<ellipse cx="55" cy="11" rx="52" ry="9" fill="#5d759640"/>`],
  },
  parts: {
    shadow: ['shadow', [0, -30], [55, 11]], far: ['leg', [-16, -92], [10, 6]], near: ['leg', [14, -90], [10, 6]], dustA: ['dust', [-36, -38], [15, 15]], dustB: ['dust', [-36, -38], [15, 15]],
    body: ['pad', [0, -92], [58, 66]],
  },
  movements: { stand: {
    frames: 32, shadow: [[0, 0, 0, 0, 1, 1], [8, 0, 0, 0, 0.84, 1], [16, 0, 0, 0, 1, 1], [24, 0, 0, 0, 0.84, 1]],
    body: [[0, 0, 0, 6], [8, 0, -12, 2], [16, 0, 0, 6], [24, 0, -12, 2]],
    far: [[0, 0, 0, -52], [8, 0, -12, 0], [16, 0, 0, 52], [24, 0, -12, 10]], near: [[0, 0, 0, 52], [8, 0, -12, 10], [16, 0, 0, -52], [24, 0, -12, 0]],
    dustA: [[0, 0, 0, 0, 0.3, 0.3], [14, -34, -12, 0, 1, 1], [24, -52, -16, 0, 0, 0], [31, 0, 0, 0, 0, 0]], dustB: [[0, -40, -10, 0, 0.8, 0.8], [8, -52, -14, 0, 0, 0], [15, 0, 0, 0, 0, 0], [16, 0, 0, 0, 0.3, 0.3], [30, -36, -9, 0, 0.9, 0.9]],
  } },
};

const puppets = {
  qiehuan: curtain(7, 4, [1250, 640], { 4: 'rocket', 8: 'dozer', 11: 'coin', 15: 'pad', 18: 'dozer', 19: 'star' }),
  qiehuan2: curtain(4, 7, [640, 1250], { 5: 'rocket', 9: 'dozer', 14: 'coin', 12: 'pad', 18: 'dozer', 20: 'star' }),
  jiazai: runner, ...boxes,
};

// ---- As the game loads them ----
const px = 2;
const lay = pictures => { let x = 0; return Object.fromEntries(Object.entries(pictures).map(([name, [w, h]]) => [name, [(x += w) - w, 0, w, h]])); };
export const rigs = Object.fromEntries(Object.entries(puppets).map(([name, { box, pictures, parts, movements }]) => {
  const cuts = lay(pictures), order = Object.keys(parts).join(' '), last = Object.values(cuts).at(-1);
  return [name, { px, box, sheet: [(last[0] + last[2]) * px, Math.max(...Object.values(cuts).map(c => c[3])) * px],
    parts: { '': Object.fromEntries(Object.entries(parts).map(([part, [picture, at, pivot, on = '']]) => [part, { on, at, cut: cuts[picture].map(v => v * px), pivot: pivot.map(v => v * px) }])) },
    movements: Object.fromEntries(Object.entries(movements).map(([move, tracks]) => [move, { view: '', order, ...tracks }])) }];
}));
export async function skin(name) {
  const { pictures } = puppets[name], cuts = lay(pictures), [w, h] = rigs[name].sheet; let body = '';
  for (const [picture, [, , draw]] of Object.entries(pictures)) body += put(cuts[picture][0], 0, await draw());
  return sharp(png(w / px, h / px, body, px)).ensureAlpha().png({ compressionLevel: 4 }).toBuffer();      // unfiltered, as the game reads fastest
}
