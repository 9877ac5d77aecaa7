#include "app/config/keys.h"

#include <nlohmann/json.hpp>

#include "stage/files.h"

namespace {
Keys read() {
  const auto text = stage::readFile("settings/keys.json");
  if (!text) throw std::runtime_error("settings/keys.json is missing");
  const auto json = nlohmann::json::parse(*text, nullptr, false);
  const auto get = [&]<class T>(const char* name, T& to) {
    try {
      json.at(name).get_to(to);
    } catch (const std::exception&) {            // its own words would quote the value
      throw std::runtime_error(std::string("settings/keys.json: ") + name + " is absent or of another kind");
    }
  };
  Keys keys;
  get("channel", keys.channel);
  get("login_key", keys.login_key), get("login_tag", keys.login_tag);
  get("body_check", keys.body_check), get("head_check", keys.head_check);
  get("archive_password", keys.archive_password);
  get("web", keys.web);
  return keys;
}
}  // namespace

const Keys& keys() {
  static const Keys all = read();
  return all;
}
