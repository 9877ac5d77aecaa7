// Large pictures of things of value: heaps, boxes shut and open, cups.
export const apart = 'films';
export const density = 3;
export const icons = ['coins_1', 'coins_2', 'coins_3', 'gems_1', ...[1, 2, 3, 4].flatMap(n => [`chest_${n}`, `chest_${n}_open`]), 'trophy_1', 'trophy_2'].map(name => `${name} ${name} 112`).join();
