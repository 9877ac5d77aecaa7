/*
 * Brings a crowd to a wanted size, with figures that run in from both edges and walk off again.
 * number compares the count with all_ and calls come or go until they match, each with a longer
 * wait than the one before. Whoever leaves is out of all_ at once, though his figure stays in the
 * scene until his walk is over.
 */
#include "app/module/gamecontest/listeners.h"

#include <array>

#include "app/csv/tables/employee.h"
#include "app/global/employee.h"
#include "app/helper/armature.h"

using namespace stage;

namespace {

constexpr float apart = 0.15f, way = 1.1f;  // seconds
constexpr float free_middle = 160;
constexpr std::array people{"Fan", "Singer", "Chef", "Nurse", "Cowboy", "Dancer", "Baker", "Astronaut", "Clown", "Boxer", "Bunny", "Gardener"};

}  // namespace

Ref<Figure> figureOf(const LogicMsg_pb::EmployeeInfo& who) {
  return helper::armature::createByName(csv::employee(EmployeeManager::kindOf(who.employee_id()))->action, {}, 1);
}

void Listeners::number(size_t count) {
  for (int i = 0; all_.size() < count; ++i) come(apart * float(i));
  for (int i = 0; all_.size() > count; ++i) go(apart * float(i));
}

// From both sides by turns, the next ones behind the first.
void Listeners::come(float wait_for) {
  // The number of those already there gives the place. Number 5 is odd and goes to the right; 5 /
  // 2 is 2, so he stands two rooms beyond free_middle, at height 14 + 26 = 40 and with z 3.
  const size_t number = all_.size();
  const float side = number % 2 ? 1 : -1, edge = middle_.parent()->size().w / 2, room = (edge - free_middle) / float(people.size() / 2);
  const auto one = make<Figure>(people.at(number % people.size()));
  const Point spot{side * (free_middle + room * float(number / 2)), 14 + 13 * float(number / 2 % 3)};
  one->setPosition(side * (edge + 40), spot.y);
  one->setScale({1.35f * side, 1.35f});  // he looks at the middle
  one->play("front_run");
  one->run(wait(wait_for).then(moveTo(spot, way)).then(call([&one = *one] { one.play("front_cheer"); })));
  middle_.add(one, 5 - int(number / 2 % 3));
  all_.push_back(one);
}

void Listeners::go(float wait_for) {
  // The last to come is the first to go, so the places stay filled from the middle outwards and
  // the next come finds its place by the size of all_.
  const auto one = all_.back();
  all_.pop_back();
  // The sign of the scale still tells his side, so it is read before the turn below flips it.
  const float side = one->scale().x > 0 ? 1 : -1, edge = middle_.parent()->size().w / 2;
  // He may still be on his way in; that run must not go on beside the walk out.
  one->stop();
  one->setScale({-one->scale().x, one->scale().y});
  one->play("front_walk");
  one->run(wait(wait_for).then(moveTo({side * (edge + 40), one->position().y}, 2 * way)).then(removeSelf()));
}
