// At the league's hall, for a company without one: found a league, or join one.
#include <algorithm>

#include "app/app.h"
#include "app/module/commerce/doors.h"
#include "app/module/zone/doors.h"
#include "app/system/node_ext.h"

using namespace stage;

namespace {

// Grows a small window with two buttons out of the hall's place on the screen and shrinks it back
// there on closing. Either button closes the window first and then opens its door.
class CommerceCreateSelect final : public PopupLayer {
 public:
  explicit CommerceCreateSelect(Point at) : PopupLayer("zone/CommerceCreateSelect", {.opacity = 20, .mask_closable = true}), hall_(at) {
    window_->setPosition(hall_);
    window_->setScale(0);
    window_->run(scaleTo(1, 0.1f).with(moveTo(place(), 0.1f)).tagged(ARRIVE_ACTION_TAG));
    window_->child("btn1")->onTouch(app.commClickHandler([this] { go(doors::foundLeague); }));
    window_->child("btn2")->onTouch(app.commClickHandler([this] { go(doors::joinLeague); }));
  }

 private:
  void layoutRevise() override { window_->setPosition(place()); }
  Point place() const {  // beside the hall, and on the screen
    // Keeps 10 free at each edge: a window 300 wide on a view of 640 has its middle between 160
    // and 480.
    const Size half{window_->size().w / 2 + 10, window_->size().h / 2 + 10}, all = view().size;
    return {std::clamp(hall_.x - 100, half.w, all.w - half.w), std::clamp(hall_.y - 100, half.h, all.h - half.h)};
  }
  void go(const Door<>& door) {
    onPopClose();
    door();
  }
  void onPopClose() override {
    removePopFlag();
    window_->run(scaleTo(0, 0.1f).with(moveTo(hall_, 0.1f)));
    // Waits as long as the shrinking takes, so the window isn't cut off halfway.
    run(wait(0.1f).then(removeSelf()));
  }

  Point hall_;
  Ref<Node> window_ = main_node->child("img_bg");
};
WINDOW(doors::commerceCreateSelect, CommerceCreateSelect);

}  // namespace
