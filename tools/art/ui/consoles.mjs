// Consoles as their makers put them together: body, trim and pad of one shape lie one over the other, all of one size.
// The shapes are 11 to 13 to carry, 21 to 23 at home, 31 to 33 computers; a body has 8 colours, a trim 5 qualities, and there are 3 pads.
const shapes = [11, 12, 13, 21, 22, 23, 31, 32, 33], parts = { body: 8, trim: 5, pad: 3 };
export const apart = 'pictures';
export const icons = shapes.flatMap(shape => Object.entries(parts).flatMap(([part, many]) => [...Array(many).keys()].map(n => `${part}_${shape}_${n} console_${shape}_${part}_${n} 80`))).join();
