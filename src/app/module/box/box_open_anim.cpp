// A treasure box opens: each tap brings out one more thing.
#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/tables/item.h"
#include "app/global/doors.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/icons.h"
#include "app/helper/music.h"
#include "app/helper/mystring.h"
#include "app/helper/particle.h"
#include "app/helper/quality.h"
#include "app/module/box/doors.h"
#include "app/system/upward.h"

using namespace stage;

namespace {

constexpr int64_t talent_first = 9, talent_last = 11;

// Talent points dance: three small ones go round a large one.
Ref<Node> pictureOf(int64_t item) {
  // Items 9, 10 and 11 get the dance, with the same picture in all four places; any other item
  // gets its plain icon.
  if (item < talent_first || item > talent_last) return helper::logic::getItemIcon(item);
  const auto dance = app.loadJson(nullptr, "box/tianfudianParent");
  for (int i = 1; i <= 4; ++i) {
    const auto picture = dance->seek("img_" + std::to_string(i));
    dynamic_cast<Sprite&>(*picture).setPicture(helper::logic::getItemPath(item));
  }
  return dance;
}

// next() drives it all: it counts a reward as shown, plays the chest and has bring() show the
// prize a little later. The first call comes from a timer, the others from taps, and the one after
// the last reward leaves.
class BoxOpenAnim final : public PopupLayer {
 public:
  explicit BoxOpenAnim(const ConfigMsg_pb::MissionRewardList& rewards)
      : PopupLayer("box/BoxOpenAnmi", {.opacity = 225, .mask_closable = true}), rewards_(rewards), kind_(std::clamp(rewards.type(), 1, 4)) {
    // Indexed by kind, so the first number is never used; kind 3, for example, puts its chest at
    // -15.
    constexpr float lower[] = {0, 10, -15, -15, -10};
    chest_ = helper::armature::createByName("baoxiang0" + std::to_string(kind_), {}, 1);
    const auto place = main_node->child("chest");
    chest_->setPosition(place->size().w / 2, lower[kind_]);
    place->add(chest_);
    place->setScale(0);
    place->run(scaleTo(1.1f, 0.25f).ease(backOut));
    // The chest needs 0.25 seconds to pop up, so the first prize is asked for just after that.
    // With no rewards at all, this call leaves at once.
    after(0.3f, [this] { next(); });
  }

 private:
  // A tap that would close the window asks for the next prize instead, and only next() ends it.
  // Until the timer has asked for the first one, taps do nothing.
  void onPopClose() override {
    if (shown_ > 0) next();
  }

  void next() {
    if (shown_ >= rewards_.list_size()) return leave();
    const bool first = shown_ == 0;
    const auto& reward = rewards_.list(shown_++);
    chest_->play(first ? "play_01" : "stand_02", false);
    helper::music::playSound("chest_opened");
    makeRoom();
    // The prize waits for the chest's movement, 23 frames of a sixtieth the first time and 10
    // later. Of two later taps 0.02 seconds apart, the first brings its prize at 0.167 and the
    // second at 0.267 instead of 0.187.
    comes_ = std::max(now() + (first ? 23 : 10) / 60., comes_ + 0.1);  // never before the one that has been asked for first
    // The reward is captured by value, so the callback doesn't lean on the reference above.
    after(float(comes_ - now()), [this, reward] { bring(reward); });
  }
  void makeRoom() {
    // Emptying last_ makes a second call harmless: next() calls this at the tap, and bring() again
    // when the prize comes.
    const auto before = std::exchange(last_, {});
    if (!before) return;
    // Its rise may still be going on and would work against the shrinking.
    before->stop();
    before->run(scaleTo(0.6f, 0.2f).with(fadeOut(0.2f)).then(removeSelf()));
  }

  // It rises out of the chest, larger than it is, and settles.
  void bring(const ConfigMsg_pb::MissionReward& reward) {
    const auto row = csv::item(reward.type_id());
    // An item missing from the table still appears, with quality 0 and only its number for a name.
    const int quality = row ? int(row->quality) : 0;
    const auto prize = make<Node>();
    const auto icon = pictureOf(reward.type_id());
    // Brings every icon to a height of 128: one of 256 is halved, one of 64 doubled. The lower
    // bound of 1 keeps an icon without a size from dividing by zero.
    icon->setScale(128 / std::max(1.f, icon->size().h));
    icon->setPosition(0, 30);
    prize->add(icon);
    const auto name =
        make<RichText>(helper::logic::getQualityRichTag(quality, true) + std::string(row ? row->name : "") + " x" + helper::mystring::grouped(reward.num()),
                       RichLook{.font = 30, .outline = {{255, 246, 226}, 3}});
    name->setPosition(0, -66);
    prize->add(name);
    constexpr float grown = 150;  // above its middle, at its largest
    // It rises to 320 unless the screen is too low. With a height of 1000 and the chest at 700,
    // only 1000 - 700 - 150 = 150 is left, so it stops there and isn't cut off while at its
    // largest.
    const Point from{0, 130}, to{0, std::min(from.y + 190, main_node->size().h - main_node->child("chest")->position().y - grown)};
    prize->setPosition(from);
    prize->setScale(0.1f);
    prize->setOpacity(0);
    prize->run(moveTo(to, 0.5f).ease(easeOut()).with(scaleTo(1.5f, 0.5f)).with(fadeIn(0.3f)).then(scaleTo(1, 0.5f).ease(backOut)));
    main_node->child("prizes")->add(prize);
    makeRoom();  // for two quick taps have brought two
    last_ = prize;

    const auto sparks = helper::particle::create("chest_" + std::to_string(kind_));
    sparks->setPosition(from);
    main_node->child("prizes")->add(sparks, -1);
    // A plain pointer is enough, as the timer belongs to the node itself; a Ref in there would
    // make the node hold itself.
    sparks->after(1, [sparks = sparks.get()] { sparks->stopMaking(); });
    const auto rays = main_node->child("rays");
    // The better the prize, the brighter the rays: 230 from quality 40, 150 from 30, and 70 below
    // that.
    rays->run(fadeTo(quality >= 40 ? 230 : quality >= 30 ? 150 : 70, 0.4f));
    after(0.5f, [] { helper::music::playSound("prize_shown"); });
    const auto next = main_node->child<Plaque>("txt_next");
    if (shown_ >= rewards_.list_size()) next->setText(LANG("GAME_TIP_3"));  // that was all
    next->run(fadeTo(255, 0.4f));
  }

  // The list is named as the way back only here, after the last prize.
  void leave() {
    back = doors::boxes.back();
    removePopSelf();
  }

  ConfigMsg_pb::MissionRewardList rewards_;
  int kind_, shown_ = 0;
  double comes_ = 0;  // when the next thing does
  Ref<Figure> chest_;
  Ref<Node> last_;
};

}  // namespace

WINDOW(doors::openedBox, BoxOpenAnim);
