// Who holds the titles of the game match: for the best and the worst game.
#include "app/app.h"
#include "app/comm/markup.h"
#include "app/component/countdown.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/pop.h"
#include "app/helper/time.h"
#include "app/module/match/doors.h"
#include "app/net/commands/match.h"
#include "app/system/node_ext.h"
#include "proto/logic.pb.h"
#include "stage/list.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

// Every answer to GAME_MATCH_LIST fills both columns anew, and each entry opens the window of its
// title.
class GameMatch final : public PopupLayer {
 public:
  GameMatch() : PopupLayer("match/GameMatch", {.mask_closable = true}) {
    window_->child("rule")->onTouch(app.commClickHandler([] { helper::pop::rule({.title = LANG("MATCH_RULE_TITLE"), .content = LANG("MATCH_RULE_DES")}); }));
    helper::action::panelComeIn(*main_node);
    listen<GAME_MATCH_LIST>([this](const GameMatchInfoList& answer) { show(answer); });
  }

 private:
  void askServer() override { app.net.send<GAME_MATCH_LIST>(); }

  void show(const GameMatchInfoList& answer) {
    // One second after the countdown has ended the list is asked for again. That answer leads back
    // here and starts the next countdown, so the window keeps itself up to date while it is open.
    countdown(*window_->child<Label>("time"), answer.count_time(),
              {.ended = [this] { after(1, [] { app.net.send<GAME_MATCH_LIST>(); }); },
               .say =
                   [](int64_t left) {
                     return LANG("MATCH_TIME", {{"time", helper::time::intToCountDown(left, {.color = "w"})}});
                   }});
    // show() runs once for each answer, so the old entries must go first or the titles would pile
    // up.
    for (const char* column : {"list_best", "list_bad"}) window_->child<List>(column)->removeItems();
    for (const auto& title : answer.list()) {
      // A type that this build's enum does not know is left out. Of the known ones, all but the
      // two named below go into the list of the worst.
      if (!GameMatchType_IsValid(title.type())) continue;
      const bool best = title.type() == GAME_MATCH_SCORE_BEST || title.type() == GAME_MATCH_SALE_BEST;
      const auto entry = copyOf(*main_node->child("module"));
      entry->setName("title_" + std::to_string(title.type()));
      entry->child<Sprite>("img")->setPicture("#match/title_" + std::to_string(title.type()));
      setRich(*entry->child<Label>("caption"), LANG("MATCH_TITLE_", title.type()));
      // An account id of 0 means that nobody holds the title. Tags are taken out of the name
      // because the label would read them as markup.
      setRich(*entry->child<Label>("name"), title.account_id() ? withoutTags(title.name()) : LANG("MATCH_NOT_MAN"));
      // The title is copied into the handler, since a tap can come long after the answer is gone.
      entry->onTouch(app.tintClickHandler([title, end = answer.count_time()] { doors::matchGame(title, end); }));
      window_->child<List>(best ? "list_best" : "list_bad")->append(entry);
    }
    global->done("game_match.opened");
  }

  Ref<Node> window_ = main_node->child("img_bg");
};
WINDOW(doors::gameMatch, GameMatch);

}  // namespace
