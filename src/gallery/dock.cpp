// One card at a time, to swipe or to page through, and a strip of which the middle counts.
#include "app/app.h"
#include "app/component/dock_view.h"
#include "app/component/every_good_list.h"
#include "app/component/page_arrow.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/helper/armature.h"
#include "app/helper/particle.h"
#include "gallery/gallery.h"
#include "stage/layout.h"

using namespace stage;

namespace {

// The figure goes into the card's child "view", where the wave of the page later looks for it. Its
// scale is multiplied rather than set, so whatever size createHalf gave it is kept and only
// enlarged by a fifth.
void fill(Node& card, const csv::Employee& employee) {
  card.child<Sprite>("img_frame")->setPicture("#ui/quality_" + std::to_string(employee.quality / 10));
  card.child<Label>("txt_name")->setText(employee.name);
  card.child<Label>("txt_job")->setText(employee.profession);
  const auto figure = helper::armature::createHalf(employee.ui_action, *card.child("view"), 1);
  figure->setScale(figure->scale() * 1.2f);
}

}  // namespace

PAGE("dock", [](Node& page) {
  const auto layout = gallery::lay(page, "dock");

  const auto place = layout->child("dock");
  // The arrows are made before the dock, so they hold only its place and look the dock up by the
  // name "view" at each press. The cast is unchecked: nothing but the DockView may bear that name
  // there.
  auto arrows = make<PageArrow>(356.f, [=, place = place.get()](bool left, PageArrow&) {
    auto& dock = static_cast<DockView&>(*place->child("view"));
    dock.scrollToItem(dock.getFirstIndex() + (left ? -1 : 1));
  });
  arrows->setPosition(place->centre());
  // Plays the last movement of each figure in the card and passes over children of other kinds. A
  // figure needs at least one movement for this.
  const auto wave = [](Node& card, int) {
    for (const auto& child : card.child("view")->children())
      if (auto* figure = dynamic_cast<Figure*>(child.get())) figure->play(figure->movements().back(), true);
  };
  // Left shows from the second card on, right until the last: with eight cards, index 0 gives only
  // right and index 7 only left.
  auto dock = make<DockView>(loadLayout("gallery/dock_card"), wave,
                             [arrows = arrows.get()](DockView& self, int first) { arrows->setArrowVisible(first > 0, first + 1 < int(self.items().size())); });
  dock->setName("view");
  dock->setSize(place->size());
  dock->setPosition(place->centre());
  dock->setItemClickEffect("comm");
  // Every seventh row of the table becomes a card (0, 7, 14 and so on), until there are eight
  // cards or the table ends.
  for (size_t i = 0; i < csv::employee.size() && dock->items().size() < 8; i += 7) fill(*dock->pushItem(), csv::employee[i]);
  arrows->setArrowVisible(false);
  place->add(dock);
  place->add(arrows, 1);
  // Does what a tap on the card does, for the card now in front, so the dock must hold at least
  // one card. The confetti is added at 2, above the arrows at 1.
  layout->child("btn_ok")->onTouch(app.commClickHandler([dock = dock.get(), wave, place = place.get()] {
    wave(*dock->items()[size_t(dock->getFirstIndex())], 0);
    auto party = helper::particle::create("confetti");
    party->setPosition(place->centre() + Point{0, 60});
    place->add(party, 2);
  }));

  const auto ground = layout->child("strip");
  auto strip = make<EveryGoodList>([](Node& item) { item.run(scaleTo(1.2f, 0.1f).then(scaleTo(1, 0.2f).ease(backOut))); });
  strip->setSize(ground->size());
  strip->setPosition(ground->centre());
  for (const char* icon : {"gift", "cup", "rocket", "pad", "bulb", "crown", "book", "clock", "paint"}) {
    // The cell has a fixed size whatever its picture measures, and the picture sits in its middle.
    auto cell = make<Node>();
    cell->setSize({92, 88});
    auto picture = make<Sprite>("#ui/" + std::string(icon));
    picture->setPosition(cell->centre());
    cell->add(picture);
    strip->pushItem(cell);
  }
  ground->add(strip);
});
