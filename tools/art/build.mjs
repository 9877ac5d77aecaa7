// Everything the game shows and sounds like: `npm run build -- DIR [name...]`. With names, only the files that hold these pictures.
import fs from 'fs';
import { build as world } from './art.mjs';
import { build as sheets } from './ui.mjs';
import { build as sounds } from './sounds.mjs';
import { build as logos } from './logos.mjs';
import { build as tour } from './tour.mjs';
import { build as moments } from './moments.mjs';

const [out, ...names] = process.argv.slice(2);
if (!out) { console.error('npm run build -- DIR [name...]'); process.exit(2); }
await moments(out);
fs.mkdirSync(`${out}/font`, { recursive: true });
for (const [name, file] of Object.entries({ latin: 'fredoka/600SemiBold/Fredoka_600SemiBold', han: 'noto-sans-sc/500Medium/NotoSansSC_500Medium' }))
  fs.copyFileSync(new URL(`./node_modules/@expo-google-fonts/${file}.ttf`, import.meta.url), `${out}/font/${name}.ttf`);
await Promise.all([world(out, names), sheets(out), names.length || sounds(`${out}/sound`)]);
await logos(out);
await tour(out);
