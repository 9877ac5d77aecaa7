// Something has happened, and the boss decides: two ways that cost something, and one that doesn't.

#include "app/app.h"
#include "app/component/even_lines.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/component/tone.h"
#include "app/csv/csv.h"
#include "app/csv/tables/company_random_event.h"
#include "app/csv/tables/item.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/music.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/module/company/doors.h"
#include "app/net/commands/event.h"
#include "app/system/popup_layer.h"
#include "app/system/upward.h"

using namespace stage;
using ConfigMsg_pb::MissionRewardList;

namespace {

// Fills its buttons from the table row of the event in the player's flag_event_id. A press on one
// leads to choose, which sends that button's number as PLAYER_COMPANY_EVENT_FINISH, and the gains
// in the answer come back through the listener to tell.
class CompanyEvent final : public PopupLayer {
 public:
  CompanyEvent() : PopupLayer("company/CompanyEvent", {.mask_closable = true}) {
    helper::action::panelComeIn(*main_node);
    listen<PLAYER_COMPANY_EVENT_FINISH>([this](const MissionRewardList& gains) { tell(gains); }, [this] { removePopSelf(); });
  }

 private:
  struct Choice {
    std::string_view name;
    int64_t item, cost;
  };

  void onEnter() override {
    const auto event = csv::company_random_event(global->player.flag_event_id());
    // Without a row, or with an id of 0 or below, the window goes before a label is filled or a
    // button gets its handler.
    if (!event || event->id <= 0) return remove();  // it is over
    const auto window = main_node->child("window");
    setRich(*window->child<Label>("txt_title"), event->title);
    // The third choice is built with cost 0, so choose sends it without going through spend.
    const Choice choices[] = {{event->name1, event->cost_id1, event->cost_num1}, {event->name2, event->cost_id2, event->cost_num2}, {event->name3, 0, 0}};
    const auto text = window->child<Label>("txt");
    // An empty second name marks an event with nothing to decide: the text gets a box of its own
    // and btn_1 moves to where btn_3 stands.
    if (choices[1].name.empty()) {  // it only tells
      const auto last = window->child("btn_3");
      text->setPosition(text->position().x, 250);
      text->setSize({text->size().w, 230});
      window->child("btn_1")->setPosition(last->position());
    }
    setEven(*text, event->doc);
    for (int n = 1; n <= 3; ++n) {
      const auto& choice = choices[n - 1];
      const auto button = window->child<Button>("btn_" + std::to_string(n));
      button->setVisible(!choice.name.empty());
      // A cost of 500 of item 5 on a choice named "Pay" reads "Pay(<*5>500)"; a free choice shows
      // its bare name.
      setRich(button->label(),
              choice.cost ? fmt::format("{}(<*{}>{})", choice.name, choice.item, helper::mystring::grouped(choice.cost)) : std::string(choice.name));
      if (!choice.cost) setTone(*button, n < 3 ? "go" : "calm");
      // The choice is captured by value, for the array ends with onEnter and the press comes
      // later.
      button->onTouch(app.commClickHandler([n, choice] { choose(n, choice); }));
    }
  }

  // Whether there are coins enough, the server knows best.
  static void choose(int n, const Choice& choice) {
    const auto send = [n] { app.net.send<PLAYER_COMPANY_EVENT_FINISH>([=](auto& request) { request.set_value(n); }); };
    // A choice in coins is sent unchecked like a free one; other items go through spend, which
    // gets send to carry out.
    if (choice.item == ITEM_MONEY || !choice.cost) return send();
    spend({{choice.item, choice.cost}}, send, {.lack = {.back = doors::companyEvent.back(), .pop_layer = 2}});
  }

  void tell(const MissionRewardList& gains) {
    for (const auto& gain : gains.list()) {
      if (const auto item = csv::item(gain.type_id())) say(*item, gain.num());
      removePopSelf();
    }
  }
  static void say(const csv::Item& item, int64_t count) {
    const auto words = csv::texts(item.des1);
    const std::string about(words.empty() ? item.name : words[0]), amount = fmt::format("{:+}", count);
    // Money and points are amounts with an icon, the rest are percentages: a count of 10 ends in
    // "+10" here and in "+10%" there.
    const bool pays = item.item_id == ITEM_MONEY || item.item_id == ITEM_POINT;
    helper::pop::message(pays ? fmt::format("{}<*{}>{}", about, item.item_type, amount) : fmt::format("{}{}%", about, amount));
    helper::music::playSound(count > 0 ? "event_good" : "event_bad");
  }
};

WINDOW(doors::companyEvent, CompanyEvent);

}  // namespace
