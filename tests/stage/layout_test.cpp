/*
 * Builds layouts from JSON text and checks places, sizes, samples and tracks as the view turns and
 * time passes. A test sets the view with fit(), builds, adds the root to the scene, and after
 * another fit() has to call reviseLayout() or turnLayout() for the nodes to follow. Tracks move
 * nodes relative to their laid out places, so turning and playing must not disturb each other. The
 * last test feeds in broken values and expects the sound ones to survive.
 */
#include "stage/layout.h"

#include <nlohmann/json.hpp>

#include "on_stage.h"
#include "stage/bars.h"
#include "stage/list.h"
#include "stage/track.h"

using namespace stage;
using nlohmann::json;

TEST_F(OnStage, ALayoutFollowsTheViewAsItTurns) {
  fit(960, 640);
  const auto root = buildLayout(json::parse(R"({ "size": ["100%", "100%"], "nodes": [
    { "name": "side", "at": ["100%-50", "50%"], "size": [40, "50%"] },
    { "name": "broad", "size": ["100%-20>800", "50%>300"] },
    { "name": "moved", "at": [10, 20], "tall": { "at": [30, 40], "hidden": true } },
    { "is": "list", "name": "list", "size": ["50%", 100], "items": [{ "is": "panel", "at": ["50%", 7], "size": [50, 50] }] },
    { "is": "list", "name": "grid", "size": [200, 100], "columns": 2, "tall": { "columns": 1 }, "items": [{ "size": [50, 50] }, { "size": [50, 50] }] } ] })"));
  scene->add(root);
  EXPECT_EQ(root->position(), (Point{480, 320}));
  EXPECT_EQ(root->child("side")->position(), (Point{910, 320}));
  // What follows > is a least value. 100%-20 gives 940 at a width of 960; at 640 it would give 620
  // and is raised to 800.
  EXPECT_EQ(root->child("broad")->size(), (Size{940, 320}));
  const auto first = [&] { return root->child<List>("list")->items()[0]->position(); };
  // Half of the list's own width of 480 is 240. The height 7 goes unused, as the list stacks its
  // items itself: 100 less half of 50 is 75.
  EXPECT_EQ(first(), (Point{240, 75}));
  const auto inARow = [&] { return root->child<List>("grid")->items()[0]->position().y == root->child<List>("grid")->items()[1]->position().y; };
  EXPECT_TRUE(inARow());
  fit(640, 960);
  reviseLayout(*root);
  EXPECT_EQ(root->position(), (Point{320, 480}));
  EXPECT_EQ(root->child("side")->position(), (Point{590, 480}));
  EXPECT_EQ(root->child("side")->size(), (Size{40, 480}));
  EXPECT_EQ(root->child("broad")->size(), (Size{800, 480}));
  EXPECT_EQ(root->child("moved")->position(), (Point{30, 40}));
  EXPECT_FALSE(root->child("moved")->visible());
  EXPECT_EQ(first(), (Point{160, 75}));
  EXPECT_FALSE(inARow());
  fit(960, 640);
  reviseLayout(*root);
  EXPECT_TRUE(inARow());
  EXPECT_EQ(root->child("moved")->position(), (Point{10, 20}));
  EXPECT_TRUE(root->child("moved")->visible());
}

TEST_F(OnStage, ALayoutShowsItsSamplesOnlyWhenAsked) {
  // Built anew for each check, because samples are taken in while building. A node with "sample":
  // true exists only when they are shown.
  const auto built = [] {
    return buildLayout(
        json::parse(R"({ "nodes": [{ "is": "label", "name": "left", "text": " ", "sample": { "text": "18/30" } }, { "name": "row", "sample": true }] })"));
  };
  EXPECT_EQ(built()->child<Label>("left")->text(), " ");
  EXPECT_FALSE(built()->find("row"));
  showSamples(true);
  EXPECT_EQ(built()->child<Label>("left")->text(), "18/30");
  EXPECT_TRUE(built()->find("row"));
  showSamples(false);
}

TEST_F(OnStage, ATrackPlaysStopsAndTellsItsEnd) {
  const auto root = buildLayout(json::parse(R"({ "nodes": [{ "name": "card", "at": [100, 100] }], "tracks": {
    "open": { "card": { "by": [[0, [0, -50]], [0.5, [0, 0]]], "scale": [[0.5, 1], [1, [2, 1]]], "show": [[0, false], [0.25, true]] } } } })"));
  scene->add(root);
  const auto card = root->child("card");
  int ended = 0;
  ASSERT_TRUE(playTrack(
      *root, "open", [&] { ++ended; }, 0.5f));
  step(0.25);
  EXPECT_FALSE(card->visible());
  // At half speed 0.25 seconds are 0.125 of the track, a quarter of the way from -50 to 0, so the
  // card stands 37.5 below its place. At 0.75 of the track the scale is halfway from 1 to 2.
  EXPECT_NEAR(card->position().y, 62.5, 0.01);
  step(1.25);
  EXPECT_TRUE(card->visible());
  EXPECT_EQ(card->position(), (Point{100, 100}));
  EXPECT_NEAR(card->scale().x, 1.5, 0.01);
  stopTrack(*root, "open");
  step(5);
  EXPECT_NEAR(card->scale().x, 1.5, 0.01);
  EXPECT_EQ(ended, 0);
  playTrack(*root, "open", [&] {
    ++ended;
    scene->clear();
  });
  step(5);
  step(1);
  EXPECT_EQ(ended, 1);
  scene->add(root);
  // After 0.25 seconds the card is still 25 below its place. A new start that took this for its
  // home would drift lower each time.
  for (int i = 0; i < 3; ++i, step(0.25)) playTrack(*root, "open");  // begun anew before its end
  step(1);
  EXPECT_EQ(card->position(), (Point{100, 100}));
}

TEST_F(OnStage, WhatATrackMovesFollowsTheViewAsItTurns) {
  fit(960, 640);
  const auto root = buildLayout(json::parse(R"({ "size": ["100%", "100%"], "nodes": [
    { "name": "arrow", "at": ["100%-34", 30], "tracks": { "hop": { "loop": true, "start": true, "": { "by": [[0, [0, 0]], [1, [0, 8]], [2, [0, 0]]] } } } } ] })"));
  scene->add(root);
  const auto arrow = root->child("arrow");
  for (const auto place : {turnLayout, reviseLayout})
    for (const Size size : {Size{640, 960}, Size{960, 640}}) {
      // A hop lasts 2 seconds, so the view turns a quarter of the way through, with the arrow 4
      // off its place. The 1.5 seconds after it finish the round, when only the new place may
      // remain: 606 or 926 across.
      step(0.5);
      fit(int(size.w), int(size.h));
      root->setSize(size);
      place(*root);
      step(1.5);
      EXPECT_EQ(arrow->position(), (Point{size.w - 34, 30}));
    }
}

TEST_F(OnStage, DamagedLayoutsLeaveWhatIsWhole) {
  const auto log = std::exchange(onLog, [](std::string_view) {});
  const auto root = buildLayout(json::parse(R"({ "nodes": [7, { "name": "a", "at": "x", "size": [1e99, "1e99%"] },
    { "is": "list", "name": "b", "columns": -4, "items": 3 }, { "is": "progress", "percent": 1e30, "name": "c" }],
    "tracks": { "t": { "a": { "at": 5, "what": [[0, 1]], "scale": [[], [0], ["x", "y"], [-1, 1]] } } } })"));
  onLog = log;
  // The 7 is no node and is left out, which leaves three of the four.
  EXPECT_EQ(root->children().size(), 3u);
  EXPECT_EQ(root->child<Bar>("c")->percent(), 100);
  scene->add(root);
  EXPECT_TRUE(playTrack(*root, "t"));
  step(1);
}
