// A game that every critic loves: the feast before anybody has written a word.
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/helper/ground.h"
#include "app/helper/icons.h"
#include "app/helper/layout.h"
#include "app/helper/music.h"
#include "app/helper/review.h"
#include "app/module/studio/making.h"
#include "stage/figure.h"
#include "stage/scene.h"

using namespace stage;

namespace {

// Shows a finished game with its icon and name among praise from the critics. The constructor does
// everything once: it fills the card, lays the ground, lets the critics talk and plays the sound.
// Nothing is asked of the server.
constexpr size_t critics = 4;
constexpr int full_score = 100;

class StudioMax final : public PopupLayer {
 public:
  // Uses the layout of StudioPin under its own node name, so code that looks the window up needs
  // "StudioMax".
  StudioMax(int item_id, const std::string& custom_name) : PopupLayer("studio/StudioPin", {.mask_closable = true}) {
    setName("StudioMax");
    const auto game = main_node->child("panel_infor/img_content");
    const auto place = game->child("icon");
    const auto icon = helper::logic::getItemIcon(item_id);
    icon->setPosition(place->centre());
    place->add(icon);
    game->child<Label>("title/name")->setText(custom_name);
    game->child("light")->add(make<Particles>("comm_star_light"));
    // Called by hand to lay the festive ground, which stands only in this override.
    layoutRevise();
    talk();
    helper::music::playSound("celebration");
  }

 private:
  void onPopClose() override { remove(); }
  void layoutRevise() override { helper::layout::cover(*helper::logic::addMapSprite(*this, helper::logic::festiveGround())); }

  void talk() {
    const auto lines = helper::review::lines(full_score, 0, helper::review::anybody, critics);
    // Runs over the lines that came back, not over the number wanted, so fewer lines leave the
    // other panels as the layout has them. Panels count from 1.
    for (size_t i = 0; i < lines.size(); ++i) {
      const auto panel = main_node->child("panel_talk/panel_" + std::to_string(i + 1));
      panel->child<Sprite>("icon_bg/icon")->setPicture("#avator/" + std::string(lines[i]->icon));
      setRich(*panel->child<Label>("icon_dialog/text"), "<bb-2>" + std::string(lines[i]->doc));
    }
  }
};
WINDOW(doors::studioMax, StudioMax);

}  // namespace
