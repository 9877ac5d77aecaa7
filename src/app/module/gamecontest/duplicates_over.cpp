// What a stage has brought, on a board that drops from above.
#include <algorithm>

#include "app/app.h"
#include "app/config/lang.h"
#include "app/csv/tables/item.h"
#include "app/helper/action.h"
#include "app/helper/animation.h"
#include "app/helper/mystring.h"
#include "app/module/gamecontest/doors.h"
#include "app/system/node_ext.h"
#include "stage/layout.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr float fall = 680, row_height = 84, column = 184;
constexpr int most_rows = 3;

// Shows the rewards two to a row on a board made of two halves. The constructor cuts the board to
// size and hides it, drop() lets each half fall, cheer() plays the burst, and fill() sets in the
// rewards. Each step starts the next by a timer, and only the last one lets a tap close the
// window.
class DuplicatesOver final : public PopupLayer {
 public:
  explicit DuplicatesOver(const LogicMsg_pb::PassResult& result) : PopupLayer("gamecontest/DuplicatesOver", {.pop_layer = 5}), result_(result) {
    const auto cover = make<Panel>();
    cover->setSize({4000, 4000});  // however the screen is turned
    cover->onTouch([this](Node&, const Touch& touch) {
      if (filled_ && touch.phase == Touch::ended) onPopClose();
    });
    add(cover, 99);
    // Two rewards share a row, rounded up: 3 need 2 rows, and 7 would need 4 but get 3. With none,
    // one row is still kept.
    const int rows = std::clamp((result_.rewards().list_size() + 1) / 2, 1, most_rows);
    // The layout has room for three rows; each one not needed takes 84 off the height.
    front_->setSize({front_->size().w, front_->size().h - row_height * float(most_rows - rows)});
    reviseLayout(*front_);
    front_->child("panel")->setVisible(false);
    for (Node* half : {front_.get(), back_.get()}) half->setVisible(false);
    const float open = helper::action::panelScaleIn(*main_node);
    after(open, [this] { drop(*back_); });
    // The back half falls first. A fall takes 0.2 seconds, so the front one lands 0.4 after the
    // opening, and both are at rest when the burst comes at 0.9.
    after(open + 0.2f, [this] { drop(*front_); });
    after(open + 0.9f, [this] { cheer(); });
  }

 private:
  static void drop(Node& half) {
    half.setVisible(true);
    // Lifted by as much as it then falls, it ends exactly where the layout has it.
    half.setPosition(half.position() + Point{0, fall});
    half.run(moveBy({0, -fall}, 0.2f).tagged(ARRIVE_ACTION_TAG));
  }
  void onPopClose() override {
    removePopFlag();
    after(helper::action::panelScaleOut(*main_node), [this] { remove(); });
  }

  void cheer() {
    for (const char* name : {"tui_tongguan_stay", "tui_tongguan_show"}) {
      const auto burst = helper::animation::createByName(name);
      burst->setName(name);
      burst->setPosition(front_->size().w / 2, front_->size().h + 70);
      front_->add(burst, 1);
    }
    // Only the first burst goes, found by the name given above; the other stays behind the filled
    // board's opening.
    after(0.3f, [this] {
      front_->child("tui_tongguan_show")->remove();
      fill();
    });
  }

  void fill() {
    const auto panel = front_->child("panel");
    panel->child<Label>("title")->setText(LANG(result_.is_first_star3() ? "PASS_TONGGUAN_DOC1" : "PASS_TONGGUAN_DOC2"));
    panel->child<Label>("title2")->setText(LANG("PASS_TONGGUAN_DOC3"));
    const auto& rewards = result_.rewards().list();
    Ref<Node> row;
    for (int i = 0; i < rewards.size(); ++i) {
      const std::string place = std::to_string(i % 2 + 1);
      // An even i begins a row: reward 4 goes to place 1 of slot "reward3", and reward 5 to place
      // 2 of the same row.
      if (i % 2 == 0) {
        const auto slot = panel->find("reward" + std::to_string(i / 2 + 1));
        if (!slot) break;
        row = copyOf(*main_node->child("reward_item"));
        row->setPosition(slot->centre());
        // The second place stays hidden until an odd i fills it, which also tells below whether
        // the last row is half empty.
        row->child("reward2")->setVisible(false);
        row->child("num2")->setVisible(false);
        slot->add(row);
      }
      row->child<Sprite>("reward" + place)->setPicture("#items/" + std::string(csv::item(rewards[i].type_id())->icon));
      row->child<Label>("num" + place)->setText("x" + helper::mystring::grouped(rewards[i].num()));
      row->child("reward" + place)->setVisible(true);
      row->child("num" + place)->setVisible(true);
    }
    // Half a column is 92. The row is empty if there were no rewards at all.
    if (row && !row->child("reward2")->visible()) row->setPosition(row->position() + Point{column / 2, 0});  // one alone stands in the middle
    panel->setVisible(true);
    panel->setOpacity(0);
    // Taps count only from the end of the fade, so an impatient one can't close the board before
    // the rewards are seen.
    panel->run(fadeIn(0.5f).then(call([this] { filled_ = true; })));
  }

  // A copy, because fill() reads it long after the constructor's argument may be gone.
  const LogicMsg_pb::PassResult result_;
  Ref<Node> front_ = main_node->child("bg1"), back_ = main_node->child("bg2");
  bool filled_ = false;
};
WINDOW(doors::stageRewards, DuplicatesOver);

}  // namespace
