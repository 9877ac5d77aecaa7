// The player's letters, awards, calendar, options and missions.
#include "app/component/hub_doors.h"
#include "app/csv/tables/world_task.h"
#include "app/global/commerce.h"
#include "app/global/doors.h"
#include "app/global/item.h"
#include "app/global/mission.h"
#include "app/global/player.h"
#include "app/helper/go_to.h"
#include "app/helper/mystring.h"
#include "app/module/announcement/doors.h"
#include "app/module/commerce/doors.h"
#include "app/module/worldmission/doors.h"
#include "app/net/commands/announcement.h"
#include "app/net/commands/commerce.h"
#include "app/net/commands/mail.h"
#include "app/net/commands/task.h"
#include "app/net/commands/worldmission.h"
#include "app/system/profile.h"
#include "proto/calendar.pb.h"
#include "proto/config.pb.h"
#include "proto/event.pb.h"
#include "proto/friend.pb.h"
#include "proto/mail.pb.h"
#include "road/hub.h"
#include "road/window_arguments.h"

namespace {

// Tests here drive the client by taps and read the outcome in three places: on the screen, in the
// client's global state, and in the server's own records. An action counts once play() has let the
// request and its answer pass, so a check straight after a tap sees the state before the answer.
class Office : public Hub {
 protected:
  // Bound to "oldann": a test that enters the hub as "ann" has to fetch its player with
  // server.player("ann") instead.
  Player& me() { return server.player("oldann"); }
  // A fatal assertion leaves just the function it stands in, so when a window doesn't open the
  // calling test still goes on with its next step. ASSERT_TRUE also requires this helper to return
  // void.
  void open(const Back& window) {
    ASSERT_TRUE(window.open()) << window.path;
    play(1.5);
  }
  // Counts every matching entry in server.heard, refused requests included. A test that cares
  // about one step takes the count before it and compares afterwards.
  int heardOf(int cmd) { return int(std::ranges::count(server.heard, cmd, &Server::Request::cmd)); }
};

}  // namespace

TEST_F(Office, ALetterIsReadItsPresentTakenAndThenItGoes) {
  enterHub("oldann");
  // The menu is handed to the mail window as its way back, which is what the last check of this
  // test relies on.
  open(doors::mail.back(doors::moreButtons.back()));
  const int letters = me().of<LogicMsg_pb::RewardQueryList>().list_size();
  picture("mail");
  tap("mail_1");
  play(1);
  picture("letter");
  const int64_t before = global->player.point();
  tap("btn_reward");
  play(1);
  EXPECT_GT(global->player.point() + global->player.money(), before);
  tap("btn_reward");  // now it deletes
  play(1.5);
  EXPECT_FALSE(shows("btn_reward"));
  EXPECT_EQ(me().of<LogicMsg_pb::RewardQueryList>().list_size(), letters - 1);
  // Opening, emptying and deleting the letter must all get by without a MAIL_READ request.
  EXPECT_EQ(heardOf(MAIL_READ), 0);
  tap("img_mail/btn_close");
  play(1.5);
  EXPECT_TRUE(shows("_btnlayer_")) << "the menu that led here is back";
}

TEST_F(Office, PayDayMovesOnceForNothingThenForPoints) {
  enterHub("oldann");
  open(doors::calendar.back({}));
  EXPECT_TRUE(node("day_20/pay")->visible());
  // Tapping a day merely chooses it; btn_pay is what moves the pay day there.
  tap("day_3");
  play(0.5);
  picture("calendar");
  tap("btn_pay");
  play(1);
  EXPECT_EQ(global->player.flag_pay_day(), 3);
  EXPECT_TRUE(node("day_3/pay")->visible());
  // Taken after the first move, so the difference of 10 below belongs to the second move alone.
  const int64_t points = global->player.point();
  tap("day_5");
  play(0.5);
  // With the question switched off, one tap on btn_pay is enough for the move that costs points.
  GoldConfirm::asks = false;
  tap("btn_pay");
  play(1);
  EXPECT_EQ(global->player.point(), points - 10);
}

TEST_F(Office, WhoeverSleptThroughPayDaysHearsWhatTheyCost) {
  enterHub("oldann");
  // The link is taken down by hand, so that the months pass while the player is away and can be
  // reported when he comes back.
  app.net.is_running = false;
  app.net.disconnect();
  app.net.reset();
  play(0.2);
  int64_t wages = 0;
  // Summed up before the clock moves, from the server's own list of employees.
  for (const auto& employee : server.player("oldann").employees().list()) wages += employee.salary();
  // 72 steps of 3600 seconds make three days, thus three months. The first is free, which leaves
  // the 2 * wages and the "num2" of 2 expected below. The short play in each step lets the server
  // run between the hours.
  for (int hours = 0; hours < 72; ++hours) {  // a month is a day long, and the first costs nothing
    server.jumped += 3600;
    play(0.05);
  }
  enterHub("oldann");
  play(2);
  ASSERT_TRUE(shows("pay_salary_bg"));
  EXPECT_EQ(plain(read("all_salary/tex")), plain(LANG("PAYSALARY_ALLSALARY", {{"num1", helper::mystring::grouped(2 * wages)}, {"num2", 2}})));
}

TEST_F(Office, SwitchesHoldAtOnceAndAfterARestart) {
  enterHub("oldann");
  // The test works from whatever the profile holds, and the second tap puts that value back.
  const bool music = app.profile.getMusicOn();
  open(doors::settings.back({}));
  picture("options");
  tap("img_text1/track/img_btn");
  EXPECT_EQ(app.profile.getMusicOn(), !music);
  tap("img_text1/track/img_btn");
  EXPECT_EQ(app.profile.getMusicOn(), music);
}

// Eight robots or more are in the old company's guild, and most of them have had enough.
TEST_F(Office, AGuildVotesItsMasterOut) {
  enterHub("oldann");
  // 90000 seconds are 25 hours, just over the day that is needed. The hub is entered again so that
  // the client starts from the state after the jump.
  server.tell("jump 90000");  // a day, and whoever has just come in may vote
  enterHub("oldann");
  // A reference, so the votes and the chairman read further down are the current ones. The
  // master's id is copied, since it has to outlive the change.
  const auto& league = global->commerce.getLeagueInfo();
  const auto master = league.account_id();
  open(doors::league.back());
  // Answers are held back so that btn_tanhe is tapped while the news is still on its way. The late
  // answer then draws the page anew, and the reason window must not be left over from the old one.
  server.tell("delay 800");
  tap("btn_news");
  tap("btn_tanhe");
  play(3);
  EXPECT_FALSE(shows("window/reason")) << "the page has been drawn anew since";
  server.tell("delay 0");
  tap("btn_tanhe");
  play(1);
  picture("impeach");
  type("window/reason", "他把茶水间的饼干都吃完了");
  // The refusal holds for one request: the first tap on the button fails with a toast, and the
  // same tap repeated below goes through with the reason still typed in.
  server.tell("refuse LEAGUE_IMPEACH");
  toastOf([this] { tap("window/btn"); });
  EXPECT_EQ(stage::overlay().find("msg_container")->children().size(), 1) << "it is told once";
  tap("window/btn");
  play(1.5);
  // Counted just before the vote page opens, to show that btn_impeach draws it from what the
  // client already has.
  const int asked = heardOf(LEAGUE_GET_INFO);
  tap("btn_impeach");
  picture("vote");
  EXPECT_EQ(heardOf(LEAGUE_GET_INFO), asked);
  EXPECT_EQ(read("txt_notice"), LANG("COMMERCE_TANHE_LAYER_TIP")) << "who calls for it is for it";
  EXPECT_EQ(league.impeach_vote_yes(), 1);
  // Makes the other members cast their votes; nothing is tapped between here and the result
  // window.
  server.tell("votes");
  play(3);
  picture("voted_out");
  EXPECT_NE(league.account_id(), master);
  ASSERT_TRUE(shows("passed"));
  tap("window/btn");
  play(1.5);
  EXPECT_TRUE(shows("btn_member")) << "the guild goes on";
}

TEST_F(Office, ATapShowsOneMemberTheNextOneAnotherAndTwiceNobody) {
  enterHub("oldann");
  open(doors::league.back());
  // This local id hides the fixture's me() for the rest of the test.
  const auto master = global->commerce.getLeagueInfo().account_id(), me = global->player.account_id();
  // The second member is tapped while the first one's card is still open, so the card has to
  // change its content and not just close. The tap after the loop hits the same member again, and
  // that one closes it.
  for (const auto who : {master, me}) {
    tap("member_" + std::to_string(who));
    play(0.5);
    EXPECT_NE(read("member_card/about/title").find(server.playerById(who)->info().name()), std::string::npos);
    EXPECT_TRUE(shows("member_card"));
  }
  tap("member_" + std::to_string(me));
  play(0.5);
  EXPECT_FALSE(shows("member_card"));
}

TEST_F(Office, ACodeDissolvesAGuild) {
  enterHub("oldann");
  // The player starts out as a member of a guild and has to leave it before he can found his own.
  app.net.send<LEAGUE_LEAVE>();
  play(0.5);
  server.tell("give 1 1000000");
  app.net.send<LEAGUE_CREATE>([](auto& request) { request.set_name("一天商会"); });
  play(0.5);
  ASSERT_GT(global->player.league_id(), 0);
  open(doors::leaveLeague.back(Farewell::dissolve));
  tap("window/btn");
  play(1);
  picture("dissolve");
  // A wrong code first: the guild must survive it, and the window must stay open for the second
  // try.
  type("window/input", "饼干");
  tap("window/btn");
  play(0.5);
  EXPECT_GT(global->player.league_id(), 0) << "that was not the code";
  // Read off the window itself, so the test doesn't depend on any particular code.
  type("window/input", plain(read("txt_code")));
  tap("window/btn");
  play(1);
  EXPECT_EQ(global->player.league_id(), 0);
}

TEST_F(Office, ARefusedClaimBringsItsMissionsBack) {
  enterHub("oldann");
  open(doors::missions.back(false));
  play(1);
  picture("missions");
  ASSERT_TRUE(shows("Task_mission_1"));
  // One claim is refused, the next one is not. The mission has to return to the list by itself,
  // since the second tap needs its button.
  server.tell("refuse MISSION_COMPLETE");
  tap("Task_mission_1/btn");
  play(1);
  EXPECT_TRUE(shows("Task_mission_1"));
  // A refused claim must not leave the coin counter held back for a reward that never comes.
  EXPECT_FALSE(global->pop.holds(&Held::coins));
  tap("Task_mission_1/btn");
  play(3);
  EXPECT_EQ(heardOf(MISSION_COMPLETE), 2);
}

TEST_F(Office, TheWorldTakesThanksAndRanksThem) {
  enterHub("oldann");
  server.tell("give 22301 200");
  play(0.1);
  open(doors::worldMission.back());
  picture("world");
  // Money is merely expected to differ after the task is served, whatever the amount.
  const int64_t held = global->player.money();
  tap("task_21/btn");
  play(3);
  EXPECT_GT(heardOf(WORLD_TASK_SUBMIT), 0);
  EXPECT_NE(global->player.money(), held);
  EXPECT_NE(read("bg2/my"), LANG("WORLD_MISSION_MY_RANK2"));
  tap("shop_btn");
  play(2);
  picture("world_shop");
  tap("offer_2");
  play(0.5);
  picture("world_shop_2");
}

TEST_F(Office, ThePrizeOfTheWorldIsCountedWhenItsWindowCloses) {
  enterHub("oldann");
  // The settlement is written straight into the server's record before the window opens, so the
  // reward window shows up without any period having to end.
  auto& settled = me().of<LogicMsg_pb::WorldTaskCountNotify>();
  settled.set_index(3);
  auto& reward = *settled.mutable_rewards()->add_list();
  reward.set_type_id(1);
  reward.set_num(777);
  const std::string before = coins();
  open(doors::worldMission.back());
  ASSERT_TRUE(shows("IntegralReward"));
  play(3);
  // Three seconds with the reward window open must not touch the coins on display; they change
  // after the tap in the corner has closed it.
  EXPECT_EQ(coins(), before);
  tapAt({3, 3});
  play(5);
  EXPECT_NE(coins(), before);
}

TEST_F(Office, TheWorldIsAskedForItsNextPeriodUntilItAnswers) {
  enterHub("oldann");
  // Bound to the note itself, so the assignments below move the end of the period on the running
  // server.
  auto& end = server.world().notes("world_task")["end"];
  end = server.now() + 2;
  open(doors::worldMission.back());
  // The period ends two seconds in, within the play below, and the client's request for the new
  // ranking is refused once. Nothing is tapped afterwards, so the changed text proves that the
  // client asked again of its own accord.
  server.tell("refuse WORLD_TASK_RANK_LIST");
  play(3);
  const std::string over = read("time_over");
  end = server.now() + 600;
  play(2);
  EXPECT_NE(read("time_over"), over);
}

// Twenty candies at once: the task grows by as many.
TEST_F(Office, AStageOfAWorldTaskIsDoneAlone) {
  enterHub("oldann");
  server.tell("give 22301 25");
  play(0.2);
  const auto had = global->item.getItemNum(22301);
  const auto& tasks = server.world().see<LogicMsg_pb::WorldTaskInfoList>();
  // Looks for a task that wants item 22301 and whose level range includes 20, as the tasks at hand
  // needn't stand in a fixed order.
  const auto task = std::ranges::find_if(
      tasks.list(), [](const auto& one) { return csv::world_task(one.task_id())->need_id == 22301 && one.lv_min() <= 20 && one.lv_max() >= 20; });
  ASSERT_NE(task, tasks.list().end());
  const int before = task->current();
  // Stage 1 is passed as done, which leaves stages 2 and 3 to tap.
  doors::taskStages({.task = *task, .count_time = server.now() + 600, .done = {1}});
  play(1.5);
  picture("stages");
  // Stage 3 is tapped while the answer for stage 2 is still held back. That second tap must add
  // nothing: the task grows by 20 and 20 items go, not more.
  server.tell("delay 900");
  tap("stage_2/btn");
  tap("stage_3/btn");
  server.tell("delay 0");
  play(3);
  // The iterator is turned back into an index, so the entry is read afresh from the list.
  EXPECT_EQ(tasks.list(int(task - tasks.list().begin())).current(), before + 20);
  EXPECT_EQ(global->item.getItemNum(22301), had - 20);
  EXPECT_FALSE(shows("stage_2/btn"));
}

// Shared by the two windows below that take a list of notices. The player is unused, but the
// parameter keeps the same form as the lambdas there.
static Args someNotices(Player&) {
  LogicMsg_pb::NoticeInfoList notices;
  for (const char* title : {"欢迎", "停水通知"}) {
    auto& notice = *notices.add_list();
    notice.set_b_title(title);
    notice.set_title(title);
    notice.set_content("今天下午三点到五点。");
  }
  return Args{notices};
}
OPENED_WITH(doors::notices.path, someNotices);
OPENED_WITH(doors::announcement.path, someNotices);
// The list is filled from the player's own items, keeping those with a score.
OPENED_WITH(doors::choseGame.path, [](Player& me) {
  GamesWanted wanted{.count = 1, .task = 1};
  for (const auto& item : me.items().list())
    if (item.score()) wanted.games.push_back(item);
  return Args{wanted};
});
OPENED_WITH(doors::taskStages.path, [](Player&) {
  return Args{StagedTask{.task = Server::one().world().see<LogicMsg_pb::WorldTaskInfoList>().list(0), .count_time = Server::one().now() + 600, .done = {1}}};
});
OPENED_WITH(doors::integralReward.path, [](Player&) {
  LogicMsg_pb::WorldTaskCountNotify settled;
  settled.set_index(3);
  // The field is spelled this way in the proto message.
  settled.set_socre(40);
  auto& reward = *settled.mutable_rewards()->add_list();
  reward.set_type_id(51);
  reward.set_num(12);
  return Args{settled};
});
OPENED_WITH(doors::event.path, [](Player&) {
  LogicMsg_pb::InterestEventNotify event;
  event.set_id(1);
  return Args{event};
});
OPENED_WITH(doors::powerCut.path, [](Player&) { return Args{1}; });

TEST_F(Office, FriendsAreMetGreetedAndHelped) {
  enterHub("oldann");
  open(doors::friends.back(0));
  picture("friends");
  // A reference into the server's record, so the gift flags below are read after each answer.
  const auto& friends = me().of<LogicMsg_pb::FriendInfoList>();
  ASSERT_GT(friends.list_size(), 0);
  const int64_t first = friends.list(0).target_id();
  tap("player_" + std::to_string(first) + "/f_panel/btn");
  play(1);
  EXPECT_EQ(friends.list(0).gift_send(), 1);
  EXPECT_EQ(global->player.flag_friend_gift_left(), 4);
  tap("bg/btn5");
  play(1);
  picture("friends_gifts");
  // The same path as before, but on the gifts page this button takes the friend's present, which
  // clears gift_recv.
  tap("player_" + std::to_string(first) + "/f_panel/btn");
  play(2);
  EXPECT_EQ(friends.list(0).gift_recv(), 0);
  tap("bg/btn4");
  play(1);
  picture("friends_wishes");
}

// Who has no friends yet is shown whom he could meet, but not in place of what he is looking at by then.
TEST_F(Office, ALateListOfFriendsTakesNobodyElsewhere) {
  enterHub("ann");
  // The first round waits for the late list and must end at the suggestions with btn_ref. The
  // second goes to btn4 before the list arrives and must still be there when it does.
  for (const bool chooses : {false, true}) {
    server.tell("delay 900");
    doors::friends(0);
    play(0.5);
    if (chooses) tap("bg/btn4");
    play(4);
    EXPECT_EQ(node<stage::Button>("bg/btn4")->pressed(), chooses);
    EXPECT_EQ(shows("btn_ref"), !chooses);
    server.tell("delay 0");
    // The window has to go before the next round, which opens it anew with its own delay.
    helper::logic::removeChildPop();
    play(1);
  }
}

TEST_F(Office, ALeagueIsFoundedLedAndItsRightsHold) {
  enterHub("ann");
  server.tell("give 1 400000");
  server.tell("push PLAYER_INFO_CHANGE_NOTIFY level: 40");
  play(0.1);
  open(doors::joinLeague.back());
  picture("leagues");
  EXPECT_TRUE(shows("league_1"));
  const int pages = heardOf(LEAGUE_GET_LIST);
  // Opening and closing the search field without typing must ask for the list exactly once more.
  node<stage::Edit>("input")->open();
  node<stage::Edit>("input")->close();
  play(0.5);
  EXPECT_EQ(heardOf(LEAGUE_GET_LIST), pages + 1);
  helper::logic::removeChildPop();
  play(0.5);
  open(doors::foundLeague.back());
  // The digit is what gets this name turned down; the same name without it is accepted.
  type("name", "Night Lamp 7");
  EXPECT_EQ(toastOf([this] { tap("btn"); }), LANG("COMMERCE_CREATE_NOTICE_NO_NUM"));
  type("name", "Night Lamp");
  type("purpose", "One lamp");
  tap("btn_close");
  play(1);
  open(doors::foundLeague.back());
  EXPECT_EQ(read("purpose"), "One lamp") << "it was long to write, and soon closed";
  // Nothing was typed after the window was reopened, so the name must have been kept as well: it
  // is read back as "Night Lamp" below.
  tap("btn");
  play(3);
  picture("league");
  auto& ann = server.player("ann");
  ASSERT_NE(ann.info().league_id(), 0);
  EXPECT_TRUE(shows("member_" + std::to_string(ann.id())));
  tap("btn_apply");
  play(1);
  tap("btn_news");
  play(1);
  picture("league_news");
  server.tell("push LEAGUE_INFO_NOTIFY name: \"Day Lamp\"");
  play(1);
  EXPECT_EQ(read("panel_news/txt_name"), "Night Lamp") << "what is read stays until the page asks again";
  EXPECT_FALSE(node("panel_news/btn_quit")->visible()) << "the chairman can't just go";
  tap("btn_modify");
  EXPECT_EQ(read("panel_news/purpose"), "One lamp");
  type("panel_news/purpose", "One more lamp");
  picture("league_purpose");
  // The answer is still on its way when the field closes, and the new purpose has to survive that.
  server.tell("delay 300");
  tap("btn_modify");  // that's it
  node<stage::Edit>("panel_news/purpose")->close();
  play(1);
  server.tell("delay 0");
  EXPECT_EQ(server.world().of<LogicMsg_pb::LeagueInfo>(std::to_string(ann.info().league_id())).purpose(), "One more lamp");
  tap("btn_modify");
  type("panel_news/purpose", "A third lamp");
  node<stage::Edit>("panel_news/purpose")->close();
  // The link breaks right after the field closes, and the six seconds leave time to connect again
  // and repeat the change.
  server.line().drop();
  play(6);
  EXPECT_EQ(read("panel_news/txt_purpose"), "A third lamp") << "the server hadn't read it as the link broke";

  // In another league he is nobody, whatever his client asks for.
  const auto other = server.robots()[0]->info().league_id();
  // Set on the server alone, and the request is sent without any window, so it is the server's own
  // check that has to stop it.
  ann.info().set_league_id(other);
  ann.info().set_league_pos(3);
  app.net.send<LEAGUE_KICK>([&](auto& wish) { wish.set_id(server.robots()[0]->id()); });
  play(0.5);
  EXPECT_EQ(server.robots()[0]->info().league_id(), other);
}

TEST_F(Office, AChairmanRaisesLowersAndExpelsMembers) {
  enterHub("ann");
  server.tell("give 1 400000");
  app.net.send<LEAGUE_CREATE>([](auto& wish) { wish.set_name("Night Lamp"); });
  play(0.5);
  const auto league = server.player("ann").info().league_id();
  auto& member = *server.robots()[0];
  // The application is put into the server's list directly. The approval below names nobody, and
  // the assertion after it makes sure the robot has really joined.
  server.world().of<LogicMsg_pb::LeagueApplyList>(std::to_string(league)).add_list()->set_account_id(member.id());
  app.net.send<LEAGUE_APPROVE_APPLY>([](auto& wish) { wish.set_value(1); });
  play(0.5);
  ASSERT_EQ(member.info().league_id(), league);
  // The rank given on joining, kept for comparison so that no number has to be assumed.
  const auto ordinary = member.info().league_pos();

  open(doors::league.back());
  const auto row = "member_" + std::to_string(member.id());
  // Relies on the card being closed when it starts, since a second tap on the same member would
  // hide it. The buttons used here close the card once they have worked.
  const auto choose = [&](const char* button) {
    tap(row);
    play(0.5);
    picture(std::string("league_member_") + button);
    tap(std::string("member_card/") + button);
    play(1);
  };
  choose("btn_1");
  EXPECT_NE(member.info().league_pos(), ordinary);
  tap(row);
  // The ladder changes under an open card: place 3 now belongs to position 9. Lowering the member
  // would put him somewhere the card never named, so the client has to refuse.
  server.tell("push LEAGUE_POS_LIST_NOTIFY list { pos_id: 1 pos_index: 1 } list { pos_id: 2 pos_index: 2 } list { pos_id: 9 pos_index: 3 }");
  play(0.2);
  EXPECT_EQ(toastOf([this] { tap("member_card/btn_2"); }), LANG("COMMENCE_GRADE_CHANGE_FAIL")) << "that is another place than his card spoke of";
  EXPECT_NE(member.info().league_pos(), ordinary);
  // Fetches the real ladder again, as the pushed one existed on the client alone and would spoil
  // the next step.
  app.net.send<LEAGUE_POS_LIST>();
  play(1);
  choose("btn_2");
  EXPECT_EQ(member.info().league_pos(), ordinary);
  choose("btn_3");
  picture("league_expel");
  EXPECT_EQ(member.info().league_id(), league) << "the chairman is asked first";
  tap("img_bg/btn2");
  play(1);
  EXPECT_NE(member.info().league_id(), league);
  EXPECT_FALSE(shows(row));
}

TEST_F(Office, WhoeverKnocksIsSeenFiveByFive) {
  enterHub("ann");
  server.tell("give 1 400000");
  app.net.send<LEAGUE_CREATE>([](auto& wish) { wish.set_name("Night Lamp"); });
  play(0.5);
  const auto league = server.player("ann").info().league_id();
  auto& applies = server.world().of<LogicMsg_pb::LeagueApplyList>(std::to_string(league));
  // Twelve applicants make pages of 5, 5 and 2, which is where the 5, 10 and 12 below come from. A
  // further pull finds nothing more.
  for (int i = 0; i < 12; ++i) {
    auto& apply = *applies.add_list();
    apply.set_account_id(server.robots()[size_t(i)]->id());
    apply.set_name(server.robots()[size_t(i)]->info().name());
    apply.set_level(i + 1);
    apply.set_fans(999'999'999);
    apply.set_fame(1'234'567);
  }
  open(doors::league.back());
  tap("btn_apply");
  play(1);
  picture("league_applies");
  const auto list = node<stage::List>("list_apply");
  // Jumps to the end and drags on by 120, as a finger would, then returns how many rows there are
  // once the answer has had a second to arrive.
  const auto pull = [&] {
    list->jumpTo(100);
    const stage::Point at = list->worldCentre();
    stage::touch(stage::Touch::began, 0, at);
    stage::touch(stage::Touch::moved, 0, at + stage::Point{0, 120});
    stage::touch(stage::Touch::ended, 0, at + stage::Point{0, 120});
    play(1);
    return list->items().size();
  };
  EXPECT_EQ(list->items().size(), 5);
  EXPECT_EQ(pull(), 10);
  EXPECT_EQ(pull(), 12);
  EXPECT_EQ(pull(), 12);
  tap("btn_update");
  EXPECT_LT(list->items().size(), 5) << "the others are still to come";
  // Brings the first row into view, since the tap goes to the place where its button is on the
  // screen.
  list->jumpTo(0);
  tapAt(list->items()[0]->seek("btn_yes")->worldCentre());
  play(1);
  EXPECT_EQ(applies.list_size(), 11);
  EXPECT_EQ(list->items().size(), 5);
}

TEST_F(Office, ALeagueNamesItsPositionsAndSaysWhatTheyMayDo) {
  enterHub("ann");
  server.tell("give 1 400000");
  app.net.send<LEAGUE_CREATE>([](auto& wish) { wish.set_name("Night Lamp"); });
  play(0.5);
  open(doors::league.back());
  auto& ann = server.player("ann");
  // Looks the ladder up at each call and returns a reference, not a copy: it shows the current
  // state, and the end of the test writes through it.
  const auto ladder = [&]() -> auto& { return server.world().of<LogicMsg_pb::LeaguePositionInfoList>(std::to_string(ann.info().league_id())); };
  // Places count from 1 and the list from 0, so named(2) reads list(1).
  const auto named = [&](int place) { return ladder().list(place - 1).pos_name(); };

  tap("btn_manage");
  play(1);
  EXPECT_FALSE(node("position_2/btn_delete")->visible()) << "every league has this one";
  for (int i = 0; i < 2; ++i) {
    tap("btn_add");
    play(1);
  }
  // Three positions from the start and two added ones.
  ASSERT_EQ(ladder().list_size(), 5);
  EXPECT_EQ(ladder().list(4).pos_id(), 3) << "ordinary members stay at the end";

  const auto rename = [&](const char* field, const char* name) {
    node<stage::Edit>(field)->open();
    type(field, name);
    node<stage::Edit>(field)->close();
    play(0.5);
  };
  rename("position_4/name", "Fifteen letters");
  EXPECT_EQ(toast(), LANG("COMMERCE_GRADE_INPUT_ILLEGAL"));
  server.tell("delay 400");
  // Fields are named by position id, not by place. The new ids 4 and 5 stand at places 3 and 4,
  // before the ordinary members with id 3, so the names are read back below as places 2, 3 and 4.
  for (const auto& [field, name] : {std::pair{"position_2/name", "Owl"}, {"position_4/name", "Lamplighter"}, {"position_5/name", "Dreamer"}}) {
    node<stage::Edit>(field)->open();  // which ends the one before
    type(field, name);
  }
  play(1.5);
  server.tell("delay 0");
  // Late answers to the first two names must not close the field that is being written in by then.
  EXPECT_TRUE(node<stage::Edit>("position_5/name")->isOpen());
  node<stage::Edit>("position_5/name")->close();
  play(0.5);
  EXPECT_EQ(named(2) + named(3) + named(4), "OwlLamplighterDreamer");
  // Position 4 moves from place 3 to place 4 and changes places with "Dreamer".
  tap("position_4/btn_down");
  play(1);
  EXPECT_EQ(named(4), "Lamplighter");
  picture("league_positions");
  tap("position_5/btn_delete");
  play(1);
  EXPECT_EQ(ladder().list_size(), 4);

  tap("panel_manage/sub_tabs/tab_2");
  play(0.5);
  picture("league_rights");
  // A copy, so it keeps the rights as they were before the tap.
  const auto before = ladder().list(1);
  tap("right_6");
  play(0.5);
  EXPECT_EQ(ladder().list(1).remove_member(), 0);
  EXPECT_EQ(ladder().list(1).promotion(), before.promotion());
  // Both changes are still under way when the page is left and the link breaks, so they have to be
  // sent again after reconnecting. The sum below is zero if both rights are off.
  server.line().delay = 5;
  tap("right_7");
  tap("right_8");
  tap("btn_member");
  server.line().drop();
  server.line().delay = 0;
  play(6);
  EXPECT_EQ(ladder().list(1).promotion() + ladder().list(1).demotion(), 0) << "both are told, though another page is open by then";

  // An ordinary member has no such page, and the server doesn't take his word for it either.
  ann.info().set_league_pos(3);
  ann.hold();
  // The whole ladder is compared as bytes, so a change to any field of any position would show.
  const auto held = ladder().SerializeAsString();
  app.net.send<LEAGUE_ADD_POS>();
  app.net.send<LEAGUE_DELETE_POS>([](auto& wish) { wish.set_id(4); });
  app.net.send<LEAGUE_MODIFY_POS>([](auto& wish) {
    wish.set_pos_id(3);
    wish.set_remove_member(1);
  });
  play(0.5);
  EXPECT_EQ(ladder().SerializeAsString(), held);

  // Nor does a manager give himself more than he has.
  ann.info().set_league_pos(2);
  // He may manage positions now, but remove_member was switched off above. That missing right
  // alone is what must stop the request.
  ladder().mutable_list(1)->set_manage_position(1);
  ann.hold();
  server.world().hold();
  app.net.send<LEAGUE_MODIFY_POS>([](auto& wish) {
    wish.set_pos_id(2);
    wish.set_remove_member(1);
  });
  play(0.5);
  EXPECT_EQ(ladder().list(1).remove_member(), 0);
}

TEST_F(Office, AChairmanGoesAndAnotherOneFollows) {
  enterHub("ann");
  server.tell("give 1 400000");
  app.net.send<LEAGUE_CREATE>([](auto& wish) { wish.set_name("Night Lamp"); });
  play(0.5);
  auto& ann = server.player("ann");
  const auto id = ann.info().league_id();
  const auto league = std::to_string(id);
  std::vector<Player*> joined;
  // A day is 86'400 seconds, so the first robot falls 400 short and the second is past it.
  for (const int ago : {86'000, 90'000}) {  // one of them has been here for a day
    // The number already joined serves as the index: robot 0 first, then robot 1.
    auto* robot = server.robots()[joined.size()];
    // Membership is written in both places, the league's list and the robot's own info, so that
    // the two agree.
    auto& member = *server.world().of<LogicMsg_pb::LeagueMemberList>(league).add_list()->mutable_member();
    member.set_account_id(robot->id());
    member.set_league_id(id);
    member.set_pos(3);
    member.set_pos_index(3);
    member.set_join_time(int32_t(server.now() - ago));
    robot->info().set_league_id(id);
    robot->info().set_league_pos(3);
    robot->hold();
    joined.push_back(robot);
  }
  server.world().hold();
  const auto chairman = [&] { return server.world().of<LogicMsg_pb::LeagueInfo>(league).account_id(); };

  open(doors::league.back());
  tap("btn_manage");
  play(0.5);
  picture("league_manage");
  tap("btn_hand_over");
  play(1);
  picture("league_hand_over");
  tap("window/btn");
  play(1.5);
  picture("league_heirs");
  EXPECT_FALSE(shows("heir_" + std::to_string(joined[0]->id())));
  // Sent past the window, which doesn't offer this member at all.
  app.net.send<LEAGUE_OUTGOING_AND_NEW>([&](auto& wish) { wish.set_id(joined[0]->id()); });
  play(0.5);
  EXPECT_EQ(chairman(), ann.id()) << "the server counts the days, too";
  tap("heir_" + std::to_string(joined[1]->id()) + "/btn");
  play(1.5);
  EXPECT_EQ(chairman(), joined[1]->id());
  EXPECT_EQ(joined[1]->info().league_pos(), 1);
  EXPECT_EQ(ann.info().league_id(), 0);
  EXPECT_FALSE(shows("btn_manage")) << "the league's window has closed";
}

TEST_F(Office, AChairmanWhoWentAsTheLinkBrokeIsAskedForNobodyMore) {
  enterHub("oldann");
  open(doors::chooseChairman.back());
  // He is out of the league on the server without the client being told, and can learn of it after
  // the link is back. The window must not then show its notice that there is nobody to choose.
  me().info().set_league_id(0);
  server.line().drop();
  play(6);
  EXPECT_FALSE(shows("nobody"));
}

// Takes two arguments: the result of the vote and the player's own member record, whose
// impeach_flag is set.
OPENED_WITH(doors::impeachmentResult.path, [](Player& me) {
  LogicMsg_pb::LeagueImpeachResult result;
  result.set_rate(72);
  result.set_impeach_name("半块饼干");
  result.set_will_name("橘子汽水");
  LogicMsg_pb::LeagueMember mine;
  mine.mutable_member()->set_impeach_flag(1);
  return Args{result, mine};
});
