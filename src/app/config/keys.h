// What must equal the servers' own. It lies in res/settings/keys.json, where a build puts its values, and never in a log.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

struct Keys {
  std::map<std::string, std::string, std::less<>> channel;  // signs web requests; by channel name
  std::string login_key, login_tag;                         // sign the login at the game server
  uint32_t body_check, head_check;                          // where the two sums of a packet begin
  std::string archive_password;                             // of packed figures
  std::vector<std::string> web;                             // addresses of the web service, the best one first
  struct {
    std::string app_key, app_secret, private_key;
  } varo;  // of the SDK that stands before many channels' own
  struct {
    std::string icon, site;
  } share;  // addresses that friends are sent
};
const Keys& keys();                      // throws if the file is absent or damaged
void readKeys(const std::string& file);  // another one, by its path
