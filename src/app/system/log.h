// Lines for whoever reads along: the time in brackets, then what happened.
#pragma once

#include <fmt/format.h>

#include <ctime>
#include <string>
#include <string_view>

namespace helper {
std::string now(std::time_t time = std::time(nullptr), const char* format = "%Y-%m-%d %H:%M:%S");  // local
}

void printLine(std::string_view line);
template <class... A>
void printft(fmt::format_string<A...> format, A&&... values) {
  printLine(fmt::format(format, std::forward<A>(values)...));
}
