// Whatever a table names must be there: rows of other tables, pictures, figures, animations, sounds and English texts.
// What is still to be drawn stands in to_come.txt, a family a line.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <functional>
#include <nlohmann/json.hpp>
#include <set>

#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/achievements.h"
#include "app/csv/tables/animation.h"
#include "app/csv/tables/armature.h"
#include "app/csv/tables/dialog.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/game_type.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/pass.h"
#include "app/csv/tables/pass_detail_1.h"
#include "app/csv/tables/pass_detail_2.h"
#include "app/csv/tables/pass_detail_3.h"
#include "app/csv/tables/pass_detail_4.h"
#include "app/csv/tables/shop_coin.h"
#include "app/csv/tables/studio.h"
#include "app/csv/tables/world_task.h"
#include "stage/files.h"

namespace {

using csv::Base, csv::Text;

// The static initialiser loads everything once per process, however many tests ask. The server's
// tables are loaded one by one, since csv::load() is followed here by a load() for each of them.
// Callers get a fresh list of pointers to the shared tables.
std::vector<const Base*> everyTable() {
  static const bool ready = [] {
    csv::load();
    for (Base* table : csv::serverTables()) table->load();
    return true;
  }();
  std::vector<const Base*> all(csv::tables().begin(), csv::tables().end());
  if (ready) all.insert(all.end(), csv::serverTables().begin(), csv::serverTables().end());
  return all;
}

// "studio.up_item", or "guide.stage*" for all columns that begin so: every cell that isn't empty, and where it stands.
void cells(std::string_view columns, const std::function<void(const std::string& cell, const std::string& where)>& visit) {
  // For "guide.stage*" the dot is at 5 and the length is 12, so 12 - 5 - 1 - 1 = 5 characters
  // remain: "stage". Without the star nothing more is cut off, and the name must match in full.
  const auto dot = columns.find('.');
  const bool many = columns.ends_with('*');
  const auto wanted = columns.substr(dot + 1, columns.size() - dot - 1 - many);
  int found = 0;
  for (const Base* table : everyTable()) {
    // The search goes on after a match, so if both lists had a table of this name, the cells of
    // both would be visited.
    if (table->name != columns.substr(0, dot)) continue;
    for (size_t column = 0; column < table->columns.size(); ++column) {
      const auto name = table->columns[column].name;
      if (many ? !name.starts_with(wanted) : name != wanted) continue;
      ++found;
      // A cell of "0" names nothing, just like an empty one, and is passed over.
      for (size_t row = 0; row < table->rows(); ++row)
        if (const auto cell = table->cell(row, column); !cell.empty() && cell != "0") visit(cell, table->where(row) + ": " + std::string(name));
    }
  }
  // Counts columns, not cells: a column with nothing in it passes, but a misspelt or renamed one
  // fails instead of silently checking nothing.
  EXPECT_GT(found, 0) << columns;
}

// The ids of a cell: 1;7; or 1,500;1001,2; or one alone.
std::vector<std::string> ids(const std::string& cell) {
  // Only what stands before the comma is an id, the rest is an amount: 1,500;1001,2 gives 1 and
  // 1001. An item without a comma is taken whole, and an id of 0 is dropped.
  std::vector<std::string> found;
  for (const Text item : csv::texts(cell))
    if (const auto id = item.substr(0, item.find(',')); id != "0") found.emplace_back(id);
  return found;
}

// Collects lines and reports them as a single failure when it goes out of scope, so one run shows
// many gaps at once. At most 30 lines are printed, but the number in front counts them all. It
// must be declared in the test's own scope, so that it is destroyed before the test ends.
struct Complaints {
  ~Complaints() {
    std::string text;
    for (size_t i = 0; i < std::min<size_t>(lines.size(), 30); ++i) text += lines[i] + "\n";
    EXPECT_TRUE(lines.empty()) << lines.size() << ":\n" << text;
  }
  std::vector<std::string> lines;
};

}  // namespace

TEST(Names, LeadToRows) {
  // Left is the column that defines the ids, right are the columns that may only hold ids found
  // there. A new column that refers to another table needs an entry here to be checked.
  const std::pair<const char*, std::vector<const char*>> targets[] = {
      {"item.item_id",
       {"employee.employee_id",
        "employee.piece_id",
        "employee_star.item_id",
        "employee_culture.item_id",
        "employee_random_event.need_item",
        "employee_random_event.reward_type*",
        "salon.item_id",
        "game.text_item_ids",
        "dev_first.id",
        "studio.up_item",
        "game_console_init.id*",
        "system_unlock.item",
        "ask.reward_1",
        "ask.reward_2",
        "garden_building.up_item",
        "garden_building.produce*",
        "garden_building.item_type*",
        "achievements.reward_type*",
        "world_task_need.need_item",
        "world_task_need.rewards_id",
        "company_random_event.cost_id*",
        "company_random_event.reward_type*",
        "travel.item*",
        "travel.cost_id*",
        "shop.item_id",
        "itemtreasure.item_id",
        "protest.item",
        "like_achieve.rewards_type",
        "like_need.need*",
        "papa_mission.str_rewards",
        "papa_mission_detail.str_rewards",
        "map.rewards_id*",
        "sign_in.item_id",
        "consecrate_heaven.spend_id",
        "consecrate_heaven.get_id",
        "match_rewards.str_item",
        "arena_reward.str_item",
        "combo.item_id",
        "rank_market_reward.reward_id*",
        "npc_mission_start.need_id",
        "npc_mission_start.rewards_id",
        "mission.text_rewards",
        "item.contain_id"}},
      {"employee.employee_id", {"game_subject.employee", "arena_emptalk.emp_id", "arena_robot2.empl_id"}},
      {"employee_talent.id", {"employee.talent_id"}},
      {"game_subject.subject", {"employee.game_subject", "game.subject", "dev_first.game_subject", "game_legend.game_subject"}},
      {"game_type.type", {"studio.game_type", "game.type", "game_legend.game_type"}},
      {"armature.name",
       {"employee.action", "employee.ui_action", "ceo.action", "ceo.ui_action", "npc_mission_dialog.npc", "npc_mission_dialog.npc_action",
        "company_random_event.npc", "item.animation_id", "dialog.armature"}},
      {"map.map_id", {"pass.map_id"}},
      {"guide_stage.id", {"guide.stage*"}},
      {"dialog.id", {"new_hint.dialog_id"}},
      {"papa_mission_detail.id", {"papa_mission.str_subid"}},
      {"papa_mission.id", {"papa_lead.papa_mission_id"}},
  };
  Complaints complaints;
  for (const auto& [target, columns] : targets) {
    std::set<std::string> known;
    // Each target cell is taken whole as one id, while the cells that refer to it are split by
    // ids(). Zero is never known, but ids() never asks for it either.
    cells(target, [&](const std::string& id, const std::string&) { known.insert(id); });
    for (const char* column : columns)
      cells(column, [&, target = target](const std::string& cell, const std::string& where) {
        for (const auto& id : ids(cell))
          if (!known.contains(id)) complaints.lines.push_back(where + ": no " + target + " " + id);
      });
  }
  // Only the first reward is looked up. A task without rewards makes at(0) throw, which also fails
  // the test.
  for (const auto& task : csv::world_task) EXPECT_TRUE(csv::item(csv::texts(task.single_rewards).at(0))) << task.id;
  for (const auto& stage : csv::pass) {
    const bool known[] = {bool(csv::pass_detail_1(stage.detail_id)), bool(csv::pass_detail_2(stage.detail_id)), bool(csv::pass_detail_3(stage.detail_id)),
                          bool(csv::pass_detail_4(stage.detail_id))};
    // The type counts from 1 and picks the table that must have the detail: a stage of type 3
    // reads known[2], the answer of pass_detail_3. A row in one of the other three tables doesn't
    // help.
    EXPECT_TRUE(known[stage.type - 1]) << stage.id;
  }
}

TEST(Names, LeadToPicturesFiguresAndSounds) {
  std::set<std::string> drawn;  // frames of all sheets, and figures
  // The path is relative, so the test has to run from the project's root after the art was built.
  // If the folder doesn't exist, the iterator throws.
  for (const auto& file : std::filesystem::recursive_directory_iterator("build/art")) {
    if (file.path().extension() != ".json") continue;
    const auto sheet = nlohmann::json::parse(std::ifstream(file.path()));
    // Both kinds share one set and are told apart by a prefix, "frames/" or "figures/". The inner
    // parentheses make a string first, as two plain character pointers can't be added.
    for (const char* kind : {"frames", "figures"})
      if (sheet.contains(kind))
        for (const auto& [name, frame] : sheet[kind].items()) drawn.insert(kind + ("/" + name));
  }
  // Keyed by the picture's name, and emplace keeps the first entry: a name that many rows lack is
  // reported once, with the first place that asked for it.
  std::map<std::string, std::string> missing;
  // A name is there if it is a file, a frame of a sheet, or, with a kind given, a drawn thing of
  // that kind. For icon/items/coin.png the first 5 characters and the ending go, and
  // "frames/items/coin" is looked up. A name without a dot keeps its whole length.
  const auto need = [&](const std::string& name, const std::string& where, std::string_view kind = "") {
    const auto folder = name.starts_with("icon/") ? 5 : 0;  // icon/items/coin.png is the frame coin of the sheet items
    const auto frame = name.substr(folder, name.rfind('.') - folder);
    if (!stage::findFile(name) && !drawn.contains("frames/" + frame) && !drawn.contains(std::string(kind) + name)) missing.emplace(name, where);
  };

  const std::pair<const char*, const char*> pictures[] = {
      {"employee.head", "icon/staff_card/"},
      {"employee.avator", "icon/avator/"},
      {"ceo.avator", "icon/avator/"},
      {"game_full_score.icon", "icon/avator/"},
      {"ceo_attr.icon", "icon/ceo_genius/"},
      {"ceo_skill.icon", "icon/ceo_skill/"},
      {"scope.icon", "icon/scope/"},
      {"system_unlock.icon", "icon/lose_path/"},
      {"channels.icon", "icon/lose_path/"},
      {"game_console_init.icon", "icon/items/"},
      {"studio_open.img", "ui/font/"},
      {"mission.icon", "icon/mission/"},
      {"papa_mission_detail.icon", "icon/mission/"},
      {"achievements.icon", "icon/achievements/"},
      {"garden_building.icon", "icon/garden_building/"},
  };
  for (const auto& [column, folder] : pictures)
    cells(column, [&, folder = folder](const std::string& cell, const std::string& where) { need(folder + cell + ".png", where); });
  // Only the first and the last frame are checked: with 8 frames these are _0 and _7. A single
  // frame gives the same name twice, which the map merges.
  for (const auto& row : csv::animation)
    for (const auto frame : {csv::Number(0), row.frames - 1}) need(std::string(row.path) + "_" + std::to_string(frame) + ".png", "csv/animation.csv");
  for (const auto& row : csv::item) {
    // The item's type decides the folder, and every type not listed falls back to "items".
    const char* folder = row.item_type == item_type::staff_card ? "staff_card"
                         : row.item_type == item_type::piece    ? "pieces"
                         : row.item_type == item_type::game     ? "items_subject"
                                                                : "items";
    if (!row.icon.empty()) need(std::string("icon/") + folder + "/" + std::string(row.icon) + ".png", "csv/item");
    if (!row.type_icon.empty()) need("icon/items_type/" + std::string(row.type_icon) + ".png", "csv/item");
  }
  for (const auto& shop : csv::shop_coin)
    for (const auto coin : csv::texts(shop.coin_type)) need("icon/items/tiny_" + std::string(csv::item(coin)->icon) + ".png", "csv/shop_coin.csv");
  for (const auto& row : csv::achievements) need("icon/achievements/" + std::string(row.icon) + "_gray.png", "csv/achievements.csv");
  for (const auto& row : csv::studio) need("icon/studio/studio_" + std::to_string(row.id) + ".png", "csv/studio.csv");
  for (const auto& row : csv::armature) {
    const std::string own(row.name);
    // The figure column comes first, then a drawn figure with the row's own name, then a file
    // under armature/. The first two are bare names, which is why need() gets "figures/" to find
    // them in the set.
    need(!row.figure.empty() ? std::string(row.figure) : drawn.contains("figures/" + own) ? own : "armature/" + own, "csv/armature.csv", "figures/");
  }
  for (const auto& row : csv::dialog)
    if (row.voice > 0) need("music/" + std::to_string(row.id) + ".mp3", "csv/dialog.csv");

  Complaints complaints;
  std::set<std::string> families, met;
  std::ifstream list("tests/csv/to_come.txt");
  // Empty lines and lines that begin with # are skipped. If the list can't be opened there are no
  // families, and everything missing is complained about.
  for (std::string line; std::getline(list, line);)
    if (!line.empty() && line[0] != '#') families.insert(line);
  for (const auto& [name, where] : missing) {
    // A family is the beginning of a name. The set is sorted, so a shorter family is found before
    // a longer one that starts with it; the longer one would then never be met and be reported
    // below. Families in the list should therefore not contain one another.
    const auto family = std::find_if(families.begin(), families.end(), [&, name = name](const auto& family) { return name.starts_with(family); });
    if (family == families.end())
      complaints.lines.push_back(where + ": there is no " + name);
    else
      met.insert(*family);
  }
  // The list is checked the other way round too: a family whose pictures have all arrived must
  // leave it, or it would hide a later loss.
  for (const auto& family : families)
    if (!met.contains(family)) complaints.lines.push_back("nothing is missing from " + family + " any more: strike it out of tests/csv/to_come.txt");
}

TEST(Names, HaveEnglish) {
  Complaints complaints;
  const auto tables = everyTable();
  // The language is shared by the whole process, so the test ends by loading it again without
  // asking for English.
  lang::load("en");
  for (const Base* table : tables)
    for (size_t column = 0; column < table->columns.size(); ++column)
      for (size_t row = 0; row < table->rows(); ++row) {
        const auto text = table->cell(row, column);
        if (text.find('\n') != std::string::npos) complaints.lines.push_back(table->where(row) + ": a line end in a text");
        // In UTF-8 the characters from U+3000 to U+9FFF start with a byte from E3 to E9, as 小 does
        // with E5. Bytes that continue a character lie between 80 and BF and can't be mistaken for
        // one. The cast matters because char may be signed, and E5 would then compare as negative.
        const bool chinese = std::any_of(text.begin(), text.end(), [](char c) { return uint8_t(c) >= 0xE3 && uint8_t(c) <= 0xE9; });
        // A text without a translation comes back unchanged, so equality means that it is missing.
        if (chinese && lang::translated(text) == text) complaints.lines.push_back(table->where(row) + ": no English for " + text);
      }
  lang::load();
}

// Whoever reads what an achievement asks for can reach it.
TEST(Names, AchievementsTellWhatTheyAskFor) {
  for (const auto& row : csv::achievements) {
    const auto platforms = csv::numbers(row.scope);
    // Three things must appear in the description: subject and type joined without a space, the
    // score, such as 90分 or 满分 for 100, and the first platform. Platform 1 is no real demand, so
    // it asks for an empty text, which is found in any description.
    for (const std::string& asked :
         {std::string(csv::game_subject(csv::numbers(row.game_subject).at(0))->name) + std::string(csv::game_type(csv::numbers(row.game_type).at(0))->name),
          row.score == 100 ? "满分" : std::to_string(row.score) + "分", platforms.at(0) == 1 ? "" : LANG("SCOPE_NAME_", int(platforms.at(0)))})
      EXPECT_NE(row.condition_desc.find(asked), std::string_view::npos) << row.name << ": " << asked;
    // "Or later" runs up to platform 9: one that starts at 3 must list 10 - 3 = 7 platforms. Only
    // their number is compared, not which they are.
    EXPECT_EQ(platforms.size(), size_t(10 - platforms.at(0))) << row.name << ": it says \"or later\"";
  }
}
