// How the game sounds. The scores are in music/, in a notation of their own; its README tells how to read it.
import fs from 'fs';
import os from 'os';
import path from 'path';
import { createHash } from 'crypto';
import { execFileSync } from 'child_process';
import { Worker } from 'worker_threads';
import { effects, lines, places, tune } from './score.mjs';

const tunes = ['login', 'company', 'district', 'guide', 'celebration', 'loss', 'level_up'];

// Writes what is not there as the scores say it.
export async function build(folder) {
  fs.mkdirSync(folder, { recursive: true });
  const record = path.join(folder, 'made.json'), made = fs.existsSync(record) ? JSON.parse(fs.readFileSync(record)) : {}, around = places();
  const player = ['player', 'noises', 'voices'].map(name => fs.readFileSync(new URL(name + '.mjs', import.meta.url))).join();
  const scores = [...tunes.map(name => tune(name)).map(score => ({ ...score, scenery: around[score.then] })), ...effects(), ...lines()];
  const marks = Object.fromEntries(scores.map(score => [score.name, createHash('sha1').update(JSON.stringify(score) + player).digest('hex')]));
  const todo = scores.filter(({ name }) => made[name] !== marks[name] || !fs.existsSync(path.join(folder, name + '.ogg')));
  if (!todo.length) return;
  const font = String(execFileSync('dpkg', ['-L', 'fluidr3mono-gm-soundfont'])).match(/.+\.sf3/)[0], work = fs.mkdtempSync(path.join(os.tmpdir(), 'sounds-')), rows = [];
  try {
    await Promise.all(Array.from({ length: Math.min(todo.length, os.availableParallelism()) }, () => new Promise((done, fail) => {
      const worker = new Worker(new URL('./player.mjs', import.meta.url), { workerData: { font, work, folder } });
      const next = () => todo.length ? worker.postMessage(todo.shift()) : worker.terminate().then(done);
      worker.on('error', fail).on('message', ({ row, error }) => { if (error) return fail(new Error(error)); rows.push(row); next(); });
      next();
    })));
  } finally { fs.rmSync(work, { recursive: true }); }
  console.table(rows.map(row => Object.fromEntries(Object.entries(row).map(([key, value]) => [key, key === 'name' ? value : +value.toFixed(2)]))));
  fs.writeFileSync(record, JSON.stringify(marks));
}
