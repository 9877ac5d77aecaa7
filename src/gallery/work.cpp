// Games that are made and sold, as round buttons for a hub. A tap on one opens the panel of whoever works on it.
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/develop.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/module/studio/work_progress.h"
#include "gallery/gallery.h"

using namespace stage;

namespace {

constexpr int makers[] = {131, 141, 151, 161, 171};

// A game in each studio: the first has just begun, in the second somebody is hungry, and the third has finished.
void found() {
  global.renew();
  global->player.getPlayerInfo().set_point(500);
  LogicMsg_pb::EmployeeInfoList staff;
  LogicMsg_pb::CompanyInfoList studios;
  LogicMsg_pb::DevelopInfoList games;
  const auto now = int32_t(global->comm.server_time);
  for (int no = 1; no <= int(std::size(makers)); ++no) {
    auto& maker = *staff.add_list();
    maker.set_id(70000 + no);
    maker.set_employee_id(makers[no - 1]);
    maker.set_level(7);
    maker.set_company_no(no);
    auto& studio = *studios.add_list();
    studio.set_no(no);
    studio.mutable_id_employees()->add_array(maker.id());
    auto& game = *games.add_list();
    game.set_id(no);
    game.set_company_no(no);
    game.set_subject(no);
    game.set_type(no);
    game.set_custom_name(gallery::say("再来一局"));
    game.set_begin_time(no == 1 ? now : now - 60);
    game.set_end_time(no == 3 ? now : now + 30 * no);
  }
  games.mutable_list(1)->set_need_id(3);
  global->employee.setEmployeeList(staff);
  global->company.setCompanyList(studios);
  global->develop.setDevelopList(games);
}

LogicMsg_pb::SaleInfoList sales() {
  LogicMsg_pb::SaleInfoList sales;
  auto& sale = *sales.add_list();
  sale.set_id(100);
  sale.set_item_id(1001);
  sale.set_begin_time(int32_t(global->comm.server_time) - 150);
  sale.set_end_time(sale.begin_time() + 300);
  return sales;
}

}  // namespace

PAGE("work", [](Node& page) {
  found();
  LogicMsg_pb::DevelopInfoList games;
  for (const auto& game : global->develop.getDevelopList()) *games.add_list() = *game;
  const auto layout = gallery::lay(page, "work");
  const auto work = make<WorkProgress>();
  layout->child("work")->add(work);
  work->show(sales());
  work->show(games);
  const auto on = [&](const char* name, std::function<void()> what) { gallery::onTap(*layout->child(name), std::move(what)); };
  on("btn_light", [work = work.get()] { work->hide_light(); });
  on("btn_still", [work = work.get()] { work->stop_pao(1); });
  on("btn_away", [work = work.get(), next = 1]() mutable { work->stop_kai(next++); });
});
