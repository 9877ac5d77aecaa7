// Reads comma-separated files: a quoted cell may hold commas, line ends and doubled quotes.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// Calls `row` for each row that is not empty, with the number of its first line. Gives 0, or the line of a row whose quote never ends: it is left out.
int csvRows(std::string_view text, const std::function<void(int line, std::vector<std::string>& cells)>& row);
