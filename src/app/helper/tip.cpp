/*
 * Builds the markup of tooltips from rows of the tables. An item is told either as a game, whose
 * name field holds several parts, or as a plain thing with a name and a description; subjects,
 * types and engines share a simpler form that joins two texts.
 */
#include "app/helper/tip.h"

#include "app/comm/markup.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/engine.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/game_type.h"
#include "app/helper/mystring.h"
#include "app/helper/quality.h"
#include "app/sdk/platform.h"

namespace helper::tip {

namespace {

// Whoever tests on a desktop sees the id behind the name.
std::string named(std::string_view name, const csv::Item& item) {
  return withoutTags(name) + (platform::name() == "windows" ? " <~-7>" + std::to_string(item.item_id) : "");
}
std::string two(std::string_view name, std::string_view text) { return std::string(name) + "<|> <|>" + std::string(text); }

}  // namespace

std::string item(const csv::Item& item, const Game& game) {
  const std::string tag = logic::getQualityRichTag(int(item.quality));
  if (item.item_type == item_type::game) {  // its name: subject, type, platform
    auto parts = csv::texts(item.name, ',');
    // Fills a shorter name up with empty parts, so that all three can be read below.
    parts.resize(3);
    const int platform = std::atoi(std::string(parts[2]).c_str());
    const std::string name = named(game.custom_name, item), runs_on = platform_id::is(platform) ? LANG("SCOPE_NAME_", platform) : "";
    // An empty score is not the same as 0: it takes a text without a score, which therefore needs
    // the quality tag once and not twice.
    if (!game.score) return mystring::format(LANG("GAME_TIPS_TEMP"), tag, name, parts[0], parts[1], runs_on, item.des1);
    return mystring::format(LANG("GAME_TIPS"), tag, name, tag, *game.score, parts[0], parts[1], runs_on, item.des1);
  }
  const auto parts = csv::texts(item.des1);
  std::string text = "<" + tag + "+3>" + named(item.name, item) + "<*999971><w>";
  // An empty description leaves the name alone; a second line follows when there are exactly two
  // parts.
  if (!parts.empty()) text += parts[0];
  if (parts.size() == 2) text += "<*99997>" + std::string(parts[1]);
  return text;
}

std::string subject(int64_t subject) {
  const auto row = csv::game_subject(subject);
  return two(row->name, row->desc);
}
std::string type(int64_t type) {
  const auto row = csv::game_type(type);
  return two(row->name, row->doc);
}
std::string engine(int64_t type, int64_t level) {
  const auto row = csv::engine(type, level);
  return two(row->name, row->name);
}

}  // namespace helper::tip
