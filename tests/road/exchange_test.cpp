// Diamonds turn into coins, ten times in a row, until the day's last exchange.
#include "app/global/doors.h"
#include "app/global/player.h"
#include "road/hub.h"
#include "stage/list.h"

namespace {
class Exchange : public Hub {};
}  // namespace

TEST_F(Exchange, TenInARowEndWithTheDaysLastOne) {
  enterHub("oldann");
  // The limit of four is set on the server and pushed to the client as well, so both sides agree
  // on when the day's last exchange is reached.
  server.player("oldann").flags().set_point_to_money_times_2_max(4);
  server.tell("push PLAYER_FLAG_CHANGE_NOTIFY point_to_money_times_2_max: 4");
  play(0.1);
  int closed = 0;
  const auto open = [&] {
    // The callback counts the visits that end with a purchase: closing the first window untouched
    // leaves it at 0, and closing the second after buying makes it 1.
    ASSERT_TRUE(doors::buyCoins([&] { ++closed; }));
    play(1);
  };
  open();
  tap("btn_close");
  play(1);
  EXPECT_EQ(closed, 0) << "nothing was bought";

  open();
  const int64_t points = global->player.point(), money = global->player.money(), level = global->player.level();
  tap("btn_use");
  play(1.5);
  EXPECT_EQ(node<stage::List>("list_result")->items().size(), 1u);
  EXPECT_EQ(global->player.point(), points - 10);
  // The least a single exchange must bring. At level 10 that is 500 + 100 + 100,000 = 100,600
  // coins.
  EXPECT_GE(global->player.money(), money + level * level * 5 + level * 10 + 100'000);
  EXPECT_EQ(read("text_price"), "30");

  tap("btn_uses");
  play(2);
  EXPECT_EQ(node<stage::List>("list_result")->items().size(), 4u);
  // One exchange is already used, so the row stops after three more at 30, 60 and 100. With the
  // first 10 that makes 200 points and four entries in the list.
  EXPECT_EQ(global->player.point(), points - 10 - 30 - 60 - 100);
  EXPECT_EQ(toastOf([this] { tap("btn_use"); }), wording("今天的钻石换够金币了")) << "the buttons work again";
  play(5);
  picture("exchange");
  tap("btn_close");
  play(1);
  EXPECT_EQ(closed, 1);
}

TEST_F(Exchange, CoffeeForEverybodyEndsWithTheDaysThird) {
  enterHub("oldann");
  // Everybody starts from zero, so the energy at the end comes from the coffee alone.
  for (auto& employee : *server.player("oldann").employees().mutable_list()) employee.set_energy(0);
  ASSERT_TRUE(doors::buyCoffee({}));
  play(1);
  const int64_t points = global->player.point();
  for (int cup = 0; cup < 3; ++cup) {
    tap("btn_use");
    play(1);
  }
  picture("coffee");
  EXPECT_EQ(global->player.point(), points - 3 * 50);
  // Three cups give 300, but never beyond the employee's own maximum: with a maximum of 120 the
  // expected value is 120, with 400 it is 300.
  EXPECT_EQ(server.player("oldann").employees().list(0).energy(), std::min(300, server.player("oldann").employees().list(0).energy_max()));
  EXPECT_EQ(toastOf([this] { tap("btn_use"); }), LANG("BUY_ENERGY_OUT_TIME"));
}
