/*
 * Runs the life of a window. The constructor lays the mask and claims the group, ADD_TO_SCENE
 * shows the window or turns it away, and closing frees the group, slides the window out and
 * removes it. Each scene's Windows holds weak references, so it keeps no window alive. A player's
 * close comes from the mask or "btn_close" through shut, and by default ends in removePopSelf.
 * openModule makes windows from the registry by their path.
 */
#include "app/system/popup_layer.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <memory>

#include "app/app.h"
#include "app/config/config.h"
#include "app/config/lang.h"
#include "app/system/calm.h"
#include "app/system/log.h"
#include "app/system/panel.h"
#include "app/system/plist.h"
#include "app/system/upward.h"

using namespace stage;

namespace {

// What a scene knows of its windows.
struct Windows {
  std::map<int, Weak<PopupLayer>> holders;   // by group
  std::vector<Weak<PopupLayer>> layer_list;  // all that ADD_TO_SCENE brought
};

Ref<Panel> cover(Color color) {
  auto panel = make<Panel>(color);
  panel->setSize(view().size);
  panel->setPosition(view().centre());
  return panel;
}

// Looks at visible children of any depth; a button below a hidden node doesn't count.
bool hasButton(const Node& node) {
  return std::ranges::any_of(node.children(),
                             [](const auto& child) { return child->visible() && (dynamic_cast<const Button*>(child.get()) || hasButton(*child)); });
}

// A tap on the paper of a window that can be answered or closed does nothing. One that only tells something goes at any tap.
bool onPaper(const Node& node, Point at, bool asks) {
  const auto* paper = dynamic_cast<const Sprite*>(&node);
  const auto cross = node.find("btn_close");
  // A visible cross makes the node a frame by itself, the window picture only if the window has a
  // button.
  const bool frame = (cross && cross->visible()) || (paper && paper->picture() == "#ui/window" && asks);
  if (frame && Rect{0, 0, node.size().w, node.size().h}.holds(node.toLocal(at))) return true;
  return std::ranges::any_of(node.children(), [=](const auto& child) { return child->visible() && onPaper(*child, at, asks); });
}

std::string kindOf(const PopupLayer& window) {
  // The demangled name is allocated with malloc, hence std::free; it is null when demangling
  // fails.
  const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(typeid(window).name(), nullptr, nullptr, nullptr), std::free);
  const std::string_view whole = name ? name.get() : "a window";
  // Keeps what follows the last colon. Without one, rfind gives npos, and npos + 1 wraps to 0,
  // which keeps the whole name.
  return std::string(whole.substr(whole.rfind(':') + 1));
}

}  // namespace

PopupLayer::PopupLayer(Options options) : options_(std::move(options)), born_(now()) {
  setAnchor({0, 0});
  setSize(view().size);
  // Adding 0.5 before the cut to an integer rounds: 178.5 becomes 179. At the upper limit 255.5 is
  // still cut to 255.
  model_obj_ = cover({12, 24, 28, uint8_t(std::clamp(options_.opacity, 0.f, 255.f) + 0.5f)});
  model_obj_->setName("mask");
  model_obj_->onTouch([this](Node&, const Touch& touch) { onMaskClick(touch); });
  add(model_obj_, -100);
  ResetMakeDoubleMask(options_.close_double_mask);
  upward::sound("panel_open");
  // A group of 0 or less is neither claimed nor refused.
  if (options_.pop_layer <= 0 || !stage::running()) return;
  auto& holder = stage::running()->data<Windows>().holders[options_.pop_layer];
  // Refused only if the group's holder is still alive and another window of the group stands on
  // the scene. One that is sliding out still stands there but has given up its hold, so it doesn't
  // block the next.
  refused_ = holder && isPopNodeExit();
  if (!refused_) holder = Weak<PopupLayer>(this);
}

PopupLayer::PopupLayer(std::string_view layout, Options options) : PopupLayer(std::move(options)) {
  main_node = app.loadJson(this, layout);
  if (const auto picture = main_node->find("moment")) add(picture, -1);  // it fills the screen, and stays while the window slides: nobody sees its edges
}

void PopupLayer::ResetMakeDoubleMask(bool open) {
  onFingers(open ? std::function<bool(std::span<const Touch>)>{} : [](std::span<const Touch>) { return true; });
}

bool PopupLayer::isPopNodeExit() const {
  Scene* scene = app.getCurScene() ? app.getCurScene() : stage::running();
  const auto* windows = scene ? scene->hasData<Windows>() : nullptr;
  // The list may still name windows that are destroyed or have left the scene, so an entry counts
  // only if it is alive and has a parent.
  return windows && std::any_of(windows->layer_list.begin(), windows->layer_list.end(), [this](const auto& entry) {
           const PopupLayer* open = entry.get();
           return open && open != this && open->parent() && open->pop_layer() == pop_layer();
         });
}

bool PopupLayer::onWindow(Point at) const { return main_node && onPaper(*main_node, at, hasButton(*main_node)); }

void PopupLayer::onMaskClick(const Touch& touch) {
  upward::mapIgnoresTaps();
  if (onWindow(touch.at)) return;
  const double open = now() - born_;
  // With a time of 5, a window that isn't mask_closable can be closed this way from its fifth
  // second on; 0 switches that off.
  const bool closable = options_.mask_closable || (options_.time > 0 && open >= options_.time);
  if (!closable || open < 0.3 || touch.phase != Touch::ended || meantElse(mask(), touch.at)) return;
  tapped(mask());
  shut();
}

void PopupLayer::shut() {
  if (closing_ || !upward::isForceOver()) return;
  upward::sound("panel_close");
  // Calls a copy, because the function may remove this window and options_ with it while it still
  // runs.
  if (options_.onPopClose)
    std::function(options_.onPopClose)();
  else
    onPopClose();
}

void PopupLayer::removePopFlag() {
  if (std::exchange(closing_, true)) return;
  // Closed before it was added: marking it refused keeps ADD_TO_SCENE from showing it afterwards.
  refused_ |= !parent();
  const auto shield = cover({0, 0, 0, 0});
  shield->onTouch([](Node&, const Touch&) {});
  // An invisible cover above the window takes the touches, so no button can be pressed while it
  // slides out.
  add(shield, app.config.game.ZORDER_LEVEL.EXIT);
  if (!stage::running()) return;
  auto& holders = stage::running()->data<Windows>().holders;
  // A later window may have taken the group over; its hold must stay.
  if (const auto held = holders.find(pop_layer()); held != holders.end() && held->second.get() == this) holders.erase(held);
}

void PopupLayer::removePopSelf() {
  // Kept apart from closing_, because giveWay has already raised that flag when it comes here, and
  // the slide must still run.
  if (std::exchange(leaving_, true)) return;
  removePopFlag();
  hush();
  const auto leave = [this] {
    // remove() may destroy this window, so the way back is copied first and opened from the copy.
    const Back to = back;
    remove();
    to.open();
  };
  // With nothing to slide, or off the stage, it goes at once.
  if (!main_node || !onStage()) return leave();
  after(helper::action::panelComeOut(*main_node), leave);
}

// The order matters: the group must be free before next opens, or a next window of the same group
// would be refused.
void PopupLayer::giveWay(const Back& next) {
  removePopFlag();
  next.open();
  removePopSelf();
}

bool Back::open() const { return !path.empty() && openModule(path, args); }

void PopupLayer::askServer() {
  if (lost() && !drawsAnew()) afterLostLink([this] { removePopSelf(); });
}

void PopupLayer::attached() {
  hear();
  const auto cross = main_node ? main_node->seek("btn_close") : Ref<Node>{};
  // A cross that already has a handler from the window's own class keeps it.
  if (cross && !cross->hasTouch()) cross->onTouch(app.commClickHandler([this] { shut(); }));
}
void PopupLayer::detached() {
  hush();
  stage::after(1, helper::plist::windowGone);
}

PopupLayer& ADD_TO_SCENE(Ref<PopupLayer> layer) {
  PopupLayer& given = *layer;
  if (running() && !layer->refused()) {
    auto& list = running()->data<Windows>().layer_list;
    // Drops entries of destroyed windows, so the list doesn't grow with every window opened.
    std::erase_if(list, [](const auto& entry) { return !entry; });
    list.emplace_back(layer);
    if (app.getCurScene() && running() != app.getCurScene()) printft("{} will go with the scene that is leaving", kindOf(given));
    running()->add(layer, app.config.game.ZORDER_LEVEL.POP);
  } else {
    printft("{} stays closed: {}", kindOf(given), running() ? "another window of its group is open, or it has nothing to do" : "there is no scene");
    after(0, [layer] {});  // whoever opened it may still speak to it in this frame
  }
  return given;
}

bool openModule(std::string_view path, const Args& args) {
  const auto maker = Registry<PopupLayer>::all().find(path);
  if (maker == Registry<PopupLayer>::all().end()) {
    printft("there is no window {}", path);
    upward::toast(LANG("MODULE_NOT_OPEN"));
    return false;
  }
  // The group is checked in the window's constructor, so a window is made even when it is then
  // refused.
  return !ADD_TO_SCENE(maker->second(args)).refused();
}
