/*
 * Cuts, fills and measures texts without keeping any state; format() in the header writes its
 * values as text and leaves the rest to fill().
 */
#include "app/helper/mystring.h"

#include <algorithm>

#include "stage/text.h"

namespace helper::mystring {

// The pieces are views into `text`, so they are valid only as long as its characters are.
std::vector<std::string_view> split(std::string_view text, std::string_view separators) {
  std::vector<std::string_view> pieces;
  for (size_t at = text.find_first_not_of(separators); at < text.size(); at = text.find_first_not_of(separators, at)) {
    const size_t end = std::min(text.find_first_of(separators, at), text.size());
    pieces.push_back(text.substr(at, end - at));
    at = end;
  }
  return pieces;
}

std::string fill(std::string_view text, const std::vector<std::string>& values) {
  std::string out;
  size_t next = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    const char kind = text[i] == '%' && i + 1 < text.size() ? text[i + 1] : 0;
    if (kind == '%')
      out += text[i++];
    else if ((kind == 's' || kind == 'd' || kind == 'g') && next < values.size()) {
      // Only a placeholder that still finds a value gets here; others stay as they are: "%d of %d"
      // with the single value 3 gives "3 of %d".
      out += values[next++];
      ++i;
    } else
      out += text[i];
  }
  return out;
}

std::string grouped(int64_t number) {
  std::string text = std::to_string(number);
  // The bound is 1 for negative numbers, so that no comma follows the sign: -123456 becomes
  // -123,456, not -,123,456.
  for (int at = int(text.size()) - 3; at > (number < 0); at -= 3) text.insert(size_t(at), ",");
  return text;
}

int nameWidth(std::string_view name) {
  int width = 0;
  for (const char32_t letter : stage::decode(name)) width += letter < 0x80 ? 1 : 2;
  return width;
}

}  // namespace helper::mystring
