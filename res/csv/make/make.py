"""Writes tables: table("game", "scope:number,...", rows). Run a family's script from anywhere; its tables are kept beside it."""
import csv
import pathlib

FOLDER = pathlib.Path(__file__).resolve().parent.parent


def table(name, columns, rows):
    with (FOLDER / f"{name}.csv").open("w", encoding="utf-8", newline="") as file:
        file.write(columns + "\n")
        csv.writer(file, lineterminator="\n").writerows(rows)


def items(values):
    """A list in one cell: 1;7;"""
    return "".join(f"{value};" for value in values)


def pair(text):
    """中文 = English"""
    chinese, english = text.split(" = ")
    return chinese.strip(), english.strip()


def lines(name):
    """The lines of a source beside the scripts, without its comments."""
    return [line for line in (FOLDER / "make" / name).read_text(encoding="utf-8").splitlines() if line and not line.startswith("#")]


def sections(name):
    """The lines below each [heading]."""
    found = {}
    for line in lines(name):
        if line.startswith("["):
            heading = line.strip("[]")
        else:
            found.setdefault(heading, []).append(line)
    return found


def english(area, pairs):
    """The English of a family's texts: res/text/tables_<area>.csv"""
    with (FOLDER.parent / "text" / f"tables_{area}.csv").open("w", encoding="utf-8", newline="") as file:
        file.write("key,zh,en\n")
        csv.writer(file, lineterminator="\n").writerows([("", *texts) for texts in dict.fromkeys(pairs) if texts[0]])
