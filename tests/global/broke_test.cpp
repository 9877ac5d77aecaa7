// Nobody is ever without the money for another game.
#include "app/global/employee.h"
#include "app/global/stall.h"
#include "global/in_game.h"
#include "server/economy.h"

TEST_F(InGame, WhoeverSpendsAllIsHelpedByHisStaff) {
  login();
  const auto price = economy::cheapestGame(1);
  server.tell(fmt::format("take 1 {}", economy::start_money - price));
  server.play(90, 1);
  EXPECT_EQ(global->stall.getBoothNum(), 0) << "he can still make a game";
  const auto spendAll = [&] {
    server.tell(fmt::format("take 1 {}", global->player.money()));
    server.play(90, 1);
  };
  for (const int helpers : {1, 2}) {
    spendAll();
    EXPECT_EQ(global->stall.getBoothNum(), helpers);
    EXPECT_GE(global->player.money(), price);
  }
  const auto& helper = global->stall.getStallList().front();
  EXPECT_EQ(helper->recall_money(), economy::loan(1));
  EXPECT_TRUE(global->employee.getEmployee(helper->id_employee())->is_in_stall());

  spendAll();
  EXPECT_EQ(global->stall.getBoothNum(), 2) << "the third stays to make games";
  server.play(900, 1);                           // what the two sell pays for the next one
  int64_t earned = 0;
  for (const auto& booth : global->stall.getStallList()) earned += booth->money();
  EXPECT_GE(earned, price);
}
