// Rows that line up, a list that tells there is more, and a text that types itself.
#include "app/helper/component.h"
#include "app/helper/layout.h"
#include "gallery/gallery.h"

using namespace stage;
using namespace helper;

PAGE("places", [](Node& page) {
  const auto root = gallery::lay(page, "places");
  auto* night = root->child("night").get();
  // Clears first, so that a tap halfway through starts the sentence over and does not type a
  // second one on top of it.
  const auto type = [=] {
    night->clear();
    layout::addChildCenter(*night, component::addTypeWords(gallery::say("很久很久以前……")));
  };
  gallery::onTap(*night, type);
  type();

  auto* row = root->child("row").get();
  // Only the height is settled here. All cells stand at x = 0 until line has spread them out.
  for (const int64_t item : {2, 50002, 1005}) {
    const auto cell = component::createItemIcon(item, {.count = 5});
    cell->setPosition(0, row->size().h / 2);
    row->add(cell);
  }
  // Gathers the cells from the row at each call, so it keeps no list of its own that could grow
  // stale. The short swelling shows that something happened even when the cells stay where they
  // are.
  const auto line = [=](layout::Link how) {
    std::vector<Node*> cells;
    for (const auto& cell : row->children()) cells.push_back(cell.get());
    layout::link(how, cells, how == layout::Link::center ? 0 : 20, 12);
    for (Node* cell : cells) cell->run(scaleTo(1.08f, 0.08f).then(scaleTo(1, 0.15f).ease(backOut)));
  };
  // Needed once at the start, or the three icons would lie on top of each other.
  line(layout::Link::center);
  // The names are those of the buttons in the layout. Each handler gets its own copy of how, since
  // the pair is gone after the loop.
  for (const auto& [name, how] :
       {std::pair{"left", layout::Link::left}, {"center", layout::Link::center}, {"right", layout::Link::right}, {"first", layout::Link::first}})
    gallery::onTap(*root->child(name), [=, how = how] { line(how); });

  auto* list = root->child<List>("list").get();
  // The end is not included: 19 icons, 50001 to 50019.
  for (int64_t item = 50001; item < 50020; ++item) list->append(component::createItemIcon(item));
  component::arrowListView(*list);
  gallery::onTap(*root->child("btn_back"), [=] { component::changeListViewIndexHorizontal(*list, true); });
  gallery::onTap(*root->child("btn_on"), [=] { component::changeListViewIndexHorizontal(*list); });
});
