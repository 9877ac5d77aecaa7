// The login's web service: a small part of HTTP, and its pages.
#include <fmt/format.h>

#include <algorithm>
#include <charconv>

#include "app/comm/md5.h"
#include "app/config/config.h"
#include "app/config/keys.h"
#include "server/serve.h"
#include "server/update.h"
#include "stage/loop.h"

using serving::Fields;

std::string serving::unescaped(std::string_view text) {
  std::string out;
  for (size_t i = 0; i < text.size(); ++i) {
    unsigned code = 0;
    // Both characters have to be hex digits, or the % stays as it is: "%41+b" becomes "A b", while
    // "%4G" is left alone. The check of the size keeps both digits inside the text.
    if (text[i] == '%' && i + 2 < text.size() && std::from_chars(&text[i + 1], &text[i + 1] + 2, code, 16).ptr == &text[i + 1] + 2) {
      out += char(code);
      i += 2;
    } else {
      out += text[i] == '+' ? ' ' : text[i];
    }
  }
  return out;
}

namespace {

void addFields(Fields& fields, std::string_view text) {
  while (!text.empty()) {
    const auto pair = text.substr(0, text.find('&'));
    // Without a "=" the whole pair is the name and its value is empty: "a=1&&b" gives a = "1" and
    // b = "", and the gap between the two & is skipped.
    const auto at = std::min(pair.find('='), pair.size());
    if (!pair.empty()) fields[serving::unescaped(pair.substr(0, at))] = serving::unescaped(pair.substr(std::min(at + 1, pair.size())));
    text.remove_prefix(std::min(pair.size() + 1, text.size()));
  }
}

std::string field(const Fields& fields, const std::string& name) {
  const auto found = fields.find(name);
  return found == fields.end() ? "" : found->second;
}

// Signed by the channel that it names?
bool isSigned(const Fields& fields) {
  const Config config;
  return std::ranges::any_of(config.channel, [&](const auto& channel) {
    const auto key = keys().channel.find(channel.first);
    const auto type = std::to_string(channel.second);
    // The channel's number, its key, the appid and the timestamp are joined in this order with
    // nothing between them. A field that the request lacks counts as empty text, so it fails here
    // rather than throwing.
    return type == field(fields, "channel") && key != keys().channel.end() &&
           md5(type + key->second + field(fields, "appid") + field(fields, "timestamp")) == field(fields, "sign");
  });
}

}  // namespace

// Whole requests with a length, one for each call. All that the client's side needs.
void Server::onWeb(Caller& caller) {
  const std::string_view text = caller.in;
  const auto end = text.find("\r\n\r\n");
  // Until the head is complete, and further down the body too, caller.in stays untouched, so that
  // a later call finds all the bytes from the beginning.
  if (end == text.npos) return;
  std::string head(text.substr(0, end));
  std::ranges::transform(head, head.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  size_t length = 0;
  // Header names may come in any case, hence the search in the lowered copy. 17 skips the line
  // break, the name and its colon; without the header the length is 0.
  if (const auto at = head.find("\r\ncontent-length:"); at != head.npos) length = std::strtoul(&head[at + 17], nullptr, 10);
  if (text.size() - end - 4 < length) return;

  // Taken from the text as it came, because lowering would spoil the values. "GET /api/v1/test?x=1
  // HTTP/1.1" leaves the path "test" and the field x.
  const auto target = text.substr(text.find(' ') + 1, text.find(" HTTP") - text.find(' ') - 1);
  const auto query = std::min(target.find('?'), target.size());
  std::string path(target.substr(0, query));
  if (path.starts_with("/api/v1/")) path.erase(0, 8);
  Fields fields;
  addFields(fields, target.substr(std::min(query + 1, target.size())));
  // Read after the address, so a field in the body replaces one of the same name there.
  addFields(fields, text.substr(end + 4, length));

  int status = 200;
  nlohmann::json answer;
  const auto page = serving::pages().find(path);
  // A wished answer goes before everything else, even for a path without a page or a request
  // without a signature. Each is used once, and a number also becomes the HTTP status.
  if (auto& wished = web_answers[path]; !wished.empty()) {
    answer = wished.front();
    wished.erase(wished.begin());
    if (answer.is_number()) status = answer;
  } else if (page == serving::pages().end()) {
    status = 404;
  } else if (path != "test" && path != "bug/upload" && path != "update/package" && !isSigned(fields)) {
    answer = {{"code", 1}, {"msg", wording("这份请求没有签好名")}};
  } else {
    // Set before the page runs, so that the page can replace them, as "user/reg" does with the
    // code.
    answer = {{"code", 0}, {"msg", "ok"}};
    page->second(fields, answer);
  }
  auto body = answer.is_string() ? answer.get<std::string>() : answer.dump();  // a text goes as it is: the bytes of a file
  if (twist_web && !answer.is_string()) body = twist_web(body);
  if (const auto at = head.find("\r\nrange: bytes="); at != head.npos && answer.is_string() && status == 200) {
    // Only the start of the range is read. Of 100 bytes, "bytes=40-" gets status 206 and the last
    // 60; a start of 100 or more gets 416 and an empty body.
    const size_t from = std::strtoul(&head[at + 15], nullptr, 10);
    status = from < body.size() ? 206 : 416;
    body.erase(0, from);
  }
  // Measured before the cut below: the head promises the full length, so the client can tell that
  // the download broke off.
  const auto whole = body.size();
  if (auto& arrives = update::arrives; path == "update/package" && !arrives.empty()) {
    body.resize(std::min(whole, arrives.front()));
    arrives.erase(arrives.begin());
  }
  caller.say(fmt::format("HTTP/1.1 {} Answer\r\nContent-Length: {}\r\nConnection: close\r\n\r\n{}", status, whole, body));
  // `text` and `target` look into caller.in, so nothing may use them after this.
  caller.in.clear();
  caller.hangUp();
}

PAGE(test, "test") {}

PAGE(error, "bug/upload") { stage::log("an error report: " + field(fields, "error")); }

PAGE(reg, "user/reg") {
  json["account"] = field(fields, "account");
  json["token"] = md5("token of " + field(fields, "account"));
  // This code is in the JSON and tells the phone that packages wait for it; the HTTP status is 200
  // either way.
  if (!update::since(field(fields, "version")).empty()) json["code"] = 200;
}

namespace {
// Takes 1 to 3 only, as the id picks the name by its place.
nlohmann::json zone(int id) {
  constexpr const char* names[] = {"午休一区", "加班二区", "摸鱼三区"};
  return {{"bigzone_id", id}, {"bigzone_name", wording(names[id - 1])}, {"status", id}};
}
}  // namespace

PAGE(bigzone, "server/bigzone") {
  // array() is needed for a single zone: plain braces around one JSON value may be read as that
  // value itself. With three, as below, they make a list.
  json["top_zones"] = nlohmann::json::array({zone(1)});
  json["test_zones"] = nlohmann::json::array();
  json["all_bigzone"] = {zone(1), zone(2), zone(3)};
}

PAGE(select_zone, "server/select_zone") {
  json["ip"] = "127.0.0.1";
  json["port"] = Server::one().port();
  json["zone_id"] = std::atoi(field(fields, "bigzone").c_str());
  json["remark"] = "";
}
