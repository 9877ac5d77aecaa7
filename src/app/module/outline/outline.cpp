// The travel club: where the staff can go, who is on the way, and what they bring home.
#include "app/net/commands/outline.h"

#include <algorithm>

#include "app/app.h"
#include "app/component/countdown.h"
#include "app/config/lang.h"
#include "app/csv/tables/travel.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/pop.h"
#include "app/module/gamecontest/doors.h"
#include "app/module/outline/doors.h"
#include "app/module/outline/places.h"
#include "app/system/node_ext.h"
#include "stage/list.h"

using namespace stage;
using ConfigMsg_pb::MissionRewardList;
using LogicMsg_pb::TravelInfo, LogicMsg_pb::TravelInfoList;

namespace {

// The picker takes the place of the club's window, so both ends lead on: a sure choice to the
// details of this place, anything else back to the club.
void chooseTraveller(int place) {
  popUp<StaffPicker>(StaffChoice{.errand = StaffChoice::travel,
                                 .closed = [place](const Staff& picked, bool sure) { sure ? doors::outlineDetail(place, picked) : doors::outline(); }});
}

// Keeps the last known trips in trips_ and draws rows from them. The server's list replaces them
// all and a change notice replaces one; touches only send requests or open other windows, and the
// rows follow when the server answers.
class OutLine final : public PopupLayer {
 public:
  OutLine() : PopupLayer("outline/OutLine", {.mask_closable = true}) {
    const auto all = window_->child<Button>("btn_all");
    all->setTitle(LANG("OUTLINE_GET_ALL_1") + LANG("OUTLINE_GET_ALL_2"));
    all->onTouch(app.commClickHandler([this] { collectAll(); }));
    helper::action::panelComeIn(*main_node);

    listen<TRAVEL_LIST>([this](const TravelInfoList& trips) { show(trips); });
    listen<TRAVEL_CHANGE_NOTIFY>([this](const TravelInfo& trip) { changed(trip); });
    // One trip or all of them, the answer is the same kind of list and opens the same window. It
    // doesn't touch the rows, which are redrawn by the change notice.
    const auto unpack = [](const MissionRewardList& gifts) { doors::rewards(gifts, LANG("OUT_COMM_DES1"), LANG("OUT_COMM_DES2")); };
    listen<TRAVEL_COLLECT>(unpack);
    listen<TRAVEL_COLLECT_ALL>(unpack);
  }

 private:
  void askServer() override { app.net.send<TRAVEL_LIST>(); }
  void onExit() override { global->guide.notEndStart(FunGuideType::BackMain); }

  void show(const TravelInfoList& trips) {
    trips_ = trips;
    showCollect();
    list_->removeItems();
    helper::component::fillInTurn(*list_, size_t(trips_.list_size()), 0.1f, [this](Node& row, size_t i) {
      // The trip's id goes into the row's name, by which changed() finds the row again. Position
      // wouldn't do, as the notice carries only the trip.
      row.setName("trip_" + std::to_string(trips_.list(int(i)).id()));
      showTrip(row, trips_.list(int(i)));
      if (i == 0) teach(row);
    });
  }
  // Updates trips_ before showCollect(), which reads it. Rows are filled in turn, so this one may
  // not exist yet; then nothing is drawn now, and the row takes the new data from trips_ when its
  // turn comes.
  void changed(const TravelInfo& trip) {
    for (auto& old : *trips_.mutable_list())
      if (old.id() == trip.id()) old = trip;
    showCollect();
    if (const auto row = list_->seek("trip_" + std::to_string(trip.id()))) showTrip(*row, trip);
  }

  // The first journey is made together with the secretary.
  void teach(Node& row) {
    // Runs after showTrip(), which decides whether the free part is shown at all.
    const auto add = row.child("free/btn_add");
    if (global->guide.isGuideOver(FunGuideType::OutLine) || !add->visible()) return;
    // From here on the button answers to this name only, so showFree() looks for both when the row
    // is drawn again.
    add->setName("outLine_Guide");
    list_->setInertia(false);
    after(0.1f, [] { global->done("journeys.shown"); });
  }

  void showTrip(Node& row, const TravelInfo& trip) {
    const auto place = csv::travel(trip.id());
    // A trip that the table doesn't know hides its row instead of failing on the missing place.
    if (!place) return row.setVisible(false);
    const auto picture = row.child<Sprite>("sea/img");
    picture->setPicture(pictureOf(trip.id()));
    picture->setGrey(!trip.is_unlock());
    row.child<Label>("sea/name")->setText(place->name);
    // The word is also the name of the part to show. The tests go in order: a locked place is
    // "locked" whatever else is set, and one unlocked and started but not finished is "away".
    const std::string_view state = !trip.is_unlock() ? "locked" : !trip.is_start() ? "free" : trip.is_finish() ? "back" : "away";
    for (const char* one : {"locked", "free", "away", "back"}) row.child(one)->setVisible(state == one);
    const auto part = row.child(state);
    if (state == "locked") showLocked(*part, *place);
    if (state == "free") showFree(*part, *place);
    if (state == "away") showAway(*part, trip);
    // The whole part is the button. The id is copied, since the trip is only borrowed for this
    // call.
    if (state == "back") part->onTouch(app.commClickHandler([id = trip.id()] { app.net.send<TRAVEL_COLLECT>([=](auto& request) { request.set_id(id); }); }));
  }

  void showLocked(Node& part, const csv::Travel& place) {
    part.child<Label>("txt_doc")->setText(place.doc);
    part.child("btn_lock")->onTouch(app.commClickHandler([this, id = int(place.id)] {
      // Where to go next is set before the window is removed. The contest gets the place's id.
      back = doors::contest.back(id);
      removePopSelf();
    }));
  }

  void showFree(Node& part, const csv::Travel& place) {
    showItems(*part.child<List>("items"), place.item1, place.item2);
    const auto add = part.find("btn_add") ? part.child("btn_add") : part.child("outLine_Guide");
    add->onTouch(app.commClickHandler([this, id = int(place.id)] {
      // The flag goes first and the window only after its movement out. The picker needs nothing
      // but the copied id, so it can open once remove() has been called.
      removePopFlag();
      hush();
      after(helper::action::panelComeOut(*main_node), [this, id] {
        remove();
        chooseTraveller(id);
      });
    }));
  }

  static void showAway(Node& part, const TravelInfo& trip) {
    countdown(*part.child<Label>("countdown/time"), trip.end_time());
    const auto seat = part.child("face");
    // A change notice can draw the same row again, so the old face is cleared first or faces would
    // lie on top of each other. Only the first traveller is shown.
    seat->clear();
    if (trip.id_employees().array_size()) {
      const auto face = helper::component::createStaffItemIcon(trip.id_employees().array(0), {.scale = 0.8f});
      face->setPosition(seat->centre());
      seat->add(face);
    }
    const auto found = part.child<List>("items");
    found->removeItems();
    // The rewards are copied into the filler, which then doesn't depend on the trip passed in.
    found->fill(size_t(trip.rewards().list_size()), [rewards = trip.rewards()](Node& cell, size_t i) {
      const auto& reward = rewards.list(int(i));
      helper::component::showItem(*cell.child<Sprite>("img_item"), reward.type_id(), {.count = reward.num(), .tip = true});
    });
  }

  bool somebodyIsBack() const {
    return std::ranges::any_of(trips_.list(), [](const TravelInfo& trip) { return trip.is_start() && trip.is_finish(); });
  }
  // Grey is only a look: the touch still reaches collectAll(), which makes the same test and
  // answers with a message when nobody is back.
  void showCollect() { gray(*window_->child("btn_all"), !somebodyIsBack()); }
  void collectAll() { somebodyIsBack() ? void(app.net.send<TRAVEL_COLLECT_ALL>()) : helper::pop::message(LANG("OUTLINE_NOT_MAN")); }

  // These are set up before the constructor's body, which already uses window_, and in this order,
  // as list_ is found through window_.
  Ref<Node> window_ = main_node->child("window");
  Ref<List> list_ = window_->child<List>("list");
  TravelInfoList trips_;
};

}  // namespace

WINDOW(doors::outline, OutLine);
