// The login screen: the game's name in both languages, the air between the town and whoever looks at it, and the shine on the button.
import { chevrons, fade, path, rect, text } from '../kit.mjs';

const name = words => (x, y, w, h) => text(w / 2, h - 46, words, 104, { edge: '#12386e', width: 26, fill: '#12386e' }) +
  text(w / 2, h - 56, words, 104, { edge: '#2f7fd8', width: 15, fill: fade('#fffbd6', '#ffc027') });

export const apart = 'films';
export const pictures = {
  title: { w: 580, h: 158, draw: name('星星工作室') },
  title_en: { w: 580, h: 158, draw: name('Star Studio') },
  sky: { cap: Infinity, w: 16, h: 640, draw: (x, y, w, h) => rect(x, y, w, h, 0, fade('#a9dcff', '#d9f1ffcc', '#ffffff00', '#14204000', '#142040cc')) },
  shine: { w: 70, h: 70, draw: () => path('M26,0 h22 l-26,70 h-22z', '#ffffff70') + path('M58,0 h8 l-26,70 h-8z', '#ffffff50') },
  more: { w: 46, h: 34, draw: (x, y, w, h) => chevrons(w / 2 + 2, h / 2) },
};
