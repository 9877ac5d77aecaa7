// A bar of tabs for a hub's lower edge, and rooms for games that nothing leads to yet.
#include "app/component/bottom_tabs.h"
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/module/studio/build_doors.h"
#include "app/module/studio/platform_picker.h"
#include "app/module/studio/sale_doors.h"
#include "gallery/gallery.h"

using namespace stage;

namespace {

// A company with a studio, and games that wait for a buyer.
void found() {
  // Comes before everything else here, so that what follows is set on the renewed state.
  global.renew();
  global->player.getPlayerInfo().set_point(500);
  LogicMsg_pb::CompanyInfoList studios;
  auto& studio = *studios.add_list();
  studio.set_no(1);
  studio.set_lv(1);
  studio.set_decorate(31);
  global->company.setCompanyList(studios);
  // Only the first pair spells out its type; the braces after it convert to the same. Ids and
  // scores are derived from the item: 1012 becomes game 101012 with a score of 12.
  for (const auto& [item, name] : {std::pair{1001, "魔法赛车手"}, {1012, "喵星来客"}, {3168, "灯是谁关的"}, {6014, "再来一局"}}) {
    LogicMsg_pb::ItemInfo game;
    game.set_id(item + 100'000);
    game.set_item_id(item);
    game.set_item_num(1);
    game.set_custom_name(gallery::say(name));
    game.set_score(item % 100);
    global->item.addItemByItemInfo(game);
  }
}

// A sale caught halfway: it began 150 before the server's time and lasts 300, so 150 are left at
// the moment of the call.
LogicMsg_pb::SaleInfo sale() {
  LogicMsg_pb::SaleInfo sale;
  sale.set_item_id(1001);
  sale.set_custom_name(gallery::say("魔法赛车手"));
  sale.set_score(92);
  sale.set_type(1);
  sale.set_subject(1);
  sale.set_scope(1);
  sale.set_begin_time(int32_t(global->comm.server_time) - 150);
  sale.set_end_time(sale.begin_time() + 300);
  for (const int amount : {1200, 3000, 2400, 1800, 600}) sale.add_amounts()->set_amount(amount);
  return sale;
}

}  // namespace

// The company is set up before the layout and its buttons, since the windows they open belong to a
// game with a studio.
PAGE("busy", [](Node& page) {
  found();
  const auto layout = gallery::lay(page, "busy");
  // Takes the layout by reference, which is fine because it is called only while the page is being
  // built; the handlers themselves are moved on into onTap.
  const auto on = [&](const char* name, std::function<void()> what) { gallery::onTap(*layout->seek(name), std::move(what)); };
  on("btn_sell", [] { doors::studioChoose(1); });
  // The sale is made inside the handler, so each tap gets one that is halfway at that time, not at
  // the time the page opened.
  on("btn_chart", [] { doors::saleDetailLayer(sale(), {}); });
  on("btn_stop", [] { doors::studioSaleCancel(sale()); });
  on("btn_platform", [] { doors::studioWorkGuiChose({}, 1, 1, 1, 1); });
  on("btn_plot", [] { doors::studioBuild(2); });

  const std::vector<BottomTabs::Tab> all{{"#ui/tasks", "MAIN_IMG_MISSION"},
                                         {"#ui/bag", "MAIN_IMG_STORE"},
                                         {"#ui/box", "MAIN_IMG_BOX"},
                                         {"#ui/medal", "MAIN_IMG_ACHIEVE"},
                                         {"#ui/mail", "MAIN_IMG_MAIL"}};
  const auto tabs = make<BottomTabs>(all);
  const auto chosen = layout->child<Label>("chosen");
  // The handler outlives this function, so it holds its own copies of the tabs and the label. Tabs
  // count from 1 and the vector from 0: index 1 reads all[0], the mission caption.
  tabs->on<TabChange>("TAB_CHANGED", [=](const TabChange& to) { chosen->setText(LANG(all[size_t(to.index) - 1].caption)); });
  tabs->setPosition(layout->child("tabs")->centre());
  layout->child("tabs")->add(tabs);
});
