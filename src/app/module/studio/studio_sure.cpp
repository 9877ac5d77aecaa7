// A game as it was planned, with its price and a name that is still free. One tap more, and the studio begins.
#include "app/app.h"
#include "app/comm/random_name.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/game_type.h"
#include "app/helper/action.h"
#include "app/helper/animation.h"
#include "app/helper/mystring.h"
#include "app/helper/time.h"
#include "app/module/studio/making.h"
#include "app/module/studio/older.h"
#include "app/net/commands/develop.h"
#include "app/net/commands/player.h"
#include "app/net/commands/studio.h"
#include "app/system/node_ext.h"

using namespace stage;

namespace {

// Shows the planned game, finds it a name that the server accepts, and starts it. Names are made
// here and checked one by one, up to this number of refusals; until one passes, both buttons are
// off. After that onBtnSure() sends the game, directly or by way of buying points, and the answer
// to DEVELOP_START decides whether the window closes.
constexpr int most_tries = 20;

class StudioSure final : public PopupLayer {
 public:
  StudioSure(const FocusPlan& plan, const Quote& quote) : PopupLayer("studio/StudioSure", {.mask_closable = true}), plan_(plan), quote_(quote) {
    back = doors::stuioWorkDetail.back(plan);
    showPlan();
    rename_->setEnabled(false);
    sure_->setEnabled(false);
    // The start sound is set only if nothing is lacking for the price at the time of opening;
    // otherwise the button keeps its usual click.
    if (missing({{quote.currency, quote.cost}}).empty()) sure_->data<ClickSound>().name = "project_started";
    sure_->onTouch(app.commClickHandler([this] { onBtnSure(); }));
    rename_->onTouch(app.commClickHandler([this] { rename(); }));
    helper::action::panelComeIn(*main_node);
    listenTo(PLAYER_CHECK_NAME, [this](int, std::string_view body, int error) { onCheckNameResp(body, error); });
    listenTo(DEVELOP_START, [this](int, std::string_view, int error) { onDevelopStartResp(error); });  // the map tells of a refusal
  }

 private:
  void layoutRevise() override { showFocus(*window_->child("focus"), plan_.focus); }
  void onEnter() override {
    tryName();
    // Sends a new name each second until one is accepted or the refusals are used up. Requests
    // without an answer don't count as tries.
    every(1, [this] {
      if (!is_name_end && tries_ < most_tries) tryName();  // the last one may never have left
    });
  }

  void showPlan() {
    const auto show = [this](const char* tile, const std::string& icon, std::string_view name) {
      window_->child<Sprite>(std::string(tile) + "/img")->setPicture(icon);
      window_->child<Label>(std::string(tile) + "/name")->setText(name);
    };
    // Subject and type must both be in their tables, as the rows are read unchecked.
    show("img_subject", subjectIcon(plan_.subject), csv::game_subject(plan_.subject)->name);
    show("img_type", typeIcon(plan_.type), csv::game_type(plan_.type)->name);
    setRich(*window_->child<Label>("text_lv"), LANG("DEVELOP_SURE_8", {{"lv", LANG("STUDIO_WORK_DETAIL_LV", plan_.scope)}}));
    const std::string time = helper::time::intToCountDown(quote_.seconds, {.color = "bb", .hours = true});
    setRich(*window_->child<Label>("text_time"), LANG("DEVELOP_SURE_2", {{"time", time}}));
    const std::string price = helper::mystring::grouped(quote_.cost);
    setRich(*window_->child<Label>("text_price"), LANG("DEVELOP_SURE_3", {{"tag", "*" + std::to_string(quote_.currency)}, {"price", price}}));
    showFocus(*window_->child("focus"), plan_.focus);
  }

  // ---- Its name ----
  void tryName() {
    set_name = RandGameName_Client(plan_.subject, plan_.type);
    app.net.send<PLAYER_CHECK_NAME>([this](auto& request) { request.set_key(set_name); });
  }
  void onCheckNameResp(std::string_view body, int error) {
    // With the timer and the refusals both sending, answers can still arrive after one was
    // accepted. They are ignored, or they would overwrite a name that the player has typed since.
    if (is_name_end) return;
    // Refusals 1 to 19 each send another name at once. The 20th goes on to readAnswer(), which
    // tells the error, and the buttons stay off.
    if (error && ++tries_ < most_tries) return tryName();
    Base_pb::StringKey none;
    if (!readAnswer(none, body, error)) return;  // says why
    is_name_end = true;
    showName(set_name);
    window_->child("thinking")->setVisible(false);
    rename_->setEnabled(true);
    sure_->setEnabled(true);
  }
  void showName(const std::string& name) {
    name_->setText(name);
    name_->setVisible(true);
  }
  void rename() {
    // The name window may outlive this one, so it holds it only weakly and a late name is dropped.
    // The new name goes to the label, and onBtnSure() reads it from there.
    doors::stuioWorkGameName(name_->text(), [self = Weak<StudioSure>(this)](const std::string& name) {
      if (const auto window = self.lock()) window->showName(name);
    });
  }

  // ---- The start. Whether there are coins enough is up to the server; missing points can be bought ----
  void onBtnSure() {
    // Off for two seconds against a double tap, then on again even if no answer came; an answer
    // turns it on earlier.
    sure_->setEnabled(false);
    after(2, [this] { sure_->setEnabled(true); });
    LogicMsg_pb::DevelopStart game;
    game.set_company_no(plan_.studio);
    game.set_type(plan_.type);
    game.set_subject(plan_.subject);
    game.set_scope(plan_.scope);
    game.set_custom_name(name_->text());
    // Owns a copy of the message, since it runs after this method has returned.
    const auto send = [game] { app.net.send<DEVELOP_START>([&](auto& request) { request = game; }); };
    // Plays the burst on the button and sends half a second later, so the animation is seen before
    // an answer can close the window.
    const auto start = [this, send] {
      const auto burst = helper::animation::createByName("start_game", removeSelf());
      burst->setPosition(sure_->centre());
      sure_->add(burst, 1);
      after(0.5f, send);
    };
    // Coins go straight to the server, however many there are. Another currency does so only if
    // there is enough; if not, spend() offers the rest and then sends without the burst.
    if (quote_.currency == ITEM_MONEY || missing({{quote_.currency, quote_.cost}}).empty()) return start();
    spend({{quote_.currency, quote_.cost}}, send, {.lack = {.back = doors::studioSure.back(plan_, quote_), .pop_layer = 2}});
  }
  // After a refusal the window stays open with its button on, so the player can try again. After a
  // success the way back is dropped, and closing doesn't return to the planning.
  void onDevelopStartResp(int error) {
    sure_->setEnabled(true);
    if (error) return;
    back = {};
    removePopSelf();
  }

  FocusPlan plan_;
  Quote quote_;
  // Must come before the label and the buttons, which are looked up in it as the fields are built.
  Ref<Node> window_ = main_node->child("img_studio");
  Ref<Label> name_ = window_->child<Label>("text_name");
  Ref<Button> rename_ = window_->child<Button>("change_name"), sure_ = window_->child<Button>("btn_sure");
  std::string set_name;  // the one that is being checked
  int tries_ = 0;
  bool is_name_end = false;
};
WINDOW(doors::studioSure, StudioSure);

}  // namespace
