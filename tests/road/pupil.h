// A player who does what the secretary asks for: he reads her lines, and taps what stands in the ring. Whatever he can't read, see
// or reach on the way is a failure.
#pragma once

#include "app/csv/tables/dialog.h"
#include "app/csv/tables/guide.h"
#include "app/csv/tables/guide_stage.h"
#include "app/global/guide.h"
#include "road/hub.h"
#include "road/legible.h"

class Pupil : public Hub {
 protected:
  Pupil() {
    guide_look.showGuide = [this](const csv::Guide& guide, const csv::GuideStage& step, stage::Node* target) {
      target_ = stage::Weak<stage::Node>(target);
      show_(guide, step, target);
    };
  }
  ~Pupil() override {
    guide_look.showGuide = show_;
    speak("");
  }

  GuideManager& guide() { return global->guide; }
  const csv::GuideStage* step() {
    const auto row = csv::guide(guide().now_guide);
    const csv::Number stages[] = {row->stage1, row->stage2, row->stage3,  row->stage4,  row->stage5,  row->stage6,  row->stage7,
                                  row->stage8, row->stage9, row->stage10, row->stage11, row->stage12, row->stage13, row->stage14};
    return &*csv::guide_stage(stages[guide().now_stage - 1]);
  }
  int now() { return guide().now_guide * 1000 + guide().now_stage * 10 + guide().now_dialog; }
  // The middle of what he is asked to tap; none yet, if its screen is still on the way.
  std::optional<stage::Point> ring() {
    const auto ring = stage::running()->seek("guangquan");
    if (!ring) return {};
    return ring->worldCentre();
  }
  bool isMeant(stage::Point at) {
    if (!target_) return false;
    const stage::Node& target = *target_.get();
    const stage::Point p = target.toLocal(at);
    const float high = target.size().h * (step()->lingxing ? 2 : 1);  // a house rises over its plot
    return p.x > -10 && p.y > -10 && p.x < target.size().w + 10 && p.y < high + 10;
  }

  // Reads a line to its end, or taps what is shown.
  void obey() {
    if (shows("DialogLayer")) {
      play(reads_ ? secondsToRead() : 0.4);
      for (const int line = now(); shows("DialogLayer") && line == now();) tapAt(stage::view().centre());
      return;
    }
    const int shown = now();
    play(0.6);  // what is shown hears nothing before
    if (!guide().now_guide || now() != shown) return;
    const auto& asked = *step();
    const std::string path(asked.node_name), name = path.substr(path.rfind('/') + 1);
    if (name == "btn_gz" && guide().isFunGuide() && shows("list_all"))
      tapAt(node<stage::List>("list_all")->items()[0]->toWorld({50, 50}));  // somebody has to go
    if (reads_ && asked.is_free) play(5);                                   // a name of his own, or who does what
    if (auto* button = dynamic_cast<stage::Button*>(target_.get())) EXPECT_FALSE(button->isGrey()) << name << " looks as if it couldn't be tapped";
    if (const auto middle = ring()) {
      if (!asked.is_free) beforeTap();
      tapAt(*middle);
    } else if (asked.special_close && !name.empty() && shows(name)) {
      tap(name == "panel" ? "template_1" : name);  // any console
    } else if (!guide().isForceOver()) {
      tapAt(stage::view().centre());  // a new colleague's card, or whatever else fills the screen
    }
    play(0.3);
  }
  virtual void beforeTap() {}

  // Does all that a guide asks for. False: he stands still at some step.
  bool follow(int last) {
    for (int at = -1, tries = 0; !guide().isGuideOver(last); ++tries) {
      if (std::exchange(at, now()) != now()) {
        tries = 0;
        play(1);  // until all stands still, and he has seen where
        look(std::to_string(now()));
      }
      if (tries > 12) {
        ADD_FAILURE() << "stuck in guide " << guide().now_guide << ", stage " << guide().now_stage;
        return false;
      }
      obey();
    }
    return true;
  }
  virtual void look(const std::string& what) {
    picture(looks_ + "_" + what);
    SCOPED_TRACE("guide " + std::to_string(guide().now_guide) + ", stage " + std::to_string(guide().now_stage));
    std::set<std::string> wrong;
    for (const char* hers : {"DialogLayer", "img_guide", "fun_guide_node"})
      if (const auto shown = stage::running()->seek(hers)) legible::measure(*shown, wrong, false);
    for (const auto& text : wrong) ADD_FAILURE() << text;
    const stage::Size all = stage::view().size;
    if (const auto she = stage::running()->find("DialogLayer"); she && guide().now_guide)
      if (const auto what = guide().targetOf(*step())) {
        const stage::Point middle = what->worldCentre();
        EXPECT_TRUE((stage::Rect{0, 0, all.w, all.h}.holds(middle))) << "she speaks of something outside the screen: " << what->name();
        const bool bubble = she->seek("dialog_guide")->visible();
        if (const auto line = csv::dialog(step()->dialog_id)) EXPECT_EQ(bubble, line->is_icon > 0) << "in a bubble, or in person";
        for (const char* hers : {bubble ? "dialog_guide" : "img_dialog", bubble ? "face" : "img_half"})
          EXPECT_FALSE(she->seek(hers)->worldBox().holds(middle)) << hers << " covers " << what->name();
        if (shows("pipei") && !shows("GineListLayer"))
          for (const char* line : {"pipei/Text_1", "pipei/Text_4"})
            EXPECT_FALSE(she->seek("dialog_guide")->worldBox().meets(node(line)->worldBox())) << "she hides what the game will cost";
      }
    if (const auto arrow = stage::running()->find("fun_guide_node")) {
      const stage::Rect box = arrow->seek("img_bg")->worldBox();
      EXPECT_TRUE(box.x >= 0 && box.right() <= all.w && box.y >= 0 && box.top() <= all.h) << "the arrow's words leave the screen";
    }
    const auto middle = ring();
    if (!middle || !target_) return;
    EXPECT_TRUE((stage::Rect{0, 0, all.w, all.h}.holds(*middle))) << "what is ringed lies outside the screen";
    const auto layer = stage::running()->find("GuideLayer");
    layer->setVisible(false);  // it lets the finger through
    if (!onMap(target_.get())) EXPECT_EQ(hindrance(*target_.get(), *middle), "") << target_.get()->name();
    layer->setVisible(true);
    const auto hint = layer->seek("img_content");
    if (hint && hint->onStage() && hint->parent()->visible()) EXPECT_FALSE(hint->worldBox().holds(*middle)) << "the hint covers what it is about";
  }

  std::string looks_ = "guide";  // how his pictures are called
  bool reads_ = false;           // with the time that it takes

 private:
  // Three English words a second, or four Chinese characters.
  double secondsToRead() {
    double seconds = 0;
    const auto line = csv::dialog(step()->dialog_id);
    for (const char letter : line ? line->content_1 : std::string_view()) seconds += letter == ' ' ? 1 / 3. : (letter & 0xc0) == 0xc0 ? 1 / 4. : 0;
    return seconds;
  }

  // Whose houses and people hear no fingers of their own.
  static bool onMap(const stage::Node* up) {
    for (; up; up = up->parent())
      if (dynamic_cast<const MapView*>(up)) return true;
    return false;
  }

  decltype(guide_look.showGuide) show_ = guide_look.showGuide;
  stage::Weak<stage::Node> target_;  // what she points at
};
