// Consoles as their makers put them together: body, trim and pad of one shape lie one over the other, all of one size.
// The shapes are 11 to 13 to carry, 21 to 23 at home, 31 to 33 computers; a body has 8 colours, a trim 5 qualities, and there are 3 pads.
import { finer } from '../icons.mjs';

const shapes = [11, 12, 13, 21, 22, 23, 31, 32, 33], many = { body: 8, trim: 5, pad: 3 };
const parts = shapes.flatMap(shape => Object.entries(many).flatMap(([part, n]) => Array.from({ length: n }, (_, i) => [`${part}_${shape}_${i}`, `console_${shape}_${part}_${i}`])));
await finer(240, parts.map(([, icon]) => icon));
export const apart = 'pictures';
export const density = 3;
export const icons = parts.map(([name, icon]) => `${name} ${icon}@240 80`).join();
