// Reads the scores in music/*.txt as notes: { at, length, key, strength }, in beats.
import fs from 'fs';
import { AbcNotation, Chord, Note, Scale } from 'tonal';

// Which sound of the font an instrument is, and where it sits: 0 left, 127 right.
export const instruments = { electricPiano: [4, 80], celesta: [8, 58], glockenspiel: [9, 88], vibraphone: [11, 52], marimba: [12, 54], guitar: [24, 40], bass: [35, 64],
  pizzicato: [45, 84], harp: [46, 36], timpani: [47, 64], strings: [49, 64], trumpet: [56, 74], horn: [60, 48], bassoon: [70, 52], clarinet: [71, 72],
  flute: [73, 60], kalimba: [108, 56], drums: [40, 64] };
const drums = { k: [36, .6], t: [38, 1], s: [39, 1], r: [37, .6], w: [76, .6], v: [77, .6], a: [82, .45], i: [81, .45] };
const forces = { pp: .55, p: .68, mp: .82, mf: 1, f: 1.15 };

const fail = words => { throw new Error(words); };
const above = (pitch, floor) => floor + (pitch - floor % 12 + 12) % 12;
const words = line => line.trim().split(/\s+/);
const read = name => String(fs.readFileSync(new URL(`music/${name}.txt`, import.meta.url)));

// The steps of bars as { at, length, token }.
function steps(rows, bars, beats, step) {
  const found = [];
  rows = rows.map((row, i) => row[0] === '%' ? rows.slice(0, i).findLast(other => other[0] !== '%') : row);
  for (let bar = 0; bar < bars; bar++) rows[bar % rows.length].forEach((token, i, row) => {
    const length = step ?? beats / row.length;
    if (token === '-' && found.length) found.at(-1).length += length;
    else found.push({ at: bar * beats + i * length, length, token });
  });
  return found.filter(({ token }) => token !== '.' && token !== '-');
}

function reader(name, mode) {
  const scale = Scale.get(mode).notes;
  const letter = abc => {
    const note = AbcNotation.abcToScientificNotation(abc), own = scale.find(other => other[0] === note[0]);
    return Note.midi(/^[_=^]/.test(abc) ? note : (own ?? fail(`${name}: ${abc} is not in ${mode}`)) + note.slice(1));
  };
  return (token, chord, floor) => {
    if (token === 'x') return chord.notes.slice(-3).map(pitch => above(pitch, floor)).sort((a, b) => a - b);
    if (!/^\d$/.test(token)) return (token.match(/[_=^]?[A-Ga-g][',]*/g) ?? fail(`${name}: what is ${token}?`)).map(letter);
    const row = chord.notes.map(pitch => above(pitch, above(chord.bass, floor))).sort((a, b) => a - b);
    return [row[(token - 1) % row.length] + 12 * Math.floor((token - 1) / row.length)];
  };
}
const struck = ({ at, length, token }) => [...token].map(drum => ({ at, length, key: drums[drum][0], strength: drums[drum][1] }));

// A score's text, taken apart: what stands at its head, the form with its players, and the bars of each strain's lines.
function parse(name) {
  const [title, ...lines] = read(name).split('\n'), head = { name, title, metre: 4, swing: 0, room: 40 }, players = [], strains = {};
  let form, strengths, strain;
  for (const line of lines.filter(line => line.trim())) {
    const [first, ...rest] = words(line);
    if (line.includes('|')) (strain[first] ??= []).push(...line.split('|').slice(1).map(words));
    else if (first === 'Form') form = rest;
    else if (first === 'strength') strengths = rest.map(one => forces[one]);
    else if (!rest.length) strain = strains[first] = {};
    else if (form) players.push({ instrument: first, loud: +rest[0], lowest: Note.midi(rest[1]), roles: rest.slice(2) });
    else head[first] = isNaN(rest[0]) ? rest.join(' ') : +rest[0];
  }
  return { head, players, strains, form: form.map((title, i) => ({ title, strength: strengths[i], ...strains[title] })) };
}

// A tune: { title, key, tempo ..., beats, parts: [{ instrument, loud, notes }] }.
export function tune(name) {
  const { head, players, strains, form } = parse(name), { metre, swing } = head, keys = reader(name, head.key);
  const parts = players.map(({ instrument, loud }) => ({ instrument, loud, notes: [] }));
  let beats = 0;
  for (const [i, strain] of form.entries()) {
    const bars = strain.chords.length, harmony = steps(strain.chords, bars, metre).map(({ at, length, token }) => {
      const { notes, tonic, bass } = Chord.get(token);
      return { token, at, end: at + length, notes: notes.map(Note.chroma), bass: Note.chroma(bass || tonic) };
    });
    players.forEach(({ instrument, lowest, roles }, n) => {
      const [, role, marks] = roles[i].match(/^(.*?)([',]*)$/), octave = [...marks].reduce((sum, mark) => sum + (mark === "'" ? 12 : -12), 0);
      if (role === '.') return;
      const line = steps(strain[role] ?? strains.always[role] ?? fail(`${name}: ${strain.title} has no ${role}`), bars, metre);
      const strength = /^(answer|second)$/.test(role) ? .75 : 1, play = (at, length, token, chord) =>
        keys(token, chord, lowest).map((key, string) => ({ at: at + string * .02, length, key: key + octave, strength }));
      const played = instrument === 'drums' ? line.flatMap(struck) : line.flatMap(({ at, length, token }) => {
        const below = harmony.filter(chord => chord.end > at && chord.at < at + length);
        if (/[a-g]/i.test(token)) return play(at, length, token, below[0]);
        return below.flatMap(chord => {                                            // what is counted from the chord moves on with it
          const from = Math.max(at, chord.at);
          return play(from, Math.min(at + length, chord.end) - from, token, chord);
        });
      });
      if (strain[role] && instrument !== 'drums') check(`${name}, ${strain.title}, ${role}`, harmony, played, metre);
      for (const note of played) {
        const late = Math.abs(note.at % 1 - .5) < .1 ? swing : 0;
        parts[n].notes.push({ ...note, at: beats + note.at + late, length: note.length - late, strength: note.strength * strain.strength });
      }
    });
    beats += bars * metre;
  }
  return { ...head, beats, parts };
}

// A melody never stays a semitone above a note of its chord.
function check(name, harmony, notes, beats) {
  notes.forEach(({ at, length, key }, i) => {
    const clash = harmony.find(chord => chord.at < at + length && at < chord.end && chord.notes.some(pitch => (key - pitch) % 12 === 1));
    const passing = length <= .5 && at % 1 && Math.abs(notes[i + 1]?.key - key) <= 2;
    if (clash && !passing) fail(`${name}, bar ${Math.floor(at / beats) + 1}: ${Note.fromMidi(key)} against ${clash.token}`);
  });
}

const options = list => Object.fromEntries(list.join(' ').split(/ (?=[a-z])/).filter(Boolean).map(one => one.split(' ')).map(([word, ...values]) =>
  [word, values.length ? (values.length > 1 ? values.map(Number) : +values[0]) : true]));

// The blocks of a list, such as effects.txt: [name, options, rows of { what, loud, rest }]. What stands between / is for one name each.
function blocks(file) {
  const found = [];
  for (const line of read(file).split('\n').filter(line => /^[^#]/.test(line))) {
    const all = words(line);
    if (line[0] !== ' ') {
      const names = line.trim().split(/\s{2,}/)[0].split(' ');
      found.push({ names, options: options(all.slice(names.length)), rows: [] });
    } else found.at(-1).rows.push({ what: all[0], loud: +all[1], rest: all.slice(2).join(' ').split(' / ') });
  }
  return found.flatMap(({ names, options, rows }) => names.map((name, i) => [name, options, rows.map(row => ({ ...row, rest: row.rest[i] ?? row.rest[0] }))]));
}

export function effects() {
  return blocks('effects').map(([name, { step, lasts, level = -18, loops = false }, rows]) => ({ name, lasts, level, loops,
    parts: rows.filter(({ what }) => instruments[what]).map(({ what: instrument, loud, rest }) => ({ instrument, loud, notes:
      steps([words(rest)], 1, 4, step / 500).flatMap(one => instrument === 'drums' ? struck(one) : reader(name, 'C major pentatonic')(one.token).map(key => ({ ...one, key, strength: 1 }))) })),
    noises: rows.filter(({ what }) => !instruments[what]).map(({ what, loud, rest }) => ({ what, loud, ...options([rest]) })) }));
}
export const places = () => Object.fromEntries(blocks('places').map(([name, , rows]) => [name, rows.map(({ what, loud, rest }) => ({ what, loud, ...options([rest]) }))]));

// The tutorial's lines: who says what, in how many seconds.
export function lines() {
  const people = Object.fromEntries(blocks('voices').map(([name, voice]) => [name, voice])), [first] = Object.values(people);
  const [head, ...rows] = String(fs.readFileSync(new URL('../../res/csv/dialog.csv', import.meta.url))).trim().split('\n').map(row => row.match(/("([^"]|"")*"|[^,]*)(,|$)/g).map(cell => cell.replace(/,$/, '')));
  const column = name => head.findIndex(title => title.startsWith(name + ':')), [id, who, text, voice] = ['id', 'armature', 'content_1', 'voice'].map(column);
  const stranger = name => { const sum = [...name].reduce((sum, letter) => (sum * 31 + letter.charCodeAt()) % 9973, 7); const pitch = 110 + sum % 211; return { pitch, size: 1.3 - pitch / 1000, breath: .05 + sum % 5 / 25 }; };
  return rows.filter(row => +row[id] <= 42).map(row => {
    const name = row[who].replace(/_half$/, '');
    return { name: row[id], voice: people[name] ?? (name ? stranger(name) : first), text: row[text] || '一二三，四五六七八。', lasts: +row[voice] || 2.5 };
  });
}
