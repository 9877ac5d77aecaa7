// What a game is about, in the colour of its quality: 1 to 5.
import { emoji, token } from '../kit.mjs';

const subjects = `kehuan 1f680, mofa 1fa84, lishi 1f3fa, junshi 1fa96, dushi 1f306, meishi 1f35c, chongwu 1f43e, zhentan 1f50d, jiangshi 1f9df, hanghai 2693, tiyu 26bd,
  kongbu 1f47b, gaoxiao 1f921, renzhe 1f977, lianai 1f495`;
export const pictures = Object.fromEntries(subjects.split(/,\s*/).flatMap(line => [1, 2, 3, 4, 5].map(step => {
  const [name, code] = line.split(' ');
  return [`${name}_${step}`, { w: 48, h: 48, draw: async () => token(0, 0, 48, step - 1, await emoji(code)) }];
})));
