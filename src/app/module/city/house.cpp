/*
 * Puts three figures on the map and gives two of them something to open. The founder sits until
 * goRound() sends him along a chain of legs, and the end of the walk seats him again; his tap
 * works only while he sits. The messenger stands at a fixed spot under his marks, and his tap
 * leads to a letter or a mission. The receptionist only sits.
 */
#include "app/module/city/house.h"

#include <fmt/format.h>

#include "app/app.h"
#include "app/config/ids.h"
#include "app/config/lang.h"
#include "app/csv/tables/employee.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/papa.h"
#include "app/global/player.h"
#include "app/global/scope.h"
#include "app/global/second_zone.h"
#include "app/helper/go_to.h"
#include "app/helper/pop.h"
#include "app/module/city/overhead.h"
#include "app/module/npc/papa_doors.h"
#include "app/module/studio/making.h"

using namespace stage;
using routes::Way;

namespace {

void openPlatforms() {
  if (!helper::logic::levelOpens(feature::platforms)) return;
  // Finds the first platform that isn't locked. The loop stops at the last id without asking about
  // it, so the lock is asked once more below, and if all are locked the window opens on 1.
  int platform = 1;
  while (platform < platform_id::last && global->scope.getScopeIs_lock(platform)) ++platform;
  doors::scope(global->scope.getScopeIs_lock(platform) ? 1 : platform, false);
}

void openStory() {
  const auto& mission = global->papa.getPapaMission();
  if (!mission) return helper::pop::message(LANG("NPC_MISSION_NIL"));
  // The window is chosen before changeState() runs, so the choice rests on the state the tap
  // found.
  mission->show_talk() == 1 ? doors::papaLetter() : doors::papaMission();
  global->papa.changeState();
}

}  // namespace

// ---- The founder ----

Founder::Founder(Town& town, std::string_view armature) : Walker(town, armature) {
  after(0, [this] { sitDown(); });
}

void Founder::sitDown() {
  act("sit");
  stay(routes::thing(town(), "studio_1000", "img_chair3") + Point{-8, 8}, 12);
  onTap = openPlatforms;
}

void Founder::goRound() {
  // A walk under way is left alone, with its route and its end callback.
  if (state_move) return;
  onTap = {};
  const auto pause = [] { return float(random(1, 5)); };
  Way way = {{.leg = "fg1000_door4"},
             {.leg = "door4_door2"},
             {.leg = "door2_stop1"},
             {.leg = "stop1_stop2", .pause = pause()},
             {.leg = "stop2_door2", .pause = pause()}};
  // Each leg must begin where the one before ended, and .back walks a leg from its second end to
  // its first. The first part leaves him at door2. Upstairs he goes on to door3, round the stops
  // and down to door4; without the second zone one leg takes him from door2 to door4. Both
  // branches have to end there, because the last leg starts at door4.
  const Way upstairs = {{.leg = fmt::format("door3_door2_{}", random(1, 2)), .back = true},
                        {.leg = "door3_stop3"},
                        {.leg = "stop3_stop4", .pause = pause()},
                        {.leg = "stop4_door3", .pause = pause()},
                        {.leg = "door4_door3", .back = true}};
  if (secondZoneIsOpen())
    way.insert(way.end(), upstairs.begin(), upstairs.end());
  else
    way.push_back({.leg = "door4_door2", .back = true});
  way.push_back({.leg = "fg1000_door4", .back = true});
  walk(way, [this] { sitDown(); });
}

// ---- The others ----

Ref<Walker> seatReceptionist(Town& town) {
  const auto woman = walkOn(town, "qiantaiyindaoyuan");
  woman->act("sit");
  const Point chair = routes::thing(town, "studio_0", "img_chair2") + Point{-5, 15};
  town.place(*woman, chair, chair);
  return woman;
}

Ref<Walker> placePapa(Town& town) {
  const auto papa = walkOn(town, csv::employee(PapaMissionManager::messenger)->action);
  papa->setName("papa_npc");
  papa->act("stand");
  papa->stay(routes::onMap(town, "studio_1000", {660, 170}));
  papa->onTap = openStory;
  const auto marks = app.loadJson(nullptr, "city/Papa"), img = marks->child("img"), ex = marks->child("ex");
  overhead::pulse(*img);
  overhead::hop(*ex);
  // The exchange sets is_second and yields its old value, so the marks show at the first placing
  // whatever isRewatdGet() says, and afterwards only when that is true.
  const bool calls = !std::exchange(global->papa.is_second, true) || global->papa.isRewatdGet();
  for (const auto& mark : {img, ex}) mark->setVisible(calls);
  marks->setScale(0.62f);
  overhead::hang(*papa, marks);
  global->papa.setPapaNpc(marks.get());
  if (auto* scene = app.getCurScene()) scene->showStaffEvent();
  return papa;
}
