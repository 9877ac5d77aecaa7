// The games that the Hall of Games waits for, by their number: in gold once made, in grey before.
import { emoji, token } from '../kit.mjs';

const games = `23f1-fe0f 1f9f9 1f912 1f6cf-fe0f 1f34c 1f95e 1f4dc 1f6a6 1f356 1f408 1f9df 1f433 23f0 26bd 1f3da-fe0f 1f977 1f686 1f916 1f345 1f40e 1f35c 1f439 1f004
  2693 1f526 1f35f 1f3b8 1f95f 1fa84 1f50d 1f4cb 2602-fe0f 1f3b9 265f-fe0f 1f422 1f419 1f6a5 1f48c 1f336-fe0f 2601-fe0f`;
const grey = body => `<filter id="grey"><feColorMatrix type="saturate" values="0"/></filter><g filter="url(#grey)" opacity="0.75">${body}</g>`;
export const pictures = Object.fromEntries(games.split(/\s+/).flatMap((code, i) => ['', '_gray'].map(state => [`achievements_${i + 1}${state}`, { w: 64, h: 64, draw: async () => {
  const made = token(0, 0, 64, 4, await emoji(code));
  return state ? grey(made) : made;
} }])));
