// What a list shows, and who shall do it: a filter over a shelf, and a lineup of three.
#include "app/component/filter.h"
#include "app/component/staff_picker.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/item.h"
#include "app/helper/component.h"
#include "gallery/gallery.h"

using namespace stage;
using helper::component::createStaffIcon, helper::component::showItem;

namespace {

// Keeps the chosen staff outside the page, because closing the picker opens the page anew and the
// new page must still find them. The path runs from pick, which offers the staff, through the
// picker's closing callback into this variable, and from there through seat onto the three places.
// The shelf is separate: the filter's ticks go to fill, which rebuilds it.
Staff lineup;

// Tick 0 stands for everything, and the others follow one place behind the quality: a quality of
// 30 becomes 3 and looks at tick 4. The size check lets a short list such as {true} pass too.
void fill(List& shelf, const Ticks& on) {
  std::vector<int64_t> shown;
  for (const auto& item : csv::item) {
    const size_t quality = size_t(item.quality / 10);
    if (item.item_type == 3 || item.item_type == 6 || item.item_type == 7)
      if (on[0] || (quality + 1 < on.size() && on[quality + 1])) shown.push_back(item.item_id);
  }
  shelf.removeItems();
  shelf.jumpTo(0);
  // The ids are copied into the callback, as the local vector ends with this call.
  shelf.fill(shown.size(), [shown](Node& cell, size_t at) { showItem(static_cast<Sprite&>(cell), shown[at], {.tip = true}); });
}

void seat(Node& page) {
  for (size_t i = 0; i < 3; ++i) {
    const auto place = page.child("seat_" + std::to_string(i + 1));
    place->clear();
    // Places are cleared before this check, so with two people picked the third is left empty
    // rather than showing an old card.
    if (i >= lineup.size()) continue;
    const auto card = createStaffIcon(lineup[i].employee_id(), {.star = lineup[i].star(), .scale = 0.7f});
    card->setPosition(place->centre());
    place->add(card);
  }
}

void pick() {
  LogicMsg_pb::EmployeeInfoList staff;
  for (const auto& row : csv::employee) {
    auto& who = *staff.add_list();
    who.set_id(10'000 + row.employee_id);
    who.set_employee_id(int(row.employee_id));
    who.set_quality(int(row.quality));
    who.set_star(1);
  }
  popUp<StaffPicker>(StaffChoice{.most = 3,
                                 .picked = lineup,
                                 .closed =
                                     [](const Staff& picked, bool) {
                                       // Stored before the page is opened, since seat reads it
                                       // while the page is built.
                                       lineup = picked;
                                       gallery::open("choose");
                                     }})
      .show(staff);
}

}  // namespace

PAGE("choose", [](Node& page) {
  const auto layout = gallery::lay(page, "choose");
  std::vector<std::string> captions{LANG("TRADINGBANK_ALL")};
  for (int quality = 1; quality <= 5; ++quality) captions.push_back(LANG("TRADINGBANK_QUALITY_", quality));
  const auto shelf = Ref<List>(dynamic_cast<List*>(layout->seek("shelf").get()));
  filterOrAll(*layout->seek("qualities"), captions, [shelf](const Ticks& on) { fill(*shelf, on); });
  fill(*shelf, {true});
  seat(*layout);
  gallery::onTap(*layout->child("btn_pick"), pick);
});
