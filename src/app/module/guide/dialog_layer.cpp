// The secretary says a line of the tutorial, from the waist up or in a small bubble. A tap leads on; while she can be heard,
// only an impatient one does.
#include "app/app.h"
#include "app/component/even_lines.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/dialog.h"
#include "app/csv/tables/guide_stage.h"
#include "app/csv/tables/new_hint.h"
#include "app/global/dialog.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/helper/armature.h"
#include "app/helper/music.h"
#include "app/module/guide/aim.h"
#include "app/module/guide/room.h"
#include "app/module/guide/sheet.h"
#include "app/module/studio/making.h"
#include "app/net/commands/guide.h"
#include "app/net/commands/player.h"
#include "app/system/calm.h"
#include "app/system/log.h"
#include "app/system/node_ext.h"
#include "app/system/plist.h"
#include "app/system/popup_layer.h"
#include "app/system/top_window.h"
#include "app/system/upward.h"
#include "stage/layout.h"
#include "stage/list.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr int chosen_when_shown = 1000, about_the_game = 10000, any_game = 165;  // lines
constexpr int voiced = 100;                                                      // the lines before it have a voice
constexpr int impatient = 2;                                                     // taps that are held back, before one goes through
constexpr float in_window = 0.5f;                                                // how large she is there
constexpr float secretary = 500;                                                 // points that she comes from the left
constexpr float hurry = 0.5f;                                                    // seconds between quick taps
constexpr float above_her = 140;                                                 // points from the middle of a standing view to what she leaves of it

// Of a window that makes room for her: where it stands without her, in which view.
struct Raised {
  bool now = false;
  Point home;
  float scale = 1;
  Size view;
};

// What she says of a game depends on the game: who hands out the points knows which attribute wants more.
csv::Number lineOf(const csv::GuideStage& step) {
  if (step.dialog_id < chosen_when_shown) return step.dialog_id;
  const auto points = running()->find("StudioDistribution");
  const auto* told = points && step.dialog_id == about_the_game ? points->hasData<TalentHint>() : nullptr;
  const int hint = told ? told->is_add : 0;
  const auto row = hint ? csv::new_hint(0, 0, hint) : csv::Row<csv::NewHint>(nullptr);
  return row ? std::atoi(std::string(row->dialog_id).c_str()) : any_game;
}

class DialogLayer final : public GuideSheet {
 public:
  DialogLayer(const csv::GuideStage& step, const csv::Dialog& line) : GuideSheet("guide/Dialog"), step_(step), line_(line) {
    setName("DialogLayer");
    onTouch([](Node&, const Touch&) {});  // nothing below her hears a finger
    onFingers([](std::span<const Touch>) { return true; });
    const auto all = main_node->child("img_panel");
    tapAnywhere(*all, [this] { onTouchDialog(); });
    all->setTouchable(false);
    after(0.3f, [all] { all->setTouchable(true); });
    main_node->child("img_dialog")->setVisible(!line_.is_icon);
    main_node->child("dialog_guide")->setVisible(line_.is_icon);
    if (!line_.is_icon) comeIn();
  }

  void speak() {
    sound_id_ = line_.id < voiced && line_.voice > 0 ? helper::music::playSound(std::to_string(line_.id)) : 0;
    canGoOn(!sound_id_);
    if (!sound_id_) return;
    if (sp_) sp_->play(0);
    after(float(line_.voice), [this] { canGoOn(true); });
  }

 private:
  void onEnter() override { onTouchDialog(); }
  void onExit() override {
    helper::music::stopSound(sound_id_);
    if (raised_) sink(*raised_.get());
  }

  void arrange() override {
    arranged_ = now();
    if (said_ && sp_) fitWords();
    raised_ = {};
    words_at_ = main_node->child("img_dialog")->position();
    she_at_ = main_node->child("img_half")->position();
    if (line_.is_icon && line_.pos_icon.empty()) besideNode();
    if (line_.is_icon) alignAs(*words(), line_.pos_icon);
    if (finger_) alignAs(*finger_, line_.finger_pos);
  }

  void comeIn() {
    const auto box = main_node->child("img_dialog");
    box->child<Plaque>("name")->setText(LANG("DIALOG_NPC_NAME"));
    box->setScale(Point{1, 0});
    box->run(wait(0.3f).then(scaleTo(1, 0.2f).ease(backOut)));
    const auto place = main_node->child("img_half");
    sp_ = helper::armature::createHalf("erciyuanqiantai_half", *place);
    sp_->setPosition(sp_->position() - Point{secretary, 0});
    sp_->run(moveBy({secretary, 0}, 0.2f).ease(sineOut));
    arrange();
    makeRoom();
    every(0.1f, [this] { makeRoom(); });  // its window may still be on the way
    const auto spoken_of = topWindow() ? Ref<Node>() : global->guide.targetOf(step_);
    if (spoken_of) Aim(step_, *spoken_of).bringIntoView(0.3f, stage::view().lying() ? 0 : above_her);
  }

  // The sheet is as tall as its words, so that it hides no more than it must.
  void fitWords() {
    constexpr float rim = 76;
    const auto sheet = main_node->child("img_dialog");
    sheet->setSize({sheet->size().w, std::min(sheet->size().h, sheet->child<Label>("text_content")->laid().size.h + rim)});
    for (const auto& part : sheet->children()) reviseLayout(*part);
  }

  // In a window she is smaller, and it makes room for her. What she speaks of stays in sight in any case: her words rise above it.
  void makeRoom() {
    auto* window = topWindow();
    const bool comic = global->guide.delay_play_music;  // is over when she begins
    if (comic || (window && window->z() > z())) window = nullptr;
    Node* panel = window ? window->main_node.get() : nullptr;
    const bool tall = stage::view().size.h > stage::view().size.w;  // then she looks over her words, otherwise she stands beside them
    const auto words = main_node->child("img_dialog"), she = main_node->child("img_half");
    const float size = panel ? in_window : 1;
    constexpr float apart = 36, ribbon = 25;
    const Node* node = panel ? meant() : nullptr;
    const Rect what = node && &Room::windowOf(node) == window ? node->worldBox() : Rect{};
    const bool rests = panel && !panel->running(ARRIVE_ACTION_TAG), covered = rests && !what.empty() && what.y < words_at_.y + words->size().h;
    words->setPosition(words_at_ + Point{0, covered && raised_ ? what.top() + apart - words_at_.y : 0});
    const float hidden = tall ? 85 : 0, floor = tall ? words->position().y + words->size().h + ribbon : she_at_.y;
    she->setPosition(she_at_.x, floor - hidden * size);
    she->setScale(size);
    if (!panel || raised_ || !(rests || panel->data<Raised>().now)) return;
    const Room room(*window, node);
    const Rect sheet{words_at_.x - words->size().w / 2, words_at_.y, words->size().w, words->size().h + ribbon};
    if (panel->data<Raised>().now || !room.free(sheet) || !room.free(she->box())) raise(*panel, room.all(), tall ? she->box().top() : sheet.top());
  }

  Ref<Node> words() { return main_node->child(line_.is_icon ? "dialog_guide" : "img_dialog"); }

  const Node* meant() {
    if (!node_ || !node_.get()->onStage()) node_ = Weak<Node>(global->guide.targetOf(step_).get());
    return node_.get();
  }
  // It may be one of the last in a list.
  static void bringIntoView(const Node& node) {
    for (const Node* item = &node; item->parent() && item->parent()->parent(); item = item->parent()) {
      auto* list = dynamic_cast<List*>(item->parent()->parent());
      const int at = list ? list->indexOf(*item) : -1;
      if (at < 0 || list->moving()) continue;
      const Rect all{0, 0, list->size().w, list->size().h}, box = item->box();
      const bool begins = all.holds(list->toLocal(item->parent()->toWorld({box.x + 1, box.top() - 1})));
      const bool ends = all.holds(list->toLocal(item->parent()->toWorld({box.right() - 1, box.y + 1})));
      if (!begins || !ends) list->showItem(size_t(at), 0.2f);
    }
  }

  void onTouchDialog() {
    if (said_ && !dialog_can_out_ && click_times_ < impatient) {
      ++click_times_;
      unschedule(calm_);
      calm_ = after(hurry, [this] { click_times_ = 0; });
      return;
    }
    if (said_) return over();
    said_ = true;
    if (!global->guide.delay_play_music) speak();
    if (line_.is_icon) return showDialogIcon();
    const auto text = main_node->child<Label>("img_dialog/text_content");
    setEven(*text, "<bb>" + std::string(line_.content_1));
    fitWords();
    text->setOpacity(0);
    text->run(wait(0.3f).then(fadeIn(0.5f)));
  }

  void over() {
    switch (step_.talk_end) {
      case 1: app.net.send<GET_INIT_MONEY>(); break;
      case 2:
        app.net.send<GET_INIT_EMPLOYEE>();
        global->guide.slg_GuideOver();
        break;
      case 3: app.net.send<GET_GUIDE_ITEM>([](auto& gift) { gift.set_id(1); }); break;
      case 4: app.net.send<GUIDE_PAY_SALARY>(); break;
      default: break;
    }
    if (!upward::isForceOver()) global->guide.addGuideMask();
    if (!step_.id) return remove();  // no lesson goes on after it
    stage::running()->after(0.01f, [] {
      if (global) global->guide.slg_nextStage();
    });
    remove();
  }

  void canGoOn(bool can) {
    dialog_can_out_ = can;
    main_node->child("img_dialog/next")->setVisible(can);
  }

  // One or two short lines, in a bubble as wide as the longer one; or whatever she has to say, in as many lines as it takes.
  void write(float longest, float least) {
    constexpr float aside = 64, rim = 48;
    const auto all = words(), bubble = all->child("dialog_bg");
    const auto parts = csv::texts(line_.content_1);
    const Ref<Label> lines[] = {bubble->child<Label>("txt1"), bubble->child<Label>("txt2")};
    float wide = 0;
    for (size_t i = 0; i < 2; ++i) {
      lines[i]->setVisible(i < parts.size());
      if (i >= parts.size()) continue;
      setEven(*lines[i], "<bb>" + std::string(parts[i]), parts.size() < 2 ? longest : 0);
      wide = std::max(wide, lines[i]->laid().size.w);
    }
    const Size size{std::max(200.f, wide + aside), parts.size() < 2 ? std::max(least, lines[0]->laid().size.h + rim) : all->size().h};
    all->setSize(size);
    bubble->setSize(size);
    bubble->setPosition(all->centre());
    all->child("face")->setPosition(-14, size.h - 20);
    const float turned = line_.is_turn ? -1 : 1;
    for (const auto& line : lines)
      line->setPosition(size.w / 2 - (wide - line->laid().size.w) / 2 * turned, parts.size() < 2 ? size.h / 2 : line->position().y);
  }

  // Its arrow shows towards what she speaks of.
  void showDialogIcon() {
    constexpr float longest = 400;
    const auto all = words(), bubble = all->child("dialog_bg");
    write(longest, all->size().h);
    const Size size = all->size();
    const float offset = float(line_.pos_point) * (line_.is_turn ? -1.f : 1.f);
    const auto below = bubble->child("arrow1"), beside = bubble->child("arrow2");
    const bool level = line_.point == 1 || line_.point == 2;
    below->setVisible(level);
    beside->setVisible(!level && line_.point);
    if (line_.point == 1) below->setScale(Point{1, -1});
    below->setPosition(size.w / 2 + offset, line_.point == 1 ? size.h + 4 : -4);
    const bool left = line_.point == 3 && !line_.is_turn;
    beside->setRotation(left ? 90 : -90);
    beside->setPosition(left ? -4 : size.w + 4, size.h / 2);
    if (!line_.finger_pos.empty())
      after(0.5f, [this] {
        add(finger_ = pointingFinger(line_.finger_move));
        arrange();
      });
    arrange();
    if (line_.pos_icon.empty()) every(1 / 60.f, [this] { besideNode(); });  // its window may still be on the way
    all->setScale(0.8f);
    all->run(scaleTo(1, 0.2f).ease(backOut));
  }

  // Beside what her step is about, which has a frame, with the arrow at it if that is near; without it, wherever there is room.
  void besideNode() {
    if (!frame_) add(frame_ = breathingFrame(), -1);
    const Node* node = meant();
    const Rect what = node ? node->worldBox() : Rect{};
    const auto* window = topWindow();
    Node* panel = window ? window->main_node.get() : nullptr;
    const bool there = !panel || !panel->running(ARRIVE_ACTION_TAG) || panel->data<Raised>().now;
    frame_->setVisible(node && there);
    main_node->setVisible(there);
    setVisible(!node || &Room::windowOf(node) == &Room::windowOf(nullptr));  // she waits until a celebration above it is over
    if (!there || !hasMoved(what)) return;
    if (node) bringIntoView(*node);
    surround(*frame_, what, node);
    if (raised_) return;
    const Room room(Room::windowOf(node), node);
    const Room::Place place = room.best(words()->size());
    if (panel && (place.hides || panel->data<Raised>().now)) return standBelow(*panel, room.all());
    words()->setPosition(place.at);
    pointTo(what, place);
  }

  // A second after a turn, too, all that comes into its window is there.
  bool hasMoved(const Rect& what) { return std::exchange(seen_at_, what) != what || now() - arranged_ <= 1; }

  // Where every place would hide something to read or to tap, the window makes room: it stands a little smaller, above her.
  void standBelow(Node& panel, const Rect& all) {
    constexpr float rim = 8, head = 42;
    const auto bubble = words();
    write(stage::view().size.w - 2 * (rim + Room::her_face.w) - 64, 0);
    const Size size = bubble->size();
    bubble->child("face")->setPosition(-14, size.h / 2);
    bubble->setPosition(stage::view().size.w / 2 + Room::her_face.w / 2, rim + std::max(head, size.h / 2));
    for (const char* arrow : {"arrow1", "arrow2"}) bubble->child("dialog_bg")->child(arrow)->setVisible(false);
    raise(panel, all, 2 * rim + std::max(2 * head, size.h));
  }
  void raise(Node& panel, const Rect& all, float room) {
    constexpr float least = 0.75f;
    auto& raised = panel.data<Raised>();
    const bool turned = std::exchange(raised.view, stage::view().size) != stage::view().size;
    if (!raised.now) raised.scale = panel.scale().y;
    if (!raised.now || turned) raised.home = panel.position();
    raised.now = true;
    const auto atHome = [&](float y) { return raised.home.y + (y - panel.position().y) * raised.scale / panel.scale().y; };
    const float low = atHome(all.y), high = atHome(all.top());
    const float small = std::clamp((high - room) / std::max(1.f, high - low), least, 1.f);
    const Point top{stage::view().centre().x, high};
    panel.stop(ARRIVE_ACTION_TAG);
    panel.run(scaleTo(raised.scale * small, 0.2f).with(moveTo(top + (raised.home - top) * small, 0.2f)).tagged(ARRIVE_ACTION_TAG));
    raised_ = Weak<Node>(&panel);
  }
  // Unless she goes on.
  static void sink(Node& panel) {
    const auto& raised = panel.data<Raised>();
    panel.run(wait(0.1f)
                  .then(call([&panel] { panel.data<Raised>().now = false; }))
                  .then(scaleTo(raised.scale, 0.2f).with(moveTo(raised.home, 0.2f)))
                  .tagged(ARRIVE_ACTION_TAG));
  }

  // One arrow stands above or below her bubble, the other one beside it.
  void pointTo(const Rect& what, const Room::Place& place) {
    using enum Room::Place::Side;
    const Point way = what.middle() - place.at;
    const auto side = place.side;
    const auto bubble = main_node->child("dialog_guide/dialog_bg"), upright = bubble->child("arrow1"), across = bubble->child("arrow2");
    const Size size = main_node->child("dialog_guide")->size();
    constexpr float corner = 30, apart = 4;
    const float half = size.w / 2, high = size.h / 2;
    across->setVisible(side == left || side == right);
    across->setRotation(side == left ? -90 : 90);
    across->setPosition(side == left ? size.w + apart : -apart, high + std::clamp(way.y, corner - high, high - corner));
    upright->setVisible(side == above || side == below);
    upright->setScale(Point{1, side == above ? 1.f : -1.f});
    upright->setPosition(half + std::clamp(way.x, corner - half, half - corner), side == above ? -apart : size.h + apart);
    constexpr float near = Room::her_arrow;
    for (const auto& arrow : {upright, across}) {
      const Point tip = place.at + arrow->position() - Point{half, high};
      if (!Rect{what.x - near, what.y - near, what.w + 2 * near, what.h + 2 * near}.holds(tip)) arrow->setVisible(false);
    }
  }

  const csv::GuideStage& step_;
  const csv::Dialog line_;
  Ref<Figure> sp_;
  Ref<Node> finger_;
  Ref<Sprite> frame_;  // around what she speaks of in a bubble
  Weak<Node> node_;    // what her step is about
  Rect seen_at_;       // there it was last
  double arranged_ = 0;
  Weak<Node> raised_;        // the window that makes room for her
  Point words_at_, she_at_;  // in person, where nothing is in the way
  bool dialog_can_out_ = false, said_ = false;
  int click_times_ = 0, calm_ = 0, sound_id_ = 0;
};

}  // namespace

// A line that isn't there must not hold the player up.
AT_START(dialog_layer) {
  guide_look.prepare = [](int first_voice) {
    helper::plist::addGuidePic();
    helper::music::loadGuideMusic(first_voice);
  };
  guide_look.forget = helper::music::clearGuideMusic;
  dialog_look = [](std::string_view content) -> Ref<Node> {
    static constexpr csv::GuideStage no_lesson{};
    csv::Dialog line{};
    line.content_1 = content;
    return make<DialogLayer>(no_lesson, line);
  };
  guide_look.speak = [] {
    if (!running()) return;
    if (const auto dialog = running()->find<DialogLayer>("DialogLayer")) dialog->speak();
  };
  guide_look.showDialog = [](const csv::GuideStage& step) {
    if (!running()) return;
    if (const auto line = csv::dialog(lineOf(step))) return running()->add(make<DialogLayer>(step, *line), app.config.game.ZORDER_LEVEL.DIALOG);
    printft("there is no line {}", step.dialog_id);
    running()->after(0.01f, [] {
      if (global) global->guide.slg_nextStage();
    });
  };
}
