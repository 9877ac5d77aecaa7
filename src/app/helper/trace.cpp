/*
 * Puts the name before the line, in capitals and brackets, and hands the same text to the loop's
 * log and to the native side.
 */
#include "app/helper/trace.h"

#include <cctype>

#include "app/sdk/native.h"
#include "stage/loop.h"

void helper::trace::TRACE(int level, std::string_view name, std::string_view line) {
  std::string whole = "[";
  // toupper isn't defined for negative chars, hence the cast.
  for (const char c : name) whole += char(std::toupper(uint8_t(c)));
  whole += "]" + std::string(line);
  stage::log(whole);
  native::tell("native_log_line", {level, whole});
}
