// The district: houses go up and grow, make things, and open their doors; a friend's is there to be looked at.
#include "app/net/commands/zone.h"

#include <fmt/format.h>

#include "app/component/streets.h"
#include "app/csv/tables/garden_building.h"
#include "app/csv/tables/guide_function.h"
#include "app/csv/tables/item.h"
#include "app/global/comm.h"
#include "app/global/doors.h"
#include "app/global/guide.h"
#include "app/global/player.h"
#include "app/global/zonebuild.h"
#include "app/helper/go_to.h"
#include "app/module/restaurant/doors.h"
#include "app/module/zone/doors.h"
#include "app/net/commands/friend.h"
#include "app/scenes/zone_scene.h"
#include "road/hub.h"
#include "road/window_arguments.h"
#include "stage/bars.h"

using namespace stage;

namespace {

// The build id behind panel_travel. Orders and pushes sent as text, such as "raise 4" or
// "build_id: 4", spell the same number out, so they must change together with this.
constexpr int travel = 4;

// Reaches the district as a player would, from the hub through the loading screen. The helpers
// then work on the live scene, while `server` is told what should happen on the other side of the
// link.
struct Zone : Hub {
  // Orders are given while the hub is still running, so the district is first drawn from the
  // changed state. A test that wants to see the change arrive in an open district calls tell()
  // afterwards.
  void enterDistrict(const std::string& account, const std::string& orders = "") {
    enterHub(account);
    if (!orders.empty()) tell(orders);
    helper::links::toLoading({.company = false}, true);
    play(2);
  }
  void tell(const std::string& order) {
    server.tell(order);
    play(0.3);
  }
  // The cast to a reference throws when another scene is running, so a test that never reached the
  // district stops here instead of reading a wrong scene.
  ZoneScene& scene() { return dynamic_cast<ZoneScene&>(*running()); }
  MainZone& zone() { return *scene().main_zone; }
  // Signs hang in a node of their own, apart from the house. An empty Ref means that nothing of
  // that name is there, and several tests rely on this to show that a sign has gone.
  Ref<Node> over(const std::string& house, std::string_view what) { return zone().scroll_child->signs(house)->find(what); }
  // Brings the house to the middle before tapping, so that neither the screen's edge nor its place
  // on the map matters. Returns the toast the tap brought up, or "" if the house said nothing.
  std::string tapHouse(const std::string& house) {
    helper::logic::removeChildPop();  // a new level is celebrated
    play(1);
    const auto floor = zone().scroll_child->house(house)->child("panel_0/img_floor");
    // Kept in map coordinates because scrolling changes the world position. It is turned back into
    // a world point only at the moment of the tap.
    const Point on_map = zone().scroll_child->toLocal(floor->worldCentre());
    zone().scroll_parent->scrollToCenter(on_map, 0);
    play(0.1);
    return toastOf([&] { tapAt(zone().scroll_child->toWorld(on_map)); });
  }
  // Looks through what the server has heard since the list was last cleared, so clear server.heard
  // first when the question is what one particular tap has sent.
  bool heard(GameCmd cmd) const {
    return std::ranges::any_of(server.heard, [=](const auto& request) { return request.cmd == cmd; });
  }
  // How many signs and scaffolds there are: drawing twice must not leave two.
  int count(const std::string& house, std::string_view what) {
    int found = 0;
    // Both the signs and the house have a "shown" node, and either may be missing. Only direct
    // children with exactly this name count, so a second copy drawn beside the first gives 2.
    for (const auto& shown : {over(house, "shown"), zone().scroll_child->house(house)->find("shown")})
      if (shown) found += int(std::ranges::count(shown->children(), what, [](const auto& node) { return node->name(); }));
    return found;
  }
};

OPENED_WITH(doors::buildRestaurant.path, [](Player&) { return Args{travel}; });
OPENED_WITH(doors::restaurantLevelUp.path, [](Player&) { return Args{6}; });
OPENED_WITH(doors::foodMakeLayer.path, [](Player&) { return Args{3}; });
OPENED_WITH(doors::zonePopLayer.path, [](Player&) { return Args{travel}; });
OPENED_WITH(doors::commerceCreateSelect.path, [](Player&) { return Args{Point{700, 300}}; });

}  // namespace

TEST_F(Zone, AFreePlotBecomesATravelClub) {
  // Level 7 is one short of the 8 this plot asks for, so both the plot and its board must answer
  // with the same refusal.
  enterDistrict("ann", "set level: 7 money: 100000");
  const auto not_yet = plain(LANG("ZONE_BUILD_NOT_OPEN", {{"name1", csv::garden_building(travel, 1)->name}, {"level", 8}}));
  EXPECT_EQ(tapHouse("panel_travel"), not_yet);
  play(2);
  const auto board = over("panel_travel", "sign")->child("des_bg");
  // Counted before the tap, since the ring is added as one more child of the map itself.
  const size_t on_map = zone().scroll_child->children().size();
  EXPECT_EQ(toastOf([&] { tapAt(board->worldCentre()); }), not_yet);
  EXPECT_EQ(zone().scroll_child->children().size(), on_map + 1) << "a ring marks the plot";
  tell("set level: 8");
  picture("free");
  tapHouse("panel_travel");
  tap("level_up");
  play(0.6);
  picture("build");
  server.heard.clear();
  tap("btn_build");
  play(0.8);
  EXPECT_TRUE(heard(BUILDING_CREATE));
  EXPECT_EQ(count("panel_travel", "progress_time"), 1);
  picture("site");
  // Asking for the list again makes the district take in the same unfinished house a second time.
  // The progress sign must be replaced, not joined by another.
  app.net.send<BUILDING_LIST>();
  play(0.5);
  EXPECT_EQ(count("panel_travel", "progress_time"), 1);

  tapHouse("panel_travel");
  play(0.6);
  // The window for house 4 is open while news of house 11 comes in. It may close only for its own
  // house.
  tell("push BUILDING_CHANGE_NOTIFY build_id: 11 lv: 1");
  EXPECT_TRUE(shows("btn_build"));  // another house's news
  const std::string price = read("btn_build/price");
  // The price of finishing at once falls as the building time runs down, so after 150 seconds the
  // button must show less.
  server.play(150, 0.25);
  EXPECT_LT(read("btn_build/price"), price);
  // Waits in steps of a second, 60 at most, and stops as soon as the house has a level. If it
  // never gets one, the checks below fail, not the loop.
  for (int i = 0; i < 60 && !global->zonebuild.getZone(travel)->lv(); ++i) play(1);
  play(0.6);
  EXPECT_FALSE(shows("btn_build"));
  EXPECT_TRUE(over("panel_travel", "shown/title_name"));
  EXPECT_EQ(toast(), plain(LANG("ZONE_CAN_PRODUCE", {{"name1", csv::garden_building(travel, 1)->name}, {"name2", csv::item(22016)->name}})));
  picture("built");
}

// The window closes on an answer that a broken link can swallow. Both halves cut the link, once
// around the order to build and once around the news that the house is finished, and play on past
// the cut.
TEST_F(Zone, NobodyWaitsForAHouseThatWasBegunOrFinishedAsTheLinkBroke) {
  enterDistrict("ann", "set level: 8 money: 100000");
  ASSERT_TRUE(doors::buildRestaurant(travel));
  play(1);
  server.tell("cut 5");
  tap("btn_build");
  play(6);
  EXPECT_FALSE(shows("btn_build"));
  ASSERT_TRUE(doors::buildRestaurant(travel));
  play(1);
  server.tell("cut 5");
  // Ends the running timer and starts one of length 0, so the house is finished on the server
  // while the player can't hear of it.
  server.player("ann").stop("built", travel);
  server.player("ann").start("built", 0, travel);
  play(6);
  EXPECT_EQ(global->zonebuild.getZone(travel)->lv(), 1);
  EXPECT_FALSE(shows("btn_build"));
}

TEST_F(Zone, AHouseIsTappedWhereverOneSeesIt) {
  enterDistrict("oldann");
  District& district = *zone().scroll_child;
  district.showAll();
  for (const auto& name : district.houses()) {
    const auto shown = district.house(name)->child("shown");
    // The first child of "shown" is taken as the picture of the house. Its box is in the
    // coordinates of "shown", which is why the points below go through shown->toWorld.
    const Rect seen = shown->children()[0]->box();
    // Four heights within the picture: for one that starts at y = 0 and is 200 high, the taps land
    // at 20, 60, 120 and 160. A house without a door must give "" at each of them.
    for (const float up : {0.1f, 0.3f, 0.6f, 0.8f}) {
      const Point on_map = district.toLocal(shown->toWorld({seen.middle().x, seen.y + up * seen.h}));
      EXPECT_EQ(district.houseAt(on_map), district.hasDoor(name) ? name : "") << name << " " << up;
    }
  }
  EXPECT_EQ(district.houseAt({3200, 2513}), "") << "a street";
}

TEST_F(Zone, AHouseGrowsBehindScaffolding) {
  enterDistrict("oldann", "raise 4");
  EXPECT_EQ(count("panel_travel", "done_01"), 1);
  EXPECT_EQ(count("panel_travel", "progress_time"), 1);
  picture("scaffold");
  const int level = global->zonebuild.getZone(travel)->lv();
  tapHouse("panel_travel");
  play(0.6);
  picture("level_up");
  // The first request to speed up is refused, so the window has to stay open and its button has to
  // work again. The second tap goes through.
  server.tell("refuse BUILDING_SPEED_UP 1 busy");
  tap("btn_complete");
  EXPECT_TRUE(shows("btn_complete")) << "nothing has come of it";
  play(0.5);
  tap("btn_complete");
  play(0.5);
  EXPECT_EQ(global->zonebuild.getZone(travel)->lv(), level + 1);
  // The level has already risen, but the scaffold is still counted: it leaves with an animation,
  // and the name may return only after that.
  EXPECT_EQ(count("panel_travel", "done_01"), 1);  // it comes down first
  play(2);
  EXPECT_EQ(count("panel_travel", "done_01"), 0);
  EXPECT_TRUE(over("panel_travel", "shown/title_name"));
}

TEST_F(Zone, NobodyWaitsForBuildersToHireStaff) {
  enterDistrict("ann", "set level: 6");
  // The level alone would not prove it: is_lv_up() must also be false, or the house would have
  // reached 2 and be under scaffolding again.
  const auto& market = global->zonebuild.getZone(house::talent_market);
  EXPECT_EQ(market->lv(), 2);
  EXPECT_FALSE(market->is_lv_up());
}

TEST_F(Zone, WhatIsMadeIsCollectedInItsTurn) {
  enterDistrict("oldann");
  const auto ready = [] { return std::ranges::count_if(global->zonebuild.getMakeList(travel), [](const auto& make) { return make->is_finish() > 0; }); };
  const auto before = ready();
  ASSERT_GT(before, 0);
  zone().scrollToBuild("panel_travel");
  play(0.5);
  picture("bubbles");
  // Bubbles are numbered from 1, so with two things ready there is no pao_anim_3. One more would
  // mean a bubble for something unfinished.
  EXPECT_FALSE(over("panel_travel", "paos/pao_anim_" + std::to_string(before + 1)));
  tap("over_panel_travel/paos/pao_anim_1/img_pao");
  play(0.5);
  EXPECT_EQ(ready(), before - 1);
  // The Ref keeps the bubbles alive after they leave the tree. There is no expectation at the end:
  // the test passes if the next frames run with the node detached.
  const auto held = over("panel_travel", "paos");  // as by something that still runs
  held->remove();
  play(0.1);
}

TEST_F(Zone, WhatIsReadyLeavesTheNameNextDoorInSight) {
  enterDistrict("topann");
  // Puts a finished item in position 3, so that the club shows its third bubble, whose box is
  // checked against the bar's name along with the other two.
  tell("push MAKE_CHANGE_NOTIFY id: 77001 build_id: 4 pos: 3 item_id: 22021 num: 1 is_finish: 1");
  play(3);
  const auto name = over("panel_bar", "shown/title_name");
  EXPECT_EQ(name->opacity(), 255);
  for (const int nth : {1, 2, 3}) {
    const auto bubble = over("panel_travel", "paos/pao_anim_" + std::to_string(nth) + "/img_pao");
    ASSERT_TRUE(bubble) << nth;
    EXPECT_FALSE(bubble->worldBox().meets(name->worldBox())) << nth;
  }
}

TEST_F(Zone, ANameThatMakesWayLeavesTheNextOneReadable) {
  // The language is set before the district is entered, so the names are laid out in it from the
  // start.
  speak("en");
  enterDistrict("oldann");
  zone().scrollToBuild("panel_travel");
  tell("push MAKE_CHANGE_NOTIFY id: 77001 build_id: 4 pos: 3 item_id: 22021 num: 1 is_finish: 1");
  play(3);
  const auto bar = over("panel_bar", "shown/title_name"), club = over("panel_travel", "shown/title_name");
  // Visibility is asserted first, because a hidden name could pass the overlap check without being
  // readable.
  ASSERT_TRUE(bar->visible() && club->visible());
  EXPECT_FALSE(bar->worldBox().meets(club->worldBox()));
}

TEST_F(Zone, AHouseBehindTheButtonsHasItsNameInFrontOfIt) {
  enterHub("oldann", false);
  helper::links::toLoading({.company = false}, true);
  play(3);
  const auto name = over("panel_technical", "shown/title_name");
  EXPECT_EQ(name->opacity(), 255);
  const auto floor = zone().scroll_child->house("panel_technical")->child("panel_0/img_floor");
  zone().scroll_parent->scaleByPoint(view().centre(), 0.5f);
  // The centre goes to a point 600 map units below the floor, which pushes the house up. The name
  // has to stay opaque there too.
  zone().scroll_parent->scrollToCenter(zone().scroll_child->toLocal(floor->worldCentre()) - Point{0, 600}, 0);  // its roof is above the screen
  play(1);
  EXPECT_EQ(name->opacity(), 255);
}

TEST_F(Zone, TheHospitalWorksToOrder) {
  enterHub("oldann");
  // Drags one node onto another and returns the toast that letting go brings up. Both positions
  // are read before the first touch, and a move halfway comes before the one to the goal, so the
  // drag is seen on its way.
  const auto drag = [this](const char* what, const char* onto) {
    const auto from = node(what)->worldCentre(), to = node(onto)->worldCentre();
    touch(Touch::began, 0, from);
    play(0.1);
    touch(Touch::moved, 0, (from + to) * 0.5f);
    touch(Touch::moved, 0, to);
    play(0.1);
    picture("dragged");
    return toastOf([&] {
      touch(Touch::ended, 0, to);
      play(0.5);
    });
  };
  const auto makes = [] { return global->zonebuild.getMakeList(3).size(); };
  doors::foodMakeLayer(3);
  play(0.6);
  const int64_t money = global->player.money();
  // The first drag fills pos_1 and costs pay_count1 of the level 1 row. The second aims at the
  // same place and must be turned away with a toast.
  drag("FoodMakeLayer_Index1", "pos_1");
  ASSERT_EQ(makes(), 1u);
  EXPECT_EQ(global->player.money(), money - csv::garden_building(3, 1)->pay_count1);
  EXPECT_EQ(drag("FoodMakeLayer_Index2", "pos_1"), LANG("ZONE_HAVE_ITEM"));
  picture("to_order");
  // Two seconds beyond the making time, so the item is certainly ready. Tapping it then empties
  // the list.
  server.play(double(csv::garden_building(3, 1)->time1) + 2, 0.5);
  picture("ready");
  tap("pos_1/img_icon");
  play(0.5);
  EXPECT_EQ(makes(), 0u);
}

TEST_F(Zone, WhoCannotPayForHasteIsLedToTheDiamonds) {
  enterHub("oldann");
  auto& me = server.player("oldann");
  // Takes exactly what he has, which leaves 0 diamonds whatever the account began with.
  me.take(POINT, me.has(POINT));
  // The span is set by the server's clock: begun now with 600 seconds to go, so there is still
  // something to speed up when the window opens.
  const auto now = global->comm.server_time;
  tell(fmt::format("push MAKE_CHANGE_NOTIFY id: 77 build_id: 3 pos: 1 item_id: 22001 is_start: 1 begin_time: {} end_time: {}", now, now + 600));
  doors::foodMakeLayer(3);
  play(0.6);
  tap("btn_speed");
  play(1);
  EXPECT_FALSE(shows("FoodMakeLayer"));
  EXPECT_TRUE(shows("Shop_Enter"));
}

TEST_F(Zone, AClosedHouseSaysUntilWhen) {
  enterDistrict("oldann", "shut 4 90");
  EXPECT_TRUE(over("panel_travel", "shown/interest_panel"));
  // A news window may have come up with the closing. It is removed if present, so that it does not
  // cover the house.
  if (const auto news = running()->find("EventSure")) news->remove();
  picture("closed");
  EXPECT_EQ(tapHouse("panel_travel"), LANG("INTEREST_IS_CLOSE"));
  play(1);
  EXPECT_FALSE(over("panel_travel", "shown/title_name")->worldBox().meets(over("panel_travel", "shown/interest_panel/bg")->worldBox()));
  // The house was shut for 90, so 100 seconds take it past the end, and the notice must go without
  // any further order.
  server.play(100, 0.25);
  EXPECT_FALSE(over("panel_travel", "shown/interest_panel"));
}

TEST_F(Zone, DoorsOpenWithLevelAndFame) {
  enterDistrict("ann");
  // Each state is one level short of what its door asks: 6 for 7, 8 for 9, 12 for 13, 14 for 15.
  // The levels rise from case to case because they all use the same player.
  const struct {
    const char *state, *house;
    std::string says;
  } cases[] = {{"set level: 6", "panel_bar", plain(LANG("SYSTEM_UNCLOCK_LV", {{"num", 7}}))},
               {"set level: 8", "panel_guild", plain(LANG("SYSTEM_UNCLOCK_LV", {{"num", 9}}))},
               {"set level: 12", "panel_recover", plain(LANG("SYSTEM_UNCLOCK_LV", {{"num", 13}}))},
               {"set level: 14", "panel_trading", plain(LANG("ZONE_BUILD_NOT_OPEN", {{"name1", csv::garden_building(8, 1)->name}, {"level", 15}}))}};
  for (const auto& [state, house, says] : cases) {
    tell(state);
    EXPECT_EQ(tapHouse(house), says) << state;
  }
  // The last case left the player at level 14, past the 9 the guild asks for, so this tap opens
  // its window instead of bringing a refusal.
  tapHouse("panel_guild");
  picture("league");
  tap("btn2");
  play(0.5);
  EXPECT_FALSE(shows("btn1"));
}

TEST_F(Zone, AFriendsDistrictIsHisOwnBusiness) {
  enterDistrict("oldann");
  const auto robots = server.robots();
  auto* robot = *std::ranges::find_if(robots, [](Player* one) { return one->info().level() >= 12; });  // with two things to pick
  // Changed on the server before the friend's district is asked for, so that the answer already
  // carries the closed house.
  for (auto& house : *robot->of<LogicMsg_pb::BuildingInfoList>().mutable_list())
    if (house.build_id() == 11) house.set_is_close(1);
  doors::friends(0);
  play(1);
  app.net.send<FRIEND_GARDEN_INFO>([&](auto& request) { request.set_id(robot->id()); });
  play(1.5);
  // Buttons a guest can't use are moved off the left edge, so a negative x is what shows that they
  // have gone.
  for (const char* button : {"img_sale", "img_zone"}) EXPECT_LT(node(button)->position().x, 0) << "a guest has no use for " << button;
  EXPECT_FALSE(shows("img_question"));
  zone().scrollToBuild("panel_travel");
  play(0.5);
  picture("friend");
  EXPECT_EQ(count("panel_bar", "interest_panel"), 0);
  EXPECT_EQ(count("panel_guild", "progress_time"), 0);  // the player's own is being raised
  EXPECT_EQ(tapHouse("panel_bar"), "");
  const auto name = over("panel_bar", "shown/title_name");
  EXPECT_EQ(toastOf([&] { tapAt(name->worldCentre()); }), "");
  EXPECT_FALSE(running()->find("Bar"));
  zone().scrollToBuild("panel_travel");
  play(0.5);
  // With true the list is the friend's; the tests of one's own houses call it without that
  // argument.
  const auto makes = global->zonebuild.getMakeList(travel, true);
  ASSERT_FALSE(makes.empty());
  const int item = makes.front()->item_id();
  const int64_t had = upward::itemNum(item);
  tap("over_panel_travel/paos/pao_anim_1/img_pao");
  play(0.5);
  EXPECT_EQ(upward::itemNum(item), had + makes.front()->num());
  // The visit itself began with FRIEND_GARDEN_INFO. Without clearing, that old request would
  // satisfy the check below, which wants a new one sent because the pick was refused.
  server.heard.clear();
  server.tell("refuse FRIEND_GARDEN_PICK");
  tap("over_panel_travel/paos/pao_anim_2/img_pao");
  play(0.5);
  EXPECT_TRUE(heard(FRIEND_GARDEN_INFO));
  EXPECT_FALSE(guide_look.announce(*csv::guide_function.begin())) << "he learns at home";
  // A link to one of his own houses, followed from a friend's district, has to bring the player
  // home: friendId() is 0 there.
  helper::links::toLoading({.company = false, .parent = "panel_studio", .child = "panel_police"});
  play(6);
  EXPECT_EQ(zone().friendId(), 0) << "these houses are his own";
}

TEST_F(Zone, WhoComesLateToAFriendFindsTheWayHome) {
  enterDistrict("oldann");
  doors::friends(0);
  play(1);
  // The answer is held back long enough for the list to be closed first, so the district must
  // change to the friend's with the window that asked already gone.
  server.tell("delay 800");
  tap("player_" + std::to_string(server.robots().front()->id()) + "/f_panel");
  tapAt({8, 8});  // closes his list before the answer
  play(3);
  EXPECT_LT(node("img_sale")->position().x, 0) << "his own buttons around a friend's houses";
  helper::links::toLoading({.company = false, .parent = "panel_studio", .child = "panel_police"});
  play(6);
  EXPECT_EQ(zone().friendId(), 0) << "these houses are his own";
}

TEST_F(Zone, AGuestFromTheCompanyHasTwoButtons) {
  enterHub("oldann");
  doors::friends(0);
  play(1);
  tap("player_" + std::to_string(server.robots().front()->id()) + "/f_panel");
  play(5);
  ASSERT_EQ(app.getCurSceneName(), "ZoneScene");
  // Collects the visible image buttons right of the left edge, each followed by a space. They come
  // in the order of the children, so reordering the buttons changes the expected text as well.
  std::string there;
  for (const auto& button : node("main_node")->children())
    if (button->name().starts_with("img_") && button->visible() && button->position().x > 0) there += button->name() + " ";
  EXPECT_EQ(there, "img_friend img_back ");
}

TEST_F(Zone, APayDayIsPaidHereToo) {
  enterDistrict("ann");
  tell("push SALARY_PAY_NOTIFY salary: 300 days: 1");
  // The new sum arrives while the pay window is open, yet the counter keeps showing 50,000. Only
  // closing the window lets it drop by the 300 to 49,700.
  tell("push MONEY_CHANGE_NOTIFY money: 49700");
  play(1);
  EXPECT_EQ(coins(), "50,000");
  tap("pay_salary_bg/close");
  play(1);
  EXPECT_EQ(coins(), "49,700");
}

TEST_F(Zone, ThePictureOfAPayDayStaysWhileTheWindowSlides) {
  enterDistrict("ann");
  tell("push SALARY_PAY_NOTIFY salary: 300 days: 1");
  play(1);
  // True while the picture reaches or passes all four edges of the view, so no strip of the scene
  // shows beside it.
  const auto fills = [this] {
    const Rect seen = node("moment")->worldBox();
    return seen.x <= 0 && seen.y <= 0 && seen.right() >= view().size.w && seen.top() >= view().size.h;
  };
  EXPECT_TRUE(fills());
  flick(node("pay_salary_bg/close")->worldCentre());
  play(0.3);
  EXPECT_TRUE(fills()) << "the window has begun to leave";
}

TEST_F(Zone, TheSliderBringsTheMapNearer) {
  enterDistrict("ann");
  const float whole = zone().scroll_parent->zoom();
  EXPECT_FLOAT_EQ(whole, 640.f / 3500);
  EXPECT_FALSE(shows("img_map_zone"));
  // Two fingers go down and move by the same amount, staying 160 apart. This calls up the slider
  // without pinching, so the zoom is still the whole map's.
  const auto ask = [&] {
    for (const auto phase : {Touch::began, Touch::moved, Touch::moved, Touch::ended})
      for (const int finger : {0, 1}) {
        touch(phase, finger, {400.f + 160 * float(finger), 300.f + 10 * float(phase)});
        play(0.02);
      }
  };
  ask();
  const auto slider = node<Slider>("img_map_zone/slider");
  ASSERT_TRUE(slider);
  picture("slider");
  // The slider knows three steps, and a release goes to one of them: 60 gives 0.35, 90 gives 0.5
  // and 10 gives the whole map. On a slider 200 wide, 60 is a tap at x = 120.
  for (const auto& [released, zoom] : {std::pair(60.f, 0.35f), {90.f, 0.5f}, {10.f, whole}}) {
    const Point at = slider->toWorld({slider->size().w * released / 100, slider->size().h / 2});
    tapAt(at);
    EXPECT_FLOAT_EQ(zone().scroll_parent->zoom(), zoom) << released;
  }
  play(3);
  EXPECT_FALSE(shows("img_map_zone"));
  fit(640, 960);
  play(0.1);
  EXPECT_TRUE(shows("img_map_zone")) << "a turn brings it back";
}

TEST_F(Zone, EachVisitBeginsWithTheWholeMap) {
  enterDistrict("ann");
  const float whole = zone().scroll_parent->zoom();
  // Changes the zoom before leaving, so that a value carried over from this visit would show on
  // the next one.
  zone().scroll_parent->scaleByPoint({}, 0.5f);
  helper::links::toLoading({}, true);
  play(2);
  helper::links::toLoading({.company = false}, true);
  play(2);
  EXPECT_FLOAT_EQ(zone().scroll_parent->zoom(), whole);
}

// An hour on the streets: nobody leaves the map for good, no car drives into another or into the tram.
TEST(StreetsTest, NobodyMeetsAtACrossing) {
  // A fixed seed makes the hour run the same way each time, so a failure can be repeated at the
  // second it reports.
  chance().seed(3);
  Streets streets;
  std::vector<Ref<Node>> cars, trams;
  // Hands a lane its source of vehicles. Each call appends a new node to the list, so the newest
  // are at the end, which the checks below depend on.
  const auto out = [](std::vector<Ref<Node>>& list) { return [&list](bool) { return list.emplace_back(make<Node>()); }; };
  streets.drive({.along_a = false, .beside = 0, .from = -3000, .to = 3000, .speed = 300, .half = 230, .next = out(trams), .tram = true, .stop = 600}, 1);
  streets.drive({.along_a = true, .beside = 0, .from = -3000, .to = 3000, .speed = 250, .half = 125, .next = out(cars)}, 5);
  // Passing the same point twice gives a patch of ground without extent, so a0 and b0 are simply
  // the node's place on the two axes.
  const auto ground = [](const Ref<Node>& node) { return Streets::Ground::between(node->position(), node->position()); };
  int passed = 0;
  for (int i = 0; i < 3600 * 30; ++i) {
    streets.step(1 / 30.f);
    const auto tram = ground(trams.back());
    // Only the last five nodes are looked at, matching the 5 given to the car lane: with 12 made
    // so far, k runs from 7 to 11. The test on the size keeps the unsigned subtraction from
    // wrapping.
    for (size_t k = cars.size() > 5 ? cars.size() - 5 : 0; k < cars.size(); ++k) {
      const auto car = ground(cars[k]);
      // The streets cross at 0. A car covers the crossing within 125 of it and a tram within 230,
      // each widened by 50, so a car at 170 and a tram at 270 together would fail.
      ASSERT_FALSE(std::abs(car.a0) < 125 + 50 && std::abs(tram.b0) < 230 + 50) << "after " << i / 30 << " s";
      // Counts frames near the middle, not cars. At speed 250 a car moves about 8.3 a frame, so
      // one that drives straight through adds one or two.
      passed += std::abs(car.a0) < 5;
      // Car k - 1 set out earlier and is further along. Two halves of 125 make 250, so a smaller
      // gap means they touch. The ends of the street are left out, and k starts one later so that
      // both cars are among the last five.
      if (k > 0 && std::abs(car.a0) < 2500 && k > cars.size() - 5) ASSERT_GT(ground(cars[k - 1]).a0 - car.a0, 250) << "after " << i / 30 << " s";
    }
  }
  // Without this, cars that never reached the crossing would pass the checks above.
  EXPECT_GT(passed, 100);
}
