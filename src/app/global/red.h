// Red dots: what waits for the player, worked out anew at each call, and the dot on a node.
//
//   global->red.checkRed(btn_task, RedTypes::Mission);
//   global->red.checkRed(row, RedTypes::Employee, {.red_type = red_type::level, .id = employee.id()}, {.corner = 2});
#pragma once

#include <cstdint>
#include <string_view>

#include "stage/node.h"

namespace config_msg {
class MissionRewardList;
}

enum class RedTypes {
  Mission = 101,
  Welfare,
  Employee,
  Zone,
  Left,
  Mail,
  Box,
  Friend,
  Sign,
  Achieve,
  Rank,
  Market,
  Menu,
  Sale,
  Pass,
  Investor,
  Store,
  Seven = 700,
  Custom = 999999
};
enum class RedAnimationType { none, Move_UpDown, Light_Splash };

// The parts of a kind that a rule can be asked about; a mission's is its type.
namespace red_type {
enum Staff { star = 1, study = 2, all = 3, card = 4, training = 5, level = 7, quality = 8 };  // card: star, level and quality
enum Gifts { sign_in = 1, meals = 2 };
enum Friends { requests = 1, help = 2, presents = 3 };
enum Sales { sold = 1, free_counter = 2 };
enum Contest { country = 1, chest = 2 };
}  // namespace red_type

// What a rule is asked about. Nothing set: about all of its kind.
struct RedArg {
  int red_type = 0;            // a part of it
  int64_t id = 0;              // of the employee's kind, or of an item
  int map_id = 0, box_id = 0;  // a country of the contest, and one of its chests
  const config_msg::MissionRewardList* mail = nullptr;
  bool given() const { return red_type || id || map_id || mail; }
};

struct RedLook {
  stage::Point offset;
  int corner = 1;  // top left; any other: top right
  std::string_view texture = "#ui/dot";
  float rotation = 0, scale = 1;
  RedAnimationType animType = RedAnimationType::none;
  bool useTaskAnim = false;  // Mission and Market: a waving note in place of the dot
};

class RedManager {
 public:
  // Shows the dot on the node, or takes it away. Without a node it only answers.
  bool checkRed(stage::Node* node, RedTypes type, const RedArg& arg = {}, const RedLook& look = {}) const;
  bool checkRed(RedTypes type, const RedArg& arg = {}) const { return checkRed(nullptr, type, arg); }
};
