/*
 * Shows a text and, below it, one row for each range of ranks with its rewards, all in one list
 * inside a pop-up. The constructor picks the source by `table`: addHead() adds the text, and the
 * on...Rule() methods read the csv tables and call addReward() for each range. They set `single_`
 * and `several_` first, since addReward() uses them as the keys of its captions. fit() comes after
 * the filling, as it measures the items, and runs again whenever the layout is revised.
 */
#include "app/component/rule.h"

#include "app/app.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/arena_reward.h"
#include "app/csv/tables/rank_market_reward.h"
#include "app/csv/tables/world_task_rank.h"
#include "app/global/global.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/mystring.h"
#include "app/system/node_ext.h"
#include "stage/layout.h"

using namespace stage;

Rule::Rule(const Text& text) : PopupLayer({.opacity = 100, .mask_closable = true, .pop_layer = 3}), scales_(text.scale_in) {
  main_node = app.loadJson(this, "Rule");
  window_ = main_node->child("img_bg");
  list_ = window_->child<List>("list");
  setRich(window_->child<Plaque>("img_title/title")->label(), text.title);
  switch (text.table) {
    case none: addHead(text.content); break;
    case market: onMarketRule(); break;
    case world_mission: onWorldMissionRule(text.group); break;
    case arena:
      addHead(text.content);
      onInvestorRule();
      break;
  }
  const auto ok = window_->child<Button>("btn");
  ok->setTitle(LANG("SHOP_RULE_BTN"));
  stroke(*ok);
  ok->onTouch(app.commClickHandler([this] { onPopClose(); }));
  fit();
  helper::component::arrowListView(*list_);
  scales_ ? helper::action::panelScaleIn(*main_node) : helper::action::panelComeIn(*main_node);
}

// With scaling, the pop flag goes at once but the node stays until the closing animation is over;
// otherwise removePopSelf() does both.
void Rule::onPopClose() {
  if (!scales_) return removePopSelf();
  removePopFlag();
  after(helper::action::panelScaleOut(*main_node), [this] { remove(); });
}

void Rule::fit() {
  float high = 0;
  for (const auto& item : list_->items()) high += item->size().h + 8;
  // Each item counts with a gap of 8, and one more gap is added: two items of 100 need 224, so a
  // list 400 high has 176 to spare. 120 is the least that is kept.
  const float spare = list_->size().h - std::max(120.f, high + 8);
  // The window is made lower here, never higher; a list that is already too short stays as it is.
  if (spare <= 0) return;
  main_node->setSize({main_node->size().w, main_node->size().h - spare});
  // The list has to follow the lower window, so the layout is worked out again from the window
  // down.
  reviseLayout(*window_);
}

void Rule::addHead(const std::string& text) {
  // Wraps 20 short of the list's width. Centred in the head, that leaves 10 at each side, and the
  // 16 added to the height leave 8 above and below.
  const auto words = make<RichText>(text, RichLook{.font = 22, .color = COLOR_ORANGE, .width = list_->size().w - 20});
  const auto head = make<Node>();
  head->setSize({list_->size().w, words->size().h + 16});
  words->setPosition(head->centre());
  head->add(words);
  list_->append(head);
}

void Rule::addReward(int first, int last, const ItemCounts& rewards) {
  const auto row = list_->append();
  // A range of one rank has a caption with a single number: 1 to 1 fills in `num`, while 4 to 10
  // fills in `num1` and `num2`.
  setRich(*row->child<Label>("bg/rank"),
          first == last ? LANG(single_, {{"num", first}}) : LANG(several_, {{"num1", first}, {"num2", helper::mystring::grouped(last)}}));
  const auto cells = row->child<List>("list_reward");
  for (const auto& [item, count] : rewards) {
    const auto icon = helper::component::createItemIcon(item, {.count = count});
    icon->setScale(0.68f);
    cells->append(icon);
  }
}

void Rule::onMarketRule() {
  single_ = "RANK_REWARD_1";
  several_ = "RANK_REWARD_2";
  addHead(LANG("RANK_DES_RULE"));
  const int64_t rank = global ? global->player.rank_id() : 0;
  for (const auto& row : csv::rank_market_reward) {
    if (row.rank_id != rank) continue;
    ItemCounts rewards;
    // The table has five fixed slots for each range; those with an id of 0 or less are empty and
    // get no icon.
    for (const auto& [item, count] : {std::pair{row.reward_id1, row.count1},
                                      {row.reward_id2, row.count2},
                                      {row.reward_id3, row.count3},
                                      {row.reward_id4, row.count4},
                                      {row.reward_id5, row.count5}})
      if (item > 0) rewards.emplace_back(item, count);
    addReward(int(row.rank_min), int(row.rank_max), rewards);
  }
}

void Rule::onWorldMissionRule(int group) {
  single_ = "WORLD_MISSION_RULE_REWARD_TITLE";
  several_ = "WORLD_MISSION_RULE_REWARD_TITLE1";
  addHead(LANG("WORLD_MISSION_RULE_NEIRONG"));
  // Row numbers are made of group and place: group 2 reads 201 to 209. Places without a row are
  // skipped, so a group may have fewer than nine.
  for (int place = 1; place <= 9; ++place)
    if (const auto row = csv::world_task_rank(group * 100 + place, group))
      addReward(int(row->index_min), int(row->index_max), csv::pairs(row->rewards_id, row->rewards_count));
}

// Adds no head of its own: the constructor has put the caller's text there before.
void Rule::onInvestorRule() {
  single_ = "INVESTORS_MATCH_REWARD_TITLE";
  several_ = "INVESTORS_MATCH_REWARD_TITLE1";
  for (int place = 1; place <= 9; ++place)
    if (const auto row = csv::arena_reward(place)) addReward(int(row->rank_min), int(row->rank_max), csv::pairs(row->str_item, row->str_count));
}
