// Which of the own games shall the visitor get?
#include <fmt/format.h>

#include <algorithm>
#include <tuple>

#include "app/app.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/component/rows_window.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/game.h"
#include "app/csv/tables/item.h"
#include "app/global/comm.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "app/helper/pop.h"
#include "app/module/npc/doors.h"
#include "app/module/npc/order.h"
#include "app/net/commands/task.h"
#include "app/system/calm.h"
#include "app/system/node_ext.h"
#include "app/system/popup_layer.h"
#include "stage/list.h"

using namespace stage;
using LogicMsg_pb::MissionInfo;

namespace {

// Lets the player tick which of the owned games go to the visitor, and sends their ids. Each
// wanted thing that is held in sufficient number becomes a Group; a single group gets one large
// list, several get a row each. A tap on a game leads to pick, which updates the group's ids, its
// counter and the look of the button. submit sends only when lacking finds no group that is short,
// and the incoming MISSION_NPC_COMPLETE shows the pay and closes the window.
constexpr int hall_of_fame = 100, above_the_picture = 101;

// One of the things that he wants, and the games that are ticked for it.
struct Group {
  int64_t card;
  size_t count;
  Ref<Label> number;
  // Ids of single games and not of cards, as several owned games can match one card.
  std::vector<int64_t> picked = {};
};

class NPCSubmitLayer final : public PopupLayer {
 public:
  explicit NPCSubmitLayer(const MissionInfo& order) : PopupLayer("npc/NPCSubmit", {.mask_closable = true, .pop_layer = 3}), order_(order) {
    window_->child("btn")->onTouch(app.commClickHandler([this] { submit(); }));
    // The order window opens this one only after it has found nothing lacking, so normally each
    // wanted thing gets its group.
    for (const auto& wanted : order.complete_list().list())
      if (owned(wanted.type_id()) >= wanted.num()) groups_.push_back({wanted.type_id(), size_t(wanted.num()), {}});
    const bool one = groups_.size() == 1;
    for (const char* single : {"name_bg", "chose_num", "list1"}) window_->child(single)->setVisible(one);
    window_->child("list2")->setVisible(!one);
    one ? showOne() : showAll();
    fit();
    // Writes to the labels that showOne or showAll has put into the groups, so it must come after
    // them.
    for (const Group& group : groups_) count(group);
    gray(*window_->child("btn"), lacking() != groups_.end());
    helper::action::panelComeIn(*main_node);
    listen<MISSION_NPC_COMPLETE>([this](const MissionInfo& done) {
      flyPay(done.reward_list());
      removePopSelf();
      global->done("order.delivered");
    });
  }

 private:
  void onEnter() override {
    global->done("delivery.opened");
    // An order without an expire time above zero starts no timer.
    if (order_.expire_time() > 0)
      every(0.1f, [this] {
        if (order_.expire_time() <= global->comm.server_time) removePopSelf();
      });
  }

  void layoutRevise() override { fit(); }
  void fit() {
    const auto games = window_->child<List>("list1");
    // The list can be empty even with one group, as fill adds nothing for a card without a game
    // row.
    if (groups_.size() == 1 && !games->items().empty()) fitRows(*window_, *games, rowsOf(games->items().size(), 4));
  }

  static std::string titleOf(int64_t card) {
    const auto row = csv::item(card);
    auto parts = csv::texts(row->name, ',');
    // The name holds subject and type, parted by a comma. After the resize both parts can be read
    // even if the name has no comma.
    parts.resize(3);
    // A quality of 25 becomes 25 / 10 + 1 = 3.
    return LANG("NPC_GAME_SUBMIT_QUALITY", int(row->quality) / 10 + 1) +
           LANG("NPC_GAME_SUBMIT_GAME", {{"subject", std::string(parts[0])}, {"type", std::string(parts[1])}});
  }

  void showOne() {
    Group& group = groups_[0];
    setRich(*window_->child<Label>("name_bg/name"), titleOf(group.card));
    group.number = window_->child<Label>("chose_num");
    fill(*window_->child<List>("list1"), 0, "guide_sub_item", 1);
  }
  void showAll() {
    for (size_t i = 0; i < groups_.size(); ++i) {
      const auto row = copyOf(*main_node->child("model"));
      setRich(*row->child<Label>("title_bg/title"), titleOf(groups_[i].card));
      groups_[i].number = row->child<Label>("chose_num");
      fill(*row->child<List>("bg/list"), i, "sub_item_", 0.75f);
      window_->child<List>("list2")->append(row);
    }
  }

  void fill(List& list, size_t group, std::string_view name, float scale) {
    const int64_t card = groups_[group].card;
    const auto* kind = helper::logic::gameCsv(card);
    if (!kind) return;
    // The same query as in owned, so the list has as many games as the order window counted.
    auto games = global->item.getGameListByArg(int(kind->type), int(kind->subject), kind->scope, int(csv::item(card)->quality));
    // Rising by scope, then score, then item id: scope 1 with score 90 stands before scope 2 with
    // score 10.
    std::ranges::sort(games, {}, [](const auto& game) { return std::tuple(game->scope(), game->score(), game->item_id()); });
    int place = 0;
    for (const auto& game : games) {
      const auto icon = helper::component::createItemIcon(game->item_id());
      icon->setName(std::string(name) + std::to_string(++place));
      icon->setScale(scale);
      if (game->score() > hall_of_fame) helper::component::addAnimation(*icon, "diantang");
      const auto tick = make<Sprite>("#ui/tick");
      tick->setName("img_gou");
      tick->setPosition(icon->size().w - 18, icon->size().h - 18);
      tick->setVisible(false);
      icon->add(tick, above_the_picture);
      // The plain pointer to the tick is good as long as the icon lives, because the tick is its
      // child. The group is captured as an index and looked up at the tap.
      icon->onTouch(app.commClickHandler([this, group, id = game->id(), tick = tick.get()] { pick(groups_[group], id, *tick); }, ClientApp::each_tap));
      list.append(icon);
    }
  }

  void pick(Group& group, int64_t game, Node& tick) {
    if (tappedTwice(tick)) return;
    // std::erase returns how many it removed. A ticked game gives 1 and is thereby unticked; any
    // other gives 0 and is added if there is room. With a count of 2 and two games ticked, a third
    // is refused until one of them is unticked.
    if (!std::erase(group.picked, game)) {
      if (group.picked.size() >= group.count) return;
      group.picked.push_back(game);
    }
    tick.setVisible(std::ranges::count(group.picked, game) > 0);
    count(group);
    gray(*window_->child("btn"), lacking() != groups_.end());
    global->done("delivery.game_picked");
  }
  static void count(const Group& group) { setRich(*group.number, fmt::format("<bb>{}/{}", group.picked.size(), group.count)); }

  // The first of which too few are ticked.
  std::vector<Group>::const_iterator lacking() const {
    // pick never lets a group grow beyond its count, so unequal means too few.
    return std::ranges::find_if(groups_, [](const Group& group) { return group.picked.size() != group.count; });
  }

  void submit() {
    // With several groups the message names the first short one, counted from 1: index 1 is
    // reported as 2.
    if (const auto group = lacking(); group != groups_.end())
      return helper::pop::message(groups_.size() == 1 ? LANG("NPC_GAME_SUBMIT_TYPE_NO1")
                                                      : LANG("NPC_GAME_SUBMIT_TYPE_NO", {{"num", int(group - groups_.begin()) + 1}}));
    // The layout is fixed by position: the order's id, a zero, then the games group by group in
    // the order of ticking. Order 7 with games 31 and 45 goes out as 7, 0, 31, 45.
    hold_.send<MISSION_NPC_COMPLETE>([this](auto& request) {
      request.add_array(order_.mission_id());
      request.add_array(0);
      for (const Group& group : groups_)
        for (const int64_t game : group.picked) request.add_array(game);
    });
  }

  const MissionInfo order_;
  Ref<Node> window_ = main_node->child("img_bg");
  std::vector<Group> groups_;
  Hold hold_{*this, {MISSION_NPC_COMPLETE}};
};

WINDOW(doors::handIn, NPCSubmitLayer);

}  // namespace
