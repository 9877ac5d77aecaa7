// Above somebody's panel: the games and engines that he can make next, or those of the bag that he can sell. A tile that is held tells more.
#include "app/app.h"
#include "app/comm/random_name.h"
#include "app/component/low_panel.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/engine.h"
#include "app/csv/tables/game_subject.h"
#include "app/csv/tables/game_type.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/studio.h"
#include "app/global/company.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/helper/animation.h"
#include "app/helper/armature.h"
#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/quality.h"
#include "app/helper/time.h"
#include "app/helper/tip.h"
#include "app/module/staff/doors.h"
#include "app/module/studio/making.h"
#include "app/module/studio/promotion.h"
#include "app/net/commands/develop.h"
#include "app/system/node_ext.h"

using namespace stage;

namespace {

// The panel has a single list and refills it for each step, so a press on a tile either brings the
// next choice or opens a question. A game goes from subject to type, waits for the server's quote,
// then asks and starts. Engines and sales ask their question without waiting for DEVELOP_COST.
class StaffChoice final : public LowPanel {
 public:
  StaffChoice(int64_t employee, StaffWork work, int studio) : LowPanel("staff/StaffChoice", second), employee_(employee), studio_(studio) {
    if (work == StaffWork::game) {
      pointDown(120);
      initYouxi();
    } else if (work == StaffWork::engine) {
      pointDown(234);
      initEngine();
    } else {
      pointDown(6);
      // A sale needs a game in the bag. With none there, a small scene is played instead of
      // showing a blank list.
      global->item.getBagItems(ItemManager::GAME).empty() ? initYunying() : initSalegame();
    }
    listen<DEVELOP_COST>([this](const auto& quote) { onQuote(quote); });
  }

 private:
  // One cell of the list. Without a tip it is a plain button; with one, only a tap that wasn't
  // held runs press.
  struct Tile {
    std::string picture, name, tip;
    std::function<void()> press;
    const char* figure = nullptr;  // in place of the picture
  };

  // The flag is read and cleared in one go: the first close while types are shown goes back to the
  // subjects, the next removes the panel. The promotions of a game don't set it, so closing there
  // removes the panel at once.
  void onPopClose() override { std::exchange(init_youxi_ticai_, false) ? initYouxi() : remove(); }

  void show(std::vector<Tile> tiles) {
    list_->removeItems();
    // Counted beforehand, because the call below also moves the vector into its callback, and
    // arguments have no fixed order of evaluation.
    const size_t count = tiles.size();
    helper::component::fillInTurn(*list_, count, 0.04f, [tiles = std::move(tiles)](Node& cell, size_t i) {
      const Tile& tile = tiles[i];
      if (tile.figure)
        helper::armature::createHalf(tile.figure, *cell.child("anim"), 1);
      else
        cell.child<Sprite>("img")->setPicture(tile.picture);
      setRich(*cell.child<Label>("name"), tile.name);
      if (tile.tip.empty()) return cell.onTouch(app.commClickHandler(tile.press));
      bubble(cell, {.bubble = {.text = tile.tip}, .effect = true, .release = [press = tile.press](const Touch& touch, bool held) {
                      // Release is told of held touches and of other phases too, so both have to
                      // be ruled out before the tile acts.
                      if (!held && touch.phase == Touch::ended) press();
                    }});
    });
  }

  // Then both panels go: what comes of it is seen elsewhere.
  static void confirm(const char* title, const std::string& text, std::function<void()> start) {
    // The start goes out before removeAll() takes the panels down. Whatever it needs must be
    // captured by value, since the player answers after the tile's handler has returned.
    helper::pop::alert({.title = LANG(title), .text = text, .first = {LANG("LEAGUE_SURE"), [start = std::move(start)] {
                                                                        start();
                                                                        removeAll();
                                                                      }}});
  }
  static std::string inWords(int64_t seconds) { return helper::time::intToCountDown(seconds, {.words = true, .color = "bb"}); }
  static std::string priced(std::string_view name, int64_t currency, int64_t price) {
    return std::string(name) + "<|><*" + std::to_string(currency) + ">" + helper::mystring::grouped(price);
  }

  // ---- A game: first its subject, then what it becomes, then what that takes ----

  void initYouxi() {
    std::vector<Tile> tiles;
    for (const auto& subject : csv::game_subject) {
      const int id = int(subject.subject);
      tiles.push_back({subjectIcon(id), std::string(subject.name), helper::tip::subject(id), [this, id] { onBtnStartTicai(id); }});
    }
    show(std::move(tiles));
  }
  void onBtnStartTicai(int subject) {
    init_youxi_ticai_ = true;
    const auto& info = studioAt(studio_);
    // Decoration and level together pick the row that decides which types are offered. Subjects,
    // in contrast, are listed in full whatever the studio is.
    const auto studio = csv::studio(info.decorate(), info.lv());
    std::vector<Tile> tiles;
    for (const int64_t type : csv::numbers(studio ? studio->game_type : ""))
      tiles.push_back({typeIcon(int(type)), std::string(csv::game_type(type)->name), helper::tip::type(type), [=, this] { onBtnStart(subject, int(type)); }});
    show(std::move(tiles));
  }
  void onBtnStart(int subject, int type) {
    const auto game = plan(subject, type);
    const bool asked = app.net.send<DEVELOP_COST>([&](auto& request) {
      request.set_company_no(game.company_no());
      request.set_type(game.type());
      request.set_subject(game.subject());
      request.set_scope(game.scope());
    });
    // Say one type is tapped and its request goes out, then a second is tapped and send() refuses.
    // game_ stays the first, and onQuote() pairs the price with the right game.
    if (asked) game_ = game;  // else the quote to come is still for the one before
  }
  void onQuote(const LogicMsg_pb::DevelopCostResp& quote) {
    const std::string price = helper::mystring::grouped(quote.temp_cost());
    // The name goes in before the lambda below copies game_, so that it travels with
    // DEVELOP_START. The copy also ties an open question to its own game, even if another type is
    // asked for later.
    game_.set_custom_name(RandGameName_Client(game_.subject(), game_.type()));
    confirm("DEVELOP_GAME_TITLE",
            LANG("DEVELOP_GAME_TYPE", {{"type", csv::game_type(game_.type())->name}}) + "<|>" +
                LANG("DEVELOP_GAME_TIME", {{"time", inWords(quote.temp_second())}}) + "<|>" + LANG("DEVELOP_SURE_3", {{"tag", "*1"}, {"price", price}}),
            [game = game_] { start(game); });
  }
  // Shared by games and engines; an engine passes 0 as its subject. The name is left unset here
  // and is added for games alone, in onQuote().
  LogicMsg_pb::DevelopStart plan(int subject, int type) const {
    LogicMsg_pb::DevelopStart game;
    game.set_company_no(studio_);
    game.set_subject(subject);
    game.set_type(type);
    game.set_scope(1);
    return game;
  }
  static void start(const LogicMsg_pb::DevelopStart& game) {
    app.net.send<DEVELOP_START>([&](auto& request) { request = game; });
  }

  // ---- An engine: a game without a subject ----

  void initEngine() {
    // Indexed by the first number of type_res, which counts from 1: 1 gives 9, 2 gives 1 and 3
    // gives 5. Any other number makes at() throw, so a further platform in the table needs an
    // entry here.
    constexpr std::array platforms{9, 1, 5};
    const auto& who = global->employee.getEmployee(employee_);
    // Somebody who can't be found is treated as level 1.
    const int level = who ? who->level() : 1;
    std::vector<Tile> tiles;
    for (const auto& engine : csv::engine) {
      // Both ends belong to the range: with lv_min 5 and lv_max 10, levels 5 and 10 are offered, 4
      // and 11 are not.
      if (level < engine.lv_min || level > engine.lv_max) continue;
      // The row is held by reference until the tile is pressed, so the rows of csv::engine have to
      // stay where they are. Its time comes from that row, and game_ is not touched.
      const auto ask = [this, &engine] {
        confirm("DEVELOP_ENGINE_TITLE",
                LANG("DEVELOP_GAME_TYPE", {{"type", engine.name}}) + "<|>" + LANG("DEVELOP_GAME_TIME", {{"time", inWords(engine.develop_time)}}),
                [game = plan(0, int(engine.type))] { start(game); });
      };
      tiles.push_back({platformIcon(platforms.at(size_t(csv::numbers(engine.type_res).at(0)) - 1)), priced(engine.name, engine.cost_type, engine.cost_base),
                       helper::tip::engine(engine.type, level), ask});
    }
    show(std::move(tiles));
  }

  // ---- What is sold, and how it is promoted ----

  void initYunying() {
    const auto sky = main_node->child("anima_text");
    sky->setVisible(true);
    helper::component::addAnimation(*sky, "splash_light");
    const auto crow = helper::animation::createByName("wuya");
    crow->setPosition(-10, 100);
    crow->run(moveTo({sky->size().w / 2, 100}, 0.5f));
    sky->add(crow);
    // The same half second as the crow's flight from x -10 to the middle, so the text appears as
    // the crow arrives. Change both times together.
    after(0.5f, [sky] { sky->child("get_text")->setVisible(true); });
  }
  void initSalegame() {
    std::vector<Tile> tiles;
    for (const auto& game : global->item.getBagItems(ItemManager::GAME)) {
      const auto item = csv::item(game->item_id());
      // Only a stack tells its size: one copy adds nothing, three add " x3".
      const std::string count = game->item_num() > 1 ? " x" + std::to_string(game->item_num()) : "";
      // The handler copies the game's handle, as the loop's reference is gone by the time of a
      // press.
      tiles.push_back({helper::logic::getItemPath(game->item_id()), game->custom_name() + count,
                       helper::tip::item(*item, {.custom_name = game->custom_name(), .score = game->score()}), [this, game] { initTuiguang(*game); }});
    }
    show(std::move(tiles));
  }
  void initTuiguang(const LogicMsg_pb::ItemInfo& game) {
    std::vector<Tile> tiles;
    const auto prices = promotion::prices(game.id());
    // kind indexes both prices and promotion::figures and is also what sell() receives. Their
    // order has to agree, and figures needs at least as many entries as prices.
    for (int kind = 0; kind < int(prices.size()); ++kind) {
      // Id and name are copied because game is only a reference, while the tile stays pressable
      // after this method has returned.
      const auto ask = [kind, studio = studio_, id = game.id(), name = game.custom_name()] {
        confirm("YUNYING_GAME_TITLE", LANG("YUNYING_GAME_NAME", {{"name", name}}) + "<|>" + LANG("YUNYING_GAME_TIME", {{"time", promotion::sellsFor()}}),
                [=] { promotion::sell(studio, id, kind); });
      };
      tiles.push_back(
          {.name = promotion::name(kind) + "<|>" + promotion::price(kind, prices[size_t(kind)]), .press = ask, .figure = promotion::figures[size_t(kind)]});
    }
    show(std::move(tiles));
  }

  int64_t employee_;
  int studio_;
  // Initialised before the constructor's body, which already fills the list through show().
  Ref<List> list_ = main_node->child<List>("list");
  LogicMsg_pb::DevelopStart game_;  // that has been asked for
  bool init_youxi_ticai_ = false;   // types of a subject are shown, and no longer the subjects
};
WINDOW(doors::staffChoice, StaffChoice);

}  // namespace
