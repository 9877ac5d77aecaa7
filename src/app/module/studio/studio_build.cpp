// A bubble over an empty plot: the way to the styles in which something can be built there.
#include "app/app.h"
#include "app/helper/action.h"
#include "app/module/studio/build_doors.h"
#include "app/module/studio/making.h"

namespace {

class StudioBuild final : public PopupLayer {
 public:
  explicit StudioBuild(int no) : PopupLayer("studio/StudioBuild", {.opacity = 0, .mask_closable = true}) {
    const auto choose = [this, no] { goOn(*this, [no] { doors::studioBuildType(doors::studioBuild.back(no), no); }); };
    main_node->child("img_studio")->onTouch(app.tintClickHandler(choose));
    helper::action::panelComeIn(*main_node);
  }
};

WINDOW(doors::studioBuild, StudioBuild);

}  // namespace
