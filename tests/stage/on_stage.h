// A running scene and a finger, for tests of what stands on it.
#pragma once

#include <gtest/gtest.h>

#include "stage/scene.h"

struct OnStage : testing::Test {
  OnStage() {
    stage::enter(scene);
    stage::step(0);
  }
  void TearDown() override { scene->clear(); }  // while what its callbacks hold is still there
  template <class T>
  stage::Ref<T> put(stage::Ref<T> node, stage::Point at, stage::Size size) {
    node->setSize(size);
    node->setPosition(at);
    scene->add(node);
    return node;
  }
  static void tap(stage::Point at) {
    stage::touch(stage::Touch::began, 0, at);
    stage::touch(stage::Touch::ended, 0, at);
  }
  // A finger that moves for some frames, and is lifted.
  static void swipe(stage::Point from, stage::Point way, int frames) {
    stage::touch(stage::Touch::began, 0, from);
    for (int i = 1; i <= frames; ++i) {
      stage::step(1 / 60.);
      stage::touch(stage::Touch::moved, 0, from + way * (float(i) / float(frames)));
    }
    stage::touch(stage::Touch::ended, 0, from + way);
  }
  static void frames(int count) {
    for (int i = 0; i < count; ++i) stage::step(1 / 60.);
  }
  stage::Ref<stage::Scene> scene = stage::make<stage::Scene>();
};
