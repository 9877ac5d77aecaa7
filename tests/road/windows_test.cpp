// Every window that registers itself opens for an old company, lying and standing, in both languages, and bears a child that plays with
// it. Whatever text it shows on the way fits its box. GTEST_TOTAL_SHARDS spreads them over several processes.
#include <array>
#include <functional>
#include <random>
#include <set>

#include "app/config/lang.h"
#include "app/global/company.h"
#include "app/net/command_table.h"
#include "app/system/popup_layer.h"
#include "proto/task.pb.h"
#include "road/hub.h"
#include "road/legible.h"
#include "road/window_arguments.h"

using namespace stage;
using legible::measure;
using legible::pathOf;

namespace {

constexpr int taps = 12, refusals = 8;

// Where the letters of each text stand, and who else stands there. What a list or a frame cuts off isn't seen.
struct Written {
  const Node* node;
  Rect box;
};
Rect common(Rect a, Rect b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(0.f, std::min(a.right(), b.right()) - x), std::max(0.f, std::min(a.top(), b.top()) - y)};
}
void gather(const Node& node, Rect seen, std::vector<Written>& all) {
  if (!node.visible() || node.opacity() == 0) return;
  const auto placed = [&](Rect box) { return node.world().bounds(box); };
  if (node.clipping() || dynamic_cast<const List*>(&node)) seen = common(seen, placed({0, 0, node.size().w, node.size().h}));
  if (const auto* label = dynamic_cast<const Label*>(&node); label && label->text().find_first_not_of(' ') != std::string::npos) {
    const Size has = label->size(), takes{std::min(label->laid().size.w, has.w), std::min(label->laid().size.h, has.h)};
    const float left = label->align() == Align::left ? 0 : (has.w - takes.w) * (label->align() == Align::right ? 1 : 0.5f);
    const Rect box = common(seen, placed({left, (has.h - takes.h) / 2, takes.w, takes.h}));
    if (box.w > 0 && box.h > 0) all.push_back({&node, box});
  }
  for (const auto& child : node.children()) gather(*child, seen, all);
}
bool onKnob(const Node& text) { return text.parent() && text.parent()->name() == "img_btn"; }  // which covers one side of a switch
void findCollisions(const Node& scene, std::set<std::string>& wrong) {
  std::vector<Written> all;
  gather(scene, {0, 0, view().size.w, view().size.h}, all);
  for (size_t i = 0; i < all.size(); ++i)
    for (size_t j = i + 1; j < all.size(); ++j)
      if (const Rect both = common(all[i].box, all[j].box); both.w > 6 && both.h > std::min(all[i].box.h, all[j].box.h) * 0.4f && !onKnob(*all[j].node))
        wrong.insert(pathOf(*all[j].node) + " is written over " + pathOf(*all[i].node));
}

// All that hears a finger, but for what closes the window.
void collect(const Node& node, std::vector<Ref<Node>>& found) {
  for (const auto& child : node.children()) {
    if (!child->visible() || child->name() == "mask" || child->name() == "btn_close") continue;
    const Point middle = child->toWorld(child->centre());
    if (child->hasTouch() && child->touchable() && Rect{0, 0, view().size.w, view().size.h}.holds(middle)) found.push_back(child);
    collect(*child, found);
  }
}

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
    logIn(server, account_ = account);
    global->company.curCompany(1);  // as if he had come from his first studio
    global->company.curCompany_1(1);
  }
  // In each language, lying and standing.
  void each(std::initializer_list<const char*> languages, const std::function<void(const std::string& name)>& look) {
    for (const char* language : languages) {
      speak(language);
      for (const bool lying : {true, false}) {
        lying ? stage::fit(960, 640) : stage::fit(640, 960);
        look(GetParam() + (lying ? "" : "_tall") + (*language ? "_en" : ""));
        if (HasFatalFailure()) return;
      }
    }
  }
  void refuseAll() {
    for (const auto& row : commandTable()) server.refuse_next[row.command] = {"现在不行", 1};
    server.heard.clear();
  }
  void glance(const std::string& name) {
    std::set<std::string> wrong;
    open(wrong);
    findCollisions(*scene_, wrong);
    picture(name);
    for (const auto& text : wrong) ADD_FAILURE() << name << " " << text;
  }
  void open(std::set<std::string>& wrong) {
    scene_ = make<Scene>();
    stage::enter(scene_);
    play(0.1);
    const Args args = arguments();
    play(0.1);  // the client hears what has been made ready for it
    ASSERT_TRUE(openModule(GetParam(), args));
    play(1.5);
    measure(*scene_, wrong, false);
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
      press(button.toWorld(button.centre()));
      if (running() == scene_.get()) measure(*scene_, wrong, true);
    }
    for (const auto& text : wrong) ADD_FAILURE() << name << text;
  }

 private:
  const char* account_ = "";
  Ref<Scene> scene_;
  decltype(onError) before_ = std::exchange(onError, [](const char* where, const std::exception& error) { ADD_FAILURE() << where << ": " << error.what(); });
};

class WorstWindows : public Windows {};
class NewWindows : public Windows {};
class RefusedWindows : public Windows {};

// What a visitor wants. By then he may have been sent away.
LogicMsg_pb::MissionInfo order(Player& me) {
  static const auto first = *me.row<LogicMsg_pb::MissionInfoList>(&LogicMsg_pb::MissionInfo::mission_type, 1, "nobody has come");
  return first;
}
OPENED_WITH("app.module.npc.NPCBuy", [](Player& me) { return Args{"chef_half", order(me)}; });

}  // namespace

TEST_P(Windows, OpenAndBearPlaying) {
  enter("oldann");
  each({"", "en"}, [this](const std::string& name) { look(name); });
}

// The longest names, sums of nine digits, and more of everything than a window has room for. English takes the most of it.
TEST_P(WorstWindows, HoldTheMostThatThereIs) {
  enter("worstann");
  each({"en"}, [this](const std::string& name) { glance(name + "_worst"); });
}

TEST_P(NewWindows, HaveAWordForANewCompany) {
  enter("ann");
  each({"en"}, [this](const std::string& name) { glance(name + "_new"); });
}

// The player reads why, and can go on: nothing waits for an answer that has come, and no button stays grey.
TEST_P(RefusedWindows, GoOnAfterARefusal) {
  enter("oldann");
  std::set<std::string> wrong;
  open(wrong);
  wrong.clear();
  int refused = 0;
  std::mt19937 chance(3);
  for (int i = 0; i < refusals && !HasFatalFailure(); ++i) {
    std::vector<Ref<Node>> buttons;
    collect(*running(), buttons);
    std::erase_if(buttons, [](const Ref<Node>& node) { return !dynamic_cast<Button*>(node.get()); });
    if (buttons.empty()) {
      open(wrong);
      continue;
    }
    const auto button = Ref<Button>(static_cast<Button*>(buttons[chance() % buttons.size()].get()));
    const std::string name = pathOf(*button);
    helper::pop::clear();
    refuseAll();
    press(button->toWorld(button->centre()));
    play(0.4);
    std::string asked;
    for (const auto& request : server.heard)
      if (request.cmd != GET_SERVER_TIME) asked += " " + GameCmd_Name(GameCmd(request.cmd));
    if (asked.empty()) continue;
    ++refused;
    if (running()->find("_waiting_")) wrong.insert(name + " goes on waiting after" + asked);
    if (button->parent() && !button->enabled()) wrong.insert(name + " stays off after" + asked);
    if (toast().empty()) wrong.insert(name + " doesn't say why it failed:" + asked);
  }
  server.refuse_next.clear();
  EXPECT_GT(refused, 0) << "no button of it asked the server for anything";
  for (const auto& text : wrong) ADD_FAILURE() << GetParam() << " " << text;
}

namespace {

using Names = std::vector<std::string>;
Names names(const std::function<bool(const std::string& path)>& wanted) {
  Names names;
  for (const auto& [path, make] : Registry<PopupLayer>::all())
    if (wanted(path)) names.push_back(path);
  return names;
}
// Whoever has looked at all windows of a module adds it.
bool lookedAt(const std::string& path) {
  constexpr std::array modules{"achieve", "calendar",     "company", "develop", "event", "furnace", "gamecontest",   "guide",   "hack",        "investors",
                               "login",   "mail",         "main",    "match",   "npc",   "outline", "policestation", "profile", "rank",        "restaurant",
                               "scope",   "set",          "shop",    "staff",   "store", "studio",  "suddenevent",   "task",    "tradingbank", "tradingbanknew",
                               "welfare", "worldmission", "zone"};
  return std::ranges::any_of(modules, [&](const char* module) { return path.starts_with("app.module." + std::string(module) + "."); });
}
std::string shortened(const testing::TestParamInfo<std::string>& info) {
  std::string name = info.param;
  std::ranges::replace(name, '.', '_');
  return name.substr(name.find("module_") == name.npos ? 0 : name.find("module_") + 7);
}

}  // namespace

INSTANTIATE_TEST_SUITE_P(All, Windows, testing::ValuesIn(names([](auto&) { return true; })), shortened);
INSTANTIATE_TEST_SUITE_P(All, WorstWindows, testing::ValuesIn(names(lookedAt)), shortened);
INSTANTIATE_TEST_SUITE_P(All, NewWindows, testing::ValuesIn(names([](auto& path) { return lookedAt(path) && !windowArguments().contains(path); })), shortened);
INSTANTIATE_TEST_SUITE_P(All, RefusedWindows,
                         testing::Values("app.module.studio.SaleLayer", "app.module.studio.StudioBuildLevel", "app.module.task.Task",
                                         "app.module.welfare.Sign"),
                         shortened);
