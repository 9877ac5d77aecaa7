// Above somebody's panel: the games that he can make next, or those of the bag that he can sell. A tile that is held tells more.
#include "app/app.h"
#include "app/component/low_panel.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/global/company.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/helper/animation.h"
#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "app/helper/tip.h"
#include "app/module/staff/doors.h"
#include "app/module/studio/making.h"
#include "app/module/studio/sale_doors.h"
#include "app/system/node_ext.h"

using namespace stage;

namespace {

class StaffChoice final : public LowPanel {
 public:
  StaffChoice(int studio, std::function<void(Back)> leads) : LowPanel("staff/StaffChoice", second), studio_(studio), leads_(std::move(leads)) {
    pointDown(studio ? 120 : 6);
    studio ? showSubjects() : showGames();
  }

 private:
  struct Tile {
    std::string picture, name, tip;
    std::function<void()> press;
  };

  void onPopClose() override {
    if (std::exchange(types_, false))
      showSubjects();
    else
      remove();
  }

  void show(std::vector<Tile> tiles) {
    list_->removeItems();
    const size_t count = tiles.size();
    helper::component::fillInTurn(*list_, count, 0.04f, [tiles = std::move(tiles)](Node& cell, size_t i) {
      const Tile& tile = tiles[i];
      cell.child<Sprite>("img")->setPicture(tile.picture);
      cell.child<Label>("name")->setText(tile.name);
      bubble(cell, {.bubble = {.text = tile.tip}, .effect = true, .release = [press = tile.press](const Touch&, bool held) {
                      if (!held) press();
                    }});
    });
  }

  // ---- To make: first a subject, then what it becomes ----
  void showSubjects() {
    std::vector<Tile> tiles;
    for (const auto& subject : csv::game_subject) {
      const int id = int(subject.subject);
      tiles.push_back({subjectIcon(id), std::string(subject.name), helper::tip::subject(id), [this, id] { showTypes(id); }});
    }
    show(std::move(tiles));
  }
  void showTypes(int subject) {
    types_ = true;
    const auto& studio = global->company.getCompany(studio_);
    const auto level = studio ? csv::studio(studio->decorate(), studio->lv()) : csv::studio(1, 1);
    std::vector<Tile> tiles;
    for (const int64_t type : csv::numbers(level ? level->game_type : ""))
      tiles.push_back({typeIcon(int(type)), std::string(csv::game_type(type)->name), helper::tip::type(type),
                       [this, subject, type] { go(doors::studioType.back("", subject, int(type), 1)); }});
    show(std::move(tiles));
  }

  // ---- To sell ----
  void showGames() {
    std::vector<Tile> tiles;
    for (const auto& game : global->item.getBagItems(ItemManager::GAME))
      tiles.push_back({helper::logic::getItemPath(game->item_id()), game->custom_name(),
                       helper::tip::item(*csv::item(game->item_id()), {.custom_name = game->custom_name(), .score = game->score()}),
                       [this, id = game->id()] { go(doors::studioTui.back("", id)); }});
    if (tiles.empty()) showNothing();
    show(std::move(tiles));
  }
  void showNothing() {
    const auto sky = main_node->child("anima_text");
    sky->setVisible(true);
    const auto crow = helper::animation::createByName("wuya");
    crow->setPosition(-10, 100);
    crow->run(moveTo({sky->size().w / 2, 100}, 0.5f));
    sky->add(crow);
    after(0.5f, [sky] { sky->child("get_text")->setVisible(true); });
  }

  void go(Back where) {
    const auto leads = leads_;
    remove();
    leads(std::move(where));
  }

  int studio_;
  std::function<void(Back)> leads_;
  Ref<List> list_ = main_node->child<List>("list");
  bool types_ = false;  // of a subject, and no longer the subjects
};
WINDOW(doors::staffChoice, StaffChoice);

}  // namespace
