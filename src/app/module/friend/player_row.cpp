/*
 * Fills an existing list row from a player's simple info and hands back its action button, so that
 * the caller can attach what a press does.
 */
#include "app/module/friend/player_row.h"

#include "app/comm/markup.h"
#include "app/component/rich_text.h"
#include "app/config/lang.h"
#include "app/helper/icons.h"

using namespace stage;

Ref<Button> showPlayer(Node& row, const LogicMsg_pb::PlayerSimpleInfo& who, std::string_view act) {
  row.setName("player_" + std::to_string(who.account_id()));
  row.child<Sprite>("f_panel/icon")->setPicture(helper::logic::getCeoPath(who.hero_id()));
  setRich(*row.child<Label>("f_panel/company"), LANG("FRIEND_COMPANY", {{"name", withoutTags(who.name())}}));
  setRich(*row.child<Label>("f_panel/name"), "<g>Lv" + std::to_string(who.level()));
  // Hidden by default; a caller with something to remove shows it after this call.
  row.child("f_panel/delete")->setVisible(false);
  const auto button = row.child<Button>("f_panel/btn");
  button->setVisible(!act.empty());
  if (!act.empty()) button->setPicture("#parts/" + std::string(act));
  return button;
}
