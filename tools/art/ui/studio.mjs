// Each style of studio as it stands on the map, with people at work: at first, from level 4 and from level 7 on.
import sharp from 'sharp';
import { image } from '../kit.mjs';
import { pictures as drawn } from '../art.mjs';
import { compose, needs, rooms } from '../city.mjs';

const styles = { 1: 'gamer', 2: 'pirate', 3: 'japan', 4: 'space', 31: 'basic' };
async function office(style, level) {
  const list = rooms[style + '11'].filter(p => (p.level ?? 1) <= level), w = 960, h = 720, data = Buffer.alloc(w * h * 4);
  compose(list, await drawn(needs(list)), data, w, h, -w / 2, -200);
  return 'data:image/png;base64,' + (await sharp(data, { raw: { width: w, height: h, channels: 4 } }).trim({ threshold: 0 }).resize(480, 360, { fit: 'contain', background: '#0000' }).png().toBuffer()).toString('base64');
}
export const density = 3;
export const apart = 'pictures';
export const pictures = Object.fromEntries(Object.entries(styles).flatMap(([number, style]) => [1, 4, 7].map(level =>
  [`studio_${number}${level > 1 ? '_' + level : ''}`, { w: 160, h: 120, draw: async () => image(await office(style, level), 0, 0, 160, 120) }])));
