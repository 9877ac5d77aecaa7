/*
 * Plays figures and particles in a scene by stepping the clock, and checks events, joints and
 * whether things leave the stage. The fixture enters the scene before a figure is added. Times are
 * taken from seconds() rather than written out, so the tests hold when a movement's length
 * changes. One test drops the shared figure data beneath a live figure, another removes a figure
 * from inside its own event.
 */
#include "stage/figure.h"

#include <gtest/gtest.h>

#include <cmath>

#include "stage/scene.h"

using namespace stage;

namespace {
struct Moving : testing::Test {
  Moving() {
    enter(scene);
    step(0);
  }
  ~Moving() override { scene->clear(); }
  Ref<Scene> scene = make<Scene>();
};
}  // namespace

TEST_F(Moving, FiguresTellWhereTheyAre) {
  auto figure = make<Figure>("Coder");
  std::vector<Figure::Event> told;
  figure->onEvent([&](Figure&, Figure::Event event) { told.push_back(event); });
  scene->add(figure);
  ASSERT_TRUE(figure->play("front_cheer", false));
  step(figure->seconds() * 0.9);
  EXPECT_EQ(told, std::vector{Figure::started});
  figure->pause(true);
  step(5);
  EXPECT_EQ(told.size(), 1u);
  figure->pause(false);
  step(5);
  EXPECT_EQ(told, (std::vector{Figure::started, Figure::completed}));
  told.clear();
  figure->play(0);
  figure->setSpeed(2);
  // At double speed a step of 0.51 lengths is 1.02 rounds, so each of the three steps passes one
  // end.
  for (int i = 0; i < 3; ++i) step(figure->seconds() * 0.51);
  EXPECT_EQ(told, (std::vector{Figure::started, Figure::looped, Figure::looped, Figure::looped}));
}

TEST_F(Moving, ARoundEndsWithoutAGap) {
  auto car = make<Figure>("chuzuche");
  scene->add(car);
  car->play("run01");
  const double round = car->seconds();
  // Stops ever closer before the end, down to where a float can't tell the time from the end
  // itself. Joints worked out there must not become NaN.
  for (const double before : {1e-4, 1e-6, 1e-8, 1e-10}) {
    car->play("run01");
    step(round - before);
    for (const char* part : {"driver", "body", "front0", "back1", "load", "aerial"}) EXPECT_FALSE(std::isnan(car->joint(part).x)) << part << ", " << before;
  }
}

TEST_F(Moving, FiguresGoOnWhenTheirDataIsDropped) {
  auto figure = make<Figure>("Pigeon");
  scene->add(figure);
  dropFigures();
  EXPECT_TRUE(figure->play("fly02"));
  const Point head = figure->joint("head");
  figure->play("fly01");
  // A joint at x in one movement lies at width - x in the other, so the two add up to the width.
  EXPECT_NEAR(figure->joint("head").x + head.x, figure->size().w, 0.01);  // the same, mirrored
  EXPECT_GT(head.y, figure->size().h / 2);
  EXPECT_TRUE(hasFigure("Pigeon") && !hasFigure("Nobody"));
}

TEST_F(Moving, WhatIsUnknownIsToldOnce) {
  expectMissing("figure", "Nobody");
  expectMissing("movement", "Coder/front_swim");
  EXPECT_FALSE(make<Figure>("Nobody")->play(0));
  auto figure = make<Figure>("Coder");
  EXPECT_FALSE(figure->play("front_swim"));
  EXPECT_EQ(figure->movement(), "front_stand");
}

TEST_F(Moving, AFigureMayLeaveInsideItsOwnEvent) {
  auto figure = make<Figure>("Coder");
  scene->add(figure);
  figure->play(0, false);
  figure->onEvent([](Figure& self, Figure::Event) { self.remove(); });
  const Weak<Figure> watch(figure);
  // Only the scene holds the figure now, so remove() in the event ends it while its own callback
  // runs.
  figure = {};
  step(10);
  EXPECT_FALSE(watch);
}

TEST_F(Moving, ParticlesEndByThemselves) {
  const Window window({.hidden = true});
  auto party = make<Particles>("confetti"), trail = make<Particles>("item_quality_light_0");
  scene->add(party);
  scene->add(trail);
  EXPECT_EQ(party->count(), 90u);
  for (int i = 0; i < 60; ++i) step(1 / 60.);
  EXPECT_TRUE(party->onStage());
  EXPECT_GT(trail->count(), 5u);
  trail->stopMaking();
  for (int i = 0; i < 180; ++i) step(1 / 60.);
  EXPECT_FALSE(party->onStage());
  EXPECT_FALSE(trail->onStage());
}
