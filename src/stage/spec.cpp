/*
 * Turns the JSON values of a layout into the numbers, colours and settings that nodes need, with a
 * fallback for what is absent or can't be used. The readers find their keys through has();
 * number() and pair() go through length(), so the same limits hold for both. dress() puts the
 * readers together to set up a Label.
 */
#include "stage/spec.h"

#include <charconv>

namespace stage::spec {

const Spec* has(const Spec& spec, const char* key) {
  const auto found = spec.find(key);
  return found == spec.end() ? nullptr : &*found;
}
std::string text(const Spec& spec, const char* key) {
  const Spec* found = has(spec, key);
  return found && found->is_string() ? found->get<std::string>() : found && found->is_number() ? found->dump() : "";
}
float number(const Spec& spec, const char* key, float otherwise) {
  const Spec* found = has(spec, key);
  return found && found->is_number() ? length(*found, 0) : otherwise;
}
bool flag(const Spec& spec, const char* key, bool otherwise) {
  const Spec* found = has(spec, key);
  return found && found->is_boolean() ? found->get<bool>() : otherwise;
}
Color color(const Spec& spec, const char* key, Color otherwise) { return has(spec, key) ? stage::color(text(spec, key)) : otherwise; }
Align align(const Spec& spec, const char* key, Align otherwise) {
  const std::string name = text(spec, key);
  return name == "left" || name == "low" ? Align::left : name == "right" || name == "top" ? Align::right : name == "middle" ? Align::middle : otherwise;
}
Ease ease(const std::string& name) {
  static const std::map<std::string, Ease> known{{"easeIn", easeIn()},       {"easeOut", easeOut()},  {"easeInOut", easeInOut()}, {"backIn", backIn},
                                                 {"backOut", backOut},       {"sineIn", sineIn},      {"sineOut", sineOut},       {"sineInOut", sineInOut},
                                                 {"elasticOut", elasticOut}, {"bounceOut", bounceOut}};
  const auto found = known.find(name);
  return found == known.end() ? Ease{} : found->second;
}

// "100%-20" of 400 is 380; "50%>300" of 400 is 200, raised to 300. A text without a percent sign
// is just its leading number, whatever `whole` is.
float length(const Spec& value, float whole) {
  if (value.is_number()) {
    const float number = value.get<float>();
    return std::isfinite(number) ? std::clamp(number, -1e5f, 1e5f) : 0;
  }
  if (!value.is_string()) return 0;
  const auto& text = value.get_ref<const std::string&>();
  float part = 0, more = 0, least = -1e5f;
  const char* end = text.data() + text.size();
  auto [at, error] = std::from_chars(text.data(), end, part);
  if (error != std::errc{} || !std::isfinite(part)) return 0;
  if (at == end || *at != '%') return std::clamp(part, -1e5f, 1e5f);
  // from_chars() takes a minus sign but no plus. If no number follows, `more` stays 0 and `at`
  // stays where it is, so a ">" right after the percent sign is still seen.
  if (++at != end && *at == '+') ++at;
  at = std::from_chars(at, end, more).ptr;
  if (at != end && *at == '>') std::from_chars(at + 1, end, least);
  const float sum = std::max(whole * part / 100 + more, least);
  return std::isfinite(sum) ? std::clamp(sum, -1e5f, 1e5f) : 0;
}
Point pair(const Spec& value, Size whole) {
  if (value.is_array() && value.size() == 2) return {length(value[0], whole.w), length(value[1], whole.h)};
  // One value for both is measured against 0, so of "50%+10" only the 10 remains. An array of
  // another size gives 0 twice.
  const float both = length(value, 0);
  return {both, both};
}

void dress(Label& label, const Spec& spec) {
  if (has(spec, "font")) label.setFont(std::clamp(number(spec, "font", 24), 4.f, 200.f));
  if (has(spec, "color")) label.setTextColor(stage::color(text(spec, "color")));
  if (const Spec* v = has(spec, "outline"); v && v->is_array() && v->size() == 2 && (*v)[0].is_string())
    label.setOutline({stage::color((*v)[0].get<std::string>()), std::clamp(length((*v)[1], 0), 0.f, 20.f)});
  // Either key sets both directions: without "align" the label keeps its own, but without "up" it
  // goes to the middle.
  if (has(spec, "align") || has(spec, "up")) label.setAlign(align(spec, "align", label.align()), align(spec, "up", Align::middle));
  if (has(spec, "lines")) label.setLines(int(number(spec, "lines", 0)));
}

}  // namespace stage::spec
