#include "app/global/red.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/config/ids.h"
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
#include "stage/scene.h"

namespace {

bool unlocked(int feature) { return global->player.level() >= csv::system_unlock(feature)->lv; }

bool employee(int64_t kind, int red_type) {
  const auto& staff = global->employee;
  const bool all = red_type == 3, card = red_type == 4;
  return ((all || card || red_type == 1) && staff.canStartUpByID(kind)) ||
         ((all || red_type == 2 || red_type == 6) && unlocked(feature::study) && staff.canDevelopById(kind)) ||
         ((all || red_type == 5) && unlocked(feature::training) && staff.canTrainById(kind)) ||
         ((all || card || red_type == 7) && staff.canLevelUpById(kind)) || ((all || card || red_type == 8) && staff.canQualityUpById(kind));
}
bool anyEmployee() {
  return std::ranges::any_of(global->employee.getEmployeeList(), [](const auto& row) { return employee(row->id(), 3); });
}

// Asked about one part of a thing, or about all of it.
bool asks(const RedArg& arg, int part) { return !arg.red_type || arg.red_type == part; }

bool welfare(const RedArg& arg) {
  const auto& player = global->player;
  return (asks(arg, 1) && player.flag_is_sign_today() == 0) || (asks(arg, 2) && player.flag_energy_get_red() == 1);
}

bool friends(const RedArg& arg) {
  const auto& player = global->player;
  return (asks(arg, 1) && player.flag_friend_red() == 1) || (asks(arg, 2) && player.flag_friend_assist_red() == 1) ||
         (asks(arg, 3) && player.flag_friend_gift_red() == 1);
}

bool left() { return global->player.flag_temp_item_red() == 1 || global->achieve.hasAchieveComplete(); }

// The staff button hides in the menu, so its dot shows on the menu's own button.
bool menu() {
  if (friends({}) || global->player.flag_box_red() == 1 || left()) return true;
  const auto drawer = stage::running() ? stage::running()->seek("panel_more_btn") : stage::Ref<stage::Node>();
  return drawer && drawer->find("img_staff/RedPoint");
}

bool canSell() {
  return unlocked(feature::selling) && global->sale.getSaleNum() < global->player.flag_sale_pos_num() && !global->item.getGameOrItemList().empty();
}
bool sale(const RedArg& arg) { return (asks(arg, 1) && global->player.flag_sale_red() == 1) || (asks(arg, 2) && canSell()); }

bool pass(const RedArg& arg) {
  const auto& pass = global->pass;
  return !arg.given()        ? pass.passIsRed()
         : arg.red_type == 1 ? pass.passNodeIsRed(arg.map_id)
                             : arg.red_type == 2 && pass.passNodeCanGetBox(arg.map_id, arg.box_id);
}

bool rule(RedTypes type, const RedArg& arg) {
  const auto& player = global->player;
  switch (type) {
    case RedTypes::Mission: return global->mission.hasCompleteByParams(arg.red_type);
    case RedTypes::Welfare:
    case RedTypes::Sign: return welfare(arg);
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
  if (!node) return red;
  if (const auto before = node->find("RedPoint")) before->remove();
  if (!red) return false;

  const bool task = look.useTaskAnim && (type == RedTypes::Mission || type == RedTypes::Market);
  const auto dot = stage::buildLayout({{"is", "sprite"},
                                       {"name", "RedPoint"},
                                       {"picture", task ? "#motion/renwutishi_0" : std::string(look.texture)},
                                       {"at", {fmt::format("{}%{:+}", look.corner == 1 ? 0 : 100, look.offset.x), fmt::format("100%{:+}", look.offset.y)}},
                                       {"turn", look.rotation},
                                       {"scale", look.scale}});
  if (const auto row = csv::animation("renwutishi"); task) dot->run(stage::frames("motion/renwutishi", int(row->frames), float(row->duration)).forever());
  if (look.animType == RedAnimationType::Move_UpDown) dot->run(stage::moveBy({0, 5}, 0.5f).then(stage::moveBy({0, -5}, 0.5f)).forever());
  node->add(dot, 9999);
  stage::reviseLayout(*dot);  // to its corner, as after each turn of the phone
  return true;
}
