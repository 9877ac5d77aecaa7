// What the next levels bring.

#include "app/app.h"
#include "app/component/even_lines.h"
#include "app/component/hub_doors.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/pop.h"
#include "app/system/popup_layer.h"
#include "stage/list.h"

using namespace stage;

namespace {

// The constructor looks up the nearest level above the player's at which the table announces
// something, and fills the window from that one row.
class OpenSoon final : public PopupLayer {
 public:
  OpenSoon() : PopupLayer("main/OpenSoon", {.mask_closable = true}) {
    const auto window = main_node->child("img_bg");
    window->child("btn_ok")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    helper::action::panelComeIn(*main_node);
    const csv::SystemUnlock* next = nullptr;
    // Rows without a reminder and levels from 9999 up are passed over. The strict comparison keeps
    // the first of equal rows: at level 12, rows for 20, 15 and 15 give the first 15.
    for (const auto& row : csv::system_unlock)
      if (row.remind > 0 && row.lv > global->player.level() && row.lv < 9999 && (!next || row.lv < next->lv)) next = &row;
    if (!next) {
      helper::pop::message(LANG("SYSTEM_ALL_OPEN"));
      return;
    }

    setRich(*window->child<Label>("title"), std::string(next->name));
    setEven(*window->child<Label>("describe"), "<bb>" + std::string(next->describe));
    window->child<Label>("need")->setText(LANG("SYSTEM_LOCK_LV", {{"num", next->lv}}));
    window->child<Sprite>("scene/icon")->setPicture("#lose_path/" + std::string(next->icon));
    const auto items = csv::numbers(next->item);
    window->child("txt_maybe")->setVisible(!items.empty());
    // fill() works on the layout before the list gets its zero cells. The items are copied into
    // the cell function, so it does not depend on this local variable.
    if (items.empty()) fill();
    window->child<List>("list")->fill(items.size(),
                                      [items](Node& cell, size_t i) { helper::component::showItem(*cell.child<Sprite>("img_item"), items[i], {.tip = true}); });
  }

 private:
  // Without things to come, the picture takes their room.
  void fill() {
    // Both moves are relative to the present positions, so this may run only once for a window; a
    // second call would shift everything again.
    const auto scene = main_node->child("img_bg/scene"), words = main_node->child("img_bg/describe");
    scene->setScale(1.4f);
    scene->setPosition(scene->position() - Point{0, 34});
    words->setPosition(words->position() - Point{0, 84});
  }
};

}  // namespace

WINDOW(doors::openSoon, OpenSoon);
