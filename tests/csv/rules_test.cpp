// What the game relies on across rows: every score finds its critics, every studio can be raised, every person can be found.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <regex>
#include <set>
#include <sstream>

#include "app/config/ids.h"
#include "app/csv/csv.h"
#include "app/csv/tables/arena_talk.h"
#include "app/csv/tables/calendar_effects.h"
#include "app/csv/tables/channels.h"
#include "app/csv/tables/company_exp.h"
#include "app/csv/tables/dialog.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_dialog.h"
#include "app/csv/tables/employee_exp.h"
#include "app/csv/tables/employee_star.h"
#include "app/csv/tables/game.h"
#include "app/csv/tables/game_full_score.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/garden_building.h"
#include "app/csv/tables/guide.h"
#include "app/csv/tables/guide_stage.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/mission.h"
#include "app/csv/tables/pass_dialog.h"
#include "app/csv/tables/scope.h"
#include "app/csv/tables/studio.h"
#include "app/csv/tables/system_unlock.h"
#include "app/system/popup_layer.h"
#include "server/tables/shop.h"

using csv::numbers, csv::texts;

TEST(Rules, PeopleAreFoundByKindPieceAndSubject) {
  // Ids go up by 10 without a gap, from 111 to 751, which makes 65 people. Their pieces follow the
  // same count: 111 belongs to 50001 and 751 to 50065.
  csv::Number kind = 101;
  for (const auto& person : csv::employee) {
    kind += 10;
    // Stops at the first gap, since every later id would be off as well.
    ASSERT_EQ(person.employee_id, kind);
    EXPECT_EQ(person.piece_id, 50000 + (kind - 101) / 10);
    // The table answers to a piece's id as well as to the person's own.
    EXPECT_EQ(csv::employee(person.piece_id)->name, person.name);
    EXPECT_EQ(csv::item(kind)->item_type, item_type::staff_card) << kind;
    EXPECT_EQ(csv::item(person.piece_id)->item_type, item_type::piece) << kind;
    EXPECT_EQ(numbers(person.talent_id).size(), 5u) << kind;
    // Person and subject name each other, in two tables that are edited separately. Whoever gives
    // a person a new subject must add the person to that subject's cell too.
    for (const auto subject : numbers(person.game_subject)) {
      const auto all = numbers(csv::game_subject(subject)->employee);
      EXPECT_TRUE(std::count(all.begin(), all.end(), kind)) << kind << " " << subject;
    }
    // Quality rises in tens from the person's own up to 40, with five stars each: somebody who
    // starts at 20 needs 15 rows.
    for (auto quality = person.quality; quality <= 40; quality += 10)
      for (int star = 1; star <= 5; ++star) EXPECT_TRUE(csv::employee_star(kind, star, quality)) << kind;
  }
  EXPECT_EQ(kind, 751);
  // The loop above finds people whom a subject forgot; comparing the numbers also catches a name
  // too many.
  for (int subject = 1; subject <= 15; ++subject) EXPECT_EQ(csv::employee.list(subject).size(), numbers(csv::game_subject(subject)->employee).size());
}

TEST(Rules, EveryGameHasAnItemForEachQuality) {
  EXPECT_EQ(csv::game.size(), 2250u);
  for (const auto& game : csv::game) {
    const auto items = numbers(game.text_item_ids);
    // An assertion that stops, because the loop below reads exactly five items.
    ASSERT_EQ(items.size(), 5u);
    for (size_t i = 0; i < 5; ++i) {
      const auto item = csv::item(items[i]);
      // The order in the cell counts: the first item has quality 0, the fifth has 40.
      EXPECT_EQ(item->quality, csv::Number(10 * i)) << items[i];
      // An item's name holds three parts, divided by commas rather than by the usual separator.
      EXPECT_EQ(texts(item->name, ',').size(), 3u) << items[i];
    }
  }
}

TEST(Rules, StudiosOnlyEverAddTypes) {
  for (const auto& studio : csv::studio) {
    const auto types = numbers(studio.game_type);
    // A level without a successor is the studio's last, and only there must all 15 types be
    // present.
    if (const auto next = csv::studio(studio.id, studio.lv + 1)) {
      const auto more = numbers(next->game_type);
      EXPECT_GT(more.size(), types.size());
      // The old types must open the new list in the same order: after 1, 2 may come 1, 2, 5 but
      // not 1, 5, 2.
      EXPECT_TRUE(std::equal(types.begin(), types.end(), more.begin())) << studio.id << " " << studio.lv;
      EXPECT_GE(next->need_lv, studio.need_lv);
    } else {
      EXPECT_EQ(types.size(), 15u);
      EXPECT_LE(studio.lv, 10);
    }
    // Two parallel lists: the first count belongs to the first item, and so on.
    EXPECT_EQ(numbers(studio.up_item).size(), numbers(studio.up_item_count).size());
  }
  EXPECT_EQ(texts(csv::studio(1, 7)->game_type).size(), 12u);
  const std::string_view new_studio = csv::studio(31, 1)->decs, semicolon = "；";  // a headline and a line below it
  EXPECT_NE(new_studio.find(semicolon), std::string_view::npos);
  // Found from the front and from the back at the same position, so there is exactly one.
  EXPECT_EQ(new_studio.find(semicolon), new_studio.rfind(semicolon));
}

TEST(Rules, WhatAStudioNeedsCanBeHadByThen) {
  for (const auto& studio : csv::studio)
    for (const auto item : numbers(studio.up_item)) {
      const auto places = numbers(csv::item(item)->habitat);
      // One place that is open by the studio's level is enough. An item without any place fails,
      // as any_of is false for an empty list.
      EXPECT_TRUE(std::ranges::any_of(places, [&](auto place) { return csv::channels(place)->lv <= studio.need_lv; }))
          << item << " at level " << studio.need_lv;
    }
}

TEST(Rules, EveryScoreFindsItsCriticsAndNoneRepeatsAnother) {
  std::set<std::string_view> said;
  std::map<std::tuple<csv::Number, csv::Number, csv::Number>, int> count;  // score, type, kind of critic
  for (const auto& critic : csv::game_full_score) {
    // insert() tells whether the text was new, so a repeated review fails here.
    EXPECT_TRUE(said.insert(critic.doc).second) << critic.doc;
    const auto grade = numbers(critic.grade);
    const auto about = numbers(critic.type).at(0);
    // Both ends of the grade count, and type 99 stands for all types. A critic with grades 60 to
    // 69 and type 99 adds one to 10 * 15 = 150 entries.
    for (auto score = grade.at(0); score <= grade.at(1); ++score)
      for (int type = 1; type <= 15; ++type)
        if (about == 99 || about == type) ++count[{score, type, critic.expert_type}];
  }
  // Asks for two critics of each kind, for scores from 0 to 101, thus one above 100. A combination
  // that nobody covers is created as 0 by the map and fails.
  for (int score = 0; score <= 101; ++score)
    for (int type = 1; type <= 15; ++type)
      for (int expert : {1, 2}) EXPECT_GE((count[{score, type, expert}]), 2) << score << " " << type << " " << expert;
}

TEST(Rules, EverybodyHasSomethingToSay) {
  std::map<std::pair<csv::Number, csv::Number>, int> chatter;  // situation and sex
  // Only the first number of the armature cell says which situation a line belongs to.
  for (const auto& line : csv::employee_dialog) ++chatter[{numbers(line.armature).at(0), line.sex}];
  for (int situation = 1; situation <= 7; ++situation)
    for (int sex : {1, 2, 3}) EXPECT_TRUE((chatter[{situation, sex}])) << situation;
  EXPECT_EQ((chatter[{2, 4}]), 0);
  for (int type : {0, 1, 2, 3, 4, 5, 6, 7, 8, 100, 101, 102, 103, 104, 105, 106, 107, 108}) EXPECT_FALSE(csv::arena_talk.list(type, 0).empty()) << type;

  std::set<csv::Number> reviewed;
  for (const auto& line : csv::pass_dialog)
    if (const auto grade = numbers(line.grade); !grade.empty())
      for (auto score = grade.front(); score <= grade.back(); ++score) reviewed.insert(score);
  for (int score = 1; score <= 100; ++score) EXPECT_TRUE(reviewed.contains(score)) << score;
}

// A stage that names nothing, or nothing that can be found, leaves the player waiting for good.
TEST(Rules, EveryStageOfTheTutorialIsWhole) {
  // Two letters for the edges, a semicolon, then two whole numbers that may be negative. The
  // entire text has to match, so a trailing blank or a decimal point fails.
  const auto isPlace = [](csv::Text text) {  // h,v;80,-150
    static const std::regex place("[lrtbhv],[lrtbhv];-?[0-9]+,-?[0-9]+");
    return std::regex_match(text.begin(), text.end(), place);
  };
  for (const auto& line : csv::dialog) {
    SCOPED_TRACE("line " + std::to_string(line.id));
    EXPECT_FALSE(line.content_1.empty());
    // Holds both ways: a line below 100 needs a voice, and one from 100 on must not have any.
    EXPECT_EQ(line.voice > 0, line.id < 100) << "these have a voice, the others don't";
    // A line with a pointing icon needs a readable place, a direction from 1 to 4 and at most two
    // parts of text.
    if (!line.pos_icon.empty()) EXPECT_TRUE(isPlace(line.pos_icon) && line.point >= 1 && line.point <= 4 && texts(line.content_1).size() <= 2);
  }
  for (const auto& stage : csv::guide_stage) {
    SCOPED_TRACE("stage " + std::to_string(stage.id));
    EXPECT_TRUE(stage.scene_name == "MainScene" || stage.scene_name == "ZoneScene") << stage.scene_name;
    // The window is opened by its registered name, so renaming one breaks a stage that still has
    // the old name.
    EXPECT_TRUE(stage.again_panel.empty() || Registry<PopupLayer>::all().contains(stage.again_panel)) << "there is no window " << stage.again_panel;
    EXPECT_TRUE(stage.dialog_id || !stage.dialog_only || stage.node_name.empty()) << "it neither says nor wants anything";
    EXPECT_TRUE(stage.dialog_only || stage.is_free || !stage.node_name.empty()) << "there is nothing to tap";
    // Compares two truths: exactly one of the two ways to go on must be set, never both and never
    // neither.
    EXPECT_EQ(stage.done.empty(), stage.dialog_only > 0) << "it goes on when its words have been read, or when something is done";
    // Ids from 1000 on are not looked up here.
    if (stage.dialog_id && stage.dialog_id < 1000) EXPECT_TRUE(csv::dialog(stage.dialog_id)) << stage.dialog_id;
    if (stage.lingxing) EXPECT_TRUE(stage.transparency) << "a plot isn't drawn over the dark";
    if (!stage.guide_say.empty()) EXPECT_TRUE(isPlace(stage.say_pos)) << stage.say_pos;
    if (!stage.scene_move.empty()) EXPECT_EQ(texts(stage.scene_move).size(), 2u);
    EXPECT_TRUE(stage.talk_end >= 0 && stage.talk_end <= 4) << stage.talk_end;
  }
}

// Where only what she points at can be tapped, the rest of its window looks so. A celebration is nothing else but that.
TEST(Rules, WhatALessonHoldsBackIsDim) {
  using G = csv::Guide;
  // Pointers to members let the fourteen columns be walked like a list. A fifteenth stage column
  // would have to be added here to be checked.
  constexpr csv::Number G::*stages[] = {&G::stage1, &G::stage2, &G::stage3,  &G::stage4,  &G::stage5,  &G::stage6,  &G::stage7,
                                        &G::stage8, &G::stage9, &G::stage10, &G::stage11, &G::stage12, &G::stage13, &G::stage14};
  for (const auto& guide : csv::guide)
    for (const auto number : stages) {
      const auto stage = csv::guide_stage(guide.*number);
      // Passes over guides that don't force, empty stage columns, and stages where nothing in
      // particular must be tapped. The check for an absent stage has to come before its fields are
      // read.
      if (guide.force != 1 || !stage || stage->dialog_only || stage->is_free || stage->lingxing) continue;
      if (stage->node_name.starts_with("npcStaff") || stage->node_name == "panel_lv_close") continue;
      EXPECT_FALSE(stage->transparency) << "stage " << stage->id;
    }
}

// What nobody tells locks a new player in; what two places tell may mean two things.
TEST(Rules, EverythingThatALessonWaitsForIsToldInOnePlace) {
  std::map<std::string, int> told;
  // Looks for the call as it is written in the source, with a literal name. A name put together at
  // run time, or a call in a header, is not counted and leaves its stage at 0.
  const std::regex telling("global->done\\(\"([^\"]*)\"\\)");
  for (const auto& entry : std::filesystem::recursive_directory_iterator("src/app")) {
    if (entry.path().extension() != ".cpp") continue;
    std::ostringstream text;
    text << std::ifstream(entry.path()).rdbuf();
    // The iterators point into this string, so it needs a name and must live as long as the loop.
    const std::string code = text.str();
    for (std::sregex_iterator at(code.begin(), code.end(), telling), end; at != end; ++at) ++told[(*at)[1]];
  }
  for (const auto& stage : csv::guide_stage)
    if (!stage.done.empty()) EXPECT_EQ(told[std::string(stage.done)], 1) << stage.done << ", in stage " << stage.id;
  for (const auto& guide : csv::guide)
    if (!guide.begins.empty()) EXPECT_EQ(told[std::string(guide.begins)], 1) << guide.begins << ", in guide " << guide.id;
}

TEST(Rules, TheCalendarOutlivesAYear) {
  EXPECT_EQ(csv::calendar_effects(2, 1)->effect_name1, "金牛");
  // 31 game years are 31 * 12 = 372 days, just over a real year, while 30 would end after 360.
  for (int year = 1; year <= 31; ++year)  // a game year is twelve days
    for (int month = 1; month <= 12; ++month) EXPECT_TRUE(csv::calendar_effects(year, month));
}

TEST(Rules, LevelsAskForMoreEachTime) {
  // Fixed points on the curve, so that changing the table by accident shows even if it still
  // rises.
  const std::pair<int, int> fixed[] = {{1, 4}, {2, 22}, {10, 540}, {50, 53709}};
  for (const auto& [level, exp] : fixed) EXPECT_EQ(csv::company_exp(level)->exp, exp);
  // Starts at 2 because each level is compared with the one before. Equal amounts fail too.
  for (int level = 2; level <= 50; ++level) {
    EXPECT_GT(csv::company_exp(level)->exp, csv::company_exp(level - 1)->exp);
    EXPECT_GT(csv::employee_exp(level)->exp4, csv::employee_exp(level - 1)->exp4);
  }
}

TEST(Rules, AMissionLeadsOnlyWhereThereIsAWay) {
  constexpr int ways = 24;
  for (const auto& mission : csv::mission) EXPECT_TRUE(mission.position >= 0 && mission.position <= ways) << mission.mission_id << " " << mission.name;
}

// What others or luck decide may take its time: no further mission waits for it.
TEST(Rules, TheStoryGoesOnWithoutOthers) {
  // Kinds of task that depend on other players or on chance. A new kind of that sort has to be
  // added here.
  const std::set<std::string_view> uncertain{"friend_num", "rank_id", "market_sale", "jail_break", "trade_num", "box_open"};
  for (const auto& mission : csv::mission) {
    // Zero means that the mission waits for none.
    if (!mission.pre_mission) continue;
    const auto before = csv::mission(mission.pre_mission);
    ASSERT_TRUE(before) << mission.mission_id;
    EXPECT_FALSE(uncertain.contains(before->co_type_1)) << mission.mission_id << " waits for " << before->name;
    // Nobody may be offered a mission while the one before it is still locked by level. Checking
    // direct pairs is enough, since every mission in a chain gets its turn.
    EXPECT_LE(before->accept_level, mission.accept_level) << mission.mission_id;
  }
}

// Each number in ids.h, by the part that it stands in. The first one, without a name, has items.
TEST(Rules, WhatCodeKnowsByNumberIsThere) {
  // Maps a namespace in ids.h to the question whether a number exists. A namespace without an
  // entry makes parts.at() throw, so a new one there needs a line here.
  const std::map<std::string, std::function<bool(int)>> parts{
      {"", [](int id) { return bool(csv::item(id)); }},
      {"item_type", [](int type) { return std::ranges::count(csv::item, type, &csv::Item::item_type) > 0; }},
      {"shop_type", [](int type) { return std::ranges::count(csv::shop, type, &csv::Shop::shop_type) > 0; }},
      {"platform_id", [](int id) { return std::ranges::count(csv::scope, id, &csv::Scope::scope_id) > 0; }},
      {"studio_style", [](int id) { return bool(csv::studio(id, 1)); }},
      {"person", [](int id) { return bool(csv::employee(id)); }},
      {"house", [](int id) { return bool(csv::garden_building(id, 1)); }},
      {"feature", [](int id) { return bool(csv::system_unlock(id)); }}};
  std::ifstream code("src/app/config/ids.h");
  // The first group takes any number after "= ", the second those of four digits or more in a
  // list: {1001, 1002} gives both, while a short number in a list is passed over.
  const std::regex number(R"(= (\d+)|[{,] ?(\d{4,}))");
  std::string part;
  std::set<std::string> seen;
  for (std::string line; std::getline(code, line);) {
    // "namespace " has 10 characters, so the name runs from there to the next space. It stays in
    // force until the next such line; a closing brace doesn't end it.
    if (line.starts_with("namespace ")) part = line.substr(10, line.find(' ', 10) - 10);
    for (std::sregex_iterator it(line.begin(), line.end(), number), end; it != end; ++it) {
      const int id = std::stoi((*it)[1].matched ? (*it)[1] : (*it)[2]);
      EXPECT_TRUE(parts.at(part)(id)) << part << " " << id;
      seen.insert(part);
    }
  }
  // Every part must have been met. Without this, an ids.h that can't be opened would pass, having
  // checked nothing.
  EXPECT_EQ(seen.size(), parts.size());
}

// A later row with the same key hides the one before. Only these may.
TEST(Rules, KeysAreUsedOnce) {
  // How many rows are hidden in each table. The numbers are exact: removing a repeated row also
  // means lowering its number here.
  const std::map<std::string_view, size_t> known{{"animation", 1}, {"npc_mission_dialog", 3}, {"like_need", 1}, {"company_random_event", 12}};
  csv::load();
  for (csv::Base* table : csv::tables()) {
    if (table->keys.empty()) continue;
    std::set<std::string> keys;
    for (size_t row = 0; row < table->rows(); ++row) {
      std::string key;
      for (size_t column = 0; column < table->columns.size(); ++column)
        if (std::count(table->keys.begin(), table->keys.end(), table->columns[column].name)) key += table->cell(row, column) + "_";
      keys.insert(key);
    }
    const auto hidden = known.find(table->name);
    // Rows less distinct keys are the hidden ones: three rows with one key count as two.
    EXPECT_EQ(table->rows() - keys.size(), hidden == known.end() ? 0 : hidden->second) << table->name;
  }
}
