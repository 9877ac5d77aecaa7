// The company has reached a new level: what that opens, and what it brings.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/pop_group.h"
#include "app/csv/csv.h"
#include "app/csv/tables/company_exp.h"
#include "app/csv/tables/studio_open.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/player.h"
#include "app/global/pop.h"
#include "app/helper/action.h"
#include "app/helper/music.h"
#include "app/helper/mystring.h"
#include "app/scenes/main_scene.h"
#include "app/system/node_ext.h"
#include "app/system/upward.h"
#include "stage/fingers.h"
#include "stage/list.h"

using namespace stage;

namespace {

constexpr int second_studio = 2, many_lines = 4;
// About 0.83 seconds, in which the old level can still be read.
constexpr float counts_after = 50 / 60.f;
constexpr double quick = 0.6;  // seconds between the taps of whoever pops bugs: he doesn't mean this window with his next one

// Shows the texts and rewards in the table row of the new level, and counts the number up from the
// old one. Closing runs in two steps: onPopClose lets the rewards fly and removes the window, and
// onExit then starts what had to wait for it.
class CompnyLv final : public PopupLayer {
 public:
  // mask_closable is settled once, at opening: after a tap 0.5 seconds ago a tap beside the window
  // won't close it, after one 0.7 seconds ago it will.
  CompnyLv() : PopupLayer("alert/ComponyLv", {.mask_closable = now() - lastUp().when > quick, .pop_layer = pop_group::level, .time = 1}) {
    setName("special_lv_up");
    helper::music::playSound("level_up");
    showLines();
    showRewards();
    const auto close = panel_->child<Button>("panel_lv_close");
    close->setVisible(!upward::isForceOver());  // later a tap beside the window does it
    // The tip takes the place of the close button: one of the two is visible, never both.
    panel_->child("tip")->setVisible(!close->visible());
    close->onTouch(app.commClickHandler([this] { onPopClose(); }));
    panel_->setScale(0.8f);
    panel_->run(scaleTo(1, 0.2f).ease(backOut));
    const auto number = panel_->child<Label>("level/num");
    number->setText(std::to_string(level_ - 1));
    after(counts_after, [this, number] {
      number->setText(std::to_string(level_));
      number->setScale(1.6f);
      number->run(scaleTo(1, 0.25f).ease(backOut));
    });
  }

 private:
  void onEnter() override {
    setZ(999999);
    // Ended by stopGetGameState in onExit; the two belong together.
    global->pop.setGetGameState();
  }

  // What waited for this window follows it, in this order.
  void onExit() override {
    const auto studio = csv::studio_open(second_studio);
    auto* hub = dynamic_cast<MainScene*>(app.getCurScene());
    // The cast gives null outside the main scene. The level has to be equal, not just high enough,
    // so that the city scrolls to the studio at the level that opens it and not at each later one;
    // the fame has to suffice as well.
    if (hub && global->player.level() == studio->lv && global->player.fame() >= studio->prestige) hub->main_city->scrollToBuild("studio_2");
    global->pop.stopGetGameState();
    if (!global->pop.getPopLayerNum()) global->guide.checkFunGuide();
    global->pop.showPopLayer();
  }

  void onPopClose() override {
    int landed = 0;
    for (const auto& [item, count] : {std::pair(1, row_->money), std::pair(2, row_->point)})
      if (count > 0) {
        // Read before landed is raised in the next line. Only rewards above 0 count: with no money
        // and 50 points, the points are the first, and get the flash and variant 1.
        const bool first = !landed;
        helper::action::playRewardAnimNew(view().centre(), item, count, {.flash = first, .variant = ++landed});
      }
    PopLayerManager::closed(*this);
    // Removing the window may drop the last other reference to it; this one keeps it alive until
    // the method returns.
    const Ref<Node> keep(this);
    removePopFlag();
    remove();
    global->done("level.celebrated");
  }

  void showLines() {
    const auto list = panel_->child<List>("list");
    const auto lines = csv::texts(row_->doc);
    for (const auto line : lines) {
      // The item in the layout is only a pattern, and each line gets its own copy.
      const auto row = copyOf(*main_node->child("item"));
      setRich(*row->child<Label>("txt"), line);
      list->append(row);
    }
    // From four lines on an arrow bobs below the list. It goes once the end has been reached, and
    // doesn't return when the list is scrolled back.
    const auto more = panel_->child("down");
    more->setVisible(int(lines.size()) >= many_lines);
    more->setOpacity(200);
    more->run(moveBy({0, -10}, 0.5f).then(moveBy({0, 10}, 0.5f)).forever());
    list->onEvent([more](List&, List::Event event) {
      if (event == List::atEnd || event == List::bouncedAtEnd) more->setVisible(false);
    });
  }

  void showRewards() {
    const auto rewards = panel_->child("rewards");
    rewards->setVisible(row_->money > 0 || row_->point > 0);
    for (const auto& [name, picture, count] : {std::tuple("point", "<*2>", row_->point), std::tuple("money", "<*1>", row_->money)}) {
      const auto label = rewards->seek(name);
      // A layout may do without one of these labels; it is then skipped.
      if (!label) continue;
      label->setVisible(count > 0);
      if (auto* text = dynamic_cast<Label*>(label.get())) setRich(*text, picture + helper::mystring::grouped(count));
    }
  }

  // Has to be declared before row_, which is looked up with it. The level is read once, so the
  // window keeps telling of the same one, while onExit asks the player again.
  const int level_ = global->player.level();
  const csv::Row<csv::CompanyExp> row_ = csv::company_exp(level_);
  Ref<Node> panel_ = main_node->child("panel");
};

WINDOW(doors::levelUp, CompnyLv);

}  // namespace
