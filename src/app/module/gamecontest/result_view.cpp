/*
 * Covers the view with the outcome of a stage. The constructor has showStars or comfort load the
 * layout, which sets layout_ and gives panel_, and only then can fit place them; fit runs again
 * whenever the screen turns. The view doesn't remove itself: a tap that counts calls tapped, and
 * the rest is up to the caller.
 */
#include "app/module/gamecontest/result_view.h"

#include <algorithm>

#include "app/app.h"
#include "app/config/lang.h"
#include "app/helper/action.h"
#include "app/helper/animation.h"
#include "app/helper/armature.h"
#include "app/helper/music.h"
#include "stage/layout.h"
#include "stage/scene.h"

using namespace stage;

ResultView::ResultView(const What& what, std::function<void()> tapped) : Panel({12, 24, 28, 100}), over_(what.over) {
  setName("result");
  // The moment is fixed here: with a pause of 2, a tap that ends within the first two seconds does
  // nothing.
  onTouch([opens = now() + what.pause, tapped = std::move(tapped)](Node&, const Touch& touch) {
    if (touch.phase == Touch::ended && now() >= opens) tapped();
  });
  panel_ = what.won ? showStars(what.stars, what.counts) : comfort(what);
  helper::armature::createHalf(what.who, *panel_->child("img_half"))->play(0);
  fit();
  watch(*this, turned, [this] { fit(); });
  layout_->setScale(0);
  layout_->run(scaleTo(1, 0.2f));
  // panel and won are copied, because what is a reference that need not last until the timer
  // fires.
  after(what.burst, [panel = panel_, won = what.won] {
    const auto burst = helper::animation::createByName(won ? "tui_chenggong_show" : "tui_shibai_show", removeSelf());
    burst->setPosition(panel->size().w / 2, panel->size().h + 50);
    panel->add(burst);
    helper::music::playSound(won ? "celebration" : "loss");
  });
}

void ResultView::fit() {
  for (Node* node : {static_cast<Node*>(this), layout_.get()}) {
    node->setSize(view().size);
    node->setPosition(view().centre());
  }
  reviseLayout(*layout_);
  // This comes after reviseLayout so that over_ has the last word on the panel's place.
  if (over_) panel_->setPosition(over_->worldCentre());
}

Ref<Node> ResultView::showStars(int stars, bool count) {
  layout_ = app.loadJson(this, "gamecontest/CheckPointSucceed");
  const auto panel = layout_->child("img_bg");
  panel->child("rule")->setVisible(!count);
  // The stars follow one another at 0.3, 0.6 and 0.9 seconds; a count above 3 is cut, and with 0
  // none appears.
  for (int i = 1; i <= std::min(3, stars); ++i)
    after(0.3f * float(i), [star = panel->child("star" + std::to_string(i))] {
      helper::action::bigToSmall(*star);
      helper::music::playSound("star_gained");
    });
  return panel;
}

Ref<Node> ResultView::comfort(const What& what) {
  layout_ = app.loadJson(this, "gamecontest/PassFailed");
  const auto panel = layout_->child("bg");
  panel->child<Label>("txt2")->setText(LANG(what.failed));
  return panel;
}
