// What has happened was on the news.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/csv/tables/company_random_event.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/animation.h"
#include "app/helper/layout.h"
#include "app/helper/music.h"
#include "app/module/company/doors.h"
#include "app/net/commands/event.h"
#include "app/system/popup_layer.h"
#include "app/system/upward.h"

using namespace stage;

namespace {

// Shows the text of the player's current event on a television that lights up. There is nothing to
// choose: closing the window is itself the answer.
class CompanyNews final : public PopupLayer {
 public:
  CompanyNews() : PopupLayer("company/CompanyNews", {.mask_closable = true}) { helper::action::panelComeIn(*main_node); }

 private:
  void onEnter() override {
    const auto screen = main_node->child("screen");
    // Without a row the label keeps the text of its layout, and the television still comes on.
    if (const auto event = csv::company_random_event(global->player.flag_event_id())) setRich(*screen->child<Label>("txt"), "<o>" + std::string(event->doc));
    helper::music::playSound("news_opened");
    const auto flash = helper::animation::createByName("tv_on", removeSelf());
    flash->setScale(2);
    flash->setPosition(screen->centre());
    main_node->child("glass")->add(flash);
    // The picture waits 0.3 seconds while the flash already plays, then "off" gives way to the
    // screen and its glow.
    after(0.3f, [this, screen] {
      main_node->child("off")->setVisible(false);
      screen->setVisible(true);
      const auto glow = helper::animation::createByName("tv_light");
      glow->setPosition(screen->centre());
      screen->add(glow, -1);
      helper::layout::stayInMiddle(*glow);
    });
  }
  // Sends 1, the number that the first button of CompanyEvent sends, and closes at once without
  // waiting for the answer.
  void onPopClose() override {
    app.net.send<PLAYER_COMPANY_EVENT_FINISH>([](auto& request) { request.set_value(1); });
    removePopSelf();
  }
};

WINDOW(doors::companyNews, CompanyNews);

}  // namespace
