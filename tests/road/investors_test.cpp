// Three of the staff fight for the investors' favour, and for a better place.
#include "app/net/commands/investors.h"

#include "app/config/config.h"
#include "app/csv/tables/arena_talk.h"
#include "app/global/doors.h"
#include "app/global/guide.h"
#include "app/global/player.h"
#include "app/module/investors/doors.h"
#include "app/module/investors/talk.h"
#include "proto/investors.pb.h"
#include "road/hub.h"
#include "road/window_arguments.h"
#include "stage/list.h"

using namespace LogicMsg_pb;

namespace {

class Investors : public Hub {
 protected:
  // The server's own record, not the client's copy in global->player. A test that compares the two
  // learns whether both sides agree.
  Player& me() { return server.player("oldann"); }
  // For tests that take the account as it is. Whoever needs a certain team or strength enters the
  // hub, changes the record and opens the door himself, so that the contest is opened with it.
  void open(bool lying = true) {
    enterHub("oldann", lying);
    ASSERT_TRUE(doors::investorMatch());
    play(1);
  }
  int count(int cmd) { return int(std::ranges::count(server.heard, cmd, &Server::Request::cmd)); }
  // Goes through the whole log and lets each match replace the one before, as parsing clears the
  // message first. If nothing was sent, an empty message comes back and sentTeam() is an empty
  // list.
  template <class Message>
  Message last(int cmd) {
    Message sent;
    for (const auto& request : server.heard)
      if (request.cmd == cmd) sent.ParseFromString(request.body);
    return sent;
  }
  std::vector<int64_t> sentTeam() {
    const auto team = last<Base_pb::Int64Array>(ARENA_LIST_SET);
    return {team.array().begin(), team.array().end()};
  }
  // What the server has kept, while sentTeam() is what the client last asked for. The two differ
  // after a refusal, or before anything was sent.
  std::vector<int64_t> team() {
    const auto& team = me().see<Base_pb::Int64Array>("arena");
    return {team.array().begin(), team.array().end()};
  }
  // Writes the team straight into the server's record, so it doesn't count as an ARENA_LIST_SET. A
  // place is a position in the list and 0 leaves it empty: {one, two, 0} has nobody in the third.
  void send(std::vector<int64_t> staff) {
    auto& team = me().of<Base_pb::Int64Array>("arena");
    team.Clear();
    for (const int64_t id : staff) team.add_array(id);
  }
  int64_t employee(int at) { return me().employees().list(at).id(); }

  // Begins at the card's centre, passes the point halfway and ends at the target, with time after
  // each event so that the card can follow. From x 100 to 300 it goes by way of 200. The last wait
  // leaves time for the server's answer.
  void drag(std::string_view from, stage::Point to) {
    const auto card = node(from);
    const stage::Point at = card->worldCentre();
    stage::touch(stage::Touch::began, 0, at);
    play(0.05);
    stage::touch(stage::Touch::moved, 0, (at + to) * 0.5f);
    play(0.05);
    stage::touch(stage::Touch::moved, 0, to);
    play(0.05);
    stage::touch(stage::Touch::ended, 0, to);
    play(0.5);
  }
  stage::Point middleOf(std::string_view name) { return node(name)->worldCentre(); }

  // Somebody who surely wins, or loses, against whom the list offers.
  void strength(float each) {
    // Sets attributes 1 to 6 of the whole staff by field number, which works as long as these
    // fields exist and are floats. It changes the server's record, so it is called before the
    // contest opens.
    for (auto& who : *me().employees().mutable_list())
      for (int field = 1; field <= 6; ++field)
        who.mutable_final_attrs()->GetReflection()->SetFloat(who.mutable_final_attrs(), who.final_attrs().GetDescriptor()->FindFieldByNumber(field), each);
  }
};

// Is it written anywhere on the screen?
bool says(const stage::Node& node, const std::string& text) {
  // A hidden node hides all that is below it, so its children aren't searched. The text may be
  // part of a longer one, and an empty text would be found in the first visible label.
  if (!node.visible()) return false;
  if (const auto* label = dynamic_cast<const stage::Label*>(&node); label && richOf(*label).find(text) != std::string::npos) return true;
  return std::ranges::any_of(node.children(), [&](const auto& child) { return says(*child, text); });
}

// Builds a finished fight out of three figures for each side. The winner is set to the player
// whatever the figures are, so they shape what is shown and not who wins.
ArenaChallengeResult fightOf(Player& me, std::array<int, 3> ours, std::array<int, 3> theirs) {
  ArenaChallengeResult fight;
  const auto fill = [](ArenaPlayerInfo& company, int64_t id, const char* name, const std::array<int, 3>& power) {
    company.set_account_id(id);
    company.set_name(name);
    company.set_hero_id(1);
    for (size_t i = 0; i < power.size(); ++i) {
      // The entry is added before the figure is looked at, so an empty place still takes up its
      // position: {0, 3, 0} gives three entries, of which the middle one alone is filled, with the
      // id 2.
      auto& who = *company.add_employees();
      if (!power[i]) continue;  // an empty place
      who.set_id_empl(int64_t(i) + 1);
      who.set_empl_id(std::array{111, 121, 131}[i]);
      who.set_quality(10);
      who.set_star(2);
      who.set_lv(5);
      who.set_power(power[i]);
      who.mutable_attrs()->set_attr1(float(power[i]));
    }
  };
  fill(*fight.mutable_player_1(), me.id(), "我们", ours);
  fill(*fight.mutable_player_2(), 77, "他们", theirs);
  fight.set_winner(me.id());
  return fight;
}

// Doors that need arguments get samples here, made for the player at hand. The figures are the
// same as in the test of skipping.
OPENED_WITH(doors::investorFight.path, [](Player& me) { return Args{fightOf(me, {9, 8, 7}, {5, 9, 5}), std::optional<int>(900)}; });
OPENED_WITH(doors::investorSee.path, [](Player&) { return Args{int64_t(-3)}; });
OPENED_WITH(doors::investorReward.path, [](Player&) {
  CommCountNotifyInfo settled;
  settled.set_index(24);
  for (const auto& [item, count] : {std::pair{50, 20}, {22515, 2}}) {
    auto& reward = *settled.mutable_rewards()->add_list();
    reward.set_type_id(item);
    reward.set_num(count);
  }
  return Args{settled};
});

}  // namespace

TEST_F(Investors, ACardChangesPlacesWithWhomItIsDroppedOn) {
  enterHub("oldann");
  const int64_t one = employee(0), two = employee(1);
  send({one, two, 0});
  ASSERT_TRUE(doors::investorMatch());
  play(1);
  // Holds the answer back, so that the second drag falls into the time when the first team is
  // still unconfirmed.
  server.tell("delay 900");
  drag("staff_1", middleOf("staff_3"));
  drag("staff_2", middleOf("staff_1"));  // not before the first one is known
  server.tell("delay 0");
  play(1);
  // From {one, two, 0}, the first drag swaps places one and three and gives {0, two, one}. Had the
  // second drag counted as well, it would be {two, 0, one}.
  EXPECT_EQ(sentTeam(), (std::vector<int64_t>{0, two, one}));
  EXPECT_EQ(team(), sentTeam());
  EXPECT_FALSE(node("staff_1")->find("staff"));

  drag("staff_2", middleOf("icon1"));
  EXPECT_EQ(count(ARENA_LIST_SET), 1) << "it was dropped beside the places";
  EXPECT_TRUE(node("staff_2")->child("staff")->visible());
  EXPECT_FALSE(node("my_bg")->parent()->find("img_staff")) << "nothing hangs at the finger any more";
}

TEST_F(Investors, ARefusedTeamStaysAsThePlayerHasArrangedIt) {
  enterHub("oldann");
  const int64_t one = employee(0), two = employee(1);
  send({one, two, 0});
  ASSERT_TRUE(doors::investorMatch());
  play(1);
  // Refuses the first change. The server then still has {one, two, 0}, while the screen keeps {0,
  // two, one}.
  server.tell("refuse ARENA_LIST_SET 1 no");
  drag("staff_1", middleOf("staff_3"));
  EXPECT_TRUE(node("staff_3")->find("staff"));
  drag("staff_2", middleOf("staff_1"));
  // The second drag starts from what the screen shows, and the whole team is sent again: {0, two,
  // one} becomes {two, 0, one}. Had the refusal put the cards back, the result would be {two, one,
  // 0}.
  EXPECT_EQ(team(), (std::vector<int64_t>{two, 0, one}));
}

TEST_F(Investors, TheStaffThatIsPickedIsSent) {
  open();
  tap("staff_bg/btn");
  play(3);
  ASSERT_TRUE(shows("btn_gz"));
  const auto picked = team();
  // The link is cut just before the choice is confirmed, so the team has to reach the server after
  // the link has returned. Four seconds leave room for that.
  server.tell("cut");
  tap("btn_gz");
  play(4);
  EXPECT_EQ(sentTeam().size(), 3u);
  EXPECT_TRUE(shows("staff_bg")) << "the contest opens again";
}

TEST_F(Investors, AFightNeedsATurnAndSomebodyWhoFights) {
  enterHub("oldann");
  send({0, 0, 0});
  ASSERT_TRUE(doors::investorMatch());
  play(1);
  EXPECT_EQ(toastOf([this] { tap("icon1/btn"); }), plain(LANG("INVESTORS_MATCH_CHOSE_EMPLOYEE")));
  // The team is still empty here, so both reasons against a fight hold. The message must be the
  // one about the turns, which therefore go before the staff.
  server.tell("push PLAYER_FLAG_CHANGE_NOTIFY arena_times: 0");
  play(0.1);
  EXPECT_EQ(toastOf([this] { tap("icon1/btn"); }), plain(LANG("INVESTORS_MATCH_TIMES_OVER")));
  EXPECT_EQ(count(ARENA_CHALLENGE), 0);
}

TEST_F(Investors, AVictoryTakesTheRivalsPlace) {
  enterHub("oldann");
  // Has to come before the contest opens and the rival is challenged, since the test goes on only
  // from a victory.
  strength(500);
  ASSERT_TRUE(doors::investorMatch());
  play(1);
  // Both figures are taken before the fight, because the rank changes as soon as the result
  // arrives, while the fight is still being shown. A smaller number is a better place: from 900 to
  // 890 the log says 10 up.
  const int place = std::stoi(read("icon1/num")), before = global->player.arena_rank();
  ASSERT_LT(place, before);
  tap("icon1/btn");
  play(1);
  EXPECT_EQ(global->player.arena_rank(), place);
  picture("fight");
  tap("skip");
  play(4);
  picture("won");
  EXPECT_EQ(read("win_num"), std::to_string(place));
  tapAt({480, 320});
  EXPECT_FALSE(shows("end_panel"));
  EXPECT_EQ(read("my_bg/num"), std::to_string(place));

  tap("my_btn");
  play(1);
  picture("log");
  const auto fight = node<stage::List>("list_recored")->items()[0];
  EXPECT_EQ(richOf(*fight->child<stage::Label>("up_img/text")), LANG("INVESTORS_UP", {{"num", before - place}}));
  const auto again = fight->child("btn");
  tapAt(again->worldCentre());
  play(1);
  tap("skip");
  play(4);
  EXPECT_FALSE(shows("win_num")) << "a replay changes no place";
}

TEST_F(Investors, WhoeverIsHeldTellsAboutHimself) {
  enterHub("oldann");
  ASSERT_TRUE(doors::investorSee(-3));
  play(1);
  const auto card = node("panel/staff_2");
  stage::touch(stage::Touch::began, 0, card->worldCentre());
  play(1);
  picture("tip");
  // substr counts bytes, not characters: it leaves out the first three bytes of the text, and the
  // rest has to be on the screen. The finger stays down until all texts are checked.
  for (const auto& text :
       {LANG("STAFF_NATURE1").substr(3), LANG("STAFF_NATURE3").substr(3), LANG("STAFF_INFOMATION", {{"txt1", LANG("STAFF_WOMAN")}, {"txt2", "调味美术"}})})
    EXPECT_TRUE(says(*stage::running(), text)) << text;
  EXPECT_FALSE(says(*stage::running(), LANG("STAFF_ENERGY"))) << "how tired he is, his company alone knows";
  stage::touch(stage::Touch::ended, 0, card->worldCentre());
}

// Somebody without a rival, two rivals, and nobody at all: it comes to its end by itself.
TEST_F(Investors, AFightEndsWhoeverIsMissing) {
  enterHub("oldann");
  // Place one has a rival alone, place two has equals with 3 each, and place three is empty on
  // both sides.
  ASSERT_TRUE(doors::investorFight(fightOf(me(), {0, 3, 0}, {5, 3, 0}), {}));
  play(3);
  EXPECT_TRUE(shows("panel_1"));
  tapAt({480, 20});
  EXPECT_TRUE(shows("skip")) << "it can't be left before its end";
  // Together with the three seconds above that makes 27 without a tap that could end it, after
  // which the result must be there.
  play(4 + 16 + 4);
  EXPECT_TRUE(shows("end_panel"));
  play(5);
  tapAt({480, 320});
  EXPECT_FALSE(shows("end_panel"));
}

// The shortest one lasts 18.8 seconds.
TEST_F(Investors, ItCanBeSkippedAtAnyMoment) {
  enterHub("oldann");
  // The moments are spread over the whole fight, and the last one lies shortly before its own end.
  for (const double moment : {0.1, 0.7, 0.95, 2.5, 5.2, 11., 17.3}) {
    ASSERT_TRUE(doors::investorFight(fightOf(me(), {9, 8, 7}, {5, 9, 5}), {}));
    play(moment);
    tap("skip");
    play(4);
    // Counts the results instead of asking whether there is one: skipping must not put up a second
    // when the fight would also have come to its end. The three places are counted for the same
    // reason.
    int ends = 0;
    for (const auto& child : stage::running()->children()) ends += child->seek("end_title") ? 1 : 0;
    EXPECT_EQ(ends, 1) << moment;
    EXPECT_EQ(node("staff_panel")->children().size(), 3u) << moment;
    tapAt({480, 320});
    EXPECT_FALSE(shows("end_panel")) << moment;
  }
}

TEST_F(Investors, ARefusedClaimLetsTheCountersGo) {
  open();
  server.tell("refuse COMM_COUNT_NOTIFY_GET");
  tap("my_bg/reward");
  // The claim holds the counters until its reward has landed. After a refusal nothing will land,
  // so they must be free again, or later sums would stay hidden.
  EXPECT_FALSE(global->pop.holds(&Held::coins) || global->pop.holds(&Held::level));
  EXPECT_TRUE(shows("reward")) << "it still waits";

  // The refusal was for one request, so the same button works now. The medals are counted in the
  // server's record, before and after.
  const auto medals = me().has(50);
  tap("my_bg/reward");
  play(1);
  picture("reward");
  EXPECT_GT(me().has(50), medals);
  EXPECT_FALSE(node("my_bg")->child("reward")->visible());
  tapAt({480, 20});  // beside it
  play(1);
  EXPECT_FALSE(shows("InvestorRewardLayer"));
}

TEST_F(Investors, MoreFightsCostMoreEachTime) {
  open();
  auto& flags = me().flags();
  // Copied as plain numbers, because flags refers to the live record and the purchase changes it:
  // one more turn, the old fee paid, and a higher fee for the next.
  const int times = flags.arena_times(), fee = flags.arena_buy_times_fee();
  const auto points = me().has(POINT);
  tap("my_bg/add");
  play(0.5);
  tap("btn2");
  play(0.5);
  EXPECT_EQ(me().has(POINT), points - fee);
  EXPECT_EQ(read("today_times"), LANG("INVESTORS_MATCH_TODAY_TIME", {{"num", times + 1}}));
  EXPECT_GT(flags.arena_buy_times_fee(), fee);
  server.tell("push PLAYER_FLAG_CHANGE_NOTIFY arena_buy_times: 5");
  play(0.1);
  EXPECT_EQ(toastOf([this] { tap("my_bg/add"); }), plain(LANG("INVESTORS_MATCH_BUY_TIMES_OVER")));
}

TEST_F(Investors, ThePurchaseMarksWhatWasBought) {
  enterHub("oldann");
  me().give(50, 5000);
  me().give(22515, 50);
  play(0.5);
  ASSERT_TRUE(doors::investorShop());
  play(1);
  // The offer is chosen before the link is lost and bought after it is back, so the choice has to
  // survive the new login.
  tap("offer_2");
  server.tell("cut");
  play(3);
  const int64_t medals = me().has(50);
  // While the answer to the purchase is held back, another offer is tapped. The mark must go to
  // the one that was bought, not to the one chosen by the time the answer comes.
  server.tell("delay 1500");
  tap("detail/buy");
  tap("offer_1");
  server.tell("delay 0");
  play(2);
  EXPECT_LT(me().has(50), medals);
  EXPECT_TRUE(node("offer_2")->child("no_item")->visible());
  EXPECT_FALSE(node("offer_1")->child("no_item")->visible());
  flick(node("btn_close")->worldCentre());
  EXPECT_TRUE(shows("offer_1"));
  EXPECT_TRUE(shows("staff_bg")) << "the contest opens again, while the shop slides out";
}

// She greets whoever comes for the first time, and has him pick his three.
TEST_F(Investors, ALessonLeadsThroughTheFirstChoice) {
  enterHub("oldann");
  auto& lessons = *me().of<GuideStatusList>().mutable_list();
  // The first entry makes sure that the account exists; its list must contain this lesson, as the
  // place found is erased without a check. The second entry lets the client learn that the lesson
  // is still to come.
  lessons.erase(std::ranges::find(lessons, int(FunGuideType::Investor), &GuideStatus::guide_id));
  enterHub("oldann");
  ASSERT_TRUE(doors::investorMatch());
  play(1);
  ASSERT_TRUE(shows("DialogLayer"));
  // Follows the lesson as a player would, half a second at a time: a dialog goes first, then the
  // ring, then the button that confirms the three. The limit of 40 steps ends the loop if the
  // lesson gets stuck, so its end is checked again below.
  for (int steps = 0; steps < 40 && !global->guide.isGuideOver(FunGuideType::Investor); ++steps) {
    const auto ring = stage::running()->find("GuideLayer/guangquan");
    if (shows("DialogLayer"))
      tapAt(stage::view().centre());
    else if (ring)
      tapAt(ring->worldCentre());
    else if (shows("btn_gz"))  // where he is free to look around
      tap("btn_gz");
    play(0.5);
    picture("lesson_" + std::to_string(steps));
  }
  EXPECT_TRUE(global->guide.isGuideOver(FunGuideType::Investor));
  EXPECT_EQ(count(ARENA_LIST_SET), 1);
  EXPECT_TRUE(shows("staff_bg"));
}

TEST_F(Investors, WhoIsBetterAtTechBoastsOfCode) {
  constexpr int tech = 6, about_code = 5, of_all = 8;  // the last two: kinds of lines
  ArenaEmployeeInfo coder, other;
  coder.set_empl_id(111);
  other.set_empl_id(191);
  coder.mutable_attrs()->set_attr6(100);
  coder.set_power(100);
  // Asks twenty times, so that a line of the wrong kind has more than one chance to turn up if the
  // choice varies.
  for (int i = 0; i < 20; ++i) {
    const auto line = talk::between({coder, {tech}}, {other, {tech}}, 1).first.line;
    // The talk gives back the text alone, so its kind is found by looking the text up in the
    // table. The row must exist before its type is read, hence the ASSERT.
    const auto row = std::ranges::find(csv::arena_talk, line, &csv::ArenaTalk::talk);
    ASSERT_NE(row, csv::arena_talk.end());
    EXPECT_TRUE(row->type == about_code || row->type == of_all) << line;
  }
}
