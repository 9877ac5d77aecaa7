// Packs pictures that translators have redrawn; the game's workbench calls it: node pack.mjs sheet|font FROM TO
//   sheet  the folder's pictures become the sheet of its name: "#battle_ctrl/go"
//   font   each folder in it becomes a strip of equally wide letters, in the order of their names, as "digits" of a layout show it
import fs from 'fs';
import path from 'path';
import sharp from 'sharp';
import { sheet } from './ui.mjs';

const [what, from, to] = process.argv.slice(2);
const pictures = folder => fs.readdirSync(folder).filter(file => file.endsWith('.png')).sort().map(file => path.join(folder, file));

async function strip(folder) {
  const files = pictures(folder), sizes = await Promise.all(files.map(file => sharp(file).metadata()));
  const width = Math.max(...sizes.map(size => size.width)), height = Math.max(...sizes.map(size => size.height));
  await sharp({ create: { width: width * files.length, height, channels: 4, background: '#0000' } })
    .composite(files.map((input, n) => ({ input, left: n * width + Math.floor((width - sizes[n].width) / 2), top: height - sizes[n].height })))
    .png().toFile(path.join(to, path.basename(folder) + '.png'));
}

fs.mkdirSync(to, { recursive: true });
if (what == 'sheet') await sheet(to, path.basename(from), { files: Object.fromEntries(pictures(from).map(file => [path.basename(file, '.png'), file])) });
else if (what == 'font') for (const entry of fs.readdirSync(from, { withFileTypes: true })) entry.isDirectory() && await strip(path.join(from, entry.name));
else throw Error('sheet or font?');
