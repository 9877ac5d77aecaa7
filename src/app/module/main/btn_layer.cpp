// What has no place of its own on a standing screen: whoever competes, mail, options, awards, the calendar.
#include <algorithm>

#include "app/app.h"
#include "app/component/hub_buttons.h"
#include "app/component/hub_doors.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/global/global.h"
#include "app/global/red.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/links.h"
#include "app/helper/pop.h"
#include "app/system/popup_layer.h"
#include "stage/list.h"

using namespace stage;

namespace {

// Gathers buttons from the hub in one popup list. An entry names a hub button, and picture, dot
// and lock are taken from that, so what a tap does is laid down once, in hubButtons(). press then
// either opens the button's window with a way back to this list, or closes the list and lets the
// hub of the current scene press the button. An entry that matches no hub button gets its picture
// and a message from talk.
struct Entry {
  std::string_view cell, caption, button;  // of the hub, which does the same; none: it is still to come
};
// The cells appear in this order. The first name is given to the cell, the last is looked up in
// the hub, and they can differ: img_calendar stands for the hub's img_activity.
constexpr Entry entries[] = {{"img_rank", "MAIN_IMG_RANK", "img_rank"},
                             {"img_market", "MAIN_IMG_MARKET", "img_market"},
                             {"img_match", "MAIN_IMG_MATCH", "img_match"},
                             {"img_investors", "MAIN_IMG_INVESTORS", "img_investors"},
                             {"img_mail", "MAIN_IMG_MAILS", "img_mail"},
                             {"img_set", "MAIN_IMG_SET", "img_set"},
                             {"img_talk", "MAIN_IMG_TALK", ""},
                             {"img_achieve", "MAIN_IMG_ACHIEVE", "img_achieve"},
                             {"img_calendar", "MAIN_IMG_CALENDAR", "img_activity"},
                             {"cdk_reward", "MAIN_IMG_CDK", "img_cdk"}};

class BtnLayer final : public PopupLayer {
 public:
  BtnLayer() : PopupLayer("main/BtnLayer", {.mask_closable = true}) {
    const auto list = main_node->child<List>("img_studio/list");
    list->fill(std::size(entries), [this](Node& cell, size_t i) {
      const auto& [name, caption, like] = entries[i];
      cell.setName(name);
      setRich(*cell.child<Label>("Text_1"), LANG(caption));
      const auto button = std::ranges::find(hubButtons(), like, &HubButton::name);
      // end() must be ruled out before the lines below read through the iterator.
      if (button == hubButtons().end()) return talk(cell);
      cell.child<Sprite>("img")->setPicture(button->picture);
      cell.child<Sprite>("img")->setGrey(closed(*button));
      cell.child("closed")->setVisible(closed(*button));
      if (button->dot) global->red.checkRed(&cell, *button->dot, {}, {.offset = {-20, -25}, .corner = 2});
      // Points into hubButtons() itself, so that list must stay in place for as long as a cell can
      // be tapped.
      cell.onTouch(app.commClickHandler([this, button = &*button] { press(*button); }));
    });
    helper::component::arrowListView(*list);
    helper::action::panelComeIn(*main_node);
  }

 private:
  void talk(Node& cell) {
    cell.child<Sprite>("img")->setPicture("#ui/horn");
    cell.onTouch(app.commClickHandler([this] {
      removePopSelf();
      helper::pop::message(LANG("MODULE_NOT_OPEN"));
    }));
  }

  void press(const HubButton& button) {
    // Asked again at the tap, and before anything closes: if the button does not open, the list
    // stays.
    if (!opens(button)) return;
    const bool returns = button.window && !button.feature;  // it is told the way back
    // The window learns that its way back is this list, and back is set before the popup is
    // removed. The return below keeps the hub from pressing the same button a second time.
    if (returns) back = button.window(doors::moreButtons.back());
    removePopSelf();
    if (returns) return;
    // In a scene that is no hub the cast gives null, and the tap only closes the list.
    if (auto* hub = dynamic_cast<helper::links::Hub*>(app.getCurScene())) hub->press(button.name);
  }
};

}  // namespace

WINDOW(doors::moreButtons, BtnLayer);
