// Scenes with the top bar and one window. Whoever closes that goes back to where he came from.
#include <functional>

#include "app/app.h"
#include "app/component/top_bar.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/module/welfare/doors.h"
#include "app/system/game_scene.h"
#include "app/system/popup_layer.h"

using namespace stage;

namespace {

using Leave = std::function<void()>;  // none: to the company's hub

// The window opens in onEntered, and from then on the scene looks ten times a second whether a
// PopupLayer is left among its children; when none is, it leaves. Nobody has to tell it of the
// closing.
class HostScene : public GameScene {
 protected:
  HostScene(Back window, Leave leave) : window_(std::move(window)), leave_(std::move(leave)) { main_node = app.loadJson(this, "HostScene"); }

 private:
  void onEnter() override { add(make<TopBar>()); }
  void onEntered() override {
    window_.open();
    watch_ = every(0.1f, [this] {
      // Any PopupLayer counts, so a second window opened over the first keeps the scene as well.
      if (std::ranges::any_of(children(), [](const auto& child) { return dynamic_cast<PopupLayer*>(child.get()); })) return;
      // Stopped before leaving, or the next tick, a tenth of a second later, could leave a second
      // time.
      unschedule(watch_);
      leave_ ? leave_() : app.enterScene("MainScene", {}, {"crossFade"});
    });
  }
  Back window_;
  Leave leave_;
  int watch_ = 0;
};

struct ActivityScene final : HostScene {
  explicit ActivityScene(Leave leave) : HostScene(doors::bowl.back(true), std::move(leave)) {}
};
struct WelfareScene final : HostScene {
  explicit WelfareScene(Leave leave) : HostScene(doors::welfare.back(), std::move(leave)) {}
};
// The missions of the day, or else the awards.
struct MissionScene final : HostScene {
  MissionScene(int tab, Leave leave) : HostScene(windowOf(tab), std::move(leave)) {}
  // Static, for it runs to make the base's argument, before the object's own part exists. Tab 2
  // gives the awards whatever the flag says; tab 0 gives the missions while the flag is open, else
  // the awards too.
  static Back windowOf(int tab) {
    constexpr int awards = 2;
    if (tab == awards || !global->player.flag_daily_mission_open()) return doors::awards.back();
    return doors::missions.back(true);
  }
};
struct BagScene final : HostScene {
  explicit BagScene(Leave leave) : HostScene(doors::bag.back(), std::move(leave)) {}
};

}  // namespace

SCENE("ActivityScene", ActivityScene, Leave);
SCENE("WelfareScene", WelfareScene, Leave);
SCENE("MissionScene", MissionScene, int, Leave);
SCENE("BagScene", BagScene, Leave);
