/*
 * Turns ids and table rows into picture names and finished icon nodes. getItemIcon chooses the
 * builder by the item's type; games go through a shared box of type, subject and platform, whether
 * they exist or are still being planned. Quality picks one of five tiers, which is written into
 * the picture names. Names that the sheets lack are mostly replaced by a substitute picture, so a
 * gap in the tables still shows something. The one lasting state is the index of games, built at
 * first use.
 */
#include "app/helper/icons.h"

#include <algorithm>
#include <array>
#include <unordered_map>

#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/ceo.h"
#include "app/csv/tables/game.h"
#include "app/csv/tables/item.h"
#include "app/helper/layout.h"
#include "app/helper/quality.h"
#include "app/system/upward.h"

using namespace stage;

namespace helper::logic {

namespace {

// Position is meaning: number 1 is the first name, so entries must not be reordered. Both lists
// hold 15, the limit that getGameIconUnknew tests against.
constexpr std::array<std::string_view, 15> types = {"juese", "sheji", "dongzuo", "jingyin", "maoxian", "celue",  "tafang", "kapai",
                                                    "qipai", "yizhi", "jingsu",  "paoku",   "yinyue",  "jingji", "xiuxian"},
                                           subjects = {"kehuan",   "mofa",    "lishi", "junshi", "dushi",   "meishi", "chongwu", "zhentan",
                                                       "jiangshi", "hanghai", "tiyu",  "kongbu", "gaoxiao", "renzhe", "lianai"};

// Quality 37 gives 3; 50 and above stay at 4, and negative values at 0.
int tier(int quality) { return std::clamp(quality / 10, 0, 4); }

// The box of a game, 128 x 128: its type, its subject and its platform, one before the other.
Ref<Sprite> gameBox(int tier, std::string_view type, std::string_view subject, int platform) {
  auto box = make<Sprite>("#quality/game_" + std::to_string(tier));
  box->cascadeColor(true);
  const auto put = [&](std::string_view picture, Point at, float size) {
    // The substitute has the tier in its name too, so it fits the box. The size is set afterwards,
    // which makes it as large as the real part.
    auto part = make<Sprite>(hasPicture(picture) ? picture : "#quality/unknown_" + std::to_string(tier));
    part->setSize({size, size});
    part->setPosition(at);
    box->add(part);
  };
  put(type, {50, 92}, 56);
  put(subject, {84, 58}, 56);
  // A number that is no known platform shows mark 0.
  put("#quality/mark_" + std::to_string(platform_id::is(platform) ? platform : 0), {42, 32}, 42);
  return box;
}

}  // namespace

std::string getItemPath(const csv::Item& item) {
  const std::string_view folder = item.item_type == item_type::piece        ? "pieces"
                                  : item.item_type == item_type::staff_card ? "staff_card"
                                  : item.item_type == item_type::game       ? "items_subject"
                                                                            : "items";
  const std::string path = "#" + std::string(folder) + "/" + std::string(item.icon);
  // A staff card without a picture gets the general substitute here, whereas getStaffPath has one
  // of its own.
  return hasPicture(path) ? path : "#quality/lost";
}
std::string getItemPath(int64_t item) {
  const auto row = csv::item(item);
  return row ? getItemPath(*row) : "#quality/lost";
}

std::string getStaffPath(std::string_view head) {
  const std::string path = "#staff_card/" + std::string(head);
  return hasPicture(path) ? path : "#quality/lost_staff";
}

std::string getStudioPath(int64_t style, int64_t level) {
  // Style 2 at level 5 gives "#studio/studio_2_4", at level 3 plain "#studio/studio_2". Styles
  // below 1 count as 1.
  return "#studio/studio_" + std::to_string(std::max<int64_t>(1, style)) + (level < 4 ? "" : level < 7 ? "_4" : "_7");
}

std::string getCeoPath(int ceo) {
  const auto row = csv::ceo(std::max(1, ceo));
  // An unknown founder falls back to row 1, which therefore must exist.
  return "#avator/" + std::string((row ? row : csv::ceo(1))->avator);
}

Ref<Node> getItemIcon(int64_t item) {
  const auto row = csv::item(item);
  if (!row) return make<Sprite>("#quality/lost");
  // Staff cards leave before the general path, because they are cropped and have their own
  // substitute.
  if (row->item_type == item_type::staff_card) return getStaffItemIcon(row->icon);
  return row->item_type == item_type::game ? getGameIcon(*row) : row->item_type == item_type::piece ? getPieceIcon(*row) : make<Sprite>(getItemPath(*row));
}

Ref<Sprite> getStaffItemIcon(std::string_view head) {
  Frame whole = picture(getStaffPath(head));
  constexpr float kept = 0.8f;  // from the top of the picture
  // The part of the sheet and the drawn size shrink together; changing just one would squash the
  // picture. A height of 100 becomes 80.
  whole.uv.h *= kept;
  whole.size.h *= kept;
  return make<Sprite>(whole);
}

Ref<Node> getPieceIcon(const csv::Item& item) {
  auto plate = make<Sprite>("#quality/piece_" + std::to_string(tier(int(item.quality))));
  plate->cascadeColor(true);
  layout::addChildCenter(*plate, make<Sprite>(getItemPath(item)));
  return plate;
}

// A game's name is its subject, its type and the number of its platform.
Ref<Node> getGameIcon(const csv::Item& item) {
  const auto name = csv::texts(item.name, ',');
  return gameBox(tier(int(item.quality)), "#items_type/" + std::string(item.type_icon), "#items_subject/" + std::string(item.icon),
                 name.size() > 2 ? std::atoi(std::string(name[2]).c_str()) : 0);
}

Ref<Sprite> getGameIconUnknew(int score, int type, int subject, int platform) {
  // These steps are uneven, unlike those of tier(): 30 is still 0, 31 to 60 is 1, up to 80 is 2,
  // up to 90 is 3 and up to 100 is 4. A score above 100 drops back to 0.
  const int tier = score <= 30 ? 0 : score <= 60 ? 1 : score <= 80 ? 2 : score <= 90 ? 3 : score <= 100 ? 4 : 0;
  const auto part = [&](std::string_view sheet, const auto& names, int number) {
    // Pictures count tiers from 1: a score of 75 is tier 2 and takes the suffix "_3". The range
    // test guards the subtraction, since 0 - 1 as size_t would be a huge index.
    return number >= 1 && number <= 15 ? "#" + std::string(sheet) + "/" + std::string(names[size_t(number) - 1]) + "_" + std::to_string(tier + 1) : "";
  };
  // Multiplied by ten because the frame is asked for by quality, not by tier.
  auto frame = createQualityBg(tier * 10);
  const auto box = gameBox(tier, part("items_type", types, type), part("items_subject", subjects, subject), platform);
  box->setScale(0.66f);
  layout::addChildCenter(*frame, box, {0, 3});
  return frame;
}

const csv::Game* gameCsv(int64_t item) {
  static const auto games = [] {
    std::unordered_map<int64_t, const csv::Game*> found;
    for (const auto& row : csv::game)
      for (const auto id : csv::numbers(row.text_item_ids)) found.emplace(id, &row);
    return found;
  }();
  if (const auto found = games.find(item); found != games.end()) return found->second;
  upward::toast(LANG("TOO_NEW"));
  return nullptr;
}

}  // namespace helper::logic
