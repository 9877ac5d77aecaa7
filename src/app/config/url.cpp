/*
 * Replaces each %d, %.0f or %s of a form by the next value, and throws as soon as kinds or numbers
 * don't match.
 */
#include "app/config/url.h"

#include <stdexcept>

#include "stage/web.h"

std::string fillUrl(std::string_view form, std::initializer_list<std::variant<int64_t, std::string_view>> values) {
  std::string url;
  auto value = values.begin();
  for (size_t at = 0; at < form.size(); ++at) {
    if (form[at] != '%') {
      url += form[at];
      continue;
    }
    const bool text = form[at + 1] == 's';
    // Steps to the last character of the place, and the loop's own step leaves it behind.
    at += form.substr(at).starts_with("%.0f") ? 3 : 1;
    // The message stops at the '?', so it names only the path.
    if (value == values.end() || text != std::holds_alternative<std::string_view>(*value))
      throw std::logic_error("the values don't fit the form " + std::string(form.substr(0, form.find('?'))));
    url += text ? stage::escaped(std::get<std::string_view>(*value)) : std::to_string(std::get<int64_t>(*value));
    ++value;
  }
  if (value != values.end()) throw std::logic_error("too many values for the form " + std::string(form.substr(0, form.find('?'))));
  return url;
}
