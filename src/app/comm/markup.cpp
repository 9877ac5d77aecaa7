/*
 * Reads one tag from the front of a text, and strips tags from a whole text in one pass, with a
 * stack of the places where a '<' was copied.
 */
#include "app/comm/markup.h"

#include <algorithm>
#include <vector>

Tag tagAt(std::string_view text) {
  const auto keys = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || std::string_view("|~!@#$*=").find(c) != std::string_view::npos; };
  // The caller has found the '<' at 0, which is not checked here. The key is the one or two
  // characters after it.
  size_t at = 1;
  while (at < text.size() && at < 3 && keys(text[at])) ++at;
  Tag tag{.key = text.substr(1, at - 1)};
  if (tag.key.empty()) return {};
  if (at < text.size() && (text[at] == '+' || text[at] == '-')) tag.sign = text[at++] == '-' ? -1.f : 1.f;
  // Capped before each digit, so the number stops at 999,999,999 at most and cannot overflow.
  for (; at < text.size() && text[at] >= '0' && text[at] <= '9'; ++at) tag.number = std::min(tag.number, 99'999'999) * 10 + (text[at] - '0');
  if (at >= text.size() || text[at] != '>') return {};
  tag.length = at + 1;
  return tag;
}

std::string withoutTags(std::string_view text) {
  std::string left;
  std::vector<size_t> open;  // where a tag may have begun: what one leaves behind may be another
  for (const char c : text) {
    if (c == '<') open.push_back(left.size());
    left += c;
    if (c != '>' || open.empty()) continue;
    if (!tagAt(std::string_view(left).substr(open.back())).length) {
      // Nothing in a tag before its end may be a '>', so this one spoils every earlier '<' as
      // well.
      open.clear();
      continue;
    }
    left.resize(open.back());
    // In "<<b>b>" the inner tag goes first; the '<' before it then meets "b>", and that tag goes
    // too.
    open.pop_back();
  }
  return left;
}
