// Pieces that several screens share, beside the common ones: star rows, places to fill, marks, columns of charts.
import { block, colour, disc, emoji, fade, image, path, put, rect, stars, text, tones } from '../kit.mjs';

const all = (name, list, make) => Object.fromEntries(list.map(v => [`${name}${v}`, make(v)]));
const turn = (n, i, r) => `${(Math.sin(i * Math.PI / n) * r).toFixed(1)},${(-Math.cos(i * Math.PI / n) * r).toFixed(1)}`;
const blot = 'M' + Array.from({ length: 24 }, (_, i) => turn(12, i, i % 2 ? 31 : 40)).join(' L') + 'z';
const chosen = (edge, fill) => (x, y, w, h) => rect(x, y, w, h, 16, edge) + rect(x + 3, y + 3, w - 6, h - 9, 13, fill);
const column = ([, low, edge]) => (x, y, w, h) => rect(x, y, w, h, 10, edge) + rect(x + 2, y + 2, w - 4, h - 4, 8, low) + rect(x + 6, y + 5, w - 12, 4, 2, '#ffffff70');
const view = (x, y, w, h) => `<path fill-rule="evenodd" fill="${colour.cream}" d="M${x},${y} h${w} v${h} h${-w}z M${x + 22},${y + 2} h${w - 44} a20,20 0 0 1 20,20 v${h - 44} a20,20 0 0 1 -20,20 h${44 - w} a20,20 0 0 1 -20,-20 v${44 - h} a20,20 0 0 1 20,-20z"/>` +
  rect(x + 2, y + 2, w - 4, h - 4, 20, 'none', '#b9834a', 4);
const sign = (lines, [, , edge], fill) => () => path(lines, 'none', edge, 9) + path(lines, 'none', fill, 5);
const push = lines => (x, y) => block(x, y, 56, 56, 28, tones.calm) + path(lines, 'none', '#fff', 7);
const onward = 'M6,18 h26 v-13 l26,21 l-26,21 v-13 h-26z', jigsaw = 'M8,10 H17 C14,1 31,1 28,10 H37 V19 C46,16 46,33 37,30 V39 H8 V30 C17,33 17,16 8,19z';
const grades = { 1: ['S', 'price'], 2: ['A', 'warn'], 3: ['B', 'calm'], 4: ['C', 'go'], 5: ['D', 'off'] };
function grade(n) {
  const [letter, tone] = grades[n], [top, low, edge] = tones[tone];
  return { w: 44, h: 44, draw: () => disc(22, 23, 20, '#1d0f0660') + disc(22, 21, 19, fade(top, low), '#fff', 3) + text(22, 30, letter, 26, { edge, width: 5 }) };
}
const piece = n => ({ w: 52, h: 50, draw: () => put(2, 2, path(jigsaw, '#1d58a4', '#1d58a4', 6)) + put(2, 0, path(jigsaw, fade('#b9e2ff', '#4aa0f5'), '#fff', 3)) +
  text(24.5, 31, `${n}/6`, 16, { edge: '#1d58a4', width: 4 }) });
// What one can do for a friend, and whether it can be done now.
const deeds = { song_liwu: ['go', '1f381'], song_liwu02: ['off', '1f381'], song_liwu03: ['plain', '2714-fe0f'], 'liwu-lingqu': ['go', '1f381'], 'liwu-lingq02': ['off', '1f381'],
  btn_friend_2: ['go', '1f44b'], btn_friend_3: ['go', '1f91d'] };
const deed = name => ({ w: 92, h: 72, draw: async (...box) => block(...box, 20, tones[deeds[name][0]]) + image(await emoji(deeds[name][1]), 24, 10, 44) });

export const shared = true;                                   // drawn together with the letters
export const pictures = {
  stars: { w: 140, h: 28, draw: () => stars(14, 14, 5) }, stars_off: { w: 140, h: 28, draw: () => stars(14, 14, 0) },
  row_on: { cap: 20, w: 48, h: 48, draw: chosen('#f08c1a', '#fff0bf') }, row_me: { cap: 20, w: 48, h: 48, draw: chosen('#1d58a4', '#3a7fd0') },
  seat: { cap: 24, w: 56, h: 56, draw: (x, y, w, h) => rect(x, y, w, h, 18, '#c39a5c') + rect(x + 2, y + 4, w - 4, h - 6, 16, '#e8cf9f') },
  view: { cap: 26, w: 60, h: 60, draw: view },               // lies over the edges of a scene in a window
  ...all('column_', ['price', 'calm'], t => ({ cap: 12, w: 30, h: 30, draw: column(tones[t]) })),
  chevron: { w: 30, h: 22, draw: () => path('M6,6 l9,9 l9,-9', 'none', '#a3662f', 6) },
  next: { w: 64, h: 56, draw: () => put(0, 2, path(onward, tones.go[2], tones.go[2], 7)) + path(onward, fade(...tones.go.slice(0, 2)), '#fff', 3) },
  vs: { w: 88, h: 88, draw: () => put(44, 46, path(blot, '#1d0f0660')) + put(44, 43, path(blot, fade(...tones.price.slice(0, 2)), tones.price[2], 3) + disc(0, 0, 26, fade(...tones.warn), '#fff', 3)) +
    text(44, 53, 'VS', 28, { edge: tones.warn[2], width: 5 }) },
  more: { w: 24, h: 24, density: 4, draw: sign('M12,5 V19 M5,12 H19', tones.go, '#7ddb5c') }, less: { w: 24, h: 24, draw: sign('M5,12 H19', tones.warn, '#ff8a77') },
  minus: { w: 56, h: 56, draw: push('M18,26 H38') }, plus: { w: 56, h: 56, draw: push('M18,26 H38 M28,16 V36') },
  cross: { w: 34, h: 34, draw: () => disc(17, 18, 15, '#c39a5c') + disc(17, 16.5, 14.5, '#fff6e2') + path('M12.5,12 l9,9 M21.5,12 l-9,9', 'none', '#a3662f', 4) },
  blocked: { w: 60, h: 60, draw: async () => image(await emoji('person'), 9, 7, 42) + disc(30, 30, 25, 'none', '#e65546', 6) + path('M13,13 L47,47', 'none', '#e65546', 6) },
  ...all('game_score_', [1, 2, 3, 4, 5], grade), ...all('piece', [0, 1, 2, 3, 4, 5, 6], piece), ...all('', Object.keys(deeds), deed),
};
// Name and code point, 64 points large.
export const icons = 'up 1f4c8, down 1f4c9, disc 1f4bf, handshake 1f91d, sparkles 2728, letter 1f48c, desk 1fa91, smile 1f604, microphone 1f3a4';
