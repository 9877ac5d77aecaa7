/*
 * Shows the games in the making as bars over their studios and leads each one from work through
 * bug fixing to the finished game. Lists from the server fill a record for each studio, setStudio
 * builds the bar from it, and timers on that bar choose the phase each second by the server's
 * clock. Since the timers belong to the bar, removing it stops them, and it has to go before its
 * record does. Taps squash bugs, collect a finished game or open the studio's window. After a
 * change the list is asked for again, so that the server has the last word on what is shown.
 */
#include "app/module/city/projects.h"

#include <algorithm>
#include <cmath>

#include "app/app.h"
#include "app/comm/abilities.h"
#include "app/component/rich_text.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/global/comm.h"
#include "app/global/company.h"
#include "app/global/develop.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/guide.h"
#include "app/global/player.h"
#include "app/global/pop.h"
#include "app/helper/action.h"
#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "app/helper/music.h"
#include "app/helper/mystring.h"
#include "app/helper/pop.h"
#include "app/helper/rewards.h"
#include "app/helper/time.h"
#include "app/module/city/main_city.h"
#include "app/module/city/overhead.h"
#include "app/module/main/game_mark.h"
#include "app/module/studio/making.h"
#include "app/net/commands/develop.h"
#include "app/net/commands/sale.h"
#include "app/system/profile.h"
#include "app/system/upward.h"

using namespace stage;
using namespace LogicMsg_pb;

namespace {

constexpr float bar_length = 203;
constexpr Point over_office{0, 48};        // where a bar hangs, seen from the back corner of its plot
constexpr int review_from = 80;            // who skips reviews still sees those of good games
constexpr int over_words = INT32_MAX - 1;  // of those who talk beside it
constexpr float take_off = 0.5f;           // seconds after a review, when what was won begins to fly

int64_t serverTime() { return global->comm.server_time; }
// A span of zero or less counts as complete; 30 of 120 gives 25.
float part(int64_t done, int64_t all) { return all <= 0 ? 100 : std::clamp(float(done) * 100 / float(all), 0.f, 100.f); }

}  // namespace

Projects::Projects(MainCityNew& map)
    : map_(map),
      collects_(*this, {DEVELOP_FINISH}, {.level = true, .data = true, .queue = true, .aim = GetGame}),
      squashes_(*this, {DEVELOP_BUBBLE_REWARD}, {.level = true}) {
  // The handlers come before the first request, so that its answer finds them.
  listenAll();
  hear();
  app.net.send<DEVELOP_LIST>();
}

Projects::~Projects() { hush(); }

// ---- Which studio makes what ----

Point Projects::corner(int no) const { return map_.scroll_child->plot(std::clamp(no, 1, Town::plots)).position(); }

bool Projects::works(int no) const {
  const auto& studio = global->company.getCompany(no);
  return studio && !studio->is_employee_out() && !studio->is_close();
}

// A known game gets a new bar at once, because the redraw may have changed whether the studio
// works. A studio without a record waits for the list.
void Projects::officeDrawn(int no) {
  if (const auto plot = plots_.find(no); plot != plots_.end()) setStudio(no);
  app.net.send<DEVELOP_LIST>();
}

// What hasn't changed goes on as it is: its timers and ideas would begin anew.
void Projects::dealRespList(const DevelopInfoList& list) {
  // Collected first and cleared afterwards, since clear() erases from the map that this loop walks
  // through.
  std::vector<int> gone;
  for (const auto& [no, plot] : plots_)
    if (std::ranges::none_of(list.list(), [no = no](const Game& game) { return game.company_no() == no; })) gone.push_back(no);
  for (const int no : gone) clear(no);
  for (const Game& game : list.list()) {
    const int no = game.company_no();
    const auto& studio = global->company.getCompany(no);
    // Games of studios that are unknown, have no office or lie outside the plots get no bar.
    if (no < 1 || no > Town::plots || !studio || studio->decorate() <= 0) continue;
    const auto before = plots_.find(no);
    // A record without a bar is one that was stopped; it gets a new bar even if the game is the
    // same to the byte.
    if (before != plots_.end() && before->second.bar && before->second.game.SerializeAsString() == game.SerializeAsString()) continue;
    plots_[no].game = game;
    setStudio(no);
  }
}

void Projects::clear(int no) {
  const auto plot = plots_.find(no);
  if (plot == plots_.end()) return;
  // Bugs and bar are children of the map and would stay there without their record. The bar's
  // timers look the record up with at(), which throws when it is gone, so the bar goes first.
  removeBugs(plot->second);
  if (plot->second.bar) plot->second.bar->remove();
  plots_.erase(plot);
}

// Needs a record for this number, as at() throws otherwise. It may be called at any time: the old
// bar goes with its timers, and the new one is set up from the record alone.
void Projects::setStudio(int no) {
  Plot& plot = plots_.at(no);
  if (plot.bar) plot.bar->remove();
  plot.bar = app.loadJson(nullptr, "main/ProgressNode");
  plot.bar->setName("progress");
  map_.scroll_child->add(plot.bar, overhead::in_front);
  plot.bar->setPosition(corner(no) + over_office);
  map_.keepReadable(*plot.bar);
  map_.scroll_parent->onlyTells(*plot.bar->child("img_progress"));
  const auto staff = global->company.studioEmployee(no);
  // With no staff, or with all of them arrested, the bar stays hidden, though its timers run.
  plot.bar->setVisible(works(no) && std::ranges::any_of(staff, [](const auto& one) { return !one->is_arrested(); }));
  // Only a game with another id is planned; the same one keeps its counts through any number of
  // redraws.
  if (plot.planned != plot.game.id()) plan(plot);
  plot.bar->child("img_progress/img_title")->onTouch(app.commClickHandler([this, no] { showDetails(no, true); }, ClientApp::each_tap));
  showDetails(no, false);
  // The frame was part of the old bar, so the new one needs it again.
  if (framed_ == no) showStateChoose(no, true);

  const Game& game = plot.game;
  plot.bar->every(1, [this, no] { showState(no); });
  // Stars greet only a game that began within the last second, not one that is drawn again later.
  if (serverTime() - game.begin_time() <= 1 && plot.bar->visible()) showStar(*plot.bar);
  if (const double ideas = plot.ideas.left(plot.ideas.ordinary); ideas >= 1) {
    // The whole making time spread over the ordinary ideas: 600 seconds and 120 ideas make one
    // every 5 seconds. The lower limit keeps very many ideas from firing the timer without a
    // break.
    const float pause = std::max(0.05f, float((double(game.end_time()) - game.begin_time()) / ideas));
    popAnim(no, pause);
    plot.bar->every(pause, [=, this] { popAnim(no, pause); });
  }
  // The planned rushes are server times in whole seconds, so they are compared once a second.
  plot.bar->every(1, [this, no] {
    const Plot& mine = plots_.at(no);
    if (works(no) && serverTime() < mine.game.end_time() && std::ranges::count(mine.ideas.rushes, serverTime())) showBao(no);
  });
  // The exchange makes the greeting happen once, though the bar may be built many times.
  if (std::exchange(plot.greets, false)) greet(no);
  showState(no);
}

// One of those who begin has a word to say about it.
void Projects::greet(int no) {
  // Each has an even chance and the first to win it ends the loop, so with three people somebody
  // speaks in seven cases of eight.
  for (const auto& one : thinkers(no))
    if (stage::random(1, 2) == 1) return map_.walkers->say(one->id(), StaffWalker::begun);
}

// ---- The bar through its phases ----

void Projects::showState(int no) {
  Plot& plot = plots_.at(no);
  const Game& game = plot.game;
  const bool made = serverTime() >= game.end_time(), done = serverTime() >= game.debug_end_time();
  plot.bar->child("img_progress")->setVisible(!done);
  plot.bar->child("img_item")->setVisible(done);
  showCounts(plot);
  // A rush may still run when the game is made. It is ended here, and the emptied function keeps
  // the next seconds from calling it again.
  if (made && plot.calm) std::exchange(plot.calm, {})();
  if (made && !upward::isForceOver())
    if (const auto window = running()->find<PopupLayer>("xiaoshoumiaoshijian")) window->removePopSelf();
  // The latest phase is tested first, because a finished game has passed the earlier times as
  // well. Between the end of the work and the start of bug fixing the work bar stays, full and at
  // zero.
  if (done)
    showFinished(no, plot);
  else if (serverTime() >= game.debug_begin_time())
    showBugFixing(plot);
  else
    showWork(plot);
}

void Projects::showWork(Plot& plot) {
  const Game& game = plot.game;
  const auto bar = plot.bar->child("img_progress");
  const bool over = serverTime() >= game.end_time();
  // After 90 of 120 seconds this is 75 percent, which puts the head of the bar at 152.25 of its
  // 203 points.
  const float percent = part(serverTime() - game.begin_time(), int64_t(game.end_time()) - game.begin_time());
  bar->child<Bar>("loading_develop")->setPercent(percent);
  bar->child("img_tou")->setPosition({bar_length * percent / 100, 20.5f});
  bar->child("img_tou")->setVisible(!over);
  setRich(*bar->child<Label>("text"), helper::time::intToCountDown(std::max<int64_t>(0, game.end_time() - serverTime()), {.color = "w"}));
}

void Projects::showBugFixing(Plot& plot) {
  const Game& game = plot.game;
  const auto bar = plot.bar->child("img_progress");
  const int64_t left = game.debug_end_time() - serverTime(), all = int64_t(game.debug_end_time()) - game.debug_begin_time();
  // Counts what is left, so this bar runs down: with 15 of 60 seconds to go it stands at 25
  // percent.
  const float percent = part(left, all);
  // Nothing turns this back: a later game gets a fresh bar from the layout.
  bar->child("loading_develop")->setVisible(false);
  bar->child("loading_sale")->setVisible(true);
  bar->child<Bar>("loading_sale")->setPercent(percent);
  bar->child("img_tou")->setVisible(true);
  bar->child("img_tou")->setPosition({bar_length * percent / 100, 20.5f});
  bar->child<Sprite>("img_title")->setPicture("#develop/tools");
  setRich(*bar->child<Label>("text"), LANG("STUDIO_WORK_BUG_XIUFU"));
}

// What has come to their minds so far; then what has become of it, and the bugs that are still to fix.
void Projects::showCounts(const Plot& plot) {
  const Game& game = plot.game;
  const auto panel = plot.bar->child("img_progress/deail_bg");
  const auto show = [&](const std::string& name, double count) { panel->child<Label>(name)->setText(fmt::format("{:.0f}", std::abs(count))); };
  const bool made = serverTime() >= game.end_time();
  const auto points = abilities(game.attrs());
  for (size_t i = 0; i < points.size(); ++i) show(fmt::format("text{}", i + 1), made ? points[i] * 100 : plot.ideas.shown(i));
  // The part of the fixing time that is left, with at least one second as divisor. With 10 bugs
  // and 30 of 120 seconds to go, 2.5 is rounded up to 3, so the count reaches zero only at the
  // very end.
  const double to_fix = double(game.debug_end_time() - serverTime()) / std::max(1., double(game.debug_end_time()) - game.debug_begin_time());
  show("bug_text", made ? std::ceil(std::clamp(to_fix, 0., 1.) * game.bug()) : plot.ideas.now[ideas::bug]);
}

// The game floats over its office until somebody takes it.
void Projects::showFinished(int no, Plot& plot) {
  const auto place = plot.bar->child("img_item");
  // showState comes here every second; the icon shows that the rest is done already, so the
  // movement, sound and touch handler are set up once for each bar.
  if (place->find("img_icon")) return;
  const auto icon = helper::logic::getItemIcon(plot.game.item_id());
  icon->setName("img_icon");
  icon->setPosition(place->centre());
  place->add(icon);
  plot.bar->setZ(over_words);
  map_.scroll_parent->hangLower(*plot.bar);
  place->run(moveBy({0, 30}, 1).ease(sineInOut).then(moveBy({0, -30}, 1).ease(sineInOut)).forever());
  // Taken before the scale is set to 0, so that the icon grows to the size the layout gave it.
  const Point full = place->scale();
  place->setScale(0);
  place->run(scaleTo(full, 0.4f).ease(backOut));
  place->onTouch(app.commClickHandler([this, no] {
    helper::music::playSound("game_collected");
    finishDevelop(no);
  }));
  helper::music::playSound("game_finished");
  removeBugs(plot);
  global->done("game.made");
}

void Projects::showDetails(int no, bool flip) {
  // The choice is kept outside the bar, so it outlives it; setStudio calls this without a flip to
  // put it on a new one.
  bool& hidden = global->develop.hidden_details[no];
  if (flip) hidden = !hidden;
  const auto bar = plots_.at(no).bar->child("img_progress");
  bar->child("deail_bg")->setVisible(!hidden);
  bar->child("img_title")->setOpacity(hidden ? 190 : 255);
}

void Projects::showStateChoose(int no, bool on) {
  // Taking the frame off another studio doesn't forget the framed one: with 3 framed, a call for 2
  // with off leaves 3 noted.
  if (on || framed_ == no) framed_ = on ? no : 0;
  if (const auto plot = plots_.find(no); plot != plots_.end() && plot->second.bar) plot->second.bar->child("img_progress/img_choose")->setVisible(on);
}

bool Projects::hasBar(int no, Point world) const {
  const auto plot = plots_.find(no);
  return plot != plots_.end() && plot->second.bar && plot->second.bar->visible() && overhead::covers(*plot->second.bar->child("img_progress"), world);
}

// ---- Taps ----

bool Projects::onStudio(int no) {
  // True means that the tap has been dealt with here, false that there is nothing in the making to
  // tap.
  const auto found = plots_.find(no);
  if (found == plots_.end()) return false;
  Plot& plot = found->second;
  // Just after a stop or a collection, taps are swallowed, so that they don't open something else
  // while the old bar still fades.
  if (stage::now() < plot.deaf_until) return true;
  if (!plot.bar) return false;  // it was stopped
  // Bugs come before everything else; one tap on the studio takes the one that has been there
  // longest.
  if (!plot.bugs.empty()) {
    squash(no, *plot.bugs.front());
    return true;
  }
  const Game game = plot.game;
  if (serverTime() >= game.debug_end_time()) {
    helper::music::playSound("game_collected");
    // This hangs on the bar, so nothing is collected if the bar is replaced within the half
    // second.
    plot.bar->after(0.5f, [this, no] { finishDevelop(no); });
    return true;
  }
  const auto staff = global->company.studioEmployee(no);
  if (std::ranges::all_of(staff, [](const auto& one) { return one->is_arrested(); })) {
    helper::pop::message(LANG("INTEREST_STAFF_DETENT"));
    return true;
  }
  map_.scrollToCenter(no);
  doors::studioWorkCancel(game, serverTime() >= game.end_time());
  return true;
}

// ---- What the server answers. It may be about any studio, not the one that was tapped last ----

int Projects::studioOf(int64_t project) const {
  // Answers carry only the project's id. The result is 0, which is no plot's number, when no
  // record has it.
  const auto plot = std::ranges::find_if(plots_, [=](const auto& one) { return one.second.game.id() == project; });
  return plot == plots_.end() ? 0 : plot->first;
}

void Projects::listenAll() {
  const auto relist = [](float seconds) { stage::after(seconds, [] { app.net.send<DEVELOP_LIST>(); }); };
  const auto free = [] { helper::pop::holdTouches(false); };
  // The list gives the touches back whether it succeeds or fails, which ends the hold that
  // finishDevelop began.
  listen<DEVELOP_LIST>(
      [this, free](const auto& list) {
        dealRespList(list);
        free();
      },
      free);
  const auto draw = [this](const Game& game, bool greets) {
    if (!global->company.getCompany(game.company_no())) return false;
    Plot& plot = plots_[game.company_no()];
    plot.game = game;
    plot.greets = greets;
    // Planned here with begins set, so setStudio finds the id noted and doesn't plan it as a game
    // under way.
    plan(plot, true);
    setStudio(game.company_no());
    return true;
  };
  listen<DEVELOP_CHANGE_NOTIFY>([draw](const auto& game) { draw(game, false); });
  listen<DEVELOP_START>(
      [draw, relist](const auto& game) {
        if (!draw(game, true)) return;
        helper::music::playSound("project_started");
        relist(0.3f);
      },
      [] {});
  listen<DEVELOP_CANCEL>(
      [this, free, relist](const auto& answer) {
        const int no = studioOf(answer.id());
        // An unknown project has no bar to stop, so touches are freed at once instead of with the
        // list; stopped(0) then does nothing.
        if (!no) free();
        stopped(no);
        relist(0.8f);
      },
      free);
  listen<SALE_DIRECT>([this, relist](const auto& sales) {
    helper::pop::message(LANG("STUDIO_WORK_GIVE_DEBUG_OK"));
    for (const auto& sale : sales.list()) stopped(sale.company_no());
    relist(0.8f);
  });
  listen<DEVELOP_SPEED_UP>([relist](const auto& answer) {
    relist(0);
    const auto& game = global->develop.getDevelop(answer.id());
    if (game && game->score() >= 100) doors::studioMax(game->item_id(), game->custom_name());
  });
  listen<DEVELOP_DEBUG_SPEED_UP>([relist](const auto&) { relist(0); });
  listen<DEVELOP_GIVE_NEED>([relist](const auto&) { relist(0); });
  listen<DEVELOP_FINISH>([this](const auto& answer) { onFinished(answer); }, free);
  listen<DEVELOP_BUBBLE_REWARD>([this](const auto& rewards) { helper::logic::flyRewards(rewards, bug_click_pos_); });
}

void Projects::stopped(int no) {
  const auto found = plots_.find(no);
  if (found == plots_.end() || !found->second.bar) return;
  Plot& plot = found->second;
  // The record stays, without its bar, to remember this time. It matches the 0.5 seconds of
  // standing and 0.3 of fading below, and the delay before the new list is asked for.
  plot.deaf_until = stage::now() + 0.8;
  removeBugs(plot);
  const auto bar = std::exchange(plot.bar, {});
  const auto frozen = bar->clone();  // without its timers
  frozen->setPosition(bar->position());
  map_.scroll_child->add(frozen, overhead::in_front);
  bar->remove();
  helper::component::addAnimation(*frozen, "stop_kai", {}, {0, 30}, 10)->setScale(2);
  frozen->run(wait(0.5f).then(fadeOut(0.3f)).then(removeSelf()));
}

// ---- The finished game ----

void Projects::finishDevelop(int no) {
  const auto plot = plots_.find(no);
  if (plot == plots_.end() || stage::now() < plot->second.deaf_until) return;
  const int64_t id = plot->second.game.id();
  // A refused request returns before touches are held, since no answer would come to release them.
  if (!collects_.send<DEVELOP_FINISH>([=](auto& request) { request.set_id(id); })) return;
  helper::pop::holdTouches(true);
  if (!upward::isForceOver()) global->guide.slg_GuideOver();
}

void Projects::onFinished(const DevelopFinishResp& answer) {
  const Game game = answer.dev_info();
  const int no = game.company_no();
  if (const auto plot = plots_.find(no); plot != plots_.end()) plot->second.deaf_until = stage::now() + 0.8;
  // The answer to this list also releases the touches held since the request.
  stage::after(0.6f, [] { app.net.send<DEVELOP_LIST>(); });

  // What was won flies as the review closes; only then do the counters rise, and other celebrations have their turn.
  const auto closed = [map = Weak<MainCityNew>(&map_), no, item = game.item_id(), rewards = answer.rewards()] {
    global->pop.runLayerFunc(GetGame);
    // The review may close after the player has left the map, so the map is held weakly; the
    // waiting celebrations go on without it.
    if (const auto here = map.lock()) here->projects->expAnim(no, item, rewards);
    global->pop.showPopLayer();
  };
  // All four must hold: with the setting on and the guide over, an ordinary game with 79 points
  // skips the review, while one with 80, or a legend, still shows it.
  const bool skips = upward::isForceOver() && app.profile.getMarkOn() && game.score() < review_from && !answer.is_legend();
  if (skips) {
    tellNewPiece(game.subject(), game.type());
    helper::pop::showFans();
    return closed();
  }
  // A refused window would never call closed, and the rewards and waiting celebrations would be
  // stuck.
  if (popUp<GameMark>(game, answer.is_legend() != 0, closed).refused()) closed();
  if (!upward::isForceOver()) global->guide.slg_GuideOver();
}

void Projects::expAnim(int no, int item, const ConfigMsg_pb::MissionRewardList& rewards) {
  if (const auto plot = plots_.find(no); plot != plots_.end() && plot->second.bar) plot->second.bar->run(scaleTo(0, 0.5f));
  // Worked out from the plot and not from the bar, which is shrinking or may not be there. The
  // scene runs the timers, so they don't depend on the bar either.
  const Point from = map_.scroll_child->toWorld(corner(no) + over_office);
  auto& scene = *running();
  scene.after(take_off, [=] { helper::action::playRewardAnimNew(from, item, 1, {.flash = true}); });
  for (int i = 0; i < rewards.list_size(); ++i) {
    // A copy, because the functions below run after the list that was passed in may be gone.
    const auto reward = rewards.list(i);
    // Money doesn't fly here but is told in a message later, at 2.25 seconds. The other rewards
    // start together with the game itself, with variants counted from 2.
    if (reward.type_id() == ITEM_MONEY)
      scene.after(2.25f, [=] { helper::pop::message(LANG("STUDIO_FIRST_GET", {{"num", helper::mystring::grouped(reward.num())}})); });
    else
      scene.after(take_off, [=] {
        helper::action::playRewardAnimNew(from, reward.type_id(), reward.num(), {.left = reward.type_id() == ITEM_EXPERIENCE, .variant = i + 2});
      });
  }
}
