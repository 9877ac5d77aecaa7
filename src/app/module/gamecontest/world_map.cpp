// A country of the contest: its cities along a road, the stages of each, and three chests for its stars.
#include <algorithm>
#include <cmath>
#include <map>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/global/global.h"
#include "app/global/pass.h"
#include "app/global/player.h"
#include "app/global/red.h"
#include "app/helper/action.h"
#include "app/helper/animation.h"
#include "app/helper/math.h"
#include "app/helper/pop.h"
#include "app/module/gamecontest/doors.h"
#include "app/net/commands/pass.h"
#include "stage/bars.h"
#include "stage/list.h"
#include "stage/scene.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

constexpr int locked = -2, most_plays = 3, chests = 3;

const std::map<int, const char*> layouts{{1, "Germany_1"}, {2, "Canada"}, {3, "Russia"},  {4, "Australia"}, {5, "Korea"},   {6, "China"},
                                         {7, "Japan"},     {8, "Brazil"}, {9, "Germany"}, {10, "China_2"},  {11, "America"}};

struct Chest {
  int64_t need;
  csv::Text items, counts;
};
Chest chestOf(const csv::Map& row, int number) {
  if (number == 1) return {row.need_star1, row.rewards_id1, row.rewards_count1};
  if (number == 2) return {row.need_star2, row.rewards_id2, row.rewards_count2};
  return {row.need_star3, row.rewards_id3, row.rewards_count3};
}
std::string numbered(const char* name, int number) { return name + std::to_string(number); }

class WorldMap final : public PopupLayer {
 public:
  WorldMap(Point start_pos, int map_id)
      : PopupLayer("gamecontest/WorldMap", {.opacity = 225, .mask_closable = true, .pop_layer = 2}),
        start_pos_(start_pos),
        map_id_(map_id),
        row_(csv::map(map_id)) {
    helper::action::panelScaleIn(*main_node, start_pos_);
    if (!row_) {
      helper::pop::message("csv config loss ...");
      return;
    }
    window_->child<Label>("map_name")->setText(row_->name);
    buildMap();
    for (int i = 1; i <= chests; ++i) {
      const auto chest = progress_->child<Button>(numbered("star", i));
      chest->onTouch(app.commClickHandler([this, i] { openChest(i); }));
    }
    setBoxState();
    window_->onTouch([this](Node&, const Touch& touch) {
      if (touch.phase == Touch::ended) closePanels();
    });
    listen<PASS_REWARD_GET>([this](const auto& rewards) { onRewards(rewards); });
  }

 private:
  const Record<PassMapInfo>& country() const { return global->pass.getPassMapInfoById(map_id_); }
  int64_t stars() const { return country() ? std::max(0, country()->star()) : 0; }

  // ---- The land ----
  void landScapeLayoutRevise() override { buildMap(); }
  void portraitLayoutRevise() override { buildMap(); }

  // Standing it is as high as its frame, and can be pushed aside.
  void buildMap() {
    const auto layout = layouts.find(map_id_);
    if (layout == layouts.end() || !country()) return helper::pop::message("no map");
    click_panel_ = {};
    const auto land = app.loadJson(nullptr, layout->second);
    land->setName("city");
    const float scale = std::max(land_->size().w / land->size().w, land_->size().h / land->size().h);
    const auto room = make<Node>();
    room->setSize(land->size() * scale);
    land->setScale(scale);
    land->setPosition(room->centre());
    room->add(land);
    land_->removeItems();
    land_->append(room);
    map_ = land->child("map");
    for (const auto& city : country()->citys()) showCity(city);
    showRoad();
    showNextCity();
    placeChests();
  }

  Ref<Button> marker(int city) { return map_->find<Button>(numbered("node_", city)); }

  void showCity(const PassCityInfo& city) {
    const auto mark = marker(city.index());
    const auto stage = city.nodes_size() ? csv::pass(city.nodes(0).pass_id()) : csv::pass(0);
    if (!mark || !stage) return;
    mark->setZ(9999);
    mark->child<Label>("name")->setText(stage->index_name);
    if (city.star() == locked) return;
    mark->setPicture(city.index() == country()->citys_size() ? "#GameContest/math_point3" : "#GameContest/math_point1");
    mark->onTouch(app.commClickHandler([this, city] { openCity(city); }));
    for (int i = 1; i <= 3; ++i) {
      const auto sun = mark->child<Sprite>(numbered("star_", i));
      sun->setVisible(true);
      if (i <= city.star()) sun->setPicture("#GameContest/img_sun_1");
    }
  }

  void showRoad() {
    constexpr float step = 20;
    constexpr Point foot{0, -29};
    for (int city = 2; city <= country()->citys_size(); ++city) {
      if (!marker(city) || !marker(city - 1)) continue;
      const Point from = marker(city - 1)->position() + foot, to = marker(city)->position() + foot;
      const int count = int(std::hypot(to.x - from.x, to.y - from.y) / step);
      for (int i = 1; i <= count; ++i) {
        const auto dot = main_node->child("line_module")->clone();
        dot->setVisible(true);
        dot->setPosition(from + (to - from) * (float(i) / float(count + 1)));
        dot->setRotation(360 - float(helper::math::getAngle(from, to)));
        map_->add(dot);
      }
    }
  }

  // A light shines where the tour goes on, even if nobody there has invited the company yet.
  void showNextCity() {
    const int next = global->pass.getCityIndex(map_id_);
    const auto mark = next ? marker(next) : Ref<Button>();
    if (!mark) return;
    const auto light = make<Sprite>("#GameContest/img_light_1");
    light->setPosition(mark->position() + Point{0, -29});
    map_->add(light, 8);
    light->every(0.2f, [light = light.get(), on = true]() mutable {
      on = !on;
      light->setPicture(on ? "#GameContest/img_light_1" : "#GameContest/img_light_2");
    });
    const float beside = mark->position().x / map_->size().w;
    land_->jumpTo(std::clamp(beside * 200 - 50, 0.f, 100.f));
    if (mark->hasTouch()) return;
    mark->setPicture("#GameContest/math_point1");
    const auto stage = csv::pass(country()->citys(next - 1).nodes(0).pass_id());
    mark->onTouch(app.commClickHandler([stage] {
      if (global->player.level() < stage->player_lv) return helper::pop::message(LANG("PASS_LEVEL_D", {{"num", stage->player_lv}}));
      if (global->player.fame() < stage->prestige) helper::pop::message(LANG("PASS_FAME_D", {{"num", stage->prestige}}));
    }));
  }

  // ---- What opens at a marker or a chest, until the next tap ----
  Ref<Node> openPanel(std::string_view layout, const Node& at, const char* name) {
    const auto panel = app.loadJson(main_node.get(), layout);
    const Point place = main_node->toLocal(at.toWorld(at.centre()));
    panel->setName(name);
    panel->setPosition(place);
    panel->setZ(50);
    panel->setScale(0);
    panel->run(scaleTo(1, 0.1f));
    return panel;
  }
  // Keeps it on the screen, with its tail where it belongs.
  void keepInside(Node& frame, Node& list, float x) {
    const float half = frame.size().w / 2 + 8;
    const float aside = std::clamp(x, half, std::max(half, main_node->size().w - half)) - x;
    frame.setPosition(frame.position() + Point{aside, 0});
    if (list.parent() != &frame) list.setPosition(list.position() + Point{aside, 0});
    const auto tail = frame.child("jiantou");
    tail->setPosition(frame.size().w / 2 - aside, tail->position().y);
  }
  void closePanels() {
    for (auto* panel : {&click_panel_, &reward_panel_})
      if (auto* open = std::exchange(*panel, {}).get()) open->run(scaleTo(0, 0.1f).then(removeSelf()));
  }

  // ---- The stages of a city ----
  void openCity(const PassCityInfo& city) {
    const bool shown = click_panel_ && open_city_ == city.index();
    closePanels();
    if (shown) return;
    const auto panel = openPanel("gamecontest/CityClickNode", *marker(city.index()), "click_panel");
    click_panel_ = Weak<Node>(panel);
    open_city_ = city.index();
    const float more = 150 * float(city.nodes_size());
    const auto frame = panel->child("img_bg");
    const auto list = panel->child<List>("list");
    frame->setSize({41 + more, 174});
    list->setSize({more, 150});
    if (panel->position().y + marker(city.index())->size().h + 174 >= main_node->size().h) {
      frame->setScale({1, -1});
      frame->setPosition(0, -100);
      list->setPosition(0, -98);
    }
    keepInside(*frame, *list, panel->position().x);
    list->setTemplate(panel->child("module"));
    for (int i = 0; i < city.nodes_size(); ++i) fillTile(*list->append(), city.nodes(i), i + 1 == city.nodes_size());
  }

  void fillTile(Node& tile, const PassNodeInfo& info, bool last) {
    tile.setVisible(true);
    const int kind = int(csv::pass(info.pass_id())->type);
    const int left = std::max(0, most_plays - info.pass_times());
    std::string name = LANG("PASS_TYPE_NAME_", kind);
    if (last) name += "(" + (left ? std::to_string(left) : "<r>0<bb>") + "/" + std::to_string(most_plays) + ")";
    tile.setName(numbered("stage_", kind));
    setRich(*tile.child<Label>("name"), name);
    tile.child<Sprite>("img")->setPicture(numbered("#GameContest/img_game_", kind));
    if (info.star() == locked) {
      tile.child<Sprite>("img_k")->setPicture("#GameContest/item_bg2");
      tile.child("notopen")->setVisible(true);
      return;
    }
    for (int i = 1; i <= info.star(); ++i) showStar(*tile.child<Sprite>(numbered("star_", i)), info.star() == 2 ? 18.f : 0.f);
    tile.onTouch(app.commClickHandler([this, info, spent = last && !left] {
      if (spent) return helper::pop::message(LANG("PASS_MAP_NDOE_OVER_TIME"));
      close(&info);
    }));
  }
  static void showStar(Sprite& star, float aside) {
    star.setPicture("#GameContest/img_star_light");
    star.setPosition(star.position() + Point{aside, 0});
    star.setVisible(true);
    star.setScale(0);
    star.run(wait(0.2f).then(scaleTo(0.79f, 0.3f).with(rotateTo(720, 0.3f))));
  }

  // ---- The chests ----
  void placeChests() {
    progress_->child<Bar>("progress")->setPercent(100 * float(stars()) / float(row_->need_star3));
    progress_->child<Label>("num")->setText(std::to_string(stars()) + "/" + std::to_string(row_->need_star3));
    for (int i = 1; i <= chests; ++i) {
      const auto chest = progress_->child(numbered("star", i));
      chest->setPosition(progress_->size().w * float(chestOf(*row_, i).need) / float(row_->need_star3) - 30, chest->position().y);
    }
  }
  bool taken(int chest) const { return country() && (country()->reward_status() >> (chest - 1) & 1); }
  void setBoxState() {
    for (int i = 1; i <= chests; ++i) {
      const auto chest = progress_->child<Button>(numbered("star", i));
      if (const auto glow = chest->find("tui_baoxiang")) glow->remove();
      if (taken(i)) chest->setPicture(numbered("#GameContest/baox0", i + 1) + "kai");
      chest->setTouchable(!taken(i));
      if (global->pass.passNodeCanGetBox(map_id_, i)) {
        const auto glow = helper::animation::createByName("tui_baoxiang");
        glow->setName("tui_baoxiang");
        glow->setPosition(chest->centre());
        chest->add(glow, -100);
      }
      global->red.checkRed(chest.get(), RedTypes::Pass, {.red_type = 2, .map_id = map_id_, .box_id = i}, {.offset = {-10, -17}, .corner = 2});
    }
  }

  void openChest(int number) {
    const bool shown = reward_panel_ && open_chest_ == number;
    closePanels();
    if (shown) return;
    const auto panel = openPanel("gamecontest/RewardNode", *progress_->child(numbered("star", number)), "reward_panel");
    reward_panel_ = Weak<Node>(panel);
    open_chest_ = number;
    const auto frame = panel->child("img_bg");
    const auto list = frame->child<List>("list");
    const auto [need, items, counts] = chestOf(*row_, number);
    const auto ids = csv::numbers(items), amounts = csv::numbers(counts);
    const auto sample = panel->child("panel");
    list->setSize({sample->size().w * float(ids.size()), list->size().h});
    list->setTemplate(sample);
    for (size_t i = 0; i < ids.size(); ++i) {
      const auto gain = list->append();
      gain->setVisible(true);
      gain->child<Sprite>("img")->setPicture("#items/" + std::string(csv::item(ids[i])->icon));
      setRich(*gain->child<Label>("num"), "<bb> + " + std::to_string(amounts.at(i)));
    }
    keepInside(*frame, *list, panel->position().x);
    frame->child<Label>("title")->setText(LANG("PASS_REWARD_TITLE", {{"num", need}}));
    const auto get = frame->child<Button>("btn_get");
    get->child<Label>("name")->setText(LANG(taken(number) ? "PASS_CAN_GET_1" : "PASS_CAN_GET"));
    get->setEnabled(stars() >= need && !taken(number));
    get->onTouch(app.commClickHandler([this, number, get = get.get()] {
      get->setTouchable(false);
      get_vale_ = number;
      app.net.send<PASS_REWARD_GET>([&](auto& request) {
        request.set_id(map_id_);
        request.set_value(number);
      });
    }));
  }

  void onRewards(const ConfigMsg_pb::MissionRewardList& rewards) {
    if (reward_panel_ && open_chest_ == get_vale_) {
      const auto get = reward_panel_.get()->child<Button>("img_bg/btn_get");
      get->child<Label>("name")->setText(LANG("PASS_CAN_GET_1"));
      get->setEnabled(false);
    }
    for (const auto& gain : rewards.list())
      if (const auto id = gain.type_id(); id != 1 && id != 2 && id != 4 && id != 5) helper::pop::message({id, gain.num()});
    closePanels();
    setBoxState();
  }

  // ---- The way on ----
  void onPopClose() override { close(nullptr); }
  void close(const PassNodeInfo* chosen) {
    removePopFlag();
    hush();
    StageCall call{start_pos_, chosen ? *chosen : PassNodeInfo()};
    after(helper::action::panelScaleOut(*main_node, start_pos_), [this, call] {
      const Ref<Node> keep(this);
      remove();
      openStage(call);
      changeContestMap();
    });
  }
  static void openStage(const StageCall& call) {
    switch (call.info.pass_id() ? csv::pass(call.info.pass_id())->type : 0) {
      case ConfigMsg_pb::PASS_TYPE_COMP_PROMO: return void(doors::tappingStage(call));
      case ConfigMsg_pb::PASS_TYPE_EMPL_PROMO: return void(doors::promotionStage(call));
      case ConfigMsg_pb::PASS_TYPE_BATTLE: return void(doors::duelStage(call));
      case ConfigMsg_pb::PASS_TYPE_DEVELOP: return void(doors::makingStage(call));
      default: return;
    }
  }

  const Point start_pos_;
  const int map_id_;
  const csv::Row<csv::Map> row_;
  Ref<Node> window_ = main_node->child("img_bg"), progress_ = window_->child("map_progress"), map_;
  Ref<List> land_ = window_->child<List>("panel_city");
  Weak<Node> click_panel_, reward_panel_;
  int open_city_ = 0, open_chest_ = 0;
  int get_vale_ = 0;  // the chest that is asked for
};
WINDOW(doors::country, WorldMap);

}  // namespace
