/*
 * Keeps a column of buttons of which one is lit. The constructor turns the layout's button into
 * the list's template, addButton() appends copies of it, and a tap or selectButton() ends in
 * select(), which moves the light and, unless silent, tells `chosen_` a moment later.
 */
#include "app/component/rank_button_list.h"

#include "app/app.h"
#include "app/config/color.h"
#include "stage/layout.h"

using namespace stage;

namespace {
constexpr int lighting = 1;
}

RankButtonManager::RankButtonManager(Chosen chosen, float font) : chosen_(std::move(chosen)) {
  const auto button = loadLayout("RankButton")->child("btn_template");
  if (font > 0) button->child<Label>("label_name")->setFont(font);
  button->child("img_highlight")->setOpacity(0);
  setTemplate(button);
  setMargin(5);
  setClipping(true);
  onEvent([this](List&, Event event) { more_.hear(event); });
}

Node& RankButtonManager::addButton(std::string_view caption) {
  const auto button = append();
  const auto label = button->child<Label>("label_name");
  label->setText(caption);
  label->setTextColor(COLOR_GRAY_BROWN);
  button->onTouch(app.tintClickHandler([this, button = button.get()] { select(*button, false); }, ClientApp::each_tap));
  // The delay grows with the count, new button included: the first pops in after 0.1 s, the fifth
  // after 0.3 s.
  for (const auto& part : button->children()) {  // the button itself keeps its place in the list
    part->setScale(0);
    part->run(wait(0.05f + 0.05f * float(items().size())).then(scaleTo(1, 0.15f).ease(backOut)));
  }
  more_.show(*this);
  return *button;
}

void RankButtonManager::selectButton(size_t i, bool silent) {
  // Numbers outside the list, 0 among them, change nothing.
  if (i >= 1 && i <= items().size()) select(*items()[i - 1], silent);
}

void RankButtonManager::select(Node& button, bool silent) {
  const auto light = [](Node& one, bool on, float seconds) {
    // Stops a fade that still runs from an earlier choice, which would pull the opacity the other
    // way.
    for (const char* name : {"img_highlight", "img_normal"}) one.child(name)->stop(lighting);
    one.child("img_highlight")->run(fadeTo(on ? 255 : 0, seconds).tagged(lighting));
    one.child("img_normal")->run(fadeTo(on ? 0 : 255, seconds).tagged(lighting));
    one.child<Label>("label_name")->setTextColor(on ? COLOR_GOLDEN : COLOR_GRAY_BROWN);
    one.child<Label>("label_name")->setOutline(on ? Outline{COLOR_INK, 2.4f} : Outline{});
  };
  // The old one goes dark before the new one lights up; when both are the same button, the second
  // call stops the dimming and it stays lit.
  if (cur_btn_) light(*cur_btn_, false, 0.3f);
  cur_btn_ = Ref<Node>(&button);
  light(button, true, 0.1f);
  if (silent) return;
  // A further choice within 0.1 s replaces the waiting timer, so quick taps are told of once, with
  // the last button.
  unschedule(telling_);
  telling_ = after(0.1f, [this] {
    if (chosen_) chosen_(*cur_btn_);
  });
}
