/*
 * Ties the buttons and the label or input field of an amount to one shared Chooser. Taps, holds,
 * the button for the most and typed text all end in its set(), which bounds the amount, shows it
 * and reports a change. The handlers share ownership of the Chooser, so it lives as long as one of
 * them does.
 */
#include "app/component/amount.h"

#include <algorithm>
#include <charconv>
#include <memory>

#include "app/app.h"
#include "app/component/long_toucher.h"
#include "app/helper/mystring.h"
#include "app/system/node_ext.h"
#include "stage/edit.h"

using namespace stage;

namespace {

struct Chooser {
  AmountChoice choice;
  Node& less;
  Node& more;
  Label* shown;  // either this,
  Edit* typed;   // or this
  // Stands for no amount yet, so that the first set() counts as a change and is reported.
  int64_t amount = INT64_MIN;

  void set(int64_t wanted) {
    // `most` is applied last and so wins when it is below `least`; std::clamp does not allow such
    // bounds.
    wanted = std::min(std::max(wanted, choice.least), choice.most);
    const bool news = wanted != std::exchange(amount, wanted);
    const std::string number = helper::mystring::grouped(amount);
    typed ? typed->setText(number) : shown->setText(number);
    gray(less, amount <= choice.least, typed || amount > choice.least);
    gray(more, amount >= choice.most, typed || amount < choice.most);
    if (news && choice.changed) choice.changed(amount);
  }
  bool step(int by) {  // false: there is no further one
    set(amount + by * choice.step);
    return by > 0 ? amount < choice.most : amount > choice.least;
  }
  void read() {
    int64_t wanted = amount;
    const std::string& text = typed->text();
    // Without digits, or with a number too large, `wanted` stays as it was: the last amount.
    std::from_chars(text.data(), text.data() + text.size(), wanted);
    // With bounds 1 and 50, a typed 80 becomes 50 if `nearest` is set; otherwise the last amount
    // is shown again.
    const bool fits = wanted >= choice.least && wanted <= choice.most;
    set(fits || choice.nearest ? wanted : amount);
  }
};

}  // namespace

void chooseAmount(Node& node, AmountChoice choice) {
  const auto typed = node.find<Edit>("txt_num");
  const auto shown = typed ? nullptr : node.child<Label>("txt_num");
  // Taken out before `choice` is moved into the Chooser.
  const int64_t first = choice.first;
  const auto chooser = std::make_shared<Chooser>(Chooser{std::move(choice), *node.child("btn_less"), *node.child("btn_more"), shown.get(), typed.get()});
  onHold(chooser->less, [chooser](Node&, int) { return chooser->step(-1); });
  onHold(chooser->more, [chooser](Node&, int) { return chooser->step(1); });
  chooser->set(first);
  if (!typed) return;
  node.child("btn_most")->onTouch(app.commClickHandler([chooser] { chooser->set(chooser->choice.most); }));
  typed->setMost(12);
  typed->setAllowed([](char32_t letter) { return letter >= '0' && letter <= '9'; });
  typed->onEvent([chooser](Edit& edit, Edit::Event event) {
    // Emptied so that read() meets new digits alone, not the grouped number. Closing it untouched
    // brings the last amount back.
    if (event == Edit::opened) edit.setText("");
    if (event == Edit::closed) chooser->read();
  });
}
