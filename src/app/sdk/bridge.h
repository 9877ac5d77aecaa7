// The phone's own side of the client: its classes, called by name. The desktop has none.
#pragma once

#include <functional>
#include <memory>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Bridge {
 public:
  using Args = nlohmann::json;  // a list for Android and the native layer, named values for iOS
  using Back = std::function<void(const nlohmann::json&)>;
  virtual ~Bridge() = default;
  // What the method answers, "" for one without an answer; nothing if there is no such method.
  virtual std::optional<std::string> call(std::string_view type, std::string_view method, const Args& args, Back back) = 0;
};

// Plays a phone on the desktop: writes down each call and gives the answers that it was told.
class PlayedPhone final : public Bridge {
 public:
  std::optional<std::string> call(std::string_view type, std::string_view method, const Args& args, Back back) override;
  std::map<std::string, std::string, std::less<>> answers;  // by method
  std::vector<std::string> absent;                          // methods that fail
  std::vector<std::string> calls;                           // "GameActivity.openUrl(["https://..."])"
  std::map<std::string, Back, std::less<>> backs;           // by method: who waits for word
};

namespace helper::platform {
// "windows" for every desktop, "android" or "ios"; with `--platform` the desktop plays one of them.
const std::string& name();
void play(std::string_view platform, std::unique_ptr<Bridge> bridge = {});  // none: a PlayedPhone; "windows": no phone
Bridge* bridge();
}  // namespace helper::platform
