// Options: who plays, what is heard, which reviews are shown. Every switch is stored at once.
#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/component/tone.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/links.h"
#include "app/helper/music.h"
#include "app/helper/pop.h"
#include "app/net/commands/announcement.h"
#include "app/system/popup_layer.h"
#include "app/system/profile.h"
#include "stage/list.h"

using namespace stage;

namespace {

// A switch writes its new value to the profile within the tap, so closing the window has nothing
// left to save. The rows are found by name in one list: three switches, the news button and the
// flags.
class SetMain final : public PopupLayer {
 public:
  explicit SetMain(Back from) : PopupLayer("set/Set", {.mask_closable = true, .pop_layer = 2}) {
    back = std::move(from);
    window_->child<Label>("img_account/text_name")->setText(global->player.name());
    window_->child("img_account/btn_account")->onTouch(app.commClickHandler([] { global->toggleAccount(); }));
    wire("img_text1", app.profile.getMusicOn(), [](bool on) { setMusic(on); });
    wire("img_text2", app.profile.getSoundOn(), [](bool on) { setSound(on); });
    wire("img_text", app.profile.getMarkOn(), [](bool on) { app.profile.setMarkOn(on); });
    list_->seek("news")->child("btn")->onTouch(app.commClickHandler([] { app.net.send<NOTICE_INFO_LIST>(); }));
    showFlags();
    helper::action::panelComeIn(*main_node);
    // Only a list with entries closes this window. An empty one leaves it open with a message.
    listen<NOTICE_INFO_LIST>([this](const LogicMsg_pb::NoticeInfoList& notices) {
      if (notices.list().empty()) return helper::pop::message(LANG("SET_NO_ANNOUNCEMENT"));
      back = {};  // the notice board opens by itself
      removePopSelf();
    });
  }

 private:
  // The profile is written first, so whatever starts the music below already finds the new
  // setting. Switching on both resumes the music and calls links::resumeTune; switching off only
  // pauses.
  static void setMusic(bool on) {
    app.profile.setMusicOn(on);
    if (!on) return helper::music::pauseMusic();
    helper::music::resumeMusic();
    helper::links::resumeTune();
  }
  static void setSound(bool on) {
    app.profile.setSoundOn(on);
    on ? helper::music::resumeAllSounds() : helper::music::pauseAllSounds();
  }

  // Ties a row to a setting. The state lives in the copy of `on` inside the handler, which turns
  // it at each tap; the profile is read only once, when the window is built.
  void wire(std::string_view name, bool on, std::function<void(bool)> changed) {
    const auto row = list_->seek(name), track = row->child("track"), knob = track->child("img_btn");
    draw(*track, on, false);
    // Plain pointers, because the handlers belong to these same nodes: a Ref would make node and
    // handler keep each other alive. From on, a tap calls changed(false) and then slides the knob
    // to 41.
    const auto flip = [track = track.get(), on, changed = std::move(changed)]() mutable {
      changed(on = !on);
      draw(*track, on, true);
    };
    knob->onTouch(app.commClickHandler(flip));
    // A touch beside the knob is passed on to it, so the whole track works as one switch.
    track->onTouch([knob = knob.get()](Node&, const Touch& touch) { knob->touchNow(touch); });
  }
  // Shows a state without changing it: at once when the window is built, with a short slide after
  // a tap.
  static void draw(Node& track, bool on, bool moving) {
    constexpr int slide = 1001;
    setRich(*track.child<Label>("rich1"), LANG("SET_OFF", {{"tag", "<w>"}}));
    setRich(*track.child<Label>("rich2"), LANG("SET_ON", {{"tag", "<w>"}}));
    const auto knob = track.child<Button>("img_btn");
    setTone(*knob, on ? "go" : "off");
    setRich(*knob->child<Label>("text"), LANG(on ? "SET_ON" : "SET_OFF", {{"tag", "<w>"}}));
    const Point to{on ? 107.f : 41.f, track.size().h / 2 + 1};
    // A second tap may come during the slide. The old move is stopped by its tag, or two moves
    // would pull the knob to different ends.
    knob->stop(slide);
    if (moving)
      knob->run(moveTo(to, 0.05f).tagged(slide));
    else
      knob->setPosition(to);
  }

  void showFlags() {
    const auto& languages = app.config.game.LAN_ADD;
    const std::string chosen = app.profile.getLanguage();
    const auto list = list_->seek("city_list");
    // The row must itself be a List; the cast to a reference throws if it is not. The languages
    // are held by reference to the configuration, the chosen one as a copy.
    dynamic_cast<List&>(*list).fill(languages.size(), [this, &languages, chosen](Node& cell, size_t i) {
      cell.child<Sprite>("flag")->setPicture("#set/city_" + languages[i]);
      cell.child("img_bg")->setVisible(languages[i] == chosen);
      if (languages[i] == chosen) current_ = Ref<Node>(&cell);
      cell.onTouch(app.tintClickHandler([this, &cell, language = languages[i]] {
        app.profile.setLanguage(language);
        // Nothing is marked if the stored language is not in the list, hence the test. The old
        // mark goes before the new one comes, so a tap on the chosen flag leaves it marked.
        if (current_) current_->child("img_bg")->setVisible(false);
        current_ = Ref<Node>(&cell);
        cell.child("img_bg")->setVisible(true);
      }));
    });
  }

  Ref<Node> window_ = main_node->child("img_set");
  Ref<List> list_ = window_->child<List>("list");
  Ref<Node> current_;  // the flag of the language
};

}  // namespace

WINDOW(doors::settings, SetMain);
