// The altar: diamonds go up in smoke, and more of them come down.
#include <algorithm>

#include "app/app.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/consecrate_heaven.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/rewards.h"
#include "app/module/altar/doors.h"
#include "app/net/commands/zone.h"

using namespace stage;
using ConfigMsg_pb::MissionRewardList;

namespace {

// Sells blessings: it shows the price and the range of gains of the next one, sends the request
// once the player agrees, and plays the answer. A tap runs ask(), which checks the level's limit
// and opens the confirmation; the callback given to that window sends CONSECRATE_HEAVEN, and the
// reply reaches thank(), which ends by calling show() for the next round. The number of blessings
// so far is read from global->player at each use, so no copy of it can grow stale here.
struct Limit {
  int up_to, blessings;  // the company's level, and how often it may ask by then
};
// Keep the rows in rising order of level, since ask() takes the first that fits: level 11 may ask
// 4 times, while level 20 fits no row and has no limit.
constexpr Limit limits[] = {{9, 2}, {12, 4}, {15, 6}, {19, 10}};

const csv::ConsecrateHeaven& nextBlessing() {
  const int64_t rows = int64_t(csv::consecrate_heaven.end() - csv::consecrate_heaven.begin());
  // Past the end of the table its last row stays in force: with 10 rows and 10 blessings done,
  // min(11, 10) still gives 10.
  return *csv::consecrate_heaven(std::min<int64_t>(int64_t(global->player.flag_consecrate_heaven_times()) + 1, rows));
}

class Altar final : public PopupLayer {
 public:
  Altar() : PopupLayer("altar/Altar", {.mask_closable = true}) {
    hero_ = helper::armature::createHalf("altar_hero", *scene_->child("hero"));
    button_->onTouch(app.commClickHandler([this] { ask(); }));
    swayBubbles();
    show();
    helper::action::panelComeIn(*main_node);
    listen<CONSECRATE_HEAVEN>([this](const MissionRewardList& gains) { thank(gains); });
    afterLostLink([this] { show(); });
  }

 private:
  void show() {
    hero_->play("stand1");
    const auto& row = nextBlessing();
    setRich(*button_->child<Label>("price"), fmt::format("<*{}>{}", row.spend_id, helper::mystring::grouped(row.spend_count)));
    setRich(*window_->child<Label>("txt_gain"),
            LANG("ALTAR_BTN_CAN_GET", {{"num1", helper::mystring::grouped(row.get_min)}, {"num2", helper::mystring::grouped(row.get_max)}}));
    button_->setTouchable(true);
  }

  // Whoever stands around has something to say, each at his own pace.
  void swayBubbles() {
    // The bubbles must be numbered from 1 without a gap, because the first missing name ends the
    // loop.
    for (int i = 1; const auto bubble = scene_->find("bubble_" + std::to_string(i)); ++i) {
      bubble->setScale(0.8f);
      bubble->run(scaleTo(1, 1.5f).then(wait(float(random(1., 5.)))).then(scaleTo(0.8f, 1)).forever());
    }
  }

  void ask() {
    const int level = global->player.level(), done = global->player.flag_consecrate_heaven_times();
    const auto limit = std::ranges::find_if(limits, [=](const Limit& one) { return level <= one.up_to; });
    // The message names the first level beyond the row: at level 9 with 2 blessings done it says
    // 10.
    if (limit != std::end(limits) && limit->blessings <= done) return helper::pop::message(LANG("ALTAR_LEVEL_XZ", {{"num", limit->up_to + 1}}));
    // The altar may be gone by the time the player agrees; the weak reference then finds nothing,
    // and no request is sent.
    doors::altarConfirm(nextBlessing().spend_count, [altar = Weak<Altar>(this)] {
      if (const auto open = altar.lock()) open->hold_.send<CONSECRATE_HEAVEN>();
    });
  }

  void thank(const MissionRewardList& gains) {
    // Untouchable until show() runs again, so that no second blessing starts in the middle of this
    // one.
    button_->setTouchable(false);
    hero_->play("stand4");
    after(0.5f, [this] { hero_->play("stand2"); });
    after(1, [this, gains] {
      hero_->play("stand3");
      helper::logic::flyRewards(gains);
    });
    constexpr float closes = 0.3f;
    // The veil starts at 1.7 s and is fully drawn at 2 s; show() changes price and pose at that
    // moment, before the veil fades again.
    after(2 - closes, [this] {
      const auto veil = window_->child("veil");
      veil->setVisible(true);
      veil->setOpacity(0);
      veil->run(fadeIn(closes).then(call([this] { show(); })).then(fadeOut(2)).then(hide()));
    });
  }

  Ref<Node> window_ = main_node->child("window"), scene_ = window_->child("scene");
  Ref<Button> button_ = window_->child<Button>("btn_bless");
  Ref<Figure> hero_;
  Hold hold_{*this, {CONSECRATE_HEAVEN}, {.level = true}};
};

}  // namespace

WINDOW(doors::altar, Altar);
