// What leaves the client for a phone's own side and for the web service, and what comes back.
#include <gtest/gtest.h>

#include <filesystem>

#include "app/app.h"
#include "app/comm/md5.h"
#include "app/config/config.h"
#include "app/config/keys.h"
#include "app/helper/http.h"
#include "app/net/commands/player.h"
#include "app/sdk/native.h"
#include "app/sdk/platform.h"
#include "app/sdk/sdk.h"
#include "app/system/profile.h"
#include "app/system/upward.h"
#include "server/server.h"
#include "stage/files.h"
#include "stage/scene.h"

using namespace helper;
using nlohmann::json;

namespace {

// Each test gets its own server, a player's record and a toast that ends each message with a bar,
// so counting bars counts messages. Nobody is logged in until logIn() hands out the record.
struct Phone : testing::Test {
  Phone() {
    info.set_account_id(7000000001);
    info.set_name("Ann");
    info.set_level(3);
    info.set_server_id(2);
    info.set_game_module_close(1 << 8);
    upward::toast = [this](std::string_view text) { toasts += std::string(text) + "|"; };
    http::setAddresses({server.url()});
  }
  ~Phone() override {
    // These hooks are global and hold `this`; left in place, they would reach into a fixture that
    // is gone.
    platform::play("windows");
    upward::playerInfo = [] { return nullptr; };
    upward::toast = [](std::string_view) {};
  }
  PlayedPhone& play(const char* name) {
    platform::play(name);
    // The cast is unchecked: the name must be one for which platform::play sets up a PlayedPhone,
    // which gives the listed answers and notes its calls.
    return static_cast<PlayedPhone&>(*platform::bridge());
  }
  void logIn() {
    upward::playerInfo = [this] { return &info; };
  }
  LogicMsg_pb::PlayerInfo info;
  Server server;
  std::string toasts;
};

struct Channel final : SdkAdapter {
  void setSdkPlatform() override {}
  void sdkLoginBack(const Value& value) override { standardLoginBack(value); }
};

}  // namespace

TEST_F(Phone, EachPlatformIsAskedInItsOwnWay) {
  // Joined so that one comparison covers five questions; here only the version has an answer.
  EXPECT_EQ(platform::getVersion() + platform::getAppID() + platform::getUUID() + platform::getPushID() + platform::getSoundFormat(), "1.0");
  EXPECT_FALSE(platform::getUseAnalytics());
  EXPECT_EQ(platform::getSdkFile(), "_varo_win32sdk");

  auto& android = play("android");
  android.answers = {{"getVersion", "2.3"}, {"getAppid", "app"}, {"getUUID", "device"}, {"getUseAnalytics", "True"}, {"getSoundFormat", ".ogg"}};
  android.absent = {"getPushid"};
  EXPECT_EQ(platform::getVersion() + platform::getAppID() + platform::getUUID() + platform::getPushID() + platform::getSoundFormat(), "2.3appdevice.ogg");
  EXPECT_FALSE(platform::getUseAnalytics());  // only "true" is true
  // The questions above were noted too, and the list below must hold only what follows.
  android.calls.clear();
  platform::openUrl("file:///etc/passwd");
  platform::openUrl("https://a.b/c?d=\"e\"");
  platform::setOrientation(platform::lying);
  platform::biSDKLogin("7", 2, 3, "Ann");
  IosCallHelper::callIosOpenUrl("https://a.b");  // not here
  EXPECT_EQ(android.calls, (std::vector<std::string>{R"(GameActivity.openUrl(["https://a.b/c?d=\"e\""]))", "GameActivity.setOrientation([6])",
                                                     R"(GameActivity.biSDKLogin(["7",2,3,"Ann"]))"}));

  auto& ios = play("ios");
  ios.answers = {{"getVersion", "9"}, {"getUUID", "pad"}};
  EXPECT_EQ(platform::getVersion() + platform::getAppID() + platform::getUUID(), "9pad");
  logIn();
  ios.calls.clear();
  IosCallHelper::callIosLoginServer();
  platform::restartGame();
  EXPECT_EQ(ios.calls, std::vector<std::string>{R"(SDKHelper.doLoginServer({"roleId":"7000000001","roleLevel":3,"roleName":"Ann","serverId":2}))"});
}

TEST_F(Phone, TheNativeLayerAsksByNameAndGetsNoMoreThanThat) {
  auto& phone = play("android");
  logIn();
  info.set_name("123");
  struct Case {
    const char* function;
    json args, answer;
  };
  // JSON compares types too, so 3 and "3" differ. The flag `true` asks for a number as text:
  // account_id comes back quoted. An unknown field gives 0 without it. Braces make a list, but
  // empty ones would make null, hence json::array().
  for (const auto& [function, args, answer] : {Case{"CppPlayerInfo", {"level"}, 3},
                                               {"CppPlayerInfo", {"account_id", true}, "7000000001"},
                                               {"CppPlayerInfo", {"name"}, "123"},  // a name, and no number
                                               {"CppPlayerInfo", {"name.first"}, 0},
                                               {"CppPlayerInfo", {"nothing", true}, ""},
                                               {"CppCsvRowColCount", {"no_table"}, {0, 0}},
                                               {"CppCsvData", {"channels", 0, 0}, "point"},
                                               {"CppCsvData", {"channels", 1, 0}, ""},
                                               {"CppCsvData", {"channels", 9999, 0}, ""},
                                               {"CppGetLang", {"NO_SUCH_TEXT"}, ""},
                                               {"CppGetSoundFormat", json::array(), ".mp3"},
                                               {"CppCheckGuideIsComplete", {"12"}, false},
                                               {"os.execute", {"ls"}, nullptr}})
    EXPECT_EQ(native::call(function, args), answer) << function << args;

  std::vector<upward::Box> boxes;
  // The hook must return a window, and there is none, so it notes the box and throws. native::call
  // has to catch that, or the test would end here.
  const auto before = std::exchange(upward::ask, [&](const upward::Box& box) -> PopupLayer& {
    boxes.push_back(box);
    throw std::runtime_error("no window in this test");
  });
  native::call("CppAlert", {"Sure?", "ok|cancel|more"});
  upward::ask = before;
  ASSERT_EQ(boxes.size(), 1u);
  EXPECT_FALSE(boxes[0].first.caption.empty() || boxes[0].second.caption.empty());
  // Answers count from 1, so the second button reports 2.
  boxes[0].second.press();
  EXPECT_EQ(phone.calls.back(), "native.cpp_AlertCallback([2])");
  native::reportLogin("7000000001");
  // The argument is JSON as text inside a JSON list, hence the escaped quotes. The nickname is the
  // id, not the player's name, which is "123" by now.
  EXPECT_EQ(phone.calls.back(), R"(native.SDKNativeRegister_cpLogin(["{\"nickname\":\"7000000001\",\"uid\":\"7000000001\"}"]))");
  app.config.game.ANALYTICS_ON = true;
  phone.calls.clear();
  native::reportLogin("7");
  app.config.game.ANALYTICS_ON = false;
  EXPECT_EQ(phone.calls.front(), R"(analytics.accountLogin(["7"]))");
  // The player's record closes modules by bits; only bit 8 is set, and with it "notice" is closed
  // while "bag" and an unknown name are open.
  EXPECT_TRUE(app.isFunctionClose("notice") && !app.isFunctionClose("bag") && !app.isFunctionClose("none such"));
}

// Three cases: with neither desk nor player the answer is dropped; with a desk it goes there, a
// number turned into text; with a player in the game it is kept as account and as token, and
// toggleAccount is called once.
TEST_F(Phone, AnSdksLoginGoesOnWhereverThePlayerIs) {
  struct Desk final : LoginDesk {
    stage::Node& scene() override { return stage::overlay(); }
    void sdkAccount(const std::string& account) override { given = account; }
    const std::string& originalAccount() const override { return given; }
    std::string given;
  } desk;
  int left = 0;
  upward::toggleAccount = [&] { ++left; };
  Channel channel;
  SdkAdapter& sdk = channel;
  sdk.sdkLoginBack("nobody is there to take it");
  app.login_desk = &desk;
  sdk.sdkLoginBack(7000000000000001);
  // The desk is a local, so the pointer must not outlast it; without it, the next answer takes the
  // player's path.
  app.login_desk = nullptr;
  EXPECT_EQ(desk.given, "7000000000000001");
  EXPECT_EQ(left, 0);
  logIn();
  sdk.sdkLoginBack("t0ken");
  EXPECT_EQ(left, 1);
  EXPECT_EQ(app.profile.getUpdateAccount() + app.profile.getUpdateToken(), "t0kent0ken");
  upward::toggleAccount = [] {};
}

TEST_F(Phone, TheBuildNamesItsAdapterAndNothingElse) {
  const std::string folder = std::string(std::getenv("STUDIO_HOME")) + "/build/", flag = folder + "sdk_flag/sdk.txt";
  std::filesystem::create_directories(folder + "sdk_flag");
  stage::addPath(folder, true);
  stage::writeWhole(flag, "tarvel_sdk");
  EXPECT_EQ(platform::getSdkFile(), "tarvel_sdk");
  stage::writeWhole(flag, "");
  EXPECT_EQ(platform::getSdkFile(), "_varo_win32sdk");
  for (const char* nobody : {"os.execute", "tarvel_sdk\n"}) {
    stage::writeWhole(flag, nobody);
    EXPECT_THROW(setSdkPlatform(), std::runtime_error) << nobody;
  }
  // A flag left behind would be read by other tests, which expect the default name.
  std::filesystem::remove(flag);
}

TEST_F(Phone, RequestsAreSignedAndFindTheAddressThatAnswers) {
  const auto channel = app.getChannel();
  const auto text = std::to_string(channel.type) + channel.key;
  // A sign is the md5 of channel type, channel key, an optional word and the time, in that order.
  EXPECT_EQ(http::makeSign(1798726176000), md5(text + "1798726176000"));
  EXPECT_EQ(http::makeSign(1798726176000, "app"), md5(text + "app1798726176000"));

  std::string answers;
  const auto ask = [&](const std::string& path) {
    http::getURL(path, [&](const http::Body& body) { answers += body.value_or("none") + "|"; });
    server.play(0.5);
  };
  const int64_t time = http::timestamp();
  // The first address doesn't answer, so the request must go on to the second. The account holds &
  // and =, which would break up the query if they weren't escaped.
  http::setAddresses({"http://127.0.0.1:9", server.url()});
  http::getURL("user/reg", [&](const http::Body& body) { answers = json::parse(*body).value("account", ""); },
               {{"channel", std::to_string(channel.type)}, {"timestamp", std::to_string(time)}, {"sign", http::makeSign(time)}, {"account", "a&b=1"}});
  server.play(0.5);
  EXPECT_EQ(answers, "a&b=1");
  EXPECT_EQ(std::count(toasts.begin(), toasts.end(), '|'), 1);  // for the dead address
  answers.clear();
  toasts.clear();
  http::setAddresses({server.url()});
  ask("no/such/page");
  EXPECT_EQ(answers, "none|");
  EXPECT_NE(toasts.find("404"), std::string::npos);
}

TEST_F(Phone, EachErrorReportArrivesOnce) {
  std::vector<std::string> arrived;
  const auto before = std::exchange(stage::onLog, [&](std::string_view line) {
    // Keeps what follows the first line break: "an error report:\nfirst" gives "first".
    if (line.starts_with("an error report:")) arrived.emplace_back(line.substr(line.find('\n') + 1));
  });
  // Two uploads are refused and "first" is handed in twice, yet each text must arrive once and in
  // order.
  server.web_answers["bug/upload"] = {500, 500};
  for (const auto text : {"first", "second", "first", "third"}) app.uploadError(text);
  app.startErrorUploader();
  server.play(40, 0.1);
  // The hook holds a reference to `arrived`, so it must go before the test ends.
  stage::onLog = before;
  EXPECT_EQ(arrived, (std::vector<std::string>{"first", "second", "third"}));
}
