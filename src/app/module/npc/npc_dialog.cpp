// A new mission of the chairman: the messenger says a word, then the old man's letter is read, a line for each tap.
#include "app/app.h"
#include "app/component/even_lines.h"
#include "app/component/rich_text.h"
#include "app/csv/tables/papa_lead.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/papa.h"
#include "app/module/npc/papa_doors.h"
#include "app/net/commands/task.h"
#include "app/system/node_ext.h"
#include "stage/figure.h"

using namespace stage;

namespace {

// Tells the story of a new mission in two steps, a greeting on panel_ and then a letter on
// letter_. The constructor collects the lines from the mission's row; a tap on the panel opens the
// letter, and each further tap shows the next line. After the last one, leave removes the window
// and opens the mission window if there is a mission. Without a row or lines it leaves by itself.
class NpcDialog final : public PopupLayer {
 public:
  NpcDialog() : PopupLayer("npc/NpcDialog", {.opacity = 0, .pop_layer = -1}) {
    setName("NpcDialog");
    const auto& mission = global->papa.getPapaMission();
    const auto row = csv::papa_lead(mission ? mission->id() : 0);
    if (!row) return;
    greeting_ = row->npc_talk_1;
    // A picture of 1 in the row is played as 0.
    letter_->child<Figure>("papa")->play(int(row->picture) - 1);
    for (const auto line : {row->talk_1, row->talk_2, row->talk_3, row->talk_4, row->talk_5}) {
      // The first empty text ends the letter: if talk_3 is empty, two lines are kept, whatever
      // talk_4 holds.
      if (line.empty()) break;
      lines_.push_back(line);
    }
    const auto box = panel_->child("img_dialog");
    box->setScale(Point{1, 0});
    box->run(wait(0.3f).then(scaleTo(Point{1, 1}, 0.2f)));
    comeIn(*panel_->child("img_half"), -500);
    setRich(*box->child<Label>("text_content"), "<bb>" + std::string(greeting_));
    fit();
    panel_->onTouch(tapped([this] { openLetter(); }, 0.3));
    letter_->onTouch(tapped([this] { next(); }, 0.1));
  }

 private:
  void layoutRevise() override { fit(); }
  void fit() { letter_->child<Sprite>("room")->setPicture(view().lying() ? "ui/asset/papa_study_bg_l.jpg" : "ui/asset/papa_study_p.jpg"); }
  void onEnter() override {
    app.net.send<PAPA_MISSION_TALKED>();
    endLesson();
    // Put off with after, so that the window is not removed in the middle of onEnter.
    if (lines_.empty()) after(0, [this] { leave(); });
  }

  // Taps that come too fast are the end of the one before.
  static std::function<void(Node&, const Touch&)> tapped(std::function<void()> what, double rest) {
    // The lambda is mutable because ready must last from tap to tap. It starts one rest after
    // creation, so the panel ignores taps in its first 0.3 seconds.
    return [what = std::move(what), rest, ready = now() + rest](Node&, const Touch& touch) mutable {
      if (touch.phase != Touch::ended || now() < ready) return;
      ready = now() + rest;
      what();
    };
  }

  void openLetter() {
    panel_->setVisible(false);
    letter_->setVisible(true);
    letter_->child("letter")->setVisible(false);
    comeIn(*letter_->child("papa"), 1200);
    letter_->child("next")->run(wait(4).then(fadeIn(0.2f)));  // whoever just looks learns that a tap goes on; the letter covers it
  }
  static void comeIn(Node& half, float from) {
    // The node must already stand at its final place, for it is shifted from there and slides back
    // to it.
    const Point place = half.position();
    half.setVisible(true);
    half.setPosition(place + Point{from, 0});
    half.run(moveTo(place, 0.2f).ease(easeOut()).tagged(ARRIVE_ACTION_TAG));
  }

  void next() {
    // With three lines, taps one to three show them and the fourth leaves.
    if (step_ >= lines_.size()) return leave();
    if (!step_) comeIn(*letter_->child("letter"), -1200);
    const auto text = letter_->child<Label>("letter/text");
    setEven(*text, "<bb>" + std::string(lines_[step_++]));
    text->setOpacity(0);
    text->run(fadeIn(0.3f));
  }

  void leave() {
    // Keeps the window alive through its own removal until this method ends.
    const Ref<Node> kept(this);
    removePopFlag();
    remove();
    if (global->papa.getPapaMission()) doors::papaMission();
    global->papa.changeState();
  }

  Ref<Node> panel_ = main_node->child("img_panel"), letter_ = main_node->child("papa_bg");
  std::string_view greeting_;
  // Views and not copies, so the table's texts must outlive the window.
  std::vector<std::string_view> lines_;
  size_t step_ = 0;
};

}  // namespace

WINDOW(doors::papaLetter, NpcDialog);
