// What kind of game it is, large, by number.
const codes = '1f5e1-fe0f 1f52b 1f94a 1f3ea 1f9ed 265f-fe0f 1f3f0 1f0cf 1f3b2 1f9e9 1f3c1 1f45f 1f3b5 1f3c6 1f388'.split(' ');
export const icons = codes.map((code, i) => `${i + 1}_light ${code} 72`).join(', ');
