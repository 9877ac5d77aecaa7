// Every window that registers itself opens for an old company, lying and standing, in both languages, and bears a child that plays with
// it. Whatever text it shows on the way fits its box. GTEST_TOTAL_SHARDS spreads them over several processes.
#include <fmt/format.h>

#include <functional>
#include <map>
#include <optional>
#include <random>
#include <set>

#include "app/config/lang.h"
#include "app/config/translation.h"
#include "app/global/company.h"
#include "app/global/doors.h"
#include "app/module/altar/doors.h"
#include "app/module/bar/doors.h"
#include "app/module/investors/doors.h"
#include "app/module/login/doors.h"
#include "app/module/main/doors.h"
#include "app/module/main/protest_doors.h"
#include "app/module/npc/doors.h"
#include "app/module/rank/doors.h"
#include "app/module/studio/build_doors.h"
#include "app/module/studio/making.h"
#include "app/module/studio/sale_doors.h"
#include "app/module/welfare/doors.h"
#include "app/module/worldmission/doors.h"
#include "app/net/command_table.h"
#include "app/net/commands/login.h"
#include "app/system/popup_layer.h"
#include "proto/game_cmd.pb.h"
#include "proto/task.pb.h"
#include "road/hub.h"
#include "road/legible.h"
#include "road/window_arguments.h"
#include "stage/edit.h"
#include "stage/fingers.h"
#include "tireless/lies.h"

using namespace stage;
using legible::measure;
using legible::pathOf;

namespace {

constexpr int taps = 12;

// Where each text has its letters, and each button its picture, and who else stands there. What a list or a frame cuts off isn't seen.
struct Seen {
  const Node* node;
  Rect box;
};
struct Sights {
  std::vector<Seen> texts, buttons, touched, arrows;
};
void gather(const Node& node, Rect seen, Sights& all) {
  if (!node.visible() || node.opacity() == 0) return;
  const auto placed = [&](Rect box) { return node.world().bounds(box); };
  if (node.clipping() || dynamic_cast<const List*>(&node)) seen = seen.common(placed({0, 0, node.size().w, node.size().h}));
  if (const auto* label = dynamic_cast<const Label*>(&node); label && label->text().find_first_not_of(' ') != std::string::npos) {
    const Size has = label->size(), takes{std::min(label->laid().size.w, has.w), std::min(label->laid().size.h, has.h)};
    const float left = label->align() == Align::left ? 0 : (has.w - takes.w) * (label->align() == Align::right ? 1 : 0.5f);
    const Rect box = seen.common(placed({left, (has.h - takes.h) / 2, takes.w, takes.h}));
    if (box.w > 0 && box.h > 0) all.texts.push_back({&node, box});
  }
  if (node.name() == "goes_on") all.arrows.push_back({&node, seen.common(node.children().front()->worldBox())});
  if (node.hasTouch() && node.touchable()) {
    const Rect whole = placed({0, 0, node.size().w, node.size().h}), box = seen.common(whole);
    if (dynamic_cast<const Button*>(&node)) all.buttons.push_back({&node, box});
    if (box == whole && !dynamic_cast<const List*>(&node)) all.touched.push_back({&node, box});
  }
  for (const auto& child : node.children()) gather(*child, seen, all);
}
bool onKnob(const Node& text) { return text.parent() && text.parent()->name() == "img_btn"; }  // which covers one side of a switch
template <class Test>
void findPairs(const std::vector<Seen>& all, const char* what, std::set<std::string>& wrong, Test test) {
  for (size_t i = 0; i < all.size(); ++i)
    for (size_t j = i + 1; j < all.size(); ++j)
      if (test(all[i].box, all[j].box, all[i].box.common(all[j].box)) && !onKnob(*all[j].node))
        wrong.insert(pathOf(*all[j].node) + what + pathOf(*all[i].node));
}
bool hears(const Node& node, Point at) {
  const Node* taker = touchedAt(at);
  while (taker && taker != &node) taker = taker->parent();
  return taker;
}
// A finger finds what it means: neither a neighbour nor a rim leaves less than this of what it hears.
void findTight(const std::vector<Seen>& all, std::set<std::string>& wrong) {
  constexpr float least = 60, large = 200, step = 2;
  for (const auto& one : all) {
    const Point middle = one.box.middle();
    if (std::min(one.box.w, one.box.h) > large || !hears(*one.node, middle)) continue;  // something lies over it
    const auto room = [&](Point way) {
      float far = 0;
      while (far < least && hears(*one.node, middle + way * (far + step))) far += step;
      return far;
    };
    const float across = room({-1, 0}) + room({1, 0}), up = room({0, -1}) + room({0, 1});
    if (std::min(across, up) < least) wrong.insert(fmt::format("{} hears fingers only on {} x {}", pathOf(*one.node), across, up));
  }
}
// A small button also hears around itself, but not where a picture stands: who taps that means the row or card below both.
void findHidden(const std::vector<Seen>& buttons, std::set<std::string>& wrong) {
  for (const auto& [button, box] : buttons) {
    const Node* below = button->parent();
    if (!below || !below->hasTouch() || !below->touchable()) continue;
    for (const auto& picture : below->children()) {
      if (picture.get() == button || !picture->visible() || picture->hasTouch() || !dynamic_cast<const Sprite*>(picture.get())) continue;
      const Rect seen = picture->worldBox();
      if (seen.common(box) == box) continue;  // it stands on it
      for (const Point part : {Point{-0.25f, -0.25f}, {-0.25f, 0.25f}, {0.25f, -0.25f}, {0.25f, 0.25f}})
        if (hears(*button, seen.middle() + Point{seen.w * part.x, seen.h * part.y})) wrong.insert(pathOf(*button) + " takes fingers from " + pathOf(*picture));
    }
  }
}
// That a list goes on is told by a whole arrow.
void findArrows(const Sights& all, std::set<std::string>& wrong) {
  constexpr float much = 6;
  for (const auto& [list, arrow] : all.arrows)
    if (arrow.h < list->children().front()->worldBox().h - much) wrong.insert(pathOf(*list) + " is cut");
}
// The pictures that fill the screen, and hide what is below them.
void gatherGrounds(const Node& node, std::set<std::string>& all) {
  if (!node.visible() || node.opacity() == 0) return;
  const Rect screen{0, 0, view().size.w, view().size.h}, seen = node.worldBox().common(screen);
  const auto* picture = dynamic_cast<const Sprite*>(&node);
  if (picture && picture->picture().ends_with(".jpg") && seen.w > screen.w - 1 && seen.h > screen.h - 1) all.insert(pathOf(node));
  for (const auto& child : node.children()) gatherGrounds(*child, all);
}
void findCollisions(const Node& scene, std::set<std::string>& wrong) {
  Sights all;
  gather(scene, {0, 0, view().size.w, view().size.h}, all);
  findArrows(all, wrong);
  findTight(all.touched, wrong);
  findHidden(all.buttons, wrong);
  findPairs(all.texts, " is written over ", wrong, [](Rect a, Rect b, Rect both) { return both.w > 6 && both.h > std::min(a.h, b.h) * 0.4f; });
  // One that lies wholly on another is part of it.
  findPairs(all.buttons, " takes fingers from ", wrong, [](Rect a, Rect b, Rect both) { return both.w > 6 && both.h > 6 && both != a && both != b; });
}

void gatherTexts(const Node& node, std::vector<std::pair<Ref<Label>, std::string>>& texts) {
  for (const auto& child : node.children()) {
    if (!child->visible() || child->opacity() == 0) continue;
    if (const Ref<Label> label(dynamic_cast<Label*>(child.get())); label && label->text().find_first_not_of(' ') != std::string::npos)
      texts.emplace_back(label, label->text());
    gatherTexts(*child, texts);
  }
}

// All that hears a finger, but for what closes the window.
void collect(const Node& node, std::vector<Ref<Node>>& found) {
  for (const auto& child : node.children()) {
    if (!child->visible() || child->name() == "mask" || child->name() == "btn_close") continue;
    const Point middle = child->worldCentre();
    if (child->hasTouch() && child->touchable() && Rect{0, 0, view().size.w, view().size.h}.holds(middle)) found.push_back(child);
    collect(*child, found);
  }
}

// Where everything stands that one sees, by its path.
struct Stand {
  Point at, scale;
  std::string text = {};
  int lines = 0;
  bool operator==(const Stand& other) const { return std::max(distance(at, other.at), distance(scale, other.scale) * 50) < 3 && lines == other.lines; }
};
using Stands = std::map<std::string, Stand>;
void gatherStands(const Node& node, const std::string& path, Stands& all) {
  std::map<std::string, int> names;
  for (const auto& child : node.children()) {
    if (!child->visible() || child->opacity() == 0) continue;
    const std::string whole = path + "/" + child->name() + "#" + std::to_string(++names[child->name()]);
    const Matrix& world = child->world();
    const Point origin = world({0, 0});
    const auto* label = dynamic_cast<const Label*>(child.get());
    all[whole] = {world(child->centre()),
                  {distance(world({1, 0}), origin), distance(world({0, 1}), origin)},
                  label ? label->text() : "",
                  label ? label->laid().lines : 0};
    if (!dynamic_cast<const Edit*>(child.get())) gatherStands(*child, whole, all);  // its line is laid out as it is drawn
  }
}

using Texts = std::map<std::string, std::string>;  // what one reads, by its path
std::string said(const Texts& texts, const std::string& place) {
  const auto found = texts.find(place);
  return found == texts.end() ? "" : found->second;
}

bool isWish(const Server::Request& request) { return request.cmd != GET_SERVER_TIME; }

class Windows : public Hub, public testing::WithParamInterface<std::string> {
 protected:
  void TearDown() override {
    onError = before_;
    speak("");
  }
  void play(double seconds) { server.play(seconds, 1 / 20.); }  // nobody looks: a third of the frames will do
  void press(Point at) {
    touch(Touch::began, 0, at);
    play(0.05);
    touch(Touch::ended, 0, at);
    play(0.6);  // past the guard of the buttons
  }
  Args arguments() {
    const auto told = windowArguments().find(GetParam());
    return told == windowArguments().end() ? Args{} : told->second(server.player(account_));
  }
  void enter(const char* account) {
    startBehindTheDoor();
    logInToStay(server, account_ = account);
  }
  struct Shape {
    int width, height;
    const char* name;
  };
  static constexpr Shape lying{960, 640, ""}, standing{640, 960, "_tall"}, long_lying{1564, 640, "_long"},
      long_standing{640, 1564, "_long_tall"};  // the longest of all phones
  // In each language and shape.
  void each(std::initializer_list<const char*> languages, const std::function<void(const std::string& name)>& look,
            std::initializer_list<Shape> shapes = {lying, standing}) {
    for (const char* language : languages) {
      speak(language);
      for (const Shape& shape : shapes) {
        stage::fit(shape.width, shape.height);
        look(GetParam() + shape.name + (*language ? "_en" : ""));
        if (HasFatalFailure()) return;
      }
    }
  }
  void glance(const std::string& name) {
    std::set<std::string> wrong;
    if (scene_ && running() == scene_.get()) {  // the phone has just been turned
      play(0.3);
      findCollisions(*scene_, wrong);
      picture(name + "_turned");
    }
    open(wrong);
    findCollisions(*scene_, wrong);
    findBare(wrong);
    picture(name);
    for (const auto& text : wrong) ADD_FAILURE() << name << " " << text;
  }
  // What fills the first screen fills a longer one. Standing, some pictures end in the dark below them.
  void findBare(std::set<std::string>& wrong) {
    if (!view().lying()) return;
    std::set<std::string> now;
    gatherGrounds(*scene_, now);
    if (!grounds_) grounds_ = now;
    for (const auto& ground : *grounds_)
      if (!now.contains(ground)) wrong.insert(ground + " leaves a part of the screen bare");
  }
  void open(std::set<std::string>& wrong) {
    int tries = 0;
    do {  // what was tapped before may only now lead somewhere else
      scene_ = make<Scene>();
      stage::enter(scene_);
      play(0.1);
      args_ = arguments();
      play(0.1);        // the client hears what has been made ready for it
      scene_->clear();  // and the player has read the news of it
      server.line().delay = late_;
      ASSERT_TRUE(openModule(GetParam(), args_));
      play(1.5);
    } while (running() != scene_.get() && ++tries < 5);
    measure(*scene_, wrong, false);
  }
  // What one reads in it when it opens for the same thing once more.
  Texts openAgain() {
    scene_ = make<Scene>();
    stage::enter(scene_);
    play(0.1);
    openModule(GetParam(), args_);
    play(1.5);
    return texts();
  }
  // What he reads while the answers are on their way, and reads otherwise when they are there. A wording of our own may say that much.
  void findMadeUp(std::set<std::string>& wrong) {
    std::set<std::string> wordings;
    lang::each([&](const std::string&, const std::string& text) {
      if (text.find('$') == text.npos) wordings.insert(plain(text));
    });
    late_ = 2;
    server.heard.clear();
    open(wrong);
    if (std::ranges::none_of(server.heard, isWish)) return;
    std::vector<std::pair<Ref<Label>, std::string>> told;
    gatherTexts(*running(), told);
    play(late_);
    for (const auto& [label, text] : told)
      if (label->text() != text && !wordings.contains(text)) wrong.insert(pathOf(*label) + " said " + text + " before it knew " + label->text());
  }
  static Stands stands() {
    Stands all;
    gatherStands(*running(), "", all);
    return all;
  }
  static Texts texts() {
    Texts all;
    for (const auto& [path, stand] : stands())
      if (!stand.text.empty()) all[path] = stand.text;
    return all;
  }
  // Whatever moves by itself doesn't count.
  Stands still() {
    Stands before = stands();
    for (const double pause : {0.7, 1.6}) {
      play(pause);
      const Stands now = stands();
      std::erase_if(before, [&](const auto& one) { return !now.contains(one.first) || !(now.at(one.first) == one.second); });
    }
    return before;
  }
  static std::string where(const Stand& stand) {
    return fmt::format("{:.0f}, {:.0f} x {:.2f} in {} lines", stand.at.x, stand.at.y, stand.scale.x, stand.lines);
  }
  void turnOnce(const Shape& shape, const Stands& opened) {
    stage::fit(shape.width, shape.height);
    play(0.7);
    if (running() != scene_.get()) return;
    for (const auto& [path, stand] : still())
      if (const auto found = opened.find(path); found != opened.end() && found->second.text == stand.text && !(found->second == stand))
        ADD_FAILURE() << GetParam() << shape.name << " " << path << " stands at " << where(stand) << " after a turn, and else at " << where(found->second);
  }
  void turnTwice(const Shape& shape) {
    const Stands before = still();
    stage::fit(shape.height, shape.width);
    play(0.7);
    stage::fit(shape.width, shape.height);
    play(0.7);
    if (running() != scene_.get()) return;  // it has led on by itself
    const Stands after = stands();
    for (const auto& [path, stand] : before) {
      const auto found = after.find(path);
      if (found == after.end())
        ADD_FAILURE() << GetParam() << shape.name << " " << path << " is gone";
      else if (const Point now = found->second.at; !(found->second == stand))
        ADD_FAILURE() << GetParam() << shape.name << " " << path
                      << fmt::format(" stood at {:.0f}, {:.0f}, and stands at {:.0f}, {:.0f}", stand.at.x, stand.at.y, now.x, now.y);
    }
  }
  void look(const std::string& name) {
    std::set<std::string> wrong;
    open(wrong);
    picture(name);
    std::string tapped;
    std::mt19937 chance(7);
    for (int i = 0; i < taps && !HasFatalFailure(); ++i) {
      std::vector<Ref<Node>> buttons;
      if (running() == scene_.get()) collect(*scene_, buttons);
      if (buttons.empty()) {  // it has closed, or led somewhere else
        open(wrong);
        tapped.clear();
        continue;
      }
      const Node& button = *buttons[chance() % buttons.size()];
      tapped += " " + button.name();
      SCOPED_TRACE(name + " after" + tapped);
      press(button.worldCentre());
      if (running() == scene_.get()) measure(*scene_, wrong, true);
    }
    for (const auto& text : wrong) ADD_FAILURE() << name << text;
  }
  // Opens it whenever it has gone. `also` happens before each tap.
  void playAtRandom(std::mt19937& chance, const std::function<void()>& also) {
    for (int i = 0; i < taps; ++i) {
      std::vector<Ref<Node>> buttons;
      if (i && running() == scene_.get()) collect(*scene_, buttons);
      if (buttons.empty()) {
        scene_ = make<Scene>();
        stage::enter(scene_);
        openModule(GetParam(), arguments());
        play(1.5);
        continue;
      }
      also();
      const auto button = buttons[chance() % buttons.size()];
      press(button->worldCentre());
    }
  }

 private:
  const char* account_ = "";
  double late_ = 0;  // seconds until the window hears anything
  Ref<Scene> scene_;
  Args args_;                                     // what it was opened with
  std::optional<std::set<std::string>> grounds_;  // of the first shape
  decltype(onError) before_ = std::exchange(onError, [](const char* where, const std::exception& error) { ADD_FAILURE() << where << ": " << error.what(); });
};

// What the server says in its own words is English from its first one on.
struct English {
  English() {
    lang::load(app.config.game.USE_LANG = "en");
    csv::load();
  }
};
class WorstWindows : English, public Windows {};
class NewWindows : English, public Windows {};
class TopWindows : English, public Windows {};
class StillWindows : public Windows {};
class TurnedWindows : English, public Windows {};

// Buttons that ask the server for something, while it is in trouble.
class TroubledWindows : public Windows {
 protected:
  static bool isOff(const Button& button) { return button.onStage() && !(button.enabled() && button.touchable()); }
  void tell(const std::string& what) { wrong_.insert(what); }

  void refuseAll() {
    for (const auto& row : commandTable()) server.refuse_next[row.command] = {"现在不行", 1};
  }

  // Each once, with `trouble` made before. `look` hears which one it was, and what it asked for. How many asked for something.
  int pressEach(const std::function<void()>& trouble, const std::function<void(const Ref<Button>& button, const std::string& what)>& look) {
    std::set<std::string> pressed, ignored;
    int asked = 0;
    server.tell("count sale_num 20");  // a task is done: there is something to ask for
    open(ignored);
    for (int again = 0; asked < most_asked && again < most_openings && !HasFatalFailure();) {
      std::vector<Ref<Node>> buttons;
      collect(*running(), buttons);
      std::erase_if(buttons, [&](const Ref<Node>& node) { return !dynamic_cast<Button*>(node.get()) || pressed.contains(pathOf(*node)); });
      if (buttons.empty()) {
        if (pressed.empty()) break;
        const size_t before = pressed.size();
        if (before == std::exchange(seen_, before)) break;  // nothing new in a fresh window
        ++again;
        open(ignored);
        continue;
      }
      const auto button = Ref<Button>(static_cast<Button*>(buttons.front().get()));
      std::string what = pathOf(*button);
      pressed.insert(what);
      helper::pop::clear();
      server.heard.clear();
      trouble();
      press(button->worldCentre());
      std::string wishes;
      for (const auto& request : server.heard)
        if (isWish(request)) wishes += " " + GameCmd_Name(GameCmd(request.cmd));
      if (!wishes.empty()) {
        ++asked;
        look(button, what + " with" + wishes);
      }
      server.refuse_next.clear();
      server.lose_next.clear();
      server.line().cut_after = -1;
    }
    for (const auto& text : wrong_) ADD_FAILURE() << GetParam() << " " << text;
    return asked;
  }

  static Ref<Node> topWindow() {
    const auto& all = running()->children();
    const auto window = std::find_if(all.rbegin(), all.rend(), [](const auto& node) { return dynamic_cast<PopupLayer*>(node.get()) && node->visible(); });
    return window == all.rend() ? Ref<Node>() : *window;
  }
  // By the cross, beside it, or by whatever else can be pressed. Empty: he got out; else the window that held him.
  std::string leave(const std::function<void()>& trouble) {
    for (size_t tries = 0;; ++tries) {
      const auto window = topWindow();
      if (!window) return "";
      if (tries == most_tries) return pathOf(*window);
      std::vector<Ref<Node>> ways;
      collect(*window, ways);
      const auto cross = window->seek("btn_close");
      if (tries % 3 == 0 && cross) ways = {cross};
      const bool beside = ways.empty() || tries % 3 == 2 || (tries % 3 == 0 && !cross);
      const auto& way = beside ? window : ways[ways.size() - 1 - tries / 3 % ways.size()];
      trouble();
      press(beside ? Point{view().size.w - 3, 3} : way->worldCentre());
      play(1);
    }
  }

  static constexpr size_t most_buttons = 12;
  // In the uppermost window, and under no other.
  static std::vector<Ref<Node>> buttons() {
    std::vector<Ref<Node>> all;
    if (const auto window = topWindow()) collect(*window, all);
    std::erase_if(all, [](const auto& node) { return !dynamic_cast<Button*>(node.get()) || !hears(*node, node->worldCentre()); });
    return all;
  }
  // With the button at this place, and whatever window then wants to know whether he means it. What it was; empty: nothing was asked for.
  std::string ask(size_t at) {
    for (int windows = 0; windows < 3 && at < buttons().size(); ++windows) {
      const auto button = buttons()[at], window = topWindow();
      const std::string what = pathOf(*button);
      server.heard.clear();
      press(button->worldCentre());
      if (std::ranges::any_of(server.heard, isWish)) return what;
      if (topWindow() == window || buttons().empty()) break;
      at = buttons().size() - 1;
    }
    return "";
  }

 private:
  static constexpr int most_asked = 6, most_openings = 6;
  static constexpr size_t most_tries = 40;  // a road show is watched to its end, and luck may draw it out to half a minute
  size_t seen_ = 0;
  std::set<std::string> wrong_;
};

class RenewedWindows : public TroubledWindows {};

constexpr const char* nobody_asked = "no button of it asked the server for anything";
class AnyWindows : public TroubledWindows {};

// What a visitor wants. By then he may have been sent away.
LogicMsg_pb::MissionInfo order(Player& me) {
  static const auto first = *me.row<LogicMsg_pb::MissionInfoList>(&LogicMsg_pb::MissionInfo::mission_type, 1, "nobody has come");
  return first;
}
OPENED_WITH(doors::visitorsOrder.path, [](Player& me) { return Args{"chef_half", order(me)}; });

}  // namespace

TEST_P(Windows, OpenAndBearPlaying) {
  enter("oldann");
  each({"", "en"}, [this](const std::string& name) { look(name); });
}

TEST_P(Windows, MakeNothingUpBeforeTheServerAnswers) {
  enter("oldann");
  std::set<std::string> wrong;
  findMadeUp(wrong);
  for (const auto& text : wrong) ADD_FAILURE() << GetParam() << " " << text;
}

TEST_P(StillWindows, StandAfterTwoTurnsAsTheyStoodBefore) {
  enter("oldann");
  std::set<std::string> ignored;
  for (const Shape& shape : {lying, standing}) {
    stage::fit(shape.width, shape.height);
    open(ignored);
    turnTwice(shape);
  }
}

TEST_P(TurnedWindows, StandAsIfTheyHadOpenedSo) {
  enter("oldann");
  std::set<std::string> ignored;
  for (const Shape& shape : {lying, standing}) {
    stage::fit(shape.width, shape.height);
    open(ignored);
    const Stands opened = still();
    stage::fit(shape.height, shape.width);
    open(ignored);
    turnOnce(shape, opened);
  }
}

// Whatever the server says, when it is asked and when it isn't. Other nonsense with --gtest_random_seed=N.
TEST_P(Windows, BearNonsense) {
  RecordProperty("missing", "expected");
  enter("oldann");
  std::mt19937 chance{unsigned(GTEST_FLAG_GET(random_seed))};
  Liar liar(chance, 2);
  for (const char* language : {"", "en"}) {
    speak(language);
    server.twist = [&](int command, std::string_view body) { return liar.tell(command, body); };
    playAtRandom(chance, [&] {
      const auto word = liar.unasked();
      server.player("oldann").say(word.command, word.body);
    });
    server.twist = {};
  }
}

// The longest names, sums of nine digits, and more of everything than a window has room for. English takes the most of it.
TEST_P(WorstWindows, HoldTheMostThatThereIs) {
  enter("worstann");
  each({"en"}, [this](const std::string& name) { glance(name + "_worst"); }, {lying, standing, long_lying, long_standing});
}

TEST_P(NewWindows, HaveAWordForANewCompany) {
  enter("ann");
  each({"en"}, [this](const std::string& name) { glance(name + "_new"); });
}

// Nothing of it can grow any more: there is no next level, no next price, no further row of any table.
TEST_P(TopWindows, HaveAWordForACompanyThatHasGotEverywhere) {
  enter("topann");
  each({"en"}, [this](const std::string& name) { glance(name + "_top"); });
}

// The player reads why, and can go on: nothing waits for an answer that has come, and no button stays grey.
TEST_P(TroubledWindows, GoOnAfterARefusal) {
  enter("oldann");
  const int asked = pressEach([this] { refuseAll(); },
                              [this](const Ref<Button>& button, const std::string& what) {
                                play(0.4);
                                if (toast().empty()) tell(what + " doesn't say why it failed");
                                play(1.6);  // some buttons celebrate for so long
                                if (running()->find("_waiting_")) tell(what + " goes on waiting");
                                if (isOff(*button)) tell(what + " stays off");
                              });
  EXPECT_GT(asked, 0) << nobody_asked;
}

// An answer that is lost: a second tap asks for nothing more, a sign says that something is on its way, and in the end all is as before.
TEST_P(TroubledWindows, GoOnWithoutAnAnswer) {
  enter("oldann");
  const int asked = pressEach(
      [this] {
        for (const auto& row : commandTable())
          if (row.command != GET_SERVER_TIME) server.lose_next.insert(row.command);
      },
      [this](const Ref<Button>& button, const std::string& what) {
        const auto asked = server.heard.size();
        press(button->worldCentre());
        if (std::ranges::count_if(server.heard, isWish) > ptrdiff_t(asked)) tell(what + " asks again at a second tap");
        play(2);
        if (button->onStage() && !running()->find("_waiting_")) tell(what + " shows no sign of waiting");
        play(13);
        if (running()->find("_waiting_")) tell(what + " waits for ever");
        if (isOff(*button)) tell(what + " stays off");
        if (!shows("btn_close")) return;
        const auto cross = node("btn_close");
        if (const auto hindered = hindrance(*cross, cross->worldCentre()); !hindered.empty()) tell("after " + what + " the way out " + hindered);
      });
  EXPECT_GT(asked, 0) << nobody_asked;
}

// The answer has come, and the list that shows what it has changed is on its way: what still stands there is no longer so.
TEST_P(RenewedWindows, TakeNoTapBeforeTheirListIsNew) {
  enter("oldann");
  server.tell("box 1");
  server.tell("friends 4");
  const auto wishes = [this] { return std::ranges::count_if(server.heard, isWish); };
  int renewed = 0;
  pressEach([this] { server.line().delay = 0.9; },
            [&](const Ref<Button>& button, const std::string& what) {
              const auto ordered = wishes();
              play(0.4);
              const auto asked = wishes();
              if (asked > ordered) {
                ++renewed;
                const auto window = topWindow();
                press(button->worldCentre());
                if (wishes() > asked || topWindow() != window) tell(what + " takes another tap");
              }
              play(2);
            });
  EXPECT_GT(renewed, 0);
}

TEST_P(AnyWindows, ShowTheEndsOfTheirListsAfterATurnAsBefore) {
  enter("oldann");
  std::set<std::string> ignored;
  open(ignored);
  const auto window = topWindow();
  if (!window) return;
  play(4);  // the last rows may still be on their way
  std::vector<Ref<List>> lists;
  const std::function<void(Node&)> search = [&](Node& node) {
    if (auto* list = dynamic_cast<List*>(&node)) lists.emplace_back(list);
    for (const auto& child : node.children())
      if (child->visible()) search(*child);
  };
  search(*window);
  for (const auto& list : lists) list->jumpTo(100);
  std::erase_if(lists, [](const auto& list) { return !list->percent(); });
  for (const Shape& shape : {standing, lying}) {
    stage::fit(shape.width, shape.height);
    play(1);
    for (const auto& list : lists) {
      const Size all = list->inner().size(), seen = list->size();
      EXPECT_TRUE(!list->onStage() || list->percent() == 100 || all == seen) << list->name() << " shows " << list->percent();
    }
  }
}

// The server grants nothing any more, or has read the request as the link breaks: the player gets out all the same.
TEST_P(AnyWindows, CanBeLeftInTrouble) {
  enter("oldann");
  pressEach([this] { refuseAll(); },
            [this](const Ref<Button>&, const std::string& what) {
              if (const auto held = leave([this] { refuseAll(); }); !held.empty()) tell("holds him in " + held + " after a refused " + what);
            });
  pressEach([this] { server.tell("cut 5"); },
            [this](const Ref<Button>&, const std::string& what) {
              server.play(12, 0.25);  // by then the link is back, and nobody waits any longer
              if (const auto held = leave([] {}); !held.empty()) tell("holds him in " + held + " after a lost " + what);
            });
  pressEach([this] { server.line().delay = 2; },
            [this](const Ref<Button>&, const std::string& what) {
              if (const auto held = leave([] {}); !held.empty()) tell("holds him in " + held + " before the answer to " + what);
              play(1.5);
              server.line().delay = 0;
              play(2);  // until all that was late is there
              if (const auto held = topWindow()) tell("opens " + pathOf(*held) + " after he has left, for " + what);
            });
}

// The server has done what it was asked for, but the link breaks before it can say so. Where a number then stands as it was, the next tap
// pays another price.
TEST_P(AnyWindows, TellTheTrueNumbersAfterALostAnswer) {
  enter("oldann");
  for (const int item : {MONEY, POINT}) server.player("oldann").give(item, 1'000'000);
  std::set<std::string> ignored, wrong;
  for (size_t i = 0; i < most_buttons; ++i) {
    open(ignored);
    if (i >= buttons().size()) break;
    const Texts before = texts();
    server.line().delay = 5;
    const std::string what = ask(i);
    server.line().drop();
    server.line().delay = 0;
    play(8);  // by then the link is back
    if (what.empty()) continue;
    const Texts after = texts(), anew = openAgain(), again = openAgain();  // some of it is another each time
    for (const auto& [place, text] : anew)
      if (const std::string old = said(after, place);
          !old.empty() && old != text && old == said(before, place) && text == said(again, place) && text.find_first_of("0123456789") != text.npos)
        wrong.insert(place + " still says " + old + " instead of " + text + " after " + what);
  }
  for (const auto& text : wrong) ADD_FAILURE() << text;
}

namespace {

using Names = std::vector<std::string>;
Names names(const std::function<bool(const std::string& path)>& wanted) {
  Names names;
  for (const auto& [path, make] : Registry<PopupLayer>::all())
    if (wanted(path)) names.push_back(path);
  return names;
}
std::string shortened(const testing::TestParamInfo<std::string>& info) {
  std::string name = info.param;
  std::ranges::replace(name, '.', '_');
  return name.substr(name.find("module_") == name.npos ? 0 : name.find("module_") + 7);
}

}  // namespace

INSTANTIATE_TEST_SUITE_P(All, Windows, testing::ValuesIn(names([](auto&) { return true; })), shortened);
INSTANTIATE_TEST_SUITE_P(All, WorstWindows, testing::ValuesIn(names([](auto&) { return true; })), shortened);
INSTANTIATE_TEST_SUITE_P(All, NewWindows, testing::ValuesIn(names([](auto& path) { return !windowArguments().contains(path); })), shortened);
// Nothing leads to another counter when there is none.
INSTANTIATE_TEST_SUITE_P(All, TopWindows, testing::ValuesIn(names([](auto& path) { return path != doors::saleLock.path; })), shortened);
// A company must have a founder and a name.
INSTANTIATE_TEST_SUITE_P(All, AnyWindows,
                         testing::ValuesIn(names([](auto& path) { return path != doors::chooseFounder.path && path != doors::nameCompany.path; })), shortened);
// The others play something.
static bool rests(const std::string& path) { return path != doors::altar.path && path != doors::investorFight.path && path != doors::newCard.path; }
INSTANTIATE_TEST_SUITE_P(All, StillWindows, testing::ValuesIn(names(rests)), shortened);
// The rankings have led to the player's own place, wherever that was.
INSTANTIATE_TEST_SUITE_P(All, TurnedWindows, testing::ValuesIn(names([](auto& path) { return rests(path) && path != doors::rankings.path; })), shortened);
// Those that wait in a way of their own. It is worth a walk over all windows whenever links or spinners change.
INSTANTIATE_TEST_SUITE_P(All, TroubledWindows,
                         testing::Values(doors::friends.path, doors::buyCoins.path, doors::mainBuildLayer.path, doors::nameCompany.path,
                                         doors::playerTrouble.path, doors::saleLayer.path, doors::saleLock.path, doors::studioBuildLevel.path,
                                         doors::studioWorkChallengeDetail.path, doors::missions.path, doors::signIn.path),
                         shortened);
INSTANTIATE_TEST_SUITE_P(All, RenewedWindows,
                         testing::Values(doors::boxes.path, doors::friends.path, doors::graceAchieve.path, doors::taskStages.path, doors::worldMission.path),
                         shortened);
