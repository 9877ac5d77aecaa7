// The company is short of money, so one of the staff opens a booth in the street, and may lend it something as well.
#include <vector>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/pop_group.h"
#include "app/csv/tables/stall_dialog.h"
#include "app/global/doors.h"
#include "app/helper/action.h"
#include "app/helper/mystring.h"
#include "app/module/booth/doors.h"
#include "app/module/booth/seller.h"
#include "stage/one_of.h"

using namespace stage;
using LogicMsg_pb::StallInfo;

namespace {

// Tells the player that someone has opened a booth, with a line for the occasion and the person's
// picture. Whether the stall carries a sum to be repaid decides both the button's title and the
// kind of line. The window just informs: its button closes it and sends nothing.
class BoothLayer final : public PopupLayer {
 public:
  explicit BoothLayer(const StallInfo& stall) : PopupLayer("booth/Booth", {.mask_closable = true, .pop_layer = pop_group::interlude}) {
    setName("BoothLayer");
    const auto window = main_node->child("img_bg");
    const bool lends = stall.recall_money() > 0;
    window->child<Button>("btn")->setTitle(lends ? LANG("BOOTH_AGREE") : LANG("BOOTH_AGREE_1"));
    window->child("btn")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    // The sum is handed to the line in both cases, so a line may leave it out.
    setRich(*window->child<Label>("txt"), "<bb>" + helper::mystring::format(line(lends), helper::mystring::grouped(stall.recall_money())));
    showSeller(*window->child("panel_staff"), stall.id_employee());
    helper::action::panelComeIn(*main_node);
  }

 private:
  static std::string_view line(bool lends) {
    std::vector<std::string_view> lines;
    for (const auto& row : csv::stall_dialog)
      if (row.type == (lends ? 2 : 1)) lines.push_back(row.doc);
    // Without a fitting row the text stays empty, and oneOf() isn't asked to choose from nothing.
    return lines.empty() ? "" : stage::oneOf(lines);
  }
};

WINDOW(doors::booth, BoothLayer);

}  // namespace
