// An earlier look at the company: two offices, one above the other, and the first of the staff come to work. Only the gallery's
// corners lead here. On a desktop a list sends somebody to any of the desks.
#include <fmt/format.h>

#include "app/app.h"
#include "app/component/map_view.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_random_event.h"
#include "app/global/company.h"
#include "app/global/develop.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/helper/pop.h"
#include "app/module/city/overhead.h"
#include "app/module/city/plots.h"
#include "app/module/staff/doors.h"
#include "app/module/studio/making.h"
#include "app/sdk/platform.h"
#include "stage/list.h"

using namespace stage;

namespace {

constexpr int floors[] = {1, 3}, desks = 4;                 // plots that stand one behind the other
constexpr Rect both{1880, 400, 1412, 1094};                 // of the map
constexpr std::string_view somebody = "qiantaiyindaoyuan";  // walks for a test

// Shows a cut-out of the whole town in a clipped window that can be moved and zoomed. The town
// lies shifted inside the window, so a touch has to be shifted back before the town is asked who
// stands there. Walkers come from two sources, the staff on entering and the list, and both pass
// through send(), which allows one walker for each desk.
class MainCity final : public GameScene {
 public:
  explicit MainCity(std::function<void()> leave) {
    main_node = app.loadJson(this, "city/MainCity");
    // A caller that gave a way out gets control back through it; otherwise the button fades to the
    // main scene.
    main_node->child("btn_back")->onTouch(app.commClickHandler([leave = std::move(leave)] {  //
      leave ? leave() : app.enterScene("MainScene", {}, {"crossFade"});
    }));
    for (const int plot : floors) town_->furnish(plot, styleOf(decorate(plot)));
    const auto window = make<Node>();
    window->setAnchor({0, 0});
    window->setSize({both.w, both.h});
    window->setClipping(true);
    // Moves the corner of the cut-out to the window's origin. The touch handler adds the same
    // offset: (100, 50) in the window is (1980, 450) on the map. Changing one without the other
    // makes taps miss.
    town_->setPosition(-both.x, -both.y);
    window->add(town_);
    view_ = make<MapView>(window, view().size);
    main_node->child("scrollview")->add(view_);
    view_->onTouchLocation = [this](Point at) { return tap(at + Point{both.x, both.y}); };
    fit();
    fillList();
  }

 private:
  void layoutRevise() override { fit(); }
  void fit() {
    view_->revise(view().size);
    // The smallest scale at which the cut-out still fills the view both ways. For a view of 1920
    // by 1080 the ratios are about 1.36 and 0.99, so 1.36 is the limit and the view opens at about
    // 1.5. A change of layout runs this again and so resets zoom and place.
    const float least = std::max(view().size.w / both.w, view().size.h / both.h);
    view_->setLimits({.least = least, .most = 2});
    view_->scaleByPoint({}, least * 1.1f);
    view_->scrollToCenter({both.w / 2, both.h / 2}, 0);
  }

  void onEnter() override {
    // The first of the staff sets out after 3 seconds, the second after 6.
    for (const int nth : {1, 2}) after(3 * float(nth), [this, nth] { arrive(nth); });
  }

  static int decorate(int plot) {
    const auto& studio = global->company.getCompany(plot);
    return studio ? studio->decorate() : 0;
  }
  // Serves both as the walker's name in the town and as the caption in the list. Looking a name up
  // is how a desk is known to be taken.
  static std::string keyOf(int plot, int seat) { return fmt::format("{} -- {}", plot, seat); }

  // ---- Who comes ----
  void arrive(int nth) {
    const auto& staff = global->employee.getEmployeeList();
    // nth counts from 1; with fewer staff nobody comes. The two take seats 2 and 3 of the first
    // plot, since the seat is nth + 1.
    if (int(staff.size()) < nth) return;
    const auto& who = staff[size_t(nth) - 1];
    if (const auto walker = send(csv::employee(who->employee_id())->action, floors[0], nth + 1)) {
      // Keeps the id, not a reference to the employee. Walkers sent from the list get no onTap, so
      // tap() passes over them.
      walker->onTap = [id = who->id()] { doors::staffPanel(id); };
      onChangeMisson(*walker, *who);
    }
  }
  // What his game waits for, above his head.
  static void onChangeMisson(Walker& walker, const LogicMsg_pb::EmployeeInfo& who) {
    const auto& game = global->develop.getDevelop(who.company_no());
    // Without a game in work the need is 0, which leads to item 0 and so to no wish above his
    // head.
    const int need = game ? DevelopManager::needOf(*game) : 0;
    overhead::wish(walker, need ? csv::employee_random_event(need)->need_item : 0);
  }

  // In from the street, and to a desk.
  Ref<Walker> send(std::string_view armature, int plot, int seat) {
    const std::string key = keyOf(plot, seat);
    // A second walker for the same desk is refused with a message. The empty result tells arrive()
    // that there is nobody to set up.
    if (town_->find(key)) {
      helper::pop::message(LANG("CITY_CLEAR_FIRST"));
      return {};
    }
    const auto walker = walkOn(*town_, armature);
    walker->setName(key);
    // The way is built from the desk to the street and then reversed. A plot without a studio has
    // style 0, so at least 1 is used for the route. The callback captures a plain pointer, not a
    // Ref, and so doesn't itself keep the walker alive.
    walker->walk(routes::back(routes::toStreet({plot, seat, std::max(1, decorate(plot))})), [this, walker = walker.get(), plot, seat] {
      if (const auto desk = town_->seat(plot, seat)) walker->act("work", {.back = desk->back, .right = desk->flip});
      town_->sit(*walker, plot, seat);
    });
    return walker;
  }

  bool tap(Point on_map) {
    // False leaves the touch unused, whether nobody stands there or he has nothing to tell.
    auto* walker = dynamic_cast<Walker*>(const_cast<Node*>(town_->walkerAt(on_map)));
    if (!walker || !walker->onTap) return false;
    walker->onTap();
    return true;
  }

  // ---- The list of a desktop ----
  void fillList() {
    const auto open = main_node->child<Button>("btn_list");
    const auto panel = main_node->child("panel_temp");
    // The button that opens the panel is shown on one platform only; the list behind it is filled
    // on every one.
    open->setVisible(helper::platform::name() == "windows");
    open->onTouch(app.commClickHandler([open = open.get(), panel = panel.get()] {
      panel->setVisible(!panel->visible());
      open->setTitle(LANG(panel->visible() ? "CITY_LIST_CLOSE" : "CITY_LIST_OPEN"));
    }));
    const auto list = panel->child<List>("list");
    const auto add = [&](const std::string& caption, std::function<void()> press) {
      const auto item = list->append();
      // The cast is unchecked, so the list's item in the layout has to be a Button.
      static_cast<Button&>(*item).setTitle(caption);
      item->onTouch(app.commClickHandler(std::move(press)));
    };
    add(LANG("CITY_CLEAR"), [this] { clear(); });
    for (const int plot : floors)
      for (int seat = 1; seat <= desks; ++seat) add(keyOf(plot, seat), [=, this] { send(somebody, plot, seat); });
  }
  // Goes by name through the eight desks, so it also removes staff who came by themselves, even
  // while they are still on their way.
  void clear() {
    for (const int plot : floors)
      for (int seat = 1; seat <= desks; ++seat)
        if (const auto walker = town_->find(keyOf(plot, seat))) walker->remove();
  }

  Ref<Town> town_ = make<Town>(Town::Options{.upper_lobby = false, .furnished = false});
  Ref<MapView> view_;
};
SCENE("MainCity", MainCity, std::function<void()>);

}  // namespace
