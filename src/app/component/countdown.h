// A label that counts down to a second of the server's clock, and a button that ends the wait for points.
//
//   countdown(*txt_time, info.lv_up_finish(), {.ended = [this] { redraw(); }});
//   finishEarly(*btn_quick, *btn_quick->child<Label>("txt_price"), info.lv_up_finish(), send, {.text = LANG("STUDIO_QUICK_ASK")});
//
// Another call on the same node takes the place of the first; it ends with the node.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "app/component/gold_confirm.h"
#include "stage/kinds.h"

struct Counting {
  std::function<void()> ended = {};                   // once; at once, if that second has passed
  std::function<std::string(int64_t left)> say = {};  // markup; else 02:05:00
};
void countdown(stage::Label& label, int64_t end, Counting how = {});

// The price falls with the time that is left, in the question, too, which closes by itself when there is nothing left to buy.
// `label` shows it; `question` may hold "$num". Without its text nothing is asked.
void finishEarly(stage::Node& button, stage::Label& label, int64_t end, std::function<void()> request, GoldConfirm::Offer question = {});
