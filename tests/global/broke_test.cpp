// Nobody is ever without the money for another game, and nobody gets rich by being so.
#include "app/global/employee.h"
#include "app/global/stall.h"
#include "global/in_game.h"
#include "server/economy.h"

TEST_F(InGame, WhoeverSpendsAllIsHelpedByHisStaffOnce) {
  login();
  const auto price = economy::cheapestGame({111, 161}, {4, 7, 9});
  const auto keep = [&](int64_t money) {
    server.tell(fmt::format("take 1 {}", global->player.money() - money));
    server.play(90, 1);
  };
  keep(price);
  EXPECT_EQ(global->stall.getBoothNum(), 0) << "he can still make a game";
  keep(price - 1);
  ASSERT_EQ(global->stall.getBoothNum(), 1);
  EXPECT_EQ(global->player.money(), price - 1 + economy::loan_games * price);
  const auto helper = [] { return *global->stall.getStallList().front(); };
  EXPECT_EQ(helper().recall_money(), economy::loan_games * price);
  EXPECT_TRUE(global->employee.getEmployee(helper().id_employee())->is_in_stall());

  keep(0);
  EXPECT_EQ(global->player.money(), 0) << "one loan at a time";
  server.play(2400, 5);  // but what the booth sells pays for the next game
  EXPECT_GE(helper().money(), economy::cheapestGame({111}, {4, 7, 9}));
  server.play(7200, 5);
  EXPECT_EQ(helper().money(), economy::booth_most);
  EXPECT_EQ(global->stall.getBoothNum(), 1);
}
