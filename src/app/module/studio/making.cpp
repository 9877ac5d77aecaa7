/*
 * Serves the windows that lead to a new game: it passes from one to the next, reads studios and
 * staff from the global state, builds picture names and shows tips. What concerns the city goes
 * through the running main scene, and without that scene nothing happens. Both kinds of tip get
 * their bubble from one helper, then place it and add a tail. The bubble's node name is how a
 * later tip finds and replaces it.
 */
#include "app/module/studio/making.h"

#include <algorithm>
#include <array>

#include "app/comm/can_work.h"
#include "app/component/rich_text.h"
#include "app/config/color.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/game_console_init.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/game_type.h"
#include "app/csv/tables/new_hint.h"
#include "app/csv/tables/studio.h"
#include "app/global/company.h"
#include "app/global/global.h"
#include "app/module/guide/sheet.h"
#include "app/scenes/main_scene.h"
#include "stage/fingers.h"

using namespace stage;
using LogicMsg_pb::EmployeeInfo;

namespace {

// The order counts: a platform's number, from 1, is its place here.
constexpr std::array platforms = {"phone", "handheld", "vr", "cartridge", "home1", "home2", "plugin", "html5", "computer"};

// Null while another scene runs, so callers test it first.
MainScene* hub() { return dynamic_cast<MainScene*>(running()); }

}  // namespace

Ref<GameSetup> GameSetup::open() { return stage::running()->find<GameSetup>("StudioType"); }

// The next step runs 0.4 seconds after the removal is asked for, so it mustn't rely on the window
// still being there.
void goOn(PopupLayer& window, std::function<void()> next) {
  window.removePopSelf();
  after(0.4f, std::move(next));
}

const LogicMsg_pb::CompanyInfo& studioAt(int no) {
  const auto& studio = global->company.getCompany(no);
  return studio ? *studio : LogicMsg_pb::CompanyInfo::default_instance();
}

// The list is a copy, so dropping those who can't work takes nobody out of the studio.
Records<EmployeeInfo> freeStaff(int studio) {
  auto staff = global->company.studioEmployee(studio);
  std::erase_if(staff, [](const auto& one) { return !canWork(*one); });
  return staff;
}

bool staffWalks(int studio) { return hub() && hub()->main_city->walkers->cheakMoveIn(studio); }
void showStateChoose(int no, bool on) {
  if (hub()) hub()->main_city->projects->showStateChoose(no, on);
}

// 1 gives "A" and 3 gives "C"; the number must be from 1 to 26.
std::string studioLetter(int no) { return std::string(1, char('A' + no - 1)); }
std::string wordsOn(const csv::Studio& level) {
  std::string words(level.decs);
  constexpr std::string_view between = "；";  // two parts, which the builders' window shows apart
  // Only the first separator is exchanged, and words without one stay as they are. The sign takes
  // several bytes, hence its size instead of 1.
  if (const auto at = words.find(between); at != words.npos) words.replace(at, between.size(), lang::translated(between));
  return words;
}
// The id needs a row in its table. Only a type changes the button's pictures; a subject keeps
// those the tile already has.
void showAspect(Button& tile, Aspect aspect, int id) {
  const bool subject = aspect == Aspect::subject;
  if (!subject) tile.setPicture("#ui/button_calm", "#ui/pressed_calm");
  tile.child<Sprite>("img")->setPicture(subject ? subjectIcon(id) : typeIcon(id));
  tile.child<Label>("name")->setText(subject ? csv::game_subject(id)->name : csv::game_type(id)->name);
}
std::string subjectIcon(int subject) { return "#subject/" + std::to_string(subject) + "_light"; }
std::string typeIcon(int type) { return "#type/" + std::to_string(type) + "_light"; }
// 1 gives "#items/zhuji_phone". A number outside the table, 0 included, throws.
std::string platformIcon(int platform) { return std::string("#items/zhuji_") + platforms.at(size_t(platform) - 1); }
std::string consoleIcon(int type) {
  const auto row = csv::game_console_init(type);
  return row ? "#items/" + std::string(row->icon) : "#items/zhuji_pc";
}
// Exchanges the folder and keeps the rest: "#items/zhuji_phone" becomes "#platforms/zhuji_phone".
// A name without a slash throws.
std::string largePicture(std::string_view icon) { return "#platforms" + std::string(icon.substr(icon.find('/'))); }

// Makes the bubble as large as its text and starts its life: it pops up, waits, fades and removes
// itself. The caller still has to place it.
static Ref<Sprite> say(Node& window, std::string_view words) {
  hideTip(window);
  std::string lines(words);
  for (size_t at = lines.find(';'); at != lines.npos; at = lines.find(';', at)) lines.replace(at, 1, "<|>");
  const auto text = make<RichText>(lines, RichLook{.font = 24, .color = COLOR_BLACK_BLUE});
  const auto bubble = make<Sprite>("#ui/bubble");
  bubble->setName("dialog_node");
  bubble->setSize({text->size().w + 48, text->size().h + 34});
  text->setPosition(bubble->centre() + Point{0, 2});
  bubble->add(text);
  bubble->onTouch([](Node&, const Touch&) {});  // what it hides isn't meant
  bubble->setScale(0);
  bubble->run(scaleTo(1, 0.2f).ease(backOut).then(wait(3)).then(fadeOut(0.2f)).then(removeSelf()));
  window.add(bubble, 9990);
  return bubble;
}

// Here below means the bubble's lower edge, for a bubble that stands above its node; otherwise the
// tail is mirrored and sits on the upper edge.
static void addTail(Node& bubble, float aside, bool below) {
  const auto tail = make<Sprite>("#ui/tail");
  tail->setPosition({bubble.size().w / 2 + aside, below ? -4 : bubble.size().h + 4});
  tail->setScale({1, below ? 1.f : -1.f});
  bubble.add(tail, 1);
}

void showTip(Node& window, Node& about, std::string_view words, const Ref<Node>& free) {
  const auto bubble = say(window, words);
  const Rect box{0, 0, about.size().w, about.size().h};
  const Point top = window.toLocal(about.toWorld({box.w / 2, box.h})), foot = window.toLocal(about.toWorld({box.w / 2, 0}));
  const Size size = bubble->size();
  // Keeps the bubble 8 from both sides. The inner max stops the upper limit from falling under the
  // lower one, which clamp forbids, when the bubble is wider than the view.
  const float x = std::clamp(top.x, size.w / 2 + 8, std::max(size.w / 2 + 8, view().size.w - size.w / 2 - 8));
  const Rect below{x - size.w / 2, foot.y - 16 - size.h, size.w, size.h};
  // A whole finger's room around the free node's centre has to stay uncovered, not just the point.
  const auto hides = [&](Point at) { return below.meets({at.x - finger_room / 2, at.y - finger_room / 2, finger_room, finger_room}); };
  const bool above = below.y < 8 || (free && hides(window.toLocal(free->worldCentre())));
  bubble->setPosition(above ? Point{x, top.y + 16 + size.h / 2} : below.middle());
  // The tail goes on pointing at the node when the bubble was pushed aside. With a view of 640, a
  // bubble of 300 and a node at 100, the bubble's middle is 158 and the tail sits 58 left of it.
  addTail(*bubble, std::clamp(top.x - x, 30 - size.w / 2, size.w / 2 - 30), above);
}

void showTip(Node& window, const csv::NewHint& hint) {
  const auto bubble = say(window, hint.content_1);
  const auto align = [bubble = bubble.get(), place = csv::texts(hint.pos_icon)] {  // the letters, then how far; or how far lying and how far standing
    // With two parts, both ways of holding the device use the second; with three, lying takes the
    // second and standing the third.
    alignAs(*bubble, std::string(place.at(0)) + ";" + std::string(place.at(view().lying() ? 1 : place.size() - 1)));
  };
  align();
  watch(*bubble, turned, align);
  addTail(*bubble, float(hint.pos_point), hint.point == 2);
}

void hideTip(Node& window) {
  if (const auto bubble = window.find("dialog_node")) bubble->remove();
}
