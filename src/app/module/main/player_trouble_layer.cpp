// Angry players stand at the door: four ways to settle it.
#include <map>

#include "app/app.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/csv/tables/protest.h"
#include "app/global/global.h"
#include "app/global/pop.h"
#include "app/helper/action.h"
#include "app/helper/pop.h"
#include "app/module/main/protest_doors.h"
#include "app/net/commands/event.h"
#include "stage/list.h"

using namespace stage;

namespace {

// Offers one button for each way in the table and sends the chosen one. Touches are held from the
// choice on, and how they are released depends on how the request ends.
class PlayerTroubleLayer final : public PopupLayer {
 public:
  PlayerTroubleLayer() : PopupLayer("main/PlayerTroubleLayer", {.mask_closable = true}) {
    std::map<int64_t, std::string_view> ways;  // every outcome names its way
    // emplace keeps the first name of a type and ignores later rows of the same type: (1, A), (1,
    // B), (2, C) give the buttons A and C, ordered by type.
    for (const auto& row : csv::protest) ways.emplace(row.type, row.name);
    const auto list = main_node->child<List>("img_bg/list");
    for (const auto& [way, name] : ways) {
      const auto button = list->append();
      setRich(*button->child<Label>("txt"), name);
      button->onTouch(app.commClickHandler([this, way = way] { choose(int(way)); }));
    }
    helper::action::panelComeIn(*main_node);

    // Nobody touches anything until the map has shown how it ended.
    listen<PROTEST_SOLVE>(
        [this](const auto& outcome) {
          global->pop.addLayerPop(PlayerEvent, doors::eventResult.back(outcome));
          removePopSelf();
        },
        [] { helper::pop::holdTouches(false); });
  }

 private:
  void choose(int way) {
    // Touches are held before sending. If the request is not sent, no answer will come to release
    // them, so that is done here at once.
    helper::pop::holdTouches(true);
    if (!hold_.send<PROTEST_SOLVE>([=](auto& request) { request.set_id(way); })) helper::pop::holdTouches(false);
  }

  Hold hold_{*this, {PROTEST_SOLVE}, {.level = true, .data = true, .aim = PlayerEvent}};
};

WINDOW(doors::playerTrouble, PlayerTroubleLayer);

}  // namespace
