/*
 * Lets the player set four numbers of a new console, name it and start it. The table in steppers
 * tells for each number its field in Design, its range, its step and its wording, so one piece of
 * code serves all four. Designer holds the view and the design: step changes a field, redraws that
 * stepper and has preview work out price, chance and time again. The start button checks the name,
 * copies the design into a request and hands it to the caller with its price; nothing is sent from
 * here.
 */
#include "app/module/develop/design.h"

#include <array>
#include <memory>
#include <string>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/limits.h"
#include "app/csv/tables/game_console_option.h"
#include "app/helper/console_design.h"
#include "app/helper/logic.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/time.h"
#include "app/module/develop/console.h"
#include "app/system/node_ext.h"
#include "stage/edit.h"

using namespace stage;
using helper::console::Design, LogicMsg_pb::ConsoleDevStartReq;

namespace {

// setting points to a member, so step and showStepper can work on whichever field the row names.
struct Stepper {
  int Design::*setting;
  int least, most, by;
  std::string (*say)(int value);
};
std::string percent(int value) { return LANG("DEVELOP_DETAIL_NEED", {{"num", value}}); }

const std::array<Stepper, 4>& steppers() {
  using namespace helper::console;
  // Time and energy hold row numbers of game_console_option, cost and sale the percentages
  // themselves. The array is built on the first call and then kept, so mostTime and mostEnergy
  // must give their final answer by then. Its order is that of stepper_1 to stepper_4.
  static const std::array all{
      Stepper{&Design::time, 1, mostTime(), 1, [](int row) { return helper::logic::getTimeString(csv::game_console_option(row)->time); }},
      Stepper{&Design::energy, 1, mostEnergy(), 1, [](int row) { return std::to_string(4 * csv::game_console_option(row)->energy); }},
      Stepper{&Design::cost, least_percent, most_percent, percent_step, percent}, Stepper{&Design::sale, least_percent, most_percent, percent_step, percent}};
  return all;
}

// The view is only referred to, so a Designer is of use just as long as that node lives; its
// handlers sit on the view's children.
struct Designer {
  Node& view;
  Design design;

  void showStepper(size_t i) {
    const Stepper& stepper = steppers()[i];
    const auto box = view.child("stepper_" + std::to_string(i + 1));
    const int value = design.*stepper.setting;
    setRich(*box->child<Label>("value"), stepper.say(value));
    gray(*box->child("left"), value <= stepper.least, value > stepper.least);
    gray(*box->child("right"), value >= stepper.most, value < stepper.most);
  }

  void step(size_t i, int way) {
    const Stepper& stepper = steppers()[i];
    int& value = design.*stepper.setting;
    const int next = value + way * stepper.by;
    // A step beyond the range is refused, not cut to fit: at a least of 1, a step down from 1
    // leaves the 1 and redraws nothing.
    if (next < stepper.least || next > stepper.most) return;
    value = next;
    showStepper(i);
    preview();
  }

  void preview() {
    const auto text = [this](const char* name, const std::string& words) { setRich(*view.child<Label>(name), words); };
    const auto price = helper::console::price(design);
    const auto amount = [&](size_t i) { return helper::mystring::grouped(price.at(i).second); };
    text("txt_1", amount(1));
    text("txt_2", amount(2));
    text("txt_3", amount(3));
    // The first entry of the price belongs in the last label, and at needs four entries to be
    // there.
    text("txt_4", amount(0));
    text("txt_rate", LANG("DEVELOP_SUCCESS_RATE", {{"num", helper::console::rate(design)}}));
    text("txt_time", "<*999991>" + helper::time::intToCountDown(helper::console::seconds(design), {.color = "bb"}));
  }
};

}  // namespace

void designConsole(Node& view, int type, StartDesign start) {
  // The handlers share this one Designer and keep it alive after designConsole has returned. Apart
  // from the type, the design starts with its own defaults.
  const auto designer = std::make_shared<Designer>(Designer{view, {.type = type}});
  showConsole(*view.child("console"), type);
  for (size_t i = 0; i < steppers().size(); ++i) {
    const auto box = view.child("stepper_" + std::to_string(i + 1));
    longTouch(*box->child("left"), {.press = [designer, i] { designer->step(i, -1); }});
    longTouch(*box->child("right"), {.press = [designer, i] { designer->step(i, 1); }});
    designer->showStepper(i);
  }
  designer->preview();
  view.child("btn_start")->onTouch(app.commClickHandler([designer, start = std::move(start)] {
    const std::string name = designer->view.child<Edit>("input")->text();
    // A name that fails here or in the next check ends the press, and the design stays as it was
    // set.
    if (name.empty()) return helper::pop::message(LANG("INPUT_ACCOUNT"));
    if (helper::pop::tooLong(name, limits::name)) return;
    const Design& design = designer->design;
    ConsoleDevStartReq wish;
    wish.set_type(design.type);
    wish.set_name(name);
    // Time and energy go out as the row numbers they are, not as seconds or points.
    wish.set_dev_time(design.time);
    wish.set_energy_cost(design.energy);
    wish.set_dev_cost_add(design.cost);
    wish.set_sale_add(design.sale);
    // Worked out from the same design as the last preview, so the price is the one on the screen.
    start(wish, helper::console::price(design));
  }));
}
