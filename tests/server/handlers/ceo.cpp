// The CEO, with talents and skills.
#include "app/net/commands/ceo.h"

#include "app/csv/csv.h"
#include "server/serve.h"

using namespace LogicMsg_pb;

SERVE_LIST(CEO_INFO)

BORN(ceo) { me.of<CeoInfo>().set_ceo_id(me.info().hero_id()); }

LIVED(ceo) {
  auto& ceo = me.of<CeoInfo>();
  ceo.set_exp(500);
  ceo.clear_talents();
  for (const auto& row : csv::ceo_attr) {
    if (ceo.talents().list_size() == 3) break;
    auto& talent = *ceo.mutable_talents()->add_list();
    talent.set_talent_id(int32_t(row.talent_id));
    talent.set_lv(3);
    talent.set_value(4.5);
  }
}

ORDER(ceo, "[SECONDS]  the CEO's skill works from now on") {
  auto& ceo = order.me().of<CeoInfo>();
  ceo.set_is_skill_active(1);
  ceo.set_skill_active_begin(int32_t(Server::one().now()));
  ceo.set_skill_active_end(int32_t(Server::one().now() + order.number(600)));
  order.me().push<CEO_CHANGE_NOTIFY>(ceo);
}
