/*
 * Turns what the device remembers into stored text and back: settings and zones in store_, the
 * update account and token in secrets_. The zone list is one string, with ';' between entries and
 * ',' between the four fields of each. addLoginZone escapes the fields before joining them, and
 * getFormatField splits before it unescapes, so separators inside a name survive.
 */
#include "app/system/profile.h"

#include <fmt/format.h>

#include <cstdlib>

#include "app/app.h"
#include "app/config/config.h"
#include "app/system/upward.h"
#include "proto/player.pb.h"

namespace {

// Keeps empty parts: "a,,b" gives "a", "" and "b", and an empty text gives one empty part.
std::vector<std::string> split(std::string_view text, char at) {
  std::vector<std::string> parts;
  for (size_t end; (end = text.find(at)) != text.npos; text.remove_prefix(end + 1)) parts.emplace_back(text.substr(0, end));
  parts.emplace_back(text);
  return parts;
}

// A name may hold what separates entries and fields. Only these and "%" are escaped, so entries from before read as they were.
constexpr std::pair<std::string_view, char> escapes[] = {{"%2C", ','}, {"%3B", ';'}, {"%25", '%'}};
// As "%" is escaped too, a name that holds "%2C" is written "%252C" and doesn't come back as a
// comma.
std::string escape(std::string_view text) {
  std::string out;
  for (const char c : text) {
    std::string_view written(&c, 1);
    for (const auto& [code, letter] : escapes)
      if (letter == c) written = code;
    out += written;
  }
  return out;
}
// Goes through once from the left and never reads its own output again: "%252C" gives "%", then
// "2C".
std::string unescape(std::string_view text) {
  std::string out;
  while (!text.empty()) {
    char letter = text[0];
    size_t length = 1;
    for (const auto& [code, plain] : escapes)
      if (text.starts_with(code)) {
        letter = plain;
        length = 3;
      }
    out += letter;
    text.remove_prefix(length);
  }
  return out;
}

// Account 42 has the key "42CG"; without a player record it is "new_idCG".
std::string comicKey() {
  const auto* player = static_cast<const LogicMsg_pb::PlayerInfo*>(upward::playerInfo());
  return (player ? std::to_string(player->account_id()) : "new_id") + "CG";
}

}  // namespace

bool Profile::getCGAccount() const { return store_.flag(comicKey()); }
void Profile::setCGAccount(bool seen) { store_.set(comicKey(), seen); }

void Profile::keep(std::string_view key, std::string_view secret) {
  // An empty secret deletes the entry instead of storing an empty one.
  if (secret.empty())
    secrets_.remove(key);
  else
    secrets_.set(key, secret);
}

std::string Profile::getUpdateVersion(bool whole) const {
  const std::string code = store_.text("current-version-code");
  // A code with a dot in it is whole already.
  if (!whole || code.find('.') != code.npos) return code;
  // VERSION_APP 20180401 and code "7" give "20180401.001.7"; without a code the last part is 0.
  return fmt::format("{}.{:03}.{}", app.config.game.VERSION_APP, 1, code.empty() ? "0" : code);
}

std::vector<std::vector<std::string>> Profile::getFormatField(std::string_view key) const {
  std::vector<std::vector<std::string>> entries;
  for (const auto& entry : split(store_.text(key), ';')) {
    entries.push_back(split(entry, ','));
    for (auto& field : entries.back()) field = unescape(field);
  }
  return entries;
}

std::vector<Profile::Zone> Profile::getLoginZoneList(std::string_view account) const {
  std::vector<Zone> zones;
  // An empty store still yields one entry with a single empty field; the size check drops it.
  for (const auto& field : getFormatField("zone-list"))
    if (field.size() == 4 && (account.empty() || field[0] == account)) zones.push_back({std::atoi(field[1].c_str()), field[2], std::atoi(field[3].c_str())});
  return zones;
}

void Profile::addLoginZone(std::string_view account, const Zone& zone) {
  // The new entry goes first, which keeps the newest in front.
  std::string list = fmt::format("{},{},{},{}", escape(account), zone.bigzone_id, escape(zone.bigzone_name), zone.status);
  bool removed = false;
  for (const auto& field : getFormatField("zone-list")) {
    if (field.size() != 4) continue;
    // Leaves out one earlier entry of the same account and zone, so a repeated login moves it to
    // the front with its present name and status.
    if (!removed && field[0] == account && std::atoi(field[1].c_str()) == zone.bigzone_id)
      removed = true;
    else
      list += ";" + escape(field[0]) + "," + escape(field[1]) + "," + escape(field[2]) + "," + escape(field[3]);
  }
  store_.set("zone-list", list);
}
