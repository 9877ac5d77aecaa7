// Arrows that lead on: through pages, and down a long text. They point to the right, and down.
import { fade, path, tones } from '../kit.mjs';

export const shared = true;                                   // drawn together with the letters

const chevron = ([top, low, edge]) => () => path('M16,12 L40,35 L16,58', 'none', '#1d0f0650', 21).replace('/>', ' transform="translate(0,4)"/>') +
  path('M16,12 L40,35 L16,58', 'none', edge, 21) + path('M16,12 L40,35 L16,58', 'none', top, 14) + path('M17,56 L39,35', 'none', low, 13) + path('M17,13 L34,29', 'none', '#ffffffa0', 4);
export const pictures = {
  page_arrow: { w: 56, h: 76, draw: chevron(tones.price) }, page_arrow2: { w: 56, h: 76, draw: chevron(tones.plain) },
  down_arrow: { w: 44, h: 40, draw: () => path('M8,8 H36 Q42,8 38,14 L26,32 Q22,37 18,32 L6,14 Q2,8 8,8z', fade(tones.price[0], tones.price[1]), tones.price[2], 3) },
};
