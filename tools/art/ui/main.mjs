// What the two hubs have of their own: the shade under the top bar, and signs on round buttons.
import { emoji, fade, image, rect, redDot } from '../kit.mjs';
import { portrait } from '../faces.mjs';

export const shared = true;                                   // drawn together with the letters
const sign = (name, size) => ({ w: 56, h: 56, draw: async () => image(await emoji(name), 28 - size / 2, 28 - size / 2, size) });
export const pictures = {
  shade: { w: 16, h: 190, cap: 4, draw: (x, y, w, h) => rect(x, y, w, h, 0, fade('#16265ab0', '#16265a5c', '#16265a24', '#16265a00')) },
  news: { w: 30, h: 30, draw: () => redDot(15, 15) },
  img_more_show: sign('menu', 46), img_more_hide: sign('close_menu', 38), img_left: sign('more', 50),
  staff: { w: 70, h: 70, draw: async () => { const face = await portrait('Coder', true), size = 70 / face.h; return image(face.href, 35 - face.w * size / 2, 0, face.w * size, 70); } },
};
export const icons = 'invitation 1f48c, hack_1 1f4b8, hack_2 1f494, hack_3 1f40c, hack_101 1f6e1-fe0f';
