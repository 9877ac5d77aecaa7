// One of the staff won't go on working without something: give it to him, and he is back at his desk.
#include "app/app.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_random_event.h"
#include "app/csv/tables/item.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/helper/quality.h"
#include "app/module/studio/making.h"
#include "app/net/commands/staff.h"
#include "app/net/commands/store.h"
#include "app/system/node_ext.h"

using namespace stage;

namespace {

// The constructor works out from the employee's current event which item he wants and how many.
// give pays for it through spend, and the window closes once EMPLOYEE_EVENT_FINISH is answered.
class StudioWorkTask final : public PopupLayer {
 public:
  explicit StudioWorkTask(int64_t employee) : PopupLayer("studio/StudioTask", {.mask_closable = true}), id_employee_(employee) {
    setName("StudioWorkTask");
    const auto& one = global->employee.getEmployee(employee);
    // An employee who isn't found, or an event without a row, leads to key 0 in the next table, so
    // the one test on item covers all these cases.
    const auto wish = csv::employee_random_event(one ? one->event_id() : 0);
    const auto item = csv::item(wish ? wish->need_item : 0);
    if (!item) {
      // Closing is put off with after, as the window is still under construction here.
      after(0, [this] { removePopSelf(); });  // he has it already
      return;
    }
    // Set only once the wish is known; showCount and give both rely on it.
    need_ = {wish->need_item, wish->item_count};
    setRich(*window_->child<Label>("img_dialog/text"), "<b>" + std::string(wish->doc));
    helper::logic::setQualityName(*window_->child<Label>("name"), item->name, int(item->quality));
    helper::component::showItem(*window_->child<Sprite>("img_icon"), need_.first);
    window_->child("img_icon")->onTouch(app.commClickHandler([this] { give(); }));
    showCount();
    helper::armature::createHalf(csv::employee(EmployeeManager::kindOf(one->employee_id()))->ui_action, *main_node->child("img_half"));
    window_->child("btn_give")->onTouch(app.commClickHandler([this] { give(); }));
    const auto cancel = window_->child<Button>("btn_cancel");
    cancel->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    stroke(*cancel);
    helper::action::panelComeIn(*main_node);
    listenTo(EMPLOYEE_EVENT_FINISH, [this](auto...) { removePopSelf(); });  // the map tells what comes of it
    listenTo(ITEM_ADD_NOTIFY, [this](auto...) { showCount(); });            // from a shop, over this window
  }

 private:
  // Holding 2 of 5 gives a red 2/5, holding 5 a green 5/5. It runs again whenever items arrive, so
  // both the colour and the icon's touch follow the stock.
  void showCount() {
    const int64_t held = global->item.getItemNum(need_.first);
    setRich(*window_->child<Label>("img_num/num"),
            (held >= need_.second ? "<g>" : "<r>") + helper::mystring::grouped(held) + "/" + std::to_string(need_.second));
    window_->child("img_icon")->setTouchable(held < need_.second);  // it only leads to what is missing
  }

  // The coins that he brings along fly from him, on the map.
  void give() {
    // While an earlier request is still held, further taps on the button or the icon do nothing,
    // so the item isn't given twice.
    if (hold_.holds()) return;
    // The window may be gone by the time spend calls this. The weak reference then skips the hold,
    // while the copied id still lets the request go out.
    const auto send = [id = id_employee_, self = Weak<StudioWorkTask>(this)] {
      if (const auto here = self.lock()) here->hold_.take();
      app.net.send<EMPLOYEE_EVENT_FINISH>([=](auto& request) {
        request.set_id(id);
        request.set_value(0);
      });
    };
    // If the item is lacking, the way back opens this window again for the same employee.
    spend({need_}, send, {.lack = {.back = doors::studioWorkTask.back(id_employee_), .pop_layer = 2}});
  }

  Hold hold_{*this, {EMPLOYEE_EVENT_FINISH}, {.level = true, .aim = StaffEvent}};
  int64_t id_employee_;
  // The item comes first, the count second.
  Cost::value_type need_;
  Ref<Node> window_ = main_node->child("img_studio");
};
WINDOW(doors::studioWorkTask, StudioWorkTask);

}  // namespace
