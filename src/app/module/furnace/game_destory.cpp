// The furnace: old games go in, useful things come out.
#include <algorithm>
#include <set>

#include "app/app.h"
#include "app/component/filter.h"
#include "app/component/tone.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/furnace.h"
#include "app/csv/tables/item.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/pop.h"
#include "app/helper/rewards.h"
#include "app/helper/tip.h"
#include "app/module/furnace/doors.h"
#include "app/module/outline/doors.h"
#include "app/net/commands/store.h"
#include "app/system/node_ext.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::ItemInfo;

namespace {

constexpr int all_games = 5;  // the last box; golden games have none of their own
constexpr int precious = 30;  // from this quality on, one is asked

// Games are picked by kind or one by one into chosen_, and preview() shows what they would yield.
// burn() checks the choice and may ask, ignite() turns the button and sends the ids, and the reply
// rereads the games and shows the rewards. cool() ends each burn, whether it worked or not.
class GameDestory final : public PopupLayer {
 public:
  GameDestory() : PopupLayer("furnace/GameDestory", {.mask_closable = true}) {
    oven_->child("btn_burn")->onTouch(app.commClickHandler([this] { burn(); }));
    oven_->child("btn_go")->onTouch(app.commClickHandler([this] { burn(); }));
    oven_->child("btn_rule")->onTouch(app.commClickHandler([] {
      helper::pop::rule({.title = LANG("GAME_DESTORY_RULE_TITLE"), .content = LANG("GAME_DESTORY_RULE_TEXT")});
    }));
    readGames();
    helper::action::panelComeIn(*main_node);
    listen<ITEM_GAME_DESTROY>(
        [this](const ConfigMsg_pb::MissionRewardList& rewards) {
          // The list is renewed at once and the rewards follow half a second later; burning_ stays
          // true in between, so burn() still turns a press away.
          readGames();
          after(0.5f, [this, rewards] {
            doors::rewards(rewards, LANG("GAME_DESTORY_REWARD_TITLE"), LANG("GAME_DESTORY_REWARD_TIP"));
            cool();
          });
        },
        [this] { cool(); });
  }

 private:
  void onPopClose() override {
    // Closing is ignored during a burn, so the window is still there for the reply and for cool()
    // to release the touches.
    if (!burning_) removePopSelf();
  }

  void readGames() {
    games_.clear();
    // Chosen ids may belong to games that are gone now, so the choice starts afresh, and the ticks
    // with it.
    chosen_.clear();
    for (const auto& game : global->item.getGameOrItemList()) games_.push_back(*game);
    std::ranges::sort(games_, {}, &ItemInfo::score);
    window_->child("img_nil")->setVisible(games_.empty());
    ticks_ = Ticks(all_games);
    showKinds();
    helper::component::fillInTurn(*list_, games_.size(), 0.2f, [this](Node& cell, size_t i) { showGame(cell, games_[i]); });
    preview();
  }

  static int qualityOf(const ItemInfo& game) {
    const auto row = csv::item(game.item_id());
    // An item without a table row counts as quality 0 and so falls under the first box.
    return row ? int(row->quality) : 0;
  }

  // ---- Whole kinds at once ----
  void showKinds() {
    std::vector<std::string> captions;
    for (int box = 1; box <= all_games; ++box) captions.push_back(LANG("GAME_DESTORY_GAME_TYPE", box));
    filterBy(*window_->child("kinds"), captions, ticks_, [this](const Ticks& on) { onTicks(on); });
  }
  void onTicks(const Ticks& on) {
    // The filter hands over all ticks, so the first difference from the stored ones tells which
    // box was pressed. Equal lists give an index of at least all_games and end here.
    const auto changed = std::ranges::mismatch(ticks_, on).in1 - ticks_.begin();
    if (changed >= all_games) return;
    const int box = int(changed) + 1;
    ticks_ = on;
    const bool whole = box == all_games;
    bool any = false;
    for (const auto& game : games_) {
      // Each box but the last stands for one exact quality: box 3 takes (3 - 1) * 10 = 20. The
      // last takes every game.
      if (!whole && qualityOf(game) != (box - 1) * 10) continue;
      any = true;
      on[size_t(changed)] ? void(chosen_.insert(game.id())) : void(chosen_.erase(game.id()));
    }
    if (!any) helper::pop::message(LANG(whole ? "GAME_DESTORY_NO_GAME" : "GAME_DESTORY_NO_ZHIS_TYPE"));
    if (!any) ticks_[size_t(changed)] = false;
    if (any && whole) ticks_.assign(all_games, on[size_t(changed)]);
    // Here the boxes on screen differ from ticks_: one sprang back or the last took the others
    // along. The redraw is put off so that the filter isn't rebuilt inside its own callback.
    if (!any || whole) after(0, [this] { showKinds(); });
    for (const auto& cell : list_->items()) showChosen(*cell);
    preview();
  }

  // ---- One by one ----
  struct Id {
    // Kept on the cell, so that a tap or a redraw finds the game without its index in games_.
    int64_t id = 0;
  };
  void showGame(Node& cell, const ItemInfo& game) {
    cell.setName("game_" + std::to_string(game.id()));
    cell.data<Id>().id = game.id();
    const auto row = csv::item(game.item_id());
    helper::component::showItem(*cell.child<Sprite>("img_item"), game.item_id());
    showChosen(cell);
    bubble(cell, {.bubble = {.text = row ? helper::tip::item(*row, {.custom_name = game.custom_name(), .score = game.score()}) : "", .size = {280, 200}},
                  .effect = true,
                  .release = [this, &cell](const Touch& touch, bool) {
                    if (touch.phase != Touch::ended) return;
                    const int64_t id = cell.data<Id>().id;
                    // erase() returns how many it removed; 0 means the game wasn't chosen yet, so
                    // it is added.
                    if (!chosen_.erase(id)) chosen_.insert(id);
                    showChosen(cell);
                    preview();
                  }});
  }
  void showChosen(Node& place) {
    const auto tick = place.seek("select");
    // The Id sits on the tick's parent, which need not be the node passed in. A node without a
    // tick is passed over.
    Node* cell = tick ? tick->parent() : nullptr;
    if (cell) tick->setVisible(chosen_.contains(cell->data<Id>().id));
  }

  void preview() {
    const auto gains = oven_->child("gains");
    gains->clear();
    const bool some = !chosen_.empty();
    oven_->child<Label>("txt_chosen")->setText(some ? LANG("GAME_DESTORY_HAVE_GAME", {{"num", int64_t(chosen_.size())}}) : "");
    oven_->child<Label>("txt_reward")->setText(LANG(some ? "GAME_DESTORY_WILL_GET" : "GAME_DESTORY_GAME_CHOSE"));
    setTone(*oven_->child<Button>("btn_go"), some ? "warn" : "off");
    std::vector<int64_t> items;
    for (const auto& game : games_) {
      if (!chosen_.contains(game.id())) continue;
      // Quality 0 reads row 1, quality 20 row 3. An item that several games yield is listed once,
      // since kinds are shown here and not amounts.
      const auto row = csv::furnace(qualityOf(game) / 10 + 1);
      if (!row) continue;
      for (const int64_t item : csv::numbers(row->item_id))
        if (std::ranges::find(items, item) == items.end()) items.push_back(item);
    }
    constexpr int columns = 6;
    const float cell = std::min(46.f, gains->size().w / columns);
    for (size_t i = 0; i < items.size(); ++i) {
      const auto icon = helper::component::createItemIcon(items[i], {.tip = true});
      icon->setScale((cell - 4) / icon->size().w);
      // With a width of 240 a cell is 40, and the six columns lie from -100 to 100 around the
      // middle. The seventh icon (i = 6) begins the second row, as i / columns is a whole-number
      // division.
      icon->setPosition(gains->size().w / 2 + (float(i % columns) - (columns - 1) / 2.f) * cell, gains->size().h - cell / 2 - float(i / columns) * cell);
      gains->add(icon);
    }
  }

  // ---- Into the fire ----
  void burn() {
    if (burning_) return helper::pop::message(LANG("GAME_DESTORY_IN_DESTORY"));
    if (chosen_.empty()) return helper::pop::message(LANG("GAME_DESTORY_NO_CHOSE"));
    // A single chosen game of quality 30 or more is enough for the question.
    if (std::ranges::none_of(games_, [this](const auto& game) { return chosen_.contains(game.id()) && qualityOf(game) >= precious; })) return ignite();
    helper::pop::goldconfirm({.title = LANG("GAME_DESTORY_REWARD_TITLE"),
                              .text = LANG("GAME_DESTORY_CONFIRM"),
                              .sure = LANG("GAME_DESTORY_CONFIRM_BTN"),
                              .func =
                                  [this, open = Weak<Node>(this)] {
                                    // The window may be gone when the answer comes; the weak
                                    // reference keeps ignite() from running on it then.
                                    if (open) ignite();
                                  },
                              .hide = true});
  }

  void ignite() {
    // Set before the turn of one second, at whose end the request goes out, so that a second press
    // meanwhile can't start another.
    burning_ = true;
    helper::pop::holdTouches(true);
    std::vector<int64_t> fuel;
    for (const auto& game : games_)
      if (chosen_.contains(game.id())) fuel.push_back(game.id());
    oven_->child("btn_burn")->run(rotateTo(360, 1).ease(sineInOut).then(call([this, fuel = std::move(fuel)] {
      oven_->child("btn_burn")->setRotation(0);
      const bool sent = app.net.send<ITEM_GAME_DESTROY>([&](auto& request) { request.mutable_array()->Assign(fuel.begin(), fuel.end()); });
      // Without a request no reply will come, so the touches are released right here.
      if (!sent) return cool();
      patience_ = after(10, [this] { cool(); });
    })));
  }
  void cool() {
    // A timer left running would hit the next burn: reply after 2 seconds, new request at 5, and
    // at 10 its hold would be lifted too early.
    unschedule(patience_);
    burning_ = false;
    helper::pop::holdTouches(false);
  }

  Ref<Node> window_ = main_node->child("window"), oven_ = window_->child("oven");
  Ref<List> list_ = window_->child<List>("list");
  std::vector<ItemInfo> games_;  // the worst first
  std::set<int64_t> chosen_;
  Ticks ticks_;
  bool burning_ = false;
  int patience_ = 0;
};

}  // namespace

WINDOW(doors::furnace, GameDestory);
