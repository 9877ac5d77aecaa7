// The district: fifteen houses between a canal, a tram and a market. It is drawn somewhat smaller than it is shown.
import fs from 'fs';
import { arrange } from './city.mjs';
import { F } from './houses.mjs';
import './streets.mjs';
import { model } from './people.mjs';
import { figures } from './figures.mjs';

export const W = 4864, H = 2660, SCALE = 6400 / W, SMALL = { turn: -45, tilt: 30, px: 0.8, map: true };         // the last for windows and lists
const PITCH = 760, A = i => 995 + PITCH * i, B = j => -1817 + PITCH * j;           // back corners of the plots
let seed = 11; const rnd = (from = 0, to = 1) => { seed = (seed * 16807) % 2147483647; return from + (to - from) * seed / 2147483647; };
const pick = list => list[Math.floor(rnd(0, list.length))];

// ---- The plots ----
// Panel, number, what the names of its art begin with, highest level, place in the grid, place of the name plate in the panel, and for each level
// how far off its node the game puts the art.
const left = Array(5).fill([-35, 0]), salon = [[-85, 5], [-85, 5], [0, 5], [-85, 5], [-85, 5]], firm = [...Array(4).fill([-80, 20]), [0, 20]];
export const plots = Object.fromEntries([
  ['restaurant', 1, 'canting', 5, 2, 4, 700, 900], ['library', 2, 'tushuguan', 5, 0, 3, 600, 850], ['hospital', 3, 'yiyuan', 5, 2, 0, 650, 800],
  ['travel', 4, 'lvxingshe', 5, 1, 4, 750, 900, left], ['laboratory', 5, 'shiyanshi', 5, 3, 1, 730, 950],
    ['technical', 6, 'jishushalong0', 5, 1, 1, 800, 700, salon],
  ['newsstand', 7, 'baokan', 5, 3, 3, 450, 580], ['trading', 8, 'jiaoyisuo_0', 5, 2, 3, 620, 900], ['company', 9, 'gongsi_0', 5, 1, 2, 950, 1100, firm],
  ['police', 10, 'paichusuo0', 1, 3, 2, 950, 1100], ['bar', 11, 'dajiuba', 1, 1, 3, 800, 800], ['altar', 12, 'jitan', 1, 0, 2, 700, 850],
  ['recover', 13, 'huishouzhan', 1, 4, 2, 700, 900, [[-35, 5]]], ['game', 14, 'shijieyouxishai', 1, 2, 2, 600, 1100, [[-50, -40]]],
  ['guild', 15, 'shanghui', 5, 2, 1, 800, 700, [[-50, -40]]],
].map(([panel, id, art, top, i, j, x, y, off = []]) => [`panel_${panel}`, { id, art, top, a: A(i), b: B(j), plate: [x, y], off }]));
const drawn = { restaurant: 3, library: 3, hospital: 3, laboratory: 3, newsstand: 3 };                // these never change on the map
const levels = (panel, { top }) => drawn[panel.slice(6)] ? [drawn[panel.slice(6)]] : Array.from({ length: top }, (_, i) => i + 1);
const house = (art, level) => `${art.replace(/_?0$/, '')}/${level}`;

// ---- The ground, drawn along a and b ----
const rect = (a, b, w, d, fill, r = 0, more = '') => `<rect x="${a}" y="${b}" width="${w}" height="${d}" rx="${r}" fill="${fill}" ${more}/>`,
  disc = (a, b, r, fill, more = '') => `<circle cx="${a}" cy="${b}" r="${r}" fill="${fill}" ${more}/>`;
const strip = (way, p, wide, fill, q = -3000, long = 9000, r = 0) => way == 'b' ? rect(p, q, wide, long, fill, r) : rect(q, p, long, wide, fill, r);
const GAP = PITCH - F, WAYS = { canal: A(2) - GAP, tram: A(1) - GAP, park: A(3) - GAP, road: B(2) - GAP, market: B(3) - GAP, lane: B(1) - GAP, back: B(4) - GAP,
  south: B(5) - GAP, west: A(0) - GAP, east: A(4) - GAP, brim: A(5) - GAP };
function road(way, p) {                          // two lanes
  let s = strip(way, p, GAP, '#e3d0ae') + strip(way, p + 34, GAP - 68, '#b7a68c') + strip(way, p + 40, GAP - 80, '#9a95aa');
  for (let q = -3000; q < 6000; q += 120) s += strip(way, p + GAP / 2 - 3, 6, '#d8d4de', q, 64);
  return s;
}
const crossing = (a, b, w, d, along) => { let s = ''; for (let i = 0; i < (along ? w : d) - 14; i += 36) s += along ? rect(a + i, b, 20, d, '#fbf5e6')
  : rect(a, b + i, w, 20, '#fbf5e6'); return s; };
const bridges = [[WAYS.road, GAP, ''], [WAYS.market, GAP, 'url(#market)'], ...[WAYS.lane, WAYS.back, WAYS.south].map(p => [p + 70, GAP - 140, 'url(#planks)'])];
let land;
export const ground = () => land ??= drawGround();
function drawGround() {
  const tile = (id, n, c, d) => `<pattern id="${id}" width="${n}" height="${n}" patternUnits="userSpaceOnUse">
    ${rect(0, 0, n, n, d)}${rect(1, 1, n - 2, n - 2, c)}</pattern>`;
  const stops = (...list) => list.map(([at, c, k]) => `<stop offset="${at}" stop-color="${c}" stop-opacity="${k ?? 1}"/>`).join('');
  const tiles = tile('slabs', 58, '#dfcca8', '#cdb890') + tile('market', 44, '#efd3a0', '#dcb87f') + tile('planks', 30, '#d9a069', '#c28a55');
  const s = `<defs>${tiles}
    <linearGradient id="water" x2="1" y2="0">${stops([0, '#4b9fd0'], [0.5, '#7fd0e4'], [1, '#5db4da'])}</linearGradient></defs>`;
  const { canal, tram, park, road: street, market, lane, back, south, west, east, brim } = WAYS;
  let g = rect(-3000, -3000, 9000, 9000, 'url(#slabs)');
  // green courts where no house stands, and around the plots
  for (let i = -2; i < 7; i++) for (let j = -2; j < 7; j++) g += rect(A(i) - 12, B(j) - 12, F + 24, F + 24, '#c9b58f', 26) + rect(A(i) - 4, B(j) - 4, F + 8,
    F + 8, '#95cb60', 20);
  for (let i = 0; i < 900; i++) { const p = A(Math.floor(rnd(-2, 6))) + rnd(10, F - 10), q = B(Math.floor(rnd(-2, 7))) + rnd(10, F - 10);
    g += disc(p, q, rnd(3, 15), i % 3 ? '#86bf55' : '#aeda78'); }
  // the alley and the promenade under trees
  for (const [way, p] of [['b', park], ['b', west], ['b', east], ['b', brim], ['a', lane], ['a', back], ['a', south]]) g += strip(way, p, GAP,
    '#e3d0ae') + strip(way, p + 20, 76, '#95cb60') + strip(way, p + GAP - 96, 76, '#95cb60') + strip(way, p + 100, GAP - 200, 'url(#market)');
  g += strip('a', market, GAP, 'url(#market)') + strip('a', market + 6, 8, '#cfa66d') + strip('a', market + GAP - 14, 8, '#cfa66d') + strip('a',
    market + GAP / 2 - 20, 40, '#f2b8a0');
  for (let q = -2000; q < 5600; q += 88) g += rect(q, market + GAP / 2 - 12, 24, 24, '#fff0d2', 4, `transform="rotate(45 ${q + 12} ${market + GAP / 2})"`);
  // the tram runs over a lawn
  g += strip('b', tram, GAP, '#e3d0ae') + strip('b', tram + 92, 154, '#8fc65e'); for (const x of [124, 206]) g += strip('b', tram + x - 6, 14,
    '#8d8799') + strip('b', tram + x, 5, '#e6e2ee');
  // the canal: its far wall, water, the edge of the near quay
  g += strip('b', canal, GAP, '#e3d0ae') + strip('b', canal + 60, 34, '#a99a92') + strip('b', canal + 60, 5, '#cfc2b4') + strip('b', canal + 94, 176,
    'url(#water)') + strip('b', canal + 94, 16, '#3f86bb') + strip('b', canal + 268, 12, '#cbbca6');
  for (let q = -2600; q < 4600; q += 46) g += strip('b', canal + 64, 30, '#9a8b86', q, 3);
  for (let i = 0; i < 420; i++) { const q = rnd(-2400, 3600), x = canal + rnd(112, 250), l = rnd(16, 54);
    g += rect(x, q, 4, l, i % 3 ? '#a9e2ee' : '#ffd98a', 2, 'opacity=".75"'); }
  g += road('a', street);
  // bridges: the roads go on, their near side shows with its arch
  for (const [p, wide, fill] of bridges) {
    if (fill) g += rect(canal + 56, p, 226, wide, fill);
    g += rect(canal + 94, p + wide, 176, 26, '#b9a79c') + rect(canal + 94, p + wide, 176, 6,
      '#ddcfc0') + `<path d="M${canal + 116},${p + wide + 26} q66,-30 132,0z" fill="#2f6d9f"/>` + rect(canal + 94, p + wide + 26, 176, 34, '#2f6d9f', 0,
      'opacity=".35"');
  }
  // crossings
  g += rect(tram, street + 34, GAP, GAP - 68, '#9a95aa'); for (const x of [124, 206]) g += rect(tram + x, street, 5, GAP, '#e6e2ee') + rect(tram + x, market, 5,
    GAP, '#e6e2ee');
  for (const p of [tram - 66, tram + GAP + 12, canal - 66, canal + GAP + 12, park - 66, park + GAP + 12]) g += crossing(p, street + 44, 54, GAP - 88);
  // squares: the fountain, the wheel, a pond
  for (const [a, b, r] of squares) g += disc(a, b, r + 14, '#d9bd93') + disc(a, b, r, '#f2dcb0') + disc(a, b, r * 0.8, '#e2bf88') + disc(a, b, r * 0.76,
    '#f6e4c0');
  const land = `<g transform="matrix(1 .5 -1 .5 0 0)">${g}</g>`;
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${W}" height="${H}">${s}${land}</svg>`;
}

// ---- What stands where: district.txt ----
// Nothing of one street stands in the middle of another, or in a fountain. The market goes on across alleys.
const across = ['canal', 'tram', 'park', 'west', 'east', 'brim'];
function free(way, key, a, b) {
  const fountain = list.find(p => /^spray/.test(p.key) && Math.hypot(p.a - a, p.b - b) < (/large/.test(p.key) ? 170 : 110));
    if (fountain) return /^spray/.test(key);
  if (!(way in WAYS)) return true;
  const someone = /[+-][ab]$/.test(key), room = someone ? -34 : 16, blocks = w => someone ? w == 'road' || w == 'canal' && way != 'road' && way != 'market'
    : way != 'market' || w == 'canal' || w == 'tram';
  return Object.keys(WAYS).filter(w => across.includes(w) != across.includes(way) && blocks(w)).every(w => { const q = (across.includes(w) ? a : b) - WAYS[w];
    return q < -room || q > GAP + room; });
}
const list = [], squares = []; let origin = [0, 0], street;
const crowd = `Tourist Artist Farmer Student Dancer Grandmother Reporter Musician Designer Panda Writer Sailor Fan Baker Coder Robot Singer Magician Athlete Bunny Producer Fairy
  Postman Streamer Cowboy Intern Professor Surfer Animator Alien Gardener Pilot Tester Princess Explorer Clown Chef Rocker Detective Elf`.split(/\s+/); let met = 0;
function someone(key, a, b, z) {
  const [, , name = crowd[met++ % crowd.length], move, way] = key.match(/^((.+):)?(\w+)([+-][ab])$/), { rig } = model(name),
    full = `${way[0] == '+' ? 'front' : 'back'}_${move}`;
  list.push({ name, rig, move: figures[rig].movements[move] ? move : full, flip: way == '+a' || way == '-b', time: rnd(0, 200), a, b, z });
}
const greens = ['leaf', 'grove', 'grass', 'leaf', 'blossom', 'lilac'];
const orders = {
  at: way => { street = way; origin = !(way in WAYS) ? [0, 0] : across.includes(way) ? [WAYS[way], 0] : [0, WAYS[way]]; },
  plot: (i, j) => { street = ''; origin = [A(+i), B(+j)]; },
  square: (a, b, r) => squares.push([origin[0] + +a, origin[1] + +b, +r]),
  woods: (a0, b0, a1, b1, n) => { for (let i = 0, got = []; i < n * 8 && got.length < n; i++) { const a = rnd(+a0, +a1), b = rnd(+b0, +b1);
    if (got.some(g => Math.hypot(g[0] - a, g[1] - b) < 92)) continue;
    got.push([a, b]); list.push({ key: pick([`elm/${pick(greens)}`, `poplar/${pick(['grove', 'grass', 'leaf'])}`, 'spruce', `bush/${pick(greens)}`]),
      a: origin[0] + a, b: origin[1] + b, z: 0 }); } },
};
function row(text) { const [from, to = from, step = 1] = text.split(':').map(Number), all = []; for (let v = from; v <= to; v += step) all.push(v); return all;
  }
for (const item of fs.readFileSync(new URL('./district.txt', import.meta.url), 'utf8').replace(/^#.*/gm, '').split(/\s*[,\n]\s*/).filter(Boolean)) {
  const [key, ...more] = item.split(' '); if (orders[key]) { orders[key](...more); continue; }
  const [a0, b0] = origin, z = +(more[2] ?? 0), keys = key.split('|'); let n = 0;
  for (const a of row(more[0])) for (const b of row(more[1])) { const x = a0 + a - (b0 + b), y = (a0 + a + b0 + b) / 2;
    if (x < -160 || x > W + 160 || y < -40 || y > H + 200) continue;
    const one = keys[n++ % keys.length]; if (!free(street, one, a0 + a, b0 + b)) continue;
    /[+-][ab]$/.test(one) ? someone(one, a0 + a, b0 + b, z) : list.push({ key: one, a: a0 + a, b: b0 + b, z }); }
}
// The houses take their turn among the rest.
export const places = [...list, ...Object.entries(plots).map(([plot, p]) => ({ plot, key: house(p.art, levels(plot, p).at(-1)), a: p.a, b: p.b, z: 0 }))];
const moving = ['auto*/coral', 'auto*/sun/taxi', 'auto*/mint', 'auto*/azure/van', 'auto*/sun/taxi/rear', 'auto*/milk/mini/rear', 'auto*/lilac/mini/rear',
  'tram/coral', 'tram/sun', 'tram/teal/rear', 'tram/coral/rear', 'barge/coral', 'barge/teal', 'barge/honey', 'barge/azure',
  'wheel/front', ...['coral', 'sun', 'mint', 'azure', 'pink'].map(c => `gondola/${c}`)];
export const things = [...new Set([...list.filter(p => p.key).map(p => p.key), ...moving])];

// ---- What the game loads ----
// A picture with its shadow, which is half as large, on a canvas for both.
export function pale(pic) {                      // the houses are what counts: what stands in the streets steps back
  for (let k = 0; k < pic.data.length; k++) if (k % 4 < 3) pic.data[k] += ([214, 214, 196][k % 4] - pic.data[k]) * 0.2;
  return pic;
}
export function shaded(pic, dark) {
  const l = Math.min(pic.x, dark.x), t = Math.min(pic.y, dark.y), w = Math.max(pic.x + pic.w, dark.x + dark.w * 2) - l,
    h = Math.max(pic.y + pic.h, dark.y + dark.h * 2) - t, data = Buffer.alloc(w * h * 4), from = dark.data;
  for (let j = 0; j < dark.h * 2 - 2; j++) for (let i = 0; i < dark.w * 2 - 2; i++) {
    const k = ((j >> 1) * dark.w + (i >> 1)) * 4, next = i % 2 * 4, under = j % 2 * dark.w * 4;
    const much = (from[k + 3] + from[k + 3 + next] + from[k + 3 + under] + from[k + 3 + next + under]) / 4;
    data.set([from[k], from[k + 1], from[k + 2], much], ((j + dark.y - t) * w + i + dark.x - l) * 4);
  }
  for (let j = 0; j < pic.h; j++) for (let i = 0; i < pic.w; i++) {
    const s = (j * pic.w + i) * 4, o = ((j + pic.y - t) * w + i + pic.x - l) * 4, a = pic.data[s + 3] / 255, b = data[o + 3] / 255 * (1 - a); if (!a) continue;
    for (let m = 0; m < 3; m++) data[o + m] = (pic.data[s + m] * a + data[o + m] * b) / (a + b);
    data[o + 3] = (a + b) * 255;
  }
  return { w, h, x: l, y: t, data };
}
// The files in district/, by the names the map's table knows, and their recipes.
const steps = (name, recipe) => [1, 2, 3, 4].map(n => [`${name}_${n}`, `${recipe}/${n}`]);
const art = Object.fromEntries([...Object.entries(plots).flatMap(([panel, p]) => levels(panel, p).map(n => [p.art + n, house(p.art, n)])),
  ['floor', 'ground_floor'], ['wall', 'hoarding'], ...['event_1', 'event_2', 'done_01', 'done_02'].map(name => [name, name]),
  ...steps('wajueji', 'wajueji'), ...steps('penquan02', 'spray/large'), ...steps('penquan33', 'spray/small')]);

// Everything in points of the map, 6400 x 3500, y up. `frames`: the room of each file, [left, bottom, width, height] from the back corner of its plot.
const at = (a, b, z = 0) => [(a - b) * SCALE, (H - (a + b) / 2 + z) * SCALE], round = list => list.map(v => Math.round(v * 10) / 10);
function table(pic, frames) {
  const wet = p => /^spray/.test(p.key), large = p => /large/.test(p.key), small = ['zone_fountain_fish_1', 'zone_fountain_fish_2'];
  const fountains = list.filter(wet).map(p => ({ name: large(p) ? 'pengquan_big' : small.shift(), art: large(p) ? 'penquan02' : 'penquan33',
    at: round(at(p.a, p.b)) }));
  const map = arrange(places.filter(p => !wet(p)).map(p => ({ ...p })), pic).map(({ key, plot, name, move, flip, flat, a, b, z, box: [a0, b0, a1, b1] }) => {
    const [x, y] = at(a, b, z).map(Math.round), line = flat ? undefined : [...at(a0, b1), ...at(a1, b0)].map(Math.round);
    return { picture: plot ? undefined : key, figure: name, plot, move, flip, x, y, line };
  });
  const panels = Object.fromEntries(Object.entries(plots).map(([panel, { id, art, top, a, b, plate, off }]) => {
    const w = plate[0] * 2, h = plate[1] + 130, floor = F * SCALE, [x, y] = at(a, b), mid = w / 2 - (/altar|game/.test(panel) ? 0 : 60);
    const [, foot, , tall] = frames[art + (levels(panel, { top })[3] ?? levels(panel, { top })[0])],
      back = Math.round(plate[1] - 30 - foot - tall);                          // the plate hangs over the roof
    const rooms = levels(panel, { top }).map(n => { const [l, t, wide, high] = frames[art + n], offset = off[n - 1] ?? [0, 0];
      return [`panel_${n}`, { picture: art + n, box: round([mid + l - offset[0], back + t - offset[1], wide, high]), offset }]; });
    return [panel, { id, box: round([x - mid, y - back, w, h]), back: [mid, back], floor: round([mid - floor, back - floor, floor * 2, floor]), plate,
      bar: [w / 2 + 10, h / 2 + 500], closed: [750, 850], levels: Object.fromEntries(rooms) }];
  }));
  // where one walks, drives and sails: from one end to the other; who comes the other way keeps to the second line
  const line = (way, p) => [-700, 5400].flatMap(q => round(across.includes(way) ? at(WAYS[way] + p, q - 2400) : at(q, WAYS[way] + p)));
  const paths = { road: [40, 300], tram: [66, 262], canal: [34, 318], market: [160, 240] }, walk = Object.keys(WAYS).flatMap(way => (paths[way] ?? [150,
    190]).map(p => line(way, p)));
  return { scale: SCALE, fountains, panels, map, ways: { walk, auto: [line('road', 236), line('road', 104)], tram: [line('tram', 165)],
    barge: [line('canal', 182)] } };
}
// The layout the map begins with: panels with their empty plots, and room for each level. The game adds the ground and the streets.
function layout({ panels, fountains }, frames) {
  const node = (name, [x, y, w, h], nodes, more) => ({ is: 'node', name, at: [x, y], size: [w, h], anchor: [0, 0], ...more, nodes });
  const sprite = (name, file, [x, y], more) => { const [l, t, w, h] = frames[file];
    return { is: 'sprite', name, picture: `district/${file}.png`, at: [x, y], size: round([w, h]), anchor: [-l / w, -t / h], ...more }; };
  const text = (name, x, y, font, edge) => ({ is: 'label', name, at: [x, y], size: [620, font * 1.5], font, outline: [edge, font / 10], text: ' ' });
  const plots = Object.entries(panels).map(([panel, { box: [x, y, w, h], back: [a, b], floor, levels }]) => {
    const whole = [0, 0, w, h], middle = floor[1] + floor[3] / 2, [[first, { picture }]] = Object.entries(levels);
    const empty = node('panel_0', whole, [node('img_floor', floor, [sprite('img', 'floor', [floor[2] / 2, floor[3]])]), sprite('img_wall', 'wall', [a, b]),
      node('img_build_anim', [a, 0, 10, 10]), text('name', a, b + 124, 56, '#4d2a10'), { is: 'sprite', name: 'des_bg', picture: '#zone/open_bg',
        at: [a, b + 40], size: [460, 84] },
      text('txt_des', a, b + 44, 40, '#1c4a2a')]);
    return node(panel, [x + w / 2, y + middle, w, h], drawn[panel.slice(6)] ? [sprite(first, picture, [a, b])] : [empty,
      ...Object.entries(levels).map(([name, { box }]) => node(name, box, [], { hidden: true })),
      ...['event_1', 'event_2'].map(name => sprite(name, name, [a, b], { hidden: true }))], { anchor: [0.5, middle / h] });
  });
  const whole = [0, 0, 6400, 3500], water = fountains.map(({ name, art, at }) => sprite(name, `${art}_1`, at));
  const plate = { is: 'sprite', name: 'name', picture: '#zone/name', size: [300, 104], hidden: true,
    nodes: [{ is: 'label', name: 'txt_name', font: 56, text: ' ', at: ['50%', '50%+4'], size: ['100%', 70] }] };
  return { size: ['100%', '100%'], nodes: [plate, node('panel_build', whole,
    [node('panel_decorate_down', whole, []), node('panel_decorate_up', whole, water), node('panel_studio', whole, plots)])] };
}
// The sheets of what stands in the streets, a file for each house, the ground, and what is where.
export async function build({ keep, sheet, drawAll, pictures, id, hash, trimmed, planes, sharp }) {
  const lit = things.map(n => 'street/' + n), dark = things.map(n => 'shadow/' + n), files = Object.entries(art).map(([file, name]) => [file, 'lot/' + name]);
  await drawAll(['district', ...files.map(([, name]) => name), ...lit, ...dark]);
  await sheet('district', lit); await sheet('district_shadow', dark);
  const open = async name => (await pictures([name])).get(name);
  for (const [file, name] of files) await keep(`district/${file}.png`, id(name), async () => {
    const p = await open(name), [left, top, width, height] = trimmed(p);
    return sharp(p.data, { raw: { width: p.w, height: p.h, channels: 4 } }).extract({ left, top, width, height }).png({ compressionLevel: 4 }).toBuffer();
  });
  // Boats pass below the bridges: these are cut from the ground, to lie above them.
  const decks = bridges.map(([p, wide]) => { const [a0, a1, b0, b1] = [WAYS.canal + 60, WAYS.canal + 282, p, p + wide + 24];
    const x = Math.max(0, Math.floor(a0 - b1)), y = Math.max(0, Math.floor((a0 + b0) / 2));
    return { a0, a1, b0, b1, x, y, w: Math.min(W, Math.ceil(a1 - b0)) - x, h: Math.min(H, Math.ceil((a1 + b1) / 2)) - y }; });
  for (const [n, { a0, a1, b0, b1, x, y, w, h }] of decks.entries()) await keep(`district/bridge_${n}.png`, hash(planes + ground()), async () => {
    const all = (await open('district')).data, data = Buffer.alloc(w * h * 4);
    for (let j = 0; j < h; j++) for (let i = 0; i < w; i++) { const a = y + j + (x + i) / 2, b = y + j - (x + i) / 2;
      if (a > a0 && a < a1 && b > b0 && b < b1) all.copy(data, (j * w + i) * 4, ((y + j) * W + x + i) * 4, ((y + j) * W + x + i + 1) * 4); }
    return sharp(data, { raw: { width: w, height: h, channels: 4 } }).png({ compressionLevel: 4 }).toBuffer();
  });
  const mark = hash(table + layout + JSON.stringify([places, plots, decks]), ...[...files.map(([, name]) => name), ...lit].map(id)); let made;
  async function tell() {
    const frames = {};
    for (const [file, name] of files) { const p = await open(name), [l, t, w, h] = trimmed(p); frames[file] = round([p.x + l, -(p.y + t + h), w,
      h].map(v => v * SCALE)); }
    for (const [n, { x, y, w, h }] of decks.entries()) frames[`bridge_${n}`] = round([x, H - y - h, w, h].map(v => v * SCALE));
    const pics = await pictures([...lit, ...files.map(([, name]) => name)]);
    return { ...table({ get: key => pics.get('street/' + key) ?? pics.get('lot/' + key) }, frames), frames };
  }
  const lines = value => JSON.stringify(value, null, 1).replace(/\n {3,}/g, ' ');
  await keep('district/places.json', mark, async () => lines(made ??= await tell()));
  await keep('layout/ZoneScene.json', mark, async () => { made ??= await tell(); return lines(layout(made, made.frames)); });
  await Promise.all(Array.from({ length: 8 }, (_, n) => keep(`district/ground_${n}.png`, hash(planes + ground()), async () => {       // four in a row, two rows
    const w = W / 4, h = H / 2, data = Buffer.alloc(w * h * 4), all = (await open('district')).data;
    for (let j = 0, from = (n >> 2) * h * W + n % 4 * w; j < h; j++) all.copy(data, j * w * 4, (from + j * W) * 4, (from + j * W + w) * 4);
    return sharp(planes(data, w, h), { raw: { width: w, height: h * 1.5, channels: 1 } }).toColourspace('b-w').png({ compressionLevel: 4 }).toBuffer();
  })));
}
