// Packs pictures that translators have redrawn; the game's workbench calls it: node pack.mjs sheet|font FROM TO
//   sheet  the folder's pictures become the sheet of its name: "#battle_ctrl/go"
//   font   price-0.png, price-1.png and so on become price.png: a strip of equally wide letters, as "digits" of a layout show it
import fs from 'fs';
import path from 'path';
import { MaxRectsPacker } from './art/node_modules/maxrects-packer/dist/maxrects-packer.mjs';
import sharp from './art/node_modules/sharp/lib/index.js';

const [what, from, to] = process.argv.slice(2), clear = '#0000';
const pictures = folder => Promise.all(fs.readdirSync(folder).filter(file => file.endsWith('.png')).sort((a, b) => a.localeCompare(b, 'en', { numeric: true })).map(async file => {
  const input = path.join(folder, file), { width, height } = await sharp(input).metadata();
  return { name: path.basename(file, '.png'), input, width, height };
}));
const canvas = (width, height, parts) => sharp({ create: { width, height, channels: 4, background: clear } }).composite(parts);

async function sheet(folder) {
  const title = path.basename(folder), strip = 512, packer = new MaxRectsPacker(2046, 4094, 2, { pot: false, square: false, border: 1 });
  packer.addArray(await pictures(folder));
  const [{ width, height, rects }, more] = packer.bins;
  if (more) throw Error(`the pictures of ${title} need more than 2046 x 4094`);
  const whole = await canvas(width, height, rects.map(({ x, y, input }) => ({ left: x, top: y, input }))).raw().toBuffer();
  for (let top = 0; top < height; top += strip)                                          // as the game reads them, side by side
    await sharp(whole, { raw: { width, height, channels: 4 } }).extract({ left: 0, top, width, height: Math.min(strip, height - top) })
      .png().toFile(path.join(to, `${title}_${top / strip}.png`));
  const frames = Object.fromEntries(rects.map(({ name, x, y, width, height }) => [`${title}/${name}`, { place: [x, y, width, height], density: 2 }]));
  fs.writeFileSync(path.join(to, title + '.json'), JSON.stringify({ size: [width, height], frames }));
}

async function font(name, letters) {
  const width = Math.max(...letters.map(one => one.width)), height = Math.max(...letters.map(one => one.height));
  await canvas(width * letters.length, height, letters.map(({ input, ...one }, n) => ({ input, left: n * width + Math.floor((width - one.width) / 2), top: height - one.height })))
    .png().toFile(path.join(to, name + '.png'));
}

fs.mkdirSync(to, { recursive: true });
if (what == 'sheet') await sheet(from);
else if (what == 'font') {
  const fonts = {};
  for (const one of await pictures(from)) if (one.name.includes('-')) (fonts[one.name.replace(/-[^-]*$/, '')] ??= []).push(one);
  for (const name in fonts) await font(name, fonts[name]);
}
else throw Error('sheet or font?');
