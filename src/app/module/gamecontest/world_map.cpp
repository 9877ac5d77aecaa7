// A country of the contest: its cities, the stages of each, and three chests for its stars.
#include <algorithm>
#include <optional>

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/config/prices.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/map.h"
#include "app/csv/tables/pass.h"
#include "app/global/global.h"
#include "app/global/pass.h"
#include "app/global/red.h"
#include "app/helper/action.h"
#include "app/helper/animation.h"
#include "app/helper/component.h"
#include "app/helper/pop.h"
#include "app/helper/told_by_top_bar.h"
#include "app/module/gamecontest/country_land.h"
#include "app/module/gamecontest/doors.h"
#include "app/module/gamecontest/pop_out.h"
#include "app/net/commands/gamecontest.h"
#include "stage/bars.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

using pass_star::locked;
constexpr int chests = 3;

std::string numbered(const char* name, int number) { return name + std::to_string(number); }

// Shows one country from its record in global->pass. buildMap lays out the land and the star bar,
// setBoxState the state of the chests, and both run again when new records arrive. City panels and
// chest panels share pop_out_, so opening one closes the other. Leaving goes through close, with
// or without a stage to open next.
class WorldMap final : public PopupLayer {
 public:
  WorldMap(Point start_pos, int map_id) : PopupLayer("gamecontest/WorldMap", {.mask_closable = true, .pop_layer = 2}), start_pos_(start_pos), map_id_(map_id) {
    helper::action::panelScaleIn(*main_node, start_pos_);
    // The country must be in the table, have a land that CountryLand knows and have a record. If
    // one is missing, the constructor stops before any of the handlers below are set.
    const bool there = csv::map(map_id_) && CountryLand::knows(map_id_) && country();
    if (!there) {
      helper::pop::message(LANG("TOO_NEW"));
      return;
    }
    window_->child<Label>("map_name")->setText(csv::map(map_id_)->name);
    buildMap();
    setBoxState();
    helper::component::arrowListView(*window_->child<List>("panel_city"));  // standing, there is more of the country beside it
    for (int i = 1; i <= chests; ++i) {
      chest(i)->setZ(chests - i);  // where two stand close, the second's glow doesn't drown the first one's dot
      chest(i)->onTouch(app.commClickHandler([this, i] { openChest(i); }));
    }
    window_->onTouch([this](Node&, const Touch& touch) {
      if (touch.phase == Touch::ended) pop_out_.close();
    });
    listen<PASS_REWARD_GET>([this](const auto& rewards) { onRewards(rewards); });
    listenTo(PASS_MAP_INFO_LIST, [this](auto...) {  // after a lost link
      buildMap();
      setBoxState();
    });
  }

 private:
  const Record<PassMapInfo>& country() const { return global->pass.getPassMapInfoById(map_id_); }
  // A negative star count is taken as 0, so the bar and the chests never reckon with less than
  // nothing.
  int64_t stars() const { return std::max(0, country()->star()); }
  Ref<Button> chest(int number) const { return progress_->child<Button>(numbered("star", number)); }

  // The map of the world may have to move its plane, now that this country is left.
  void onExit() override { changeContestMap(); }
  void layoutRevise() override { buildMap(); }
  void buildMap() {
    // A new layout can ask for this even when the constructor has found no country to show.
    if (!country()) return;
    // An open panel may point at a marker of the old land, which the next step replaces.
    pop_out_.close();
    land_.emplace(*window_->child<List>("panel_city"), country(), *main_node->child("line_module"), [this](const auto& city) { openCity(city); });
    // The land is the list's first item and is there only after emplace, so the handler is set
    // anew on each build. It closes the panel on a moving finger as well as on a tap.
    window_->child<List>("panel_city")->items()[0]->onTouch([this](Node&, const Touch& touch) {
      if (touch.phase != Touch::began) pop_out_.close();
    });
    // The last chest's need is the full length of the bar. If the chests need 10, 20 and 30 stars,
    // a player with 15 sees the bar at 50 percent, and the first chest stands at a third of the
    // width, less 30 points.
    const int64_t all = starChest(map_id_, chests).need;
    progress_->child<Bar>("progress")->setPercent(100 * float(stars()) / float(all));
    progress_->child<Label>("num")->setText(std::to_string(stars()) + "/" + std::to_string(all));
    for (int i = 1; i <= chests; ++i) chest(i)->setPosition(progress_->size().w * float(starChest(map_id_, i).need) / float(all) - 30, chest(i)->position().y);
  }

  // ---- The stages of a city ----
  void openCity(const PassCityInfo& city) {
    constexpr float tile = 150, high = 202;
    const auto mark = land_->marker(city.index());
    const auto panel = pop_out_.open(*main_node, "gamecontest/CityClickNode", *mark);
    // The panel was already open at this city, and this tap has closed it.
    if (!panel) return;
    const auto frame = panel->child("img_bg");
    const auto list = panel->child<List>("list");
    // The width follows the number of stages: three make a list of 450 and a frame of 491.
    const float wide = tile * float(city.nodes_size());
    frame->setSize({wide + 41, high});
    list->setSize({wide, tile});
    // A panel that would reach past the top hangs below the marker. The frame is mirrored together
    // with its arrow, while the list is a child of the panel and is only moved, so its tiles stay
    // upright.
    if (panel->position().y + mark->size().h + high >= main_node->size().h) {  // below it, then
      frame->setScale({1, -1});
      frame->setPosition(0, -114);
      list->setPosition(0, -98);
      panel->child("rule")->setPosition(0, -188);
    }
    list->setTemplate(panel->child("module"));
    for (int i = 0; i < city.nodes_size(); ++i) fillTile(*list->append(), city.nodes(i), i + 1 == city.nodes_size());
    // The shift to the side depends on the frame's width, so it waits until the size is set.
    pop_out_.settle();
  }

  void fillTile(Node& tile, const PassNodeInfo& info, bool last) {
    const int kind = int(csv::pass(info.pass_id())->type);
    // The clamp keeps the rest between 0 and the full allowance. If 3 plays were allowed, 1 used
    // would leave 2, and 5 used would leave 0 and not -2.
    const int left = prices::contest_plays - std::clamp(info.pass_times(), 0, prices::contest_plays);
    std::string name = LANG("PASS_TYPE_NAME_", kind);
    // Only a city's last stage shows its plays, and spent below likewise holds back that one
    // alone.
    if (last) name += " (" + (left ? std::to_string(left) : "<r>0<bb>") + "/" + std::to_string(prices::contest_plays) + ")";
    tile.setVisible(true);
    tile.setName(numbered("stage_", kind));
    setRich(*tile.child<Label>("name"), name);
    tile.child<Sprite>("img")->setPicture(numbered("#GameContest/img_game_", kind));
    // A locked stage returns before the tap handler is set, and its stars stay as the layout has
    // them.
    if (info.star() == locked) {
      tile.child<Sprite>("img_k")->setPicture("#GameContest/item_bg2");
      tile.child("notopen")->setVisible(true);
      return;
    }
    for (int i = 1; i <= std::min(3, info.star()); ++i) showStar(*tile.child<Sprite>(numbered("star_", i)), info.star() == 2 ? 18.f : 0.f);
    // info is copied into the handler, so the tile doesn't depend on the record it was filled
    // from. spent is fixed here as well.
    tile.onTouch(app.commClickHandler([this, info, spent = last && !left] {
      if (spent) return helper::pop::message(LANG("PASS_MAP_NDOE_OVER_TIME"));
      close({start_pos_, info});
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
  bool taken(int number) const { return country()->reward_status() >> (number - 1) & 1; }

  void setBoxState() {
    for (int i = 1; i <= chests; ++i) {
      // This runs again after each reward and each new list, and without the removal the glows
      // would pile up.
      if (const auto glow = chest(i)->find("tui_baoxiang")) glow->remove();
      // Each chest has one bit of reward_status, the first chest the lowest: a status of 5 is
      // binary 101, so chests 1 and 3 are taken. The pictures count one higher, and chest 1 has
      // baox02kai.
      if (taken(i)) chest(i)->setPicture(numbered("#GameContest/baox0", i + 1) + "kai");
      chest(i)->setTouchable(!taken(i));
      if (global->pass.passNodeCanGetBox(map_id_, i)) {
        const auto glow = helper::animation::createByName("tui_baoxiang");
        glow->setName("tui_baoxiang");
        glow->setPosition(chest(i)->centre());
        chest(i)->add(glow, -100);
      }
      global->red.checkRed(chest(i).get(), RedTypes::Pass, {.red_type = red_type::chest, .map_id = map_id_, .box_id = i}, {.offset = {-10, -17}, .corner = 2});
    }
  }

  void openChest(int number) {
    const auto panel = pop_out_.open(*main_node, "gamecontest/RewardNode", *chest(number));
    // A second tap on the same chest closes its panel and ends here.
    if (!panel) return;
    const auto frame = panel->child("img_bg"), sample = panel->child("panel");
    const auto list = frame->child<List>("list");
    const auto [need, rewards] = starChest(map_id_, number);
    list->setSize({sample->size().w * float(rewards.size()), list->size().h});
    list->setTemplate(sample);
    for (const auto& [item, count] : rewards) {
      const auto gain = list->append();
      gain->setVisible(true);
      gain->child<Sprite>("img")->setPicture("#items/" + std::string(csv::item(item)->icon));
      setRich(*gain->child<Label>("num"), "<bb> + " + std::to_string(count));
    }
    pop_out_.settle();
    frame->child<Label>("title")->setText(LANG("PASS_REWARD_TITLE", {{"num", need}}));
    const auto get = frame->child<Button>("btn_get");
    get->child<Label>("name")->setText(LANG(taken(number) ? "PASS_CAN_GET_1" : "PASS_CAN_GET"));
    // The stars must reach the chest's need, and a chest gives only once.
    get->setEnabled(stars() >= need && !taken(number));
    // The handler belongs to the button itself, so it holds a plain pointer; a Ref in there would
    // have the button keep itself alive.
    get->onTouch(app.commClickHandler([this, number, get = get.get()] {
      // The button goes dead before the request is sent, so a quick second tap doesn't ask twice.
      get->setTouchable(false);
      get_vale_ = number;
      app.net.send<PASS_REWARD_GET>([&](auto& request) {
        request.set_id(map_id_);
        request.set_value(number);
      });
    }));
  }

  void onRewards(const ConfigMsg_pb::MissionRewardList& rewards) {
    // By the time the answer comes the player may have closed the panel or opened another. The
    // button is changed only if the panel still points at the chest that was asked for, which also
    // means that there is a panel.
    if (pop_out_.pointsAt(*chest(get_vale_))) {
      const auto get = pop_out_.panel()->child<Button>("img_bg/btn_get");
      get->child<Label>("name")->setText(LANG("PASS_CAN_GET_1"));
      get->setEnabled(false);
    }
    for (const auto& gain : rewards.list())
      if (!toldByTopBar(gain.type_id())) helper::pop::message({gain.type_id(), gain.num()});
    // The button is changed before this, since close() lets go of the panel, which stays in sight
    // while it shrinks.
    pop_out_.close();
    setBoxState();
  }

  // ---- The way on ----
  void onPopClose() override { close({}); }
  // An empty call has pass id 0 and merely closes the window; with any other id the stage opens
  // once the window is gone.
  void close(const StageCall& chosen) {
    removePopFlag();
    hush();
    // chosen is copied because it is needed after the animation, long after the caller's own has
    // ended.
    after(helper::action::panelScaleOut(*main_node, start_pos_), [this, chosen] {
      // remove() may drop the last reference to this window, and keep holds it until the handler
      // is through.
      const Ref<Node> keep(this);
      remove();
      if (chosen.info.pass_id()) openStage(chosen);
    });
  }
  // It is static because the window has already been removed from the scene, and the call brings
  // all that the stage needs.
  static void openStage(const StageCall& call) {
    switch (csv::pass(call.info.pass_id())->type) {
      case ConfigMsg_pb::PASS_TYPE_COMP_PROMO: return void(doors::tappingStage(call));
      case ConfigMsg_pb::PASS_TYPE_EMPL_PROMO: return void(doors::promotionStage(call));
      case ConfigMsg_pb::PASS_TYPE_BATTLE: return void(doors::duelStage(call));
      // Every type not named above is a stage where a game is made.
      default: return void(doors::makingStage(call));
    }
  }

  const Point start_pos_;
  const int map_id_;
  // window_ must stand before progress_, which is looked up inside it.
  Ref<Node> window_ = main_node->child("img_bg"), progress_ = window_->child("map_progress");
  // Empty until the first buildMap. openCity may use it without asking, as it is called only by
  // the land itself.
  std::optional<CountryLand> land_;
  PopOut pop_out_;
  int get_vale_ = 1;  // the chest that was asked for
};
WINDOW(doors::country, WorldMap);

}  // namespace
