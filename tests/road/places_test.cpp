// A window that sends the player somewhere is as he left it when he comes back: the same tab, the same rows, the same words.
#include <SDL2/SDL_keycode.h>
#include <fmt/format.h>

#include "app/global/doors.h"
#include "app/module/bar/doors.h"
#include "app/module/commerce/doors.h"
#include "app/module/tradingbanknew/doors.h"
#include "app/system/top_window.h"
#include "road/hub.h"
#include "stage/list.h"

using namespace stage;

namespace {

// A window, what is tapped in it first, and the beginning of the name of what leads on.
struct Trip {
  // An empty tab means that nothing is tapped first. It mustn't be null, since the test reads its
  // first character.
  const char *window, *tab, *on;
};
// The test library prints this for a case, so a failure names the window.
void PrintTo(const Trip& trip, std::ostream* out) { *out << trip.window; }

// Calls look for every visible T under the node, parents before their children. What lies under a
// hidden node is skipped. A list is looked at itself but not entered, so buttons in its rows don't
// count.
template <class T>
void each(const Node& node, const std::function<void(T&)>& look) {
  for (const auto& child : node.children()) {
    if (!child->visible()) continue;
    if (auto* found = dynamic_cast<T*>(child.get())) look(*found);
    if (!dynamic_cast<List*>(child.get())) each<T>(*child, look);
  }
}

class Place : public Hub {
 protected:
  void open(const char* window) {
    startBehindTheDoor();
    logInToStay(server, "oldann");
    openModule(window);
    play(2);
  }
  void back() {
    keys(SDLK_AC_BACK);
    play(3);
  }
  // Puts into one text what must be the same later: the window's name, the pressed buttons, and
  // every list with its offset in whole numbers, such as " list:40".
  static std::string place() {
    std::string all = topWindow()->main_node->name();
    each<Button>(*topWindow(), [&](Button& button) { all += button.pressed() ? " " + button.name() : ""; });
    each<List>(*topWindow(), [&](List& list) { all += fmt::format(" {}:{:.0f}", list.name(), list.offset()); });
    return all;
  }
  // Searches in depth and takes the first node whose name begins so, which takes touches and has
  // nothing in the way at its centre. The result is empty if there is none.
  Ref<Node> reachable(const Node& node, std::string_view name) {
    for (const auto& child : node.children()) {
      if (child->name().starts_with(name) && child->hasTouch() && hindrance(*child, child->worldCentre()).empty()) return child;
      if (const auto found = reachable(*child, name)) return found;
    }
    return {};
  }
};
class Places : public Place, public testing::WithParamInterface<Trip> {};

}  // namespace

TEST_P(Places, AreFoundAgain) {
  const auto& [window, tab, on] = GetParam();
  open(window);
  if (*tab) tap(tab);
  play(3);
  // Moves the lists away from the top. A window that merely opened afresh would stand at 0 and be
  // found out.
  each<List>(*topWindow(), [](List& list) { list.jumpTo(40); });
  play(0.1);
  const std::string left = place();
  // Keeps the first window alive after it has closed, so its address can't be given to the new one
  // and the comparison below stays meaningful.
  const Ref<PopupLayer> first(topWindow());
  const auto way = reachable(*first, on);
  ASSERT_TRUE(way);
  tapAt(way->worldCentre());
  play(2);
  ASSERT_TRUE(topWindow() && topWindow() != first.get());
  back();
  ASSERT_TRUE(topWindow());
  // The window is a new one, and yet it has to look like the one that was left.
  EXPECT_NE(topWindow(), first.get());
  EXPECT_EQ(place(), left);
}
INSTANTIATE_TEST_SUITE_P(All, Places,
                         testing::Values(Trip{doors::tradingBankMain.path, "tab2", "offer_"}, Trip{doors::tradingBankMain.path, "check_tab", "offer_"},
                                         Trip{doors::staffList.path, "", "caed_panel"}, Trip{doors::bar.path, "", "guest_"},
                                         Trip{doors::worldMission.path, "", "shop_btn"}, Trip{doors::bag.path, "tab_3", "item_30001"}));

// A tap beside the window is soon made, and a purpose is long.
TEST_F(Place, KeepsWhatWasTypedForALeague) {
  open(doors::foundLeague.path);
  type("purpose", "We make games about cake");
  back();
  // The window must really be gone, so that what is read below comes from a second one.
  ASSERT_FALSE(topWindow());
  doors::foundLeague();
  play(1);
  EXPECT_EQ(read("purpose"), "We make games about cake");
}
