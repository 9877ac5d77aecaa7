// The player's card, a new name for the company, and a word about what went wrong.
#include "app/config/ids.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/module/profile/doors.h"
#include "road/hub.h"

namespace {
// Works the player's card by taps and compares three things: what the screen shows, what the
// client holds in global, and what the server has on record. The card must be open before anything
// else is tapped, and a new name can be typed when btn_change_name has opened its window. Time is
// played after each step, so that answers and windows arrive before they are read.
constexpr int rename_card = 1500;
class PlayerCard : public Hub {
 protected:
  void openCard(bool lying = true) {
    enterHub("oldann", lying);
    doors::profile();
    play(0.5);
    ASSERT_TRUE(shows("btn_change_name"));
  }
  // Needs the window with input_name already open. Two taps settle the change, btn_ok and then
  // btn_1, each with half a second to take effect.
  void rename(const std::string& name) {
    type("input_name", name);
    tap("btn_ok");
    play(0.5);
    tap("btn_1");
    play(0.5);
  }
};
}  // namespace

TEST_F(PlayerCard, ANewNameTakesACardThenPoints) {
  openCard();
  picture("profile");
  // One item 1500, the id in rename_card: the first change uses it up, so the second has to be
  // paid in points.
  server.tell("give 1500 1");
  play(0.1);
  tap("btn_change_name");
  play(0.5);
  picture("rename");
  EXPECT_EQ(read("input_name"), global->player.name());
  // The field still holds his own name here. An unchanged name earns a hint, and the window stays
  // for the rename that follows.
  EXPECT_EQ(toastOf([this] { tap("btn_ok"); }), LANG("AVATOR_CHANGE_NAME_HINT"));
  const int points = global->player.point();
  rename("Moon Bakery");
  EXPECT_FALSE(shows("input_name"));
  EXPECT_EQ(read("card/txt_name"), "Moon Bakery   ");
  EXPECT_EQ(read("img_level/text"), "Moon Bakery");
  EXPECT_EQ(server.player("oldann").info().name(), "Moon Bakery");
  EXPECT_EQ(global->item.getItemNum(rename_card), 0);
  EXPECT_EQ(global->player.point(), points);
  tap("btn_change_name");
  play(0.5);
  rename("Sun Bakery");
  EXPECT_EQ(global->player.name(), "Sun Bakery");
  // No card is left, so 188 points go: 1000 would become 812.
  EXPECT_EQ(global->player.point(), points - 188);
}

TEST_F(PlayerCard, ARefusalLeavesTheWindowOpen) {
  openCard();
  // Lowered in the client's own data, not through the server.
  global->player.getPlayerInfo().set_level(1);
  const auto message = toastOf([this] { tap("btn_vip"); });
  play(1);
  EXPECT_EQ(message, plain(LANG("SYSTEM_UNCLOCK_LV", {{"num", csv::system_unlock(feature::shops)->lv}})));
  EXPECT_TRUE(shows("btn_vip"));
}

TEST_F(PlayerCard, ANameThatIsTakenCostsNothing) {
  openCard(false);
  const std::string own = global->player.name();
  const int points = global->player.point();
  tap("btn_change_name");
  play(0.5);
  picture("rename_tall");
  rename(server.robots().front()->info().name());
  // A name that was accepted closes this window, a taken one doesn't.
  EXPECT_TRUE(shows("input_name"));
  EXPECT_EQ(global->player.name(), own);
  EXPECT_EQ(global->player.point(), points);
}

TEST_F(PlayerCard, ABugIsReportedInWords) {
  openCard();
  tap("panel_bug");
  play(0.5);
  picture("bug");
  // Two blanks count as no text at all.
  type("input_content", "  ");
  EXPECT_EQ(toastOf([this] { tap("btn_submit"); }), LANG("INPUT_BUG_CONTENT"));
  type("input_content", "My chair & I = stuck");
  // This answer serves once. The first tap shows its msg as it stands; the second, with nothing
  // typed again, succeeds.
  server.tell("web feedback/add {\"code\": 3, \"msg\": \"Later, please\"}");
  tap("btn_submit");
  play(0.5);
  EXPECT_EQ(toast(), "Later, please");
  tap("btn_submit");
  play(1);
  EXPECT_EQ(toast(), LANG("BUG_SEND_SUCC"));
  EXPECT_FALSE(shows("input_content"));
}
