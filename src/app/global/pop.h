// Celebrations that wait for each other, and counters that wait for the window in which their gain is shown.
//
//   global->pop.hold(notice.type(), [this] { show(global->player.money()); });     reads the model when it runs, not before
#pragma once

#include <map>
#include <optional>
#include <vector>

#include "app/system/args.h"
#include "stage/loop.h"
#include "stage/node.h"

class PopupLayer;

// Collecting a finished game or its sales; solving a player's event; helping one of the staff.
enum PopManagerType { GetGame = 100, PlayerEvent = 101, StaffEvent = 102 };

// What stands still between a claim and its answer: see component/hold.h.
struct Held {
  bool coins = true;                       // coins and diamonds, and the toasts that tell of them
  bool level = false;                      // the level and its experience
  bool data = false;                       // data points and research points
  bool cards = false;                      // new employees show no card of their own
  bool queue = false;                      // celebrations wait
  bool spinner = false;                    // no touches
  bool no_dim = false;                     // and nothing shows of that
  std::optional<PopManagerType> aim = {};  // whose window shows what the updates change
};

class PopLayerManager {
 public:
  PopLayerManager() = default;
  PopLayerManager(const PopLayerManager&) = delete;
  ~PopLayerManager() { resetPopLayer(); }

  // ---- The queue: the level-up first, then the rank ----
  void celebrate(Back window);  // now, or after what is in its way
  void addPopLayer(Back window);
  bool isPopLayerByIndex(int index) const;
  int getPopLayerNum() const { return int(pop_list.size()); }
  void showPopLayer();  // the next one; it stays in the queue until nothing is in its way

  void setGetGameState() { _pop_state_ = true; }
  void stopGetGameState() { _pop_state_ = false; }
  bool getGetGameState() const { return !pop_list.empty() || _pop_state_; }  // celebrations have to wait

  // ---- A sequence, from a request to its result on the screen ----
  void setLayerAim(std::optional<PopManagerType> type = {}) { now_get_type = type; }
  std::optional<PopManagerType> getLayerAim() const { return now_get_type; }
  void addLayerFunc(stage::Callback update);
  void runLayerFunc(PopManagerType type);              // the result is seen: what has waited for it goes on
  void addLayerPop(PopManagerType type, Back window);  // the last one counts
  void popLayerByType(PopManagerType type);

  // ---- Claims under way; several windows may wait at once ----
  void take(const Held& claim) { claims.push_back(&claim); }
  void letGo(const Held& claim) { std::erase(claims, &claim); }
  bool holds(bool Held::*what) const;  // for any of them
  bool salary_told = false;            // the notice of it is open: the top bar keeps its coins until it has closed

  // ---- Updates that belong to a window. `change`: why money or points changed, a PointMoneyChangeTypes value ----
  void hold(int change, stage::Callback update);  // until its window has closed; now, if it has none
  bool addPopFuncByIndex(int index, stage::Callback update);
  bool checkLayerAddFun(int change, stage::Callback update);
  static void closed(stage::Node& window);  // a window that others may wait for says this when it closes

  void resetPopLayer();  // forgets all that waits
  void linkLost();       // an answer won't come any more: shows what waited for it

 private:
  struct Entry {
    Back window;
    int index;
    std::vector<stage::Callback> fun_c;
  };
  struct Sequence {
    std::vector<stage::Callback> fun_list;
    Back window;
    int retry = 0;
  };
  static void whenFree(int& timer, PopupLayer& refused, stage::Callback again);

  std::vector<const Held*> claims;
  std::vector<Entry> pop_list;
  std::map<PopManagerType, Sequence> get_list;
  std::optional<PopManagerType> now_get_type;
  bool _pop_state_ = false;
  int retry_ = 0;
};
