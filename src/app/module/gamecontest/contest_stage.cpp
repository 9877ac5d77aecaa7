/*
 * Takes one stage through its states: idle, starting once the request is sent, running once the
 * server accepts, over when nothing is left to watch, then shown and left. begin() pays and sends,
 * and the PASS_START listeners move the state on or back to idle. The result may come before the
 * play has begun, during it or after it, so it waits in result_ until over() has been called too.
 * The ways out all lead through close(), which lets only the first caller pass.
 */
#include "app/module/gamecontest/contest_stage.h"

#include <utility>

#include "app/app.h"
#include "app/component/spend.h"
#include "app/config/lang.h"
#include "app/config/layers.h"
#include "app/csv/tables/employee.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/pass.h"
#include "app/helper/action.h"
#include "app/module/gamecontest/check_point_exit.h"
#include "app/module/gamecontest/result_view.h"
#include "app/net/commands/gamecontest.h"
#include "app/system/node_ext.h"

using namespace stage;
using namespace LogicMsg_pb;

ContestStage::ContestStage(std::string_view layout, const StageCall& call, const Kind& kind)
    : PopupLayer(layout, {.mask_closable = true, .pop_layer = kind.group}), call_(call), row_(csv::pass(call.info.pass_id())), kind_(kind) {
  helper::action::panelScaleIn(*main_node, call_.start_pos);
  listen<PASS_START>(
      [this](const PassDetailInfo& play) {
        unschedule(patience_);
        // Must be set before started(): over() does nothing in another state, and started() or
        // resulted() may call it at once.
        state_ = State::running;
        mayLeave(!kind_.stays);
        started(play);
        if (result_) resulted();  // settled before it began
      },
      [this] {
        unschedule(patience_);
        // Idle again, so that begin() can be tried once more after a refusal.
        state_ = State::idle;
        startRefused();
      });
  listen<PASS_RESULT_NOTIFY>([this](const PassResult& result) {
    if (state_ == State::shown) return;
    result_ = result;
    // While idle or starting, the result is only kept; the PASS_START listener picks it up when
    // the play begins.
    if (!running() && state_ != State::over) return;  // of a play that this window never saw: what it won is told at the end
    resulted();
    // resulted() may have called over(), which shows the result and sets the state to shown;
    // asking again here keeps it from being shown twice.
    if (state_ == State::over) showResult();
  });
  listen<PASS_FINISH>([this](auto&) { finished(true); }, [this] { finished(false); });
}

// ---- The play ----

void ContestStage::begin(int64_t price, const Fill& fill, int dialog) {
  // A second tap while the first request is on its way would pay twice; it ends here.
  if (!idle()) return;
  PassStartReq start;
  start.set_pass_id(call_.info.pass_id());
  if (fill) fill(start);
  // The request is captured by value and the window only weakly, for the window may be gone when
  // spend() calls this. The request is still sent then, and only the waiting is skipped.
  const auto send = [start, window = Weak<ContestStage>(this)] {
    const bool sent = app.net.send<PASS_START>([&](PassStartReq& request) { request = start; });
    if (auto* open = window.get(); open && sent) open->waitForStart();
  };
  spend({{ITEM_MONEY, price}}, send, {.lack = {.pop_layer = dialog ? dialog : pop_layer() + 1}});
}

// The play is paid as soon as the server has read this. Whoever closed the window now would lose it.
void ContestStage::waitForStart() {
  // A result from before would otherwise settle the new play as soon as it started.
  result_.reset();
  state_ = State::starting;
  // Looks once a second whether the request was lost; both answers to PASS_START stop it through
  // patience_.
  patience_ = every(1, [this] {
    if (app.net.lost(PASS_START)) leave();
  });
}
// The answer went with the link. What came of the play may still follow; the country knows it, and nobody pays twice.
void ContestStage::askServer() {
  if (state_ == State::starting) after(1, [this] { leave(); });
}

void ContestStage::over() {
  if (state_ != State::running) return;
  state_ = State::over;
  mayLeave(true);
  // Without a result yet, the state stays over and the PASS_RESULT_NOTIFY listener shows it on
  // arrival.
  if (result_) showResult();
}

void ContestStage::mayLeave(bool can) { grays(*main_node->seek("btn_close"), !can, can); }

void ContestStage::finish(const PassFinishReq& how) { app.net.send(PASS_FINISH, how.SerializeAsString(), MsgCenter::until_answered); }

void ContestStage::askToLeave(const std::string& title, std::function<void()> go) {
  popUp<CheckPointExit>(
      title, LANG("PASS_EXIT_DOC"), go ? std::move(go) : [this] { finish(); });
}

// ---- What came of it ----

void ContestStage::showResult() {
  state_ = State::shown;
  // With by_stars, a play with result 1 but 0 stars is lost; without it, the same play is won.
  const bool won = kind_.by_stars ? result_->star() >= 1 : result_->result() >= 1;
  const auto* city = row_ ? global->pass.getPassCityInfoById(int(row_->map_id), int(row_->index)) : nullptr;
  // In a city of 3 nodes, the stage with pass_group 3 is the last and the one with 2 is not. Where
  // the row or the city is unknown, the stage is taken for the last.
  const bool last = !city || row_->pass_group == city->nodes_size();
  ResultView::What what{.won = won, .stars = result_->star(), .counts = last, .failed = kind_.failed, .pause = kind_.pause, .burst = kind_.burst};
  if (*kind_.over) what.over = main_node->child(kind_.over);
  if (!call_.picked.empty()) {
    const auto& star = call_.picked[0];
    what.who = csv::employee(EmployeeManager::kindOf(star.employee_id()))->ui_action;
  }
  add(make<ResultView>(what, [this] { resultTapped(); }), layer::on_top);
}

// ---- The way back ----

void ContestStage::onPopClose() {
  if (running()) return closedWhileRunning();
  if (state_ != State::starting) leave();
}

void ContestStage::leave() {
  close([start_pos = call_.start_pos, map = call_.info.map_id()] { doors::country(start_pos, map); });
}

void ContestStage::pickStaff(const Door<StageCall>& again, size_t most) {
  // Staff can be changed only before anything is paid, or once the play has been watched to its
  // end.
  if (!idle() && state_ != State::over) return;
  // The call is copied because the picker answers after this window has been removed. The stage
  // opens again whatever the picker's flag says, with the staff it hands back.
  close([again, most, call = call_] {
    const auto closed = [again, call](const Staff& picked, bool) { again({call.start_pos, call.info, picked}); };
    popUp<StaffPicker>(StaffChoice{.most = most, .picked = call.picked, .from = call.start_pos, .closed = closed});
  });
}

void ContestStage::close(std::function<void()> next) {
  // Sets the state and tests it in one step, so a tap, the timer and a late answer can't each open
  // the country.
  if (std::exchange(state_, State::left) == State::left) return;
  removePopFlag();
  hush();
  after(helper::action::panelScaleOut(*main_node, call_.start_pos), [this, next = std::move(next)] {
    // remove() may drop the last other reference to the window; this one keeps it alive until the
    // end of the callback.
    const Ref<Node> keep(this);
    const auto won = result_;
    remove();
    next();
    // Comes after next(), so that the rewards open later than the window that next() opens. A
    // result without rewards opens nothing.
    if (won && !won->rewards().list().empty()) doors::stageRewards(*won);
  });
}
