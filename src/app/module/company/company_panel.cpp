// The company's plots in a small panel: each leads to what can be done there now.
#include "app/app.h"
#include "app/component/countdown.h"
#include "app/component/low_panel.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/global/company.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/component.h"
#include "app/helper/pop.h"
#include "app/module/studio/build_doors.h"
#include "app/net/commands/studio.h"
#include "stage/list.h"

using namespace stage;

namespace {

class CompanyPanel final : public LowPanel {
 public:
  CompanyPanel() : LowPanel("company/CompanyPanel") {
    show();
    listen<COMPANY_CHANGE_NOTIFY>([this](const auto&) { show(); });
  }

 private:
  void show() {
    list_->removeItems();
    helper::component::fillInTurn(*list_, csv::studio_open.size(), 0.05f, [](Node& cell, size_t i) { showPlot(cell, int(i) + 1); });
  }

  static void showPlot(Node& cell, int no) {
    const auto& studio = global->company.getCompany(no);
    const int64_t fame = csv::studio_open(no)->prestige;
    const bool open = studio || global->player.fame() >= fame, works = studio && studio->is_lv_up();
    const auto picture = cell.child<Sprite>("img");
    picture->setPicture("#studio/studio_" + std::to_string(studio ? std::max(1, studio->decorate()) : 1));
    picture->setGrey(!studio);
    cell.child("clock")->setVisible(works);
    if (works) countdown(*cell.child<Label>("clock/time"), studio->lv_up_finish());
    cell.child<Label>("name")->setText(studio ? std::string(csv::studio_open(no)->name) : LANG(open ? "STUDIO_WORK_BUILD_CITY" : "COMPANY_BUILD_IN3"));
    cell.onTouch(app.commClickHandler([no, open, works, there = bool(studio)] {
      if (!open) return helper::pop::message(LANG("STUDIO_WORK_FAME", {{"num", csv::studio_open(no)->prestige}}));
      if (!there) return void(doors::studioBuildNew(no));
      global->company.curCompany_1(no);
      works ? doors::studioBuildSure() : doors::studioBuildType("", no);
    }));
  }

  Ref<List> list_ = main_node->child<List>("list");
};

}  // namespace

POPUP("app.module.company.CompanyLogicOne", CompanyPanel);
