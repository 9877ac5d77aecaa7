// Finished rooms that nothing in the game leads to yet.
#include <functional>

#include "app/app.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/doors.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/module/announcement/doors.h"
#include "app/module/box/doors.h"
#include "app/module/company/doors.h"
#include "app/module/login/doors.h"
#include "app/module/npc/doors.h"
#include "app/module/profile/doors.h"
#include "app/module/shop/shop_panel.h"
#include "app/module/staff/doors.h"
#include "app/module/studio/older.h"
#include "app/module/suddenevent/doors.h"
#include "app/module/welfare/doors.h"
#include "app/module/worldmission/doors.h"
#include "app/system/popup_layer.h"
#include "gallery/gallery.h"

using namespace stage;

namespace {

// A company that can pay for all this.
void found() {
  // Must stay first: the references taken below and all that is set through them belong to the
  // renewed state.
  global.renew();
  global->player.getPlayerInfo().set_point(500);
  auto& flag = global->player.getPlayerFlag();
  flag.set_point_to_money_times_1_max(4);
  flag.set_point_to_money_times_2_max(12);
  flag.set_point_to_money_fee_2(5);
  // Lies 600 ahead of the server's time, so the moment is still to come when the page opens.
  flag.set_sys_mission_time(global->comm.server_time + 600);
  flag.set_event_id(5);
  flag.set_item_shop_refresh_fee(10);
  LogicMsg_pb::EmployeeInfoList staff;
  auto& coder = *staff.add_list();
  coder.set_id(70001);
  coder.set_employee_id(131);
  coder.set_quality(10);
  coder.set_star(2);
  coder.set_level(7);
  global->employee.setEmployeeList(staff);
  flag.set_daily_mission_open(1);
  LogicMsg_pb::CompanyInfoList studios;
  auto& studio = *studios.add_list();
  studio.set_no(1);
  studio.set_decorate(1);
  studio.set_lv(1);
  // The studio names its worker by id, so this has to match the person in the staff list above.
  // The buttons for staff and leads use the same 70001.
  studio.mutable_id_employees()->add_array(coder.id());
  global->company.setCompanyList(studios);
}

LogicMsg_pb::TimeBoxInfo box() {
  LogicMsg_pb::TimeBoxInfo box;
  box.set_type(3);
  box.set_begin_time(int32_t(global->comm.server_time));
  // Derived from the beginning just set rather than from a second look at the clock, so the span
  // is exactly 3600.
  box.set_end_time(box.begin_time() + 3600);
  return box;
}

// What the divers want.
LogicMsg_pb::WorldTaskInfo sweets() {
  LogicMsg_pb::WorldTaskInfo task;
  task.set_task_id(1);
  // 90 of 240 is 37.5 percent, a task under way but not finished.
  task.set_current(90);
  task.set_total(240);
  return task;
}

ConfigMsg_pb::ConfigShopList offers() {
  ConfigMsg_pb::ConfigShopList shop;
  shop.set_type(shop_type::goods);
  shop.set_shop_refresh_time(int32_t(global->comm.server_time) + 3600);
  for (const int item : {22001, 22301, 22302, 22201}) {
    auto& offer = *shop.add_list();
    offer.set_item_id(item);
    offer.set_item_num(1);
    offer.set_price_type("2");
    offer.set_price("110");
    // The comparison turns into a number: item 22302 gets a limit of 0, and the other three get 1.
    offer.set_max_buy(item != 22302);
  }
  return shop;
}

}  // namespace

// The model is filled before the layout is made, so whichever button is tapped first finds its
// player, worker and studio there.
PAGE("corners", [](Node& page) {
  found();
  const auto layout = gallery::lay(page, "corners");
  // The name is looked up at once and the result dereferenced, so each name below needs its node
  // in the layout. Only the handler is kept for later, and it holds nothing of this helper.
  const auto on = [&](const char* name, std::function<void()> what) { gallery::onTap(*layout->seek(name), std::move(what)); };
  on("btn_profile", [] { doors::profile(); });
  on("btn_coins", [] { doors::buyCoins({}); });
  on("btn_coffee", [] { doors::buyCoffee({}); });
  on("btn_visitor", [] { doors::newVisitor(); });
  on("btn_banner", [] { doors::newOrder(); });
  on("btn_bowl", [] { doors::bowl(true); });
  on("btn_card", [] { doors::monthlyCard(); });
  // Made at the tap, so the box always has its whole 3600 ahead of it, however long the page has
  // been open. The offers of the shop are made in the same way.
  on("btn_box", [] { doors::boxDetail(box()); });
  on("btn_event", [] { doors::companyEvent(); });
  on("btn_news", [] { doors::companyNews(); });
  on("btn_surprise", [] { doors::surprise(); });
  on("btn_boxes", [] { doors::boxPanel(); });
  on("btn_staff", [] { doors::staffPanel(70001); });
  on("btn_plots", [] { doors::plots(); });
  on("btn_shop", [] { popUp<ShopPanel>().show(offers()); });
  // The scene's name is copied into the handler, because the loop's variables are gone by the time
  // of a tap. These three scenes take a single argument, the callback that leads back to this
  // page.
  for (const auto& [name, scene] : {std::pair{"btn_activity", "ActivityScene"}, {"btn_welfare", "WelfareScene"}, {"btn_bag", "BagScene"}})
    on(name, [scene = scene] { app.enterScene(scene, {std::function<void()>([] { gallery::open("corners"); })}, {"crossFade"}); });
  // Every lambda has a type of its own, so the way back is given the plain type
  // std::function<void()> before it goes into the mixed argument lists. The handlers copy it, as
  // this variable ends with the page's setup.
  const std::function<void()> leave = [] { gallery::open("corners"); };
  on("btn_friends", [=] { app.enterScene("FriendScene", {1, leave}, {"crossFade"}); });
  // The empty texts are spelled out as std::string for the same reason: a bare literal would
  // arrive as a const char pointer.
  on("btn_chat", [=] { app.enterScene("ChatScene", {std::string(), std::string(), false, leave}, {"crossFade"}); });
  on("btn_office", [=] { app.enterScene("MainCity", {leave}, {"crossFade"}); });
  on("btn_missions", [] { app.enterScene("MissionScene", {1, std::function<void()>([] { gallery::open("corners"); })}, {"crossFade"}); });
  // One stage is marked as done beforehand, and the countdown starts with 3600 at each tap.
  on("btn_stages", [] { doors::taskStages({.task = sweets(), .count_time = global->comm.server_time + 3600, .done = {1}}); });
  on("btn_notices", [] { doors::noticeList(false); });
  on("btn_announcement", [] {
    LogicMsg_pb::NoticeInfoList notices;
    // Three notices with different titles share one text; the list is built anew for each tap.
    for (const char* title : {"欢迎", "停水通知", "员工餐"}) {
      auto& notice = *notices.add_list();
      notice.set_title(gallery::say(title));
      notice.set_content(gallery::say("今天下午三点到五点。"));
    }
    doors::announcement(notices);
  });
  on("btn_subjects", [] { doors::studioSubject(1, {}); });
  // The second lead is the worker from found, id 70001.
  on("btn_leads", [] { doors::studioLeads({0, 70001}, {}, 0); });
  on("btn_focus", [] { doors::stuioWorkDetail({.subject = 2, .type = 11}); });
  // 4800 seconds are 1 hour and 20 minutes.
  on("btn_plan", [] { doors::studioSure({.subject = 2, .type = 11}, {.seconds = 4800, .cost = 12'500}); });
  on("btn_founder", [] { doors::founderTitle("", 0); });
});
