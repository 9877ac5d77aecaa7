// Sounds that no instrument makes. Each takes what its line says (from and to in Hz, for in seconds) and a die, and gives one channel.
import { rate, speak, say } from './voices.mjs';

const mix = (...parts) => {                                                       // [start, gain, sound]
  const all = new Float32Array(Math.max(...parts.map(([start, , sound]) => Math.round(start * rate) + sound.length)));
  for (const [start, gain, sound] of parts) for (let i = 0, at = Math.round(start * rate); i < sound.length; i++) all[at + i] += sound[i] * gain;
  return all;
};
const many = (count, make) => mix(...Array.from({ length: count }, (_, i) => make(i)));
const pick = (chance, from, to) => from + chance() * (to - from);

const full = sound => { const most = sound.reduce((most, value) => Math.max(most, Math.abs(value)), 1e-9); return sound.map(value => value / most); };

// Noise through a resonance that glides: with a short ring it sounds like paper, longer like wood, long like metal.
function burst({ from, to = from, for: last }, chance, ring) {
  const sound = new Float32Array(Math.ceil((last + ring * 7) * rate)), fade = Math.exp(-1 / ring / rate), before = [0, 0];
  for (let i = 0, soft = 0, one = 0, two = 0; i < sound.length; i++) {
    const t = Math.min(1, i / rate / last), turn = Math.cos(2 * Math.PI * from * (to / from) ** t / rate);
    soft += (chance() - .5 - soft) * .12;
    const now = soft * Math.sin(Math.PI * Math.sqrt(t)) ** 2;
    [one, two] = [now - before[i & 1] + 2 * fade * turn * one - fade * fade * two, one];
    before[i & 1] = now;
    sound[i] = one;
  }
  return full(sound);
}
// A pure tone that glides; it fades as fast as it is long.
function tone({ from, to = from, for: last }, shape = t => Math.min(1, t * 40) * (1 - t) ** 2, shake = 0) {
  const sound = new Float32Array(Math.ceil(last * rate));
  for (let i = 0, phase = 0; i < sound.length; i++) {
    const t = i / sound.length;
    phase += from * (to / from) ** t * (1 + shake * Math.sin(2 * Math.PI * 5.5 * i / rate)) / rate;
    sound[i] = Math.sin(2 * Math.PI * phase) * shape(t);
  }
  return sound;
}
// Softer above so many Hz, as through a wall.
function muffled(sound, hz) {
  const part = 1 - Math.exp(-2 * Math.PI * hz / rate);
  for (let i = 0, one = 0, two = 0; i < sound.length; i++) sound[i] = two += ((one += (sound[i] - one) * part) - two) * part;
  return sound;
}
const swell = t => Math.sin(Math.PI * t) ** 2;
const key = chance => mix([0, 1, burst({ from: pick(chance, 1300, 2100), for: .007 }, chance, .0008)], [.002, 1.5, burst({ from: pick(chance, 260, 340), for: .01 }, chance, .004)]);
const ring = (hz, last) => mix(...[1, 1.73, 2.33, 3.9].map((mode, i) => [0, .5 ** i, tone({ from: hz * mode, for: last / mode }, t => Math.min(1, t * 300) * Math.exp(-6 * t))]));

export const noises = {
  swish: (line, chance) => burst(line, chance, .0005),
  knock: (line, chance) => burst(line, chance, .004),
  coin: ({ from }, chance) => mix([0, 1, ring(from, .28)], [0, .12, burst({ from: from * 2, for: .004 }, chance, .001)]),
  drop: line => tone(line),
  bell: ({ from, for: last = .9 }) => mix([0, 1, ring(from, last)], [.11, .8, ring(from, last)]),
  typing: ({ for: last = 1 }, chance) => { let at = 0; return many(Math.round(last * 9), () => [at += pick(chance, .06, .16) * .9, pick(chance, .5, 1), key(chance)]); },
  paper: ({ for: last = .5 }, chance) => many(Math.round(last * 26), i => [i / 26 * pick(chance, .6, 1), pick(chance, .2, 1), burst({ from: pick(chance, 1800, 3600), for: .05 }, chance, .0004)]),
  spray: ({ from, for: last }, chance) => many(5, i => [i * last / 5, .7 + .1 * (i & 1), burst({ from, to: from * 1.15, for: last / 4 }, chance, .0006)]),
  hammer: ({ from = 420 }, chance) => many(3, i => [i * .24, 1 - .15 * i, mix([0, 1, burst({ from, for: .012 }, chance, .009)], [0, .35, ring(from * 4.1, .12)])]),
  saw: (line, chance) => many(6, i => [i * .34, .8, burst({ from: i % 2 ? 900 : 1300, to: i % 2 ? 1300 : 900, for: .3 }, chance, .0012)]),
  crunch: (line, chance) => many(9, i => [Math.floor(i / 3) * .21 + pick(chance, 0, .06), pick(chance, .5, 1), burst({ from: pick(chance, 700, 1500), for: .018 }, chance, .0012)]),
  machine: ({ for: last }, chance) => many(Math.round(last * 4), i => [i / 4, 1, mix([0, .5, burst({ from: 180, to: 260, for: .2 }, chance, .003)], [.02, i % 2 ? .5 : .8, burst({ from: i % 4 === 3 ? 700 : 480, for: .012 }, chance, .006)])]),
  steps: (line, chance) => { const pace = pick(chance, .46, .58); return many(9, i => [i * pace, Math.sin(Math.PI * (i + 1) / 10), mix([0, 1, burst({ from: i % 2 ? 190 : 220, for: .02 }, chance, .004)], [.015, .15, burst({ from: 1500, for: .03 }, chance, .0005)])]); },
  car: (line, chance) => { const hz = pick(chance, 260, 420); return muffled(mix([0, 1, burst({ from: hz, to: hz * .7, for: 6 }, chance, .0012)]), 900); },
  bird: (line, chance) => { const hz = pick(chance, 2600, 3900); return many(Math.round(pick(chance, 3, 7)), i => [i * .13 + pick(chance, 0, .03), pick(chance, .5, 1), tone({ from: hz * pick(chance, .9, 1.1), to: hz * pick(chance, .95, 1.25), for: pick(chance, .06, .11) }, swell)]); },
  cricket: () => many(24, i => [Math.floor(i / 3) * .42 + i % 3 * .045, 1, tone({ from: 4300, for: .035 }, swell)]),
  phone: () => muffled(many(2, i => [i * 1.6, 1, mix([0, 1, tone({ from: 784, for: .9 }, t => swell(t) * (.6 + .4 * Math.sin(t * 113)))], [0, .7, tone({ from: 988, for: .9 }, t => swell(t) * (.6 - .4 * Math.sin(t * 113)))])]), 1200),
  mug: (line, chance) => mix([0, 1, ring(pick(chance, 1300, 1700), .1)], [0, 1, burst({ from: 300, for: .02 }, chance, .004)]),
  murmur: (line, chance) => muffled(say({ pitch: pick(chance, 110, 230), size: pick(chance, 1, 1.2) }, '一二三四五，一二三四五六七。', 3.2, Math.floor(chance() * 999)), 520),
  wind: (line, chance) => muffled(mix([0, 1, burst({ from: pick(chance, 300, 500), to: pick(chance, 300, 600), for: 8 }, chance, .0006)]), 1000),
  whistle: ({ from = 1047 }) => { let at = 0; return many(4, i => { const last = [.22, .22, .7, .6][i]; return [(at += last) - last, 1, tone({ from: from * [1, 9 / 8, 3 / 2, 5 / 4][i], for: last * 1.05 }, t => Math.min(1, t * 9, (1 - t) * 7), .006)]; }); },
  meow: () => speak({ pitch: 560, size: .72, breath: .05 }, [[0, 'm', -4], [.06, 'i', 0], [.16, 'a', 4], [.34, 'o', 1], [.5, 'u', -5], [.62, '.', -7]], .75),
  bark: () => speak({ pitch: 330, size: .95, breath: .5 }, [[0, 'b', 2], [.02, 'a', 5], [.08, 'o', -2], [.13, '.', -6], [.24, 'b', 2], [.26, 'a', 6], [.33, 'o', -3], [.38, '.', -6]], .5),
  yum: () => speak({ pitch: 250, breath: .1 }, [[0, 'm', 0], [.16, 'm', 4], [.34, 'm', -1], [.5, '.', -3]], .6),
  cheers: (line, chance) => mix(...Array.from({ length: 9 }, () => [pick(chance, 0, .22), pick(chance, .5, 1), speak({ pitch: pick(chance, 190, 430), breath: .3 }, [[0, 'h', 0], [.06, 'e', 3], [.2, 'a', 6], [.6, 'a', 3], [.85, '.', 0]], .95)]),
    ...Array.from({ length: 46 }, (_, i) => [i * .021 + pick(chance, 0, .03), pick(chance, .2, .6) * Math.sin(Math.PI * (i + 3) / 50), burst({ from: pick(chance, 900, 1700), for: .012 }, chance, .0009)])),
  oh: () => speak({ pitch: 270, breath: .15 }, [[0, 'h', 0], [.05, 'o', 3], [.14, 'a', 7], [.3, '.', 5]], .4),
};
