// The web service: zones, registration, updates, reports. Answers are JSON, which the callers read.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace helper::http {

using Form = std::vector<std::pair<std::string, std::string>>;
using Body = std::optional<std::string>;  // none: the request failed, and the player has been told

// One request to the first address that answers; with a form it is a POST.
void getURL(std::string path, std::function<void(const Body&)> callback = {}, Form form = {});
void getDomain(std::function<void(const std::string& base)> callback, size_t index = 0);
std::string makeSign(int64_t timestamp, std::string_view appid = "");
Form signedForm();                                  // for the services that want to know who asks
int64_t timestamp();                                // whole seconds, in milliseconds: goes with its sign in each request
void setAddresses(std::vector<std::string> bases);  // in place of those in the keys, the best one first

}  // namespace helper::http
