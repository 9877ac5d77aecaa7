// A sale went far better than expected, or far worse: the players say what they think.
#include <vector>

#include "app/component/rich_text.h"
#include "app/csv/tables/sell_dialog.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/layout.h"
#include "app/module/studio/sale_doors.h"
#include "stage/one_of.h"

using namespace stage;

namespace {

// Shows a figure and one remark on how a sale ended. The end picks both: its number is the
// animation to play, and it selects the dialog rows, type 1 for boom and type 2 for anything else.
class SaleStateLayer final : public PopupLayer {
 public:
  explicit SaleStateLayer(SaleEnd end) : PopupLayer("studio/SaleStateLayer", {.opacity = 100, .mask_closable = true, .pop_layer = 2}) {
    const auto player = helper::armature::createByName("huanhuhejushang");
    player->setScale(2.6f);
    helper::layout::addChildCenter(*main_node->child("panel"), player, {25, 45});
    player->play(int(end));
    std::vector<std::string_view> lines;
    for (const auto& row : csv::sell_dialog)
      if (row.type == (end == SaleEnd::boom ? 1 : 2)) lines.push_back(row.doc);
    // One of the collected remarks is picked; if the table has no row of the wanted type, the
    // label is left as the layout made it.
    if (!lines.empty()) setRich(*main_node->child<Label>("txt"), stage::oneOf(lines));
    helper::action::panelComeIn(*main_node);
  }
};

WINDOW(doors::saleState, SaleStateLayer);

}  // namespace
