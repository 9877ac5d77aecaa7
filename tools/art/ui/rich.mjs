// Small pictures that stand among the letters, where no larger icon does.
import { emoji, image, path } from '../kit.mjs';

export const shared = true;                                   // drawn together with the letters

const grey = '<filter id="grey"><feColorMatrix type="saturate" values="0"/><feComponentTransfer><feFuncA type="linear" slope="0.7"/></feComponentTransfer></filter>';
const off = code => async () => grey + `<g filter="url(#grey)">${image(await emoji(code), 0, 0, 32)}</g>`;
const own = (name, w = 32) => async () => image(await emoji(name), 0, 0, w, 32);
const skill = quality => async () => image(await emoji(`plate_${quality}`), 0, 0, 32) + image(await emoji('mortarboard'), 5, 5, 22);
const line = (ink, dashes = '') => (x, y, w, h) => path(`M4,${h / 2} H${w - 4}`, 'none', ink, 2.5).replace('/>', ` stroke-dasharray="${dashes}"/>`);

const small = {
  coin_off: off('coin'), gem_off: off('gem'), data_off: off('data'), notice: own('notice'), question: own('ask'), level: own('level'), level_up: own('level_up'),
  skill_1: skill(1), skill_2: skill(2), skill_3: skill(4),
  ...Object.fromEntries([...Array(11).keys()].map(n => [`mood_${n}`, own(`mood_${n}`, 41)])),      // how a staff member feels, from worn out to fresh
};
export const pictures = {
  ...Object.fromEntries(Object.entries(small).map(([name, draw]) => [name, { w: name.startsWith('mood') ? 41 : 32, h: 32, draw }])),
  line: { cap: Infinity, w: 220, h: 14, draw: line('#d9ab6c') }, line_light: { w: 220, h: 14, draw: line('#8fa6dd') }, line_dots: { w: 220, h: 14, draw: line('#d9ab6c', '1 8') },
};
export const icons = `energy 1f50b 32, talent 1f33f 32, crayfish 1f99e 32, fire 1f525 32, rank 1f3c5 32, star 2b50 32, sun 2600-fe0f 32, stopwatch 23f1-fe0f 32,
  desk 1fa91 32, detail_1 1f4a1 32, detail_2 1f3a8 32, detail_3 1f3b5 32, detail_4 1f41e 32`;
