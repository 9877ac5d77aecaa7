// What stands in the way of somebody who runs.
import { ball, pot, ring, stick } from '../solid.mjs';
import { lean, slab } from '../cut.mjs';

const bands = (at, width, other) => (u, v, w) => at.some(y => w > y && w < y + width) ? other : null;
export default {
  'cone -8 8': () => [slab('orange', [0, 3, 0], 44, 6, 44, 3), pot((u, v, w) => bands([14, 36], 10, 'milk')(u, v, w) ?? 'orange', [0, 32, 0], 17, 4, 28, 3)],
  'dustbin -14 10': () => [pot((u, v, w) => Math.floor(Math.atan2(v - 20, u - 20) * 4) % 2 ? 'teal' : '#38c6bb', [0, 28, 0], 18, 22, 27, 4), pot('sea', [0, 58, 0], 25, 23, 4, 3),
      ring('sea', [0, 65, 0], 8, 3, { tilt: [90, 0, 0] }), pot('milk', [0, 30, 0], 20.8, 21.2, 5, 1)],
  'crate -16 10': () => [slab('wood', [0, 24, 0], 46, 46, 46, 2), ...[-22, 22].flatMap(x => [slab('oak', [x, 24, 24], 8, 50, 5, 2), slab('oak', [x * 0.04, 24 + x, 24], 50, 8, 5, 2),
      slab('oak', [24, 24, x], 5, 50, 8, 2), slab('oak', [24, 24 + x, 0], 5, 8, 50, 2)]), lean(slab('oak', [0, 0, 0], 54, 7, 4, 2), [0, 0, 45], 1, [0, 24, 24])],
  'keg -10 8': () => [pot((u, v, w) => bands([10, 44], 6, 'slate')(u, v, w) ?? (Math.floor(u / 7) % 2 ? 'bark' : 'wood'), [0, 0, 0], 21, 21, 25, 8, { tilt: [0, 0, 90] }),
      slab('brown', [-17, -22, 0], 9, 8, 34, 2), slab('brown', [17, -22, 0], 9, 8, 34, 2)],
  'hydrant -14 8': () => [pot('red', [0, 4, 0], 18, 18, 4, 2), pot('red', [0, 28, 0], 12, 12, 24, 3), ball('red', [0, 52, 0], [14, 12, 14]), pot('sun', [0, 64, 0], 5, 5, 3, 1),
      stick('coral', [-20, 36, 0], [20, 36, 0], 6.5, 6.5), stick('sun', [-21, 36, 0], [-18, 36, 0], 7.5, 7.5), stick('sun', [18, 36, 0], [21, 36, 0], 7.5, 7.5), pot('sun', [0, 36, 13], 7, 7, 3, 1, { tilt: [90, 0, 0] })],
  'roadblock -8 8': () => [...[-38, 38].flatMap(x => [slab('slate', [x, 24, 0], 6, 48, 6, 2), slab('slate', [x, 3, 0], 8, 6, 34, 2), ball('#ffb43c', [x, 55, 0], [7, 8, 7], { glow: 0.8 })]),
      ...[20, 40].map(y => slab((u, v, w) => Math.floor((u + w) / 13) % 2 ? 'milk' : 'coral', [0, y, 5], 98, 14, 5, 2))],
};
