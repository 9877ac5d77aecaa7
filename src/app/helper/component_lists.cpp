// Lists that tell there is more, and go on by an item.
#include "app/app.h"
#include "app/config/layers.h"
#include "app/helper/component.h"
#include "app/system/node_ext.h"
#include "stage/scene.h"

using namespace stage;

namespace helper::component {

void arrowListView(List& list) {
  // One arrow is enough, however often this is called.
  if (list.find("goes_on")) return;
  // The arrow moves inside this node, so turning the node by 90 degrees turns the bobbing as well.
  const auto place = make<Node>();
  place->setName("goes_on");
  const auto arrow = make<Sprite>("#ui/arrow");
  arrow->setScale(0.5f);
  arrow->run(moveBy({5, 0}, 0.5f).then(moveBy({-5, 0}, 0.5f)).forever());
  place->add(arrow);
  const auto look = [&list, place = place.get()] {
    const Size size = list.size(), all = list.inner().size();
    // Two points of slack: content of 301 in a list of 300 shows no arrow. If it is longer both
    // ways, down wins.
    const bool down = all.h > size.h + 2, right = all.w > size.w + 2;
    place->setVisible(down || right);
    place->setRotation(down ? 90.f : 0.f);
    place->setPosition(down ? Point{size.w / 2, 20} : Point{size.w - 20, size.h / 2});
    // Once the end is reached the arrow goes for good, and its timer with it.
    if (list.percent() >= 100) place->remove();
  };
  list.add(place, layer::on_top);
  look();
  place->every(0.1f, look);
}

void changeListViewIndexHorizontal(List& list, bool back) {
  const auto& items = list.items();
  size_t first = 0;  // that is seen whole
  while (first < items.size() && list.toLocal(items[first]->toWorld({0, 0})).x < -1) ++first;
  // With items 0 and 1 off to the left, `first` is 2: forward shows 3, back shows 1. At either
  // end, or in an empty list, nothing moves.
  if (back ? first > 0 : first + 1 < items.size()) list.showItem(back ? first - 1 : first + 1, 0.3f);
}

void arrowsBeside(List& list, Node& left, Node& right) {
  for (const bool back : {true, false})
    (back ? left : right).onTouch(app.commClickHandler([&list, back] { changeListViewIndexHorizontal(list, back); }, ClientApp::each_tap));
  const auto show = [](Node& arrow, bool on) {
    // Only a change from hidden to visible fades in; otherwise each check would start the fade
    // again.
    if (on && !arrow.visible()) {
      arrow.setOpacity(0);
      arrow.run(fadeIn(0.15f));
    }
    arrow.setVisible(on);
  };
  // `show` is a local and must be copied, as the timer outlives this call. The list and both
  // arrows are held by reference.
  const auto look = [&, show] {
    const bool more = !list.items().empty() && list.inner().size().w > list.size().w;
    show(left, more && list.percent() > 1);
    show(right, more && list.percent() < 99);
  };
  look();
  list.every(0.1f, look);
}

// The list goes by this, while the item in it still grows; it is as large as the item in either shape of the view.
class Place final : public Node {
 public:
  explicit Place(const Ref<Node>& item) {
    // Centred, so the item grows from its middle.
    item->setAnchor({0.5f, 0.5f});
    add(item);
    fit();
    watch(*this, turned, [this] {
      fit();
      if (auto* list = dynamic_cast<List*>(parent()->parent())) list->layOut();
    });
  }

 private:
  void fit() {
    Node& item = *children()[0];
    setSize(item.size());
    item.setPosition(centre());
  }
};

void fillInTurn(List& list, size_t count, float between, std::function<void(Node&, size_t)> make) {
  constexpr int tag = 17823922;
  // Stops an earlier filling that is still under way, or both would append to the list.
  list.stop(tag);
  // Count and scroll position must be read before the items are removed. With 4 there and 10
  // wanted, 4 are made at once and 6 follow in turn.
  const size_t stood = std::min(count, list.items().size());
  const float scrolled = list.percent();
  list.removeItems();
  // What others put into the list meanwhile doesn't count.
  const auto add = [&list, make = std::move(make), next = std::make_shared<size_t>(0)] {
    const auto item = copyOf(*list.itemTemplate());
    make(*item, (*next)++);
    list.append(stage::make<Place>(item));
    return item;
  };
  for (size_t i = 0; i < stood; ++i) add();
  if (stood) list.jumpTo(scrolled);
  if (stood == count) return;
  perform(
      list,
      [add](Node&) {
        const auto item = add();
        // The template may have a scale of its own, which has to be read before it is set to 0.
        const Point full = item->scale();
        item->setScale(0);
        item->run(scaleTo(full, 0.1f));
      },
      between, int(count - stood), tag, true);
}

}  // namespace helper::component
