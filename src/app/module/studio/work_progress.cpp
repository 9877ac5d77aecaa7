/*
 * Shows a button for every running sale and game, with its progress, and lets the player hurry,
 * finish or look into it by tapping. The server's two lists are kept side by side, and whichever
 * arrives, layOut throws away all buttons and builds them anew from both. Each button then redraws
 * itself once a second through watch until its task ends. Taps go through press, and every command
 * that changes a task makes onReflash ask for both lists again, so what is on show comes from the
 * server and isn't altered here.
 */
#include "app/module/studio/work_progress.h"

#include <algorithm>
#include <cmath>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/tab_control.h"
#include "app/config/const.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee_random_event.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/develop.h"
#include "app/global/global.h"
#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "app/helper/logic.h"
#include "app/module/staff/doors.h"
#include "app/module/studio/making.h"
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

// Kept on the button itself, so it is lost when layOut builds new ones: after each list, the first
// tap is a first tap again.
struct Shown {
  int64_t task = 0;
  bool chosen = false;  // by a tap
};

// One round is four turns of 0.05 seconds; three rounds take 0.6.
Action wobble(float degrees) { return rotateTo(degrees, 0.05f).then(rotateTo(0, 0.05f)).then(rotateTo(-degrees, 0.05f)).then(rotateTo(0, 0.05f)).times(3); }

// "Come and take it."
void wave(Sprite& sign) {
  sign.every(2, [&sign] {
    sign.run(wobble(5));
    // Changes the picture about every twentieth of a second. At part 0.1 the step is 1 and shows
    // the tick, at 0.2 it is 2 and shows the other; the end gives 13, which is odd, so the tick
    // remains.
    sign.run(tween(0.65f, [&sign](Node&, float part) { sign.setPicture(int(13 * part) % 2 ? "#ui/tick" : "#ui/tick_off"); }));
  });
}

void showState(Node& button, int64_t begin, int64_t end, int need) {
  const int64_t now = global->comm.server_time;
  // Rounds up: from 100 to 300, time 131 is 15.5 and shows 16%. A task without length is counted
  // as 1 long to avoid dividing by zero, and the clamp covers times before the start and after the
  // end.
  const int percent = int(std::clamp(std::ceil(100. * double(now - begin) / double(std::max<int64_t>(1, end - begin))), 0., 100.));
  button.child<Radial>("progress")->setPercent(float(percent));
  const auto ok = button.child<Sprite>("ok");
  // The sign stands for two things: the task is over, or it waits for an item, whose picture it
  // then takes.
  ok->setVisible(need || now >= end);
  if (need) ok->setPicture(helper::logic::getItemPath(csv::employee_random_event(need)->need_item));
  // The price replaces the percentage only after a tap and while there is still time to buy off.
  const bool priced = button.data<Shown>().chosen && now < end;
  setRich(*button.child<Label>("text"), priced ? "<*2>" + std::to_string(helper::logic::getPrice(end, now)) : std::to_string(percent) + "%");
}

}  // namespace

// Sets up the listening but asks for nothing; buttons appear when the first list arrives.
WorkProgress::WorkProgress() : main_node_(app.loadJson(nullptr, "studio/ProgressBar")) {
  main_node_->setVisible(false);  // what the buttons are copied from
  add(main_node_);
  listen<DEVELOP_LIST>([this](const DevelopInfoList& games) { show(games); });
  listen<SALE_LIST>([this](const SaleInfoList& sales) { show(sales); });
  follow<DEVELOP_SPEED_UP, DEVELOP_FINISH, DEVELOP_CANCEL, DEVELOP_GIVE_NEED, SALE_SPEED_UP, SALE_FINISH, SALE_CANCEL>();
}

// Registers one listener for each command named, all with the same effect, so a new command that
// changes a task only needs adding to the call.
template <GameCmd... changes>
void WorkProgress::follow() {
  (listen<changes>([this](const auto&) { onReflash(); }), ...);
}

void WorkProgress::onReflash() {
  app.net.send<DEVELOP_LIST>();
  app.net.send<SALE_LIST>();
}
void WorkProgress::show(const DevelopInfoList& games) {
  // Only this half is replaced; layOut needs the other as it was last told.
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
  for (const auto& sale : sale_list_.list()) tasks.push_back({sale.id(), sale.begin_time(), sale.end_time(), sale.company_no(), sale.item_id(), true});
  for (const auto& game : develop_list_.list())
    tasks.push_back({game.id(), game.begin_time(), game.end_time(), game.company_no(), game.item_id(), false, game});
  // The member is emptied before the old buttons are removed, so it never holds one that is
  // already gone.
  for (const auto& old : std::exchange(buttons_, {})) old->remove();
  const Size size = main_node_->size();
  // Spreads four buttons over the width less a margin of 16. With a view of 716 and buttons of 100
  // the step is 100 + 300 / 3 = 200.
  const float step = size.w + (view().size.w - columns * size.w - 16) / (columns - 1);
  for (size_t i = 0; i < tasks.size(); ++i) {
    const Task& task = tasks[i];
    const auto button = copyOf(*main_node_);
    button->setName("btn" + std::to_string(i + 1));
    // The 1.5 centres four columns, so it must change along with their number: a step of 200 gives
    // -300, -100, 100 and 300. The sixth task, i = 5, stands second in the second row.
    button->setPosition((float(i % columns) - 1.5f) * step, -first_row - float(i / columns) * size.h);
    button->data<Shown>().task = task.id;
    const std::string icon = task.sale ? helper::logic::getItemPath(task.item) : task.game.subject() > 0 ? typeIcon(task.game.type()) : "#ui/gear";
    button->child<Sprite>("icon")->setPicture(icon);
    // The task is copied, since the list it comes from ends with this function. The index told to
    // listeners counts from 1, like the button's name.
    button->onTouch(app.commClickHandler([this, button = button.get(), task, index = int(i) + 1] {
      press(*button, task);
      emit(event::TAB_CHANGED, TabChange{index});
    }));
    buttons_.push_back(button);
    add(button, 100);
    watch(*button, task);
    // Only a task that has just begun gets the stars; otherwise every new list would set them off
    // again for all.
    if (global->comm.server_time > task.begin) continue;
    comeStars(*button);
    if (const auto panel = stage::running()->find("PopOne"); panel && task.sale) panel->remove();
  }
}

// Calls itself each second through a timer on the button, so it stops when the button is removed.
void WorkProgress::watch(Node& button, const Task& task) {
  const int need = DevelopManager::needOf(task.game);
  showState(button, task.begin, task.end, need);
  if (global->comm.server_time < task.end)
    return void(button.after(1, [this, &button, task] {
      watch(button, task);
      // Asked only by the round in which the task runs out. A button that is already over when
      // laid out doesn't ask, or each list would call for the next one.
      if (global->comm.server_time >= task.end) app.net.send<DEVELOP_LIST>();  // what has come of it
    }));
  const auto shade = button.child("shade");
  shade->setVisible(true);
  // A game that waits for an item stays shaded, without the invitation to collect it.
  if (need) return;
  setRich(*button.child<Label>("text"), LANG(task.sale ? "DEVELOP_NEED_SHOU" : "DEVELOP_NEED_GET"));
  helper::component::addAnimation(*shade, "reward");
  wave(*button.child<Sprite>("ok"));
}

// Five from each side, one after another; it shakes as they meet it.
void WorkProgress::comeStars(Node& button) {
  // The same sideways shift is used for all ten stars, so they meet in one spot.
  const float half = view().size.w / 2, aside = float(random(-15, 15));
  for (int i = 0; i < 5; ++i) {
    const float n = float(i);
    for (const bool left : {true, false}) {
      const auto star = make<Sprite>("#ui/star");
      star->setScale(1 - 0.1f * n);
      star->setPosition(left ? Point{40 * n - half, 100 * n - 700} : Point{half + 150 - 40 * n, 100 * n - 850});
      // Stars and button share one parent, so the button's position can be used as it is. The
      // fifth pair sets out after 0.8 seconds; each star removes itself once faded.
      star->run(
          wait(0.2f * n).then(moveTo(button.position() + Point{aside, 0}, left ? 0.4f : 0.6f)).then(fadeOut(0.2f).with(rotateTo(30, 0.2f))).then(removeSelf()));
      add(star, 101);
    }
  }
  for (const auto& [later, high] : {std::pair(0.6f, 4.f), {0.8f, 8.f}, {1.2f, 4.f}, {1.6f, 8.f}})
    button.run(wait(later).then(moveBy({0, high}, 0.01f).then(moveBy({0, -high}, 0.01f)).times(2)));
}

// Gives an empty reference if no button has that task; callers must test it.
Ref<Node> WorkProgress::buttonOf(int64_t id) const {
  const auto found = std::ranges::find(buttons_, id, [](const auto& button) { return button->template data<Shown>().task; });
  return found == buttons_.end() ? Ref<Node>() : *found;
}

void WorkProgress::hide_light() {
  for (const auto& button : buttons_) button->child("light")->setVisible(false);
}
void WorkProgress::stop_pao(int64_t id) {
  if (const auto button = buttonOf(id)) button->stop();
}
void WorkProgress::stop_kai(int64_t id) {
  const auto button = buttonOf(id);
  if (!button) return;
  button->run(wobble(8));
  helper::component::addAnimation(*button, "stop_kai", removeSelf(), {}, 999999);
  // The wobble alone would last 0.6 seconds; the button leaves at half of that.
  button->run(wait(0.3f).then(removeSelf()));
}

// ---- Taps ----

void WorkProgress::press(Node& button, const Task& task) {
  // Marks the button as chosen and learns in the same step whether it already was. The first tap
  // shows the price, the second one, before the end, pays for it.
  const bool again = std::exchange(button.data<Shown>().chosen, true), done = global->comm.server_time >= task.end;
  const auto which = [id = task.id](auto& request) { request.set_id(id); };
  if (again && !done) return task.sale ? void(app.net.send<SALE_SPEED_UP>(which)) : void(app.net.send<DEVELOP_SPEED_UP>(which));
  // A finish that is already on its way isn't sent a second time.
  if (again) return;
  // A task that is over but still waits for an item can't be finished yet, so it opens the panel
  // as a running one does.
  if (!done || DevelopManager::needOf(task.game)) return choose(button, task);
  button.after(0.5f, [which, sale = task.sale] { sale ? void(app.net.send<SALE_FINISH>(which)) : void(app.net.send<DEVELOP_FINISH>(which)); });
}

// What it would cost to hurry it, and the panel that stops it or gives what it waits for. The others step back.
void WorkProgress::choose(Node& button, const Task& task) {
  for (const auto& one : buttons_) one->child("shade")->setVisible(one.get() != &button);
  const auto light = button.child("light");
  light->setVisible(true);
  light->run(fadeTo(120, 0.5f).then(fadeTo(255, 0.5f)).forever());
  // Drawn at once, so the price doesn't wait for the next second. This relies on press having set
  // chosen before.
  showState(button, task.begin, task.end, DevelopManager::needOf(task.game));
  // Opens the panel for the first employee found in the studio and leaves; empty seats are passed
  // over, and with nobody there no panel opens.
  for (const auto& who : global->company.studioEmployee(task.studio))
    if (who) return void(doors::staffPanel(who->id()));
}
