// A strip to drag sideways. What is nearest to its middle comes to stand there.
#pragma once

#include <functional>
#include <vector>

#include "stage/node.h"

class EveryGoodList : public stage::Node {
 public:
  explicit EveryGoodList(std::function<void(stage::Node& item)> snap = {});
  void pushItem(stage::Ref<stage::Node> item);
  int goodItem() const;  // the place of the one nearest to the middle, from 1
  const std::vector<stage::Ref<stage::Node>>& getNodeList() const { return items_; }

 protected:
  bool takesOver(const stage::Touch& touch) override;  // a drag may begin on a button of an item

 private:
  void drag(const stage::Touch& touch);
  void layOut();
  float middleOf(const stage::Node& item) const { return item.box().x + item.box().w / 2; }
  std::function<void(stage::Node&)> snap_;
  stage::Ref<stage::Node> inner_;
  std::vector<stage::Ref<stage::Node>> items_;
  float from_ = 0;
  int nearest_ = 1;
  bool dragging_ = false;
};
