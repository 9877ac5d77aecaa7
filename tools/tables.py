#!/usr/bin/env python3
"""Turns the first line of every table into a C++ type: tables.py res/csv OUT writes OUT/tables.h and OUT/tables.cpp."""
import pathlib
import re
import sys

folder, out = map(pathlib.Path, sys.argv[1:])
KINDS = {"number": "Number", "real": "Real", "text": "Text"}
RESERVED = {"class", "default", "double", "int", "long", "new", "operator", "short", "switch", "this", "union"}


def columns(file):
    with file.open(encoding="utf-8-sig") as rows:
        header = rows.readline().strip()
    found = [column.split(":") for column in header.split(",")]
    if any(len(c) != 2 or not re.fullmatch(r"[a-z]\w*", c[0]) or c[1] not in KINDS for c in found):
        sys.exit(f"{file}:1: columns are written name:number, name:real or name:text")
    return found


def write(name, text):
    file = out / name
    if not file.exists() or file.read_text() != text:
        file.write_text(text)


types, objects, values, names = [], [], [], []
for line in (folder / "tables.txt").read_text().splitlines():
    if line.startswith("#") or not (folder / f"{line.split()[0]}.csv").exists():
        continue
    name, keys = (line.split() + [""])[:2]
    files = [f"{name}.csv"] + sorted(f.name for f in folder.glob(f"{name}.*.csv"))
    type = "".join(part.capitalize() for part in name.split("_"))
    fields = columns(folder / files[0])
    unknown = set(keys.split(",")) - {c for c, _ in fields} - {""}
    if unknown:
        sys.exit(f"{folder / files[0]}:1: the key column {unknown.pop()} is missing")
    types.append(f"struct {type} {{\n" + "".join(
        f"  {KINDS[kind]} {column + '_' * (column in RESERVED)}{' = lost_icon' if column == 'icon' and kind == 'text' else ''};\n"
        for column, kind in fields) + "};")
    objects.append(f"extern Table<{type}> {name};")
    listed = lambda texts: "{" + ", ".join(f'"{t}"' for t in texts if t) + "}"
    values.append(f'Table<{type}> {name}("{name}", {{' + ", ".join(f'{{"{c}", Kind::{k}}}' for c, k in fields) +
                  f"}}, {listed(keys.split(','))}, {listed(files)});")
    names.append(f"&{name}")

out.mkdir(parents=True, exist_ok=True)
write("tables.h", "#pragma once\n\nnamespace csv {\n\n" + "\n\n".join(types) + "\n\n" + "\n".join(objects) + "\n\n}  // namespace csv\n")
write("tables.cpp", '#include "app/csv/csv.h"\n\nnamespace csv {\n\n' + "\n".join(values) +
      "\n\nconst std::vector<Base*>& tables() {\n  static const std::vector<Base*> all{" + ", ".join(names) + "};\n  return all;\n}\n\n}  // namespace csv\n")
