// The ways to the staff: their list, and the card of each.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/system/popup_layer.h"

// Whose card, of all that its arrows lead to, and who of them sits in the studio that is looked at.
struct StaffCards {
  enum Tab { profile, training, study, group };
  std::vector<int64_t> staff;
  int64_t shown = 0;  // by his own id, or his kind's
  std::vector<int64_t> seated = {};
  Tab tab = profile;
};

// Something that points buy at once: somebody's energy, or, with a request, whatever the text says.
struct PointOffer {
  int64_t price = 0, employee = 0;
  std::string title = {}, text = {};   // markup, the price included
  std::function<void()> request = {};  // captures values: the offer may come back from the shop
  int64_t close_time = 0;              // server time when it is void
};

enum class StaffWork { game, engine, sale };

struct Lesson {
  int64_t employee = 0;
  int ability = 0, gain = 0;  // 0: he has learnt nothing
  int project = 1;            // where it takes place, 1 to 6
  Back back = {};             // what opens when it closes
};

namespace doors {
inline constexpr Door<StaffCards> staffCard{"app.module.staff.StaffDetail"};
inline constexpr Door<int64_t> dismissal{"app.module.staff.StaffFireLayer"};  // the employee
inline constexpr Door<PointOffer> payPoints{"app.module.staff.StaffDetailEnergy"};
inline constexpr Door<int, Back> snacks{"app.module.staff.StaffEnergy"};  // what they are fed with, and who opens again
// Nothing in the game leads here:
inline constexpr Door<StaffCards> study{"app.module.staff.StaffDevelop"};                          // the page of that name alone opens
inline constexpr Door<int, int64_t, int64_t> trainingWait{"app.module.staff.StaffEnergyRecover"};  // its price, whose it is, and when it ends
inline constexpr Door<int> studioStaff{"app.module.staff.StudioStaff"};                            // the studio
inline constexpr Door<Lesson> lesson{"app.module.staff.StaffTrain"};
inline constexpr Door<int64_t> staffPanel{"app.module.staff.StaffLogicOne"};                   // the employee
inline constexpr Door<int64_t, StaffWork, int> staffChoice{"app.module.staff.StaffLogicTwo"};  // above that panel: which game, say, his studio makes
}  // namespace doors
