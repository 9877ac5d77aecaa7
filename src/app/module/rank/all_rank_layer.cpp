// The company's league with what its places bring, the best companies of all, and the way to hack a rival.
#include <algorithm>

#include "app/app.h"
#include "app/comm/markup.h"
#include "app/component/countdown.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/csv/tables/ranking.h"
#include "app/global/doors.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/layout.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/reward_pairs.h"
#include "app/helper/rewards.h"
#include "app/helper/time.h"
#include "app/module/hack/doors.h"
#include "app/module/rank/doors.h"
#include "app/net/commands/rank.h"
#include "app/system/node_ext.h"
#include "stage/list.h"
#include "stage/scene.h"

using namespace stage;
using namespace LogicMsg_pb;
using helper::mystring::grouped;

namespace {

// Shows two rankings in one list, the player's league and the best companies, and opens a bubble
// beside a rival through which he can be hacked. Both lists come under the same command, so they
// are asked for in turn: the league first, and its answer sets off the request for the best. Each
// answer is stored, and freshRank() draws the one whose tab is open, the league row by row on a
// timer and the best by pages. The Tab values serve as button numbers and as the ids that the
// server is sent.
enum Tab { league = 1, best = 2 };
constexpr int top_tier = 24, games_goal = 6;
constexpr size_t page = 10;
constexpr float between_rows = 0.05f, grows = 0.2f;

// Holds the tier within the pictures there are and pads it to two digits: 7 gives ranking_07, 0
// gives ranking_01, and 30 gives ranking_24.
std::string emblem(int tier) { return fmt::format("#ranking/ranking_{:02}", std::clamp(tier, 1, top_tier)); }

// Scales the ground inside the row and not the row itself, whose size the list lays out by.
void popIn(Node& row) {
  const auto ground = row.child("module");
  ground->setScale(0);
  ground->run(scaleTo(1, grows));
}

class AllRankLayer final : public PopupLayer {
 public:
  AllRankLayer() : PopupLayer("rank/AllRankLayer", {.mask_closable = true}) {
    panel_->child("rule")->onTouch(app.commClickHandler([] { helper::pop::rule({.title = LANG("RANK_RULE_TITLE"), .content = LANG("RANK_RULE")}); }));
    for (const Tab tab : {league, best}) button(tab)->onTouch(app.tintClickHandler([this, tab] { changeRank(tab); }, ClientApp::each_tap));
    window_->child("btn_fang")->onTouch(app.commClickHandler([this] { leaveFor([] { doors::defend({}); }); }));
    bubble_->child("btn")->onTouch(app.commClickHandler([this] { onBtnGo(); }));
    list_->onEvent([this](List&, List::Event event) {
      // The best list holds one item for each place and nothing else, so its item count is also
      // the next index to draw: after the first page this is drawBest(10, 20).
      if (event == List::bouncedAtEnd && now_btn_ == best) drawBest(list_->items().size(), list_->items().size() + page);
    });
    // Runs as soon as a touch begins, before the tap handler of a row, and onBtnClick() relies on
    // that order.
    watch(*this, touches, [this](const Touch& touch) {
      if (touch.phase == Touch::began) closeBubble(touch.at);
    });
    helper::component::arrowListView(*list_);
    showTabs();
    const float slide = helper::action::panelComeIn(*main_node);
    after(slide, [] { global->done("rankings.opened"); });
    listen<RANK_GET_LIST>([this](const RankMsg& answer) { getRankResp(answer); }, [this] { asked_ = 0; });
  }

 private:
  // Only the league is asked for here; getRankResp() asks for the best list once the league has
  // come.
  void askServer() override { ask(league); }
  void layoutRevise() override { makeRoom(); }

  Ref<Button> button(Tab tab) { return panel_->child<Button>("btn_change_" + std::to_string(tab)); }
  // The window goes before the next one opens, so a function given here must carry what it needs
  // by value and not reach into this window.
  void leaveFor(std::function<void()> next) {
    removePopSelf();
    next();
  }

  // ---- What the server says. Both lists come under one command, one after the other ----
  void ask(Tab list) {
    // asked_ is set only when the request has really gone out, since it decides how the next
    // answer is read.
    if (app.net.send<RANK_GET_LIST>([=](auto& request) { request.set_id(list); }))
      asked_ = list;
    else
      after(1, [this, list] { ask(list); });  // another answer is still on its way
  }
  void getRankResp(const RankMsg& answer) {
    // The answer is sorted by what was asked for. asked_ is cleared at once, because ask(best)
    // below sets it anew; an answer that comes while it is 0 counts as the league.
    const Tab list = std::exchange(asked_, 0) == best ? best : league;
    (list == best ? best_ : league_) = answer;
    if (list != best) {
      showTabs();
      showGoal();
      showTime();
      ask(best);
    }
    // An answer for the tab that is not open is only stored, and changeRank() draws it later.
    if (list == now_btn_) freshRank();
  }

  // ---- What stays ----
  void showTabs() {
    const int tier = global->player.rank_id();
    // A tier without a row in the table belongs to a player without a league, who gets the
    // RANK_NOT_BP caption.
    const auto row = csv::ranking(tier);
    showTab(league, row ? std::string(row->name) : LANG("RANK_NOT_BP"), tier);
    showTab(best, LANG("RANK_BEST_NAME"), top_tier);
  }
  void showTab(Tab tab, const std::string& caption, int tier) {
    const bool on = tab == now_btn_;
    button(tab)->setPressed(on);
    button(tab)->setZ(on ? 7 : 3);
    const auto name = button(tab)->child<Label>("txt_name");
    const auto icon = button(tab)->child<Sprite>("img");
    name->setOutline(on ? Outline{} : Outline{{122, 71, 24}, 2.5f});
    setRich(*name, (on ? "<bb>" : "<w>") + caption);
    icon->setPicture(emblem(tier));
    // emblem() would give the first picture for tier 0, so the icon is hidden instead.
    icon->setVisible(tier > 0);
  }

  // How to move up at once, which only those can who have never been higher.
  void showGoal() {
    const auto row = csv::ranking(global->player.rank_id());
    // A player in tier 5 whose best is 5 sees the goal; one whose best is 7 has been higher and
    // does not.
    const bool open = row && global->player.best_rank_id() <= global->player.rank_id();
    const auto text = window_->child<Label>("txt_up");
    text->setVisible(open);
    if (!open) return;
    const auto words = csv::texts(row->direct_doc);
    const auto kinds = csv::numbers(row->direct_type);
    const auto games = std::ranges::find(kinds, games_goal);
    std::string line = LANG("RANK_SPECIAL");
    // The place of the goal among the kinds is also its index in the server's directs. If it
    // stands second, directs must hold at least two entries; otherwise the plain words are shown
    // without a count.
    if (games != kinds.end() && games - kinds.begin() < league_.directs_size()) {
      const auto& goal = league_.directs(int(games - kinds.begin()));
      line += std::string(words.at(0)) + fmt::format(" ({}/{})", goal.current(), goal.value());
    } else {
      for (const auto part : words) line += part;
    }
    setRich(*text, line);
  }

  void showTime() {
    // With at most one company there is no count to show, and showSelf() writes the label instead.
    if (league_.list_size() <= 1) return;
    const auto say = [](int64_t left) { return LANG("RANK_COUNT_TIME", {{"txt", helper::time::intToCountDown(left, {.color = "w"})}}); };
    // A second after the count has run out the league is asked for again, and its answer starts
    // the next count.
    countdown(*time_, league_.count_time(), {.ended = [this] { after(1, [this] { ask(league); }); }, .say = say});
  }

  // ---- The list ----
  void makeRoom() {
    // On the best tab the list gives up the footer's height plus 24. With a place 600 high and a
    // footer of 76 it becomes 500 high and moves by 50, so that, placed by its centre, its upper
    // edge stays where it was.
    const auto place = window_->child("list_place"), footer = window_->child("img_my");
    const float taken = now_btn_ == best ? footer->size().h + 24 : 0;
    list_->setSize({place->size().w, place->size().h - taken});
    list_->setPosition(place->position() + Point{0, taken / 2});
  }

  void freshRank() {
    // A league that is still being filled has a timer pending. If it ran on, it would add league
    // rows to the list that is drawn next.
    unschedule(std::exchange(filling_, 0));
    list_->removeItems();
    list_->jumpTo(0);
    // The row it pointed to has just been taken out of the list.
    own_ = {};
    makeRoom();
    const bool alone = now_btn_ == league && league_.list_size() <= 1;
    window_->child("panel_not")->setVisible(alone);
    window_->child("img_my")->setVisible(now_btn_ == best);
    if (now_btn_ == best) {
      showMine();
      drawBest(0, page);
    } else if (alone) {
      showSelf();
    } else {
      createItem_1(1);
    }
  }

  // Serves both lists. Places 1 to 3 get a medal in place of the number, a place below 1 gets
  // neither, and without fans the last column stays blank.
  Ref<Node> addRow(int place, const std::string& name, std::optional<int64_t> fans, bool mine) {
    const auto row = copyOf(*main_node->child("panel_module"));
    const bool medal = place >= 1 && place <= 3;
    row->child<Sprite>("module")->setPicture(mine ? "#parts/row_me" : "#ui/row");
    row->child("module/img_rank")->setVisible(medal);
    if (medal) row->child<Sprite>("module/img_rank")->setPicture("#quality/rank_" + std::to_string(place));
    const std::string ink = mine ? "<w>" : "<bb>";
    setRich(*row->child<Label>("module/rank_num"), medal || place < 1 ? "" : ink + std::to_string(place));
    setRich(*row->child<Label>("module/company_name"), ink + name);
    setRich(*row->child<Label>("module/money_num"), fans ? ink + "<*105>" + grouped(*fans) : "");
    list_->append(row);
    return row;
  }
  static bool isMe(const RankInfo& company) { return company.id() == global->player.account_id(); }

  // Nobody else has come into this group yet.
  void showSelf() {
    // No real count: the text ignores the time and only replaces what stood in the label.
    countdown(*time_, 0, {.say = [](int64_t) { return LANG("RANK_NOT_BP"); }});
    popIn(*addRow(1, global->player.name(), global->player.fans(), true));
    popIn(*addRow(0, LANG("RANK_DES_7"), {}, false));
  }

  // One place after the other; before the first of each zone stands what the zone brings.
  void createItem_1(int place) {
    // Draws one place and books the next through a timer. With 10 companies, a reward1_num of 3
    // and a reward3_num of 2, the rewards stand before places 1, 4 and 9.
    const auto tier = csv::ranking(league_.rank_id());
    if (!tier) return;
    // Past the last place the chain ends, and only now is the player's own row looked for.
    if (place > league_.list_size()) return showOwnRow();
    if (place == 1) addReward(league_.rank_id() < top_tier ? "RANK_REWARD_D_1" : "RANK_REWARD_TOP", league_.rewards1(), true);
    if (place == tier->reward1_num + 1) {
      // The highest tier has none above it; the line about moving up is then left out, but the
      // reward still stands. The lowest zone below does the same with the tier beneath.
      if (const auto next = csv::ranking(int64_t(league_.rank_id()) + 1)) addSeparator(LANG("RANK_UP", {{"name", std::string(next->name)}}), true);
      addReward("RANK_REWARD_D_2", league_.rewards2(), false);
    }
    if (place == league_.list_size() - tier->reward3_num + 1) {
      if (const auto last = csv::ranking(int64_t(league_.rank_id()) - 1)) addSeparator(LANG("RANK_DOWN", {{"name", std::string(last->name)}}), false);
      addReward("RANK_REWARD_D_3", league_.rewards3(), false);
    }
    // Places count from 1, the server's list from 0.
    const RankInfo& company = league_.list(place - 1);
    const auto row = addRow(place, withoutTags(company.name()), company.value(), isMe(company));
    // Rewards and separators stand between the rows, so a place is not an index in the list;
    // onBtnClick() finds the row by this name.
    row->setName("place_" + std::to_string(place));
    // The player's own row gets no tap handler, as there is nobody to hack, but is remembered for
    // showOwnRow().
    if (isMe(company))
      own_ = row;
    else
      row->onTouch(app.tintClickHandler([this, place, id = company.id()] { onBtnClick(place, id); }));
    popIn(*row);
    // Kept so that freshRank() can stop the chain between two rows.
    filling_ = after(between_rows, [this, place] { createItem_1(place + 1); });
  }
  // The list comes to the player by itself, unless he has begun to read it, or is shown something.
  void showOwnRow() {
    constexpr int better = 2;  // that stay above him
    // A y of 0 or more means that the row does not lie below the list's lower edge, so there is no
    // need to move.
    if (!own_ || list_->percent() > 0 || global->guide.isFunGuide() || list_->toLocal(own_->toWorld({0, 0})).y >= 0) return;
    // An own row at item 12 brings item 10 to view; near the top the index is held at 0.
    list_->showItem(size_t(std::max(0, list_->indexOf(*own_) - better)), 0.6f);
  }
  void addReward(const std::string& title, const ConfigMsg_pb::MissionRewardList& rewards, bool first) {
    const auto block = copyOf(*main_node->child("module_reward"));
    block->child("up")->setVisible(first);
    setRich(*block->child<Label>("Text_9"), LANG(title));
    helper::logic::addRewardLeft(*block->child("reward_panel"), pairsOf(rewards), "<w>");
    list_->append(block);
  }
  void addSeparator(const std::string& text, bool up) {
    const auto line = copyOf(*main_node->child("panel_module_show"));
    line->child<Sprite>("module_show")->setPicture(up ? "#ui/bar_go" : "#ui/bar_warn");
    line->child<Sprite>("module_show/img_arrow")->setRotation(up ? -90 : 90);
    setRich(*line->child<Label>("module_show/txt_rank_des"), text);
    list_->append(line);
  }

  void showMine() {
    const auto mine = window_->child("img_my");
    // An index of 0 or less means that the player is not among the best; the number then stays
    // empty and a text says so.
    const bool ranked = best_.my_index() > 0;
    setRich(*mine->child<Label>("num"), "<*105>" + grouped(global->player.fans()));
    setRich(*mine->child<Label>("name"), LANG("RANK_NAME_LV", {{"name", global->player.name()}, {"num", global->player.level()}}));
    mine->child<Label>("rank_num")->setText(ranked ? std::to_string(best_.my_index()) : "");
    setRich(*mine->child<Label>("des"), ranked ? "" : LANG("RANK_NOT_IN"));
  }
  void drawBest(size_t from, size_t to) {
    // Stops at the end of what the server sent, so a page beyond it, or a list that has not come
    // yet, adds nothing.
    for (size_t i = from; i < std::min(to, size_t(best_.list_size())); ++i) {
      const RankInfo& company = best_.list(int(i));
      addRow(int(i) + 1, withoutTags(company.name()), company.value(), isMe(company));
    }
  }

  void changeRank(Tab tab) {
    // A tap on the open tab must not build the list anew and lose the reader's place.
    if (tab == now_btn_) return;
    now_btn_ = tab;
    showTabs();
    freshRank();
  }

  // ---- The bubble beside a rival. Any touch outside its button closes it; on the same row that is all ----
  void closeBubble(Point at) {
    // Traced for an open bubble at place 4: a touch on row 4 hides it and sets last_index_ to 4,
    // so the tap that follows is ignored. A touch on row 5 hides it too, and the tap opens it
    // there. The next touch with no bubble open sets last_index_ back to 0, and row 4 can open
    // again.
    last_index_ = 0;
    if (!bubble_->visible()) return;
    const auto go = bubble_->child("btn");
    // A touch on the button leaves the bubble as it is, so that the press can still reach
    // onBtnGo().
    if (Rect{0, 0, go->size().w, go->size().h}.holds(go->toLocal(at))) return;
    last_index_ = std::exchange(open_index_, 0);
    bubble_->setVisible(false);
  }
  void onBtnClick(int place, int64_t id) {
    // Without a hacker on the staff a rival's row does nothing.
    if (!global->employee.isHaveHacker() || place == last_index_) return;
    const auto row = list_->seek("place_" + std::to_string(place));
    if (!row) return;
    const float half = bubble_->size().w / 2;
    Point at = main_node->toLocal(row->toWorld({row->size().w, row->size().h / 2}));
    // Keeps the right edge of the bubble at least 4 inside the window.
    at.x = std::min(at.x, main_node->size().w - half - 4);
    bubble_->setPosition(at);
    bubble_->setVisible(true);
    bubble_->setScale(0);
    bubble_->run(scaleTo(1, 0.1f));
    open_index_ = place;
    rival_ = id;
  }
  void onBtnGo() {
    leaveFor([id = rival_] {
      // Asked again at the press, because the staff may have changed since the bubble opened.
      if (global->employee.isHaveHacker())
        doors::hacker({.account_id = id});
      else
        doors::noHacker(doors::rankings.back());
    });
  }

  // The later nodes are looked up from the earlier ones, and members are initialised in the order
  // in which they are declared, so this order has to stay.
  Ref<Node> panel_ = main_node->child("panel"), window_ = panel_->child("img_bg2"), bubble_ = main_node->child("img_click");
  Ref<List> list_ = window_->child<List>("list_rank");
  Ref<Node> own_;  // the player's row in his league
  Ref<Label> time_ = panel_->child<Label>("time_bg/Text_16");
  RankMsg league_, best_;
  int now_btn_ = league, asked_ = 0;     // a tab; the list that is under way
  int filling_ = 0;                      // a timer
  int open_index_ = 0, last_index_ = 0;  // the place whose bubble is open; whose bubble the last touch closed
  int64_t rival_ = 0;
};
WINDOW(doors::rankings, AllRankLayer);

}  // namespace
