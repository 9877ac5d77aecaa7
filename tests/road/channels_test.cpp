// Every distribution channel's SDK on a played phone: what is asked of it, and what its word leads to.
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/pop.h"
#include "app/net/commands/promotion.h"
#include "app/sdk/native.h"
#include "app/sdk/platform.h"
#include "app/sdk/sdk.h"
#include "app/system/profile.h"
#include "app/system/upward.h"
#include "road/walk.h"
#include "server/log_in.h"

using nlohmann::json;

namespace {

using Calls = std::vector<std::string>;

// Stands in for the shop window. It registers itself in open for as long as it lives, so a test
// needs one before it sends an order, and two at a time would overwrite each other.
struct Till final : ChargeDesk {
  Till() {
    open = this;
    // Channel 000015 sells this item under a name of its own, wren.60. Elsewhere the product goes
    // by its recharge id, 6. The Varo test orders it both ways.
    value = {.recharge_id = 6, .price = 30, .name = "Sixty diamonds", .desc1 = "And six more", .channel = {{"000015", "wren.60"}}};
  }
  ~Till() { open = nullptr; }
  // Results are appended as [code,message,info] without a separator, so a payment reported twice
  // would spoil the comparison just as a wrong one would.
  void onResult(const json& code, const json& message, const json& info) override { results += json::array({code, message, info}).dump(); }
  std::string results;
};

// Stands in for the login screen while it lives. The account that the SDK reports lands in given,
// and the same string is handed back when the original account is asked for.
struct Desk final : LoginDesk {
  Desk() { app.login_desk = this; }
  ~Desk() { app.login_desk = nullptr; }
  stage::Node& scene() override { return *stage::running(); }
  void sdkAccount(const std::string& account) override { given = account; }
  const std::string& originalAccount() const override { return given; }
  std::string given;
};

struct Channels : Walk {
  Channels() {
    startBehindTheDoor();
    // Being sent back to the login is merely counted here, so the test goes on with the same
    // player and can check how often it happened.
    upward::toggleAccount = [this] { ++left; };
  }
  ~Channels() override {
    // The counting function holds a pointer to this fixture, so it has to be replaced before the
    // fixture is gone. The rest of the destructor resets what the tests leave behind in global
    // objects: connection, token, account, zone, pop-ups, platform and SDK.
    upward::toggleAccount = [] {
      if (global) global->toggleAccount();
    };
    app.net.is_running = false;
    app.net.disconnect();
    app.net.login_token.clear();
    app.original_account.clear();
    app.zone_name.clear();
    global.renew();
    helper::pop::clear();
    helper::platform::play("windows");
    helper::platform::setSdkFile("");
    helper::setSdkPlatform();
  }
  // The cast is unchecked: the bridge must be a PlayedPhone at this moment, which begin()
  // arranges.
  PlayedPhone& phone() { return static_cast<PlayedPhone&>(*helper::platform::bridge()); }
  // Hands over the recorded calls and leaves the list empty, so two checks never see the same
  // call. Calling it without using the result throws away what has gathered.
  Calls asked() { return std::exchange(phone().calls, {}); }  // since the last time

  // A build of this channel starts.
  void begin(const std::string& adapter, const char* platform = "android") {
    // The phone and its answers must be in place before setSdkPlatform, because an adapter may
    // call the phone as soon as it starts. The assignment to answers also drops whatever had been
    // set before.
    helper::platform::play(platform);
    phone().answers = {{"getChannelId", "111548"}};
    helper::platform::setSdkFile(adapter);
    helper::setSdkPlatform();
  }
  void enterGame() {
    global.renew();
    auto& me = global->player.getPlayerInfo();
    // Larger than 32 bits can hold, whose unsigned limit is 4294967295, so an id cut short on its
    // way to an SDK would show in the expected calls.
    me.set_account_id(7000000001);
    me.set_name("Star Studio");
    me.set_level(12);
    me.set_point(88);
    me.set_vip(2);
    me.set_server_id(3);
    me.set_money(5000);
    me.set_league_id(0);
    me.set_league_name("");
    me.set_create_time(1500000000);
    app.zone_name = "Lunch Zone";
    app.original_account = "ann";
    // Calls made up to here belong to the start of the build; the tests want to see just what
    // their own events cause.
    asked();
  }
  int left = 0;  // how often the player was sent back to the login
};

// One row of the table below. The test unpacks it by position, so a field added or moved here must
// be added or moved in the loop as well.
struct Channel {
  const char *adapter, *platform;
  Calls starts, asks;           // when the build starts, and when its login screen opens
  std::string method;           // whoever waits there is told of the account
  json account;                 // in the SDK's own form
  Calls entered;                // after the accepted login of a new role
  std::string token = "t0ken";  // what the login keeps
};

}  // namespace

TEST_F(Channels, EachStartsItsSdkLogsInAndReportsTheRole) {
  const std::string statistics = R"(GameActivity.biSDKLogin(["7000000001",3,12,"Star Studio"]))";
  // The keys stand in alphabetical order because nlohmann::json sorts the members of an object,
  // not because of the order in which an adapter sets them.
  const std::string role = R"(({"roleId":"7000000001","roleLevel":12,"roleName":"Star Studio","serverId":3}))";
  const Channel channels[] = {
      {"_mirn_iossdk",
       "ios",
       {},
       {"SDKHelper.doLogin({})"},
       "doLogin",
       {{"account", "t0ken"}},
       {"SDKHelper.doLoginServer" + role, "SDKHelper.doCreateRole" + role},
       ""},
      {"_sorel_androidsdk", "android", {"GameActivity.initSorel([])"}, {"GameActivity.sorelinLogin([])"}, "sorelinLogin", "t0ken", {statistics}},
      {"_qob_androidsdk",
       "android",
       {"GameActivity.qob_init_my([])"},
       {"GameActivity.qobLogin([])"},
       "qobLogin",
       "t0ken",
       {R"(GameActivity.dataUpload([3,"7000000001","Star Studio","12","88","2","无","3","Lunch Zone"]))", statistics}},
      {"tarvel_sdk", "android", {}, {"GameActivity.tarvelLogin([])"}, "tarvelLogin", "t0ken", {statistics}},
      {"relay_sdk", "android", {}, {"native.relay_login([])"}, "", "t0ken", {}},
  };
  for (const auto& [adapter, platform, starts, asks, method, account, entered, token] : channels) {
    SCOPED_TRACE(adapter);
    begin(adapter, platform);
    // The list is emptied at each stage, so the calls at the start, at the login and after it are
    // compared separately.
    EXPECT_EQ(asked(), starts);
    Desk desk;
    helper::sdk().login(desk);
    EXPECT_EQ(asked(), asks);
    // An SDK without a method name reports through the common native callback. The others get the
    // account through the first callback that they registered with their login call, so at() also
    // fails if there was none.
    if (method.empty())
      native::call("SDKNativeCallback", {"sdkLoginBack", account});
    else
      phone().backs.at(method).front()(account);
    // The desk hears of the same account from each SDK, whether it came as plain text or as an
    // object. What differs is the token: the iOS channel keeps none.
    EXPECT_EQ(desk.given, "t0ken");
    EXPECT_EQ(app.net.login_token, token);
    enterGame();
    helper::sdk().onLoginResp(desk, 0);
    EXPECT_EQ(asked(), entered);
    // Otherwise the token of this round would still be there in the next one, and a channel that
    // stored nothing would pass.
    app.net.login_token.clear();
  }
}

namespace {
// What happens, and what the phone is asked because of it, within a second and a half.
struct Event {
  const char* what;
  std::function<void()> happens;
  Calls calls;
};
}  // namespace

// Variadic, because the commas in a braced list of events would split it into several arguments.
// The events run in order on the same adapter, so later ones build on what earlier ones left. Time
// is played before the check to let delayed calls arrive.
#define EXPECT_CALLS(...)                                     \
  for (const Event& event : std::vector<Event> __VA_ARGS__) { \
    SCOPED_TRACE(event.what);                                 \
    event.happens();                                          \
    play(1.5);                                                \
    EXPECT_EQ(asked(), event.calls);                          \
  }

TEST_F(Channels, Qob) {
  begin("_qob_androidsdk");
  enterGame();
  Till till;
  auto& sdk = helper::sdk();
  const std::string role = R"("7000000001","Star Studio","12","88")";
  // The number given to onLog is not the one that the SDK gets: 1, 2 and 3 go out as 3, 1 and 2.
  // The refused order, with code 1, must not reach the phone at all.
  EXPECT_CALLS({
      {"enters the game", [&] { sdk.onLog(1); }, {"GameActivity.dataUpload([3," + role + R"(,"2","无","3","Lunch Zone"]))"}},
      {"has a new role", [&] { sdk.onLog(2); }, {"GameActivity.dataUpload([1," + role + R"(,"2","无","3","Lunch Zone"]))"}},
      {"rises a level", [&] { sdk.onLog(3); }, {"GameActivity.dataUpload([2," + role + R"(,"2","无","3","Lunch Zone"]))"}},
      {"an order is refused", [&] { sdk.chargeOrderBack(R"({"code": 1, "msg": "Sold out"})"); }, {}},
      {"an order",
       [&] { sdk.chargeOrderBack(R"({"code": 0, "msg": "", "order_id": "o1"})"); },
       {R"(GameActivity.qobPay([30,"6","Sixty diamonds","3","1",)" + role + R"(,"And six more","o1","2","无","Lunch Zone","ann"]))"}},
      {"it is paid", [&] { phone().backs.at("qobPay").front()("1"); }, {}},
      {"a look for help",
       [&] {
         // No answer is set for is_center_show, so userCenter says false, yet userCenterEnter
         // still passes the wish on to the SDK.
         EXPECT_FALSE(sdk.userCenter());
         sdk.userCenterEnter();
       },
       {"GameActivity.is_center_show([])", "GameActivity.qobUserCenter([])"}},
      {"the back key", [&] { EXPECT_TRUE(sdk.addKeyPadEvent()); }, {"GameActivity.exitGame([])"}},
      {"the way out", [&] { app.exitGame(); }, {"GameActivity.exitGame([])", "GameActivity.onKillProcessOrExit([])"}},
      {"another account is wanted", [&] { sdk.switchAccount(); }, {"GameActivity.anthorAccount([])"}},
      {"and chosen", [&] { phone().backs.at("anthorAccount").front()(""); }, {}},
  });
  // One entry for two orders: the refused one reports nothing to the till, and the SDK's "1" for a
  // paid one arrives as code 0.
  EXPECT_EQ(till.results, "[0,null,null]");
  EXPECT_EQ(left, 1);
  EXPECT_TRUE(till.payNowing);
  // The same key that was handled above, with true, is now reported as unhandled, because the
  // phone lacks the method.
  phone().absent = {"exitGame"};
  EXPECT_FALSE(sdk.addKeyPadEvent());  // then the client asks by itself
}

TEST_F(Channels, Relay) {
  begin("relay_sdk");
  enterGame();
  Till till;
  const std::string role = R"("3","Lunch Zone","Star Studio","7000000001","88","2","12","无")";
  // The order id comes as the number 77 and leaves as the text "77". This SDK's answers come by
  // name through the native callback, not through functions kept in phone().backs.
  EXPECT_CALLS({
      {"rises a level", [&] { helper::sdk().onLog(3); }, {"native.upload_role_info([3," + role + "])"}},
      {"an order",
       [&] { helper::sdk().chargeOrderBack(R"({"code": 0, "msg": "", "order_id": 77})"); },
       {R"(native.relay_sdk_pay(["6","Sixty diamonds","77",100,30,)" + role + "])"}},
      {"it is paid",
       [&] {
         native::call("SDKNativeCallback", {"ChargeListener", 0});
       },
       {}},
      {"the way out", [&] { app.exitGame(); }, {"native.relay_exitGame([])", "GameActivity.onKillProcessOrExit([])"}},
      {"another account is wanted", [&] { helper::sdk().switchAccount(); }, {"native.relay_login_out([])"}},
      {"and chosen", [&] { native::call("SDKNativeCallback", {"switchAccountCallBack"}); }, {}},
  });
  EXPECT_EQ(till.results, "[0,null,null]");
  EXPECT_EQ(left, 1);
}

TEST_F(Channels, Sorel) {
  begin("_sorel_androidsdk");
  enterGame();
  Till till;
  // A new level is not reported to this SDK. The failed start has to be the last event, since it
  // leaves the game for ExitScene.
  EXPECT_CALLS({
      {"rises a level", [&] { helper::sdk().onLog(3); }, {}},
      {"an order",
       [&] { helper::sdk().chargeOrderBack(R"({"code": 0, "msg": "", "order_id": "o1"})"); },
       {R"(GameActivity.sorelinPay(["3","Lunch Zone","7000000001","Star Studio",30]))"}},
      {"it is paid", [&] { phone().backs.at("sorelinPay").front()("0"); }, {}},
      {"the way out", [&] { app.exitGame(); }, {"GameActivity.onKillProcessOrExit([])"}},
      {"another account is wanted", [&] { helper::sdk().switchAccount(); }, {"GameActivity.sorelinLoginOut([])"}},
      {"and chosen", [&] { phone().backs.at("sorelinLoginOut").front()(""); }, {}},
      {"the SDK has failed", [&] { phone().backs.at("initSorel").front()(""); }, {}},
  });
  // The code is passed on as the SDK sent it, so it is the text "0" here, where Qob and Relay give
  // the number 0.
  EXPECT_EQ(till.results, R"(["0",null,null])");
  EXPECT_EQ(left, 1);
  EXPECT_EQ(app.getCurSceneName(), "ExitScene");
  EXPECT_EQ(read("_messagebox_/img_bg/text_title"), LANG("SDK_LOGIN_INIT_FAIL"));
}

TEST_F(Channels, Tarvel) {
  begin("tarvel_sdk");
  Desk desk;
  // Login comes first because it registers both callbacks: the first takes the account, and the
  // second, used below, asks for the login to be opened again.
  helper::sdk().login(desk);
  // Drops the login call just made, so that the one expected below can come only from the
  // callback.
  asked();
  EXPECT_CALLS({
      {"the phone opens the login again", [&] { phone().backs.at("tarvelLogin").at(1)(""); }, {"GameActivity.tarvelLogin([])"}},
      {"another account is wanted", [&] { helper::sdk().switchAccount(); }, {}},
      {"the way out", [&] { app.exitGame(); }, {"GameActivity.onKillProcessOrExit([])"}},
  });
}

namespace {
struct Friends final : ShareDesk {
  Friends() {
    open = this;
    share_type = 1;
    share_text = "Look at this";
  }
  ~Friends() { open = nullptr; }
  stage::Node& box() override { return *stage::running(); }
  void close() override { ++closed; }
  int closed = 0;
};
}  // namespace

TEST_F(Channels, Mirn) {
  begin("_mirn_iossdk", "ios");
  enterGame();
  Till till;
  Friends friends;
  // The title is taken from the language table, so the expected text holds for whatever language
  // is loaded. The keys are sorted again.
  const std::string share = R"(SDKHelper.doShare({"imageUrl":"https://studio.example/icon.png","text":"Look at this","title":")" + LANG("SHARE_TITLE") +
                            R"(","url":"https://studio.example"}))";
  EXPECT_CALLS({
      {"an order",
       [&] { helper::sdk().chargeOrderBack(R"({"code": 0, "msg": "", "order_id": "o1", "recharge_id": 6})"); },
       {R"(SDKHelper.doPay({"orderId":"o1","rechargeId":6,"rechargeName":"Sixty diamonds","roleId":"7000000001","roleName":"Star Studio","serverId":"3","totalFee":30}))"}},
      {"it fails",
       [&] {
         // The SDK sends a message and no code. The till is given code 1, that message and an
         // empty text, and payNowing is off afterwards.
         phone().backs.at("doPay").front()({{"msg", "No money"}});
       },
       {}},
      {"friends are told", [&] { helper::sdk().share(1); }, {share}},
      {"and aren't",
       [&] {
         phone().backs.at("doShare").front()({{"code", 1}});
       },
       {}},
      {"another account is wanted", [&] { helper::sdk().switchAccount(); }, {}},
  });
  EXPECT_EQ(till.results, R"([1,"No money",""])");
  EXPECT_FALSE(till.payNowing);
  EXPECT_EQ(friends.closed, 0);
  // This channel's SDK is not asked about another account, as the empty list above shows; the
  // player goes straight back to the login.
  EXPECT_EQ(left, 1);

  logIn(server, "oldann");
  // Emptied after the login, whose own commands would otherwise be in the list. The last command
  // heard must now come from the successful share, code 0; code 1 above meant that nothing was
  // shared.
  server.heard.clear();
  phone().backs.at("doShare").front()({{"code", 0}});
  play(0.1);
  EXPECT_EQ(server.heard.back().cmd, SHARE_REWARD_GET);
}

// The SDK of many channels: all that the player does comes through one listener.
TEST_F(Channels, Varo) {
  int ready = 0;
  // Counts the log lines that end with these words. The function refers to a local variable, so
  // the earlier one has to be put back before this test ends.
  const auto before = std::exchange(stage::onLog, [&](std::string_view line) { ready += line.ends_with("the adapter is ready"); });
  begin("_varo_androidsdk");
  // Returns a function instead of running it, so that it fits into an Event. Where the word is to
  // be given at once, a second pair of brackets calls it.
  const auto tell = [&](const char* code, const char* msg = "") {
    return [this, code, msg] { phone().backs.at("setActionListener").front()({{"code", code}, {"msg", msg}}); };
  };
  // The key is the whole question, method and arguments, as the phone records it. A test says
  // can() before the event that is expected to use the function.
  const auto can = [&](const char* function) { phone().answers[R"(isFunctionSupported([")" + std::string(function) + R"("]))"] = "true"; };
  // Questions to the phone are left out, so that the expected lists hold just the calls that do
  // something. It takes its calls from asked() and so empties the list too.
  const auto calls = [&] {  // without the questions
    Calls all;
    for (auto& call : asked())
      if (call.find("isFunctionSupported") == call.npos && call.find("getUserPlugin") == call.npos && call.find("getChannelId") == call.npos &&
          call.find("Helper.get") == call.npos && call.find("getVersion") == call.npos)
        all.push_back(std::move(call));
    return all;
  };
  // Does the work of EXPECT_CALLS, but compares the list without the questions.
  const auto expect = [&](const std::vector<Event>& events) {
    for (const Event& event : events) {
      SCOPED_TRACE(event.what);
      event.happens();
      play(1.5);
      EXPECT_EQ(calls(), event.calls);
    }
  };
  const auto set_up = asked();
  ASSERT_EQ(set_up.size(), 3u);
  EXPECT_TRUE(set_up[0].starts_with("agent.init([") && set_up[0].ends_with("/api/v1/varosdk/check\"])"));
  // Setting up is not enough: the adapter counts as ready when the SDK has said so, which it has
  // not done yet.
  play(1);
  EXPECT_EQ(ready, 0);
  can("getAnnouncementInfo");
  can("showToolBar");
  expect({{"the SDK is ready", tell("init success"), {R"(user.callFunction(["getAnnouncementInfo"]))"}}});
  EXPECT_EQ(ready, 1);
  stage::onLog = before;

  // Held by pointer so that the login screen can be closed in the middle of the test, before the
  // game is entered.
  auto desk = std::make_unique<Desk>();
  phone().answers["getUserID"] = "u7";
  // After a network error the login is not opened again, but after the player closes it, it is. On
  // success the token is in the message, while the account has to be fetched with getUserID.
  expect({
      {"no network", tell("login network error"), {}},
      {"the player closes the login", tell("login cancelled"), {"user.login([])"}},
      {"he logs in", tell("login success", R"({"token": "t0ken"})"), {"user.getUserID([])", R"(user.callFunction(["showToolBar","middle left"]))"}},
  });
  // Both values in one comparison: u7 is the account from the phone, t0ken the token from the
  // message.
  EXPECT_EQ(desk->given + app.net.login_token, "u7t0ken");

  desk.reset();
  enterGame();
  Till till;
  // The answer is a list of plugin names, and the payment calls go to the plugin named here. That
  // is why they begin with "purse." below.
  phone().answers["getIAPPlugin"] = R"(["purse"])";
  can("submitLoginGameRole");
  // ext is JSON written as text inside the JSON, hence the escaped quotes. roleLevelMTime is -1 as
  // long as no new level has been reported.
  const std::string role =
      R"(user.callFunction(["submitLoginGameRole",{"dataType":"1","ext":"{\"balance\":\"5000\",\"partyName\":\"\",\"vipLevel\":\"2\"}","roleCTime":"1500000000","roleId":"7000000001","roleLevel":"12","roleLevelMTime":"-1","roleName":"Star Studio","zoneId":"3","zoneName":"Lunch Zone"}]))";
  const std::string pay =
      R"(purse.payForProduct([{"Coin_Name":")" + LANG("POINT") +
      R"(","Coin_Rate":10,"EXT":"o1","Party_Name":"0","Product_Count":"1","Product_Id":"%","Product_Name":"Sixty diamonds","Product_Price":30,"Role_Balance":"88","Role_Grade":"12","Role_Id":"7000000001","Role_Name":"Star Studio","Server_Id":"3","Server_Name":"3","Vip_Level":"2"}]))";
  // Puts the product in place of the first percent sign, so the texts before it, the name of the
  // diamonds among them, must not contain one.
  const auto paying = [&](const char* product) { return std::string(pay).replace(pay.find('%'), 1, product); };
  const auto order = [] { helper::sdk().chargeOrderBack(R"({"code": 0, "msg": "", "order_id": "o1"})"); };
  // The till has to be opened before the first order, because that is when the payment plugin is
  // fetched and its listener set. An order that follows an unpaid one first resets the payment
  // state.
  expect({
      {"enters the game", [] { helper::sdk().onLog(1); }, {role}},
      {"the till opens", [&] { helper::sdk().initCharge(till); }, {"agent.getIAPPlugin([])", "purse.setResultListener([])"}},
      {"an order", order, {paying("6")}},
      {"another one, before the first is paid", order, {"agent.resetPayState([])", paying("6")}},
      {"it is paid",
       [&] {
         phone().backs.at("setResultListener").front()({{"code", 0}, {"msg", "ok"}});
       },
       {}},
      {"to the background, without a word for it", [] { helper::sdk().onEnterBackground(); }, {}},
      {"the back key", [&] { EXPECT_FALSE(helper::sdk().addKeyPadEvent()); }, {}},
      {"the way out", tell("exit page"), {"GameActivity.onKillProcessOrExit([])", "agent.unloadAllPlugins([])"}},
  });
  EXPECT_EQ(till.results, R"([0,"ok",null])");
  // A new level replaces the -1 in roleLevelMTime with the server's time.
  helper::sdk().onLog(3);
  EXPECT_NE(asked().back().find(R"("roleLevelMTime":")" + std::to_string(global->comm.server_time)), std::string::npos);

  // This channel tells of logins that nobody in the game has asked for.
  phone().answers["getChannelId"] = "000015";
  can("logout");
  // The till's own name for this channel, wren.60, is used now. The unasked login and logout must
  // change nothing, and the wish for another account goes to the SDK without sending the player
  // back yet.
  expect({
      {"an order of its own name", order, {"agent.resetPayState([])", paying("wren.60")}},
      {"a login out of nowhere", tell("login success"), {}},
      {"a logout out of nowhere", tell("logout success"), {}},
      {"the player wants another account", [] { helper::sdk().switchAccount(); }, {R"(user.callFunction(["logout"]))"}},
  });
  EXPECT_EQ(left, 0);
  // The same word that was ignored a moment ago now counts, because switchAccount has asked for
  // the logout.
  tell("logout success")();
  play(0.5);
  EXPECT_EQ(left, 1);

  phone().answers["getChannelId"] = "000009";  // leaves the question to the game
  // With onGameExit as its message, the exit page leads to the game's own question; without a
  // message, it ended the process above.
  tell("exit page", "onGameExit")();
  play(0.5);
  EXPECT_TRUE(shows("_exit_query_box_"));
  asked();
  expect({{"the SDK has failed", tell("init failure"), {}}});
  EXPECT_EQ(app.getCurSceneName(), "ExitScene");
}

// All the way in, on a phone whose player says yes to everything.
TEST_F(Channels, OneTapLeadsIntoTheGame) {
  app.profile.setLastAccount("oldann");
  helper::http::setAddresses({server.url()});
  // Not begin(), because this phone brings its own answers. It is set up before the scene opens,
  // so the login screen finds the adapter ready.
  helper::platform::play("android", willingPhone());
  helper::platform::setSdkFile("_qob_androidsdk");
  helper::setSdkPlatform();
  app.enterScene("LoginScene");
  play(3);
  tap("btn_login");
  play(2);
  EXPECT_EQ(app.getCurSceneName(), "MainScene");
  EXPECT_EQ(global->player.account(), "oldann");

  // In the SDK's own window he becomes somebody else. The login screen goes on with that one, and asks nobody.
  upward::toggleAccount = [] { global->toggleAccount(); };
  auto& phone = static_cast<PlayedPhone&>(*helper::platform::bridge());
  // Forgets the calls of the first login, so that the count below sees just those made after the
  // change of account.
  phone.calls.clear();
  phone.backs.at("qob_init_my").front()("bob");
  play(3);
  EXPECT_TRUE(shows("btn_login"));
  EXPECT_EQ(std::ranges::count(phone.calls, "GameActivity.qobLogin([])"), 0);
  EXPECT_EQ(app.original_account, "bob");
  // Joined, the two are empty only if neither the account nor the token of the earlier login has
  // been kept.
  EXPECT_EQ(app.profile.getUpdateAccount() + app.profile.getUpdateToken(), "");
}
