// What the company had of the market when the season ended, and what that brings.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/global/doors.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/layout.h"
#include "app/module/rank/doors.h"

using namespace stage;

namespace {

// Tells the company its place and share at the season's end and shows the rewards in one or two
// rows. The constructor builds it all from the server's notice. Closing first plays the window out
// and then opens the market.
constexpr int a_row = 5;

class MarkOverLayer final : public PopupLayer {
 public:
  explicit MarkOverLayer(const LogicMsg_pb::RankCompanyNotify& news) : PopupLayer("rank/MarkSettlement", {.mask_closable = true}) {
    window_->setScale(0);
    window_->run(scaleTo(1, 0.2f));
    const auto title = window_->child("title");
    title->setScale(2);
    title->run(scaleTo(1, 0.1f));
    // The ratio counts hundredths of a percent and is rounded up: 1234 gives 1333 / 100 = 13, and
    // even a ratio of 1 shows as 1%.
    const int64_t share = (int64_t(news.ratio()) + 99) / 100;
    text("text1", LANG("RANK_MARKET_OVER_TEXT1", {{"num1", news.index()}, {"num2", std::to_string(share) + "%"}}));
    text("text2", LANG("RANK_MARKET_OVER_TEXT2"));
    text("tip", LANG("RANK_MARKET_OVER_TIP"));
    const auto& rewards = news.rewards().list();
    // Seven rewards are split into 5 and 2; with three, first is 3 and the second row gets an
    // empty range.
    const int first = std::min(a_row, rewards.size());
    addRow(*window_->child("reward1"), {rewards.begin(), rewards.begin() + first});
    addRow(*window_->child("reward2"), {rewards.begin() + first, rewards.end()});
    // A single row moves to the middle, as nothing stands below it.
    if (first == rewards.size()) window_->child("reward1")->setPosition(window_->child("middle")->position());
  }

 private:
  void onPopClose() override {
    removePopFlag();
    after(helper::action::panelScaleOut(*main_node), [this] {
      // Holds the window while remove() takes it out, since this function runs on the window's own
      // timer.
      const Ref<Node> keep(this);
      remove();
      doors::market();
    });
  }
  void text(std::string_view name, const std::string& words) { setRich(*window_->child<Label>(name), words); }

  static void addRow(Node& row, const std::vector<ConfigMsg_pb::MissionReward>& rewards) {
    std::vector<Node*> icons;
    for (const auto& reward : rewards) {
      const auto icon = helper::component::createItemIcon(reward.type_id(), {.count = reward.num()});
      icon->setScale(0.84f);
      // Only the height is settled here; link() then sets the icons side by side about the centre.
      icon->setPosition(0, row.size().h / 2);
      row.add(icon);
      icons.push_back(icon.get());
    }
    helper::layout::link(helper::layout::Link::center, icons, 0, 10);
  }

  Ref<Node> window_ = main_node->child("img_bg");
};
WINDOW(doors::marketResult, MarkOverLayer);

}  // namespace
