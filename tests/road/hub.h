// A walk that begins in the hub of a company.
//
//   TEST_F(Hub, OpensTheShop) {
//     enterHub("oldann");
//     tap("img_diamond_unlock/btn_add");
#pragma once

#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/global/global.h"
#include "app/helper/links.h"
#include "app/helper/pop.h"
#include "app/scenes/main_scene.h"
#include "road/walk.h"
#include "server/log_in.h"

class Hub : public Walk {
 protected:
  void enterHub(const std::string& account, bool lying = true) {
    startBehindTheDoor(lying);
    logIn(server, account);
    if (account.starts_with("old")) {  // a full purse: the walks aren't about saving
      server.player(account).give(1, 1'600'000);
      server.player(account).give(2, 2400);
      play(0.1);
      helper::pop::clear();
    }
    helper::links::toLoading({}, true);
    play(2);
    if (const auto notices = stage::running()->find("AnnouncementNew")) notices->remove();  // they greet whoever comes in
  }
  ~Hub() override {
    app.net.is_running = false;
    app.net.disconnect();
    app.net.reset();
    global.renew();  // nobody of this test hears what is said in the next
    helper::pop::clear();
    stage::enter(stage::make<stage::Scene>());
    stage::step(0.1);
    stage::fit(960, 640);
  }
  static void speak(const char* language) {
    if (app.config.game.USE_LANG == language) return;
    lang::load(app.config.game.USE_LANG = language);
    csv::load();  // tables hold texts, too
  }
  MainScene& hub() { return dynamic_cast<MainScene&>(*stage::running()); }
  MapView& map() { return *hub().main_city->scroll_parent; }
  std::string coins() { return read("img_coin_unlock/label_num"); }
  // The last message on the screen.
  std::string toast() {
    const auto all = stage::overlay().find("msg_container");
    auto* text = all && !all->children().empty() ? dynamic_cast<stage::Label*>(all->children().back()->children().back().get()) : nullptr;
    return text ? richOf(*text) : "";
  }
  std::string toastOf(const std::function<void()>& what) {
    helper::pop::clear();
    what();
    play(0.1);
    return toast();
  }
  static std::string plain(const std::string& rich) { return richOf(*stage::make<RichText>(rich)); }
  stage::Point middle() { return map().map().toLocal(stage::view().centre()); }
};
