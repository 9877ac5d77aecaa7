/*
 * Plays the client with made-up touches, keys and clock changes, drawn by weight from one seeded
 * generator, until the asked game time is over. An action usually names itself with did(), acts,
 * and then lets time go by with pass(); a fault is kept together with the latest steps and log
 * lines. Troubles are ordered from the server between actions, and calm() takes them back at
 * intervals, closes the windows and compares client and server. Hooks on the log and on sent
 * packets feed the same state for as long as the player lives.
 */
#include "tireless/player.h"

#include <SDL2/SDL.h>
#include <cxxabi.h>
#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <ctime>

#include "app/app.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/net/command_table.h"
#include "app/net/packet.h"
#include "app/system/popup_layer.h"
#include "app/system/upward.h"
#include "bytes_in_use.h"
#include "stage/census.h"
#include "stage/clock.h"
#include "stage/edit.h"
#include "stage/fingers.h"
#include "stage/scene.h"
#include "tireless/equal.h"

using namespace stage;

namespace {

constexpr double frame = 1 / 20.;               // nobody looks: a third of the frames will do
constexpr double between_calms = 5 * 60;        // seconds
constexpr unsigned one_lie_in[] = {4, 12, 40};  // words: who hears the truth for longer comes further
constexpr int longest_step = 10;                // seconds of the machine's: an ordinary one takes a hundredth
constexpr double most_bytes = 300e6;            // without pictures
constexpr int patience = 90;                    // taps until all windows must have closed

size_t nodesOf(const Node& node) {
  size_t all = 1;
  for (const auto& child : node.children()) all += nodesOf(*child);
  return all;
}

// The type's name without its namespaces: "stage::Label" gives "Label". Without a colon rfind
// gives npos, and npos + 1 is 0, so the whole name stays. The demangled text comes from malloc,
// hence std::free.
std::string kindOf(const Node& node) {
  const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(typeid(node).name(), nullptr, nullptr, nullptr), std::free);
  const std::string whole = name ? name.get() : "a node";
  return whole.substr(whole.rfind(':') + 1);
}

// Its name, and those around it that say where it is.
std::string placeOf(const Node& node) {
  // Walks outward and puts each name in front, so the outermost of at most four comes first.
  // Nameless nodes are passed over, except windows, which give their type. The result is the key
  // for counting presses, so nodes with equal paths share one count.
  std::string place;
  int names = 0;
  for (const Node* up = &node; up && names < 4; up = up->parent())
    if (!up->name().empty() || dynamic_cast<const PopupLayer*>(up)) {
      place = (up->name().empty() ? kindOf(*up) : up->name()) + (place.empty() ? "" : "/") + place;
      ++names;
    }
  return place.empty() ? kindOf(node) : place;
}

// A node is within itself. Null gives false, so the result of touchedAt can be handed in
// unchecked.
bool within(const Node* node, const Node& outer) {
  while (node && node != &outer) node = node->parent();
  return node;
}

bool onView(Point at) { return Rect{1, 1, view().size.w - 2, view().size.h - 2}.holds(at); }

// All that one can read and see of it, but for where it stands.
size_t faceOf(const Node& node) {
  // It begins with the address, so a node replaced by an equal one has another face. Hidden
  // children are left out, and showing or hiding one changes the result too.
  size_t face = std::hash<const Node*>()(&node);
  const auto mix = [&](size_t more) { face = face * 31 + more; };
  if (const auto* label = dynamic_cast<const Label*>(&node)) mix(std::hash<std::string>()(label->text()));
  if (const auto* picture = dynamic_cast<const Sprite*>(&node)) mix(std::hash<std::string>()(picture->picture()));
  for (const auto& child : node.children())
    if (child->visible()) mix(faceOf(*child));
  return face;
}

// A hidden node takes all below it out of the search. A "mask" is left out itself, but its
// children are still looked through.
void gather(const Node& node, std::vector<Ref<Node>>& found) {
  for (const auto& child : node.children()) {
    if (!child->visible()) continue;
    if (child->hasTouch() && child->touchable() && child->name() != "mask") found.push_back(child);
    gather(*child, found);
  }
}

// Only direct children of the running scene count, searched from the last to the first.
PopupLayer* topWindow() {
  const auto& children = running()->children();
  for (auto child = children.rbegin(); child != children.rend(); ++child)
    if (auto* window = dynamic_cast<PopupLayer*>(child->get()); window && window->visible()) return window;
  return nullptr;
}

bool inScene(std::string_view name) { return app.getCurSceneName() == name; }
bool inGame() { return global && global->comm.logined && app.net.is_running; }

}  // namespace

// The order of the members matters: options_ is filled first, and chance_ and liar_ are made from
// it. The liar draws from the same generator as the player, so its lies belong to the seed, too.
// Seed 7 gives 7 % 3 = 1, one lie in 12 words. The old log hook is copied before the body replaces
// it.
TirelessPlayer::TirelessPlayer(Server& server, Options options)
    : server_(server),
      options_(std::move(options)),
      chance_(options_.seed),
      liar_(chance_, one_lie_in[options_.seed % std::size(one_lie_in)]),
      log_before_(onLog),
      begun_(now()) {
  onLog = [this](std::string_view line) { readLog(line); };
  // The count lets press() notice a tap that asked the server for something but changed nothing on
  // view.
  MsgCenter::onPacket = [this](bool sent, std::string_view bytes) {
    if (!sent) return;
    ++requests_;
    if (const auto* row = commandRow(packet::number(bytes, 0))) ++reached_["sent " + std::string(row->name)];
  };
}
// Both hooks hold this, so they must not outlast the player.
TirelessPlayer::~TirelessPlayer() {
  onLog = log_before_;
  MsgCenter::onPacket = {};
}

std::vector<std::string> TirelessPlayer::mute() const {
  std::vector<std::string> all;
  // Three mute presses are needed, and a single one that was heard clears the place for good.
  for (const auto& [place, answer] : answers_)
    if (answer.mute > 2 && !answer.heard) all.push_back(fmt::format("{} ({} times)", place, answer.mute));
  return all;
}

// ---- What he notices ----

void TirelessPlayer::did(const std::string& what) {
  ++steps_;
  if (const auto* window = running() ? topWindow() : nullptr) ++reached_["in " + kindOf(*window)];
  const auto worked = std::clock();
  // Measures the processor time since the previous did(), so it is the step before this one that
  // took long. The new step is added only afterwards, and the slow one stands last in the fault's
  // list.
  if (worked - std::exchange(worked_, worked) > longest_step * CLOCKS_PER_SEC) fault("the client stood still for seconds");
  last_steps_.push_back(fmt::format("{:6} {:8.1f} s  {}", steps_, now() - begun_, what));
  if (options_.tells) {
    std::printf("%s\n", last_steps_.back().c_str());
    std::fflush(stdout);
  }
  if (last_steps_.size() > 15) last_steps_.pop_front();
}

void TirelessPlayer::fault(const std::string& what) {
  // The text alone decides what is the same fault, so a number in it that changes makes a new one.
  // The list stops growing at 101.
  if (!told_.insert(what).second || wrong_.size() > 100) return;
  std::string text = what + fmt::format("\n  as {}, seed {}, after", options_.account, options_.seed);
  for (const auto& step : last_steps_) text += "\n  " + step;
  for (const auto& line : log_) text += "\n    log: " + line;
  if (options_.tells) std::printf("FAULT %s\n", what.c_str());
  wrong_.push_back(std::move(text));
}

void TirelessPlayer::readLog(std::string_view line) {
  // The line is kept before anything is judged, so even with lies a later fault can show it.
  log_.emplace_back(line.substr(0, 400));
  if (log_.size() > 12) log_.pop_front();
  // Nonsense from the server may well bring errors into the log, so they don't count as faults
  // then.
  if (options_.lies) return;
  // A script error takes two lines, and the second tells the place. The first is no fault by
  // itself; it waits here until the next line comes and both are joined.
  const bool place_of_error = log_.size() > 1 && log_[log_.size() - 2].starts_with("SCRIPT ERROR: ");
  if (place_of_error) return fault(log_[log_.size() - 2] + log_.back());
  if (line.starts_with("missing ") || line.starts_with("server: ") || line.starts_with("error in ")) fault(std::string(line));
}

void TirelessPlayer::pass(double seconds) {
  server_.play(seconds, frame);
  constexpr int rarely = 10;  // drawing takes far longer than all the rest
  // Every tenth call draws, however long the calls are; it doesn't count frames.
  if (options_.draw && ++passes_ % rarely == 0) guarded("drawing", options_.draw);
}

// ---- What he does ----

TirelessPlayer::Nodes TirelessPlayer::pressable() const {
  Nodes all, found;
  gather(overlay(), all);
  gather(*running(), all);
  for (const auto& node : all) {
    const Point middle = node->worldCentre();
    // A touch in its middle must arrive at the node or at something inside it. A button covered by
    // a window therefore falls out, although it is visible.
    if (onView(middle) && within(touchedAt(middle), *node)) found.push_back(node);
  }
  return found;
}

void TirelessPlayer::tapAt(Point at, double seconds) {
  touch(Touch::began, 0, at);
  pass(seconds);
  touch(Touch::ended, 0, at);
  // upTo() includes its limit, so all six are reached; 0.6 stands twice and comes in a third of
  // the taps. The short ones let the next action come in the midst of an animation or a request.
  constexpr double pauses[] = {0.05, 0.3, 0.6, 0.6, 1.2, 2.5};
  pass(pauses[upTo(5)]);
}

void TirelessPlayer::tap(Node& node) {
  // The place is read before the touch, which may change the tree.
  did("taps " + placeOf(node));
  tapAt(node.worldCentre());
}

// A button that can be seen and not heard: neither it nor anything around it takes its taps.
void TirelessPlayer::lookForDeaf(const Node& node) {
  // Goes down only through what is visible and takes no touches itself. Whoever calls it on a node
  // with touch must know that this node isn't looked at, only its children.
  for (const auto& child : node.children()) {
    if (!child->visible() || child->opacity() == 0) continue;
    if (child->hasTouch()) continue;  // it may hear for all that it holds
    const auto* button = dynamic_cast<const Button*>(child.get());
    if (button && button->enabled() && button->touchable() && onView(button->worldCentre())) fault("nothing hears " + placeOf(*child));
    if (!button) lookForDeaf(*child);
  }
}

// What he hasn't pressed yet draws him most.
void TirelessPlayer::press() {
  const auto all = pressable();
  if (all.empty()) return tapAnywhere();
  std::vector<double> draws;
  // The weight is 1 / (1 + presses): 1 for a new button, 0.5 after one press, 0.1 after nine. The
  // scene's name is part of the key, so the same path in another scene begins anew.
  for (const auto& node : all) draws.push_back(1. / (1 + pressed_[app.getCurSceneName() + placeOf(*node)]));
  const auto& node = all[std::discrete_distribution<size_t>(draws.begin(), draws.end())(chance_)];
  const std::string place = placeOf(*node);
  // Counted before the tap, since afterwards another scene may be current and the key would be
  // wrong.
  ++pressed_[app.getCurSceneName() + place];
  const auto seen = [this] {
    const Node* window = topWindow();
    // The top window or else the scene, the overlay, and the number of requests: if all three stay
    // equal, the tap was mute. A node that only moves doesn't count as an answer.
    return std::array{faceOf(window ? *window : *running()), faceOf(overlay()), requests_};
  };
  const auto before = seen();
  tap(*node);
  // Time for a late change, or a quick button would be called mute.
  pass(0.3);
  const bool same = before == seen();
  auto& answer = answers_[place];
  ++(same ? answer.mute : answer.heard);
  if (!options_.lies) lookForDeaf(*running());
}

Point TirelessPlayer::somewhere() { return {float(upTo(int(view().size.w))), float(upTo(int(view().size.h)))}; }

void TirelessPlayer::tapAnywhere() {
  const Point at = somewhere();
  did(fmt::format("taps {:.0f},{:.0f}", at.x, at.y));
  tapAt(at);
}

void TirelessPlayer::drag() {
  const Point from = somewhere(), to = somewhere();
  did(fmt::format("drags from {:.0f},{:.0f} to {:.0f},{:.0f}", from.x, from.y, to.x, to.y));
  touch(Touch::began, 0, from);
  // Two to eight moves; the last has i equal to moves and lies exactly on the end point.
  const int moves = 2 + upTo(6);
  for (int i = 1; i <= moves; ++i) {
    pass(frame);
    touch(Touch::moved, 0, from + (to - from) * (float(i) / float(moves)));
  }
  // One drag in ten is cancelled, as when the system takes the touch away.
  touch(upTo(9) ? Touch::ended : Touch::cancelled, 0, to);
  pass(0.3);
}

void TirelessPlayer::hold() {
  const auto all = pressable();
  const Point at = all.empty() ? somewhere() : oneOf(all)->worldCentre();
  did(fmt::format("holds {:.0f},{:.0f}", at.x, at.y));
  // The finger stays down for 0.5 to 3.5 seconds.
  tapAt(at, 0.5 + upTo(3));
}

// Two fingers; now and then the second stays a little longer.
void TirelessPlayer::pinch() {
  const Point one = somewhere(), other = somewhere(), middle = (one + other) * 0.5f;
  did(fmt::format("pinches {:.0f},{:.0f} and {:.0f},{:.0f}", one.x, one.y, other.x, other.y));
  touch(Touch::began, 0, one);
  touch(Touch::began, 1, other);
  for (int i = 1; i <= 4; ++i) {
    pass(frame);
    // The fingers come four fifths of the way, and the rest is jumped over when they are lifted in
    // the middle.
    touch(Touch::moved, 0, one + (middle - one) * (float(i) / 5));
    touch(Touch::moved, 1, other + (middle - other) * (float(i) / 5));
  }
  touch(Touch::ended, 0, middle);
  // Half of the time both go up without a frame between them, otherwise the second stays half a
  // second.
  pass(upTo(1) * 0.5);
  touch(Touch::ended, 1, middle);
  pass(0.3);
}

void TirelessPlayer::turnWheel() {
  did("turns the wheel");
  wheel(somewhere(), float(upTo(6) - 3));
  pass(0.2);
}

void TirelessPlayer::type() {
  auto all = pressable();
  std::erase_if(all, [](const auto& node) { return !dynamic_cast<Edit*>(node.get()); });
  // Without a field to type in, the turn isn't lost but becomes an ordinary press.
  if (all.empty()) return press();
  tap(*oneOf(all));
  static const std::vector<std::string> texts = {
      "Star Studio",  "12", "-1", "99999999999999999999", "午休工作室", "<img src=#items/1 /><font size=900>big</font>",
      "{name} %s %d", " ",  "🍕🚀", std::string(300, 'W')};
  const auto& text = oneOf(texts);
  did("types " + text.substr(0, 40));
  // None to three characters are deleted first, so the text is often added to what the field held.
  for (int i = upTo(3); i > 0; --i) typedKeys(SDLK_BACKSPACE);
  typed(text);
  pass(0.2);
  if (upTo(2)) typedKeys(SDLK_RETURN);
  pass(0.3);
}

void TirelessPlayer::goBack() {
  did("presses back");
  (SDL_IsTextInputActive() ? typedKeys : keys)(upTo(1) ? int(SDLK_ESCAPE) : int(SDLK_AC_BACK));
  pass(0.5);
}

void TirelessPlayer::turnPhone() {
  static const std::vector<std::pair<int, int>> shapes = {{960, 640},  {640, 960},  {1280, 720},  {720, 1280},
                                                          {1024, 768}, {768, 1024}, {2400, 1080}, {1080, 2400}};
  const auto [width, height] = oneOf(shapes);
  did(fmt::format("turns the phone, {} x {}", width, height));
  fit(width, height);
  pass(0.3);
}

// No frame passes meanwhile.
void TirelessPlayer::leaveForAWhile() {
  // Three times in four up to 10 s, else mostly up to 250 s, and once in forty a whole day: 1/4 *
  // 1/10.
  const int seconds = upTo(3) ? upTo(10) : upTo(9) ? upTo(250) : 86400;
  did(fmt::format("looks at something else for {} s", seconds));
  active(false);
  // The clock must jump between the two calls, so that the client finds the time gone when it is
  // active again.
  setClock(deviceTime() + seconds);
  active(true);
  pass(0.3);
}

void TirelessPlayer::waitLong() {
  const int seconds = upTo(6) ? 1 + upTo(10) : 60 + upTo(60);
  did(fmt::format("waits {} s", seconds));
  // Long waits go in steps of a quarter of a second, four instead of twenty for each second. It
  // goes round pass(), so nothing is drawn meanwhile.
  server_.play(seconds, seconds > 20 ? 0.25 : frame);
}

// ---- What happens to him ----

// The phone's clock, and nobody else's.
void TirelessPlayer::setPhonesClock() {
  static const std::vector<int64_t> all = {3600, -3600, 86400, -86400, 31'536'000, -31'536'000};
  const int64_t seconds = oneOf(all);
  did(fmt::format("trouble: the phone's clock is set by {} s", seconds));
  setClock(deviceTime() + seconds);
  // The server's time is moved back by as much as the clock went forward, so only the phone is
  // wrong: 3600 here is -3600 there.
  server_.jumped -= seconds;
}

void TirelessPlayer::trouble() {
  if (!upTo(20)) return setPhonesClock();
  // What stands twice comes twice as often. Orders with 0 are among them, so a trouble may also
  // end before the next calm.
  static const std::vector<std::string> faults = {"delay 300", "delay 3000", "delay 0",        "delay 0",          "split 1",
                                                  "split 0",   "slow 600",   "slow 4000",      "slow 0",           "cut",
                                                  "cut",       "cut 7",      "cut 900",        "silence 4",        "silence 40",
                                                  "close 3",   "close 30",   "garbage 9999 0", "queue 4",          "jump 90",
                                                  "jump 250",  "result 6",   "refuse LOGIN 2", "garbage 10230 -1", "web server/select_zone 500"};
  std::string order = oneOf(faults);
  // Half of the time a refusal of some command takes the place of the order drawn above. A row
  // without requests ends the turn without trouble.
  if (upTo(1)) {
    const auto& row = commandTable()[chance_() % commandTable().size()];
    if (row.requests.empty()) return;
    order = fmt::format("refuse {} {}", row.name, 1 + upTo(8));
  }
  did("trouble: " + order + ": " + server_.tell(order));
}

void TirelessPlayer::believe(bool lies) {
  // Both are emptied first, so believe(false) alone makes the server honest.
  server_.twist = {};
  server_.twist_web = {};
  if (!lies) return;
  server_.twist = [this](int cmd, std::string_view body) { return liar_.tell(cmd, body); };
  server_.twist_web = [this](std::string_view body) { return liar_.tellWeb(body); };
}

void TirelessPlayer::lieUnasked() {
  // Without a chosen connection there is nobody to say it to.
  if (!server_.chosen) return;
  const auto word = liar_.unasked();
  did("hears unasked " + std::string(commandRow(word.command)->name));
  server_.chosen->say(word.command, word.body);
  pass(0.3);
}

void TirelessPlayer::surprise() {
  if (options_.lies && upTo(2)) return lieUnasked();
  // These need a player in the game whose tutorial is over; otherwise the turn passes without a
  // step.
  if (!inGame() || !upward::isForceOver()) return;
  static const std::vector<std::string> all = {"give 1 100000", "give 2 200", "give 6 3000", "visitor", "hack 1",     "hack 2",  "hack 3",
                                               "hacked",        "protest",    "errand",      "spy",     "mail 1 500", "box 1",   "box 4",
                                               "happen 1",      "happen 3",   "hungry",      "tired",   "tire",       "shopper", "dare",
                                               "game 60 3",     "arrest",     "raid",        "ceo",     "home",       "console"};
  const auto& order = oneOf(all);
  server_.tell("as " + global->player.account());
  did("surprise: " + order + ": " + server_.tell(order));
  pass(0.3);
}

void TirelessPlayer::speak(const std::string& language) {
  lang::load(language);
  csv::load();  // tables hold texts, too
}

void TirelessPlayer::logIn() {
  // Tells whether it tapped: the button must be there and hear a touch in its middle. It hides the
  // member of the same name, which is why that one is called with this-> below.
  const auto press = [this](std::string_view name) {
    const auto node = running()->seek(name);
    const bool there = node && within(touchedAt(node->worldCentre()), *node);
    if (there) tap(*node);
    return there;
  };
  if (const auto box = running()->seek("input_account")) dynamic_cast<Edit&>(*box).setText(options_.account);
  // "btn_ok" goes first, as a box over the login has to be answered before. If neither can be
  // tapped, a random press may clear the way.
  if (!press("btn_ok") && !press("btn_login")) this->press();
  pass(1);
}

// ---- When all is quiet ----

bool TirelessPlayer::linkIsBack() const {
  // While another scene than the app's current one is running, the change isn't finished. At the
  // login no connection is needed; in the game it is.
  const bool waits = running()->find("_waiting_") || running()->find("_net_status_node_") || running() != app.getCurScene();
  return !waits && (inScene("LoginScene") || (inGame() && app.net.isConnected()));
}

void TirelessPlayer::calm() {
  // Whatever trouble() may have left must be undone here, or the waiting below would blame the
  // client for it. A new kind of trouble that lasts needs its end here, too.
  for (const auto* end : {"delay 0", "split 0", "slow 0", "silence 0", "close 0"}) server_.tell(end);
  server_.refuse_next.clear();
  server_.queue = server_.result = 0;
  server_.web_answers.clear();
  server_.line().cut_after = -1;
  believe(false);
  did("has peace");
  pass(2);
  // Looks once a second for up to a minute and then gives it 2 s more. The second look is the one
  // that counts, so a link that came back and fell again is a fault as well.
  for (int i = 0; i < 60 && !linkIsBack(); ++i) pass(1);
  pass(2);
  if (!linkIsBack())
    fault(fmt::format("a minute after the last trouble {} still waits for {}", app.getCurSceneName(),
                      running()->find("_waiting_")     ? "an answer"
                      : running() != app.getCurScene() ? "its scene"
                                                       : "the link"));
  closeWindows();
  // Only without a renderer, since pictures would count into the memory.
  if (!renderer() && bytesInUse() > most_bytes) fault("the client takes more than 300 MB");
  // What the client was told falsely can't equal what the server holds, so there is no comparison,
  // and the lies go on.
  if (options_.lies) return believe(true);
  if (inGame()) compare();
}

// By the cross, beside it, and at last by anything that can be pressed.
void TirelessPlayer::closeWindows() {
  const auto home = [] { return inScene("MainScene") || inScene("ZoneScene") || inScene("LoginScene"); };
  const Node* last = nullptr;
  int tries = 0;
  for (int i = 0; i < patience; ++i) {
    // Looked at in each round, since a tap can begin it again; then the windows are not his to
    // close.
    if (!upward::isForceOver()) return;  // the tutorial leads him
    auto* top = topWindow();
    if (!top && home()) return;
    // Another window on top starts again with its own way out, so tries counts only the attempts
    // on this one.
    if (std::exchange(last, top) != top) tries = 0;
    const Node& root = top ? static_cast<Node&>(*top) : *running();
    auto all = pressable();
    // Only what belongs to the top window, or to the scene if none is open; buttons of the overlay
    // fall out.
    std::erase_if(all, [&](const auto& node) { return !within(node.get(), root); });
    const auto named = [&](std::initializer_list<std::string_view> words) {
      return std::ranges::find_if(all, [&](const auto& node) {
        return std::ranges::any_of(words, [&](std::string_view word) { return node->name().find(word) != std::string::npos; });
      });
    };
    auto way_out = named({"btn_end"});  // beside it "back" stays
    if (way_out == all.end()) way_out = named({"close", "back", "cancel", "exit", "return"});
    // At i = 7, 15, 23 and so on chance decides, or two windows that open each other would use up
    // all the rounds.
    if (i % 8 == 7 && !all.empty())  // two windows may lead to each other
      tap(*oneOf(all));
    else if (tries % 3 == 0 && way_out != all.end())
      tap(**way_out);
    else if (const auto cross = root.find("btn_close"); tries % 3 == 0 && cross)  // what covers it may hear for it
      tap(*cross);
    else if (tries % 3 == 1 && top)
      tapAt({view().size.w - 3, 3});
    else if (!all.empty())
      tap(*oneOf(all));
    // Every tenth round waits 5 s, for windows that close only after an answer or an animation.
    pass(i % 10 == 9 ? 5 : 0.6);
    ++tries;
  }
  std::string open;
  for (const auto& child : running()->children())
    if (dynamic_cast<PopupLayer*>(child.get())) open += " " + kindOf(*child) + " " + child->name();
  fault(fmt::format("{} can't be left; open:{}", app.getCurSceneName(), open));
  // After the fault he leaves the account, so that the play can go on from the login instead of
  // being stuck here.
  if (global) global->toggleAccount();
  pass(2);
}

void TirelessPlayer::compare() {
  // Needs global and a player who is logged in; the callers ask inGame() first.
  auto compared = compareWithServer(server_.player(global->player.account(), global->player.sid()));
  for (const auto& difference : compared.differences) fault(difference);
  if (compared.differences.empty()) ++equal_;
  // Moved only at the end, after the differences have been read.
  compared_ = std::move(compared);
}

// Whatever was before: an honest server lets him in again, and he sees what it holds.
void TirelessPlayer::comeBack() {
  believe(false);
  // After lies the client may hold false data, so he logs out, and the new login brings the true
  // ones.
  if (options_.lies && !inScene("LoginScene")) global->toggleAccount();
  did("comes back once more");
  // Up to 90 rounds, each a login or a random press, until he is in the game and nothing waits.
  for (int i = 0; i < patience && !(inGame() && linkIsBack()); ++i) inScene("LoginScene") ? logIn() : press();
  pass(5);
  if (!inGame()) return fault("he can't get in again from " + app.getCurSceneName());
  compare();
}

void TirelessPlayer::rest() {
  did("goes to bed");
  if (!inScene("LoginScene")) global->toggleAccount();
  pass(5);
  // The server's record lives in the same process and grows with the play; it would be counted as
  // the client's memory below.
  server_.heard.clear();
  size_t nodes = nodesOf(*running()) + nodesOf(overlay());
  rests_.push_back({(now() - begun_) / 3600, double(bytesInUse()), nodes, runningActions()});
}

void TirelessPlayer::play() {
  static bool started = false;
  // The app is started once in a process; another player finds it running and only goes back to
  // the login.
  std::exchange(started, true) ? app.enterScene("LoginScene") : app.run();
  for (int i = 0; i < 100 && !(running() && running() == app.getCurScene()); ++i) server_.play(0.1);
  // Not the player's own chance_. It is seeded after the start, so whatever the start drew from it
  // makes no difference.
  chance().seed(options_.seed);
  // The weights add up to 101, so about three turns in five are a press.
  static const std::vector<Habit> habits = {{60, &TirelessPlayer::press},         {6, &TirelessPlayer::tapAnywhere}, {8, &TirelessPlayer::drag},
                                            {4, &TirelessPlayer::hold},           {2, &TirelessPlayer::pinch},       {2, &TirelessPlayer::turnWheel},
                                            {4, &TirelessPlayer::type},           {4, &TirelessPlayer::goBack},      {2, &TirelessPlayer::turnPhone},
                                            {1, &TirelessPlayer::leaveForAWhile}, {5, &TirelessPlayer::waitLong},    {3, &TirelessPlayer::surprise}};
  std::vector<int> weights;
  for (const auto& habit : habits) weights.push_back(habit.weight);
  std::discrete_distribution<size_t> choose(weights.begin(), weights.end());
  believe(options_.lies);
  double next_calm = now() + between_calms, next_trouble = now() + 60, next_rest = now() + 3600;
  while (now() - begun_ < options_.seconds) {
    if (now() >= next_trouble && options_.faults) {
      trouble();
      // Counted from the end of the trouble, 5 to 45 s on; calm and rest are put off in the same
      // way.
      next_trouble = now() + 5 + upTo(40);
    }
    if (now() >= next_calm) {
      calm();
      next_calm = now() + between_calms;
    }
    if (now() >= next_rest) {
      rest();
      next_rest = now() + 3600;
    }
    // Only at the login, and there in 2 of 41 turns: 0 loads "" and 1 loads "en". Elsewhere the
    // fixed 2 keeps the condition false.
    const int languages = inScene("LoginScene") ? upTo(40) : 2;
    if (languages < 2) {
      speak(languages ? "en" : "");
      did("speaks another language");
      // The scene is entered anew, so that its texts are made after the language was loaded.
      app.enterScene("LoginScene");
      pass(1);
    }
    // At the login three turns in four log in, and the fourth follows a habit like everywhere
    // else.
    guarded("the tireless player", [&] { inScene("LoginScene") && upTo(3) ? logIn() : (this->*habits[choose(chance_)].follow)(); });
  }
  // The order counts: calm() ends the troubles but turns lies on again, comeBack() ends those and
  // compares, and rest() measures last, with nobody in the game.
  calm();
  comeBack();
  rest();
}
