// The item shop: its sign, and the band across what is sold out.
import { emoji, fade, image, path, rect, tones } from '../kit.mjs';

export const pictures = {
  sign: { w: 168, h: 132, draw: async () => path('M44,34 V6 M124,34 V6', 'none', '#5a4a3a', 5) + rect(6, 36, 156, 92, 20, '#1d0f0650') +
    rect(6, 31, 156, 92, 20, fade('#d99a57', '#a3662f'), '#7a4718', 4) + rect(17, 41, 134, 72, 13, fade('#fff6e2', '#f4dfb6')) + image(await emoji('1f6cd-fe0f'), 54, 46, 62) },
  sold: { w: 48, h: 40, cap: 14, draw: (x, y, w, h) => rect(x + 1, y + 1, w - 2, h - 3, 9, fade(tones.off[1], '#858ba0'), tones.off[2], 2.5) },
};
