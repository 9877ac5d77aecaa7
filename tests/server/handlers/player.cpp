// The player's own record and flags.
#include "app/net/commands/player.h"

#include <algorithm>

#include "app/config/lang.h"
#include "app/config/prices.h"
#include "app/csv/tables/company_exp.h"
#include "app/net/commands/unopened.h"
#include "server/economy.h"
#include "server/serve.h"

SERVE_LIST(PLAYER_FLAG_GET)

// Of a company, or of a game: neither is called as another company is.
static void checkName(Player& me, const std::string& name) {
  // The player himself is left out, so his own present name is not refused as taken.
  const auto bears = [&](Player* other) { return other != &me && other->see<LogicMsg_pb::PlayerInfo>().name() == name; };
  if (!decent(name)) refuse("这个名字不能用");
  if (std::ranges::any_of(Server::one().players(), bears)) refuse("这个名字已经有人用了");
}
SERVE(PLAYER_CHECK_NAME) { checkName(me, request.key()); }
SERVE(PLAYER_SET_NAME) {
  // Checked again here even if the client has asked before, because somebody else may have taken
  // the name in between.
  checkName(me, request.key());
  me.info().set_name(request.key());
  answer.set_key(request.key());
}

// Another name costs a card, or else points.
SERVE(PLAYER_CHANGE_NAME) {
  // Comes before the payment, so a name that is refused costs neither card nor points.
  checkName(me, request.key());
  if (me.has(ITEM_RENAME_CARD))
    me.take(ITEM_RENAME_CARD);
  else
    me.take(POINT, prices::rename);
  me.info().set_name(request.key());
  answer.set_key(request.key());
}

PAGE(feedback, "feedback/add") {
  // The page's answer is changed only for a missing or empty content; with any text in it the json
  // stays as it was.
  if (const auto content = fields.find("content"); content == fields.end() || content->second.empty()) json = {{"code", 1}, {"msg", LANG("INPUT_BUG_CONTENT")}};
}

BORN(player) {
  // Sets what a new company starts from. GROWN later raises the one dev_point given here.
  auto& record = me.info();
  record.set_level(1);
  record.set_next_exp(experienceFrom(1));
  record.set_rank_id(1);
  auto& flags = me.flags();
  flags.set_server_open_time(int32_t(Server::one().openTime()));
  flags.set_daily_mission_open(1);
  flags.set_company_zone_open(1);  // 1: the second zone is still closed
  flags.set_sale_pos_num(5);
  flags.set_market_grid(3);
  flags.set_dev_point(1);
  flags.set_max_energy(100);
  flags.set_max_energy_recover(100);
  flags.set_max_buy_energy_times(3);
  flags.set_buy_energy_fee(50);
}
// The greater of the two stays, so points a player already has are never lowered by what his level
// would give.
GROWN(player) { me.flags().set_dev_point(std::max(me.flags().dev_point(), economy::talents(me.info().level()))); }
