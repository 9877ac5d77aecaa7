// The CEO, with talents and skills.
#include "app/net/commands/ceo.h"

#include <algorithm>

#include "app/config/prices.h"
#include "app/csv/csv.h"
#include "app/csv/tables/ceo.h"
#include "app/csv/tables/ceo_attr.h"
#include "app/csv/tables/ceo_skill.h"
#include "app/net/commands/unopened.h"
#include "server/serve.h"
#include "stage/loop.h"

using namespace LogicMsg_pb;

namespace {

constexpr int slots = 3;

// What the next level costs, reckoned from the present one: with a cost_value of 5 and a cost_up
// of 2, going on from level 3 takes 5 + 2 * 2 = 9.
int64_t priceOf(const CeoTalentInfo& talent) {
  const auto row = csv::ceo_attr(talent.talent_id());
  return row->cost_value + (talent.lv() - 1) * row->cost_up;
}

// All of his group, from their first level on.
void beginTalents(CeoInfo& ceo) {
  ceo.clear_talents();
  for (const auto& row : csv::ceo_attr) {
    if (row.group != csv::ceo(ceo.ceo_id())->talent_group) continue;
    auto& talent = *ceo.mutable_talents()->add_list();
    talent.set_talent_id(int32_t(row.talent_id));
    talent.set_lv(1);
    talent.set_value(float(row.value));
  }
}

// What a way costs in money; a dearer one teaches more at once.
int64_t feeOf(const CeoInfo& ceo, int way) {
  const auto row = csv::ceo(ceo.ceo_id());
  // The ways count from 1, the array from 0. A cost may list several things; only the money among
  // them is returned, and 0 if there is none.
  const csv::Text costs[] = {row->way_1, row->way_2, row->way_3};
  for (const auto& [item, count] : csv::pairs(costs[way - 1]))
    if (item == MONEY) return count;
  return 0;
}

// A draw by weight, where the second way adds rate_add2 and the third both additions. With weights
// 5, 3 and 2 the number lies between 0 and 9; a 6 leaves 1 after the first row and falls below
// zero at the second, which is the one drawn.
const csv::CeoSkill& drawSkill(int way) {
  const auto weight = [=](const csv::CeoSkill& row) { return row.rate1 + (way > 1 ? row.rate_add2 : 0) + (way > 2 ? row.rate_add3 : 0); };
  int64_t all = 0;
  for (const auto& row : csv::ceo_skill) all += weight(row);
  int64_t drawn = stage::random(0, int(all) - 1);
  for (const auto& row : csv::ceo_skill)
    if ((drawn -= weight(row)) < 0) return row;
  throw std::logic_error("the skills have no weight");
}

}  // namespace

SERVE_LIST(CEO_INFO)

SERVE(CEO_TALENT_LV_UP) {
  auto& talents = *me.of<CeoInfo>().mutable_talents()->mutable_list();
  const auto talent = std::ranges::find(talents, request.id(), &CeoTalentInfo::talent_id);
  const auto row = csv::ceo_attr(request.id());
  if (talent == talents.end() || !row) refuse("没有这项天赋");
  if (row->unlock_lv > me.info().level()) refuse("公司等级不够");
  if (talent->lv() >= row->lv_max) refuse("已经是最高等级");
  const int64_t price = priceOf(*talent);
  me.take(APTITUDE, price);
  // The sum of what was spent, which CEO_TALENT_RESET gives back.
  me.flags().set_aptitude_cost(int32_t(me.flags().aptitude_cost() + price));
  talent->set_lv(talent->lv() + 1);
  // Reckoned from the table's base and the new level, not from the stored value, so the level has
  // to be raised first.
  talent->set_value(float(row->value + double(talent->lv() - 1) * row->talent_grow));
  answer = me.of<CeoInfo>();
}

SERVE(CEO_TALENT_RESET) {
  auto& flags = me.flags();
  // The price depends on how many resets came before, so it is taken before the counter goes up.
  me.take(ITEM_REGRET, prices::forgetTalents(flags.ceo_talent_reset_times()));
  flags.set_ceo_talent_reset_times(flags.ceo_talent_reset_times() + 1);
  me.give(APTITUDE, flags.aptitude_cost());
  // Without this the next reset would pay the same aptitude out again.
  flags.set_aptitude_cost(0);
  beginTalents(me.of<CeoInfo>());
  me.push<CEO_CHANGE_NOTIFY>(me.of<CeoInfo>());
}

SERVE(CEO_SKILL_LEARN) {
  auto& ceo = me.of<CeoInfo>();
  if (request.id() < 1 || request.id() > slots || request.value() < 1 || request.value() > 3) refuse("没有这种学法");
  me.take(MONEY, feeOf(ceo, request.value()));
  const auto& drawn = drawSkill(request.value());
  // The drawn skill waits here until CEO_SKILL_LEARN_SAVE puts it into its slot. Another draw
  // before that overwrites it, and the fee is taken again.
  auto& skill = *ceo.mutable_temp_skill();
  skill.set_no(request.id());
  skill.set_skill_id(int32_t(drawn.id));
  skill.set_lv(int32_t(drawn.lv));
  answer = ceo;
}

SERVE(CEO_SKILL_LEARN_SAVE) {
  auto& ceo = me.of<CeoInfo>();
  if (!ceo.has_temp_skill()) refuse("还没有学会新的技能");
  auto& skills = *ceo.mutable_skills()->mutable_list();
  const auto slot = std::ranges::find(skills, ceo.temp_skill().no(), &CeoSkillInfo::no);
  (slot == skills.end() ? *ceo.mutable_skills()->add_list() : *slot) = ceo.temp_skill();
  // Once saved it is gone from here, so a second save without a new draw is refused.
  ceo.clear_temp_skill();
  answer = ceo;
}

BORN(ceo) {
  auto& ceo = me.of<CeoInfo>();
  // Without a chosen hero the number is 0, and the first CEO is taken. It has to be set before the
  // talents and fees, which are looked up by it.
  ceo.set_ceo_id(std::max(1, me.info().hero_id()));
  beginTalents(ceo);
  me.flags().set_ceo_skill_learn_fee1(int32_t(feeOf(ceo, 1)));
  me.flags().set_ceo_skill_learn_fee2(int32_t(feeOf(ceo, 2)));
  me.flags().set_ceo_skill_learn_fee3(int32_t(feeOf(ceo, 3)));
}

LIVED(ceo) {
  me.of<CeoInfo>().set_exp(50);
  me.give(APTITUDE, 30);
}

// The levels are given, not bought: aptitude_cost stays as it is, so a later reset returns just
// what was really spent.
CROWNED(ceo) {
  for (auto& talent : *me.of<CeoInfo>().mutable_talents()->mutable_list()) {
    const auto row = csv::ceo_attr(talent.talent_id());
    talent.set_lv(int32_t(row->lv_max));
    talent.set_value(float(row->value + double(row->lv_max - 1) * row->talent_grow));
  }
}

ORDER(ceo, "[SECONDS]  the CEO's skill works from now on") {
  auto& ceo = order.me().of<CeoInfo>();
  ceo.set_is_skill_active(1);
  ceo.set_skill_active_begin(int32_t(Server::one().now()));
  ceo.set_skill_active_end(int32_t(Server::one().now() + order.number(600)));
  order.me().push<CEO_CHANGE_NOTIFY>(ceo);
}
