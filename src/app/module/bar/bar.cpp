// The bar after work: everybody who is here, and the way to who would like to work here, too.
#include <algorithm>

#include "app/app.h"
#include "app/comm/best_first.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/module/bar/doors.h"
#include "app/net/commands/staff.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::EmployeeInfo, LogicMsg_pb::EmployeeInfoList, LogicMsg_pb::LikeAchieveInfo;

namespace {

// Seats the staff in a list, best first, and leads on to the shop, the awards or a single person.
// Opening it asks for two things: the staff, which show() sorts and seats, and the awards, which
// merely decide whether the gift sign appears. Every way out goes through leaveFor(). The order in
// staff_ matters beyond this window, because a tapped card passes on the whole list with its
// index.
class Bar final : public PopupLayer {
 public:
  Bar() : PopupLayer("bar/Bar", {.mask_closable = true}) {
    helper::component::arrowsBeside(*list_, *window_->child("btn_left"), *window_->child("btn_right"));
    window_->child("room/btn_shop")->onTouch(app.commClickHandler([this] { leaveFor(doors::barShop.back()); }));
    awards_->onTouch(app.commClickHandler([this] { leaveFor(doors::graceAchieve.back()); }));
    helper::action::panelComeIn(*main_node);

    listen<EMPLOYEE_LIST>([this](const EmployeeInfoList& staff) { show(staff); });
    listen<LIKE_ACHIEVE_LIST>([this](const auto& awards) {
      // One award with status 1 is enough for the sign.
      if (std::ranges::count(awards.list(), 1, &LikeAchieveInfo::status)) announce();
    });
  }

 private:
  void askServer() override {
    app.net.send<EMPLOYEE_LIST>();
    app.net.send<LIKE_ACHIEVE_LIST>();
  }
  void onExit() override { global->guide.notEndStart(FunGuideType::BackMain); }

  void show(const EmployeeInfoList& staff) {
    // Kept in the window, since the seats are filled one after another and read their person from
    // here by index.
    staff_.assign(staff.list().begin(), staff.list().end());
    std::ranges::sort(staff_, {}, bestFirst);
    // A fresh list from the server replaces the old seats instead of adding to them.
    list_->removeItems();
    helper::component::fillInTurn(*list_, staff_.size(), 0.1f, [this](Node& seat, size_t i) { seatOne(seat, i); });
  }

  void seatOne(Node& seat, size_t i) {
    const auto& who = staff_[i];
    const auto card = helper::component::createStaffIcon(who.id(), {.scale = 0.65f, .press = [this, i] { leaveFor(doors::grace.back(staff_, int(i))); }});
    card->setName("guest_" + std::to_string(who.id()));
    card->setAnchor({0.5f, 0.5f});
    card->setPosition(seat.child("card")->centre());
    seat.child("card")->add(card);
    seat.child<Label>("txt_like")->setText(std::to_string(who.like_lv()));
    // The first seat alone goes on from here, and just while the bar's guide isn't over. Its card
    // trades the name made from the id for a fixed one, which doesn't depend on who sits there.
    if (i > 0 || global->guide.isGuideOver(FunGuideType::Bar)) return;
    card->setName("bar_guide_staff");
    global->done("bar.guests_shown");
  }

  // Something waits among the awards, though their door stays closed.
  void announce() {
    const auto gift = awards_->child("img_gift");
    gift->setVisible(true);
    // Moved by 5 beforehand, so that the loop, which takes 5 off and gives it back, ends each
    // round where it began.
    gift->setPosition(gift->position() + Point{0, 5});
    gift->run(moveBy({0, -5}, 0.5f).then(moveBy({0, 5}, 0.5f)).forever());
  }

  void leaveFor(Back next) {
    // The destination must be set before the window closes.
    back = std::move(next);
    removePopSelf();
  }

  Ref<Node> window_ = main_node->child("window"), awards_ = window_->child("room/img_box");
  Ref<List> list_ = window_->child<List>("list");
  Staff staff_;
};

WINDOW(doors::bar, Bar);

}  // namespace
