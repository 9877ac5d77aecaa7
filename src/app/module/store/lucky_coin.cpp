// A lucky coin, and who is on it.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/item.h"
#include "app/global/doors.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/quality.h"
#include "app/module/store/doors.h"
#include "app/system/popup_layer.h"

using namespace stage;

namespace {

// Fills itself from the item's table row alone and asks nothing of the server. Name, text and
// figure are set once in the constructor; after that the button only closes the window, and the
// way back leads to the bag.
class LuckyCoin final : public PopupLayer {
 public:
  explicit LuckyCoin(int item) : PopupLayer("store/LuckyCoin", {.mask_closable = true, .pop_layer = 2}) {
    back = doors::bag.back();
    const auto window = main_node->child("window");
    // An item without a row leaves title, text and figure unset, while the button below still gets
    // its handler and can close the window.
    if (const auto row = csv::item(item)) {
      Label& title = window->child<Plaque>("ribbon")->label();
      title.setOutline({{255, 246, 226}, 4});  // the quality's colour is dark on the red ribbon
      // The outline is set first, then the name in the colour of its quality.
      setRich(title, helper::logic::getQualityRichTag(int(row->quality), true) + std::string(row->name));
      setRich(*window->child<Label>("txt_text"), "<bb>" + std::string(row->des1));
      const auto figure = helper::armature::createByName(row->animation_id);
      figure->setScale(3.6f);
      figure->play(0);
      // The figure is scaled and started before it joins the window.
      window->child("figure")->add(figure);
    }
    const auto close = window->child<Button>("btn_ok");
    close->setTitle(LANG("PASS_EXIT_BTN1"));
    close->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    helper::action::panelComeIn(*main_node);
  }
};

}  // namespace

WINDOW(doors::luckyCoin, LuckyCoin);
