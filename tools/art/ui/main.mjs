// What the two hubs have of their own: the shade under the top bar, and signs on round buttons.
import { chevrons, dots, fade, image, rect, redDot, squares } from '../kit.mjs';
import { portrait } from '../faces.mjs';

export const shared = true;                                   // drawn together with the letters
const sign = draw => ({ w: 56, h: 56, draw: () => draw(28, 28) });
export const pictures = {
  shade: { w: 16, h: 190, draw: () => rect(-8, 0, 32, 190, 0, fade('#142040c0', '#14204000')) },
  news: { w: 30, h: 30, draw: () => redDot(15, 15) },
  img_more_show: sign(squares), img_more_hide: sign(chevrons), img_left: sign(dots),
  staff: { w: 70, h: 70, draw: async () => { const face = await portrait('Coder', true), size = 70 / face.h; return image(face.href, 35 - face.w * size / 2, 0, face.w * size, 70); } },
};
export const icons = 'invitation 1f48c, hack_1 1f4b8, hack_2 1f494, hack_3 1f40c, hack_101 1f6e1-fe0f';
