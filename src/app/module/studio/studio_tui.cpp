// How a game is promoted: for nothing, for coins or for diamonds.

#include "app/app.h"
#include "app/component/dock_view.h"
#include "app/component/page_arrow.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/pop.h"
#include "app/module/studio/making.h"
#include "app/module/studio/sale_doors.h"

using namespace stage;

namespace {

// Shows the ways to promote a game as figures in a dock, one at a time, and takes the chosen one
// on to be confirmed. The dock reports the figure in front to onAdapt, which keeps its index; the
// arrows, the texts and the Next button all work from that index. Next needs the item to exist
// still. It then goes on to the sale window or, if something is lacking, closes this one and opens
// the shortfall with a way back.
class StudioTui final : public PopupLayer {
 public:
  StudioTui(int studio, const Back& from, int64_t item_id)
      : PopupLayer("studio/StuioTui", {.mask_closable = true}), studio_(studio), from_(from), item_id_(item_id) {
    back = from;
    const auto place = window_->child("dock");
    arrows_ = make<PageArrow>(
        450.f, [this](bool left, PageArrow&) { onBtnArrow(left); }, "#ui/arrow");
    arrows_->setPosition(place->position());
    window_->add(arrows_, 1);
    dock_ = make<DockView>(window_->child("item"), DockView::Click(), [this](DockView&, int first) { onAdapt(first); });
    dock_->setSize(place->size());
    dock_->setPosition(place->centre());
    place->add(dock_);
    dock_->child("edges")->setVisible(false);  // the arrows tell that there is more
    // One dock item for each figure and in the same order, so the index that the dock reports is
    // also that of the promotion.
    for (const char* name : promotion::figures) helper::armature::createHalf(name, *dock_->pushItem()->child("place"), 1);
    for (const auto& item : dock_->items()) item->setVisible(true);
    window_->child("btn_next")->onTouch(app.commClickHandler([this] { onBtnNext(); }));
    onAdapt(0);
    helper::action::panelComeIn(*main_node);
  }

 private:
  void onAdapt(int first) {
    cur_index_ = first;
    arrows_->setArrowVisible(first > 0, first + 1 < int(promotion::figures.size()));
    setRich(*window_->child<Label>("img_price/name"), promotion::name(first));
    setRich(*window_->child<Label>("img_price/price"), promotion::price(first, price_list_[size_t(first)]));
  }
  // Only scrolls; cur_index_ follows through onAdapt. Neither end is checked, as the arrow that
  // would lead past it is hidden.
  void onBtnArrow(bool left) { dock_->scrollToItem(cur_index_ + (left ? -1 : 1)); }

  void onBtnNext() {
    if (!global->item.getItem64(item_id_)) return helper::pop::message(LANG("YUNYING_WORK_SUBJECT"));
    back = {};
    // Index 0 is free and skips the check; index 2 needs price_list_[2] of currency 2.
    const auto lack = cur_index_ ? missing({{cur_index_, price_list_[size_t(cur_index_)]}}) : Cost();
    if (lack.empty())
      return goOn(*this, [studio = studio_, id = item_id_, index = cur_index_, prices = price_list_] {
        // The way back from the sale leads here and then to the choice of a studio, whereas the
        // shortfall below keeps from_.
        doors::studioSaleSure(studio, doors::studioTui.back(studio, doors::studioChoose.back(studio), id), id, index, prices);
      });
    removePopSelf();
    doors::shortfall({.need = lack, .back = doors::studioTui.back(studio_, from_, item_id_)});
  }

  Ref<Node> window_ = main_node->child("img_stuio");
  Ref<DockView> dock_;
  Ref<PageArrow> arrows_;
  int studio_;
  Back from_;
  int64_t item_id_;
  // Computed from item_id_, so it has to stay declared after it.
  PriceList price_list_ = promotion::prices(item_id_);
  int cur_index_ = 0;  // the promotion on show; its number is that of its currency, too
};

WINDOW(doors::studioTui, StudioTui);

}  // namespace
