// Who leads which part of the work: six heads to drag about. Whoever asked gets the new order when the window closes.
#include "app/component/leads.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/module/studio/older.h"

using namespace stage;
using LogicMsg_pb::EmployeeInfo;

namespace {

// Wraps the Leads component in a window of its own, with heads only. The group decides both the
// layer and who may appear; closing copies the order out of leads_ for the caller's callback.
constexpr int usual_group = 2;

class StudioFenpei final : public PopupLayer {
 public:
  StudioFenpei(const std::vector<int64_t>& leads, const std::function<void(std::vector<int64_t>)>& done, int group)
      : PopupLayer("studio/StudioFenpei", {.mask_closable = true, .pop_layer = group ? group : usual_group}),
        done_(done),
        leads_(*main_node->child("img_bg"), {.ids = leads, .find = group > usual_group ? anybody : whoIsHere, .only_heads = true}) {
    helper::action::panelComeIn(*main_node);
  }

 private:
  static Record<EmployeeInfo> anybody(int64_t id) { return global->employee.getEmployee(id); }
  // An event, a booth or a walk keeps somebody out, by an empty record.
  static Record<EmployeeInfo> whoIsHere(int64_t id) {
    const auto& one = global->employee.getEmployee(id);
    return one && !one->event_id() && !one->is_in_stall() && !global->employee.isWalking(id) ? one : Record<EmployeeInfo>();
  }
  void onPopClose() override {
    // Callback and order are copied, as the window may be gone half a second later.
    if (done_) stage::after(0.5f, [done = done_, order = leads_.ids()] { done(order); });
    removePopSelf();
  }

  std::function<void(std::vector<int64_t>)> done_;
  Leads leads_;
};
WINDOW(doors::studioLeads, StudioFenpei);

}  // namespace
