#include <gtest/gtest.h>

#include <set>

#include "app/comm/random_name.h"
#include "app/config/lang.h"
#include "stage/loop.h"
#include "stage/text.h"

namespace {

int width(const std::string& name) {
  int sum = 0;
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
    EXPECT_GT(companies.size(), 150u);
    for (int subject = 1; subject <= 15; ++subject)
      for (int type = 1; type <= 15; ++type) {
        const std::string title = RandGameName_Client(subject, type);
        EXPECT_TRUE(width(title) >= 5 && width(title) <= 14) << title;
      }
  }
  lang::load();
}

TEST(Names, OfRanksStayTheSame) {
  EXPECT_EQ(RandomName_GetRankName(177, 1001), RandomName_GetRankName(177, 1001));
  EXPECT_NE(RandomName_GetRankName(177, 1001), RandomName_GetRankName(177, 1002));  // a company, a squad
}

}  // namespace
