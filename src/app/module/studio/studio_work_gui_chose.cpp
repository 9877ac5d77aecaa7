// One platform at a time, with arrows to the others. Whoever asked learns what the game will cost there.
#include <algorithm>

#include "app/app.h"
#include "app/comm/console_source.h"
#include "app/comm/markup.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/global.h"
#include "app/helper/action.h"
#include "app/helper/time.h"
#include "app/module/studio/making.h"
#include "app/module/studio/platform_picker.h"
#include "app/net/commands/console.h"
#include "app/net/commands/develop.h"

using namespace stage;
using namespace platforms;

namespace {

// sort fills platforms_ and picks the entry to begin with, initPanel draws the entry at tag_, and
// the arrows move through GuimoChose. The button asks for the cost; the window stays until
// DEVELOP_COST is answered, then hands the quote and the entry to func_.
class StudioWorkGuiChose final : public PopupLayer {
 public:
  StudioWorkGuiChose(Quoted func, int studio, int sub, int game_type, int64_t gui)
      : PopupLayer("studio/StudioWorkGuiChose", {.mask_closable = true, .pop_layer = 2}),
        func_(std::move(func)),
        studio_(studio),
        sub_(sub),
        game_type_(game_type),
        gui_(std::max<int64_t>(1, gui)) {
    // At the first entry, tag_ - 1 wraps round to a huge unsigned number, which GuimoChose turns
    // away as out of range.
    panel_->child("left_btn")->onTouch(app.commClickHandler([this] { GuimoChose(tag_ - 1); }, ClientApp::each_tap));
    panel_->child("right_btn")->onTouch(app.commClickHandler([this] { GuimoChose(tag_ + 1); }, ClientApp::each_tap));
    panel_->child("btn")->onTouch(app.commClickHandler([this] { BtnSure(); }));

    sort(nine());  // until the server has told all
    helper::action::panelComeIn(*main_node);

    listen<CONSOLE_LIST>([this](const auto& consoles) { sort({consoles.list().begin(), consoles.list().end()}); });
    listen<DEVELOP_COST>([this](const auto& quote) {
      // The callback runs before the window closes, because both it and the entry it receives
      // belong to the window.
      if (func_) func_(quote, platforms_[tag_]);
      removePopSelf();
    });
  }

 private:
  void askServer() override { app.net.send<CONSOLE_LIST>(); }

  static std::vector<Console> nine() {
    std::vector<Console> all(9);
    for (int platform = 1; auto& one : all) {
      one.set_id(platform);
      one.set_scope_id(platform++);
    }
    return all;
  }

  // The nine platforms, own consoles, licences.
  void sort(std::vector<Console> consoles) {
    std::erase_if(consoles, isOver);
    // False sorts before true, so platforms come first, by scope_id, and consoles after them, by
    // source_type. Platform 3, a console, platform 1 become platform 1, platform 3, the console.
    // Being stable, the sort keeps the given order among consoles of one source.
    std::ranges::stable_sort(consoles, {},
                             [](const Console& one) { return std::pair(!isPlatform(one), isPlatform(one) ? one.scope_id() : one.source_type()); });
    // With nothing left the old entries stay, so tag_ still points at one of them.
    if (consoles.empty()) return;
    platforms_ = std::move(consoles);
    // A new list keeps the player's choice by its value, not its place, as the order may have
    // changed. If it is gone, the first entry is shown while gui_ stays as it was.
    const auto first = std::ranges::find_if(platforms_, [this](const Console& one) { return choice(one) == gui_; });
    initPanel(first == platforms_.end() ? 0 : size_t(first - platforms_.begin()));
  }

  // One number stands for either kind of entry: the scope for a platform, the id for a console.
  // The same number is compared with gui_ and sent as the scope in BtnSure.
  static int64_t choice(const Console& one) { return isPlatform(one) ? one.scope_id() : one.id(); }
  // The first one is everybody's.
  static bool canUse(const Console& one) { return one.scope_id() == 1 || isOpen(one); }

  void GuimoChose(size_t at) {
    if (at >= platforms_.size()) return;
    // Remembered so that a list arriving later finds the same entry again.
    gui_ = choice(platforms_[at]);
    initPanel(at);
  }

  // The index must lie inside platforms_; sort and GuimoChose see to that.
  void initPanel(size_t at) {
    tag_ = at;
    const Console& one = platforms_[at];
    const bool system = isPlatform(one), open = canUse(one);
    panel_->child("left_btn")->setVisible(at > 0);
    // Adding one to the index avoids subtracting from an unsigned size.
    panel_->child("right_btn")->setVisible(at + 1 < platforms_.size());
    const auto picture = panel_->child<Sprite>("img");
    picture->setPicture(largePicture(system ? platformIcon(one.scope_id()) : consoleIcon(one.type())));
    picture->setGrey(!open);
    // The label reads markup, so tags inside a console's name are taken out before it is shown.
    say("name_bg/name", "<bb>" + (system ? LANG("STUDIO_WORK_GUI_NAME", one.scope_id()) : withoutTags(one.name())));
    say("btn/btn_name", LANG(open ? "STUDIO_WORK_GUIMO_CHOSE" : "STUDIO_WORK_GUIMO_GET"));
    say("text1", LANG("STUDIO_WORK_GUI_JISU", {{"num1", LANG(system       ? "STUDIO_WORK_GUIMO_ZHICI"
                                                             : isOwn(one) ? "STUDIO_WORK_GUI_ZIYAN"
                                                                          : "STUDIO_WORK_GUI_AUTH")}}));
    say("text2", howLong(one));
    // An entry that can be used shows its source and how long it lasts; a closed one shows text3
    // instead.
    for (const char* line : {"text1", "text2"}) panel_->child(line)->setVisible(open);
    panel_->child("text3")->setVisible(!open);
  }

  static bool isOwn(const Console& one) { return one.source_type() == console_source::own; }
  static std::string howLong(const Console& one) {
    if (isPlatform(one)) return LANG("STUDIO_WORK_GUI_SHIJIAN", {{"num1", LANG("STUDIO_WORK_GUIMO_SJ")}});
    if (isOwn(one)) return LANG("STUDIO_WORK_GUI_CISHU", {{"num1", one.use_times()}});
    // A licence shows the time left by the server's clock: one that expires at 5000 has 3600 left
    // at 1400.
    return LANG("STUDIO_WORK_GUI_SHENGYU_TIME", {{"num1", helper::time::intToCountDownNew(one.expire_time() - global->comm.server_time)}});
  }
  void say(std::string_view label, const std::string& text) { setRich(*panel_->child<Label>(label), text); }

  void BtnSure() {
    // A closed platform isn't priced; its button leads to the research for it.
    if (!canUse(platforms_[tag_])) {
      removePopSelf();
      return toResearch(platforms_[tag_].scope_id());
    }
    app.net.send<DEVELOP_COST>([this](auto& request) {
      request.set_company_no(studio_);
      request.set_type(game_type_);
      request.set_subject(sub_);
      request.set_scope(choice(platforms_[tag_]));
    });
  }

  Ref<Node> panel_ = main_node->child("img_bg");
  Quoted func_;
  int studio_, sub_, game_type_;
  int64_t gui_;  // what the player wants: a platform, or the id of a console
  std::vector<Console> platforms_;
  size_t tag_ = 0;  // the one on show
};

WINDOW(doors::studioWorkGuiChose, StudioWorkGuiChose);

}  // namespace
