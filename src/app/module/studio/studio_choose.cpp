// One of the finished games goes on sale, the best ones first.
#include <algorithm>
#include <functional>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/rows_window.h"
#include "app/config/lang.h"
#include "app/csv/tables/item.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/layout.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/module/studio/making.h"
#include "app/module/studio/sale_doors.h"
#include "app/system/upward.h"
#include "stage/list.h"

using namespace stage;

namespace {

// Lists the games in the bag and passes the chosen one on to the next step of the sale. The
// constructor sorts games_ before the rows are made, because each row keeps its index into that
// order. A tap marks the row and stores the game's id in chosen_, and the button hands this id on
// together with a way back to this window.
class StudioChoose final : public PopupLayer {
 public:
  explicit StudioChoose(int studio) : PopupLayer("studio/StuioChoose", {.mask_closable = true}), studio_(studio) {
    // Quality decides and the score only breaks ties: quality 4 with score 10 comes before quality
    // 3 with score 90.
    std::ranges::sort(games_, std::greater(), [](const auto& game) { return std::pair(game->quality(), game->score()); });
    window_->child("no_game")->setVisible(games_.empty());
    window_->child("btn_next")->setVisible(!games_.empty());
    window_->child("btn_next")->onTouch(app.commClickHandler([this] { onBtnNext(); }));
    list_->setInertia(upward::isForceOver());
    helper::component::fillInTurn(*list_, games_.size(), 0.1f, [this](Node& cell, size_t i) { show(cell, i); });
    fit();
    helper::action::panelComeIn(*main_node);
  }

 private:
  void layoutRevise() override { fit(); }
  // Runs once from the constructor and again from layoutRevise. With no games the window keeps its
  // size, as only the no_game notice is shown.
  void fit() {
    if (!games_.empty()) fitRows(*main_node, *list_, rowsOf(games_.size()));
  }

  void show(Node& cell, size_t i) {
    const auto& game = games_[i];
    // Until isForceOver() is true, the first row goes by a name of its own; all others are
    // numbered from 1.
    cell.setName(i || upward::isForceOver() ? "StudioChooseItem_" + std::to_string(i + 1) : "StudioChooseItem_special");
    const auto icon = helper::component::createItemIcon(game->item_id());
    icon->setName("item_icon");
    // The icon must not take the touch, or a tap on it would not choose the row.
    icon->setTouchable(false);
    helper::layout::addChildCenter(*cell.child("panel_item"), icon);
    const auto row = csv::item(game->item_id());
    // An item without a table row is shown with quality 0.
    helper::logic::setQualityName(*cell.child<Label>("txt_name"), game->custom_name(), row ? int(row->quality) : 0);
    cell.onTouch(app.tintClickHandler([this, &cell, i] { choose(cell, i); }, ClientApp::each_tap));
  }

  void choose(Node& cell, size_t i) {
    // The old mark goes before the new one is set, so tapping the chosen row again leaves it
    // marked.
    if (const auto last = last_sender_.lock()) mark(*last, false);
    last_sender_ = Weak<Node>(&cell);
    chosen_ = games_[i]->id();
    mark(cell, true);
  }
  static void mark(Node& cell, bool on) {
    for (const char* part : {"img_on", "img_gou"}) cell.child(part)->setVisible(on);
  }

  void onBtnNext() {
    // chosen_ is 0 until a row has been tapped.
    if (!chosen_) return helper::pop::message(LANG("YUNYING_WORK_SUBJECT"));
    goOn(*this, [studio = studio_, game = chosen_] { doors::studioTui(studio, doors::studioChoose.back(studio), game); });
  }

  int studio_;
  Ref<Node> window_ = main_node->child("img_stuio");
  Ref<List> list_ = window_->child<List>("list");
  ItemManager::Items games_ = global->item.getBagItems(ItemManager::GAME);
  Weak<Node> last_sender_;
  int64_t chosen_ = 0;
};

WINDOW(doors::studioChoose, StudioChoose);

}  // namespace
