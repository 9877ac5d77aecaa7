// What has no place of its own on a standing screen: whoever competes, mail, options, awards, the calendar.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/global/red.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/go_to.h"
#include "app/helper/links.h"
#include "app/system/popup_layer.h"
#include "stage/list.h"

using namespace stage;

namespace {

constexpr const char* path = "app.module.main.BtnLayer";

struct Entry {
  const char *cell, *target, *caption, *picture;
  std::optional<RedTypes> red = {};
  int feature = 0;  // a row of "system_unlock"
};
// Without a target: a lying hub has such a button, and knows what it does.
constexpr Entry entries[] = {
    {"img_rank", "", "MAIN_IMG_RANK", "#ui/cup", {}, 5},
    {"img_market", "", "MAIN_IMG_MARKET", "#ui/chart", RedTypes::Market, 20},
    {"img_match", "", "MAIN_IMG_MATCH", "#ui/crown", {}, 4},
    {"img_investors", "", "MAIN_IMG_INVESTORS", "#ui/swords", RedTypes::Investor, 17},
    {"img_mail", "app.module.mail.MailMain", "MAIN_IMG_MAILS", "#ui/mail", RedTypes::Mail},
    {"img_talk", "", "MAIN_IMG_TALK", "#ui/horn"},
    {"img_achieve", "app.module.achieve.AchieveWall", "MAIN_IMG_ACHIEVE", "#ui/medal", RedTypes::Achieve},
    {"img_calendar", "app.module.calendar.Calendar", "MAIN_IMG_CALENDAR", "#ui/day"},
    {"cdk_reward", "app.module.main.CDKRewardLayer", "MAIN_IMG_CDK", "#ui/ticket"},
    {"img_set", "app.module.set.SetMain", "MAIN_IMG_SET", "#ui/gear"},
};

class BtnLayer final : public PopupLayer {
 public:
  BtnLayer() : PopupLayer("main/BtnLayer", {.mask_closable = true}) {
    const auto list = main_node->child<List>("img_studio/list");
    list->fill(std::size(entries), [this](Node& cell, size_t i) {
      const Entry& entry = entries[i];
      cell.setName(entry.cell);
      cell.child<Sprite>("img")->setPicture(entry.picture);
      setRich(*cell.child<Label>("Text_1"), LANG(entry.caption));
      const bool closed = entry.feature && global->player.level() < csv::system_unlock(entry.feature)->lv;
      cell.child<Sprite>("img")->setGrey(closed);
      cell.child("closed")->setVisible(closed);
      if (entry.red) global->red.checkRed(&cell, *entry.red, {}, {.offset = {-20, -25}, .corner = 2});
      cell.onTouch(app.commClickHandler([this, &entry] { press(entry); }));
    });
    helper::component::arrowListView(*list);
    helper::action::panelComeIn(*main_node);
  }

 private:
  void press(const Entry& entry) {
    if (entry.feature && !helper::logic::levelOpens(entry.feature)) return;
    if (*entry.target) back = {entry.target, {std::string(path)}};
    removePopSelf();
    if (*entry.target) return;
    if (auto* hub = dynamic_cast<helper::links::Hub*>(app.getCurScene())) hub->press(entry.cell);
  }
};

}  // namespace

POPUP("app.module.main.BtnLayer", BtnLayer);
