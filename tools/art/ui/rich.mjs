// Small pictures that stand among the letters, where no larger icon does.
import { badge, colour, disc, emoji, fade, image, path, rect, text, tones } from '../kit.mjs';

export const shared = true;                                   // drawn together with the letters

const grey = '<filter id="grey"><feColorMatrix type="saturate" values="0"/><feComponentTransfer><feFuncA type="linear" slope="0.7"/></feComponentTransfer></filter>';
const off = code => async () => grey + `<g filter="url(#grey)">${image(await emoji(code), 0, 0, 32)}</g>`;
const round = (letter, [top, low, edge]) => () => disc(16, 16.5, 14, fade(top, low), edge, 2.5) + text(16, 23.5, letter, 21, { edge, width: 3 });
const skill = quality => async () => disc(16, 16, 14.5, fade('#ffffff', colour.quality[quality]), colour.names[quality], 2.5) + image(await emoji('1f393'), 5, 5, 22);
// How a staff member feels, from worn out to fresh: ten tenths of a battery.
const mood = tenths => () => rect(1.5, 5, 34, 22, 6, '#fffaf0', '#4d2a10', 3) + rect(36, 11, 4, 10, 2, '#4d2a10') +
  (tenths ? rect(5, 8.5, 2.7 * tenths, 15, 3, fade(...tones[tenths < 4 ? 'warn' : tenths < 7 ? 'price' : 'go'])) : path('M14,11 l9,10 M23,11 l-9,10', 'none', tones.warn[1], 3));
const line = (ink, dashes = '') => (x, y, w, h) => path(`M4,${h / 2} H${w - 4}`, 'none', ink, 2.5).replace('/>', ` stroke-dasharray="${dashes}"/>`);

const small = {
  coin_off: off('1fa99'), gem_off: off('1f48e'), data_off: off('1f4be'), notice: round('!', tones.warn), question: round('?', tones.calm),
  level: () => `<g transform="scale(${32 / 44})">${badge(0, 0, '')}</g>` + path('M16,8 l2.4,5 5.4,0.7 -4,3.8 1,5.4 -4.8,-2.7 -4.8,2.7 1,-5.4 -4,-3.8 5.4,-0.7z', '#fff'),
  level_up: () => path('M16,3 L29,16 H22 V28 H10 V16 H3z', fade(...tones.go), tones.go[2]),
  skill_1: skill(1), skill_2: skill(2), skill_3: skill(4),
  ...Object.fromEntries([...Array(11).keys()].map(n => [`mood_${n}`, mood(n)])),
};
export const pictures = {
  ...Object.fromEntries(Object.entries(small).map(([name, draw]) => [name, { w: name.startsWith('mood') ? 41 : 32, h: 32, draw }])),
  line: { w: 220, h: 14, draw: line('#d9ab6c') }, line_light: { w: 220, h: 14, draw: line('#8fa6dd') }, line_dots: { w: 220, h: 14, draw: line('#d9ab6c', '1 8') },
};
export const icons = `energy 1f50b 32, talent 1f33f 32, crayfish 1f99e 32, fire 1f525 32, rank 1f3c5 32, star 2b50 32, sun 2600-fe0f 32, stopwatch 23f1-fe0f 32,
  desk 1fa91 32, detail_1 1f4a1 32, detail_2 1f3ae 32, detail_3 1f4f1 32, detail_4 1f465 32`;
