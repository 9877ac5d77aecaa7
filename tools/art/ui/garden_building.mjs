// The houses of the district, a star for each level.
import { disc, emoji, fade, image, star } from '../kit.mjs';

const houses = `canting 1f3ea 5, tushuguan 1f4da 5, yiyuan 1f3e5 5, lvxingshe 1f3e8 5, shiyanshi 1f52c 5, rencai 1f3e2 5, baokan 1f4f0 5, jiaoyisuo 1f3e6 5,
  gongsi 1f3ec 5, paichusuo 1f693 1, dajiuba 1f37b 1, jitan 26e9-fe0f 1, huishouzhan 267b-fe0f 1, shijieyouxishai 1f3aa 1, shanghui 1f3db-fe0f 5`;
const ground = disc(0, 0, 40, fade('#b6e37c', '#6fb44a'), '#4c8a34').replace('/>', ' transform="translate(48,70) scale(1,0.42)"/>');
export const pictures = Object.fromEntries(houses.split(/,\s*/).flatMap(line => {
  const [name, code, top] = line.split(' ');
  return Array(+top).fill(0).map((_, i) => [`${name}_${i + 1}`, { w: 96, h: 96, draw: async () => {
    const size = 56 + 4 * i;
    return ground + image(await emoji(code, 192), 48 - size / 2, 75 - size, size) +
      (top > 1 ? Array(i + 1).fill(0).map((_, n) => star(48 + (n - i / 2) * 15, 85, 0.62)).join('') : '');
  } }]);
}));
