// Windows of several groups, and how buttons feel: to press, to hold, to ask.
#include "app/app.h"
#include "app/system/node_ext.h"
#include "app/system/popup_layer.h"
#include "gallery/gallery.h"

using namespace stage;
using gallery::say;

namespace {

// Opens sample windows with different options, and shows buttons that count while held or turn
// another one gray. A Sample loads its layout, ties its buttons and closes itself; its btn_more
// opens another Sample in pop layer 2 on top. The page's own buttons differ only in the options
// they pass to popUp and in the text.
class Sample final : public PopupLayer {
 public:
  explicit Sample(Options options, std::string_view text) : PopupLayer(std::move(options)) {
    main_node->child<Label>("txt_text")->setText(text);
    main_node->child("window/btn_close")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    main_node->child("btn_ok")->onTouch(app.commClickHandler([this] { removePopSelf(); }));
    main_node->child("btn_more")->onTouch(app.commClickHandler([] {
      popUp<Sample>(Options{.mask_closable = true, .pop_layer = 2}, say("不是同一组的，所以能叠在上面"));
    }));
  }

 private:
  // This runs before the body of the constructor, which needs main_node to be set already.
  Ref<Node> window_ = main_node = app.loadJson(this, "gallery/Sample");
};

}  // namespace

PAGE("windows", [](Node& page) {
  const auto layout = gallery::lay(page, "windows");
  // It refers to layout by reference, so it serves only while the page is built; the handlers must
  // not keep it.
  const auto on = [&](const char* name, std::function<void()> fn) { layout->child(name)->onTouch(app.commClickHandler(std::move(fn))); };
  on("btn_window", [] { popUp<Sample>(PopupLayer::Options{.mask_closable = true}, say("点旁边，它就关上")); });
  on("btn_notice", [] { popUp<Sample>(PopupLayer::Options{.opacity = 255, .time = 2}, say("点旁边也能关，不过先等两秒")); });
  on("btn_leave", [] { app.exitAlert(); });
  auto* count = layout->child<Label>("txt_count").get();
  // The count lives in the handler itself, which is why that is mutable. It starts at 0 with each
  // opening of the page.
  longTouch(*layout->child("btn_hold"), {.press = [count, n = 0]() mutable { count->setText(std::to_string(++n)); }});
  auto* target = layout->child("btn_target").get();
  target->onTouch(app.tintClickHandler([] {}));
  // Both values are read from the target at the time of the tap, so no flag is kept here.
  on("btn_gray", [target] { gray(*target, target->touchable(), !target->touchable()); });
});
