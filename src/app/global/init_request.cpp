/*
 * Fetches the first lists one after another and reports once whether they have come. Listeners for
 * the login commands store an answer through its registered handler and then count it, which sends
 * the next request. A timer looks every second for a lost connection or a long silence. Both ways
 * out first stop the timer and the listeners, then call their handler.
 */
#include "app/global/init_request.h"

#include <array>
#include <utility>

#include "app/app.h"
#include "app/global/hears.h"
#include "app/global/player.h"
#include "app/net/command_table.h"
#include "app/net/commands/friend.h"
#include "app/net/commands/hack.h"
#include "app/system/log.h"
#include "proto/game_cmd.pb.h"
#include "stage/loop.h"

namespace {

constexpr auto cmds = [] {
  using enum GameCmd_pb::GameCmd;
  return std::array{
      ITEM_GET_LIST, PLAYER_FLAG_GET, EMPLOYEE_LIST,    DEVELOP_LIST,      SALE_LIST,         COMPANY_LIST,    MISSION_GET_LIST,       GUIDE_LIST,
      CEO_INFO,      BUILDING_LIST,   MAKE_LIST,        ACHIEVEMENT_LIST,  SCOPE_INFO_LIST,   STALL_LIST,      PASS_MAP_INFO_LIST,     DEV_MATCH_INFO_LIST,
      FRIEND_LIST,   HACK_INFO_LIST,  NOTICE_INFO_LIST, PAPA_MISSION_LIST, DEVELOP_TIPS_LIST, LEAGUE_GET_INFO, LEAGUE_GET_MEMBER_LIST,
  };
}();
constexpr int request_count = cmds.size();
constexpr int patience = 15;  // seconds without an answer

}  // namespace

void InitRequest::go(std::function<void()> done, std::function<void()> failed) {
  done_handler = std::move(done);
  failed_handler = std::move(failed);
  for (const auto& [cmd, store] : hears::atLogin())
    app.net.addListen(cmd, this, [this, store = store](int cmd, std::string_view body, int error) {
      // The count goes on even when storing a list fails, so one bad answer doesn't hold up the
      // rest.
      stage::guarded("first lists", store, cmd, body, error);  // answered is answered
      oneResp(cmd);
    });
  watch_ = stage::every(1, [this] { watch(); });
  oneSend();
}

void InitRequest::oneSend() {
  // The count of answers is also the index of the next request: after 5 answers cmds[5], the
  // sixth, goes out.
  const GameCmd cmd = cmds[response_count];
  awaited_.insert(cmd);
  if (cmd == FRIEND_LIST)
    app.net.send<FRIEND_LIST>([](auto& request) { request.set_value(0); });
  else if (cmd == HACK_INFO_LIST)
    app.net.send<HACK_INFO_LIST>([](auto& request) { request.set_id(global->player.account_id()); });
  else
    app.net.send(cmd);
}

// A list that nobody asked for counts too, so the requests may run ahead of their answers. The end waits for all of them.
void InitRequest::oneResp(int cmd) {
  silent_ = 0;
  awaited_.erase(cmd);
  ++response_count;
  printft("--- init response : {}/{} {}", response_count, request_count, commandRow(cmd)->name);
  if (response_count < request_count) return oneSend();
  // An unasked list may bring the count to 23 while a requested one is still on its way; the
  // answer to that one ends it.
  if (!awaited_.empty()) return;
  stop();
  std::exchange(done_handler, nullptr)();
}

void InitRequest::watch() {
  // Fails at the first tick without a connection, or at the 15th in a row without an answer, as
  // oneResp sets silent_ back to 0.
  if (app.net.isConnected() && ++silent_ < patience) return;
  printft("--- the lists have stopped at {}/{}", response_count, request_count);
  stop();
  if (const auto failed = std::exchange(failed_handler, nullptr)) failed();
}

void InitRequest::stop() {
  // Clears the timer's number as it cancels, since the destructor calls this again after a normal
  // end.
  stage::cancel(std::exchange(watch_, 0));
  app.net.removeListenByObj(this);
}
