// The big moments: scenes of solid people and things as a camera sees them. moments/*.mjs tell what stands where; here are the camera, the light,
// and what each picture is cut to. `node tools/art/moments.mjs FILE.png NAME...` draws some of them small, to look at.
import fs from 'fs';
import os from 'os';
import { createHash } from 'crypto';
import { fileURLToPath, pathToFileURL } from 'url';
import { Worker, isMainThread, parentPort, workerData } from 'worker_threads';
import sharp from 'sharp';
import { draw, seen } from './solid.mjs';

// What a picture is cut to: files of so many points, and where the middle of the scene lies in them, from the upper left corner. `core` points around
// the middle show the scene's `wide`. A picture of a page is one panel of it.
const panels = { lying: [['14,14 392,14 346,626 14,626', 196, 400], ['408,14 772,14 726,626 362,626', 567, 400], ['788,14 1122,14 1122,626 742,626', 938, 400]],
  standing: [['12,12 628,12 628,290 12,330', 320, 176], ['12,346 628,306 628,642 12,602', 320, 480], ['12,618 628,658 628,948 12,948', 320, 796]] };
const later = { lying: [['14,14 346,14 392,626 14,626', 196, 400], ['362,14 726,14 772,626 408,626', 567, 400], ['742,14 1122,14 1122,626 788,626', 938, 400]],
  standing: [['12,12 628,12 628,330 12,290', 320, 176], ['12,306 628,346 628,602 12,642', 320, 480], ['12,658 628,618 628,948 12,948', 320, 796]] };
const page = (n, { lying, standing } = n > 3 ? later : panels, i = (n - 1) % 3, page = n > 3) => [{ page, end: '.png', size: [1136, 640], core: 410, middle: lying[i].slice(1), edge: lying[i][0] },
  { page, end: '_p.png', size: [640, 960], core: 310, middle: standing[i].slice(1), edge: standing[i][0] }];
const cuts = {
  page, stage: () => [{ end: '_bg_l.jpg', size: [1136, 640], core: 640, middle: [568, 320] }, { end: '_p.jpg', size: [640, 1136], core: 640, middle: [320, 500] }],
  wide: () => [{ end: '.jpg', size: [1387, 640], core: 427, middle: [693, 320], low: 0.74 }],                             // a standing screen shows the middle of it
  whole: () => [{ end: '.jpg', size: [1387, 1000], core: 560, middle: [473, 320], low: 0.62, part: 0.88 }],                // windows lie beside the middle, or below it
  room: () => [{ end: '.jpg', size: [640, 420], core: 420, middle: [320, 230] }],
  glow: () => [{ end: '_guang.png', size: [700, 700], core: 700, middle: [350, 350], clear: true }],
  strip: () => [{ end: '.png', size: [960, 420], core: 330, middle: [480, 236], clear: true }],                // along the lower edge of a screen
};
const density = 1.3;

const here = new URL('./moments/', import.meta.url), text = (...files) => files.map(f => fs.readFileSync(new URL(f, import.meta.url))).join();
export const scenes = {};
for (const file of fs.readdirSync(here).filter(f => f.endsWith('.mjs')).sort()) for (const [name, own] of Object.entries((await import(new URL(file, here))).default))
  scenes[name] = { name, file, ...own };
const jobs = ({ name, cut: [kind, ...more] }) => cuts[kind](...more).map(shot => ({ ...shot, scene: name }));

// ---- One picture ----
const raw = ({ data, w, h }, channels = 4) => sharp(data, { raw: { width: w, height: h, channels } });
const svg = (w, h, fine, body) => Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="${Math.round(w * fine)}" height="${Math.round(h * fine)}" viewBox="0 0 ${w} ${h}">${body}</svg>`);
// What is seen, or throws a shadow on that. Shapes that melt into each other stay together.
function near(list, view, [left, low, w, h]) {
  const bodies = []; for (const s of list) s.blend && !s.paint && bodies.length ? bodies.at(-1).push(s) : bodies.push([s]);
  const inside = ({ at, to = at, size, is, paint }) => { const room = paint ? 0 : 90, r = is == 'stick' ? Math.max(size[0], size[1]) : Math.hypot(...size), ends = [seen(view, at), seen(view, to)], reach = (i, from, long) =>
    Math.min(ends[0][i], ends[1][i]) - r < from + long + room && Math.max(ends[0][i], ends[1][i]) + r > from - room; return reach(0, left, w) && reach(1, low, h); };
  return bodies.filter(body => body.some(s => s.pair || inside(s))).flat();
}
async function shoot({ scene, size, core, middle, edge, low, clear, part = 1 }, fine = density * part) {
  const s = scenes[scene], { turn = -20, tilt = 10, at = [0, 40, 0], wide = 130 } = s.view ?? {}, view = { turn, tilt, map: true }, zoom = core / wide, [cx, cy] = seen(view, at);
  // only what the panel shows is drawn
  const points = edge?.split(' ').map(p => p.split(',').map(Number)), span = i => points ? [Math.min(...points.map(p => p[i])), Math.max(...points.map(p => p[i]))] : [0, size[i]];
  const [[x0, x1], [y0, y1]] = [span(0), span(1)], w = x1 - x0, h = y1 - y0, mx = middle[0] - x0, my = middle[1] - y0, W = Math.round(w * fine), H = Math.round(h * fine);
  const see = (x, y, z) => { const [a, b] = seen(view, [x, y, z]); return [mx + (a - cx) * zoom, my - (b - cy) * zoom]; };
  const plane = (list, part = 1) => {              // in columns: each then has few shapes to look at
    const px = zoom * fine * part, wide = Math.round(w * fine * part), high = Math.round(h * fine * part), step = Math.ceil(wide / Math.ceil(wide / 260)), left = cx - mx / zoom, low = cy - (h - my) / zoom;
    const whole = { w: wide, h: high, data: Buffer.alloc(wide * high * 4), lamps: Buffer.alloc(wide * high) }, shapes = list.flat(9);
    for (let x = 0; x < wide; x += step) { const window = [left + x / px, low, Math.min(step, wide - x) / px, high / px], p = draw(near(shapes, view, window), { ...view, px, window });
      for (let j = 0; j < high; j++) { p.data.copy(whole.data, (j * wide + x) * 4, j * p.w * 4, (j + 1) * p.w * 4); p.lamps.copy(whole.lamps, j * wide + x, j * p.w, (j + 1) * p.w); } }
    return whole;
  };
  const fit = async (picture, blur, tone) => { let p = sharp(await raw(picture).png({ compressionLevel: 1 }).toBuffer()); if (blur) p = p.blur(Math.max(0.3, blur * fine)); if (tone) p = p.modulate(tone); return p.resize(W, H, { fit: 'fill' }).png({ compressionLevel: 1 }).toBuffer(); };
  const over = (input, blend = 'over') => ({ input, blend }), paint = body => svg(w, h, fine, body), tools = { w, h, zoom, mx, my };
  const layers = []; if (s.far) layers.push(over(await fit(plane(s.far(), 0.5), (s.blur ?? 2) / 2, s.farTone)));
  if (s.behind) layers.push(over(paint(s.behind(see, tools)), 'screen'));
  const main = plane(s.main?.() ?? []), lamps = Buffer.from(main.data), halo = Buffer.from(main.data);
  for (let k = 0; k < main.w * main.h; k++) lamps[k * 4 + 3] = halo[k * 4 + 3] = main.lamps[k];
  layers.push(over(await fit(main)));
  if (s.shade) layers.push(over(paint(s.shade(see, tools)), 'multiply'));
  layers.push(over(await fit({ ...main, data: lamps }))); if (!clear && !s.crisp) layers.push(over(await fit({ ...main, data: halo }, 9), 'screen'));
  if (s.near) layers.push(over(await fit(plane(s.near(), 0.5), (s.nearBlur ?? 3) / 2, s.nearTone)));
  if (s.light) layers.push(over(paint(s.light(see, tools)), 'screen'));
  if (s.over) layers.push(over(paint(s.over(see, tools))));
  if (low) layers.push(over(paint(`<linearGradient id="low" x2="0" y2="1"><stop offset="${low}" stop-color="#2b2147" stop-opacity="0"/><stop offset="0.98" stop-color="#2b2147"/></linearGradient><rect width="${w}" height="${h}" fill="url(#low)"/>`)));
  let all = await sharp(paint(clear ? '' : s.sky?.(see, tools) ?? `<rect width="${w}" height="${h}" fill="#fff"/>`)).composite(layers).png({ compressionLevel: 1 }).toBuffer();
  if (!edge) return clear ? sharp(all) : sharp(all).removeAlpha();
  const shape = points.map(([x, y]) => `${x - x0},${y - y0}`).join(' ');
  all = await sharp(all).composite([over(paint(`<polygon points="${shape}" fill="#fff" stroke="#fff" stroke-width="0" stroke-linejoin="round"/>`), 'dest-in'),
    over(paint(`<polygon points="${shape}" fill="none" stroke="#2b2147" stroke-width="5" stroke-linejoin="round"/>`))]).png({ compressionLevel: 1 }).toBuffer();
  const [WW, HH] = size.map(v => Math.round(v * fine));
  return sharp({ create: { width: WW, height: HH, channels: 4, background: '#0000' } }).composite([{ input: all, left: Math.round(x0 * fine), top: Math.round(y0 * fine) }]);
}
if (!isMainThread && workerData == 'moments') parentPort.on('message', async ({ job, path, fine }) => {
  const picture = await shoot(job, fine), draft = `${path}~${process.pid}`;
  await (path.endsWith('.jpg') ? picture.jpeg({ quality: 90, chromaSubsampling: '4:4:4' }) : picture.png({ compressionLevel: 7 })).toFile(draft);
  fs.renameSync(draft, path); parentPort.postMessage(path);
});
async function all(todo) {                       // on all cores
  await Promise.all(os.cpus().slice(0, todo.length).map(() => new Promise((end, fail) => {
    const worker = new Worker(new URL(import.meta.url), { workerData: 'moments' }), next = () => { if (todo.length) worker.postMessage(todo.shift()); else { worker.terminate(); end(); } };
    worker.on('message', next); worker.on('error', fail); next();
  })));
}

// ---- What the game loads: ui/asset/NAME.jpg ----
export async function build(out) {
  const folder = `${out}/ui/asset`, record = `${folder}/made.json`, made = fs.existsSync(record) ? JSON.parse(fs.readFileSync(record)) : {}, from = Date.now();
  const common = text('moments.mjs', 'actors.mjs', 'sets.mjs', ...fs.readdirSync(new URL('./icons/', import.meta.url)).map(f => `icons/${f}`), 'solid.mjs', 'colours.mjs', 'cut.mjs', 'models.mjs', 'people.txt');
  const mark = scene => createHash('sha1').update(common + text(`moments/${scene.file}`)).digest('hex'); fs.mkdirSync(folder, { recursive: true });
  const todo = Object.values(scenes).filter(s => made[s.name] != mark(s)).flatMap(jobs).map(job => ({ job, path: `${folder}/${job.scene}${job.end}` })), count = todo.length;
  if (!count) return;
  await all(todo.sort((p, q) => q.job.size[0] * q.job.size[1] - p.job.size[0] * p.job.size[1]));
  for (const s of Object.values(scenes)) made[s.name] = mark(s);
  fs.writeFileSync(record, JSON.stringify(made));
  console.log(`moments: ${count} pictures in ${((Date.now() - from) / 1000).toFixed(1)} s`);
}

if (isMainThread && import.meta.url == pathToFileURL(process.argv[1] ?? '').href) {
  const [file, ...names] = process.argv.slice(2), fine = +(process.env.FINE ?? 0.6), folder = fs.mkdtempSync(`${os.tmpdir()}/moments`), from = Date.now();
  const todo = Object.values(scenes).filter(s => !names.length || names.some(n => s.name.startsWith(n))).flatMap(jobs).map(job => ({ job, fine, path: `${folder}/${job.scene}${job.end}` }));
  const shown = [...todo]; await all(todo);
  const parts = []; let x = 0, y = 0, row = 0;
  for (const { path, job } of shown) { const w = Math.round(job.size[0] * fine), h = Math.round(job.size[1] * fine); if (x && x + w > 1600) { x = 0; y += row; row = 0; }
    const on = job.edge && parts.find(p => p.end == job.end && p.page == job.page); if (on) { parts.push({ input: path, left: on.left, top: on.top }); continue; }
    parts.push({ input: path, left: x, top: y, end: job.end, page: job.page }); x += w + 8; row = Math.max(row, h + 8); }
  await sharp({ create: { width: 1600, height: y + row, channels: 4, background: '#f4e6c8' } }).composite(parts.map(({ end, page, ...p }) => p)).png().toFile(file);
  fs.rmSync(folder, { recursive: true }); console.log(`${shown.length} in ${((Date.now() - from) / 1000).toFixed(1)} s`);
}
