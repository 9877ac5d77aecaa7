// On a building site the crane works: its trolley runs out, the load swings after it and is let down.
import { block } from '../solid.mjs';
import { hinge, rod } from '../joints.mjs';

const beam = (a, b, z, w, d, h, step = 34) => block(a, b, z, w, d, h, (u, v, y) => (h > w ? y + Math.max(u, v) : u) % step < 8 ? 'amber' : 'gold', { r: 2 });
export default {
  diaoche: { instead: { crane: 'play' }, parts: {
    mast: [block(-34, -34, 0, 68, 68, 24, 'grey', { r: 4 }), beam(-13, -13, 20, 26, 26, 330, 40), block(-22, -22, 330, 44, 44, 44, 'gold', { r: 6 }),
      block(-16, 18, 338, 32, 6, 24, 'glass', { r: 3, shine: 0.6 }),
      beam(-110, -9, 372, 400, 18, 16), block(-112, -18, 346, 52, 36, 44, 'stone', { r: 4 }), rod('slate', [0, 0, 374], [0, 0, 420], 4, 3),
        rod('slate', [0, 0, 418], [200, 0, 388], 1.2), rod('slate', [0, 0, 418], [-96, 0, 388], 1.2)],
    trolley: hinge([180, 0, 372], [block(166, -12, 362, 28, 24, 12, 'coral', { r: 3 })]),
    line: hinge([180, 0, 364], [rod('slate', [180, 0, 364], [180, 0, 254], 1.3)], 'trolley'),
    load: hinge([180, 0, 254], [rod('slate', [180, 0, 254], [158, 0, 236], 1), rod('slate', [180, 0, 254], [202, 0, 236], 1),
      block(152, -18, 202, 56, 36, 34, (u, v, w) => w % 9 < 1.6 || u % 18 < 1.6 ? 'shell' : 'salmon', { r: 2 })], 'line') },
  moves: { play: { frames: 480, trolley: '0 0 0, 90 80 -40, 240 80 -40, 330 0 0',
    line: `0 0 0 0 1 1, 40 0 0 9 1 1, 96 0 0 -11 1 1, 130 0 0 7 1 1, 164 0 0 -4 1 1.5, 200 0 0 2 1 1.5, 240 0 0 0 1 1, 284 0 0 -9 1 1, 336 0 0 11 1 1, 372 0 0 -6 1 1.4,
      410 0 0 3 1 1.4, 450 0 0 -1 1 1`,
    load: '0 0 0 0, 46 0 0 -5, 104 0 0 8, 138 0 0 -6, 172 0 0 3, 210, 290 0 0 5, 344 0 0 -8, 380 0 0 5, 420 0 0 -2' } } },
};
