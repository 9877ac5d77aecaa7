// What the hubs of the company and of the district share: the buttons and what they open, red dots, the bar across the top, news.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "app/component/main_layout.h"
#include "app/component/top_bar.h"
#include "app/helper/links.h"
#include "app/system/game_scene.h"

class MapView;

class HubScene : public GameScene, public helper::links::Hub {
 public:
  stage::Ref<TopBar> top_bar;
  MainLayout main_layout;

  void press(std::string_view button) override;
  void openBtnMore(bool open) override {
    if (main_layout.drawerOpen() != open) main_layout.onBtnMore();
  }
  void resumeBackScene() override;

  // ---- What the model says ----
  void checkRed() override;
  void isOpenSoon() override { main_layout.isOpenSoon(); }
  void emailOpenEvent(bool hide) override { main_layout.emailOpenEvent(hide); }

 protected:
  HubScene(std::string_view name, std::string_view music);
  void enterHub(MapView& map, int64_t friend_id = 0);  // first thing when it enters
  bool welcome();                                      // when it stands there: true if it is the first hub since the login
  virtual void refresh();                              // after a lost link everything may have changed

 private:
  void listenAll();
  void offerLine();
  void offerButtons();  // for what flies there
  void showClosed();
  void showFlags();  // a random event of the company, the questionnaire
  std::vector<stage::Rect> pieces() const;
  std::string music_;
  int event_ = 0;
  void layoutRevise() override { main_layout.baseLayout(); }
};
