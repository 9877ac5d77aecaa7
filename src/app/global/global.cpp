/*
 * Ties the managers together into one model, starts it after login and takes it down when the
 * account is changed. The handle at the end holds the current model and can be renewed. At the
 * start of the program, functions are handed to the lower rooms, through which they ask about the
 * player without knowing the model.
 */
#include "app/global/global.h"

#include <stdexcept>

#include "app/app.h"
#include "app/config/config.h"
#include "app/global/achieve.h"
#include "app/global/activity.h"
#include "app/global/announce.h"
#include "app/global/ceo.h"
#include "app/global/chat.h"
#include "app/global/comm.h"
#include "app/global/commerce.h"
#include "app/global/company.h"
#include "app/global/companyop.h"
#include "app/global/dev_match.h"
#include "app/global/develop.h"
#include "app/global/dialog.h"
#include "app/global/employee.h"
#include "app/global/friend.h"
#include "app/global/global_listen.h"
#include "app/global/guide.h"
#include "app/global/hack.h"
#include "app/global/init_request.h"
#include "app/global/item.h"
#include "app/global/mission.h"
#include "app/global/papa.h"
#include "app/global/pass.h"
#include "app/global/pigeon.h"
#include "app/global/player.h"
#include "app/global/pop.h"
#include "app/global/red.h"
#include "app/global/sale.h"
#include "app/global/scope.h"
#include "app/global/scorerecord.h"
#include "app/global/stall.h"
#include "app/global/tips.h"
#include "app/global/worldmis.h"
#include "app/global/zonebuild.h"
#include "app/sdk/sdk.h"
#include "app/system/upward.h"

template <class T>
T& GlobalObj::own() {
  return of<T>();
}

// Stands after the managers' headers, where their types are complete.
GlobalObj::GlobalObj() = default;

// Listening begins only once the requests are through, and before the caller's done. If they fail,
// only failed is passed on. The callback uses this object, which must live until then.
void GlobalObj::initRequest(std::function<void()> done, std::function<void()> failed) {
  of<InitRequest>().go(
      [this, done = std::move(done)] {
        of<GlobalListen>().startListen();  // before any screen, so that screens find the model up to date
        done();
      },
      std::move(failed));
}

void GlobalObj::done(std::string_view what) { guide.done(what); }

// Listeners, guide and windows are stopped before the link is cut, so they don't work on while it
// goes down. The change to the login scene comes last.
void GlobalObj::toggleAccount() {
  helper::sdk().onLog(4);
  of<GlobalListen>().stopListen();
  guide.changeSceneDo();
  pop.resetPopLayer();
  app.net.is_running = false;  // first: the end of this link is no loss
  app.net.disconnect();
  app.net.reset();
  upward::toReplaySence("LoginScene");
}

// ---- The handle ----

Global& global = *new Global;  // never destroyed: screens that go at the very end may still read it

// The new model is built before the old one is let go, so for a moment both exist.
void Global::renew() { now_ = std::make_unique<GlobalObj>(); }

// Fails loudly instead of handing out an empty model.
void Global::absent() { throw std::logic_error("nobody has logged in yet"); }

// What lower rooms ask about the player.
AT_START(model) {
  // These functions may be called before anybody has logged in, so each tests the handle first and
  // has an answer without a model.
  upward::logined = [] { return global && global->comm.logined; };
  upward::loggingIn = [] {
    if (global) global->comm.logined = false;
  };
  // Without a model the device's clock stands in for the server's.
  helper::serverTime = [] { return global ? global->comm.server_time : stage::deviceTime(); };
  upward::playerInfo = []() -> const google::protobuf::Message* { return global ? &global->player.getPlayerInfo() : nullptr; };
  upward::playerFlag = []() -> const google::protobuf::Message* { return global ? &global->player.getPlayerFlag() : nullptr; };
  upward::itemNum = [](int64_t item) { return global ? global->item.getItemNum(item) : 0; };
  upward::toggleAccount = [] {
    if (global) global->toggleAccount();
  };
  // Without a model no guide can hold the player up, so this is true, while isGuideEndById says
  // false.
  upward::isForceOver = [] { return !global || global->guide.isForceOver(); };
  upward::sendGuide = [](int guide, int status) {
    if (global) global->guide.sendGuide(guide, status);
  };
  upward::isGuideEndById = [](int guide) { return global && global->guide.isGuideEndById(guide); };
}
