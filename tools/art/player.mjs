// Plays one score to a file: instruments by a sound font, the rest by noises.mjs and voices.mjs.
import fs from 'fs';
import path from 'path';
import { spawn } from 'child_process';
import { parentPort, workerData } from 'worker_threads';
import midi from 'midi-file';
import { instruments } from './score.mjs';
import { noises } from './noises.mjs';
import { dice, rate, say } from './voices.mjs';

const { font, work, folder } = workerData, between = 30;   // seconds from one round of a tune to the next
// A shell starts the programs: the system copies whoever starts one, and this process is large.
const shell = spawn('sh', { stdio: ['pipe', 'pipe', 'inherit'] }), running = [];
shell.stdout.on('data', codes => String(codes).trim().split('\n').forEach(code => running.shift()(+code)));
const run = (program, words) => new Promise((done, fail) => {
  running.push(code => code ? fail(new Error(`${program} ends with ${code}`)) : done());
  shell.stdin.write(`${[program, ...words].map(word => `'${word}'`).join(' ')} >/dev/null; echo $?\n`);
});
const raw = channels => ['-t', 'raw', '-r', rate, '-e', 'floating-point', '-b', 32, '-c', channels];
const load = file => { const bytes = fs.readFileSync(file); fs.rmSync(file); return new Float32Array(bytes.buffer, bytes.byteOffset, bytes.length / 4); };
const decibels = value => 10 ** (value / 20);
const peak = sound => sound.reduce((most, value) => Math.max(most, Math.abs(value)), 0);

// How many cents the font's notes are too high, from the lowest key given. The other instruments are in tune.
const sour = {
  pizzicato: [48, 27, 16, 18, 20, 21, -6, -8, 39, 41, 16, 16, 16, 11, 11, 11, 11, 15, 14, 14, -23, -22, -22, -22, 10, 10, 10, 10, 11, -13, -13, -13, -22, -22, -22, -22, -22, -22],
  bassoon: [41, -8, -7, -8, -17, -17, -16, -10, -10, -9, -12, -11, -10, -5, -4, -2, -19, -18, -16, -2, -2, -1, -8, -8, -7],
  horn: [48, -18, -16, -14, 17, 15, -3, -4, -5, -4, -4, -4, 10, 9, 8, 7, 5, 4],
  strings: [52, -26, -26, -26, 2, 0, -3, -6, -9, -13, -9, -6, 3, 2, 1, -18, -16, -14, -9, -10, -11],
};

// One part as a MIDI file, played.
async function perform(file, { instrument, notes }, { tempo = 120, room = 20 }, end) {
  const [programNumber, seat] = instruments[instrument], channel = instrument === 'drums' ? 9 : 0, wobble = dice(1 + programNumber);
  const control = (controllerType, value) => ({ at: 0, type: 'controller', channel, controllerType, value });
  const events = [{ at: 0, type: 'setTempo', microsecondsPerBeat: Math.round(6e7 / tempo) }, control(10, seat), control(91, room), control(1, /flute|horn|trumpet/.test(instrument) ? 28 : 0), { at: 0, type: 'programChange', channel, programNumber }];
  if (sour[instrument]) {                                                         // a tuning message, and the controls that choose this tuning
    const [lowest, ...cents] = sour[instrument], pitches = cents.map((sharp, i) => Math.round((lowest + i - sharp / 100) * 16384));
    const data = [127, 127, 8, 2, 0, cents.length, ...pitches.flatMap((pitch, i) => [lowest + i, pitch >> 14, pitch >> 7 & 127, pitch & 127]), 247];
    events.push({ at: 0, type: 'sysEx', data }, control(101, 0), control(100, 3), control(6, 0));
  }
  const blown = /flute|clarinet|bassoon|horn|trumpet|strings/.test(instrument), middle = notes.reduce((sum, { key }) => sum + key, 0) / notes.length;
  for (const { at, length, key, strength } of notes) {
    const high = instrument === 'drums' ? 1 : 1 + .012 * (key - middle);                    // a line grows as it climbs, and a long breath swells
    const start = at && at + .012 * wobble(), velocity = Math.min(126, Math.round(strength * high * ((at % 1 < .1 ? 86 : 77) + 8 * wobble())));
    if (blown) [[0, 108], ...length < 1.5 ? [] : [[.2, 116], [.4, 124], [.7, 112], [.9, 98]]].forEach(([part, value]) => events.push({ ...control(11, value), at: at + part * length }));
    events.push({ at: start, type: 'noteOn', channel, noteNumber: key, velocity }, { at: at + length * .95, type: 'noteOff', channel, noteNumber: key, velocity: 0 });
  }
  events.sort((a, b) => a.at - b.at).push({ at: end, type: 'endOfTrack' });
  const ticks = events.map(({ at }) => Math.round(at * 960)), track = events.map(({ at, ...event }, i) => ({ deltaTime: ticks[i] - (ticks[i - 1] ?? 0), ...event }));
  fs.writeFileSync(file + '.mid', Buffer.from(midi.writeMidi({ header: { format: 0, numTracks: 1, ticksPerBeat: 960 }, tracks: [track] })));
  const settings = ['reverb.room-size=0.6', 'reverb.damp=0.3', 'chorus.active=0', 'dynamic-sample-loading=1'].flatMap(one => ['-o', 'synth.' + one]);
  await run('fluidsynth', ['-niq', '-r', rate, ...settings, '-O', 'float', '-T', 'raw', '-F', file + '.raw', font, file + '.mid']);
  return load(file + '.raw');
}

// Loudness after ITU-R BS.1770: weighted for the ear. The loudest stretch of so many seconds, or, without seconds, the whole without its quiet parts.
const shelf = (() => { const k = Math.tan(Math.PI * 1681.974 / rate), q = k / .7071752, high = 10 ** (3.999844 / 20), half = high ** .4996668, all = 1 + q + k * k;
  return [(high + half * q + k * k) / all, 2 * (k * k - high) / all, (high - half * q + k * k) / all, 2 * (k * k - 1) / all, (1 - q + k * k) / all]; })();
const pass = (() => { const k = Math.tan(Math.PI * 38.13547 / rate), q = k / .5003270, all = 1 + q + k * k; return [2 * (k * k - 1) / all, (1 - q + k * k) / all]; })();
function loudness(sound, channels, seconds) {
  const block = rate / 100, power = new Float64Array(Math.ceil(sound.length / channels / block)), [b0, b1, b2, a1, a2] = shelf, [c1, c2] = pass;
  for (let side = 0; side < channels; side++) for (let i = side, n = 0, a = 0, b = 0, c = 0, d = 0; i < sound.length; i += channels, n++) {
    const now = sound[i] - a1 * a - a2 * b, high = b0 * now + b1 * a + b2 * b - c1 * c - c2 * d;
    power[Math.floor(n / block)] += (high - 2 * c + d) ** 2 * (channels === 1 ? 2 : 1);
    [a, b, c, d] = [now, a, high, c];
  }
  const width = Math.min(power.length, Math.round((seconds ?? .4) * 100)), level = mean => -.691 + 10 * Math.log10(mean + 1e-20), means = [];
  for (let i = 0, sum = 0; i < power.length; i++) {
    sum += power[i] - (power[i - width] ?? 0);
    if (i >= width - 1) means.push(Math.max(0, sum) / width / block);
  }
  if (seconds) return level(means.reduce((most, mean) => Math.max(most, mean), 0));
  const average = floor => { const heard = means.filter(mean => level(mean) > floor); return level(heard.reduce((sum, mean) => sum + mean, 0) / heard.length); };
  return average(average(-70) - 10);
}

// Adds one channel to two, from 0, left, to 1, right.
function place(sound, one, start, gain, seat = .5) {
  const left = gain * Math.cos(seat * Math.PI / 2) * Math.SQRT2, right = gain * Math.sin(seat * Math.PI / 2) * Math.SQRT2;
  for (let i = 0, at = 2 * Math.round(start * rate); i < one.length && at < sound.length; i++, at += 2) { sound[at] += one[i] * left; sound[at + 1] += one[i] * right; }
}

// What is heard between two rounds, far below the music.
function surroundings(scenery, chance) {
  const sound = new Float32Array(2 * between * rate);
  for (const { what, loud, times, ...line } of scenery) for (let n = 0; n < times; n++) {
    const one = noises[what](line, chance), start = (n + .15 + .7 * chance()) / times * Math.max(1, between - one.length / rate - 1);
    place(sound, one, start, decibels(loud - 4 * chance() - loudness(one, 1, .4)), .15 + .7 * chance());
  }
  const gain = decibels(-38 - loudness(sound, 2, 3)), fade = i => Math.min(1, i / 2 / rate / 3, (sound.length - i) / 2 / rate / 2);
  return sound.map((value, i) => value * gain * fade(i));
}

async function tune(score, file) {
  const { name, tempo, beats, then, parts, scenery } = score, music = 2 * Math.round(beats * 60 / tempo * rate), sound = new Float32Array(music + 2 * rate * (then ? between : 1.5));
  for (let i = 0; i < parts.length; i += 2) {                                     // two at a time: each takes 60 MB
    const pair = parts.slice(i, i + 2), played = await Promise.all(pair.map((part, k) => perform(`${file}_${i + k}`, part, score, beats + 4 * tempo / 60)));
    pair.forEach(({ loud }, k) => {
      const layer = played[k], gain = decibels(loud - loudness(layer, 2, 3));
      for (let n = Math.min(sound.length, layer.length); n--;) sound[n] += layer[n] * gain;
    });
  }
  const gain = Math.min(then ? decibels(-26 - loudness(sound.subarray(0, music), 2)) : decibels(-18 - loudness(sound, 2, .4)), .7 / peak(sound));
  for (let i = 0; i < sound.length; i++) sound[i] *= gain;
  if (then) surroundings(scenery, dice(name.length * 77)).forEach((value, i) => { sound[music + i] += value; });
  return { sound, channels: 2, quality: then ? 1 : 3 };
}

async function effect(score, file) {
  const { lasts, level, loops, parts, noises: others } = score, size = 2 * Math.round(lasts * rate), chance = dice(31);
  let sound = new Float32Array(size);
  const add = (one, gain) => { for (let i = 0; i < (loops ? one.length : Math.min(size, one.length)); i++) sound[i % size] += one[i] * gain; };
  for (const [i, part] of parts.entries()) { const played = await perform(`${file}_${i}`, part, {}, lasts * 2 + 2); add(played, decibels(part.loud - loudness(played, 2, .4))); }
  for (const { what, loud, at = 0, ...line } of others) for (const start of [at].flat()) {
    const one = noises[what](line, chance), both = new Float32Array(2 * (one.length + Math.round(start * rate)));
    place(both, one, start, decibels(loud - loudness(one, 1, .4)));
    add(both, 1);
  }
  if (!loops) {                                                                   // it starts at once and fades over its last third
    const most = peak(sound);
    sound = sound.subarray(sound.findIndex(value => Math.abs(value) > most * .02) & ~1);
    sound.forEach((value, i) => { sound[i] *= Math.min(1, i / 60) * Math.sin(Math.PI / 2 * Math.min(1, 3 - 3 * i / sound.length)) ** 2; });
  }
  const gain = Math.min(decibels(level - loudness(sound, 2, .4)), .7 / peak(sound));
  return { sound: sound.map(value => value * gain), channels: 2, quality: 3 };
}

function line({ name, voice, text, lasts }) {
  const sound = say(voice, text, lasts, +name), gain = Math.min(decibels(-20 - loudness(sound, 1)), .7 / peak(sound)), end = sound.length;
  return { sound: sound.map((value, i) => value * gain * Math.min(1, i / 200, (end - i) / 2000)), channels: 1, quality: 2 };
}

parentPort.on('message', async score => {
  try {
    const file = path.join(work, score.name), ogg = path.join(folder, score.name + '.ogg');
    const { sound, channels, quality } = await (score.text ? line(score) : score.beats ? tune(score, file) : effect(score, file));
    fs.writeFileSync(file + '.raw', sound);
    await run('sox', ['-R', ...raw(channels), file + '.raw', '-C', quality, ogg]);
    await run('sox', [ogg, ...raw(channels), file + '.raw']);
    const heard = load(file + '.raw'), highest = 20 * Math.log10(peak(heard));
    if (highest > -1) throw new Error(`${score.name} comes too close to clipping: ${highest} dBFS`);
    const jump = i => Math.abs(heard[i] - heard.at(i - channels)), jumps = heard.reduce((most, value, i) => i < channels ? most : Math.max(most, jump(i)), 0);
    if ((score.loops || score.then) && jump(0) + jump(1) > jumps) throw new Error(`${score.name} clicks where it starts over`);
    const row = { name: score.name, seconds: heard.length / channels / rate, kilobytes: fs.statSync(ogg).size / 1024, peak: highest, loudness: loudness(heard, channels, score.text || score.then ? undefined : .4) };
    parentPort.postMessage({ row });
  } catch (error) { parentPort.postMessage({ error: `${score.name}: ${error.stack}` }); }
});
