// Loads a hub's pictures with a percentage before it is entered. The game changes hubs behind clouds; this is for whoever has none.
#include <cmath>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/helper/armature.h"
#include "app/helper/links.h"
#include "app/system/game_scene.h"
#include "app/system/loading.h"
#include "stage/bars.h"

using namespace stage;

class LoadingScene final : public GameScene {
 public:
  LoadingScene(bool company, std::string parent, std::string child, int level)
      : place_{.company = company, .parent = std::move(parent), .child = std::move(child), .level = level} {
    main_node = app.loadJson(this, "Loading");
    const auto runner = helper::armature::createByName("loding");
    runner->setPosition(main_node->child("runner")->centre());
    main_node->child("runner")->add(runner);
    show(0);
  }

 private:
  static constexpr int sheets = 4;

  void onEnter() override {
    renewTip();
    every(2, [this] { renewTip(); });
    next(1);
  }
  // One sheet in a frame, so that the figure goes on.
  void next(int number) {
    if (number > sheets) return place_.company ? helper::links::toMain() : helper::links::toLoading(place_, true);
    show(int(std::ceil(100. * number / sheets)));
    after(0.1f, [this, number] {
      loadSheet((place_.company ? "MainCity" : "Zone") + std::to_string(number - 1));
      next(number + 1);
    });
  }
  void show(int percent) {
    main_node->child<Bar>("progress")->run(percentTo(float(percent), 0.1f));
    main_node->child<Label>("progress/txt_num")->setText(LANG("LOADING_TITLE", {{"num", percent}}));
  }
  void renewTip() {
    if (const auto tip = getGameTip()) setRich(*main_node->child<Label>("plate/tip"), *tip);
  }
  helper::links::Place place_;
};
SCENE("LoadingScene", LoadingScene, bool, std::string, std::string, int);
