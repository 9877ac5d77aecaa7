// People and animals as solid shapes in any pose, for pictures that show them near. Limbs are told as in moves.mjs: degrees forward and outward.
import { people, size } from './people.mjs';
import { animals, person } from './models.mjs';
import { ball } from './solid.mjs';
import { lean } from './cut.mjs';

const poses = {
  stand: { arm: [2, 14], fore: [14, 8], thigh: [0, 3], shin: [0, 2] },
  walk: { armL: [-34, 12], foreL: [-8, 8], armR: [36, 12], foreR: [66, 4], thighL: [34, 2], shinL: [14, 2], thighR: [-28, 2], shinR: [-56, 2] },
  run: { up: 3, bow: 12, armL: [-64, 18], foreL: [10, 4], armR: [58, 12], foreR: [128, -6], thighL: [62, 2], shinL: [20, 2], thighR: [-46, 2], shinR: [-100, 2] },
  sit: { arm: [22, 12], fore: [66, -12], thigh: [80, 8], shin: [4, 4] },
  type: { bow: 6, arm: [38, 8], fore: [86, -10], thigh: [80, 8], shin: [4, 4] },
  sleep: { bow: 34, nod: 20, arm: [60, 22], fore: [92, -50], thigh: [80, 8], shin: [4, 4] },
  cheer: { up: 5, arm: [170, 44], fore: [176, 14], thigh: [-6, 10], shin: [-34, 6] },
  hop: { up: 7, arm: [160, 52], fore: [172, 22], thighL: [40, 10], shinL: [-30, 6], thighR: [-10, 8], shinR: [-70, 4] },
  lift: { arm: [164, 20], fore: [176, -8], thigh: [0, 8], shin: [0, 4] },
  carry: { bow: -4, arm: [40, 16], fore: [84, -18], thigh: [0, 4], shin: [0, 2] },
  wave: { armL: [2, 14], foreL: [14, 8], armR: [60, 60], foreR: [172, 24], thigh: [0, 4], shin: [0, 2] },
  point: { armL: [0, 30], foreL: [30, -40], armR: [92, 16], foreR: [94, 10], thigh: [0, 5], shin: [0, 2] },
  amazed: { bow: -6, arm: [50, 34], fore: [158, 4], thigh: [0, 7], shin: [0, 3] },
  proud: { bow: -4, arm: [-18, 44], fore: [34, -58], thigh: [0, 8], shin: [0, 3] },
  droop: { bow: 10, nod: 16, arm: [-4, 6], fore: [-6, 3], thigh: [0, 3], shin: [0, 2] },
  push: { bow: 22, arm: [78, 8], fore: [84, 0], thighL: [30, 2], shinL: [8, 2], thighR: [-34, 2], shinR: [-48, 2] },
};
const dab = (c, y, w, h, more) => ball(c, [0, y + 15.5, 13], [w, h, 9], { paint: true, on: 'skin', ...more });
const smile = (skin, w, h) => [dab('#6e2233', -8.8, w, h, { tag: 'mouth' }), dab('#ff8d86', -8.4 - h, w * 0.66, h * 0.55, { on: 'mouth' }), dab(skin, -8.6 + h * 0.9, w * 1.5, h * 0.86, { on: 'mouth', tag: 'skin' })];
const mouths = { laugh: skin => smile(skin, 5.4, 5.2), gasp: () => [dab('#6e2233', -9.4, 2.6, 3.4, { tag: 'mouth' })], flat: () => [dab('#8a3340', -9, 2.8, 0.7, { tag: 'mouth' })],
  sad: skin => [dab('#8a3340', -10.4, 3.8, 2.4, { tag: 'mouth' }), dab(skin, -11.6, 4.6, 2.4, { on: 'mouth', tag: 'skin' })] };

// `mood`: words out of laugh, gasp, flat, sad (the mouth) and shut (the eyes). `hold`: shapes before the chest, as large as the person. `tint` may change what people.txt says.
export function actor(who, pose = 'stand', { at = [0, 0, 0], turn = 0, k = 1, mood = '', hold = [], hand = [], tint, ...own } = {}) {
  const r = { ...people[who], ...tint }, parts = person(r), p = { up: 0, bow: 0, side: 0, nod: 0, look: 0, tip: 0, ...poses[pose], ...own }, words = mood.split(' ');
  const shut = words.includes('shut'), mouth = mouths[words.find(w => mouths[w])];
  const head = [...parts.head.flat(9).filter(s => s.tag != (shut ? 'eyes' : 'lids') && s.on != (shut ? 'eyes' : 'lids') && !(mouth && (s.tag == 'mouth' || s.on == 'mouth'))), ...mouth?.(r.skin) ?? []];
  const swing = (shapes, [f, o], side, to) => lean(lean(shapes, [0, 0, o * side]), [-f, 0, 0], 1, to), rad = v => v * Math.PI / 180;
  const tip = ([f, o], side, from, long) => [from[0] + Math.sin(rad(o)) * side * long, from[1] - Math.cos(rad(o)) * Math.cos(rad(f)) * long, from[2] + Math.cos(rad(o)) * Math.sin(rad(f)) * long];
  const limb = (upper, lower, from, long, more = []) => [1, -1].flatMap(side => { const L = side > 0 ? 'L' : 'R', a = p[upper + L] ?? p[upper], b = p[lower + L] ?? p[lower],
    root = [from[0] * side, from[1], from[2]], joint = tip(a, side, root, long);
    return [swing(parts[upper], a, side, root), swing([parts[lower], side < 0 ? more : []], b, side, joint)]; });
  const trunk = [parts.body, lean(head, [p.nod, p.look, p.tip], 1, [0, 20.5, 0]), limb('arm', 'fore', [9, 16, 0], 7, hand), lean(hold, [0, 0, 0], 1, [0, 11, 15])];
  return lean([lean(trunk, [p.bow, 0, p.side], 1, [0, 15 + p.up, 0]), limb('thigh', 'shin', [4.3, 14.5 + p.up, 0], 5.5)], [0, turn, 0], k * 1.12 * size(who), at);
}
export function animal(name, { at = [0, 0, 0], turn = 0, k = 1, bow = 0 } = {}) {
  const a = animals[name], legs = [[3.2, 5.2], [3.2, -5.6]].flatMap(([x, z]) => [x, -x].map(x => lean(a.leg, [0, 0, 0], 0.95, [x, 8, z])));
  return lean([lean([a.body, lean(a.head.filter(s => s.tag != 'lids' && s.on != 'lids'), [-bow, 0, 0], 1, [0, 4, 6.5]), lean(a.tail, [0, 0, -12], 1, [0, 2.5, -8])], [bow, 0, 0], 1, [0, 11, 0]), legs], [0, turn, 0], k * 1.12, at);
}
