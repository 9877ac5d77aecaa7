/*
 * Turns named legs, or one straight line, into a single chain of actions that moves a figure and
 * calls back at its end. walk and walkTo only build steps in map coordinates; go cancels the old
 * chain and runs the new one under one tag. halt stops by that tag, so a walk that is cut short
 * never calls `arrived`. state_move is true in between.
 */
#include "app/module/city/walker.h"

#include "app/csv/tables/armature.h"

using namespace stage;
using routes::Stretch;
using routes::Way;

namespace {

constexpr int moving = 9999;  // the tag of his steps

std::string_view figureOf(std::string_view armature) {
  const auto row = csv::armature(armature);
  if (!row) missing("armature", armature);
  return row && !row->figure.empty() ? row->figure : armature;
}

}  // namespace

Walker::Walker(Town& town, std::string_view armature) : Figure(figureOf(armature)), town_(town), armature_(armature) {
  setName("npcStaff" + armature_);
  setScale(Town::tall);
  skip(float(random(0., 4.)));
}

void Walker::act(std::string_view action, Facing facing, bool loop) {
  // facing() reads both halves back, the prefix of the movement and the sign of the horizontal
  // scale, so a change here has to be made there too.
  std::string movement = facing.back ? "back_" : "front_";
  play(movement += action, loop);
  setSpeed(1);
  setScale(Point{facing.right ? -Town::tall : Town::tall, Town::tall});
}

// Who sits hands over a second point, 30 below the foot of his seat: feet at y 300 with `up` 21
// give 249.
void Walker::stay(Point feet, float up) { town_.place(*this, feet, up > 0 ? feet - Point{0, up + 30} : feet); }

Point Walker::head() const { return position() + Point{0, size().h * Town::tall}; }

float Walker::walk(const Way& way, Callback arrived, const Gait& gait) {
  std::vector<Step> steps;
  for (const Stretch& stretch : way) {
    const Routes::Leg* leg = Routes::get().leg(stretch.leg);
    if (!leg) {
      missing("leg", stretch.leg);
      continue;
    }
    const auto point = [&](Point p) { return routes::onMap(town_, leg->space, p, stretch.plot); };
    // Only a view of the name is kept, and the chain reads it later: the text has to outlive the
    // walk.
    const std::string_view move = gait.move.empty() ? stretch.move : gait.move;
    const auto& segments = leg->segments;
    for (size_t i = 0; i < segments.size(); ++i) {
      // Backwards, both the order and the ends are swapped: of three segments the third comes
      // first, from its res_pos2 to its res_pos1.
      const auto& segment = segments[stretch.back ? segments.size() - 1 - i : i];
      const Point ends[] = {point(segment.res_pos1), point(segment.res_pos2)}, from = ends[stretch.back], to = ends[!stretch.back];
      const bool pause = i == 0 && stretch.pause > 0;
      // Two legs meet at a door, within a step or two.
      if (!steps.empty() && !stretch.away && distance(steps.back().to, from) > 4) steps.push_back({steps.back().to, from, move});
      steps.push_back({from, to, move, pause ? stretch.pause : 0, pause && stretch.away});
    }
  }
  return go(steps, std::move(arrived), gait);
}

float Walker::walkTo(Point target, Callback arrived, const Gait& gait) {
  return go({{position(), target, gait.move.empty() ? "walk" : gait.move}}, std::move(arrived), gait);
}

// halt comes before state_move is set because it clears the flag. With no steps at all, `arrived`
// is still called, after a wait of 0.
float Walker::go(const std::vector<Step>& steps, Callback arrived, const Gait& gait) {
  halt();
  state_move = true;
  float all = 0;
  Action way = wait(0);
  for (const Step& step : steps) {
    const float seconds = distance(step.from, step.to) / gait.speed;
    all += step.pause + seconds;
    if (step.pause > 0) {
      const auto rest = call([this, away = step.away] { away ? setVisible(false) : act("stand", facing()); });
      way = std::move(way).then(rest).then(wait(step.pause)).then(show());
    }
    way = std::move(way).then(call([this, step, gait] { set(step, gait); })).then(moveTo(step.to, seconds));
  }
  // Sets him on the first step now instead of when the chain gets to it; if he pauses first, he
  // must not walk yet.
  if (!steps.empty() && steps.front().pause <= 0) set(steps.front(), gait);
  // The flag falls before `arrived` is called, so that a new walk begun in there keeps its own.
  run(std::move(way)
          .then(call([this, arrived = std::move(arrived)] {
            state_move = false;
            if (arrived) arrived();
          }))
          .tagged(moving));
  return all;
}

void Walker::halt() {
  stop(moving);
  state_move = false;
}

// At the start of a step he faces where it leads: level ones towards us, upright ones to the left.
void Walker::set(const Step& step, const Gait& gait) {
  setPosition(step.from);
  act(step.move, {.back = step.from.y < step.to.y, .right = step.from.x < step.to.x});
  setSpeed(gait.hurry);
}

namespace routes {

Point onMap(Town& town, std::string_view space, Point point, int plot) {
  const auto& spaces = Routes::get().spaces();
  const auto found = spaces.find(space);
  if (found == spaces.end()) {
    missing("space of the routes", space);
    return point;
  }
  // A point 10, 20 in a space with origin 100, 200, on a plot at 1000, 0, lands on 1110, 220. Plot
  // 0 adds nothing.
  return point + found->second.origin + (plot ? town.plot(plot).position() : Point());
}

Point thing(Town& town, std::string_view space, std::string_view name) {
  if (const Point* at = Routes::get().thing(space, name)) return onMap(town, space, *at);
  missing("thing of the routes", std::string(space) + "/" + std::string(name));
  return {};
}

}  // namespace routes
