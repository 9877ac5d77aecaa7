// Somebody who walks on the company's map: along the legs of the routes, from room to room, with true depth.
//
//   auto guest = walkOn<Walker>(town, "xiaofan");
//   guest->walk({{.leg = "door1_view3", .back = true}, {.leg = "safa2_door1", .back = true}}, [this] { sit(); });
//
// His steps are actions of his own, so they end with him and leave nothing behind.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "app/component/town.h"
#include "app/config/routes.h"
#include "app/global/employee.h"
#include "app/module/city/ways.h"

struct Gait {
  float speed = 450;           // points a second
  std::string_view move = {};  // "run_01"; without one, what the way says
  float hurry = 1.5f;          // of the figure's own movement
};

struct Facing {
  bool back = false, right = false;  // else one sees his face, and he looks to the left
};

class Walker : public stage::Figure {
 public:
  Walker(Town& town, std::string_view armature);  // a row of the table "armature"

  // Sets out at once, from the first point of the way. Tells how long it takes. He is on his way until `arrived`.
  float walk(const routes::Way& way, stage::Callback arrived = {}, const Gait& gait = {});
  float walkTo(stage::Point target, stage::Callback arrived, const Gait& gait);  // straight there
  void halt();                                                                   // stays where he is, and doesn't arrive
  bool& state_move = data<StaffWalk>().state_move;                               // for windows, too: who is on his way can't be sent elsewhere

  void act(std::string_view action, Facing facing = {}, bool loop = true);  // "sit", "work"
  Facing facing() const { return {.back = movement().starts_with("back"), .right = scale().x < 0}; }
  // Stays somewhere: on the ground, or sitting on what `up` is the height of.
  void stay(stage::Point feet, float up = 0);
  stage::Point head() const;  // on the map, a little above it
  Town& town() const { return town_; }
  const std::string& armature() const { return armature_; }

  std::function<void()> onTap;  // none: a tap goes on to what is behind him

 private:
  struct Step {
    stage::Point from, to;
    std::string_view move;
    float pause = 0;
    bool away = false;
  };
  float go(const std::vector<Step>& steps, stage::Callback arrived, const Gait& gait);
  void set(const Step& step, const Gait& gait);
  Town& town_;
  std::string armature_;
};

template <class T = Walker, class... A>
stage::Ref<T> walkOn(Town& town, A&&... args) {
  auto made = stage::make<T>(town, std::forward<A>(args)...);
  town.addWalker(made);
  return made;
}

namespace routes {
stage::Point onMap(Town& town, std::string_view space, stage::Point point, int plot = 0);
// A thing of the table, or the map's corner and a line in the log.
stage::Point thing(Town& town, std::string_view space, std::string_view name);
}  // namespace routes
