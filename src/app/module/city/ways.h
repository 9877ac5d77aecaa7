// Which legs of the routes somebody takes from his desk to where something waits for him, and home again.
#pragma once

#include <string>
#include <vector>

#include "app/csv/tables/employee_random_event.h"

namespace routes {

struct Stretch {
  std::string leg;
  bool back = false;               // walked from its end to its start
  int plot = 0;                    // whose office it leads through
  float pause = 0;                 // before it, standing
  bool away = false;               // not to be seen meanwhile
  std::string_view move = "walk";  // how: "travel" carries a suitcase
};
using Way = std::vector<Stretch>;

struct Desk {
  int plot = 0, seat = 0, style = 0;  // plot 0: he has none, and comes from the lobby's door
};

// Nothing, where no way leads.
Way toEvent(const Desk& desk, const csv::EmployeeRandomEvent& event);
Way fromEvent(const Desk& desk, const csv::EmployeeRandomEvent& event);  // some go on a journey first
Way toBooth(const Desk& desk, int booth);                                // 1 to 10
Way toStreet(const Desk& desk);                                          // to the lobby's door
Way back(Way way);

}  // namespace routes
