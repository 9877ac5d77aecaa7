// What has no place of its own on a standing screen: whoever competes, mail, options, awards, the calendar.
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
#include "app/system/popup_layer.h"
#include "stage/list.h"

using namespace stage;

namespace {

class BtnLayer final : public PopupLayer {
 public:
  BtnLayer() : PopupLayer("main/BtnLayer", {.mask_closable = true}) {
    const auto list = main_node->child<List>("img_studio/list");
    std::vector<const HubButton*> entries;
    for (const HubButton& button : hubButtons())
      if (button.where & HubButton::more) entries.push_back(&button);
    list->fill(entries.size(), [this, entries](Node& cell, size_t i) {
      const HubButton& entry = *entries[i];
      cell.setName(entry.name);
      cell.child<Sprite>("img")->setPicture(entry.picture);
      setRich(*cell.child<Label>("Text_1"), LANG(entry.caption));
      cell.child<Sprite>("img")->setGrey(closed(entry));
      cell.child("closed")->setVisible(closed(entry));
      if (entry.dot && !closed(entry)) global->red.checkRed(&cell, *entry.dot, {}, {.offset = {-20, -25}, .corner = 2});
      cell.onTouch(app.commClickHandler([this, &entry] { press(entry); }));
    });
    helper::component::arrowListView(*list);
    helper::action::panelComeIn(*main_node);
  }

 private:
  void press(const HubButton& entry) {
    if (!opens(entry)) return;
    const bool returns = entry.window && !entry.feature;  // it is told the way back
    if (returns) back = entry.window(doors::moreButtons.back());
    removePopSelf();
    if (returns) return;
    if (auto* hub = dynamic_cast<helper::links::Hub*>(app.getCurScene())) hub->press(entry.name);
  }
};

}  // namespace

WINDOW(doors::moreButtons, BtnLayer);
