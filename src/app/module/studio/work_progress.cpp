#include "app/module/studio/work_progress.h"

#include <cmath>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/component/tab_control.h"
#include "app/config/const.h"
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/icons.h"
#include "app/helper/logic.h"
#include "app/module/staff/doors.h"
#include "app/module/studio/sale_doors.h"
#include "app/net/commands/develop.h"
#include "app/net/commands/sale.h"
#include "app/net/commands/unopened.h"
#include "app/system/node_ext.h"
#include "stage/scene.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

constexpr int columns = 4;
constexpr float first_row = 110;

struct Chosen {
  bool once = false;  // by a tap
};

}  // namespace

WorkProgress::WorkProgress() : main_node_(app.loadJson(nullptr, "studio/ProgressBar")) {
  main_node_->setVisible(false);  // what the buttons are copied from
  add(main_node_);
  listen<DEVELOP_LIST>([this](const DevelopInfoList& games) { show(games); });
  listen<SALE_LIST>([this](const SaleInfoList& sales) { show(sales); });
  for (const GameCmd change : {DEVELOP_SPEED_UP, DEVELOP_FINISH, DEVELOP_CANCEL, SALE_SPEED_UP, SALE_CANCEL})
    listenTo(change, [this](int, std::string_view, int error) {
      if (!error) onReflash();
    });
}

void WorkProgress::onReflash() {
  app.net.send<DEVELOP_LIST>();
  app.net.send<SALE_LIST>();
}
void WorkProgress::show(const DevelopInfoList& games) {
  develop_list_ = games;
  layOut();
}
void WorkProgress::show(const SaleInfoList& sales) {
  sale_list_ = sales;
  layOut();
}

// Sales first, four in a row, downwards from the node.
void WorkProgress::layOut() {
  std::vector<Task> tasks;
  for (const auto& sale : sale_list_.list())
    if (!sale.is_collected()) tasks.push_back({sale.id(), sale.begin_time(), sale.end_time(), sale.company_no(), sale.item_id(), true});
  for (const auto& game : develop_list_.list()) tasks.push_back({game.id(), game.begin_time(), game.end_time(), game.company_no(), game.item_id(), false});
  for (const auto& child : std::vector(children()))
    if (child != main_node_) child->remove();
  const Size size = main_node_->size();
  const float step = size.w + (view().size.w - columns * size.w - 16) / (columns - 1);
  for (size_t i = 0; i < tasks.size(); ++i) {
    const auto button = copyOf(*main_node_);
    button->setName("btn" + std::to_string(i + 1));
    button->setPosition((float(i % columns) - 1.5f) * step, -first_row - float(i / columns) * size.h);
    const auto icon = helper::logic::getItemIcon(tasks[i].item);
    icon->setScale(48 / std::max(1.f, icon->size().h));
    icon->setPosition(button->child("icon")->centre());
    button->child("icon")->add(icon);
    button->onTouch(app.commClickHandler([this, button = button.get(), task = tasks[i], index = int(i) + 1] {
      press(*button, task);
      emit(event::TAB_CHANGED, TabChange{index});
    }));
    add(button, 100);
    watch(*button, tasks[i]);
    if (global->comm.server_time <= tasks[i].begin) helper::action::addStarEffect(*button);
  }
}

void WorkProgress::watch(Node& button, const Task& task) {
  showState(button, task);
  if (global->comm.server_time >= task.end) return;
  button.after(1, [this, &button, task] {
    watch(button, task);
    if (global->comm.server_time >= task.end) app.net.send<DEVELOP_LIST>();  // what has come of it
  });
}

void WorkProgress::showState(Node& button, const Task& task) {
  const int64_t now = global->comm.server_time, all = std::max<int64_t>(1, task.end - task.begin);
  const int percent = int(std::clamp(std::ceil(100. * double(now - task.begin) / double(all)), 0., 100.));
  const bool done = now >= task.end;
  button.child<Radial>("progress")->setPercent(float(percent));
  button.child("ok")->setVisible(done);
  std::string text = std::to_string(percent) + "%";
  if (done) text = LANG(task.sale ? "DEVELOP_NEED_SHOU" : "DEVELOP_NEED_GET");
  if (!done && button.data<Chosen>().once) text = "<*500000>" + std::to_string(helper::logic::getPrice(task.end, now));
  setRich(*button.child<Label>("text"), text);
}

void WorkProgress::press(Node& button, const Task& task) {
  const bool again = std::exchange(button.data<Chosen>().once, true);
  if (global->comm.server_time < task.end) return again ? hurry(task) : choose(button, task);
  if (task.sale) return void(doors::saleLayer());  // where all sales are collected
  if (!again) button.after(0.5f, [id = task.id] { app.net.send<DEVELOP_FINISH>([=](auto& request) { request.set_id(id); }); });
}

// What it would cost to hurry it, and the panel that stops it. The others step back.
void WorkProgress::choose(Node& button, const Task& task) {
  for (const auto& one : children())
    if (one != main_node_) grays(*one, one.get() != &button);
  const auto light = button.child("light");
  light->setVisible(true);
  light->run(fadeTo(120, 0.5f).then(fadeTo(255, 0.5f)).forever());
  showState(button, task);
  for (const auto& who : global->company.studioEmployee(task.studio))
    if (who) return void(doors::staffPanel(who->id()));
}

void WorkProgress::hurry(const Task& task) {
  const auto send = [id = task.id, sale = task.sale] {
    const auto which = [=](auto& request) { request.set_id(id); };
    sale ? app.net.send<SALE_SPEED_UP>(which) : app.net.send<DEVELOP_SPEED_UP>(which);
  };
  spend({{ITEM_POINT, helper::logic::getPrice(task.end, global->comm.server_time)}}, send);
}
