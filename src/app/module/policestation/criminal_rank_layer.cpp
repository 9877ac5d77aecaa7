// The great escapes, all of them.
#include "app/app.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/module/policestation/doors.h"
#include "app/module/policestation/escape_row.h"
#include "app/net/commands/policestation.h"
#include "stage/list.h"

using namespace stage;

namespace {

// Asks for the ranking through askServer() and draws the whole list anew with each answer.
class CriminalRankLayer final : public PopupLayer {
 public:
  CriminalRankLayer() : PopupLayer("policestation/CriminalRankLayer", {.mask_closable = true}) {
    // Leaving this window leads back to the police station, which removed itself on the way here.
    back = doors::policeStation.back();
    helper::component::arrowListView(*main_node->child<List>("img_bg/list"));
    helper::action::panelComeIn(*main_node);
    listen<CRIMINAL_RANK_LIST>([this](const LogicMsg_pb::CriminalRankInfoList& escapes) {
      const auto list = main_node->child<List>("img_bg/list");
      list->removeItems();
      // The filler keeps its own copy of the escapes, as the answer is only borrowed by the
      // listener.
      list->fill(size_t(escapes.list_size()), [escapes](Node& row, size_t i) {
        constexpr size_t medals = 3;
        // Every second row has a background, starting with the first.
        row.child("bg")->setVisible(i % 2 == 0);
        // Rows 0 to 2 show the medals rank_1 to rank_3; row 3 shows the number 4 instead.
        row.child("img_rank")->setVisible(i < medals);
        if (i < medals)
          row.child<Sprite>("img_rank")->setPicture("#quality/rank_" + std::to_string(i + 1));
        else
          row.child<Label>("rank_num")->setText(std::to_string(i + 1));
        showEscape(row, escapes.list(int(i)));
      });
    });
  }

 private:
  void askServer() override { app.net.send<CRIMINAL_RANK_LIST>(); }
};

WINDOW(doors::criminalRank, CriminalRankLayer);

}  // namespace
