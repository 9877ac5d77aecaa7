#include "app/component/net_status.h"

#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/layers.h"
#include "app/config/pop_group.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/pop.h"
#include "app/net/commands/login.h"

using namespace stage;

namespace {

constexpr const char* node_name = "_net_status_node_";
constexpr int reconnect_tag = 12345;
constexpr float patience = 3, breath = 0.5f;  // seconds for a first answer; between a refusal and the next try
constexpr int most_patient = 4;               // times as long at last: on a slow line each answer would come to a link that is gone

}  // namespace

// Before the player is in the game the login screen looks after its link itself.
void NetStatus::show(std::string_view state) {
  if (!stage::running() || (!app.net.is_running && !state.empty())) return;
  auto open = stage::running()->find<NetStatus>(node_name);
  if (state.empty()) {
    if (!open) return;
    open->state_.clear();
    open->removePopFlag();
    return open->remove();
  }
  if (!open) {
    open = make<NetStatus>();
    open->setName(node_name);
    stage::running()->add(open, layer::above_windows);
  }
  open->setStatus(state);
}

bool NetStatus::nobodyTaps() {
  const auto scene = stage::running();
  return scene && (scene->find(node_name) || scene->find("_waiting_"));
}

NetStatus::NetStatus() : PopupLayer({.pop_layer = pop_group::news}) {
  main_node = app.loadJson(this, "NetStatus");
  listenTo(LOGIN_RESP, [this](int, std::string_view body, int error) { onLoginResp(body, error); });
  afterLostLink([] { show(); });  // all is known again: what has been paid, too
}

void NetStatus::onEnter() { helper::pop::waiting(false, "", {.force = true}); }

// Its scene has gone before the link was back: the next one goes on.
void NetStatus::onExit() {
  if (!state_.empty()) stage::after(0, [state = state_] { show(state == "login" ? "asked" : state); });
}

void NetStatus::setStatus(std::string_view state) {
  state_ = state;
  stop(reconnect_tag);
  if (state == "closed") return say("NET_RECONNECT");
  if (state == "failure") return say("NET_FAILURE");
  say("NET_LOGIN");
  if (state == "asked" && global->comm.logined) return loggedIn();  // it was heard as the scenes changed
  unheard_ = std::min(unheard_ + 1, most_patient);
  if (state != "asked") app.net.login(global->player.account(), global->player.sid(), true);
  run(wait(patience * float(unheard_)).then(call([] { app.net.reconnect(); })).tagged(reconnect_tag));
}

// What the record in the answer says is stored by the model, which also shows the door to an account that is no longer let in.
void NetStatus::onLoginResp(std::string_view body, int error) {
  stop(reconnect_tag);
  unheard_ = 0;
  constexpr int busy = 2, full = 6;
  LogicMsg_pb::LoginResp answer;
  if (error == 0 && readAnswer(answer, body, error, true) && answer.result() == 0) return loggedIn();
  say(error == busy || answer.result() == full ? "SERVER_BUSY" : "SERVER_NOT_OPEN");
  run(wait(breath).then(call([this] { setStatus("login"); })).tagged(reconnect_tag));
}

void NetStatus::loggedIn() {
  state_.clear();  // its scene may go now, as in the tutorial: nobody logs in again
  run(wait(patience).then(call([] { show(); })).tagged(reconnect_tag));
}

void NetStatus::say(std::string_view key) { setRich(*main_node->child<Label>("img_bg/Text_2"), LANG(key)); }

AT_START(link_status) { upward::linkStatus = NetStatus::show; }
