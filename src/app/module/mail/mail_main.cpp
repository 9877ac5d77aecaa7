// The mailbox, and a letter of it. What a letter holds is claimed once; then it can go.
#include <algorithm>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/tone.h"
#include "app/config/lang.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/red.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/pop.h"
#include "app/helper/time.h"
#include "app/helper/told_by_top_bar.h"
#include "app/net/commands/mail.h"
#include "app/system/node_ext.h"
#include "app/system/popup_layer.h"
#include "stage/list.h"

using namespace stage;
using ConfigMsg_pb::MissionRewardList, LogicMsg_pb::RewardQueryList;

namespace {

using Letter = std::shared_ptr<MissionRewardList>;

// Lists a player's letters and opens one in a popup, where its rewards are claimed or the letter
// is deleted. MailMain builds its rows from each REWARDS_QUERY answer; MailContent sends the
// requests for one letter, and after a read or a deletion the list is asked for again. A letter is
// a shared copy of what the server sent: row and popup hold the same one, so the popup can mark
// it, and a newer answer can replace letters_ without disturbing the popup.
class MailContent final : public PopupLayer {
 public:
  explicit MailContent(Letter letter) : PopupLayer("mail/MailContent", {.mask_closable = true, .pop_layer = 2}), letter_(std::move(letter)) {
    button_->onTouch(app.commClickHandler([this] { press(); }));
    redraw();
    helper::action::panelComeIn(*main_node);
    listen<REWARD_GET>([this](const auto&) {
      // Rewards that the top bar tells of are skipped, or the player would be told twice.
      for (const auto& reward : letter_->list())
        if (!toldByTopBar(reward.type_id())) helper::pop::message({reward.type_id(), reward.num(), reward.custom_name()});
      // Marks the shared copy on the client, so redraw can turn the claim button into the delete
      // button without waiting for a new list.
      letter_->set_is_delete(1);
      redraw();
    });
    listen<REWARD_LOG_REMOVE>(
        [this](const auto&) {
          app.net.send<REWARDS_QUERY>();
          deleted_ = true;
          removePopSelf();
        },
        [this] { button_->setTouchable(true); });
  }

 private:
  void onPopClose() override {
    // A deleted letter is not reported as read: the handler of REWARD_LOG_REMOVE has already asked
    // for the list.
    if (!deleted_) app.net.send<MAIL_READ>([this](auto& request) { request.set_id(letter_->id()); });
    removePopSelf();
  }
  // is_delete means that the contents are claimed, not that the letter is gone; redraw shows
  // img_reward by the same flag. A letter without rewards cannot be claimed, so its button deletes
  // from the start.
  bool canClaim() const { return letter_->list_size() > 0 && !letter_->is_delete(); }

  void redraw() {
    const auto& mail = *letter_;
    window_->child<Plaque>("ribbon")->setText(mail.title());
    setRich(dynamic_cast<Label&>(*window_->child<List>("body")->items().at(0)), "<gb>" + mail.description());
    setRich(*window_->child<Label>("text_name"), "<gb>" + mail.sender());
    setRich(*window_->child<Label>("text_time"), "<gb>" + helper::time::intToDate(mail.reward_time()));
    window_->child("text_name_infor")->setVisible(mail.list_size() > 0);
    window_->child("img_reward")->setVisible(mail.list_size() > 0 && mail.is_delete());
    const auto rewards = window_->child<List>("reward_list");
    rewards->removeItems();
    // After a claim the list stays empty. The cell callback captures a copy of the letter, not the
    // local reference, so it does not depend on redraw still running.
    if (canClaim())
      rewards->fill(size_t(mail.list_size()), [mail](Node& cell, size_t i) {
        const auto& reward = mail.list(int(i));
        helper::component::showItem(*cell.child<Sprite>("img_item"), reward.type_id(), {.count = reward.num(), .tip = true, .game = reward.custom_name()});
      });
    setTone(*button_, canClaim() ? "go" : "warn");
    button_->setTitle(LANG(canClaim() ? "MAIL_BTN_GET" : "MAIL_BTN_DEL"));
  }

  void press() {
    // Both requests name the letter in the same way. Which one goes is decided at the tap, by the
    // same canClaim that gave the button its title.
    const auto ask = [this](auto& request) { request.set_id(letter_->id()); };
    if (canClaim()) return void(app.net.send<REWARD_GET>(ask));
    button_->setTouchable(false);  // it goes once
    // When send reports false, neither handler would come to unlock the button, so it happens
    // here.
    if (!app.net.send<REWARD_LOG_REMOVE>(ask)) button_->setTouchable(true);
  }

  Letter letter_;
  // Has to stay above button_: members are initialised in the order they are declared, and button_
  // is looked up in window_.
  Ref<Node> window_ = main_node->child("img_mail");
  Ref<Button> button_ = window_->child<Button>("btn_reward");
  bool deleted_ = false;
};

class MailMain final : public PopupLayer {
 public:
  explicit MailMain(Back from) : PopupLayer("mail/Mail", {.mask_closable = true}) {
    back = std::move(from);
    helper::action::panelComeIn(*main_node);
    listen<REWARDS_QUERY>([this](const RewardQueryList& mails) { show(mails); });
    // Has the read letter sorted and greyed anew from the server's answer, not by a change made
    // here.
    listen<MAIL_READ>([](const auto&) { app.net.send<REWARDS_QUERY>(); });
  }

 private:
  void askServer() override { app.net.send<REWARDS_QUERY>(); }

  void show(const RewardQueryList& mails) {
    letters_.clear();
    for (const auto& mail : mails.list()) letters_.push_back(std::make_shared<MissionRewardList>(mail));
    // Unread letters first, then the newest, since false sorts before true and the time is
    // negated: unread letters of time 100 and 200 have the keys (false, -100) and (false, -200),
    // so 200 leads. The cast comes before the minus, which keeps the negation signed. Equal keys
    // stay in the server's order.
    std::ranges::stable_sort(letters_, {}, [](const Letter& mail) { return std::pair(mail->is_read() == 1, -int64_t(mail->reward_time())); });
    window_->child("img_no")->setVisible(letters_.empty());
    // Indices count from 0, the names of the rows from 1: letters_[0] becomes mail_1.
    helper::component::fillInTurn(*list_, letters_.size(), 0.01f, [this](Node& row, size_t i) { showRow(row, letters_[i], i + 1); });
  }

  void showRow(Node& row, const Letter& mail, size_t number) {
    row.setName("mail_" + std::to_string(number));
    setRich(*row.child<Label>("text_title"), "<gb>" + mail->title());
    setRich(*row.child<Label>("text_name"), mail->sender());
    row.child<Label>("text_time")->setText(helper::time::intToDate(mail->reward_time()));
    row.child<Sprite>("read")->setGrey(mail->is_read() == 1);
    // The same condition as canClaim, so the mark goes once the contents are claimed.
    row.child("reward")->setVisible(mail->list_size() > 0 && !mail->is_delete());
    global->red.checkRed(&row, RedTypes::Mail, {.mail = mail.get()}, {.offset = {-20, -20}, .corner = 2});
    // The handler holds a share of the letter, so a tap finds it valid even after show has cleared
    // letters_.
    row.onTouch(app.commClickHandler([mail] { popUp<MailContent>(mail); }));
  }

  Ref<Node> window_ = main_node->child("img_mail");
  Ref<List> list_ = window_->child<List>("list");
  std::vector<Letter> letters_;
};

}  // namespace

WINDOW(doors::mail, MailMain);
