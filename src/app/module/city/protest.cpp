/*
 * Brings a crowd onto the street when the player's flag turns to 1, and plays out how the player
 * settles it. Flag messages go through look(), which acts on a change of status_; the answer to a
 * solve goes to settle(), which picks a scene by its type. Each scene leads to end(), which clears
 * the street and closes the event's layer.
 */
#include "app/module/city/protest.h"

#include "app/csv/tables/protest.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/global/pop.h"
#include "app/helper/animation.h"
#include "app/helper/armature.h"
#include "app/helper/pop.h"
#include "app/module/city/walker.h"
#include "app/module/main/protest_doors.h"
#include "app/net/commands/event.h"
#include "app/net/commands/player.h"
#include "stage/scene.h"

using namespace stage;

namespace {

constexpr Point street{883, 548};  // where the ways of guards and thugs end
constexpr float between = 0.5f, fight_lasts = 5;
enum { guards = 1, apology, gang };

const char* thug() { return stage::random(1, 2) == 1 ? "heishehuidage" : "heishehuixiaoloulou"; }

}  // namespace

Protest::Protest(Town& town) : town_(town) {
  setName("panel_wjns");
  setPosition(street);
  setAnchor({0.5f, 0});
  setSize({380, 250});
  setVisible(false);
  look();
  listen<PLAYER_FLAG_CHANGE_NOTIFY>([this](const auto&) { look(); });
  listen<PLAYER_FLAG_GET>([this](const auto&) { look(); }, quietly);
  listen<PROTEST_SOLVE>([this](const auto& outcome) { settle(int(csv::protest(outcome.id())->type)); }, quietly);
}

void Protest::look() {
  // Only the step to 1 draws the crowd; a repeated 1 would otherwise clear the node and wipe away
  // a running fight.
  const int before = std::exchange(status_, global->player.flag_protest_status());
  if (before != 1 && status_ == 1) addPlayerEventTrouble();
}

void Protest::addPlayerEventTrouble() {
  clear();
  const auto crowd = helper::armature::createByName("wanjianaoshi");
  crowd->setPosition({size().w / 2, 0});
  crowd->setScale(Town::tall);
  crowd->play("stand");
  add(crowd);
  setVisible(true);
}

bool Protest::onTouchLocation(Point on_map) { return visible() && box().holds(on_map) && doors::playerTrouble(); }

void Protest::settle(int way) {
  if (way == guards) {
    // Four guards leave at 0, 0.5, 1 and 1.5 s. Only the first leads, since every leader's arrival
    // starts a fight.
    for (int i = 0; i < 4; ++i) startMoveStaffToTrouble(between * float(i), "baoan", {"born_door1", "door1_naoshi"}, i == 0);
  } else if (way == gang) {
    for (const float delay : {0.f, between}) {
      startMoveStaffToTrouble(delay, thug(), {"dashou1_naoshi"}, delay == 0);
      startMoveStaffToTrouble(delay, thug(), {"dashou2_naoshi"}, false);
    }
  } else if (way == apology) {
    helper::pop::holdTouches(false);
    // The callback may come when this node is gone, so it holds a weak reference.
    doors::apologize([self = Weak<Protest>(this)] {
      if (const auto protest = self.lock()) protest->end();
    });
  } else {
    after(0.2f, [this] { end(); });
  }
}

// With a delay the start outlives this call. The legs are copied into way for that, but armature
// stays a view and must point to text that lives on, such as a literal.
void Protest::startMoveStaffToTrouble(float delay, std::string_view armature, std::initializer_list<const char*> legs, bool leads) {
  routes::Way way;
  for (const char* leg : legs) way.push_back({.leg = leg});
  const auto set_out = [this, armature, way, leads] {
    const auto figure = walkOn<Walker>(town_, armature);
    figure->walk(way, [this, leads, figure = figure.get()] {
      if (leads) fight();
      figure->remove();
    });
  };
  if (delay > 0)
    after(delay, set_out);
  else
    set_out();
}

void Protest::fight() {
  const auto dust = helper::animation::createByName("player_fight");
  dust->setPosition(centre());
  add(dust);
  after(fight_lasts, [this] { end(); });
}

void Protest::end() {
  helper::pop::holdTouches(false);
  global->pop.popLayerByType(PlayerEvent);
  clear();
  setVisible(false);
}
