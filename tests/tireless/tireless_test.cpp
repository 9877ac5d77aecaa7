// A short evening of the tireless player, always the same one, for a company of each age. build/tireless plays longer ones.
#include <gtest/gtest.h>

#include "app/helper/http.h"
#include "stage/clock.h"
#include "stage/scene.h"
#include "tireless/player.h"

class Tireless : public testing::TestWithParam<const char*> {};

TEST_P(Tireless, FindsNothingWrong) {
  static stage::Window window({.hidden = true});
  stage::setClock(1'700'000'000);
  Server server;
  helper::http::setAddresses({server.url()});
  const auto draw = [] {
    window.frame();
    SDL_RenderPresent(stage::renderer());
  };
  TirelessPlayer player(server, {.account = GetParam(), .seed = 2, .seconds = 180, .draw = draw});
  player.play();
  EXPECT_GT(player.steps(), 20);
  for (const auto& wrong : player.wrong()) ADD_FAILURE() << wrong;
}

// Whatever the server says: he gets out of every window, and the client goes on.
TEST_P(Tireless, BearsNonsense) {
  RecordProperty("missing", "expected");
  stage::setClock(1'700'000'000);
  Server server;
  helper::http::setAddresses({server.url()});
  TirelessPlayer player(server, {.account = GetParam(), .seed = 3, .seconds = 600, .lies = true});
  player.play();
  EXPECT_GT(player.steps(), 20);
  for (const auto& wrong : player.wrong()) ADD_FAILURE() << wrong;
}
INSTANTIATE_TEST_SUITE_P(As, Tireless, testing::Values("newann", "midann", "oldann"), [](const auto& info) { return info.param; });
