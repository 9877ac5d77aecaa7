// The founder's own card.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/ceo.h"
#include "app/global/ceo.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/module/ceo/doors.h"
#include "stage/bars.h"

using namespace stage;

namespace {

class CeoMain final : public PopupLayer {
 public:
  CeoMain() : PopupLayer("ceo/Ceo", {.mask_closable = true}) {
    const auto& founder = global->ceo.getCeoInfor();
    // A founder whose id is still 0 is shown as row 1.
    const auto row = csv::ceo(founder.ceo_id() ? founder.ceo_id() : 1);
    const auto text = [&](std::string_view name, std::string_view words) { setRich(*main_node->child<Label>("img_ceo/" + std::string(name)), words); };
    text("name", "<bb>" + global->player.name());
    text("ceo_lv", LANG("CEO_NAME", {{"name", row->name}}));
    text("ceo_des", row->desc);
    // The experience goes to the bar as a percentage and is held between 0 and 100, so 130 shows
    // as a full bar.
    main_node->child<Bar>("img_ceo/loading")->setPercent(float(std::clamp(founder.exp(), 0, 100)));
    // A row that names no action falls back on this one.
    helper::armature::createHalf(row->ui_action.empty() ? "Secretary" : row->ui_action, *main_node->child("img_half"))->play(0);
    main_node->child("img_ceo/img_btn1")->onTouch(app.commClickHandler([this] { go(doors::founderTalents); }));
    main_node->child("img_ceo/img_btn2")->onTouch(app.commClickHandler([this] { go(doors::founderSkills); }));
    helper::action::panelComeIn(*main_node);
  }

 private:
  // Closing opens what back holds, so the next window is put there before this one goes. It gets
  // the founder's card as its own way back, and closing it leads here again.
  void go(const Door<Back>& door) {
    back = door.back(doors::founder.back());
    removePopSelf();
  }
};
WINDOW(doors::founder, CeoMain);

}  // namespace
