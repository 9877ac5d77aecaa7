// The houses of the district, small: the same recipes as on the map (houses.mjs), at every level. Who builds one sees the first large.
import sharp from 'sharp';
import { pictures as drawn } from '../art.mjs';
import { image } from '../kit.mjs';

const houses = `canting 5, tushuguan 5, yiyuan 5, lvxingshe 5, shiyanshi 5, rencai/jishushalong 5, baokan 5, jiaoyisuo 5, gongsi 5, paichusuo 1, dajiuba 1, jitan 1, huishouzhan 1,
  shijieyouxishai 1, shanghui 5`.split(/,\s*/).flatMap(line => { const [name, top] = line.split(' '), [icon, recipe = icon] = name.split('/');
  return Array.from({ length: +top }, (_, i) => [`${icon}_${i + 1}`, `small/${recipe}/${i + 1}`]); });
const known = await drawn(houses.map(([, name]) => name));
export const apart = 'pictures';
export const pictures = Object.fromEntries(houses.map(([icon, name]) => [icon, { w: 96, h: 96, density: name.endsWith('/1') ? 4.5 : 3.5, draw: async () => {
  const { data, w, h } = known.get(name), { data: png, info } = await sharp(data, { raw: { width: w, height: h, channels: 4 } }).trim({ threshold: 0 }).png().toBuffer({ resolveWithObject: true });
  const size = Math.min(96 / info.width, 95 / info.height);
  return image(`data:image/png;base64,${png.toString('base64')}`, 48 - info.width * size / 2, 95 - info.height * size, info.width * size, info.height * size);
} }]));
