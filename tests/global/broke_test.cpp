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
  for (int helped = 1; helped <= 2; ++helped) {
    server.tell(fmt::format("take 1 {}", global->player.money()));
    server.play(90, 1);
    EXPECT_EQ(global->stall.getBoothNum(), helped);
    EXPECT_GE(global->player.money(), price);
  }
  const auto& helper = global->stall.getStallList().front();
  EXPECT_EQ(helper->recall_money(), economy::loan(1));
  EXPECT_TRUE(global->employee.getEmployee(helper->id_employee())->is_in_stall());
}
