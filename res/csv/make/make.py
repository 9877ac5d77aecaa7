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
