/*
 * Brings the installed resources up to what the web service offers, before the login goes on.
 * onVersions splits the answer three ways: a store page when only a new install helps, a list of
 * packages, or nothing to do, which removes the layer and calls again_. next and onSuccess take
 * turns, always on the front of list_, until it is empty and the client restarts. Answers come
 * later, so the callbacks hold a weak reference and leave a layer that is gone alone.
 */
#include "app/module/login/update_layer.h"

#include <algorithm>

#include "app/app.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/helper/pop.h"
#include "app/sdk/platform.h"
#include "app/system/loading.h"
#include "app/system/log.h"
#include "app/system/profile.h"

using namespace stage;

UpdateLayer::UpdateLayer(std::string account, std::string original_account, std::function<void()> again)
    : account_(std::move(account)), original_account_(std::move(original_account)), again_(std::move(again)) {
  setName("updateLayer");
}

void UpdateLayer::checkUpdate() {
  CppLoading("create", {{"title", "ReleaseLoading"}, {"tip_string", LANG("RESOURCE_UPDATE")}});
  // The kept code belongs to the application version it was stored under. With another version it
  // is replaced, or onVersions would compare the offer with a code from before.
  if (app.profile.getVersionApp() != app.config.game.VERSION_APP) {
    app.profile.setVersionApp(app.config.game.VERSION_APP);
    app.profile.setUpdateVersion("000");
  }
  helper::pop::waiting();
  login::checkVersion(account_, [this, here = Weak<Node>(this)](const auto& answer) {
    if (here) onVersions(answer);
  });
}

void UpdateLayer::onVersions(const login::Updates& answer) {
  helper::pop::waiting(false);
  // Comes before the packages are looked at: the alert cannot be closed and again_ is not called,
  // so the login stops here.
  if (!answer.game_url.empty())
    return void(helper::pop::alert(
        {.title = answer.content, .first = {LANG("OK"), [url = answer.game_url] { helper::platform::openUrl(url); }, true}, .closable = false}));
  list_ = answer.versions;
  // A service that goes on offering what is here would have the client start anew for ever.
  const bool is_here = std::ranges::all_of(list_, [](const auto& version) { return package::has(version.md5); });
  // One missing package keeps the whole list. all_of is true for an empty list, too, hence the
  // test before back().
  if (is_here && !list_.empty() && list_.back().version_res_no == app.profile.getUpdateVersion()) list_.clear();
  // Taken once, before onSuccess shortens list_; showTip needs both numbers.
  update_count_ = list_.size();
  if (!list_.empty()) return next();
  CppLoading("remove");
  // remove() may drop the last reference to this layer, and again_ is a member of it. last_step
  // keeps it alive until the call has returned.
  const Ref<Node> last_step(this);
  remove();
  again_();
}

void UpdateLayer::next() {
  showTip();
  const auto& version = list_.front();
  const auto here = Weak<Node>(this);
  package::install(
      {.url = version.game_url, .md5 = version.md5, .size = version.size},
      [here](double percent) {
        // 100 is left to onSuccess, which shows it after the last package only.
        if (here && percent < 100) CppLoading("percent", percent);
      },
      [this, here](package::Result result) {
        if (!here) return;
        result == package::Result::good ? onSuccess() : fail(result);
      });
}

// The front package is the current one: of three with two still in list_, 3 - 2 + 1 gives 2/3.
void UpdateLayer::showTip() { CppLoading("tip", fmt::format("{};{}/{}", LANG("RESOURCE_UPDATE"), update_count_ - list_.size() + 1, update_count_)); }

void UpdateLayer::onSuccess() {
  // Stored and flushed after each package, so that a later failure, which ends the application,
  // does not lose what is done. The code has to be read before the erase below.
  app.profile.setUpdateVersion(list_.front().version_res_no);
  app.profile.store().flush();
  list_.erase(list_.begin());
  if (list_.empty()) {
    CppLoading("percent", 100);
    return restart();
  }
  next();
  CppLoading("percent", 0);
}

// What has come stays, and the next start goes on behind it.
void UpdateLayer::fail(package::Result why) {
  printft("an update has failed: {}", int(why));
  const auto leave = [] {
    if (helper::platform::name() == "android")
      helper::AndroidCallHelper::KillProcessOrExit();
    else
      app.exitGame();
  };
  helper::pop::alert({.title = LANG("UPDATE_FAILED"), .text = LANG("UPDATE_FAILED_", int(why)), .first = {LANG("OK"), leave, true}, .closable = false});
}

// A phone's system starts the application anew; elsewhere the next login screen goes on with this account.
void UpdateLayer::restart() {
  if (helper::platform::name() == "android") return helper::platform::restartGame();
  // This layer does not outlive the restart, so account and token travel in the profile. It is the
  // name the player knows himself by, not account_.
  app.profile.setUpdateAccount(original_account_);
  app.profile.setUpdateToken(app.net.login_token);
  app.restart();
}
