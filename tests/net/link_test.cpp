// The link against a real server on loopback, on one clock.
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <set>

#include "app/comm/md5.h"
#include "app/config/config.h"
#include "app/config/keys.h"
#include "app/config/lang.h"
#include "app/net/command_table.h"
#include "app/net/commands/calendar.h"
#include "app/net/commands/guide.h"
#include "app/net/commands/login.h"
#include "app/net/commands/player.h"
#include "app/net/commands/staff.h"
#include "app/net/commands/store.h"
#include "app/net/msg.h"
#include "app/net/msg_center.h"
#include "app/net/options.h"
#include "app/net/packet.h"
#include "app/net/pause.h"
#include "app/system/upward.h"
#include "proto/game_cmd.pb.h"
#include "server/server.h"
#include "stage/clock.h"
#include "stage/loop.h"
#include "stage/web.h"

using namespace LogicMsg_pb;

namespace {

// Runs a client, net, against a real server, and server.play(seconds) moves both on. The
// constructor routes what the client reports into log, states, toasts and spinners, which the
// tests compare afterwards. A login runs through callbacks: the connect callback sends it, a
// result of 1 leads to CREATE_PLAYER, whose answer logs in again, and a result of 0 fills player,
// sets logined and starts the heartbeat. The hooks are global and capture this, so the destructor
// has to replace them.
struct Link : testing::Test {
  Link() {
    stage::onLog = [this](std::string_view line) { log += std::string(line) + "\n"; };
    upward::logined = [this] { return logined; };
    upward::loggingIn = [this] { logined = false; };
    upward::waiting = [this](std::string_view owner, bool on) { on ? void(spinners.insert(std::string(owner))) : void(spinners.erase(std::string(owner))); };
    upward::toast = [this](std::string_view text) { toasts += text; };
    // The states pile up in one string, so a test can compare the whole sequence. On "login" the
    // client has its link back and has to log in by itself, with true as the last argument, where
    // a first login passes false.
    upward::linkStatus = [this](std::string_view state) {
      states += std::string(state) + " ";
      if (state == "login") net.login("ann", 1, true);
    };
    net.addListen(LOGIN_RESP, this, [this](int, std::string_view body, int error) {
      LoginResp answer;
      // An answer that can't be read leaves result as it was, so a test sees the last one that
      // could.
      if (!readAnswer(answer, body, error)) return;
      result = answer.result();
      // 1 means that the account has no role yet. Nothing else is set then: the answer to
      // CREATE_PLAYER starts a second login, and that one ends in 0.
      if (result == 1)
        net.send<CREATE_PLAYER>([](auto& role) {
          role.set_account("ann");
          role.set_hero_id(2);
        });
      if (result != 0) return;
      player = answer.player();
      logined = net.is_running = true;
      net.heartBeat(true);
      net.send<CLIENT_LOGIN_OK>();
    });
    net.addListen(CREATE_PLAYER_RESP, this, [this](int, std::string_view, int) { net.login("ann", 1, false); });
  }
  ~Link() override {
    // The members are destroyed after this body, and what they still report must not reach strings
    // that are about to go.
    stage::onLog = [](std::string_view) {};
    upward::toast = upward::linkStatus = [](std::string_view) {};
    upward::waiting = [](std::string_view, bool) {};
    upward::logined = [] { return false; };
    upward::loggingIn = [] {};
  }
  // One short play carries the connection, the first login, the new role and the second login. The
  // record is cleared at the end, so count() in a test starts from zero. The ASSERT leaves only
  // this function: a test goes on after a failed login, and the log is printed to explain it.
  void enter() {
    net.connect("127.0.0.1", server.port(), [this] { net.login("ann", 1, false); });
    server.play(0.1);
    ASSERT_TRUE(logined) << log;
    server.heard.clear();
  }
  int count(int cmd) const { return int(std::ranges::count(server.heard, cmd, &Server::Request::cmd)); }

  std::string log, states, toasts;
  std::set<std::string> spinners;
  bool logined = false;
  // -1 until the first readable LOGIN_RESP, which none of the expected results can be mistaken
  // for.
  int result = -1;
  PlayerInfo player;
  // Declared before net, so that the client is destroyed first and the server outlives its link.
  Server server;
  MsgCenter net;
};

}  // namespace

TEST_F(Link, ANewAccountMakesItsRoleAndIsLetIn) {
  enter();
  EXPECT_EQ(player.account(), "ann");
  EXPECT_EQ(player.hero_id(), 2);
  EXPECT_EQ(player.last_login(), 0);
  // The first login comes from the callback given to connect(), and no link state is reported on
  // the way.
  EXPECT_EQ(states, "");
}

// The limit holds for each command by itself and not for all commands: the second ITEM_GET_LIST is
// dropped while the first is unanswered, but three GUIDE_SET in a row all go out. Once the answer
// is there, the same command may be sent again.
TEST_F(Link, OneRequestOfACommandIsOutAtATime) {
  enter();
  net.send(ITEM_GET_LIST);
  net.send(ITEM_GET_LIST);
  for (int i = 0; i < 3; ++i) net.send<GUIDE_SET>([](auto& guide) { guide.set_guide_id(1); });
  server.play(0.5);
  EXPECT_EQ(count(ITEM_GET_LIST), 1);
  EXPECT_EQ(count(GUIDE_SET), 3);
  net.send(ITEM_GET_LIST);
  server.play(0.5);
  EXPECT_EQ(count(ITEM_GET_LIST), 2);

  server.tell("lose ITEM_GET_LIST");  // late: the spinner from the second second on, until it is given up
  net.send(ITEM_GET_LIST);
  server.play(1);
  EXPECT_TRUE(spinners.empty());
  server.play(3);
  EXPECT_TRUE(spinners.contains("msg_control"));
  // A later question that is answered shows that the link works, so the lost request can be given
  // up. It was sent at 0, this one at 4, and at 11.5 seconds the spinner is gone.
  net.send<GET_SERVER_TIME>();
  server.play(7.5);
  EXPECT_TRUE(spinners.empty());
  net.send(ITEM_GET_LIST);
  server.play(0.5);
  // Two from before, the lost one and the new one: the server also records a request it was told
  // to lose.
  EXPECT_EQ(count(ITEM_GET_LIST), 4);

  server.tell("delay 12000");  // only an older question is answered: this one may still be under way
  net.send<GET_SERVER_TIME>();
  server.play(1.5);
  // With twelve seconds of delay, the time asked at 0 is answered at 12 and this list, asked at
  // 1.5, at 13.5. At 12.5 the list is eleven seconds old, but the only answer so far belongs to an
  // older question, so it still blocks its command. At 14 its own answer has come and the command
  // is free.
  net.send(ITEM_GET_LIST);
  server.play(11);
  EXPECT_FALSE(net.send(ITEM_GET_LIST));
  EXPECT_TRUE(spinners.contains("msg_control"));
  server.play(1.5);
  EXPECT_TRUE(net.send(ITEM_GET_LIST));
}

// Waiting has to be measured by time that has passed. By the device's clock the lost request would
// seem to lie an hour in the future and would block its command for that long.
TEST_F(Link, AClockThatIsSetBackHoldsNothingUp) {
  enter();
  server.tell("lose ITEM_GET_LIST");
  EXPECT_TRUE(net.send(ITEM_GET_LIST));
  stage::setClock(stage::deviceTime() - 3600);
  server.play(6);
  net.send<GET_SERVER_TIME>();
  server.play(5);
  EXPECT_TRUE(net.send(ITEM_GET_LIST)) << "the first one was given up after ten seconds";
  // The server answered only seconds ago, yet with the clock set back the check ends the link
  // instead of waiting for the hour to be made up.
  net.heartBeat();
  EXPECT_EQ(states, "closed ");
  // The clock is shared by the whole process, so later tests need it to follow real time again.
  stage::followClock();
}

TEST_F(Link, AWatchedRequestIsSentUntilItIsAnswered) {
  enter();
  server.tell("silence 12");
  net.send(ITEM_GET_LIST, "", MsgCenter::until_answered);
  server.play(5);
  // A watched request has a spinner of its own, named after the command, beside the common
  // "msg_control".
  EXPECT_TRUE(spinners.contains("msg_monitor_" + std::to_string(ITEM_GET_LIST)));
  server.play(20);  // a new link after ten seconds, and the login brings it up again
  // Only one copy gets into the server's record, and the empty spinner set shows that this one was
  // answered.
  EXPECT_EQ(count(ITEM_GET_LIST), 1);
  EXPECT_TRUE(logined);
  EXPECT_TRUE(spinners.empty());
}

// Both clients log in as the same account. Only net has the fixture's LOGIN_RESP listener, so a
// result of 2 can only be what the older device was told. The delay leaves it unaware for a while,
// and in that time it sends another request, which must not upset the newer link.
TEST_F(Link, OfTwoDevicesTheNewerStays) {
  enter();
  server.tell("delay 1000");
  net.send(ITEM_GET_LIST, "");
  MsgCenter newer;
  newer.connect("127.0.0.1", server.port(), [&] { newer.login("ann", 1, false); });
  server.play(0.5);
  net.send(PLAYER_FLAG_GET, "");  // it hasn't heard yet
  server.play(5);
  EXPECT_EQ(result, 2);
  EXPECT_TRUE(newer.isConnected());
  net.is_running = false;
}

// Two ways to lose a link: thirty seconds without a word, noticed by heartBeat(), and a packet
// with an impossible head, noticed at once. In both cases the client has to come back and log in
// without help.
TEST_F(Link, ASilentServerAndABadPacketLeadToANewLink) {
  enter();
  server.tell("silence 40");
  server.play(29);  // the clock knows only whole seconds
  net.heartBeat();
  EXPECT_EQ(states, "");
  server.play(2);
  net.heartBeat();
  EXPECT_EQ(states, "closed ");
  // The silence lasts 40 seconds and 31 have passed. These 15 reach second 46, which leaves time
  // for a new link and its login after the server speaks again.
  server.play(15);
  EXPECT_TRUE(logined);
  states.clear();
  // 9999 lies just below the lowest command that a client accepts.
  server.tell("garbage 9999 0");
  server.play(0.5);
  EXPECT_EQ(states, "closed ");
  EXPECT_FALSE(net.isConnected());
  server.play(1);
  EXPECT_EQ(states, "closed login ");
  EXPECT_TRUE(logined);
}

TEST_F(Link, TheServerRefusesWhatIsWrong) {
  enter();
  net.addListen(GUIDE_SET, this, [this](int, std::string_view body, int error) {
    // The number is noted before RESP adds its own toast, so the string shows both the code and
    // the text made from it: "1" and then the message.
    toasts += std::to_string(error);
    RESP<google::protobuf::Empty>(body, error);
  });
  net.send(GUIDE_SET, "\xff\xff");  // no message at all
  server.play(0.1);
  EXPECT_EQ(toasts, "1<R>the request doesn't parse");
  toasts.clear();
  server.tell("refuse GUIDE_SET 5");
  net.send(GUIDE_SET);
  server.play(0.1);
  // A code without a text of its own is shown through the general message, with the number filled
  // in.
  EXPECT_EQ(toasts, "5" + LANG("UNKNOW_ERROR", {{"code", 5}}));

  // The third argument is the sequence number. It may start anywhere, as 7 and then 8 shows, but
  // the same number twice ends the link. So does a single flipped bit, whether in the head or in
  // the last byte of the body.
  const auto good = packet::request(GUIDE_SET, 1, "");
  auto bad_head = good, bad_body = packet::request(GUIDE_SET, 1, "a");
  bad_head[3] ^= 1;
  bad_body.back() ^= 1;
  const struct {
    std::string bytes;
    bool stays;
  } cases[] = {{packet::request(GUIDE_SET, 7, "") + packet::request(GUIDE_SET, 8, ""), true}, {good + good, false}, {bad_head, false}, {bad_body, false}};
  for (const auto& [bytes, stays] : cases) {
    stage::Socket raw;
    // Without the huge retry times the socket could connect again after being dropped, and
    // isConnected() would hide the refusal.
    raw.setRetry(1e9f, 1e9f);
    raw.connect("127.0.0.1", server.port());
    server.play(0.1);
    raw.send(bytes);
    server.play(0.1);
    EXPECT_EQ(raw.isConnected(), stays);
  }
  // Built by hand, because net.login() would sign correctly. The wrong sign changes result from 0
  // to 2.
  net.send<LOGIN>([](auto& login) {
    login.set_account("ann");
    login.set_sign("0");
  });
  server.play(0.1);
  EXPECT_EQ(result, 2);
  // The 2 left by the bad sign serves as a marker: it must still stand after 1.5 seconds in the
  // queue, and the 6 must have replaced it after 2.5.
  server.tell("queue 2");
  server.tell("result 6");
  net.login("ann", 1, false);
  server.play(1.5);
  EXPECT_EQ(result, 2) << "still in the queue";
  server.play(1);
  EXPECT_EQ(result, 6);
}

TEST_F(Link, ChangesComeBeforeTheAnswerAndARefusalLeavesNone) {
  enter();
  server.tell("set money: 0");
  server.play(2);  // at meal times the kitchen rings as soon as somebody is there
  std::string order;
  // An exclamation mark stands for an error. Everything goes into one string, so a comparison
  // checks the order and also that none of the other commands listened to below came along.
  const auto note = [&](int cmd, std::string_view, int error) { order += GameCmd_pb::GameCmd_Name(GameCmd(cmd)) + (error ? "! " : " "); };
  for (const int cmd : {MONEY_CHANGE_NOTIFY, GET_INIT_MONEY, SALARY_PAY_NOTIFY, GUIDE_PAY_SALARY, ITEM_ADD_NOTIFY, ITEM_REMOVE_NOTIFY,
                        PLAYER_FLAG_CHANGE_NOTIFY, PLAYER_INFO_CHANGE_NOTIFY, POINT_CHANGE_NOTIFY, EMPLOYEE_CHANGE_NOTIFY, GET_INIT_EMPLOYEE})
    net.addListen(cmd, this, note);
  const auto say = [&](int cmd) {
    order.clear();
    net.send(cmd);
    server.play(0.1);
    return order;
  };
  EXPECT_EQ(say(GUIDE_PAY_SALARY), "GUIDE_PAY_SALARY! ") << "there is no money yet, and the notice is not sent either";
  EXPECT_EQ(say(GET_INIT_MONEY), "MONEY_CHANGE_NOTIFY GET_INIT_MONEY ");
  EXPECT_EQ(say(GET_INIT_MONEY), "GET_INIT_MONEY ") << "once for each account";
  // There is money now, so the same request that was refused above succeeds, and both notices
  // arrive ahead of the answer. The client thus knows the new state when its answer handler runs.
  EXPECT_EQ(say(GUIDE_PAY_SALARY), "SALARY_PAY_NOTIFY MONEY_CHANGE_NOTIFY GUIDE_PAY_SALARY ");
  EXPECT_EQ(say(GET_INIT_EMPLOYEE), "GET_INIT_EMPLOYEE ") << "he is there already";
  order.clear();
  // Somebody has to be tired, or the new level would have no employee to change and the second
  // notice would be missing.
  server.chosen->employees().mutable_list(0)->set_energy(5);
  server.tell("give 6 30");
  server.play(0.1);
  EXPECT_EQ(order, "PLAYER_INFO_CHANGE_NOTIFY EMPLOYEE_CHANGE_NOTIFY MONEY_CHANGE_NOTIFY POINT_CHANGE_NOTIFY ") << "the level, whom it wakes, the reward";
  EXPECT_EQ(server.chosen->info().level(), 3);
  order.clear();
  server.tell("give 22201 3");
  server.tell("take 22201 1");
  // Of the three given two are left, so five can't be taken, and only one ITEM_REMOVE_NOTIFY is
  // expected.
  server.tell("take 22201 5");
  server.tell("set event_id: 7");
  server.tell("push SALARY_PAY_NOTIFY salary: 5");
  server.play(0.1);
  EXPECT_EQ(order, "ITEM_ADD_NOTIFY ITEM_REMOVE_NOTIFY PLAYER_FLAG_CHANGE_NOTIFY SALARY_PAY_NOTIFY ");
}

// A point stands for 1000 money. With 500 in hand, a price of 600 lacks 100, which still costs a
// whole point, and 3499 lacks 2999, which costs two. 9000 lacks 8500, more than five points can
// cover, and then nothing is taken at all. Each case sets both amounts anew, so none depends on
// the one before.
TEST_F(Link, PointsPayForWhatIsMissing) {
  enter();
  const struct {
    int money, points;
    int64_t price;
    int left_money, left_points;
    const char* reply;
  } cases[] = {{500, 5, 400, 100, 5, "done"},
               {500, 5, 600, 0, 4, "done"},   // 0.1 points: one at least
               {500, 5, 3499, 0, 3, "done"},  // 2.999 points: rounded down
               {500, 5, 9000, 500, 5, "钻石不够"}};
  for (const auto& [money, points, price, left_money, left_points, reply] : cases) {
    server.tell(fmt::format("set money: {} point: {}", money, points));
    EXPECT_EQ(server.tell(fmt::format("take 1 {}", price)), reply);
    EXPECT_EQ(server.chosen->has(MONEY), left_money) << price;
    EXPECT_EQ(server.chosen->has(POINT), left_points) << price;
  }
  EXPECT_EQ(server.tell("take 51 1"), "世界币不够") << "points can't buy it";
}

TEST_F(Link, ANewRolesListsAreWellFormed) {
  enter();
  using enum GameCmd_pb::GameCmd;
  const struct {
    // rows is the expected length of the answer's "list" field; -1 only asks that the answer can
    // be read.
    int cmd, rows;
  } lists[] = {{ITEM_GET_LIST, 1},       {PLAYER_FLAG_GET, -1},  {EMPLOYEE_LIST, 2},         {DEVELOP_LIST, 0},     {SALE_LIST, 0},
               {COMPANY_LIST, 1},        {MISSION_GET_LIST, 0},  {GUIDE_LIST, 37},           {CEO_INFO, -1},        {BUILDING_LIST, 8},
               {MAKE_LIST, 0},           {ACHIEVEMENT_LIST, 40}, {SCOPE_INFO_LIST, 9},       {STALL_LIST, 0},       {PASS_MAP_INFO_LIST, 11},
               {DEV_MATCH_INFO_LIST, 0}, {FRIEND_LIST, 0},       {HACK_INFO_LIST, 3},        {NOTICE_INFO_LIST, 3}, {PAPA_MISSION_LIST, 1},
               {DEVELOP_TIPS_LIST, 0},   {LEAGUE_GET_INFO, -1},  {LEAGUE_GET_MEMBER_LIST, 0}};
  for (const auto& [cmd, rows] : lists) {
    const auto* type = commandRow(cmd)->answer;
    // The command table names the answer's type only at run time, so the message is made from its
    // descriptor. New() hands over ownership, hence the unique_ptr.
    const std::unique_ptr<google::protobuf::Message> answer(google::protobuf::MessageFactory::generated_factory()->GetPrototype(type)->New());
    bool heard = false;
    net.addListen(cmd, this, [&](int, std::string_view body, int error) { heard = readAnswer(*answer, body, error); });
    Base_pb::Int64ID id;
    id.set_id(player.account_id());
    // This list is asked for by account id; the others get an empty body.
    net.send(cmd, cmd == HACK_INFO_LIST ? id.SerializeAsString() : "");
    server.play(0.02);
    EXPECT_TRUE(heard) << commandRow(cmd)->name;
    if (rows >= 0) EXPECT_EQ(answer->GetReflection()->FieldSize(*answer, type->FindFieldByName("list")), rows) << commandRow(cmd)->name;
  }
  EXPECT_EQ(log.find("nothing serves"), log.npos);
}

// The notice comes over the first link and the LOGIN_RESP over the next one, both while delivery
// is paused. Nothing may be heard until resume(), and then both come in the order of arrival.
TEST_F(Link, APayDayThatWaitsForTheNextSceneOutlivesItsLink) {
  enter();
  std::string order;
  for (const int cmd : {SALARY_PAY_NOTIFY, LOGIN_RESP})
    net.addListen(cmd, &order, [&](int id, std::string_view, int) { order += GameCmd_pb::GameCmd_Name(GameCmd(id)) + " "; });
  // pause() returns a number, and resume() needs that same number to end this pause.
  const int change = net::pause();
  server.tell("push SALARY_PAY_NOTIFY salary: 5");
  server.play(0.1);
  server.tell("cut");
  server.play(3);
  EXPECT_EQ(order, "");
  net::resume(change);
  EXPECT_EQ(order, "SALARY_PAY_NOTIFY LOGIN_RESP ");
}

// The first packet's listener leaves the account, as a logout would, and pauses delivery. The
// second packet is already on its way and belongs to the old account. A listener for exactly that
// command is registered after the reset, so if the packet survived, "old news " would appear on
// resume.
TEST_F(Link, WhatWaitsForTheNextSceneGoesWithItsAccount) {
  enter();
  std::string order;
  int change = 0;
  net.addListen(SALARY_PAY_NOTIFY, &order, [&](int, std::string_view, int) {
    net.is_running = false;
    net.disconnect();
    net.reset();
    net.addListen(GameCmd_pb::SYSTEM_NOTIFY, &order, [&](int, std::string_view, int) { order += "old news "; });
    change = net::pause();
  });
  server.tell("push SALARY_PAY_NOTIFY salary: 5");
  server.tell("push SYSTEM_NOTIFY msg: 'late'");
  server.play(0.1);
  net::resume(change);
  EXPECT_EQ(order, "");
}

// The money and the fame change while the client is cut off. It comes back by itself, and the
// notices must follow the login answer, because only then is there a player to apply them to.
TEST_F(Link, AFinishedTimerIsHeardByWhoComesBack) {
  enter();
  server.tell("cut");
  server.tell("give 1 500");
  server.tell("set fame: 7");
  std::string order;
  for (const int cmd : {MONEY_CHANGE_NOTIFY, PLAYER_INFO_CHANGE_NOTIFY, LOGIN_RESP})
    net.addListen(cmd, &order, [&](int id, std::string_view, int) { order += GameCmd_pb::GameCmd_Name(GameCmd(id)) + " "; });
  server.play(3);
  EXPECT_EQ(order, "LOGIN_RESP MONEY_CHANGE_NOTIFY PLAYER_INFO_CHANGE_NOTIFY ");
}

TEST_F(Link, WritesDownItsPacketsWithoutSecrets) {
  const auto file = (std::filesystem::temp_directory_path() / fmt::format("packets{}", getpid())).string();
  const std::string option = "--log-packets";
  // linkOption() takes arguments in the form main() gets them. The strings stay in named variables
  // so that the pointers remain valid during the call.
  char* options[] = {const_cast<char*>(option.c_str()), const_cast<char*>(file.c_str())};
  int at = 0;
  ASSERT_TRUE(linkOption(2, options, at));
  // Set before enter(), so that the very first login, request 1, carries a token that must not
  // appear in the file.
  net.login_token = "tok1";
  enter();
  // The hook is static: clearing it ends the writing before the file is read, and keeps later
  // tests out of it.
  MsgCenter::onPacket = nullptr;
  std::ifstream in(file);
  const std::string text(std::istreambuf_iterator(in), {});
  EXPECT_NE(text.find("request 1 LOGIN Login\naccount: \"ann\""), text.npos) << text;
  EXPECT_NE(text.find("answer LOGIN_RESP LoginResp"), text.npos);
  EXPECT_EQ(text.find("tok1"), text.npos);
  EXPECT_EQ(text.find("sign:"), text.npos);
  std::filesystem::remove(file);
}

TEST(WebService, AnswersWhoSignsAndWhatItIsTold) {
  stage::onLog = [](std::string_view) {};
  Server server;
  const auto ask = [&](const std::string& path, std::vector<std::pair<std::string, std::string>> form = {}) {
    // "nothing" is no valid JSON, so if no answer comes, parse() throws instead of letting a check
    // pass. A failed request gives its status, which parses as a plain number such as 404.
    std::string body = "nothing";
    stage::fetch({.url = server.url() + "/api/v1/" + path, .form = std::move(form)},
                 [&](const stage::WebAnswer& answer) { body = answer.good() ? answer.body : std::to_string(answer.status); });
    server.play(0.1);
    return nlohmann::json::parse(body);
  };
  const auto type = std::to_string(Config().channel.at("Inside"));
  // The signature is the md5 of channel, channel key and timestamp in this order. The timestamp
  // must be the same 1000 that the requests send.
  const auto sign = md5(type + keys().channel.at("Inside") + "1000");
  EXPECT_EQ(ask("test"), nlohmann::json({{"code", 0}, {"msg", "ok"}}));
  EXPECT_EQ(ask("nowhere"), 404);
  EXPECT_EQ(ask("server/bigzone?channel=" + type + "&timestamp=1000&sign=wrong").at("code"), 1);
  EXPECT_EQ(ask("server/select_zone?bigzone=2&channel=" + type + "&timestamp=1000&sign=" + sign).at("port"), server.port());
  // The characters & and = separate form fields, and the space and the umlaut need encoding, so
  // the account only comes back whole if both sides agree on it.
  EXPECT_EQ(ask("user/reg", {{"account", "a&b=1 ü"}, {"channel", type}, {"timestamp", "1000"}, {"sign", sign}}).at("account"), "a&b=1 ü");
  // Prepared answers are used up one at a time, in the order they were given.
  server.tell(R"(web user/reg {"code": 201})");
  server.tell("web user/reg 500");
  EXPECT_EQ(ask("user/reg").at("code"), 201);
  EXPECT_EQ(ask("user/reg"), 500);
}

// The slash, the line break and the equals sign in the name would spoil a careless file name or
// text format. The first server ends with its block, so the second one can only know the account
// from the folder: the 50000 of a new role plus the 77 given.
TEST(Server, KeepsItsAccountsThroughAKill) {
  const auto folder = std::filesystem::temp_directory_path() / fmt::format("server{}", getpid());
  stage::onLog = [](std::string_view) {};
  {
    Server server({.folder = folder.string()});
    server.act([&] {
      server.player("a/b \n=", 3).create(2);
      server.player("a/b \n=", 3).give(MONEY, 77);
    });
  }
  Server server({.folder = folder.string()});
  EXPECT_EQ(server.player("a/b \n=", 3).has(MONEY), 50077);
  EXPECT_GT(server.player("a/b \n=", 3).see<GuideStatusList>().list_size(), 0);
  EXPECT_EQ(server.robots().size(), 18u);
  std::filesystem::remove_all(folder);
}
