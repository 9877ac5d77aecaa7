// Who stands on a card: half figures, all at one height, no wider than its inside.
import { image, within } from '../kit.mjs';
import { kinds, portrait } from '../faces.mjs';

export const density = 4;                                     // as large as they are drawn: cards show them twice and three times as large
export const apart = 'pictures';
export const pictures = Object.fromEntries(Object.entries(kinds).map(([kind, name]) => [`card_${kind}`, { w: 84, h: 110, draw: async () =>
  within(3.5, 0, 77, 110, 0, image((await portrait(name)).href, 0, 0, 84, 110)) }]));
