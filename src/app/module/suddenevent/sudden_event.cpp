// A window for surprises. There is none in it yet.
#include "app/helper/action.h"
#include "app/system/popup_layer.h"

namespace {

class SuddenEvent final : public PopupLayer {
 public:
  SuddenEvent() : PopupLayer("suddenevent/SuddenEvent", {.mask_closable = true}) { helper::action::panelComeIn(*main_node); }
};

POPUP("app.module.suddenevent.SuddenEvent", SuddenEvent);

}  // namespace
