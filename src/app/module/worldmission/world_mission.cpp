// What all companies collect together, who has given most, and how long it still counts.
#include <algorithm>

#include "app/app.h"
#include "app/comm/markup.h"
#include "app/component/countdown.h"
#include "app/component/hold.h"
#include "app/component/rich_text.h"
#include "app/component/rows_window.h"
#include "app/component/spend.h"
#include "app/component/tone.h"
#include "app/config/lang.h"
#include "app/config/layers.h"
#include "app/csv/csv.h"
#include "app/csv/tables/item.h"
#include "app/csv/tables/world_task.h"
#include "app/global/comm.h"
#include "app/global/doors.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/global/player.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "app/helper/logic.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/rewards.h"
#include "app/helper/time.h"
#include "app/module/worldmission/doors.h"
#include "app/net/commands/worldmission.h"
#include "app/system/calm.h"
#include "stage/scene.h"

using namespace stage;
using LogicMsg_pb::ItemInfo, LogicMsg_pb::WorldTaskInfo, LogicMsg_pb::WorldTaskInfoList, LogicMsg_pb::WorldTaskRankInfoList;

namespace {

// Shows the common tasks beside the ranking and lets the player hand in items or finished games.
// askAll() requests both lists, and their answers redraw the two halves. Items go through spend(),
// games through ChoseGame, and both end in WORLD_TASK_SUBMIT, whose answer closes ChoseGame while
// WorldMission shows the gain and asks for everything again. score_ carries the points of a
// submission over to its answer. When the countdown of the period ends, settle() keeps asking
// until a new ranking arrives.
constexpr int last_ranked = 100;

// The finished games that a task takes. What it leaves at 0 may be anything.
std::vector<ItemInfo> gamesFor(const csv::WorldTask& task) {
  // The score isn't matched this way but is a lower limit: a task with game_type 3, game_score 50
  // and the rest 0 takes every game of type 3 with 50 points or more.
  const auto fits = [](int64_t wanted, int64_t is) { return wanted <= 0 || wanted == is; };
  std::vector<ItemInfo> games;
  for (const auto& game : global->item.getGameOrItemList())
    if (fits(task.scope, game->scope()) && fits(task.game_type, game->type()) && fits(task.game_subject, game->subject()) && game->score() >= task.game_score)
      games.push_back(*game);
  return games;
}

// When the player may give to this task again. Who isn't among the givers gets 0, which lies in
// the past, so there is nothing to wait for.
int64_t cooledAt(const WorldTaskInfo& task) {
  for (const auto& giver : task.givers().array())
    if (giver.id() == global->player.account_id()) return giver.value();
  return 0;
}

class WorldMission final : public PopupLayer {
 public:
  WorldMission() : PopupLayer("worldmission/WorldMission", {.mask_closable = true}) {
    // group_ is 0 until the first ranking has arrived, so the rules fall back to group 1.
    ranking_->child("rule")->onTouch(app.commClickHandler(
        [this] { helper::pop::rule({.title = LANG("WORLD_MISSION_RULE_TITLE"), .table = Rule::world_mission, .group = std::max(1, group_)}); }));
    tasks_->child("shop_btn")->onTouch(app.commClickHandler([this] {
      back = doors::worldShop.back();
      removePopSelf();
    }));
    helper::action::panelComeIn(*main_node);
    listen<WORLD_TASK_LIST>([this](const WorldTaskInfoList& tasks) { showTasks(tasks); });
    listen<WORLD_TASK_RANK_LIST>([this](const WorldTaskRankInfoList& ranking) { showRanking(ranking); });
    // The answer isn't read: the new list brings the givers with their times, and showButton()
    // goes by those.
    listen<WORLD_TASK_CLEAN_CD>([](const auto&) { app.net.send<WORLD_TASK_LIST>(); });
    listen<WORLD_TASK_COUNT_NOTIFY>([](const LogicMsg_pb::WorldTaskCountNotify& settled) {
      // This is asked on opening and every second in settle(), so an answer without rewards must
      // not open a window.
      if (settled.rewards().list_size()) doors::integralReward(settled);
    });
    listen<WORLD_TASK_SUBMIT>([this](const ConfigMsg_pb::MissionRewardList& rewards) { handedIn(rewards); });
  }

 private:
  void askServer() override {
    app.net.send<WORLD_TASK_COUNT_NOTIFY>();
    askAll();
  }
  void onEnter() override { global->done("world_missions.opened"); }
  static void askAll() {
    app.net.send<WORLD_TASK_LIST>();
    app.net.send<WORLD_TASK_RANK_LIST>();
  }

  // ---- The tasks ----
  void showTasks(const WorldTaskInfoList& tasks) {
    std::vector<WorldTaskInfo> shown(tasks.list().begin(), tasks.list().end());
    // showTask() uses the table row without checking it, so tasks without one have to go here.
    std::erase_if(shown, [](const auto& task) { return !csv::world_task(task.task_id()); });
    // false sorts before true, so finished tasks sink to the end, and within both halves the order
    // is by task_id.
    std::ranges::sort(shown, {}, [](const auto& task) { return std::pair(task.current() >= task.total(), task.task_id()); });
    // Once they stand, each keeps its place: a second tap mustn't hand in other things.
    helper::component::fillInTurn(*tasks_->child<List>("list"), shown.size(), 0.05f, [this, shown](Node& row, size_t i) { showTask(row, shown[i]); });
  }

  void showTask(Node& row, const WorldTaskInfo& task) {
    const auto kind = csv::world_task(task.task_id());
    row.setName("task_" + std::to_string(task.task_id()));
    setRich(*row.child<Label>("title"), fmt::format("{} ({}/{})", kind->doc, task.current(), task.total()));
    // A task with need_id collects that item. Without one it collects games, and the icon is made
    // from the conditions in its row.
    const Ref<Node> thing =
        kind->need_id ? Ref<Node>(helper::component::createItemIcon(kind->need_id, {.tip = true}))
                      : Ref<Node>(helper::logic::getGameIconUnknew(int(kind->game_score), int(kind->game_type), int(kind->game_subject), int(kind->scope)));
    // Brings icons of different sizes to a height of 88: one that is 176 high is halved. The max
    // avoids dividing by zero.
    thing->setScale(88 / std::max(1.f, thing->size().h));
    thing->setPosition(row.child("thing")->centre());
    row.child("thing")->add(thing);
    const auto gain = csv::numbers(kind->single_rewards);
    const auto badges = make<RichText>(fmt::format("<gb><*88888871>x{}", kind->score), RichLook{.font = 23});
    badges->setAnchor({0, 0.5f});
    badges->setPosition(6, row.child("panel")->size().h / 2);
    row.child("panel")->add(badges);
    // The first two numbers are the item and its amount. With fewer there is no reward to show,
    // and gain[1] wouldn't exist.
    if (gain.size() > 1) helper::logic::addReward(*row.child("panel"), {{gain[0], gain[1]}});
    showButton(*row.child<Button>("btn"), task, *kind);
  }

  void showButton(Button& button, const WorldTaskInfo& task, const csv::WorldTask& kind) {
    const auto name = button.child<Label>("name"), need = button.child<Label>("need");
    // The cases go by rank: a finished task takes nothing more, even from somebody who is still
    // waiting, and waiting comes before the question of what one has.
    if (task.current() >= task.total()) {
      setTone(button, "off");
      button.setTouchable(false);
      name->setText(LANG("ACHIEVE_HAVE_GET"));
      return need->setText("");
    }
    if (const int64_t cooled = cooledAt(task); cooled > global->comm.server_time) {
      setTone(button, "price");
      name->setText(LANG("WORLD_MISSION_TASK_CLEAN_CD_OK"));
      // When the time is up the list is asked for again, and its answer turns this button into the
      // one for handing in.
      countdown(*need, cooled,
                {.ended = [] { app.net.send<WORLD_TASK_LIST>(); }, .say = [](int64_t left) { return helper::time::intToCountDown(left, {.color = "w"}); }});
      // Until then a tap offers to end the waiting for points. The values are copied, because task
      // belongs to a list that may be gone by the time of the tap.
      return button.onTouch(app.commClickHandler([id = task.task_id(), cooled] { cool(id, cooled); }));
    }
    const int64_t have = kind.need_id ? global->item.getItemNum(kind.need_id) : int64_t(gamesFor(kind).size());
    const bool enough = have >= kind.single_count;
    // With too little the button only looks calmer. It can still be tapped, and handIn() deals
    // with the shortage.
    setTone(button, enough ? "go" : "calm");
    name->setText(LANG("WORLD_MISSION_SUBMIT"));
    setRich(*need, LANG("WORLD_MISSION_SUBMIT_NUM", {{"num", helper::mystring::grouped(have)}, {"text", kind.single_count}, {"color", enough ? "j" : "w"}}));
    button.onTouch(app.commClickHandler([this, id = task.task_id(), &kind] { handIn(id, kind); }));
  }

  static void cool(int task, int64_t cooled) {
    // Worked out at the tap from the time that is still left, not when the button was drawn.
    const int price = helper::logic::getPrice(cooled, global->comm.server_time);
    // Needs nothing but the number of the task, so it can still run when the window has closed.
    const auto send = [task] { app.net.send<WORLD_TASK_CLEAN_CD>([=](auto& request) { request.set_id(task); }); };
    // Who has too few points is taken to spend() and its offer for a lack. Everybody else is asked
    // for confirmation first.
    if (!missing({{ITEM_POINT, price}}).empty()) return void(spend({{ITEM_POINT, price}}, send, {.lack = {.pop_layer = 2}}));
    helper::pop::goldconfirm({.title = LANG("WORLD_MISSION_TASK_CLEAN_CD"),
                              .text = LANG("WORLD_MISSION_TASK_CLEAN_CD_TEXT", {{"num", price}}),
                              .sure = LANG("WORLD_MISSION_TASK_CLEAN_CD_OK"),
                              .func = send,
                              .hide = true,
                              .close_time = cooled});
  }

  void handIn(int task, const csv::WorldTask& kind) {
    if (!kind.need_id) {
      // ChoseGame sends the request itself and doesn't know the score, so it is noted here, before
      // that window opens.
      score_ = kind.score;
      const auto games = gamesFor(kind);
      // ChoseGame insists on the full number, so with too few fitting games it isn't opened at
      // all.
      if (int64_t(games.size()) < kind.single_count) return helper::pop::message(LANG("WORLD_MISSION_NOT_HAVE_GAME"));
      return void(doors::choseGame({.games = games, .count = kind.single_count, .task = task}));
    }
    Base_pb::Int64Array request;
    // For items the number of the task is all that is sent. ChoseGame puts the ids of the games
    // behind it.
    request.add_array(task);
    // spend() may call this after the window has gone, hence the weak reference: the request goes
    // out all the same. score_ changes only if it was really sent, so that showPoints() doesn't
    // show points for something never given.
    const auto send = [request, score = kind.score, self = Weak<WorldMission>(this)] {
      const bool sent = app.net.send<WORLD_TASK_SUBMIT>([&](Base_pb::Int64Array& wish) { wish = request; });
      if (const auto window = self.lock(); window && sent) window->score_ = score;
    };
    spend({{int(kind.need_id), kind.single_count}}, send, {.lack = {.back = doors::worldMission.back(), .pop_layer = 2, .for_sale = false}});
  }

  void handedIn(const ConfigMsg_pb::MissionRewardList& rewards) {
    helper::logic::flyRewards(rewards);
    showPoints();
    // Both the progress of the task and the places may have moved, so both lists are fetched
    // again.
    askAll();
  }
  void showPoints() const {
    const auto star = make<Sprite>("#rich/star");
    star->setPosition(view().centre());
    star->setScale(0);
    // Star and points hang on the scene, not on this window, so they play to the end even if it
    // closes. That is why each has to remove itself.
    stage::running()->add(star, layer::above_windows);
    star->run(scaleTo(2, 0.5f).then(jumpBy({50, 0}, 50, 2, 1)).then(removeSelf()));
    const auto points = make<RichText>("<j>+" + std::to_string(score_), RichLook{.font = 30, .outline = {{77, 42, 16}, 3}});
    points->setPosition(view().centre() + Point{90, 0});
    stage::running()->add(points, layer::above_all);
    // Rises for two seconds. The fading waits 1.5 and takes 0.5, so both end together and only
    // then is the text removed.
    points->run(moveBy({0, 200}, 2).with(wait(1.5f).then(fadeOut(0.5f))).then(removeSelf()));
  }

  // ---- The ranking ----
  void showRanking(const WorldTaskRankInfoList& ranking) {
    // An answer has come, so the asking every second stops. The timer's id is set to 0 in the same
    // step, lest a later answer cancel it once more.
    unschedule(std::exchange(settling_, 0));
    group_ = ranking.group();
    std::vector<LogicMsg_pb::WorldTaskRankInfo> places(ranking.list().begin(), ranking.list().end());
    // The rows follow the place and not the order in which the server sent them.
    std::ranges::sort(places, {}, &LogicMsg_pb::WorldTaskRankInfo::index);
    ranking_->child("no")->setVisible(places.empty());
    const auto list = ranking_->child<List>("list");
    list->removeItems();
    // The rows come in turn, after the message may have gone, so they work on their own copy of
    // the places.
    helper::component::fillInTurn(*list, places.size(), 0.05f, [places](Node& row, size_t i) {
      const auto& place = places[i];
      row.child("bg")->setVisible(i % 2 == 0);
      const bool best = place.index() <= 3;
      row.child("medal")->setVisible(best);
      // The first three get a medal instead of a number. The max keeps a place below 1 from asking
      // for a picture before rank_1.
      if (best) row.child<Sprite>("medal")->setPicture("#quality/rank_" + std::to_string(std::max(1, place.index())));
      row.child<Label>("index")->setText(best ? "" : std::to_string(place.index()));
      // Names go into rich text here, where a tag in a name would change how the row looks. They
      // are stripped before the window's own tag is put in front.
      setRich(*row.child<Label>("name"), "<bb>" + withoutTags(place.name()));
      row.child<Label>("integral")->setText(std::to_string(place.value()));
    });
    // A place of 0 counts as none, just like one beyond the hundredth.
    const bool ranked = ranking.my_index() > 0 && ranking.my_index() <= last_ranked;
    setRich(*ranking_->child<Label>("my"), ranked ? LANG("WORLD_MISSION_MY_RANK1", {{"num", ranking.my_index()}}) : LANG("WORLD_MISSION_MY_RANK2"));
    ranking_->child<Label>("name")->setText(global->player.name());
    ranking_->child<Label>("integral")->setText(std::to_string(ranking.my_value()));
    // Each ranking sets the countdown anew, so the end of the period always comes from the latest
    // answer.
    countdown(*tasks_->child<Label>("time_over"), ranking.count_time(),
              {.ended = [this] { settle(); },
               .say =
                   [](int64_t left) {
                     return LANG("WORLD_MISSION_OVER", {{"text", helper::time::intToCountDown(left, {.color = "gb"})}});
                   }});
  }

  // The period is over: once a second, until the server names the end of the next one.
  void settle() {
    // The id is kept for showRanking(), which ends the asking. The settlement is asked for as
    // well, so that the reward window can open as soon as there is something in it.
    settling_ = every(1, [] {
      app.net.send<WORLD_TASK_COUNT_NOTIFY>();
      askAll();
    });
  }

  Ref<Node> tasks_ = main_node->child("window/img_bg"), ranking_ = main_node->child("window/bg2");
  Hold stale_{*this, {WORLD_TASK_SUBMIT, WORLD_TASK_CLEAN_CD}, WORLD_TASK_LIST};
  int group_ = 0, settling_ = 0;
  int64_t score_ = 0;  // of the last task that something was given to
};

// Which games to give away.
class ChoseGame final : public PopupLayer {
 public:
  explicit ChoseGame(GamesWanted wanted) : PopupLayer("studio/SaleNewGame", {.mask_closable = true, .pop_layer = 2}), wanted_(std::move(wanted)) {
    // The cheapest games come first, then those with the lowest score, so what is least missed
    // stands on top. A game without a table row counts as price 0. This has to happen before the
    // list is filled, because cells and chosen_ go by position.
    std::ranges::sort(wanted_.games, {}, [](const ItemInfo& game) {
      const auto row = csv::item(game.item_id());
      return std::tuple(row ? row->price : 0, game.score(), game.item_id());
    });
    window_->child<Label>("txt_name")->setText(LANG("WORLD_MISSION_CHOSE_GAME_TILTE"));
    const auto button = window_->child<Button>("btn_start");
    button->setTitle(LANG("WORLD_MISSION_CHOSE_GAME_BTN"));
    button->onTouch(app.commClickHandler([this] { give(); }));
    const bool none = wanted_.games.empty();
    button->setVisible(!none);
    window_->child("tip_bg")->setVisible(!none);
    window_->child("img_nil")->setVisible(none);
    // One mark for each game, all false at first. It must have its size before the cells can be
    // tapped and before tell() counts.
    chosen_.resize(wanted_.games.size());
    list_->fill(wanted_.games.size(), [this](Node& cell, size_t i) { showGame(cell, i); });
    tell();
    fit();
    helper::action::panelComeIn(*main_node);
    // Closes with the server's answer, not on sending, so if none comes the choice is still there.
    listen<WORLD_TASK_SUBMIT>([this](const auto&) { removePopSelf(); });
  }

 private:
  void layoutRevise() override { fit(); }
  void fit() { fitRows(*main_node, *list_, rowsOf(wanted_.games.size())); }

  int64_t chosen() const { return std::ranges::count(chosen_, true); }
  // Says how many are still to be picked: with 3 wanted and 1 chosen, 2.
  void tell() { setRich(*window_->child<Label>("tip_bg/text"), LANG("WORLD_MISSION_CHOSE_GAME_NUM", {{"num", wanted_.count - chosen()}})); }

  void showGame(Node& cell, size_t at) {
    const ItemInfo& game = wanted_.games[at];
    const auto icon = helper::component::createItemIcon(game.id());
    if (game.score() > 100) helper::component::addAnimation(*icon, "diantang", {}, {}, 8);
    icon->setPosition(cell.child("panel_item")->centre());
    cell.child("panel_item")->add(icon);
    cell.child<Label>("txt_name")->setText(game.custom_name());
    cell.onTouch(app.tintClickHandler([this, &cell, at] { choose(cell, at); }, ClientApp::each_tap));
  }

  void choose(Node& cell, size_t at) {
    if (tappedTwice(cell)) return;
    // Only adding is limited. A game that is already chosen can always be taken back, even when
    // the number is complete.
    if (!chosen_[at] && chosen() >= wanted_.count) return helper::pop::message(LANG("WORLD_MISSION_CHOSE_GAME_OVER"));
    chosen_[at] = !chosen_[at];
    cell.child("img_gou")->setVisible(chosen_[at]);
    tell();
  }

  void give() {
    // choose() never lets more than the wanted number through, so past this check it is exactly
    // that many.
    if (chosen() < wanted_.count) return helper::pop::message(LANG("WORLD_MISSION_CHOSE_GAME_NO_ONE", {{"num", wanted_.count}}));
    app.net.send<WORLD_TASK_SUBMIT>([this](Base_pb::Int64Array& request) {
      // The task comes first, then the ids of the games: task 7 with games 31 and 45 is sent as
      // {7, 31, 45}.
      request.add_array(wanted_.task);
      for (size_t i = 0; i < chosen_.size(); ++i)
        if (chosen_[i]) request.add_array(wanted_.games[i].id());
    });
  }

  GamesWanted wanted_;
  // Runs parallel to wanted_.games, whose order must therefore stay as it is after the constructor
  // has sorted it.
  std::vector<bool> chosen_;
  Ref<Node> window_ = main_node->child("img_bg");
  Ref<List> list_ = window_->child<List>("list_all");
};

}  // namespace

WINDOW(doors::worldMission, WorldMission);
WINDOW(doors::choseGame, ChoseGame);
