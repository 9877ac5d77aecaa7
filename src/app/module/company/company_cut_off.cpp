// Something has happened to the company: first a moment of dark, then what it was.
#include "app/app.h"
#include "app/component/hub_doors.h"
#include "app/component/rich_text.h"
#include "app/csv/tables/company_random_event.h"
#include "app/helper/action.h"
#include "app/net/commands/event.h"
#include "app/system/popup_layer.h"

using namespace stage;

namespace {

class CompanyCutOff final : public PopupLayer {
 public:
  explicit CompanyCutOff(int event) : PopupLayer("company/CompanyCutOff", {.opacity = 255, .time = 2}) {
    const auto short_text = main_node->child("txt_short"), panel = main_node->child("panel");
    if (const auto row = csv::company_random_event(event)) setRich(*panel->child<Label>("txt"), "<gb>" + std::string(row->doc));
    after(2, [short_text, panel] {
      short_text->setVisible(false);
      panel->setVisible(true);
      helper::action::panelComeIn(*panel);
    });
  }

 private:
  void onPopClose() override {
    app.net.send<PLAYER_COMPANY_EVENT_FINISH>();  // the map hears what it brought
    removePopSelf();
  }
};

}  // namespace

WINDOW(doors::powerCut, CompanyCutOff);
