/*
 * Builds the common part of a window over a busy studio: name, icon, sounds and two buttons whose
 * taps go to the subclass's handlers. A timer keeps calling setContent, so the subclass draws its
 * changing state there.
 */
#include "app/module/studio/work_window.h"

#include "app/app.h"
#include "app/helper/action.h"
#include "app/helper/layout.h"
#include "app/module/studio/making.h"
#include "app/system/node_ext.h"

using namespace stage;

WorkWindow::WorkWindow(std::string_view name, const Ref<Node>& icon, int studio)
    : PopupLayer("studio/StuioWorkCancel", {.opacity = 0, .mask_closable = true}), studio_(studio) {
  panel_->child<Label>("name")->setText(name);
  helper::layout::addChildCenter(*panel_->child("panel"), icon);
  cancel_->data<ClickSound>().name = "project_stopped";
  speed_->data<ClickSound>().name = "game_finished";
  cancel_->onTouch(app.commClickHandler([this] { onBtnCancel(); }));
  speed_->onTouch(app.commClickHandler([this] { onBtnSpeed(); }));
  helper::action::panelComeIn(*main_node);
  // setContent is still pure virtual while this constructor runs, so it is left to the timer.
  every(0.1f, [this] { setContent(); });
}

// However it goes, the frame goes with it.
void WorkWindow::detached() {
  PopupLayer::detached();
  showStateChoose(studio_, false);
}
