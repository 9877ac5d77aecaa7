// The openers of the common windows.
#include "app/component/alert.h"
#include "app/component/exit_pop.h"
#include "app/component/item_pop.h"
#include "app/component/share_box.h"
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/pop.h"

namespace helper::pop {

PopupLayer& alert(const upward::Box& box) { return popUp<Alert>(box); }
PopupLayer& exit(const upward::Box& box) { return popUp<ExitPop>(box); }

// An offer of cost 0 needs no asking: its func runs at once, if it has one, and the answer is
// null. A caller must therefore check the pointer before it touches the window.
PopupLayer* goldconfirm(const GoldConfirm::Offer& offer) {
  if (offer.cost != 0) return &popUp<GoldConfirm>(offer);
  if (offer.func) offer.func();
  return nullptr;
}

PopupLayer& rule(const Rule::Text& text) { return popUp<Rule>(text); }
PopupLayer& input(const std::string& content, const TypedAnswer& first, const TypedAnswer& second, const std::string& text) {
  return popUp<InputBox>(content, first, second, text);
}
PopupLayer& sure(const std::string& content, const upward::Choice& first, const upward::Choice& second) { return popUp<TestRord>(content, first, second); }
PopupLayer& item(const config_msg::MissionRewardList& rewards, std::function<void()> on_close, bool close_early) {
  return popUp<ItemPop>(rewards, std::move(on_close), close_early);
}

// Null means that no box was opened. force gets past a type that was already shared, but not past
// a closed share flag; without global neither is asked and the box opens.
PopupLayer* share(int share_type, bool force) {
  const bool off = global && (!global->player.flag_is_share_open() || (global->player.isShared(share_type) && !force));
  return off ? nullptr : &popUp<ShareBox>(share_type);
}

// Asks once per key: after an OK the same key runs the action straight away. Both ways call the
// action unchecked, so it must not be empty.
void pointWarning(std::string_view key, const std::string& text, std::function<void()> action) {
  if (global && global->comm.getPointWarning(key)) return action();
  alert({.title = text,
         .first = {LANG("OK"),
                   [key = std::string(key), action = std::move(action)] {
                     // The key is kept as a string of its own, since the view may be gone by the
                     // time the button is pressed. CANCEL stores nothing, so the question comes
                     // again.
                     if (global) global->comm.setPointWarning(key);
                     action();
                   }},
         .second = {LANG("CANCEL")}})
      .setZ(999'999);
}

}  // namespace helper::pop

AT_START(questions) {
  upward::ask = [](const upward::Box& box) -> PopupLayer& { return box.figure.empty() ? helper::pop::alert(box) : helper::pop::exit(box); };
}
