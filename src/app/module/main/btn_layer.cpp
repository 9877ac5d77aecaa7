// What has no place of its own on the screen: mail, options, awards, the calendar.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/global/global.h"
#include "app/global/red.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/links.h"
#include "app/sdk/platform.h"
#include "app/system/popup_layer.h"
#include "stage/list.h"

using namespace stage;

namespace {

constexpr const char* path = "app.module.main.BtnLayer";
constexpr const char* chat = "ChatScene";  // no window: it takes the hub's place

struct Entry {
  const char *cell, *target, *caption, *picture;
  std::optional<RedTypes> red = {};
};
constexpr Entry entries[] = {
    {"img_rank", "", "MAIN_IMG_RANK", "#ui/crown"},  // for developers: it stays shut on phones
    {"img_mail", "app.module.mail.MailMain", "MAIN_IMG_MAILS", "#ui/mail", RedTypes::Mail},
    {"img_set", "app.module.set.SetMain", "MAIN_IMG_SET", "#ui/gear"},
    {"img_talk", chat, "MAIN_IMG_TALK", "#ui/horn"},
    {"img_achieve", "app.module.achieve.AchieveWall", "MAIN_IMG_ACHIEVE", "#ui/medal", RedTypes::Achieve},
    {"img_calendar", "app.module.calendar.Calendar", "MAIN_IMG_CALENDAR", "#ui/day"},
    {"cdk_reward", "app.module.main.CDKRewardLayer", "MAIN_IMG_CDK", "#ui/ticket"},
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
      if (entry.red) global->red.checkRed(&cell, *entry.red, {}, {.offset = {-20, -25}, .corner = 2});
      cell.onTouch(app.commClickHandler([this, &entry] { press(entry); }));
    });
    helper::component::arrowListView(*list);
    helper::action::panelComeIn(*main_node);
  }

 private:
  void press(const Entry& entry) {
    if (!*entry.target) return toggleTools();
    if (entry.target == chat) return helper::links::toChat({std::string(), std::string(), false, std::function<void()>()});
    back = {entry.target, {std::string(path)}};
    removePopSelf();
  }

  // The route recorder's knobs, or the field for orders to the server.
  static void toggleTools() {
    Scene* hub = stage::running();
    if (!hub) return;
    const auto toggle = [hub](std::string_view name, std::optional<bool> on = {}) {
      if (const auto tool = hub->seek(name)) tool->setVisible(on.value_or(!tool->visible()));
    };
    if (app.config.game.IS_OPEN_ROLD) {
      const auto first = hub->seek("Test_Touch");
      const bool on = first && !first->visible();
      for (const char* name : {"Test_Touch", "Test", "Test_Parent", "Test_Dir", "Test_Time", "Test_Layer", "Test_Reset"}) toggle(name, on);
    } else if (helper::platform::name() == "windows") {
      toggle("Test_input");
    }
  }
};

}  // namespace

POPUP("app.module.main.BtnLayer", BtnLayer);
