// Writes a reader for each field of the player's record and flags.
//   node accessors.mjs OUTPUT_FOLDER
import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";

const text = readFileSync(join(dirname(fileURLToPath(import.meta.url)), "player.proto"), "utf8");
const readers = (message, prefix, from) =>
  [...new RegExp(`^message ${message} {(.*?)^}`, "ms").exec(text)[1].matchAll(/^  (?:optional|repeated) \w+ (\w+) =/gm)]
    .map(([, field]) => `decltype(auto) ${prefix}${field}() const { return ${from}.${field}(); }\n`);
const folder = join(process.argv[2], "app/global");
mkdirSync(folder, { recursive: true });
writeFileSync(join(folder, "player_fields.inc"), [...readers("PlayerInfo", "", "player_info"), ...readers("PlayerFlag", "flag_", "player_flag")].join(""));
