// What to do with a studio: raise it, give people a desk in it, make a game.
#include <algorithm>

#include "app/app.h"
#include "app/comm/can_work.h"
#include "app/component/tone.h"
#include "app/config/lang.h"
#include "app/csv/tables/studio.h"
#include "app/global/company.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/pop.h"
#include "app/module/staff/doors.h"
#include "app/module/studio/build_doors.h"
#include "app/module/studio/making.h"
#include "app/system/calm.h"

using namespace stage;

namespace {

// Offers the three things to do with a studio and lets each through only if its people allow it.
// The buttons share press(), which handles the touch and then calls the method behind the button.
// Building and staff are held back while staffWalks() is true, and making a game needs at least
// one person who is free for it. What passes goes on through goOn, with the studio's number copied
// into the next step.
class StudioWork final : public PopupLayer {
 public:
  explicit StudioWork(int no) : PopupLayer("studio/StuioWork", {.opacity = 0, .mask_closable = true}), company_no_(no) {
    setName("StudioWork");
    const auto panel = main_node->child("img_studio");
    const auto& studio = studioAt(no);
    if (const auto row = csv::studio(studio.decorate(), studio.lv()))
      panel->child<Label>("name")->setText(LANG("STUDIO_WORK_NAME", {{"name", row->name}, {"level", studio.lv()}}));
    if (global->company.studioEmployee(no).empty()) {  // then a game isn't the next step
      setTone(*panel->child<Button>("btn_staff"), "go");
      setTone(*panel->child<Button>("btn_develop"), "calm");
    }
    press(*panel->child<Button>("btn_build"), [this] { onBtnBuild(); });
    press(*panel->child<Button>("btn_staff"), [this] { onBtnStaff(); });
    press(*panel->child<Button>("btn_develop"), [this] { onBtnDevelop(); });
    helper::action::panelComeIn(*main_node);
  }

 private:
  void onEnter() override { global->done("studio.opened"); }

  void press(Button& button, std::function<void()> act) {
    button.onTouch([&button, act = std::move(act)](Node& self, const Touch& touch) {
      app.commClickEffect(self, touch.phase);
      // Pressed when the touch begins and released at any other phase but a move, so a touch that
      // is broken off does not leave the button down.
      if (touch.phase != Touch::moved) button.setPressed(touch.phase == Touch::began);
      if (touch.phase != Touch::ended || meantElse(self, touch.at)) return;
      tapped(self);
      act();
    });
  }

  void onBtnBuild() {
    if (!staffWalks(company_no_)) goOn(*this, [no = company_no_] { doors::studioBuildLevel(no); });
  }

  void onBtnStaff() {
    const auto staff = global->company.studioEmployee(company_no_);
    // One arrested person is enough to stop this, whereas a game needs just one person who can
    // work.
    if (std::ranges::any_of(staff, [](const auto& one) { return one->is_arrested(); })) return helper::pop::message(LANG("INTEREST_STAFF_DETENT"));
    if (!staffWalks(company_no_)) goOn(*this, [no = company_no_] { doors::staffList(no); });
  }

  void onBtnDevelop() {
    const auto staff = global->company.studioEmployee(company_no_);
    // Holds for a studio without people, too; the message then tells whether nobody is employed or
    // everybody has an event.
    if (std::ranges::none_of(staff, [](const auto& one) { return !one->event_id(); })) {
      helper::pop::message(LANG(staff.empty() ? "STUDIO_WORK_EMPLOY" : "STUDIO_WORK_OUT"));
      return removePopSelf();
    }
    // Tells whether anybody remains when those who are busy in the given sense are left out; false
    // if there is nobody.
    const auto left = [&](auto busy) { return std::ranges::any_of(staff, [&](const auto& one) { return !busy(*one); }); };
    // The three zeros leave subject, type and platform open.
    if (left([](const auto& one) { return !canWork(one) || one.is_in_event(); }))
      return goOn(*this, [no = company_no_] { doors::studioType(no, doors::studioWork.back(no), 0, 0, 0); });
    // From here on nobody can work, and the tests look for the reason. With one arrested and one
    // in a stall, not all are arrested, but nobody is left besides such people, so the message is
    // INTEREST_STAFF_INSTALL.
    if (!left([](const auto& one) { return one.is_arrested(); })) return helper::pop::message(LANG("INTEREST_STAFF_DETENT"));
    helper::pop::message(
        LANG(left([](const auto& one) { return one.is_arrested() || one.is_in_stall(); }) ? "INTEREST_STAFF_NO_HAVE" : "INTEREST_STAFF_INSTALL"));
  }

  int company_no_;
};
WINDOW(doors::studioWork, StudioWork);

}  // namespace
