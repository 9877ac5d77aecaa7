// A bubble over an empty plot: the way to the styles in which something can be built there.
#include "app/app.h"
#include "app/helper/action.h"
#include "app/module/studio/build_doors.h"

namespace {

class StudioBuild final : public PopupLayer {
 public:
  explicit StudioBuild(int no) : PopupLayer("studio/StudioBuild", {.opacity = 0, .mask_closable = true}) {
    main_node->child("img_studio")->onTouch(app.tintClickHandler([this, no] {
      removePopSelf();
      stage::after(0.4, [no] { doors::studioBuildType(doors::studioBuild.back(no), no); });
    }));
    helper::action::panelComeIn(*main_node);
  }
};

WINDOW(doors::studioBuild, StudioBuild);

}  // namespace
