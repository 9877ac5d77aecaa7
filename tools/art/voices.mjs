// Friendly babble with the melody of speech: a glottal pulse through the resonances of a mouth that moves from sound to sound.
export const rate = 44100;
export const dice = seed => () => (seed = seed * 48271 % 2147483647) / 2147483647;       // falls alike at every run

// The mouth's first three resonances in Hz, and how loud it is.
const mouth = { a: [850, 1250, 2800, .75], e: [600, 2100, 2900, .9], i: [330, 2600, 3200, .75], o: [500, 950, 2700, .95], u: [380, 900, 2600, .75], E: [560, 1550, 2600, .85],
  m: [260, 950, 2200, .3], n: [260, 1600, 2600, .3], l: [360, 1150, 2700, .5], w: [320, 700, 2300, .5], y: [290, 2300, 3000, .55],
  b: [240, 800, 2100, .02], d: [240, 1700, 2700, .02], g: [240, 1400, 2300, .02], h: [550, 1500, 2600, .12], '.': [500, 1500, 2600, 0] };

// path: what the mouth does, [start, sound, semitones above the voice's pitch] one after the other.
export function speak({ pitch, size = 1, breath = .1, soft = 6000 }, path, seconds) {
  const sound = new Float32Array(Math.ceil(seconds * rate)), noise = dice(7), now = [500, 1500, 2600, 0], poles = Array.from({ length: 5 }, () => [0, 0]);
  let step = 0, phase = 0, high = path[0][2], tilt = 0, wander = 0, hiss = 0, room = 0;
  const move = 1 - Math.exp(-1 / .014 / rate), glide = 1 - Math.exp(-1 / .035 / rate), dark = 1 - Math.exp(-2 * Math.PI * soft / rate);
  const fade = [70, 100, 160, 250, 320].map(width => Math.exp(-Math.PI * width / rate)), place = [0, 0, 0, 3700, 4600].map(hz => Math.cos(2 * Math.PI * hz / size / rate));
  for (let i = 0; i < sound.length; i++) {
    const t = i / rate;
    while (path[step + 1]?.[0] <= t) step++;
    const target = mouth[path[step][1]];
    for (let k = 0; k < 4; k++) now[k] += (target[k] - now[k]) * move;
    high += (path[step][2] - high) * glide;
    if (i % 64 === 0) {
      wander += (noise() - .5) * .05 - wander * .02;
      for (let k = 0; k < 3; k++) place[k] = Math.cos(2 * Math.PI * now[k] / size / rate);
    }
    phase += pitch * 2 ** ((high + wander + .15 * Math.sin(2 * Math.PI * 5.2 * t)) / 12) / rate;
    if (phase >= 1) phase -= 1;
    const open = phase / .62, pulse = open < 1 ? 2 * open - 3 * open * open : 0;
    hiss += (noise() - .5 - hiss) * .5;
    const before = tilt;
    tilt += (pulse + breath * hiss * (open < 1 ? 2 : .5) - tilt) * dark;
    let out = (tilt - .92 * before) * now[3];                                      // lips let high tones through more easily
    for (let k = 0; k < 5; k++) {
      const r = fade[k], [one, two] = poles[k], made = (1 - 2 * r * place[k] + r * r) * out + 2 * r * place[k] * one - r * r * two;
      poles[k][1] = one;
      out = poles[k][0] = made;
    }
    sound[i] = out;
  }
  for (const [delay, part] of [[.011, .22], [.017, .16], [.029, .1], [.041, .07]])        // a small room
    for (let i = sound.length - 1, far = Math.round(delay * rate); i >= far; i--) sound[i] += part * sound[i - far];
  return sound;
}

// A line as its writing says it: a syllable for each character, always the same one, a pause after each phrase, and the melody that its mark asks for.
const calm = [-8, -5, -3, 0, 2, 4, 7, 9, 12];                                              // steps of a scale that fits every tune
export function say(voice, line, seconds, seed) {
  const chance = dice(seed * 7919 + 13), one = row => row[Math.floor(chance() * row.length)], phrases = line.match(/[^，。！？、：；,.!?:;]+[，。！？、：；,.!?:;“”]*/g);
  const syllables = phrase => phrase.match(/\p{Script=Han}/gu) ?? phrase.match(/[aeiouy]+/gi) ?? ['a'];
  const beats = phrases.reduce((sum, phrase) => sum + syllables(phrase).length + .5 + 1.1, 0) - 1.1, beat = (seconds - .3) / beats, path = [[0, '.', 0]];
  let at = .03;
  phrases.forEach((phrase, i) => {
    const letters = syllables(phrase), all = letters.length, mark = phrase.match(/[？?]/) ? 'ask' : phrase.match(/[！!]/) ? 'call' : i < phrases.length - 1 && !phrase.match(/[。.]/) ? 'more' : 'end';
    let step = { ask: 3, call: 5, more: 4, end: 4 }[mark];
    for (let n = 0; n < all; n++) {
      const last = n === all - 1, length = beat * (last ? 1.5 : 1), sign = letters[n].codePointAt(), vowel = 'aaeiouEo'[sign % 8];
      step = Math.min(6, Math.max(1, step + one([-2, -1, -1, 1, 1]) - (n > all / 2 ? 1 : 0) + (step < 2 ? 2 : 0)));
      const pitch = calm[step], start = 'mnlwybdgbdlnm'[sign % 13];
      path.push([at, start, pitch], [at + Math.min(.055, length * .35), vowel, pitch]);
      if (last) path.push([at + length * .5, vowel, calm[{ ask: Math.min(8, step + 3), call: Math.max(0, step - 2), more: step + 1, end: Math.max(0, step - 3) }[mark]]]);
      else if (chance() < .25) path.push([at + length * .72, one('nmy'), pitch]);
      at += length;
    }
    path.push([at, '.', path.at(-1)[2]]);
    at += beat * 1.1;
  });
  return speak(voice, path, seconds);
}
