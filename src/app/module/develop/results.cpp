// What came out of the workshop, and the way to a template that is still locked.
#include <algorithm>

#include "app/app.h"
#include "app/comm/markup.h"
#include "app/component/question.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/links.h"
#include "app/helper/quality.h"
#include "app/module/develop/console.h"
#include "app/module/develop/doors.h"
#include "app/module/studio/making.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::ConsoleDevFinishResp;

namespace {

// Everything is read from the result while the window is built, so no copy of it has to be kept
// for later.
class DevelopSuccess final : public PopupLayer {
 public:
  explicit DevelopSuccess(const ConsoleDevFinishResp& result) : PopupLayer("develop/DevelopSuccess", {.mask_closable = true, .pop_layer = 3}) {
    const auto& made = result.info();
    const auto text = [this](std::string_view name, const std::string& words) { setRich(*window_->child<Label>(name), words); };
    // setRich() reads tags, so those within the name are taken out before the window's own is put
    // in front.
    text("name", "<bb>" + withoutTags(made.name()));
    showConsole(*window_->child("console"), made.type(), made.quality());
    // Quality counts in tens: 34 takes the picture quality_3, while the text below counts from one
    // and says 4.
    window_->child<Sprite>("img_quality")->setPicture("#ui/quality_" + std::to_string(made.quality() / 10));
    text("txt_quality", helper::logic::getQualityRichTag(made.quality(), true) + LANG("DEVELOP_MARKET_QUAILTY", made.quality() / 10 + 1));
    text("row_1/value", LANG("DEVELOPING_DES4", {{"num", made.use_lv()}}));
    text("row_2/value", LANG("DEVELOP_USE_TIMES", {{"num", made.use_times_max()}}));
    text("row_3/value", bonusOf(made.attrs()));
    text("row_4/value", LANG("DEVELOP_USE_TIMES", {{"num", made.auth_times_max()}}));
    showEffects(*window_->child("effects"), made);
    helper::action::panelComeIn(*main_node);
  }

 private:
  Ref<Node> window_ = main_node->child("panel");
};

// Shows the items that were saved, in a list that is made narrower when they don't fill it.
class DevelopFailed final : public PopupLayer {
  static constexpr float between = 14;  // as in the layout

 public:
  // The number of items is kept in count_, because layoutRevise() needs it after the constructor's
  // reference to the result is out of reach.
  explicit DevelopFailed(const ConsoleDevFinishResp& result)
      : PopupLayer("develop/DevelopFailed", {.mask_closable = true, .pop_layer = 3}), count_(size_t(result.items().list_size())) {
    const auto& saved = result.items();
    list_->setTemplate(main_node->child("item"));
    // The row maker holds its own copy of the items, so it may be called after the constructor has
    // returned.
    list_->fill(size_t(saved.list_size()), [saved](Node& item, size_t i) {
      item.setVisible(true);
      helper::component::showItem(*item.child<Sprite>("icon"), saved.list(int(i)).type_id());
      item.child<Label>("num")->setText("x" + std::to_string(saved.list(int(i)).num()));
    });
    // Has to come after setTemplate(), as fit() measures the template.
    fit();
    helper::action::panelComeIn(*main_node);
  }

 private:
  void layoutRevise() override { fit(); }
  // Adds a gap for each item and takes the last one off again: 3 items 100 wide give 3 * 114 - 14
  // = 328. The smaller of this and the present width is taken, so a long list keeps its width and
  // scrolls.
  void fit() {  // a few stand in the middle
    const float wide = float(count_) * (list_->itemTemplate()->size().w + between) - between;
    list_->setSize({std::min(list_->size().w, wide), list_->size().h});
  }

  Ref<List> list_ = main_node->child<List>("panel/list");
  size_t count_;
};

// The platforms of its kind come first.
class DevelopGoLock final : public PopupLayer {
 public:
  // The way back is handed to the window's own `back`, where it stays if the player declines. The
  // type picks the text that says what is needed.
  DevelopGoLock(Back from, int type) : PopupLayer("staff/Recover_energy", {.mask_closable = true}) {
    back = std::move(from);
    const auto window = main_node->child("img_bg");
    showQuestion(*window,
                 {.who = "coder_half", .title = LANG("HACK_LOCK_LOCK"), .text = LANG("HACK_NEED_", type), .no = LANG("CANCEL"), .yes = LANG("HACK_NEED_LOCK")});
    window->child("btn1")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    window->child("btn2")->onTouch(app.commClickHandler([this] { go(); }));
    helper::action::panelComeIn(*main_node);
  }

 private:
  // From ZoneScene the way leads through a scene change to the studio. Anywhere else the scope
  // window opens over the present scene.
  void go() {
    if (app.getCurSceneName() == "ZoneScene") return helper::links::toLoading({.parent = "panel_studio", .child = "panel_studio/studio_1000"}, true);
    // Emptied before the window closes, so that closing has no former window to return to while
    // the scope window opens.
    back = {};
    removePopSelf();
    doors::scope(0, false);
  }
};

}  // namespace

WINDOW(doors::developSuccess, DevelopSuccess);
WINDOW(doors::developFailed, DevelopFailed);
WINDOW(doors::developGoLock, DevelopGoLock);
