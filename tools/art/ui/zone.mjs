// Signs of the district: what a plot tells about itself, the name of a house, and what can be done there. The excavator is that of streets.mjs.
import sharp from 'sharp';
import { pictures as drawn } from '../art.mjs';
import { colour, disc, fade, image, rect, tones } from '../kit.mjs';
import { portrait } from '../faces.mjs';

const excavator = (await drawn(['small/excavator/1'])).get('small/excavator/1');
const plank = ([top, low, edge]) => (x, y, w, h) => rect(x, y + 5, w, h - 5, 24, '#1d0f0650') + rect(x, y, w, h - 6, 24, edge) +
  rect(x + 4, y + 4, w - 8, h - 15, 20, fade(top, low)) + rect(x + 22, y + 8, w - 44, 4, 2, '#ffffff80');
const plate = (x, y, w, h) => rect(x, y + 6, w, h - 6, 30, '#1d0f0660') + rect(x, y, w, h - 7, 30, '#ffd98a') + rect(x + 5, y + 5, w - 10, h - 17, 25, colour.night);
const round = tone => disc(36, 38, 34, '#1d0f0650') + disc(36, 36, 34, fade(tones[tone][0], tones[tone][1]), tones[tone][2], 3);
export const pictures = {
  open_bg: { w: 120, h: 76, cap: 30, draw: plank(tones.go) }, not_open_bg: { w: 120, h: 76, cap: 30, draw: plank(tones.off) }, name: { w: 120, h: 104, cap: 34, draw: plate },
  restaurant_build: { w: 72, h: 74, draw: async () => {
    const { data, w, h } = excavator, png = await sharp(data, { raw: { width: w, height: h, channels: 4 } }).png().toBuffer(), high = 60 * h / w;
    return round('price') + image(`data:image/png;base64,${png.toString('base64')}`, 6, 38 - high / 2, 60, high);
  } },
  interview: { w: 72, h: 74, draw: async () => {
    const one = await portrait('Boss 2', true), two = await portrait('Dreamer', true);
    return round('calm') + image(two.href, 33, 18, two.w * 42 / two.h, 42) + image(one.href, 4, 20, one.w * 44 / one.h, 44);
  } },
};
