// Lines with a level, for the log of the platform: helper::trace::DEBUG("develop_num ->", 3) writes "[DEBUG]develop_num -> 3".
#pragma once

#include <fmt/format.h>

#include <string>
#include <string_view>
#include <type_traits>

namespace helper::trace {

void TRACE(int level, std::string_view name, std::string_view line);

// A null pointer is written as nil, and floating numbers with up to 14 significant digits, so that
// 3.0 becomes 3 and 0.1 + 0.2 becomes 0.3. Other types need a formatter of fmt, or the call won't
// compile.
template <class T>
std::string getFmt(const T& value) {
  if constexpr (std::is_null_pointer_v<T>)
    return "nil";
  else if constexpr (std::is_floating_point_v<T>)
    return fmt::format("{:.14g}", value);
  else
    return fmt::format("{}", value);
}
template <class M, class... A>
void trace(int level, std::string_view name, const M& message, const A&... values) {
  // The fold puts a space before each value after the message: "a", 1 and 2 become "a 1 2".
  TRACE(level, name, (getFmt(message) + ... + (" " + getFmt(values))));
}

// At least one value is needed, since trace takes the first as its message.
void INFO(const auto&... values) { trace(1, "info", values...); }
void DEBUG(const auto&... values) { trace(2, "debug", values...); }
void WARN(const auto&... values) { trace(3, "warn", values...); }
void ERROR(const auto&... values) { trace(4, "error", values...); }
void FATAL(const auto&... values) { trace(5, "fatal", values...); }

}  // namespace helper::trace
