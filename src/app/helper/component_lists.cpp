// Lists that tell there is more, and go on by an item.
#include "app/helper/component.h"
#include "app/system/node_ext.h"
#include "stage/scene.h"

using namespace stage;

namespace helper::component {

void arrowListView(List& list) {
  constexpr int tag = 17823921;
  for (const auto& child : list.children())
    if (child->tag() == tag) return;
  auto place = make<Node>();
  place->setTag(tag);
  auto arrow = make<Sprite>("#ui/arrow");
  arrow->setScale(0.5f);
  arrow->run(moveBy({5, 0}, 0.5f).ease(sineInOut).then(moveBy({-5, 0}, 0.5f).ease(sineInOut)).forever());
  place->add(arrow);
  const auto look = [&list, place = place.get()] {
    const auto& items = list.items();
    const Point end = items.empty() ? Point{} : list.toLocal(items.back()->toWorld({items.back()->size().w, 0}));
    const bool down = end.y<-2, right = end.x> list.size().w + 2;
    place->setVisible(down || right);
    place->setRotation(down ? 90.f : 0.f);
    place->setPosition(down ? Point{list.size().w / 2, 12} : Point{list.size().w - 20, list.size().h / 2});
  };
  look();
  place->every(0.1f, look);
  list.add(place, 9999);
}

void changeListViewIndexHorizontal(List& list, bool back) {
  const auto& items = list.items();
  size_t first = 0;  // that is seen whole
  while (first < items.size() && list.toLocal(items[first]->toWorld({0, 0})).x < -1) ++first;
  if (back ? first > 0 : first + 1 < items.size()) list.showItem(back ? first - 1 : first + 1, 0.3f);
}

// The list goes by this, while the item in it still grows; it is as large as the item in either shape of the view.
class Place final : public Node {
 public:
  explicit Place(const Ref<Node>& item) {
    item->setAnchor({0.5f, 0.5f});
    add(item);
    fit();
  }

 private:
  void onEnter() override {
    turn_ = turned.add([this] {
      fit();
      if (auto* list = dynamic_cast<List*>(parent()->parent())) list->layOut();
    });
  }
  void onExit() override { turned.remove(turn_); }
  void fit() {
    Node& item = *children()[0];
    setSize(item.size());
    item.setPosition(centre());
  }
  int turn_ = 0;
};

void fillInTurn(List& list, size_t count, float between, std::function<void(Node&, size_t)> make) {
  constexpr int tag = 17823922;
  list.stop(tag);
  if (!count) return;
  perform(
      list,
      // What others put into the list meanwhile doesn't count.
      [&list, make = std::move(make), next = std::make_shared<size_t>(0)](Node&) {
        const auto item = list.itemTemplate()->clone();
        item->setVisible(true);
        make(*item, (*next)++);
        list.append(stage::make<Place>(item));
        const Point full = item->scale();
        item->setScale(0);
        item->run(scaleTo(full, 0.1f));
      },
      between, int(count), tag, true);
}

}  // namespace helper::component
