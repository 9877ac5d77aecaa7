/*
 * Collects handlers for server messages in two tables, one handler per command for the login and
 * any number for the game. startListen() gives the game's table to the network link and starts a
 * clock and a poll; stopListen() takes all of that back. Between the server's answers the clock
 * counts on by itself. A login that succeeds again stores the player first, then asks for the
 * lists anew, and their answers come in through the listeners.
 */
#include "app/global/global_listen.h"

#include <cstdlib>
#include <utility>

#include "app/app.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/commerce.h"
#include "app/global/guide.h"
#include "app/global/hears.h"
#include "app/global/player.h"
#include "app/global/pop.h"
#include "app/net/commands/friend.h"
#include "app/net/commands/guide.h"
#include "app/net/commands/hack.h"
#include "app/net/commands/login.h"
#include "app/system/log.h"
#include "app/system/upward.h"
#include "proto/game_cmd.pb.h"
#include "stage/sound.h"

// A static inside the function is made at the first call, so handlers registered while other
// statics are still being built find a table, whatever their order.
std::map<int, Heard>& hears::atLogin() {
  static std::map<int, Heard> table;
  return table;
}
std::map<int, std::vector<Heard>>& hears::inGame() {
  static std::map<int, std::vector<Heard>> table;
  return table;
}
// The result lets a static bool do the registering. emplace keeps the first handler of a command
// and answers false to a second.
bool hears::add(std::map<int, Heard>& table, GameCmd cmd, Heard heard, const char* by) {
  return registered::once("the first list", GameCmd_Name(cmd), by) && table.emplace(cmd, std::move(heard)).second;
}

namespace {

void askServerTime() {
  app.net.send<GET_SERVER_TIME>([](auto& request) { request.set_id(int32_t(stage::deviceTime())); });
}

}  // namespace

void GlobalListen::startListen() {
  for (const auto& [cmd, all] : hears::inGame())
    for (size_t i = 0; i < all.size(); ++i) app.net.addListen(cmd, this, all[i], int(i));
  _server_time_count = 0;
  device_time_ = stage::deviceTime();
  serverTimeHandle = stage::every(1, [this] { getServerTime(); });
  // The flag is cleared even when there is no scene. However many answers set it between two
  // polls, the red dots are checked once.
  looking = stage::poll([] {
    if (auto* scene = app.getCurScene(); std::exchange(hears::told, false) && scene) scene->checkRed();
  });
  app.net.heartBeat(true);
  askServerTime();
}

void GlobalListen::stopListen() {
  // The handles become 0, so the destructor may call this again after an explicit stop without
  // cancelling an old timer twice.
  stage::cancel(std::exchange(serverTimeHandle, 0));
  stage::cancel(std::exchange(looking, 0));
  app.net.removeListenByObj(this);
}

void GlobalListen::getServerTime() {
  constexpr int64_t gap = 3;  // longer: the phone slept, or its clock was set, and only the server knows how late it is
  // From 100 to 101 the gap is 1 and the count goes on; from 100 to 160 it is 60, and the server
  // is asked at once. A clock set back gives a negative gap, hence the abs.
  const int64_t before = std::exchange(device_time_, stage::deviceTime());
  const bool lost_track = std::abs(device_time_ - before) > gap;
  if (++_server_time_count >= app.config.game.HEARTBEAT_INTERVAL || lost_track) {
    _server_time_count = 0;
    app.net.heartBeat();
    askServerTime();
  }
  // One second is added even after a long sleep; the answer to the request above then sets the
  // right time.
  global->comm.updateServerTime(global->comm.server_time + 1);
}

// The first login has no answer here: nobody listened yet. A refusal keeps what is stored.
void GlobalListen::onLoginResp(const LogicMsg_pb::LoginResp& answer) {
  using enum GameCmd_pb::GameCmd;
  constexpr int full = 6;  // whoever logs in tries again
  if (answer.result() == full) return;
  if (answer.result() != 0) {
    upward::toast(LANG("VERIFY_FAIL"));
    return global->toggleAccount();
  }
  global->comm.logined = true;
  stage::sound::stopEffects();
  app.net.heartBeat(true);
  // This must come before the requests below, which read account_id() and league_id() from the new
  // record.
  global->player.setPlayerInfo(answer.player());
  global->pop.linkLost();
  for (const GameCmd cmd : {STALL_LIST, COMPANY_LIST, EMPLOYEE_LIST, SALE_LIST, ITEM_GET_LIST, BUILDING_LIST, CLIENT_LOGIN_OK, MISSION_GET_LIST,
                            ACHIEVEMENT_LIST, SCOPE_INFO_LIST, SCORE_RECORD_LIST_GET, GET_SERVER_TIME, PASS_MAP_INFO_LIST, GUIDE_LIST})
    app.net.send(cmd);
  app.net.send<HACK_INFO_LIST>([](auto& request) { request.set_id(global->player.account_id()); });
  app.net.send<FRIEND_LIST>([](auto& request) { request.set_value(0); });
  if (global->player.league_id() > 0)
    app.net.send(LEAGUE_GET_MEMBER_LIST);
  else
    global->commerce.setLeagueMemberList({});  // he may have been in one before the link was lost
  for (const GameCmd cmd : {CEO_INFO, MAKE_LIST, DEV_MATCH_INFO_LIST, DEVELOP_TIPS_LIST, LEAGUE_GET_INFO, DEVELOP_LIST, PAPA_MISSION_LIST,
                            PLAYER_FLAG_GET})  // the flags last: then the hub draws itself anew
    app.net.send(cmd);
  printft("Client login ok sent!");
}

void GlobalListen::guideChangeScene() {
  global->guide.change_scene = true;
  global->pop.resetPopLayer();
  upward::toReplaySence("MainScene");
}

IN_GAME(LOGIN_RESP) { global->of<GlobalListen>().onLoginResp(answer); }

// Any answer shows that the server is there.
[[maybe_unused]] static const bool hears_server_time = hears::add(
    hears::inGame(), GET_SERVER_TIME,
    [](int, std::string_view body, int error) {
      app.net.heartBeat(true);
      Command<GET_SERVER_TIME>::Answer answer;
      // An answer that can't be read leaves the clock to its own counting.
      if (readAnswer(answer, body, error, true)) global->comm.updateServerTime(answer.value(), true);
    },
    REGISTERED_HERE);

AT_LOGIN(GUIDE_LIST) { global->guide.setData(answer); }

IN_GAME(GUIDE_LIST) {
  // True only if no list had come before: slg_startGuide() then merely asked for one, and has to
  // be called again now that it is here.
  const bool first = global->guide.setData(answer, true);
  if (global->guide.isForceOver() && !global->guide.isFunGuide()) {
    if (first) global->guide.slg_startGuide();  // the hub has waited for it
    return;
  }
  // This forgets the running guide but keeps last_guide, which setData() has just worked out: with
  // 4 as the last one ended, the first games go on with 5.
  global->guide.slg_resetState();
  global->guide.guide_touch_limit = true;  // a tap on the new map would open what she doesn't mean
  global->of<GlobalListen>().guideChangeScene();
}
