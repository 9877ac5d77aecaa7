// A piece of somebody: enough of them, and he comes to work.
import { fade, image, path } from '../kit.mjs';
import { kinds, portrait } from '../faces.mjs';

const shape = 'M12,16 H22 C18,4 38,4 34,16 H44 Q50,16 50,22 V32 C62,28 62,48 50,44 V54 Q50,60 44,60 H12 Q6,60 6,54 V44 C16,48 16,28 6,32 V22 Q6,16 12,16z';
export const pictures = Object.fromEntries(Object.entries(kinds).map(([kind, name]) => [`card_${kind}`, { w: 64, h: 64, draw: async () => {
  const face = await portrait(name, true), size = Math.min(50 / face.w, 50 / face.h), w = face.w * size, h = face.h * size;
  return `<clipPath id="piece"><path d="${shape}"/></clipPath>` + path(shape, fade('#fff7df', '#f3cf86')) +
    `<g clip-path="url(#piece)">${image(face.href, 29 - w / 2, 61 - h, w, h)}</g>` + path(shape, 'none', '#a8672c', 3);
} }]));
