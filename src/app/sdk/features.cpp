// Which features this player may open, and which channel this build belongs to.
#include <cctype>

#include "app/app.h"
#include "app/config/config.h"
#include "app/config/keys.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/net/player_field.h"
#include "app/sdk/sdk.h"
#include "app/system/log.h"
#include "app/system/upward.h"
#include "proto/logic.pb.h"

// An empty channel name counts as VARO. A name that the config lacks gives an empty result, while
// a known one without a key still gives its type, with "" for the key.
ClientApp::ChannelKey ClientApp::getChannel() const {
  const std::string name = helper::sdk().getMainChannel();
  const auto type = config.channel.find(name.empty() ? "VARO" : name);
  if (type == config.channel.end()) return {};
  const auto key = keys().channel.find(type->first);
  return {type->second, key == keys().channel.end() ? "" : key->second};
}

// The guide's table says from which level on; a feature without a row is open.
bool ClientApp::isModuleOpen(std::string_view name, bool quiet) {
  const auto id = config.module.find(name);
  if (id == config.module.end()) return true;
  const auto [rows, columns] = csv::getRowColCount("functionguide");
  // Row 0 holds the column names by which the cells are read below, so the search begins at row 2.
  for (int row = 2; row < rows; ++row) {
    std::map<std::string, std::string> cells;
    for (int column = 0; column < columns; ++column) cells[csv::getCell("functionguide", 0, column)] = csv::getCell("functionguide", row, column);
    // The row is passed over if it belongs to another module or the level is reached. With open_lv
    // 12, level 11 goes on to the hint and false, and level 12 passes. An empty open_lv reads as
    // 0.
    if (cells["id"] != std::to_string(id->second) || playerNumber("level") >= std::atoll(cells["open_lv"].c_str())) continue;
    if (!quiet) upward::toast(LANG("MODULE_OPEN_HINT", {{"name", cells["name"]}, {"level", cells["open_lv"]}}));
    return false;
  }
  return true;
}

void ClientApp::moduleOpen(std::string_view name, std::string_view scene, const Args& args, SceneSwitch how) {
  if (isModuleOpen(name)) enterScene(scene, args, how);
}

bool ClientApp::isFunctionClose(std::string_view name) const {
  // Without a player there are no flags to read, so nothing counts as closed.
  if (!upward::playerInfo()) return false;
  std::string constant = "GAME_MODULE_";
  // The cast matters: toupper() is undefined for a negative char. The name "mail" would become
  // GAME_MODULE_MAIL.
  for (const char c : name) constant += char(std::toupper(uint8_t(c)));
  LogicMsg_pb::GameModuleTypes bit;
  // The enum's value is the position of the bit, and the shift binds before the &. If the value is
  // 3, a game_module_close of 8 gives 1, closed, and 4 gives 0. A name outside the enum is logged
  // and stays open.
  if (LogicMsg_pb::GameModuleTypes_Parse(constant, &bit)) return playerNumber("game_module_close") >> bit & 1;
  printft("{} not exists!", constant);
  return false;
}
