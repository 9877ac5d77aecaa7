/*
 * Fills the exit question with its texts, one or two answers and a figure, then places window and
 * person for a lying or a standing view. The layout has to come before the entrance actions,
 * because place() stops whatever runs on both nodes.
 */
#include "app/component/exit_pop.h"

#include "app/component/even_lines.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/helper/action.h"
#include "app/helper/armature.h"

using namespace stage;

ExitPop::ExitPop(const upward::Box& box) : Asking({.mask_closable = box.closable, .pop_layer = box.group}) {
  setRich(window_->child<Plaque>("text_title")->label(), box.title);
  setEven(*window_->child<Label>("text_content"), box.text);
  const auto stay = window_->child<Button>("btn_cancel"), leave = window_->child<Button>("btn_sure");
  answers(*stay, {LANG("GAME_EXIT_BTN_NAME1"), box.first.press, box.first.keep_open});
  answers(*leave, {LANG("GAME_EXIT_BTN_NAME2"), box.second.press, box.second.keep_open});
  // The second caption only decides whether there is a second button; the words shown come from
  // LANG. A button left alone moves to the middle at its old height.
  if (box.second.caption.empty()) {
    leave->remove();
    stay->setPosition(window_->size().w / 2, stay->position().y);
  }

  helper::armature::createHalf(box.figure, *person_->child("view"));
  view().lying() ? landScapeLayoutRevise() : portraitLayoutRevise();
  helper::action::panelComeIn(*window_);
  helper::action::panelComeIn(*person_);
}

// Side by side, or one above the other, with the same room around and between them.
void ExitPop::landScapeLayoutRevise() {
  // In a view 1069 wide, room is 100 and the centres land at 679.5 and 245. They are 434.5 apart,
  // half of 579 plus half of 290.
  const float room = (view().size.w - 579 - 290) / 2, middle = view().centre().y;
  place({view().size.w - room - 289.5f, middle}, {room + 145, middle}, true);
}
void ExitPop::portraitLayoutRevise() {
  const float room = (view().size.h - 433 - 160) / 2, middle = view().centre().x;
  // Both heights are lowered by the same 76, so the distance between the two stays 296.5.
  place({middle, 216.5f + room - 76}, {middle, view().size.h - room - 80 - 76}, false);
}
void ExitPop::place(Point window, Point person, bool framed) {
  for (Node* node : {window_.get(), person_.get()}) {
    // An entrance still under way would go on changing the node after it has been placed.
    node->stop();
    node->setScale(1);
  }
  window_->setPosition(window);
  person_->setPosition(person);
  person_->child("frame")->setVisible(framed);
}
