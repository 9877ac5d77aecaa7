// The tour: flags on the map of the world, markers of cities, chests, stars and suns, what the stages show, and the badges of the teams.
import { block, colour, disc, emoji, fade, frame, image, path, put, rect, star, text, tones, within } from '../kit.mjs';
import { glow, ring } from '../shine.mjs';
import { near, view } from '../nearby.mjs';
import { portrait } from '../faces.mjs';

const solid = (w, h, key, wide, look = {}, dy = 0) => { const picture = near(key, wide, look); return { w, h, draw: async () => put(w / 2, h / 2 + dy, await picture) }; };
const front = { turn: 0, tilt: 12 }, plate = ([top, low, edge]) => rect(44, 126, 152, 34, 17, '#1d0f0655') + rect(45.5, 123.5, 149, 32, 16, fade(top, low), edge, 3);
// An open country has its name below it; a closed one lies in the clouds.
const flags = { flag_bg1: { w: 240, h: 164, draw: () => plate(tones.plain) }, flag_bg2: { w: 240, h: 164, draw: async () => `<g opacity="0.96">${put(120, 72, await near('tour/clouds', 238, { turn: 0, tilt: 8 }))}</g>` + plate(tones.off) } };
const chest = name => ({ w: 76, h: 72, draw: async () => image(await emoji(name, 160), 2, 0, 72) });
const chests = Object.fromEntries([2, 3, 4].flatMap(n => [[`baox0${n}`, chest(`chest_${n}`)], [`baox0${n}kai`, chest(`chest_${n}_open`)]]));
// What is played: a look at its scene.
const games = Object.fromEntries([['stand', 346, 216, 400], ['street', 430, 190, 270], ['arena', 430, 268, 400], ['table', 430, 190, 290]].map(([name, x, y, wide], i) => [`img_game_${i + 1}`, { w: 126, h: 92,
  draw: async () => rect(0, 3, 126, 89, 15, '#1d0f0650') + within(1, 0, 124, 88, 14, image(await view(name, x, y, wide, Math.round(wide * 0.71)), 1, 0, 124, 88)) + rect(2, 1, 122, 86, 13, 'none', '#fffaf0', 4) }]));
const teams = { nap: ['Panda', 'go'], bzz: ['Robot', 'calm'], bun: ['Bunny', 'warn'], yum: ['Chef', 'price'], boo: ['Zombie', 'off'], oof: ['Knight', 'calm'] };
const heads = Object.fromEntries(Object.entries(teams).map(([tag, [name, tone]]) => [`head_${tag}`, { w: 124, h: 124, draw: async () => { const [top, low, edge] = tones[tone], { href, w, h } = await portrait(name, true), k = Math.min(104 / w, 112 / h);
  return disc(62, 64, 58, '#1d0f0655') + disc(62, 60, 56, fade(top, low), edge, 4) + disc(62, 60, 50, '#ffffff30') + within(8, -30, 108, 142, 52, image(href, 62 - w * k / 2, 112 - h * k, w * k, h * k)) +
    rect(28, 94, 68, 28, 14, edge) + rect(30, 94, 64, 25, 12.5, fade('#fffdf6', '#ffe2a6')) + text(62, 114, tag.toUpperCase(), 21, { fill: colour.ink, edge: null }); } }]));
const flame = 'M0,18 C-17,18 -19,3 -11,-6 C-9,0 -6,1 -5,-2 C-7,-12 2,-16 3,-24 C13,-15 18,-5 15,6 C14,14 8,18 0,18z';
// Somebody on the left says something, and cries out.
const talk = { w: 214, h: 130, draw: () => { const tip = 'M40,66 L4,92 L44,90z';
  return rect(35, 9, 178, 116, 26, '#1d0f0650') + path(tip, '#fffdf8', '#e3c48f', 3) + rect(36, 4, 176, 114, 25, '#fffdf8', '#e3c48f', 3) + path(tip, '#fffdf8'); } };
const shout = { w: 214, h: 130, draw: () => { const spikes = 30, at = i => { const k = i * Math.PI / spikes, far = i % 2 ? 0.86 : 1;
  return `${(90 + Math.sin(k) * 88 * far).toFixed(1)},${(62 - Math.cos(k) * 58 * far).toFixed(1)}`; };
  const body = 'M' + Array.from({ length: spikes * 2 }, (_, i) => at(i)).join(' L') + 'z', tip = 'M22,80 L2,126 L60,106z';
  return put(1, 5, path(body, '#1d0f0650')) + path(tip, '#fff3c4', '#e08a2a', 3.5) + path(body, '#fff3c4', '#e08a2a', 3.5) + path(tip, '#fff3c4'); } };
const lamp = much => ({ w: 132, h: 74, draw: () => glow(66, 37, 64, '#ffe27a', much * 0.6).replace('/>', '/>').replace('<circle', '<circle transform="translate(0,16.3) scale(1,0.56)"') + ring(66, 37, 44, 21, '#fff6c8', 5, much) + ring(66, 37, 58, 29, '#ffd24a', 3, much * 0.7) });

export const apart = 'films';
export const pictures = {
  ...flags, ...chests, ...games, ...heads,
  img_flag: solid(72, 72, 'tour/pennant', 52, { turn: -15, tilt: 14 }), img_flag02: solid(72, 72, 'tour/pennant/grey/lock', 52, { turn: -15, tilt: 14 }),
  aeroplane2: { w: 76, h: 76, draw: async () => `<ellipse cx="40" cy="60" rx="24" ry="7" fill="#1d2a4740"/>` + put(38, 34, `<g transform="rotate(-120)">${await near('tour/plane', 66, { turn: 0, tilt: 62 })}</g>`) },
  math_point1: solid(60, 68, 'tour/pin/green/star', 48, front), math_point2: solid(60, 68, 'tour/pin/grey/lock', 48, front), math_point3: solid(60, 68, 'tour/pin/gold/cup', 48, front),
  img_sun_1: solid(30, 30, 'tour/sun', 28, { turn: 0, tilt: 0 }), img_sun_2: solid(30, 30, 'tour/sun/cloud/steel', 28, { turn: 0, tilt: 0 }),
  cloud: { w: 150, h: 74, draw: async () => `<g opacity="0.8">${put(75, 37, await near('tour/clouds', 148, { turn: 0, tilt: 8 }))}</g>` }, balloon: solid(56, 86, 'tour/balloon', 54, { turn: -20, tilt: 14 }),
  ...Object.fromEntries([['whale', 38], ['sails', 34], ['barge', 44]].map(([name, wide]) => [name, solid(wide + 4, wide + 6, 'tour/' + name, wide, { turn: -45, tilt: 30 })])),
  wave: { w: 24, h: 9, draw: () => path('M2,7 Q12,-1 22,7', 'none', '#ffffff90', 1.7) }, dot: { w: 8, h: 6, draw: () => `<ellipse cx="4" cy="3" rx="3.4" ry="2.6" fill="#ffffffe0"/>` },
  img_light_1: lamp(1), img_light_2: lamp(0.45),
  line: { w: 14, h: 9, draw: () => rect(0.5, 1.5, 13, 7, 3.5, '#7b543090') + rect(0.5, 0.5, 13, 6.6, 3.3, '#ffffff') },
  item_bg1: { w: 140, h: 140, draw: () => frame(0, 0, 140, 140, 4) }, item_bg2: { w: 140, h: 140, draw: () => frame(0, 0, 140, 140, 0) + rect(7, 7, 126, 122, 12, '#5b607766') },
  img_star_light: { w: 112, h: 112, draw: () => star(56, 58.5, 4.45) }, img_star_darck: { w: 112, h: 112, draw: () => star(56, 58.5, 4.45, false) },
  hot_img: { w: 128, h: 50, draw: () => block(0, 0, 128, 50, 24, tones.price) + put(26, 26, path(flame, fade('#ff9d5a', '#e6422e'), '#8f2a08', 2.5) + put(0, 7, path(flame, '#ffe27a'), 0.5), 0.86) },
  talk_1: shout, talk_2: talk,
  tui_baoxing_red: { w: 44, h: 44, draw: async () => disc(22, 23, 20, '#7a1611') + disc(22, 21.5, 19, fade('#f0604f', '#d92a20'), '#fff', 3) + image(await emoji('chest_4'), 8, 6, 28) },
};
