// Clouds close over one scene, somebody runs, and the clouds open before the next.
#include "app/app.h"
#include "app/config/config.h"
#include "app/helper/armature.h"
#include "gallery/gallery.h"

using namespace stage;

namespace {

// Switches a scene between day and night while clouds hide it. change hangs a curtain of clouds
// and a runner above the page, waits until they have closed, lets dress swap the scene, then plays
// the opening and removes the curtain. The night node's visibility is the only record of which
// scene is on.
void dress(Node& all, bool night) {
  static_cast<Panel&>(*all.child("sky")).setFill(night ? Color{38, 44, 92} : Color{143, 211, 255});
  all.child("day")->setVisible(!night);
  all.child("night")->setVisible(night);
}

void change(Node& all) {
  const auto& game = app.config.game;
  // Seconds for one frame at the speed given to the clouds, so the waits below keep step with them
  // if the settings change.
  const float frame = 1 / float(game.ZHEN_TIME) / float(game.ARMATURE_COMM_SPEED_ADD);
  const bool lying = view().lying();
  const auto curtain = make<Node>(), clouds = Ref<Node>(helper::armature::createByName(lying ? "qiehuan" : "qiehuan2", {}, game.ARMATURE_COMM_SPEED_ADD));
  const auto runner = helper::armature::createByName("jiazai", {}, game.ARMATURE_COMM_SPEED);
  auto& figure = static_cast<Figure&>(*clouds);
  figure.play(0, false);
  runner->setPosition(0, lying ? -300 : -500);
  curtain->setPosition(view().centre());
  curtain->add(clouds, 1);
  curtain->add(runner, 2);
  app.addNotifyChild(curtain);
  curtain->run(wait(65 * frame + 1)
                   .then(call([scene = Weak<Node>(&all), &figure, runner = runner.get()] {
                     if (const auto still = scene.lock()) dress(*still, !still->child("night")->visible());
                     runner->remove();
                     figure.play("play2", false);
                   }))
                   .then(wait(52 * frame))
                   .then(removeSelf()));
}

}  // namespace

PAGE("curtain", [](Node& page) {
  const auto layout = gallery::lay(page, "curtain");
  layout->setSize(page.size());
  dress(*layout, false);
  layout->child("btn_next")->onTouch(app.commClickHandler([all = layout.get()] { change(*all); }, 2500));
  layout->run(wait(0.8f).then(call([all = layout.get()] { change(*all); })));
});
