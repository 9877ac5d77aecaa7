/*
 * Puts one set of functions in front of the Android and iOS sides of the client. Each request
 * passes through android() or ios() to the local call(), which checks the platform, guards the
 * callbacks and logs a missing method. The two helper namespaces name the single methods, and
 * helper::platform above them chooses between the phones and says what the desktop gets. It also
 * holds two settings in memory, the orientation last asked for and an adapter name that overrides
 * the file's.
 */
#include "app/sdk/platform.h"

#include "app/net/player_field.h"
#include "app/sdk/sdk.h"
#include "app/system/file.h"
#include "app/system/log.h"
#include "stage/files.h"
#include "stage/scene.h"

using nlohmann::json;

namespace {

std::optional<std::string> call(std::string_view platform, std::string_view type, std::string_view method, const json& args, Bridge::Backs backs) {
  // A call meant for the other platform ends here without a log entry, which lets callers skip the
  // platform check; only a method that the phone lacks is logged.
  if (helper::platform::name() != platform || !helper::platform::bridge()) return {};
  // The old callback is captured by value: back itself is being replaced, and a reference would
  // make the wrapper call itself.
  for (auto& back : backs) back = [back](const json& word) { stage::guarded("the phone's word", back, word); };
  auto answer = helper::platform::bridge()->call(type, method, args, backs);
  if (!answer) printft("call {} error", method);
  return answer;
}

// Level and server id go out as numbers here, whereas channel::role() gives them as texts.
json role() {
  return {
      {"roleId", playerField("account_id")}, {"roleName", playerField("name")}, {"roleLevel", playerNumber("level")}, {"serverId", playerNumber("server_id")}};
}

bool isWeb(std::string_view url) {
  // The comparison is exact, so an address without a scheme, or with one in capitals, is refused
  // as well.
  if (url.starts_with("https://") || url.starts_with("http://")) return true;
  printft("not a web address, so it stays closed: {}", url);
  return false;
}

std::string other_adapter;

}  // namespace

namespace helper {

std::optional<std::string> platform::android(std::string_view type, std::string_view method, const json& args, Bridge::Backs backs) {
  return call("android", type, method, args, std::move(backs));
}
// Unlike Android, where the caller names the class, iOS has all its methods in SDKHelper.
std::optional<std::string> platform::ios(std::string_view method, const json& args, Bridge::Backs backs) {
  return call("ios", "SDKHelper", method, args, std::move(backs));
}

using platform::android;
using platform::ios;

namespace AndroidCallHelper {
void KillProcessOrExit() { android("GameActivity", "onKillProcessOrExit"); }
std::string getMainChannel() { return android("GameActivity", "getMainChannelFromApplication").value_or(""); }
// An empty optional is not equal to "true", so a phone without an answer, or no phone, gives
// false.
bool getUseAnalytics() { return android("GameActivity", "getUseAnalytics") == "true"; }
std::string getSoundFormat() { return android("GameActivity", "getSoundFormat").value_or(""); }
std::string getVersion() { return android("GameActivity", "getVersion").value_or(""); }
std::string getUUID() { return android("GameHelper", "getUUID").value_or(""); }
std::string getAppID() { return android("GameHelper", "getAppid").value_or(""); }
std::string getPushID() { return android("GameHelper", "getPushid").value_or(""); }
void openUrl(std::string_view url) { android("GameActivity", "openUrl", json::array({url})); }
void restartGame() { android("GameActivity", "restartGame"); }
void setOrientation(int code) { android("GameActivity", "setOrientation", json::array({code})); }
void biSDKLogin(std::string_view account_id, int server_id, int level, std::string_view name) {
  // Android reads its arguments by position, so their order is part of the call; iOS gets names
  // instead.
  android("GameActivity", "biSDKLogin", json::array({account_id, server_id, level, name}));
}
}  // namespace AndroidCallHelper

namespace IosCallHelper {
void callIosCreateRole() { ios("doCreateRole", role()); }
void callIosLoginServer() { ios("doLoginServer", role()); }
std::string callIosGetMainChannel() { return ios("getMainChannel").value_or(""); }
std::string callIosGetUUID() { return ios("getUUID").value_or(""); }
std::string callIosGetPushID() { return ios("getPushID").value_or(""); }
std::string callIosGetVersion() { return ios("getVersion").value_or(""); }
void callIosOpenUrl(std::string_view url) { ios("doOpenUrl", {{"url", url}}); }
void callIosShare(const json& share, Bridge::Back callback) { ios("doShare", share, {std::move(callback)}); }
void SuccessLogin(const json& result) {
  // An answer that comes when the stage isn't running is dropped. A missing account is passed on
  // as null.
  if (stage::running()) sdk().sdkLoginBack(result.value("account", json()));
}
void SuccessPay(const json& result) {
  constexpr int failed = 1;
  // A result without a code is passed on as 1, failed, and never as a payment that went through; a
  // missing text becomes "".
  sdk().ChargeListener(result.value("code", json(failed)), result.value("msg", json("")), result.value("info", json("")));
}
}  // namespace IosCallHelper

namespace platform {

namespace {
bool isAndroid() { return name() == "android"; }
bool isIos() { return name() == "ios"; }
int orientation = any;
}  // namespace

std::string getVersion() { return isAndroid() ? AndroidCallHelper::getVersion() : isIos() ? IosCallHelper::callIosGetVersion() : "1.0"; }
std::string getAppID() { return AndroidCallHelper::getAppID(); }
// The desktop takes the Android branch too, where call() finds another platform and the result is
// "".
std::string getUUID() { return isIos() ? IosCallHelper::callIosGetUUID() : AndroidCallHelper::getUUID(); }
std::string getPushID() { return isIos() ? IosCallHelper::callIosGetPushID() : AndroidCallHelper::getPushID(); }
bool getUseAnalytics() { return AndroidCallHelper::getUseAnalytics(); }
std::string getSoundFormat() { return AndroidCallHelper::getSoundFormat(); }
void openUrl(std::string_view url) {
  // The check stands before the choice of platform, so it holds for both phones.
  if (!isWeb(url)) return;
  if (isIos())
    IosCallHelper::callIosOpenUrl(url);
  else
    AndroidCallHelper::openUrl(url);
}
void restartGame() { AndroidCallHelper::restartGame(); }
void setOrientation(int code) {
  // Remembered on every platform, since the phone isn't asked for it again; locked() reads it, and
  // is true only on Android.
  orientation = code;
  AndroidCallHelper::setOrientation(code);
}
bool locked() { return isAndroid() && orientation != any; }
void biSDKLogin(std::string_view account_id, int server_id, int level, std::string_view name) {
  AndroidCallHelper::biSDKLogin(account_id, server_id, level, name);
}
std::string getDownloadDir() { return file::writablePath(); }

void setSdkFile(std::string_view name) { other_adapter = name; }
std::string getSdkFile() {
  // The name set by setSdkFile() goes first, then the file's, then the desktop adapter. A missing
  // file and an empty one are treated alike.
  if (!other_adapter.empty()) return other_adapter;
  const std::string name = stage::readFile("sdk_flag/sdk.txt").value_or("");
  return name.empty() ? "_varo_win32sdk" : name;
}

bool IsLandScape() { return stage::view().lying(); }
// Only the exact answer "false" means offline. No phone, a phone without the method and an empty
// answer all count as online, so a missing answer doesn't lock the player out.
bool isOnline() { return !bridge() || bridge()->call("native", "cpp_isOnline", json::array(), {}) != "false"; }

}  // namespace platform

}  // namespace helper
