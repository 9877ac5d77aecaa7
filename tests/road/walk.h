// Walks through the running client as a player does, with the test server in the same process and both on one clock.
//
//   TEST_F(Walk, NamesTheCompany) {
//     start();
//     type("panel_name/input", "Star Studio");
//     tap("btn_ok");
//     play(1);
//     EXPECT_EQ(read("txt_name"), "Star Studio");
//     picture("named");
//   }
//
// A node is named by a path whose first name is looked for everywhere, from the top of the screen down.
// Every walk has the same luck; --gtest_random_seed=N gives it another.
// PICTURES=FOLDER ./test road keeps the pictures; without it there is no screen, and a walk takes an eighth of the time.
#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "app/app.h"
#include "app/component/gold_confirm.h"
#include "app/component/rich_text.h"
#include "app/config/config.h"
#include "app/config/const.h"
#include "app/helper/http.h"
#include "app/system/profile.h"
#include "server/server.h"
#include "stage/edit.h"
#include "stage/fingers.h"
#include "stage/scene.h"

class Walk : public testing::Test {
 protected:
  Walk() {
    static const auto window = std::getenv("PICTURES") ? std::make_unique<stage::Window>(stage::Window::Options{.hidden = true}) : nullptr;
    window_ = window.get();
    static const bool fonts = stage::setFonts("font/latin.ttf", const_::FONT_NAME);
    EXPECT_TRUE(fonts);
    app.setFrame = [](int width, int height) { stage::fit(width, height); };
    static const Profile untouched = app.profile;
    app.profile = untouched;
    GoldConfirm::asks = true;
  }

  // Up to the login scene. Only the first start of a process shows the logo.
  void start(bool lying = true) {
    turn(lying);
    if (std::exchange(started_, true))
      app.enterScene("LoginScene");
    else
      app.run();
    for (int i = 0; i < 100 && !(stage::running() && stage::running() == app.getCurScene()); ++i) play(0.05);
    play(0.05);
    stage::chance().seed(uint64_t(GTEST_FLAG_GET(random_seed)));
  }
  // Up to an empty scene, for those who log in without the login's screens.
  void startBehindTheDoor(bool lying = true) {
    started_ ? turn(lying) : start(lying);
    stage::enter(stage::make<stage::Scene>());
    play(0.1);
    stage::chance().seed(uint64_t(GTEST_FLAG_GET(random_seed)));
  }
  void play(double seconds) { server.play(seconds); }

  // The node itself, or a failure that names it and an empty handle.
  template <class T = stage::Node>
  stage::Ref<T> node(std::string_view path) {
    if (auto found = wanted<T>(path)) return found;
    ADD_FAILURE() << "nothing on the screen is called " << path;
    return {};
  }
  bool shows(std::string_view path) {
    const auto found = wanted<stage::Node>(path);
    const stage::Node* up = found.get();
    while (up && up->visible()) up = up->parent();
    return found && !up;
  }

  // With a finger on its middle. Something else that would take the touch is a failure: a player couldn't do it either.
  void tap(std::string_view path) {
    const auto wanted = node(path);
    if (!wanted) return;
    const stage::Point at = wanted->worldCentre();
    if (const auto what = hindrance(*wanted, at); !what.empty()) ADD_FAILURE() << path << " " << what;
    tapAt(at);
  }
  // Why a finger there doesn't reach it; empty: it does.
  static std::string hindrance(const stage::Node& wanted, stage::Point at) {
    const stage::Node* taker = stage::touchedAt(at);
    if (!taker) return "can't be tapped";
    const auto holds = [](const stage::Node* one, const stage::Node* other) {
      while (other && other != one) other = other->parent();
      return other == one;
    };
    return holds(taker, &wanted) || holds(&wanted, taker) ? "" : "is covered by " + taker->name();
  }
  void tapAt(stage::Point at) {
    stage::touch(stage::Touch::began, 0, at);
    play(0.05);
    stage::touch(stage::Touch::ended, 0, at);
    play(0.6);  // past the guard of the buttons
  }
  // A quick finger: the next thing may happen while what it set off still moves.
  void flick(stage::Point at) {
    stage::touch(stage::Touch::began, 0, at);
    play(0.02);
    stage::touch(stage::Touch::ended, 0, at);
    play(0.08);
  }
  void type(std::string_view path, std::string_view text) {
    if (const auto edit = node<stage::Edit>(path)) edit->setText(text);
  }
  std::string read(std::string_view path) {
    const auto found = node(path);
    if (auto* label = dynamic_cast<stage::Label*>(found.get())) return richOf(*label);
    if (auto* plaque = dynamic_cast<stage::Plaque*>(found.get())) return plaque->label().text();
    if (auto* button = dynamic_cast<stage::Button*>(found.get())) return button->title();
    if (auto* edit = dynamic_cast<stage::Edit*>(found.get())) return edit->text();
    return "";
  }

  void picture(const std::string& name) {
    const char* folder = std::getenv("PICTURES");
    if (!folder) return;
    std::filesystem::create_directories(folder);
    const auto& view = stage::view();
    window_->frame();  // some things, such as ribbons, take their size while they are drawn
    EXPECT_TRUE(window_->picture(std::string(folder) + "/" + name + ".png", int(view.size.w * view.scale), int(view.size.h * view.scale)));
  }
  // Of a lying view, and as it stands.
  void pictures(const std::string& name) {
    picture(name);
    stage::fit(640, 960);
    play(0.3);
    picture(name + "_tall");
    stage::fit(960, 640);
    play(0.3);
  }

  Server server;

 private:
  void turn(bool lying) {
    lying ? stage::fit(960, 640) : stage::fit(640, 960);
    helper::http::setAddresses({server.url()});
  }
  static stage::Ref<stage::Node> topmost(stage::Node& root, std::string_view name) {
    const auto& children = root.children();
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
      if (!(*child)->visible()) continue;
      if ((*child)->name() == name) return *child;
      if (auto found = topmost(**child, name)) return found;
    }
    return {};
  }
  template <class T>
  static stage::Ref<T> wanted(std::string_view path) {
    const auto slash = path.find('/');
    for (stage::Node* root : {&stage::overlay(), static_cast<stage::Node*>(stage::running())}) {
      if (!root) continue;
      auto found = topmost(*root, path.substr(0, slash));
      if (found && slash != path.npos) found = found->find(path.substr(slash + 1));
      if (auto* wanted = dynamic_cast<T*>(found.get())) return stage::Ref<T>(wanted);
    }
    return {};
  }
  stage::Window* window_;
  inline static bool started_ = false;
};
