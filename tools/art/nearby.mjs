// Solid things for the sheets: near('tour/plane', 90) is a drawing 90 points wide about 0, 0, as an eye sees it that is turned and tilted by so many degrees.
import sharp from 'sharp';
import { image } from './kit.mjs';
import { pictures } from './art.mjs';
import { scenes, scene, used } from './stages.mjs';

const asked = []; let soon;                       // what is asked for at once is drawn side by side
const drawn = name => { asked.push(name); return soon ??= new Promise(go => setTimeout(go)).then(() => { soon = null; return pictures(asked.splice(0)); }); };
export async function near(key, wide, { turn = -32, tilt = 22, px = 4, up = 0.5 } = {}) {
  const name = `near/${turn}/${tilt}/${px}/${key}`, { data, w, h } = (await drawn(name)).get(name);
  const { data: png, info } = await sharp(data, { raw: { width: w, height: h, channels: 4 } }).trim({ threshold: 0 }).png().toBuffer({ resolveWithObject: true });
  const high = wide * info.height / info.width; return image(`data:image/png;base64,${png.toString('base64')}`, -wide / 2, -high * up, wide, high);
}
// A part of a scene of the tour, w x h of its points around x, y.
export async function view(name, x, y, w, h) {
  const s = scenes.find(one => one.name == name), found = shown.get(name) ?? scene(s, s.layers.flatMap(([, list]) => list), await pictures(used), true);
      shown.set(name, found);
  return 'data:image/png;base64,' + (await sharp(found.data, { raw: { width: found.w, height: found.h, channels: 4 } }).extract({ left: x * 2 - w, top: y * 2 - h,
      width: w * 2, height: h * 2 }).png().toBuffer()).toString('base64');
}
const shown = new Map();
