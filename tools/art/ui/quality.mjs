// What tells how good something is: frames of items and cards, boxes of games, and the marks on them.
import { colour, disc, emoji, fade, frame, image, path, put, rect, text, token, tones } from '../kit.mjs';

// An employee's quality goes up in steps: 21 is blue with one stud on the lower rim, 23 has three.
const steps = [0, 10, 11, 12, 20, 21, 22, 23, 30, 31, 32, 33, 40], tiers = [0, 1, 2, 3, 4];
const studs = (cx, cy, n) => [...Array(n).keys()].map(i => put(cx + (i - (n - 1) / 2) * 17, cy, path('M0,-7 L8,0 L0,7 L-8,0z', fade('#ffffff', '#ffe9a8'), '#6b3d17', 2))).join('');
const framed = (w, h) => quality => ({ w, h, draw: () => frame(0, 0, w, h, Math.floor(quality / 10)) + studs(w / 2, h - 9, quality % 10) });
const all = (name, list, make) => Object.fromEntries(list.map(n => [`${name}_${n}`, make(n)]));

const piece = 'M12,16 H22 C18,4 38,4 34,16 H44 Q50,16 50,22 V32 C62,28 62,48 50,44 V54 Q50,60 44,60 H12 Q6,60 6,54 V44 C16,48 16,28 6,32 V22 Q6,16 12,16z';
const piecePlate = tier => ({ w: 76, h: 76, draw: () => put(6, 4, path(piece, colour.quality[tier], colour.names[tier], 13) + path(piece, colour.quality[tier], colour.quality[tier], 8)) });
// A game's box, with its spine at the left. What it is about, of which type and for what stands on it.
const box = tier => ({ w: 128, h: 128, draw: () => rect(9, 8, 112, 118, 12, '#1d0f0650') + rect(8, 4, 112, 118, 12, fade(colour.quality[tier], colour.names[tier]), colour.names[tier], 3) +
  rect(27, 12, 86, 102, 8, fade('#ffffffd8', '#ffffff70')) + path('M18,18 V108', 'none', '#ffffff80', 4) });

const platforms = ['phone', 'handheld', 'goggles', 'cartridge', 'home_1', 'home_2', 'mini_games', 'web', 'pc'];
const mark = n => ({ w: 40, h: 40, draw: async () => image(await emoji('plate_0'), 0, 0, 40) + image(await emoji(n ? platforms[n - 1] : 'question'), n ? 4.5 : 9, n ? 4.5 : 9, n ? 31 : 22) });
const question = (size, tier) => ({ w: size, h: size, draw: async () => token(0, 0, size, tier, await emoji('2753')) });

const edges = ['#8f5a08', '#566179', '#6f3711'];
const medal = n => ({ w: 56, h: 56, density: 3, draw: async () => image(await emoji(`place_${n}`, 256), 0, 0, 56) + text(28, 43, n, 23, { edge: edges[n - 1], width: 4 }) });

export const apart = 'pictures';
export const pictures = {
  ...all('item', steps, framed(101, 101)), ...all('card', steps, framed(168, 208)), ...all('piece', tiers, piecePlate), ...all('game', tiers, box),
  ...all('mark', [0, 1, 2, 3, 4, 5, 6, 7, 8, 9], mark),
  ...all('unknown', tiers, tier => question(48, tier)), ...all('rank', [1, 2, 3], medal),
  state: { cap: 12, w: 32, h: 32, draw: (x, y, w, h) => rect(x, y, w, h, 11, '#241a38e0') },           // what an employee does, on his card
  lost: { w: 64, h: 64, draw: async () => image(await emoji('1f4e6'), 4, 4, 56) + text(32, 46, '?', 34) },
  lost_staff: { w: 84, h: 110, draw: () => disc(42, 44, 22, '#b9c3d6') + path('M8,110 V98 Q8,72 42,72 Q76,72 76,98 V110z', '#b9c3d6') + text(42, 58, '?', 38) },
};
