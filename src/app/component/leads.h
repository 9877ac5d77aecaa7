// Who leads each of the six parts of the work on a game, and the talent that goes there: heads that change places, and sliders. The
// window has the nodes of the layout "studio/StudioDistribution", or of "studio/StudioFenpei", where there are only heads.
//
//   Leads leads_{*window, {.talent = 12, .points = last, .ids = chosen, .find = [](int64_t id) { return global->employee.getEmployee(id); }}};
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "app/global/record.h"
#include "proto/staff.pb.h"
#include "stage/kinds.h"

class Leads {
 public:
  static constexpr size_t parts = 6;
  struct Start {
    int talent = 0;                // points to share out
    std::vector<int> points = {};  // as they were shared out the last time. What isn't there any more is missing at the end
    std::vector<int64_t> ids = {};
    std::function<Record<LogicMsg_pb::EmployeeInfo>(int64_t id)> find = {};  // none: he can't come today. He is not shown, and keeps his place
    bool only_heads = false;
  };
  Leads(stage::Node& window, Start start);

  const std::array<int, parts>& points() const { return points_; }
  bool canAdd(size_t part) const { return left() > 0 && points_[part] < most_points; }
  const std::vector<int64_t>& ids() const { return start_.ids; }              // 0: nobody
  static int64_t figure(const LogicMsg_pb::EmployeeInfo& lead, size_t part);  // what he brings to a part of the work, as the screen counts it

 private:
  template <class T = stage::Node>
  stage::Ref<T> at(const char* name, size_t part) {
    return window_.child<T>(name + std::to_string(part + 1));
  }
  Record<LogicMsg_pb::EmployeeInfo> lead(size_t part) const;
  std::string words(const LogicMsg_pb::EmployeeInfo& lead, size_t part) const;
  void wire(size_t part);
  void redraw();
  void give(size_t part, int points);  // what the player wants there
  void setPoints(size_t part, int points);
  void drag(size_t from, const stage::Touch& touch);
  void lift(size_t from);
  void compare(const LogicMsg_pb::EmployeeInfo& one);  // what he would bring to each place
  void drop(size_t from, stage::Point where);
  void tapped(size_t part);  // two taps change places, too
  void choose(std::optional<size_t> part);

  static constexpr int most_points = 10;
  int left() const;

  stage::Node& window_;
  Start start_;
  std::array<int, parts> points_{};
  stage::Ref<stage::Sprite> carried_, frame_ = stage::make<stage::Sprite>("#parts/row_on");  // the latter round the chosen one
  std::optional<size_t> chosen_;
};
