// The bags are packed: how well somebody travels, for how long, and what that costs.
#include <array>

#include "app/app.h"
#include "app/component/spend.h"
#include "app/component/tabs.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/travel.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/module/outline/doors.h"
#include "app/module/outline/places.h"
#include "app/net/commands/outline.h"

using namespace stage;

namespace {

// Two rows of tabs, comfort and hours, set the price. Starting pays it and sends the request, and
// the window leaves only when the server answers TRAVEL_START.
class OutLineDetail final : public PopupLayer {
 public:
  OutLineDetail(int place, Staff travellers) : PopupLayer("outline/OutLineDetail", {.mask_closable = true}), place_(place), travellers_(std::move(travellers)) {
    if (const auto row = csv::travel(place)) {
      window_->child<Sprite>("sea/img")->setPicture(pictureOf(place));
      window_->child<Label>("sea/name")->setText(row->name);
      showItems(*window_->child<List>("often"), row->item1);
      showItems(*window_->child<List>("luck"), row->item2);
    }
    // Only the first of the travellers gets a picture, though setOff() sends them all.
    if (!travellers_.empty()) {
      const auto seat = window_->child("traveller");
      const auto face = helper::component::createStaffItemIcon(travellers_.front().id(), {.scale = 0.9f});
      face->setPosition(seat->centre());
      seat->add(face);
    }
    start_->onTouch(app.commClickHandler([this] { setOff(); }));
    helper::action::panelComeIn(*main_node);
    listen<TRAVEL_START>([this](const auto&) {
      // Set before removal, so that the way leads back to the club's list.
      back = doors::outline.back();
      removePopSelf();
    });
  }

 private:
  void onEnter() override {
    comfort_.select(1);
    hours_.select(1);
    global->done("journey.opened");
  }

  // Comfort picks one of three costs and the hours tab multiplies it: comfort 2 with a count of
  // 100 and tab 3 costs 300. No selection yet counts as the first tab, and an unknown place costs
  // nothing.
  Cost cost() const {
    const auto row = csv::travel(place_);
    if (!row) return {};
    const std::array ids{row->cost_id1, row->cost_id2, row->cost_id3}, counts{row->cost_count1, row->cost_count2, row->cost_count3};
    const size_t comfort = size_t(std::max(1, comfort_.selected())) - 1;
    Cost cost = csv::pairs(ids[comfort], counts[comfort]);
    for (auto& [item, count] : cost) count *= std::max(1, hours_.selected());
    return cost;
  }
  void showPrice() { showCost(*start_->child("cost"), cost(), "INVESTORS_ITEM_COIN", "INVESTORS_BTN_ITEM_NO_COIN"); }

  void setOff() {
    std::string names;
    for (const auto& who : travellers_) names += (names.empty() ? "" : ",") + std::to_string(who.id());
    // Everything the request needs is copied, so it holds what was chosen at the touch, and no
    // member is read when spend() calls it. The ids travel as one text, such as "12,15".
    const auto send = [place = place_, star = comfort_.selected(), time = hours_.selected(), names] {
      app.net.send<TRAVEL_START>([&](auto& request) {
        request.set_id(place);
        request.set_star(star);
        request.set_time(time);
        request.set_str_employees(names);
      });
    };
    // If something is lacking, the way back opens this window again with the same place and
    // travellers. The guide ends only when spend() reports success.
    const bool paid = spend(cost(), send, {.lack = {.back = doors::outlineDetail.back(place_, travellers_), .pop_layer = 2}});
    if (paid && !global->guide.isGuideOver(FunGuideType::OutLine)) global->guide.slg_GuideOver(FunGuideType::OutLine);
  }

  int place_;
  Staff travellers_;
  Ref<Node> window_ = main_node->child("window"), start_ = window_->child("btn_start");
  // Declared last because their callbacks call showPrice(), which needs start_ and both rows of
  // tabs.
  Tabs comfort_{*window_, [this](int) { showPrice(); }, "star_"}, hours_{*window_, [this](int) { showPrice(); }, "time_"};
};

}  // namespace

WINDOW(doors::outlineDetail, OutLineDetail);
