/*
 * Checks the random names that the game suggests, once with an empty language name and once with
 * "en": how wide they are, and that no two halves make a title or firm from a list. Names come
 * from numbered rows of the loaded language, so the loops load a language before they draw or
 * collect. The tests that switch end with lang::load(), because the choice outlives them. The
 * names of ranks are checked for being settled by their two numbers.
 */
#include <gtest/gtest.h>

#include <set>

#include "app/comm/random_name.h"
#include "app/config/lang.h"
#include "stage/loop.h"
#include "stage/text.h"

namespace {

int width(const std::string& name) {
  int sum = 0;
  // Characters beyond ASCII count two columns: "坦克A" is 5 wide.
  for (const char32_t c : stage::decode(name)) sum += c > 127 ? 2 : 1;
  return sum;
}

// The naming screens refuse more than 14, so what they suggest must never be wider.
TEST(Names, FitWhereTheyAreSuggested) {
  for (const char* language : {"", "en"}) {
    lang::load(language);
    std::set<std::string> companies;
    for (int i = 0; i < 200; ++i) {
      companies.insert(RandomName_Client());
      EXPECT_LE(width(*companies.rbegin()), 14) << *companies.rbegin();
    }
    // The set drops repeats, so more than 150 different names must come out of 200 draws.
    EXPECT_GT(companies.size(), 150u);
    for (int subject = 1; subject <= 15; ++subject)
      for (int type = 1; type <= 15; ++type) {
        const std::string title = RandGameName_Client(subject, type);
        EXPECT_TRUE(width(title) >= 5 && width(title) <= 14) << title;
      }
  }
  lang::load();
}

// Titles of games and names of firms that others have: the lists that are joined must never offer both halves.
TEST(Names, BelongToNobodyElse) {
  constexpr std::pair<std::string_view, std::string_view> taken[] = {
      {"Quantum", "Break"}, {"Mecha", "Break"},   {"Cosmic", "Break"},   {"Castle", "Clash"},  {"Pizza", "Tycoon"}, {"Zombie", "Tycoon"}, {"Zombie", "Farm"},
      {"City", "Life"},     {"Chef", "Life"},     {"Crystal", "Saga"},   {"Crystal", "Quest"}, {"Spell", "Tower"},  {"Stone", "Keep"},    {"Ace", "Racer"},
      {"Thief", "Town"},    {"Potion", "Party"},  {"Letter", "Quest"},   {"Tank", "Hero"},     {"Star", "Strike"},  {"Front", "Line"},    {"Zombie", "Shooter"},
      {"Zombie", "Dice"},   {"Zombie", "Estate"}, {"Magic", "Duel"},     {"Magic", "Piano"},   {"Cosmic", "DJ"},    {"Office", "Depot"},  {"坦克", "前线"},
      {"丧尸", "围城"},     {"足球", "大亨"},     {"航海", "日记"},      {"萌宠", "乐园"},     {"Star", "Fox"},     {"Sly", "Raccoon"},   {"Hungry", "Shark"},
      {"Blue", "Dragon"},   {"Gold", "Miner"},    {"Crystal", "Castle"}, {"Lost", "Castle"},   {"Pocket", "Frog"},  {"Moon", "Knight"},   {"口袋", "妖怪"},
      {"迷你", "忍者"},     {"疯狂", "兔子"},     {"闪电", "狗"},        {"Red", "Bull"},      {"Red", "Lynx"},     {"Grey", "Goose"},    {"Green", "Giant"},
      {"Silver", "Lake"},   {"Big", "Ant"},       {"Mad", "Otter"},      {"Ant", "Group"},     {"Mars", "Inc"},     {"Moon", "Studio"},   {"Firefly", "Studio"},
      {"Snail", "Games"},   {"Oasis", "Games"},   {"红", "牛"},          {"酷", "狗"},         {"小", "天鹅"},      {"蚂蚁", "集团"},     {"巨人", "网络"},
      {"蜗牛", "游戏"},     {"绿洲", "游戏"},     {"海马", "集团"}};
  using Words = std::set<std::string, std::less<>>;
  const auto add = [](Words& words, const std::string& list) {
    // Stops at the first number without a row, so a list must be numbered from 1 without gaps, or
    // its tail goes unchecked.
    for (int n = 1; lang::has(list + std::to_string(n)); ++n) words.insert(LANG(list, n));
  };
  for (const char* language : {"", "en"}) {
    lang::load(language);
    Words titles, firsts, lasts, subjects, types;
    add(titles, "RANDOM_NAME_TITLE_");
    add(firsts, "RANDOM_NAME_FIRST_");
    add(lasts, "RANDOM_NAME_LAST_MAN_");
    add(lasts, "RANDOM_NAME_LAST_WOMAN_");
    // These keys carry two numbers, such as RANDOM_GAME_SUBJECT_NAME_3_1. The halves of all 15 are
    // pooled, since any subject may meet any type.
    for (int n = 1; n <= 15; ++n) {
      add(subjects, "RANDOM_GAME_SUBJECT_NAME_" + std::to_string(n) + "_");
      add(types, "RANDOM_GAME_TYPE_NAME_" + std::to_string(n) + "_");
    }
    // One half alone is allowed: Quantum among the subjects fails only if Break is among the
    // types. Order counts, as the first set of each pair is the half in front.
    for (const auto& [before, after] : {std::pair(&titles, &firsts), std::pair(&firsts, &lasts), std::pair(&subjects, &types)})
      for (const auto& [one, other] : taken) EXPECT_FALSE(before->contains(one) && after->contains(other)) << one << " " << other;
  }
  lang::load();
}

TEST(Names, OfRanksStayTheSame) {
  EXPECT_EQ(RandomName_GetRankName(177, 1001), RandomName_GetRankName(177, 1001));
  EXPECT_NE(RandomName_GetRankName(177, 1001), RandomName_GetRankName(177, 1002));  // a company, a squad
}

}  // namespace
