/*
 * Writes an escaped exception to the log and, on Android with crash reports switched on, hands it
 * to the native layer. Repeats of the same error from the same place are held back.
 */
#include "app/sdk/script_error.h"

#include <map>

#include "app/app.h"
#include "app/config/config.h"
#include "app/net/player_field.h"
#include "app/sdk/native.h"
#include "app/sdk/platform.h"
#include "app/system/call_stack.h"
#include "app/system/log.h"
#include "app/system/upward.h"

void onScriptError(const char* where, const std::exception& error) {
  // What fails with every frame is told once, until it has been quiet for a second. Its place tells one fault from another.
  static std::map<std::pair<callStack::Stack, std::string>, double> seen;
  const auto& stack = callStack::of(error);
  const auto [last, fresh] = seen.try_emplace({stack, error.what()}, stage::now());
  // Each repeat renews the stamp, even a silent one. A fault at 0, 0.5 and 1.4 s is told once; the
  // next at 2.5 s is told again, after 1.1 s of quiet.
  if (stage::now() - std::exchange(last->second, stage::now()) < 1 && !fresh) return;
  const std::string line(40, '-'),
      place = "in " + std::string(where) + (app.cur_scene_name.empty() ? "" : " of " + app.cur_scene_name) + callStack::text(stack);
  stage::log(line);
  stage::log(std::string("SCRIPT ERROR: ") + error.what() + "\n");
  stage::log(place);
  stage::log(line);
  if (!app.config.game.UPLOAD_CRASH_REPORT || helper::platform::name() != "android") return;
  if (upward::playerInfo())
    native::tell("crashSetUserId", {fmt::format("{}-{}-{}", app.config.game.VERSION_APP, playerField("account_id"), playerField("name"))});
  native::tell("crashReportException", {error.what(), place});
}
