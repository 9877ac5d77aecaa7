/*
 * Pins down how numbers, prices, time spans, dates and table texts turn into what the player
 * reads, along with some comparing and geometry helpers. Most tests run a table of inputs around
 * the points where the result changes, so a shifted limit shows up at once. The language and the
 * time zone are shared by the whole process: a test that changes one sets it back before it ends,
 * because the expected texts of the others depend on it.
 */
#include <gtest/gtest.h>

#include "app/config/lang.h"
#include "app/helper/logic.h"
#include "app/helper/math.h"
#include "app/helper/mystring.h"
#include "app/helper/time.h"
#include "proto/develop.pb.h"

namespace {

using namespace helper;

TEST(Format, PriceOfNotWaiting) {
  // The first number is the time left in seconds; the call gets it as an end time and the current
  // time. The price stays at 3 from 30 to 180 seconds and becomes 4 at 181. Time already over
  // still costs 2, and from 89'461 seconds on the price stays at 500.
  const std::pair<int64_t, int> cases[] = {{-5, 2}, {29, 2}, {30, 3}, {180, 3}, {181, 4}, {3600, 22}, {89'460, 499}, {89'461, 500}, {1'000'000'000'000, 500}};
  for (const auto& [left, price] : cases) EXPECT_EQ(logic::getPrice(1'000 + left, 1'000), price) << left;
}

TEST(Format, LargeNumbersAreShortInTheUnitsOfEachLanguage) {
  // The tenths don't follow plain rounding: 12'345 goes up to 1.3万 and 12.4K, while 12'345'678 is
  // cut to 12.3M. 10'009 is still 10K, and 10'010 is already 10.1K.
  struct {
    int64_t number;
    const char *zh, *en;
  } cases[] = {
      {-12'345, "-12345", "-12345"},  {9'999, "9999", "9999"},        {10'009, "1万", "10K"},        {10'010, "1.1万", "10.1K"},
      {12'345, "1.3万", "12.4K"},     {99'999, "10万", "100K"},       {100'099, "10万", "100K"},     {123'456, "12.4万", "123.4K"},
      {1'234'567, "123.4万", "1.3M"}, {9'999'999, "999.9万", "10M"},  {10'000'000, "0.1亿", "10M"},  {12'345'678, "0.2亿", "12.3M"},
      {99'999'999, "1亿", "99.9M"},   {123'456'789, "1.3亿", "123M"}, {999'999'999, "10亿", "999M"}, {12'345'678'901, "123.5亿", "12345M"},
  };
  lang::load("en");
  for (const auto& [number, zh, en] : cases) EXPECT_EQ(logic::getNum(number), en);
  // Loading without a name brings back the default language, which the Chinese column here and the
  // texts in the next test need.
  lang::load();
  for (const auto& [number, zh, en] : cases) EXPECT_EQ(logic::getNum(number), zh);
  EXPECT_EQ(logic::inShort(9'999) + " " + logic::inShort(12'345), "9,999 1.3万");
}

TEST(Format, Spans) {
  // The limits matter most: 150 seconds are still told in seconds, 151 in minutes. Whole units are
  // cut, so 3'599 seconds are 59 minutes, but formatLastLogin rounds up and makes 2 minutes of 61
  // seconds. In words, empty units are left out: three days and five seconds name neither hours
  // nor minutes.
  struct {
    std::string made, wanted;
  } cases[] = {
      {logic::getTimeString(150), "150秒"},
      {logic::getTimeString(151), "2分钟"},
      {logic::getTimeString(3'599), "59分钟"},
      {logic::getTimeString(3'600), "1小时"},
      {time::intToCountDown(59), "<o>00:59"},
      {time::intToCountDown(-5, {.color = "r"}), "<r>00:00"},
      {time::intToCountDown(59, {.hours = true}), "<o>00:00:59"},
      {time::intToCountDown(3'600), "<o>01:00:00"},
      {time::intToCountDown(90'061), "<o>1天01:01:01"},
      {time::intToCountDown(59, {.brief = true}), "<o>59s"},
      {time::intToCountDown(61, {.brief = true}), "<o>1m1s"},
      {time::intToCountDown(90'061, {.brief = true}), "<o>1h1m"},
      {time::intToCountDown(7'265, {.words = true, .color = "bb"}), "<bb>2小时1分钟"},
      {time::intToCountDown(3 * 86'400 + 5, {.words = true}), "3<o>天5秒"},
      {time::intToCountDown2(3'599), "<o>59"},
      {time::intToCountDown2(3'600, {.color = "w"}), "<w>01:00"},
      {time::intToCountDownNew(360'000), "100:00:00"},
      {time::transformTime(59), "59秒前"},
      {time::transformTime(60), "1分钟前"},
      {time::transformTime(2'591'999), "4周前"},
      {time::transformTime(2'592'000), "很久以前"},
      {logic::formatLastLogin(false, 61), "2分钟前在线"},
  };
  for (const auto& [made, wanted] : cases) EXPECT_EQ(made, wanted);
}

TEST(Format, DatesAreThoseOfThePlayersTimeZone) {
  // Copied into a string, because the pointer from getenv may no longer be valid after setenv.
  const std::string before = std::getenv("TZ") ? std::getenv("TZ") : "";
  // In a POSIX zone the sign is turned round: UTC-8 is eight hours ahead of UTC. The moment below
  // is 16:00 UTC on 31 March and so midnight of 1 April here. tzset makes the C library take up
  // the change.
  setenv("TZ", "UTC-8", 1);
  tzset();
  EXPECT_EQ(time::intToDate(1'522'512'000), "2018-4-1");  // 16:00 on the last of March in London
  EXPECT_EQ(time::intToDateDot(1'522'512'000), "2018.04.01");
  // A zone that was unset before has to be removed again, since an empty TZ is not the same as
  // none.
  before.empty() ? unsetenv("TZ") : setenv("TZ", before.c_str(), 1);
  tzset();
}

TEST(Format, SplitLeavesOutEmptyPieces) {
  // The second argument is a set of single separators, not one long one. The pieces are views into
  // the text, so the text must outlive them.
  EXPECT_EQ(mystring::split(";1;;2,3;", ";,"), (std::vector<std::string_view>{"1", "2", "3"}));
  EXPECT_TRUE(mystring::split(";;", ";").empty());
}

TEST(Format, TextsOfTablesAreFilledInOrderAndNeverReadBeyondTheirValues) {
  // A value is put in as it is and not searched again, so the "%s" given as a value survives. A %
  // that starts no known mark stays as well.
  EXPECT_EQ(mystring::format("<r>%d%%, %s, %g%", 10, "%s", 2.5), "<r>10%, %s, 2.5%");
  // One value for several marks: the first takes it, whatever its type, and the rest stay in the
  // text as written.
  EXPECT_EQ(mystring::format("%s %s %n %", 7), "7 %s %n %");
}

TEST(Format, RecordsAreComparedByWhatTheFirstSays) {
  logic_msg::DevelopInfo a, b;
  a.set_id(7);
  b.set_id(7);
  b.set_custom_name("Spell Racer");
  // Only the fields set in the first record count, so swapping the two changes the answer: a says
  // nothing about a name, b does. isEqualValue is stricter and fails as soon as one says more than
  // the other.
  EXPECT_TRUE(logic::valueCompare(a, b));
  EXPECT_FALSE(logic::valueCompare(b, a));
  EXPECT_FALSE(logic::isEqualValue(a, b));
  a.set_custom_name("Spell Racer");
  EXPECT_TRUE(logic::isEqualValue(a, b));
}

TEST(Geometry, Numbers) {
  EXPECT_EQ(math::getUpOrDown(2.5), 3);
  // Halves go towards the larger number, as floor(x + 0.5) gives: -2.5 becomes -2, not -3.
  EXPECT_EQ(math::getUpOrDown(-2.5), -2);
  // The scale bends at its marks: 30 is halfway from 20 to 40 and gets 87.5, halfway from 75 to
  // 100. Three equal marks leave no width to divide by and must still give 100.
  EXPECT_DOUBLE_EQ(math::getPercent(10, 20, 40, 30), 87.5);
  EXPECT_DOUBLE_EQ(math::getPercent(10, 20, 40, 5), 25);
  EXPECT_DOUBLE_EQ(math::getPercent(10, 10, 10, 12), 100);
  EXPECT_DOUBLE_EQ(math::getAngle({0, 0}, {-1, 0}), 180);
  EXPECT_DOUBLE_EQ(math::getAngle({0, 0}, {0, -1}), 270);
  EXPECT_DOUBLE_EQ(math::getAngle({5, 5}, {5, 5}), 0);
  // Turns the other way round than getAngle: 90 degrees lead down here, while getAngle calls
  // straight down 270.
  EXPECT_NEAR(math::calcPosition(90, 10).y, -10, 1e-5);
  EXPECT_NEAR(math::calcPosition(-90, 10).y, 10, 1e-5);
}

// Whichever way it flies, it starts by its start and ends by its end.
TEST(Geometry, TheCurveLeadsFromStartToEnd) {
  const stage::Point middle{50, 50};
  for (const stage::Point p : {stage::Point{100, 100}, {0, 100}, {0, 0}, {100, 0}}) {
    // The opposite corner, mirrored through the middle, so the four starts cover each diagonal in
    // both directions.
    const stage::Point q{100 - p.x, 100 - p.y};
    const auto path = math::calcEllipsePath(p, q);
    EXPECT_NEAR(path.chord, 141.4, 0.1);
    ASSERT_EQ(path.points.size(), 160u);
    EXPECT_LT(distance(path.points.front(), p), 2);
    EXPECT_LT(distance(path.points.back(), q), 3);
    EXPECT_GT(distance(path.points[113], middle), 15);  // a curve, not the straight way
  }
  // Start and end in one place give a single point instead of 160.
  EXPECT_EQ(math::calcEllipsePath(middle, middle).points.size(), 1u);
}

}  // namespace
