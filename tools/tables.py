#!/usr/bin/env python3
"""Turns the first line of every table into a C++ type: tables.py res/csv OUT writes OUT/app/csv/tables/<table>.h, and OUT/server/tables for the server's."""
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


def braces(texts):
    return "{" + ", ".join(texts) + "}"


def quoted(texts):
    return braces(f'"{text}"' for text in texts)


def write(file, text):
    path = out / file
    path.parent.mkdir(parents=True, exist_ok=True)
    if not path.exists() or path.read_text() != text:     # an untouched file builds nothing anew
        path.write_text(text)


class Tables:
    """A header for each table, and one source that has them all."""

    def __init__(self, headers):
        self.headers, self.included, self.defined, self.names = headers, [], [], []

    def add(self, name, keys):
        files = [f"{name}.csv"] + sorted(file.name for file in folder.glob(f"{name}.*.csv"))
        fields = columns(folder / files[0])
        for key in keys:
            if key not in dict(fields):
                sys.exit(f"{folder / files[0]}:1: the key column {key} is missing")
        type = "".join(part.capitalize() for part in name.split("_"))
        members = "".join(f"  {KINDS[kind]} {column}{'_' * (column in RESERVED)}{' = lost_icon' * ((column, kind) == ('icon', 'text'))};\n" for column, kind in fields)
        header = f"{self.headers}/{name}.h"
        write(header, f'#pragma once\n\n#include "app/csv/table.h"\n\nnamespace csv {{\n\nstruct {type} {{\n{members}}};\n\nextern Table<{type}> {name};\n\n}}  // namespace csv\n')
        self.included.append(f'#include "{header}"')
        self.defined.append(f'Table<{type}> {name}("{name}", {braces(f"""{{"{column}", Kind::{kind}}}""" for column, kind in fields)}, {quoted(keys)}, {quoted(files)});')
        self.names.append(f"&{name}")

    def finish(self, file, all):
        included, defined = "\n".join(self.included), "\n".join(self.defined)
        write(file, f'#include "app/csv/csv.h"\n{included}\n\nnamespace csv {{\n\n{defined}\n\nconst std::vector<Base*>& {all}() {{\n'
              f'  static const std::vector<Base*> all{braces(self.names)};\n  return all;\n}}\n\n}}  // namespace csv\n')


game, server = Tables("app/csv/tables"), Tables("server/tables")
current = game
named = set()
for line in (folder / "tables.txt").read_text().splitlines():
    if line == "[server]":
        current = server
    elif not line.startswith("#"):
        name, *keys = line.replace(",", " ").split()
        current.add(name, keys)
        named.add(name)
if unnamed := {file.name.split(".")[0] for file in folder.glob("*.csv")} - named:
    sys.exit(f"{folder / 'tables.txt'}: has no line for {', '.join(sorted(unnamed))}: the table's name and the columns that make its key")
game.finish("tables.cpp", "tables")
server.finish("server_tables.cpp", "serverTables")
