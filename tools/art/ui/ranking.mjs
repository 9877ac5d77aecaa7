// Tiers of the league, three to each emblem: one star, two, three.
import { emoji, image, star } from '../kit.mjs';

const emblems = ['1f949', '1f948', '1f947', '1f3c5', '1f396-fe0f', '1f3c6', '1f451', '1f48e'];
const tier = (code, stars) => ({ w: 64, h: 64, draw: async () => image(await emoji(code), 5, 0, 54) +
  Array.from({ length: stars }, (_, i) => star(32 + (i - (stars - 1) / 2) * 17, 53, 0.68)).join('') });
export const pictures = Object.fromEntries(emblems.flatMap((code, i) => [1, 2, 3].map(stars =>
  [`ranking_${String(i * 3 + stars).padStart(2, '0')}`, tier(code, stars)])));
