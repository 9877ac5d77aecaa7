// Who stands on a card: half figures, all at one height.
import { image } from '../kit.mjs';
import { kinds, portrait } from '../faces.mjs';

export const pictures = Object.fromEntries(Object.entries(kinds).map(([kind, name]) => [`card_${kind}`, { w: 84, h: 110, draw: async () =>
  image((await portrait(name)).href, 0, 0, 84, 110) }]));
