// Employees are picked for a task, by whoever needs some.
#include "app/component/staff_picker.h"

#include "app/global/employee.h"
#include "road/hub.h"

namespace {

// Tests hand a StaffChoice to open(), tap through the list and read the outcome from told, which
// the closing callback fills.
class Picker : public Hub {
 protected:
  // Everybody as the list shows him, by kind.
  void open(StaffChoice choice) {
    // Emptied first, so that an answer from an earlier picker can't pass for this one. The
    // callback then writes the kinds and the way it ended, such as "111 161 sure"; with nobody
    // picked and the window closed it is just "left".
    told.clear();
    choice.closed = [this](const Staff& picked, bool sure) { told = names(picked) + (sure ? "sure" : "left"); };
    popUp<StaffPicker>(choice);
    play(3);
  }
  std::vector<int> shown() {
    std::vector<int> kinds;
    // The kind is cut out of the node's name: "caed_panel" has ten letters, so "caed_panel161"
    // gives 161.
    for (const auto& item : node<stage::List>("list_all")->items()) kinds.push_back(std::stoi(item->children()[0]->name().substr(10)));
    return kinds;
  }
  void pick(int kind) {
    const auto list = node<stage::List>("list_all");
    const auto all = shown();
    // The kind must be on the list; otherwise the place would lie one past its end. The order is
    // read anew at each pick, since it depends on how the picker was opened.
    list->showItem(size_t(std::ranges::find(all, kind) - all.begin()));
    play(0.1);
    tap("caed_panel" + std::to_string(kind));
  }
  static std::string names(const Staff& staff) {
    std::string all;
    for (const auto& who : staff) all += std::to_string(who.employee_id()) + " ";
    return all;
  }
  LogicMsg_pb::EmployeeInfo& employee(size_t at) { return *server.player("oldann").employees().mutable_list(int(at)); }
  std::string told;
};

}  // namespace

TEST_F(Picker, WhoIsPickedStandsFirstAndIsHandedBack) {
  enterHub("oldann");
  // The lowest by quality, then star, then level. He would hardly stand first on merit, so finding
  // him there shows that the picked are moved to the front.
  const auto worst =
      std::ranges::min(server.player("oldann").employees().list(), {}, [](const auto& who) { return std::tuple(who.quality(), who.star(), who.level()); });
  open({.most = 2, .picked = {worst}});
  const auto all = shown();
  ASSERT_GE(all.size(), 3u);
  EXPECT_EQ(all[0], worst.employee_id());
  picture("picker");
  pick(all[1]);
  // The worst one came in already picked and all[1] made two, so the third is refused. Tapping
  // all[0] again then releases him, and all[1] alone is handed back.
  EXPECT_EQ(toastOf([&] { pick(all[2]); }), plain(LANG("PASS_STAFF_MAX")));
  pick(all[0]);
  tap("btn_gz");
  play(0.6);
  EXPECT_EQ(told, std::to_string(all[1]) + " sure");

  open({.most = 1});
  EXPECT_EQ(toastOf([&] { tap("btn_gz"); }), plain(LANG("PASS_STAFF_ONE")));
  tap("btn_close");
  play(0.6);
  EXPECT_EQ(told, "left");
}

TEST_F(Picker, TwoQuickTapsPickSomebodyOnce) {
  enterHub("oldann");
  open({.most = 2});
  const int best = shown()[0];
  // The point is kept so that both flicks land in the same spot even if the card moves. Were the
  // second taken as a new tap, he would be released and told would hold no name.
  const auto card = node("caed_panel" + std::to_string(best))->worldCentre();
  for (int i = 0; i < 2; ++i) flick(card);
  play(0.6);
  tap("btn_gz");
  play(0.6);
  EXPECT_EQ(told, std::to_string(best) + " sure");
}

TEST_F(Picker, TravellersAreLastAndStayAway) {
  enterHub("oldann");
  open({.errand = StaffChoice::travel});
  const int best = shown()[0];
  tap("btn_close");
  play(0.6);
  for (auto& who : *server.player("oldann").employees().mutable_list())
    if (who.employee_id() == best) who.set_is_in_travel(1);
  open({.errand = StaffChoice::travel});
  EXPECT_EQ(shown().back(), best);
  EXPECT_EQ(toastOf([&] { pick(best); }), plain(LANG("HACK_CAN_NOT_CHOUSE")));
  const auto& staff = server.player("oldann").employees().list();
  // Being at work doesn't bar anybody in the picker. The search result is used unchecked, so
  // oldann needs somebody who works and isn't travelling.
  const int works = std::ranges::find_if(staff, [](const auto& who) { return who.is_in_work() && !who.is_in_travel(); })->employee_id();
  pick(works);
  tap("btn_gz");
  play(0.6);
  EXPECT_EQ(told, std::to_string(works) + " sure") << "the server says whether he may";
  open({.errand = StaffChoice::hack});
  for (const int kind : shown()) EXPECT_TRUE(EmployeeManager::isHacker(kind)) << kind;
}

TEST_F(Picker, HasRoomForAllThoughItIsTurnedWhileTheyCome) {
  enterHub("oldann");
  popUp<StaffPicker>(StaffChoice{});
  // Too short for the list to be filled, so the turn falls into the filling and the width has to
  // be worked out again.
  play(0.05);
  stage::fit(640, 960);
  play(5);
  const auto list = node<stage::List>("list_all");
  constexpr float rims = 64;
  // The width as drawn counts, size times scale. With a view 640 wide it must be 576, give or take
  // 1.
  EXPECT_NEAR(list->size().w * list->scale().x, stage::view().size.w - rims, 1) << "of " << shown().size();
}
