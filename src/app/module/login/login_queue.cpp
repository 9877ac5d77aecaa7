/*
 * Shows the player's place in the queue: the constructor writes it and ties the cancel button to
 * the caller's function, and updateNum rewrites the same label whenever the place changes.
 */
#include "app/module/login/login_queue.h"

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/helper/action.h"

LoginQueue::LoginQueue(int place, std::function<void()> cancelled) : PopupLayer("login/LoginQueue") {
  main_node->child<stage::Button>("img_bg/btn_cancel")->onTouch(app.commClickHandler(std::move(cancelled)));
  updateNum(place);
  helper::action::scalePop(*main_node);
}

void LoginQueue::updateNum(int place) { setRich(*main_node->child<stage::Label>("img_bg/label_msg"), LANG("LOGIN_QUEUE", {{"num", place}})); }
