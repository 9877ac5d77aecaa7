/*
 * Fills the map with staff, guests and animals according to the model, and turns taps on them into
 * windows or requests. Ears, a node in the town, drives it: its timer calls look, its fingers go
 * to press, and the server's answers arrive there. Staff come in through showStuioEmployee when
 * their office is drawn, or through lookForStaff when they sit at a booth. Until initDecorate has
 * set settled_, look attends only to staff who are already there. Walkers are held weakly, so a
 * reference may be empty by the next look.
 */
#include "app/module/city/walkers.h"

#include <algorithm>
#include <optional>

#include "app/app.h"
#include "app/component/hold.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/csv/tables/ceo.h"
#include "app/csv/tables/employee.h"
#include "app/csv/tables/employee_random_event.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/ceo.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/papa.h"
#include "app/global/pigeon.h"
#include "app/global/player.h"
#include "app/global/stall.h"
#include "app/helper/action.h"
#include "app/helper/music.h"
#include "app/helper/pop.h"
#include "app/helper/rewards.h"
#include "app/module/booth/doors.h"
#include "app/module/city/main_city.h"
#include "app/module/city/overhead.h"
#include "app/module/studio/making.h"
#include "app/net/commands/ceo.h"
#include "app/net/commands/event.h"
#include "app/net/commands/staff.h"
#include "app/system/calm.h"
#include "app/system/popup_layer.h"

using namespace stage;
using LogicMsg_pb::CompanyInfo;

namespace {

constexpr int naps = 1;       // a kind of event
constexpr float most = 0.5f;  // seconds until somebody notices that he is wanted elsewhere

// The moment itself counts: an event set for 1000 is due when the server's time is 1000.
bool isDue(const LogicMsg_pb::EmployeeInfo& employee) { return employee.event_id() > 0 && employee.event_time() <= global->comm.server_time; }

Point onScreen(const Walker& who) { return who.parent() ? who.parent()->toWorld(who.head()) : Point(); }

}  // namespace

// What the server answers to a tap on somebody, as long as the map is on the stage.
struct Walkers::Ears final : Node, Listens {
  explicit Ears(Walkers& all) {
    every(most, [&all] { all.look(); });
    // press only tints whoever is under the finger; the tap itself comes through onTouchLocation.
    onFingers([&all](std::span<const Touch> fingers) {
      for (const Touch& touch : fingers) all.press(touch);
      return false;
    });
    listen<EMPLOYEE_EVENT_FINISH>([this, &all](const auto& answer) {
      global->employee.changeEmplEventInfo(answer.employee_info());
      const auto who = all.figure(answer.employee_info().id());
      if (!who) return global->pop.runLayerFunc(StaffEvent);
      constexpr Point above_his_thanks{0, 130};
      // The place is taken now, since he may have walked off when the 1.4 seconds are over. The
      // rewards follow each other by 0.1 seconds, the third 0.2 after the first; one with type 0
      // is left out, but its turn stays empty.
      after(1.4f, [this, rewards = answer.rewards(), at = onScreen(*who) + above_his_thanks] {
        global->pop.runLayerFunc(StaffEvent);
        for (int i = 0; i < rewards.list_size(); ++i)
          if (rewards.list(i).type_id()) after(0.1f * float(i), [=, reward = rewards.list(i)] { fly(reward, at); });
      });
      who->thank();
    });
    // The windows that an event may have ask for the same, and tell themselves what came of it.
    listen<PLAYER_COMPANY_EVENT_FINISH>(
        [this](const auto& rewards) {
          // Emptied as it is read, so that a later answer to a window's own request finds no place
          // here and lets nothing fly.
          const auto from = std::exchange(guest, {});
          if (from && rewards.list_size()) fly(rewards.list(0), *from);
        },
        [this] { guest = {}; });
    listen<CEO_CHANGE_NOTIFY>([&all](const auto& founder) {
      if (founder.is_skill_active() > 0 && global->comm.server_time >= founder.skill_active_begin()) all.startMoveCeo();
    });
    listen<TAP_REWARD_GET>([this](const auto& rewards) { helper::logic::flyRewards(rewards, tapped); });
  }
  void onEnter() override { hear(); }
  void onExit() override { hush(); }
  static void fly(const ConfigMsg_pb::MissionReward& reward, Point from) {
    helper::action::playRewardAnimNew(from, reward.type_id(), reward.num(), {.flash = true});
  }

  Hold hold{*this, {PLAYER_COMPANY_EVENT_FINISH, TAP_REWARD_GET}, {.level = true}};
  Hold help{*this, {EMPLOYEE_EVENT_FINISH}, {.level = true, .aim = StaffEvent}};
  Point tapped;                // where the pigeon's reward comes from
  std::optional<Point> guest;  // who was tapped because of the company's event, until the answer
};

Walkers::Walkers(MainCityNew& map) : map_(map), town_(*map.scroll_child), visitors_(town_), ears_(make<Ears>(*this)) {
  for (const Rect& seat : Visitors::seats(town_)) map_.scroll_parent->keepFree(seat);
  town_.add(ears_);
  visitors_.onEventGuest = [this](EventGuest& guest) {
    // Noted before the request goes out, because the answer needs it and the guest may be gone by
    // then.
    ears_->guest = onScreen(guest);
    ears_->hold.send<PLAYER_COMPANY_EVENT_FINISH>();
  };
}
// The timer and the listeners in there hold a reference to this object, so they must not outlive
// it.
Walkers::~Walkers() { ears_->remove(); }

void Walkers::initDecorate() {
  seatReceptionist(town_);
  walkOn<Cat>(town_);
  walkOn<Dog>(town_);
  std::vector<int> spots = global->pigeon.getGroundPigeon();
  spots.insert(spots.begin(), global->pigeon.getSinglePigeon());
  for (const int spot : spots)
    walkOn<Pigeon>(town_, spot)->onCatch = [this](Pigeon& pigeon) {
      // Only a request that was really sent takes away his tap; otherwise the player can try
      // again.
      ears_->tapped = onScreen(pigeon);
      if (ears_->hold.send<TAP_REWARD_GET>()) pigeon.onTap = {};
    };
  // Set before look, so that this very call brings the visitors too. It is their first look, which
  // is why customers with open orders are seated at once.
  settled_ = true;
  look();
}

void Walkers::look() {
  lookForStaff();
  if (!settled_) return;
  visitors_.look();
  // The founder and papa_ are made once and then left alone, as long as their weak references
  // hold; should one of them go, the next look makes him anew if the conditions still apply.
  if (const auto& ceo = global->ceo.getCeoInfor(); ceo.ceo_id() > 0 && !founder_) founder_ = walkOn<Founder>(town_, csv::ceo(ceo.ceo_id())->action);
  if (!papa_ && global->papa.getPapaMission() && global->player.level() >= csv::system_unlock(feature::story)->lv) papa_ = placePapa(town_);
}

// ---- Staff ----

void Walkers::showStuioEmployee(const CompanyInfo& studio) {
  std::vector<Ref<StaffWalker>> greeted;
  for (const int64_t id : studio.id_employees().array()) {
    const auto& employee = id > 0 ? global->employee.getEmployee(id) : EmployeeManager::Employee();
    if (!employee) continue;
    auto who = figure(id);
    // A figure already on the map is kept, so a redrawn office neither doubles him nor cuts short
    // his walk.
    if (who) {
      who->redrawn();
    } else {
      who = walkOn<StaffWalker>(town_, *employee);
      staff_.emplace_back(who);
    }
    global->employee.EmployeeNode(id, who);
    who->look();
    if (std::ranges::find(global->employee.change_employee, id) != global->employee.change_employee.end()) greeted.push_back(who);
  }
  // At most one of them speaks, and each in turn has an even chance: of two, the first does in
  // half the cases, the second in a quarter, and in the last quarter both are silent.
  for (const auto& who : greeted)
    if (random(0, 1)) {
      who->StaffSay(StaffWalker::hired);
      break;
    }
  if (!greeted.empty()) global->employee.change_employee.clear();
}

void Walkers::lookForStaff() {
  // Who has no desk comes out of the lobby's door to sit at his booth.
  for (const auto& stall : global->stall.getStallList()) {
    const auto& employee = global->employee.getEmployee(stall->id_employee());
    // figure() keeps out a second walker for somebody who is already on the map. The new one isn't
    // told to look here, as the loop below reaches him too.
    if (!settled_ || !employee || !employee->is_in_stall() || figure(employee->id())) continue;
    const auto who = walkOn<StaffWalker>(town_, *employee);
    staff_.emplace_back(who);
    global->employee.EmployeeNode(employee->id(), who);
  }
  // Place 0 collects all who sit at no booth and is never read; 1 to 10 are the booths.
  std::array<bool, 11> booths{};
  // Goes through a copy, so that a change of staff_ during look can't upset the loop, and the lock
  // keeps each one alive meanwhile. The parent is asked for after look, which may have taken him
  // off the map.
  for (const auto& one : std::vector(staff_))
    if (const auto who = one.lock()) {
      who->look();
      booths[size_t(who->booth())] |= who->parent() && !who->state_move;
    }
  std::erase_if(staff_, [](const auto& one) { return !one || !one.get()->parent(); });
  for (int booth = 1; booth <= 10; ++booth) town_.showBooth(booth, booths[size_t(booth)]);
}

// Who has lost his parent counts as absent even if somebody still holds him, so that a new figure
// can be made for him.
Ref<StaffWalker> Walkers::figure(int64_t id) const {
  for (const auto& one : staff_)
    if (one && one.get()->id_employee == id && one.get()->parent()) return one.lock();
  return {};
}

bool Walkers::walks(int64_t id) const {
  const auto who = figure(id);
  return who && who->state_move;
}

void Walkers::say(int64_t id, int situation) {
  if (const auto who = figure(id)) who->StaffSay(situation);
}

void Walkers::startMoveCeo() {
  if (const auto founder = founder_.lock()) founder->goRound();
}

// ---- Is somebody of this studio busy ----

// Who naps comes first, then whoever else waits for the player; then booths, errands on foot, and all others who are on their way.
bool Walkers::cheakMoveIn(int no) {
  const auto staff = global->company.studioEmployee(no);
  const auto tell = [](const auto& employee, std::string_view text) {
    helper::pop::message(LANG(text, {{"name", csv::employee(employee->employee_id())->name}}));
    return true;
  };
  // Two passes over the same list: if the first employee waits with another kind of event and the
  // second naps, the second is reported. Those on their way are left to the checks further down.
  for (const bool any : {false, true})
    for (const auto& employee : staff)
      if (isDue(*employee) && !walks(employee->id()) && (any || csv::employee_random_event(employee->event_id())->mission_type == naps)) {
        if (auto* scene = app.getCurScene()) scene->showStaffEvent(employee->id());
        return tell(employee, "STAFF_EVENT_ON");
      }
  for (const auto& employee : staff)
    if (employee->is_in_stall() && figure(employee->id())) return tell(employee, walks(employee->id()) ? "STAFF_EVENT_MOVE" : "STAFF_EVENT_ON");
  // Again two passes: first those who walk and have an event, then whoever walks.
  for (const bool any : {false, true})
    for (const auto& employee : staff)
      if (walks(employee->id()) && (any || employee->event_id())) return tell(employee, "STAFF_EVENT_MOVE");
  return false;
}

// ---- Taps ----

// A finger is wider than a pigeon, and than one of two who share a sofa: it means whoever is nearest.
Ref<Walker> Walkers::meant(Point on_map) const {
  // Divided by the scale, so the least size stays the same on the screen: at scale 0.5 it is 144
  // points of the map.
  const float least = 72 / town_.scale().x;
  float nearest = INFINITY;
  Ref<Walker> found;
  // Staff need no onTap to answer, but at their desks they don't, so that the tap falls to the
  // plot.
  const auto answers = [](const Walker& who) {
    const auto* staff = dynamic_cast<const StaffWalker*>(&who);
    return who.onTap || (staff && !staff->seated());
  };
  const auto hit = [&](const Ref<Node>& node) {
    auto* who = dynamic_cast<Walker*>(node.get());
    if (!who || !who->visible() || !answers(*who)) return;
    Rect box = who->box();
    // Grows evenly on both sides and only where it is too small: with a least size of 72, a box 40
    // wide and 100 high gains 16 left and right and nothing in height.
    const float more_w = std::max(0.f, least - box.w), more_h = std::max(0.f, least - box.h);
    box = {box.x - more_w / 2, box.y - more_h / 2, box.w + more_w, box.h + more_h};
    const float away = distance(box.middle(), on_map);
    if (!box.holds(on_map) || away >= nearest) return;
    nearest = away;
    found = Ref<Walker>(who);
  };
  for (const auto& node : town_.children()) {
    hit(node);
    for (const auto& up : node->children()) hit(up);  // those who fly
  }
  // Runs after the search by distance and overrides it: a hit on what hangs over somebody wins
  // even if another walker is nearer.
  for (const auto& node : town_.children())
    if (auto* who = overhead::below(*node, on_map); who && answers(*who)) found = Ref<Walker>(who);  // what he wants is as good as he
  return found;
}

void Walkers::press(const Touch& touch) {
  // While somebody is pressed, a further finger doesn't choose anybody else. If he vanishes
  // meanwhile, the weak reference is empty and nothing is tinted.
  if (touch.phase == Touch::began && !pressed_) pressed_ = Weak<Walker>(meant(town_.toLocal(touch.at)));
  if (touch.phase == Touch::moved || !pressed_) return;
  app.tintClickEffect(*pressed_.get(), touch.phase);
  if (touch.phase != Touch::began) pressed_ = {};
}

bool Walkers::onTouchLocation(Point on_map) {
  const auto who = meant(on_map);
  if (who) tap(*who);
  return bool(who);
}

void Walkers::tap(Walker& who) {
  if (tappedTwice(who)) return;
  // Holds him until the tap is dealt with, as his own handler may take him off the map.
  const Ref<Walker> keep(&who);
  if (auto* staff = dynamic_cast<StaffWalker*>(&who)) return onBtnStaff(*staff);
  helper::music::playSound("button_click");
  if (who.onTap) who.onTap();
}

void Walkers::onBtnStaff(StaffWalker& who) {
  const auto& employee = global->employee.getEmployee(who.id_employee);
  // Somebody at a booth never counts as waiting here, even with an event that is due; his tap
  // opens the booth's record.
  const bool waits = !who.state_move && !who.booth() && employee && isDue(*employee);
  // An event that needs no item is ended by the tap itself; one that does opens a window instead.
  const bool wakes = waits && csv::employee_random_event(employee->event_id())->need_item <= 0;
  helper::music::playSound(wakes ? "staff_woken" : "button_click");
  if (who.state_move) return helper::pop::message(LANG("STAFF_TOUCH_LANGUGE"));
  if (who.booth()) return void(doors::boothRecord(who.booth()));
  if (!waits) return;
  if (!wakes) return void(doors::studioWorkTask(who.id_employee));
  const auto hammer = make<Figure>("chuizi");
  hammer->play(0);
  hammer->setSpeed(2);
  overhead::hang(who, hammer)->run(wait(0.6f).then(removeSelf()));
  // Sent at once, without waiting for the hammer, which removes itself after 0.6 seconds. His
  // thanks and the rewards come with the answer, in Ears.
  ears_->help.send<EMPLOYEE_EVENT_FINISH>([&](auto& request) { request.set_id(who.id_employee); });
}
