// What a game is about, large, by number.
const codes = '1f680 1fa84 1f3fa 1fa96 1f306 1f35c 1f43e 1f50d 1f9df 2693 26bd 1f47b 1f921 1f977 1f495'.split(' ');
export const icons = codes.map((code, i) => `${i + 1}_light ${code} 72`).join(', ');
