/*
 * Logs an exception with its place and scene, and on Android hands it to the native crash reporter
 * if the configuration asks for that.
 */
#include "app/system/script_error.h"

#include <map>

#include "app/app.h"
#include "app/config/config.h"
#include "app/helper/platform.h"
#include "app/system/log.h"
#include "app/system/native.h"
#include "app/system/player_field.h"
#include "app/system/upward.h"

void onScriptError(const char* where, const std::exception& error) {
  static std::map<std::string, double> seen;  // what fails with every frame is told once, until it has been quiet for a second
  const auto [last, fresh] = seen.try_emplace(std::string(where) + ": " + error.what(), stage::now());
  // The time is renewed even for errors held back: at 0, 0.5 and 1.2 s only the first is told, and
  // one at 2.3 s is told again. A first error has just stored its own time, so fresh must let it
  // through.
  if (stage::now() - std::exchange(last->second, stage::now()) < 1 && !fresh) return;
  const std::string line(40, '-');
  stage::log(line);
  stage::log(std::string("SCRIPT ERROR: ") + error.what() + "\n");
  stage::log(std::string("in ") + where + (app.cur_scene_name.empty() ? "" : " of " + app.cur_scene_name));
  stage::log(line);
  if (!app.config.game.UPLOAD_CRASH_REPORT || helper::platform::name() != "android") return;
  if (upward::playerInfo())
    native::tell("crashSetUserId", {fmt::format("{}-{}-{}", app.config.game.VERSION_APP, playerField("account_id"), playerField("name"))});
  native::tell("crashReportException", {error.what(), where});
}
