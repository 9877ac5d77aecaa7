// Our own icons. What lies in icons/ names each, perhaps with the codes of stock icons that it takes the place of, how far the eye is turned
// and tilted, and how many pixels it gets if not 256: 'coin 1fa99 -20 10 360'. A recipe stands anywhere and is as large as it likes: the picture
// is cut to what is seen. Those that have to fit each other are `framed`.
import fs from 'fs';
import os from 'os';
import { createHash } from 'crypto';
import { fileURLToPath, pathToFileURL } from 'url';
import { Worker, isMainThread, parentPort, workerData } from 'worker_threads';
import sharp from 'sharp';
import { draw } from './solid.mjs';
import { lean } from './cut.mjs';

const here = new URL('./icons/', import.meta.url), recipes = {}, names = {}, isCode = word => /^[12][0-9a-f]{3}/.test(word);
for (const file of fs.readdirSync(here).filter(f => f.endsWith('.mjs')).sort()) {
  const { default: list } = await import(new URL(file, here));
  for (const [key, make] of Object.entries(list)) {
    const [name, ...rest] = key.split(' '), [turn = -24, tilt = 16, fine = 256] = rest.filter(w => !isCode(w)).map(Number);
    if (recipes[name]) throw Error(`two icons are called ${name}`);
    recipes[name] = { make, fine, view: { turn, tilt, ...make.view } };
    for (const known of [name, ...rest.filter(isCode)]) names[known] = name;
  }
}

// An icon is known by what it is made of: a colour that is a function by its text, and by what it answers here and there.
const text = (...files) => files.map(f => fs.readFileSync(new URL(f, import.meta.url))).join(), renderer = text('solid.mjs', 'colours.mjs', 'cut.mjs') + paint;
const steps = [0.1, 0.5, 0.85], ways = [[1, 0, 0], [0, 1, 0], [0, 0, 1]];
function told(key, value) {
  if (key == 'far') return undefined;
  const at = (u, v, w, n) => value(u * this.size[0] * 2, v * this.size[2] * 2, w * this.size[1] * 2.4, n);
  return value?.call ? value + steps.flatMap(u => steps.flatMap(v => steps.flatMap(w => ways.map(n => at(u, v, w, n))))).join() : value;
}
const cache = new URL('./.cache/', import.meta.url), files = {}, hash = text => createHash('sha1').update(text).digest('hex');
function file(name) {
  const { make, fine, view } = recipes[name], { room } = make, all = () => [fine, view, room?.call ? room() : room, String(make), make()];
  return files[name] ??= fileURLToPath(new URL(`icon_${hash(renderer + JSON.stringify(all(), told))}.png`, cache));
}

async function paint(name) {
  const { make, view, fine } = recipes[name], { room } = make;
  const lift = list => lean(list, [0, 0, 0], 1, [0, 900, 0]);       // far from the ground, which would darken it
  const around = shapes => {                     // what it needs: drawn small first, to find its edges
    const { data, w, h, x, y } = draw(shapes, { ...view, only: undefined, px: 0.5 }); let l = w, r = 0, t = h, b = 0;
    for (let j = 0; j < h; j++) for (let i = 0; i < w; i++) if (data[(j * w + i) * 4 + 3] > 9) {
      l = Math.min(l, i); r = Math.max(r, i + 1); t = Math.min(t, j); b = j + 1;
    }
    const side = Math.max(r - l, b - t) * 2 * fine / (fine - 6);
    return [l + r + 2 * x - side / 2, -t - b - 2 * y - side / 2, side, side];
  };
  const window = Array.isArray(room) ? [room[0], room[1] + 900 * Math.cos(view.tilt * Math.PI / 180), ...room.slice(2)] : around(lift((room ?? make)()));
  const { data, w, h } = draw(lift(make()), { ...view, px: fine / window[2], map: true, window }), draft = `${file(name)}~${process.pid}`;
  await sharp(data, { raw: { width: w, height: h, channels: 4 } }).png().toFile(draft);
  fs.renameSync(draft, file(name));
}
let ready;
async function all(wanted = Object.keys(recipes)) {                              // on all cores, the first time that one is asked for
  fs.mkdirSync(cache, { recursive: true });
  const todo = wanted.filter(name => !fs.existsSync(file(name)));
  await Promise.all(os.cpus().slice(0, todo.length).map(() => new Promise((end, fail) => {
    const worker = new Worker(new URL(import.meta.url), { workerData: 'icons' });
    const next = () => { if (todo.length) worker.postMessage(todo.pop()); else { worker.terminate(); end(); } };
    worker.on('message', next); worker.on('error', fail); next();
  })));
}
function known(name) {                           // 'coin@512' is the coin in 512 pixels
  const [own, fine] = name.split('@'); if (fine) { recipes[name] ??= { ...recipes[own], fine: +fine }; names[name] = name; } return name;
}
if (!isMainThread && workerData == 'icons') parentPort.on('message', async name => { await paint(known(name)); parentPort.postMessage(name); });

// Changes with any of them.
export const mark = hash(renderer + text('models.mjs', 'people.txt', ...fs.readdirSync(here).map(f => `icons/${f}`)));
export const has = name => name in names;
export async function icon(name) { await (ready ??= all()); return file(names[name]); }         // its picture, by its name or the code that it replaces
export const finer = (fine, own) => all(own.map(name => known(`${name}@${fine}`)));              // for a sheet that shows these larger than others do

// `node tools/art/icons.mjs FILE.png coin chest_*` draws a sheet to look at, each icon large and as small as on a phone.
if (isMainThread && import.meta.url == pathToFileURL(process.argv[1] ?? '').href) {
  const [out, ...wanted] = process.argv.slice(2), shown = Object.keys(recipes).filter(n => !wanted.length || wanted.some(w => w.endsWith('*') ? n.startsWith(w.slice(0, -1)) : n == w));
  const parts = await Promise.all(shown.flatMap((name, i) => [150, 80, 40].map(async (size, n) =>
    ({ left: i % 5 * 300 + [5, 160, 245][n], top: Math.floor(i / 5) * 160 + 155 - size, input: await sharp(await icon(name)).resize(size, size, { fit: 'contain', background: '#0000' }).toBuffer() }))));
  await sharp({ create: { width: 1500, height: Math.ceil(shown.length / 5) * 160, channels: 4, background: '#f4e6c8' } }).composite(parts).png().toFile(out);
}
