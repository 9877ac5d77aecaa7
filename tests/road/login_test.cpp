// From the title to the company, for new and for known players, and back to the button after every fault.
#include "app/net/commands/login.h"

#include <SDL2/SDL_keycode.h>

#include <fstream>

#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/pop.h"
#include "app/net/commands/commerce.h"
#include "app/net/packet.h"
#include "app/sdk/platform.h"
#include "app/system/file.h"
#include "app/system/profile.h"
#include "road/walk.h"
#include "stage/clock.h"
#include "stage/list.h"
#include "stage/sound.h"

namespace {

// Walks from the title to the company against the test server, which is told to refuse, delay, cut
// or fall silent on the way. signIn() starts the game and stops at the page with the login button,
// so a test can prepare the server before it taps. What the player reads comes from told(), and
// what the client sent from the server's list of requests. The later tests break the link of a
// running game and watch it come back, or see the player led to the title again.
struct LoginRoad : Walk {
  // The app outlives the fixture, so whatever isn't put back here would still stand in the next
  // test: a running game, a link, the data of this player, or a pop-up.
  ~LoginRoad() override {
    app.net.is_running = false;
    app.net.disconnect();
    global.renew();  // nobody of this test hears what is said in the next
    helper::pop::clear();
  }
  void signIn(std::string_view account) {
    start();
    fillIn(account);
  }
  // Apart from signIn(), because a second account is typed without starting the game again. The
  // first pause lets the page come, the last one lets the zone arrive.
  void fillIn(std::string_view account) {
    play(1.1);
    type("input_account", account);
    tap("btn_ok");
    play(1.5);
  }
  // Plays half a second at each call, so asking also moves the game on.
  bool inCompany() {
    play(0.5);
    return app.getCurSceneName() == "MainScene";
  }
  // What the toasts and a question on the screen say.
  std::string told() {
    // Each toast ends with a line break and the question does not: a toast A and a question B give
    // "A", a break, and "B". That is why tests that expect a single toast add a break to its text.
    std::string all;
    if (const auto toasts = stage::overlay().find("msg_container"))
      for (const auto& toast : toasts->children()) all += richOf(static_cast<stage::Label&>(*toast->children().at(0))) + "\n";
    return shows("_messagebox_") ? all + read("_messagebox_/img_bg/text_title") : all;
  }
  // Waits up to 28 * 0.5 = 14 seconds for the button, and returns what was said meanwhile. The tap
  // before it must have disabled the button, or the loop ends at once.
  std::string backAtTheButton() {
    std::string all = told();
    for (int i = 0; i < 28 && !node<stage::Button>("btn_login")->enabled(); ++i) {
      play(0.5);
      // Toasts fade before the button is back, so the text is remembered. Strings compare by the
      // alphabet and an empty one is the least, so nothing said later can wipe out what was read.
      all = std::max(all, told());
    }
    EXPECT_TRUE(node<stage::Button>("btn_login")->enabled());
    EXPECT_FALSE(shows("_waiting_"));
    return all;
  }
  // Counts since server.heard was last cleared, not since the last login.
  int asked(int cmd) { return int(std::ranges::count(server.heard, cmd, &Server::Request::cmd)); }
};

}  // namespace

TEST_F(LoginRoad, ANewPlayerGetsARoleAndAKnownOneDoesNot) {
  signIn("mia");
  EXPECT_EQ(read("label_zone"), "午休一区");
  picture("login_zone");
  tap("btn_login");
  ASSERT_TRUE(inCompany());
  EXPECT_EQ(asked(CREATE_PLAYER), 1);
  EXPECT_EQ(global->player.account(), "mia");
  EXPECT_TRUE(global->comm.logined && app.net.is_running);
  global->toggleAccount();
  // Cleared so that the count at the end is of the second login alone, which must not create the
  // player again.
  server.heard.clear();

  play(1.1);
  EXPECT_EQ(read("input_account"), "mia");
  tap("input_account");
  // Return in the account field opens the password while that is empty. Later, with both filled,
  // the same key sends them, and no btn_ok is needed.
  stage::typedKeys(SDLK_RETURN);
  EXPECT_TRUE(node<stage::Edit>("input_pass")->isOpen());
  type("input_pass", "hunter2");
  // No single character of the password may be seen: find_first_of() looks for any one of them,
  // not for the whole word.
  for (const auto& part : node("input_pass")->children())
    if (const auto* shown = dynamic_cast<stage::Label*>(part.get())) EXPECT_EQ(shown->text().find_first_of("hunter2"), std::string::npos);
  tap("input_account");
  stage::typedKeys(SDLK_RETURN);
  play(2.1);
  // Every answer is so slow that the login is still under way after 17 seconds. The waiting sign
  // has to cover the page for all that time.
  server.tell("delay 900");
  tap("btn_login");
  play(17);
  EXPECT_TRUE(shows("_waiting_")) << "another zone could be chosen on the way in";
  server.tell("delay 0");
  play(1);
  ASSERT_TRUE(inCompany());
  EXPECT_EQ(asked(CREATE_PLAYER), 0);
}

TEST_F(LoginRoad, AMistypedAccountIsTypedAgain) {
  // Off before the title comes up, as what is tested is that the title begins no music. The
  // setting is put back right after the check.
  app.profile.setMusicOn(false);
  stage::sound::stop();
  signIn("mai");
  EXPECT_FALSE(stage::sound::playing());
  app.profile.setMusicOn(true);
  EXPECT_EQ(read("label_account"), "mai");
  tap("btn_account");
  play(1);
  EXPECT_FALSE(shows("btn_login"));
  // The account page is open again and btn_login gone, so only the fields are filled in; the game
  // isn't started a second time.
  fillIn("ami");
  tap("btn_login");
  ASSERT_TRUE(inCompany());
  EXPECT_EQ(global->player.account(), "ami");
}

// Each row is told to the server. Within 15 seconds the player reads why, where there is something to say, and the button works again.
TEST_F(LoginRoad, EveryFaultLeadsBackToTheButton) {
  const std::string offline = LANG("NETWORK_ERROR");
  // What the server is told, and what the player must read. An empty text means that nothing may
  // be said. Where the web service sends both msg and remark, msg wins, as in "Full today". The
  // last row needs an account without a role, so no row before it may get into the company.
  const std::pair<std::string, std::string> faults[] = {
      {"web server/select_zone 500", LANG("HTTP_ERROR", {{"code", 500}})},
      {"web server/select_zone \"<html>\"", offline},
      {"web server/select_zone {\"code\": 0}", offline},
      {"web server/select_zone {\"code\": 1, \"msg\": \"Come back tomorrow\"}", "Come back tomorrow"},
      {"web server/select_zone {\"code\": 0, \"msg\": \"\", \"remark\": \"We are painting\"}", "We are painting"},
      {"web server/select_zone {\"code\": 1, \"msg\": \"Full today\", \"remark\": \"We are painting\"}", "Full today"},
      {"close 60", offline},
      {"silence 60", offline},
      {"refuse CHECK_HAS_PLAYER 1", LANG("SERVER_NOT_OPEN")},
      {"refuse CHECK_HAS_PLAYER 2", LANG("SERVER_BUSY")},
      {"refuse CHECK_HAS_PLAYER 9 Not you", "Not you"},
      {"refuse LOGIN 2", ""},
      {"result 2", LANG("VERIFY_FAIL")},
      {"result 3", LANG("VERIFY_FAIL")},
      {"result 5", LANG("VERIFY_FAIL")},
      {"result 6", LANG("SERVER_BUSY")},
      {"result 7", LANG("LOGIN_FORBIDDEN")},
      {"refuse CREATE_PLAYER 9 No more founders", "No more founders"},
  };
  signIn("bob");
  for (const auto& [order, says] : faults) {
    SCOPED_TRACE(order);
    // The server answers "done" to an order it knows, so a mistyped row fails here and not as a
    // missing message.
    ASSERT_EQ(server.tell(order), "done");
    tap("btn_login");
    const std::string read = backAtTheButton();
    if (says.empty())
      EXPECT_EQ(read, "");
    else
      EXPECT_NE(read.find(says), read.npos) << read;
    // A question lies over the page and has to be answered before the button can be tapped for the
    // next row.
    if (shows("_messagebox_")) {
      tap("btn_1");
      play(0.6);
    }
    // These two last for the seconds they are given, 60 here, and would spoil the next row. The
    // other faults are not taken back.
    for (const auto end : {"close 0", "silence 0"}) server.tell(end);
    helper::pop::clear();
  }
  tap("btn_login");
  EXPECT_TRUE(inCompany());
}

TEST_F(LoginRoad, ALinkThatIsCutAtAnyStepCostsOneTap) {
  signIn("eve");
  std::vector<size_t> packets;  // up to the last list
  // Notes the size of each packet that arrives, up to and including the reply with the member
  // list: the size is stored before the flag is set. The hook holds a reference to packets, so it
  // is removed as soon as the company is reached.
  MsgCenter::onPacket = [&, all = false](bool sent, std::string_view bytes) mutable {
    if (!sent && !all) packets.push_back(bytes.size());
    all |= !sent && packet::reply(bytes).cmd == LEAGUE_GET_MEMBER_LIST;
  };
  tap("btn_login");
  ASSERT_TRUE(inCompany());
  MsgCenter::onPacket = {};
  // Makes sure that the login was really recorded, since a short list would leave few steps to
  // cut.
  ASSERT_GT(packets.size(), 25u);
  // Takes out the second and third packets, which came only with the creation of the role. The
  // sizes must match those of a later login, or the cuts would fall in the wrong places.
  packets.erase(packets.begin() + 1, packets.begin() + 3);  // the role is there now
  global->toggleAccount();
  play(1.5);
  tap("btn_ok");
  play(1.5);
  size_t before = 0;
  for (const size_t packet : packets) {
    // The middle of each packet, counted from the start of the link: sizes of 40 and 100 give cuts
    // at 20 and at 40 + 50 = 90. A cut is never at 0.
    const size_t cut = std::max<size_t>(1, before + packet / 2);
    SCOPED_TRACE(cut);
    server.tell("cut " + std::to_string(cut));
    tap("btn_login");
    // The whole text is compared, so the trouble must be told exactly once at each cut.
    EXPECT_EQ(backAtTheButton(), LANG("NETWORK_ERROR") + "\n");
    helper::pop::clear();
    before += packet;
  }
  tap("btn_login");
  EXPECT_TRUE(inCompany());
}

TEST_F(LoginRoad, OnceTheWebServiceIsBackAZoneCanBeChosen) {
  const std::string dead = "http://127.0.0.1:1";
  constexpr int unreachable = 7;
  signIn("dan");
  // Changed only after the first page has got its zone, so that the failure comes at the login
  // itself.
  helper::http::setAddresses({dead});
  tap("btn_login");
  EXPECT_NE(backAtTheButton().find(LANG("HTTP_ERROR", {{"code", unreachable}})), std::string::npos);
  tap("btn_account");  // another player, who doesn't get the zone of the one before
  fillIn("dot");
  tap("btn_login");
  EXPECT_NE(told().find(LANG("SELECT_ZONE_FIRST")), std::string::npos);
  // The dead address stays first, so the zones can come only if the client goes on to the second.
  helper::http::setAddresses({dead, server.url()});  // the second one is there
  tap("img_zone");
  play(1);
  tapAt(node<stage::List>("scroll_zone")->items().back()->worldCentre());
  play(1);
  EXPECT_NE(read("label_zone"), "");
  tap("btn_login");
  EXPECT_TRUE(inCompany());
}

// On a phone the web service knows the player under another name, and gives him a token.
TEST_F(LoginRoad, APhoneRegistersUntilItIsHeardAndKeepsItsSecrets) {
  std::string log;
  // The log is gathered to be searched for the token at the end. The hook refers to a local
  // string, so the old one must be put back before the test returns.
  const auto before = std::exchange(stage::onLog, [&](std::string_view line) { log += line; });
  helper::platform::play("android");
  // Six answers that are used one after another. The first gives "Full house", and the five taps
  // on the question below use up the other five, of which only the last lets the player in. Adding
  // an answer means adding a round.
  for (const auto order : {"{\"code\": 1, \"msg\": \"Full house\"}", "500", "\"<html>\"", "{\"code\": 77, \"msg\": \"\"}", "{\"code\": 201, \"msg\": \"\"}",
                           "{\"code\": 0, \"msg\": \"ok\", \"account\": \"7_zoe_b\", \"token\": \"t0ken\"}"})
    server.tell(std::string("web user/reg ") + order);
  auto& phone = static_cast<PlayedPhone&>(*helper::platform::bridge());
  // Without a network the client must not ask at all, or the first of the prepared answers would
  // be spent here.
  phone.answers["cpp_isOnline"] = "false";
  // The name holds characters that have a meaning in a web address, so it must be sent in a form
  // that doesn't add a parameter.
  signIn("zoe&channel=1");
  EXPECT_NE(told().find(LANG("NETWORK_INVALID")), std::string::npos);
  phone.answers.clear();
  tap("btn_ok");
  play(1.5);
  EXPECT_NE(told().find("Full house"), std::string::npos);
  server.tell("web update/version {\"code\": 0, \"msg\": \"\"}");  // there is none after all
  for (int asked = 0; asked < 5; ++asked) {
    EXPECT_EQ(read("_messagebox_/img_bg/text_title"), LANG("RELOGIN_WEB"));
    tap("btn_1");
    play(1);
  }
  play(1);
  tap("btn_login");
  EXPECT_TRUE(inCompany());
  // The game goes by the name from the web service, while the page remembers it without the number
  // in front. The token is held in memory only.
  EXPECT_EQ(global->player.account(), "7_zoe_b");
  EXPECT_EQ(app.profile.getLastAccount(), "zoe_b");
  EXPECT_EQ(app.net.login_token, "t0ken");
  EXPECT_EQ(log.find("t0ken"), log.npos);
  std::ifstream file(helper::file::writablePath() + "settings");
  const std::string stored(std::istreambuf_iterator(file), {});
  // That the name is found shows that the settings were written and read; otherwise the missing
  // token would prove nothing.
  EXPECT_NE(stored.find("zoe"), stored.npos);
  EXPECT_EQ(stored.find("t0ken"), stored.npos);
  // The platform, the token and the log belong to the whole program, so the next test would
  // inherit them.
  helper::platform::play("windows");
  app.net.login_token.clear();
  stage::onLog = before;
}

TEST_F(LoginRoad, TheQueueIsLeftAndEnteredAgain) {
  signIn("kim");
  // One second after joining at 9 the place shown is 8, so the label follows the queue.
  server.tell("queue 9");
  tap("btn_login");
  play(1);
  EXPECT_NE(read("label_msg").find('8'), std::string::npos);
  picture("login_queue");
  tap("btn_cancel");
  EXPECT_FALSE(shows("_login_queue_layer"));
  // The wait in the queue must not count as a step that takes too long: after 18 seconds the layer
  // still stands, and after three more the player is in.
  server.tell("queue 20");  // longer than any step may take
  tap("btn_login");
  play(18);
  EXPECT_TRUE(shows("_login_queue_layer"));
  play(3);
  EXPECT_TRUE(inCompany());
}

TEST_F(LoginRoad, ALinkThatIsCutInTheQueueNeverLogsTheOldAccountIn) {
  signIn("old_ann");
  tap("btn_login");
  ASSERT_TRUE(inCompany());
  global->toggleAccount();
  fillIn("new_ben");
  server.tell("queue 60");
  tap("btn_login");
  play(2);
  // Cleared before the cut, so that a LOGIN sent by itself in the next 30 seconds would be seen. A
  // link comes back by itself only in a running game, and here the old account could be the one it
  // logs in.
  server.heard.clear();
  server.tell("cut");
  play(1);
  EXPECT_EQ(told(), LANG("NETWORK_ERROR") + "\n");
  play(30);
  EXPECT_EQ(asked(LOGIN), 0);
  EXPECT_FALSE(shows("_net_status_node_"));
  tap("btn_login");
  ASSERT_TRUE(inCompany());
  EXPECT_EQ(global->player.account(), "new_ben");
}

TEST_F(LoginRoad, InTheGameTheLinkComesBackByItself) {
  // Set before the login, to fit the times below. The last line of the test puts back both this
  // and the value that the net keeps.
  app.config.game.HEARTBEAT_TIME = 20;
  signIn("cid");
  tap("btn_login");
  ASSERT_TRUE(inCompany());
  // Looks every tenth of a second, 60 times, because the messages follow one another and each
  // stands only for a while.
  const auto says = [this](std::string_view key) {  // within six seconds
    for (int i = 0; i < 60; ++i, play(0.1))
      if (shows("_net_status_node_") && read("_net_status_node_/_netstatus_/img_bg/Text_2") == LANG(key)) return true;
    return false;
  };
  server.tell("close 5");
  EXPECT_TRUE(says("NET_RECONNECT"));
  EXPECT_TRUE(says("NET_FAILURE"));
  picture("net_status");
  // Changed on the server while the link is down, so level 7 can reach the client only with the
  // new login.
  server.tell("set level: 7");  // while he is away
  server.tell("refuse LOGIN 3");
  EXPECT_TRUE(says("SERVER_NOT_OPEN"));
  server.tell("result 6");  // full
  EXPECT_TRUE(says("SERVER_BUSY"));
  play(1);
  EXPECT_FALSE(shows("_net_status_node_"));
  EXPECT_TRUE(global->comm.logined);
  EXPECT_EQ(global->player.level(), 7);

  // Nothing closes the link here; the client has to notice by itself that no answer comes. The 35
  // seconds are within the silence, and the 20 after the change of scene lead beyond its end.
  server.tell("silence 40");  // the link stands, and nobody answers
  play(35);
  EXPECT_TRUE(shows("_net_status_node_"));
  app.enterScene("MainScene");  // the pop-up goes with its scene, the trouble doesn't
  play(20);
  EXPECT_FALSE(shows("_net_status_node_"));
  EXPECT_TRUE(global->comm.logined);

  // The later tries have to wait longer than the first, or none would ever live to see an answer.
  server.tell("delay 4000");  // slower than a first try is patient
  server.tell("cut");
  play(25);
  EXPECT_FALSE(shows("_net_status_node_"));
  EXPECT_TRUE(global->comm.logined);
  server.tell("delay 0");

  // Unlike a full or closed server, a refused account isn't tried again: the player is back at the
  // title within three seconds.
  server.tell("result 5");  // the account is no longer let in
  server.tell("cut");
  play(3);
  EXPECT_EQ(app.getCurSceneName(), "LoginScene");
  app.net.heartbeat_time = app.config.game.HEARTBEAT_TIME = 30;
}

TEST_F(LoginRoad, ALineThatTakesLongForALongListIsNotCut) {
  signIn("worstann");
  tap("btn_login");
  ASSERT_TRUE(inCompany());
  server.tell("slow 700");
  server.tell("cut");
  play(60);
  EXPECT_FALSE(shows("_net_status_node_"));
  EXPECT_TRUE(global->comm.logined);
  // The first login is counted too, so at most two tries may follow the cut. More would mean that
  // a slow list was taken for a dead link and cut off again.
  EXPECT_LE(asked(LOGIN), 3);
  server.tell("slow 0");
}

// The phone sleeps: no frame passes, and the world goes on.
TEST_F(LoginRoad, WhoWakesUpKnowsHowLateItIs) {
  signIn("rip");
  tap("btn_login");
  ASSERT_TRUE(inCompany());
  // Sets the clock ahead without playing a frame, as on a device that sleeps. Only then do 1.5
  // seconds pass, in which the client has to catch up.
  const auto sleep = [this](int64_t seconds) {
    stage::setClock(stage::deviceTime() + seconds);
    play(1.5);
  };
  // Short and longer naps must leave the player in the game, with his idea of the server's time
  // less than about two seconds off.
  for (const int64_t nap : {10, 100}) {
    sleep(nap);
    EXPECT_NEAR(double(global->comm.server_time), double(server.now()), 2) << nap;
    EXPECT_FALSE(shows("_net_status_node_"));
  }
  // After a whole day the game isn't resumed: he is at the title, and reads why.
  sleep(86400);
  EXPECT_EQ(app.getCurSceneName(), "LoginScene");
  EXPECT_NE(told().find(LANG("AWAY_TOO_LONG")), std::string::npos);
  // The clock is shared by all tests and would otherwise stay a day ahead.
  stage::followClock();
}
