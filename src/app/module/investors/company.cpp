/*
 * Draws a company from the data that the server sent: the head of its boss on a given node, and
 * its staff as a row of cards in a panel. The row is laid out from the left edge first and moved
 * to the middle once its full width is known.
 */
#include "app/module/investors/company.h"

#include "app/helper/component.h"
#include "app/helper/icons.h"
#include "stage/kinds.h"

using namespace stage;

void showHead(Node& picture, const LogicMsg_pb::ArenaPlayerInfo& company) {
  const std::string head = helper::logic::getCeoPath(company.hero_id());
  // Anything that isn't a Button is cast to Sprite without a check, so the caller must pass one of
  // the two.
  if (auto* button = dynamic_cast<Button*>(&picture))
    button->setPicture(head);
  else
    static_cast<Sprite&>(picture).setPicture(head);
}

std::vector<TeamCard> showTeam(Node& panel, const LogicMsg_pb::ArenaPlayerInfo& company, float scale) {
  constexpr float gap = 20;
  std::vector<TeamCard> team;
  float x = 0;
  for (int i = 0; i < company.employees_size(); ++i) {
    const auto& who = company.employees(i);
    // An empty place takes no room but keeps its number: with the first and third filled, the
    // cards are staff_1 and staff_3, side by side.
    if (who.id_empl() <= 0) continue;
    const auto card = helper::component::createStaffIcon(who.empl_id(), {.quality = who.quality(), .star = who.star(), .level = who.lv(), .scale = scale});
    card->setName("staff_" + std::to_string(i + 1));
    card->setPosition(x + card->size().w / 2, panel.size().h / 2);
    x += card->size().w + gap;
    panel.add(card);
    // who refers into company, so the returned team must not outlive it.
    team.push_back({card, who, i});
  }
  // x holds one gap too many, hence the added gap. Two cards of 100 in a panel of 400 give x = 240
  // and a shift of 90, which leaves 90 free on either side.
  for (const auto& [card, who, at] : team) card->setPosition(card->position() + Point{(panel.size().w - x + gap) / 2, 0});
  return team;
}
