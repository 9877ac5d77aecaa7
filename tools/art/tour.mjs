// The journey round the world: tour.txt becomes a picture and a layout for each country, and the map of them all.
import fs from 'fs';
import os from 'os';
import { createHash } from 'crypto';
import { Worker, isMainThread, parentPort, workerData } from 'worker_threads';
import sharp from 'sharp';
import { pictures } from './art.mjs';
import { shape, model, cover, noise, ocean } from './land.mjs';
import { DARK } from './solid.mjs';
import { scenes, scene, used } from './stages.mjs';

const W = 900, H = 560, FINE = 2, number = v => isNaN(v) ? v : +v;
// What the ground of a country looks like, and how it is shaped.
const climates = {
  alps: { grass: 'grass', other: '#9ad67f', soil: 'wood', rock: 'haze', snow: 62 },
  maple: { grass: '#b9cf6a', other: '#d3cf72', soil: 'brick', rock: 'steel', snow: 70 },
  birch: { grass: '#e9f1f7', other: 'white', soil: 'haze', sand: 'cloud', rock: 'steel', path: 'sand', water: 'azure', snow: 40 },
  outback: { grass: '#ee9d62', other: '#f3b273', soil: 'brick', sand: 'cream', rock: 'salmon', band: true, path: 'butter', shore: '#c9c872' },
  volcano: { grass: 'leaf', other: 'grass', soil: 'slate', sand: 'stone', rock: 'stone', path: 'cream', crater: 96, fire: 86 },
  harbour: { grass: 'mint', other: 'grass', soil: 'stone', sand: 'chalk', rock: 'sea', path: 'cloud' },
  lanterns: { grass: 'meadow', other: '#f4c9d2', soil: 'bark', rock: 'iris', snow: 78, path: 'shell' },
  jungle: { grass: 'grove', other: 'leaf', soil: 'brown', sand: 'butter', rock: 'pine', path: 'peach', water: 'teal' },
  bakery: { grass: '#c5d86a', other: 'lemon', soil: 'wood', rock: 'meadow', path: 'cream' },
  terraces: { grass: 'meadow', other: 'grass', soil: 'moss', rock: 'lime', steps: 13, band: true, path: 'ivory' },
  finish: { grass: '#a8d88a', other: 'straw', soil: 'salmon', sand: 'cream', rock: 'apricot', band: true, path: 'milk' },
};

const [afloat, ...texts] = fs.readFileSync(new URL('./tour.txt', import.meta.url), 'utf8').replace(/^#.*/gm, '').split(/^= /m);
export const countries = texts.map((text, n) => {
  const [head, ...lines] = text.trim().split('\n'), [name, climate, seed] = head.split(' '), own = { name, n: n + 1, climate, seed: +seed, text, city: [],
    wood: [],
    put: [] };
  for (const line of lines.filter(Boolean)) { const [kind, ...rest] = line.split(' '),
    list = rest.join(' ').split(/,\s*/).map(item => item.split(' ').map(number));
    own[kind] = own[kind]?.push ? own[kind].concat(list) : kind == 'river' ? list[0] : kind == 'world' ? list[0] : list.flat(); }
  own.road = [own.city.flatMap(([x, y]) => [x, y])]; own.square = own.city;
  return own;
});
const land = c => shape({ ...climates[c.climate], ...c });
const blocks = [[[-30, -25], [22, -31, '*'], [-70, -10, '*'], [66, -16]], [[-38, -21, '*'], [4, -37], [46, -25, '*'], [-76, -2]],
  [[-24, -30], [19, -23, '*'], [60, -31], [-64, -24, '*'], [-6, -52, '*']]];                 // how houses stand around a square
const key = name => name.startsWith?.('tour/') ? name : 'tour/' + name;

const chances = seed => (from, to) => from + (to - from) * (seed = seed * 16807 % 2147483647) / 2147483647;
// Everything that stands in a country, from the back to the front: [key, x, y].
function things(c, at) {
  const list = [], free = (x, y, r) => list.every(([, u, v, , q = 15]) => Math.hypot(x - u, (y - v) * 2) > r + q);
  c.city.forEach(([x, y, house, right, left], i) => {
    for (const [name, dx, dy, turned = ''] of [[right, 45, 3], [left, -46, 5], ...blocks[(i + c.seed) % 3].map(place => [house, ...place])])
      if (name) list.push([key(name).replace('tour', 'tour' + turned), x + dx, y + dy, 0, 20]);
  });
  for (const [name, x, y] of c.put) list.push([key(name), x, y, 0, 16]);
  const chance = chances(c.seed * 77 + 5);
  for (const [name, many, cx = W / 2, cy = H / 2, rx = W / 2, ry = H / 2] of c.wood) for (let got = 0, tries = 0; got < many && tries < many * 30; tries++) {
    const x = chance(cx - rx, cx + rx), y = chance(cy - ry, cy + ry), p = at(x, y);
    if (p.coast < 15 || p.wet > -11 || p.way < 17 || p.up > 42 || noise(x / 60, y / 30, c.seed + name.length) < 0.42 || !free(x, y,
      4) || c.city.some(([u, v]) => Math.abs(x - u) < 52 && y > v - 4 && y < v + 34)) continue;
    list.push([key(name), x, y, 0, 9]); got++;
  }
  return list.sort((p, q) => p[2] - q[2]);
}
// Puts pictures of things on a model of the land, first all their shadows. What lies in front of them hides them.
function stand(ground, list, pics) {
  const { w, h, data, depth, high } = ground;
  const each = (p, x, y, k, far, lay) => { const left = Math.round(x * FINE + p.x), top = Math.round((y - high(x, y)) * FINE + p.y);
    for (let j = Math.max(0, -top); j < Math.min(p.h * k, h - top); j++) for (let i = Math.max(0, -left); i < Math.min(p.w * k, w - left); i++) {
      const t = (j + top) * w + i + left; if (depth[t] < far) lay(t * 4, (Math.floor(j / k) * p.w + Math.floor(i / k)) * 4, i % k, j % k); } };
  const over = (t, c, s, much) => { const rest = data[t + 3] / 255 * (1 - much), all = much + rest; if (much <= 0) return;
    for (let q = 0; q < 3; q++) data[t + q] = (c[s + q] * much + data[t + q] * rest) / all; data[t + 3] = all * 255; };
  for (const [name, x, y] of list) { const p = pics.get('shadow/' + name), at = (s, i) => p.data[s + 3 + i] ?? 0, down = p.w * 4;
    each(p, x, y, 2, 1e9, (t, s, i, j) => over(t, DARK, 0, (at(s, 0) + at(s, i * 4) + at(s, j * down) + at(s, i * 4 + j * down)) / 1020 * 0.95 - 0.05)); }
  for (const [name, x, y] of list) { const p = pics.get(name); each(p, x, y, 1, y + 14, (t, s) => over(t, p.data, s, p.data[s + 3] / 255)); }
}
async function smooth(at, tint, w, h, below) {          // drawn finer than it is kept: soft edges
  const m = model(at, tint, w, h, 3, below), width = w * FINE, height = h * FINE, depth = new Float32Array(width * height);
  for (let j = 0; j < height; j++) for (let i = 0; i < width;
    i++) depth[j * width + i] = m.depth[Math.floor((j + 0.5) * 1.5) * m.w + Math.floor((i + 0.5) * 1.5)];
  const data = await sharp(m.data, { raw: { width: m.w, height: m.h, channels: 4 } }).resize(width, height, { kernel: 'cubic' }).raw().toBuffer();
  return { ...m, w: width, h: height, data, depth };
}
const needs = list => [...new Set(list.flatMap(([name]) => [name, 'shadow/' + name]))];

// On the map of the world every country is an island, with what it is known for; the sea around it melts away.
const SMALL = 0.265, STEEP = 1.35, ISLE = [296, 196, 148, 112], tree = (c, i) => 'tour/small/52/' + key(c.wood[i % c.wood.length][0]);
const known = c => [...c.world.slice(4).map(key), ...c.wood.map((_, i) => tree(c, i))].map(name => [name]);
async function island(c) {
  const [w, h, cx, cy] = ISLE, own = land(c), skin = cover({ ...climates[c.climate], seed: c.seed });
  const at = (x, y) => { const p = own((x - cx) / SMALL + W / 2, (y - cy) / SMALL + H / 2); return { ...p, high: p.high * SMALL * STEEP, coast: p.coast * SMALL,
    way: 99 }; };
  const tint = (x, y, high, coast, wet, way, up, light) => coast > 0 ? skin(x * 2, y * 2, high / SMALL / STEEP, coast / SMALL * 0.7, wet, way, up, light) :
    [...ocean(x, y, coast), 255 * Math.max(0, Math.min(1, (coast + 36) / 28, x / 12, (w - x) / 12, (h - y) / 12))];
  const list = c.world.slice(4).map((name, i) => [key(name), cx + [-4, 50, -52][i], cy + [2, 12, 10][i]]), chance = chances(c.seed * 31 + 3);
  for (let i = 0, got = 0; i < 200 && got < 16; i++) { const x = chance(14, w - 14), y = chance(cy - 74, cy + 74), p = at(Math.round(x), Math.round(y));
    if (p.coast > 5 && p.up < 30 && p.wet < -9 && list.every(([, a, b]) => Math.hypot(x - a, (y - b) * 2) > 16)) list.push([tree(c, got++), x, y]); }
  const ground = await smooth(at, tint, w, h, 60);
  stand(ground, list.sort((p, q) => p[2] - q[2]), await pictures(needs(list)));
  return ground;
}
async function country(c) {
  const at = land(c), list = things(c, at), ground = await smooth(at, cover({ ...climates[c.climate], seed: c.seed }), W, H);
  stand(ground, list, await pictures(needs(list)));
  return { ...ground, cities: c.city.map(([x, y]) => [x, Math.round(H - y + ground.high(x, y)) + 29]) };
}
const photo = { quality: 92, chromaSubsampling: '4:4:4' };

// ---- What the game loads: tour/<name>.jpg, and a layout for each country, in which the markers stand where its cities are ----
const layout = (c, cities) => `{ "size": [${W}, ${H}], "nodes": [
  { "is": "sprite", "name": "ground", "picture": "tour/${c.name}.jpg", "size": [${W}, ${H}], "at": [${W / 2}, ${H / 2}] },
  { "is": "sky", "size": [${W}, ${H}], "at": [${W / 2}, ${H / 2}] },
  { "name": "map", "size": [${W}, ${H}], "at": [${W / 2}, ${H / 2}], "nodes": [
${cities.map(([x, y], i) => `    { "is": "city_marker", "name": "node_${i + 1}", "at": [${x}, ${y}] }`).join(',\n')} ] } ] }\n`;
// Both ways up: places from the middle, lying and standing. Dots lead from one country to the next, as far as there is sea.
const from = (...at) => '[' + at.map(v => `"50%${v < 0 ? '' : '+'}${+v.toFixed(1)}"`) + ']', seats = countries.map(({ world: [x, y, u, v] }) =>
  [[x - 480, 320 - y], [u - 320, 480 - v]]);
const lands = countries.map(land), dry = (x, y, way, room) => seats.some((seat, i) => lands[i]((x - seat[way][0]) / SMALL + W / 2,
  (seat[way][1] - y) / SMALL + H / 2).coast * SMALL > -room);
const sprite = (picture, [a, b], room) => { const [lying, standing] = [dry(...a, 0, room), dry(...b, 1, room)];
  return lying && standing ? [] : `  { "is": "sprite", "picture": "#GameContest/${picture}", "at": ${from(...a)}, "hidden": ${lying}, "tall": { "at": ${from(...b)}, "hidden": ${standing} } }`; };
function map() {
  const dots = seats.slice(1).flatMap((to, i) => Array.from({ length: 26 }, (_, k) => sprite('dot',
    to.map(([x, y], way) => { const [u, v] = seats[i][way], n = Math.hypot(x - u, y - v) / 13, t = Math.min(1, (k + 1) / n);
    return [u + (x - u) * t, v + (y - v) * t + 8 * Math.sin(t * Math.PI)]; }), 8)).flat());
  const ships = afloat.trim().replace('sea ', '').split(/,\s*/).map(item => item.split(' ').map(number)).flatMap(([name, x, y]) =>
    sprite(name, [[x - 700, 320 - y], [y * 0.95 - 300, 700 - x]], 22));
  const chance = chances(11), waves = Array.from({ length: 70 }, () => { const at = [chance(-690, 690), chance(-690, 690)];
    return `  { "is": "sprite", "picture": "#GameContest/wave", "at": ${from(...at)} }`; });
  return `{ "size": ["100%", "100%"], "at": ["50%", "50%"], "nodes": [
  { "is": "ground", "picture": "tour/sea.jpg", "size": ["100%>1400", "100%>1400"], "at": ["50%", "50%"] },
${[...waves, ...dots, ...ships].join(',\n')},
${countries.map(({ name }, i) => `  { "is": "sprite", "picture": "tour/island_${name}.png", "size": [${ISLE[0]}, ${ISLE[1]}], "at": ${from(seats[i][0][0], seats[i][0][1] + ISLE[3] - ISLE[1] / 2)}, ` +
    `"tall": { "at": ${from(seats[i][1][0], seats[i][1][1] + ISLE[3] - ISLE[1] / 2)} } }`).join(',\n')},
  { "is": "sky", "size": ["100%", "100%"], "at": ["50%", "50%"] },
${seats.map(([a, b], i) => `  { "is": "country_flag", "name": "flag_bg${i + 1}", "at": ${from(...a)}, "tall": { "at": ${from(...b)} } }`).join(',\n')} ] }\n`;
}
async function stage(s, out) {                    // its ground, and each layer cut to what it shows
  const pics = await pictures(used), rows = [];
  for (const [i, [layer, list]] of s.layers.entries()) {
    const { w, h, data } = scene(s, list, pics, !i), name = i ? `${s.name}_${layer}.png` : s.name + '.jpg'; let [l, t, r, b] = i ? [w, h, 0, 0] : [0, 0, w, h];
    if (i) for (let y = 0; y < h; y++) for (let x = 0; x < w; x++) if (data[(y * w + x) * 4 + 3] > 2) { l = Math.min(l, x); r = Math.max(r, x + 1);
      t = Math.min(t, y); b = y + 1; }
    const cut = sharp(data, { raw: { width: w, height: h, channels: 4 } }).extract({ left: l, top: t, width: r - l, height: b - t });
    await (i ? cut.png({ compressionLevel: 6 }) : cut.removeAlpha().jpeg(photo)).toFile(`${out}/tour/${name}`);
    rows.push(`  { "is": "sprite", "name": "${layer}", "picture": "tour/${name}", ` +
      `"size": [${(r - l) / 2}, ${(b - t) / 2}], "at": [${(l + r) / 4}, ${s.h - (t + b) / 4}]${/\d/.test(layer) ? ', "hidden": true' : ''} }`);
  }
  fs.writeFileSync(`${out}/layout/template/scene_${s.name}.json`, `{ "size": [${s.w}, ${s.h}], "nodes": [\n${rows.join(',\n')} ] }\n`);
}
const raw = ({ w, h, data }) => sharp(data, { raw: { width: w, height: h, channels: 4 } });
const draw = async (name, out) => {
  const own = scenes.find(s => s.name == name); if (own) return stage(own, out);
  const c = countries.find(one => one.name == name), whole = await country(c);
  await raw(whole).removeAlpha().jpeg(photo).toFile(`${out}/tour/${name}.jpg`);
  await raw(await island(c)).png({ compressionLevel: 6 }).toFile(`${out}/tour/island_${name}.png`);
  fs.writeFileSync(`${out}/layout/${name}.json`, layout(c, whole.cities));
};
if (!isMainThread && workerData?.tour) { for (const name of workerData.tour) await draw(name, workerData.out); parentPort.postMessage('done'); }

export async function build(out) {
  const record = `${out}/tour/made.json`, made = fs.existsSync(record) ? JSON.parse(fs.readFileSync(record)) : {}, from = Date.now();
  const common = ['tour', 'land', 'miniatures', 'stages', 'solid', 'colours', 'things'].map(n => fs.readFileSync(new URL(`./${n}.mjs`,
    import.meta.url))).join();
  const mark = name => createHash('sha1').update(common + [...countries, ...scenes].find(c => c.name == name).text).digest('hex');
  const todo = [...scenes, ...countries].map(c => c.name).filter(name =>
    made[name] != mark(name) || !fs.existsSync(`${out}/tour/${name}.jpg`)), count = todo.length; if (!count) return;
  for (const folder of ['tour', 'layout/template']) fs.mkdirSync(`${out}/${folder}`, { recursive: true });
  fs.writeFileSync(`${out}/layout/template/tour_map.json`, map());
  const sea = Buffer.alloc(700 * 700 * 4); for (let k = 0; k < 700 * 700; k++) sea.set([...ocean(k % 700 * 2, Math.floor(k / 700) * 2, -99, true), 255], k * 4);
  await raw({ w: 700, h: 700, data: sea }).removeAlpha().jpeg(photo).toFile(`${out}/tour/sea.jpg`);
  await pictures([...used, ...needs([...countries.flatMap(c => [...things(c, land(c)), ...known(c)])])]);
  const hands = Math.min(os.cpus().length, count);
  await Promise.all(Array.from({ length: hands }, (_, k) => new Promise((end, fail) => {
    const worker = new Worker(new URL(import.meta.url), { workerData: { out, tour: todo.filter((_, i) => i % hands == k) } });
    worker.on('message', () => { worker.terminate(); end(); }); worker.on('error', fail); })));
  for (const name of todo) made[name] = mark(name);
  fs.writeFileSync(record, JSON.stringify(made));
  console.log(`tour: ${count} maps and scenes in ${((Date.now() - from) / 1000).toFixed(1)} s`);
}
