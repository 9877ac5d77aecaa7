// Reads commands.txt and the .proto files; writes a header for each domain, the rows of the table that is read at run time, and
// the list of the files, without which protobuf finds no constant by name.
//   node commands.mjs OUTPUT_FOLDER
import { mkdirSync, readFileSync, readdirSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";

const here = dirname(fileURLToPath(import.meta.url));
const out = process.argv[2];
const read = (file) => readFileSync(join(here, file), "utf8");

// Where each message lies.
const home = new Map([["nothing", { type: "google::protobuf::Empty" }]]);
const files = readdirSync(here).filter((name) => name.endsWith(".proto")).sort();
for (const file of files) {
  const text = read(file);
  const space = /^package (\w+);/m.exec(text)[1];
  for (const [, name] of text.matchAll(/^message (\w+)/gm)) home.set(name, { type: `${space}::${name}`, header: `proto/${file.replace(".proto", ".pb.h")}` });
}
const numbers = new Map([...read("game_cmd.proto").matchAll(/^  (\w+) = (\d+)/gm)].map((m) => [m[1], m[2]]));
const commands = new Set(numbers.keys());

const domains = new Map();
let domain;
read("commands.txt").split("\n").forEach((line, at) => {
  const wrong = (why) => { throw new Error(`proto/commands.txt:${at + 1}: ${why}`); };
  const row = line.replace(/#.*/, "").trim();
  if (!row) return;
  if (row.startsWith("[")) return void domains.set(row.slice(1, -1), domain = []);
  const [, command, first, second, answer] = /^(\w+)\s+(\w+)(?: or (\w+))?\s+-> (\w+)$/.exec(row) ?? wrong("not a command");
  if (!commands.delete(command)) wrong(`${command} is unknown, or here twice`);
  const requests = [first, second].filter((name) => name && name !== "push");
  for (const name of [...requests, answer]) if (!home.has(name) && !/^[A-Z_]+$/.test(name)) wrong(`no message ${name}`);
  domain.push({ command, push: first === "push", requests, answer });
});

// A command can be sent with the first of its requests that has a body; `bare` says that it can be sent without one.
function specialise({ command, requests, answer }) {
  const typed = requests.find((name) => name !== "nothing");
  const parts = [];
  if (typed) parts.push(`using Request = ${home.get(typed).type};`);
  if (home.has(answer)) parts.push(`using Answer = ${home.get(answer).type};`);
  parts.push(`static constexpr bool bare = ${requests.includes("nothing")};`);
  return `inline constexpr GameCmd ${command}{${numbers.get(command)}};\ntemplate <> struct Command<${command}> { ${parts.join(" ")} };`;
}

const folder = join(out, "app/net/commands");
mkdirSync(folder, { recursive: true });
function write(name, text) {
  const path = join(folder, name);
  let old;
  try { old = readFileSync(path, "utf8"); } catch {}
  if (old !== text) writeFileSync(path, text);  // what has not changed compiles nothing
}
const rows = [];
for (const [name, list] of domains) {
  const headers = new Set(list.flatMap(({ requests, answer }) => [...requests, answer]).map((type) => home.get(type)?.header).filter(Boolean));
  write(`${name}.h`, `// Made from proto/commands.txt.\n#pragma once\n\n#include "app/net/command.h"\n${[...headers].sort().map((header) => `#include "${header}"\n`).join("")}\n${list.map(specialise).join("\n")}\n`);
  const full = (type) => `"${home.get(type).type.replaceAll("::", ".")}"`;
  for (const { command, push, requests, answer } of list)
    rows.push(`{${command}, "${command}", "${name}", ${push}, {${requests.map(full).join(", ")}}, ${home.has(answer) ? `${full(answer)}, ${command}` : `"", ${answer}`}},`);
}
write("table.inc", rows.join("\n") + "\n");
write("files.inc", files.map((file) => `"proto/${file}",\n`).join(""));
