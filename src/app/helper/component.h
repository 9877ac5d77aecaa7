// Items and employees as every list and window shows them.
//
//   list.append(createItemIcon(21011, {.count = 3, .tip = true}));
//   panel.add(createStaffIcon(id, {.state = 0, .press = [this] { choose(); }}));
//
// An id that nobody knows shows a question mark, and a line in the log.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "stage/list.h"

namespace helper::component {

inline constexpr float least_letters = 20;  // on the screen: smaller ones can't be read at arm's length

// ---- Items ----
struct ItemLook {
  std::optional<int64_t> count = {};
  bool tip = false;            // tells about the item while it is held
  int name = 0;                // font size of its name below the frame; 0: no name
  std::string_view game = {};  // what a game is called that isn't in the bag yet
};
// By its row in the table of items, or by its own id in the bag.
stage::Ref<stage::Sprite> createItemIcon(int64_t id, const ItemLook& look = {});
void showItem(stage::Sprite& frame, int64_t id, const ItemLook& look = {});  // on a frame that a layout has; again and again, if need be

// ---- Employees, by kind or by their own id ----
struct StaffLook {
  std::optional<int> quality = {}, star = {}, level = {};  // else quality and stars as he has them now, and no level
  std::optional<int> state = {};                           // what he does: 0 sits, 1 has no desk, 4 is arrested, else he works
  float scale = 1;
  int name = 0;  // as for items
  std::function<void()> press = {};
};
// A card of 168 x 208. Those who let choose show its hidden parts "selected", "studio_in", "img_question" and "txt_tip".
stage::Ref<stage::Node> createStaffIcon(int64_t id, const StaffLook& look = {});
stage::Ref<stage::Sprite> createStaffItemIcon(int64_t id, const StaffLook& look = {});  // on the frame of an item
// One who fights: small, with all that counts there.
inline stage::Ref<stage::Sprite> getStaffFightIcon(int64_t id, int quality, int level, int star, float scale = 0.4f) {
  return createStaffItemIcon(id, {.quality = quality, .star = star, .level = level, .scale = scale * 1.6f});
}
// All about him; "staff/StaffCard" shows it on a card that stands. Those who let choose show the hidden "img_select", "staff_select"
// and "staff_now" of its "img_quality".
stage::Ref<stage::Node> createStaffBigIcon(stage::Node& parent, int64_t id, std::string_view layout = "StaffNode");

std::string roman(int64_t number);  // 1 to 15, else nothing

// ---- Lists ----
void arrowListView(stage::List& list);                                        // a bobbing arrow on one that is longer than it shows, until its end is reached
void changeListViewIndexHorizontal(stage::List& list, bool back = false);     // on by an item
void arrowsBeside(stage::List& list, stage::Node& left, stage::Node& right);  // that do so, each as long as one follows
// One after another grows into its place, `between` seconds apart. Those that a list has already are made anew at once, and it doesn't scroll.
void fillInTurn(stage::List& list, size_t count, float between, std::function<void(stage::Node& item, size_t index)> make);

// ---- Small things that move ----
stage::Ref<stage::Sprite> addAnimation(stage::Node& node, std::string_view name, std::optional<stage::Action> end = {}, stage::Point offset = {}, int z = 0);
stage::Ref<stage::Sprite> createItemSelect();                                       // the glow around what is chosen
stage::Ref<stage::Sprite> addCommonArrow(stage::Node& node, float rotation = 180);  // in the place of the node, which goes
struct Letter {
  size_t index;  // from 1
  bool is_last;
};
// The text types itself, a letter each 0.15 s.
stage::Ref<stage::Node> addTypeWords(std::string_view text, std::function<void(const Letter&)> each = {});

}  // namespace helper::component
