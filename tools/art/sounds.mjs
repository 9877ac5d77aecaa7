// How the game sounds: effects and looping tunes, written as short scores, played by a sound font and a little shaped noise.
import fs from 'fs';
import os from 'os';
import path from 'path';
import { createHash } from 'crypto';
import { promisify } from 'util';
import { execFile } from 'child_process';
import midi from 'midi-file';
import { AbcNotation, Chord, Note, Scale } from 'tonal';

// A part is [instrument, decibels beside the other parts, bars, lowest note]. Bars stand between |, the steps of a bar are equally long:
//   c C c' C,  notes in ABC letters (C is middle C, c the octave above; ^ sharp, _ flat, = natural); joined letters sound together
//   1 2 3 ...  a note of the chord, counted upwards from its bass       x  the whole chord, less the root if it has four notes
//   .  silence      -  the step before goes on      %  the bar before again      a part that is shorter than its tune starts over
const instruments = { electricPiano: 4, celesta: 8, glockenspiel: 9, vibraphone: 11, marimba: 12, guitar: 24, bass: 35, pizzicato: 45,
  harp: 46, timpani: 47, strings: 49, trumpet: 56, horn: 60, clarinet: 71, flute: 73, kalimba: 108,
  muted: 59, drums: 40 };
const drums = { k: [36, .6], t: [38, 1], s: [39, 1], r: [37, .6], w: [76, .6], v: [77, .6], a: [82, .45], i: [81, .45] };
//              kick         brush tap   slap        rim          wood blocks: high, low    shaker        triangle

const tunes = {
  login: { bpm: 76, key: 'C major', room: 110,                                    // calm, hopeful
    chords: `C | G/B | Am7 | F | Dm7 | C/E | F | Gsus4 G | C | G/B | Am7 | Em7 | F | C/E | Dm7 | Gsus4 G`,
    parts: [
      ['celesta', 0, `e - - f g - c' - | b - - - g - - - | c' - - b a - e - | a - - - - - . . |
                      f - - g a - d' - | c' - - - g - - - | a - g - f - e - | d - - - - - . . |
                      . . . . . . 5 6 | . . . . . . 5 4 | . . . . . . 5 6 | . . . . . 4 5 6 |
                      . . . . . . 6 5 | . . . . 3 4 5 6 | . . . . . . 4 5 | . . . . 6 5 4 3`, 'G4'],
      ['flute', -2, `. | % | % | % | % | % | % | % |
                    e - - f g - c' - | d' - - - b - g - | c' - - b a - e - | g - - - b - - - |
                    a - - b c' - a - | g - - - e - g - | f - - g a - f - | g - f - d - B -`],
      ['harp', -5, `1 3 4 5 6 5 4 3 | % | % | 1 3 5 4 6 5 4 3`, 'G2'],
      ['bass', -6, `1 - - - - - 3 - | 1 - - - - - - -`, 'E2'],
      ['strings', -10, `x | % | % | % | % | % | % | x x`, 'G3'],
      ['drums', -14, `. | % | % | % | % | % | % | i . . . | a . a . | a . a a | a . a . | i . a a`],
    ] },
  company: { bpm: 116, key: 'F major', room: 40,                                  // busy, light, playful
    chords: `F | Dm | Gm7 | C7 | F | A7 | Dm7 G7 | C7 | F | Dm | Gm7 | C7 | Am7 | D7 | Gm7 C7 | F | Bb | F/A | Gm7 | F | Bb | Am7 | G7 | C7`,
    parts: [
      ['marimba', 0, `c . d c . A . c | d . f d . A . . | d . f d . B . d | e . g e . c . . |
                      f . g f . c . f | e . g e . ^c . e | f . a f . =B . d | c . d e . g . . |
                      c . d c . A . c | d . f d A . d f | g . a g . d . B | c . e g . e . c |
                      c . e c . A . c | d . ^f d . A . c | B . d g . e . c | f . c A F . . . |
                      1 . 3 4 . 3 5 . | 1 . 3 4 . 3 5 3 | 1 . 3 4 . 3 5 . | 4 3 . 4 5 . 3 . |
                      1 . 3 4 . 3 5 . | 1 . 3 4 . 3 5 3 | 5 4 3 . 5 4 3 . | 3 4 5 6 5 4 3 2`, 'F3'],
      ['clarinet', -2, `. | % | % | % | % | % | % | % | % | % | % | % | % | % | % | % |
                        d - - c d - f - | c - - A c - - - | B - - A B - d - | A - - G A - - - |
                        d - - f b - - a | g - - e c - - - | =b - - a g - f - | e - - - g - . .`],
      ['pizzicato', -6, `. x . . x . x . | % | % | . x . . x . x x | . x . . x . x . | % | % | . x . . x . . .`, 'A3'],
      ['bass', -5, `1 . . 3 . . 1 . | % | % | 1 . . 3 . 1 3 .`, 'E2'],
      ['glockenspiel', -10, `. | % | % | . . . . . . 3 4 | . | % | % | . . . . 4 . . .`, 'C5'],
      ['drums', -9, `ka a sa a ka a sa a | ka a sa a ka ka sa a | ka a sa a ka a sa a | ka a sa w ka v sa w`],
    ] },
  district: { bpm: 82, key: 'G major', room: 90,                                  // a relaxed evening
    chords: `Gmaj7 | Em7 | Am7 | D7 | Gmaj7 | E7 | Am7 | D7 | Cmaj7 | Cm6 | Bm7 | E7 | Am7 | Cm6 | Gmaj7 | Am7 D7`,
    parts: [
      ['vibraphone', 0, `B - d f - - e d | - - B - - - . . | A - c e - - d c | - - A - - - . . |
                         B - d f - - a b | - - - ^g - - e - | c - e g - - f e | - - d - c - A - |
                         e - - g - - b - | a - - g - - _e - | d - - f - - a - | ^g - - - e - - - |
                         c - - e - - g - | _e - - - c - A - | B - - d - - f - | e - - c A - f -`],
      ['guitar', -6, `x . . x . . x . | . . x . . x . .`, 'G3'],
      ['electricPiano', -12, `x | % | % | % | % | % | % | % | % | % | % | % | % | % | % | x x`, 'D4'],
      ['bass', -5, `1 - - 1 3 - - 3 | 1 - - 1 3 - 2 -`, 'E2'],
      ['drums', -10, `kra a a ra ka a ra a | ka a ra a kra a a ka`],
    ] },
  guide: { bpm: 104, key: 'G major', room: 30,                                    // curious: the first day in a new office
    chords: `G | Em7 | Am7 | D7 | G | Em7 | C | D7 | C | G/B | Am7 | Em7 | C | G/B | Am7 | D7`,
    parts: [
      ['kalimba', 0, `d . B d g . d . | e . g e d . B . | c . e a g . e . | f . e d A . . . |
                      B . d g b . g . | b . g e d . e . | e . g e c . e . | d . f a d' . . . |
                      . . 3 4 . . 4 3 | . . 3 4 . . 5 4 | . . 3 4 . . 4 3 | . . 5 4 . . 3 . |
                      . . 3 5 . . 4 3 | . . 3 4 . . 5 6 | . . 4 5 . . 4 3 | . . 3 4 5 . 6 .`, 'G4'],
      ['flute', -2, `. | % | % | % | % | % | % | % |
                     e - - g - - e - | d - - B - - d - | c - - e - - a - | g - - - - - . . |
                     e - - g - - c' - | b - - g - - d - | e - - c - - e - | d - f - a - . .`],
      ['pizzicato', -6, `. x . . x . x . | % | . x . . x . x x | . x . . x . . . `, 'A3'],
      ['bass', -5, `1 . . 3 . . 1 . | % | % | 1 . . 3 . 1 3 .`, 'E2'],
      ['drums', -11, `k . a . r . a . | k . a a r . a . | k . a . r . a . | k . a a r . w v`],
    ] },
};

// Effects keep to C D E G A, which every tune's key has, so that they fit the music. A step lasts so many milliseconds.
// Air is shaped noise: [decibels, start, length, from Hz, to Hz, ringing time]. A coin rings in the modes of a round plate.
const coin = (start, hz, loud) => [1, 1.73, 2.33, 3.9].map((mode, i) => [loud - i * 6, start, .002, hz * mode, hz * mode, .05 / mode]);
const effects = {
  button_click: { step: 60, seconds: .14, parts: [['marimba', 0, 'G']], air: [[-6, 0, .012, 900, 600, .0006]] },
  item_click: { step: 60, seconds: .16, parts: [['kalimba', 0, 'e']], air: [[-10, 0, .02, 1800, 1400, .0004]] },
  panel_open: { step: 50, seconds: .45, parts: [['marimba', 0, 'G c e'], ['harp', -4, '. . g']], air: [[-6, 0, .2, 500, 1700, .0005]] },
  panel_close: { step: 50, seconds: .35, parts: [['marimba', 0, 'e c G']], air: [[-6, 0, .16, 1600, 450, .0005]] },
  warning: { step: 110, seconds: .6, parts: [['marimba', 0, 'a e'], ['kalimba', -3, 'a e']] },   // mild: it comes with every short message
  error: { step: 110, seconds: .4, parts: [['marimba', 0, 'A E'], ['pizzicato', -3, 'A E']],
    air: [[-8, 0, .03, 320, 200, .003], [-8, .11, .03, 280, 180, .003]] },
  coins_added: { step: 60, seconds: .8, parts: [['glockenspiel', -6, `g . a . c' d' . e'`]],
    air: [0, .07, .13, .2, .26, .31, .4].flatMap((start, i) => coin(start, 2500 + i % 3 * 240 + i * 50, i - 6)) },
  experience_added: { step: 45, seconds: .9, parts: [['celesta', 0, `c d e g a c'`], ['harp', -3, `c d e g a c'`]] },
  items_added: { step: 70, seconds: .6, parts: [['pizzicato', 0, 'G c'], ['glockenspiel', -8, '. . g']],
    air: [[-6, 0, .03, 320, 200, .004], [-12, .03, .12, 1500, 2600, .0004]] },
  list_tick: { step: 40, seconds: .06, parts: [['drums', 0, 'w']] },                // a strip moves on by one
  key_pressed: { step: 40, seconds: .07, parts: [['drums', 0, 'r']], air: [[-8, 0, .008, 2400, 1500, .0004]] },
  number_tick: { step: 40, seconds: .05, parts: [['drums', 0, 'v']] },
  reward_burst: { step: 40, seconds: 1.6, air: [[-8, .3, .5, 900, 3000, .0004]],
    parts: [['harp', 0, `C E G A c e g a c' e'`], ['celesta', -3, '. . . . . . . . . ceg'],
      ['glockenspiel', -6, `. . . . . . . . . c'e'g' . . g' . e' . c''`]] },
  level_up: { step: 100, seconds: 2.4,
    parts: [['horn', 0, 'G . G G A - - c - e - - - - - -'], ['trumpet', -3, 'c . c c d - - e - g - - - - - -'],
      ['timpani', -6, 'C, . . . G,, . . . . C, - - -'], ['glockenspiel', -9, `. . . . . . . . . c'e'g'`]] },
};

const rate = 48000;
// How many cents the font's pizzicato is too high, from C3 upwards. The other instruments are in tune.
const sour = [27, 16, 18, 20, 21, -6, -8, 39, 41, 16, 16, 16, 11, 11, 11, 11, 15, 14, 14, -23, -22, -22, -22, 10, 10, 10, 10, 11,
  -13, -13, -13, -22, -22, -22, -22, -22, -22];

const fail = words => { throw new Error(words); };
const above = (pitch, floor) => floor + (pitch - floor % 12 + 12) % 12;
const dice = seed => () => (seed = seed * 48271 % 2147483647) / 2147483647;       // falls alike at every run

// The steps of a text as { at, length, token }, in beats.
function steps(text, bars, step) {
  const rows = text.split('|').map(row => row.trim().split(/\s+/)), found = [];
  rows.forEach((row, i) => { if (row[0] === '%') rows[i] = rows[i - 1]; });
  for (let bar = 0; bar < bars; bar++) rows[bar % rows.length].forEach((token, i, row) => {
    const length = step ?? 4 / row.length;
    if (token === '-') found.at(-1).length += length;
    else found.push({ at: bar * 4 + i * length, length, token });
  });
  return found.filter(({ token }) => token !== '.');
}

// The parts of a score as notes: { at, length, key, strength, melody }.
function read(name, { key: mode = 'C major pentatonic', chords = 'C', step, parts }) {
  const scale = Scale.get(mode).notes, bars = chords.split('|').length;
  const harmony = steps(chords, bars).map(({ at, length, token }) => {
    const { notes, tonic, bass } = Chord.get(token);
    return { token, at, end: at + length, notes: notes.map(Note.chroma), bass: Note.chroma(bass || tonic) };
  });
  const letter = abc => {
    const note = AbcNotation.abcToScientificNotation(abc), own = scale.find(other => other[0] === note[0]);
    return Note.midi(/^[_=^]/.test(abc) ? note : (own ?? fail(`${name}: ${abc} is not in ${mode}`)) + note.slice(1));
  };
  const keys = (token, { notes, bass }, floor) => {
    if (token === 'x') return notes.slice(-3).map(pitch => above(pitch, floor)).sort((a, b) => a - b);
    if (!/\d/.test(token)) return token.match(/[_=^]?[A-Ga-g][',]*/g).map(letter);
    const row = notes.map(pitch => above(pitch, above(bass, floor))).sort((a, b) => a - b);
    return [row[(token - 1) % row.length] + 12 * Math.floor((token - 1) / row.length)];
  };
  const played = parts.map(([instrument, , text, lowest = 'C3']) => steps(text, bars, step && step / 500).flatMap(({ at, length, token }) => {
    if (instrument === 'drums') return [...token].map(drum => ({ at, length, key: drums[drum][0], strength: drums[drum][1] }));
    const chord = keys(token, harmony.find(({ end }) => at < end), Note.midi(lowest));
    return chord.map((key, i) => ({ at: at + i * .015, length, key, strength: 1, melody: !/[\dx]/.test(token) }));
  }));
  if (chords !== 'C') check(name, harmony, played, bars);
  return played;
}

// A melody never stays a semitone above a note of its chord, and no bar of a tune comes more than four times.
function check(name, harmony, played, bars) {
  for (const notes of played) notes.forEach(({ at, length, key, melody }, i) => {
    const clash = harmony.find(chord => chord.at < at + length && at < chord.end && chord.notes.some(pitch => (key - pitch) % 12 === 1));
    const passing = length <= .5 && at % 1 && Math.abs(notes[i + 1]?.key - key) <= 2;
    if (melody && clash && !passing) fail(`${name}, bar ${Math.floor(at / 4) + 1}: ${Note.fromMidi(key)} against ${clash.token}`);
  });
  const seen = {};
  for (let bar = 0; bar < bars; bar++) {
    const inside = notes => notes.filter(({ at }) => Math.floor(at / 4) === bar).map(({ at, key }) => `${Math.round(at % 4 * 99)} ${key}`);
    const content = played.map(inside).join('|');
    if ((seen[content] = (seen[content] ?? 0) + 1) > 4) fail(`${name}: bar ${bar + 1} comes once more`);
  }
}

// One part as a MIDI file.
function write(instrument, notes, { bpm = 120, room = 20 }, seat, end) {
  const channel = instrument === 'drums' ? 9 : 0, wobble = dice(1 + instruments[instrument]);
  const control = (controllerType, value) => ({ at: 0, type: 'controller', channel, controllerType, value });
  const events = [{ at: 0, type: 'setTempo', microsecondsPerBeat: Math.round(6e7 / bpm) }, control(10, seat), control(91, room),
    { at: 0, type: 'programChange', channel, programNumber: instruments[instrument] }];
  if (instrument === 'pizzicato') {                                               // a tuning message, and the controls that choose this tuning
    const pitches = sour.map((cents, i) => Math.round((48 + i - cents / 100) * 16384));
    const data = [127, 127, 8, 2, 0, sour.length, ...pitches.flatMap((pitch, i) => [48 + i, pitch >> 14, pitch >> 7 & 127, pitch & 127]), 247];
    events.push({ at: 0, type: 'sysEx', data }, control(101, 0), control(100, 3), control(6, 0));
  }
  for (const { at, length, key, strength } of notes) {
    const velocity = Math.round(strength * ((at % 1 < .1 ? 92 : 80) + 8 * wobble()));
    events.push({ at, type: 'noteOn', channel, noteNumber: key, velocity });
    events.push({ at: at + length * .95, type: 'noteOff', channel, noteNumber: key, velocity: 0 });
  }
  events.sort((a, b) => a.at - b.at).push({ at: end, type: 'endOfTrack' });
  const ticks = events.map(({ at }) => Math.round(at * 960));
  const track = events.map(({ at, ...event }, i) => ({ deltaTime: ticks[i] - (ticks[i - 1] ?? 0), ...event }));
  return Buffer.from(midi.writeMidi({ header: { format: 0, numTracks: 1, ticksPerBeat: 960 }, tracks: [track] }));
}

// A burst of noise through a resonance that glides: a short ring sounds like paper or wood, a long one like metal.
function air(size, [, start, last, from, to, ring]) {
  const sound = new Float32Array(size), fade = Math.exp(-1 / ring / rate), noise = dice(1), burst = [0, 0];
  for (let i = 0, soft = 0, one = 0, two = 0; i < (last + ring * 7) * rate; i++) {
    const t = Math.min(1, i / rate / last), turn = 2 * Math.PI * from * (to / from) ** t / rate, at = 2 * (Math.round(start * rate) + i);
    soft += (noise() - .5 - soft) * .1;
    burst.unshift(soft * Math.sin(Math.PI * Math.sqrt(t)) ** 2);
    [one, two] = [burst[0] - burst.pop() + 2 * fade * Math.cos(turn) * one - fade * fade * two, one];
    if (at < size) sound[at] = sound[at + 1] = one;
  }
  return sound;
}

// Loudness after ITU-R BS.1770: weighted for the ear, the mean power of the loudest stretch of so many seconds.
function loudness(sound, seconds) {
  const block = rate / 100, power = new Float64Array(Math.ceil(sound.length / 2 / block));
  for (const side of [0, 1]) for (let i = side, a = 0, b = 0, c = 0, d = 0; i < sound.length; i += 2) {
    const shelf = sound[i] + 1.69065929318241 * a - .73248077421585 * b;
    const high = 1.53512485958697 * shelf - 2.69169618940638 * a + 1.19839281085285 * b + 1.99004745483398 * c - .99007225036621 * d;
    power[Math.floor(i / 2 / block)] += (high - 2 * c + d) ** 2;
    [a, b, c, d] = [shelf, a, high, c];
  }
  const width = Math.min(power.length, Math.round(seconds * 100));
  const sums = Array.from({ length: power.length - width + 1 }, (_, i) => power.subarray(i, i + width).reduce((sum, value) => sum + value, 0));
  return -.691 + 10 * Math.log10(Math.max(...sums) / width / block);
}

// What the tutorial's people say, 1 to 42: syllables of a muted trumpet, in words of two to four. Every third line ends as a question does.
const voices = Object.fromEntries(Array.from({ length: 42 }, (_, i) => {
  const chance = dice(i * 1237 + 11), pick = (from, to) => from + Math.floor(chance() * (to - from + 1)), scale = ['E', 'G', 'A', 'c', 'd', 'e', 'g', 'a'], said = [];
  for (let words = pick(2, 4), at = 3; words--; said.push('.')) for (let n = pick(2, 4); n--;) said.push(scale[at = Math.min(6, Math.max(0, at + pick(-2, 2)))]);
  said.splice(-1, 1, ...i % 3 ? ['c', 'A', '-'] : ['d', 'g', '-']);
  return [i + 1, { step: 95, seconds: said.length * .095 + .25, parts: [['muted', 0, said.join(' ')]] }];
}));
const scores = Object.entries({ ...tunes, ...effects, ...voices }).map(([name, score]) => [name, score, read(name, score)]);
const run = promisify(execFile), work = fs.mkdtempSync(path.join(os.tmpdir(), 'sounds-'));
let folder;
const font = (await run('dpkg', ['-L', 'fluidr3mono-gm-soundfont'])).stdout.match(/.+\.sf3/)[0];
const raw = ['-t', 'raw', '-r', rate, '-e', 'floating-point', '-b', 32, '-c', 2];
const load = file => new Float32Array(new Uint8Array(fs.readFileSync(file)).buffer);

async function perform(file, notes) {
  fs.writeFileSync(file + '.mid', notes);
  const settings = ['reverb.room-size=0.6', 'reverb.damp=0.3', 'chorus.active=0', 'dynamic-sample-loading=1'].flatMap(one => ['-o', 'synth.' + one]);
  await run('fluidsynth', ['-niq', '-r', rate, ...settings, '-O', 'float', '-T', 'raw', '-F', file + '.raw', font, file + '.mid']);
  return load(file + '.raw');
}

async function render(name, score, played) {
  const { bpm, seconds, parts } = score, file = path.join(work, name), ogg = path.join(folder, name + '.ogg');
  const beats = bpm ? 4 * score.chords.split('|').length : seconds * 2, size = 2 * Math.round(beats * 60 / (bpm ?? 120) * rate);
  const layers = await Promise.all(parts.map(async ([instrument, loud], i) => {
    const seat = bpm ? [64, 58, 44, 64, 82, 72][i] : 64;                          // from 0, left, to 127, right
    return [loud, await perform(`${file}_${i}`, write(instrument, played[i], score, seat, beats + 6))];
  }));
  for (const layer of score.air ?? []) layers.push([layer[0], air(size, layer)]);
  let sound = new Float32Array(size);
  for (const [loud, layer] of layers) {                                           // what rings on after a tune's end sounds over its start
    const gain = 10 ** ((loud - loudness(layer, bpm ? 3 : .4)) / 20);
    for (let i = 0; i < (bpm ? layer.length : size); i++) sound[i % size] += layer[i] * gain;
  }
  if (!bpm) {                                                                     // an effect starts at once and fades over its last third
    sound = sound.subarray(sound.findIndex(value => Math.abs(value) > .01) & ~1);
    sound.forEach((value, i) => { sound[i] *= Math.min(1, i / 50) * Math.sin(Math.PI / 2 * Math.min(1, 3 - 3 * i / sound.length)) ** 2; });
  }
  const window = bpm ? 1e3 : .4, gain = 10 ** (((bpm ? -20 : -18) - loudness(sound, window)) / 20);
  fs.writeFileSync(file + '.raw', sound.map(value => value * gain));
  await run('sox', ['-R', ...raw, file + '.raw', '-C', 4, ogg]);
  await run('sox', [ogg, ...raw, file + '.raw']);
  const heard = load(file + '.raw'), peak = 20 * Math.log10(heard.reduce((most, value) => Math.max(most, Math.abs(value)), 0));
  if (peak > -1) fail(`${name} comes too close to clipping: ${peak} dBFS`);
  return { name, seconds: heard.length / 2 / rate, kilobytes: fs.statSync(ogg).size / 1024, peak, loudness: loudness(heard, window) };
}

// Writes what is not there as the scores say it.
export async function build(out) {
  folder = out;
  fs.mkdirSync(folder, { recursive: true });
  const record = path.join(folder, 'made.json'), made = fs.existsSync(record) ? JSON.parse(fs.readFileSync(record)) : {};
  const player = String(fs.readFileSync(new URL(import.meta.url))).split('const scores =')[1];
  const marks = scores.map(([name, score]) => [name, createHash('sha1').update(JSON.stringify(score, (key, value) => value?.call ? String(value) : value) + player).digest('hex')]);
  const todo = scores.filter((score, i) => made[score[0]] != marks[i][1] || !fs.existsSync(path.join(folder, score[0] + '.ogg')));
  const rows = await Promise.all(todo.map(score => render(...score)));
  if (rows.length) console.table(rows.map(row => Object.fromEntries(Object.entries(row).map(([key, value]) => [key, key === 'name' ? value : +value.toFixed(2)]))));
  fs.rmSync(work, { recursive: true });
  fs.writeFileSync(record, JSON.stringify(Object.fromEntries(marks)));
}
