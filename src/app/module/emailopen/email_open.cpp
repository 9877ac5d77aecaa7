// The letter that invites the company to a country of the contest.
#include "app/app.h"
#include "app/component/hub_doors.h"
#include "app/config/lang.h"
#include "app/csv/tables/map.h"
#include "app/global/global.h"
#include "app/global/pass.h"
#include "app/helper/links.h"
#include "app/system/popup_layer.h"
#include "stage/track.h"

using namespace stage;

namespace {

// Opens the letter in two steps: the animation starts at once, and write() puts in the texts and
// buttons half a second later. The country comes from the number kept when the window was made.
class EmailOpen final : public PopupLayer {
 public:
  EmailOpen() : PopupLayer("emailopen/EmailOpenLayer") {
    playTrack(*letter_, "open");
    after(0.5f, [this] { write(); });
  }

 private:
  void onEnter() override {
    // The letter stops waiting as soon as it is on the screen, whichever button is pressed later.
    global->pass.letter.waits = false;
    if (auto* scene = app.getCurScene()) scene->emailOpenEvent(true);
  }

  // Without a row for the country there is nothing to write, so the window closes and
  // "invitation.opened" isn't reported.
  void write() {
    const auto country = csv::map(map_id_);
    if (!country) return removePopSelf();
    const auto paper = letter_->child("xinfeng/yaoqiuhan/dakaixinzhi");
    const std::string name(country->name);
    for (const auto& [line, text] :
         {std::pair("title", LANG("EMAIL_OPEN_TITLE")), std::pair("text1", LANG("EMAIL_OPEN_TEXT1")),
          std::pair("text2", LANG("EMAIL_OPEN_TEXT2", {{"text", name}})), std::pair("from", LANG("EMAIL_OPEN_FROM", {{"text", name}}))}) {
      paper->child<Label>(line)->setText(text);
      paper->child(line)->setVisible(true);
    }
    const auto front = letter_->child("xinfeng/zhengmian");
    const auto later = front->child<Button>("btn1"), go = front->child<Button>("btn2");
    later->setTitle(LANG("EMAIL_OPEN_BTN_NAME1"));
    later->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    go->setTitle(LANG("EMAIL_OPEN_BTN_NAME2"));
    go->onTouch(app.commClickHandler([this] { travel(); }));
    later->setVisible(true);
    go->setVisible(true);
    // Reported last, when the texts stand and both buttons have their handlers.
    global->done("invitation.opened");
  }

  // After removePopSelf() no member is touched any more: what follows uses just the globals and
  // fixed names.
  void travel() {
    removePopSelf();
    global->done("invitation.accepted");
    helper::links::toLoading({.company = false, .parent = "panel_studio", .child = "panel_game"});
  }

  const int map_id_ = global->pass.letter.map;  // the next news may change it
  Ref<Node> letter_ = main_node->child("anim_node_1");
};
WINDOW(doors::invitation, EmailOpen);

}  // namespace
