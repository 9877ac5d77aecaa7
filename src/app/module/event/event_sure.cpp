// Something has happened in a studio or in the district: what it was.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/pop_group.h"
#include "app/csv/tables/interest_event.h"
#include "app/global/doors.h"
#include "app/helper/links.h"
#include "proto/event.pb.h"

using namespace stage;

namespace {

// The constructor looks up the event by its id and fills in title and text. Just one kind of
// result adds a second button, which leads to the police panel.
class EventSure final : public PopupLayer {
 public:
  explicit EventSure(const LogicMsg_pb::InterestEventNotify& event) : PopupLayer("event/EventSure", {.mask_closable = true, .pop_layer = pop_group::message}) {
    const auto panel = main_node->child("panel");
    const auto close = panel->child("btn_close"), go = panel->child("btn_goto");
    close->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    const auto row = csv::interest_event(event.id());
    // An id without a row leaves the label as the layout has it, and onEnter() then decides
    // whether the window stays.
    if (!row) return;
    setRich(*panel->child<Label>("title"), std::string(row->title));
    setRich(*panel->child<Label>("txt"), "<bb>" + std::string(row->doc));
    constexpr int arrest = 10;
    // For all other results the window is finished here, with the one button to close it.
    if (row->result_type1_1 != arrest) return;
    // Moves the first button 112 to the left to make room for the second.
    close->setPosition(close->position() - Point{112, 0});
    go->setVisible(true);
    go->onTouch(app.commClickHandler([this] {
      removePopSelf();
      helper::links::toLoading({.company = false, .parent = "panel_studio", .child = "panel_police"});
    }));
  }

 private:
  void onEnter() override {
    if (main_node->child<Label>("panel/txt")->text().empty()) remove();  // nobody has written what this is
  }
};

}  // namespace

WINDOW(doors::event, EventSure);
