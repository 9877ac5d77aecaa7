// The chief says sorry to the players. What follows waits until this has closed.
#include "app/config/pop_group.h"
#include "app/helper/action.h"
#include "app/module/main/protest_doors.h"

namespace {

class ApologizeLayer final : public PopupLayer {
 public:
  explicit ApologizeLayer(std::function<void()> on_exit)
      : PopupLayer("main/ApologizeLayer", {.mask_closable = true, .pop_layer = pop_group::protest}), on_exit_(std::move(on_exit)) {
    helper::action::panelComeIn(*main_node);
  }

 private:
  void onExit() override {
    if (on_exit_) std::exchange(on_exit_, {})();
  }
  std::function<void()> on_exit_;
};

WINDOW(doors::apologize, ApologizeLayer);

}  // namespace
