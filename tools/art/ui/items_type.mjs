// What kind of game it is, in the colour of its quality: 1 to 5.
import { emoji, token } from '../kit.mjs';

const kinds = `juese 1f5e1-fe0f, sheji 1f52b, dongzuo 1f94a, jingyin 1f3ea, maoxian 1f9ed, celue 265f-fe0f, tafang 1f3f0, kapai 1f0cf, qipai 1f3b2, yizhi 1f9e9, jingsu 1f3c1,
  paoku 1f45f, yinyue 1f3b5, jingji 1f3c6, xiuxian 1f388`;
export const pictures = Object.fromEntries(kinds.split(/,\s*/).flatMap(line => [1, 2, 3, 4, 5].map(step => {
  const [name, code] = line.split(' ');
  return [`${name}_${step}`, { w: 48, h: 48, draw: async () => token(0, 0, 48, step - 1, await emoji(code)) }];
})));
