/*
 * Holds the function variables through which lower code reaches the features above it. All but ask
 * and richText begin with a default, so they can be called before a feature has assigned its own.
 * The functions that AT_START gathers in starters are meant to do the assigning.
 */
#include "app/system/upward.h"

#include "app/app.h"
#include "app/system/profile.h"
#include "stage/scene.h"
#include "stage/sound.h"

namespace upward {

std::function<void(std::string_view)> toast = [](std::string_view rich) { stage::log(rich); };
std::function<void()> clearPop = [] { stage::overlay().clear(); };
std::function<void(std::string_view, bool)> waiting = [](std::string_view, bool) {};
std::function<void(std::string_view)> linkStatus = [](std::string_view) {};
std::function<void(std::string_view)> sound = [](std::string_view name) {
  if (app.profile.getSoundOn()) stage::sound::effect(name);
};
std::function<void()> mapIgnoresTaps = [] {};
std::function<void(std::string_view)> toReplaySence = [](std::string_view scene) { app.enterScene(scene); };

std::function<bool()> logined = [] { return false; };
std::function<void()> loggingIn = [] {};
// Callers must expect null until a feature supplies the record; fieldOf, for one, then gives "".
std::function<const google::protobuf::Message*()> playerInfo = [] { return nullptr; };
std::function<const google::protobuf::Message*()> playerFlag = [] { return nullptr; };
std::function<int64_t(int64_t)> itemNum = [](int64_t) { return 0; };
std::function<void()> toggleAccount = [] {};

std::function<void(int, int64_t)> showGain = [](int, int64_t) {};
std::function<void(int, int64_t, bool, int)> flyReward = [](int, int64_t, bool, int) {};
std::function<void(int64_t)> showFame = [](int64_t) {};
std::function<void(int, int)> queueFans = [](int, int) {};
// The other two start as copies of broadcast; assigning broadcast later doesn't change them.
std::function<void(std::string_view)> broadcast = [](std::string_view) {}, rollmsg = broadcast, rollcommmsg = broadcast;

std::function<bool()> isForceOver = [] { return true; };
std::function<bool(int)> isGuideEndById = [](int) { return false; };
std::function<void(int, int)> sendGuide = [](int, int) {};

// This and richText start empty, and calling an empty std::function throws std::bad_function_call,
// so both must be assigned before their first use.
std::function<PopupLayer&(const Box&)> ask;
std::function<stage::Ref<stage::Node>(std::string_view, float, stage::Size, stage::Color)> richText;
std::function<void(stage::Node&, stage::Point, const Bubble&)> showBubble = [](stage::Node&, stage::Point, const Bubble&) {};
std::function<void(stage::Point)> moveBubble = [](stage::Point) {};
std::function<void()> hideBubble = [] {};
std::function<void()> resetBubble = [] {};

std::vector<void (*)()>& starters() {
  // Built on the first call, because AT_START adds to it while static objects of other source
  // files are initialised, in an order that isn't fixed between files.
  static std::vector<void (*)()> all;
  return all;
}

}  // namespace upward
