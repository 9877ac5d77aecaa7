/*
 * Answers whether a thing deserves a red dot and puts the dot on its node. checkRed() asks rule(),
 * which picks a test by type; the tests read the player's flags and the other managers and keep
 * nothing themselves. A dot is therefore only as fresh as the last checkRed() for its node, and
 * the same call that draws it also takes it away.
 */
#include "app/global/red.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/config/ids.h"
#include "app/config/layers.h"
#include "app/csv/tables/animation.h"
#include "app/csv/tables/system_unlock.h"
#include "app/global/achieve.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/global/mission.h"
#include "app/global/pass.h"
#include "app/global/player.h"
#include "app/global/sale.h"
#include "app/global/zonebuild.h"
#include "proto/config.pb.h"
#include "stage/figure.h"
#include "stage/layout.h"

namespace {

bool unlocked(int feature) { return global->player.level() >= csv::system_unlock(feature)->lv; }

bool employee(int64_t kind, int part) {
  // Two ways to match a part: asks() takes the part itself or all, and ofCard() also takes the
  // card as a whole. So the card shows a dot for star, level and quality, but not for study or
  // training, which also need their feature unlocked.
  const auto& staff = global->employee;
  const auto asks = [part](int one) { return part == red_type::all || part == one; };
  const auto ofCard = [&](int one) { return part == red_type::card || asks(one); };
  return (ofCard(red_type::star) && staff.canStartUpByID(kind)) || (asks(red_type::study) && unlocked(feature::study) && staff.canDevelopById(kind)) ||
         (asks(red_type::training) && unlocked(feature::training) && staff.canTrainById(kind)) || (ofCard(red_type::level) && staff.canLevelUpById(kind)) ||
         (ofCard(red_type::quality) && staff.canQualityUpById(kind));
}
bool anyEmployee() {
  // Goes through the staff until one has something to do; with no staff the answer is no.
  return std::ranges::any_of(global->employee.getEmployeeList(), [](const auto& row) { return employee(row->id(), red_type::all); });
}

// Asked about one part of a thing, or about all of it.
bool asks(const RedArg& arg, int part) { return !arg.red_type || arg.red_type == part; }

bool welfare(const RedArg& arg) {
  const auto& player = global->player;
  // The two flags read in opposite ways: 0 still calls for the sign-in, while 1 calls for the
  // meal.
  return (asks(arg, red_type::sign_in) && player.flag_is_sign_today() == 0) || (asks(arg, red_type::meals) && player.flag_energy_get_red() == 1);
}

bool friends(const RedArg& arg) {
  const auto& player = global->player;
  return (asks(arg, red_type::requests) && player.flag_friend_red() == 1) || (asks(arg, red_type::help) && player.flag_friend_assist_red() == 1) ||
         (asks(arg, red_type::presents) && player.flag_friend_gift_red() == 1);
}

bool left() { return global->player.flag_temp_item_red() == 1 || global->achieve.hasAchieveComplete(); }

// What hides behind its button.
bool menu() { return friends({}) || global->player.flag_box_red() == 1 || left() || anyEmployee(); }

bool canSell() {
  // Needs an unlocked feature, a free place and something to sell. With 3 places and 2 sales one
  // is free; with 3 sales there is no dot, whatever is in stock.
  return unlocked(feature::selling) && global->sale.getSaleNum() < global->player.flag_sale_pos_num() && !global->item.getGameOrItemList().empty();
}
bool sale(const RedArg& arg) { return (asks(arg, red_type::sold) && global->player.flag_sale_red() == 1) || (asks(arg, red_type::free_counter) && canSell()); }

bool pass(const RedArg& arg) {
  const auto& pass = global->pass;
  // Without an argument the whole tour is asked. Otherwise a country needs map_id and a chest
  // needs box_id as well; any other part gives no dot.
  if (!arg.given()) return pass.passIsRed();
  if (arg.red_type == red_type::country) return pass.passNodeIsRed(arg.map_id);
  return arg.red_type == red_type::chest && pass.passNodeCanGetBox(arg.map_id, arg.box_id);
}

bool rule(RedTypes type, const RedArg& arg) {
  const auto& player = global->player;
  // There is no default, so a compiler can warn when a new type is left out; a value outside the
  // list falls through to false.
  switch (type) {
    case RedTypes::Mission: return global->mission.hasCompleteByParams(arg.red_type);
    case RedTypes::Welfare:
    case RedTypes::Sign: return welfare(arg);
    // An argument asks about one employee by id, and none asks about the whole staff.
    case RedTypes::Employee: return arg.given() ? employee(arg.id, arg.red_type) : anyEmployee();
    case RedTypes::Zone: return global->zonebuild.isOneFinish();
    case RedTypes::Left: return left();
    case RedTypes::Mail: return arg.mail ? arg.mail->is_read() == 0 || arg.mail->is_delete() == 0 : player.flag_temp_item_red() == 1;
    case RedTypes::Box: return player.flag_box_red() == 1;
    case RedTypes::Friend: return friends(arg);
    case RedTypes::Achieve: return global->achieve.hasAchieveComplete();
    case RedTypes::Rank: return player.flag_rank_red() == 1;
    case RedTypes::Market: return player.flag_rank_company_red() == 1;
    case RedTypes::Menu: return menu();
    case RedTypes::Sale: return sale(arg);
    case RedTypes::Pass: return pass(arg);
    // Only the general question can be answered yes; one with an argument gets no dot.
    case RedTypes::Investor: return !arg.given() && player.flag_arnea_reward_red() == 1;
    case RedTypes::Store: return arg.given() ? global->item.isToStaffById(int(arg.id)) : global->item.isPieceToStaff();
    case RedTypes::Seven:
    case RedTypes::Custom: return false;
  }
  return false;
}

}  // namespace

bool RedManager::checkRed(stage::Node* node, RedTypes type, const RedArg& arg, const RedLook& look) const {
  const bool red = rule(type, arg);
  // Without a node this is a pure question, and nothing on the screen changes.
  if (!node) return red;
  // The old dot goes even if a new one follows, so that repeated calls don't pile dots up and a
  // changed look takes effect. It is found by name, which must match the one given in the layout
  // below.
  if (const auto before = node->find("RedPoint")) before->remove();
  if (!red) return false;

  // The animated picture is for missions and the market alone; other types keep their texture even
  // if the look asks for it.
  const bool task = look.useTaskAnim && (type == RedTypes::Mission || type == RedTypes::Market);
  const auto dot = stage::buildLayout({{"is", "sprite"},
                                       {"name", "RedPoint"},
                                       {"picture", task ? "#motion/renwutishi_0" : std::string(look.texture)},
                                       {"at", {fmt::format("{}%{:+}", look.corner == 1 ? 0 : 100, look.offset.x), fmt::format("100%{:+}", look.offset.y)}},
                                       {"turn", look.rotation},
                                       {"scale", look.scale}});
  // The row is looked up for each dot but read only for the animated one.
  if (const auto row = csv::animation("renwutishi"); task) dot->run(stage::frames("motion/renwutishi", int(row->frames), float(row->duration)).forever());
  // Five up and five down, half a second each, so a round ends where it began and the dot doesn't
  // drift.
  if (look.animType == RedAnimationType::Move_UpDown) dot->run(stage::moveBy({0, 5}, 0.5f).then(stage::moveBy({0, -5}, 0.5f)).forever());
  // Added before the layout is revised, because a place in percent needs the node around it.
  node->add(dot, layer::on_top);
  stage::reviseLayout(*dot);  // to its corner, as after each turn of the phone
  return true;
}
