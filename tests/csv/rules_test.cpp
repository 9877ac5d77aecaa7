// What the game relies on across rows: every score finds its critics, every studio can be raised, every person can be found.
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>

#include "app/csv/csv.h"
#include "server_tables.h"

using csv::numbers, csv::texts;

TEST(Rules, PeopleAreFoundByKindPieceAndSubject) {
  csv::Number kind = 101;
  for (const auto& person : csv::employee) {
    kind += 10;
    ASSERT_EQ(person.employee_id, kind);
    EXPECT_EQ(person.piece_id, 50000 + (kind - 101) / 10);
    EXPECT_EQ(csv::employee(person.piece_id)->name, person.name);
    EXPECT_EQ(csv::item(kind)->item_type, 11) << kind;
    EXPECT_EQ(csv::item(person.piece_id)->item_type, 23) << kind;
    EXPECT_EQ(numbers(person.talent_id).size(), 5u) << kind;
    for (const auto subject : numbers(person.game_subject)) {
      const auto all = numbers(csv::game_subject(subject)->employee);
      EXPECT_TRUE(std::count(all.begin(), all.end(), kind)) << kind << " " << subject;
    }
    for (auto quality = person.quality; quality <= 40; quality += 10)
      for (int star = 1; star <= 5; ++star) EXPECT_TRUE(csv::employee_star(kind, star, quality)) << kind;
  }
  EXPECT_EQ(kind, 751);
  for (int subject = 1; subject <= 15; ++subject) EXPECT_EQ(csv::employee.list(subject).size(), numbers(csv::game_subject(subject)->employee).size());
}

TEST(Rules, EveryGameHasAnItemForEachQuality) {
  EXPECT_EQ(csv::game.size(), 2250u);
  for (const auto& game : csv::game) {
    const auto items = numbers(game.text_item_ids);
    ASSERT_EQ(items.size(), 5u);
    for (size_t i = 0; i < 5; ++i) {
      const auto item = csv::item(items[i]);
      EXPECT_EQ(item->quality, csv::Number(10 * i)) << items[i];
      EXPECT_EQ(texts(item->name, ',').size(), 3u) << items[i];
    }
  }
}

TEST(Rules, StudiosOnlyEverAddTypes) {
  for (const auto& studio : csv::studio) {
    const auto types = numbers(studio.game_type);
    if (const auto next = csv::studio(studio.id, studio.lv + 1)) {
      const auto more = numbers(next->game_type);
      EXPECT_GT(more.size(), types.size());
      EXPECT_TRUE(std::equal(types.begin(), types.end(), more.begin())) << studio.id << " " << studio.lv;
      EXPECT_GE(next->need_lv, studio.need_lv);
    } else {
      EXPECT_EQ(types.size(), 15u);
      EXPECT_LE(studio.lv, 10);
    }
    EXPECT_EQ(numbers(studio.up_item).size(), numbers(studio.up_item_count).size());
  }
  EXPECT_EQ(texts(csv::studio(1, 7)->game_type).size(), 12u);
  const std::string_view new_studio = csv::studio(31, 1)->decs, semicolon = "；";  // a headline and a line below it
  EXPECT_NE(new_studio.find(semicolon), std::string_view::npos);
  EXPECT_EQ(new_studio.find(semicolon), new_studio.rfind(semicolon));
}

TEST(Rules, EveryScoreFindsItsCriticsAndNoneRepeatsAnother) {
  std::set<std::string_view> said;
  std::map<std::tuple<csv::Number, csv::Number, csv::Number>, int> count;  // score, type, kind of critic
  for (const auto& critic : csv::game_full_score) {
    EXPECT_TRUE(said.insert(critic.doc).second) << critic.doc;
    const auto grade = numbers(critic.grade);
    const auto about = numbers(critic.type).at(0);
    for (auto score = grade.at(0); score <= grade.at(1); ++score)
      for (int type = 1; type <= 15; ++type)
        if (about == 99 || about == type) ++count[{score, type, critic.expert_type}];
  }
  for (int score = 0; score <= 101; ++score)
    for (int type = 1; type <= 15; ++type)
      for (int expert : {1, 2}) EXPECT_GE((count[{score, type, expert}]), 2) << score << " " << type << " " << expert;
}

TEST(Rules, EverybodyHasSomethingToSay) {
  std::map<std::pair<csv::Number, csv::Number>, int> chatter;  // situation and sex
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

TEST(Rules, TheCalendarOutlivesAYear) {
  EXPECT_EQ(csv::calendar_effects(2, 1)->effect_name1, "金牛");
  for (int year = 1; year <= 31; ++year)                     // a game year is twelve days
    for (int month = 1; month <= 12; ++month) EXPECT_TRUE(csv::calendar_effects(year, month));
}

TEST(Rules, LevelsAskForMoreEachTime) {
  const std::pair<int, int> fixed[] = {{1, 4}, {2, 22}, {10, 540}, {50, 53709}};
  for (const auto& [level, exp] : fixed) EXPECT_EQ(csv::company_exp(level)->exp, exp);
  for (int level = 2; level <= 50; ++level) {
    EXPECT_GT(csv::company_exp(level)->exp, csv::company_exp(level - 1)->exp);
    EXPECT_GT(csv::employee_exp(level)->exp4, csv::employee_exp(level - 1)->exp4);
  }
}

// A later row with the same key hides the one before. Only these may.
TEST(Rules, KeysAreUsedOnce) {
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
    EXPECT_EQ(table->rows() - keys.size(), hidden == known.end() ? 0 : hidden->second) << table->name;
  }
}
