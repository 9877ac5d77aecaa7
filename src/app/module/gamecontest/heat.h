// The heat of a stand at a show: taps raise it, every second some of it is gone, and it never falls below a star that was reached.
#pragma once

#include <algorithm>
#include <array>

#include "app/csv/tables/pass_detail_1.h"

class Heat {
 public:
  explicit Heat(const csv::PassDetail1& row) : row_(row) {}

  // The highest star that the heat stands above then, 0 to 3.
  int tap() {
    percent += row_.add_count;
    ++touch_num;
    if (percent >= row_.star3) {
      touch_num_list[2] = touch_num - touch_num_list[0] - touch_num_list[1];
      return 3;
    }
    if (percent >= row_.star2) {
      hold(row_.star2, row_.lose3);
      touch_num_list[1] = touch_num - touch_num_list[0];
      return 2;
    }
    touch_num_list[0] = touch_num;
    if (percent < row_.star1) return 0;
    hold(row_.star1, row_.lose2);
    return 1;
  }
  void leak() { percent = std::max(min_hot, percent - lose_hot); }

  int64_t percent = 0, lose_hot = 1, min_hot = 0;
  int touch_num = 0;
  std::array<int, 3> touch_num_list{};  // taps up to the second star, from there to the third, and the one that reached it

 private:
  void hold(int64_t floor, int64_t loss) {
    min_hot = floor;
    lose_hot = loss;
  }
  const csv::PassDetail1& row_;
};
