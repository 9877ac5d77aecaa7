// The nodes of the research trees, platform by platform.
const trees = {
  phone: '1f446 1f6e1-fe0f 1f4f3 1f50b 1f4f1',
  handheld: '1f3ae 2728 1faab 1f9e9 1f517 1f508 1f456',
  goggles: '1f97d 1f9e2 1f50a 1f44b 1f7e9 1f3d9-fe0f 1f525 1f9f1',
  cartridge: '1f4a8 1f3a8 1f3b5 1f4be 1f3f7-fe0f',
  home: '1f579-fe0f 1f46c 1f6cb-fe0f 1f92b 1f3ed 1f512 1f5bc-fe0f',
  next: '26bd 1f487 26a1 1f4a7 2601-fe0f 1f9e0 1f3bb 1f483 1f6aa',
  mini: '1f933 23f1-fe0f 1f3c5 1f4e4',
  web: '1f310 1f4d1 1f52e 1f454 1f504 1f516',
  pc: '1f4a1 2328-fe0f 1f5a5-fe0f 1f41f 1f418 1f3a9 1f916 1f50c',
};
export const icons = Object.entries(trees).flatMap(([name, codes]) => codes.split(' ').map((code, i) => `${name}_${i + 1} ${code}`)).join();
