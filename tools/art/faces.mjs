// Portraits of those who can be hired, by kind (111, 121 ... as staff.txt lists them), of the heads of companies, of Papa and the secretary.
import sharp from 'sharp';
import { pictures } from './art.mjs';
import { staff } from './people.mjs';

export const kinds = Object.fromEntries(staff.map((name, i) => [111 + 10 * i, name]));
export const heads = { 111: 'Boss 2', 112: 'Heir', 113: 'Boss', 114: 'Dreamer' };

const known = await pictures([...Object.values(kinds), ...Object.values(heads), 'Fisher', 'Secretary'].map(name => `portrait/${name}`));
// The picture for kit.image, and its size; cut to what is seen, or whole, so that all stand at one height.
export async function portrait(name, cut) {
  const { data, w, h } = known.get(`portrait/${name}`), whole = sharp(data, { raw: { width: w, height: h, channels: 4 } });
  const { data: png, info } = await (cut ? whole.trim({ threshold: 0 }) : whole).png().toBuffer({ resolveWithObject: true });
  return { href: `data:image/png;base64,${png.toString('base64')}`, w: info.width, h: info.height };
}
