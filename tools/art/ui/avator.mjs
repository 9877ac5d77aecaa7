// Faces on a coloured tile: of everybody who can be hired, and of the heads of companies.
import { fade, image, rect, within } from '../kit.mjs';
import { heads, kinds, portrait } from '../faces.mjs';

const tiles = [['#cdeaff', '#7fb9ea'], ['#ffe3b8', '#f0b45f'], ['#d8f5c4', '#8fcb70'], ['#ffd3dc', '#ef93a8'], ['#e6d9ff', '#ad93e6'], ['#fff3b0', '#e8c94f']];
const tile = (name, i, density) => ({ w: 64, h: 64, density, draw: async () => {
  const face = await portrait(name, true), size = Math.min(56 / face.w, 58 / face.h), w = face.w * size, h = face.h * size;
  return rect(0, 2, 64, 62, 15, '#1d0f0640') + rect(1, 1, 62, 61, 14, fade(...tiles[i % tiles.length])) + within(1, 1, 62, 61, 14, image(face.href, 32 - w / 2, 62 - h, w, h)) +
    rect(1.5, 1.5, 61, 60, 14, 'none', '#fff', 3);
} });
const all = (people, word, density) => Object.entries(people).map(([number, name], i) => [`${word}_${number}`, tile(name, i, density)]);
export const pictures = Object.fromEntries([...all(kinds, 'staff'), ...all(heads, 'friend', 4)]);         // who founds a company is chosen from large ones
