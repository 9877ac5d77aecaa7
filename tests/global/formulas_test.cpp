// Formulas that hold no player: the wealth promotion's tiers, and times of the week.
#include <gtest/gtest.h>

#include <ctime>
#include <map>

#include "app/comm/next_seconds.h"
#include "app/comm/wealth.h"

TEST(Wealth, EachTierYieldsItsBandsByTheirChances) {
  EXPECT_FALSE(Comm_WealthPoint(0));
  EXPECT_FALSE(Comm_WealthPoint(Comm_WealthTimes() + 1));
  std::map<int, int> bands;  // by their upper end
  int least = 1000, most = 0;
  for (int i = 0; i < 20000; ++i) {
    const auto drawn = Comm_WealthPoint(1);
    ASSERT_EQ(drawn->price, 288);
    least = std::min(least, drawn->amount);
    most = std::max(most, drawn->amount);
    // An amount of 350 goes to band 374, and all above 403 to 432; the check of the maximum
    // catches what lies beyond.
    ++bands[drawn->amount <= 345 ? 345 : drawn->amount <= 374 ? 374 : drawn->amount <= 403 ? 403 : 432];
  }
  EXPECT_EQ(least, 316);
  EXPECT_EQ(most, 432);
  // Of 20000 draws the bands expect 50, 35, 12 and 3 percent, with room for chance.
  EXPECT_NEAR(bands[345], 10000, 500);
  EXPECT_NEAR(bands[374], 7000, 500);
  EXPECT_NEAR(bands[403], 2400, 300);
  EXPECT_NEAR(bands[432], 600, 150);
  EXPECT_EQ(Comm_WealthPoint(8)->price, 88888);
}

TEST(NextSeconds, CountToATimeOfTheWeek) {
  // Monday, 4 June 2018, 9:30:05 local time; -1 lets mktime find out about summer time.
  std::tm monday{.tm_sec = 5, .tm_min = 30, .tm_hour = 9, .tm_mday = 4, .tm_mon = 5, .tm_year = 118, .tm_isdst = -1};
  const int64_t now = std::mktime(&monday);
  EXPECT_EQ(Client_GetNextSeconds(now, 10, 0, 2), 86400 + 3600 - 1800 - 5);
  // A minute left out stays as it is, so this means 8:30:00, which has passed: the result is
  // negative.
  EXPECT_EQ(Client_GetNextSeconds(now, 8), -3600 - 5);
  EXPECT_EQ(Client_GetNextSeconds(now), -5);
}
