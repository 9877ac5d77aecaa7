/*
 * Covers the screen during slow work in two separate ways. The curtain hangs among the app's
 * notify children, found by its name, and is faded out by whoever ends the jump. A loading screen
 * is made by name from the registry, hangs in the running scene, and is reached by later
 * operations through one weak pointer to the newest.
 */
#include "app/system/loading.h"

#include <algorithm>

#include "app/app.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/system/log.h"
#include "app/system/upward.h"
#include "stage/canvas.h"
#include "stage/one_of.h"
#include "stage/scene.h"

using namespace stage;
using nlohmann::json;

namespace {

constexpr const char* curtain = "scene_toggle_loading";

// The picture holds twelve of equal width: ".", "/" and the digits.
Frame glyph(char letter) {
  Frame all = picture("ui/atlas/loading_num.png");
  all.size.w /= 12;
  all.uv.w /= 12;
  // Counted from '.', which is 0: '/' is 1, '0' is 2 and '9' is 11. The width must be divided
  // first, as it is the step.
  all.uv.x += all.uv.w * float(letter - '.');
  return all;
}

}  // namespace

std::optional<std::string> getGameTip() {
  std::vector<int> known;
  // Gaps in the numbering do no harm, as only the numbers that have a text are drawn from.
  for (int n = 1; n <= 100; ++n)
    if (lang::has("LOADING_TIPS" + std::to_string(n))) known.push_back(n);
  if (known.empty()) return {};
  return "<rb>Tip: " + LANG("LOADING_TIPS", oneOf(known));
}

void CppSceneToggle() {
  std::vector<std::string> pictures;
  // Zero stands for "loading.jpg" without a number; pictures that don't exist are passed over.
  for (int n = 0; n <= 10; ++n)
    if (std::string name = "ui/asset/loading" + (n ? std::to_string(n) : "") + ".jpg"; hasPicture(name)) pictures.push_back(std::move(name));
  if (pictures.empty() || app.getNotifyChild(curtain)) return;
  auto all = make<Panel>(COLOR_BLACK);
  all->setName(curtain);
  all->setSize(view().size);
  all->setPosition(view().centre());
  auto picture = make<Sprite>(oneOf(pictures));
  picture->setScale(view().size.h / picture->size().h);
  picture->setPosition(all->centre());
  all->add(picture);
  constexpr float rim = 28;
  const float half = all->centre().x - rim;
  for (int n = -1; n <= 1; ++n) {
    auto slash = make<Sprite>(glyph('/'));
    const float wide = slash->size().w;
    // Three slashes side by side, 415 right of the middle or less, so that the last one ends at
    // the rim. In a view 640 wide half is 292; slashes 20 wide centre on 262, and the last reaches
    // 262 + 20 + 10 = 292.
    slash->setPosition(all->centre() + Point{std::min(415.f, half - 1.5f * wide) + wide * float(n), -269});
    all->add(slash);
  }
  if (const auto text = getGameTip()) {
    constexpr float left = 130;
    // The tip sits 130 left of the middle, which leaves half - 130 to either side: 964 in all for
    // a view 1280 wide. Only a longer one is built again with line breaks.
    const float most = 2 * (half - left);
    auto tip = upward::richText(*text, 22, {}, COLOR_WHITE);
    if (tip->size().w > most) tip = upward::richText(*text, 22, {most, 0}, COLOR_WHITE);
    tip->setPosition(all->centre() - Point{left, 271});
    all->add(tip);
  }
  app.addNotifyChild(all);
}

void CppRemoveToggleLoading(double seconds) {
  if (const auto all = app.getNotifyChild(curtain)) all->run(fadeOut(float(seconds)).then(removeSelf()));
}

void CppGotoScene(const std::string& scene) {
  printft("goto scene: {}", scene);
  app.loadCommonResources();
  CppRemoveToggleLoading();
  app.enterScene(scene, {}, {"fade"});
}

void CppLoading(std::string_view operation, const json& value, const std::string& title, const std::string& desc, const std::string& info) {
  // Weak, so a screen that has gone with its scene isn't kept alive.
  static Weak<LoadingLayer> last;
  if (!running()) return;
  if (operation == "create") {
    const std::string name = value.is_object() ? value.value("title", "") : value.get<std::string>();
    const auto maker = Registry<LoadingLayer>::all().find(name);
    // An unknown name leaves the screen before it standing.
    if (maker == Registry<LoadingLayer>::all().end()) return printft("there is no loading screen {}", name);
    if (const auto before = last.lock(); before && before->parent()) before->remove();
    const auto layer = maker->second({value.is_object() ? value.value("tip_string", "") : std::string()});
    layer->setName("_cpp_loading_" + std::to_string(deviceTime()));
    layer->title = title;
    layer->desc = desc;
    layer->info = info;
    running()->add(layer, app.config.game.ZORDER_LEVEL.POP);
    last = layer;
    return;
  }
  const auto layer = last.lock();
  // A screen left in another scene, or already removed, hears nothing more.
  if (!layer || layer->parent() != running()) return;
  if (operation == "tip")
    layer->setTipString(value.get<std::string>());
  else if (operation == "percent")
    layer->setPercent(value.is_string() ? std::atof(value.get<std::string>().c_str()) : value.get<double>());
  else if (operation == "remove")
    layer->remove();
  else
    printft("a loading screen can't {}", operation);
}
