// The common sheet: every piece of the interface, and the icons that more than one screen shows.
import { emoji, image, pieces } from '../kit.mjs';

export const shared = true;                                   // lies beside the letters in one texture, so both are drawn together
const star = name => ({ w: 28, h: 28, draw: async () => image(await emoji(name), 0, 0, 28) });
export const pictures = { ...Object.fromEntries(Object.entries(pieces).map(([name, [cap, w, h, shape]]) => [name, { cap, w, h, draw: shape }])), star: star('rating'), star_off: star('rating_off'),
  badge: { w: 44, h: 44, density: 4, draw: pieces.badge[3] } };        // of a new level: it is large there
// Icons by their name, 64 points large.
export const icons = `coin gem data heart thumb cup medal phone stick pc gift tasks day town sack chart ticket crown swords pad bag hands mail gear lock bolt book
  paint note bulb target chip horn piece clock rocket`.split(/\s+/).map(name => `${name} ${name}`).join() + ', box chest_3';
