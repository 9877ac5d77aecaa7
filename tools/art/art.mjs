// People, and the map with its things. With names, only the files that hold these pictures.
// A picture is known by what it is made of: what did not change comes from the cache, the rest is drawn on all cores.
import fs from 'fs';
import os from 'os';
import v8 from 'v8';
import zlib from 'zlib';
import { createHash } from 'crypto';
import { fileURLToPath } from 'url';
import { Worker, isMainThread, parentPort, threadId } from 'worker_threads';
import { Resvg } from '@resvg/resvg-js';
import { MaxRectsPacker } from 'maxrects-packer/dist/maxrects-packer.mjs';
import * as props from './props.mjs';
import sharp from 'sharp';
import { draw, shadow } from './solid.mjs';
import { recipe } from './things.mjs';
import './miniatures.mjs';
import './stages.mjs';
import { people, prisoners, model, size } from './people.mjs';
import { animals, held } from './models.mjs';
import { figures, texture, thing, pose } from './figures.mjs';
import { rigs as drawn } from './moves.mjs';
import * as puppets from './puppets.mjs';
import { mark } from './icons.mjs';
import * as district from './district.mjs';
import { town, backdrop, rooms, studios, traffic, arrange, footprint, needs, compose, ground, W, H } from './city.mjs';

// ---- What can be drawn, by name: how, and what it is made of. Any other name is a thing on the map: 'tree/blossom'. ----
const fine = 6;                                  // pixels of a portrait for one of a figure
const kinds = {
  shadow: name => [() => shadow(recipe(name)), recipe(name).map(s => ({ ...s, colour: 0 }))],                 // the same for every colour
  prop: name => props.source(name),                                                                           // a part of something that moves
  figure: name => [() => texture(model(name)), model(name), figures[model(name).rig].parts],
  half: name => [() => texture(model(name), 'half'), model(name), figures.half.parts],                        // from the waist up, large
  portrait: name => [() => pose(texture(model(name), 'half'), 'half', 'front_stand', 0, fine, null, [-28, -90, 56, 73]), model(name), figures.half, fine],
  held: name => [() => thing(name), held[name]],
  street: name => [() => district.pale(draw(recipe(name))), recipe(name), district.pale + ''],
  small: name => [() => draw(recipe(name), district.SMALL), recipe(name), district.SMALL],
  lot: name => [() => district.shaded(draw(recipe(name)), shadow(recipe(name))), recipe(name), district.shaded + ''],
  district: () => [() => ({ w: district.W, h: district.H, x: 0, y: 0, data: new Resvg(district.ground()).render().pixels }), district.ground()],
  near: name => { const [turn, tilt, px, ...key] = name.split('/'), view = { turn: +turn, tilt: +tilt, px: +px, map: true };             // a thing as an eye of its own sees it
    return [() => draw(recipe(key.join('/')), view), recipe(key.join('/')), view]; },
  ground: closed => [() => ({ w: W, h: H, x: 0, y: 0, data: new Resvg(ground(closed)).render().pixels }), ground(closed)],
};
function source(name) { const [kind, ...rest] = name.split('/'); return kinds[kind]?.(rest.join('/')) ?? [() => draw(recipe(name)), recipe(name), 'map']; }

// ---- The cache ----
const hash = (...parts) => parts.reduce((sum, part) => sum.update(part), createHash('sha1')).digest('hex');
const paper = ['puppets', 'boxes', 'kit'].map(n => fs.readFileSync(new URL(`./${n}.mjs`, import.meta.url))).join() + mark;
const renderer = hash(...['solid', 'colours', 'figures'].map(n => fs.readFileSync(new URL(`./${n}.mjs`, import.meta.url))));
const steps = [0.06, 0.62, 1.14, 1.66], ways = [[1, 0, 0], [0, 1, 0], [0, 0, 1]], icons = new WeakMap();
function told(key, value) {                      // a colour that is a function is known by its text, and by what it answers here and there
  const at = (u, v, w, n) => value(u * this.size[0], v * this.size[2], w * this.size[1], n);
  if (value?.call) return value + steps.flatMap(u => steps.flatMap(v => steps.flatMap(w => ways.map(n => at(u, v, w, n))))).join();
  if (!value?.data) return value;
  if (!icons.has(value)) icons.set(value, hash(value.data));
  return icons.get(value);
}
const cache = new URL('./.cache/', import.meta.url), known = new Map(), loaded = new Map(), file = name => new URL(id(name), cache);
function id(name) {
  if (!known.has(name)) { const text = JSON.stringify(source(name).slice(1), told); known.set(name, { id: hash(renderer, text), much: text.length }); }
  return known.get(name).id;
}
// As many workers as there are cores draw what is asked for, the latest call first, in it the longest recipes. They stay for the next call.
const asked = new Map(), todo = [], free = []; let workers = 0;
function work() {
  if (free.length) return free.pop()(); if (workers == os.cpus().length) return;
  const worker = new Worker(new URL(import.meta.url)); let now; workers++;
  const next = () => { now?.end(); now = todo.pop(); if (!now) { worker.unref(); return free.push(next); } worker.ref(); worker.postMessage(now.name); };
  worker.on('message', next).on('error', error => now.fail(error)); next();
}
async function drawAll(names) {
  const fresh = [...new Map(names.map(name => [id(name), name])).values()].filter(name => !asked.has(id(name)) && !fs.existsSync(file(name)));
  fresh.sort((p, q) => known.get(p).much - known.get(q).much);
  for (const name of fresh) asked.set(id(name), new Promise((end, fail) => todo.push({ name, end, fail })));
  fresh.forEach(work);
  await Promise.all(names.map(name => asked.get(id(name))));
}
if (!isMainThread) parentPort.on('message', name => {
  const path = fileURLToPath(file(name)), draft = `${path}~${process.pid}.${threadId}`; fs.writeFileSync(draft, zlib.deflateSync(v8.serialize(source(name)[0]()), { level: 1 }));
  fs.renameSync(draft, path); parentPort.postMessage(name);
});
export async function pictures(names) {
  await drawAll(names);
  for (const name of names) if (!loaded.has(name)) loaded.set(name, v8.deserialize(zlib.inflateSync(fs.readFileSync(file(name)), { chunkSize: 1 << 18 })));
  return loaded;
}

// ---- What the game loads ----
const png = (data, width, height) => sharp(data, { raw: { width, height, channels: 4 } }).png({ compressionLevel: 4 }).toBuffer();
function trimmed({ w, h, data }) {               // the part that is not clear: left, top, width, height
  let l = w, t = h, r = 0, b = 0;
  for (let j = 0; j < h; j++) for (let i = 0; i < w; i++) if (data[(j * w + i) * 4 + 3] > 2) { l = Math.min(l, i); r = Math.max(r, i + 1); t = Math.min(t, j); b = j + 1; }
  return [l, t, r - l, b - t];
}
// Where a figure plays in place of a thing, only the room that this takes is looked at.
const hidden = name => { const alive = props.instead(name); return !!alive && !alive.over; };
function coarse(p, k = 8) {
  const w = Math.ceil(p.w / k), h = Math.ceil(p.h / k), data = Buffer.alloc(w * h * 4);
  for (let j = 0, o = 0; j < p.h; j++) for (let i = 0; i < p.w; i++, o += 4) {
    const t = ((j / k | 0) * w + (i / k | 0)) * 4; if (p.data[o + 3] > data[t + 3]) p.data.copy(data, t, o, o + 4);
  }
  return { ...p, w, h, data, scale: k };
}
// The ground as films keep it: brightness for every pixel (Y), colour for every four (U, V), one plane after the other. It looks the same and is far smaller.
function planes(data, w, h) {
  const out = Buffer.alloc(w * h * 1.5); let colour = w * h;
  for (let y = 0; y < h; y += 2) for (let x = 0; x < w; x += 2, colour++) { const k = y * w + x; let r = 0, g = 0, b = 0;
    for (const q of [k, k + 1, k + w, k + w + 1]) { const o = q * 4; r += data[o] / 4; g += data[o + 1] / 4; b += data[o + 2] / 4;
      out[q] = 0.299 * data[o] + 0.587 * data[o + 1] + 0.114 * data[o + 2] + 0.5; }
    out[colour] = 128.5 - 0.1687 * r - 0.3313 * g + 0.5 * b; out[colour + w * h / 4] = 128.5 + 0.5 * r - 0.4187 * g - 0.0813 * b;
  }
  return out;
}
const table = rows => '{\n' + Object.entries(rows).map(([n, v]) => ` "${n}": ${JSON.stringify(v)}`).join(',\n') + '\n}';
export async function build(out, only = []) {
  const record = `${out}/made.json`, made = fs.existsSync(record) ? JSON.parse(fs.readFileSync(record)) : {}, from = Date.now(); let count = 0;
  const wanted = names => !only.length || names.some(n => only.some(o => n == o || n.endsWith('/' + o)));
  async function keep(name, mark, write) {       // writes a file if it is not there as it should be
    const path = `${out}/${name}`; if (made[name] == mark && fs.existsSync(path)) return;
    fs.mkdirSync(path.replace(/[^/]+$/, ''), { recursive: true }); fs.writeFileSync(path, await write()); made[name] = mark; count++;
  }
  async function sheet(title, names) {           // pictures packed into a large one, kept in strips of 512 rows, which open side by side
    const mark = hash(...names, ...names.map(id), names.filter(hidden).join()), frames = {}; if (made[title + '.json'] == mark && fs.existsSync(`${out}/${title}.json`)) return;
    const pics = new Map(await pictures(names)); for (const name of names.filter(hidden)) pics.set(name, coarse(pics.get(name)));
    const packer = new MaxRectsPacker(4096, 4096, 4, { pot: false, square: false, border: 2 });
    packer.addArray([...new Map(names.map(name => [id(name), name])).values()].map(name => { const part = trimmed(pics.get(name));
      return { name, part, width: part[2], height: part[3] }; }));
    const [{ width, height, rects }, more] = packer.bins, data = Buffer.alloc(width * height * 4); if (more) throw Error(`${title} outgrew 4096 x 4096`);
    for (const { name, part: [l, t, w, h], x, y } of rects) { const p = pics.get(name), k = p.scale ?? 1;
      for (let j = 0; j < h; j++) p.data.copy(data, ((y + j) * width + x) * 4, ((t + j) * p.w + l) * 4, ((t + j) * p.w + l + w) * 4);
      frames[id(name)] = { place: [x, y, w, h], at: [p.x + l * k, p.y + t * k], scale: p.scale }; }
    const strips = Array.from({ length: Math.ceil(height / 512) }, (_, n) => data.subarray(n * 512 * width * 4, (n + 1) * 512 * width * 4));
    await Promise.all(strips.map((strip, n) => keep(`${title}_${n}.png`, hash(strip), () => png(strip, width, strip.length / width / 4))));
    for (let n = strips.length; made[`${title}_${n}.png`]; n++) { fs.rmSync(`${out}/${title}_${n}.png`, { force: true }); delete made[`${title}_${n}.png`]; }
    const rows = Object.fromEntries(names.map(n => [n.replace(/^(shadow|street)\//, ''), frames[id(n)]]));
    await keep(title + '.json', mark, () => `{ "size": [${width}, ${height}], "frames": ${table(rows)} }\n`);
  }
  const things = [...new Set([...town, ...Object.values(rooms).flat()].filter(p => p.key).map(p => p.key).concat(traffic))], everyone = [...Object.keys(people), ...Object.keys(animals)];
  const of = (kind, list) => list.map(n => `${kind}/${n}`);
  everyone.push(...prisoners, ...Object.keys(props.cast)); for (const place of [town, ...Object.values(rooms)].flat()) place.alive = props.instead(place.key);
  const [flat, stands] = [true, false].map(lies => things.filter(key => footprint(key).flat == lies));
  const outdoors = new Set([...town.map(p => p.key), ...traffic]), halves = [true, false].map(out => stands.filter(key => outdoors.has(key) == out));   // one sheet would take too long to open
  const sheets = Object.entries({ floor: flat, map: halves[0], offices: halves[1], shadow: of('shadow', stands) }).filter(([, names]) => wanted(names));
  const single = [...of('figure', everyone), ...of('half', Object.keys(people)), ...of('held', Object.keys(held))].filter(n => wanted([n]));
  await drawAll([...sheets.flatMap(([, names]) => names), ...single, ...wanted(['ground']) ? ['ground', 'ground/closed', ...needs(backdrop)] : []]);
  for (const [title, names] of sheets) await sheet(title, names);
  for (const name of single) await keep(name + '.png', id(name), async () => { const { data, w, h } = (await pictures([name])).get(name); return png(data, w, h); });
  if (wanted(['ground'])) await Promise.all(Array.from({ length: 16 }, (_, n) => {       // four in a row, two rows; then the same while the upper lobby is closed
    const w = W / 4, h = H / 2, left = n % 4 * w, top = (n >> 2) % 2 * h, data = Buffer.alloc(w * h * 4);
    const near = backdrop.filter(({ key, a, b }) => Math.abs(a - b - left - w / 2) < w / 2 + 900 && Math.abs((a + b) / 2 - top - h / 2) < h / 2 + 900 &&
      (n < 8 || !key.startsWith('floor/gallery')));
    const land = n < 8 ? 'ground' : 'ground/closed';
    return keep(`ground/${n}.png`, hash(planes + ground(n > 7), JSON.stringify(near), ...needs(near).map(id)), async () => {
      const pics = await pictures([land, ...needs(near)]), all = pics.get(land).data;
      for (let j = 0; j < h; j++) all.copy(data, j * w * 4, ((top + j) * W + left) * 4, ((top + j) * W + left + w) * 4);
      compose(near, pics, data, w, h, left, top);
      return sharp(planes(data, w, h), { raw: { width: w, height: h * 1.5, channels: 1 } }).toColourspace('b-w').png({ compressionLevel: 4 }).toBuffer();
    });
  }));
  for (const name of Object.keys(puppets.rigs).filter(n => wanted([n]))) await keep(`figure/${name}.png`, hash(paper, name), () => puppets.skin(name));
  const state = hash(props.text, ...props.needs.map(id)), rigged = new URL('props-' + state, cache); let played;
  const play = async () => played ??= props.make(await pictures(props.needs));
  if (!fs.existsSync(rigged)) { const { rigs, players } = await play(); fs.writeFileSync(rigged, JSON.stringify({ rigs, players })); }
  const moving = JSON.parse(fs.readFileSync(rigged));
  for (const name of Object.keys(moving.players).filter(n => wanted([n]))) await keep(`figure/${name}.png`, hash(state, name), async () => {
    const { w, h, data } = (await play()).textures[name]; return png(data, w, h);
  });
  const rigs = Object.entries({ ...figures, ...puppets.rigs, ...moving.rigs }).map(([name, { px, sheet, parts, movements, box = drawn[name].box }]) =>
    `"${name}": { "px": ${px}, "box": [${box}], "sheet": [${sheet}], "parts": ${JSON.stringify(parts)}, "movements": ${table(movements)} }`);
  const players = [...everyone.map(n => [n, { rig: model(n).rig, size: size(n) }]), ...Object.keys(puppets.rigs).map(n => [n, { rig: n, size: 1 }]),
    ...Object.entries(moving.players)];
  const list = `{ "figures": ${table(Object.fromEntries(players))},\n"rigs": {\n${rigs.join(',\n')}\n} }\n`;
  await keep('figures.json', hash(list), () => list);
  const listed = async (list, high) => '[\n' + arrange(list, await pictures(things)).map(({ key, name, move, flip, flat, a, b, z, box, seat, off, studio, booth, upper, closed, alive, level }) => {
    const at = (a, b) => [Math.round(a - b), Math.round(high - (a + b) / 2 + z)], [x, y] = at(a, b), [a0, b0, a1, b1] = box;
    const line = flat ? undefined : [...at(a0, b1), ...at(a1, b0)];            // from its left corner on the ground to the right one
    return JSON.stringify({ picture: key, figure: name, alive, move, flip, x, y, line, seat, chair: off && [x - off[0], y - off[1]],
      studio, walls: studio && studios[studio - 1].slice(2).join(''), booth, upper, closed, level });
  }).join(',\n') + '\n]';
  await keep('places.json', hash(JSON.stringify([town, rooms, things.map(footprint)])), async () => `{ "map": ${await listed(town, H)},\n"offices": {\n` +
    (await Promise.all(Object.entries(rooms).map(async ([style, list]) => `"${style}": ${await listed(list, 0)}`))).join(',\n') + '\n} }\n');
  if (wanted(['district'])) await district.build({ keep, sheet, drawAll, pictures, id, hash, trimmed, planes, sharp });
  fs.writeFileSync(record, table(made));
  for (const old of fs.readdirSync(cache).map(f => new URL(f, cache))) if (Date.now() - fs.statSync(old).mtimeMs > 14 * 864e5) fs.rmSync(old);       // two weeks
  console.log(`${count} files written to ${out} in ${((Date.now() - from) / 1000).toFixed(1)} s`);
}
fs.mkdirSync(cache, { recursive: true });
