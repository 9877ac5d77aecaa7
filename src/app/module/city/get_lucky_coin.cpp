// What the wishing fountain has to say, and now and then a lucky coin.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/fountain.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/module/city/doors.h"

using namespace stage;

namespace {

constexpr int coin = 4;  // the row that comes with an item

class GetLuckyCoin final : public PopupLayer {
 public:
  // The id picks the layout: 4 loads the one with an item slot, any other id the plain one. The
  // child "item" may therefore be looked up only under the same test, as below.
  GetLuckyCoin(int id, int item) : PopupLayer(id == coin ? "city/GetLuckyCoinTwo" : "city/GetLuckyCoin", {.mask_closable = true, .pop_layer = 2}) {
    const auto window = main_node->child("img_bg");
    // An id without a row leaves the label as the layout has it.
    if (const auto row = csv::fountain(id)) setRich(*window->child<Label>("dec_bg/doc"), "<bb>" + std::string(lang::translated(row->doc)));
    window->child<Label>("btn/name")->setText(LANG(id == coin ? "FOUNTAIN_BTN_NAME2" : "FOUNTAIN_BTN_NAME1"));
    window->child("btn")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    if (id == coin) {
      const auto icon = helper::component::createItemIcon(item);
      icon->setPosition(window->child("item")->centre());
      window->child("item")->add(icon);
    }
    helper::action::panelComeIn(*main_node);
  }
};
// Ties the class to its door, whose two numbers become id and item.
WINDOW(doors::getLuckyCoin, GetLuckyCoin);

}  // namespace
