// Shelves behind tabs: each is filled when somebody first looks at it.
#include <algorithm>

#include "app/component/tab_control.h"
#include "app/csv/tables/item.h"
#include "app/helper/animation.h"
#include "gallery/gallery.h"
#include "stage/layout.h"
#include "stage/list.h"

using namespace stage;

namespace {

// Fills a tab when the control asks for its content: shelf picks the items of that tab, lays them
// out in a list and ties each cell to show, which puts the tapped one up large with its name and
// description. Items are held as pointers into the item table, so the table must stay as it is
// while a shelf is open.
void show(Node& shelf, const csv::Item& item) {
  const auto big = shelf.child<Sprite>("img_big");
  big->setPicture("#items/" + std::string(item.icon));
  big->setScale(0.6f);
  // A tap may come while the last picture still grows. That movement is stopped, so that two of
  // them don't set the scale at once.
  big->stop();
  big->run(scaleTo(1, 0.25f).ease(backOut));
  shelf.child<Label>("txt_name")->setText(item.name);
  std::string text(item.des1);
  std::replace(text.begin(), text.end(), ';', '\n');
  shelf.child<Label>("txt_info")->setText(text);
}

// With no kinds it takes every item above id 1000 that has a picture; otherwise the item type
// alone decides.
Ref<Node> shelf(const std::vector<csv::Number>& kinds) {
  const auto made = loadLayout("gallery/shelf");
  std::vector<const csv::Item*> items;
  for (const auto& item : csv::item)
    if (kinds.empty() ? item.item_id > 1000 && hasPicture("#items/" + std::string(item.icon)) : std::count(kinds.begin(), kinds.end(), item.item_type) > 0)
      items.push_back(&item);
  // One auto for two variables needs one type for both, hence the Ref<Node> around the animation.
  const auto light = made->child("light"), rays = Ref<Node>(helper::animation::createByName("reward"));
  rays->setPosition(light->centre());
  light->add(rays);
  // The cells lie within the shelf, so they keep a plain pointer to it. A Ref would make the shelf
  // hold itself and never go.
  made->child<List>("list")->fill(items.size(), [=, shelf = made.get()](Node& cell, size_t i) {
    // The tens choose the frame: quality 23 gives quality_2.
    static_cast<Sprite&>(cell).setPicture("#ui/quality_" + std::to_string(items[i]->quality / 10));
    cell.child<Sprite>("img_icon")->setPicture("#items/" + std::string(items[i]->icon));
    gallery::onTap(cell, [=] { show(*shelf, *items[i]); });
  });
  // The first item is shown at once; at(0) throws if a tab has none.
  show(*made, *items.at(0));
  return made;
}

}  // namespace

PAGE("tabs", [](Node& page) {
  const auto tabs = make<TabControl>(std::vector<std::string>{"STORE_ALL", "GALLERY_GIFTS", "GALLERY_CHARMS", "GALLERY_PACKS"},
                                     view().lying() ? Size{840, 430} : Size{600, 740});
  tabs->on<TabChange>("TAB_CREATE", [tabs = tabs.get()](const TabChange& to) {
    // One row for each tab, in the order of the titles above. Tabs count from 1, so tab 2 takes
    // kinds[1].
    static const std::vector<csv::Number> kinds[] = {{}, {6, 16, 19, 20, 21}, {22}, {3}};
    tabs->setTabContent(to.index, shelf(kinds[to.index - 1]));
  });
  tabs->setPosition(page.centre());
  page.add(tabs);
});
