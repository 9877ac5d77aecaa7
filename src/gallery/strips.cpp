// Strips that go round or end, a list of titles, and a switch.
#include "app/component/carousel.h"
#include "app/component/rank_button_list.h"
#include "app/component/slide_switch.h"
#include "gallery/gallery.h"

using namespace stage;

namespace {

// Shows two picture strips, a row of titles and a switch, each made in code and put into a named
// place of the layout. The strips share one template function, which gives them the blank item
// made here and then sets a picture on the face of each pushed item. Pressing a title copies its
// text to a label.
Ref<Node> picture() {
  const auto item = make<Node>();
  item->setSize({130, 130});
  const auto face = make<Sprite>();
  face->setName("face");
  face->setPosition(item->centre());
  item->add(face);
  return item;
}

// Strip must be built from an item and a handler, and have pushItem and scrollToItem. Each pushed
// item needs a child called "face", the name that picture() gives.
template <class Strip>
void fill(Node& place, std::initializer_list<const char*> pictures) {
  const auto strip = make<Strip>(picture(), [](Node&) {});
  strip->setSize(place.size());
  strip->setPosition(place.centre());
  for (const char* name : pictures) {
    const auto face = strip->pushItem()->template child<Sprite>("face");
    face->setPicture(name);
    // The smaller ratio wins, so the whole picture fits into 110 by 110: one of 220 by 100 gets
    // 0.5 and becomes 110 by 50. The picture must be set before, as its size is read here.
    face->setScale(std::min(110 / face->size().w, 110 / face->size().h));
  }
  place.add(strip);
  strip->scrollToItem(1);
}

}  // namespace

PAGE("strips", [](Node& page) {
  const auto layout = gallery::lay(page, "strips");
  fill<RepeatListView>(*layout->child("round"), {"#ui/bag", "#ui/crown", "#ui/gift", "#ui/ticket", "#ui/medal"});
  fill<MiddleView>(*layout->child("middle"), {"#ui/book", "#ui/bulb", "#ui/paint", "#ui/pc"});

  const auto place = layout->child("titles");
  const auto chosen = layout->child<Label>("chosen");
  const auto titles = make<RankButtonManager>([=](Node& button) { chosen->setText(button.child<Label>("label_name")->text()); }, 24);
  titles->setSize(place->size());
  titles->setPosition(place->centre());
  place->add(titles);
  for (const char* title : {"宝贝们", "员工卡", "奖励", "商店", "小镇", "电台", "小消息"}) titles->addButton(gallery::say(title));
  // This comes after the loop, as there is no button to select before.
  titles->selectButton(1);

  const auto turned = make<SlideSwitch>(
      false, [](SlideSwitch&, bool) {}, SlideSwitch::Pictures{.track = {130, 48}});
  turned->setPosition(layout->child("switch")->centre());
  layout->child("switch")->add(turned);
});
