/*
 * Hangs a hidden node into the button that fills, slides and hides the button's panel. A touch on
 * the button toggles it, a choice or a touch elsewhere folds it, and the entries are built anew at
 * each unfolding, without the chosen one. `open_` tells what is wanted, while the panel itself
 * stays visible until the folding is over.
 */
#include "app/component/drop_down.h"

#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "stage/layout.h"
#include "stage/list.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr float rows = 5, high = 48, rim = 10, folding = 0.1f;  // more rows than that scroll
constexpr int moving = 1, above_siblings = 1000;

// Lies in the button's panel and knows what is in it.
class Options final : public Node {
 public:
  Options(Node& button, std::vector<std::string> texts, std::function<void(size_t)> choose, int columns)
      : button_(button), panel_(button.child("panel")), texts_(std::move(texts)), choose_(std::move(choose)), columns_(columns), z_(button.z()) {
    // The button is left out because its own handler toggles: folding here as well would make that
    // handler open the list again.
    watch(*this, touches, [this](const Touch& touch) {
      if (open_ && touch.phase == Touch::ended && !holds(button_, touch.at) && !holds(*panel_, touch.at)) fold();
    });
    watch(*this, turned, [this] {
      if (open_) lieOpen();
    });
  }

  void show(size_t chosen) {
    // An index beyond the options is allowed: the button then shows no text and the list offers
    // them all.
    chosen_ = chosen;
    setRich(*button_.child<Label>("num"), chosen < texts_.size() ? texts_[chosen] : "");
  }
  void toggle() { open_ ? fold() : unfold(); }
  void close() {  // at once
    open_ = false;
    panel_->setVisible(false);
    button_.setZ(z_);
    button_.child<Sprite>("img")->setScale(Point{1, 1});
  }

 private:
  void unfold() {
    const auto sheet = panel_->child("num_bg");
    fill(*sheet);
    open_ = true;
    button_.setZ(above_siblings);
    button_.child<Sprite>("img")->setScale(Point{1, -1});
    panel_->setVisible(true);
    slide(*sheet, 1, 0);
  }
  void lieOpen() {
    const auto sheet = panel_->child("num_bg");
    fill(*sheet);
    sheet->stop(moving);
    sheet->setPosition(panel_->centre());
  }
  void fold() {
    // A second call while it folds does nothing.
    if (!std::exchange(open_, false)) return;
    slide(*panel_->child("num_bg"), 0, 1);
    // Must follow slide(), which stops whatever is tagged `moving` on this node. For the same
    // reason, unfolding again in time cancels this close().
    run(wait(folding).then(call([this] { close(); })).tagged(moving));
  }
  // Out of the edge that the panel hangs from, or stands on.
  void slide(Node& sheet, float from, float to) {
    // A panel anchored in its upper half slides in from above, any other from below.
    const float away = panel_->size().h * (panel_->anchor().y > 0.5f ? 1.f : -1.f);
    stop(moving);
    sheet.stop(moving);
    sheet.setPosition(panel_->centre() + Point{0, away * from});
    sheet.run(moveTo(panel_->centre() + Point{0, away * to}, folding).tagged(moving));
  }

  void fill(Node& sheet) {
    // Eight options, one of them chosen, in two columns: 7 entries, 4 lines, a height of 4 * 48 +
    // 20 = 212. From five lines on it stays at 260.
    const int count = int(texts_.size()) - (chosen_ < texts_.size()), lines = (count + columns_ - 1) / columns_;
    panel_->setSize({panel_->size().w, std::min(float(lines), rows) * high + 2 * rim});
    sheet.setSize(panel_->size());
    sheet.clear();
    const auto list = make<List>();
    list->setColumns(columns_);
    list->setSize({sheet.size().w - 2 * rim, sheet.size().h - 2 * rim});
    list->setPosition(sheet.centre());
    list->setBounce(float(lines) > rows);
    for (size_t i = 0; i < texts_.size(); ++i) {
      if (i == chosen_) continue;
      // Named and chosen by the place in the full list, not by the row.
      const auto entry = buildLayout({{"is", "drop_item"}, {"name", "option_" + std::to_string(i)}, {"size", {list->size().w / float(columns_), high}}});
      setRich(static_cast<Button&>(*entry).label(), texts_[i]);
      entry->onTouch(app.tintClickHandler([this, i] { take(i); }));
      list->append(entry);
    }
    sheet.add(list);
  }
  void take(size_t option) {
    const Ref<Node> keep(this);  // whoever hears of it may call dropDown() anew
    fold();
    show(option);
    if (choose_) choose_(option);
  }

  static bool holds(const Node& node, Point at) { return Rect{0, 0, node.size().w, node.size().h}.holds(node.toLocal(at)); }

  Node& button_;
  Ref<Node> panel_;
  std::vector<std::string> texts_;
  std::function<void(size_t)> choose_;
  int columns_, z_;
  size_t chosen_ = 0;
  bool open_ = false;
};

}  // namespace

void dropDown(Node& button, std::vector<std::string> options, size_t chosen, std::function<void(size_t)> choose, int columns) {
  if (const auto before = button.find<Options>("options")) {
    // Closing gives the button its old z back before the new Options reads it; otherwise 1000
    // would be remembered as the normal one.
    before->close();
    before->remove();
  }
  const auto made = make<Options>(button, std::move(options), std::move(choose), columns);
  made->setName("options");
  made->show(chosen);
  button.add(made);
  // A plain pointer, as the button already owns the node.
  button.onTouch(app.tintClickHandler([options = made.get()] { options->toggle(); }));
}
