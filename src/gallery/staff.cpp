// Who can be hired, on his card. A tap shows all about him.
#include "app/csv/tables/employee.h"
#include "app/helper/component.h"
#include "gallery/gallery.h"
#include "stage/list.h"

using namespace stage;
using namespace helper;

// Puts an icon into the list for each row of the employee table, and ties its press to show, which
// empties two panels and fills them anew for that id. The page opens with 111 shown, before
// anybody has pressed.
PAGE("staff", [](Node& page) {
  const auto layout = gallery::lay(page, "staff");
  auto* list = layout->child<List>("list").get();
  auto* big = layout->child("panel_big").get();
  auto* small = layout->child("panel_small").get();
  const auto show = [=](int64_t id) {
    big->clear();
    component::createStaffBigIcon(*big, id);
    small->clear();
    // The panel's own shape decides: taller than wide gives two columns, else one row.
    const bool lying = small->size().h > small->size().w;
    int i = 0;
    for (const int quality : {0, 12, 21, 23, 32, 40}) {
      // The braces are worked out from left to right, so level sees the i that star has just
      // raised: levels run 3, 12, 27, 48, 75, 108, while stars stop at 5.
      auto card = component::createStaffItemIcon(id, {.quality = quality, .star = std::min(5, ++i), .level = i * i * 3});
      const float step = float(i - 1);
      card->setPosition(lying ? Point{53 + (i - 1) % 2 * 106.f, 272 - (i - 1) / 2 * 108.f} : Point{55 + step * 102, 65});
      small->add(card);
    }
  };
  int i = 0;
  for (const auto& row : csv::employee) {
    component::StaffLook look{.star = i % 5 + 1, .press = [=, id = row.employee_id] { show(id); }};
    // Of three icons in a row one gets a state, one a level and one neither.
    if (i % 3 == 0) look.state = i % 5;
    if (i % 3 == 1) look.level = i * 3;
    list->append(component::createStaffIcon(row.employee_id, look));
    ++i;
  }
  show(111);
});
