// The bar of tabs at the lower edge of a hub.
#include "app/component/bottom_tabs.h"

#include <gtest/gtest.h>

#include "stage/scene.h"

using namespace stage;

TEST(BottomTabs, TheChosenOneTakesMoreRoom) {
  const auto scene = make<Scene>();
  enter(scene);
  const BottomTabs::Tab tab{"#ui/bag", "MAIN_IMG_STORE"};
  const auto tabs = make<BottomTabs>(std::vector<BottomTabs::Tab>(5, tab));
  scene->add(tabs);
  const auto rest = tabs->getTabButton(2)->position();
  int told = 0;
  tabs->on<TabChange>("TAB_CHANGED", [&](const TabChange& to) { told = to.index * 10 + to.last_index; });
  // Half a second of frames, in which the tabs slide to their places.
  const auto settle = [] {
    for (int i = 0; i < 30; ++i) step(1 / 60.);
  };
  tabs->selectTab(0);
  // Tabs count from 1, and 0 stands for none before. The 0 asked for is raised to 1: 1 * 10 + 0 =
  // 10.
  EXPECT_EQ(told, 10);
  tabs->selectTab(9);
  // 9 is cut to the last of the five, and the one before was 1: 5 * 10 + 1 = 51.
  EXPECT_EQ(told, 51);
  settle();
  const float other = tabs->getTabButton(2)->position().x - tabs->getTabButton(1)->position().x;
  EXPECT_GT(tabs->getTabButton(5)->position().x - tabs->getTabButton(4)->position().x, other);
  EXPECT_GT(tabs->getTabButton(5)->position().y, rest.y);
  // The chosen tab takes no taps until onTabResume gives up the choice.
  EXPECT_FALSE(tabs->getTabButton(5)->touchable());
  tabs->onTabResume();
  settle();
  EXPECT_NEAR(tabs->getTabButton(2)->position().x, rest.x, 0.01f);
  EXPECT_TRUE(tabs->getTabButton(5)->touchable());
  enter(make<Scene>());
}
