// The game's tables: what a studio costs, who can be hired, what a critic says. res/csv/README.md tells how they are written.
//
//   #include "app/csv/tables/item.h"                   a header for each table
//   csv::item(id)->name                                a row by its key, and a column of it
//   if (const auto row = csv::studio(id, level + 1))   a row that may be absent
//   for (const auto& row : csv::channels)              a whole table, in the order of its file
//   csv::engine.list(level)                            the rows that share a key
//
// Every column of res/csv/<table>.csv is a field, so an unknown one doesn't compile. Rows live for the whole run.
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "app/csv/table.h"

namespace csv {

std::vector<Number> numbers(Text list);                               // "3;1;7;"
std::vector<std::pair<Number, Number>> pairs(Text list);              // "1,500;1001,2": ids with their counts
std::vector<std::pair<Number, Number>> pairs(Text ids, Text counts);  // the same from two columns, "1;1001" and "500;2"
std::vector<Text> texts(Text list, char between = ';');               // empty ones are skipped

// Loads the game's tables; a second call reads the files again. Whoever asks a table first does it, too.
// Damaged rows are logged with file and line, and left out.
void load();

const std::vector<Base*>& tables();        // in the order in which they are loaded
const std::vector<Base*>& serverTables();  // those that the server alone reads

// One cell by table name and place, as text: row 0 holds the names of the columns, row 1 nothing, the rows of the file follow.
std::pair<int, int> getRowColCount(std::string_view table);
std::string getCell(std::string_view table, int row, int column);

}  // namespace csv
