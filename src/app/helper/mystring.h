// Cuts texts, and fills those that hold "%d" and the like.
#pragma once

#include <fmt/format.h>

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace helper::mystring {

std::vector<std::string_view> split(std::string_view text, std::string_view separators);  // never an empty piece

// Tables and texts may say "%s", "%d" or "%g": the values take their places in order, "%%" is a "%", and all else is only text.
std::string fill(std::string_view text, const std::vector<std::string>& values);
template <class... A>
std::string format(std::string_view text, const A&... values) {
  return fill(text, {fmt::format("{}", values)...});
}

std::string grouped(int64_t number);   // 1,250,000
int nameWidth(std::string_view name);  // a Chinese letter is as wide as two of ours

}  // namespace helper::mystring
