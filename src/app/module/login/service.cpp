/*
 * Asks the web service for what comes before the game's own connection: the account's
 * registration, the updates, the list of zones and the address of the chosen zone. Each request is
 * signed with the time it carries, and its answer is read leniently, so that missing or odd fields
 * become empty texts or default numbers. The answer's handler then calls done on each of its
 * paths, after a failure too, so the caller can go on. Messages to the player are shown here,
 * before done is called.
 */
#include "app/module/login/service.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cstdlib>
#include <nlohmann/json.hpp>

#include "app/app.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/helper/http.h"
#include "app/helper/pop.h"
#include "app/sdk/platform.h"
#include "stage/web.h"

using nlohmann::json;

namespace {

// What is absent, or of another kind, reads as nothing. Numbers may come as texts, and the other way round.
std::string text(const json& from, const char* key) {
  // It is static because value below refers to it when the key is missing.
  static const json nothing;
  const auto found = from.is_object() ? from.find(key) : from.end();
  const json& value = found == from.end() ? nothing : *found;  // a copy of what is nested deeply would break the stack
  if (value.is_string()) return value.get<std::string>();
  // Written without decimals, so that 12.0 becomes "12" and can be read as a whole number again.
  if (value.is_number_float()) return fmt::format("{:.0f}", value.get<double>());
  // Truth values, lists, objects and null all end as an empty text.
  return value.is_number() ? value.dump() : "";
}
int number(const json& from, const char* key, int otherwise = 0) {
  const std::string digits = text(from, key);
  // Without leading digits, or with a number too large for an int, from_chars leaves otherwise as
  // it was, and so the default is returned. "200" gives 200, and "12abc" gives 12.
  std::from_chars(digits.data(), digits.data() + digits.size(), otherwise);
  return otherwise;
}

// Parsing without exceptions: a missing body or broken text gives a discarded value, which is no
// object, and the callers test for that.
json read(const helper::http::Body& body) { return json::parse(body.value_or(""), nullptr, false); }

std::vector<Profile::Zone> zones(const json& from, const char* key) {
  std::vector<Profile::Zone> all;
  // A missing list, or something that is no list, gives no zones.
  if (const auto list = from.find(key); list != from.end() && list->is_array())
    for (const json& zone : *list) all.push_back({number(zone, "bigzone_id"), text(zone, "bigzone_name"), number(zone, "status")});
  return all;
}

std::string lower(std::string text) {
  // Through uint8_t, since tolower is undefined for negative values, which a plain char may have.
  for (char& c : text) c = char(std::tolower(uint8_t(c)));
  return text;
}

// "20180401.005": the second run of letters and digits.
std::string codeOf(std::string_view version) {
  // Each call takes one word and cuts the version off behind it, so the first call below only
  // skips "20180401" and the second finds "005".
  const auto run = [&] {
    const auto is_word = [](char c) { return std::isalnum(uint8_t(c)); };
    const auto begin = std::ranges::find_if(version, is_word);
    const auto end = std::find_if_not(begin, version.end(), is_word);
    const std::string word(begin, end);
    version = {end, version.end()};
    return word;
  };
  run();
  const auto second = run();
  // A version with a single run, such as "7", has the code "0".
  return second.empty() ? "0" : second;
}

// The appid is joined with "&", so the path must already have a query.
std::string withAppId(std::string path, const std::string& appid) { return appid.empty() ? path : path + "&appid=" + stage::escaped(appid); }

}  // namespace

namespace login {

void registerUser(const std::string& original_account, std::function<void(const Registration&)> done) {
  using namespace helper;
  const std::string appid = platform::getAppID();
  // The same time goes into the form and into the sign; the two must not be taken separately.
  const int64_t time = http::timestamp();
  http::Form form = {{"channel", std::to_string(app.getChannel().type)},
                     {"version", app.profile.getUpdateVersion(true)},
                     {"account", original_account},
                     {"nickname", ""},
                     {"timestamp", std::to_string(time)},
                     {"token", app.net.login_token},
                     {"sign", http::makeSign(time, appid)},
                     {"uuid", platform::getUUID()},
                     {"push_id", platform::getPushID()},
                     {"app_version", platform::getVersion()}};
  for (const char* unknown : {"os_type", "os_version", "manufacturer", "model", "resolution", "provider"}) form.emplace_back(unknown, "");
  if (!appid.empty()) form.emplace_back("appid", appid);
  http::getURL(
      app.config.url.POST_USER_REG,
      [done = std::move(done), original_account](const http::Body& body) {
        const json answer = read(body);
        if (!answer.is_object()) pop::message(LANG("NETWORK_ERROR"));
        Registration made{.account = original_account, .original_account = original_account};
        // Without both fields the answer decides nothing: the caller gets the account it gave, and
        // next keeps its default.
        if (!answer.is_object() || !answer.contains("code") || !answer.contains("msg")) return done(made);
        // The server may give another account name. From "abc_lee_1" the whole becomes the account
        // and "lee_1" the original one, as only the first bar divides; without a bar both are the
        // same.
        if (const std::string account = text(answer, "account"); !account.empty()) {
          made.account = made.original_account = account;
          // "channel_name": the player knows the second part, which may hold more of them.
          if (const auto bar = account.find('_'); bar != account.npos) made.original_account = account.substr(bar + 1);
        }
        made.token = text(answer, "token");
        // A missing or unreadable code becomes -1, so it can't pass for the 0 that lets the player
        // in.
        const int code = number(answer, "code", -1);
        if (code == 0) made.next = Registration::enter;
        if (code == 200 || code == 201) made.next = Registration::update;
        // Code 1 shows the server's reason, and next stays at its default, as with any code not
        // named here.
        if (code == 1) pop::message(text(answer, "msg"));
        done(made);
      },
      std::move(form));
}

void checkVersion(const std::string& account, std::function<void(const Updates&)> done) {
  using namespace helper;
  const std::string appid = platform::getAppID(), version = app.profile.getUpdateVersion(true);
  const int type = app.getChannel().type;
  const int64_t time = http::timestamp();
  const auto sign = http::makeSign(time, appid);
  const auto& url = app.config.url;
  // With an appid another address is used, whose values have the appid in second place.
  const auto path = appid.empty() ? fillUrl(url.GET_UPDATE_VERSION, {type, version, time, sign, account, platform::getVersion()})
                                  : fillUrl(url.GET_UPDATE_VERSION_V1, {type, appid, version, time, sign, account, platform::getVersion()});
  http::getURL(path, [done = std::move(done)](const http::Body& body) {
    const json answer = read(body);
    Updates updates;
    // An answer without msg counts as -1, so none of the codes below applies and the updates stay
    // empty.
    const int code = answer.is_object() && answer.contains("msg") ? number(answer, "code", -1) : -1;
    if (!answer.is_object()) pop::message(LANG("UPDATE_INVALID"));
    if (code == 1) pop::message(text(answer, "msg"));
    // Code 201 brings a text and an address for the game, while 200 brings a list of resource
    // versions; no answer fills both.
    if (code == 201) {
      updates.content = text(answer, "content");
      updates.game_url = text(answer, "game_url");
    }
    // An entry that lacks one of the four fields is passed over and the others are kept in their
    // order. From "20180401.005" the code "005" is kept, the checksum is put in lower case, and a
    // size that is no number becomes 0.
    if (const auto list = answer.find("versions"); code == 200 && list != answer.end() && list->is_array())
      for (const json& one : *list)
        if (one.is_object() && one.contains("version_no") && one.contains("resource_url") && one.contains("resource_md5") && one.contains("resource_size"))
          updates.versions.push_back(
              {text(one, "resource_url"), codeOf(text(one, "version_no")), lower(text(one, "resource_md5")), std::atoll(text(one, "resource_size").c_str())});
    done(updates);
  });
}

void getBigZoneList(const std::string& account, std::function<void(const std::optional<Zones>&)> done) {
  using namespace helper;
  const std::string appid = platform::getAppID();
  const int64_t time = http::timestamp();
  const auto path = fillUrl(app.config.url.GET_BIG_ZONES, {app.getChannel().type, account, "old", time, http::makeSign(time, appid), "yes",
                                                           app.profile.getUpdateVersion(true), platform::getVersion()});
  http::getURL(withAppId(path, appid), [done = std::move(done)](const http::Body& body) {
    const json answer = read(body);
    // Only an explicit 0 is a success, as a missing code reads as -1.
    if (answer.is_object() && number(answer, "code", -1) == 0)
      return done(Zones{zones(answer, "top_zones"), zones(answer, "test_zones"), zones(answer, "all_bigzone")});
    pop::message(answer.is_object() ? text(answer, "msg") : LANG("ZONE_LIST_INVALID"));
    // Nothing at all, unlike Zones with empty lists, tells the caller that the request failed.
    done({});
  });
}

// States 0 to 4 have their own lamp; 7 or -1 gets lamp_0.
std::string stateIcon(int status) { return "#ui/lamp_" + std::to_string(status >= 0 && status <= 4 ? status : 0); }

void selectZone(const std::string& account, int bigzone_id, std::function<void(const std::optional<ZoneServer>&)> done) {
  using namespace helper;
  const std::string appid = platform::getAppID();
  const int64_t time = http::timestamp();
  const auto path = fillUrl(app.config.url.GET_SELECT_ZONE, {account, app.getChannel().type, bigzone_id, time, http::makeSign(time, appid),
                                                             app.profile.getUpdateVersion(true), platform::getVersion()});
  http::getURL(withAppId(path, appid), [done = std::move(done)](const http::Body& body) {
    const json answer = read(body);
    const ZoneServer server{text(answer, "ip"), number(answer, "port"), number(answer, "zone_id")};
    const bool refused = number(answer, "code", -1) != 0;
    // A refusal explains itself in msg, an accepted request in remark. A remark keeps the player
    // out even with code 0, as the next line wants it empty.
    const std::string why = text(answer, refused ? "msg" : "remark");
    if (!refused && why.empty() && !server.ip.empty() && server.port > 0) return done(server);
    // A reason from the server is shown as it came. Without one, a body that can't be used gives
    // the general message, and a missing body gives none here; in each case done gets nothing.
    if (!why.empty())
      pop::alert({.title = why});
    else if (body)
      pop::message(LANG("NETWORK_ERROR"));
    done({});
  });
}

}  // namespace login
