// What the client asks of the device, and asks it to do. A desktop has fixed answers.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "app/sdk/bridge.h"

namespace helper {

namespace platform {
std::string getVersion();
std::string getAppID();
std::string getUUID();  // of the device
std::string getPushID();
bool getUseAnalytics();
std::string getSoundFormat();        // an ending such as ".mp3", or ""
void openUrl(std::string_view url);  // web addresses only
void restartGame();
enum Orientation { any = 4, lying = 6, standing = 7 };
void setOrientation(int code);
bool locked();  // to the orientation that it has
void biSDKLogin(std::string_view account_id, int server_id, int level, std::string_view name);
std::string getDownloadDir();
std::string getSdkFile();                // the name of the SDK adapter
void setSdkFile(std::string_view name);  // another one, for this run
bool IsLandScape();                      // a square view counts as standing
bool isOnline();                         // false only if the phone says so

// Any method of the phone's side, and who waits for word from it. Nothing on another platform; logged if it can't be called.
std::optional<std::string> android(std::string_view type, std::string_view method, const Bridge::Args& args = Bridge::Args::array(), Bridge::Backs backs = {});
std::optional<std::string> ios(std::string_view method, const Bridge::Args& args = Bridge::Args::object(), Bridge::Backs backs = {});
}  // namespace platform

// Static methods of the Android side. Anywhere else they do nothing and answer as if the call had failed.
namespace AndroidCallHelper {
void KillProcessOrExit();
std::string getMainChannel();
bool getUseAnalytics();
std::string getSoundFormat();
std::string getVersion();
std::string getUUID();
std::string getAppID();
std::string getPushID();
void openUrl(std::string_view url);
void restartGame();
void setOrientation(int code);
void biSDKLogin(std::string_view account_id, int server_id, int level, std::string_view name);
}  // namespace AndroidCallHelper

// The same for iOS.
namespace IosCallHelper {
void callIosCreateRole();
void callIosLoginServer();
std::string callIosGetMainChannel();
std::string callIosGetUUID();
std::string callIosGetPushID();
std::string callIosGetVersion();
void callIosOpenUrl(std::string_view url);
void callIosShare(const nlohmann::json& share, Bridge::Back callback);
void SuccessLogin(const nlohmann::json& result);  // what the SDK's login calls back
void SuccessPay(const nlohmann::json& result);    // and its payment
}  // namespace IosCallHelper

// What Android calls when the device has turned: "1" to standing, "2" to lying.
namespace AndroidCallbackHelper {
void AndroidScreenCallBack(std::string_view turned);
}

}  // namespace helper
