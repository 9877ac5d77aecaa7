// A game in seven seconds: the contest names subject, type and platform, the player brings the people, and the judges their score.
#include <algorithm>
#include <array>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/game_type.h"
#include "app/csv/tables/pass_detail_4.h"
#include "app/csv/tables/pass_dialog.h"
#include "app/global/windows.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "app/helper/layout.h"
#include "app/helper/math.h"
#include "app/helper/music.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/module/gamecontest/contest_stage.h"
#include "app/module/gamecontest/listeners.h"
#include "app/module/gamecontest/stage_team.h"
#include "app/net/commands/gamecontest.h"
#include "app/system/node_ext.h"
#include "stage/list.h"
#include "stage/one_of.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

// Takes a game from its picked makers to its score. The makers and their points are gathered in
// leads_ and points_, either by default or in the team's window, and start sends them. Once
// started, one chain of actions on desk_ fills the bar, rolls the score and calls judge, which
// shows stars, review and game before the stage is over. When the result is tapped, finish tells
// the server, and the window leaves once it has been heard.
constexpr size_t parts = 6, stars = 3;
constexpr float counting = 1.5f;  // seconds, until the score stands

// What the judges say of such a game.
std::string_view reviewOf(int score) {
  // Every fitting row is gathered before one is drawn, so several may share a range. Where none
  // fits the answer is empty, and judge then leaves the bubble alone.
  std::vector<std::string_view> lines;
  for (const auto& row : csv::pass_dialog) {
    if (row.type != ConfigMsg_pb::PASS_TYPE_DEVELOP) continue;
    const auto grades = csv::numbers(row.grade);
    // Both ends of a range count: 60 and 79 take in 60 as well as 79. A score of 100 wants a row
    // whose grade is just 100, so a range that ends there does not match.
    const bool fits = score == 100 ? row.grade == "100" : grades.size() == 2 && grades[0] <= score && score <= grades[1];
    if (fits) lines.push_back(row.doc);
  }
  return lines.empty() ? "" : oneOf(lines);
}

template <class Values>
std::string joined(const Values& values) {
  // Zeros are written too, so each value keeps its place: 3, 0 and 5 become 3,0,5.
  std::string all;
  for (const auto value : values) all += (all.empty() ? "" : ",") + std::to_string(value);
  return all;
}

class GameCarnival final : public ContestStage {
 public:
  explicit GameCarnival(const StageCall& call)
      : ContestStage("gamecontest/GameCarnival", call,
                     {.failed = "PASS_GAME_FAILED1", .group = 3, .burst = 0.2f, .by_stars = true, .stays = true, .over = "img_bg/room"}) {
    window_->child<Label>("title")->setText(row_->name);
    window_->child<Label>("sub_bg/sub")->setText(LANG("PASS_GAME_SUB") + std::string(csv::game_subject(detail_->game_subject)->name));
    window_->child<Label>("sub_bg/type")->setText(LANG("PASS_GAME_TYPE") + std::string(csv::game_type(detail_->game_type)->name));
    window_->child<Label>("type_bg/scope")->setText(LANG("PASS_GAME_SCOPE") + LANG("SCOPE_NAME_", int(detail_->scope)));
    const auto game = helper::logic::getGameIconUnknew(0, int(detail_->game_type), int(detail_->game_subject), int(detail_->scope));
    game->setOpacity(120);  // it's still to be made
    helper::layout::addChildCenter(*window_->child("game_item"), game);
    for (size_t i = 0; i < stars; ++i) star(i)->child<Label>("percent")->setText(std::to_string(marks_[i]));
    setRich(*begin_->child<Label>("need"), "<*1>" + helper::mystring::grouped(detail_->cost));
    // The fields are read at the tap, so a share set in the team's window counts.
    begin_->onTouch(app.commClickHandler([this] { start(leads_, points_); }));
    edit_->onTouch(app.commClickHandler([this] { share(); }));
    for (const auto& button : {begin_, edit_}) gray(*button, call_.picked.empty());
    // By default the first six picked lead a part each; with two people the other four ids stay 0.
    for (size_t i = 0; i < std::min(parts, call_.picked.size()); ++i) leads_[i] = call_.picked[i].id();
    const auto seats = desk_->child<List>("employee_panel");
    seats->setTemplate(window_->child("employee_item"));
    for (size_t i = 0; i < size_t(detail_->pose_num); ++i) seat(*seats->append(), i);
  }

 private:
  // ---- Who makes it ----

  void seat(Node& place, size_t at) {
    place.setVisible(true);
    place.setName("employee" + std::to_string(at + 1));
    place.onTouch(app.tintClickHandler(
        [this] { running() ? helper::pop::message(LANG("PASS_GAME_IN_YAN")) : pickStaff(doors::makingStage, size_t(detail_->pose_num)); }));
    if (at >= call_.picked.size()) return;
    place.child("add")->setVisible(false);
    const auto card = helper::component::createStaffIcon(call_.picked[at].id(), {.scale = place.size().h / 208});
    card->setPosition(place.centre());
    place.add(card);
    const auto figure = figureOf(call_.picked[at]);
    window_->child("room/stand_" + std::to_string(at + 1))->add(figure);
    team_.push_back(figure);
  }
  void share() {
    if (call_.picked.empty()) return helper::pop::message(LANG("PASS_STAFF_ONE"));
    // Both callbacks hold this layer: keep stores the share for the next opening and for begin_,
    // while go starts at once from the team's window.
    const auto keep = [this](const std::vector<int64_t>& leads, const std::vector<int>& points) {
      leads_ = leads;
      points_ = points;
    };
    const auto go = [this](const std::vector<int64_t>& leads, const std::vector<int>& points) { start(leads, points); };
    sharing_ = Weak<PopupLayer>(openWindow(doors::stageTeam.back({.call = call_, .points = points_, .chosen = keep, .begin = go})));
  }
  void start(const std::vector<int64_t>& leads, const std::vector<int>& points) {
    if (call_.picked.empty()) return helper::pop::message(LANG("PASS_STAFF_ONE"));
    constexpr int dialog = 6;  // above the team's window
    // Holds references to the arguments, so it is good only until start returns.
    const auto fill = [&](PassStartReq& request) {
      request.set_str_employees(joined(leads));
      request.set_str_dev_points(joined(points));
    };
    begin(detail_->cost, fill, dialog);
  }

  // ---- Seven seconds ----

  void started(const PassDetailInfo& play) override {
    for (const auto& button : {edit_, begin_}) button->setVisible(false);
    for (const char* name : {"percent_name", "percent", "progress_bg"}) desk_->child(name)->setVisible(true);
    rush(true);
    // The score is copied here and the whole answer below, as the reference may be gone when these
    // actions run.
    const auto count = [this, score = play.score()] {
      rush(false);
      helper::music::playSound("game_finished");
      helper::action::rollNumMark(*window_->child("score_num"), 0, score, {.time = counting, .rich = true});
    };
    // With a time of 7, the bar fills for 7 seconds, the score rolls for 1.5, and judge comes at
    // 8.5.
    desk_->run(tween(float(detail_->time), showProgress).then(call(count)).then(wait(counting)).then(call([this, play] { judge(play); })));
  }
  static void showProgress(Node& desk, float part) {
    // Cut, not rounded, so 100 shows only at the very end.
    const int percent = int(part * 100);
    desk.child<Bar>("progress_bg/progress")->setPercent(float(percent));
    desk.child<Label>("percent")->setText(std::to_string(percent) + "%");
  }

  void rush(bool on) {
    for (const auto& one : team_) one->play(on ? "front_work" : "front_cheer");
    // The old timer and sound go first in either case, so switching on twice leaves no second pair
    // running.
    unschedule(ideas_);
    helper::music::stopSound(noise_);
    if (!on) return;
    ideas_ = every(0.3f, [this] { haveIdea(); });
    noise_ = helper::music::playSound("staff_frenzy", true);
  }
  void onExit() override {
    // Leaving in the middle of the rush skips rush(false), so the sound is stopped here.
    helper::music::stopSound(noise_);
    if (auto* team = sharing_.get()) team->removePopSelf();  // what is tapped there is told to this window
  }

  // What they think of flies from the table into the game.
  void haveIdea() {
    constexpr std::array pictures{"#ui/book", "#ui/paint", "#ui/note", "#ui/bulb", "#ui/target", "#ui/chip"};
    const auto room = window_->child("room"), box = window_->child("game_item");
    // parts doubles as the number of pictures: with 6 the index runs to 5, and at throws if parts
    // ever outgrows the list.
    const auto idea = make<Sprite>(pictures.at(size_t(random(0, int(parts) - 1))));
    const Point from = window_->toLocal(room->worldCentre()) + Point{float(random(-110, 110)), float(random(-40, 50))};
    // An offset, not a place, since curveBy moves relative to the start. With a way of 200, -50
    // the curve bends by 40, 90 and 140, 40, so it rises before it falls into the game.
    const Point way = box->position() - from;
    idea->setPosition(from);
    idea->setScale(0);
    idea->run(scaleTo(0.9f, 0.15f)
                  .ease(backOut)
                  .then(curveBy({way.x * 0.2f, 90}, {way.x * 0.7f, way.y + 90}, way, 0.5f).with(scaleTo(0.5f, 0.5f)))
                  .then(call([&box = *box] {
                    box.setScale(1.12f);
                    box.run(scaleTo(1, 0.15f));
                    helper::music::playSound("idea");
                  }))
                  .then(removeSelf()));
    window_->add(idea, 20);
  }

  void judge(const PassDetailInfo& play) {
    const auto bar = window_->child<Bar>("star_progress/progress");
    // The three marks set the bar's scale, and a score past the last one stays at 100.
    helper::action::changePercent(*bar, bar->percent(),
                                  float(std::min(100.0, helper::math::getPercent(double(marks_[0]), double(marks_[1]), double(marks_[2]), play.score()))));
    // Marks of 40, 60 and 80 with a score of 65 light two stars.
    for (size_t i = 0; i < stars; ++i)
      if (play.score() >= marks_[i]) star(i)->setPicture("#GameContest/img_star_light");
    if (const auto line = reviewOf(play.score()); !line.empty()) {
      const auto list = window_->child<List>("bg2/list");
      window_->child("bg2/bubble")->setVisible(true);
      list->append(make<RichText>(line, RichLook{.font = 20, .color = COLOR_INK, .line = 24, .width = list->size().w}));
    }
    showGame(play.item_id());
    // Comes last, so that stars, review and game are in place before the stage ends.
    over();
  }
  void showGame(int64_t item) {
    const auto place = window_->child("game_item");
    // Takes out the faint icon of the game that was still to be made.
    place->clear();
    const auto game = helper::component::createItemIcon(item);
    game->setName("game_item_new");
    game->setPosition(place->centre());
    place->add(game);
    helper::action::scalePop(*game);
  }

  // ---- What came of it: the server hears that the player has seen it ----

  void resultTapped() override {
    // Removed before finish, so the same result cannot be tapped twice.
    child("result")->remove();
    finish();
  }
  void finished(bool heard) override {
    if (heard) leave();
  }

  Ref<Sprite> star(size_t at) { return window_->child<Sprite>("star_progress/star" + std::to_string(at + 1)); }

  const csv::Row<csv::PassDetail4> detail_ = csv::pass_detail_4(row_->detail_id);
  const std::array<int64_t, stars> marks_{detail_->star1, detail_->star2, detail_->star3};
  const Ref<Node> window_ = main_node->child("img_bg"), desk_ = window_->child("bg1");
  const Ref<Button> edit_ = desk_->child<Button>("btn1"), begin_ = desk_->child<Button>("btn2");
  std::vector<Ref<Figure>> team_;
  // Weak, so the handle keeps no closed window alive and yields null once it is gone.
  Weak<PopupLayer> sharing_;  // the team's window
  int ideas_ = 0, noise_ = 0;
  // Parentheses matter: this is six zeros, where braces would make one element of 6.
  std::vector<int64_t> leads_ = std::vector<int64_t>(parts);  // of each part of the work
  std::vector<int> points_ = std::vector<int>(parts);
};
WINDOW(doors::makingStage, GameCarnival);

}  // namespace
