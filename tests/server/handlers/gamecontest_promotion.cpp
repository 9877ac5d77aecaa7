// The contest's road shows: who goes on tour, and how warm the crowd gets.
#include <cstdlib>

#include "app/csv/tables/pass_detail_2.h"
#include "app/helper/mystring.h"
#include "server/gamecontest.h"
#include "server/server.h"
#include "server/staff.h"

STAGE(2) {
  constexpr size_t places = 3;
  const auto row = csv::pass_detail_2(stage.detail_id);
  std::vector<economy::Person> team;
  for (const auto id : helper::mystring::split(request.str_employees(), ",")) team.push_back(personOf(me.employee(std::atoll(std::string(id).c_str()))));
  if (team.empty() || team.size() > places) refuse("请选一到三位员工");
  const int heat = economy::heat(team, row->pro, me.info().level());
  play.set_heat(heat);
  contest::end(me, (heat >= row->heat1) + (heat >= row->heat2) + (heat >= row->heat3));
}
