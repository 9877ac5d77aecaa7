/*
 * Places two buttons left and right of its own origin and lets them bob until told otherwise.
 * Touches on either go through toucher_, whose callback works out the side from the sender and
 * calls turn with it. Leaving the stage stops toucher_.
 */
#include "app/component/page_arrow.h"

#include "app/app.h"

using namespace stage;

namespace {
constexpr int bobbing = 1;
}

PageArrow::PageArrow(float distance, Turn turn, std::string_view picture)
    : distance_(distance),
      left_arrow_(make<Button>(picture)),
      right_arrow_(make<Button>(picture)),
      toucher_(
          [this, turn = std::move(turn)](Node& sender, int) {
            turn(&sender == left_arrow_.get(), *this);
            return true;
          },
          0.5f, 0.3f) {
  setName("_page_arrow_");
  // The picture points right, so the left one is mirrored.
  left_arrow_->setScale(Point{-1, 1});
  left_arrow_->setName("arrow1");
  right_arrow_->setName("arrow2");
  for (const bool left : {true, false}) {
    arrow(left).onTouch([this](Node& self, const Touch& touch) {
      app.commClickEffect(self, touch.phase);
      toucher_.listen(self, touch);
    });
    add(Ref<Node>(&arrow(left)));
    arrowSpeed(left, false);
  }
}

void PageArrow::setArrowVisible(std::optional<bool> left, std::optional<bool> right) {
  if (left) left_arrow_->setVisible(*left);
  if (right) right_arrow_->setVisible(*right);
}

void PageArrow::setArrowStop(bool left) {
  arrow(left).stop(bobbing);
  arrow(left).setPosition(x(left), 0);
}

void PageArrow::arrowSpeed(bool left, bool fast) {
  // Back home first: a bob cut off halfway would leave its offset in the next one, as the
  // movements are relative.
  setArrowStop(left);
  const Point out{(left ? -1.f : 1.f) * (fast ? 20 : 5), 0};
  const float seconds = fast ? 0.2f : 0.5f;
  arrow(left).run(moveBy(out, seconds).ease(sineInOut).then(moveBy(out * -1, seconds).ease(sineInOut)).forever().tagged(bobbing));
}
