/*
 * Joins the client and a phone's native layer in both directions: native::call finds a name in one
 * table and runs its function, while native::tell sends a name and its arguments out through the
 * platform's bridge, if there is one. The table leads to the curtain over a change of scene, the
 * loading screen with a bar, voice messages, alerts and game data. Voice messages share one record
 * of plain pointers, which the CppSet functions fill and the callbacks of the native layer then
 * use.
 */
#include "app/system/native.h"

#include <cctype>

#include "app/app.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/helper/platform.h"
#include "app/sdk/sdk.h"
#include "app/system/log.h"
#include "app/system/player_field.h"
#include "app/system/popup_layer.h"
#include "app/system/upward.h"
#include "stage/scene.h"
#include "stage/sound.h"

using namespace stage;
using nlohmann::json;

void native::tell(std::string_view function, const json& args) {
  if (auto* phone = helper::platform::bridge()) phone->call("native", function, args, {});
}

// The only argument is an object written out as text, with the id under both keys: 7 goes out as
// {"nickname":"7","uid":"7"}.
void native::reportLogin(std::string_view id) { tell("SDKNativeRegister_cpLogin", {json{{"nickname", id}, {"uid", id}}.dump()}); }

// ---- The loading picture, which hides a jump from scene to scene ----

namespace {

constexpr const char* curtain = "scene_toggle_loading";

void drawCurtain() {
  std::vector<std::string> pictures;
  // The first name has no number: loading.jpg, then loading1.jpg up to loading10.jpg. Gaps don't
  // matter, as only pictures that exist join the draw.
  for (int n = 0; n <= 10; ++n)
    if (std::string name = "ui/asset/loading" + (n ? std::to_string(n) : "") + ".jpg"; hasPicture(name)) pictures.push_back(std::move(name));
  // The name marks the one curtain there may be, so asking again while it hangs changes nothing.
  // Without a picture none is hung.
  if (pictures.empty() || app.getNotifyChild(curtain)) return;
  auto all = make<Panel>(COLOR_BLACK);
  all->setName(curtain);
  all->setSize(view().size);
  all->setPosition(view().centre());
  auto picture = make<Sprite>(pictures[size_t(random(0, int(pictures.size()) - 1))]);
  // Fitted by height alone: in a view 640 high a picture of 1280 is halved. Where it is narrower
  // than the view, the black panel shows at the sides.
  picture->setScale(view().size.h / picture->size().h);
  picture->setPosition(all->centre());
  all->add(picture);
  // Collects the numbers that have a text, so the draw can't hit a missing one even if the keys
  // have gaps.
  std::vector<int> tips;
  for (int n = 1; n <= 100; ++n)
    if (lang::has("LOADING_TIPS" + std::to_string(n))) tips.push_back(n);
  if (!tips.empty()) {
    auto tip = upward::richText("<rb>Tip: " + LANG("LOADING_TIPS", tips[size_t(random(0, int(tips.size()) - 1))]), 22, {}, COLOR_WHITE);
    tip->setPosition(all->centre().x - (view().lying() ? 130 : 0), view().lying() ? 49 : 70);
    all->add(tip);
  }
  for (int n = 0; n < 3; ++n) {                  // something goes on
    auto coin = make<Sprite>("#ui/coin");
    coin->setScale(0.5f);
    coin->setPosition(all->centre().x + (view().lying() ? 360 : -35) + 35 * float(n), view().lying() ? 51 : 120);
    // The first wait stands outside the endless part, so the coins stay 0.15 s apart for good. A
    // round takes 0.9 s: 0.4 s of jump and 0.5 s of rest.
    coin->run(wait(0.15f * float(n)).then(jumpBy({}, 18, 1, 0.4f).then(wait(0.5f)).forever()));
    all->add(coin);
  }
  app.addNotifyChild(all);
}

// Removal comes after the fade in the same action, so nobody has to come back for it. Without a
// curtain nothing happens.
void raiseCurtain(double seconds) {
  if (const auto all = app.getNotifyChild(curtain)) all->run(fadeOut(float(seconds)).then(removeSelf()));
}

json jump(const std::string& scene) {
  printft("goto scene: {}", scene);
  app.loadCommonResources();
  raiseCurtain(0.6);
  app.enterScene(scene, {}, {"fade", 0.3f, COLOR_BLACK});
  return {};
}

}  // namespace

// ---- The loading screen with a bar ----

void CppLoading(std::string_view operation, const json& value, const std::string& title, const std::string& desc, const std::string& info) {
  static Weak<LoadingLayer> last;                // two made in one second have one name, so the name alone won't do
  if (!running()) return;
  if (operation == "create") {
    // A value that is neither an object nor a text, such as null, makes get() throw here;
    // native::call runs this under guarded().
    const std::string name = value.is_object() ? value.value("title", "") : value.get<std::string>();
    const auto maker = Registry<LoadingLayer>::all().find(name);
    if (maker == Registry<LoadingLayer>::all().end()) return printft("there is no loading screen {}", name);
    const auto layer = maker->second({value.is_object() ? value.value("tip_string", "") : std::string()});
    layer->setName("_cpp_loading_" + std::to_string(deviceTime()));
    layer->title = title, layer->desc = desc, layer->info = info;
    running()->add(layer, app.config.game.ZORDER_LEVEL.POP);
    last = layer;
    return;
  }
  const auto layer = last.lock();
  // The other operations reach only the screen made last, and only while it hangs in the running
  // scene. After a change of scene they are dropped without a word.
  if (!layer || layer->parent() != running()) return;
  // A percentage may come as a number or as text: "42.5" counts as 42.5, and text that doesn't
  // start with a number as 0.
  if (operation == "tip") layer->setTipString(value.get<std::string>());
  else if (operation == "percent") layer->setPercent(value.is_string() ? std::atof(value.get<std::string>().c_str()) : value.get<double>());
  else if (operation == "remove") layer->remove();
  else printft("a loading screen can't {}", operation);
}

// ---- Voice messages ----

namespace {

// Nothing here is owned. Whoever is set must take itself out before it goes: a scene by setting
// null, an item through CppSetChatNode with `clear`.
struct {
  VoiceScene* scene = nullptr;
  VoiceItem *now = nullptr, *next = nullptr;
  bool playing = false;
  double seconds = 0;                            // of the last recording
} voice;

void stopRecord(double seconds, const std::string& path) {
  // Kept because the upload answers later with nothing but the address; CppFinishUploadRecord then
  // passes both to sendVoice.
  voice.seconds = seconds;
  printft("stop record: {} {}", seconds, path);
  native::tell("SDKNativeRegister_upLoadFile", {path});
  if (voice.scene) voice.scene->removeTeXiao();
}

void finishPlay(const std::string& url) {
  printft("finish player record: {}", url);
  voice.playing = false;
  if (voice.now) voice.now->stopPlayEffect();
  // Taken out of the record before it is played, so that playVoice() may already name another one
  // to follow. If the next has the same address as the one that ended, it isn't started again; the
  // native layer is told to stop instead. With none waiting, the pause of the other sound ends.
  VoiceItem* next = std::exchange(voice.next, nullptr);
  if (!next) sound::pause(false);
  else if (next->url() == url) native::tell("SDKNativeRegister_stopPlay");
  else next->playVoice();
}

}  // namespace

void CppSetChatScene(VoiceScene* scene) { voice.scene = scene; }
void CppSetChatNode(VoiceItem* item, bool clear) {
  if (!clear) {
    voice.now = item;
    voice.playing = true;
    return;
  }
  // The item may be playing, waiting or both, so both places are looked at. `playing` stays as it
  // is until finishPlay resets it.
  if (voice.now == item) voice.now = nullptr;
  if (voice.next == item) voice.next = nullptr;
}
void CppSetNextVoice(VoiceItem* item) { voice.next = item; }
bool CppIsPlayingRecord() { return voice.playing; }

// ---- By name ----

namespace {

// The words between bars are text keys; the native layer learns which button was pressed.
json alert(const std::string& text, std::string words) {
  upward::Box box{.title = text};
  // Keys are looked up in capitals. The cast matters: toupper is undefined for a negative char,
  // which bytes beyond ASCII can be.
  for (char& c : words) c = char(std::toupper(uint8_t(c)));
  int number = 0;
  // "ok|cancel" gives the first button the text of OK and the number 1, the second that of CANCEL
  // and the number 2. Each lambda takes its number when it is made, not when it is pressed. Words
  // after a second bar are ignored, and without words the box keeps its own choices.
  for (upward::Choice* choice : {&box.first, &box.second}) {
    if (words.empty()) break;
    const auto bar = words.find('|');
    *choice = {LANG(words.substr(0, bar)), [button = ++number] { native::tell("cpp_AlertCallback", {button}); }};
    words = bar == words.npos ? "" : words.substr(bar + 1);
  }
  upward::ask(box);
  return {};
}

// Text comes without quotes, null as "", and all else as it is written in JSON: 12 becomes "12".
std::string textOf(const json& value) { return value.is_string() ? value.get<std::string>() : value.is_null() ? "" : value.dump(); }
// A fraction loses its end, so 2.7 gives 2. Text is read up to its first odd character; null or
// text without a number gives 0.
int64_t numberOf(const json& value) { return value.is_number() ? value.get<int64_t>() : std::atoll(textOf(value).c_str()); }

// A field as a number, or as text if the second word says so.
json field(const google::protobuf::Message* record, const json& path, const json& as_text) {
  std::string value = fieldOf(record, textOf(path));
  // Only the boolean true asks for text; a 1 or a missing word doesn't.
  if (as_text == true) return value;
  // Parsing without exceptions marks what isn't JSON as discarded, which is neither number nor
  // boolean. So "17" becomes 17, "true" becomes true, "Anna" stays text, and an empty field counts
  // as 0.
  const json number = json::parse(value, nullptr, false);
  return value.empty() ? json(0) : number.is_number() || number.is_boolean() ? number : json(value);
}

// A function may read a[0] to a[4] unasked, since call() always hands over five values. Those with
// nothing to tell answer null, by way of the comma before json().
const std::map<std::string_view, json (*)(const std::vector<json>&)> functions = {
    {"CppCsvRowColCount", [](auto& a) -> json { return csv::getRowColCount(textOf(a[0])); }},
    {"CppCsvData", [](auto& a) -> json { return csv::getCell(textOf(a[0]), int(numberOf(a[1])), int(numberOf(a[2]))); }},
    {"CppPlayerInfo", [](auto& a) -> json { return field(upward::playerInfo(), a[0], a[1]); }},
    {"CppPlayerFlag", [](auto& a) -> json { return field(upward::playerFlag(), a[0], a[1]); }},
    {"CppItemNum", [](auto& a) -> json { return upward::itemNum(numberOf(a[0])); }},
    {"CppGetLang", [](auto& a) -> json { return lang::has(textOf(a[0])) ? LANG(textOf(a[0])) : ""; }},
    {"CppGetUseAnalyticsStatus", [](auto&) -> json { return app.config.game.ANALYTICS_ON; }},
    {"CppGetSoundFormat", [](auto&) -> json {
       const auto& formats = app.config.game.PLATFORM_SOUND_FORMAT;
       const auto own = formats.find(helper::platform::name());
       return own == formats.end() ? ".mp3" : own->second;
     }},
    {"CppCheckGuideIsComplete", [](auto& a) -> json { return upward::isGuideEndById(int(numberOf(a[0]))); }},
    {"CppSendGuideStatus", [](auto& a) -> json { return upward::sendGuide(int(numberOf(a[0])), int(numberOf(a[1]))), json(); }},
    {"CppSceneToggle", [](auto&) -> json { return drawCurtain(), json(); }},
    {"CppRemoveToggleLoading", [](auto& a) -> json { return raiseCurtain(a[0].is_number() ? a[0].template get<double>() : 0.6), json(); }},
    {"CppGotoMain", [](auto&) { return jump("MainScene"); }},
    {"CppGotoScene", [](auto& a) { return jump(textOf(a[0])); }},
    {"CppLoading", [](auto& a) -> json { return CppLoading(textOf(a[0]), a[1], textOf(a[2]), textOf(a[3]), textOf(a[4])), json(); }},
    {"CppPopMsg", [](auto& a) -> json { return upward::toast(textOf(a[0])), json(); }},
    {"CppAlert", [](auto& a) { return alert(textOf(a[0]), textOf(a[1])); }},
    {"CppClearPop", [](auto&) -> json { return upward::clearPop(), json(); }},
    {"CppStopRecord", [](auto& a) -> json { return stopRecord(a[0].is_number() ? a[0].template get<double>() : 0, textOf(a[1])), json(); }},
    {"CppFinishUploadRecord", [](auto& a) -> json {
       printft("upload record: {}", textOf(a[0]));
       if (voice.scene) voice.scene->sendVoice(voice.seconds, textOf(a[0]));
       return {};
     }},
    {"CppIsPlayingRecord", [](auto&) -> json { return CppIsPlayingRecord(); }},
    {"CppFinishPlayRecord", [](auto& a) -> json { return finishPlay(textOf(a[0])), json(); }},
    {"SDKNativeCallback", [](auto& a) -> json { return helper::callSdk(textOf(a[0]), a[1]), json(); }},
    {"AndroidScreenCallBack", [](auto& a) -> json { return helper::AndroidCallbackHelper::AndroidScreenCallBack(textOf(a[0])), json(); }},
};

}  // namespace

json native::call(std::string_view name, const json& args) {
  const auto function = functions.find(name);
  if (function == functions.end()) {
    printft("the native layer asks for {}, which there isn't", name);
    return {};
  }
  // Missing arguments become null and those after the fifth are dropped: ["a"] arrives as "a" and
  // four nulls. A function with a sixth needs a larger number here.
  std::vector<json> five(5);
  for (size_t i = 0; i < std::min(args.size(), five.size()); ++i) five[i] = args[i];
  // Stands outside the guarded part, so there is still a null to return if the function ends
  // before it has answered.
  json answer;
  guarded("native call", [&] { answer = function->second(five); });
  return answer;
}
