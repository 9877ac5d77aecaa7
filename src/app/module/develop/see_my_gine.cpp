// One of the player's consoles: what it can do, how often, and licences of it for others.
#include <charconv>

#include "app/app.h"
#include "app/comm/console_source.h"
#include "app/comm/markup.h"
#include "app/component/amount.h"
#include "app/component/countdown.h"
#include "app/component/question.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/limits.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/logic.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/time.h"
#include "app/module/develop/doors.h"
#include "app/module/develop/facts.h"
#include "app/module/studio/making.h"
#include "app/net/commands/console.h"
#include "stage/edit.h"

using namespace stage;
using LogicMsg_pb::ConsoleInfo;

namespace {

using namespace console_source;

// Takes the text only if it is a number from end to end: "250" gives 250, while "", "12a" and " 5"
// give nothing. A minus sign is accepted, so the caller has to check the lower limit.
std::optional<int64_t> number(const std::string& text) {
  int64_t value = 0;
  const char* end = text.data() + text.size();
  const auto [rest, error] = std::from_chars(text.data(), end, value);
  // With too many digits from_chars still moves past all of them, so `rest` tells apart "too
  // large" and "not a number" here as well.
  if (rest != end || text.empty() || (error != std::errc() && error != std::errc::result_out_of_range)) return {};
  // On overflow from_chars leaves `value` as it was, at 0. INT64_MAX is given instead, so that a
  // price of twenty digits is refused as too high and not as too low.
  return error == std::errc() ? value : INT64_MAX;
}

// Has three faces, chosen by source_type: a platform, a console the player made, and a licence
// bought from someone. Just the second leads on to a sale, which runs from the price field through
// checkPrice() to AuthConfirm.
class SeeMyGine final : public PopupLayer {
 public:
  SeeMyGine(ConsoleInfo info, int /*list*/) : PopupLayer("develop/SeeMyGine", {.mask_closable = true, .pop_layer = 2}), info_(std::move(info)) {
    info_.source_type() == platform ? showPlatform() : showConsole();
    helper::action::panelComeIn(*main_node);
    // AuthConfirm sends the sale, and its answer closes this window too, since info_ is a copy
    // from before the sale and would show old numbers.
    listen<CONSOLE_MARKET_SALE>([this](const auto&) { removePopSelf(); });
  }

 private:
  void text(std::string_view name, const std::string& words) { setRich(*window_->child<Label>(name), words); }

  // A platform has no bonuses or licences to show, so its own panel takes the place of both the
  // facts and the sale part.
  void showPlatform() {
    for (const char* part : {"facts", "bg"}) window_->child(part)->setVisible(false);
    window_->child("system_panel")->setVisible(true);
    text("from", LANG("DEVELOP_MARKET_MY_SYSTEM"));
    text("system_panel/name", "<bb>" + LANG("SCOPE_NAME_", info_.scope_id()));
    window_->child<Sprite>("system_panel/img")->setPicture(largePicture(platformIcon(info_.scope_id())));
    text("system_panel/row_1/value", LANG("DEVELOP_MY_SYSTEM_NUM1"));
    text("system_panel/row_2/value", std::to_string(info_.energy_cost()));
    text("system_panel/row_3/value", helper::logic::getTimeString(info_.dev_time()));
  }

  // A licence leaves early, because all that follows is about selling, which is offered just for
  // consoles of one's own.
  void showConsole() {
    const auto facts = window_->child("facts");
    showFacts(*facts, info_, Seen::owned);
    const bool made = info_.source_type() == own;
    text("from", made ? LANG("DEVELOP_MARKET_MY_ZIYAN") : LANG("DEVELOP_MARKET_MY_COMEFROM", {{"text1", withoutTags(info_.seller_name())}}));
    if (!made) return showLicence(*facts);
    // The console is over only when both its licences and its own uses are gone. With no licences
    // but 5 uses left, the lower part stays and shows sq_times_over in place of the sale.
    const bool sells = info_.auth_times() > 0, over = !sells && !info_.use_times();
    facts->child("time_over")->setVisible(over);
    window_->child("bg")->setVisible(!over);
    window_->child("bg/sale")->setVisible(sells);
    window_->child("bg/sq_times_over")->setVisible(!sells);
    if (sells) offerLicences();
  }

  // Uses the rows of the facts again for a licence: row_2 gets a new title and the time left, and
  // row_3 is hidden. This has to follow showFacts(), which is handed the same panel.
  void showLicence(Node& facts) {
    window_->child("bg")->setVisible(false);
    facts.child("row_3")->setVisible(false);
    setRich(*facts.child<Label>("row_2/title"), LANG("DEVELOP_MARKET_MY_SY_SHIJIAN"));
    const auto left = facts.child<Label>("row_2/value");
    // The very second of expire_time already counts as over, just as isSpent() has it for the
    // list.
    const bool over = info_.expire_time() <= global->comm.server_time;
    facts.child("time_over")->setVisible(over);
    if (over) return setRich(*left, LANG("DEVELOP_MARKET_MY_TIME_OVER"));
    // The last hour is red: 3599 seconds take "r", 3600 still take "bb".
    countdown(*left, info_.expire_time(),
              {.say = [](int64_t seconds) { return helper::time::intToCountDown(seconds, {.color = seconds < 3600 ? "r" : "bb"}); }});
  }

  // ---- Licences for others ----
  void offerLicences() {
    chooseAmount(*window_->child("bg/sale/amount"), {.most = info_.auth_times(), .changed = [this](int64_t count) { sq_num_ = int(count); }});
    price_->setText(std::to_string(info_.cost()));
    // Opening the field empties it for typing. If it is closed with nothing in it, checkPrice()
    // says so and puts the cost back.
    price_->onEvent([this](Edit& field, Edit::Event event) {
      if (event == Edit::opened) field.setText("");
      if (event == Edit::closed) checkPrice();
    });
    window_->child("bg/sale/btn")->onTouch(app.commClickHandler([this] {
      // Checks again at the tap, whatever the field did on closing. Once checkPrice() has passed,
      // number() is sure to hold a value, so it may be dereferenced here.
      if (checkPrice()) doors::authConfirm(info_.id(), int(*number(price_->text())), sq_num_);
    }));
  }
  // Allows the cost and the upper limit themselves. With a cost of 500, a price of 499 is refused
  // and 500 passes. A refused price is replaced by the cost, so the next check starts from an
  // allowed one.
  bool checkPrice() {
    const auto price = number(price_->text());
    // The missing number has to be tested first, as the next two tests dereference it.
    const char* wrong = !price                           ? "DEVELOP_MARKET_MY_INPUT_PRICE"
                        : *price < info_.cost()          ? "DEVELOP_MARKET_MY_SQ_MESS1"
                        : *price > limits::licence_price ? "DEVELOP_MARKET_MY_SQ_MESS2"
                                                         : nullptr;
    if (!wrong) return true;
    helper::pop::message(LANG(wrong));
    price_->setText(std::to_string(info_.cost()));
    return false;
  }

  ConsoleInfo info_;
  int sq_num_ = 1;
  Ref<Node> window_ = main_node->child("img_bg");
  // Stands after window_, through which it is found: members are set up in the order they are
  // declared.
  Ref<Edit> price_ = window_->child<Edit>("bg/sale/price");
};

class AuthConfirm final : public PopupLayer {
 public:
  // The question before a sale. It keeps no members: the id, the price and the count live on as
  // copies in the handler of the second button.
  AuthConfirm(int64_t id, int money, int times) : PopupLayer("staff/Recover_energy", {.mask_closable = true, .pop_layer = 3}) {
    const auto window = main_node->child("img_bg");
    showQuestion(*window, {.who = "coder_half",
                           .title = LANG("DEVELOP_MARKET_MY_QUEDING"),
                           .text = LANG("DEVELOP_MARKET_MY_SQ_TEXT", {{"num1", helper::mystring::grouped(money)}, {"num2", times}}),
                           .no = LANG("DEVELOP_MARKET_MY_SQ_BTN1"),
                           .yes = LANG("DEVELOP_MARKET_MY_SQ_BTN2")});
    window->child("btn1")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    // Just sends. The window stays until the answer comes, and the listener below closes it then.
    window->child("btn2")->onTouch(app.commClickHandler([=] {
      app.net.send<CONSOLE_MARKET_SALE>([=](auto& request) {
        request.set_id(id);
        request.set_price(money);
        request.set_times(times);
      });
    }));
    helper::action::panelComeIn(*main_node);
    // The licences that are left and the offers on the market have both changed, so both lists are
    // asked for again.
    listen<CONSOLE_MARKET_SALE>([this](const auto&) {
      app.net.send<CONSOLE_LIST>();
      app.net.send<CONSOLE_MARKET_LIST>();
      removePopSelf();
    });
  }
};

}  // namespace

WINDOW(doors::ownConsole, SeeMyGine);
WINDOW(doors::authConfirm, AuthConfirm);
