// The phone's own side of the client: its classes, called by name. The desktop has none. docs/phones.md lists what it is asked.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Bridge {
 public:
  using Args = nlohmann::json;                              // a list for Android and the native layer, named values for iOS
  using Back = std::function<void(const nlohmann::json&)>;  // to be called on the game's own thread
  using Backs = std::vector<Back>;
  virtual ~Bridge() = default;
  // What the method answers, "" for one without an answer; nothing if there is no such method.
  virtual std::optional<std::string> call(std::string_view type, std::string_view method, const Args& args, const Backs& backs) = 0;
};

// Plays a phone on the desktop: writes down each call and gives the answers that it was told.
class PlayedPhone : public Bridge {
 public:
  std::optional<std::string> call(std::string_view type, std::string_view method, const Args& args, const Backs& waiting) override;
  std::map<std::string, std::string, std::less<>> answers;  // by method, or by the whole call: has(["exit"])
  std::vector<std::string> absent;                          // methods that fail
  std::vector<std::string> calls;                           // "GameActivity.openUrl(["https://..."])"
  std::map<std::string, Backs, std::less<>> backs;          // by method: who waits for word
};
std::unique_ptr<Bridge> willingPhone();  // one whose player says yes to everything, and logs in as he did the last time

namespace helper::platform {
// "windows" for every desktop, "android" or "ios"; with `--platform` the desktop plays one of them.
const std::string& name();
void play(std::string_view platform, std::unique_ptr<Bridge> bridge = {});  // none: a PlayedPhone; "windows": no phone
Bridge* bridge();
}  // namespace helper::platform
