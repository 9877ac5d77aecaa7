/*
 * Goes over the text once, byte by byte, with a flag for being inside quotes, and hands the
 * collected cells to `row` at each line end outside them.
 */
#include "app/comm/csv_rows.h"

int csvRows(std::string_view text, const std::function<void(int, std::vector<std::string>&)>& row) {
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);  // some editors put a mark in front
  std::vector<std::string> cells(1);
  int line = 1, first = 1;
  bool quoted = false;
  const auto finish = [&] {
    // A blank line is one empty cell and is passed over; a lone comma makes two empty cells and
    // counts as a row.
    if (cells.size() > 1 || !cells[0].empty()) row(first, cells);
    cells.assign(1, "");
  };
  for (size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    if (c == '\n') ++line;
    if (quoted) {
      if (c != '"')
        cells.back() += c;
      else if (i + 1 < text.size() && text[i + 1] == '"')
        cells.back() += text[++i];
      else
        quoted = false;
    } else if (c == '"' && cells.back().empty()) {
      // A quote opens a quoted cell while the cell is still empty; in 5"x it is a letter like
      // others.
      quoted = true;
    } else if (c == ',') {
      cells.emplace_back();
    } else if (c == '\n') {
      finish();
      first = line;
    } else if (c != '\r') {
      cells.back() += c;
    }
  }
  if (quoted) return first;
  // The last row may lack its line end; if it had one, `cells` is blank here and nothing is
  // called.
  finish();
  return 0;
}
