/*
 * Brings the application up, switches its scenes and handles the way out. create builds the one
 * ClientApp in static storage, and the global reference app may be used only after that. run
 * applies settings and registers listeners, startLogo starts reading pictures and shows the
 * partners' logos, and init loads the tables and enters the login scene. enterScene finds a
 * scene's maker by name in the registry and keeps only a weak reference to what it made. The back
 * key reaches exitAlert through onKey, once init has added it.
 */
#include "app/app.h"

#include <SDL2/SDL_keycode.h>

#include <algorithm>
#include <ctime>
#include <filesystem>
#include <new>

#include "app/component/rich_text.h"
#include "app/config/config.h"
#include "app/config/const.h"
#include "app/config/lang.h"
#include "app/csv/csv.h"
#include "app/net/pause.h"
#include "app/sdk/native.h"
#include "app/sdk/platform.h"
#include "app/sdk/script_error.h"
#include "app/sdk/sdk.h"
#include "app/sdk/turn.h"
#include "app/system/file.h"
#include "app/system/log.h"
#include "app/system/package.h"
#include "app/system/popup_layer.h"
#include "app/system/profile.h"
#include "app/system/upward.h"
#include "stage/large.h"
#include "stage/rig.h"
#include "stage/scene.h"
#include "stage/sound.h"

using namespace stage;

namespace {

// Never destroyed: scenes that go at the very end still take their listeners back.
union Room {
  // Being constexpr, it needs no code at start-up, and it makes only the char active, so no
  // ClientApp exists before create. The empty destructor leaves the application alone at exit.
  constexpr Room() : empty(0) {}
  ~Room() {}
  char empty;
  ClientApp app;
} room;

void onKey(int key) {
  if (key != SDLK_ESCAPE && key != SDLK_AC_BACK) return;
  // The SDK is asked first; the game's own box comes only if it answers false.
  if (!helper::sdk().addKeyPadEvent()) app.exitAlert();
}

// The last digits of the clock first, so that two starts in a row begin far apart.
uint64_t seed() {
  // A clock ending in 4567123 gives 3217654, and one second later 4217654.
  std::string digits = std::to_string(std::time(nullptr));
  std::reverse(digits.begin(), digits.end());
  return std::stoull(digits.substr(0, 7));
}

}  // namespace

ClientApp& app = room.app;

void ClientApp::create() {
  // Builds the object in place, before the starters run, so that app is valid for them. A second
  // call would build over the first object without destroying it.
  new (&room.app) ClientApp;
  for (const auto start : upward::starters()) start();
}

ClientApp::ClientApp() : config(*new Config), profile(*new Profile(helper::file::writablePath())), setFrame([](int w, int h) { fit(w, h); }) {
  onError = onScriptError;
  upward::richText = [](std::string_view text, float font, Size box, Color color) {
    return make<RichText>(text, RichLook{.font = font, .color = color, .width = box.w});
  };
}

// ---- Start-up ----

void ClientApp::run() {
  printft("client {} starts on {}, {:.0f} x {:.0f}", config.game.VERSION_APP, helper::platform::name(), view().size.w, view().size.h);
  const auto ships = std::filesystem::path(FULL_PATH("settings/keys.json")).parent_path().parent_path();
  // Two steps up from the key file: /game/res/settings/keys.json gives /game/res/. With a bridge
  // the path stays empty.
  profile.setResourcePath(helper::platform::bridge() ? "" : ships.string() + "/");  // a desktop's tools write what ships
  package::useAll();
  lang::load(config.game.USE_LANG);
  config.game.ANALYTICS_ON = helper::platform::getUseAnalytics();
  if (const std::string ending = helper::platform::getSoundFormat(); !ending.empty()) config.game.PLATFORM_SOUND_FORMAT[helper::platform::name()] = ending;
  sound::setTuneVolume(float(profile.getMusicVol() / 100));
  sound::setEffectVolume(float(profile.getSoundVol() / 100));
  watchTurns();
  active.add([](bool on) { on ? helper::sdk().onEnterForeground() : helper::sdk().onEnterBackground(); });
  helper::setSdkPlatform();
}

void ClientApp::startLogo() {
  printft("the adapter is ready");
  if (std::exchange(logo_started_, true)) return;
  readRigs();
  readAhead({"ui", "main", "login/sky", "login/more", "login/shine", LANG("LOGIN_TITLE").substr(1)});
  createPartnerLogo([this] { after(0.3, [this] { init(); }); });
}

void ClientApp::createPartnerLogo(std::function<void()> done) {
  auto logos = helper::platform::IsLandScape() ? config.game.PARTNER_LOGOS : config.game.PARTNER_LOGOS_SHU;
  // The list is a copy, so leaving out logos without a picture doesn't touch the settings. If none
  // is left, done is called at once.
  std::erase_if(logos, [](const auto& logo) { return !hasPicture(logo.PATH); });
  if (logos.empty()) return done();
  const auto cover = [](Color color) {
    auto layer = make<Panel>(color);
    layer->setSize(view().size);
    layer->setPosition(view().centre());
    return layer;
  };
  const auto all = cover(COLOR_PURE_WHITE);
  all->setName("partner_logo");
  addNotifyChild(all);
  float start = 0;
  for (const auto& logo : logos) {
    const auto page = cover(logo.COLOR);
    const auto picture = make<Sprite>(logo.PATH);
    picture->setName("partner_logo_pic");
    picture->setScale(0.5f);  // two pixels a point
    picture->setPosition(page->centre());
    page->add(picture);
    page->setOpacity(0);
    all->add(page);
    Action showing = wait(start).then(fadeIn(0.5f));
    // The last page only fades in and then calls done, so it still covers the screen while init
    // loads; init takes the whole cover away.
    if (&logo == &logos.back())
      page->run(std::move(showing).then(call(done)));
    else
      page->run(std::move(showing).then(wait(logo.TIME)).then(fadeOut(0.5f)).then(removeSelf()));
    // Half a second to fade in, TIME to stay, half a second to fade out: with a TIME of 2 the next
    // page starts 3 seconds later, when this one is gone.
    start += logo.TIME + 1;
  }
}

void ClientApp::init() {
  chance().seed(seed());
  csv::load();
  keys.add(onKey);
  startErrorUploader();
  loadCommonResources();
  native::tell("cpp_setDefaultFont", {const_::FONT_NAME, COLOR_STROKE.r, COLOR_STROKE.g, COLOR_STROKE.b, COLOR_STROKE.a});
  settle();
  after(0, [this] {  // in the step in which the scene comes: nothing black is seen between them
    if (const auto logo = getNotifyChild("partner_logo")) logo->remove();
  });
  if (cur_scene_name != "ExitScene") enterScene("LoginScene");  // the SDK may have failed meanwhile
}

// A series ends at its first gap.
void ClientApp::loadCommonResources() {
  loadSheet("ui");
  // With font0 and font1 there but no font2, font3 isn't tried; public then starts from 0 again.
  for (const std::string series : {"font", "public"})
    for (int digit = 0; digit <= 5; ++digit)
      if (!loadSheet(series + std::to_string(digit))) break;
}

// ---- Scenes ----

void ClientApp::enterScene(std::string_view name, const Args& args, SceneSwitch how) {
  const auto maker = Registry<GameScene>::all().find(name);
  // Thrown before anything is changed, so after an unknown name the present scene and its name
  // still stand.
  if (maker == Registry<GameScene>::all().end()) throw std::invalid_argument("there is no scene " + std::string(name));
  printft("enter {}", name);
  auto scene = maker->second(args);
  cur_scene_name = name;
  cur_scene = scene;
  upward::resetBubble();
  constexpr std::pair<std::string_view, Transition::Kind> kinds[] = {
      {"", Transition::cut}, {"crossFade", Transition::crossFade}, {"fade", Transition::fade}, {"shrinkGrow", Transition::shrinkGrow}};
  const auto kind = std::find_if(std::begin(kinds), std::end(kinds), [&](const auto& k) { return k.first == how.transition; });
  if (kind == std::end(kinds)) printft("there is no transition {}", how.transition);
  enter(scene, {kind == std::end(kinds) ? Transition::cut : kind->second, how.time, how.more});
  static int arrival;
  cancel(arrival);
  // The pause ends when the new scene is the running one, or when it is gone already, which the
  // weak cur_scene shows. Another enterScene meanwhile cancels this poll and starts its own.
  // arrival goes back to 0 so that a finished poll isn't cancelled again later.
  arrival = poll([this, pause = net::pause()] {
    if (cur_scene && running() != cur_scene.get()) return;
    cancel(std::exchange(arrival, 0));
    net::resume(pause);
  });
}

void ClientApp::addNotifyChild(Ref<Node> node, int z) { overlay().add(std::move(node), z); }
Ref<Node> ClientApp::getNotifyChild(std::string_view name) const { return overlay().find(name); }

// ---- The way out ----

void ClientApp::exitGame() { helper::sdk().exitGame(); }

void ClientApp::restart() {
  printft("the client starts anew");
  native::tell("cpp_cleanUpRes");
  restarts = true;
  quit();
}

void ClientApp::exitAlert() {
  constexpr const char* name = "_exit_query_box_";
  // A second press of the key finds the box by its name and opens no other.
  if (!running() || running()->find(name)) return;
  auto& box = upward::ask({.title = LANG("GAME_EXIT"),
                           .text = LANG("GAME_EXIT_CONTENT"),
                           .first = {LANG("CANCEL")},
                           .second = {LANG("OK"), [this] { exitGame(); }},
                           .figure = "exit2",
                           .group = pop_group::exit});
  box.setName(name);
  if (box.parent()) box.setZ(config.game.ZORDER_LEVEL.EXIT);
}

void SCREEN_LOCK(bool lock) {
  using namespace helper::platform;
  // Until that guide has ended, locking and unlocking both do nothing. After it, a lock fixes the
  // layout the game uses, lying or standing, and an unlock allows any.
  if (upward::isGuideEndById(app.config.game.FORCE_END_ID)) setOrientation(!lock ? any : IsLandScape() ? lying : standing);
}
