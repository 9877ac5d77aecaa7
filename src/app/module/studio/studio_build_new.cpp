// A new studio on an empty plot: what it is, what it costs, and how long it takes.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/csv/tables/studio.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/time.h"
#include "app/module/studio/build_doors.h"
#include "app/net/commands/studio.h"
#include "app/system/upward.h"

using namespace stage;

namespace {

// Offers the first level of the one style that a new plot starts with. The constructor fills the
// labels from the table row, a tap calls build, and build hands the price and the request to
// spend. The window stays open until COMPANY_CREATE comes back, and only then closes and reports
// the step as done.
class StudioBuildNew final : public PopupLayer {
 public:
  explicit StudioBuildNew(int no) : PopupLayer("studio/StudioBuildNew", {.mask_closable = true}), no_(no) {
    const auto window = main_node->child("img_bg");
    const auto say = [&](std::string_view label, std::string_view text) { setRich(*window->child<Label>(label), text); };
    const std::string_view about = row_->decs, separator = "；";
    // The description is split at the first separator: the part before goes to txt1, the part
    // after to txt2. If there is none, find gives npos, min turns it into the full length, and
    // txt2 stays empty.
    const auto end = std::min(about.find(separator), about.size());
    say("name_bg/name", "<bb>" + std::string(row_->name));
    say("txt1", "<br>" + std::string(about.substr(0, end)));
    // Skips the separator by its length in bytes, since it takes more than one.
    say("txt2", "<bb>" + std::string(end < about.size() ? about.substr(end + separator.size()) : ""));
    say("txt3", "<bb>" + LANG("STUDIO_WORK_PRICE2", {{"price", priceTag(row_->up_price_type, price_)}}));
    say("btn/txt2", "<*99996>" + helper::time::intToCountDown(row_->up_seconds, {.color = "w"}));
    window->child("btn")->onTouch(app.commClickHandler([this] { build(); }));
    helper::action::panelComeIn(*main_node);
    listen<COMPANY_CREATE>([this](auto&) {
      removePopSelf();
      global->done("studio.begun");
    });
  }

 private:
  void onEnter() override { global->done("plot.opened"); }

  void build() {
    // Copies the number of the plot, so the request does not need the window.
    const auto send = [no = no_] {
      app.net.send<COMPANY_CREATE>([=](auto& request) {
        request.set_id(no);
        request.set_value(studio_style::white_walls);
      });
    };
    spend({{row_->up_price_type, price_}}, send, {.lack = {.back = doors::studioBuildNew.back(no_), .pop_layer = 2, .go_back = true}});
  }

  int no_;
  // Has to stay above price_, which reads this row when it is initialized.
  csv::Row<csv::Studio> row_ = csv::studio(studio_style::white_walls, 1);
  int64_t price_ = upward::isForceOver() ? row_->up_price : 0;  // the first one is a present
};

WINDOW(doors::studioBuildNew, StudioBuildNew);

}  // namespace
