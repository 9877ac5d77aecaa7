// The staff: their list and desks, and all that is done on somebody's card.
#include "app/net/commands/staff.h"

#include "app/comm/abilities.h"
#include "app/comm/best_first.h"
#include "app/csv/tables/ceo_skill.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_star.h"
#include "app/global/ceo.h"
#include "app/global/company.h"
#include "app/global/doors.h"
#include "app/global/employee.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/module/ceo/doors.h"
#include "app/module/staff/doors.h"
#include "app/net/commands/studio.h"
#include "app/net/commands/unopened.h"
#include "proto/base.pb.h"
#include "road/hub.h"
#include "road/window_arguments.h"
#include "stage/list.h"

using namespace LogicMsg_pb;

namespace {

// Two records of the same person meet here: served() is the server's, known() the client's. Tests
// change the first, pass it on with tellClient(), and check the second; changing served() alone
// leaves the screen as it was.
class Staff : public Hub {
 protected:
  // Finds him by kind and not by id, and hands out the server's own entry for writing. It returns
  // a reference, so it can't use ASSERT and throws if nobody fits.
  EmployeeInfo& served(int kind) {
    for (auto& one : *server.player("oldann").employees().mutable_list())
      if (one.employee_id() == kind) return one;
    throw std::logic_error("he doesn't work here");
  }
  void tellClient(const EmployeeInfo& who) {
    server.player("oldann").push<EMPLOYEE_CHANGE_NOTIFY>(who);
    server.player("oldann").settle(nullptr);
  }
  // The card shown is named by kind, while the staff to leaf through are listed by id. Everybody
  // the client knows is put in, so that the arrows have somebody to lead to.
  void openCard(int kind, StaffCards::Tab tab = StaffCards::profile) {
    StaffCards choice{.shown = kind, .tab = tab};
    for (const auto& who : global->employee.getEmployeeList()) choice.staff.push_back(who->id());
    ASSERT_TRUE(doors::staffCard(choice));
    play(1);
  }
  // Reads back what the client sent with one command, in the order of sending. Each request is
  // parsed into a fresh body, so nothing carries over from the one before, and bodies that don't
  // parse are dropped.
  template <class M>
  std::vector<M> asked(int cmd) {
    std::vector<M> all;
    for (const auto& request : server.heard)
      if (M body; request.cmd == cmd && body.ParseFromString(request.body)) all.push_back(body);
    return all;
  }
  // A live view of the client's record, so numbers needed for a later comparison have to be copied
  // first. It must not be asked about somebody who has been let go, since the result is
  // dereferenced unchecked.
  const EmployeeInfo& known(int kind) { return *global->employee.getEmployee(kind); }
  void closeTop() {
    // The point lies in the corner, beside the window, and a tap there closes the uppermost one.
    tapAt({4, 4});
    play(1);
  }
};

constexpr int first = 111, second = 161;  // who have been there from the first day

// The arguments are made from the player at hand, because a dismissal needs the id of somebody who
// really is on his staff.
OPENED_WITH(doors::dismissal.path, [](Player& me) { return Args{me.employees().list(0).id()}; });
OPENED_WITH(doors::lesson.path, [](Player& me) { return Args{Lesson{.employee = me.employees().list(0).id(), .ability = 2, .gain = 3}}; });
OPENED_WITH(doors::studioStaff.path, [](Player&) { return Args{1}; });
OPENED_WITH(doors::snacks.path, [](Player&) { return Args{22021}; });

}  // namespace

TEST_F(Staff, TheListShowsTheBestFirstAndLeadsToTheirCards) {
  enterHub("oldann");
  ASSERT_TRUE(doors::staffList(0));
  play(3);
  picture("staff_list");
  auto staff = global->employee.getEmployeeList();
  // Quality counts first, then star, then level. The kind is negated so that the lower one wins a
  // tie: between 111 and 161, -111 is the greater.
  const auto best =
      std::ranges::max_element(staff, {}, [](const auto& who) { return std::tuple(who->quality(), who->star(), who->level(), -who->employee_id()); });
  const std::string row = "caed_panel" + std::to_string((*best)->employee_id());
  // The card's inner node carries the same number as its row, so "caed_panel111" holds
  // "staff_111"; substr(10) cuts off the ten letters before it.
  EXPECT_EQ(read(row + "/staff_" + row.substr(10) + "/img_quality/txt_studio"), global->company.nameOf((*best)->company_no()));
  tap(row);
  play(1.5);
  EXPECT_FALSE(shows("list_all"));
  EXPECT_TRUE(read("deail_panel/card_name").find(csv::employee((*best)->employee_id())->name) != std::string::npos);
  EXPECT_TRUE(shows("img_right"));
  picture("staff_card");
  // The view is turned while the card lies over the list, so the list that comes back has to fit
  // the new shape too.
  stage::fit(640, 960);
  play(0.3);
  picture("staff_card_tall");
  closeTop();
  EXPECT_TRUE(shows("list_all"));
  play(2);
  picture("staff_list_tall");
}

TEST_F(Staff, WithNobodyLeftTheListLeadsToTheTalentMarket) {
  enterHub("oldann");
  // Emptied before the list is opened, so it has to come up with nobody in it.
  server.player("oldann").employees().clear_list();
  ASSERT_TRUE(doors::staffList(0));
  play(1);
  pictures("staff_nobody");
  EXPECT_TRUE(shows("employee_nil"));
  EXPECT_TRUE(shows("all_wage"));
  tap("btn_zp_2");
  play(4);
  EXPECT_EQ(app.getCurSceneName(), "ZoneScene");
}

// Who may be chosen beside whom, and what the button then asks for.
TEST_F(Staff, DesksAreGivenToThoseWhoAreFree) {
  enterHub("oldann");
  const auto studio = [](int no) { return global->company.studioEmployee(no); };
  // The counts further down rest on this: four at first, two after two are sent away, three once
  // one is seated.
  ASSERT_EQ(studio(3).size(), 4u);  // who have nothing to do
  ASSERT_TRUE(doors::staffList(3));
  play(3);
  picture("staff_desks");
  const auto row = [](const auto& who) { return "caed_panel" + std::to_string(who->employee_id()); };
  // Cards may lie several to a list item, so each item is searched for the card and scrolled to
  // before the tap.
  const auto reach = [&](const auto& who) {
    const auto list = node<stage::List>("list_all");
    for (size_t i = 0; i < list->items().size(); ++i)
      if (list->items()[i]->seek(row(who))) list->showItem(i);
    tap(row(who));
  };
  auto here = studio(3);
  std::ranges::sort(here, {}, [](const auto& who) { return bestFirst(*who); });
  // Whoever already sits in studio 3 comes before the others, and among themselves the best come
  // first.
  for (size_t i = 0; i < here.size(); ++i) EXPECT_TRUE(node<stage::List>("list_all")->items()[i]->seek(row(here[i]))) << i;
  const auto all = global->employee.getEmployeeList();
  // Free means status 1 and not in a stall; the busy one is picked by status 2. The two stand for
  // the choice that is possible and the one that is refused.
  const auto free = *std::ranges::find_if(all, [](const auto& who) { return who->status() == 1 && !who->is_in_stall(); });
  const auto busy = *std::ranges::find(all, 2, [](const auto& who) { return who->status(); });

  const auto held = node(row(here[0]))->worldCentre();  // who rests a finger on a card only reads about him
  stage::touch(stage::Touch::began, 0, held);
  play(0.7);
  picture("staff_tip");
  stage::touch(stage::Touch::ended, 0, held);
  play(0.6);
  // The studio's four places are taken, so nobody can be added. The next tap, on the button, shows
  // that resting the finger on a card chose nobody.
  EXPECT_EQ(toastOf([&] { reach(free); }), LANG("STAFF_BTN_POP_NUM"));
  EXPECT_EQ(toastOf([&] { tap("btn_gz"); }), LANG("STAFF_BTN_POP_XZ"));
  reach(here[0]);
  EXPECT_EQ(read("btn_gz/gz"), LANG("STAFF_BTN_ZK"));
  EXPECT_EQ(toastOf([&] { reach(busy); }), LANG("STAFF_BTN_POP"));
  EXPECT_EQ(read("btn_gz/gz"), LANG("STAFF_BTN_ZK"));  // it still speaks of the one who is chosen
  reach(here[1]);
  // The message repeats what the client already knows, so it changes no one; it is there to make
  // the list draw itself again while two are chosen.
  EmployeeStatusList news;
  auto& still = *news.add_list();
  still.set_id(busy->id());
  still.set_company_no(busy->company_no());
  still.set_status(busy->status());
  server.player("oldann").push<EMPLOYEE_STATUS_NOTIFY>(news);  // the list is drawn anew, and both stay chosen
  server.player("oldann").settle(nullptr);
  play(0.5);
  server.heard.clear();
  tap("btn_gz");
  play(3);
  auto sent = asked<CompanySetPosMulti>(COMPANY_SET_POS_MULTI);
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_FALSE(sent[0].is_on());
  // Both go out in a single request, in the order they were tapped, which is also how they stand
  // on the list.
  EXPECT_EQ(std::vector(sent[0].ids().begin(), sent[0].ids().end()), (std::vector{here[0]->id(), here[1]->id()}));
  EXPECT_EQ(studio(3).size(), 2u);
  ASSERT_TRUE(shows("list_all"));  // and they can be seated at once
  EXPECT_GT(node<stage::List>("list_all")->percent(), 0) << "whoever has no desk is brought into sight";

  reach(here[0]);
  reach(free);
  // Two sit in the studio and two are chosen, which makes four, so a third finds no place.
  EXPECT_EQ(toastOf([&] { reach(here[1]); }), LANG("STAFF_BTN_POP_NUM"));
  reach(here[2]);  // the other side: the choice begins anew
  EXPECT_EQ(read("btn_gz/gz"), LANG("STAFF_BTN_ZK"));
  // And over to the other side again, which drops here[2]. Only the free one is chosen, and the
  // studio goes from two to three.
  reach(free);
  server.heard.clear();
  tap("btn_gz");
  play(1.5);
  sent = asked<CompanySetPosMulti>(COMPANY_SET_POS_MULTI);
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_TRUE(sent[0].is_on());
  EXPECT_FALSE(shows("list_all"));
  EXPECT_EQ(studio(3).size(), 3u);
  EXPECT_EQ(known(free->employee_id()).company_no(), 3);
}

TEST_F(Staff, ASlowAnswerChangesWhomItWasAskedFor) {
  enterHub("oldann");
  openCard(first);
  // Copied now, as known() shows the changed record once the answer is in.
  const int level = known(first).level(), data = global->player.flag_data_point(), need = known(first).next_exp();
  server.tell("delay 1500");
  tap("btn_level");
  // Which arrow there is depends on where he stands among the staff, so the one that is shown is
  // used.
  const std::string side = shows("img_right") ? "img_right" : "img_left";
  tap(side);
  const auto shown = read("deail_panel/card_name");
  EXPECT_EQ(shown.find(csv::employee(first)->name), std::string::npos);
  play(3.5);
  server.tell("delay 0");
  picture("staff_level_up");
  // The answer belongs to the person the request named, although somebody else's card is on screen
  // by now; the data points spent are his next_exp from before.
  EXPECT_EQ(known(first).level(), level + 1);
  EXPECT_EQ(global->player.flag_data_point(), data - need);
  EXPECT_EQ(read("img_detail/row_1/add1"), "<g>+" + std::to_string(int(csv::employee(first)->attr1_up)));
  closeTop();
  EXPECT_EQ(read("deail_panel/card_name"), shown);
  server.heard.clear();
  tap("btn_level");
  play(1);
  const auto sent = asked<Base_pb::Int64ID>(EMPLOYEE_LV_UP);
  ASSERT_EQ(sent.size(), 1u);
  // After the late answer the button has to serve whoever is shown, not the one whose level has
  // just come in.
  EXPECT_NE(sent[0].id(), known(first).id());
}

TEST_F(Staff, WhoeverTapsALevelAwayInAHurryBuysNoFurtherOne) {
  enterHub("oldann");
  openCard(first);
  // Taken before the result covers the button. The first flick closes the result, and the second
  // lands on the same spot, where it must not buy another level.
  const stage::Point button = node("btn_level")->worldCentre();
  tap("btn_level");
  play(1.5);
  ASSERT_TRUE(shows("img_detail/row_1"));
  server.heard.clear();
  for (int i = 0; i < 2; ++i) flick(button);
  play(1);
  EXPECT_FALSE(shows("img_detail/row_1"));
  EXPECT_TRUE(asked<Base_pb::Int64ID>(EMPLOYEE_LV_UP).empty());
}

TEST_F(Staff, StarsCostPiecesFirstAndAPromotionNeedsFiveOfThem) {
  enterHub("oldann");
  openCard(first);
  // The price row is read before anything is bought; the pieces given and the money expected below
  // both come from it.
  const auto cost = csv::employee_star(first, 1, 10);
  EXPECT_EQ(toastOf([&] { tap("quality_up"); }), LANG("STAFF_STAR_MIN"));
  tap("star_up");
  play(1);
  EXPECT_TRUE(shows("Shop_Enter"));
  EXPECT_FALSE(shows("btn_all"));  // pieces are not for sale
  picture("staff_pieces_missing");
  closeTop();
  // Just the number the row asks for, so a star that cost more would not go through.
  server.tell("give " + std::to_string(csv::employee(first)->piece_id) + " " + std::to_string(cost->piece_count));
  play(0.2);
  const auto money = int64_t(global->player.money());
  tap("star_up");
  play(1.5);
  picture("staff_star_up_1");
  play(2);
  picture("staff_star_up");
  EXPECT_EQ(known(first).star(), 2);
  EXPECT_EQ(global->player.money(), money - cost->money_count);
  EXPECT_EQ(read("img_detail/row_1/add1"), "<g>+5");
  closeTop();

  // Five stars are set straight on the server to spare paying for the steps between. At five the
  // star button only refers him to the promotion.
  served(first).set_star(5);
  tellClient(served(first));
  play(0.3);
  picture("staff_promotion");
  EXPECT_EQ(toastOf([&] { tap("star_up"); }), LANG("STAFF_STAR_UP_WITH_QUALITY"));
  server.tell("give 22514 5");
  play(0.2);
  tap("quality_up");
  play(3);
  EXPECT_EQ(known(first).quality(), 20);
  // A promotion starts the stars over: from five at the old quality to one at the new.
  EXPECT_EQ(known(first).star(), 1);
}

TEST_F(Staff, TrainingAddsWhatItSays) {
  enterHub("oldann");
  openCard(first, StaffCards::training);
  picture("staff_training");
  // Copied as a number, since the record itself changes with the training.
  const float before = known(first).attrs().attr2();
  const auto money = int64_t(global->player.money());
  tap("ability_2");
  tap("btn_begin");
  play(0.5);
  EXPECT_GT(known(first).attrs().attr2(), before);
  EXPECT_EQ(global->player.money(), money - 2000);
  // The first lesson cost 2000 and the button already names the next, 3,000: the price rises with
  // the number of trainings. plain() is put on both sides, so the text is compared without its
  // marks.
  EXPECT_EQ(plain(read("btn_begin/need")), plain("<*1>3,000"));

  tap("btn_train_more");
  play(1.5);
  const auto staff = global->employee.getEmployeeList();
  // The refusals come in a fixed order: first somebody has to be chosen, then an ability. The
  // price appears when both are settled.
  EXPECT_EQ(toastOf([&] { tap("btn_begin"); }), LANG("STAFF_TRAIN_MORE_CHOSE_STAFF"));
  tap("quality_6");
  EXPECT_EQ(toastOf([&] { tap("btn_begin"); }), LANG("STAFF_TRAIN_NO_TRAINTYPE"));
  EXPECT_FALSE(shows("btn_begin/need"));
  tap("ability_1");
  EXPECT_TRUE(shows("btn_begin/need"));
  EXPECT_EQ(toastOf([&] { tap("quality_1"); }), LANG("STAFF_TRAIN_MORE_NO_QUAILTY"));
  picture("staff_group");
  std::map<int64_t, float> had;
  int64_t price = 0;
  // Added up person by person, because the price hangs on each one's own number of trainings; the
  // first has just had one more.
  for (const auto& who : staff) {
    had[who->id()] = who->attrs().attr1();
    price += EmployeeManager::trainingPrice(who->train_times());
  }
  const auto purse = int64_t(global->player.money());
  tap("btn_begin");
  play(2.5);
  picture("staff_group_end");
  EXPECT_EQ(global->player.money(), purse - price);
  for (const auto& who : global->employee.getEmployeeList()) EXPECT_GT(who->attrs().attr1(), had[who->id()]);
  closeTop();
  // Closing the result leads back to the group page and not out of the card.
  EXPECT_TRUE(shows("trian_more_panel"));
}

TEST_F(Staff, WhoeverIsChosenForTrainingStaysSoWhileOthersChange) {
  enterHub("oldann");
  openCard(first, StaffCards::group);
  play(1.5);
  tap("quality_6");
  tap("ability_1");
  // The nodes themselves are kept for comparison, so a list that was rebuilt would fail even if it
  // looked the same.
  const auto cells = node<stage::List>("trian_more_panel/staff")->items();
  // Four more trainings make the first one dearer but leave him chosen. The second is put at his
  // limit, so he has to drop out of the group.
  served(first).set_train_times(served(first).train_times() + 4);
  served(second).set_train_times(served(second).train_times_max());
  for (const int kind : {first, second}) tellClient(served(kind));
  play(0.1);
  EXPECT_EQ(node<stage::List>("trian_more_panel/staff")->items(), cells);  // nothing blinks
  // The request starts with the ability, 1 as tapped above, and the ids follow in the order of the
  // client's staff list.
  std::vector<int64_t> wanted{1};
  int64_t price = 0;
  for (const auto& who : global->employee.getEmployeeList())
    if (who->employee_id() != second) {
      wanted.push_back(who->id());
      // Reckoned after the news has arrived, so the first one counts with his raised price.
      price += EmployeeManager::trainingPrice(who->train_times());
    }
  const auto purse = int64_t(global->player.money());
  server.heard.clear();
  tap("btn_begin");
  play(1);
  const auto sent = asked<Base_pb::Int64Array>(EMPLOYEE_TRAIN_MULTI);
  ASSERT_EQ(sent.size(), 1u);
  EXPECT_EQ(std::vector(sent[0].array().begin(), sent[0].array().end()), wanted);
  EXPECT_EQ(global->player.money(), purse - price);
}

TEST_F(Staff, AGroupThatWasTrainedAsTheLinkBrokeIsNotPaidForAgain) {
  enterHub("oldann");
  openCard(first, StaffCards::group);
  play(1.5);
  tap("quality_6");
  tap("ability_1");
  // The delay holds the answer back so that the cut takes it away: the group is trained and paid
  // for, and the client hasn't heard.
  server.tell("delay 1000");
  tap("btn_begin");
  server.tell("cut");
  server.tell("delay 0");
  play(6);
  EXPECT_EQ(toastOf([&] { tap("btn_begin"); }), LANG("STAFF_TRAIN_MORE_CHOSE_STAFF"));
  // The record is never emptied in this test, so the one request is the first; the second tap sent
  // nothing, since nobody was chosen any more.
  EXPECT_EQ(asked<Base_pb::Int64Array>(EMPLOYEE_TRAIN_MULTI).size(), 1u);
}

TEST_F(Staff, WhoeverIsAtTheTopLevelIsToldSo) {
  enterHub("topann");
  openCard(first);
  EXPECT_EQ(toastOf([&] {
              tap("btn_level");
              // The wait belongs inside the action, so that a toast that comes a moment after the
              // tap is still caught.
              play(0.3);
            }),
            LANG("STAFF_LEVEL_MAX"));
}

TEST_F(Staff, ALateLessonIsToldOnAnotherPage) {
  enterHub("oldann");
  openCard(first, StaffCards::training);
  tap("ability_2");
  server.tell("delay 1500");
  tap("btn_begin");
  tap("btn_deail");
  // The page was left before the answer came, and the news still has to reach him there.
  EXPECT_NE(toastOf([&] { play(1); }), "");
  tap("btn_train_more");
  play(1);
  tap("quality_6");
  tap("ability_1");
  tap("btn_begin");
  // The same for a group: its page is left at once, and the closing window has to come up over the
  // other page.
  tap("btn_deail");
  play(3);
  EXPECT_TRUE(shows("_trainmoreend_"));
}

TEST_F(Staff, WhatIsLearntAtSchoolIsKeptOrForgotten) {
  enterHub("oldann");
  server.tell("give 21011 5");
  play(0.2);
  openCard(first, StaffCards::study);
  const auto before = abilities(known(first).attrs());
  EXPECT_EQ(toastOf([&] { tap("btn_save"); }), LANG("STAFF_NO_DEVELOP"));
  tap("btn_develop");
  play(0.5);
  picture("staff_study");
  EXPECT_EQ(abilities(known(first).attrs()), before);
  // What the school offers lies apart from his abilities until it is saved; it is copied here
  // because saving is to add it to them.
  const auto changes = abilities(known(first).cul_temp_attrs());

  // The way to the next card and the way back: if the right arrow is there, going back means the
  // left one.
  const std::string side = shows("img_right") ? "img_right" : "img_left", back = shows("img_right") ? "img_left" : "img_right";
  // The refused save leaves the changes open, which is why leaving the card brings up the
  // question. After he stays, the second save has to work with the same changes.
  server.tell("refuse EMPLOYEE_CULTURE_SAVE");
  tap("btn_save");
  play(0.5);
  tap(side);
  play(1);
  picture("staff_study_question");
  tap("btn1");  // no, he stays
  play(1);
  tap("btn_save");
  play(0.5);
  for (size_t i = 0; i < changes.size(); ++i) EXPECT_EQ(abilities(known(first).attrs())[i], before[i] + changes[i]);

  tap("btn_develop");
  play(0.5);
  tap(side);
  play(1);
  tap("btn2");  // whatever it was
  play(1);
  server.heard.clear();
  EXPECT_EQ(toastOf([&] { tap("btn_save"); }), LANG("STAFF_NO_DEVELOP"));  // nothing of it goes to the next one
  EXPECT_TRUE(asked<Base_pb::Int64IDValue>(EMPLOYEE_CULTURE_SAVE).empty());
  // The server still keeps the discarded offer, and this push brings it to the client again. It
  // must not turn into something that can be saved.
  tellClient(served(first));  // in whose record it still stands
  play(0.2);
  tap(back);
  play(1);
  EXPECT_EQ(toastOf([&] { tap("btn_save"); }), LANG("STAFF_NO_DEVELOP"));
  tap(side);
  play(1);

  for (const char* once : {"btn_develop", "btn_save"}) {  // each answer is lost with the link
    server.tell("cut 5");
    tap(once);
    play(6);
    // The arrow marks an open offer: it has to be there after btn_develop and gone after btn_save,
    // although neither answer got through.
    EXPECT_EQ(shows("ability_1/arrow"), once == std::string("btn_develop"));
  }

  tap("btn_develop");
  server.tell("delay 1000");
  tap(back);  // the answer comes when he isn't shown any more, and waits for him
  server.tell("delay 0");
}

TEST_F(Staff, TheFounderLearnsOneSkillAfterTheOther) {
  enterHub("oldann");
  ASSERT_TRUE(doors::founderSkills({}));
  play(1);
  for (int lesson = 1; lesson <= 2; ++lesson) {
    tap("slot_1");
    tap("btn1");
    tapAt({4, 4});  // it goes on unseen
    tap("slot_2");
    // A second lesson is tried while the first is under way. It must not be sent, which the count
    // below shows: one request after the first round, two after the second.
    if (lesson == 1) tap("btn1");
    play(3);
    EXPECT_EQ(asked<Base_pb::Int32IDValue>(CEO_SKILL_LEARN).size(), size_t(lesson));
    // Still one skill after the second round: a lesson for a slot that is taken gives an offer and
    // doesn't add to the list.
    EXPECT_EQ(global->ceo.getCeoInfor().skills().list_size(), 1);
  }
  for (int above = 0; above < 3; ++above) closeTop();
  tap("btn1");  // the choice has outlived the screen that opened it
  EXPECT_FALSE(shows("btn1"));
}

TEST_F(Staff, SnacksGoOutOneByOneUntilSomebodyIsFull) {
  enterHub("oldann");
  server.tell("tired 150");
  server.tell("give 22019 50");
  play(0.2);
  // Counted after the gift, so that the snacks used can be taken off exactly.
  const auto snacks = global->item.getItemNum(22019);
  ASSERT_TRUE(doors::snacks(22019, {}));
  play(3);
  picture("staff_snacks");
  const int kind = global->employee.getEmployeeList().front()->employee_id();
  const std::string card = "staff_" + std::to_string(kind);
  const auto list = node<stage::List>("list_all");
  for (size_t i = 0; i < list->items().size(); ++i)
    if (list->items()[i]->seek(card)) list->showItem(i);
  const int most = known(kind).energy_max();
  server.tell("delay 150");
  server.heard.clear();
  const auto at = node(card)->worldCentre();
  // A finger held down goes on feeding. Four seconds are meant to outlast his hunger, so the
  // feeding has to end because he is full and not because the finger is lifted.
  stage::touch(stage::Touch::began, 0, at);
  play(4);
  stage::touch(stage::Touch::ended, 0, at);
  server.tell("delay 0");
  play(1);
  EXPECT_EQ(known(kind).energy(), most);
  // Each snack gives 10, and the last may be needed for less, so it is rounded up: from 150 to 200
  // takes 59 / 10 = 5, to 205 it takes 64 / 10 = 6.
  const auto used = size_t((most - 150 + 9) / 10);
  // With answers delayed, more requests could go out than he has room for; their number has to
  // match the snacks needed.
  EXPECT_EQ(asked<Base_pb::Int64Array>(EMPLOYEE_ENERGY_RECOVER).size(), used);
  EXPECT_EQ(global->item.getItemNum(22019), snacks - int64_t(used));
  const int points = global->player.point();
  tap("Btn");
  play(1);
  EXPECT_LT(global->player.point(), points);
  for (const auto& who : global->employee.getEmployeeList()) EXPECT_EQ(who->energy(), who->energy_max());
}

TEST_F(Staff, WhoeverOpensTheSnacksWithADoubleTapFeedsNobody) {
  enterHub("oldann");
  server.tell("tire");
  server.tell("give 22021 5");
  play(0.2);
  const auto open = [] { doors::snacks(22021, {}); };
  open();
  play(2);
  const auto use = stage::make<stage::Button>("", "Use");
  // The list is opened once just to learn where its first card lies. The button that opens the
  // snacks is put on that very spot, so a double tap on it would hit the card.
  use->setPosition(node<stage::List>("list_all")->items().front()->worldCentre());
  closeTop();
  stage::running()->add(use, 9999);
  use->onTouch(app.commClickHandler(open));
  const auto snacks = global->item.getItemNum(22021);
  // How many snacks are gone after each tap: the first opens the list, the second comes too soon
  // to feed anybody, the third uses one.
  for (const int given : {0, 0, 1}) {
    tapAt(use->position());
    EXPECT_EQ(global->item.getItemNum(22021), snacks - given);
  }
}

TEST_F(Staff, NobodyIsLetGoWhileHeWantsSomething) {
  enterHub("oldann");
  openCard(first);
  server.tell("errand 3 " + std::to_string(first));
  play(0.2);
  tap("btn_fire");
  play(1);
  // The button on the card merely opens the question; the refusal comes from the one inside the
  // panel.
  EXPECT_EQ(toastOf([&] { tap("panel/btn_fire"); }), LANG("STAFF_FIRE_T_4"));
}

TEST_F(Staff, WhoIsLetGoLeavesHisCardToTheNextOne) {
  enterHub("oldann");
  openCard(second);
  const auto count = global->employee.getEmployeeList().size();
  served(second).set_is_in_work(true);
  tellClient(served(second));
  play(0.2);
  tap("btn_fire");
  play(1);
  picture("staff_fire");
  EXPECT_EQ(toastOf([&] { tap("panel/btn_fire"); }), LANG("STAFF_FIRE_T_3"));
  // There is a figure only if he is drawn somewhere, hence the test. He is still marked as working
  // here, so getting the other text shows that walking is looked at before working.
  if (const auto figure = global->employee.EmployeeNode(known(second).id())) {
    figure->data<StaffWalk>().state_move = true;
    EXPECT_EQ(toastOf([&] { tap("panel/btn_fire"); }), LANG("STAFF_FIRE_T_1"));
    // Put back, or the dismissal further down would be refused for the same reason.
    figure->data<StaffWalk>().state_move = false;
  }
  served(second).set_is_in_work(false);
  served(second).set_status(1);
  tellClient(served(second));
  play(0.2);
  tap("panel/btn_fire");  // the question is still open
  play(1);
  EXPECT_EQ(global->employee.getEmployeeList().size(), count - 1);
  EXPECT_FALSE(global->employee.getEmployee(second));
  EXPECT_TRUE(shows("deail_panel"));
}

TEST_F(Staff, WhatTheFounderLearntAsTheLinkBrokeIsHis) {
  enterHub("oldann");
  ASSERT_TRUE(doors::founderSkills({}));
  play(1);
  // A reference to the server's record, so it shows each lesson as the server has it, whatever the
  // client has heard.
  const auto& founder = server.player("oldann").see<CeoInfo>();
  // Every step is taken with the link breaking, and the wait lets the client come back and catch
  // up before anything is checked.
  const auto learn = [this](const char* way) {
    server.tell("cut 5");
    tap(way);
    play(8);
  };
  tap("slot_1");
  learn("btn1");
  ASSERT_EQ(founder.skills().list_size(), 1);
  tap("slot_1");
  learn("btn1");
  // Slot 1 is full, so further lessons are offers. In rounds 2 and 3 btn_1 turns the offer down
  // for a new one; round 4 stops before that, so its offer is left to be taken.
  for (int lesson = 2; lesson <= 4; ++lesson) {
    const auto learnt = founder.temp_skill();
    const auto row = csv::ceo_skill(learnt.skill_id(), learnt.lv());
    EXPECT_EQ(read("item_new/title"), LANG("CEO_SKILL_NAME", {{"name", row->name}, {"level", learnt.lv()}})) << lesson;
    if (lesson < 4) learn("btn_1");
  }
  // Copied before btn_2, for it has to be compared with the slot after the offer has been taken.
  const auto learnt = founder.temp_skill();
  learn("btn_2");
  EXPECT_EQ(founder.skills().list(0).skill_id(), learnt.skill_id());
  EXPECT_TRUE(shows("slot_1"));

  tap("slot_1");
  tap("btn1");
  play(3);
  closeTop();  // he keeps what he has
  play(1);
  tap("slot_2");
  server.tell("silence 2");
  tap("btn1");
  play(8);
  EXPECT_FALSE(shows("item_new")) << "nobody has heard him, and what he has left comes back";
}

TEST_F(Staff, ALinkThatBreaksDuringALessonGivesNoSecondOne) {
  enterHub("oldann");
  ASSERT_TRUE(doors::founderSkills({}));
  play(1);
  tap("slot_1");
  tap("btn1");
  // Cut straight after the tap: the server has given the lesson, but its answer is lost. The skill
  // has to turn up once, and not again as an offer to swap it for itself.
  server.tell("cut");
  play(6);
  EXPECT_EQ(global->ceo.getCeoInfor().skills().list_size(), 1);
  EXPECT_FALSE(shows("item_new")) << "he is offered what he has";
}
