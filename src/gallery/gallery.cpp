/*
 * Collects the pages that register themselves and shows one at a time as a scene, under a title
 * with buttons to the page before, the next and the first. A scene knows its page only by name: it
 * looks the builder up, runs it on a fresh node and lays the frame over the result. Each step to
 * another page enters a new scene, while a turn of the view rebuilds the present one, so what a
 * page keeps in its nodes lasts for neither. The remaining functions are what the pages themselves
 * use to load layouts, translate texts and hear taps.
 */
#include "gallery/gallery.h"

#include <algorithm>

#include "app/config/lang.h"
#include "app/system/node_ext.h"
#include "app/system/upward.h"
#include "gallery/contents.h"
#include "stage/layout.h"

namespace gallery {

using namespace stage;

// The map lives inside the function so that it exists as soon as the first static Page asks for
// it, in whatever order the files are initialised.
std::map<std::string, Build, std::less<>>& pages() {
  static std::map<std::string, Build, std::less<>> all;
  return all;
}

// The welcome page first, then the contents in their own order, then registered pages the contents
// lack, by name, since the map is sorted. A page can therefore be reached before it has an entry
// there.
std::vector<std::string> order() {
  std::vector<std::string> all{"welcome"};
  for (const Entry& entry : contents) all.emplace_back(entry.page);
  for (const auto& [name, build] : pages())
    if (std::ranges::find(all, name) == all.end()) all.push_back(name);
  return all;
}

namespace {

constexpr float title_height = 64;

// A page without an entry in the contents shows its bare name.
std::string titleOf(std::string_view page) {
  if (page == "welcome") return say("欢迎光临");
  const auto found = std::ranges::find(contents, page, &Entry::page);
  return found == std::end(contents) ? std::string(page) : say(found->title);
}

// Small things that drift by behind everything.
Ref<Node> ground() {
  constexpr float step = 150;
  constexpr const char* icons[] = {"#ui/pad", "#ui/star", "#ui/stick", "#ui/heart"};
  const auto sky = make<Panel>(Color{165, 211, 140, 255});
  sky->setSize(view().size);
  sky->setPosition(view().centre());
  const auto all = make<Node>();
  // Six more each way than the view holds, because the whole pattern starts four steps off and
  // slides: a view 900 wide gets 12 columns.
  const int columns = int(view().size.w / step) + 6, rows = int(view().size.h / step) + 6;
  for (int column = 0; column < columns; ++column)
    for (int row = 0; row < rows; ++row) {
      // The icons repeat after four columns and after two rows, the half-step offset after two
      // columns. So a shift of four steps both ways lays the pattern exactly on itself. A change
      // here has to keep that, or the drift will jerk.
      const auto icon = make<Sprite>(icons[size_t(column + row * 2) % 4]);
      icon->setPosition(float(column) * step, (float(row) + (column % 2 ? 0.5f : 0)) * step);
      icon->setScale(0.9f);
      icon->setRotation(-15);
      icon->setOpacity(26);
      all->add(icon);
    }
  const Point home{-4 * step, -4 * step};  // where the pattern repeats
  all->setPosition(home);
  all->run(moveTo({0, 0}, 60).then(moveTo(home, 0)).forever());
  sky->add(all);
  return sky;
}

class GalleryScene final : public Scene {
 public:
  explicit GalleryScene(std::string page) : page_(std::move(page)) {}

 private:
  void onEnter() override {
    upward::clearPop();
    build();
  }

  // Runs on entering and again at each turn of the view. It clears everything first and measures
  // the view anew.
  void build() {
    clear();
    watch(*this, turned, [this] { build(); });
    add(ground());
    auto page = make<Node>();
    // The page is shorter than the view by the title and sits at the bottom, which leaves the
    // strip above it free for the frame.
    page->setSize({view().size.w, view().size.h - title_height});
    page->setPosition(page->centre());
    add(page);
    // A name without a builder is no error: the frame still appears, around an empty page.
    if (const auto found = pages().find(page_); found != pages().end()) guarded("gallery", found->second, *page);

    const auto frame = lay(*this, "frame");
    frame->setZ(1);
    frame->child<Label>("txt_title")->setText(titleOf(page_));
    const auto lead = [&](const char* button, int by) {
      onTap(*frame->child(button), [this, by] {
        const auto all = order();
        const auto here = size_t(std::ranges::find(all, page_) - all.begin());
        // The size is added before the step so that -1 wraps round: with ten pages, from 0 back
        // gives (0 + 10 - 1) % 10 = 9. A step of 0 stands for the first page.
        open(by ? all[(here + all.size() + size_t(by)) % all.size()] : all[0]);
      });
    };
    lead("btn_back", -1);
    lead("btn_on", 1);
    lead("btn_home", 0);
    frame->child("btn_home")->setVisible(page_ != "welcome");
  }

  std::string page_;
};

}  // namespace

Ref<Node> lay(Node& page, std::string_view layout) {
  const auto made = loadLayout("gallery/" + std::string(layout), page);
  translate(*made);
  return made;
}

std::string say(std::string_view text) { return std::string(lang::translated(text)); }

// The full scale is taken once, when the handler is set. Taken at each press, it could catch the
// node half shrunk, and quick taps would make it smaller and smaller. So set a node's scale before
// calling this.
void onTap(Node& node, std::function<void()> what) {
  node.onTouch([what = std::move(what), full = node.scale()](Node& self, const Touch& touch) {
    if (touch.phase == Touch::moved) return;
    const bool down = touch.phase == Touch::began;
    // Only the movement tagged 1 is stopped, so others running on the node go on.
    self.stop(1);
    self.run(scaleTo(full * (down ? 0.92f : 1), down ? 0.05f : 0.15f).ease(down ? Ease{} : backOut).tagged(1));
    if (auto* button = dynamic_cast<Button*>(&self)) button->setPressed(down);
    // Comes last, since it may remove the node or leave the scene. A touch that finishes in any
    // other phase lets the node spring back without calling it.
    if (touch.phase == Touch::ended) what();
  });
}

void open(std::string_view page, Transition how) { enter(make<GalleryScene>(page.empty() ? order()[0] : std::string(page)), how); }

}  // namespace gallery
