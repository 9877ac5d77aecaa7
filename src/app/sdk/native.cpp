/*
 * Carries calls by name between the client and a phone's native layer. Outward, tell() hands a
 * function and its arguments to the bridge. Inward, call() looks the name up in two tables:
 * functions, which return a value, and orders, which only act and are answered with null. The
 * small converters between them turn loosely typed JSON into the texts and numbers that the client
 * wants.
 */
#include "app/sdk/native.h"

#include <cctype>

#include "app/app.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/net/message.h"
#include "app/net/player_field.h"
#include "app/sdk/platform.h"
#include "app/sdk/sdk.h"
#include "app/sdk/voice.h"
#include "app/system/loading.h"
#include "app/system/log.h"
#include "app/system/upward.h"
#include "stage/loop.h"

using nlohmann::json;

bool native::tell(std::string_view function, const json& args) {
  auto* phone = helper::platform::bridge();
  // Whether the method exists is what counts, not what it says: an empty answer is still true, and
  // false means no phone or no such method.
  return phone && phone->call("native", function, args, {});
}

void native::reportLogin(std::string_view id) {
  if (app.config.game.ANALYTICS_ON) helper::platform::android("analytics", "accountLogin", {id});
  // The native layer gets one argument, a text that itself contains JSON, with the id as both name
  // and uid.
  tell("SDKNativeRegister_cpLogin", {json{{"nickname", id}, {"uid", id}}.dump()});
}

namespace {

// The words between bars are text keys; the native layer learns which button was pressed.
void alert(const std::string& text, std::string words) {
  // The words "yes|no" become the keys YES and NO, whose buttons report 1 and 2. There is room for
  // two; a third word is ignored, and with no words both choices stay as the box has them.
  upward::Box box{.title = text};
  for (char& c : words) c = char(std::toupper(uint8_t(c)));
  int number = 0;
  for (upward::Choice* choice : {&box.first, &box.second}) {
    if (words.empty()) break;
    const auto bar = words.find('|');
    *choice = {LANG(words.substr(0, bar)), [button = ++number] { native::tell("cpp_AlertCallback", {button}); }};
    // Without a bar the word was the last one, and the empty rest ends the loop.
    words = bar == words.npos ? "" : words.substr(bar + 1);
  }
  upward::ask(box);
}

// A string is taken out as it is, since dump() would put quotes around it; null becomes "".
std::string textOf(const json& value) { return value.is_string() ? value.get<std::string>() : value.is_null() ? "" : value.dump(); }
// Lenient with what comes in: 12 and "12" both give 12, while null and a text without leading
// digits give 0.
int64_t numberOf(const json& value) { return value.is_number() ? value.get<int64_t>() : std::atoll(textOf(value).c_str()); }
double realOf(const json& value, double otherwise) { return value.is_number() ? value.get<double>() : otherwise; }

// A field as it is, 0 for none; or as text, if the second word says so.
json field(const google::protobuf::Message* record, const json& path, const json& as_text) {
  // Only a true boolean asks for text. An argument left out arrives as null and takes the typed
  // way below.
  if (as_text == true) return fieldOf(record, textOf(path));
  // Without a record the value is empty, matches none of the types and ends as 0.
  const auto value = record ? message::read(*record, textOf(path)) : message::Value();
  if (const auto* text = std::get_if<std::string>(&value)) return *text;
  if (const auto* real = std::get_if<double>(&value)) return *real;
  const auto* whole = std::get_if<int64_t>(&value);
  return whole ? *whole : 0;
}

using Arguments = const std::vector<json>&;
// The entries index their arguments without a check, relying on call() to supply five. They are
// plain function pointers, so a lambda here can't capture anything.
const std::map<std::string_view, json (*)(Arguments)> functions = {
    {"CppCsvRowColCount", [](auto& a) -> json { return csv::getRowColCount(textOf(a[0])); }},
    {"CppCsvData", [](auto& a) -> json { return csv::getCell(textOf(a[0]), int(numberOf(a[1])), int(numberOf(a[2]))); }},
    {"CppPlayerInfo", [](auto& a) -> json { return field(upward::playerInfo(), a[0], a[1]); }},
    {"CppPlayerFlag", [](auto& a) -> json { return field(upward::playerFlag(), a[0], a[1]); }},
    {"CppItemNum", [](auto& a) -> json { return upward::itemNum(numberOf(a[0])); }},
    {"CppGetLang", [](auto& a) -> json { return lang::has(textOf(a[0])) ? LANG(textOf(a[0])) : ""; }},
    {"CppGetUseAnalyticsStatus", [](auto&) -> json { return app.config.game.ANALYTICS_ON; }},
    {"CppGetSoundFormat",
     [](auto&) -> json {
       // The config may name a format for each platform; one that it leaves out gets ".mp3".
       const auto& formats = app.config.game.PLATFORM_SOUND_FORMAT;
       const auto own = formats.find(helper::platform::name());
       return own == formats.end() ? ".mp3" : own->second;
     }},
    {"CppCheckGuideIsComplete", [](auto& a) -> json { return upward::isGuideEndById(int(numberOf(a[0]))); }},
    {"CppIsPlayingRecord", [](auto&) -> json { return CppIsPlayingRecord(); }},
};
// A new order belongs here, under a name that functions doesn't have: call() would run the order
// and not the function.
const std::map<std::string_view, void (*)(Arguments)> orders = {
    {"CppSendGuideStatus", [](auto& a) { upward::sendGuide(int(numberOf(a[0])), int(numberOf(a[1]))); }},
    {"CppSceneToggle", [](auto&) { CppSceneToggle(); }},
    {"CppRemoveToggleLoading", [](auto& a) { CppRemoveToggleLoading(realOf(a[0], 0.6)); }},
    {"CppGotoMain", [](auto&) { CppGotoScene("MainScene"); }},
    {"CppGotoScene", [](auto& a) { CppGotoScene(textOf(a[0])); }},
    {"CppGotoPass", [](auto&) { CppGotoScene("PassScene"); }},
    {"CppLoading", [](auto& a) { CppLoading(textOf(a[0]), a[1], textOf(a[2]), textOf(a[3]), textOf(a[4])); }},
    {"CppPopMsg", [](auto& a) { upward::toast(textOf(a[0])); }},
    {"CppAlert", [](auto& a) { alert(textOf(a[0]), textOf(a[1])); }},
    {"CppClearPop", [](auto&) { upward::clearPop(); }},
    {"CppStopRecord", [](auto& a) { CppStopRecord(realOf(a[0], 0), textOf(a[1])); }},
    {"CppFinishUploadRecord", [](auto& a) { CppFinishUploadRecord(textOf(a[0])); }},
    {"CppFinishPlayRecord", [](auto& a) { CppFinishPlayRecord(textOf(a[0])); }},
    {"SDKNativeCallback", [](auto& a) { helper::callSdk(textOf(a[0]), a[1]); }},
    {"AndroidScreenCallBack", [](auto& a) { helper::AndroidCallbackHelper::AndroidScreenCallBack(textOf(a[0])); }},
};

}  // namespace

json native::call(std::string_view name, const json& args) {
  const auto function = functions.find(name);
  const auto order = orders.find(name);
  if (function == functions.end() && order == orders.end()) {
    printft("the native layer asks for {}, which there isn't", name);
    return {};
  }
  // Filled up with nulls and cut after the fifth, so CppGotoScene called with no arguments reads a
  // null and not past the end.
  std::vector<json> five(5);
  for (size_t i = 0; i < std::min(args.size(), five.size()); ++i) five[i] = args[i];
  // Declared outside the guarded block, so the answer is still null for an order, or for a
  // function that doesn't get to its end.
  json answer;
  stage::guarded("native call", [&] {
    if (order == orders.end())
      answer = function->second(five);
    else
      order->second(five);
  });
  return answer;
}
