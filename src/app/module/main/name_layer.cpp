// The company gets its name. A free one is proposed, the player may write another.
#include "app/app.h"
#include "app/comm/random_name.h"
#include "app/config/lang.h"
#include "app/config/limits.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/helper/action.h"
#include "app/helper/logic.h"
#include "app/helper/pop.h"
#include "app/module/main/doors.h"
#include "app/net/commands/player.h"
#include "app/scenes/main_scene.h"
#include "app/sdk/sdk.h"
#include "app/system/node_ext.h"
#include "stage/edit.h"
#include "stage/fingers.h"

using namespace stage;

namespace {

constexpr int most_refusals = 8;  // proposals; after that he has to think of one himself
constexpr int named = 2;          // to the channel's statistics
constexpr float patience = 11;    // seconds: by then the request may go again
constexpr float rest = 1;         // without a finger; whoever never rests is heard after
constexpr float most = 3;
constexpr const char* who = "NameLayer";

class NameLayer final : public PopupLayer {
 public:
  NameLayer() : PopupLayer("main/NameLayer") {
    const auto panel = main_node->child("img_level");
    panel->child<Label>("text_title")->setText(LANG("MAIN_NAME_SET"));
    input_ = panel->child<Edit>("img_name/input_name");
    sure_ = panel->child<Button>("btn_sure");
    stroke(*sure_);
    sure_->setEnabled(false);
    sure_->onTouch(app.commClickHandler([this] { confirm(); }));
    helper::action::panelComeIn(*main_node);
    listenTo(PLAYER_CHECK_NAME, [this](int, std::string_view, int error) { onChecked(!error); });
    listenTo(PLAYER_SET_NAME, [this](int, std::string_view body, int error) {
      helper::pop::waiting(false, who);
      if (Base_pb::StringKey name; readAnswer(name, body, error)) onNamed(name.key());
    });
  }

 private:
  void onEnter() override {
    propose();
    every(0.1f, [this, opened = now()] { seen_ = seen_ || now() - lastUp().when >= rest || now() - opened >= most; });
    every(patience, [this] {  // an answer that was lost holds nobody up
      if (!sure_->enabled()) propose();
    });
  }
  void onExit() override { helper::pop::waiting(false, who); }

  void propose() {
    name_ = RandomName_Client();
    app.net.send<PLAYER_CHECK_NAME>([this](auto& name) { name.set_key(name_); });
  }
  void onChecked(bool free) {
    if (!free && ++refused_ < most_refusals) return propose();
    if (free) input_->setText(name_);
    sure_->setEnabled(true);
  }

  void confirm() {
    if (!seen_) return;
    const std::string& name = input_->text();
    if (name.empty()) return helper::pop::message(LANG("INPUT_ACCOUNT"));
    if (!helper::logic::canStringShow(name)) return helper::pop::message(LANG("INPUT_WORNG"));
    if (helper::pop::tooLong(name, limits::name)) return;
    helper::pop::waiting(true, who);
    app.net.send<PLAYER_SET_NAME>([&](auto& wish) { wish.set_key(name); });
  }

  void onNamed(const std::string& name) {
    if (auto* hub = dynamic_cast<MainScene*>(app.getCurScene())) hub->top_bar->setNameFields();
    helper::sdk().BIUpLoad(named, name);
    removePopFlag();
    remove();
    global->guide.slg_GuideOver();
    global->done("company.named");
  }

  Ref<Edit> input_;
  Ref<Button> sure_;
  std::string name_;
  int refused_ = 0;
  bool seen_ = false;  // whoever still taps the secretary's words away hasn't looked up yet
};

WINDOW(doors::nameCompany, NameLayer);

}  // namespace
