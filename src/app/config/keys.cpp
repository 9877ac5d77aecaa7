/*
 * Fills one shared Keys object from JSON: at first use from the shipped settings, later from
 * another file if its path is handed in. A file is read to its end before the shared object is
 * assigned, so a failed read throws and leaves the former values standing. Whoever holds the
 * reference from keys() sees the new ones.
 */
#include "app/config/keys.h"

#include <fstream>
#include <nlohmann/json.hpp>
#include <optional>

#include "stage/files.h"

namespace {
Keys read(const std::string& file, const std::optional<std::string>& text) {
  if (!text) throw std::runtime_error(file + " is missing");
  const auto json = nlohmann::json::parse(*text, nullptr, false);
  const auto get = [&]<class T>(const char* name, T& to) {
    try {
      // "login_key" becomes the pointer "/login_key", and "varo/app_key" becomes "/varo/app_key",
      // which steps into the object "varo".
      json.at(nlohmann::json::json_pointer("/" + std::string(name))).get_to(to);
    } catch (const std::exception&) {  // its own words would quote the value
      throw std::runtime_error(file + ": " + name + " is absent or of another kind");
    }
  };
  Keys keys;
  get("channel", keys.channel);
  get("login_key", keys.login_key);
  get("login_tag", keys.login_tag);
  get("body_check", keys.body_check);
  get("head_check", keys.head_check);
  get("archive_password", keys.archive_password);
  get("web", keys.web);
  get("varo/app_key", keys.varo.app_key);
  get("varo/app_secret", keys.varo.app_secret);
  get("varo/private_key", keys.varo.private_key);
  get("share/icon", keys.share.icon);
  get("share/site", keys.share.site);
  return keys;
}

Keys& stored() {
  static Keys all = read("settings/keys.json", stage::readFile("settings/keys.json"));
  return all;
}
}  // namespace

const Keys& keys() { return stored(); }
void readKeys(const std::string& file) {
  std::ifstream in(file, std::ios::binary);
  stored() = read(file, in ? std::optional(std::string(std::istreambuf_iterator(in), {})) : std::nullopt);
}
