/*
 * Loads all tables, lets others read them by name as a grid of cells, and takes apart the lists
 * that cells hold. load() goes through the tables first and builds the indexes last. The list
 * helpers are lenient: they skip empty items and give zero for what is no number.
 */
#include "app/csv/csv.h"

#include <algorithm>
#include <charconv>
#include <ctime>

#include "app/system/log.h"

namespace csv {

void indexAll();  // keys and lists beside the tables' own: indexes.cpp

namespace {

int milliseconds(std::clock_t since) { return int((std::clock() - since) * 1000 / CLOCKS_PER_SEC); }

const Base* named(std::string_view name) {
  const auto& all = tables();
  const auto found = std::find_if(all.begin(), all.end(), [&](const Base* table) { return table->name == name; });
  if (found == all.end()) return nullptr;
  (*found)->ensure();
  return *found;
}

}  // namespace

void load() {
  const auto start = std::clock();
  printft("--- csv load start ---------------------------------");
  for (Base* table : tables()) {
    // Hides the outer start, which the total at the end still needs.
    const auto start = std::clock();
    table->load();
    printft("--- Load {} use time:{}", table->name, milliseconds(start));
  }
  indexAll();
  printft("--- csv total use time:{} -------------------------", milliseconds(start));
}

// Row 0 holds the column names, row 1 is empty and the data begin at row 2, so ten rows are
// reported as twelve. An unknown table has none.
std::pair<int, int> getRowColCount(std::string_view name) {
  const Base* table = named(name);
  return table ? std::pair(int(table->rows()) + 2, int(table->columns.size())) : std::pair(0, 0);
}

// Counts as getRowColCount() does: row 5 here is the table's own row 3.
std::string getCell(std::string_view name, int row, int column) {
  const Base* table = named(name);
  if (!table || column < 0 || size_t(column) >= table->columns.size()) return "";
  if (row == 0) return std::string(table->columns[size_t(column)].name);
  return row < 2 ? "" : table->cell(size_t(row) - 2, size_t(column));
}

// The pieces are views into the list, so its text must outlive them.
std::vector<Text> texts(Text list, char between) {
  std::vector<Text> found;
  while (!list.empty()) {
    const Text item = list.substr(0, list.find(between));
    if (!item.empty()) found.push_back(item);
    list.remove_prefix(std::min(list.size(), item.size() + 1));
  }
  return found;
}

// An item that is no number stays 0 and keeps its place; "12x" gives 12.
std::vector<Number> numbers(Text list) {
  std::vector<Number> found;
  for (const Text item : texts(list)) std::from_chars(item.data(), item.data() + item.size(), found.emplace_back());
  return found;
}

// "7,3" gives 7 and 3, and "7" alone gives 7 and 0.
std::vector<std::pair<Number, Number>> pairs(Text list) {
  std::vector<std::pair<Number, Number>> found;
  for (const Text item : texts(list)) {
    auto& [id, count] = found.emplace_back();
    const auto comma = std::from_chars(item.data(), item.data() + item.size(), id).ptr;
    if (comma < item.data() + item.size()) std::from_chars(comma + 1, item.data() + item.size(), count);
  }
  return found;
}

// Matched by position, up to the end of the shorter list. Empty items are gone before that, so a
// gap in one list shifts its later numbers.
std::vector<std::pair<Number, Number>> pairs(Text ids, Text counts) {
  const auto first = numbers(ids), second = numbers(counts);
  std::vector<std::pair<Number, Number>> found;
  for (size_t i = 0; i < std::min(first.size(), second.size()); ++i) found.emplace_back(first[i], second[i]);
  return found;
}

}  // namespace csv
