/*
 * Asks before points are spent, and runs the offer's function if the player agrees. The window
 * also closes unanswered when the offer has ended or when the player's points have dropped since
 * it opened. Whether to ask again is kept in a static flag, so it outlasts the window.
 */
#include "app/component/gold_confirm.h"

#include "app/app.h"
#include "app/component/even_lines.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/pop_group.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/net/commands/player.h"

using namespace stage;

GoldConfirm::GoldConfirm(const Offer& offer) : PopupLayer({.opacity = 100, .mask_closable = true, .pop_layer = pop_group::confirm}) {
  main_node = app.loadJson(this, "GoldConfirm");
  window_ = main_node->child("img_bg");
  chose_ = window_->child<Button>("chose");
  const auto tip = window_->child<Label>("tip");
  const auto cancel = window_->child<Button>("btn1"), sure = window_->child<Button>("btn2");
  setRich(window_->child<Plaque>("title")->label(), offer.title);
  const auto text = window_->child<Label>("bg/text");
  setEven(*text, offer.text);
  setRich(*tip, LANG("GOLD_CONFIRM_TIP"));
  setRich(cancel->label(), offer.cancel.empty() ? LANG("GOLD_CONFIRM_BTN1_NAME") : offer.cancel);
  setRich(sure->label(), offer.sure);
  chose_->setVisible(!offer.hide);
  tip->setVisible(!offer.hide);
  if (offer.hide) {  // the text has their room, too
    constexpr float room = 58;
    const auto ground = window_->child("bg");
    ground->setSize({ground->size().w, ground->size().h + room});
    // With the anchor in the middle, moving down by half of the added height keeps the upper edge
    // where it was.
    ground->setPosition(ground->position() - Point{0, room / 2});
    text->setPosition(ground->centre());
  }

  cancel->onTouch(app.commClickHandler([this] { removePopSelf(); }));
  sure->onTouch(app.commClickHandler([this, spend = offer.func] {
    // Closing may destroy this handler with what it has captured, so the function is copied to the
    // stack first and called from there.
    const auto func = spend;
    removePopSelf();
    if (func) func();
  }));
  // The box and the words beside it share one handler, so a tap on either turns the tick.
  chose_->onTouch(app.commClickHandler([this] { onChoseClick(); }));
  tip->onTouch(app.commClickHandler([this] { onChoseClick(); }));
  // 0 means that the offer has no end, and then no timer runs.
  if (offer.close_time > 0)
    every(1, [this, end = offer.close_time] {
      if (global && global->comm.server_time >= end) removePopSelf();
    });
  // The payment before this one has only now been taken, or went unheard with the link: what it was for may cost more by now.
  const auto paid = [this, had = global ? global->player.point() : 0](auto...) {
    // Compares with the points at opening: from 500, a fall to 450 closes the window, while a rise
    // to 600 leaves it open.
    if (global && global->player.point() < had) removePopSelf();
  };
  listenTo(POINT_CHANGE_NOTIFY, paid);
  afterLostLink(paid);
  helper::action::panelComeIn(*main_node);
}

// Holds at once, whatever the answer is.
void GoldConfirm::onChoseClick() {
  chose_->setPressed(!chose_->pressed());
  asks = !chose_->pressed();
}
