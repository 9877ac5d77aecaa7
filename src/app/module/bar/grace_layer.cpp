// A present for one of the staff. Who likes the company better does better work.
#include <algorithm>
#include <array>

#include "app/app.h"
#include "app/comm/abilities.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/like_need.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"
#include "app/helper/component.h"
#include "app/helper/music.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/module/bar/doors.h"
#include "app/net/commands/staff.h"
#include "app/system/upward.h"
#include "stage/bars.h"

using namespace stage;
using LogicMsg_pb::EmployeeInfo, LogicMsg_pb::SendGiftResp;

namespace {

// Shows one of the staff and lets the player give presents. redraw() draws whoever staff_[at_] is,
// and step() moves on to a neighbour. A present goes from onBtnGift() through spend() to the
// server; the reply in onSendGiftResp() updates staff_, then sends off toasts and hearts, and the
// last heart to land starts fill(), which moves the bar and then shows the abilities that grew.
// Timers and hearts hang on effects_, which redraw() replaces, so none of them carries over to the
// next person.
constexpr int heart_worth = 5, most_hearts = 10, toasts_at_once = 5;
constexpr std::string_view small_toast = "#ui/counter";  // there may be twenty at a time
// Indexed by luck less 1, so luck 3 takes the third.
constexpr std::array<std::string_view, 4> luck_colours = {"w", "g", "og", "r"};

// The best of friends have nothing left to reach.
float shareOf(const EmployeeInfo& who) {
  // With 30 of 120 points the share is 25. Nothing left to reach gives a full bar and avoids
  // dividing by 0.
  return who.next_like_exp() > 0 ? std::clamp(100.f * float(who.like_exp()) / float(who.next_like_exp()), 0.f, 100.f) : 100.f;
}

class GraceLayer final : public PopupLayer {
 public:
  // The index counts from 0; a negative one turns into a huge size_t, which the range check in
  // onEnter() catches.
  GraceLayer(Staff staff, int at) : PopupLayer("bar/GraceLayer", {.mask_closable = true}), staff_(std::move(staff)), at_(size_t(at)) {
    back = doors::bar.back();
    // One step back as a step forward, which keeps the unsigned sum from going below 0: among 5,
    // from 0, (0 + 4) % 5 is 4.
    window_->child("room/btn_left")->onTouch(app.commClickHandler([this] { step(staff_.size() - 1); }, ClientApp::each_tap));
    window_->child("room/btn_right")->onTouch(app.commClickHandler([this] { step(1); }, ClientApp::each_tap));
    helper::action::panelComeIn(*main_node);
    listen<EMPLOYEE_SEND_GIFT>([this](const SendGiftResp& thanks) { onSendGiftResp(thanks); });
  }

 private:
  void onEnter() override {
    // Has to come before redraw(), which indexes staff_ without asking; an empty list ends here,
    // too.
    if (at_ >= staff_.size()) return remove();
    global->done("presents.opened");
    redraw();
  }
  void step(size_t on) {
    // With one person there is nowhere to go, and with none the remainder would divide by 0.
    if (staff_.size() < 2) return;
    at_ = (at_ + on) % staff_.size();
    redraw();
  }

  // ---- Who it is ----
  void redraw() {
    // Old effects go before the new person is drawn, or a late timer would write the last one's
    // values over his. The bar is stopped on its own, as its movement doesn't run on effects_. On
    // the first call there is nothing to remove yet.
    if (effects_) effects_->remove();
    bar_->stop();
    effects_ = make<Node>();
    window_->add(effects_, 99);
    const auto& who = staff_[at_];
    const auto kind = csv::employee(EmployeeManager::kindOf(who.employee_id()));
    helper::logic::setQualityName(*window_->child<Label>("txt_name"), kind->name, who.quality());
    const auto place = window_->child("room/figure");
    place->clear();
    helper::armature::createHalf(kind->ui_action, *place)->play(0);
    showFriendship(who);
    const auto has = abilities(who.attrs());
    for (size_t i = 0; i < has.size(); ++i) setRich(*ability(i), fmt::format("<bb>{:.6g}", has[i]));
    showGifts();
  }
  void showFriendship(const EmployeeInfo& who) {
    setRich(*window_->child<Label>("txt_level"), LANG("BAR_GRACE_LEVEL", {{"level", who.like_lv()}}));
    setRich(*window_->child<Label>("txt_exp"),
            who.next_like_exp() > 0 ? LANG("BAR_GRACE_EXP", {{"now", who.like_exp()}, {"max", who.next_like_exp()}}) : "<bb>" + LANG("HIGHEST_LEVEL"));
    bar_->setPercent(shareOf(who));
  }
  Ref<Label> ability(size_t i) { return window_->child<Label>("skills/text" + std::to_string(i + 1)); }

  // ---- What he likes ----
  void showGifts() {
    const auto likes = csv::like_need(csv::employee(EmployeeManager::kindOf(staff_[at_].employee_id()))->species);
    // A species without a row gets 0 for both gifts; a gift that the item table doesn't find hides
    // its line below.
    const std::array<int64_t, 2> gifts = {likes ? likes->need1 : 0, likes ? likes->need2 : 0};
    for (size_t i = 0; i < gifts.size(); ++i) {
      const auto row = window_->child("gift_" + std::to_string(i + 1));
      const auto gift = csv::item(gifts[i]);
      row->setVisible(bool(gift));
      if (!gift) continue;
      helper::logic::setQualityName(*row->child<Label>("txt_name"), gift->name, int(gift->quality));
      setRich(*row->child<Label>("txt_add"), LANG("BAR_LIKE_ADD", {{"num", gift->like}}));
      helper::component::showItem(*row->child<Sprite>("icon"), gift->item_id, {.count = global->item.getItemNum(gift->item_id), .tip = true});
      for (const auto& [name, count] : {std::pair{"btn_one", 1}, std::pair{"btn_ten", 10}}) {
        const auto button = row->child<Button>(name);
        // At the highest level both buttons are off, since another present could add nothing.
        button->setEnabled(staff_[at_].next_like_exp() > 0);
        button->onTouch(app.commClickHandler([this, id = int(gift->item_id), count = count] { onBtnGift(id, count); }));
      }
    }
  }

  void onBtnGift(int gift, int count) {
    // The receiver's id is fixed at the tap, so stepping on while the payment is open doesn't
    // redirect the present. The window is held weakly: if it has closed meanwhile, the request
    // still goes out, just without hold_.
    const auto send = [window = Weak<GraceLayer>(this), who = staff_[at_].id(), gift, count] {
      const auto fill = [=](auto& request) {
        // The order is part of the message: who, which gift, how many.
        for (const int64_t part : {who, int64_t(gift), int64_t(count)}) request.add_array(part);
      };
      if (const auto open = window.lock())
        open->hold_.send<EMPLOYEE_SEND_GIFT>(fill);
      else
        app.net.send<EMPLOYEE_SEND_GIFT>(fill);
    };
    // The way back names the list and the place in it, so the player returns to the same person.
    spend({{gift, count}}, send, {.lack = {.back = doors::grace.back(staff_, int(at_)), .pop_layer = 2}});
  }

  // ---- What comes of it ----
  void onSendGiftResp(const SendGiftResp& thanks) {
    // Found by id and not by at_, because the player may have moved on before the reply came.
    const auto who = std::ranges::find(staff_, thanks.info().id(), &EmployeeInfo::id);
    if (who == staff_.end()) return;
    // The new state is stored at once, and the old one is kept for the animation to start from.
    const EmployeeInfo before = std::exchange(*who, thanks.info());
    // The reply belongs to someone who isn't on show: his data is up to date now, but there is
    // nothing to animate.
    if (who != staff_.begin() + long(at_)) return;
    tellLuck(thanks);
    showGifts();
    // A heart for every 5 points, from 1 to 10: 23 points give 4, 3 points still give 1, and 600
    // give 10.
    const int hearts = std::clamp(thanks.exp() / heart_worth, 1, most_hearts);
    for (int i = 1; i < hearts; ++i) effects_->after(0.1f * float(i), [this] { flyHeart({}); });
    // The last heart alone carries the callback, so the bar is filled once. Both states are copied
    // in, as staff_ may change before it lands. Of 4 hearts, the plain ones start at 0.1, 0.2 and
    // 0.3 s, and this one at 0.3 s as well.
    effects_->after(0.1f * float(hearts - 1), [this, before, now = *who] { flyHeart([=, this] { fill(before, now); }); });
  }

  void tellLuck(const SendGiftResp& thanks) {
    for (int i = 1; i <= thanks.exps().array_size(); ++i) {
      const auto& gift = thanks.exps().array(i - 1);
      // The first five gifts are told together after 0.1 s, and the rest follow once those have
      // had their time: the sixth at 5.6 s, the tenth at 6 s. Luck is held between 1 and 4 so that
      // it finds a colour; a gift worth 10 with luck 3 is announced as 30.
      effects_->after(i <= toasts_at_once ? 0.1f : 5 + 0.1f * float(i),
                      [worth = int64_t(gift.id()), luck = std::clamp(int(gift.value()), 1, int(luck_colours.size()))] {
                        const std::string colour(luck_colours[size_t(luck) - 1]);
                        if (luck > 1) helper::pop::message(LANG("BAR_BAOJI_NUM", {{"text", colour}, {"num", luck}}), small_toast);
                        helper::pop::message(LANG("BAR_POP_LIKE_ADD", {{"text", colour}, {"num", worth * luck}}), small_toast);
                      });
    }
  }

  // From him to the point that the bar has reached.
  void flyHeart(std::function<void()> landed) {
    const auto heart = make<Sprite>("#ui/heart");
    const auto place = window_->child("room/figure");
    // Scales the picture to a height of 60 whatever its own size: one 120 high gets 0.5.
    const float size = 60 / heart->size().h;
    heart->setScale(0);
    heart->setPosition(effects_->toLocal(place->worldCentre()) + Point{float(random(-40, 40)), 0});
    // Figure, bar and hearts have different parents, so positions pass through world coordinates.
    // On a bar 400 wide at 25 percent the goal lies 100 from its left edge, as it stands when the
    // heart sets out.
    const Point to = effects_->toLocal(bar_->toWorld({bar_->size().w * bar_->percent() / 100, bar_->size().h / 2}));
    heart->run(moveBy({0, 110}, 0.5f)
                   .with(scaleTo(size, 0.5f).ease(backOut))
                   .then(wait(0.15f))
                   .then(moveTo(to, 0.4f).ease(sineIn).with(scaleTo(size / 2, 0.4f)))
                   .then(call([landed = std::move(landed)] {
                     // The plain hearts come with an empty function, which would throw if it were
                     // called.
                     if (landed) landed();
                   }))
                   .then(removeSelf()));
    effects_->add(heart);
  }

  // Up to the full bar first, and on from nothing, if he has come to like the company better.
  void fill(const EmployeeInfo& before, const EmployeeInfo& now) {
    // Starts from what the bar shows now and not from the old state, so a bar that is still moving
    // doesn't jump.
    const float from = bar_->percent(), to = shareOf(now);
    const bool rises = now.like_lv() != before.like_lv();
    helper::music::playSound(rises ? "star_gained" : "experience_added");
    if (!rises && to >= from) {
      bar_->run(percentTo(to, 1));
    } else {
      // The way to the full bar and the way on from 0 share one second in proportion: 20 points
      // missing and 60 into the new level give 0.25 s and 0.75 s. Without a new level, both parts
      // are measured in percent instead.
      const float left = rises ? float(before.next_like_exp() - before.like_exp()) : 100 - from, more = rises ? float(now.like_exp()) : to;
      // When both parts are 0, the whole second goes to the first, and nothing is divided by 0.
      const float first = left + more > 0 ? std::clamp(left / (left + more), 0.f, 1.f) : 1;
      bar_->run(percentTo(100, first).then(call([this] { bar_->setPercent(0); })).then(percentTo(to, 1 - first)));
    }
    // Waits out the second that the bar takes, then writes the exact final values. The texts
    // change here and not earlier, so they don't run ahead of the bar.
    effects_->after(1, [=, this] {
      bar_->stop();
      showFriendship(now);
      showAbilities(abilities(before.attrs()), abilities(now.attrs()));
    });
  }

  template <class Values>
  void showAbilities(const Values& before, const Values& now) {
    for (size_t i = 0; i < now.size(); ++i) {
      // An ability that hasn't grown gets its plain value at once, without a heart.
      if (now[i] <= before[i]) {
        setRich(*ability(i), fmt::format("<bb>{:.6g}", now[i]));
        continue;
      }
      // The heart aims at the label's first child, so each of these labels must have one.
      heartTo(*ability(i)->children().front());
      // Two seconds are the heart's whole journey: 0.5 s to rise, 1 s to fly and 0.5 s to fade.
      effects_->after(2, [=, this] {
        setRich(*ability(i), "<bb>" + LANG("BAR_GRACE_ADD", {{"num", double(before[i])}, {"add", double(now[i] - before[i])}}));
      });
    }
  }
  void heartTo(const Node& icon) {
    const auto heart = make<Sprite>("#ui/heart");
    const auto from = window_->child("img_heart");
    heart->setScale(0);
    heart->setPosition(effects_->toLocal(from->worldCentre()));
    heart->run(moveBy({0, 50}, 0.5f)
                   .with(scaleTo(0.6f, 0.5f))
                   .then(moveTo(effects_->toLocal(icon.worldCentre()), 1).ease(sineInOut))
                   .then(fadeOut(0.5f))
                   .then(removeSelf()));
    effects_->add(heart);
  }

  Ref<Node> window_ = main_node->child("window");
  Ref<stage::Bar> bar_ = window_->child<stage::Bar>("bar");
  Ref<Node> effects_;  // hearts on their way, and what follows them; a new one for each look at somebody
  Hold hold_{*this, {EMPLOYEE_SEND_GIFT}, {.coins = false, .spinner = true}};
  Staff staff_;
  size_t at_;
};

}  // namespace

WINDOW(doors::grace, GraceLayer);
