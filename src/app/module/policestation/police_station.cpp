// Whom of the staff the police hold, and who got away from there the fastest.
#include <algorithm>
#include <vector>

#include "app/app.h"
#include "app/comm/best_first.h"
#include "app/component/speaker.h"
#include "app/config/lang.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/module/policestation/doors.h"
#include "app/module/policestation/escape_row.h"
#include "app/net/commands/policestation.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::CriminalInfo, LogicMsg_pb::CriminalInfoList, LogicMsg_pb::CriminalRankInfoList;

namespace {

// The best first. Whoever has left the company meanwhile is none of its business.
std::vector<CriminalInfo> sortList(const CriminalInfoList& arrests) {
  // Leaving out those no longer employed isn't only for show: the sort below reads each employee
  // without a check.
  std::vector<CriminalInfo> known;
  std::ranges::copy_if(arrests.list(), std::back_inserter(known), [](const auto& arrest) { return bool(global->employee.getEmployee(arrest.id())); });
  std::ranges::sort(known, {}, [](const CriminalInfo& arrest) {
    const auto& who = global->employee.getEmployee(arrest.id());
    return starsFirst(*who);
  });
  return known;
}

// Two requests fill two separate halves, the cell with the arrested staff and the board of
// escapes. Each answer draws only its own half, so they may come in either order.
class PoliceStation final : public PopupLayer {
 public:
  PoliceStation() : PopupLayer("policestation/PoliceStation", {.mask_closable = true}) {
    rank_->child("panel_add")->onTouch(app.commClickHandler([this] {
      // This window goes before the full ranking opens, and that one leads back here.
      removePopSelf();
      doors::criminalRank();
    }));
    // Hidden until the server's list arrives, so that no empty prison is seen before it is known
    // whom the police hold.
    for (const char* part : {"prison", "cell/list"}) window_->child(part)->setVisible(false);
    helper::action::panelComeIn(*main_node);
    listen<CRIMINAL_LIST>([this](const CriminalInfoList& arrests) { showStaff(sortList(arrests)); });
    listen<CRIMINAL_RANK_LIST>([this](const CriminalRankInfoList& escapes) { showRank(escapes); });
  }

 private:
  void askServer() override {
    app.net.send<CRIMINAL_LIST>();
    app.net.send<CRIMINAL_RANK_LIST>();
  }

  void showStaff(const std::vector<CriminalInfo>& arrests) {
    const auto list = window_->child<List>("cell/list");
    // The policeman and the prison exclude each other. With nobody held he speaks and the method
    // ends there, leaving the hidden list as it was.
    const bool nobody = arrests.empty();
    window_->child("police")->setVisible(nobody);
    window_->child("prison")->setVisible(!nobody);
    list->setVisible(!nobody);
    if (nobody) return say(*window_->child("police"), LANG("POLICESTATION_TALK1") + "<|>" + LANG("POLICESTATION_TALK2"));
    window_->child<Label>("prison/tex")->setText(LANG("POLICESTATION_STAFF_NUM", {{"num1", int64_t(arrests.size())}}));
    list->removeItems();
    // The arrests are copied into the filler and each card's touch keeps its own one, because both
    // may run after this method has returned.
    list->fill(arrests.size(), [this, arrests](Node& place, size_t i) {
      const auto card = helper::component::createStaffIcon(arrests[i].id(), {.scale = 0.8f, .press = [this, arrest = arrests[i]] {
                                                                               removePopSelf();
                                                                               doors::suspect(arrest);
                                                                             }});
      // Names count from 1 in sorted order, so staff_1 is the first of those that sortList() put
      // in front.
      card->setName("staff_" + std::to_string(i + 1));
      card->setPosition(place.centre());
      place.add(card);
    });
    helper::component::arrowListView(*list);
  }

  void showRank(const CriminalRankInfoList& escapes) {
    constexpr int shown = 3;
    rank_->child("no")->setVisible(!escapes.list_size());
    // The way to the full ranking appears only when it has more to show: not with 3 escapes, but
    // with 4.
    rank_->child("panel_add")->setVisible(escapes.list_size() > shown);
    const auto list = rank_->child<List>("list");
    list->removeItems();
    // With fewer than three escapes there are only as many rows, so list(i) stays within the
    // answer.
    list->fill(size_t(std::min(shown, escapes.list_size())), [escapes](Node& row, size_t i) {
      row.child<Sprite>("rank_num")->setPicture("#quality/rank_" + std::to_string(i + 1));
      showEscape(row, escapes.list(int(i)));
    });
  }

  // rank_ is found through window_, so window_ must stay first.
  Ref<Node> window_ = main_node->child("img_bg"), rank_ = window_->child("rank_bg");
};

WINDOW(doors::policeStation, PoliceStation);

}  // namespace
