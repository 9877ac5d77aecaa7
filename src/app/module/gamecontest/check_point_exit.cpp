/*
 * Puts a question with two buttons on screen: one runs the action handed in, the other only
 * closes, and an answer to PASS_FINISH or a result from the server closes it as well.
 */
#include "app/module/gamecontest/check_point_exit.h"

#include "app/app.h"
#include "app/config/lang.h"
#include "app/helper/action.h"
#include "app/net/commands/gamecontest.h"

using namespace stage;

CheckPointExit::CheckPointExit(const std::string& title, const std::string& text, std::function<void()> leave)
    : PopupLayer("gamecontest/CheckPointExit", {.pop_layer = 5}) {
  setName("CheckPointExit");
  const auto window = main_node->child("img_bg");
  window->child<Label>("title")->setText(title);
  window->child<Label>("doc")->setText(text);
  // This button does not close the window itself; when `leave` sends PASS_FINISH, the answer heard
  // below does.
  window->child("btn1")->onTouch(app.commClickHandler(std::move(leave)));
  window->child("btn2")->onTouch(app.commClickHandler([this] { close(); }));
  helper::action::panelScaleIn(*main_node);
  listen<PASS_FINISH>([this](auto&) { close(); });
  listen<PASS_RESULT_NOTIFY>([this](auto&) { close(); });  // it has ended by itself
}

void CheckPointExit::close() {
  removePopFlag();
  hush();
  after(helper::action::panelScaleOut(*main_node), [this] { remove(); });
}
