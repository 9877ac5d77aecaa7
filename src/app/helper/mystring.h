// Cuts texts at any of some letters.
#pragma once

#include <string_view>
#include <vector>

namespace helper::mystring {

std::vector<std::string_view> split(std::string_view text, std::string_view separators);  // never an empty piece

}  // namespace helper::mystring
