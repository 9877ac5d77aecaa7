/*
 * A switch whose knob can be tapped across or dragged, over two tracks that fade into each other.
 * Both ways end in setOn(), which animates knob and tracks to the new state and tells `turned_` if
 * the state has changed; during a drag, drag() sets positions and opacities directly.
 */
#include "app/component/slide_switch.h"

#include <algorithm>

#include "app/app.h"

using namespace stage;

namespace {
constexpr float slides = 0.2f;
}

SlideSwitch::SlideSwitch(bool on, Turned turned, const Pictures& pictures)
    : is_on_(on), turned_(std::move(turned)), knob_(make<Sprite>(pictures.knob)), on_(make<Sprite>(pictures.on)), off_(make<Sprite>(pictures.off)) {
  if (pictures.track.w > 0)
    for (const auto& track : {on_, off_}) track->setSize(pictures.track);
  setSize({std::max(on_->size().w, off_->size().w), std::max({on_->size().h, off_->size().h, knob_->size().h})});
  // How far the knob's centre stays from either end: a knob 40 wide on a switch of 100 goes from
  // 20 to 80, or from 0 to 100 with `knob_on_ends`.
  end_ = pictures.knob_on_ends ? 0 : knob_->size().w / 2;
  add(on_, 1);
  add(off_, 2);
  add(knob_, 3);
  for (const auto& track : {on_, off_}) track->setPosition(centre());
  knob_->setPosition(place(on));
  (on ? off_ : on_)->setVisible(false);
  (on ? off_ : on_)->setOpacity(0);
  knob_->onTouch([this](Node&, const Touch& touch) { drag(touch); });
  knob_->holdTouch(true);
  onTouch(app.tintClickHandler([this] { setOn(!is_on_); }, ClientApp::each_tap));
}

Point SlideSwitch::place(bool on) const { return {on ? size().w - end_ : end_, size().h / 2}; }

void SlideSwitch::drag(const Touch& touch) {
  const float x = toLocal(touch.at).x, on = place(true).x, off = place(false).x;
  // The finger decides, not the knob: let go right of the middle it is on, otherwise off. A
  // cancelled touch settles in the same way.
  if (touch.phase == Touch::ended || touch.phase == Touch::cancelled) return setOn(x > size().w / 2);
  if (touch.phase != Touch::moved) return;
  for (const auto& node : {knob_, on_, off_}) node->stop();
  knob_->setPosition(std::clamp(x, off, on), knob_->position().y);
  // The part of the way still to go to "on": between 20 and 80, a knob at 65 gives 0.25, so the
  // off track shows at a quarter.
  const float left = (on - knob_->position().x) / (on - off);
  on_->setVisible(true);
  off_->setVisible(true);
  off_->setOpacity(255 * left);
  on_->setOpacity(255 * (1 - left));
}

void SlideSwitch::setOn(bool on) {
  // Also drops a hiding that is still due from the last turn, which would otherwise make the
  // returning track vanish.
  for (const auto& node : {knob_, on_, off_}) node->stop();
  knob_->run(moveTo(place(on), slides));
  const auto &comes = on ? on_ : off_, &goes = on ? off_ : on_;
  comes->setVisible(true);
  comes->run(fadeTo(255, slides));
  goes->run(fadeTo(0, slides).then(call([gone = goes.get()] { gone->setVisible(false); })));
  // The state changes before anyone is told, and a drag that ends where it began tells nobody.
  const bool news = std::exchange(is_on_, on) != on;
  // Hence the local copy: `turned_` would be destroyed with the switch while it is still running.
  if (const auto turned = turned_; turned && news) turned(*this, on);  // it may close the window, and this with it
}
