// Large pictures of things of value: heaps in three sizes, boxes shut and open, cups.
const sizes = [1, 2, 3], kinds = [1, 2, 3, 4];
export const apart = 'films';
export const density = 3;
export const icons = [...['coins', 'gems', 'disks'].flatMap(name => sizes.map(n => `${name}_${n}`)), ...kinds.flatMap(n => [`chest_${n}`, `chest_${n}_open`]), ...sizes.map(n => `trophy_${n}`)].map(name => `${name} ${name} 112`).join();
