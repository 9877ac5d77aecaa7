// The clock over a plot where one builds, and what closes round it.
import { disc, fade, tones } from '../kit.mjs';

const ring = tone => ({ w: 104, h: 104, draw: () => disc(52, 50, 39, 'none', tones[tone][2], 13) + disc(52, 50, 39, 'none', tones[tone][1], 9) + disc(52, 50, 41, 'none', tones[tone][0], 3) });

export const shared = true;                                   // drawn together with the letters
export const pictures = {
  clock: { w: 104, h: 104, draw: () => disc(52, 55, 48, '#1d0f0655') + disc(52, 50, 47, fade('#fffdf6', '#f6e3b8'), '#fff', 4) + disc(52, 50, 39, 'none', '#e2c68d', 13) },
  ring_site: ring('price'), ring_grows: ring('go'),
};
