// What somebody typed, without the blanks around it.
#pragma once

#include <string>

inline std::string trimmed(const std::string& typed) {
  constexpr const char* blanks = " \t\r\n";
  const auto first = typed.find_first_not_of(blanks);
  return first == typed.npos ? "" : typed.substr(first, typed.find_last_not_of(blanks) - first + 1);
}
