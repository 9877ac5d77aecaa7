// Treasure boxes that shake, open and shine, as figures: drawn in icons/boxes.mjs, played like all puppets.
import { disc, emoji, image } from './kit.mjs';
import { beams, glow, twinkle } from './shine.mjs';

const lights = [['#8be35f', '#e6ffd0'], ['#6fc0ff', '#dcf2ff'], ['#c58bff', '#f2e2ff'], ['#ffd24a', '#fff6cf']], foot = [120, 206], size = 1.4, end = 0.02;
const way = keys => time => { const n = Math.max(1, keys.findIndex(([t]) => t > time)), [a, b] = [keys[n - 1], keys[n]],
    k = Math.min(1, (time - a[0]) / (b[0] - a[0])), s = k * k * (3 - 2 * k); return a.slice(1).map((v, i) => v + (b[i + 1] - v) * s); };
// A picture follows the movement of the box from one time to another, and is gone before and after. A key stands at the very end:
// a movement that isn't repeated rests there.
const during = (keys, from, to, last) => { const at = way(keys), key = t => [t, ...at(t).map((v, i) => i > 2 ? v * size : v)], gone = t => [t, 0, 0, 0, 0, 0];
  return [...from ? [gone(0), gone(from - end)] : [], key(from), ...keys.filter(([t]) => t > from && t < to - end).map(([t]) => key(t)),
      key(to - end), ...to < last ? [gone(to), gone(last)] : [[to, ...key(to - end).slice(1)]]]; };
function show(frames, keys, from, more) {        // when the box is shut, ajar, half open and open
  const cuts = [...from, frames]; return { frames, ...Object.fromEntries(['shut', 'ajar', 'half',
      'open'].map((name, i) => [name, cuts[i] == cuts[i + 1] ? [[0, 0, 0, 0, 0, 0]] : during(keys, cuts[i], cuts[i + 1], frames)])), ...more };
}
const still = [0, 0, 0, 1, 1], hidden = [[0, 0, 0, 0, 0, 0]];
const sparks = (start, far) => Object.fromEntries([...Array(8).keys()].map(i => { const a = (i - 3.5) * 0.36, x = Math.sin(a) * far,
    y = -90 - Math.cos(a) * far * (i % 2 ? 1 : 0.74);
  return [`spark${i}`, [[0, 0, -70, 0, 0, 0], [start + i % 3 * 2, 0, -70, 0, 0.2, 0.2], [start + 20 + i % 3 * 2, x, y, 90, 1, 1],
      [start + 46, x * 1.12, y + 26, 180, 0, 0]]]; }));
const light = (start, frames) => ({ rays: [[0, 0, 0, 0, 0, 0], [start, 0, 0, 0, 0.2, 0.2], [start + 14, 0, 0, 12, 1.9, 1.9], [frames, 0, 0, 40, 1.6, 1.6]],
    halo: [[0, 0, 0, 0, 0, 0], [start, 0, 0, 0, 0.3, 0.3], [start + 10, 0, 0, 0, 1.4, 1.4], [start + 30, 0, 0, 0, 1.1, 1.1], [frames, 0, 0, 0, 1.1, 1.1]] });
const lit = frames => ({ rays: [[0, 0, 0, 40, 1.6, 1.6], [frames / 2, 0, 0, 55, 1.75, 1.75], [frames, 0, 0, 70, 1.6, 1.6]],
    halo: [[0, 0, 0, 0, 1.1, 1.1], [10, 0, 0, 0, 1.45, 1.45], [36, 0, 0, 0, 1.1, 1.1], [frames, 0, 0, 0, 1.1, 1.1]] });
const none = { rays: hidden, halo: hidden, ...Object.fromEntries([...Array(8).keys()].map(i => [`spark${i}`, hidden])) };

const movements = {
  stand_01: show(150, [[0, ...still], [50, 0, 0, 0, 1.02, 0.98], [96, ...still], [102, 0, 0, -3, 0.98, 1.03], [108, 0, 0, 3, 0.98, 1.03], [114, 0, 0, -2, 1, 1],
      [120, ...still], [150, ...still]], [0, 150, 150, 150], none),       // waits, and trembles now and then
  play_01: show(100, [[0, ...still], [4, 0, 0, -4, 1, 1], [8, 0, -4, 4, 0.98, 1.03], [12, 0, 0, -5, 1.02, 0.98], [16, 0, -5, 4, 0.98, 1.04],
      [20, 0, 0, 0, 1.12, 0.86], [26, 0, -16, 0, 0.92, 1.14], [34, 0, 0, 0, 1.08, 0.92], [42, 0, 0, 0, 0.98, 1.03], [50, ...still], [100, ...still]],
    [0, 18, 22, 25], { ...light(22, 100), ...sparks(23, 120) }),
  stand_02: show(90, [[0, ...still], [6, 0, 0, 0, 1.1, 0.88], [12, 0, -12, 0, 0.94, 1.1], [20, 0, 0, 0, 1.05, 0.95], [28, ...still], [90, ...still]], [0, 0, 0, 0],
      { ...lit(90), ...sparks(9, 100) }),
};
const side = 240, parts = ['shut', 'ajar', 'half', 'open'];
export const boxes = Object.fromEntries(lights.map(([bright, pale], i) => [`baoxiang0${i + 1}`, {
  box: [-150, 0, 300, 290],
  pictures: { ...Object.fromEntries(parts.map((name, open) => [name, [side, side, async () => image(await emoji(`chest_${i + 1}_${open}`, 480), 0, 0, side)]])),
    rays: [side, side, () => `<g opacity="0.75">${beams(120, 120, 12, 118, 0.12, [pale, bright], 0)}</g>`],
        halo: [side, side, () => glow(120, 120, 118, bright, 0.9) + glow(120, 120, 70, pale, 0.9)],
    spark: [48, 48, () => twinkle(24, 24, 22, bright)],
        shade: [side, 40, () => disc(0, 0, 18, '#2a214034').replace('/>', ' transform="translate(120,20) scale(6.2,1)"/>')] },
  parts: { shade: ['shade', [0, -4], [120, 20]], rays: ['rays', [6, -150], [120, 120]], halo: ['halo', [6, -140], [120, 120]],
      ...Object.fromEntries(parts.map(name => [name, [name, [0, 0], foot]])),
    ...Object.fromEntries([...Array(8).keys()].map(n => [`spark${n}`, ['spark', [0, 0], [24, 24]]])) },
  movements,
}]));
