#include "gallery/gallery.h"

#include "stage/layout.h"

namespace gallery {

using namespace stage;

std::map<std::string, Build>& pages() {
  static std::map<std::string, Build> all;
  return all;
}

namespace {

constexpr float title_height = 64;

class GalleryScene final : public Scene {
 public:
  explicit GalleryScene(std::string page) : page_(std::move(page)) {}

 private:
  void onEnter() override {
    turn_ = turned.add([this] { build(); });
    build();
  }
  void onExit() override { turned.remove(turn_); }

  void build() {
    clear();
    const Size all = view().size;
    auto ground = make<Panel>(Color{165, 211, 140, 255});
    ground->setSize(all);
    ground->setPosition(view().centre());
    add(ground);
    auto page = make<Node>();
    page->setSize({all.w, all.h - title_height});
    page->setPosition(all.w / 2, (all.h - title_height) / 2);
    add(page);
    const auto found = pages().find(page_);
    if (found != pages().end()) guarded("gallery", found->second, *page);
    std::string words = page_;
    words[0] = char(std::toupper(words[0]));
    auto title = make<Label>(words, 30.f, stage::color("#4d2a10"));
    title->setPosition(all.w / 2, all.h - title_height / 2);
    add(title, 1);
    auto hint = make<Label>("F2: turn 旋转", 18.f, stage::color("#4d2a10a0"));
    hint->setPosition(all.w - 130, all.h - title_height / 2);
    add(hint, 1);
    arrow(36, false);
    arrow(all.w - 36, true);
  }

  void arrow(float x, bool next) {
    auto button = make<Button>("#ui/arrow");
    button->setPosition(x, view().size.h - title_height / 2);
    if (!next) button->setScale(Point{-1, 1});
    onTap(*button, [this, next] {
      auto to = pages().find(page_);
      if (next) to = to == pages().end() || std::next(to) == pages().end() ? pages().begin() : std::next(to);
      else to = to == pages().begin() ? std::prev(pages().end()) : std::prev(to);
      open(to->first);
    });
    add(button, 1);
  }

  std::string page_;
  int turn_ = 0;
};

}  // namespace

void onTap(Node& node, std::function<void()> what) {
  node.onTouch([what = std::move(what), full = node.scale()](Node& self, const Touch& touch) {
    if (touch.phase == Touch::moved) return;
    const bool down = touch.phase == Touch::began;
    self.stop(1);
    self.run(scaleTo(full * (down ? 0.92f : 1), down ? 0.05f : 0.15f).ease(down ? Ease{} : backOut).tagged(1));
    if (auto* button = dynamic_cast<Button*>(&self)) button->setPressed(down);
    if (touch.phase == Touch::ended) what();
  });
}

void open(const std::string& page, Transition how) {
  enter(make<GalleryScene>(page.empty() ? pages().begin()->first : page), how);
}

}  // namespace gallery
