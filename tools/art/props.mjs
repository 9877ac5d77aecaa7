// Things that move: solid shapes on joints. What there is stands in props/, a file for each kind of place; joints.mjs helps to tell it.
//
// `parts` from back to front, each a list of shapes as the map has them, told from where the thing stands. What turns has a joint, and perhaps a part
// that carries it: `hinge([a, b, z], shapes, 'arm')`. `film(n, hold, t => shapes)` shows n pictures in turn, each for so many frames
// (`coarse`: with fewer pixels, for what is soft). `views` instead
// of `parts`: several looks, one for each movement that names it. `skins`: several things with the same joints.
// `moves` say what the parts do: 'time x y turn width height, ...', 60 frames a second, y up; `all` moves a thing as one piece.
// `instead`: which still things of the map it takes the place of while the game plays.
import fs from 'fs';
import { MaxRectsPacker } from 'maxrects-packer/dist/maxrects-packer.mjs';
import { draw, shadow, seen, K } from './solid.mjs';
import { pose, mirrored } from './figures.mjs';
import { size } from './people.mjs';
export { cast } from './roles.mjs';

const MAP = { turn: -45, tilt: 30, px: Math.SQRT2, map: true };
const files = fs.readdirSync(new URL('./props/', import.meta.url)).sort();
export const props = Object.assign({}, ...await Promise.all(files.map(async file => (await import(`./props/${file}`)).default)));
export const text = ['props.mjs', 'joints.mjs', 'roles.mjs', ...files.map(f => 'props/' + f)].map(f => fs.readFileSync(new URL(f, import.meta.url), 'utf8')).join();

// A thing of the map by its key, without the star of those that are turned; '*' stands for any part of a key. Several movements take turns.
const living = Object.entries(props).flatMap(([name, { instead = {}, turned = false, over }]) =>
  Object.entries(instead).map(([key, move]) => ({ known: new RegExp(`^${key.replaceAll('*', '[^/]*')}$`), name, move, turned, over })));
export function instead(key = '') {
  const found = living.find(({ known }) => known.test(key.replace('*', '')));
  if (!found) return undefined;
  const [figure, moves] = Array.isArray(found.move) ? found.move : [found.name, found.move], list = moves.split(' ');
  const any = [...key].reduce((sum, c) => sum + c.charCodeAt(), 0) % list.length;
  return { figure, move: list[any], flip: key.includes('*') != found.turned || undefined, over: found.over };
}

// ---- Its pictures, by name: 'prop/chuzuche/front/body' ----
const skinsOf = name => Object.entries(props[name].skins ?? { [name]: 0 });
function viewsOf(name, skin) {                   // each view and its parts
  const { parts, views = { '': parts } } = props[name];
  const plain = part => Array.isArray(part) ? { shapes: part } : part;
  return Object.entries(views).map(([view, list]) => [view, Object.entries(list.call ? list(skin) : list).map(([part, told]) => [part, plain(told)])]);
}
const titles = (part, { n }) => n ? Array.from({ length: n }, (_, i) => part + i) : [part];
const all = new Map();
for (const name in props) for (const [skin, look] of skinsOf(name)) for (const [view, parts] of viewsOf(name, look)) for (const [part, told] of parts) {
  const { eye = MAP, fine = 1 } = props[name], camera = { ...eye, px: eye.px * fine / (told.coarse ?? 1), only: told.only };
  titles(part, told).forEach((title, i) => all.set(`prop/${skin}/${view}/${title}`,
    told.who ? told : part == 'shadow' ? { dark: told.shapes } : { shapes: told.n ? told.each(i / told.n).flat(9) : told.shapes.flat(9), camera }));
}
// Two colours with the same text may still differ in what they close over: they are known by what they answer all over the surface.
const steps = Array.from({ length: 18 }, (_, i) => (i + 0.5) / 18), ways = steps.map(t => [Math.sin(t * 6.28) * 0.8, Math.cos(t * 6.28) * 0.6, Math.sin(t * 25)]);
function painted({ is, colour, size: [a, b, c] }) {
  if (!colour.call) return '';
  const [U, V, W] = [2 * a, 2 * (is == 'pot' ? a : c), 2 * b / K];
  return [steps.flatMap(p => steps.flatMap(q => [colour(p * U, q * V, W, [0, 0, 1]), colour(p * U, V, q * W, [0, 1, 0]), colour(U, p * V, q * W, [1, 0, 0])])),
    ways.map(way => colour(a, V / 2, W / 2, way))].join();
}
export function source(name) {                   // how a part is drawn, and what it is made of
  const { shapes, dark, camera } = all.get('prop/' + name);
  return dark ? [() => shadow(dark), dark, 'shadow'] : [() => draw(shapes, camera), shapes, camera, shapes.map(painted).join('')];
}
export const needs = [...new Set([...all].map(([key, { who }]) => who ? 'figure/' + who : key))];

const stills = new Map();
function still(told, pics) {                     // a person, or some parts of one, in the midst of a movement
  if (stills.has(told)) return stills.get(told);
  const { who, rig = 'person', move, time, only, feet: [a, b, z] = [0, 0, 0], flip } = told;
  const one = pose(pics.get('figure/' + who), rig, move, time, 1.35 * size(who), null, undefined, only?.split(' ')), picture = flip ? mirrored(one) : one;
  stills.set(told, { ...picture, x: picture.x + Math.round(a - b), y: picture.y + Math.round((a + b) / 2 - z) });
  return stills.get(told);
}

// ---- What the game loads of them ----
function edges({ w, h, x, y, data, scale = 1 }) {      // left, top, right and bottom of what isn't clear, with a clear rim
  let l = w, t = h, r = 0, b = 0;
  for (let j = 0; j < h; j++) for (let i = 0; i < w; i++) if (data[(j * w + i) * 4 + 3] > 2) {
    l = Math.min(l, i); r = Math.max(r, i + 1); t = Math.min(t, j); b = j + 1;
  }
  return r ? [x / scale + l - 1, y / scale + t - 1, x / scale + r + 1, y / scale + b + 1].map(Math.round) : [0, 0, 1, 1];
}
const tidy = v => +v.toFixed(2) || 0;
const keys = text => text.split(',').map(key => { const [t, x = 0, y = 0, ...more] = key.trim().split(' ').map(Number); return [t, x, tidy(-y), ...more]; });
const gone = t => [t, 0, 0, 0, 0, 0];
function turns({ n, hold, coarse: wide = 1 }, i, frames) {             // the i-th of n pictures that take turns
  const there = t => [t, 0, 0, 0, wide, wide], out = [i ? gone(0) : there(0)];
  for (let t = i * hold; t < frames; t += n * hold) out.push(...t ? [gone(t), there(t)] : [], there(t + hold), gone(t + hold));
  return [...out.filter(([t]) => t <= frames), gone(frames)];
}
function pack(cuts) {                            // as tight as it gets: of several widths the best
  const least = Math.max(...cuts.map(cut => cut.width)) + 4, tries = Array.from({ length: 16 }, (_, i) => {
    const packer = new MaxRectsPacker(least + i * 96, 2048, 2, { pot: false, square: false, border: 1 });
    packer.addArray(cuts.map((cut, n) => ({ n, width: cut.width, height: cut.height })));
    return packer.bins;
  }).filter(bins => bins.length == 1 && bins[0].width <= 2048 && bins[0].height <= 2048).map(([bin]) => bin);
  if (!tries.length) throw Error('too much for a texture of 2048 x 2048');
  const best = tries.reduce((p, q) => q.width * q.height < p.width * p.height ? q : p);
  for (const { n, x, y } of best.rects) Object.assign(cuts[n], { x, y });
  return best;
}
function build(name, pics) {
  const { moves, eye = MAP, fine = 1, large = 1, box } = props[name], skins = skinsOf(name), cuts = [], views = {};
  const point = ([a, b, z] = [0, 0, 0]) => { const [x, y] = seen(eye, [a, z * K, b]); return [x * eye.px, -y * eye.px]; };
  for (const [view, list] of viewsOf(name, skins[0][1])) {
    const told = Object.fromEntries(list), made = {}, parts = {};
    for (const [part, what] of list) titles(part, what).forEach((title, i) => {
      const key = skin => `prop/${skin}/${view}/${title}`, boxes = skins.map(([skin]) => edges(pics(key(skin))));
      const [l, t] = [0, 1].map(q => Math.min(...boxes.map(e => e[q]))), [r, b] = [2, 3].map(q => Math.max(...boxes.map(e => e[q])));
      const on = what.on ?? '', [x, y] = point(what.at), [px, py] = on ? point(told[on].at) : [0, 0], points = part == 'shadow' ? 2 : (what.coarse ?? 1) / fine;
      const cut = { width: r - l, height: b - t, l, t, points, key }, wide = tidy(points * fine);
      cuts.push(cut);
      made[title] = { joint: { on: on && told[on].n ? on + '0' : on, at: [tidy(x - px), tidy(y - py)], cut, pivot: [tidy(x / points - l), tidy(y / points - t)] },
        rest: frames => what.n ? turns(what, i, frames) : wide == 1 ? undefined : [[0, 0, 0, 0, wide, wide]], first: !what.n || !i };
    });
    const add = title => { const { joint } = made[title]; if (joint.on) add(joint.on); parts[title] = joint; };        // who carries comes first
    Object.keys(made).forEach(add);
    views[view] = { made, parts };
  }
  const { width, height } = pack(cuts);
  const textures = skins.map(([skin]) => {
    const data = Buffer.alloc(width * height * 4);
    for (const { x, y, l, t, key } of cuts) {
      const p = pics(key(skin)), left = x + Math.round(p.x / (p.scale ?? 1)) - l, top = y + Math.round(p.y / (p.scale ?? 1)) - t;
      for (let j = 0; j < p.h; j++) for (let i = 0, o = j * p.w * 4; i < p.w; i++, o += 4)
        if (p.data[o + 3] > 2) p.data.copy(data, ((j + top) * width + i + left) * 4, o, o + 4);
    }
    return [skin, { w: width, h: height, data }];
  });
  const side = Math.max(...cuts.map(c => Math.max(-c.l, c.l + c.width) * c.points)), high = Math.max(...cuts.map(c => -c.t * c.points));
  for (const { made } of Object.values(views)) for (const { joint } of Object.values(made)) joint.cut = ['x', 'y', 'width', 'height'].map(q => joint.cut[q]);
  const movement = ({ view = Object.keys(views)[0], frames, all: whole, ...own }) => {
    const { made } = views[view], unknown = Object.keys(own).find(part => !made[part]);
    if (unknown) throw Error(`${name} has no ${unknown}`);
    const track = (part, { rest, first }) => own[part] ? keys(own[part]) : !whole ? rest(frames) : first ? keys(whole) : [gone(0)];
    return { view, frames, order: Object.keys(made).join(' '), ...Object.fromEntries(Object.entries(made).map(([part, how]) => [part, track(part, how)])) };
  };
  return { textures, size: 2 / fine * large, rig: { px: fine, sheet: [width, height], box: box ?? [-side, 0, side * 2, high].map(Math.round),
    parts: Object.fromEntries(Object.entries(views).map(([view, { parts }]) => [view, parts])),
    movements: Object.fromEntries(Object.entries(moves).map(([title, told]) => [title, movement(told)])) } };
}
export function make(pics, names = Object.keys(props)) {       // rigs, players and textures, by name; `pics` holds what `needs` names
  const rigs = {}, players = {}, textures = {}, picture = key => all.get(key).who ? still(all.get(key), pics) : pics.get(key);
  for (const name of names) {
    const made = build(name, picture); rigs[name] = made.rig;
    for (const [skin, texture] of made.textures) { players[skin] = { rig: name, size: made.size }; textures[skin] = texture; }
  }
  return { rigs, players, textures };
}
