// The common sheet: every piece of the interface, and the icons that more than one screen shows.
import { pieces } from '../kit.mjs';

export const shared = true;                                   // lies beside the letters in one texture, so both are drawn together
export const pictures = Object.fromEntries(Object.entries(pieces).map(([name, [cap, w, h, shape]]) => [name, { cap, w, h, draw: shape }]));
// Name and code point of an icon, 64 points large.
export const icons = `coin 1fa99, gem 1f48e, data 1f4be, heart 2764-fe0f, thumb 1f44d, cup 1f3c6, medal 1f3c5, phone 1f4f1, stick 1f579-fe0f, pc 1f5a5-fe0f,
  gift 1f381, tasks 1f4cb, day 1f4c5, town 1f3d8-fe0f, sack 1f4b0, chart 1f4ca, ticket 1f39f-fe0f, crown 1f451, swords 2694-fe0f, pad 1f3ae, bag 1f392, box 1f4e6, hands 1f91d,
  mail 1f4e8, gear 2699-fe0f, lock 1f512, bolt 26a1, book 1f4d6, paint 1f3a8, note 1f3b5, bulb 1f4a1, target 1f3af, chip 1f9e0, horn 1f4e2, piece 1f9e9, clock 23f0, rocket 1f680`;
