// Tiers of the league as one reaches them: the emblems of ranking.mjs, large.
import { finer } from '../icons.mjs';

const tiers = Array.from({ length: 24 }, (_, i) => `league_${i + 1}`);
await finer(340, tiers);
export const apart = 'pictures';
export const icons = tiers.map(name => `${name} ${name}@340 170`).join();
