// Above the roofs: a gull that beats its wings and glides, and the shadow of a cloud.
import { ball, orb, K } from '../solid.mjs';
import { hinge, rod } from '../joints.mjs';

const up = 190, wing = s => hinge([s * 4, 2, up + 12], [rod('cloud', [s * 4, 4, up + 12], [s * 26, 1, up + 15], 5, 4.6),
  rod('cloud', [s * 6, -2, up + 12], [s * 24, -5, up + 14], 4.4, 3.8, { blend: 3 })], 'body');
const tip = s => hinge([s * 25, 0, up + 15], [rod('steel', [s * 25, 1, up + 15], [s * 44, -7, up + 14], 4.6, 1.6),
  rod('slate', [s * 38, -4, up + 14], [s * 47, -9, up + 13], 2.4, 1)], s < 0 ? 'far' : 'near');
export default {
  haiou: { parts: { shadow: [orb(0, 0, 0, 54, 20, 5, 0)], tipFar: tip(-1), far: wing(-1), body: hinge([0, 0, up + 10],
    [ball('white', [0, (up + 10) * K, 0], [7.5, 7, 17]), ball('white', [0, (up + 14) * K, 15], [6.4, 6.4, 7], { blend: 3 }),
    rod('orange', [0, 20, up + 13], [0, 28, up + 11], 2, 0.8), orb(5, 18, up + 14, 2.6, 2.6, 3, 'ink'), rod('cloud', [0, -14, up + 10], [0, -24, up + 10], 4, 5)]),
      near: wing(1), tipNear: tip(1) },
    moves: { fly: { frames: 190, body: '0 0 0 0, 10 0 5 -2, 20 0 0 2, 30 0 6 -2, 40 0 1 2, 50 0 7 -2, 60 0 2 2, 76 0 9 -3, 130 0 2 2, 165 0 -4 3',
      near: '0 0 0 -34, 10 0 0 26, 20 0 0 -34, 30 0 0 26, 40 0 0 -34, 50 0 0 26, 60 0 0 -32, 74 0 0 -6, 130 0 0 -10, 170 0 0 -4',
      far: '0 0 0 34, 10 0 0 -26, 20 0 0 34, 30 0 0 -26, 40 0 0 34, 50 0 0 -26, 60 0 0 32, 74 0 0 6, 130 0 0 10, 170 0 0 4',
      tipNear: '4 0 0 26, 14 0 0 -22, 24 0 0 26, 34 0 0 -22, 44 0 0 26, 54 0 0 -22, 65 0 0 20, 80 0 0 -4, 130 0 0 4, 175 0 0 -2',
        tipFar: '4 0 0 -26, 14 0 0 22, 24 0 0 -26, 34 0 0 22, 44 0 0 -26, 54 0 0 22, 65 0 0 -20, 80 0 0 4, 130 0 0 -4, 175 0 0 2' } } },
  yunying: { large: 9, parts: { shadow: [[0, 0, 62, 52], [-20, 16, 44, 40], [22, -14, 50, 42], [12, 16, 44, 34], [-6, -18, 40, 36], [38, -28, 30, 26],
    [-34, 30, 26, 24]].map(([a, b, w, d]) => orb(a, b, -6, w, d, 26, 0)) }, moves: { play: { frames: 60 } } },
};
