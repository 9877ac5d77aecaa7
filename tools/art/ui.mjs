// Packs what lies in ui/ into sheets, one for each file there: pictures from drawing functions, icons by code point.
// Two pixels a point. A picture with a cap grows as a nine-slice, and is checked to do so without a seam.
import fs from 'fs';
import { createHash } from 'crypto';
import { fileURLToPath, pathToFileURL } from 'url';
import { MaxRectsPacker } from 'maxrects-packer/dist/maxrects-packer.mjs';
import sharp from 'sharp';
import * as kit from './kit.mjs';
import { mark as icons } from './icons.mjs';

const cache = fileURLToPath(new URL('./.cache/', import.meta.url));
const hash = text => createHash('sha1').update(text).digest('hex');

// A drawing is known by its text: what did not change comes from the cache.
async function drawn(w, h, body, zoom) {
  const file = `${cache}ui_${hash([w, h, zoom, body, kit.defs(body)].join())}.png`;
  if (!fs.existsSync(file)) kit.save(file, w, h, body, zoom);
  return file;
}

// What a nine-slice makes of the picture at another size must be what its drawing gives there.
async function checkCap(name, { cap, w, h, draw }) {
  const W = w + 90, H = h > 2 * cap + 4 ? h + 50 : h, parts = [];
  const cuts = (from, to) => from == to ? [[0, from, 0, to]] : [[0, cap, 0, cap], [cap, from - 2 * cap, cap, to - 2 * cap], [from - cap, cap, to - cap, cap]];
  const whole = await sharp(await drawn(W, H, draw(0, 0, W, H))).ensureAlpha().raw().toBuffer(), small = await drawn(w, h, draw(0, 0, w, h));
  for (const [left, width, x, wide] of cuts(w, W)) for (const [top, height, y, high] of cuts(h, H))
    parts.push({ left: x, top: y, input: await sharp(small).extract({ left, top, width, height }).resize(wide, high, { fit: 'fill', kernel: 'nearest' }).png().toBuffer() });
  const grown = await sharp({ create: { width: W, height: H, channels: 4, background: '#0000' } }).composite(parts).raw().toBuffer();
  const off = whole.findIndex((v, i) => Math.abs(v * whole[i | 3] - grown[i] * grown[i | 3]) > 40 * 255);
  if (off >= 0) throw Error(`${name}: a cap of ${cap} is too small at ${(off >> 2) % W}, ${Math.floor((off >> 2) / W)}`);
}

// Where only a few are shown at once, `apart` gives the 'films' or all 'pictures' sheets of their own, in a folder of this name.
async function sheet(out, title, { pictures = {}, icons = '', files = {}, shared = false, density = 2, apart }) {
  const list = [];
  for (const [name, picture] of Object.entries(pictures)) {
    if (picture.cap && picture.cap < Infinity) await checkCap(name, picture);
    const { cap = 0, w, h, draw, density: own = density } = picture;
    const body = await draw(0, 0, w, h), fine = body.includes('<image') ? Math.max(own, 1.25) : own;      // light may be coarse, but not an icon in it
    list.push({ name, cap: Math.min(cap, Math.max(w, h)), density: fine, input: await drawn(w, h, body, fine) });
  }
  for (const [name, code, size = 64] of icons.split(/,\s*/).filter(Boolean).map(line => line.trim().split(/\s+/))) {
    const file = await kit.file(code); if (!fs.existsSync(file)) throw Error(`${title}/${name}: there is no icon ${code}`);
    list.push({ name, cap: 0, input: await sharp(file).resize(size * density).png().toBuffer() });
  }
  for (const [name, input] of Object.entries(files)) list.push({ name, cap: 0, input });
  const own = new RegExp(`^${title}(_\\d+)?\\.(png|json)$`);
  for (const old of fs.readdirSync(out)) if (own.test(old)) fs.rmSync(`${out}/${old}`);
  const parts = {};
  for (const item of list) (parts[!apart ? title : `${title}/${apart == 'films' ? item.name.replace(/_\d+$/, '') : item.name}`] ??= []).push(item);
  if (apart) { fs.rmSync(`${out}/${title}`, { recursive: true, force: true }); fs.mkdirSync(`${out}/${title}`); }
  for (const [name, items] of Object.entries(parts)) await pack(out, name, title, items, { shared, density });
  return `${title}: ${list.length} pictures`;
}

async function pack(out, file, title, list, { shared, density }) {
  const packer = new MaxRectsPacker(2046, 4094, 4, { pot: false, square: false, border: 1 });
  for (const item of list) { const { width, height } = await sharp(item.input).metadata(); packer.add({ ...item, width, height }); }
  const [bin, more] = packer.bins;
  if (more) throw Error(`the sheet ${file} outgrew 2046 x 4094: split it in two files`);
  const frames = Object.fromEntries(bin.rects.map(({ name, cap, x, y, width, height, density: own = density }) => [`${title}/${name}`, { place: [x, y, width, height], density: own, ...cap && { cap } }]));
  const whole = await sharp({ create: { width: bin.width, height: bin.height, channels: 4, background: '#0000' } })
    .composite(bin.rects.map(({ x, y, input }) => ({ left: x, top: y, input }))).raw().toBuffer();
  for (let n = 0, top = 0; top < bin.height; n++, top += 512) {
    const height = Math.min(512, bin.height - top), strip = whole.subarray(top * bin.width * 4, (top + height) * bin.width * 4);
    await sharp(strip, { raw: { width: bin.width, height, channels: 4 } }).png({ compressionLevel: 4 }).toFile(`${out}/${file}_${n}.png`);
  }
  fs.writeFileSync(`${out}/${file}.json`, JSON.stringify({ size: [bin.width, bin.height], shared, frames }).replace(/("[^"]+":\{"place)/g, '\n$1') + '\n');
}

// A sheet changes with what its recipe takes pictures from.
const people = ['faces.mjs', 'people.txt', 'models.mjs', 'figures.mjs', '../../res/csv/make/staff.txt'], houses = ['houses.mjs', 'streets.mjs', 'things.mjs', 'solid.mjs'];
const sources = { 'faces.mjs': people, 'city.mjs': [...people, 'things.mjs', 'city.mjs'], 'houses.mjs': houses, 'streets.mjs': houses,
  'nearby.mjs': ['miniatures.mjs', 'nearby.mjs', 'stages.mjs', 'stages.txt'] };
const withSources = recipe => recipe + Object.entries(sources).filter(([name]) => recipe.includes(name)).flatMap(([, files]) => files)
  .map(f => fs.readFileSync(new URL(f, import.meta.url))).join();

export async function build(out) {
  fs.mkdirSync(cache, { recursive: true });
  fs.mkdirSync(out, { recursive: true });
  const folder = new URL('./ui/', import.meta.url), record = `${out}/ui_made.json`, made = fs.existsSync(record) ? JSON.parse(fs.readFileSync(record)) : {};
  const common = ['kit.mjs', 'shine.mjs', 'ui.mjs'].map(f => fs.readFileSync(new URL(f, import.meta.url))).join() + icons;
  for (const file of fs.readdirSync(folder).filter(f => f.endsWith('.mjs')).sort()) {
    const title = file.replace('.mjs', ''), mark = hash(common + withSources(fs.readFileSync(new URL(file, folder), 'utf8')));
    if (made[title] == mark) continue;
    console.log(await sheet(out, title, await import(new URL(file, folder))));
    made[title] = mark;
    fs.writeFileSync(record, JSON.stringify(made));
  }
}
if (import.meta.url == pathToFileURL(process.argv[1]).href) await build(process.argv[2]);
