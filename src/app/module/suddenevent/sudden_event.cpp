// A window for surprises. There is none in it yet.
#include "app/helper/action.h"
#include "app/module/suddenevent/doors.h"

namespace {

class SuddenEvent final : public PopupLayer {
 public:
  SuddenEvent() : PopupLayer("suddenevent/SuddenEvent", {.mask_closable = true}) { helper::action::panelComeIn(*main_node); }
};

WINDOW(doors::surprise, SuddenEvent);

}  // namespace
