/*
 * Changes a setting by its name from a text, and looks up the colours of qualities and of the
 * markup. A name leads to a pointer to the member, and the pointer's type picks how the text is
 * read. The quality functions first bring a code down to its tier, which then indexes short
 * tables; the tags they give out are keys of the colour table here.
 */
#include "app/config/game.h"

#include <algorithm>
#include <charconv>
#include <nlohmann/json.hpp>
#include <variant>

// Found by the JSON library through the namespace of GameConfig, so it can't move into the unnamed
// one below. PATH must be there, or `at` throws and `read` returns false; TIME falls back to 1,
// and the colour behind is white whatever the JSON says.
static void from_json(const nlohmann::json& from, GameConfig::Logo& to) { to = {from.at("PATH"), from.value("TIME", 1.f), COLOR_PURE_WHITE}; }
static void from_json(const nlohmann::json& from, GameConfig::Price& to) { to = {from.at("num"), from.at("type")}; }

namespace {

// The order of the branches matters: a string has clear() too and would be parsed as JSON, and
// from_chars takes no bool. Lists and maps go through JSON, and what is left is a number.
template <class T>
bool read(T& to, std::string_view value) {
  if constexpr (std::is_same_v<T, std::string>) {
    to = value;
    return true;
  } else if constexpr (std::is_same_v<T, bool>) {
    to = value == "true" || value == "1";
    return to || value == "false" || value == "0";
  } else if constexpr (requires { to.clear(); }) {
    try {
      // The new value is complete before it is assigned, so text that doesn't parse or has the
      // wrong shape leaves the old list as it was.
      to = nlohmann::json::parse(value).get<T>();
      return true;
    } catch (const nlohmann::json::exception&) {
      return false;
    }
  } else {
    T number{};
    const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
    // The whole text must be the number: "12" is taken, but "12x", " 12" and an empty text are
    // refused and the setting stays.
    if (error != std::errc{} || end != value.data() + value.size()) return false;
    to = number;
    return true;
  }
}

// The signs from "~" to "$" are the quality tiers 0 to 4, all with an outline. Their colours
// repeat those in QUALITY_COLOR, so change both together.
constexpr std::pair<std::string_view, RichColor> rich_colors[] = {
    {"w", {COLOR_WHITE, true}},          {"y", {COLOR_YELLOW, true}},         {"r", {COLOR_RED, true}},
    {"g", {COLOR_GREEN, true}},          {"b", {COLOR_BLUE, true}},           {"o", {COLOR_ORANGE, false}},
    {"p", {COLOR_PURPLE, true}},         {"j", {COLOR_GOLDEN, true}},         {"cb", {COLOR_WATHET_BLUE, true}},
    {"bb", {COLOR_BLACK_BLUE, false}},   {"bg", {COLOR_BLACK_GREEN, false}},  {"gb", {COLOR_GRAY_BROWN, false}},
    {"ab", {COLOR_ASHY_BLUE, false}},    {"yo", {COLOR_YELLOW_ORANGE, true}}, {"go", {COLOR_GRAY_ORANGE, true}},
    {"gr", {COLOR_GRAY, true}},          {"lg", {COLOR_LIGHT_GREEN, true}},   {"rb", {COLOR_ROYAL_BLUE, false}},
    {"og", {COLOR_ORANGE_GOLDEN, true}}, {"br", {COLOR_BLACK_RED, false}},    {"pw", {COLOR_PURE_WHITE, false}},
    {"pb", {COLOR_BLACK, false}},        {"bf", {COLOR_BLACK_FADE, true}},    {"lb", {COLOR_LIGHT_BLUE, true}},
    {"wg", {COLOR_WHITE_GRAY, false}},   {"db", {COLOR_DARK_BROWN, false}},   {"eb", {COLOR_EASY_BLUE, false}},
    {"gg", {COLOR_GRAY_GREEN, false}},   {"eg", {COLOR_WHITE_GREEN, false}},  {"~", {COLOR_WHITE_GRAY, true}},
    {"!", {COLOR_GREEN, true}},          {"@", {COLOR_BLUE, true}},           {"#", {COLOR_PURPLE, true}},
    {"$", {COLOR_ORANGE_GOLDEN, true}},
};

// Takes a tier as well as a code: 3 stays 3, and 32 gives 3. What is from 5 to 9 or from 50 up
// ends beyond the last tier, and the callers check for that.
int tier(int code) { return code >= 10 ? code / 10 : code; }

}  // namespace

bool GameConfig::set(std::string_view name, std::string_view value) {
  using Place =
      std::variant<int*, double*, bool*, std::string*, std::vector<Logo>*, std::vector<Price>*, std::vector<std::string>*, decltype(&PLATFORM_SOUND_FORMAT)>;
// The name is spelled just as the member is, so a part of a struct gets its dot:
// "ZORDER_LEVEL.POP".
#define SETTING(name) \
  { #name, &name }
  // Built at each call, since it points into this very object. A new setting needs a line here to
  // be reachable by name, and its type must be among those of Place.
  const std::pair<std::string_view, Place> all[] = {SETTING(ZHEN_TIME),
                                                    SETTING(VERSION_APP),
                                                    SETTING(USE_LANG),
                                                    SETTING(UPLOAD_CRASH_REPORT),
                                                    SETTING(ANALYTICS_ON),
                                                    SETTING(HEARTBEAT_INTERVAL),
                                                    SETTING(HEARTBEAT_TIME),
                                                    SETTING(FORCE_END_ID),
                                                    SETTING(ALL_GUIDE_ID),
                                                    SETTING(IS_SKIP_GUIDE),
                                                    SETTING(ZORDER_LEVEL.POP),
                                                    SETTING(ZORDER_LEVEL.DIALOG),
                                                    SETTING(ZORDER_LEVEL.GUIDE),
                                                    SETTING(ZORDER_LEVEL.EXIT),
                                                    SETTING(BUTTON_TEXT_SPACE),
                                                    SETTING(ARMATURE_SPEED),
                                                    SETTING(ARMATURE_COMM_SPEED),
                                                    SETTING(ARMATURE_COMM_SPEED_ADD),
                                                    SETTING(TIME_CHANGE),
                                                    SETTING(COMPANY_NO),
                                                    SETTING(MAX_CHAT_ROWS),
                                                    SETTING(IS_OPEN_ROLD),
                                                    SETTING(IS_OPEN_TEST),
                                                    SETTING(PARTNER_LOGOS),
                                                    SETTING(PARTNER_LOGOS_SHU),
                                                    SETTING(PLATFORM_SOUND_FORMAT),
                                                    SETTING(TALENT_MARKET_PRICE),
                                                    SETTING(LAN_ADD)};
#undef SETTING
  for (const auto& [key, place] : all)
    if (key == name) return std::visit([&](auto* to) { return read(*to, value); }, place);
  return false;
}

stage::Color QUALITY_COLOR(int code) {
  constexpr stage::Color colors[] = {COLOR_WHITE_GRAY, COLOR_GREEN, COLOR_BLUE, COLOR_PURPLE, COLOR_ORANGE_GOLDEN};
  return tier(code) >= 0 && tier(code) <= GOLDEN ? colors[tier(code)] : COLOR_WHITE;
}
std::string_view QUALITY_RICH_TAG(int code) {
  constexpr std::string_view tags[] = {"~", "!", "@", "#", "$"};
  return tier(code) >= 0 && tier(code) <= GOLDEN ? tags[tier(code)] : "w";
}
// Looks for the neighbour in the list, as codes have gaps: before 20 comes 12, not 19. A code that
// isn't listed, such as 15, gives 0.
int qualityBefore(int code) {
  const auto at = std::find(QUALITY_INDEX.begin(), QUALITY_INDEX.end(), code);
  return at == QUALITY_INDEX.end() || at == QUALITY_INDEX.begin() ? 0 : *std::prev(at);
}

RichColor RICH_COLOR(std::string_view key) {
  for (const auto& [name, color] : rich_colors)
    if (name == key) return color;
  // White without an outline, unlike the key "w", which has one.
  return {};
}
