/*
 * Decides when celebrations open and when counters catch up with the model. Windows wait in
 * pop_list, sorted by kind, and showPopLayer() takes them from the front; get_list keeps a window
 * and its updates for each sequence between request and result. hold() sends an update to the
 * sequence, to the queue or to an open window, and runs it at once if none takes it. Updates
 * handed to a window lie in its WhenClosed data until closed() runs them.
 */
#include "app/global/pop.h"

#include <algorithm>
#include <utility>

#include "app/global/doors.h"
#include "app/global/windows.h"
#include "app/net/pause.h"
#include "proto/logic.pb.h"

using stage::Callback;

namespace {

// The change type serves twice: as the place in the queue, smaller first, and as the key by which
// hold() finds the entry.
constexpr std::pair<std::string_view, int> name_to_index[] = {{doors::levelUp.path, LogicMsg_pb::PM_CHANGE_LV_UP},
                                                              {doors::leagueResult.path, LogicMsg_pb::PM_CHANGE_RANK}};
constexpr std::pair<int, std::string_view> add_layer_name[] = {{LogicMsg_pb::PM_CHANGE_LV_UP, "special_lv_up"},
                                                               {LogicMsg_pb::PM_CHANGE_RANK, "RankLayer_texiao"},
                                                               {LogicMsg_pb::PM_CHANGE_WORLD_TASK, "IntegralReward"},
                                                               {LogicMsg_pb::PM_CHANGE_ARENA, "InvestorRewardLayer"}};

struct WhenClosed {
  std::vector<Callback> _pop_detay_time_func_;
};

// Taken by value, so an update that registers another one can't disturb the list being walked.
void runAll(std::vector<Callback> updates) {
  for (const auto& update : updates) stage::guarded("held update", update);
}

// What opened now would go with it.
bool sceneLeaves(int& timer, Callback again) {
  // On true the caller must return at once: the timer will call it again.
  if (net::paused()) timer = stage::after(0.2, std::move(again));
  return net::paused();
}

}  // namespace

// ---- The queue ----

void PopLayerManager::addPopLayer(Back window) {
  const auto* known = std::ranges::find(name_to_index, window.path, &std::pair<std::string_view, int>::first);
  if (known == std::end(name_to_index)) throw std::logic_error(window.path + " has no place in the queue");
  // The upper bound puts a window behind those of its own kind, so equals open in the order they
  // came.
  const auto after = std::ranges::upper_bound(pop_list, known->second, {}, &Entry::index);
  pop_list.insert(after, {std::move(window), known->second, {}});
}

void PopLayerManager::celebrate(Back window) {
  // Asked before the window is added, since a filled queue by itself means waiting. When something
  // does wait, the window is only queued, and a later showPopLayer() brings it up.
  const bool waits = getGetGameState();
  if (!waits && window.open()) return;
  addPopLayer(std::move(window));
  if (!waits) showPopLayer();
}

bool PopLayerManager::isPopLayerByIndex(int index) const { return std::ranges::find(pop_list, index, &Entry::index) != pop_list.end(); }

void PopLayerManager::showPopLayer() {
  stage::cancel(std::exchange(retry_, 0));
  if (sceneLeaves(retry_, [this] { showPopLayer(); })) return;
  while (!pop_list.empty()) {
    auto* window = openWindow(pop_list.front().window);
    // A window without a parent was refused. Its entry stays in front, updates included, so hold()
    // can go on adding to it until a later try succeeds.
    if (window && !window->parent()) return whenFree(retry_, *window, [this] { showPopLayer(); });
    auto updates = std::move(pop_list.front().fun_c);
    pop_list.erase(pop_list.begin());
    if (window) {
      // Stays set after the window has closed, until showPopLayer() is called again and finds the
      // queue empty or stopGetGameState() is called.
      _pop_state_ = true;
      window->data<WhenClosed>()._pop_detay_time_func_ = std::move(updates);
      return;
    }
    runAll(std::move(updates));  // this client can't celebrate that yet
  }
  _pop_state_ = false;
}

// Another window of its group is open, and whoever closes that one knows nothing of this one.
void PopLayerManager::whenFree(int& timer, PopupLayer& refused, Callback again) {
  // The timer is held by reference, so it must outlive the polling. retry_ lives in the manager
  // and the others in std::map nodes, which don't move when entries are added.
  timer = stage::every(0.5f, [&timer, again = std::move(again), layer = stage::Ref<PopupLayer>(&refused)] {
    if (!stage::running() || layer->isPopNodeExit()) return;
    stage::cancel(std::exchange(timer, 0));
    again();
  });
}

// ---- Sequences ----

void PopLayerManager::addLayerFunc(Callback update) {
  // Without an aim the update is dropped, not run; hold() therefore checks the aim first.
  if (now_get_type && update) get_list[*now_get_type].fun_list.push_back(std::move(update));
}

// The list is emptied before it runs: what an update adds meanwhile waits for the next call.
void PopLayerManager::runLayerFunc(PopManagerType type) { runAll(std::exchange(get_list[type].fun_list, {})); }

void PopLayerManager::addLayerPop(PopManagerType type, Back window) { get_list[type].window = std::move(window); }

void PopLayerManager::popLayerByType(PopManagerType type) {
  auto& sequence = get_list[type];
  stage::cancel(std::exchange(sequence.retry, 0));
  if (!sequence.window || sceneLeaves(sequence.retry, [this, type] { popLayerByType(type); })) return;
  auto* window = openWindow(sequence.window);
  if (window && !window->parent()) return whenFree(sequence.retry, *window, [this, type] { popLayerByType(type); });
  // Forgotten only now, so that a retry still finds it; addLayerPop() may put another in its place
  // while this one waits.
  sequence.window = {};
}

// ---- Held updates ----

bool PopLayerManager::holds(bool Held::*what) const {
  return std::ranges::any_of(claims, [=](const Held* claim) { return claim->*what; });
}

void PopLayerManager::hold(int change, Callback update) {
  const bool queued = change == LogicMsg_pb::PM_CHANGE_LV_UP || change == LogicMsg_pb::PM_CHANGE_RANK;
  // While coins are held, ordinary changes go to the aimed sequence, or run now if there is no
  // aim. Level-up and rank changes go to their queue entry instead, as does any change while the
  // queue is filled. Otherwise an open window of that kind takes the update.
  if (holds(&Held::coins) && !queued) {
    if (now_get_type) return addLayerFunc(std::move(update));
  } else if (holds(&Held::coins) || !pop_list.empty()) {
    // Passed as a copy, because the update must still be there to run below if no entry takes it.
    if (change > 0 && addPopFuncByIndex(change, update)) return;
  } else if (change > 0 && checkLayerAddFun(change, update)) {
    return;
  }
  update();
}

bool PopLayerManager::addPopFuncByIndex(int index, Callback update) {
  const auto entry = std::ranges::find(pop_list, index, &Entry::index);
  if (entry == pop_list.end() || !update) return false;
  entry->fun_c.push_back(std::move(update));
  return true;
}

bool PopLayerManager::checkLayerAddFun(int change, Callback update) {
  const auto* name = std::ranges::find(add_layer_name, change, &std::pair<int, std::string_view>::first);
  const auto window = name != std::end(add_layer_name) && stage::running() ? stage::running()->find(name->second) : stage::Ref<stage::Node>();
  if (!window) return false;
  window->data<WhenClosed>()._pop_detay_time_func_.push_back(std::move(update));
  return true;
}

void PopLayerManager::closed(stage::Node& window) {
  // Taken out first, so a second call for the same window runs nothing again.
  if (auto* waiting = window.hasData<WhenClosed>()) runAll(std::exchange(waiting->_pop_detay_time_func_, {}));
}

// ---- The end ----

void PopLayerManager::resetPopLayer() {
  stage::cancel(std::exchange(retry_, 0));
  // The timers go before the entries, as their callbacks refer to this manager and to fields in
  // the map. Waiting updates are dropped without being run.
  for (auto& [type, sequence] : get_list) stage::cancel(sequence.retry);
  pop_list.clear();
  get_list.clear();
  now_get_type.reset();
  _pop_state_ = salary_told = false;
}

void PopLayerManager::linkLost() {
  // Cleared before the updates run, so that those asking holds() find nothing held. A later
  // letGo() for one of these claims simply finds nothing to erase.
  claims.clear();
  now_get_type.reset();
  for (auto& [type, sequence] : get_list) runAll(std::exchange(sequence.fun_list, {}));
  showPopLayer();
}
