// The comic that opens the story: six pictures, three to a page, one at a tap. The first also wants to be slammed.
#include <fmt/format.h>

#include <algorithm>

#include "app/app.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/helper/action.h"
#include "app/helper/layout.h"
#include "app/module/main/doors.h"
#include "app/system/profile.h"

using namespace stage;

namespace {

// Shows a comic, one picture at a tap, and removes itself after the last. shown_ is the number of
// the newest picture, and page and place are reckoned from it. ready_ is the gate for taps: a step
// shuts it, and a timer opens it when the motion is over. The first tap that counts only runs
// slam; later ones bring the next picture, turning the page where needed, until end notes in the
// profile that the comic was seen.
constexpr int a_page = 3, last_picture = 6, hinting = 1;
constexpr float slide = 0.4f, idle = 4;
struct Arrival {
  Point from, way;
};
// Start and way of the left, middle and right picture. The two add up to the resting place, {568,
// 320} for all three, so one cannot be changed without the other.
constexpr Arrival arrivals[a_page] = {{{-32, 320}, {600, 0}}, {{568, -320}, {0, 640}}, {{1168, 320}, {-600, 0}}};

class FristCg final : public PopupLayer {
 public:
  FristCg() : PopupLayer("main/FristCg") {
    picture_->onTouch([this](Node&, const Touch& touch) {
      if (touch.phase == Touch::ended && ready_) tapped();
    });
    layoutRevise();
  }

 private:
  void onEnter() override {
    frame(1)->setOpacity(0);
    frame(1)->run(wait(0.5f).then(fadeIn(0.5f)));
    // The fade is over after 0.5 + 0.5 = 1 s; taps count just after it.
    readyAfter(1.1f);
    hint(idle);
  }
  void onExit() override { global->guide.dialogPlayMusic(); }
  static std::string pictureOf(int number) { return fmt::format("ui/asset/first_cg_{}{}.png", number, view().lying() ? "" : "_p"); }
  void layoutRevise() override {
    // The number of pictures on the pages before: shown_ 5 gives 4 / 3 * 3 = 3, so places 1 and 2
    // get pictures 4 and 5. They are set again because the file depends on how the view lies.
    const int page = (shown_ - 1) / a_page * a_page;
    for (int place = 1; page + place <= shown_; ++place) frame(place)->setPicture(pictureOf(page + place));
    picture_->setScale(std::min(1.f, view().size.w / picture_->size().w));  // a narrow view shows all of the page, too
    helper::layout::adaptation(*picture_);
    helper::layout::align(*picture_, "hv", {0, 0});
  }

  Ref<Sprite> frame(int number) { return picture_->child<Sprite>("cg_" + std::to_string(number)); }
  void readyAfter(float seconds) {
    ready_ = false;
    after(seconds, [this] { ready_ = true; });
  }

  void tapped() {
    // exchange returns the old value, so this happens once and shown_ stays at 1.
    if (!std::exchange(slammed_, true)) return slam();
    if (shown_ == last_picture) return end();
    ++shown_;
    // Reckoned after the increase: picture 4 gives place 0 and a new page, picture 6 gives place
    // 2. Places count from 0 here, frames from 1.
    const int place = (shown_ - 1) % a_page;
    if (place == 0) turnPage();
    const auto next = frame(place + 1);
    next->setPicture(pictureOf(shown_));
    next->setVisible(true);
    next->setPosition(arrivals[place].from);
    next->run(moveBy(arrivals[place].way, slide).ease(sineOut));
    // True for the third picture only. The hint then comes as soon as the slide ends, not after 4
    // s, and taps wait 0.2 s longer, so the full page is seen before it can be turned.
    const bool page_full = shown_ == a_page;
    hint(page_full ? slide : idle);
    readyAfter(page_full ? slide + 0.2f : slide);
  }

  // Whoever just looks learns that a tap goes on.
  void hint(float later) {
    const auto next = picture_->child("next");
    // Stops a hint that is still waiting, or it would fade in too early for the new picture.
    next->stop(hinting);
    next->setOpacity(0);
    next->run(wait(later).then(fadeIn(0.2f)).tagged(hinting));
  }

  void slam() {
    const auto word = picture_->child("special"), anger = picture_->child("sheng_qi");
    word->setVisible(true);
    helper::action::bigToSmall(*word);
    anger->setVisible(true);
    anger->setOpacity(0);
    anger->run(wait(0.1f).then(fadeIn(0.1f)).then(scaleTo(1.1f, 0.2f)).then(scaleTo(1, 0.2f)));
    // The longer motion takes 0.1 + 0.1 + 0.2 + 0.2 = 0.6 s.
    readyAfter(0.7f);
  }

  void turnPage() {
    // cg_1 is left out because tapped gives it the new page's first picture at once; the other two
    // are shown again when their turn comes.
    for (const char* gone : {"special", "sheng_qi", "cg_2", "cg_3"}) picture_->child(gone)->setVisible(false);
  }

  void end() {
    // No readyAfter follows, so a tap in the last half second cannot start the end twice.
    ready_ = false;
    app.profile.setCGAccount(true);
    after(0.5f, [this] {
      removePopFlag();
      remove();
    });
  }

  Ref<Node> picture_ = main_node->child("img_cg");
  int shown_ = 1;
  bool ready_ = false, slammed_ = false;
};

WINDOW(doors::comic, FristCg);

}  // namespace
