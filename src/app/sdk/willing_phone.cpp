// What a phone's SDKs answer to somebody who is easily pleased, so that every channel's way into the game can be walked on a desktop.
#include "app/app.h"
#include "app/sdk/bridge.h"
#include "app/sdk/native.h"
#include "app/system/profile.h"
#include "stage/scene.h"

using nlohmann::json;

namespace {

// Plays the SDKs' part: a method found in the table is answered by a callback half a second later,
// while the call itself returns at once with whatever the base class replies.
class WillingPhone final : public PlayedPhone {
 public:
  WillingPhone() { absent = {"SDKNativeRegister_startRecord"}; }
  std::optional<std::string> call(std::string_view type, std::string_view method, const Args& args, const Backs& waiting) override {
    if (method == "onKillProcessOrExit") stage::quit();
    if (method == "restartGame") app.restart();
    const std::string account = app.profile.getLastAccount().empty() ? "player" : app.profile.getLastAccount();
    // Set anew at each call and before the base class is asked, so that it follows a change of the
    // last account.
    answers["getUserID"] = account;
    // By method: who is called back, and what he is told.
    const std::map<std::string_view, std::pair<std::string_view, json>> words = {
        {"init", {"setActionListener", {{"code", "init success"}}}},
        {"login", {"setActionListener", {{"code", "login success"}}}},
        {"doLogin", {"doLogin", {{"account", account}}}},
        {"doShare", {"doShare", {{"code", 0}}}},
        {"share", {"setResultListener", {{"code", 0}}}},
        {"qobLogin", {"qobLogin", account}},
        {"sorelinLogin", {"sorelinLogin", account}},
        {"tarvelLogin", {"tarvelLogin", account}},
        {"anthorAccount", {"anthorAccount", ""}},
        {"sorelinLoginOut", {"sorelinLoginOut", ""}},
        {"relay_login", {"sdkLoginBack", account}},
        {"relay_login_out", {"switchAccountCallBack", ""}},
    };
    // The lambda takes copies, because the table is gone when call() returns. The listener is
    // looked up only when the time has come: a "login" that isn't of type "native" gives {"code":
    // "login success"} to the first one then under "setActionListener".
    if (const auto word = words.find(method); word != words.end())
      stage::after(0.5, [this, here = std::weak_ptr(here_), native = type == "native", to = std::string(word->second.first), what = word->second.second] {
        if (here.expired()) return;
        if (native)
          native::call("SDKNativeCallback", {to, what});
        else
          backs.at(to).front()(what);
      });
    return PlayedPhone::call(type, method, args, waiting);
  }

 private:
  // Dies with the phone, which tells a delayed answer that its `this` is gone.
  std::shared_ptr<int> here_ = std::make_shared<int>();
};

}  // namespace

std::unique_ptr<Bridge> willingPhone() { return std::make_unique<WillingPhone>(); }
