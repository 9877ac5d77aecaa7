/*
 * Sends requests to the web service after finding an address that answers. getURL calls getDomain,
 * which tries the addresses one after another with a test request, and the real request then goes
 * to the base it hands back. The list of addresses is shared state, filled from the keys on first
 * use unless setAddresses came before. Failures pass through one reader, which shows the toast and
 * returns no body.
 */
#include "app/helper/http.h"

#include <nlohmann/json.hpp>

#include "app/app.h"
#include "app/comm/md5.h"
#include "app/config/keys.h"
#include "app/config/lang.h"
#include "app/sdk/platform.h"
#include "app/system/upward.h"
#include "stage/loop.h"
#include "stage/web.h"

namespace {

std::vector<std::string> bases;

// iOS has no second address.
const std::vector<std::string>& addresses() {
  if (bases.empty()) bases = keys().web;
  if (bases.empty()) throw std::runtime_error("settings/keys.json names no web service");
  // Runs at each call, so a list given through setAddresses is cut as well. The throw above
  // ensures that one address is there to keep.
  if (helper::platform::name() == "ios") bases.resize(1);
  return bases;
}

helper::http::Body read(const stage::WebAnswer& answer) {
  if (answer.good()) return answer.body;
  // A status of 0 means there is no HTTP status to show, so the code of the transfer stands in.
  upward::toast(LANG("HTTP_ERROR", {{"code", answer.status ? answer.status : answer.code}}));
  return {};
}

bool isService(const helper::http::Body& answer) {
  // Exceptions are off: a missing or broken body gives a discarded value, which is no object and
  // so fails the next test. The contains() checks must precede the lookups, as a const json may
  // not be asked for a missing key.
  const auto json = nlohmann::json::parse(answer.value_or(""), nullptr, false);
  return json.is_object() && json.contains("msg") && json.contains("code") && json["msg"] == "ok" && json["code"] == 0;
}

}  // namespace

namespace helper::http {

void setAddresses(std::vector<std::string> to) { bases = std::move(to); }

void getDomain(std::function<void(const std::string&)> callback, size_t index) {
  stage::fetch({.url = addresses().at(index) + "/api/v1/test", .seconds = 5}, [callback = std::move(callback), index](const stage::WebAnswer& answer) {
    if (isService(read(answer)))
      callback(addresses().at(index));
    else if (index + 1 < addresses().size())
      getDomain(callback, index + 1);
    else
      callback(addresses().front());
  });
}

void getURL(std::string path, std::function<void(const Body&)> callback, Form form) {
  // No result is remembered: each request starts with a new search.
  getDomain([path = std::move(path), callback = std::move(callback), form = std::move(form)](const std::string& base) {
    stage::fetch({.url = base + "/api/v1/" + path, .form = form}, [callback](const stage::WebAnswer& answer) {
      const Body body = read(answer);
      if (callback) callback(body);
    });
  });
}

std::string makeSign(int64_t timestamp, std::string_view appid) {
  const auto channel = app.getChannel();
  // The order of the four parts, joined without separators, is part of the signature.
  return md5(std::to_string(channel.type) + channel.key + std::string(appid) + std::to_string(timestamp));
}

Form signedForm() {
  // Time and appid are read once, so the values sent are the very ones that were signed.
  const int64_t time = timestamp();
  const std::string appid = platform::getAppID();
  return {{"timestamp", std::to_string(time)}, {"appid", appid}, {"channel", std::to_string(app.getChannel().type)}, {"sign", makeSign(time, appid)}};
}

int64_t timestamp() { return stage::deviceTime() * 1000; }

}  // namespace helper::http
